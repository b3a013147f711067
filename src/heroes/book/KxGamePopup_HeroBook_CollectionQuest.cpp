/*
 * Shows one collection quest in a popup: its heroes on top of the cards for its steps. OnSet takes
 * the quest record from the payload and draws it, and a reward reply from the server draws it
 * again from the same record. The hero slots and step cards are already in the layout, so drawing
 * fills or hides them and creates none.
 */
#include "heroes/book/KxGamePopup_HeroBook_CollectionQuest.h"

#include <cstdint>

#include "data/general/DataMain_CollectionQuest.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "heroes/book/HeroBookCards.h"
#include "heroes/book/HeroBookQuestList.h"
#include "heroes/book/SlotCollectionCard.h"
#include "heroes/common/HeroScreens.h"
#include "net/wire/Packet.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_HeroBook_CollectionQuest);

using UtilFunction::SetUI_ActiveSelf;

void KxGamePopup_HeroBook_CollectionQuest::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, arrayHeroBook, arrayCollection, m_ContentPanel);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_HeroBook_CollectionQuest::OnSet(const Value& data) {
  RvController::OnSet(data);
  bookQuestData = HeroScreens::RecordOf<HeroBookQuestList::stBookQuestData>(data, this);
  MakeItemList();
}

void KxGamePopup_HeroBook_CollectionQuest::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse,
         &KxGamePopup_HeroBook_CollectionQuest::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_HeroBook_CollectionQuest::OnFrame() { HeroScreens::HoldAtTop(*this, m_ContentPanel); }

void KxGamePopup_HeroBook_CollectionQuest::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                                 std::int32_t, const Value::List&) {
  // The record's sums are not recounted here; the redraw hands the step cards their data again and
  // marks them for update.
  if (packet == PacketProtocol::IC_HeroCollectionReward) MakeItemList();
}

void KxGamePopup_HeroBook_CollectionQuest::MakeItemList() {
  // Without a record the whole content is hidden and the slots stay untouched; a later OnSet with
  // a record brings it back.
  SetUI_ActiveSelf(m_ContentPanel, bookQuestData != nullptr);
  if (!bookQuestData) return;
  for (std::size_t j = 0; j < arrayHeroBook.size(); ++j) {
    SlotCollectionHero& slot = *arrayHeroBook[j];
    // Slots beyond the quest's heroes are hidden but still get a name and handlers, so they are
    // ready for a quest with more heroes.
    const bool isThere = j < bookQuestData->listHeroQuestData.size();
    SetUI_ActiveSelf(&slot, isThere);
    slot.object->SetName(Format("_HeroBookRow_{0}", j));
    slot.checkDisableHandler = HeroBookCards::CheckDisableHandler;
    slot.callbackClickHandler = HeroBookCards::CallbackClickItem;
    if (isThere) slot.SetCardData(bookQuestData->listHeroQuestData[j], false);
  }
  const DataMain_CollectionQuestRow& row = *bookQuestData->dataBookQuest;
  // A card's place in arrayCollection is its step. There must be no more than six cards, since
  // MeasureOf throws from step 6 on.
  for (std::int32_t step = 0; SlotCollectionCard * card : arrayCollection) {
    // The card for step 3 gets MeasureOf(3), the level sum, beside the row's fourth conditional
    // value. The two reward arrays run in parallel: entry 0 is the item and its value, entry 1 the
    // listSkillSystemEfxItemID one and its value.
    card->m_CardData = {.IndexKey = bookQuestData->CollectionID,
                        .nQuestType = step,
                        .nQuestCount = bookQuestData->MeasureOf(step),
                        .nMaxCount = row.listConditionalValue[step],
                        .nRewardItem = {row.listRewardItemID[step], row.listSkillSystemEfxItemID[step]},
                        .nRewardValue = {row.listRewardItemValue[step], row.listSkillSystemValue[step]}};
    // Raised after m_CardData is complete, so the update works on the new values.
    card->IsUpdateSlot = true;
    ++step;
  }
}
