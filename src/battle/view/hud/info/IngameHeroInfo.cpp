/*
 * Fills the panel about one unit from its battle state and its hero's data row. SetUnitInfo is the
 * way in: it finds the row, writes class, name and level, then passes the unit on to gauges,
 * stats, figure, ranges and effects. Drawing the ranges is more than display, since it changes the
 * unit's selected skill and the marks on the board. The panel's widgets are bound as optional, so
 * direct calls on them stand behind a null check.
 */
#include "battle/view/hud/info/IngameHeroInfo.h"

#include <algorithm>

#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/info/SkillInfoManager.h"
#include "battle/view/hud/units/BuffIconManager.h"
#include "battle/view/hud/units/HudPlacement.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "cards/rules/GameDataDisplay.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/motion/Figure.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/Heroes.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(InGameTeamBuffSlot);
REGISTER_COMPONENT(IngameHeroInfo);

// SetBuff uses all three without a check, so they are bound with FIELDS and not as optional,
// unlike the parts of IngameHeroInfo.
void InGameTeamBuffSlot::Describe(Fields& f) { FIELDS(f, sIcon, sDesc, sEmpty); }

// An index of zero or less, or one without a row, gives the empty state: icon and description
// hidden, sEmpty shown. A found row turns all three round.
void InGameTeamBuffSlot::SetBuff(std::int32_t nSkillIndex) {
  const auto skill = nSkillIndex > 0 ? DataHero_SkillBase::Instance()->GetResource(nSkillIndex) : nullptr;
  sIcon->object->SetActive(skill != nullptr);
  sDesc->object->SetActive(skill != nullptr);
  sEmpty->object->SetActive(skill == nullptr);
  if (!skill) return;
  UtilFunction::SetUI_ImageEnabled(sIcon, ResManager::GetResSprite(skill->excelData.icon));
  sDesc->SetText(skill->excelData.skilldesc);
}

// Gives the bare number while the stat equals its starting value, otherwise a message with the
// value and the size of the change. From a start of 100, a present 120 gives the raised message
// with 120 and 20, and 85 the lowered one with 85 and 15. The difference carries no sign, so the
// choice of message alone tells the direction.
static std::string StatAgainstStart(std::int32_t now, std::int32_t atStart) {
  constexpr std::int32_t raised = 20389, lowered = 20390;
  if (now == atStart) return std::to_string(now);
  return ResManagerMessage::GetMsg(now > atStart ? raised : lowered, std::to_string(now), std::abs(now - atStart));
}

void IngameHeroInfo::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, sSkillManager, sBuffIconManger, m_sEmptyBuffIcon, heroSkeloBase);
  OPTIONAL_FIELDS(f, m_sClassBG, m_sClassIcon, m_sClassText, m_sUnitName, m_sLevel);
  OPTIONAL_FIELDS(f, m_sHPSlider, m_sHPText, m_sHPGuage, m_sActSlider, m_sActText, m_sDetailStatInfo);
  OPTIONAL_FIELDS(f, m_sAttSlider, m_sAttText, m_sDefSlider, m_sDefText, m_sTurnSpeedSlider, m_sTurnSpeedText);
  OPTIONAL_FIELDS(f, m_sTeamBuffInfo, m_sTeamBuffSlot, m_sTeamBuffCount);
}

// The unit must not be null; IngameInfoManager::setUnitInfo tests that first. A hero without a row
// leaves the whole panel, the selected skill and the board as they were.
void IngameHeroInfo::SetUnitInfo(PlayerBase* unit) {
  constexpr std::int32_t msgBeforeClasses = 110;
  const auto hero = DataHero_HeroBase::Instance()->GetResource(unit->m_sInstantHero->m_nHeroID);
  if (!hero) return;
  Hud::ShowClassAndElement(*hero, m_sClassIcon, m_sClassBG);
  // Class names are consecutive messages counted from the base, so class type 2 reads message 112.
  UtilFunction::SetUI_Text(m_sClassText, ResManagerMessage::GetMsg(msgBeforeClasses + hero->excelData.classtype));
  UtilFunction::SetUI_Text(m_sUnitName, hero->excelData.name);
  UtilFunction::SetUI_Text(m_sLevel, Format("Lv.{0}", unit->m_sInstantHero->GetLevel()));
  DrawGauges(*unit);
  DrawStats(*unit);
  FindHeroSkelo(unit);
  DrawRanges(*unit);
  DrawEffects(*unit);
}

