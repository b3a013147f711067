/*
 * Declares the popup that moves heroes between the player's own slots and storage, with a matching
 * set of list, counters and buttons for each side.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "net/requests/HeroKeeping.h"
#include "ui/stack/RvController.h"

class Button;
class Fields;
class HeroItemList;
class Object;
class ScrollView;
class Text;
class Toggle;
struct Packet;

/// The player's heroes beside the stored ones, which take no slots. Heroes move between the two, and both can grow.
class KxGamePopup_HeroStorage : public RvController {
 public:
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void MakeHeroList();
  void ShowChoice();
  void Move(const HeroItemList& from, Net::HeroPlace to);

  std::int32_t RoomAt(Net::HeroPlace place) const;
  // Only marks the lists as outdated; OnFrame rebuilds them.
  void HandleEventManagerCheckHeroReached(std::int32_t, const Value::List&) { isItemUpdate = true; }
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nErrorCode,
                                             const Value::List& listParams);
  void OnButtonInventoryToStorage();
  void OnButtonStorageToInventory();
  void OnButtonInventoryAcquest();
  void OnButtonStorageAcquest();
  void OnButtonClose() { CloseThis(); }

  // m_EmptyPanel is shown while the player has no storage slots.
  Ref<Object> m_Panel, m_EmptyPanel;
  Ref<HeroItemList> heroInventoryPanel, heroStoragePanel;
  // One toggle per chosen hero, lit as a row of dots.
  std::vector<Ref<Toggle>> m_InventoryCount, m_StorageCount;
  // Heroes shown against the slots there are, unlike the toggles above, which count the choice.
  Ref<Text> m_InventoryAcquestCount, m_StorageAcquestCount;
  Ref<Button> m_InventoryAcquestButton, m_StorageAcquestButton, m_InventoryToStorageButton, m_StorageToInventoryButton;
  Ref<ScrollView> m_mHeroInventoryScroll, m_mHeroStorageScroll;
  // The limit on heroes chosen at once in either list. It is among the described fields, so 10 is
  // only the default.
  std::int32_t maxChoiceCount = 10;
  bool isItemUpdate = false;
};
