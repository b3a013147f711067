#include "net/records/Account.h"

namespace {
/// The lowest number has none: it stays.
std::int32_t Minus(std::int32_t number) { return static_cast<std::int32_t>(0u - static_cast<std::uint32_t>(number)); }
}  // namespace

void MiniGameData::fields(Wire& w) { w(nMiniGameRewardID); }

void ItemDrawData::fields(Wire& w) { w(nType)(nValue); }

void CharacterData::fields(Wire& w) {
  w(USN)(CSN)(FacebookID)(GameCenterID)(GooglePlayID)(AppleID)(Name)(Password)(PlayerExp)(DefenderHero);
  w(DailyInitGMTime)(WeeklyInitGMTime)(HeroInventorySlotLimitCount)(HeroStorageSlotLimitCount)(mStageDeckData);
  w(AreaClear)(StageClear)(GuildSN)(GuildCoolTime)(Like)(EnterArena)(RegDate)(ItemDrawTime)(lItemDrawDatas);
  w(dHappyTimeDatas)(sMinGameData)(HeroTrainnigCoolTime)(EventHeroSN)(ConsecutiveLoginEventID);
  w(WelcomBackEventExpireTime)(dAwakenHeroList)(BuyCrystal)(MainQuestAct)(MainQuestStep)(RequestRefreshCoolTime);
  w(EnterBossRaid)(ChallengeMissionChangeCount);
}

void OptionData::fields(Wire& w) {
  w(Country)(Language);
  std::int32_t isAhead = TimeZoneOffset > 0, seconds = isAhead ? TimeZoneOffset : Minus(TimeZoneOffset);
  w(isAhead)(seconds);
  TimeZoneOffset = isAhead ? seconds : Minus(seconds);
  w(ChangeName)(ReceiveFriend)(PushAll)(PushNight)(PushFriend)(PushRift)(PushRiftExp)(PushRiftSilver);
  w(PushSpecialDungeon)(PushGuildWar)(PushHappyGift)(PushTrainingCenter);
}

void TicketData::fields(Wire& w) { w(AP)(APGenTime)(nArenaTicket)(nArenaTicketGenTime); }

void IndicatorData::fields(Wire& w) {
  w(MailCount)(FriendCount)(LongRemainTimeRiftDungeonData)(nGuildInvateCount)(nGuildRequestJoinCount);
  w(nGuildAttendanceTime);
}
