/*
 * Keeps the fixed HUD bars of towers and bosses up to date. Binding a unit stores it, hands it a
 * pointer back to its bar and activates the bar. From then on each late frame checks that the unit
 * is still to be shown, lets the subclass draw its part and moves the turn bar. Boss bars remember
 * what each skill card last showed and leave unchanged cards alone.
 */
#include "battle/view/hud/units/UIBossUnitOverlay.h"

#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/view/hud/units/BuffIconManager.h"
#include "battle/view/hud/units/HudPlacement.h"
#include "cards/hero/SlotSkillCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UITowerUnitOverlay);
REGISTER_COMPONENT(UIBossUnitOverlay);

void FixedUnitOverlay::Describe(Fields& f) { f("sliderTurn", sliderTurn.slider); }

void FixedUnitOverlay::UpdateGamePlayStutus(GamePlayStutas status) {
  object->SetActive(status == GamePlayStutas::Play);
}

void FixedUnitOverlay::OnLateFrame() {
  const GameManager* const battle = GameManager::GetInstance();
  // Death alone doesn't hide the bar: a dead unit keeps it until the battle is over, and also
  // while there is no GameManager.
  if (!unit || (unit->bDead && battle && battle->m_bGameOver)) return object->SetActive(false);
  // The flag is cleared as it is read, so Draw gets true once after each OnEnable and false until
  // the next.
  Draw(std::exchange(bFirstUpdate, false));
  sliderTurn.FollowTurn(unit->GetTurnRatio());
}

// --- Towers

void UITowerUnitOverlay::Describe(Fields& f) {
  FixedUnitOverlay::Describe(f);
  OPTIONAL_FIELDS(f, LevelText);
}

void UITowerUnitOverlay::SetUnit(PlayerBase* tgtUnit) {
  unit = tgtUnit;
  unit->m_sUITowerUnitOverlay = this;
  object->SetActive(true);
  UtilFunction::SetUI_Text(LevelText, std::to_string(unit->m_sInstantHero->GetLevel()));
}

// --- Bosses

void BossOverlay::Describe(Fields& f) {
  FixedUnitOverlay::Describe(f);
  FIELDS(f, BuffIconManager, prefabSkillCard, parentSkillList, m_skillSlotScale);
  OPTIONAL_FIELDS(f, heroElenemt, heroClass, bossElenemt, heroName);
}

void BossOverlay::Dress(PlayerBase* boss) {
  unit = boss;
  object->SetActive(true);
  // Cards are made once and reused if the bar gets another boss; their scale is set each time.
  if (m_aBossUnitSkill.empty()) m_aBossUnitSkill = Hud::MakeSkillCards(parentSkillList, prefabSkillCard);
  for (const SlotSkillCard* card : m_aBossUnitSkill) card->object->SetLocalScale(m_skillSlotScale);
  DrawSkills();
  const auto hero = DataHero_HeroBase::Instance()->GetResource(unit->m_sInstantHero->m_nHeroID);
  // The skills come from the unit and are drawn by now; without a hero record, the name and
  // pictures keep what they had.
  if (!hero) return;
  Hud::ShowClassAndElement(*hero, heroClass, heroElenemt);
  UtilFunction::SetUI_Text(heroName, hero->excelData.name);
  UtilFunction::SetUI_ImageEnabled(bossElenemt,
                                   ResManager::GetResSprite(Format("i_boss_a_{0}", hero->excelData.elenemt)));
}

void BossOverlay::UpdateBuffIcon() { BuffIconManager->DrawBuffIcon(unit); }

void BossOverlay::UpdateGuardAndGroggyMotion() { BuffIconManager->CheckGuardAndGroggyMotion(unit); }

void BossOverlay::DrawSkills() {
  const std::size_t count = std::min(unit->m_lSkillData.size(), m_aBossUnitSkill.size());
  for (std::size_t i = 0; i < count; ++i) {
    const UnitSkillData& skill = unit->m_lSkillData[i];
    const SkillLook look{skill.nSkillID, skill.nRemainTurn, Hud::IsSkillSealed(*unit, i)};
    // If a skill with the same id goes from 3 turns to 2, its state is redrawn below but its card
    // data stays.
    const SkillLook before = std::exchange(drawn_[i], look);
    if (look == before) continue;
    // A record of its own: the skill bar and the information panel select cards in the unit's.
    if (look.id != before.id) m_aBossUnitSkill[i]->SetCardData(Make<SkillShowData>(look.id, skill.m_bLock), false);
    Hud::DrawSkillState(*m_aBossUnitSkill[i], *unit, i, Hud::Rhythm::Hidden);
  }
  // With two skills, the slots from index 2 on are reset, so a skill that returns there differs
  // from its record and is drawn anew.
  std::fill(drawn_ + count, std::end(drawn_), SkillLook());
  Hud::HideSkillCards(m_aBossUnitSkill, count);
}

void UIBossUnitOverlay::Describe(Fields& f) {
  BossOverlay::Describe(f);
  health.Describe(f);
}

void UIBossUnitOverlay::SetUnit(PlayerBase* tgtUnit) {
  // Must come first, as it sets the unit that the next line writes to.
  Dress(tgtUnit);
  unit->m_sUIBossUnitOverlay = this;
}

void UIBossUnitOverlay::Draw(bool isFirst) {
  if (isFirst)
    health.Set(unit->GetHPRatio(true), unit->GetShieldHPRatio());
  else
    health.Follow(unit->GetHPRatio(true), unit->GetShieldHPRatio());
  DrawSkills();
}
