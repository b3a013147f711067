#pragma once

#include <cstdint>
#include "ui/lists/TabMenu.h"
#include "ui/stack/RvController.h"

class Image;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// The options: the account, the settings of game and device, notices, and ways to pages outside. Each tab is a page of
/// its own.
class KxGameScreen_Option : public RvController {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void DrawItem();
  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const std::vector<Value>& params);
  TabMenu listTabMenu;
  Ref<Image> m_ChangeNameRedDot;
  bool isItemUpdate = false;
};
