/*
 * Leads the player through a chain of pages over a battle, while derived classes draw what each
 * page says. OnSet reads the first page and TurnTo shows it; each turn stops the timer and the
 * mask routine of the page before, then calls DrawTutorial, which can start both anew through
 * DrawCommonParts. From then on the mask follows its unit or button frame by frame.
 */
#include "battle/view/hud/tips/BattlePagesPopup.h"

#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/hud/controls/SkillManager.h"
#include "battle/view/hud/tips/TipTargets.h"
#include "battle/view/scene/InGameManager.h"
#include "engine/base/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "ui/Geometry.h"
#include "ui/stack/PayloadReader.h"

namespace {
constexpr Vec2 maskAway{1000, 1000}, maskSize{300, 300}, unitMiddle{0, 50};
constexpr float maskDelay = 0.1f;
}  // namespace

void BattlePagesPopup::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_LeftSkipPanel, m_RightSkipPanel, m_SkipBtn, m_MaskPosition);
  CALLS(f, NextStory, OnSkipButton);
}

void BattlePagesPopup::OnEnable() {
  RvController::OnEnable();
  // At scale 1 the waits of a page last as many real seconds as its row says, whatever speed the
  // battle had.
  Clock::SetTimeScale(1);
}

void BattlePagesPopup::OnSet(const Value& data) {
  RvController::OnSet(data);
  canvasRect = Ref(object->Find<Canvas>())->object;
  std::int32_t first = 0;
  PayloadReader(this, data)(first);
  // This has to come before TurnTo, which may already give the mask the size of the first page.
  ResetMask();
  TurnTo(first);
}

void BattlePagesPopup::TurnTo(std::int32_t page) {
  if (page == 0) return CloseThis();
  // Left running, the old timer could enable the next button too early on the new page, and two
  // mask loops would pull the mask to different targets.
  waiting_.Stop();
  highlighting_.Stop();
  m_bNextEnable = false;
  m_TutorialIndex = page;
  DrawTutorial();
}

Routine BattlePagesPopup::EnableNextBtn(float seconds) {
  co_await Seconds(seconds);
  m_bNextEnable = true;
}

void BattlePagesPopup::PlaceSkipButton(bool isLeft) {
  m_SkipBtn->SetParent(isLeft ? m_LeftSkipPanel : m_RightSkipPanel, Keep::LocalValues);
  m_SkipBtn->SetAnchoredPosition({});
}

void BattlePagesPopup::ResetMask() {
  m_MaskPosition->SetAnchoredPosition(maskAway);
  m_MaskPosition->SetSizeDelta(maskSize);
}

void BattlePagesPopup::Highlight(Vec2 size, std::int32_t unit, std::int32_t skill, const std::string& option) {
  // If either side is 0, the mask keeps the size it had. Its position also stays until a target is
  // followed.
  if (size.x != 0 && size.y != 0) m_MaskPosition->SetSizeDelta(size);
  if (!InGameOptionManager::GetInstance() || !SkillManager::GetInstance()) return;
  // Only one target is followed: the unit goes before the skill, the skill before the option.
  // Index 0 is a real target; a negative one means none.
  if (unit >= 0)
    highlighting_ = Start(DrawHeroMask(unit));
  else if (skill >= 0)
    highlighting_ = Start(DrawInGameSkillMask(skill));
  else if (!option.empty())
    highlighting_ = Start(DrawInGameUIMask(option));
}

/// These three follow their target as long as the page shows: the window may change its shape.
Routine BattlePagesPopup::DrawHeroMask(std::int32_t nHeroMask) {
  // The wait happens once, as the loop's first step. The loop has no end of its own and runs until
  // its handle is stopped.
  for (co_await Seconds(maskDelay);; co_await NextFrame()) MaskUnit(nHeroMask);
}

void BattlePagesPopup::MaskUnit(std::int32_t nHeroMask) {
  const InGameManager* const scene = InGameManager::Instance();
  const Object* const unit = scene ? TipTargets::Unit(nHeroMask) : nullptr;
  m_MaskPosition->SetAnchoredPosition(
      unit ? UtilFunction::WorldToCanvasPosition(canvasRect, unit->Position(), scene->gameCameraMain) + unitMiddle
           : maskAway);
}

Routine BattlePagesPopup::DrawInGameSkillMask(std::int32_t nKey) {
  for (co_await Seconds(maskDelay);; co_await NextFrame()) MaskButton(TipTargets::SkillButton(nKey));
}

// The key is taken by value, because the routine still reads it in later frames, when the caller's
// string may be gone.
Routine BattlePagesPopup::DrawInGameUIMask(std::string sKey) {
  for (co_await Seconds(maskDelay);; co_await NextFrame()) MaskButton(TipTargets::OptionButton(sKey));
}

void BattlePagesPopup::MaskButton(const Object* button) {
  const InGameManager* const scene = InGameManager::Instance();
  if (!scene || !button) return m_MaskPosition->SetAnchoredPosition(maskAway);
  const Vec2 pivot = UtilFunction::WorldToCanvasPosition(canvasRect, button->Position(), scene->gameCameraUI);
  m_MaskPosition->SetAnchoredPosition(aimsAtMiddle_ ? pivot + button->Area().Center() : pivot);
}
