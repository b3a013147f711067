#pragma once

#include <cstdint>
#include <string>

#include "core/AccountKeys.h"
#include "core/DateTime.h"
#include "net/Held.h"
#include "net/StageGameTypes.h"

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
///   #include "net/UserData.h"
///   #include "net/records/Heroes.h"              // this header only names its records
///   using NetworkModule::UserData;
///
///   Ptr<HeroData> hero = UserData::dHeroDatas->GetData(hsn);
///
/// Every record is there at all times, made on first use. An answer replaces what a container holds, and a login the
/// containers themselves: look a record up again after its event instead of keeping it.
namespace NetworkModule {
struct UserData : AccountKeys {
  /// The currencies. Setting one to another value tells checkPointUpdate.
  class UserInfo {
   public:
    std::int32_t MyPoint_Silver() const { return silver_; }
    std::int32_t MyPoint_Cash() const { return cash_; }  // crystals
    std::int32_t MyPoint_SpiritStone() const { return spiritStone_; }
    std::int32_t MyPoint_CostumeCoin() const { return costumeCoin_; }
    std::int32_t MyPoint_AP() const { return ap_; }
    std::int32_t MyPoint_ArenaTicket() const { return arenaTicket_; }
    std::int32_t MyPoint_Friend() const { return friend_; }
    std::int32_t MyPoint_Honor() const { return honor_; }
    std::int32_t MyPoint_Guild() const { return guild_; }
    std::int32_t MyPoint_Conquest() const { return conquest_; }
    std::int32_t MyPoint_BossRaidTicket() const { return bossRaidTicket_; }  // entries left today, -1: not known yet

    void MyPoint_Silver(std::int32_t value) { Set(silver_, value); }
    void MyPoint_Cash(std::int32_t value);
    void MyPoint_SpiritStone(std::int32_t value) { Set(spiritStone_, value); }
    void MyPoint_CostumeCoin(std::int32_t value) { Set(costumeCoin_, value); }
    void MyPoint_AP(std::int32_t value) { Set(ap_, value); }
    void MyPoint_ArenaTicket(std::int32_t value) { Set(arenaTicket_, value); }
    void MyPoint_Friend(std::int32_t value) { Set(friend_, value); }
    void MyPoint_Honor(std::int32_t value) { Set(honor_, value); }
    void MyPoint_Guild(std::int32_t value) { Set(guild_, value); }
    void MyPoint_Conquest(std::int32_t value) { Set(conquest_, value); }
    void MyPoint_BossRaidTicket(std::int32_t used);  // takes the entries used today

   private:
    static void Set(std::int32_t& point, std::int32_t value);
    std::int32_t silver_ = 0, cash_ = 0, spiritStone_ = 0, costumeCoin_ = 0, ap_ = 0, arenaTicket_ = 0, friend_ = 0,
                 honor_ = 0, guild_ = 0, conquest_ = 0, bossRaidTicket_ = -1;
  };
  static inline PerLogin<UserInfo> myUserInfo;

  /// Empties the session for a new login. The account numbers and what is `Kept` stay.
  static void ClearUserKey();

  static inline std::string GlimoID;              // the account's id at the platform
  static inline std::string Country = "Unknown";  // in which it was registered

  // --- The account
  static inline PerLogin<CharacterData> sCharacterData;
  static inline PerLogin<OptionData> sOptionData;
  static inline PerLogin<TicketData> sTicketData;
  static inline PerLogin<IndicatorData> sIndicatorData;
  static inline PerLogin<MailDatas> lMailDatas;
  static inline PerLogin<TutorialCompleteDatas> lTutorialCompleteDatas;

  // --- Heroes
  static inline PerLogin<HeroDatas> dHeroDatas;
  static inline PerLogin<HeroDatas> dHeroStorageDatas;
  static inline Kept<HeroDatas> dHeroTrainningDatas;
  static inline PerLogin<HeroBookDatas> dHeroBookDatas;
  static inline PerLogin<HeroCollectionQuestDatas> dHeroCollectionQuestDatas;
  static inline PerLogin<HeroDrawDatas> dHeroDrawDatas;
  static inline PerLogin<HeroStatsDatas> dHeroStatsDatas;
  static inline PerLogin<HeroAccountStat> sMyHeroAccountStat;
  static inline PerLogin<HeroAccountStats> dOtherHeroAccountStat;
  static inline PerLogin<HeroCostumeListDatas> dMyHeroCostumeListDatas;
  static inline PerLogin<HeroCostumeListDatas> dOtherHeroCostumeListDatas;
  static inline PerLogin<HeroCostumeListDatas> dOtherGuildPVPHeroCostumeListDatas;
  static inline PerLogin<HeroCostumeListDatas> dHelpFriendHeroCostumeListDatas;  // of the battle under way

  // --- Items and shops
  static inline PerLogin<InventoryDatas, true> dInventoryDatas;
  static inline PerLogin<InventoryData> m_LastUseInventoryData;  // bought or used last
  static inline PerLogin<RepeatWarListInventoryDatas> lRepeatWarRewardDatas;
  static inline PerLogin<ShopDatas> lShopDatas;
  static inline PerLogin<SilverStoreDatas> lSilverStoreDatas;
  static inline PerLogin<ShopBuyDatas> dShopBuyDatas;

