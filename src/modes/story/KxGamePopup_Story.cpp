/*
 * Leads the story from row to row, from the payload in OnSet to the callback at its end. ShowRow
 * starts the drawing of a row, NextStory follows the row's link after a tap or a title, and
 * FinishStory clears the scene and closes. m_isWait and m_isFinish hold back further steps while
 * one is under way. A row that links to itself is the last.
 */
#include "modes/story/KxGamePopup_Story.h"

#include <utility>

#include "data/general/DataMain_Story.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvSceneManager.h"

REGISTER_COMPONENT(KxGamePopup_Story);

void KxGamePopup_Story::Side::Describe(Fields& f) {
  FIELDS(f, HeroPanel, Hero, StoryPanel, HeroNameBG, StoryBG, LoudStoryBG, HeroName, Story, inwards);
  OPTIONAL_FIELDS(f, StoryTail);
}

void KxGamePopup_Story::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_Left, m_Right, m_TitlePanel, m_CutScenePanel, m_MainBG, m_CutScene, m_StageNameBG, m_ChapterText,
         m_TitleText, m_Caption, m_StageNameText, m_TitleAni);
  FIELDS(f, m_nHeroSlideWidth, m_nHeroMoveWidth, m_nHeroMoveHeight);
  CALLS(f, OnClickNext, OnSkipButton);
}

void KxGamePopup_Story::OnEnable() {
  RvController::OnEnable();
  Clock::SetTimeScale(1);
  // The fade runs on the stack, so the StopAllRoutines of this popup doesn't cut it off.
  if (RvSceneManager* const stack = RvSceneManager::Instance())
    stack->Start(stack->StartMotionFade(object->Name(), 0.5f));
}

void KxGamePopup_Story::OnDisable() {
  RvController::OnDisable();
  if (RvSceneManager* const stack = RvSceneManager::Instance())
    stack->Start(stack->StartMotionFade(object->Name(), 0.8f));
  Sound::StopVoice();
}

void KxGamePopup_Story::OnSet(const Value& data) {
  RvController::OnSet(data);
  ClearScene();
  // The callback and stage of an earlier opening are dropped before the new payload is read.
  m_ClickHandler = {};
  m_nStageIndex = 0;
  PayloadReader(this, data)(m_nStoryIndex)(m_isInGame)(m_ClickHandler)(m_nStageIndex);
  const auto first = DataMain_Story::Instance()->GetResource(m_nStoryIndex);
  if (first && DataStage_StageBase::Instance()->GetResource(m_nStageIndex))
    UtilFunction::SetUI_Text(m_StageNameText, ResManagerMessage::GetMsg(first->excelData.L_Script));
  // A start row is never drawn; it lends its script as the stage name and its link as the first
  // row. If row 10 is a start row linked to 11, the story opens with 11.
  ShowRow(first && first->excelData.type == start ? first->excelData.link : m_nStoryIndex);
}

void KxGamePopup_Story::ClearScene() {
  m_nLastTalkHeroID = 0;
  m_eLastTalkPos = _tagLASTTALKPOS::NONE;
  m_isFirstTalk = true;
  for (Side* const side : {&m_Left, &m_Right}) {
    // DrawHero skips a hero whose ID it has seen last. Without this reset, the same hero would
    // stay hidden when the popup is used again.
    side->lastHeroID = 0;
    for (Object* const part : {side->HeroPanel, side->Hero, side->StoryPanel})
      UtilFunction::SetUI_ActiveSelf(part, false);
    UtilFunction::SetUI_ActiveSelf(side->HeroNameBG, false);
  }
}

/// Nothing of the row before may reach into it.
void KxGamePopup_Story::ShowRow(std::int32_t index) {
  m_nStoryIndex = index;
  // A stopped ScriptAnimation never reaches its own reset, so the flag is lowered here.
  m_isScriptAnimation = false;
  // NextStory is one of the routines stopped here, so calling ShowRow has to be its last step.
  StopAllRoutines();
  Start(DrawStory());
}

Routine KxGamePopup_Story::SetWait(float nDelay) {
  m_isWait = true;
  if (nDelay > 0) co_await Seconds(nDelay);
  m_isWait = false;
}

Routine KxGamePopup_Story::NextStory() {
  constexpr float titleWithoutClip = 2, fade = 0.5f;
  const auto row = DataMain_Story::Instance()->GetResource(m_nStoryIndex);
  if (m_isWait || m_isFinish || !row) co_return;
  if (IsTitle(row->excelData)) {
    m_isWait = true;
    // DrawStory calls NextStory itself for a title, so this wait is the time the title stays
    // visible.
    co_await Seconds(m_TitleAni->StateLength() > 0 ? m_TitleAni->StateLength() : titleWithoutClip);
  } else if (!row->excelData.image.empty()) {
    // Set before the fade so that a second tap can't start another step during it.
    m_isWait = true;
    Start(UtilFunction::FadeOutRoutine(0, fade, m_CutScene));
    Start(UtilFunction::FadeOutRoutine(0, fade, m_Caption));
    co_await Seconds(fade);
  } else if (std::exchange(m_isScriptAnimation, false)) {
    // Lowering the flag makes the loop in ScriptAnimation end and write the full line; the next
    // tap finds it false and moves on.
    co_return;  // the tap has only completed the line
  }
  m_isWait = false;
  if (m_isFinish) co_return;  // skipped meanwhile
  if (row->excelData.link != m_nStoryIndex)
    ShowRow(row->excelData.link);
  else
    Start(FinishStory());
}

Routine KxGamePopup_Story::FinishStory() {
  constexpr float pause = 0.2f, slide = 0.4f;
  // The exchange lets only the first call through, so a skip during the ending can't run the
  // callback twice.
  if (std::exchange(m_isFinish, true)) co_return;
  UtilFunction::SetUI_ActiveSelf(m_StageNameBG, false);
  UtilFunction::SetUI_ActiveSelf(m_CutScenePanel, false);
  const auto row = DataMain_Story::Instance()->GetResource(m_nStoryIndex);
  const bool slidesOut = !m_isFirstTalk && row && row->excelData.no_slide_on_off == 0;
  for (Side* const side : {&m_Left, &m_Right}) {
    // Delayed routines could otherwise show the name or bubble again, or pull the hero against the
    // slide.
    for (RoutineHandle* const routine : {&side->showName, &side->showStory, &side->move}) routine->Stop();
    UtilFunction::SetUI_ActiveSelf(side->HeroNameBG, false);
    UtilFunction::SetUI_ActiveSelf(side->StoryPanel, false);
    if (slidesOut)
      Start(UtilFunction::MoveRoutine(pause, slide, side->Hero, -side->inwards * m_nHeroSlideWidth,
                                      side->Hero->AnchoredPosition().y));
    else if (!m_isFirstTalk)
      UtilFunction::SetUI_ActiveSelf(side->Hero, false);
  }
  // Waits 0.3 s if no line has begun, 0.2 + 0.4 + 0.2 = 0.8 s for the slide, and otherwise 0.2 s.
  co_await Seconds(m_isFirstTalk ? 0.3f : slidesOut ? pause + slide + pause : pause);
  UtilFunction::SetUI_ActiveSelf(m_Left.Hero, false);
  UtilFunction::SetUI_ActiveSelf(m_Right.Hero, false);
  // Taken out before closing, so the call below doesn't rely on the popup's own field after
  // CloseThis.
  const Value ended = std::exchange(m_ClickHandler, {});
  CloseThis();
  ended();
}
