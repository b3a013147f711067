/*
 * Shows owned and stored heroes side by side and moves the chosen ones across. MakeHeroList sets
 * up both lists from the player's slot limits, and ShowChoice then works out how many more can be
 * chosen on each side. A move only sends a request; the lists change when its successful answer
 * arrives. Arriving heroes merely set isItemUpdate, which OnFrame turns into one rebuild.
 */
#include "heroes/list/KxGamePopup_HeroStorage.h"

#include <cstdint>
#include <utility>
#include <vector>

#include "cards/hero/HeroItemList.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"
#include "net/wire/Packet.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(KxGamePopup_HeroStorage);

using NetworkModule::UserData;
using UtilFunction::LogTrace, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable;

void KxGamePopup_HeroStorage::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_Panel, m_EmptyPanel, heroInventoryPanel, heroStoragePanel, m_InventoryCount, m_StorageCount,
         m_InventoryAcquestCount, m_StorageAcquestCount, m_InventoryAcquestButton, m_StorageAcquestButton,
         m_InventoryToStorageButton, m_StorageToInventoryButton, m_mHeroInventoryScroll, m_mHeroStorageScroll,
         maxChoiceCount);
  CALLS(f, OnButtonInventoryToStorage, OnButtonStorageToInventory, OnButtonInventoryAcquest, OnButtonStorageAcquest,
        OnButtonClose);
}

void KxGamePopup_HeroStorage::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_HeroStorage::HandleEventManagerCheckPacketResponse);
  Listen(UtilEventManager::checkHeroReached, &KxGamePopup_HeroStorage::HandleEventManagerCheckHeroReached);
  // Choices from an earlier visit are dropped before the first build, which waits for the next
  // frame.
  heroInventoryPanel->ClearHeroChoice();
  heroStoragePanel->ClearHeroChoice();
  isItemUpdate = true;
}

void KxGamePopup_HeroStorage::OnFrame() {
  // The flag is cleared as it is read, so several changes within one frame cost one rebuild.
  if (std::exchange(isItemUpdate, false)) MakeHeroList();
  HeroScreens::HoldAtTop(*this, m_mHeroInventoryScroll);
  HeroScreens::HoldAtTop(*this, m_mHeroStorageScroll);
}

void KxGamePopup_HeroStorage::MakeHeroList() {
  LogTrace(this);
  // The settings go in before the list is built, and the count is read afterwards, when
  // listHeroShow is up to date. The button for more slots works while the limit is below the
  // configured maximum: with a maximum of 200 it is on at 195 and off at 200.
  const auto build = [this](HeroItemList& list, std::int32_t slots, Text* count, Button* more, const char* maxKey) {
    list.callbackClickHandler = [this](const Ptr<HeroShowData>&) { ShowChoice(); };
    list.IsSlotChoice(true);
    list.SlotMaxCount(slots);
    list.maxChoiceCount = maxChoiceCount;
    list.MakeHeroList();
    HeroScreens::ShowCount(count, list.listHeroShow.size(), slots);
    SetUI_ButtonInteractable(more, slots < DataMain_Config::GetConfigInt(maxKey));
  };
  const CharacterData& player = *UserData::sCharacterData;
  SetUI_ActiveSelf(m_Panel, true);
  // A player without storage slots sees the empty panel in place of the stored heroes' scroll
  // view.
  SetUI_ActiveSelf(m_EmptyPanel, player.HeroStorageSlotLimitCount < 1);
  SetUI_ActiveSelf(m_mHeroStorageScroll, player.HeroStorageSlotLimitCount >= 1);
  heroInventoryPanel->isUseRequestMissionLock = true;
  build(*heroInventoryPanel, player.HeroInventorySlotLimitCount, m_InventoryAcquestCount, m_InventoryAcquestButton,
        "c_unit_slot_max");
  build(*heroStoragePanel, player.HeroStorageSlotLimitCount, m_StorageAcquestCount, m_StorageAcquestButton,
        "c_unit_storage_slot_max");
  // Has to be last, because the room on each side depends on the slot limits set above.
  ShowChoice();
}

/// By all heroes that are there, also those that a filter hides.
std::int32_t KxGamePopup_HeroStorage::RoomAt(Net::HeroPlace place) const {
  return place == Net::HeroPlace::Storage
             ? heroStoragePanel->SlotMaxCount() - UserData::dHeroStorageDatas->Datas.Count()
             : heroInventoryPanel->SlotMaxCount() - UserData::dHeroDatas->Datas.Count();
}

void KxGamePopup_HeroStorage::ShowChoice() {
  const auto show = [this](HeroItemList& list, const std::vector<Ref<Toggle>>& dots, Button* move, Net::HeroPlace to) {
    HeroScreens::ShowDots(dots, list.listHeroChoice.size());
    // Each list is limited by the room on the other side. With 3 free places in storage and 2
    // owned heroes chosen, 1 more can be chosen.
    list.remainChoiceCount = RoomAt(to) - static_cast<std::int32_t>(list.listHeroChoice.size());
    SetUI_ButtonInteractable(move, !list.listHeroChoice.empty());
  };
  show(*heroInventoryPanel, m_InventoryCount, m_InventoryToStorageButton, Net::HeroPlace::Storage);
  show(*heroStoragePanel, m_StorageCount, m_StorageToInventoryButton, Net::HeroPlace::Owned);
}

void KxGamePopup_HeroStorage::Move(const HeroItemList& from, Net::HeroPlace to) {
  constexpr std::int32_t noRoom = 20938;
  if (from.listHeroChoice.empty()) return;
  // Counted afresh at the press, since heroes may have arrived after the last ShowChoice. The
  // choice moves as a whole or not at all.
  if (std::ssize(from.listHeroChoice) > RoomAt(to)) return Dialogs::ShowMessage(noRoom);
  Net::SendPacket_UseHeroStorage(to, from.listHeroChoice);
}

void KxGamePopup_HeroStorage::OnButtonInventoryToStorage() { Move(*heroInventoryPanel, Net::HeroPlace::Storage); }
void KxGamePopup_HeroStorage::OnButtonStorageToInventory() { Move(*heroStoragePanel, Net::HeroPlace::Owned); }
void KxGamePopup_HeroStorage::OnButtonInventoryAcquest() { HeroScreens::OfferHeroSlots(); }
void KxGamePopup_HeroStorage::OnButtonStorageAcquest() { HeroScreens::OfferStorageSlots(); }

/// Building a list drops the heroes that have left it from its choice.
void KxGamePopup_HeroStorage::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                    std::int32_t nErrorCode, const Value::List&) {
  // Growing either side changes the limits, so those answers rebuild the lists just as a move
  // does. A failed request leaves lists and choices as they were.
  if (nErrorCode == 0 && (packet == PacketProtocol::IC_UseHeroStorage || packet == PacketProtocol::IC_UpgradeHeroSlot ||
                          packet == PacketProtocol::IC_UpgradeHeroStorageSlot))
    MakeHeroList();
}
