#include "standin/Account.h"

#include <algorithm>
#include <stdexcept>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Mail.h"
#include "net/records/ServerEvents.h"
#include "net/records/StageProgress.h"
#include "standin/Habits.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/Luck.h"
#include "standin/world/QuestLedger.h"

namespace {
constexpr std::int32_t notPossible = 29001;
constexpr std::int32_t firstGood = 900000;  // the currencies below it are given before the tables can be read

/// Seconds that a thing lasts; 0: for good.
std::int32_t LifeOf(const Account& account, std::int32_t itemID) {
  constexpr std::int32_t timed = 2, premiumPass = 906300, day = 86400;
  if (itemID < firstGood) return 0;
  const auto item = DataItem_Item::Instance()->GetResource(itemID);
  // Items without a row or of another limit type last for good, which sends Give down the path
  // that adds up amounts.
  if (!item || item->excelData.limitType != timed) return 0;
  if (item->excelData.system_efx == "Cash_split_offer") return item->excelData.count * day;
  const auto season =
      itemID == premiumPass ? EventCalendar::Running(account, _tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS) : nullptr;
  // The pass lasts through the last second of its season: with the end at 1000 and the time at 400
  // it gets 601 seconds and runs out at 1001. With no season running it gets one day.
  if (season) return season->nEndDate + 1 - Account::Now();
  return (item->excelData.system_efx == "Cash_monthly_crystal" ? 30 : 1) * day;
}

/// What the player earns for the guild counts for both, as the client adds it up.
void CountForGuild(Account& account, std::int32_t itemID, std::int32_t amount) {
  GuildData& guild = *account.sGuildData;
  const Ptr<FriendData> member = guild.GetGuildMemberData(Account::character);
  // A player who is missing from the member list still counts for the guild; his own share goes
  // into this local record and is lost with it.
  FriendData nobody, &me = member ? *member : nobody;
  if (_tagITEMID(itemID) == _tagITEMID::GUILDEXP)
    for (std::int32_t* sum : {&guild.GuildScore, &me.ContributionScore, &me.ContributionTotalScore}) *sum += amount;
  if (_tagITEMID(itemID) == _tagITEMID::GUILD_DUNGEON_SCORE)
    for (std::int32_t* sum : {&guild.RaidTotalScore, &me.RaidSeasonScore, &me.RaidTotalScore}) *sum += amount;
}

/// A costume adds to its hero's stats from when the thing that brings it is held.
void UnlockCostumeOf(std::int32_t itemID, HeroCostumeListDatas& costumes) {
  if (itemID < firstGood) return;
  // The whole table is searched, because more than one costume may name the same item.
  for (const auto& [id, row] : DataHero_Costume::Instance()->GetResEnumerator()) {
    if (row->excelData.baseitem != itemID) continue;
    const auto owned = Make<HeroCostumeData>();
    owned->HeroCostume = id;
    owned->HeroID = row->excelData.basehero;
    costumes.SetData(owned);
  }
}
}  // namespace

Account::Account(bool isNew) : isRegistered(!isNew) {
  World::Luck().Seed(RandomSource::General().Next());
  CharacterData& me = *sCharacterData;
  me.USN = number;
  me.CSN = character;
  me.Name = "Guest";
  me.Password = "guest1001";
  me.RegDate = Now();
  me.HeroInventorySlotLimitCount = 50;
  me.HeroStorageSlotLimitCount = 10;
  // A new account has its name and slots by now, but none of the amounts below.
  if (isNew) return;
  me.BuyCrystal = 200;
  for (const auto& [item, amount] : {std::pair{_tagITEMID::SILVER, 100000},
                                     {_tagITEMID::GEM, 1000},
                                     {_tagITEMID::FRIENDPOINT, 500},
                                     {_tagITEMID::HONORPOINT, 500},
                                     {_tagITEMID::GUILDPOINT, 500},
                                     {_tagITEMID::SPIRIT_STONE, 100},
                                     {_tagITEMID::COSTUME_COIN, 100},
                                     {_tagITEMID::AP, 100},
                                     {_tagITEMID::ARENA_TICKET, 10}})
    Give(item, amount);
}

