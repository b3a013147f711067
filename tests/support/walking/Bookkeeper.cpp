#include "support/walking/Bookkeeper.h"

#include <algorithm>
#include <cstring>

#include "core/time/ServerTime.h"
#include "data/item/DataItem_shop.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestCategory.h"
#include "data/quest/QuestType.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Format.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BossRaid.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroStats.h"
#include "net/records/Missions.h"
#include "net/records/PlayTime.h"
#include "net/records/Quests.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "standin/Account.h"
#include "standin/Habits.h"
#include "standin/world/Days.h"
#include "standin/world/EventCalendar.h"

using NetworkModule::UserData;

namespace {
// A difference never stops the comparison: it is noted and the next number follows, so one call
// reports them together. Records end up in the overload for two plain numbers.
class Books {
 public:
  // Hold("arena tickets", 3, 2) adds "arena tickets: 3, the server has 2"; equal numbers add
  // nothing.
  void Hold(const std::string& what, std::int32_t client, std::int32_t server) {
    if (client != server) differences.push_back(Format("{0}: {1}, the server has {2}", what, client, server));
  }

  /// `untold`: fields that the client is told when it asks, or has for itself.
  template <class R, class... Fields>
  void Hold(const std::string& what, const R& client, const R& server, Fields... untold) {
    // Copies, because the next step empties the untold fields: done on the records themselves, it
    // would change the running client and the account. Emptied on both sides, such a field can't
    // differ, yet it still takes its place in the encoded form.
    const Ptr<R> mine = Wire::DeepCopy(client), theirs = Wire::DeepCopy(server);
    (((*mine).*untold = (*theirs).*untold = {}), ...);
    // The encoded form has no field names, so a difference can only be told by its place: "number
    // 0" is the first four bytes of the record.
    const std::vector<std::int32_t> told = NumbersOf(*mine), held = NumbersOf(*theirs);
    // When a list inside the record has grown on one side, the numbers behind it no longer stand
    // beside their counterparts. The two lengths then say more than a row of false differences.
    if (told.size() != held.size()) return Hold(what + ", its length", int(told.size()), int(held.size()));
    for (std::size_t i = 0; i < told.size(); ++i) Hold(Format("{0}, number {1}", what, i), told[i], held[i]);
  }

  /// Each record by its key.
  template <class Map, class... Fields>
  void HoldAll(const std::string& what, const Map& client, const Map& server, Fields... untold) {
    // This pass finds the keys that only the client has. The next one goes by the server's keys,
    // so a record that both have is compared once.
    for (const auto& [key, record] : client.Datas)
      if (!server.Datas.Has(key)) differences.push_back(Format("{0} {1}: the server has none", what, key));
    // A record that only the server has gets a single line here, not one for each of its numbers.
    for (const auto& [key, record] : server.Datas)
      if (const auto* const known = client.Datas.Find(key))
        Hold(Format("{0} {1}", what, key), **known, *record, untold...);
      else
        differences.push_back(Format("{0} {1}: only the server has it", what, key));
  }

  std::vector<std::string> differences;

