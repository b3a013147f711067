/*
 * Draws a single row: background, heroes, then a title or a spoken line, and a picture or caption.
 * A delay in seconds runs through these steps: DrawHero returns it when a hero enters, and
 * DrawLine and its helpers hold name, bubble and text back by it. The routines at the end carry
 * out the timed effects on the popup itself, so ShowRow can stop them before the next row.
 * ScriptAnimation shares m_isScriptAnimation with NextStory, which lowers it to complete a line
 * early.
 */
#include <cmath>
#include <utility>

#include "battle/view/scene/InGameManager.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/rules/HeroVoice.h"
#include "cards/speech/Typing.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "data/general/DataMain_Story.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/MainRows.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Clock.h"
#include "engine/base/Math.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/story/KxGamePopup_Story.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/effects/KX_Skelo_UnitMotion.h"

namespace {
constexpr float lineFade = 0.2f, pictureFade = 0.5f;

void TintFigure(Object* hero, Color tint) {
  // The tint goes to the skeleton if the hero has one, else to its plain picture; a hero with
  // neither is left as it is.
  if (const KX_Skelo_UnitMotion* const motion = hero->Find<KX_Skelo_UnitMotion>(); motion && motion->skeletonanimation)
    motion->skeletonanimation->SetTint(tint);
  else if (Image* const picture = hero->Get<Image>())
    picture->SetColor(tint);
}
}  // namespace

Routine KxGamePopup_Story::DrawStory() {
  m_isWait = m_isFinish = false;
  co_await Seconds(0.1f);
  // A skip may come during the short wait above, and drawing on would bring back what FinishStory
  // is hiding.
  if (m_isFinish) co_return;
  const auto found = DataMain_Story::Instance()->GetResource(m_nStoryIndex);
  if (!found) {  // the story breaks off, but whoever waits for its end must go on
    Start(FinishStory());
    co_return;
  }
  const stResData_Story& row = found->excelData;
  // A row without a background name keeps the picture of the row before; a name that yields no
  // sprite hides it.
  if (const std::string& background = m_isInGame ? row.bg_ingame : row.bg; !background.empty()) {
    m_MainBG->SetSprite(ResManager::GetResSprite(background));
    UtilFunction::SetUI_ActiveSelf(m_MainBG, m_MainBG->GetSprite() != nullptr);
  }
  UtilFunction::SetUI_ActiveSelf(m_StageNameBG,
                                 !IsTitle(row) && DataStage_StageBase::Instance()->GetResource(m_nStageIndex));
  const bool isSlideHero = row.no_slide_on_off == 0;
  float nAniDelay = DrawHero(m_Left, row.L_hero, isSlideHero, 0);
  // The right side receives the left side's delay and returns it unchanged if its own hero stays,
  // so the line still waits for a hero entering on the left.
  nAniDelay = DrawHero(m_Right, row.R_hero, isSlideHero, nAniDelay);
  UtilFunction::SetUI_ActiveSelf(m_TitlePanel, IsTitle(row));
  if (IsTitle(row))
    DrawTitle(row);
  else if (row.L_Script > 0 || row.R_Script > 0)
    DrawLine(row, nAniDelay);
  DrawCutScene(row);
  if (InGameManager* const battle = InGameManager::Instance()) battle->EnableBlackBG(false);
  // A title moves on by itself, which works only because m_isWait was lowered at the top. Other
  // rows ignore taps until the heroes have entered.
  Start(IsTitle(row) ? NextStory() : SetWait(nAniDelay));
}

float KxGamePopup_Story::DrawHero(Side& side, std::int32_t heroID, bool slides, float delay) {
  constexpr float slide = 0.4f;
  const auto hero = DataHero_HeroBase::Instance()->GetResource(heroID);
  UtilFunction::SetUI_ActiveSelf(side.HeroPanel, hero != nullptr);
  // An unknown hero returns before the exchange, so lastHeroID survives rows that leave this side
  // empty. The same hero then comes back without a new entrance.
  if (!hero || std::exchange(side.lastHeroID, heroID) == heroID) return delay;
  UtilFunction::SetUI_ActiveSelf(side.HeroNameBG, false);
  UtilFunction::SetUI_ActiveSelf(side.StoryPanel, false);
  UtilFunction::FindHeroSkelo(side.Hero, heroID);
  UtilFunction::SetUI_ActiveSelf(side.Hero, true);
  UtilFunction::SetUI_Text(side.HeroName, hero->excelData.name);
  if (!slides) {
    side.Hero->SetAnchoredPosition({});
    // Without a slide the delays add up: two new heroes give 0.2 + 0.2 = 0.4 s.
    return delay + lineFade;
  }
  // With inwards at 1 and a width of 850, the hero starts at -850 and travels 850 to end at 0; a
  // negative inwards mirrors this.
  const float way = side.inwards * m_nHeroSlideWidth;
  Start(UtilFunction::MoveRoutine(0, slide, side.Hero, way, 0, -way, 0));
  // The incoming delay is left out because both slides start at once: two entering heroes need 0.4
  // + 0.2 = 0.6 s, not twice that.
  return slide + lineFade;
}

