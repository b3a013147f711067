#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "engine/widgets/LayoutGroup.h"

class Fields;
class Image;
class Object;
class Text;

/// On which side of its target something stands.
enum class arrow_pointing_direction : std::int32_t {
  Center,
  Left,
  Right,
  Top,
  Bottom,
  TopLeft,
  TopRight,
  BottomLeft,
  BottomRight
};
/// As tables spell it; Center for any other text.
arrow_pointing_direction DirectionNamed(std::string_view name);

/// The box in which tutorials and tips speak. For each text: SetStoryText, SetStoryImage, SetStoryPanelSize,
/// SetStoryPosition.
class UIStoryText : public Component {
 public:
  struct stStoryUI {
    Ref<Object> ui_StoryBorderPanel, ui_StoryRect;  // what is placed, and what is fitted
    Ref<LayoutGroup> ui_StoryContentLayoutGroup;
    Ref<LayoutElement> ui_StoryContentLayoutElement, ui_StoryTextLayoutElement;
    Ref<Text> ui_StoryText, ui_StoryName;
    Ref<Image> ui_StoryImage, ui_StoryArrow;
    Vec2 panelMaxSize{270, 100}, panelMinSize{270, 100};
    void Describe(Fields& f);
  };

  void SetStoryText(const std::string& strText);  // empty: types what it shows once more
  void SetStoryImage(const std::string& strImage, const std::string& strName, bool isArrow);
  void SetStoryPanelSize();
  /// Without a target: at that edge of the canvas.
  void SetStoryPosition(Object* objTarget, arrow_pointing_direction pointDirection, bool isSameArrow);
  void CheckStoryPosition();
  Vec3 GetBorderPosition() const;  // uncalled

  stStoryUI ui_StoryData;
  Padding offsetScreen;
  Vec2 offsetArrow{30, 30};
  std::string story_text_Description;
  Vec3 ui_StoryTargetPosition;
  bool isCheckScreen = true;
  bool isScriptAnimation = false;  // clear it to show the whole text at once

  void OnDisable() override;
  void OnRectChanged() override { SetStoryPanelSize(); }
  void Describe(Fields& f) override;

 private:
  Routine TypeOut(std::string text);
  Vec2 PadContent();
  Vec2 CanvasSize() const;

  RoutineHandle coroutine_StoryTextAnimation;
  bool isFitting_ = false;
};