 private:
  // Relies on EncodeData writing the same bytes for the same content; both sides go through the
  // same packet type, so that can't make a difference.
  template <class R>
  static std::vector<std::int32_t> NumbersOf(const R& record) {
    OutPacket packet(PacketProtocol::CI_Init);
    packet.Reset();
    record.EncodeData(packet);
    // Rounded up to whole numbers: 10 bytes give (10 + 3) / 4 = 3. The bytes left over in the last
    // number stay 0, so a short tail is compared too.
    std::vector<std::int32_t> numbers((packet.Written().size() + 3) / 4);
    // The data pointer of an empty vector may be null, which memcpy must not be given even for 0
    // bytes.
    if (!numbers.empty()) std::memcpy(numbers.data(), packet.Written().data(), packet.Written().size());
    return numbers;
  }
};

// Both macros expect `books` and `account` in the scope where they are used, and read the same
// member name on both sides, so the name in the message can't drift from the record. __VA_OPT__
// adds the comma only when untold fields follow.
#define HOLD(record, ...) books.Hold(#record, *UserData::record, *account.record __VA_OPT__(, ) __VA_ARGS__)
#define HOLD_ALL(records, ...) books.HoldAll(#records, *UserData::records, *account.records __VA_OPT__(, ) __VA_ARGS__)

void HoldPlayer(Books& books, const Account& account) {
  using Me = CharacterData;  // for whom a mini-game is over when its result was refused
  // EventHeroSN is left out here because HoldEvents compares it, and only while its event runs.
  HOLD(sCharacterData, &Me::sMinGameData, &Me::DailyInitGMTime, &Me::WeeklyInitGMTime, &Me::mStageDeckData,
       &Me::BuyCrystal, &Me::WelcomBackEventExpireTime, &Me::EventHeroSN);
  HOLD(sOptionData);
  // Both copies go through the same RegainTickets before they are compared. Without it, tickets
  // that one side has reckoned up later than the other would pass for a difference.
  TicketData client = *UserData::sTicketData, server = *account.sTicketData;
  for (TicketData* tickets : {&client, &server}) Days::RegainTickets(*tickets, *account.sCharacterData);
  books.Hold("action points", client.AP, server.AP);
  books.Hold("arena tickets", client.nArenaTicket, server.nArenaTicket);
  // Compared only when both sides know the player as a member; if one of them doesn't, there is
  // nothing to set the scores against.
  if (const auto mine = UserData::sGuildData->GetGuildMemberData(Account::character),
      theirs = account.sGuildData->GetGuildMemberData(Account::character);
      mine && theirs) {
    books.Hold("contribution", mine->ContributionScore, theirs->ContributionScore);
    books.Hold("dungeon score", mine->RaidSeasonScore, theirs->RaidSeasonScore);
  }
  HOLD_ALL(dFriendDatas, &FriendData::FriendPointTime);
  HOLD_ALL(dChatUserBlockDatas);
}

/// Periods that are over count for nothing.
std::int32_t BoughtOf(const ShopBuyDatas& all, std::int32_t product) {
  // The record is cloned into a container of its own and read back through GetData, which may find
  // that its period is over. A product without a record, or for which GetData gives null, counts
  // as bought 0 times.
  ShopBuyDatas one;
  if (const Ptr<ShopBuyData>* bought = all.Datas.Find(product)) one.SetData((*bought)->Clone());
  const Ptr<ShopBuyData> now = one.GetData(product);
  return now ? now->nBuyAmount : 0;
}

void HoldBelongings(Books& books, const Account& account) {
  constexpr std::int32_t forMoney = 1;
  HOLD_ALL(dInventoryDatas, &InventoryData::ExpireTime);  // reckoned from when the answer comes
  const UserData::UserInfo& shown = *UserData::myUserInfo;
  books.Hold("silver shown", shown.MyPoint_Silver(), account.Amount(_tagITEMID::SILVER));
  books.Hold("crystals shown", shown.MyPoint_Cash(), account.Amount(_tagITEMID::GEM));
  books.Hold("spirit stones shown", shown.MyPoint_SpiritStone(), account.Amount(_tagITEMID::SPIRIT_STONE));
  books.Hold("costume coins shown", shown.MyPoint_CostumeCoin(), account.Amount(_tagITEMID::COSTUME_COIN));
  books.Hold("friend points shown", shown.MyPoint_Friend(), account.Amount(_tagITEMID::FRIENDPOINT));
  books.Hold("honour shown", shown.MyPoint_Honor(), account.Amount(_tagITEMID::HONORPOINT));
  books.Hold("guild points shown", shown.MyPoint_Guild(), account.Amount(_tagITEMID::GUILDPOINT));
  // Both numbers are the client's here, so "the server has" means its ticket record. That record
  // was held against the account in HoldPlayer, after both sides had regained their tickets; the
  // account's raw value could lag behind.
  books.Hold("action points shown", shown.MyPoint_AP(), UserData::sTicketData->AP);
  HOLD_ALL(dHeroDatas, &HeroData::isNewGet);
  if (!UserData::dHeroStorageDatas->Datas.Empty()) HOLD_ALL(dHeroStorageDatas);  // else not asked for yet
  if (!UserData::dHeroTrainningDatas->Datas.Empty()) HOLD_ALL(dHeroTrainningDatas);
  HOLD_ALL(dHeroBookDatas);
  HOLD_ALL(dHeroCollectionQuestDatas);
  HOLD_ALL(dHeroDrawDatas);
  HOLD(sMyHeroAccountStat);
  HOLD_ALL(dMyHeroCostumeListDatas);
  HOLD(lSilverStoreDatas);
  // Goes by the rows of the shop table, not by the purchases, so a product that neither side has a
  // record of is simply 0 against 0.
  for (const auto& [product, row] : DataItem_shop::Instance()->GetResEnumerator()) {
    // For products of type forMoney the client may count more than the server, but not less: 2
    // known against 1 held passes, 1 against 2 is reported. Other products must agree exactly.
    const std::int32_t known = BoughtOf(*UserData::dShopBuyDatas, product),
                       held = BoughtOf(*account.dShopBuyDatas, product);
    // A receipt that is sent again and then refused counts until the next login: it may have been credited before.
    if (row->excelData.money_type != forMoney || known < held)
      books.Hold(Format("bought of {0}", product), known, held);
    // The guild's purchases have no such exception and are compared for each product.
    books.Hold(Format("bought by the guild of {0}", product), BoughtOf(*UserData::sGuildData->dShopBuyDatas, product),
               BoughtOf(*account.dGuildShopBuyDatas, product));
  }
}

/// Their order is told where they are shown, and which ones a guild has: they come and go with it.
RiftDungeonDatas Sorted(RiftDungeonDatas rifts) {
  std::erase_if(rifts.Datas, [](const Ptr<RiftDungeonData>& rift) { return rift->GuildSN != 0; });
  // Hold compares number by number, so the same rifts in another order would look like
  // differences. RID gives both lists one order.
  std::ranges::sort(rifts.Datas, {}, [](const Ptr<RiftDungeonData>& rift) { return rift->RID; });
  return rifts;
}

/// The client gives all stars for a dungeon's stages.
bool AreStarsTold(std::int32_t stage) {
  // Goes from the stage to its area and from there to the area's mode. A stage or area that isn't
  // in the tables gives false, so its stars count as untold.
  const auto row = DataStage_StageBase::Instance()->GetResource(stage);
  const auto area = row ? DataStage_AreaBase::Instance()->GetResource(row->excelData.area) : nullptr;
  return area && area->eAreaModeType == AreaModeType::Explore;
}

void HoldProgress(Books& books, const Account& account) {
  // Goes by the account's grades. A stage that the client has no record of is compared as 0 stars,
  // so a clear that it was never told of shows up: 0 against 3. One that it does know is compared
  // only if AreStarsTold says so.
  for (const auto& [stage, grade] : account.dStageClearGrades->Datas)
    if (const Ptr<StageClearGrade> known = UserData::dStageClearGrades->GetData(stage); !known || AreStarsTold(stage))
      books.Hold(Format("stars of {0}", stage), known ? known->nTotalStar : 0, grade->nTotalStar);
  HOLD_ALL(dStageClearAreaProgressDatas);
  // Goes by the account's areas, and the client must have a ticket for each of them, since the
  // count is read straight from what GetData gives.
  for (const auto& [area, ticket] : account.dSpecialDungeonTicketDatas->Datas)
    books.Hold(Format("entries of {0}", area), UserData::dSpecialDungeonTicketDatas->GetData(area)->nEnterCount,
               ticket->nEnterCount);
  HOLD_ALL(dBestPlayTimeDatas);
  HOLD(sTowerStageData, &TowerStageData::nTowerHardFloorClearTurn);  // for the ranking, which is asked for
  books.Hold("lRiftDungeonDatas", Sorted(*UserData::lRiftDungeonDatas), Sorted(*account.lRiftDungeonDatas));
  HOLD_ALL(dRiftDungeonAlarmDatas);
  HOLD_ALL(dBossRaidDeckUseDatas);
  HOLD(sArenaData);
  HOLD_ALL(mGuardTowerDatas);
}

// --- Quests and events

bool IsOn(const Account& account, _tagGMEVENT_TYPE event) { return EventCalendar::Running(account, event) != nullptr; }

/// What was never counted is 0. Stars of an area, challenges that are done, and the hero of an event are left out: each
/// side has these counters for itself.
void HoldCounters(Books& books, const std::string& what, const QuestValueDatas& client, const QuestValueDatas& server) {
  // A missing record and a record with count 0 are the same here, as neither side has to keep a
  // counter that never moved.
  const auto count = [](const QuestValueDatas& values, const std::string& key) {
    const Ptr<QuestValueData> value = values.GetData(key);
    return value ? value->Count : 0;
  };
  // Goes by the quest table, so counters whose key is in no row are not compared. When two rows
  // share a key, a difference is reported for both.
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    const auto category = _tagQUESTCATEGORY(row->excelData.category);
    if (category != _tagQUESTCATEGORY::AREA_CLEAR_STAR && category != _tagQUESTCATEGORY::SELECTHERO_GRADEUP &&
        category != _tagQUESTCATEGORY::SELECTHERO_LEVELUP &&
        _tagQUESTTYPE(row->excelData.type) != _tagQUESTTYPE::CHALLENGE_MISSION)
      books.Hold(what + row->valueKey, count(client, row->valueKey), count(server, row->valueKey));
  }
}

