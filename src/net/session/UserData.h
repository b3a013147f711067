/*
 * Holds the session's state in static members, so that requests and screens work on the same
 * records without handing an object around. How long a member lives depends on its holder:
 * PerLogin state starts afresh with a login, Kept state outlasts it. Plain statics have no holder,
 * so ClearUserKey decides: those it names are reset, the others stay. Currencies are the exception
 * to free access, as they go through the setters of UserInfo, which report changes. Whoever adds a
 * member chooses its lifetime this way.
 */
#pragma once

#include <cstdint>
#include <string>

#include "core/settings/AccountKeys.h"
#include "core/time/DateTime.h"
#include "net/session/Held.h"
#include "net/session/StageGameTypes.h"

struct ArenaData;
struct ArenaMatchUserData;
struct ArenaMatchUserDatas;
struct ArenaResultDatas;
struct BannerDatas;
struct BestPlayTimeDatas;
struct BossRaidDeckUseDatas;
struct BossRaidDungeonDatas;
struct BossRaidRankingDatas;
struct CapsuleMachineData;
struct ChallengeMissionDatas;
struct CharacterData;
struct ChatUserBlockDatas;
struct DeckDatas;
struct EventBingoData;
struct EventDravelPassData;
struct EventGachaData;
struct EventMarbleData;
struct EventSnowData;
struct EventSnowRankingDataCollection;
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
struct GuildPVPSimpleUserDatas;
struct GuildPVPUserData;
struct GuildPVPUserResultDatas;
struct HeroAccountStat;
struct HeroAccountStats;
struct HeroBookDatas;
struct HeroCollectionQuestDatas;
struct HeroCostumeListDatas;
struct HeroDatas;
struct HeroDrawDatas;
struct HeroStatsDatas;
struct IndicatorData;
struct InventoryData;
struct InventoryDatas;
struct LastBattleData;
struct ListInventoryDatas;
struct MailDatas;
struct NoticeDatas;
struct OptionData;
struct OtherUserDatas;
struct PromotionMissionDatas;
struct QuestDatas;
struct QuestValueDatas;
struct RankingData;
struct RankingDatas;
struct RepeatWarListInventoryDatas;
struct RequestFriendHeroDatas;
struct RequestMissionDatas;
struct RequestMissionResetData;
struct RiftDungeonAlarmDatas;
struct RiftDungeonData;
struct RiftDungeonDatas;
struct RiftUserDungeonDatas;
struct ShopBuyDatas;
struct ShopDatas;
struct SilverStoreDatas;
struct SpecialDungeonTicketDatas;
struct StageClearAreaProgressDatas;
struct StageClearGrades;
struct StageClearStatStageDatas;
struct TicketData;
struct TowerStageClearDeckUserDatas;
struct TowerStageData;
struct TowerStageDatas;
struct TutorialCompleteDatas;
struct UserChatDatas;

/// What the game server has told of the player and the world, and some choices that last as long. Main thread only.
///
///   #include "net/session/UserData.h"
///   #include "net/records/Heroes.h"              // this header only names its records
///   using NetworkModule::UserData;
///
///   Ptr<HeroData> hero = UserData::dHeroDatas->GetData(hsn);
///
/// Every record is there at all times, made on first use. An answer replaces what a container holds, and a login the
/// containers themselves: look a record up again after its event instead of keeping it.
///
/// no_destroy: else each source that includes this would hold the code to destroy them all at the program's end.
namespace NetworkModule {
// The members are static, so no object of this type is needed. The base brings in USN and CSN,
// which is why they are read as UserData::USN and UserData::CSN; ClearUserKey leaves them alone.
struct UserData : AccountKeys {
  /// The currencies. Setting one to another value tells checkPointUpdate.
  class UserInfo {
   public:
    // Getter and setter share a name and differ by the argument: MyPoint_Silver() reads,
    // MyPoint_Silver(5) writes.
    std::int32_t MyPoint_Silver() const { return silver_; }
    // The total, including the bought crystals that CharacterData::BuyCrystal counts apart.
    std::int32_t MyPoint_Cash() const { return cash_; }  // crystals
    std::int32_t MyPoint_SpiritStone() const { return spiritStone_; }
    std::int32_t MyPoint_CostumeCoin() const { return costumeCoin_; }
    std::int32_t MyPoint_AP() const { return ap_; }
    std::int32_t MyPoint_ArenaTicket() const { return arenaTicket_; }
    std::int32_t MyPoint_Friend() const { return friend_; }
    std::int32_t MyPoint_Honor() const { return honor_; }
    std::int32_t MyPoint_Guild() const { return guild_; }
    std::int32_t MyPoint_Conquest() const { return conquest_; }
    // Not to be handed back to the setter, which counts the other way round: with a maximum of 3
    // and 1 left, passing that 1 means one used and gives 2.
    std::int32_t MyPoint_BossRaidTicket() const { return bossRaidTicket_; }  // entries left today, -1: not known yet

