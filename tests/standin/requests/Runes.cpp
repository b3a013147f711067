/*
 * Checks the rune requests as a table: each row sends one request and states the body the server
 * should get, the change in the client's records and what the screens are told. Prepare fills the
 * server's account with one worn rune, two held ones and the two items that work on options. The
 * small readers below it look at UserData, the client's side, so a row passes only when the answer
 * has reached the client's records. Rows that need another start change the account in a prepare
 * of their own.
 */
#include "net/requests/Rune.h"

#include "RequestCases.h"
#include "data/general/DataMain_Grade.h"
#include "data/item/DataItem_Item_Upgrade_Cost.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/session/UserData.h"
#include "standin/Account.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace RunesCases {
// Numbers of single runes, not of kinds: 31 starts in the hero's slot 1, 32 and 33 start in the
// inventory. They have to differ, since WornAt and IsHeld tell runes apart by them alone.
constexpr std::int32_t hero = 7, worn = 31, held = 32, other = 33;
// The level at which both failing rows start, and at which the rune must still be afterwards.
constexpr std::int32_t risky = 9;
constexpr std::int32_t amplifier = 920010, converter = 920110;

// The number that the account gave the rune is replaced by a fixed one, so that rows can name it
// in request bodies and expected texts.
Ptr<RuneData> NewRune(Account& account, std::int32_t isn, std::int32_t itemID) {
  const Ptr<RuneData> rune = account.NewRune(itemID, 3);
  rune->ISN = isn;
  return rune;
}
// One number serves as key in the inventory, as number of the thing and as number of the rune
// inside it. IsHeld and Held search by that key, and requests for held runes send it, so the three
// must agree.
void Hold(Account& account, std::int32_t isn, std::int32_t itemID) {
  const auto thing = Make<InventoryData>();
  thing->sRuneData = NewRune(account, isn, itemID);
  thing->ISN = isn;
  thing->ItemID = itemID;
  thing->Amount = 1;
  account.dInventoryDatas->Datas.Set(isn, thing);
}
// Upgrades succeed unless a row says otherwise. The kinds matter too: 10123 ends up in slot 2 when
// worn and 10215 in slot 1, where it meets the rune that is already there. One amplifier and one
// converter are enough, as a row uses one at most; the amplifier's count must then be 0.
void Prepare(Account& account) {
  account.runesRise = true;
  AddHero(account, hero, 1001);
  account.Hero(hero)->dRuneDatas->Datas.Set(1, NewRune(account, worn, 10113));
  Hold(account, held, 10123);
  Hold(account, other, 10215);
  account.Give(amplifier, 1);
  account.Give(converter, 1);
}

/// 0: none.
std::int32_t WornAt(std::int32_t slot) {
  // An empty slot has no record, hence the check before the number is read. 0 can stand for it
  // because no rune here has that number.
  const Ptr<RuneData> rune = UserData::dHeroDatas->GetData(hero)->dRuneDatas->GetData(slot);
  return rune ? rune->ISN : 0;
}
bool IsHeld(std::int32_t isn) { return UserData::dInventoryDatas->GetData(isn) != nullptr; }
// Only for rows that leave slot 1 filled: nothing is checked before the record is read. Rows that
// take the rune off ask WornAt instead. The record is looked up anew at each call, so it is the
// one that the answer left there.
RuneData& Worn() { return *UserData::dHeroDatas->GetData(hero)->dRuneDatas->GetData(1); }
// Needs the rune to be in the inventory still, so it doesn't suit a row that puts it on.
RuneData& Held() { return *UserData::dInventoryDatas->GetData(held)->sRuneData; }
// Rows compare this with 100000, the silver that the account starts with, less the price.
std::int32_t Silver() { return UserData::myUserInfo->MyPoint_Silver(); }
// Reads option 1, the same one that the amplify rows name in the last number of their request.
std::int32_t Amplified(const RuneData& rune) { return rune.dRuneOptionDatas->GetData(1)->AmplifyValue; }

