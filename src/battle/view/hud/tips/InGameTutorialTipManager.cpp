/*
 * Chooses a tip that fits the moment in a hero's turn, shows it with a marker on what it speaks of
 * and closes it again. CheckTutorialStatus finds and tests the row, ShowInGameTutorialTip records
 * it in GameManager and starts the timers, and OnLateFrame moves the marker and closes the tip
 * once the hero is no longer choosing. The timers and fades run as routines of this component.
 * EnableTutorialToolTip stops them all before it opens or closes, so a timer of an earlier tip
 * cannot close a later one.
 */
#include "battle/view/hud/tips/InGameTutorialTipManager.h"

#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/model/Hex.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/controls/SkillManager.h"
#include "battle/view/hud/tips/TipTargets.h"
#include "battle/view/hud/turns/HeroTurnManager.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "cards/speech/UIStoryText.h"
#include "data/general/DataMain_SystemEffect.h"
#include "data/quest/DataQuest_TutorialBE_Tip.h"
#include "engine/base/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/Geometry.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(InGameTutorialTipManager);

namespace {
/// As much game time as lasts so long at the battle's speed.
float InGameTime(float realSeconds) { return realSeconds * Clock::TimeScale(); }

// Empty entries in the list are skipped, and without any ally the answer is false.
template <class Condition>
bool AnyAlly(Condition holds) {
  return std::ranges::any_of(PlayerManager::GetAllUnit(),
                             [&](const PlayerBase* unit) { return unit && unit->m_bPlayerTeam && holds(*unit); });
}

bool IsTargetInReach() { return OverlayManager::Instance && OverlayManager::Instance->GetTargetInRangeEnable(); }

bool FitsBattle(const stDataQuest_TutorialBE_Tip& tip, BattleTips::Moment moment) {
  using enum BattleTips::Moment;
  const auto isHurt = [&](const PlayerBase& unit) {
    // The percentage is cut to a whole number, so 30.9 still meets a limit of 30.
    return static_cast<std::int32_t>(unit.GetHPPecent()) <= tip.BE_check_ally_HP;
  };
  const auto isWeakened = [](const PlayerBase& unit) {
    return unit.m_sInstantHero->m_SystemEffects.BuffCount(SystemEffectBuffType::DEBUFF) > 0;
  };
  // A limit of 0 switches this test off, as it does for the debuffs below.
  if (tip.BE_check_ally_HP > 0 && !AnyAlly(isHurt)) return false;
  if (tip.BE_check_ally_debuff > 0 && !AnyAlly(isWeakened)) return false;
  // Slot 0 is a real slot and only a negative number skips the test. When a skill has just been
  // chosen, the slot must be the selected one; at other moments it is enough that it is enabled.
  if (const std::int32_t slot = tip.BE_check_my_skillslot_on; slot >= 0) {
    const auto bar = SkillManager::GetInstance();
    if (!bar || !(moment == SkillChosen ? bar->GetSelectSlot(slot) : bar->GetEnableSlot(slot))) return false;
  }
  if (moment == TargetInReach) return IsTargetInReach();
  // This depends on the order of the enumerators: a moment outside the range from TurnStart to
  // SkillChosen fits no tip.
  return moment >= TurnStart && moment <= SkillChosen;
}

/// Also by a tip for another hero.
bool WasTold(const stDataQuest_TutorialBE_Tip& tip) {
  // Tips are compared by their text key. If rows 12 and 40 share a text, showing 12 also silences
  // 40. The battle must exist, which CheckTutorialStatus has tested before.
  return std::ranges::any_of(DataQuest_TutorialBE_Tip::Instance()->GetResEnumerator(), [&](const auto& other) {
    return other.second->excelData.BE_desc_text == tip.BE_desc_text &&
           GameManager::GetInstance()->m_mIngameTutorialCompleteIndex.Has(other.first);
  });
}

/// The portrait and the strip of turns stay as they are while a tip shows.
void HoldHud(bool isHeld) {
  // Open holds the HUD, and the routine that Close starts releases it after the fade. The bar and
  // the strip are each skipped if missing.
  if (const auto bar = SkillManager::GetInstance()) bar->EnableSkillBtnOnlyHeroImage(isHeld);
  const Ref<HeroTurnManager> strip = HeroTurnManager::instance;
  if (strip) strip->SetClickCloseStatus(!isHeld);
  if (strip && isHeld) strip->OnOpen();
}
/// Of the player's team the unit of that place; of the others the one that is aimed at, else one within reach, at best
/// one of a weaker element.
Object* UnitSpokenOf(std::int32_t code) {
  // Codes from 0 to 9 are places in the team. From 10 on the exact number no longer matters: 10
  // and 12 both ask for an enemy.
  constexpr std::int32_t firstEnemy = 10;
  if (code < firstEnemy) return TipTargets::Unit(code);
  const PlayerBase* const hero = PlayerManager::Instance->GetCurrentTurnPlayer();
  const PlayerBase* const aimed = hero ? hero->m_sReadyAttackData.sTargetPlayer.Get() : nullptr;
  if (aimed) return aimed->object;
  const auto units = PlayerManager::GetAllUnit();
  const auto isInReach = [](const PlayerBase* unit) {
    return unit && !unit->m_bPlayerTeam && unit->m_sCurHex && unit->m_sCurHex->m_bAttackable;
  };
  const auto isWeaker = [&](const PlayerBase* unit) {
    // Without a current hero there is no element to compare, so this matches nobody and the plain
    // search for one in reach decides.
    return isInReach(unit) && hero &&
           UtilFunction::GetElementRelationType(hero->m_sInstantHero.get(), unit->m_sInstantHero.get()) ==
               ElementRelationType::ADVANTAGEOUS;
  };
  // Two passes over the same list: an enemy with the better relation wins even if another in reach
  // stands before it. Within a pass the first one found is taken.
  auto found = std::ranges::find_if(units, isWeaker);
  if (found == units.end()) found = std::ranges::find_if(units, isInReach);
  return found == units.end() ? nullptr : (*found)->object;
}
}  // namespace

