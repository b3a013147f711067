// The widgets of the overlay: finding or making them, and filling them for a frame.
#include "engine/device/Sound.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "tutorial/overlay/Waypost.h"
#include "tutorial/overlay/WaypostScript.h"
#include "ui/UiSetters.h"

using Lumenwick::Waypost::tutorial;
using UtilFunction::SetUI_ActiveSelf;

namespace {
using PlainWidget = Object* (*)(Object* parent);

Object* PlainLayer(Object* parent) {
  Image* const shade = UtilFunction::AddUIImage(parent, {});
  shade->SetColor({0, 0, 0, 0.55f});
  shade->object->Stretch();
  // Takes the parent's pivot, so that both measure local positions from the same point.
  shade->object->SetPivot(parent->Pivot());
  return shade->object;
}

Object* PlainText(Object* parent) {
  Text* const text = UtilFunction::AddUIText(parent, {});
  text->SetText("Waypost Text UI");
  text->SetAlignment(TextAnchor::MiddleCenter);
  text->object->SetSizeDelta({300, 100});
  // AssignTextUI looks for a UIStoryText on the box, so the plain text carries one too. A single
  // object serves as border, rect and text holder.
  UIStoryText::stStoryUI& parts = text->object->Add<UIStoryText>()->ui_StoryData;
  parts.ui_StoryBorderPanel = parts.ui_StoryRect = text->object;
  parts.ui_StoryText = text;
  return text->object;
}

Object* PlainIcon(Object* parent) { return UtilFunction::AddUIImage(parent, {})->object; }

Object* PlainArrow(Object* parent) {
  Image* const arrow = UtilFunction::AddUIImage(parent, {});
  // Otherwise the arrow would catch touches meant for the control beneath it.
  arrow->SetTakesTouches(false);
  arrow->object->SetSizeDelta({60, 45});
  // The pivot is the middle of the right edge. Placed at (100, 100), the 60 by 45 arrow covers x
  // from 40 to 100 and y from 77.5 to 122.5.
  arrow->object->SetPivot({1, 0.5f});
  return arrow->object;
}

/// The widget that an earlier tutorial has left, or a new one; hidden and behind all others.
Object* ProvideWidget(Object* parent, const char* name, const char* tag, const Object* pattern, PlainWidget plain) {
  // Found by name, so the names passed in must stay unique under the parent and must not change
  // between tutorials.
  Object* widget = parent->Find(name);
  if (!widget) {
    widget = pattern ? UtilFunction::AddChildPlaced(parent, pattern) : plain(parent);
    widget->SetName(name);
    // A widget made from a prefab keeps the prefab's own tag and layer; only a plain one has to be
    // given them.
    if (!pattern) widget->SetTag(tag);
    if (!pattern) UtilFunction::ChangeChildLayers(widget, "UI", true);
  }
  // The widget provided last ends up furthest back. When all five are provided in turn, the order
  // from the back is arrow, icon, text, empty, dark; ConfigureItemsOrder then raises what a frame
  // needs.
  widget->SetAsFirstSibling();
  widget->SetActive(false);
  return widget;
}
}  // namespace

void WaypostScript::GenerateMissingComponents() {
  object->SetTag("Waypost");
  // One of the two canvases must exist, as the result is used without a check. The tutorial's own
  // canvas is preferred.
  Object* const parent = (uiCanvasTutorial ? uiCanvasTutorial : uiCanvasOriginal)->object;
  // Only what is missing is provided, so repeated calls leave existing widgets and their order
  // alone.
  if (!darkBackgroundUI) AssignDarkBackgroundUI(parent);
  if (!emptyBackgroundUI) AssignEmptyBackgroundUI(parent);
  if (!storyTextUI) AssignTextUI(parent);
  if (!iconUI) AssignIconUI(parent);
  if (!arrowUI) AssignArrowUI(parent);
}

