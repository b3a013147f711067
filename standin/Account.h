#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "net/records/Inventory.h"
#include "net/session/Held.h"
#include "net/wire/OutPacket.h"

struct ArenaData;
struct ArenaMatchUserDatas;
struct ArenaResultDatas;
struct BannerDatas;
struct BestPlayTimeDatas;
struct BossRaidDeckUseDatas;
struct BossRaidDungeonDatas;
struct BossRaidResultDatas;
struct CapsuleMachineData;
struct ChallengeMissionDatas;
struct CharacterData;
struct ChatUserBlockDatas;
struct EventBingoData;
struct EventDravelPassData;
struct EventGachaData;
struct EventMarbleData;
struct EventSnowData;
struct EventTournamentDatas;
struct FriendDatas;
struct GMEventDatas;
struct GuardTowerDatas;
struct GuildBuyDonationDatas;
struct GuildData;
struct GuildDatas;
struct GuildDonationShopDatas;
struct GuildDungeonDatas;
struct GuildPVPGuildData;
struct GuildPVPGuildDatas;
struct GuildPVPMatchData;
struct GuildPVPUserData;
struct GuildPVPUserDatas;
struct GuildPVPUserResultDatas;
struct HeroAccountStat;
struct HeroBookDatas;
struct HeroCollectionQuestDatas;
struct HeroCostumeListDatas;
struct HeroData;
struct HeroDatas;
struct HeroDrawDatas;
struct HeroStatsMessageDatas;
struct IndicatorData;
struct LastBattleData;
struct MailDatas;
struct NoticeDatas;
struct OptionData;
struct PromotionMissionDatas;
struct QuestDatas;
struct QuestValueDatas;
struct RequestMissionDatas;
struct RiftDungeonAlarmDatas;
struct RiftDungeonDatas;
struct ShopBuyDatas;
struct SilverStoreDatas;
struct SpecialDungeonTicketDatas;
struct StageClearAreaProgressDatas;
struct StageClearGrades;
struct TicketData;
struct TowerStageData;
struct TutorialCompleteDatas;
struct UserChatDatas;
struct WorldCalendar;

/// Thrown by an answer: the request fails with the message of that number, and whatever was written is dropped.
struct Refusal {
  explicit Refusal(std::int32_t message) : message(message) {}
  std::int32_t message;
};

/// The one player that the stand-in servers know. What outlives a start is listed in AccountFile.cpp. Records have the
/// names that they have in the client's session, and are made on first use.
class Account {
 public:
  template <class T>
  using Kept = NetworkModule::Kept<T>;
  static constexpr std::int32_t number = 1001, character = 2001;  // USN and CSN

  /// `isNew`: the account comes into being only with the first character.
  explicit Account(bool isNew = false);
  /// Reads the file, or else gives the starting set; once. The first request does it: the tables go by the region,
  /// which the client settles before.
  void Begin();
  /// Writes the file if anything has changed. The server does it before each answer leaves.
  void Save();
  void Resign();  // all is forgotten: a new player comes

  std::string file;     // empty: in memory only
  std::string newsUrl;  // where the pictures of banners are; empty: they have none

  std::vector<std::string> notices;  // what the player must know of it: keys of MessageData_StringSystem

  static std::int32_t Now();  // server time
  /// For whatever is counted up but heroes and things.
  std::int32_t NewSerial() { return ++lastSerial_; }
  std::int32_t NewHeroSerial();
  /// For what lies in the bag or on heroes.
  std::int32_t NewItemSerial();

  /// All return what the client is to be told: an entry whose amount is what came or went, for InventoryDatas or
  /// ListInventoryDatas of the answer. Currencies are items too, action points and experience included.
  Ptr<InventoryData> Give(std::int32_t itemID, std::int32_t amount);
  Ptr<InventoryData> Give(_tagITEMID item, std::int32_t amount) {
    return Give(static_cast<std::int32_t>(item), amount);
  }
  /// Whatever it is: runes and heroes too. Told among the things or the heroes.
  void Give(std::int32_t itemID, std::int32_t amount, ListInventoryDatas& things, HeroDatas& heroes);
  /// Refuses when there is too little.
  Ptr<InventoryData> Take(std::int32_t itemID, std::int32_t amount);
  Ptr<InventoryData> Take(_tagITEMID item, std::int32_t amount) {
    return Take(static_cast<std::int32_t>(item), amount);
  }
  Ptr<InventoryData> Entry(std::int32_t itemID) const;  // of the inventory; none when there is none
  std::int32_t Amount(std::int32_t itemID) const;
  std::int32_t Amount(_tagITEMID item) const { return Amount(static_cast<std::int32_t>(item)); }

