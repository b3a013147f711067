/*
 * Declares a popup that shows training slots as hero cards with labels, next to a hero list from
 * which several heroes can be chosen. Counts and flags kept as members sit beside the widgets, and
 * two event handlers take hero changes and server answers.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

// The names are enough here, as members and parameters hold these types by Ref, Ptr, pointer or
// reference. Code that reaches into one of them must include its header.
class Button;
class Fields;
class HeroItemList;
class Object;
class ScrollView;
class SlotHeroCard;
class Text;
class Toggle;
struct HeroData;
struct HeroShowData;
struct Packet;
struct stResData_PlayerLv;

/// Heroes stay here for some hours and gain experience for action points.
class KxGamePopup_HeroTrainning : public RvController {
 public:
  /// A place for one hero, with its three labels.
  struct Slot {
    Ref<SlotHeroCard> card;
    Ref<Text> nextLevel, openLevel, trainning;  // each is shown and hidden with its parent
    void Describe(Fields& f);
  };

  void OnEnable() override;
  void OnDestroy() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void MakeHeroList();
  void ShowSlot(const Slot& slot, std::int32_t index, const Ptr<HeroData>& hero, const stResData_PlayerLv* trainer);
  void ShowChoice();
  void CallbackClickStorageItem(const Ptr<HeroShowData>& hero);
  // Both handlers take the same parameters as the ones KxGameScreen_HeroList passes to Listen, so
  // a change to either event's parameters has to reach each listener.
  void HandleEventManagerCheckHeroReached(std::int32_t, const Value::List&);
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nErrorCode,
                                             const Value::List&);
  void OnButtonInventoryToStorage();
  void OnButtonStorageToInventory();
  void OnButtonStartTrainnig();
  void OnButtonClose() { CloseThis(); }

  Ref<Object> m_Panel, m_mRemainPanel;
  Ref<HeroItemList> heroInventoryPanel;
  std::vector<Slot> heroTrainningCardList;
  std::vector<Ref<Toggle>> m_InventoryCount, m_StorageCount;
  Ref<Text> m_InventoryAcquestCount, m_mRemainText, m_AddExpText, m_ApText, m_StartText;
  Ref<Button> m_StartTrainnigButton, m_InventoryToStorageButton, m_StorageToInventoryButton;
  Ref<ScrollView> m_mHeroInventoryScroll;
  // Holds pointers, so a hero here is the same object as in any other list that shares his Ptr.
  std::vector<Ptr<HeroShowData>> listChoiceTrainningHero;
  std::int32_t openSlot = 0, m_nTrainningHeroCount = 0, apCost = 0;
  bool isRunning = false;  // as drawn
  bool m_bMaxLevelHero = false;
};