void IngameHeroInfo::DrawGauges(PlayerBase& unit) {
  constexpr std::int32_t healthUnknown = 93505;
  const InstantHero& stats = *unit.m_sInstantHero;
  // A raid boss gets a full bar and a fixed message in place of figures, so its real health does
  // not show here.
  UtilFunction::SetUI_Slider(m_sHPSlider, unit.IsRaidBoss() ? 1 : unit.GetHPRatio(true));
  UtilFunction::SetUI_Text(m_sHPText, unit.IsRaidBoss() ? ResManagerMessage::GetMsg(healthUnknown)
                                                        : Format("{0}/{1}", stats.GetHP(false), stats.GetMaxHP(false)));
  UtilFunction::SetUI_ImageEnabled(m_sHPGuage,
                                   ResManager::GetResSprite(unit.m_bPlayerTeam ? "be_gague" : "be_gague_enemy"));
  UtilFunction::SetUI_Slider(m_sActSlider, unit.GetTurnRatio());
  // The cap applies to the text alone; the slider above takes GetTurnRatio as it comes.
  UtilFunction::SetUI_Text(m_sActText, Format("{0}%", ToInt(std::min(unit.GetTurnValue(), PlayerBase::fullGauge))));
}

void IngameHeroInfo::DrawStats(PlayerBase& unit) {
  const InstantHero& stats = *unit.m_sInstantHero;
  // No opponent is involved here, so the attack is asked for with the DRAW relation. Each value
  // then feeds both its slider and its text, which keeps the two in step.
  const std::int32_t attack = stats.GetAtk(&unit, ElementRelationType::DRAW, nullptr),
                     defence = stats.GetDef(&unit, nullptr), speed = stats.GetTurnSpeed(&unit);
  UtilFunction::SetUI_Slider(m_sAttSlider, unit.GetAtkRatio(attack));
  UtilFunction::SetUI_Slider(m_sDefSlider, unit.GetDefRatio(defence));
  UtilFunction::SetUI_Slider(m_sTurnSpeedSlider, unit.GetTurnSpeedRatio(speed));
  UtilFunction::SetUI_Text(m_sAttText, StatAgainstStart(attack, unit.m_nInitAtk));
  UtilFunction::SetUI_Text(m_sDefText, StatAgainstStart(defence, unit.m_nInitDef));
  UtilFunction::SetUI_Text(m_sTurnSpeedText, StatAgainstStart(speed, unit.m_nInitTurnSpeed));
}

// Accepts null. Without a unit or a hero row both names go out empty. A row is looked up only for
// a unit, so testing hero also guards the use of unit.
void IngameHeroInfo::FindHeroSkelo(const PlayerBase* unit) {
  if (!heroSkeloBase) return;
  const auto hero = unit ? DataHero_HeroBase::Instance()->GetResource(unit->m_sInstantHero->m_nHeroID) : nullptr;
  UtilFunction::FindHeroSkelo(heroSkeloBase, hero ? unit->m_sHeroData->GetHeroSkelo() : "",
                              hero ? hero->excelData.Heroillust : "");
  // Searched for after the call above, so that a figure placed by it is the one that gets frozen.
  if (Figure* figure = heroSkeloBase->Find<Figure>()) figure->SetFrozen(true);
}

void IngameHeroInfo::DrawRanges(PlayerBase& unit) {
  MapManager* map = MapManager::GetInstance();
  const std::int32_t moveRange = unit.m_sInstantHero->GetMoveRange(&unit);
  // Comes first because the skill list highlights the unit's selected skill and the last call
  // reads its attack range. This overwrites the player's own choice, which IngameInfoManager
  // restores from m_nPrevSelectSkillID on the way back to the battle.
  unit.setSkillSlot(0);
  OverlayManager::ShowSelectUnitIndicator(&unit);
  map->DrawMoveHexbyMoveRange(&unit, moveRange, false);
  // A layout without a skill list still gets the movement hexes, but no attack range.
  if (!sSkillManager) return;
  sSkillManager->OnUnitSelected(&unit);
  map->RedrawAttackHexbyAttackRange(&unit, unit.m_sBeforeMoveHex, unit.m_nAttackRange, moveRange);
}

void IngameHeroInfo::DrawEffects(PlayerBase& unit) {
  if (sBuffIconManger) sBuffIconManger->DrawBuffIcon(&unit);
  UtilFunction::SetActiveObject(m_sEmptyBuffIcon, unit.m_sInstantHero->m_SystemEffects.GetSystemEffectList().empty());
  const PlayerManager* units = PlayerManager::GetInstance();
  // Taken from the unit's own side. The slot shows the first skill and the counter the length of
  // the list: with three skills, the first one and "3". An empty list sends 0, which SetBuff turns
  // into the empty state.
  const std::vector<std::int32_t>& teamSkills = unit.m_bPlayerTeam ? units->lPlyaerTeamSkill : units->lEnemyTeamSkill;
  if (m_sTeamBuffSlot) m_sTeamBuffSlot->SetBuff(teamSkills.empty() ? 0 : teamSkills.front());
  UtilFunction::SetUI_Text(m_sTeamBuffCount, std::to_string(teamSkills.size()));
}