void Account::Resign() {
  // Built aside, because the move replaces every member: only the file and the news address are
  // carried over. The session key falls back to 0 as well, so gains count for no quest until a new
  // one is set. The calls after the move fill the object that stays.
  Account fresh(true);
  fresh.file = file;
  fresh.newsUrl = newsUrl;
  *this = std::move(fresh);
  hasBegun_ = true;  // the file is the old player's
  PutUpBanners();
  MeetGuilds();
  GiveNewcomerSet();
}

std::int32_t Account::Now() {
  constexpr std::int32_t ahead = 600;
  return static_cast<std::int32_t>(Clock::UtcSeconds()) + (Habits::clock ? ahead : 0);
}

std::int32_t Account::NewHeroSerial() { return NewSerial() + (Habits::highSerials ? 12'345'000 : 0); }
// Things and heroes draw from one counter. When it comes to 150 and only this habit is on, a thing
// gets 130, which a hero may already have. A serial therefore identifies something only together
// with its kind.
std::int32_t Account::NewItemSerial() { return NewHeroSerial() - (Habits::serials ? sharedSerials : 0); }

std::int32_t* Account::Counter(std::int32_t itemID) const {
  switch (static_cast<_tagITEMID>(itemID)) {
    case _tagITEMID::AP: return &sTicketData->AP;
    case _tagITEMID::ARENA_TICKET: return &sTicketData->nArenaTicket;
    case _tagITEMID::PLAYEREXP: return &sCharacterData->PlayerExp;
    case _tagITEMID::GUILDEXP: return &sGuildData->GuildExp;
    // This is just the guild's sum for the season; CountForGuild adds to the guild's total and the
    // member's scores.
    case _tagITEMID::GUILD_DUNGEON_SCORE: return &sGuildData->RaidSeasonScore;
    default: return nullptr;
  }
}

Ptr<InventoryData> Account::Entry(std::int32_t itemID) const { return dInventoryDatas->GetDataByItemID(itemID); }

std::int32_t Account::Amount(std::int32_t itemID) const {
  if (const std::int32_t* counter = Counter(itemID)) return *counter;
  const Ptr<InventoryData> entry = Entry(itemID);
  return entry ? entry->Amount : 0;
}

Ptr<InventoryData> Account::Give(std::int32_t itemID, std::int32_t amount) {
  const auto told = Make<InventoryData>();
  told->ItemID = itemID;
  told->Amount = amount;
  if (std::int32_t* counter = Counter(itemID)) {
    // Read before the counter moves, as new experience may raise it.
    const std::int32_t level = sCharacterData->GetPlayerLevel();
    *counter += amount;
    CountForGuild(*this, itemID, amount);
    const auto reached = DataMain_PlayerLv::Instance()->GetResourceByPlayerExp(sCharacterData->PlayerExp);
    // Only the level reached pays, and once: going from 3 to 5 in one gift brings the action
    // points of level 5 and none for 4.
    if (reached && reached->excelData.Level > level) sTicketData->AP += reached->excelData.MaxAP;  // the client knows
    return told;
  }
  if (HasLoggedIn()) QuestLedger::CountGain(*this, itemID, amount);
  UnlockCostumeOf(itemID, *dMyHeroCostumeListDatas);
  // The amount multiplies the time: two monthly items last 60 days, not two entries of 30.
  if (const std::int32_t seconds = LifeOf(*this, itemID) * amount; seconds > 0) {
    Ptr<InventoryData> held = Entry(itemID);
    // With this habit an entry that has run out counts as absent, so the renewal gets a new serial
    // number.
    if (Habits::renewals && held && held->ExpireTime <= Now()) held = {};
    told->ISN = held ? held->ISN : NewItemSerial();
    if (!held) dInventoryDatas->Datas.Set(told->ISN, held = told->Clone());
    held->Amount = 1;
    // Time left is kept: with 10 days to go, 30 more make 40. After the end, the new time counts
    // from now.
    held->ExpireTime = std::max(held->ExpireTime, Now()) + seconds;
    // Here the two records differ: the held one has the moment of the end, the told one the
    // seconds added.
    told->ExpireTime = seconds;  // the client adds it up too
  } else if (const Ptr<InventoryData> held = Entry(itemID)) {
    held->Amount += amount;
    told->ISN = held->ISN;
  } else {
    told->ISN = NewItemSerial();
    dInventoryDatas->Datas.Set(told->ISN, told->Clone());
  }
  return told;
}