InGameTutorialTipManager* InGameTutorialTipManager::GetInstance() {
  // The shared pointer may be empty or hold another kind of BattleTips; both give null here.
  return dynamic_cast<InGameTutorialTipManager*>(current_.Get());
}

void InGameTutorialTipManager::Describe(Fields& f) {
  FIELDS(f, uiStoryText, uiStoryMovePanel, uiBtn, EffectObject);
  CALLS(f, OnFinishTutorialTip);
}

bool InGameTutorialTipManager::CheckTutorialStatus(PlayerBase* sSelectUnit, std::int32_t nType, std::int32_t StageIndex,
                                                   std::int32_t nHeroID, std::int32_t nRound) {
  const GameManager* const battle = GameManager::GetInstance();
  // Tips are only for units that the player moves himself, so one that acts automatically gets
  // none.
  if (!battle || !sSelectUnit || !sSelectUnit->m_bPlayerTeam || sSelectUnit->GetAutoState() ||
      battle->m_mIngameTutorialTipNoCheck)
    return false;
  const auto row = DataQuest_TutorialBE_Tip::Instance()->GetStageTutorialTip(StageIndex, nHeroID, nRound, nType,
                                                                             battle->TutorialTooltip_Show_Count);
  if (row && !WasTold(row->excelData) && FitsBattle(row->excelData, static_cast<Moment>(nType)))
    ShowInGameTutorialTip(row);
  // The answer is false even after a tip was shown, so callers cannot tell from it whether one has
  // opened.
  return false;
}

void InGameTutorialTipManager::ShowInGameTutorialTip(const Ptr<const DataQuest_TutorialBE_TipRow>& row) {
  // The marker of the tip before goes first; a tip that names no target then shows none.
  EnableEffectPanel(false);
  if (!row) return EnableTutorialToolTipPanel(false);
  const stDataQuest_TutorialBE_Tip& tip = row->excelData;
  // The index and the count change together, so showing the same tip again does not count twice.
  if (GameManager* const battle = GameManager::GetInstance();
      battle && !battle->m_mIngameTutorialCompleteIndex.Has(tip.BE_tuto_index)) {
    battle->m_mIngameTutorialCompleteIndex.Add(tip.BE_tuto_index, tip.BE_tuto_index);
    ++battle->TutorialTooltip_Show_Count;
  }
  // This must come before the timers below, since it stops every routine of this component.
  EnableTutorialToolTip(true);
  uiStoryText->SetStoryText(tip.BE_desc_text);
  uiStoryText->SetStoryPanelSize();
  // At time scale 2 a waiting time of 3 becomes 6 seconds of game time, which again last 3 real
  // ones. The scale is read once, at the start of the wait.
  Start(DeActive(InGameTime(tip.BE_pop_waiting_time)));
  // The button may go before the tip does; the board then takes taps while the text can still be
  // read.
  Start(DeActiveBtn(InGameTime(static_cast<float>(tip.BE_pop_click_delay))));
  // At most one target is marked, in the order unit, skill slot, other. Here too index 0 is a real
  // target.
  if (tip.BE_hero_effect >= 0)
    Mark(UnitSpokenOf(tip.BE_hero_effect));
  else if (tip.BE_skillslot_effect >= 0)
    Start(DrawInGameSkillEffect(tip.BE_skillslot_effect));
  else if (!tip.BE_other_effect.empty())
    DrawInGameUIEffect(tip.BE_other_effect);
}

void InGameTutorialTipManager::EnableTutorialToolTip(bool bEnable) {
  // This also ends the fades and the delayed release of the HUD from an earlier Close, which would
  // otherwise dim the new tip and let go of the HUD beneath it.
  StopAllRoutines();
  bEnable ? Open() : Close();
}

void InGameTutorialTipManager::Open() {
  isOpen_ = true;
  HoldHud(true);
  uiBtn->SetActive(true);
  EnableTutorialToolTipPanel(true);
  // An earlier fade may have left the parts transparent or half faded. Close relies on this as
  // well, since it fades only parts whose alpha is exactly 1.
  for (Graphic* const part : uiStoryText->object->FindAll<Graphic>()) part->SetAlpha(1);
}

