/*
 * Runs the common dialog: one screen with several layouts, and data objects that decide which
 * layout shows, what it says and what its buttons do. The screen's OnSet unpacks the payload and
 * calls the data's OnSet, which switches the layout on through ShowLayout, fills it and wires the
 * buttons. A click or the back key ends in RunFirst, which runs one handler or closes the dialog.
 * Screen and layouts are used again by the next dialog, so each data object has to undo what the
 * one before left behind.
 */
#include "ui/overlays/OpTypedPopup.h"

#include <algorithm>

#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "engine/assets/Assets.h"
#include "engine/device/Sound.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvuGUIScaleAnimation.h"

REGISTER_COMPONENT(OpTypedPopup);
REGISTER_COMPONENT(OpTypedPopupControl);

namespace {
// Positions in _ButtonList, the same for the layouts that use these names. Another order here
// would put handlers on the wrong buttons.
enum ButtonOf : std::size_t { Yes, No, Ok, Cancel };

// Null past the end, so that a layout may lack an element. A negative index cast to size_t becomes
// huge and gives null as well.
template <class T>
T* At(const std::vector<Ref<T>>& list, std::size_t index) {
  return index < list.size() ? list[index].Get() : nullptr;
}

Routine PlaceTextIcon(Ref<OpTypedPopupControl> control, float gap) {
  co_await EndOfFrame();
  co_await EndOfFrame();
  // Two frames have ended since the start, and the control may be gone by now, so it is checked
  // only here.
  const Text* text = control ? At(control->_TextList, 0) : nullptr;
  if (!text || !control->_TextIcon) co_return;
  Object* icon = control->_TextIcon->object;
  // Measured from centre to centre: a text 200 wide, an icon 40 wide and a gap of 60 give 100 + 20
  // + 60 = 180. With the text at x = 0 the icon goes to -180 and keeps its height.
  const float away = text->PreferredWidth() / 2 + icon->Size().x / 2 + gap;
  icon->SetAnchoredPosition({text->object->AnchoredPosition().x - away, icon->AnchoredPosition().y});
}
}  // namespace

void OpTypedPopupControl::Describe(Fields& f) {
  FIELDS(f, _ButtonList, _TextList);
  OPTIONAL_FIELDS(f, _ImageList, _TextIcon);
}

// --- The screen

void OpTypedPopup::OnSet(const Value& data) {
  RvController::OnSet(data);
  _PopupOpenTime = UtilFunction::LogTime();
  // A lock from the dialog before must not carry over to a payload without a number.
  _LockSec = 0;
  // A list of the data and 3 holds the back key for 3 seconds; the data alone sets no lock.
  if (data.IsList()) {
    const Value::List& items = data.Items();
    if (!items.empty()) _popupData = items[0].As<OpTypedPopupData>();
    if (items.size() > 1) _LockSec = items[1].Float();
  } else {
    _popupData = data.As<OpTypedPopupData>();
  }
  // Comes after the open time and the seconds are set, for IsLocked reads both.
  UtilFunction::SetUI_ActiveSelf(_LockObj, IsLocked());
  if (_popupData) _popupData->OnSet(this);
}

void OpTypedPopup::OnHide() {
  RvController::OnHide();
  if (_popupData) _popupData->OnHide();
}

void OpTypedPopup::OnDisable() {
  if (_popupData) _popupData->OnDisable();
  RvController::OnDisable();
}

void OpTypedPopup::OnKeyBack() {
  if (CheckSceneWaitKey() || IsLocked() || !_popupData) return;
  // The handler may open another dialog, which replaces _popupData. This copy keeps the data, and
  // with it the running handler, alive until the call returns.
  const Ptr<OpTypedPopupData> current = _popupData;
  current->OnKeyBack();
}

void OpTypedPopup::OnFrame() {
  // Asked again on each frame, since nothing else takes the lock object away when the time is up.
  // Dialogs without a lock skip it.
  if (_LockSec > 0) UtilFunction::SetUI_ActiveSelf(_LockObj, IsLocked());
}

bool OpTypedPopup::IsLocked() const {
  if (_LockSec <= 0 || !_ScaleAni || !_LockObj) return false;
  // Both must be over, the opening animation and the time: opened at 100 with 3 seconds, the
  // dialog is locked until 103, or longer if the animation still runs. Without an animation or a
  // lock object there is no lock at all.
  return !_ScaleAni->IsAniFinish() || UtilFunction::LogTime() - _PopupOpenTime < _LockSec;
}