void KxGamePopup_Story::DrawTitle(const stResData_Story& row) {
  UtilFunction::SetUI_ActiveSelf(m_Left.StoryPanel, false);
  UtilFunction::SetUI_ActiveSelf(m_Right.StoryPanel, false);
  const auto stage = DataStage_StageBase::Instance()->GetResource(m_nStageIndex);
  const auto area = StageRules::AreaOf(stage);
  UtilFunction::SetUI_ActiveSelf(m_ChapterText, area != nullptr);
  // The stage is read only when an area was found for it, so a story without a stage shows its
  // title alone.
  if (area)
    UtilFunction::SetUI_Text(m_ChapterText, ResManagerMessage::GetMsg(StageMessage::chapter, area->excelData.ui_area_id,
                                                                      stage->excelData.stage));
  UtilFunction::SetUI_Text(m_TitleText, ResManagerMessage::GetMsg(row.L_Script));
  m_TitleAni->Play("UIFX_story_title");
}

void KxGamePopup_Story::DrawLine(const stResData_Story& row, float delay) {
  constexpr Color listening = Color::Bytes(0x646464ff);
  // If a row has scripts for both sides, the left one is spoken and the right one is ignored.
  const bool isLeft = row.L_Script > 0;
  Side &speaker = isLeft ? m_Left : m_Right, &listener = isLeft ? m_Right : m_Left;
  TintFigure(speaker.Hero, Colors::white);
  TintFigure(listener.Hero, listening);
  UtilFunction::SetUI_ActiveSelf(listener.HeroNameBG, false);
  UtilFunction::SetUI_ActiveSelf(listener.StoryPanel, false);
  const std::int32_t line = isLeft ? row.L_Script : row.R_Script, heroID = isLeft ? row.L_hero : row.R_hero;
  // Hero 0 stands for a narrator, whose bubble has neither a name nor a tail.
  const bool isNarrator = heroID == 0;
  if (isNarrator)
    UtilFunction::SetUI_ActiveSelf(speaker.HeroNameBG, false);
  else
    speaker.showName = Start(ShowLater(speaker.HeroNameBG->object, delay));
  // The handles are kept in the side so that FinishStory can stop a bubble that is still waiting
  // to appear.
  speaker.showStory = Start(ShowLater(speaker.StoryPanel, delay));
  if (delay > 0 && !isNarrator) Start(FadeInRoutine(delay, lineFade, speaker.HeroNameBG));
  DrawBubble(speaker, row.type == emphasis, delay);
  UtilFunction::SetUI_ActiveSelf(speaker.StoryTail, row.type != caption && !isNarrator);

  // The text has to be set before ScriptAnimation starts, because that routine reads the line back
  // from the widget.
  UtilFunction::SetUI_Text(speaker.Story, ResManagerMessage::GetMsg(line));
  UtilFunction::PlayStringBasedHeroVoice(std::to_string(line));
  Start(ScriptAnimation(speaker.Story, delay));

  const _tagLASTTALKPOS now = isLeft ? _tagLASTTALKPOS::LEFT : _tagLASTTALKPOS::RIGHT,
                        before = std::exchange(m_eLastTalkPos, now);
  // Only a change of speaker moves the figures; otherwise each further line would push the same
  // hero another step. A narrator who opens the story moves nobody, as the last ID starts at 0 as
  // well.
  if (std::exchange(m_nLastTalkHeroID, heroID) != heroID)
    StepForward(speaker, listener, before != now && before != _tagLASTTALKPOS::NONE, delay);
}

void KxGamePopup_Story::DrawBubble(Side& side, bool isLoud, float delay) {
  const Ref<Image> bubble = isLoud ? side.LoudStoryBG : side.StoryBG;
  UtilFunction::SetUI_ActiveSelf(side.StoryBG, !isLoud);
  UtilFunction::SetUI_ActiveSelf(side.LoudStoryBG, isLoud);
  bubble->SetAlpha(1);  // a tap may have cut its last fading short
  if (delay > 0) Start(FadeInRoutine(delay, lineFade, bubble));
  // The shaking waits for the fade to end: a delay of 0.6 s starts it at 0.8 s.
  if (isLoud) Start(Shake(bubble, delay > 0 ? delay + lineFade : 0));
}