  /// A reward that is an item, one rune or heroes, written as the client reads it after the item's id.
  void Reward(std::int32_t itemID, std::int32_t amount, OutPacket& answer);

  /// Refuses when there is none.
  Ptr<HeroData> Hero(std::int32_t hsn) const;
  Ptr<HeroData> AddHero(std::int32_t heroID, std::int32_t starGrade, std::int32_t level = 1);
  void DropOldMail();  // that has run out
  /// What the badges tell, as it is now.
  IndicatorData& CountNews();
  /// With the options that its level brings; belongs to nobody yet.
  Ptr<RuneData> NewRune(std::int32_t itemID, std::int32_t level = 0);
  /// The same without a serial number. `draw`, from 0 to 99, decides on its main option.
  static Ptr<RuneData> MakeRune(std::int32_t itemID, std::int32_t level, std::int32_t draw);
  Ptr<InventoryData> GiveRune(std::int32_t itemID, std::int32_t level = 0);

  bool isRegistered;              // a character exists
  std::int32_t sessionKey = 0;    // a new one with each login
  std::vector<OutPacket> pushes;  // sent behind the answer, unasked
  std::uint32_t timeAt = 0;       // where the answer tells the time, which it does anew when it is sent again
  std::int32_t refusal = 0;       // tests: the next request that can be refused is, with that message
  std::optional<bool> runesRise;  // tests: how attempts on runes end; none: by the chance of their level
  bool hasOldReceipt = false;     // tests: one has come again since the login; the next one tells what it had brought
  /// What he was given before counts for no quest and opens no offer.
  bool HasLoggedIn() const { return sessionKey != 0; }
  std::int32_t TakeRefusal() { return std::exchange(refusal, 0); }

  // --- The account
  Kept<CharacterData> sCharacterData;
  Kept<OptionData> sOptionData;
  Kept<TicketData> sTicketData;
  Kept<IndicatorData> sIndicatorData;
  Kept<MailDatas> lMailDatas;
  Kept<TutorialCompleteDatas> lTutorialCompleteDatas;

  // --- Heroes and items
  Kept<HeroDatas> dHeroDatas, dHeroStorageDatas, dHeroTrainningDatas;
  Kept<HeroBookDatas> dHeroBookDatas;
  Kept<HeroCollectionQuestDatas> dHeroCollectionQuestDatas;
  Kept<HeroDrawDatas> dHeroDrawDatas;
  OrderedMap<std::int32_t, Ptr<HeroStatsMessageDatas>> heroMessages;  // comments of all players, by hero
  Kept<HeroAccountStat> sMyHeroAccountStat;
  Kept<HeroCostumeListDatas> dMyHeroCostumeListDatas;
  Kept<InventoryDatas> dInventoryDatas;
  Kept<ShopBuyDatas> dShopBuyDatas, dGuildShopBuyDatas;
  Kept<SilverStoreDatas> lSilverStoreDatas;
  std::set<std::string> credited;  // purchases for money, by the store's number of the payment

  // --- Stages, tower, rifts, raids
  Kept<StageClearGrades> dStageClearGrades;
  Kept<StageClearAreaProgressDatas> dStageClearAreaProgressDatas;
  Kept<SpecialDungeonTicketDatas> dSpecialDungeonTicketDatas;
  Kept<BestPlayTimeDatas> dBestPlayTimeDatas;
  Kept<LastBattleData> sLastBattleData;
  bool isBattleBrokenOff = false;  // the login has found one
  Kept<TowerStageData> sTowerStageData;
  std::int32_t hardTowerSeason = 0;  // half months since the year 0
  Kept<RiftDungeonDatas> lRiftDungeonDatas;
  Kept<RiftDungeonAlarmDatas> dRiftDungeonAlarmDatas;
  Kept<BossRaidDeckUseDatas> dBossRaidDeckUseDatas;
  Kept<BossRaidDungeonDatas> dBossRaidDungeonDatas;  // the best scores
  Kept<BossRaidResultDatas> bestRaids;               // the runs that brought them, by element
  std::vector<std::uint8_t> lastResult;              // of a battle, as it came; for tests