void OpTypedPopup::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, _PopupList, _SpriteList, _EffectList);
  OPTIONAL_FIELDS(f, _MoreGameSprList);
  FIELDS(f, _ScaleAni, _LockObj);
}

// --- What all dialogs share

void OpTypedPopupData::OnSet(OpTypedPopup* popup) {
  // Set first, because clearEffect and showEffect reach the images through it.
  _popup = popup;
  // The dialog before may have used another layout, so all go off before ShowLayout switches one
  // on.
  for (Object* layout : popup->_PopupList) UtilFunction::SetActiveObject(layout, false);
  clearEffect();
  showEffect();
}

void OpTypedPopupData::clearEffect() {
  for (const Image* image : _popup->_EffectList) UtilFunction::SetActiveObject(image, false);
}

void OpTypedPopupData::showEffect() {
  if (_effectType == Effect::None) return;
  // The sound doesn't depend on the picture: it plays even where the list of effects is empty.
  Sound::Play(_effectType == Effect::Roulette ? "Hidden_Skin_Roulette_Result_Effect" : "Trophy_Reward_Effect");
  const Image* rays = At(_popup->_EffectList, 0);
  if (!rays) return;
  UtilFunction::SetActiveObject(rays, true);
  if (TweenRotation* turn = rays->object->Get<TweenRotation>()) {
    turn->SetEnabled(true);
    turn->ResetToStart();
    turn->from = {};
    // One full turn around z. The range has to be set before PlayForward starts the motion.
    turn->to = {0, 0, 360};
    turn->PlayForward();
  }
}

void OpTypedPopupData::ClosePopup() {
  // Closes by the name of the scene and not by this object, which is why it can be static. Without
  // a stack nothing happens.
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->CheckSceneClose("OpTypedPopup");
}

OpTypedPopupControl* OpTypedPopupData::ShowLayout(OpTypedPopup* popup) {
  // Named with its class on purpose: a plain OnSet(popup) would call the override of the subclass,
  // which calls ShowLayout again, without end.
  OpTypedPopupData::OnSet(popup);
  // The type is the position of the layout: TypedPopupMsg is 1 and takes the second entry.
  Object* layout = At(popup->_PopupList, static_cast<std::size_t>(_type));
  UtilFunction::SetActiveObject(layout, true);
  _control = layout ? layout->Find<OpTypedPopupControl>() : nullptr;
  // Null if the layout or its control is missing. Callers must then stop, because Wire and
  // ShowButtons use _control unchecked.
  return _control;
}

// Tries the handlers in the order given and runs only the first that is set. Given cancel and no
// with an empty cancel, no runs; with both empty the dialog closes. A handler that runs takes the
// place of closing.
void OpTypedPopupData::RunFirst(std::initializer_list<const Callback*> handlers) {
  for (const Callback* handler : handlers)
    if (*handler) return (*handler)(*this);
  ClosePopup();
}

void OpTypedPopupData::Wire(std::size_t button, std::function<void()> click) {
  Button* wired = At(_control->_ButtonList, button);
  if (!wired) return;
  // The layout is used again, and the clicks hold their data object by a bare `this`. A listener
  // left from an earlier dialog would reach into data that may be gone.
  wired->onClick.RemoveAll();
  // The handler may open the next dialog, which takes the place of this one: it lives until the handler is done.
  wired->onClick.Add(_popup.Get(), [popup = _popup, click = std::move(click)] {
    const Ptr<OpTypedPopupData> current = popup->_popupData;
    click();
  });
}

// Sets the state of each button, not just of those named: {Yes, No} on four buttons turns 0 and 1
// on and 2 and 3 off, whatever the dialog before had shown.
void OpTypedPopupData::ShowButtons(std::initializer_list<std::size_t> shown) {
  for (std::size_t i = 0; i < _control->_ButtonList.size(); ++i)
    UtilFunction::SetActiveObject(_control->_ButtonList[i], std::ranges::count(shown, i) > 0);
}

// --- Messages and questions

OpTypedPopupMsg::OpTypedPopupMsg(PopupStyle style, std::string text, Effect effect)
    : OpTypedPopupData(OpTypedPopup::PopupType::TypedPopupMsg, effect), _style(style), _text(std::move(text)) {}
