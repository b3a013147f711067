/*
 * Holds the test cases for using, choosing, selling and converting items, and one separate test
 * for a promotion. Use and Choose build the many cases that share the item packet, and the rest
 * are written out in the table. Prepare gives the account two runes with fixed serials and one
 * hero, and With adds the item a case is about. The checks read the session: silver, owned
 * amounts, runes and heroes.
 */
#include "net/requests/Item.h"

#include <limits>

#include "RequestCases.h"
#include "RequestHarness.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Quests.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/session/UserData.h"
#include "standin/Account.h"
#include "standin/world/EventCalendar.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace ItemsCases {
// The first two are item serials and the last is a hero serial. The runes need fixed serials
// because the bodies and the text "inven 31 []" name them.
constexpr std::int32_t rune = 31, otherRune = 32, hero = 7;

void Prepare(Account& account) {
  for (const std::int32_t isn : {rune, otherRune}) {
    const Ptr<InventoryData> given = account.GiveRune(10113);
    // GiveRune files the rune under a serial of its own, so it is taken out under that key before
    // the number changes. Once ISN is overwritten, the old key could no longer be read from the
    // item.
    account.dInventoryDatas->Datas.Remove(given->ISN);
    // The serial is kept on the item and again on its rune record, and the two must agree with
    // each other and with the key used in the next step.
    given->ISN = given->sRuneData->ISN = isn;
    account.dInventoryDatas->Datas.Set(isn, given);
  }
  AddHero(account, hero, 1001);
}
// Returns a step that runs later, so the item and amount are captured by value; references to
// these parameters would be dangling by then.
std::function<void(Account&)> With(std::int32_t itemID, std::int32_t amount = 1) {
  return [itemID, amount](Account& account) { account.Give(itemID, amount); };
}

// Builds the item as a sender takes it, without touching account or session. Stacked items are
// named here by item ID with serial 0, while a rune needs its serial, since both runes share item
// ID 10113.
InventoryData Thing(std::int32_t itemID, std::int32_t amount = 1, std::int32_t isn = 0) {
  InventoryData thing;
  thing.ISN = isn;
  thing.ItemID = itemID;
  thing.Amount = amount;
  return thing;
}
// Both the send and the expected body call this, so the two describe the same pair of runes, keyed
// by serial.
InventoryDatas Runes() {
  InventoryDatas runes;
  for (const std::int32_t isn : {rune, otherRune}) runes.Datas.Set(isn, Make<InventoryData>(Thing(10113, 1, isn)));
  return runes;
}
std::int32_t Silver() { return UserData::myUserInfo->MyPoint_Silver(); }
// Counts by item ID and not by serial, so 0 means that nothing of the kind is left in the session.
std::int32_t Owned(std::int32_t itemID) { return InventoryDatas::GetAmountByItemID(itemID); }

// Builds a case that uses up a whole stack. The account is given exactly the amount that is sent,
// so besides the case's own check nothing of the item may be left: 50 pieces of 911002 are given,
// 50 are sent and 0 remain. The lambdas capture by value because they outlive this call.
RequestCase Use(const char* name, std::int32_t itemID, std::int32_t amount, std::string told,
                std::function<bool()> applied) {
  return {.name = name,
          .request = CI_ItemUse,
          .send = [=] { Net::SendPacket_ItemUse(Thing(itemID, amount)); },
          .fields = Body(Thing(itemID, amount)),
          .applied = [=] { return applied() && Owned(itemID) == 0; },
          .told = std::move(told),
          .refused = "message 29001; answer 104 29001 []",
          .prepare = With(itemID, amount)};
}
// Starts from Use with an amount of 1 and changes just what a choice changes. Packet, refusal,
// setup and the check that the item is gone stay as they were. The choice is an option such as 2
// or, for the promotion, the serial of the hero that rises.
RequestCase Choose(const char* name, std::int32_t itemID, std::int32_t choice, std::string told,
                   std::function<bool()> applied) {
  RequestCase c = Use(name, itemID, 1, std::move(told), std::move(applied));
  // The sender and the body have to be replaced together, as the body now ends with the choice:
  // item 905003 and then 2.
  c.send = [=] { Net::SendPacket_ItemSelect(Thing(itemID), choice); };
  c.fields = Body(Thing(itemID), choice);
  return c;
}

