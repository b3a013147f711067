#pragma once

#include <cstdint>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class ScrollView;
class Text;
struct InventoryData;
struct MailData;

/// All action points that the player could take at once: gifts in the mailbox, then things in the bag.
class KxGamePopup_ItemAPList : public RvController {
 public:
  void OnEnable() override;
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  void OnButtonClose() { CloseThis(); }

 private:
  void MakeAPList();
  void AddCard(const Ptr<MailData>& mail, const Ptr<InventoryData>& item);
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams);

  Ref<ScrollView> m_ListScroll;
  Ref<Object> m_SlotAPCard;  // to be copied
  Ref<Text> APText, EmptyText;
};
