/*
 * Keeps items by ISN and passes gains and uses on to what depends on them: the amounts on show,
 * action points, tickets, player level, guild scores, quests, badges and costumes. AddData first
 * lets AddToAccount take what isn't an item, then stores a rune through SetData and piles up the
 * rest in AddStack; UseData takes away again. SetData replaces an amount, while AddData adds to
 * it. Many of these effects depend on m_bUpdateMyPoint, so a map without it mainly just holds its
 * entries.
 */
#include "net/records/Inventory.h"

#include <algorithm>

#include "core/IndicatorTypes.h"
#include "core/Upward.h"
#include "core/UtilEventManager.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_DrawStructure.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_Costume.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/QuestCategory.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/records/HeroBook.h"
#include "net/session/Notifications.h"
#include "net/session/UserData.h"
#include "net/wire/Sum.h"

using NetworkModule::UserData;
using Records::Add;

namespace {
void CountQuest(_tagQUESTCATEGORY category, std::int32_t count, std::int32_t value = 0) {
  // Upward takes the value before the count, the other way round from this helper, whose value may
  // be left out.
  Upward().CountQuest(category, value, count);
}

using Currency = void (UserData::UserInfo::*)(std::int32_t);
// Null means that the item is no currency, which AddStack uses as a test.
Currency CurrencyOf(std::int32_t itemID) {
  switch (static_cast<_tagITEMID>(itemID)) {
    case _tagITEMID::GEM: return &UserData::UserInfo::MyPoint_Cash;
    case _tagITEMID::GUILDPOINT: return &UserData::UserInfo::MyPoint_Guild;
    case _tagITEMID::FRIENDPOINT: return &UserData::UserInfo::MyPoint_Friend;
    case _tagITEMID::HONORPOINT: return &UserData::UserInfo::MyPoint_Honor;
    case _tagITEMID::SILVER: return &UserData::UserInfo::MyPoint_Silver;
    case _tagITEMID::SPIRIT_STONE: return &UserData::UserInfo::MyPoint_SpiritStone;
    case _tagITEMID::COSTUME_COIN: return &UserData::UserInfo::MyPoint_CostumeCoin;
    default: return nullptr;
  }
}
void ShowCurrency(std::int32_t itemID, std::int32_t amount) {
  if (const Currency currency = CurrencyOf(itemID)) ((*UserData::myUserInfo).*currency)(amount);
}

// Sets the stored and the shown amount together; SetFullAPPush comes last, when both are up to
// date.
void SetActionPoints(std::int32_t amount) {
  UserData::sTicketData->AP = amount;
  UserData::myUserInfo->MyPoint_AP(amount);
  UtilFunction::SetFullAPPush();
}
void AddActionPoints(std::int32_t amount) {
  // The amount may be negative, as UseData takes points away through here.
  std::int32_t points = UserData::sTicketData->AP;
  Add(points, amount);
  SetActionPoints(points);
}
void SetArenaTickets(std::int32_t amount) {
  UserData::sTicketData->nArenaTicket = amount;
  UserData::myUserInfo->MyPoint_ArenaTicket(amount);
}
void AddArenaTickets(std::int32_t amount) {
  std::int32_t tickets = UserData::sTicketData->nArenaTicket;
  Add(tickets, amount);
  SetArenaTickets(tickets);
}

/// True when the player reaches another level, which brings its action points.
bool AddPlayerExp(std::int32_t amount) {
  CharacterData& character = *UserData::sCharacterData;
  // The level is derived from PlayerExp, so the rows before and after the gain are compared. If
  // one is missing the experience is still added, but no rise is reported.
  const auto before = DataMain_PlayerLv::Instance()->GetResourceByPlayerExp(character.PlayerExp);
  Add(character.PlayerExp, amount);
  const auto after = DataMain_PlayerLv::Instance()->GetResourceByPlayerExp(character.PlayerExp);
  if (!before || !after || before->excelData.Level == after->excelData.Level) return false;
  // The points come on top of those left, and once for the level reached: going from level 4 to 6
  // adds MaxAP of level 6 only.
  AddActionPoints(after->excelData.MaxAP);
  UtilFunction::GenerateTicket();
  Upward().CheckPlayerLevelPackage();
  return true;
}

/// What the player earns for the guild counts for both.
void AddToGuild(std::int32_t amount, std::int32_t GuildData::* guildNow, std::int32_t GuildData::* guildTotal,
                std::int32_t FriendData::* memberNow, std::int32_t FriendData::* memberTotal) {
  // Nothing is taken away by a zero or negative amount.
  if (amount < 1) return;
  GuildData& guild = *UserData::sGuildData;
  Add(guild.*guildNow, amount);
  Add(guild.*guildTotal, amount);
  // The player's own entry among the members is found by CSN; without one, only the guild gains.
  if (const Ptr<FriendData> member = guild.dMemberDatas->GetData(UserData::CSN)) {
    Add((*member).*memberNow, amount);
    Add((*member).*memberTotal, amount);
  }
}

/// What isn't kept as an item. False: it is one.
bool AddToAccount(InventoryData& entry) {
  switch (static_cast<_tagITEMID>(entry.ItemID)) {
    case _tagITEMID::AP:
      AddActionPoints(entry.Amount);
      UtilFunction::GenerateTicket();
      return true;
    case _tagITEMID::ARENA_TICKET:
      AddArenaTickets(entry.Amount);
      UtilFunction::GenerateTicket();
      return true;
    // The mark has another meaning here: it tells whoever holds the entry that the player has
    // risen a level.
    case _tagITEMID::PLAYEREXP: entry.isNewItem = AddPlayerExp(entry.Amount); return true;
    case _tagITEMID::GUILDEXP:
      AddToGuild(entry.Amount, &GuildData::GuildExp, &GuildData::GuildScore, &FriendData::ContributionScore,
                 &FriendData::ContributionTotalScore);
      return true;
    case _tagITEMID::GUILD_DUNGEON_SCORE:
      AddToGuild(entry.Amount, &GuildData::RaidSeasonScore, &GuildData::RaidTotalScore, &FriendData::RaidSeasonScore,
                 &FriendData::RaidTotalScore);
      return true;
    default: return false;
  }
}

void CountRune(const stDataItem_Item& rune) {
  // The first row is for 2 stars and each further one for a star more; the loop below relies on
  // that order.
  constexpr struct {
    _tagQUESTCATEGORY any, ofSet, vampireOrEarthquake;
  } byStars[] = {{_tagQUESTCATEGORY::RUNE_GET_STARGRADE2, _tagQUESTCATEGORY::RUNE_GET_TYPE_STARGRADE2,
                  _tagQUESTCATEGORY::RUNE_GET_STARGRADE2_VAMPIRE_EARTHQUAKE},
                 {_tagQUESTCATEGORY::RUNE_GET_STARGRADE3, _tagQUESTCATEGORY::RUNE_GET_TYPE_STARGRADE3,
                  _tagQUESTCATEGORY::RUNE_GET_STARGRADE3_VAMPIRE_EARTHQUAKE},
                 {_tagQUESTCATEGORY::RUNE_GET_STARGRADE4, _tagQUESTCATEGORY::RUNE_GET_TYPE_STARGRADE4,
                  _tagQUESTCATEGORY::RUNE_GET_STARGRADE4_VAMPIRE_EARTHQUAKE},
                 {_tagQUESTCATEGORY::RUNE_GET_STARGRADE5, _tagQUESTCATEGORY::RUNE_GET_TYPE_STARGRADE5,
                  _tagQUESTCATEGORY::RUNE_GET_STARGRADE5_VAMPIRE_EARTHQUAKE},
                 {_tagQUESTCATEGORY::RUNE_GET_STARGRADE6, _tagQUESTCATEGORY::RUNE_GET_TYPE_STARGRADE6,
                  _tagQUESTCATEGORY::RUNE_GET_STARGRADE6_VAMPIRE_EARTHQUAKE}};
  constexpr std::int32_t vampire = 9, earthquake = 11;
  CountQuest(_tagQUESTCATEGORY::RUNE_GET_TOTAL, 1);
  std::int32_t stars = 2;
  for (const auto& quest : byStars) {
    // A rune counts for its own stars and for all lower rows: one of 4 stars counts for 2, 3 and 4
    // and stops at the row for 5. With 1 star it counts for none.
    if (rune.star < stars++) break;
    CountQuest(quest.any, 1);
    CountQuest(quest.ofSet, 1, rune.setIndex);
    if (rune.setIndex == vampire || rune.setIndex == earthquake) CountQuest(quest.vampireOrEarthquake, 1);
  }
  // Rarity adds up in the same way: 3 counts as RARE and HERO, but not as LEGEND.
  if (rune.rarity > 1) CountQuest(_tagQUESTCATEGORY::RUNE_GET_RARITY_RARE, 1);
  if (rune.rarity > 2) CountQuest(_tagQUESTCATEGORY::RUNE_GET_RARITY_HERO, 1);
  if (rune.rarity > 3) CountQuest(_tagQUESTCATEGORY::RUNE_GET_RARITY_LEGEND, 1);
}

void UnlockCostume(std::int32_t id) {
  const auto costume = DataHero_Costume::Instance()->GetResource(id);
  if (!costume) return;
  const auto owned = Make<HeroCostumeData>();
  owned->HeroCostume = id;
  // The hero that the costume belongs to comes from the costume's row, as the item gives only the
  // costume.
  owned->HeroID = costume->excelData.basehero;
  UserData::dMyHeroCostumeListDatas->SetData(owned);
}
}  // namespace

