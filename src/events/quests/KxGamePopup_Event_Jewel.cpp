/*
 * Draws eight quests and the jewels earned by the first seven, and opens jewel boxes from the
 * inventory. The jewels start hidden in FindObjects, and Draw shows those whose quest is claimed
 * but hides none again. When a claim is answered, its jewel is hidden for a moment and comes back
 * with a sound and a glow. A quest's distance from firstQuest is its place in both jewel lists, so
 * the quest numbers must stay in one unbroken run.
 */
#include <algorithm>
#include <vector>

#include "cards/item/SlotItemCard.h"
#include "cards/quest/SlotQuestEventCard.h"
#include "core/UtilEventManager.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "events/common/QuestCards.h"
#include "net/records/Inventory.h"
#include "net/requests/Item.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ImageEnabled,
    UtilFunction::SetUI_Text;

/// Seven quests for a jewel each, an eighth for all of them, and the boxes in which jewels are found.
class KxGamePopup_Event_Jewel : public EventPage {
 public:
  void OnEnable() override {
    EventPage::OnEnable();
    ListenToAnswers();
  }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_lSlotQuestCard, m_lJewelObject, m_lJewelGlowObject, m_BoxButton, m_slotItemCardBox, m_CompleteText);
    CALLS(f, OnButtonGetJewel, OnButtonGameDesc);
  }

 private:
  // The jewel quests are 80390 to 80396, and 80397, at place 7, is the one for all of them.
  // DrawQuest has the 7 written out in its text, which must change along with jewels.
  static constexpr std::int32_t firstQuest = 80390, jewels = 7, m_nJewelBoxItemID = 909009, mostBoxes = 10;

  // A place past the end of the list is passed over, so a layout may hold fewer objects than there
  // are jewels. A negative place isn't tested for, so callers have to keep it at 0 or more.
  static void ShowAt(const std::vector<Ref<Object>>& places, std::int32_t place, bool isShown) {
    if (place < std::ssize(places)) SetUI_ActiveSelf(places[static_cast<std::size_t>(place)], isShown);
  }
  void FindObjects() override {
    EventPage::FindObjects();
    for (std::int32_t place = 0; place < jewels; ++place) {
      ShowAt(m_lJewelObject, place, false);
      ShowAt(m_lJewelGlowObject, place, false);
    }
  }
  void Draw() override {
    const std::int32_t boxes = InventoryDatas::GetAmountByItemID(m_nJewelBoxItemID);
    PageParts::ShowItem(m_slotItemCardBox, m_nJewelBoxItemID, boxes);
    SetUI_ButtonInteractable(m_BoxButton, boxes > 0);
    EventQuests::ForCards(m_lSlotQuestCard,
                          EventQuests::Read({firstQuest, firstQuest + jewels}, EventQuests::Kept::ByType),
                          [this](SlotQuestEventCard& card, const EventQuest& quest) { DrawQuest(card, quest); });
  }
  void DrawQuest(SlotQuestEventCard& card, const EventQuest& quest) {
    // The count changes colour as soon as the quest leaves PROGRESS, whether or not its reward is
    // claimed.
    const char* const value = quest.status == _tagQUESTSTATUS::PROGRESS ? "<color=#F54B69>{0:#,0}</color>/{1:#,0}"
                                                                        : "<color=#FFE682>{0:#,0}</color>/{1:#,0}";
    card.SetCardData(quest.View(), {}, Format(value, quest.Shown(), quest->require));
    const std::int32_t place = quest->index - firstQuest;
    // The quest for all jewels leaves here, since it has no picture or place of its own. Its count
    // is capped, so the text can't go beyond 7/7.
    if (place == jewels)
      return SetUI_Text(m_CompleteText,
                        Format("{0} ({1}/7)", ResManagerMessage::GetMsg("21544"), std::min(quest.count, jewels)));
    // The pictures are numbered from 1: quest 80390 gets i_jewel1 and 80396 gets i_jewel7.
    if (Sprite* jewel = ResManager::GetResSprite(Format("i_jewel{0}", place + 1)))
      SetUI_ImageEnabled(card.object->Find<Image>("Mark"), jewel);
    if (quest.IsClaimed()) ShowAt(m_lJewelObject, place, true);
  }

  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult) override {
    // The result is read as the index of the rewarded quest. 80397 fails the upper bound and so
    // gets no jewel effect.
    if (packet != PacketProtocol::IC_QuestReward || nResult < firstQuest || nResult >= firstQuest + jewels) return;
    // A draw may have shown the jewel already, and without this it would be in place before its
    // sound is heard.
    ShowAt(m_lJewelObject, nResult - firstQuest, false);
    Start(SetJewelGlow(nResult - firstQuest));
  }
  // The glow is put out in FindObjects alone, so once lit here it stays on through later draws.
  Routine SetJewelGlow(std::int32_t place) {
    co_await Seconds(0.3f);
    Sound::Play("EVENT_jewel");
    ShowAt(m_lJewelObject, place, true);
    ShowAt(m_lJewelGlowObject, place, true);
  }
  void OnButtonGetJewel() {
    const Ptr<InventoryData> held = UserData::dInventoryDatas->GetDataByItemID(m_nJewelBoxItemID);
    if (!held || held->Amount < 1) return;
    // The amount in the request is the number of boxes to open, so it is set on a copy and the
    // inventory's own record keeps its count. With 23 boxes held 10 are asked for, with 4 all 4.
    const Ptr<InventoryData> opened = held->Clone();
    opened->Amount = std::min(held->Amount, mostBoxes);
    Net::SendPacket_ItemUse(*opened);
  }
  void OnButtonGameDesc() {
    constexpr std::int32_t aboutEvent = 21547, rules = 21548;
    Screens::PopUp("KxGamePopup_Desc",
                   Value::List{ResManagerMessage::GetMsg(aboutEvent), ResManagerMessage::GetMsg(rules)});
  }

  std::vector<Ref<SlotQuestEventCard>> m_lSlotQuestCard;
  std::vector<Ref<Object>> m_lJewelObject, m_lJewelGlowObject;
  Ref<Button> m_BoxButton;
  Ref<SlotItemCard> m_slotItemCardBox;
  Ref<Text> m_CompleteText;
};
REGISTER_COMPONENT(KxGamePopup_Event_Jewel);
