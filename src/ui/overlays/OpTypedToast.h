/*
 * Declares the toast, its layouts and the payloads that fill them. A caller builds a payload with
 * MakeToast and hands it to the scene stack. The toast keeps it in _toastData and forwards OnSet,
 * OnHide and OnDisable to it, while the payload refers back to the toast and to the layout it has
 * picked.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/stack/RvController.h"

class Button;
class Image;
class Sprite;
class Text;
struct OpTypedToastData;

/// A layout of the toast.
class OpTypedToastControl : public Component {
 public:
  Ref<Button> _FrameButton;
  std::vector<Ref<Text>> _TextList;
  Ref<Image> _TextIcon;
  void Describe(Fields& f) override;
};

/// A short notice that closes by itself after five seconds. With a handler it can be tapped:
///
///   RvSceneManager::Instance()->PopUp("OpTypedToast", MakeToast<OpTypedToastMsg>(text));
class OpTypedToast : public RvController {
 public:
  // The value is the index into _ListToast, so the order here must match the list: TypedToastMsg
  // takes entry 0, TypedToastImageMsg entry 1.
  enum class ToastType { TypedToastMsg, TypedToastImageMsg };
  enum class SpriteType { Money, Cash, Stamina };
  using Callback = std::function<void(OpTypedToastData&)>;
  static void CloseToast();

  void OnSet(const Value& data) override;
  void OnHide() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

  std::vector<Ref<Object>> _ListToast;  // by ToastType
  std::vector<Ref<Sprite>> _SpriteList;
  Ptr<OpTypedToastData> _toastData;

 private:
  Routine CloseLater();
  // The running countdown, kept so that the next OnSet can stop it.
  RoutineHandle closing_;
};

/// What a toast shows. Payloads are always Ptr<OpTypedToastData>: use MakeToast.
struct OpTypedToastData {
  using Callback = OpTypedToast::Callback;
  virtual ~OpTypedToastData() = default;
  virtual void OnSet(OpTypedToast* popup);
  virtual void OnHide() {}
  virtual void OnDisable() {}

  OpTypedToast::ToastType _type;
  Callback _okHandler;
  Ref<OpTypedToast> _popup;
  std::string _text;
  // Set by OnSet; null when the type has no layout or the layout has no OpTypedToastControl.
  Ref<OpTypedToastControl> _control;
  // Decides whether the frame takes touches, apart from whether _okHandler is filled.
  bool _isclick;

 protected:
  OpTypedToastData(OpTypedToast::ToastType type, std::string text, Callback okHandler, bool isclick)
      : _type(type), _okHandler(std::move(okHandler)), _text(std::move(text)), _isclick(isclick) {}
};

/// Text only.
struct OpTypedToastMsg : OpTypedToastData {
  // Without a handler _isclick is false, so the frame button is disabled and only the timer is
  // left to close the toast.
  explicit OpTypedToastMsg(std::string text)
      : OpTypedToastData(OpTypedToast::ToastType::TypedToastMsg, std::move(text), {}, false) {}
  // Even an empty handler makes the toast tappable here: the tap skips the call and just closes
  // it.
  OpTypedToastMsg(std::string text, Callback okHandler)
      : OpTypedToastData(OpTypedToast::ToastType::TypedToastMsg, std::move(text), std::move(okHandler), true) {}
};

/// Text with the layout's picture.
struct OpTypedToastImageMsg : OpTypedToastData {
  explicit OpTypedToastImageMsg(std::string text)
      : OpTypedToastData(OpTypedToast::ToastType::TypedToastImageMsg, std::move(text), {}, false) {}
  OpTypedToastImageMsg(std::string text, Callback okHandler)
      : OpTypedToastData(OpTypedToast::ToastType::TypedToastImageMsg, std::move(text), std::move(okHandler), true) {}
};

/// The payload of a toast: MakeToast<OpTypedToastMsg>(text).
template <class T, class... Args>
Ptr<OpTypedToastData> MakeToast(Args&&... args) {
  // The conversion to the base pointer matters, since OpTypedToast::OnSet asks the Value for
  // OpTypedToastData and not for the derived type.
  return Ptr<OpTypedToastData>(std::make_shared<T>(std::forward<Args>(args)...));
}
