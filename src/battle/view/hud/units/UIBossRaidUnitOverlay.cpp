/*
 * Draws a raid boss's health as lines laid over one another, and marks the skill it is about to
 * use. Draw compares the hit points with those of its last call: the first drawing shows them at
 * rest, a later change starts RunLines, which moves the bars over several frames and ends in
 * ShowAtRest. SetUnit must come before Draw, which uses the unit without a test.
 */
#include "battle/view/hud/units/UIBossRaidUnitOverlay.h"

#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "cards/hero/SlotSkillCard.h"
#include "core/log/Log.h"
#include "data/resources/ResManager.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Slider.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIBossRaidUnitOverlay);

static Sprite* RaidLineSprite(std::int32_t line) {
  constexpr const char* names[] = {"bg_gague_boss2_red", "bg_gague_boss2_purple", "bg_gague_boss2_blue",
                                   "bg_gague_boss2_green"};
  return line < 0 ? nullptr : ResManager::GetResSprite(names[static_cast<std::size_t>(line) % std::size(names)]);
}

void UIBossRaidUnitOverlay::Describe(Fields& f) {
  BossOverlay::Describe(f);
  FIELDS(f, sliderHP, m_imgCurrentHP, m_headupScale, m_addWidth);
  OPTIONAL_FIELDS(f, sliderHPHandle, smoothSliderHP, m_imgNextHP);
}

void UIBossRaidUnitOverlay::SetUnit(PlayerBase* tgtUnit) {
  Dress(tgtUnit);
  unit->m_sUIBossRaidUnitOverlay = this;
  // The pivot is the point that stays in place when SetHeadUpSkillSlot enlarges a card.
  for (const SlotSkillCard* card : m_aBossUnitSkill) card->object->SetPivot({0.5f, 1});
}

// --- The lines

std::int32_t UIBossRaidUnitOverlay::HP_PER_LINE() const {
  constexpr std::int32_t withoutUnit = 1000;
  // At least 1, because the methods below divide by it.
  return unit ? std::max(1, unit->m_sInstantHero->GetMaxHP(true)) : withoutUnit;
}

float UIBossRaidUnitOverlay::ShareOfLine(std::int32_t hp) const {
  return static_cast<float>(hp % HP_PER_LINE()) / static_cast<float>(HP_PER_LINE());
}

void UIBossRaidUnitOverlay::SetFront(std::int32_t hp) {
  constexpr float handleShowsBelow = 0.95f;
  const float share = ShareOfLine(hp);
  // A remainder of 0 means a full line as long as there is health: with 1000 a line, 2000 fills
  // the bar, and 0 empties it.
  sliderHP->SetValue(share == 0 && hp > 0 ? 1 : share);
  UtilFunction::SetActiveObject(sliderHPHandle, sliderHP->Value() < handleShowsBelow);
}

void UIBossRaidUnitOverlay::SetColors(std::int32_t hp) {
  const std::int32_t fullLines = hp / HP_PER_LINE(), front = hp % HP_PER_LINE() == 0 ? fullLines - 1 : fullLines;
  UtilFunction::SetUI_ImageEnabled(m_imgCurrentHP, RaidLineSprite(front));
  UtilFunction::SetActiveObject(m_imgNextHP, fullLines >= 1);
  UtilFunction::SetUI_ImageEnabled(m_imgNextHP, RaidLineSprite(front - 1));
}

void UIBossRaidUnitOverlay::ShowAtRest(std::int32_t hp) {
  UtilFunction::SetActiveObject(smoothSliderHP, false);
  UtilFunction::SetUI_Slider(smoothSliderHP, ShareOfLine(hp));
  SetFront(hp);
  SetColors(hp);
}

void UIBossRaidUnitOverlay::Draw(bool isFirst) {
  const std::int32_t hp = std::max(0, unit->m_sInstantHero->GetHP(false));
  // The new value is stored before the run starts. A change during a run therefore starts the next
  // one from the value the old run was heading for, not from where the bars stand.
  const std::int32_t before = std::exchange(m_nPrevRealHP, hp);
  if (isFirst) {
    ShowAtRest(hp);
  } else if (hp != before) {
    lines_.Stop();
    lines_ = Start(RunLines(before, hp));
  }
  DrawSkills();
}

Routine UIBossRaidUnitOverlay::RunLines(std::int32_t from, std::int32_t to) {
  const bool falls = to < from;
  const std::int32_t perLine = HP_PER_LINE();
  std::int32_t line = from / perLine;
  // A loss within a line shows at once: from 2500 to 2200 the front bar goes to 0.2 while the
  // trail slides there from 0.5. A gain starts at the old value and grows.
  SetFront(falls ? std::max(to, line * perLine) : from);
  SetColors(from);
  UtilFunction::SetUI_Slider(smoothSliderHP, ShareOfLine(from));
  UtilFunction::SetActiveObject(smoothSliderHP, true);
  for (float elapsed = 0; elapsed <= HealthGauge::slideSeconds;) {
    co_await NextFrame();
    elapsed += Clock::DeltaTime();
    // The product is taken in double, since a float can't hold large hit points exactly. The clamp
    // makes the last step end at the target even when a frame overshoots the time.
    const std::int32_t hp = from + ToInt(double{Clamp01(elapsed / HealthGauge::slideSeconds)} * (to - from));
    if (std::exchange(line, hp / perLine) != hp / perLine) {
      SetColors(hp);
      if (falls) SetFront(std::max(to, line * perLine));
    }
    if (falls)
      UtilFunction::SetUI_Slider(smoothSliderHP, ShareOfLine(hp));
    else
      SetFront(hp);
  }
  ShowAtRest(to);
}

// --- The skills

void UIBossRaidUnitOverlay::SetHeadUpSkillSlot(std::int32_t nSlotIdx) {
  constexpr std::int32_t usual = 0, aboutToBeUsed = 1, rests = -1;
  if (unit) DrawSkills();  // a new phase has other skills
  const bool announces = nSlotIdx >= 0 && nSlotIdx < std::ssize(m_aBossUnitSkill);
  for (std::int32_t i = 0; SlotSkillCard * card : m_aBossUnitSkill) {
    // An index outside the list, such as -1, announces nothing and puts the cards back to their
    // usual state.
    const bool isNext = announces && i++ == nSlotIdx;
    const bool isPassive = card->skillShowData && Hud::IsPassiveSkill(card->skillShowData->skillIndex);
    // Scaled from the stored size and not from the present one, so repeated calls do not add up.
    card->object->SetLocalScale(m_skillSlotScale * (isNext ? m_headupScale : 1));
    card->object->SetWidth(isNext ? m_addWidth : 0);
    // A passive keeps its usual look even while another skill is announced.
    card->BossRaidSkillState(!announces || isPassive ? usual : isNext ? aboutToBeUsed : rests);
    card->UpdateCardData();
  }
  // Comes last, as the layout depends on the widths set in the loop.
  Layout::Rebuild(parentSkillList);
}

void UIBossRaidUnitOverlay::PrintBossInfo() const {
  if (!unit) return;
  UtilFunction::LogWarning(Format("nCurrentTurn : {0}", unit->GetTurnRatio()));
  UtilFunction::LogWarning(Format("nCurrentHP : {0}", unit->GetHPRatio(true)));
  UtilFunction::LogWarning(Format("nCurretRealHP : {0}", unit->m_sInstantHero->GetHP(false)));
  UtilFunction::LogWarning(Format("unit.m_sInstantHero.m_nMax_Single_bossRaid_Value : {0}",
                                  unit->m_sInstantHero->m_nMax_Single_bossRaid_Value));
}