void InGameTutorialTipManager::Close() {
  isOpen_ = false;
  const float fading = InGameTime(0.3f);
  // The HUD is released only when the fade is over, while the marker and the button go at once.
  Start(EnableSkillBtnOnlyHeroImageRoutine(fading));
  EnableEffectPanel(false);
  uiBtn->SetActive(false);
  for (Text* const text : uiStoryText->object->FindAll<Text>())
    if (text->GetColor().a == 1) Start(UtilFunction::FadeOutRoutine(0, fading, Ref(text)));
  for (Image* const image : uiStoryText->object->FindAll<Image>())
    if (image->GetColor().a == 1) Start(UtilFunction::FadeOutRoutine(0, fading, Ref(image)));
}

void InGameTutorialTipManager::EnableTutorialToolTipPanel(bool bEnable) { uiStoryMovePanel->SetActive(bEnable); }
void InGameTutorialTipManager::EnableEffectPanel(bool bEnable) { EffectObject->SetActive(bEnable); }
// It is also false while a parent of the button is hidden, not just when the button itself is off.
bool InGameTutorialTipManager::GetTouchBtnEnable() const { return UtilFunction::GetUI_ActiveInHierarchy(uiBtn.Get()); }

void InGameTutorialTipManager::OnLateFrame() {
  FollowMarked();  // it may walk, and the window may be resized
  const GameManager* const battle = GameManager::GetInstance();
  const bool isLookingAtUnits = battle && battle->GetGamePlayerStatus() == GamePlayStutas::Info;
  // The tip is only made transparent and stays open, so its timers run on while the player looks
  // at units.
  object->Get<CanvasGroup>()->SetAlpha(isLookingAtUnits ? 0 : 1);
  const PlayerManager* const units = PlayerManager::Instance;
  PlayerBase* const hero = units ? units->GetCurrentTurnPlayer() : nullptr;
  const bool isChoosing = hero && hero->m_bPlayerTeam && hero->IsChoosing();
  // Only a change goes on from here. A hero who chooses, walks and then chooses again gives two
  // changes: the first closes an open tip, the second may bring a new one.
  if (isChoosing == std::exchange(wasChoosing_, isChoosing)) return;
  if (!isChoosing && isOpen_) return EnableTutorialToolTip(false);
  // He has walked, and still reaches nobody: what now?
  if (isChoosing && hero->m_sAct == ACT::MOVEHILIGHT && hero->m_sCurHex != hero->m_sBeforeMoveHex && !IsTargetInReach())
    Check(hero, Moment::TurnStart);
}

// The target is still remembered after the marker is hidden, so it is the marker that decides
// whether something is pointed at.
const Object* InGameTutorialTipManager::Marked() const { return EffectObject->Active() ? marked_.Get() : nullptr; }

void InGameTutorialTipManager::Mark(Object* target) {
  if (!target) return;
  marked_ = target;
  EnableEffectPanel(true);
  // Placing it at once keeps the marker from showing for a moment where the last target was.
  FollowMarked();
}

void InGameTutorialTipManager::FollowMarked() {
  constexpr Vec2 body{14, 36};
  constexpr Vec3 fromTheRight{0, 0, -90};  // above a unit stands what the player shall read
  if (!marked_ || !EffectObject->Active()) return;
  EffectObject->SetLocalAngles(marked_->IsUi() ? Vec3() : fromTheRight);
  if (!marked_->IsUi()) {
    // A unit stands in the world, so its place is seen through the main camera and turned into a
    // place on this canvas, with a fixed offset added.
    const Canvas* const canvas = object->FindUp<Canvas>();
    return EffectObject->SetAnchoredPosition(
        UtilFunction::WorldToCanvasPosition(canvas->object, marked_->Position(),
                                            InGameManager::Instance()->gameCameraMain) +
        body);
  }
  // A button's position is that of its pivot, so the way to its middle is added afterwards. As the
  // position is set afresh each time, the addition does not pile up from frame to frame.
  EffectObject->SetPosition(marked_->Position());
  EffectObject->SetAnchoredPosition(EffectObject->AnchoredPosition() + marked_->Area().Center());
}

Routine InGameTutorialTipManager::DrawInGameSkillEffect(std::int32_t nKey) {
  co_await EndOfFrame();  // the buttons have their places now
  Mark(TipTargets::SkillButton(nKey));
}

void InGameTutorialTipManager::DrawInGameUIEffect(const std::string& sKey) { Mark(TipTargets::OptionButton(sKey)); }

Routine InGameTutorialTipManager::DeActive(float delayTime) {
  co_await Seconds(delayTime);
  EnableTutorialToolTip(false);
}

Routine InGameTutorialTipManager::DeActiveBtn(float delayTime) {
  co_await Seconds(delayTime);
  uiBtn->SetActive(false);
}

Routine InGameTutorialTipManager::EnableSkillBtnOnlyHeroImageRoutine(float startTime) {
  // If a new tip opens during this wait, the routine is stopped and the HUD stays held.
  if (startTime > 0) co_await Seconds(startTime);
  HoldHud(false);
}
