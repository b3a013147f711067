/*
 * Lays out the account records for the wire and refreshes what depends on them. Each fields()
 * serves both directions, so the order of its calls is the order of the data. After a read,
 * derived counts, device settings and the points in UserData::myUserInfo are brought up to date.
 * The draw step and the regained action points are worked out on demand, from server time and the
 * shared records in UserData.
 */
#include "net/records/Account.h"

#include <algorithm>

#include "core/settings/PlayerPrefManager.h"
#include "core/time/Regeneration.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "net/session/Notifications.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

namespace {
struct {
  std::int32_t number;
  const char* name;
} const languages[] = {{10, "English"},
                       {OptionData::Japanese, "Japanese"},
                       {23, "Korean"},
                       {40, "ChineseSimplified"},
                       {41, "ChineseTraditional"}};

/// The lowest number has none: it stays.
std::int32_t Minus(std::int32_t number) { return static_cast<std::int32_t>(0u - static_cast<std::uint32_t>(number)); }
}  // namespace

void MiniGameData::fields(Wire& w) { w(nMiniGameRewardID); }

void ItemDrawData::fields(Wire& w) { w(nType)(nValue); }

// A snapshot: call it again after a step's nValue changes.
void ItemDrawDatas::GetRemainCount() {
  nRemainCount = static_cast<std::int32_t>(
      std::ranges::count_if(Datas, [](const Ptr<ItemDrawData>& step) { return step->nValue == 0; }));
}

// Expects the steps to be drawn from the front. With values 5, 0, 0 it gives the first step while
// now is before ItemDrawTime, and the second from that very second on.
Ptr<ItemDrawData> ItemDrawDatas::GetCurrentData() const {
  if (Datas.empty()) return {};
  const auto next = std::ranges::find_if(Datas, [](const Ptr<ItemDrawData>& step) { return step->nValue == 0; });
  if (next == Datas.end()) return Datas.back();
  const bool mustWait = UtilFunction::GetNowGmTimeSecond() < UserData::sCharacterData->ItemDrawTime;
  // The first step has none before it, so it is given even during the wait, and std::prev is never
  // applied to begin().
  return next != Datas.begin() && mustWait ? *std::prev(next) : *next;
}

void ItemDrawDatas::fields(Wire& w) {
  w(Datas);
  if (w.IsReading()) GetRemainCount();
}

std::int32_t CharacterData::GetPlayerLevel() const {
  const auto level = DataMain_PlayerLv::Instance()->GetResourceByPlayerExp(PlayerExp);
  return level ? level->excelData.Level : 1;
}

void CharacterData::fields(Wire& w) {
  w(USN)(CSN)(FacebookID)(GameCenterID)(GooglePlayID)(AppleID)(Name)(Password)(PlayerExp)(DefenderHero);
  w(DailyInitGMTime)(WeeklyInitGMTime)(HeroInventorySlotLimitCount)(HeroStorageSlotLimitCount)(mStageDeckData);
  w(AreaClear)(StageClear)(GuildSN)(GuildCoolTime)(Like)(EnterArena)(RegDate)(ItemDrawTime)(lItemDrawDatas);
  w(dHappyTimeDatas)(sMinGameData)(HeroTrainnigCoolTime)(EventHeroSN)(ConsecutiveLoginEventID);
  w(WelcomBackEventExpireTime)(dAwakenHeroList)(BuyCrystal)(MainQuestAct)(MainQuestStep)(RequestRefreshCoolTime);
  w(EnterBossRaid)(ChallengeMissionChangeCount);
  if (w.IsReading()) UserData::myUserInfo->MyPoint_BossRaidTicket(UserData::sCharacterData->EnterBossRaid);
}

// A saved name that is not in the table leaves Language at 0.
OptionData::OptionData() : Language(0) {
  const std::string name = PlayerPrefManager::Instance()->Setting_Language();
  for (const auto& language : languages)
    if (name == language.name) Language = language.number;
}

// A number that is not in the table leaves the device's setting as it was.
void OptionData::FindBaseData() const {
  for (const auto& language : languages)
    if (Language == language.number) PlayerPrefManager::Instance()->Setting_Language = language.name;
}

void OptionData::fields(Wire& w) {
  w(Country)(Language);
  // The offset travels as a sign flag and a magnitude: -18000 as 0 and 18000, 32400 as 1 and
  // 32400. When sending, the member just gets its own value back.
  std::int32_t isAhead = TimeZoneOffset > 0, seconds = isAhead ? TimeZoneOffset : Minus(TimeZoneOffset);
  w(isAhead)(seconds);
  TimeZoneOffset = isAhead ? seconds : Minus(seconds);
  w(ChangeName)(ReceiveFriend)(PushAll)(PushNight)(PushFriend)(PushRift)(PushRiftExp)(PushRiftSilver);
  w(PushSpecialDungeon)(PushGuildWar)(PushHappyGift)(PushTrainingCenter);
  if (!w.IsReading()) return;
  FindBaseData();
  UtilFunction::SetPushAllow();
}

void TicketData::fields(Wire& w) {
  w(AP)(APGenTime)(nArenaTicket)(nArenaTicketGenTime);
  if (!w.IsReading()) return;
  UserData::myUserInfo->MyPoint_AP(AP);
  UserData::myUserInfo->MyPoint_ArenaTicket(nArenaTicket);
}

void UtilFunction::GenerateTicket() {
  // The row itself is needed for MaxAP, so without one nothing is regained, whereas GetPlayerLevel
  // falls back to 1.
  const auto level = DataMain_PlayerLv::Instance()->GetResourceByPlayerExp(UserData::sCharacterData->PlayerExp);
  if (!level) return;
  const auto interval = DataMain_Config::GetConfigInt("c_ap_recover");
  TicketData& ticket = *UserData::sTicketData;
  if (Regeneration{interval, level->excelData.MaxAP}.Update(GetNowGmTimeSecond(), ticket.AP, ticket.APGenTime))
    UserData::myUserInfo->MyPoint_AP(ticket.AP);
}

// The counters from addHeroCount on are not on the wire, so a read leaves them alone.
void IndicatorData::fields(Wire& w) {
  w(MailCount)(FriendCount)(LongRemainTimeRiftDungeonData)(nGuildInvateCount)(nGuildRequestJoinCount);
  w(nGuildAttendanceTime);
}
