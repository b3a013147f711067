#pragma once

#include <string>
#include <vector>

#include "ui/overlays/TooltipFade.h"

class Sprite;

/// Shows and hides parts of its own layout as the tooltip of its widget.
class GameToolTip : public TooltipFade, public TooltipTrigger {
 public:
  void ShowToolTip(bool b, float wait, Sprite* s = nullptr, const std::string& t = {});
  bool IsShowToolTip() const { return isShown_; }  // uncalled
  void OnFrame() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 protected:
  void PointerUpdate_ToolTip(bool isShow) override;
  void StartToolTip() override;
  void EndToolTip() override;

 private:
  void FindObjects();
  void HideNow();
  std::vector<Ref<Object>> listTooltipObject;
  float WaitForShow = 0, WaitForHide = 0.5f;
  bool moveMousePosition = false;  // then it never shows
  bool isShown_ = false, isFindObjects = false;
};
