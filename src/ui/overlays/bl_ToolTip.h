#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "ui/overlays/Overlay.h"
#include "ui/overlays/TooltipFade.h"

class Canvas;
class Image;
class LayoutElement;
class LayoutGroup;
class Sprite;
class Text;

/// The one tooltip of the game. Widgets carry a bl_ToolTipItem, which hands over what it says and places the panel
/// beside itself. In follow mode the panel moves with the pointer instead.
class bl_ToolTip : public Overlay<bl_ToolTip, TooltipFade> {
 public:
  using CallBack = std::function<void()>;
  enum class UTTPlaceH { Left, Right };
  enum class UTTPlaceV { Top, Bottom };
  struct References {
    Ref<LayoutElement> ContentLayoutElement;
    Ref<LayoutGroup> ContentLayoutGroup;
    Ref<Image> ToolTipBg;
    Ref<LayoutElement> ImageSeparator, LeftSeparator, RightSeparator;
    Ref<Sprite> LeftTopBg, LeftBottonBg, RightTopBg, RightBottonBg;  // named after the corner of their arrow
    void Describe(Fields& f);
  };

  /// Shows or hides after `wait` seconds; the callback runs when the panel has its size.
  void ShowToolTip(bool b, float wait, Sprite* s = nullptr, const std::string& t = {}, CallBack callBack = {});
  /// Lists status effects beside the text, each by the operation SetCardData of a line.
  void MakeSkillBuff(const std::vector<Value>& effects);

  static void InitializeTooltip(Object* tooltipObject);

  bool FollowsPointer() const { return moveMousePosition; }
  /// For placing: room beside the panel, the arrow's width, and the canvas it stands on.
  int EdgePadding() const { return m_panddingWidth; }
  int ArrowWidth() const { return m_panddingArrow; }
  Vec2 CanvasSize() const;
  /// The panel stands where it belongs: its arrow points to the widget, its effects go where there is room.
  void Placed(bool isFlippedH, bool isFlippedV);

  void OnCreate() override;
  void OnDisable() override;
  void OnFixedStep() override;
  void Describe(Fields& f) override;

 private:
  void StartToolTip() override;
  void EndToolTip() override;
  void ShowLayout();
  void UpdateSkillBuff(int nCenterX);
  void SetBackground(UTTPlaceH h, UTTPlaceV v);

  Ref<Object> m_Rect;
  Ref<Text> TooltipText;
  Ref<Image> ToolTipImage;
  float PivotLerp = 12, AxisLerp = 3;
  bool moveMousePosition = false;
  Ref<Canvas> canvasObject;
  float _panelWidth = 300, _panelHeight = 200;  // the largest
  int m_panddingWidth = 0, m_panddingArrow = 0;
  Ref<Object> skillBuffPanel, prefabBuffText;
  References m_References;
  int basePaddingLeft_ = 0, basePaddingRight_ = 0;  // of the content, without the arrow
  Vec2 Cpos;                                        // how far the content has slid, in follow mode
  CallBack showCallBack;
  Ref<Sprite> CacheSprite;
  std::string CacheText;
};

/// Gives a widget a tooltip.
class bl_ToolTipItem : public Component, public TooltipTrigger {
 public:
  using TooltipEventDelegate = std::function<void(bool isShow)>;
  /// Where the panel goes. Side: right of the widget. UpperLeft: above it.
  enum class UTTPlaceS { Side = 0, UpperLeft = 1, Center = 2, DownLeft = 3 };
  void Set_Text(const std::string& strText, Sprite* spriteIcon = nullptr, std::vector<Value> listEffect = {});
  const std::string& Get_Text() const { return m_Text; }
  bool IsShowToolTip() const { return isShown_; }
  static inline Ref<Object> UITooltipObject;  // the panel
  TooltipEventDelegate tooltipEventHandler;   // hears of every request

  void OnFrame() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 protected:
  void PointerUpdate_ToolTip(bool isShow) override;
  virtual void UpdateTooltipPosition();

 private:
  void HideNow();
  std::string m_Text;
  Ref<Sprite> m_Icon;
  std::vector<Value> listSkillBuff;
  float WaitForShow = 0, WaitForHide = 1;
  UTTPlaceS placeSide = UTTPlaceS::UpperLeft;
  bool isShown_ = false;
};