void WaypostScript::AssignDarkBackgroundUI(Object* parentObject) {
  darkBackgroundUI = ProvideWidget(parentObject, "DarkBackgroundUI", "WP Dark Background UI",
                                   tmPrefabs.prefab_darkBackgroundUI, PlainLayer);
}

void WaypostScript::AssignEmptyBackgroundUI(Object* parentObject) {
  emptyBackgroundUI = ProvideWidget(parentObject, "EmptyBackgroundUI", "WP Empty Background UI",
                                    tmPrefabs.prefab_emptyBackgroundUI, PlainLayer);
}

void WaypostScript::AssignTextUI(Object* parentObject) {
  Object* const box = ProvideWidget(parentObject, "Text UI", "WP Text UI", tmPrefabs.prefab_storyUI, PlainText);
  box->SetLocalPosition({});
  // A prefab for the text must carry a UIStoryText on its root; without it storyTextUI stays null
  // and ConfigureText skips the text.
  storyTextUI = box->Get<UIStoryText>();
}

void WaypostScript::AssignIconUI(Object* parentObject) {
  iconUI = ProvideWidget(parentObject, "Icon UI", "WP Icon UI", tmPrefabs.prefab_iconUI, PlainIcon);
}

void WaypostScript::AssignArrowUI(Object* parentObject) {
  arrowUI = ProvideWidget(parentObject, "Arrow UI", "WP Arrow UI", tmPrefabs.prefab_arrowUI, PlainArrow);
  arrowUI->SetPosition({});
}

void WaypostScript::ConfigureBackground() {
  if (!tutorial::isPlaying) {
    SetUI_ActiveSelf(darkBackgroundUI.Get(), false);
    return SetUI_ActiveSelf(emptyBackgroundUI.Get(), false);
  }
  if (!hasDarkBackgroundUI || !darkBackgroundUI) return WPDebugLog("DarkBackgroundUI is null. Skipping...");
  const frameClass& shown = *frame_data;
  darkBackgroundUI->SetActive(shown.useBackground);
  if (!shown.useBackground) return;
  // The frame's colour replaces the one the layer was made with, and it is set before the fade
  // starts. A layer without an Image is shown as it is.
  if (Image* const shade = darkBackgroundUI->Get<Image>()) shade->SetColor(shown.backColor);
  if (shown.fadeInBackground)
    Start(tmE.effect_fade_in(darkBackgroundUI, shown.background_fade_speed, false, skipEffects));
}

// Both callers check storyTextUI first: ConfigureText for a new frame, ChangePostion when the
// target has moved or the window has changed. The last argument is true when arrow and text point
// the same way.
void WaypostScript::PlaceText() {
  storyTextUI->SetStoryPosition(frame_data->Target(), frame_data->text_pointDirection,
                                frame_data->arrow_pointDirection == frame_data->text_pointDirection);
}

void WaypostScript::ConfigureText() {
  if (!tutorial::isPlaying) return SetUI_ActiveSelf(storyTextUI.Get(), false);
  if (!hasTextUI || !storyTextUI) return WPDebugLog("TextUI is null. Skipping...");
  const frameClass& shown = *frame_data;
  Object* const box = storyTextUI->object;
  box->SetActive(shown.useText);
  if (!shown.useText) return;
  storyTextUI->SetStoryText(shown.text_Description);
  storyTextUI->SetStoryImage(shown.text_Image, shown.text_NameID, shown.text_IsArrow);
  // The panel is sized after its text and picture are set, and placed after it is sized, so that
  // each step works with the final values of the one before.
  storyTextUI->SetStoryPanelSize();
  PlaceText();
  if (shown.text_fadeIn) Start(tmE.effect_fade_in(box, shown.text_fade_speed, true, skipEffects));
  // box->Position() is read after PlaceText, so the effect is given the place that belongs to this
  // frame and not the one of the frame before.
  if (shown.text_flyIn)
    Start(tmE.effect_fly_in(box, shown.text_flyInDirection, box->Position(), shown.text_fly_speed, shown.text_warpValue,
                            skipEffects));
}

