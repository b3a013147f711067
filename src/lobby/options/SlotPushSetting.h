#pragma once

#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "engine/objects/Component.h"

class Toggle;

/// A switch for one kind of notice.
class SlotPushSetting : public Component {
 public:
  using Handler = std::function<void(std::int32_t index, bool isOn)>;
  void SetSettingData(Handler handler) { m_CallbackHandler = std::move(handler); }
  void MakeList();  // as the account's options have it
  void OnButtonPush();

  void Describe(Fields& f) override;

 private:
  std::vector<Ref<Toggle>> m_OnOff;
  std::int32_t m_SetIndex = 0;  // of PushSwitches
  Handler m_CallbackHandler;
};