// A quest that belongs to an event is compared only while that event runs; an event_check of NONE
// or below means that it belongs to none. Whether it is done is compared as 0 or 1.
void HoldQuests(Books& books, const Account& account) {
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator())
    if (const auto event = _tagGMEVENT_TYPE(row->excelData.event_check);
        event <= _tagGMEVENT_TYPE::NONE || IsOn(account, event))
      books.Hold(Format("quest {0} is done", index), int(UserData::dOnceQuestDatas->Datas.Has(index)),
                 int(account.dOnceQuestDatas->Datas.Has(index)));
  HOLD_ALL(dDailyQuestDatas);
  HOLD_ALL(dWeeklyQuestDatas);
  HoldCounters(books, "once ", *UserData::dOnceQuestValueDatas, *account.dOnceQuestValueDatas);
  HoldCounters(books, "daily ", *UserData::dDailyQuestValueDatas, *account.dDailyQuestValueDatas);
  HoldCounters(books, "weekly ", *UserData::dWeeklyQuestValueDatas, *account.dWeeklyQuestValueDatas);
  HOLD_ALL(dChallengeMissionDatas);
  HOLD_ALL(dRequestMissionDatas);
  HOLD(lPromotionMissionData);
}

// The record of an event is compared only while the event runs, so what is left of one that has
// ended doesn't matter. The list itself is held against what EventCalendar lists for the account
// now.
void HoldEvents(Books& books, const Account& account) {
  using enum _tagGMEVENT_TYPE;
  books.Hold("lGMEventDatas", *UserData::lGMEventDatas, *EventCalendar::Listed(account));
  if (IsOn(account, EVENTPAGE_NEWYEAR))
    books.Hold("hero of the event", UserData::sCharacterData->EventHeroSN, account.sCharacterData->EventHeroSN);
  if (IsOn(account, EVENTPAGE_DRAVEL_PASS)) HOLD(sEventDravelPassData);
  if (IsOn(account, EVENTPAGE_CAPSULEMACHINE)) HOLD(sCapsuleMachineData);
  if (IsOn(account, EVENTPAGE_BINGO)) HOLD(sEventBingoData);
  if (IsOn(account, EVENTPAGE_MARBLE)) HOLD(sEventMarbleData);
  if (IsOn(account, EVENTPAGE_SNOW)) HOLD(sEventSnowData, &EventSnowData::nReward);  // the server's own
  if (IsOn(account, EVENTPAGE_EVENTGACHA) || IsOn(account, EVENTPAGE_EVENTGACHA_STORY))
    HOLD(sEventGachaData, &EventGachaData::nFlow);
}
#undef HOLD
#undef HOLD_ALL
}  // namespace

