#pragma once

#include "net/records/Decks.h"
#include "net/records/MiniGames.h"
#include "net/records/Rifts.h"
#include "net/records/Values.h"
#include "net/wire/Record.h"

/// A mini-game to be played before the next battle.
struct MiniGameData : Record<MiniGameData> {
  std::int32_t nMiniGameRewardID = 0;  // 0: none

  void fields(Wire& w);
};

/// A step of the item draw.
struct ItemDrawData : Record<ItemDrawData> {
  std::int32_t nType = 0;
  std::int32_t nValue = 0;  // 0: not drawn yet

  void fields(Wire& w);
};

struct ItemDrawDatas : RecordList<ItemDrawDatas, ItemDrawData> {
  std::int32_t nRemainCount = 0;  // steps still to be drawn

  void GetRemainCount();
  /// The step to be shown: the last one drawn until the next may be drawn, then that one. None without any step.
  Ptr<ItemDrawData> GetCurrentData() const;

  void fields(Wire& w);
};

/// The player. Holds a password: never print it whole.
struct CharacterData : Record<CharacterData> {
  std::int32_t USN = 0, CSN = 0;
  std::string FacebookID, GameCenterID, GooglePlayID, AppleID, Name, Password;
  std::int32_t PlayerExp = 0;
  std::int32_t DefenderHero = 0;  // HSN of the leader
  std::int32_t DailyInitGMTime = 0, WeeklyInitGMTime = 0, HeroInventorySlotLimitCount = 0,
               HeroStorageSlotLimitCount = 0;
  Ptr<DeckDatas> mStageDeckData = Make<DeckDatas>();  // by mode or area
  std::int32_t AreaClear = 0, StageClear = 0;         // the highest stage won, of any difficulty
  std::int32_t GuildSN = 0;                           // 0: none
  std::int32_t GuildCoolTime = 0;                     // server time before which no guild can be joined
  std::int32_t Like = 0, EnterArena = 0, RegDate = 0;
  std::int32_t ItemDrawTime = 0;  // server time of the next step
  Ptr<ItemDrawDatas> lItemDrawDatas = Make<ItemDrawDatas>();
  Ptr<HappyTimeDatas> dHappyTimeDatas = Make<HappyTimeDatas>();
  Ptr<MiniGameData> sMinGameData = Make<MiniGameData>();
  std::int32_t HeroTrainnigCoolTime = 0, EventHeroSN = 0, ConsecutiveLoginEventID = 0, WelcomBackEventExpireTime = 0;
  Ptr<ValueDatas> dAwakenHeroList = Make<ValueDatas>();  // by element
  std::int32_t BuyCrystal = 0;                           // of the crystals held, those that were bought
  std::int32_t MainQuestAct = 0, MainQuestStep = 0, RequestRefreshCoolTime = 0;
  std::int32_t EnterBossRaid = 0;  // entries used today
  std::int32_t ChallengeMissionChangeCount = 0;

  std::int32_t GetPlayerLevel() const;

  void fields(Wire& w);
};

/// What the server keeps of the settings.
struct OptionData : Record<OptionData> {
  static constexpr std::int32_t English = 10, Japanese = 22;

  OptionData();
  std::string Country;
  std::int32_t Language;            // 10 English, 22 Japanese, 23 Korean, 40 and 41 Chinese
  std::int32_t TimeZoneOffset = 0;  // seconds from UTC
  std::int32_t ChangeName = 0;      // 1: the name was changed already
  std::int32_t ReceiveFriend = 1, PushAll = 1, PushNight = 1, PushFriend = 1, PushRift = 1, PushRiftExp = 1,
               PushRiftSilver = 1, PushSpecialDungeon = 1, PushGuildWar = 1, PushHappyGift = 1, PushTrainingCenter = 1;

  std::int32_t PushTrainingLastAddTime = 0;

  /// Makes the account's language the one of this device.
  void FindBaseData() const;

  void fields(Wire& w);
};

struct TicketData : Record<TicketData> {
  std::int32_t AP = 0;
  std::int32_t APGenTime = 0;  // server time of the last one regained
  std::int32_t nArenaTicket = 0;
  std::int32_t nArenaTicketGenTime = 0;  // the same

  void fields(Wire& w);
};

namespace UtilFunction {
/// The action points that the player has regained since the last time.
void GenerateTicket();
}  // namespace UtilFunction

/// What the badges count.
struct IndicatorData : Record<IndicatorData> {
  std::int32_t MailCount = 0, FriendCount = 0;
  Ptr<RiftDungeonData> LongRemainTimeRiftDungeonData = Make<RiftDungeonData>();
  std::int32_t nGuildInvateCount = 0, nGuildRequestJoinCount = 0, nGuildAttendanceTime = 0;

  std::int32_t addHeroCount = 0;   // heroes got and not seen yet
  std::int32_t addInvenCount = 0;  // 1: there are such items
  std::int32_t nAddRuneCount = 0;  // runes likewise
  std::int32_t QuestCount = 0;     // rewards to be taken
  std::int32_t nAddChallengeMissionCount = 0;

  void fields(Wire& w);
};
