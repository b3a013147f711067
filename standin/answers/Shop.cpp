/*
 * Answers the client's shop requests: the list of products on sale, purchases with the game's own
 * currencies, and paid receipts. A product's row names the item, the price and the limit per
 * period; BoughtOf works out what the account has had in the current period, and CountBought
 * stores the new total. Goods and guild rifts are checked first, then paid, then counted and
 * handed out, so a refusal on the limit costs nothing. The order in which a handler writes its
 * records is the layout of the answer. The login also comes here, through LetLeadersOpenRift,
 * which reuses the guild purchase.
 */
#include "standin/answers/Shop.h"

#include "core/Saturated.h"
#include "core/time/ServerTime.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_shop.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/Rifts.h"
#include "net/records/Shop.h"
#include "net/requests/ShopList.h"
#include "net/session/Calendar.h"
#include "standin/Answers.h"
#include "standin/Habits.h"
#include "standin/device/ListPrices.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/QuestLedger.h"

namespace {
constexpr std::int32_t soldOut = 21975, money = 1, guildMoney = 5, mostAtOnce = 999, skillFairy = 203, riftKey = 601;

void ShopList(Account&, InPacket& request, OutPacket& answer) {
  request.Decode4();  // platform
  request.Decode4();
  ShopDatas products;
  for (const auto& [id, row] : DataItem_shop::Instance()->GetResEnumerator()) {
    if (row->excelData.onsale == 0) continue;
    products.Datas.push_back(Make<ShopData>());
    products.Datas.back()->ShopID = id;
  }
  if (Habits::listOrder) std::ranges::reverse(products.Datas);
  answer(products);
}

/// Days, weeks and months are those of the calendar; other periods begin with the purchase.
std::int32_t EndOfPeriod(std::int32_t days) {
  // A limit of 1, 7 or 30 days ends with the calendar's day, week or month, so a purchase late in
  // the week frees the limit soon after. One of 3 days ends three full days after now.
  constexpr std::int32_t week = 7, month = 30;
  if (days == 1) return UtilFunction::GetDailyInitTime();
  if (days == week) return UtilFunction::GetWeeklyInitTime();
  return days == month ? UtilFunction::GetMonthlyInitTime() : Account::Now() + days * secondsPerDay;
}

/// What was bought of the product in this period.
Ptr<ShopBuyData> BoughtOf(const ShopBuyDatas& all, const stDataItem_shop& row) {
  // The stored record is cloned, so that asking what was bought changes nothing in the account;
  // CountBought alone puts the clone back.
  const Ptr<ShopBuyData>* held = all.Datas.Find(row.ID);
  const auto bought = held ? (*held)->Clone() : Make<ShopBuyData>();
  bought->nShopID = row.ID;
  // A period that has run out starts again at zero with a new end. With periodlimit_day at 0 this
  // never happens, and the limit then holds for the total of all purchases.
  if (bought->nResetTime <= Account::Now() && row.periodlimit_day > 0) {
    bought->nBuyAmount = 0;
    bought->nResetTime = EndOfPeriod(row.periodlimit_day);
  }
  return bought;
}

// A periodlimit_piece of 0 means no limit. With a limit of 5 and 3 bought, 2 more pass, since 5
// isn't above 5, and 3 more are refused.
void RefuseTooMany(const ShopBuyDatas& all, const stDataItem_shop& row, std::int32_t amount) {
  if (row.periodlimit_piece > 0 && BoughtOf(all, row)->nBuyAmount + amount > row.periodlimit_piece)
    throw Refusal(soldOut);
}
// This doesn't check the limit, so callers that must keep it call RefuseTooMany first. A period
// that BoughtOf has begun anew becomes lasting only with the Set here.
Ptr<ShopBuyData> CountBought(ShopBuyDatas& all, const stDataItem_shop& row, std::int32_t amount) {
  const Ptr<ShopBuyData> bought = BoughtOf(all, row);
  bought->nBuyAmount += amount;
  all.Datas.Set(row.ID, bought);
  return bought;
}

/// A bonus without an item of its own is more of the same.
std::int32_t GoodsOf(const stDataItem_shop& row) { return row.Count + (row.bonus_item > 0 ? 0 : row.bonus_count); }

// Both refusals come before the guild's points are touched. The price is taken straight from the
// guild and not through account.Take, so the record that tells the client what was spent is filled
// in by hand.
void OpenBoughtRift(Account& account, const stDataItem_shop& row, const stDataItem_Item& item, OutPacket& answer) {
  GuildData& guild = *account.sGuildData;
  if (guild.GuildConquestPoint < row.price) throw Refusal(notPossible);
  RefuseTooMany(*account.dGuildShopBuyDatas, row, 1);
  guild.GuildConquestPoint -= row.price;
  InventoryData price;
  price.ItemID = guildMoney;
  price.Amount = row.price;
  const auto rift = Make<RiftDungeonData>();
  // Takes the lowest free number from 1 up: with 1, 2 and 4 in use the new rift gets 3. GetData
  // finds a rift by this number, so it has to be unique in the list.
  for (rift->RID = 1; account.lRiftDungeonDatas->GetData(rift->RID);) ++rift->RID;
  rift->FinderName = guild.GuildName;
  rift->AreaIndex = item.system_efx_param[1];
  // The guild keeps the same end as the rift, one hour from now; LetLeadersOpenRift reads it later
  // to see whether this week's rift has been had.
  rift->RunoutTime = guild.GuildRiftRunoutTime = Account::Now() + 3600;
  rift->GuildSN = guild.GuildSN;
  auto& rifts = account.lRiftDungeonDatas->Datas;
  rifts.insert(rifts.begin(), rift);  // where the hall leads to
  answer(*CountBought(*account.dGuildShopBuyDatas, row, 1));
  answer(price);
  answer(*rift);
}

void ItemBuy(Account& account, InPacket& request, OutPacket& answer) {
  // Each declarator is evaluated in full before the next, so the product is read before the
  // amount, as the request holds them.
  const std::int32_t shopID = request.Decode4(), amount = request.Decode4();
  const auto product = DataItem_shop::Instance()->GetResource(shopID);
  const auto item = product ? DataItem_Item::Instance()->GetResource(product->excelData.ItemIndex) : nullptr;
  // Products for money are refused here, as they are credited through Purchase. The bounds on the
  // amount keep negative purchases out and the counts below small.
  if (!item || amount < 1 || amount > mostAtOnce || product->excelData.money_type == money) throw Refusal(notPossible);
  const stDataItem_shop& row = product->excelData;
  answer.Encode4(shopID);
  if (row.money_type == guildMoney) {
    if (item->excelData.system_efx != "Cash_rift_open") throw Refusal(notPossible);  // the client couldn't read it
    return OpenBoughtRift(account, row, item->excelData, answer);
  }
  RefuseTooMany(*account.dShopBuyDatas, row, amount);
  // The product is formed in 64 bits, as a price of 3000000 times 999 is 2997000000, more than 32
  // bits with a sign can hold. Taking the price before CountBought means that a refused payment
  // uses up none of the limit.
  const Ptr<InventoryData> price = account.Take(row.money_type, Saturated(std::int64_t{row.price} * amount));
  answer(*CountBought(*account.dShopBuyDatas, row, amount));
  answer(*price);
  // A row with a Count of 10, a bonus_count of 2 and no bonus_item, bought 3 times, brings 36
  // pieces.
  account.Reward(row.ItemIndex, GoodsOf(row) * amount, answer);
  if (row.ID == skillFairy) QuestLedger::Count(account, _tagQUESTCATEGORY::BUY_SKILLFAIRY_BY_HONORPOINT);
  if (_tagSHOPTYPE(row.Type) == _tagSHOPTYPE::SECRETSHOP)
    QuestLedger::Count(account, _tagQUESTCATEGORY::BUY_ITEM_SECRETSHOP);
}

// A search through the whole table, since rows are keyed by shop ID. If nothing matches, the row
// is empty, and callers must test it before use.
DataItem_shop::Row StoreProduct(const std::string& productID) {
  for (const auto& [id, row] : DataItem_shop::Instance()->GetResEnumerator())
    if (DataItem_shop::Instance()->GetProductID(id) == productID) return row;
  return {};
}

std::int32_t ListPrice(const std::string& productID) {
  const DataItem_shop::Row product = StoreProduct(productID);
  return product ? product->excelData.price : 0;
}
// The flag exists for its initializer alone: the comma expression hooks ListPrice into listPriceOf
// while the program's static objects are set up.
const bool storeKnowsPrices = (listPriceOf = ListPrice, true);

// Repeats the layout of a fresh credit, but with empty records for the goods and the bonus, so
// nothing is given twice. A hero item needs an empty hero list in place of an empty inventory
// record. BoughtOf only reads, so the count stays as it is.
void TellCredited(const Account& account, const stDataItem_shop& row, OutPacket& answer) {
  InventoryData nothing;
  HeroDatas nobody;
  answer(*BoughtOf(*account.dShopBuyDatas, row));
  if (const auto item = DataItem_Item::Instance()->GetResource(row.ItemIndex))
    item->excelData.system_efx == "Cash_hero" ? answer(nobody) : answer(nothing);
  answer(nothing);
}

/// The receipt is believed, and credited once. The store goes on telling it until the client has finished it, which may
/// have ended before: then the login has told what came, and nothing more does. A refusal tells too which purchase is
/// meant.
void Purchase(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // platform
  const std::string payID = request.DecodeStr(), productID = request.DecodeStr();
  for (int text = 0; text < 3; ++text) request.DecodeStr();  // transaction, token, payload
  const DataItem_shop::Row product = StoreProduct(productID);
  std::int32_t refusal = account.TakeRefusal();
  // Has to be asked before the insert further down, which makes every receipt a known one.
  const bool isOld = account.credited.contains(payID);
  account.hasOldReceipt |= isOld;
  // Whether a known receipt is refused or told once more through TellCredited depends on
  // Habits::receipts. An unknown product is refused in either case.
  if (!product || (Habits::receipts && isOld)) refusal = notPossible;
  answer.Encode4(refusal);
  answer.EncodeStr(refusal != 0 && Habits::refusedPayments ? "" : payID);
  // The first three characters are dropped, so "abc123" gives "PURCHASE123". The min is needed
  // because substr throws when the start lies beyond the end; an ID of two characters leaves just
  // "PURCHASE".
  answer.EncodeStr("PURCHASE" + payID.substr(std::min<std::size_t>(payID.size(), 3)));  // as the store counts them
  if (refusal != 0) return;
  const stDataItem_shop& row = product->excelData;
  answer.Encode4(row.ID);
  // One insert both tests and marks the receipt, and does so before any goods are given.
  if (!account.credited.insert(payID).second) return TellCredited(account, row, answer);
  answer(*CountBought(*account.dShopBuyDatas, row, 1));  // what is paid is sold, however many there were
  if (DataItem_Item::Instance()->GetResource(row.ItemIndex)) account.Reward(row.ItemIndex, GoodsOf(row), answer);
  // A bonus item of its own is given apart; otherwise GoodsOf has already added the bonus to the
  // goods, and an empty record fills its place in the answer.
  const auto bonus = row.bonus_item > 0 ? account.Give(row.bonus_item, row.bonus_count) : Make<InventoryData>();
  answer(*bonus);
  if (_tagITEMID(row.ItemIndex) == _tagITEMID::GEM) account.sCharacterData->BuyCrystal += row.Count;
}

const Answers shop = {{PacketProtocol::CI_ShopList, ShopList},
                      {PacketProtocol::CI_ItemBuy, ItemBuy},
                      {PacketProtocol::CI_Purchase, Purchase, Answers::Begins::Nothing}};
}  // namespace

void LetLeadersOpenRift(Account& account) {
  const GuildData& guild = *account.sGuildData;
  const Ptr<FriendData> me = guild.GetGuildMemberData(Account::character);
  // The end of the last rift is turned into the end of its week. While that still lies ahead, the
  // guild has had its rift for this week.
  const bool hadOne = UtilFunction::GetWeeklyInitTime(guild.GuildRiftRunoutTime) > Account::Now();
  if (hadOne || !me || me->Authority != _tagGUILDAUTHORITY::NORMAL || !ModeWorld::CanEnterRifts(account)) return;
  const auto key = DataItem_shop::Instance()->GetResource(riftKey);
  const auto item = key ? DataItem_Item::Instance()->GetResource(key->excelData.ItemIndex) : nullptr;
  // The points are compared here too, because OpenBoughtRift would answer a lack of them with a
  // Refusal, and here that is merely a reason to do nothing.
  if (!item || guild.GuildConquestPoint < key->excelData.price) return;
  // OpenBoughtRift writes its records into a packet, so it gets one, which is dropped at the end.
  OutPacket untold(PacketProtocol::CI_ItemBuy);
  OpenBoughtRift(account, key->excelData, item->excelData, untold);
}