Ptr<InventoryData> Account::Take(std::int32_t itemID, std::int32_t amount) {
  // A negative amount would add instead of take. Both checks come before any change, so a refusal
  // leaves the balance as it was.
  if (amount < 0 || Amount(itemID) < amount) throw Refusal(notPossible);
  const auto told = Make<InventoryData>();
  told->ItemID = itemID;
  told->Amount = amount;
  if (std::int32_t* counter = Counter(itemID)) {
    *counter -= amount;
  } else if (const Ptr<InventoryData> held = Entry(itemID)) {
    told->ISN = held->ISN;
    held->Amount -= amount;
    // An entry used up is removed, so Entry finds none and the next Give makes one with a new
    // serial. The old serial has been copied for the client by then.
    if (held->Amount == 0) dInventoryDatas->Datas.Remove(held->ISN);
  }
  EventCalendar::CountSpending(*this, itemID, amount);
  return told;
}

void Account::Reward(std::int32_t itemID, std::int32_t amount, OutPacket& answer) {
  const auto item = DataItem_Item::Instance()->GetResource(itemID);
  if (!item) throw std::runtime_error(Format("there is no item {0}", itemID));
  if (item->excelData.type == static_cast<std::int32_t>(_tagITEMTYPE::RUNE)) {
    // The answer has room for one. The others come by mail.
    if (amount > 1) EventCalendar::MailGift(*this, itemID, amount - 1, "The rest of your reward.");
    return GiveRune(itemID)->EncodeData(answer);
  }
  if (item->excelData.system_efx != "Cash_hero") return Give(itemID, amount)->EncodeData(answer);
  // A hero item fills only the heroes, so the list of things stays empty and isn't written.
  HeroDatas heroes;
  ListInventoryDatas things;
  Give(itemID, amount, things, heroes);
  heroes.EncodeData(answer);
}

void Account::Give(std::int32_t itemID, std::int32_t amount, ListInventoryDatas& things, HeroDatas& heroes) {
  const auto item = DataItem_Item::Instance()->GetResource(itemID);
  if (!item) throw std::runtime_error(Format("there is no item {0}", itemID));
  if (item->excelData.type == static_cast<std::int32_t>(_tagITEMTYPE::RUNE)) {
    // Runes don't stack: an amount of 3 makes three entries, each from its own GiveRune.
    for (; amount > 0; --amount) things.Datas.push_back(GiveRune(itemID));
  } else if (item->excelData.system_efx == "Cash_hero") {
    const std::int32_t heroID = item->excelData.system_efx_param[1];
    const auto row = DataHero_HeroBase::Instance()->GetResource(heroID);
    // Without a row for the hero the loop doesn't run and nothing is given. Otherwise each one is
    // added by itself, with the star grade of the row.
    for (; row && amount > 0; --amount) {
      const Ptr<HeroData> hero = AddHero(heroID, row->excelData.stargrade);
      heroes.Datas.Set(hero->HSN, hero);
    }
  } else {
    things.Datas.push_back(Give(itemID, amount));
  }
}

void Account::DropOldMail() {
  // An ExpireTime of 0 means that the mail stays; otherwise it goes in the very second that it
  // names.
  std::erase_if(lMailDatas->Datas, [](const auto& mail) { return mail->ExpireTime > 0 && mail->ExpireTime <= Now(); });
}

IndicatorData& Account::CountNews() {
  // Comes first, so that mail which has run out isn't counted as unread.
  DropOldMail();
  sIndicatorData->MailCount = lMailDatas->GetUnReadMailCount();
  // Invitations show only to a player without a guild who has cleared the stage named in the
  // configuration.
  const bool isInvited = sCharacterData->GuildSN == 0 &&
                         dStageClearGrades->IsCleared(DataMain_Config::GetConfigInt("c_button_lobby_guild_open"));
  sIndicatorData->nGuildInvateCount = isInvited ? mInviteStatusGuildData->Datas.Count() : 0;
  std::int32_t& attended = sIndicatorData->nGuildAttendanceTime;
  // The attendance is forgotten once the daily reset reckoned from it has come.
  if (UtilFunction::GetDailyInitTime(attended) <= Now()) attended = 0;
  return *sIndicatorData;
}

Ptr<HeroData> Account::Hero(std::int32_t hsn) const {
  // Only dHeroDatas is searched; a hero that is just in dHeroStorageDatas is refused too.
  const Ptr<HeroData>* hero = dHeroDatas->Datas.Find(hsn);
  if (!hero) throw Refusal(notPossible);
  return *hero;
}
