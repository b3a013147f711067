#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Canvas;
class LayoutGroup;
class Text;

/// Makes a text's rectangle, or the frame around it, as small as the text lets it be; never larger than it was at
/// first.
class UITextSizeAuto : public Component {
 public:
  void SetTextSize(const std::string& strText);
  std::string GetText();

  void OnEnable() override { FindObjects(); }
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  void Fit();
  bool isTextAutoSize = false;  // by itself, whenever the text has changed
  Ref<Text> m_TargetText;
  Ref<Object> m_ResizeRect;
  std::vector<Ref<LayoutGroup>> listShowLayout;
  bool isCalcWidth = true, isCalcHeight = true;
  Vec2 targetMaxSize{200, 50}, vecOffsetSize;
  std::string strBeforeText;
  Ref<Canvas> canvasObject;
  bool isFindObjects = false;
};