    // The setters take the new balance and not the difference: with 100 silver, a gain of 20 is
    // set as 120.
    void MyPoint_Silver(std::int32_t value) { Set(silver_, value); }
    // Also lowers BuyCrystal when the total falls below it. It is defined in the source because
    // CharacterData is only declared here.
    void MyPoint_Cash(std::int32_t value);
    void MyPoint_SpiritStone(std::int32_t value) { Set(spiritStone_, value); }
    void MyPoint_CostumeCoin(std::int32_t value) { Set(costumeCoin_, value); }
    void MyPoint_AP(std::int32_t value) { Set(ap_, value); }
    void MyPoint_ArenaTicket(std::int32_t value) { Set(arenaTicket_, value); }
    void MyPoint_Friend(std::int32_t value) { Set(friend_, value); }
    void MyPoint_Honor(std::int32_t value) { Set(honor_, value); }
    void MyPoint_Guild(std::int32_t value) { Set(guild_, value); }
    void MyPoint_Conquest(std::int32_t value) { Set(conquest_, value); }
    // The maximum is read from the configuration at each call and isn't stored, so a changed
    // maximum shows after the next call. The result is never below 0.
    void MyPoint_BossRaidTicket(std::int32_t used);  // takes the entries used today

   private:
    // Writes through the reference, so one function serves every currency. Listeners get the same
    // arguments whichever one changed and have to read the balances they show.
    static void Set(std::int32_t& point, std::int32_t value);
    // The ticket starts at -1, a value its setter can't produce, so it marks that no answer has
    // come. It also makes the first answer a change even when 0 entries are left. The others start
    // at 0, so a first balance of 0 is no change and tells nobody.
    std::int32_t silver_ = 0, cash_ = 0, spiritStone_ = 0, costumeCoin_ = 0, ap_ = 0, arenaTicket_ = 0, friend_ = 0,
                 honor_ = 0, guild_ = 0, conquest_ = 0, bossRaidTicket_ = -1;
  };
  // A login brings a new one with the starting values above. ClearUserKey calls no setter for
  // that, so checkPointUpdate isn't told until a balance is set again.
  [[clang::no_destroy]] static inline PerLogin<UserInfo> myUserInfo;

  /// Empties the session for a new login. The account numbers and what is `Kept` stay.
  static void ClearUserKey();

  // ClearUserKey touches neither of these two strings, so the values of the former account stay
  // until new ones are written over them.
  static inline std::string GlimoID;              // the account's id at the platform
  static inline std::string Country = "Unknown";  // in which it was registered

  // --- The account
  [[clang::no_destroy]] static inline PerLogin<CharacterData> sCharacterData;
  [[clang::no_destroy]] static inline PerLogin<OptionData> sOptionData;
  [[clang::no_destroy]] static inline PerLogin<TicketData> sTicketData;
  [[clang::no_destroy]] static inline PerLogin<IndicatorData> sIndicatorData;
  [[clang::no_destroy]] static inline PerLogin<MailDatas> lMailDatas;
  [[clang::no_destroy]] static inline PerLogin<TutorialCompleteDatas> lTutorialCompleteDatas;