void InventoryData::FindBaseData() {
  itemBaseData = DataItem_Item::Instance()->GetResource(ItemID);
  // The rune shares the row of its item; the checks on a hero's worn runes read it from the rune.
  if (sRuneData) sRuneData->itemBaseData = itemBaseData;
}

void InventoryData::fields(Wire& w) {
  w(ISN)(ItemID)(Amount)(ExpireTime)(sRuneData);
  if (w.IsReading()) FindBaseData();
}

Ptr<InventoryData> InventoryDatas::GetDataByItemID(std::int32_t itemID) const {
  Ptr<InventoryData> longest;  // what is bought anew may come beside the one that has run out
  // Of entries with equal ExpireTime the first one stays, as only a later time replaces it.
  for (const auto& [isn, entry] : Datas)
    if (entry->ItemID == itemID && (!longest || entry->ExpireTime > longest->ExpireTime)) longest = entry;
  return longest;
}

std::int32_t InventoryDatas::GetAmountByItemID(std::int32_t itemID) {
  // The amount of one entry, not a sum: of 3 and 5 under two ISNs only the one that lasts longer
  // counts. It reads the player's inventory, whichever map is at hand.
  const Ptr<InventoryData> entry = UserData::dInventoryDatas->GetDataByItemID(itemID);
  return entry ? entry->Amount : 0;
}

