#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Component.h"

class SlotPushSetting;
class Value;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// All switches for notices, as the options and the popup show them.
class PushSettings : public Component {
 public:
  void MakeList();
  void OnButtonPush(std::int32_t index, bool isOn);
  void ShowSwitch(std::size_t place, bool isShown);

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const std::vector<Value>& params);
  std::vector<Ref<SlotPushSetting>> m_PushSettingList;
  bool isPushChange = false;  // no switch acts before the server has answered
};