  // --- Heroes
  [[clang::no_destroy]] static inline PerLogin<HeroDatas> dHeroDatas;
  // Of the same type as dHeroDatas but a container of its own. Selection looks heroes up in
  // dHeroDatas alone, so SelectHero makes no copy of a hero who is just in here.
  [[clang::no_destroy]] static inline PerLogin<HeroDatas> dHeroStorageDatas;
  // The third container of this type; what was said of the one above holds here too.
  [[clang::no_destroy]] static inline PerLogin<HeroDatas> dHeroTrainningDatas;
  [[clang::no_destroy]] static inline PerLogin<HeroBookDatas> dHeroBookDatas;
  [[clang::no_destroy]] static inline PerLogin<HeroCollectionQuestDatas> dHeroCollectionQuestDatas;
  [[clang::no_destroy]] static inline PerLogin<HeroDrawDatas> dHeroDrawDatas;
  [[clang::no_destroy]] static inline PerLogin<HeroStatsDatas> dHeroStatsDatas;
  // A single record for the player, while the one below is a collection for others.
  [[clang::no_destroy]] static inline PerLogin<HeroAccountStat> sMyHeroAccountStat;
  [[clang::no_destroy]] static inline PerLogin<HeroAccountStats> dOtherHeroAccountStat;
  // Four containers share this type, so that costumes of other players never mix with the player's
  // own. Code that takes such a list can't tell from the type whose it is; the caller has to pass
  // the right one.
  [[clang::no_destroy]] static inline PerLogin<HeroCostumeListDatas> dMyHeroCostumeListDatas;
  [[clang::no_destroy]] static inline PerLogin<HeroCostumeListDatas> dOtherHeroCostumeListDatas;
  [[clang::no_destroy]] static inline PerLogin<HeroCostumeListDatas> dOtherGuildPVPHeroCostumeListDatas;
  [[clang::no_destroy]] static inline PerLogin<HeroCostumeListDatas>
      dHelpFriendHeroCostumeListDatas;  // of the battle under way

  // --- Items and shops
  [[clang::no_destroy]] static inline PerLogin<InventoryDatas, true> dInventoryDatas;
  [[clang::no_destroy]] static inline PerLogin<InventoryData> m_LastUseInventoryData;  // bought or used last
  // Lives apart from the settings and counts of the series, which are in
  // PreLocalStatus::g_SelectStageInfo. ResetSessionState renews those but not this list.
  [[clang::no_destroy]] static inline PerLogin<RepeatWarListInventoryDatas> lRepeatWarRewardDatas;
  [[clang::no_destroy]] static inline PerLogin<ShopDatas> lShopDatas;
  [[clang::no_destroy]] static inline PerLogin<SilverStoreDatas> lSilverStoreDatas;
  [[clang::no_destroy]] static inline PerLogin<ShopBuyDatas> dShopBuyDatas;

  // --- Stages, tower and rifts
  [[clang::no_destroy]] static inline PerLogin<StageClearGrades> dStageClearGrades;
  [[clang::no_destroy]] static inline PerLogin<StageClearAreaProgressDatas> dStageClearAreaProgressDatas;
  [[clang::no_destroy]] static inline PerLogin<StageClearStatStageDatas> dStageClearStatStageDatas;
  [[clang::no_destroy]] static inline PerLogin<SpecialDungeonTicketDatas> dSpecialDungeonTicketDatas;
  [[clang::no_destroy]] static inline PerLogin<BestPlayTimeDatas> dBestPlayTimeDatas;
  [[clang::no_destroy]] static inline PerLogin<LastBattleData> sLastBattleData;
  // The player's own record; the one below is a collection.
  [[clang::no_destroy]] static inline PerLogin<TowerStageData> sTowerStageData;
  [[clang::no_destroy]] static inline PerLogin<TowerStageDatas> dFriendTowerStageDatas;  // of guild members
  [[clang::no_destroy]] static inline PerLogin<DeckDatas> sStageClearDeckDatas;          // by stage
  [[clang::no_destroy]] static inline PerLogin<TowerStageClearDeckUserDatas> lTowerStageClearDeckUserData;
  // RankingDatas is the type of several rankings here, of the tower, the arena and the guilds, so
  // the compiler won't notice when one is passed in place of another.
  [[clang::no_destroy]] static inline PerLogin<RankingDatas> lTowerHardRankingData;
  [[clang::no_destroy]] static inline PerLogin<RankingData> sMyTowerHardRankingData;
  // Ends with the login, unlike the arena's weekly reward in m_mArenaWeekRewardInventoryDatas,
  // which is Kept.
  [[clang::no_destroy]] static inline PerLogin<InventoryDatas>
      m_mTowerStageRewardInventoryDatas;                                                 // last season's reward
  // Two single records beside the list lRiftDungeonDatas: filling one of them leaves the other and
  // the list as they are.
  [[clang::no_destroy]] static inline PerLogin<RiftDungeonData> SelectRiftDungeonData;   // whose participants are shown
  [[clang::no_destroy]] static inline PerLogin<RiftDungeonData> m_sFindRiftDungeonData;  // just found
  [[clang::no_destroy]] static inline PerLogin<RiftDungeonDatas> lRiftDungeonDatas;
  [[clang::no_destroy]] static inline PerLogin<RiftUserDungeonDatas> dRiftUserDungeonDatas;
  [[clang::no_destroy]] static inline PerLogin<RiftDungeonAlarmDatas> dRiftDungeonAlarmDatas;

