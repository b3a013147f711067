#pragma once

#include <string>
#include <vector>

#include "engine/widgets/Button.h"

class ToggleGroup;

/// Setting it by code raises its event inside the call, only on a change.
class Toggle : public Selectable, public HandlesClick {
 public:
  Event<bool> onChanged;
  std::string sound;  // of the catalogue; heard when a click changes it
  bool IsOn() const { return on_; }
  void SetOn(bool on);
  void SetOnSilently(bool on);
  ToggleGroup* Group() const { return group_; }
  void SetGroup(ToggleGroup* group);

  void OnPointerClick(PointerEvent&) override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsSet() override;
  void Describe(Fields& f) override;

 protected:
  void ShowState() override;

 private:
  friend class ToggleGroup;
  void ShowMark();
  bool on_ = false;
  Ref<ToggleGroup> group_;
  Ref<Graphic> mark_;  // shown while on
};

/// One on at a time. When one goes on it reads on, then the others go off and raise their events, then its own event
/// runs. While "none on" is forbidden, the last one on refuses to go off, without an event.
class ToggleGroup : public Component {
 public:
  void SetAllowsNone(bool allows) { allowsNone_ = allows; }
  Toggle* Active() const;
  void SetAllOff();
  void Describe(Fields& f) override;

 private:
  friend class Toggle;
  void Join(Toggle* toggle);  // the shown ones are its members
  void Leave(Toggle* toggle);
  void SwitchOffOthers(Toggle* on);
  bool allowsNone_ = false;
  std::vector<Ref<Toggle>> toggles_;
};
