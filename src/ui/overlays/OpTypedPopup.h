/*
 * Declares the common dialog in three parts: the screen, the control that lists the elements of
 * one layout, and the data objects that fill it. The screen holds the current data and passes its
 * events on to it; the data keeps references back to the screen and to the control in use. Callers
 * build a data object with MakeDialog and open the scene with it, so a new kind of dialog needs a
 * new data type and a layout, not a new screen.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "ui/stack/RvController.h"

class Button;
class Image;
class Sprite;
class Text;
class RvuGUIScaleAnimation;
class OpTypedPopup;
// Declared ahead, since the Callback and _popupData of the screen name it before it is defined.
struct OpTypedPopupData;

/// A layout of the dialog: buttons 0 yes, 1 no, 2 ok, 3 cancel.
class OpTypedPopupControl : public Component {
 public:
  std::vector<Ref<Button>> _ButtonList;
  std::vector<Ref<Text>> _TextList;
  std::vector<Ref<Image>> _ImageList;
  // Optional: where it is set, OpTypedPopupPrice moves it to the left of the first text.
  Ref<Image> _TextIcon;
  void Describe(Fields& f) override;
};

/// The common dialog of the game: messages, questions, prices, results. Open it with a data object:
///
///   RvSceneManager::Instance()->PopUp("OpTypedPopup",
///   MakeDialog<OpTypedPopupMsg>(OpTypedPopupMsg::PopupStyle::OkCancel, text));
///
/// A handler that runs does not close the dialog: it closes it itself (popupData.ClosePopup()) or leaves it open. The
/// payload may also be a list of the data and a number: seconds for which the back key is held back.
class OpTypedPopup : public RvController {
 public:
  // The values are positions in _PopupList. One inserted in the middle would shift the layouts of
  // all that follow.
  enum class PopupType {
    TypedPopupPrice,
    TypedPopupMsg,
    PopupTypeC,
    PopupTypeResult,
    PopupTypeGuide,
    PopupTypeMoreGame
  };
  enum class EffectType { None, Roulette, Trophy };
  // Positions in _SpriteList, in the same way: Cash takes the entry at 1.
  enum class SpriteType { Money, Cash, Stamina };
  using Callback = std::function<void(OpTypedPopupData&)>;

  void OnSet(const Value& data) override;
  void OnHide() override;
  void OnDisable() override;
  void OnKeyBack() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  std::vector<Ref<Object>> _PopupList;  // by PopupType
  std::vector<Ref<Sprite>> _SpriteList;
  // All are switched off for each dialog; an effect then shows the first, whichever effect it is.
  std::vector<Ref<Image>> _EffectList;
  std::vector<Ref<Sprite>> _MoreGameSprList;
  // Shared, so that a running click or back key can hold the data while the next dialog replaces
  // it here.
  Ptr<OpTypedPopupData> _popupData;

 private:
  bool IsLocked() const;
  Ref<RvuGUIScaleAnimation> _ScaleAni;
  Ref<Object> _LockObj;
  // The seconds asked for, 0 for no lock, and the LogTime at which the dialog was set.
  float _LockSec = 0, _PopupOpenTime = 0;
};

/// What the dialog shows and does. Payloads are always Ptr<OpTypedPopupData>, whatever the subclass: use MakeDialog.
struct OpTypedPopupData {
  using Callback = OpTypedPopup::Callback;
  using Effect = OpTypedPopup::EffectType;
  virtual ~OpTypedPopupData() = default;
  // Prepares the screen for any dialog. Overrides reach it through ShowLayout and add their own
  // texts and buttons.
  virtual void OnSet(OpTypedPopup* popup);
  virtual void OnHide() {}
  virtual void OnDisable() {}
  // Closes without asking a handler. Of the types below, only OpTypedPopupMsg overrides this and
  // tries its handlers first.
  virtual void OnKeyBack() { ClosePopup(); }
  void clearEffect();
  void showEffect();
  static void ClosePopup();

  OpTypedPopup::PopupType _type{};
  // Each may be empty, which RunFirst passes over. Which button runs which is up to the OnSet of
  // the subclass.
  Callback _yesHandler, _noHandler, _okHandler, _cancelHandler;
  Ref<OpTypedPopup> _popup;
  Effect _effectType = Effect::None;

 protected:
  explicit OpTypedPopupData(OpTypedPopup::PopupType type, Effect effect) : _type(type), _effectType(effect) {}
  OpTypedPopupControl* ShowLayout(OpTypedPopup* popup);
  void RunFirst(std::initializer_list<const Callback*> handlers);  // the first that is set, else close
  void Wire(std::size_t button, std::function<void()> click);
  void ShowButtons(std::initializer_list<std::size_t> shown);
  // Set by ShowLayout and null until then, so Wire and ShowButtons may be called only after it has
  // returned a control.
  Ref<OpTypedPopupControl> _control;
};

struct OpTypedPopupMsg : OpTypedPopupData {
  // The numbers differ from type to type: OkCancel is 1 here, but 0 in OpTypedPopupPrice and
  // OpTypedPopupDataC. A style must not be carried over as a number.
  enum class PopupStyle { YesNoCancel = 0, OkCancel = 1 };
  OpTypedPopupMsg(PopupStyle style, std::string text, Effect effect = Effect::None);
  OpTypedPopupMsg(PopupStyle style, std::string text, Callback yes, Effect effect = Effect::None);
  OpTypedPopupMsg(PopupStyle style, std::string text, Callback yes, Callback no, Effect effect = Effect::None);
  OpTypedPopupMsg(PopupStyle style, std::string text, Callback yes, Callback no, Callback cancel,
                  Effect effect = Effect::None);
  void OnSet(OpTypedPopup* popup) override;
  void OnKeyBack() override;
  PopupStyle _style;
  std::string _text;
};

struct OpTypedPopupPrice : OpTypedPopupData {
  enum class PopupStyle { OkCancel = 0, YesNo = 1 };
  using Icon = OpTypedPopup::SpriteType;
  OpTypedPopupPrice(PopupStyle style, std::string text1, Icon icon, std::string text2, Effect effect = Effect::None);
  OpTypedPopupPrice(PopupStyle style, std::string text1, Icon icon, std::string text2, Callback yes,
                    Effect effect = Effect::None);
  OpTypedPopupPrice(PopupStyle style, std::string text1, Icon icon, std::string text2, Callback yes, Callback no,
                    Effect effect = Effect::None);
  OpTypedPopupPrice(PopupStyle style, std::string text1, Icon icon, std::string text2, Callback yes, Callback no,
                    Callback cancel, Effect effect = Effect::None);
  void OnSet(OpTypedPopup* popup) override;
  PopupStyle _style;
  std::string _text1, _text2;
  // iconOffset is the gap between icon and text. It is read when the dialog is set, so a change
  // has to come before that.
  std::int32_t _spriteIndex = 0, iconOffset = 60;
};

struct OpTypedPopupDataC : OpTypedPopupData {
  enum class PopupStyle { OkCancel = 0, YesNoCancel = 1, ImageOkCancel = 2 };
  OpTypedPopupDataC(PopupStyle style, std::string text1, std::string text2, std::int32_t spriteIndex, std::string text3,
                    Effect effect = Effect::None);
  OpTypedPopupDataC(PopupStyle style, std::string text1, std::string text2, std::int32_t spriteIndex, std::string text3,
                    Callback yes, Effect effect = Effect::None);
  OpTypedPopupDataC(PopupStyle style, std::string text1, std::string text2, std::int32_t spriteIndex, std::string text3,
                    Callback yes, Callback no, Effect effect = Effect::None);
  void OnSet(OpTypedPopup* popup) override;
  PopupStyle _style;
  std::string _text1, _text2, _text3;
  // A position in _SpriteList, used only by ImageOkCancel. One outside the list gives a null
  // sprite.
  std::int32_t _spriteIndex = 0;
};

struct OpTypedPopupResult : OpTypedPopupData {
  OpTypedPopupResult(std::int32_t resultStar, Callback yes, Effect effect = Effect::None);
  void OnSet(OpTypedPopup* popup) override;
  // Only the step from 0 to 1 matters: below 1 the first picture shows, from 1 on the second.
  std::int32_t _resultStar;
};

/// The payload of a dialog: MakeDialog<OpTypedPopupMsg>(style, text, yes).
template <class T, class... Args>
Ptr<OpTypedPopupData> MakeDialog(Args&&... args) {
  // Made as T, so that virtual calls reach the subclass, but handed over under the base type,
  // which is what the screen's OnSet asks the payload for.
  return Ptr<OpTypedPopupData>(std::make_shared<T>(std::forward<Args>(args)...));
}