OpTypedPopupMsg::OpTypedPopupMsg(PopupStyle style, std::string text, Callback yes, Effect effect)
    : OpTypedPopupMsg(style, std::move(text), effect) {
  _yesHandler = std::move(yes);
}
// `no` is passed twice, so that cancel does the same as no.
OpTypedPopupMsg::OpTypedPopupMsg(PopupStyle style, std::string text, Callback yes, Callback no, Effect effect)
    : OpTypedPopupMsg(style, std::move(text), std::move(yes), no, no, effect) {}
OpTypedPopupMsg::OpTypedPopupMsg(PopupStyle style, std::string text, Callback yes, Callback no, Callback cancel,
                                 Effect effect)
    : OpTypedPopupMsg(style, std::move(text), std::move(yes), effect) {
  _noHandler = std::move(no);
  _cancelHandler = std::move(cancel);
}

void OpTypedPopupMsg::OnSet(OpTypedPopup* popup) {
  if (!ShowLayout(popup)) return;
  if (Text* text = At(_control->_TextList, 0)) {
    text->SetText(_text);
    const Vec2 size = text->object->Size();
    Trace("OpTypedPopupMsg Text, size=({0}, {1}), height={2}, width={3}", size.x, size.y, text->PreferredHeight(),
          text->PreferredWidth());
  }
  if (_style == PopupStyle::YesNoCancel) {
    ShowButtons({Yes, No});
    Wire(Yes, [this] { RunFirst({&_yesHandler}); });
    Wire(No, [this] { RunFirst({&_noHandler}); });
    // Cancel falls back to no, for a dialog may have been made without a handler of its own for
    // it.
    Wire(Cancel, [this] { RunFirst({&_cancelHandler, &_noHandler}); });
  } else if (_style == PopupStyle::OkCancel) {
    ShowButtons({Ok});
    // Ok runs the yes handler, because the constructors of this type take no separate one for ok.
    Wire(Ok, [this] { RunFirst({&_yesHandler}); });
    Wire(Cancel, [this] { RunFirst({&_noHandler}); });
  }
}

// Back counts as a refusal: yes is not among the handlers tried, so a dialog made with only a yes
// just closes.
void OpTypedPopupMsg::OnKeyBack() { RunFirst({&_cancelHandler, &_noHandler, &_okHandler}); }

// --- Prices

OpTypedPopupPrice::OpTypedPopupPrice(PopupStyle style, std::string text1, Icon icon, std::string text2, Effect effect)
    : OpTypedPopupData(OpTypedPopup::PopupType::TypedPopupPrice, effect),
      _style(style),
      _text1(std::move(text1)),
      _text2(std::move(text2)),
      _spriteIndex(static_cast<std::int32_t>(icon)) {}
OpTypedPopupPrice::OpTypedPopupPrice(PopupStyle style, std::string text1, Icon icon, std::string text2, Callback yes,
                                     Effect effect)
    : OpTypedPopupPrice(style, std::move(text1), icon, std::move(text2), effect) {
  // Kept under both names, since OnSet wires Yes to one and Ok to the other. A single callback so
  // serves either style.
  _yesHandler = yes;
  _okHandler = std::move(yes);
}
OpTypedPopupPrice::OpTypedPopupPrice(PopupStyle style, std::string text1, Icon icon, std::string text2, Callback yes,
                                     Callback no, Effect effect)
    : OpTypedPopupPrice(style, std::move(text1), icon, std::move(text2), std::move(yes), no, no, effect) {}
OpTypedPopupPrice::OpTypedPopupPrice(PopupStyle style, std::string text1, Icon icon, std::string text2, Callback yes,
                                     Callback no, Callback cancel, Effect effect)
    : OpTypedPopupPrice(style, std::move(text1), icon, std::move(text2), effect) {
  _yesHandler = std::move(yes);
  _noHandler = std::move(no);
  _cancelHandler = std::move(cancel);
}

void OpTypedPopupPrice::OnSet(OpTypedPopup* popup) {
  if (!ShowLayout(popup)) return;
  // The first text gets _text1, and all others share _text2.
  for (std::size_t i = 0; i < _control->_TextList.size(); ++i)
    UtilFunction::SetUI_Text(_control->_TextList[i], i == 0 ? _text1 : _text2);
  for (Image* image : _control->_ImageList)
    if (image) image->SetSprite(At(popup->_SpriteList, static_cast<std::size_t>(_spriteIndex)));
  // Started on the control, as the text can be measured only later. The gap is the iconOffset of
  // this data.
  if (_control->_TextIcon) _control->Start(PlaceTextIcon(_control, static_cast<float>(iconOffset)));

  const bool isQuestion = _style == PopupStyle::YesNo;
  // Unlike in OpTypedPopupMsg, the ok style shows a cancel button here.
  isQuestion ? ShowButtons({Yes, No}) : ShowButtons({Ok, Cancel});
  if (isQuestion) {
    Wire(Yes, [this] { RunFirst({&_yesHandler}); });
    Wire(No, [this] { RunFirst({&_noHandler}); });
  } else {
    Wire(Ok, [this] { RunFirst({&_okHandler}); });
  }
  Wire(Cancel, [this] { RunFirst({&_cancelHandler, &_noHandler}); });
}

