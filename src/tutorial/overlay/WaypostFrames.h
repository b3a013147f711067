#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "cards/speech/UIStoryText.h"
#include "engine/base/Math.h"
#include "engine/base/Value.h"

class Button;
class LayoutGroup;
class Object;
class ScrollView;
class SoundClip;
class Sprite;
class Toggle;
struct DataQuest_TutorialRow;

/// What the overlay of the tutorials plays.
namespace Lumenwick::Waypost {
enum class flyInDirection : std::int32_t { Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight };
enum class highlight_method : std::int32_t { outline, pointingArrow, bounceScale, animation, none };
enum class TouchControl : std::int32_t { None, Button, Toggle };

/// A control that is lifted above the dark layer.
struct TutorialItemOrder {
  std::string target_name;
  Ref<Object> target_trans;   // what is touched, outlined and pointed at
  Ref<Object> before_trans;   // what is moved: the control, or what bears it
  Ref<Object> before_parent;  // where that returns to
  std::int32_t before_sibling = -1;
  Ref<Object> before_posRect;  // keeps its place meanwhile
};

/// One step.
struct frameClass {
  std::string frameName;
  bool iconReady = false, targetReady = false, audioReady = false, isReady = false;
  bool useTimer = false;
  float timerAmount = 1.5f;

  bool useBackground = true, addExceptions = false;
  std::vector<Ptr<TutorialItemOrder>> exceptionsList;  // stay above the dark layer beside the target
  Color blurColor;
  float blurSize = 2.5f;
  bool fadeInBackground = false;
  float background_fade_speed = 3.5f;

  bool doHighlight = true;
  Ptr<TutorialItemOrder> targetItem;
  bool highlight_target_is_null = true;
  TouchControl detectUIButtonType = TouchControl::None;
  Ref<Button> detectUIButtonClicks;
  Ref<Toggle> detectUIToggleClicks;
  Ref<ScrollView> detectUIScrollRect;  // these two are off while the frame shows
  Ref<LayoutGroup> detectUIScrollLayout;
  bool target_outline = false;
  Color outlineColor;
  float outlineThickness = 1, colorBounceSpeed = 2.5f;

  bool useArrow = false;
  float arrowOffset_x = 0, arrowOffset_y = 0;
  bool arrow_renderTopMost = false;
  arrow_pointing_direction arrow_pointDirection = arrow_pointing_direction::Center;
  bool arrow_useFloatingEffect = false;
  bool arrow_UIFX = false;  // its picture points down, at the target's middle
  float arrowFloating_Range = 40, arrowFloating_Speed = 3.5f;
  bool arrow_useFadeIn = false;
  float arrow_fade_speed = 3.5f;

  bool useIcon = false, useText = true;
  Ref<Sprite> iconSprite;
  flyInDirection icon_flyInDirection = flyInDirection::Left;
  float icon_fade_speed = 3.5f, icon_warpValue = 1000, icon_fly_speed = 2.5f;
  bool icon_flyIn = false, icon_fadeIn = false;

  std::string text_Description, text_Image, text_NameID;
  bool text_IsArrow = false;
  arrow_pointing_direction text_pointDirection = arrow_pointing_direction::Center;
  float text_typing_speed = 2.5f;
  std::int32_t text_letter_amount = 1;
  float text_fade_speed = 3.5f, text_warpValue = 1000, text_fly_speed = 2.5f;
  flyInDirection text_flyInDirection = flyInDirection::Left;
  bool text_flyIn = false, text_fadeIn = false, text_typing = false;
  bool allowEffectSkip = true;

  bool useAudio = false;
  Ref<SoundClip> audioClip;
  bool moreAudioSettings = false, audio_enable_loop = false;
  float audio_volume = 1;

  // What a frame without a target opens
  std::int32_t story_Index = 0, reward_Item = 0;
  std::string popup_Story;  // "empty": nothing, it waits for a touch

  Color backColor{0, 0, 0, 150 / 255.0f};
  Ptr<const DataQuest_TutorialRow> dataFrame;

  Object* Target() const { return targetItem ? targetItem->target_trans.Get() : nullptr; }
  /// Takes the first button and the first toggle in or below the target. False when there is neither.
  bool FindTouchControls();
};

struct tutorialClass {
  std::string tutorialName;
  std::vector<Ptr<frameClass>> myFrames;
  bool isReady = false, isComplete = false, inProgress = false;
  std::int32_t lastFrameId = 0;
  std::int32_t tutorialIndex = 0;  // in the table
};
}  // namespace Lumenwick::Waypost
