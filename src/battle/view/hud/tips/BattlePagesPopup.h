#pragma once

#include "engine/base/Math.h"
#include "ui/stack/RvController.h"

/// A chain of pages above a battle, each with a light on what it speaks of. Payload: [the first page].
class BattlePagesPopup : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnKeyBack() override { OnSkipButton(); }
  void Describe(Fields& f) override;

  virtual void NextStory() = 0;
  virtual void OnSkipButton() { CloseThis(); }

 protected:
  virtual void DrawTutorial() = 0;
  /// Closes with 0, the end of a chain.
  void TurnTo(std::int32_t page);
  void ResetMask();
  const Object& Light() const { return *m_MaskPosition; }

  /// What the rows of both tables have alike: the place of the skip button, the light and the time to wait.
  template <class Page>
  void DrawCommonParts(const Page& page) {
    PlaceSkipButton(page.BE_skip_location != 0);
    Highlight({page.BE_mask_size_w, page.BE_mask_size_h}, page.BE_hero_mask, page.BE_skillslot_mask,
              page.BE_other_mask);
    waiting_ = Start(EnableNextBtn(page.BE_pop_waiting_time));
  }

  std::int32_t m_TutorialIndex = 0;
  bool m_bNextEnable = false;  // the page has been there long enough
  bool aimsAtMiddle_ = false;  // of a button, else at its pivot

 private:
  void PlaceSkipButton(bool isLeft);
  void Highlight(Vec2 size, std::int32_t unit, std::int32_t skill, const std::string& option);
  void MaskUnit(std::int32_t nHeroMask);
  void MaskButton(const Object* button);
  Routine EnableNextBtn(float seconds);
  Routine DrawHeroMask(std::int32_t nHeroMask);
  Routine DrawInGameSkillMask(std::int32_t nKey);
  Routine DrawInGameUIMask(std::string sKey);

  Ref<Object> m_LeftSkipPanel, m_RightSkipPanel, m_SkipBtn, m_MaskPosition, canvasRect;
  RoutineHandle waiting_, highlighting_;
};