// Silver starts at 100000, so 105000 means the box held 5000, and selling one rune for 900 gives
// 100900, both 101800. A set adds six runes to the two from Prepare, which makes 8. Twenty of
// 600001 become two of 600011, ten for one, but two of those give back ten, five for one. Where a
// check just returns true, the contents are left open and the case still requires, through Use,
// that the item is gone.
const RequestCases items(
    "items", Prepare,
    {
        Use("a box of silver", 905001, 1,
            "popup KxGamePopup_GetRune a record of RewardShowData; inven 0 []; answer 104 0 []",
            [] { return Silver() == 105000; }),
        Use("a package", 904002, 1,
            "popup KxGamePopup_GetItems [a record of ListInventoryDatas, \"21239\"]; toast 21241; inven 0 []; answer "
            "104 0 []",
            [] { return Silver() == 150000 && Owned(905006) == 1; }),
        Use("a lucky bag", 905004, 1,
            "popup KxGamePopup_GetRune [a record of RewardShowData, true, none]; inven 0 []; answer 104 0 []",
            [] { return true; }),
        Use("two lucky bags", 905004, 2,
            "popup KxGamePopup_GetItems [a record of ListInventoryDatas, \"20671\"]; inven 0 []; answer 104 0 []",
            [] { return true; }),
        Use("a jewel", 905014, 1, "popup KxGamePopup_GetRune a record of RewardShowData; inven 0 []; answer 104 0 []",
            [] { return true; }),
        Use("another companion", 905013, 1,
            "popup KxGamePopup_GetRune [a record of RewardShowData, true, none]; inven 0 []; answer 104 0 []",
            [] { return UserData::dHeroDatas->Datas.Count() == 2; }),
        Use("a hero's ticket", 982002, 1,
            "popup KxGamePopup_GetRune a record of RewardShowData; inven 0 []; answer 104 0 []",
            [] { return UserData::dHeroDatas->GetDataByHeroID(1002) != nullptr; }),
        Use("a hero of pieces", 911002, 50,
            "popup KxGamePopup_GetRune a record of RewardShowData; gacha 0 []; inven 0 []; answer 104 0 []",
            [] { return UserData::dHeroDatas->GetDataByHeroID(1002) != nullptr; }),
        Use("a rift", 905009, 1,
            "popup KxGamePopup_OpenRiftDungeon [30101, 2001, \"Guest\", {0}, 1700003600, true, true, true, none]; "
            "inven 0 []; answer 104 0 []",
            [] { return UserData::lRiftDungeonDatas->GetMyEventCount() == 1; }),
        Choose("one of several things", 905003, 2,
               "popup KxGamePopup_GetRune a record of RewardShowData; inven 0 []; answer 104 0 []",
               [] { return Silver() == 110000; }),
        Choose("one of several heroes", 905005, 2,
               "popup KxGamePopup_GetRune a record of RewardShowData; inven 0 []; answer 104 0 []",
               [] { return UserData::dHeroDatas->GetDataByHeroID(1002) != nullptr; }),
        Choose("a promotion", 905011, hero,
               "popup KxGamePopup_Hero_GradeUp [[a record of HeroGradeShowData], 0, 3, 1]; inven 0 []; answer 104 0 []",
               [] { return UserData::dHeroDatas->GetData(hero)->StarGrade == 5; }),
        Choose("runes of a set", 905006, 2,
               "popup KxGamePopup_GetItems [a record of ListInventoryDatas, \"21239\"]; inven 0 []; answer 104 0 []",
               [] { return UserData::dInventoryDatas->GetRuneInventoryCount() == 8; }),
        Choose("scrolls of a set", 905007, 2,
               "popup KxGamePopup_GetItems [a record of ListInventoryDatas, \"21239\"]; inven 0 []; answer 104 0 []",
               [] { return Owned(920023) == 1; }),
        {.name = "another name",
         .request = CI_ItemUse,
         .send = [] { Net::SendPacket_ItemUseChangeName(Thing(905010), "Marlin"); },
         .fields = Body(Thing(905010), "Marlin"),
         .applied = [] { return UserData::sCharacterData->Name == "Marlin"; },
         .told = "toast 20254; answer 7 0 [0]; inven 0 []; answer 104 0 []",
         .refused = "message 29001; answer 104 29001 []",
         .prepare = With(905010)},
        {.name = "a rune is sold",
         .request = CI_ItemSell,
         .send = [] { Net::SendPacket_ItemSell(Thing(10113, 1, rune)); },
         .fields = Body(Thing(10113, 1, rune)),
         .applied = [] { return !UserData::dInventoryDatas->GetData(rune) && Silver() == 100900; },
         .told = "inven 31 []; answer 105 0 [[a record of InventoryData]]",
         .refused = "message 29001"},
        {.name = "several are sold",
         .request = CI_ItemSellAll,
         .send = [] { Net::SendPacket_ItemSellAll(Runes()); },
         .fields = Body(Runes()),
         .applied = [] { return UserData::dInventoryDatas->GetRuneInventoryCount() == 0 && Silver() == 101800; },
         .told = "inven 0 []; answer 106 0 [[a record of InventoryData, a record of InventoryData]]",
         .refused = "message 29001"},
        {.name = "materials become greater ones",
         .request = CI_ItemCompose,
         .send = [] { Net::SendPacket_ItemCompose(600001, 20); },
         .fields = Body(600001, 20),
         .applied = [] { return Owned(600001) == 0 && Owned(600011) == 2; },
         .told = "popup KxGamePopup_GetRune a record of RewardShowData; answer 107 0 [0]",
         .refused = "message 29001",
         .prepare = With(600001, 20)},
        {.name = "and smaller ones",
         .request = CI_ItemDeCompose,
         .send = [] { Net::SendPacket_ItemDeCompose(600011, 2); },
         .fields = Body(600011, 2),
         .applied = [] { return Owned(600011) == 0 && Owned(600001) == 10; },
         .told = "popup KxGamePopup_GetRune a record of RewardShowData; answer 115 0 [0]",
         .refused = "message 29001",
         .prepare = With(600011, 2)},
        {.name = "another player's rune",
         .request = CI_InventoryDataInfo,
         .send = [] { Net::SendPacket_InventoryInfo(3001, rune); },
         .fields = Body(3001, rune),
         .applied = {},
         .told = "popup KxGamePopup_Rune_SlotDetail [none, a record of RuneData, true]",
         .refused = "message 29001"},
        {.name = "which heroes are chosen",
         .request = CI_HeroSelectScore,
         .send = [] { Net::SendPacket_HeroSelectScore(Thing(905005)); },
         .fields = Body(Thing(905005)),
         .applied = {},
         .told = "popup KxGamePopup_ItemHeroSelect [a record of InventoryData, a record of HeroSelectScoreDatas]",
         .refused = "message 29001"},
    });
}  // namespace ItemsCases