  // --- Arena
  [[clang::no_destroy]] static inline PerLogin<ArenaData> sArenaData;
  [[clang::no_destroy]] static inline PerLogin<GuardTowerDatas> mGuardTowerDatas;
  [[clang::no_destroy]] static inline PerLogin<ArenaMatchUserDatas> sArenaMatchUserDatas;
  // Has the same type as the list above, but an answer for one doesn't replace the opponents in
  // the other.
  [[clang::no_destroy]] static inline PerLogin<ArenaMatchUserDatas> sRevengeArenaMatchUserDatas;
  [[clang::no_destroy]] static inline PerLogin<ArenaMatchUserData> sCurrentBattleMatchUserData;
  [[clang::no_destroy]] static inline PerLogin<ArenaResultDatas> sArenaResultDatas;
  [[clang::no_destroy]] static inline PerLogin<ArenaResultDatas> sArenaResultNoticeDatas;  // defences still to be told
  [[clang::no_destroy]] static inline PerLogin<RankingDatas> lWorldRankingData;
  [[clang::no_destroy]] static inline PerLogin<RankingDatas> lMyRankingData;  // around the player
  [[clang::no_destroy]] static inline PerLogin<RankingDatas> lPrevWorldRankingData;
  // The one Kept record among those of the arena: a login leaves it in place, so what it holds may
  // date from before that login.
  [[clang::no_destroy]] static inline Kept<InventoryDatas> m_mArenaWeekRewardInventoryDatas;  // last week's reward

  // --- Boss raid, by element: the ranking, rows found by a search, the player's own
  [[clang::no_destroy]] static inline Kept<BossRaidDungeonDatas> dBossRaidDungeonDatas;
  [[clang::no_destroy]] static inline Kept<BossRaidDeckUseDatas> dBossRaidDeckUseDatas;
  // One container for each of five elements, here and in the next two groups, which makes fifteen.
  // There is no lookup by element in this struct, so code for a further element needs a new member
  // in all three groups. Being Kept, they stay filled over a login.
  [[clang::no_destroy]] static inline Kept<BossRaidRankingDatas> dBossRaidFireRankingDatas, dBossRaidWaterRankingDatas,
      dBossRaidNatureRankingDatas, dBossRaidLightRankingDatas, dBossRaidDarkRankingDatas;
  // Held apart from the rankings above, so that a search doesn't replace the rows of the ranking
  // itself.
  [[clang::no_destroy]] static inline Kept<BossRaidRankingDatas> dBossRaidFireFindRankUserDatas,
      dBossRaidWaterFindRankUserDatas, dBossRaidNatureFindRankUserDatas, dBossRaidLightFindRankUserDatas,
      dBossRaidDarkFindRankUserDatas;
  // Also apart, so the player's own rows remain when the ranking or a search is loaded anew.
  [[clang::no_destroy]] static inline Kept<BossRaidRankingDatas> dBossRaidFireMyRankingDatas,
      dBossRaidWaterMyRankingDatas, dBossRaidNatureMyRankingDatas, dBossRaidLightMyRankingDatas,
      dBossRaidDarkMyRankingDatas;

  // --- Quests and missions
  [[clang::no_destroy]] static inline PerLogin<QuestDatas> dOnceQuestDatas;
  [[clang::no_destroy]] static inline PerLogin<QuestDatas> dDailyQuestDatas;
  // Weekly quests are Kept while the daily ones and those done once are PerLogin. After a login
  // the weekly list may therefore still be filled when the other two are empty, and a filled list
  // is no sign that this login has loaded its quests.
  [[clang::no_destroy]] static inline Kept<QuestDatas> dWeeklyQuestDatas;
  // The values sit beside the quests in containers of their own, one for each of the three kinds.
  [[clang::no_destroy]] static inline PerLogin<QuestValueDatas> dOnceQuestValueDatas;
  [[clang::no_destroy]] static inline PerLogin<QuestValueDatas> dDailyQuestValueDatas;
  // Kept like dWeeklyQuestDatas, so quests and values of the week outlast a login together.
  [[clang::no_destroy]] static inline Kept<QuestValueDatas> dWeeklyQuestValueDatas;
  [[clang::no_destroy]] static inline PerLogin<ChallengeMissionDatas> dChallengeMissionDatas;
  // Kept, unlike the challenge and request missions around it.
  [[clang::no_destroy]] static inline Kept<PromotionMissionDatas> lPromotionMissionData;
  [[clang::no_destroy]] static inline PerLogin<RequestMissionDatas> dRequestMissionDatas;
  [[clang::no_destroy]] static inline PerLogin<RequestMissionResetData> sRequestMissionResetData;