  // --- Arena and guild
  Kept<ArenaData> sArenaData;
  Kept<WorldCalendar> calendar;  // of standin/world
  Kept<ArenaMatchUserDatas> sArenaMatchUserDatas;
  Kept<ArenaResultDatas> sArenaResultDatas, sArenaResultNoticeDatas;  // defences; those not told yet
  Kept<GuardTowerDatas> mGuardTowerDatas;
  Kept<InventoryDatas> m_mArenaWeekRewardInventoryDatas, m_mTowerStageRewardInventoryDatas;  // to be told
  Kept<GuildData> sGuildData;
  Kept<GuildDungeonDatas> mMyGuildDungeonDatas;
  Kept<GuildPVPUserData> sMyGuildPVPUserData;
  Kept<GuildPVPGuildData> sMyGuildPVPGuildData;
  Kept<GuildPVPMatchData> sMyGuildPVPMatchData;
  Kept<GuildPVPGuildData> sOtherGuildPVPGuildData;
  Kept<GuildPVPUserDatas> lOtherGuildPVPUserDatas;  // who can be attacked
  Kept<GuildPVPUserDatas> lMyGuildPVPUserDatas;     // without the player
  Kept<GuildPVPGuildDatas> pastWars;                // the latest first; for each the own guild, then the other
  Kept<GuildPVPUserResultDatas> lGuildPVPBattleRecordDatas;
  Kept<GuildDonationShopDatas> mMyGuildDonationShopDatas;
  Kept<GuildBuyDonationDatas> mGuildBuyDonationDatas;
  /// Guilds that the player doesn't belong to: 11 takes anybody, 12 wants to be asked, 13 has invited the player.
  Kept<GuildDatas> mRecommendGuildData, mJoinStatusGuildData, mInviteStatusGuildData;

  // --- Quests and missions
  Kept<QuestDatas> dOnceQuestDatas, dDailyQuestDatas, dWeeklyQuestDatas;
  Kept<QuestValueDatas> dOnceQuestValueDatas, dDailyQuestValueDatas, dWeeklyQuestValueDatas;
  Kept<ChallengeMissionDatas> dChallengeMissionDatas;
  Kept<PromotionMissionDatas> lPromotionMissionData;
  Kept<RequestMissionDatas> dRequestMissionDatas;

  // --- Friends, chat and events
  Kept<FriendDatas> dFriendDatas;
  Kept<ChatUserBlockDatas> dChatUserBlockDatas;
  OrderedMap<std::int32_t, Ptr<UserChatDatas>> chatRooms;  // what was last said in each
  Kept<GMEventDatas> lGMEventDatas;
  Kept<BannerDatas> lBannerDatas;
  Kept<NoticeDatas> lNoticeDatas;
  Kept<CapsuleMachineData> sCapsuleMachineData;
  Kept<EventGachaData> sEventGachaData;
  Kept<EventBingoData> sEventBingoData;
  Kept<EventMarbleData> sEventMarbleData;
  Kept<EventDravelPassData> sEventDravelPassData;
  Kept<EventSnowData> sEventSnowData;
  std::int32_t storyWins = 0;  // since the last mini-game
  Kept<EventTournamentDatas> lEventTournamentDatas, lEventTournamentCharDatas;

 private:
  bool hasBegun_ = false;
  std::string saved_;  // what the file holds
  bool isUnsaved_ = false;
  bool Load();
  std::string ReadFile(const std::string& from);
  void Members(class AccountParts& part);
  void GiveSampleSet();
  void GiveNewcomerSet();
  void PutUpBanners();
  void MeetGuilds();
  /// Where the amount of something that is no entry of the inventory stands; null for all else.
  std::int32_t* Counter(std::int32_t itemID) const;
  std::int32_t lastSerial_ = 100;
  static constexpr std::int32_t sharedSerials = 20;  // a thing has the number that a hero got so much earlier
};