/// Of a rune with three stars.
std::int32_t PriceOfFourthLevel() { return DataItem_Item_Upgrade_Cost::Instance()->GetResource(4)->listCost[2]; }
// Taken from the game's own table, so the row for taking a rune off follows the data when the
// price changes.
std::int32_t PriceOfRemoval() { return DataMain_Grade::Instance()->GetResource(3)->excelData.removePrice; }

// The row for several runes shows how slots are found: of {33, 32, 0, 0, 0, 0} rune 33 goes to
// slot 1 and pushes 31 back into the inventory, while 32 goes to the free slot 2; the zeros fill
// up the six places. Rows with an empty refusal send a request whose refusal another row already
// states. Worn runes are told with hero and slot, as in "RuneData, 7, 1", held ones without.
const RequestCases runes(
    "runes", Prepare,
    {
        {.name = "a rune is worn",
         .request = CI_RuneEquip,
         .send = [] { Net::SendPacket_RuneEquip(hero, held, 10123, 0, 1); },
         .fields = Body(hero, held, 10123, std::uint8_t{0}, std::uint8_t{1}),
         .applied = [] { return WornAt(2) == held && !IsHeld(held); },
         .told = "hero 7 []; inven 32 [2]; answer 600 32 []",
         .refused = "message 29001"},
        {.name = "a rune is taken off",
         .request = CI_RuneUnEquip,
         .send = [] { Net::SendPacket_RuneUnEquip(hero, worn, 10113); },
         .fields = Body(hero, worn, 10113),
         .applied = [] { return WornAt(1) == 0 && IsHeld(worn) && Silver() == 100000 - PriceOfRemoval(); },
         .told = "hero 7 []; inven 31 []; answer 601 0 []",
         .refused = "message 29001"},
        {.name = "several are worn at once",
         .request = CI_RuneEquipAll,
         .send = [] { Net::SendPacket_RuneEquip_All(hero, {other, held, 0, 0, 0, 0}, 1); },
         .fields = Body(hero, std::uint8_t{1}, other, held, 0, 0, 0, 0),
         .applied = [] { return WornAt(1) == other && WornAt(2) == held && IsHeld(worn) && !IsHeld(other); },
         .told = "hero 7 []; inven 0 []; answer 607 0 []",
         .refused = "message 29001"},
        {.name = "a worn rune rises",
         .request = CI_HeroRuneUpgrade,
         .send = [] { Net::SendPacket_HeroRuneUpgrade(hero, 1); },
         .fields = Body(hero, 1),
         .applied = [] { return Worn().RuneLevel == 4 && Silver() == 100000 - PriceOfFourthLevel(); },
         .told = "hero 7 []; inven 0 []; answer 602 0 []; rune 1 [a record of RuneData, 7, 1]",
         .refused = "rune 29001 []; message 29001"},
        {.name = "a held rune rises",
         .request = CI_InventoryRuneUpgrade,
         .send = [] { Net::SendPacket_InventoryRuneUpgrade(held); },
         .fields = Body(held),
         .applied = [] { return Held().RuneLevel == 4 && Silver() == 100000 - PriceOfFourthLevel(); },
         .told = "inven 32 []; answer 603 0 []; rune 1 [a record of RuneData]",
         .refused = "rune 29001 []; message 29001"},
        {.name = "a rune that gains an option is of a higher grade",
         .request = CI_InventoryRuneUpgrade,
         .send = [] { Net::SendPacket_InventoryRuneUpgrade(held); },
         .fields = Body(held),
         .applied = [] { return Held().dRuneOptionDatas->Datas.Count() == 2 && Held().RuneRarity == 2; },
         .told = "inven 32 []; answer 603 0 []; rune 1 [a record of RuneData]",
         .refused = {},
         .prepare = [](Account& account) { (*account.dInventoryDatas->Datas.Find(held))->sRuneData->RuneLevel = 5; }},
        {.name = "a worn rune fails to rise",
         .request = CI_HeroRuneUpgrade,
         .send = [] { Net::SendPacket_HeroRuneUpgrade(hero, 1); },
         .fields = Body(hero, 1),
         .applied = [] { return Worn().RuneLevel == risky && Silver() == 97810; },
         .told = "hero 7 []; inven 0 []; answer 602 0 []; rune 0 [a record of RuneData, 7, 1]",
         .refused = {},
         .prepare =
             [](Account& account) {
               (*account.Hero(hero)->dRuneDatas->Datas.Find(1))->RuneLevel = risky;
               // Undoes what Prepare set, for this row only. The attempt is still paid for: silver
               // falls from 100000 to 97810, so 2190 are gone while the level stays 9, and the
               // screen hears "rune 0" instead of "rune 1".
               account.runesRise = false;
             }},
        {.name = "a held rune fails to rise",
         .request = CI_InventoryRuneUpgrade,
         .send = [] { Net::SendPacket_InventoryRuneUpgrade(held); },
         .fields = Body(held),
         .applied = [] { return Held().RuneLevel == risky && Silver() == 97810; },
         .told = "answer 603 0 []; rune 0 [a record of RuneData]",
         .refused = {},
         .prepare =
             [](Account& account) {
               (*account.dInventoryDatas->Datas.Find(held))->sRuneData->RuneLevel = risky;
               // The price is the same as for the worn rune, but here no change of the inventory
               // is told: "inven 32" is missing from the expected text, though it is there when
               // the rune rises.
               account.runesRise = false;
             }},
        {.name = "a worn rune is locked",
         .request = CI_HeroRuneLock,
         .send = [] { Net::SendPacket_HeroRuneLock(hero, 1); },
         .fields = Body(hero, 1),
         .applied = [] { return Worn().RuneLock == 1; },
         .told = "answer 604 0 [a record of RuneData, 7, 1]",
         .refused = "message 29001"},
        {.name = "a held rune is locked",
         .request = CI_InventoryRuneLock,
         .send = [] { Net::SendPacket_InventoryRuneLock(held); },
         .fields = Body(held),
         .applied = [] { return Held().RuneLock == 1; },
         .told = "inven 32 []; answer 605 0 [a record of RuneData]",
         .refused = "message 29001"},
        {.name = "a held rune's option grows",
         .request = CI_InventoryRuneAmplify,
         .send = [] { Net::SendPacket_InventoryRuneAmplify(held, amplifier, 1); },
         .fields = Body(held, amplifier, 1),
         .applied = [] { return Amplified(Held()) > 0 && InventoryDatas::GetAmountByItemID(amplifier) == 0; },
         .told = "inven 32 []; rune 1 [a record of RuneData]; answer 608 0 [a record of RuneData]",
         .refused = "message 29001"},
        {.name = "a held rune's option changes",
         .request = CI_InventoryRuneConvert,
         .send = [] { Net::SendPacket_InventoryRuneConvert(held, converter, 1); },
         .fields = Body(held, converter, 1),
         .applied = [] { return Held().RuneConvertSlot == 1; },
         .told = "inven 32 []; rune 1 [a record of RuneData]; answer 609 0 [a record of RuneData]",
         .refused = "message 29001"},
        {.name = "a worn rune's option grows",
         .request = CI_HeroRuneAmplify,
         .send = [] { Net::SendPacket_HeroRuneAmplify(hero, 1, amplifier, 1); },
         .fields = Body(hero, 1, amplifier, 1),
         .applied = [] { return Amplified(Worn()) > 0; },
         .told = "hero 7 []; rune 1 [a record of RuneData, 7, 1]; answer 610 0 [a record of RuneData, 7, 1]",
         .refused = "message 29001"},
        {.name = "a worn rune's option changes",
         .request = CI_HeroRuneConvert,
         .send = [] { Net::SendPacket_HeroRuneConvert(hero, 1, converter, 1); },
         .fields = Body(hero, 1, converter, 1),
         .applied = [] { return Worn().RuneConvertSlot == 1; },
         .told = "hero 7 []; rune 1 [a record of RuneData, 7, 1]; answer 611 0 [a record of RuneData, 7, 1]",
         .refused = "message 29001"},
    });
}  // namespace RunesCases