  // --- Friends and other players
  [[clang::no_destroy]] static inline PerLogin<FriendDatas> dFriendDatas;
  [[clang::no_destroy]] static inline PerLogin<OtherUserDatas> dRecommendFriends;
  [[clang::no_destroy]] static inline PerLogin<OtherUserDatas> dRecommendGuildFriends;
  // These go with the login. The hero taken into the battle is held apart, in
  // PreLocalStatus::SelectStageInfo::sFriendHeroData.
  [[clang::no_destroy]] static inline PerLogin<RequestFriendHeroDatas>
      lRequestFriendHeroDatas;  // heroes offered for the next battle
  [[clang::no_destroy]] static inline PerLogin<ChatUserBlockDatas> dChatUserBlockDatas;

  // --- Guild
  [[clang::no_destroy]] static inline PerLogin<GuildData> sGuildData;
  // Three lists of one type, for guilds that the player isn't shown as a member of; his own guild
  // is the single record sGuildData.
  [[clang::no_destroy]] static inline PerLogin<GuildDatas> mRecommendGuildData;
  [[clang::no_destroy]] static inline PerLogin<GuildDatas> mJoinStatusGuildData;
  [[clang::no_destroy]] static inline PerLogin<GuildDatas> mInviteStatusGuildData;
  [[clang::no_destroy]] static inline PerLogin<RankingDatas> lGuildWorldRankingData;
  [[clang::no_destroy]] static inline PerLogin<RankingDatas> lGuildDungeonWorldRankingData;
  [[clang::no_destroy]] static inline PerLogin<RankingDatas> lGuildPVPRankingData;
  [[clang::no_destroy]] static inline PerLogin<UserChatDatas> lGuildBoardChatData;
  [[clang::no_destroy]] static inline PerLogin<GuildDungeonDatas> mMyGuildDungeonDatas;
  [[clang::no_destroy]] static inline PerLogin<GuildDonationShopDatas> mMyGuildDonationShopDatas;
  [[clang::no_destroy]] static inline PerLogin<GuildBuyDonationDatas> mGuildBuyDonationDatas;

  // --- Guild war
  [[clang::no_destroy]] static inline PerLogin<GuildPVPMatchData> sMyGuildPVPMatchData;
  // Both sides of the war have the same types, here and for the lists of members below, so one
  // piece of code can handle either side when given the right record.
  [[clang::no_destroy]] static inline PerLogin<GuildPVPGuildData> sMyGuildPVPGuildData;
  [[clang::no_destroy]] static inline PerLogin<GuildPVPGuildData> sOtherGuildPVPGuildData;
  [[clang::no_destroy]] static inline PerLogin<GuildPVPGuildDatas> lLastMatchGuildPVPGuildData;
  [[clang::no_destroy]] static inline PerLogin<GuildPVPSimpleUserDatas> lMyGuildPVPSimpleUserDatas;
  [[clang::no_destroy]] static inline PerLogin<GuildPVPSimpleUserDatas> lOtherGuildPVPSimpleUserDatas;
  [[clang::no_destroy]] static inline PerLogin<GuildPVPUserData> sMyGuildPVPUserData;
  [[clang::no_destroy]] static inline PerLogin<GuildPVPUserData> sSelectGuildPVPUserData;  // to be attacked
  // The same type as the battle record below, but narrower: it follows the member in
  // sSelectGuildPVPUserData, so it is out of date as soon as another one is selected.
  [[clang::no_destroy]] static inline PerLogin<GuildPVPUserResultDatas>
      lGuildPVPUserResultDatas;  // attacks on the selected member
  [[clang::no_destroy]] static inline PerLogin<GuildPVPUserResultDatas> lGuildPVPBattleRecordDatas;