std::int32_t InventoryDatas::GetRuneInventoryCount() const {
  // Counts entries and not their amounts; an item without a row is left out.
  return static_cast<std::int32_t>(std::ranges::count_if(Datas, [](const auto& held) {
    const auto& item = held.second->itemBaseData;
    return item && item->excelData.type == std::int32_t(_tagITEMTYPE::RUNE);
  }));
}

std::int32_t InventoryDatas::GetPossibleGachaCount() const {
  for (const auto& [id, summon] : DataMain_DrawStructure::Instance()->GetResEnumerator()) {
    const auto price = static_cast<_tagITEMID>(summon->excelData.resource1);
    // Summons paid with gems, silver or friend points don't count, so what remains are those with
    // another price.
    if (price == _tagITEMID::GEM || price == _tagITEMID::SILVER || price == _tagITEMID::FRIENDPOINT) continue;
    const Ptr<InventoryData> tickets = GetDataByItemID(summon->excelData.resource1);
    // The first affordable summon settles it: the answer is 1 or 0 and not a number of summons.
    if (tickets && tickets->Amount >= summon->excelData.count) return 1;
  }
  return 0;
}

std::int32_t InventoryDatas::GetPossibleHeroPieceCount() const {
  // Also 1 or 0 only. The pieces needed stand in system_efx_param[2]: if that is 50, an entry of
  // 49 isn't enough.
  return std::ranges::any_of(Datas, [](const auto& held) {
    const auto& item = held.second->itemBaseData;
    return item && item->excelData.type == std::int32_t(_tagITEMTYPE::HERO_PIECE) &&
           item->excelData.system_efx == "Cash_craft" && held.second->Amount >= item->excelData.system_efx_param[2];
  });
}