// Works outside the table because the session has to be changed between login and request. A
// promotion that counted up from the old stars to the new would start at -2147483648 here and take
// over two billion steps, and the difference to 5 does not fit into 32 bits. The result must still
// be 5 stars.
TEST(ItemRequests, APromotionIsOverSoonWhateverStarsWereToldBefore) {
  constexpr std::int32_t promotion = 905011;
  RequestHarness app;
  AddHero(app.account, ItemsCases::hero, 1001);
  // The promoted hero is the event's hero too, and the event is switched on below, so the
  // promotion happens while both hold.
  app.account.sCharacterData->EventHeroSN = ItemsCases::hero;
  app.account.Give(promotion, 1);
  EventCalendar::SwitchOn(app.account, _tagGMEVENT_TYPE::EVENTPAGE_NEWYEAR);
  // The account is set up before this point so that the login brings the hero, the item and the
  // event into the session.
  app.Login();
  // Has to follow the login, as the session's hero is fetched here and written through at once.
  UserData::dHeroDatas->GetData(ItemsCases::hero)->StarGrade = std::numeric_limits<std::int32_t>::min();
  Net::SendPacket_ItemSelect(ItemsCases::Thing(promotion), ItemsCases::hero);
  // The answer is waited for before the stars are read; otherwise the check could still see the
  // value set above.
  app.Await();
  EXPECT_EQ(UserData::dHeroDatas->GetData(ItemsCases::hero)->StarGrade, 5);
}
