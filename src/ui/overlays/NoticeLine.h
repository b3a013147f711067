#pragma once

#include "ui/overlays/Overlay.h"

class Button;
class CanvasGroup;
class Graphic;
class Text;

/// A text that shows above every screen for a few seconds of game time and lets touches through. A new one takes the
/// place of the one before at once.
class NoticeLine : public Component {
 public:
  void ShowToolTip(const std::string& text, float duration, float posY = 0);  // height above the screen's middle
  void HideTooltip();
  void OnCloseButton() { HideTooltip(); }
  bool IsShowingToolTip() const;
  void IsClicked(bool isclick);  // uncalled; whether a tap closes it

  void Describe(Fields& f) override;

 protected:
  void Hide();
  virtual std::string Written(const std::string& text) const { return text; }

 private:
  Routine Show(std::string text, float duration);
  Ref<Object> _screen, _pos;
  Ref<Text> _text;
  Ref<CanvasGroup> _BG;  // fades with all that stands on it
  Ref<Button> _frameButton;
};

/// The short notice of the whole client: something is lacking, done, or has happened.
class UIToastMsg : public Overlay<UIToastMsg, NoticeLine> {
 public:
  void OnCreate() override {
    if (Claim()) Hide();
  }
};

/// The banner of an operator's message.
class UIGMMsg : public Overlay<UIGMMsg, NoticeLine> {
 public:
  void OnCreate() override {
    if (Claim()) Hide();
  }

 protected:
  std::string Written(const std::string& text) const override;  // "\n" as typed breaks the line
};