  // --- Stages, tower and rifts
  static inline PerLogin<StageClearGrades> dStageClearGrades;
  static inline PerLogin<StageClearAreaProgressDatas> dStageClearAreaProgressDatas;
  static inline PerLogin<StageClearStatStageDatas> dStageClearStatStageDatas;
  static inline PerLogin<SpecialDungeonTicketDatas> dSpecialDungeonTicketDatas;
  static inline PerLogin<BestPlayTimeDatas> dBestPlayTimeDatas;
  static inline PerLogin<LastBattleData> sLastBattleData;
  static inline PerLogin<TowerStageData> sTowerStageData;
  static inline PerLogin<TowerStageDatas> dFriendTowerStageDatas;  // of guild members
  static inline PerLogin<DeckDatas> sStageClearDeckDatas;          // by stage
  static inline PerLogin<TowerStageClearDeckUserDatas> lTowerStageClearDeckUserData;
  static inline PerLogin<RankingDatas> lTowerHardRankingData;
  static inline PerLogin<RankingData> sMyTowerHardRankingData;
  static inline PerLogin<InventoryDatas> m_mTowerStageRewardInventoryDatas;  // last season's reward
  static inline PerLogin<RiftDungeonData> SelectRiftDungeonData;             // whose participants are shown
  static inline PerLogin<RiftDungeonData> m_sFindRiftDungeonData;            // just found
  static inline PerLogin<RiftDungeonDatas> lRiftDungeonDatas;
  static inline PerLogin<RiftUserDungeonDatas> dRiftUserDungeonDatas;
  static inline PerLogin<RiftDungeonAlarmDatas> dRiftDungeonAlarmDatas;

  // --- Arena
  static inline PerLogin<ArenaData> sArenaData;
  static inline PerLogin<GuardTowerDatas> mGuardTowerDatas;
  static inline PerLogin<ArenaMatchUserDatas> sArenaMatchUserDatas;
  static inline Kept<ArenaMatchUserDatas> sRevengeArenaMatchUserDatas;
  static inline PerLogin<ArenaMatchUserData> sCurrentBattleMatchUserData;
  static inline PerLogin<ArenaResultDatas> sArenaResultDatas;
  static inline PerLogin<ArenaResultDatas> sArenaResultNoticeDatas;  // defences still to be told
  static inline PerLogin<RankingDatas> lWorldRankingData;
  static inline PerLogin<RankingDatas> lMyRankingData;  // around the player
  static inline PerLogin<RankingDatas> lPrevWorldRankingData;
  static inline Kept<InventoryDatas> m_mArenaWeekRewardInventoryDatas;  // last week's reward

  // --- Boss raid, by element: the ranking, rows found by a search, the player's own
  static inline Kept<BossRaidDungeonDatas> dBossRaidDungeonDatas;
  static inline Kept<BossRaidDeckUseDatas> dBossRaidDeckUseDatas;
  static inline Kept<BossRaidRankingDatas> dBossRaidFireRankingDatas, dBossRaidWaterRankingDatas,
      dBossRaidNatureRankingDatas, dBossRaidLightRankingDatas, dBossRaidDarkRankingDatas;
  static inline Kept<BossRaidRankingDatas> dBossRaidFireFindRankUserDatas, dBossRaidWaterFindRankUserDatas,
      dBossRaidNatureFindRankUserDatas, dBossRaidLightFindRankUserDatas, dBossRaidDarkFindRankUserDatas;
  static inline Kept<BossRaidRankingDatas> dBossRaidFireMyRankingDatas, dBossRaidWaterMyRankingDatas,
      dBossRaidNatureMyRankingDatas, dBossRaidLightMyRankingDatas, dBossRaidDarkMyRankingDatas;

  // --- Quests and missions
  static inline PerLogin<QuestDatas> dOnceQuestDatas;
  static inline PerLogin<QuestDatas> dDailyQuestDatas;
  static inline Kept<QuestDatas> dWeeklyQuestDatas;
  static inline PerLogin<QuestValueDatas> dOnceQuestValueDatas;
  static inline PerLogin<QuestValueDatas> dDailyQuestValueDatas;
  static inline Kept<QuestValueDatas> dWeeklyQuestValueDatas;
  static inline PerLogin<ChallengeMissionDatas> dChallengeMissionDatas;
  static inline Kept<PromotionMissionDatas> lPromotionMissionData;
  static inline PerLogin<RequestMissionDatas> dRequestMissionDatas;
  static inline PerLogin<RequestMissionResetData> sRequestMissionResetData;

  // --- Friends and other players
  static inline PerLogin<FriendDatas> dFriendDatas;
  static inline PerLogin<OtherUserDatas> dRecommendFriends;
  static inline PerLogin<OtherUserDatas> dRecommendGuildFriends;
  static inline PerLogin<RequestFriendHeroDatas> lRequestFriendHeroDatas;  // heroes offered for the next battle
  static inline PerLogin<ChatUserBlockDatas> dChatUserBlockDatas;

