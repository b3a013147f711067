#pragma once

#include "core/RvController.h"
#include "net/PacketProtocol.h"
#include "ui/TabMenu.h"

class Image;

/// The options: the account, the settings of game and device, notices, and ways to pages outside. Each tab is a page of
/// its own.
class KxGameScreen_Option : public RvController {
 public:
  static inline std::int32_t m_SelectTabMenu = -1;  // the tab it opens on; -1: the layout's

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