void InventoryDatas::SetData(const Ptr<InventoryData>& entry) {
  const auto id = static_cast<_tagITEMID>(entry->ItemID);
  if (id == _tagITEMID::HERO_EXP) return;
  // Action points and arena tickets live in sTicketData, so with m_bUpdateMyPoint they return here
  // and never enter Datas.
  if (m_bUpdateMyPoint && id == _tagITEMID::AP) return SetActionPoints(entry->Amount);
  if (m_bUpdateMyPoint && id == _tagITEMID::ARENA_TICKET) return SetArenaTickets(entry->Amount);
  // An entry with the same ISN is replaced, and its amount isn't added.
  Datas.Set(entry->ISN, entry);
  if (m_bUpdateMyPoint) ShowCurrency(entry->ItemID, entry->Amount);
}

void InventoryDatas::AddData(const Ptr<InventoryData>& entry, bool isNewItem) {
  if (entry->ItemID == std::int32_t(_tagITEMID::HERO_EXP)) return;
  // Comes before the test for a row, so that points, tickets and scores don't need one.
  if (m_bUpdateMyPoint && AddToAccount(*entry)) return;
  if (!entry->itemBaseData) return;
  switch (static_cast<_tagITEMTYPE>(entry->itemBaseData->excelData.type)) {
    case _tagITEMTYPE::RUNE:
      if (isNewItem && m_bUpdateMyPoint) {
        entry->isNewItem = true;
        // Serves as a mark, not a sum: a second new rune leaves it at 1.
        UserData::sIndicatorData->nAddRuneCount = 1;
        CountRune(entry->itemBaseData->excelData);
      }
      // Runes aren't piled up; each ISN is a rune of its own.
      return SetData(entry);
    case _tagITEMTYPE::NORMAL:
    case _tagITEMTYPE::AWAKEN_MATERIAL:
    case _tagITEMTYPE::HERO_PIECE: return AddStack(entry, isNewItem);
    // Items of other types are dropped without a trace in Datas.
    default: return;
  }
}

void InventoryDatas::AddStack(const Ptr<InventoryData>& entry, bool isNewItem) {
  const stDataItem_Item& item = entry->itemBaseData->excelData;
  // Kept aside first, because for a new ISN held is the entry itself and the lines below write to
  // it.
  const std::int32_t amount = entry->Amount, duration = entry->ExpireTime;
  Ptr<InventoryData> held = GetData(entry->ISN);
  const bool isHeld = held != nullptr;
  if (!isHeld) Datas.Set(entry->ISN, held = entry);
  // A gain brings ExpireTime as a duration in seconds, and the stored entry holds the time at
  // which it ends. A timed item counts once, so its amount is fixed at 1.
  if (duration > 0) {
    const std::int32_t now = UtilFunction::GetNowGmTimeSecond();
    held->Amount = 1;
    // Time that is left is kept: with 100 seconds to go, 50 more end at now + 150. One that has
    // run out starts from now, and so does a new one, whose ExpireTime is still the duration.
    held->ExpireTime = isHeld ? std::max(now, held->ExpireTime) : now;
    Add(held->ExpireTime, duration);
  } else if (isHeld) {
    // Only for an entry that was there before; a new one already carries its amount.
    Add(held->Amount, amount);
  }

  if (item.type == std::int32_t(_tagITEMTYPE::AWAKEN_MATERIAL))
    CountQuest(_tagQUESTCATEGORY::MATERIAL_GET, amount, item.index);
  if (!m_bUpdateMyPoint) return;
  constexpr std::int32_t firstJewel = 909010, lastJewel = 909016;
  if (CurrencyOf(entry->ItemID)) {
    // The display gets the total and the quests get the gain: 100 silver and 30 more show 130 but
    // count 30.
    ShowCurrency(entry->ItemID, held->Amount);
    if (entry->ItemID == std::int32_t(_tagITEMID::SILVER)) CountQuest(_tagQUESTCATEGORY::SILVER_GET_TOTAL, amount);
    if (entry->ItemID == std::int32_t(_tagITEMID::HONORPOINT))
      CountQuest(_tagQUESTCATEGORY::HORNORPOINT_GET_TOTAL, amount);
  } else if (entry->ItemID >= firstJewel && entry->ItemID <= lastJewel) {
    // The item's ID goes along as the value, so that the quest can tell the jewels apart.
    CountQuest(_tagQUESTCATEGORY::KNIGHT_OF_THE_ROUND_TABLE_GET_JEWEL, amount, entry->ItemID);
  } else if (isNewItem) {
    held->isNewItem = true;
    // The badge is raised only for items whose Inven is 0; the mark as new is set in either case.
    if (item.Inven == 0) {
      UserData::sIndicatorData->addInvenCount = 1;
      UtilEventManager::checkIndicator(IndicatorTypes::InvenCount, {});
    }
  }
  // The costume's ID stands in system_efx_param[1]. This is reached only with m_bUpdateMyPoint.
  if (item.system_efx == "Cash_costume") UnlockCostume(item.system_efx_param[1]);
}