void KxGamePopup_Story::StepForward(Side& speaker, Side& listener, bool listenerSpoke, float delay) {
  speaker.move = Start(
      UtilFunction::MoveRoutine(delay, lineFade, speaker.Hero, speaker.inwards * m_nHeroMoveWidth, m_nHeroMoveHeight));
  // A height other than 0 marks a listener who has stepped forward. One who has just entered
  // stands at 0 and must not be moved back.
  if (listenerSpoke && listener.Hero->AnchoredPosition().y != 0)
    listener.move = Start(UtilFunction::MoveRoutine(delay, lineFade, listener.Hero,
                                                    -listener.inwards * m_nHeroMoveWidth, -m_nHeroMoveHeight));
}

void KxGamePopup_Story::DrawCutScene(const stResData_Story& row) {
  UtilFunction::SetUI_ActiveSelf(m_CutScenePanel, !row.image.empty());
  if (!row.image.empty()) {
    // A picture takes the place of both bubbles.
    UtilFunction::SetUI_ActiveSelf(m_Left.StoryPanel, false);
    UtilFunction::SetUI_ActiveSelf(m_Right.StoryPanel, false);
    UtilFunction::SetUI_ImageSizeEnabled(m_CutScene, ResManager::GetResSprite(row.image));
    Start(FadeInRoutine(0, pictureFade, m_CutScene));
  }
  // A caption needs a left script; the right one isn't looked at.
  const bool hasCaption = row.type == caption && row.L_Script > 0;
  UtilFunction::SetUI_ActiveSelf(m_Caption, hasCaption);
  if (!hasCaption) return;
  UtilFunction::SetUI_Text(m_Caption, ResManagerMessage::GetMsg(row.L_Script));
  Start(FadeInRoutine(0, pictureFade, m_Caption));
}

// --- In their time

Routine KxGamePopup_Story::ShowLater(Ref<Object> widget, float nDelay) {
  if (nDelay > 0) co_await Seconds(nDelay);
  UtilFunction::SetUI_ActiveSelf(widget, true);
}

Routine KxGamePopup_Story::Shake(Ref<Image> bubble, float nDelay) {
  constexpr float duration = 0.3f, swing = 5, speed = 60;
  if (nDelay > 0) co_await Seconds(nDelay);
  for (float time = 0; time < duration; time += Clock::DeltaTime()) {
    // The bubble swings up to 5 units to each side, and 60 * 0.3 = 18 radians make nearly three
    // swings.
    bubble->object->SetAnchoredPosition({swing * std::sin(time * speed), 0});
    co_await NextFrame();
  }
  // The loop may end in mid-swing, so the bubble is put back in its place.
  bubble->object->SetAnchoredPosition({0, 0});
}

Routine KxGamePopup_Story::FadeInRoutine(float startTime, float AniDuration, Ref<Graphic> widget) {
  if (startTime > 0) co_await Seconds(startTime);
  for (float time = 0; time < AniDuration; time += Clock::DeltaTime()) {
    widget->SetAlpha(time / AniDuration);
    co_await NextFrame();
  }
  // The loop leaves before the alpha reaches 1, so the last step is set here.
  widget->SetAlpha(1);
}

Routine KxGamePopup_Story::ScriptAnimation(Ref<Text> script, float nDelay) {
  constexpr float perLetter = 0.03f;
  UtilFunction::SetUI_ActiveSelf(script, false);
  if (nDelay > 0) co_await Seconds(nDelay);
  // Cleared only after the delay, so a skip before the first line begins takes the short way out
  // in FinishStory.
  m_isFirstTalk = false;
  m_isScriptAnimation = true;
  UtilFunction::SetUI_ActiveSelf(script, true);
  // The whole line is copied first, since the loop overwrites the widget with its beginnings.
  const std::string line = script->GetText();
  // Each step takes 0.03 s, so 40 steps last about 1.2 s. A tap lowers the flag and ends the loop
  // at its next test.
  for (std::size_t cursor = 0; cursor < line.size() && m_isScriptAnimation; cursor = Typing::Next(line, cursor)) {
    script->SetText(Typing::ShownUpTo(line, cursor));
    co_await Seconds(perLetter);
  }
  // Both ways out of the loop need this: a tap leaves the line cut short, and the last step stops
  // before its end.
  script->SetText(line);
  m_isScriptAnimation = false;
}
