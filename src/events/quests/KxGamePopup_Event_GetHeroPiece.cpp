/*
 * Fills a page about one hero from two ids held by the page, that of the hero and that of its
 * piece item. Draw writes the hero's texts, the gauge of owned pieces and the cards of quests
 * 80550 to 80553, while OnFrame keeps the time to midnight running between draws. The buttons look
 * the hero and the item up again when pressed and keep nothing from Draw.
 */
#include <vector>

#include "cards/hero/HeroDisplay.h"
#include "cards/item/SlotItemCard.h"
#include "cards/quest/SlotQuestEventCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "events/common/QuestCards.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/records/ServerEvents.h"
#include "net/requests/events/EventPages.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

/// Daily quests for the pieces of one hero.
class KxGamePopup_Event_GetHeroPiece : public EventPage {
 public:
  void OnFrame() override {
    EventPage::OnFrame();
    // The countdown is written anew each frame, and is left alone while the page has no end time.
    if (EndTime() > 0) SetUI_Text(m_TodayRemainText, UtilFunction::GetMidnightRemainTime());
  }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_lSlotQuestCard, m_TodayRemainText, m_DescText, m_EventText, m_slotItemCard, m_Gauge, m_ItemAmountText,
           m_EventButton, m_nHeroID, m_nHeroPieceItemID);
    CALLS(f, OnHeroInfoButton, OnHeroPieceButton, OnMoveEventButton);
  }

 private:
  void FindObjects() override {
    // The hero id is still 0 when the constructor runs, so it is copied here, and ahead of the
    // base call so that the base finds it already set.
    m_SkeloHeroID = m_nHeroID;
    EventPage::FindObjects();
  }
  void Draw() override {
    constexpr std::int32_t collectHim = 21574, moreInDraw = 21572;
    if (const auto hero = DataHero_HeroBase::Instance()->GetResource(m_nHeroID)) {
      SetUI_Text(m_DescText, ResManagerMessage::GetMsg(collectHim, hero->excelData.stargrade, hero->excelData.name));
      SetUI_Text(m_EventText, ResManagerMessage::GetMsg(moreInDraw, hero->excelData.name));
    }
    // The item's row is read below without a null test, so that lookup has to stay inside this
    // branch. Its third parameter is the number of pieces needed, and goes to both the gauge and
    // the text.
    if (PageParts::ShowItem(m_slotItemCard, m_nHeroPieceItemID)) {
      const std::int32_t owned = InventoryDatas::GetAmountByItemID(m_nHeroPieceItemID),
                         needed =
                             DataItem_Item::Instance()->GetResource(m_nHeroPieceItemID)->excelData.system_efx_param[2];
      PageParts::SetGauge(m_Gauge, owned, needed);
      SetUI_Text(m_ItemAmountText, PageParts::Fraction(owned, needed));
    }
    EventQuests::ForCards(m_lSlotQuestCard, EventQuests::Read({80550, 80553}, EventQuests::Kept::Daily), DrawQuest);
    // The way to the other event shows just while that event's page has an end time above 0.
    SetUI_ActiveSelf(m_EventButton, PageParts::EndOf(_tagGMEVENT_TYPE::EVENTPAGE_EVENTGACHA_STORY) > 0);
  }
  static void DrawQuest(SlotQuestEventCard& card, const EventQuest& quest) {
    // A claimed quest has its whole fraction coloured, any other just the count: 3 of 5 gives a
    // coloured 3 and a plain /5. Thousands are separated, as in 1,200.
    const char* const value =
        quest.IsClaimed() ? "<color=#FFDF88>{0:#,0}/{1:#,0}</color>" : "<color=#FFDF88>{0:#,0}</color>/{1:#,0}";
    card.SetRecieveButtonActive(false);
    card.SetCardData(quest.View(), {}, Format(value, quest.Shown(), quest->require));
  }

  void OnHeroInfoButton() {
    // The detail screen is given a list of heroes, here a single one built from the table, so an
    // id without a table row opens nothing.
    if (DataHero_HeroBase::Instance()->GetResource(m_nHeroID))
      Screens::PopUp("KxGamePopup_HeroBook_Detail", Value::List{HeroDisplay::FromTable(m_nHeroID)});
  }
  void OnHeroPieceButton() {
    // A player without pieces may have no inventory record, so one is made for the craft screen
    // and isn't added to the inventory here. Its id has to be set before FindBaseData is called.
    // An item that has no base data even then opens nothing.
    Ptr<InventoryData> pieces = UserData::dInventoryDatas->GetDataByItemID(m_nHeroPieceItemID);
    if (!pieces) {
      pieces = Make<InventoryData>();
      pieces->ItemID = m_nHeroPieceItemID;
      pieces->FindBaseData();
    }
    if (pieces->itemBaseData) Screens::PopUp("KxGamePopup_ItemCraft", pieces);
  }
  void OnMoveEventButton() { OnButtonShortcutEvent(std::int32_t(_tagEVENT_TYPE::EVENT_GACHA_WITH_STORY)); }

  std::vector<Ref<SlotQuestEventCard>> m_lSlotQuestCard;
  Ref<Text> m_TodayRemainText, m_DescText, m_EventText, m_ItemAmountText;
  Ref<SlotItemCard> m_slotItemCard;
  Ref<Slider> m_Gauge;
  Ref<Object> m_EventButton;
  std::int32_t m_nHeroID = 0, m_nHeroPieceItemID = 0;
};
REGISTER_COMPONENT(KxGamePopup_Event_GetHeroPiece);
