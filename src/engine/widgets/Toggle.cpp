/*
 * Keeps an on/off state, shows it by a mark and lets a group hold its members to one that is on. A
 * click goes through SetOn, which asks the group first, then changes the state, switches the
 * others off and raises the event. Toggles join their group when enabled and leave it when
 * disabled, so the group deals with the shown ones.
 */
#include "engine/widgets/Toggle.h"

#include <algorithm>

#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Graphic.h"

REGISTER_COMPONENT(Toggle);
REGISTER_COMPONENT(ToggleGroup);

// --- Toggle

void Toggle::SetOn(bool on) {
  if (on_ == on) return;
  // A hidden toggle stands outside its group: screens put their tabs back to the start before they show them.
  ToggleGroup* group = ActiveAndEnabled() ? group_.Get() : nullptr;
  if (group && !on && !group->allowsNone_ && group->Active() == this) return;
  on_ = on;
  ShowMark();
  if (group && on) group->SwitchOffOthers(this);
  if (on_ == on) onChanged(on);  // not when one of the others' handlers has taken it back
}

void Toggle::SetOnSilently(bool on) {
  // Neither the group nor onChanged hears of this, so the caller must keep the group to one.
  on_ = on;
  ShowMark();
}

void Toggle::SetGroup(ToggleGroup* group) {
  if (group_ == group) return;
  if (ToggleGroup* before = group_) before->Leave(this);
  group_ = group;
  if (group && ActiveAndEnabled()) group->Join(this);
}

void Toggle::ShowMark() {
  if (Graphic* mark = mark_) mark->SetEnabled(on_);
}

/// The mark of one that can't be changed goes dark, not pale: it may cover the picture of "off".
void Toggle::ShowState() {
  Selectable::ShowState();
  const Graphic* const target = TargetGraphic();
  // A mark that is also the target already has its tint from Selectable.
  if (!mark_ || mark_ == target) return;
  const Color tint = target && !Interactable() ? target->Tint() : Color();
  // Alpha is multiplied into the colour: white at alpha 0.5 gives 0.5 grey.
  mark_->SetTint({tint.r * tint.a, tint.g * tint.a, tint.b * tint.a});
}

void Toggle::OnPointerClick(PointerEvent&) {
  if (!CanInteract()) return;
  const bool before = on_;
  SetOn(!on_);
  // Silent when the group has refused the change.
  if (on_ != before) Sound::Play(sound);
}

void Toggle::OnEnable() {
  Selectable::OnEnable();
  ShowMark();
  if (ToggleGroup* group = group_) group->Join(this);
}

void Toggle::OnDisable() {
  Selectable::OnDisable();
  if (ToggleGroup* group = group_) group->Leave(this);
}

void Toggle::OnFieldsSet() {
  Selectable::OnFieldsSet();
  ShowMark();
}

void Toggle::Describe(Fields& f) {
  Selectable::Describe(f);
  f("on", on_).optional("group", group_).optional("mark", mark_)("changed", onChanged)("sound", sound);
}

// --- ToggleGroup

Toggle* ToggleGroup::Active() const {
  for (const Ref<Toggle>& toggle : toggles_)
    if (toggle && toggle->on_) return toggle;
  return nullptr;
}

void ToggleGroup::SetAllOff() {
  // Lifted for the loop, or SetOn would refuse to switch off the last one.
  const bool allowed = std::exchange(allowsNone_, true);
  // A copy, since handlers may show or hide toggles and so change toggles_ during the loop.
  const std::vector<Ref<Toggle>> now = toggles_;
  for (const Ref<Toggle>& toggle : now)
    if (toggle) toggle->SetOn(false);
  allowsNone_ = allowed;
}

void ToggleGroup::SwitchOffOthers(Toggle* on) {
  const std::vector<Ref<Toggle>> now = toggles_;
  for (const Ref<Toggle>& toggle : now) {
    if (!toggle || toggle == on || !toggle->on_) continue;
    // Written directly, as SetOn could refuse.
    toggle->on_ = false;
    toggle->ShowMark();
    toggle->onChanged(false);
  }
}

void ToggleGroup::Join(Toggle* toggle) {
  if (std::find(toggles_.begin(), toggles_.end(), toggle) != toggles_.end()) return;
  toggles_.push_back(toggle);
  // The newcomer wins over the one that was on.
  if (toggle->on_) SwitchOffOthers(toggle);
}

void ToggleGroup::Leave(Toggle* toggle) {
  // Clears out members that are gone, too.
  std::erase_if(toggles_, [&](const Ref<Toggle>& t) { return !t || t == toggle; });
}

void ToggleGroup::Describe(Fields& f) { f("allowsNone", allowsNone_); }