void WaypostScript::ConfigureIcon() {
  if (!tutorial::isPlaying) return SetUI_ActiveSelf(iconUI.Get(), false);
  if (!hasIconUI || !iconUI) return WPDebugLog("IconUI is null. Skipping...");
  const frameClass& shown = *frame_data;
  iconUI->SetActive(shown.useIcon);
  if (!shown.useIcon) return;
  // Only the picture changes here. The icon stays where it is, and that position is what the
  // fly-in below receives.
  if (Image* const picture = iconUI->Get<Image>()) picture->SetSprite(shown.iconSprite);
  if (shown.icon_fadeIn) Start(tmE.effect_fade_in(iconUI, shown.icon_fade_speed, false, skipEffects));
  if (shown.icon_flyIn)
    Start(tmE.effect_fly_in(iconUI, shown.icon_flyInDirection, iconUI->Position(), shown.icon_fly_speed,
                            shown.icon_warpValue, skipEffects));
}

void WaypostScript::OutlineTarget() {
  if (!tutorial::isPlaying) return RemoveOutlines();
  const frameClass& shown = *frame_data;
  // An outline needs a highlighted frame as well as target_outline, since without the highlight
  // the target is not lifted above the dark.
  if (!shown.doHighlight || !shown.target_outline || !shown.Target()) return;
  // A new effect is added even if the control has one, and it is remembered in outline_.
  // RemoveOutlines must run before the next call, or the reference to the earlier one is lost.
  outline_ = shown.Target()->Add<OutlineEffect>();
  outline_->color = shown.outlineColor;
  outline_->distance = {shown.outlineThickness, shown.outlineThickness};
  // The fields above are plain assignments; this call comes last so that the effect sees them all
  // together.
  outline_->OnFieldsSet();
}

/// Only the tutorial's own: the control may have one by its layout.
void WaypostScript::RemoveOutlines() { Object::DestroyNow(outline_.Get()); }

// Holds no fade, because ChangePostion calls it again whenever the target moves.
bool WaypostScript::PointArrow() {
  const frameClass& shown = *frame_data;
  if (!tutorial::isPlaying || !shown.doHighlight || !shown.useArrow) return false;
  tmA.PointArrow(arrowUI, shown.Target(), shown.arrow_pointDirection, shown.arrowOffset_x, shown.arrowOffset_y,
                 shown.arrow_UIFX);
  return true;
}

// The fade belongs here, where a frame starts; in PointArrow it would start over with each
// movement of the target.
void WaypostScript::PointArrowAtTarget() {
  if (PointArrow() && frame_data->arrow_useFadeIn)
    Start(tmE.effect_fade_in(arrowUI, frame_data->arrow_fade_speed, false, skipEffects));
}

void WaypostScript::RemovePointingArrow() {
  if (!arrowUI) return;
  if (uiCanvasTutorial) {
    // Brought back under the canvas so that it does not stay with, or vanish with, the object it
    // was attached to. With the local values kept, the scale has to be reset separately.
    arrowUI->SetParent(uiCanvasTutorial->object, Keep::LocalValues);
    arrowUI->SetLocalScale(1);  // it has made up for the scale of its target
  }
  WPArrow::DisableArrow(arrowUI);
}

void WaypostScript::ConfigureAudio() {
  if (!hasAudioSource || !audioSource) {
    // A missing source is worth a message only while a tutorial plays.
    if (tutorial::isPlaying) WPDebugLog("AudioSource is null. Skipping...");
    return;
  }
  const frameClass& shown = *frame_data;
  // A frame without audio also stops the source, so the sound of the frame before does not run on
  // into it.
  if (!tutorial::isPlaying || !shown.useAudio) return audioSource->Stop();
  audioSource->clip = shown.audioClip;
  // Without these settings the source keeps the loop and volume it already has.
  if (shown.moreAudioSettings) {
    audioSource->loops = shown.audio_enable_loop;
    audioSource->SetVolume(shown.audio_volume);
  }
  audioSource->Play();
}
