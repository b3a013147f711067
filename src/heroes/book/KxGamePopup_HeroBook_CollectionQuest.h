/*
 * Declares the popup for a single collection quest, which keeps the record it was opened with and
 * redraws from it when a reward reply arrives.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "heroes/book/HeroBookQuestList.h"
#include "ui/stack/RvController.h"

class Fields;
class ScrollView;
class SlotCollectionCard;
class SlotCollectionHero;
struct Packet;

/// The heroes and the six steps of one collection. The payload is its HeroBookQuestList::stBookQuestData.
class KxGamePopup_HeroBook_CollectionQuest : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void MakeItemList();
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t, const Value::List&);
  void OnButtonClose() { CloseThis(); }

  std::vector<Ref<SlotCollectionHero>> arrayHeroBook;
  // The order matters: the position of a card is the step it shows.
  std::vector<Ref<SlotCollectionCard>> arrayCollection;
  Ref<ScrollView> m_ContentPanel;
  // Set in OnSet and read by each MakeItemList; while it is null the content is hidden.
  Ptr<HeroBookQuestList::stBookQuestData> bookQuestData;
};
