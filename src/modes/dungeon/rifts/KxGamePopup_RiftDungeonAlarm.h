#pragma once

#include <cstdint>

#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

class Fields;
class HeroItemList;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// Of which rifts the player wants to be told, by their guides. A card changes when the server has agreed.
class KxGamePopup_RiftDungeonAlarm : public RvController {
 public:
  void OnClickTurnOffAll();
  void OnButton_Setting();
  void OnOkButton() {
    if (!Screens::QuitsWithoutStack()) CloseThis();
  }

  void OnEnable() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const Value::List&);

  Ref<HeroItemList> heroItemList;
};