// --- Three texts and a picture

OpTypedPopupDataC::OpTypedPopupDataC(PopupStyle style, std::string text1, std::string text2, std::int32_t spriteIndex,
                                     std::string text3, Effect effect)
    : OpTypedPopupData(OpTypedPopup::PopupType::PopupTypeC, effect),
      _style(style),
      _text1(std::move(text1)),
      _text2(std::move(text2)),
      _text3(std::move(text3)),
      _spriteIndex(spriteIndex) {}
// `yes` is passed for no as well: a single callback then runs for either answer.
OpTypedPopupDataC::OpTypedPopupDataC(PopupStyle style, std::string text1, std::string text2, std::int32_t spriteIndex,
                                     std::string text3, Callback yes, Effect effect)
    : OpTypedPopupDataC(style, std::move(text1), std::move(text2), spriteIndex, std::move(text3), yes, yes, effect) {}
OpTypedPopupDataC::OpTypedPopupDataC(PopupStyle style, std::string text1, std::string text2, std::int32_t spriteIndex,
                                     std::string text3, Callback yes, Callback no, Effect effect)
    : OpTypedPopupDataC(style, std::move(text1), std::move(text2), spriteIndex, std::move(text3), effect) {
  _yesHandler = _okHandler = std::move(yes);
  _noHandler = _cancelHandler = std::move(no);
}

void OpTypedPopupDataC::OnSet(OpTypedPopup* popup) {
  if (!ShowLayout(popup)) return;
  const bool hasPicture = _style == PopupStyle::ImageOkCancel;
  const std::string* const texts[] = {&_text1, &_text2, &_text3};
  for (std::size_t i = 0; i < 3; ++i) UtilFunction::SetUI_Text(At(_control->_TextList, i), *texts[i]);
  // The second text and the picture exclude each other: the image style hides the text and shows
  // the picture, the other styles do the reverse.
  UtilFunction::SetActiveObject(At(_control->_TextList, 1), !hasPicture);
  if (Image* picture = At(_control->_ImageList, 0)) {
    UtilFunction::SetActiveObject(picture, hasPicture);
    if (hasPicture) picture->SetSprite(At(popup->_SpriteList, static_cast<std::size_t>(_spriteIndex)));
  }

  if (_style == PopupStyle::YesNoCancel) {
    ShowButtons({Yes, No, Cancel});
    Wire(Yes, [this] { RunFirst({&_yesHandler}); });
    Wire(No, [this] { RunFirst({&_noHandler}); });
    Wire(Cancel, [this] { RunFirst({&_noHandler}); });
  } else {
    ShowButtons({Ok, Cancel});
    Wire(Ok, [] { ClosePopup(); });
    Wire(Cancel, [] { ClosePopup(); });
  }
}

// --- Results

OpTypedPopupResult::OpTypedPopupResult(std::int32_t resultStar, Callback yes, Effect effect)
    : OpTypedPopupData(OpTypedPopup::PopupType::PopupTypeResult, effect), _resultStar(resultStar) {
  // One callback for every way out, so it doesn't matter which of the four a button runs.
  _yesHandler = _noHandler = _okHandler = _cancelHandler = std::move(yes);
}

void OpTypedPopupResult::OnSet(OpTypedPopup* popup) {
  if (!ShowLayout(popup)) return;
  for (std::size_t i = 0; i < 2; ++i) {
    Image* picture = At(_control->_ImageList, i);
    // Picks one of two pictures. With 0 stars the right side is true and picture 0 shows; with 3
    // it is false and picture 1 shows.
    const bool isShown = (i == 0) == (_resultStar < 1);
    UtilFunction::SetActiveObject(picture, isShown);
    Button* button = picture && isShown ? picture->object->Get<Button>() : nullptr;
    if (!button) continue;
    // The shown picture is itself the button. It becomes the only entry of the list so that Wire
    // can find it at 0.
    _control->_ButtonList = {button};
    Wire(0, [this] { RunFirst({&_noHandler}); });
  }
}