void InventoryDatas::AddDatas(const InventoryDatas& other) {
  // AddData may keep the entry and change its amount and time, so it gets a clone and the source
  // stays as it was.
  for (const auto& [isn, entry] : other.Datas) AddData(UtilFunction::FieldDeepClone(entry), true);
}
void InventoryDatas::AddDatas(const ListInventoryDatas& other) {
  for (const Ptr<InventoryData>& entry : other.Datas) AddData(UtilFunction::FieldDeepClone(entry), true);
}

void InventoryDatas::UseData(const InventoryData& entry) {
  const std::int32_t amount = entry.Amount;
  // Without this a negative amount would add, and the clamp below needs an upper bound that isn't
  // under 0.
  if (amount < 1) return;
  // Points and tickets are taken from sTicketData and have no entry to look up, so they come
  // before the search by ISN.
  if (entry.ItemID == std::int32_t(_tagITEMID::AP)) {
    AddActionPoints(-amount);
    CountQuest(_tagQUESTCATEGORY::SPEND_AP_TOTAL, amount);
    CountQuest(_tagQUESTCATEGORY::SPEND_AP_TOTAL_HNY, amount);
    return;
  }
  if (entry.ItemID == std::int32_t(_tagITEMID::ARENA_TICKET)) return AddArenaTickets(-amount);

  // Found by ISN alone; an entry with only an ItemID takes nothing away.
  const Ptr<InventoryData> held = entry.ISN > 0 ? GetData(entry.ISN) : nullptr;
  if (!held) return;
  // No more is used than is there: 8 asked of 5 use 5 and remove the entry, 3 asked of 5 leave 2.
  const std::int32_t used = std::clamp(held->Amount, 0, amount), left = std::max(0, held->Amount - used);
  if (left > 0)
    held->Amount = left;
  else
    DeleteData(held->ISN);
  if (!m_bUpdateMyPoint) return;
  // Shows left and not held->Amount, which keeps its old value when the entry is removed.
  ShowCurrency(held->ItemID, left);
  // Quests count what was really used, which may be less than was asked.
  if (held->ItemID == std::int32_t(_tagITEMID::SILVER)) CountQuest(_tagQUESTCATEGORY::SILVER_USE_TOTAL, used);
  if (held->ItemID == std::int32_t(_tagITEMID::GEM)) Upward().CountCrystalsUsed(used);
}

void InventoryDatas::UseDatas(const InventoryDatas& other) {
  // UseData may remove entries from Datas, which would upset a loop over the same map; hence the
  // copy.
  const auto entries = other.Datas;  // which may be these
  for (const auto& [isn, entry] : entries) UseData(*entry);
}

void InventoryDatas::fields(Wire& w) {
  w(Datas);
  if (!w.IsReading() || !m_bUpdateMyPoint) return;
  // A freshly read map replaces the amounts, so the currencies on show are set again from it;
  // writing changes nothing on show.
  for (const auto& [isn, entry] : Datas) ShowCurrency(entry->ItemID, entry->Amount);
}

void RepeatWarListInventoryDatas::AddData(const Ptr<InventoryData>& entry) {
  // The row decides below whether the entry may be merged, so it is looked up if it isn't there
  // yet.
  if (!entry->itemBaseData) entry->FindBaseData();
  // With Cumulative of 1 or more, 3 pieces and then 2 of the same item make one entry of 5.
  // Otherwise, or without a row, each gain keeps its own place in the list.
  if (entry->itemBaseData && entry->itemBaseData->excelData.Cumulative >= 1)
    for (const Ptr<InventoryData>& held : Datas) {
      if (held->ItemID != entry->ItemID) continue;
      Add(held->Amount, entry->Amount);
      // The first match takes the whole amount, and the entry itself isn't stored.
      return;
    }
  Datas.push_back(entry);
}