  // --- Events
  [[clang::no_destroy]] static inline PerLogin<GMEventDatas> lGMEventDatas;
  [[clang::no_destroy]] static inline PerLogin<BannerDatas> lBannerDatas;
  [[clang::no_destroy]] static inline PerLogin<NoticeDatas> lNoticeDatas;
  // From here on the event records are Kept, while the three above go with the login. ClearUserKey
  // calls Net::ResetEventShop but none of these records, so they hold their last answer until the
  // next one replaces it.
  [[clang::no_destroy]] static inline Kept<CapsuleMachineData> sCapsuleMachineData;
  [[clang::no_destroy]] static inline Kept<EventGachaData> sEventGachaData;
  [[clang::no_destroy]] static inline Kept<EventBingoData> sEventBingoData;
  [[clang::no_destroy]] static inline Kept<EventMarbleData> sEventMarbleData;
  [[clang::no_destroy]] static inline Kept<EventDravelPassData> sEventDravelPassData;
  [[clang::no_destroy]] static inline Kept<EventSnowData> sEventSnowData;
  [[clang::no_destroy]] static inline Kept<EventSnowRankingDataCollection> sEventSnowRankingDataCollection;
  [[clang::no_destroy]] static inline Kept<EventTournamentDatas> lEventTournamentDatas;
  // Of the same type as the list above and easily confused with it.
  [[clang::no_destroy]] static inline Kept<EventTournamentDatas> lEventTournamentCharDatas;  // the player's own votes
  [[clang::no_destroy]] static inline Kept<ListInventoryDatas> lAddThrowEventRewardInventoryDatas;

  // --- Numbers of rankings, until the next login
  static inline std::int32_t nCurrentArenaRankMasterGradeUserCount = 0, nPrevArenaRankMasterGradeUserCount = 0;
  // Plain statics know nothing of logins: these are zeroed because ClearUserKey names each of
  // them. A number added to this group needs adding there as well.
  static inline std::int32_t nPrevTowerHardFloor = 0, nPrevTowerHardRanking = 0, nPrewTowerHardRankingRatio = 0;
  static inline std::int32_t nTowerHardTotalRankingCount = 0;

  // --- When the server was asked last (server time), so that it is not asked too often; until the next login
  static inline std::int32_t m_SendDFriendListUpdateTime = 0, m_SendTowerStageInfoUpdateTime = 0,
                             m_SendTowerHardStageInfoUpdateTime = 0, m_SendArenaListUpdateTime = 0,
                             m_SendMyGuildUpdateTime = 0, m_SendGuildDonationShopListUpdateTime = 0,
                             m_SendGuildPVPBattleRecordUpdateTime = 0, m_SendGuildPVPAutoUpdateTime = 0;
  // Has to go back to 0 at a login, since decks held PerLogin are gone then and a 1 would claim
  // that they are still there.
  static inline std::int32_t m_FirstSendTowerStageClearDeck = 0;  // 1: the decks have come
  // Overrides the wait that m_SendMyGuildUpdateTime is there for. A login clears both, the time to
  // 0.
  static inline bool m_SendMyGuildUpdateFlag = false;             // ask at the next chance, however soon
  // These two start at 1 and ClearUserKey sets them to 1 again, not to 0 like the numbers around
  // them: a new login has no helper heroes yet and must ask for them.
  static inline std::int32_t m_RefreshFriendHero = 1, m_RefreshNoramUserHero = 1;  // 1: ask for helper heroes again

  // --- Choices of the player, until the next login
  static inline StageGameSpeedType m_eSaveIngameSpeed = StageGameSpeedType::SPEED_1;
  // Reset at a login together with the speed. The camera choice further down isn't, so after a
  // login the speed is SPEED_1 again while the camera stays as it was set.
  static inline bool m_bSaveIngameAuto = false, m_bSaveDrawPlayTimeUI = false;
  static inline std::int32_t m_nSelectChattingTab = 0;
  static inline bool m_bAreaClickSelectExplore = false;  // a click on a story area has opened the choice of stages

  // --- Kept
  static inline StageGameCameraMovingType m_eSaveIngameCameraMoving = StageGameCameraMovingType::Only_CutScene;
  // ClearUserKey leaves this and the members below alone, so their starting values hold once for
  // each run of the program and not for each login.
  static inline std::int32_t m_nExplore_Difficulty = 1;
  // Because it outlasts a login, the login has to set it itself; otherwise it would still show the
  // time of an earlier one.
  static inline DateTime m_SendDailyUpdateTime;  // of the region; the last daily request or login
  static inline bool m_isShowReviewPopup = false;
  static inline std::int32_t m_isShowConsecutiveLoginEvent = 0;
};
}  // namespace NetworkModule