  // --- Guild
  static inline PerLogin<GuildData> sGuildData;
  static inline PerLogin<GuildDatas> mRecommendGuildData;
  static inline PerLogin<GuildDatas> mJoinStatusGuildData;
  static inline PerLogin<GuildDatas> mInviteStatusGuildData;
  static inline PerLogin<RankingDatas> lGuildWorldRankingData;
  static inline PerLogin<RankingDatas> lGuildDungeonWorldRankingData;
  static inline PerLogin<RankingDatas> lGuildPVPRankingData;
  static inline PerLogin<UserChatDatas> lGuildBoardChatData;
  static inline PerLogin<GuildDungeonDatas> mMyGuildDungeonDatas;
  static inline PerLogin<GuildDonationShopDatas> mMyGuildDonationShopDatas;
  static inline PerLogin<GuildBuyDonationDatas> mGuildBuyDonationDatas;

  // --- Guild war
  static inline PerLogin<GuildPVPMatchData> sMyGuildPVPMatchData;
  static inline PerLogin<GuildPVPGuildData> sMyGuildPVPGuildData;
  static inline PerLogin<GuildPVPGuildData> sOtherGuildPVPGuildData;
  static inline PerLogin<GuildPVPGuildDatas> lLastMatchGuildPVPGuildData;
  static inline PerLogin<GuildPVPSimpleUserDatas> lMyGuildPVPSimpleUserDatas;
  static inline PerLogin<GuildPVPSimpleUserDatas> lOtherGuildPVPSimpleUserDatas;
  static inline PerLogin<GuildPVPUserData> sMyGuildPVPUserData;
  static inline PerLogin<GuildPVPUserData> sSelectGuildPVPUserData;          // to be attacked
  static inline PerLogin<GuildPVPUserResultDatas> lGuildPVPUserResultDatas;  // attacks on the selected member
  static inline PerLogin<GuildPVPUserResultDatas> lGuildPVPBattleRecordDatas;

  // --- Events
  static inline PerLogin<GMEventDatas> lGMEventDatas;
  static inline PerLogin<BannerDatas> lBannerDatas;
  static inline PerLogin<NoticeDatas> lNoticeDatas;
  static inline Kept<CapsuleMachineData> sCapsuleMachineData;
  static inline Kept<EventGachaData> sEventGachaData;
  static inline Kept<EventBingoData> sEventBingoData;
  static inline Kept<EventMarbleData> sEventMarbleData;
  static inline Kept<EventDravelPassData> sEventDravelPassData;
  static inline Kept<EventSnowData> sEventSnowData;
  static inline Kept<EventSnowRankingDataCollection> sEventSnowRankingDataCollection;
  static inline Kept<EventTournamentDatas> lEventTournamentDatas;
  static inline Kept<EventTournamentDatas> lEventTournamentCharDatas;  // the player's own votes
  static inline Kept<ListInventoryDatas> lAddThrowEventRewardInventoryDatas;

  // --- Numbers of rankings, until the next login
  static inline std::int32_t nCurrentArenaRankMasterGradeUserCount = 0, nPrevArenaRankMasterGradeUserCount = 0;
  static inline std::int32_t nPrevTowerHardFloor = 0, nPrevTowerHardRanking = 0, nPrewTowerHardRankingRatio = 0;
  static inline std::int32_t nTowerHardTotalRankingCount = 0;

  // --- When the server was asked last (server time), so that it is not asked too often; until the next login
  static inline std::int32_t m_SendDFriendListUpdateTime = 0, m_SendTowerStageInfoUpdateTime = 0,
                             m_SendTowerHardStageInfoUpdateTime = 0, m_SendArenaListUpdateTime = 0,
                             m_SendMyGuildUpdateTime = 0, m_SendGuildDonationShopListUpdateTime = 0,
                             m_SendGuildPVPBattleRecordUpdateTime = 0, m_SendGuildPVPAutoUpdateTime = 0;
  static inline std::int32_t m_FirstSendTowerStageClearDeck = 0;  // 1: the decks have come
  static inline bool m_SendMyGuildUpdateFlag = false;             // ask at the next chance, however soon
  static inline std::int32_t m_RefreshFriendHero = 1, m_RefreshNoramUserHero = 1;  // 1: ask for helper heroes again

  // --- Choices of the player, until the next login
  static inline StageGameSpeedType m_eSaveIngameSpeed = StageGameSpeedType::SPEED_1;
  static inline bool m_bSaveIngameAuto = false, m_bSaveDrawPlayTimeUI = false;
  static inline std::int32_t m_nSelectChattingTab = 0;
  static inline bool m_bAreaClickSelectExplore = false;  // a click on a story area has opened the choice of stages

  // --- Kept
  static inline StageGameCameraMovingType m_eSaveIngameCameraMoving = StageGameCameraMovingType::Only_CutScene;
  static inline std::int32_t m_nExplore_Difficulty = 1;
  static inline DateTime m_SendDailyUpdateTime;  // of the region; the last daily request or login
  static inline bool m_isShowReviewPopup = false;
  static inline std::int32_t m_isShowConsecutiveLoginEvent = 0;
};
}  // namespace NetworkModule
