#pragma once

#include <cstdint>

#include "data/rows/MainRows.h"
#include "data/table/Columns.h"
#include "ui/stack/RvController.h"

class Animator;
class Fields;
class Graphic;
class Image;
class Object;
class Text;
struct stResData_Story;

/// Plays a story: a chain of rows of DataMain_Story, each a title, a line of one of two heroes, a picture or a caption.
/// Payload: [the first row, whether a battle stands behind it, a callback for its end, its stage or 0].
class KxGamePopup_Story : public RvController {
 public:
  enum class _tagLASTTALKPOS { NONE, LEFT, RIGHT };
  /// One half of the scene.
  struct Side {
    Ref<Object> HeroPanel, Hero, StoryPanel;
    Ref<Image> HeroNameBG, StoryBG, LoudStoryBG, StoryTail;
    Ref<Text> HeroName, Story;
    float inwards = 1;  // the way to the middle

    std::int32_t lastHeroID = 0;
    RoutineHandle move, showName, showStory;
    void Describe(Fields& f);
  };

  void OnClickNext() { Start(NextStory()); }
  void OnSkipButton() { Start(FinishStory()); }

  void OnEnable() override;
  void OnDisable() override;
  void OnSet(const Value& data) override;
  void OnKeyBack() override { OnSkipButton(); }
  void Describe(Fields& f) override;

 private:
  enum RowType : std::int32_t { emphasis = 1, shortTitle = 96, start = 97, caption = 98, title = 99 };
  static bool IsTitle(const stResData_Story& row) { return row.type == title || row.type == shortTitle; }

  void ClearScene();
  void ShowRow(std::int32_t index);
  Routine NextStory();
  Routine FinishStory();
  Routine SetWait(float nDelay);

  // --- One row (KxGamePopup_Story_Rows.cpp)
  Routine DrawStory();
  /// The result: how long the row's line has to wait.
  float DrawHero(Side& side, std::int32_t heroID, bool slides, float delay);
  void DrawTitle(const stResData_Story& row);
  void DrawLine(const stResData_Story& row, float delay);
  void DrawBubble(Side& side, bool isLoud, float delay);
  void StepForward(Side& speaker, Side& listener, bool listenerSpoke, float delay);
  void DrawCutScene(const stResData_Story& row);
  Routine ShowLater(Ref<Object> widget, float nDelay);
  Routine Shake(Ref<Image> bubble, float nDelay);
  Routine FadeInRoutine(float startTime, float AniDuration, Ref<Graphic> widget);
  Routine ScriptAnimation(Ref<Text> script, float nDelay);

  Side m_Left, m_Right;
  Ref<Object> m_TitlePanel, m_CutScenePanel;
  Ref<Image> m_MainBG, m_CutScene, m_StageNameBG;
  Ref<Text> m_ChapterText, m_TitleText, m_Caption, m_StageNameText;
  Ref<Animator> m_TitleAni;
  float m_nHeroSlideWidth = 850, m_nHeroMoveWidth = 10, m_nHeroMoveHeight = 10;

  Value m_ClickHandler;
  std::int32_t m_nStoryIndex = 0, m_nStageIndex = 0, m_nLastTalkHeroID = 0;
  _tagLASTTALKPOS m_eLastTalkPos = _tagLASTTALKPOS::NONE;
  bool m_isInGame = true;
  bool m_isWait = false, m_isFinish = false;  // taps do nothing
  bool m_isScriptAnimation = false;           // a line is typing itself out
  bool m_isFirstTalk = true;                  // none has begun to yet
};