std::vector<std::string> Bookkeeper::Differences(const Account& account) {
  if (account.hasOldReceipt) return {};  // what it had brought may be untold
  // Who asks before a late event is listed learns with the next question that its last run is over. One that was
  // announced is missing for these minutes.
  const auto hasAll = [&](const GMEventDatas& list) {
    // An event counts as known only with the same type and the same start, so an earlier run of it
    // doesn't stand in for the current one. An account without events passes.
    return std::ranges::all_of(account.lGMEventDatas->Datas, [&](const Ptr<GMEventData>& event) {
      return std::ranges::any_of(list.Datas, [&](const Ptr<GMEventData>& known) {
        return known->nType == event->nType && known->nStartDate == event->nStartDate;
      });
    });
  };
  if (Habits::lateEvents && !(hasAll(*UserData::lGMEventDatas) && hasAll(*EventCalendar::Listed(account)))) return {};
  Books books;
  for (const auto hold : {HoldPlayer, HoldBelongings, HoldProgress, HoldEvents}) hold(books, account);
  // Who knows the next run of an event counts for it from midnight on, the stand-in from when it hears of him.
  const bool hasNewDay = UtilFunction::GetDailyInitTime(account.sCharacterData->DailyInitGMTime) <= Account::Now();
  // When the time reckoned from the account's last daily start has already passed, a new day has
  // begun that the account hasn't taken up yet. With event runs switched on, the quest counters
  // are then left out.
  if (!Habits::eventRuns || !hasNewDay) HoldQuests(books, account);
  // Returning a member of a local object would copy it; Books ends here, so the list is moved out.
  return std::move(books.differences);
}
