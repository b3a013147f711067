/*
 * Builds a table that pairs each type named in ALL_RECORDS with a function that decodes one such
 * object from a packet and encodes it again. The list is an X macro: AllRecords() defines X,
 * expands the list once, and so gets the text of each name together with its own instance of
 * Recode. A caller picks an entry, hands it a packet holding the bytes of that type, and can
 * compare what comes back with what went in. Recode itself keeps nothing between calls, so entries
 * can be used in any order.
 */
#include "net/AllRecords.h"

#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Banners.h"
#include "net/records/BattleReport.h"
#include "net/records/BattleResult.h"
#include "net/records/BossRaid.h"
#include "net/records/Chat.h"
#include "net/records/Decks.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroStats.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/records/MiniGames.h"
#include "net/records/Missions.h"
#include "net/records/PlayTime.h"
#include "net/records/Quests.h"
#include "net/records/Ranking.h"
#include "net/records/Rifts.h"
#include "net/records/Runes.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/records/Tutorials.h"
#include "net/records/Values.h"
#include "net/wire/PacketProtocol.h"

namespace {
// T needs a default constructor, DecodeData for an InPacket and EncodeData for an OutPacket. No
// common base is asked for, so a listed type that lacks one of the three stops the build instead
// of failing at run time. A field that is read but not written again, or written in another order,
// shows as a difference in the returned bytes.
template <class T>
std::vector<std::uint8_t> Recode(InPacket& packet) {
  T record;
  record.DecodeData(packet);
  OutPacket out(PacketProtocol::CI_Init);
  // The reset stands between construction and encoding, so that the result begins with the record
  // and not with anything a packet made for a protocol may already hold.
  out.Reset();
  record.EncodeData(out);
  // The bytes are copied into a vector of their own, because the packet they were written to ends
  // with this function.
  return {out.Written().begin(), out.Written().end()};
}
}  // namespace

// clang-format off
#define ALL_RECORDS(X) \
  X(CharacterData) X(OptionData) X(TicketData) X(IndicatorData) X(MiniGameData) X(ItemDrawData) \
  X(SelectDeckHeroData) X(DeckData) X(InventoryData) X(HeroData) X(HeroBookData) X(HeroCollectionQuestData) \
  X(HeroCostumeData) X(HeroCostumeListDatas) X(HeroAccountStat) X(RuneData) X(RuneOptionData) \
  X(RuneUpgradeMileageData) X(HeroStatsData) X(HeroStatsMessageDatas) X(HeroStatsMessageData) \
  X(HeroRecommendRuneStatsData) X(HeroRecommendRuneStatsDatas) X(HeroRecommendRuneStatsMainOpData) \
  X(HeroRecommendRuneStatsMainOpDatas) X(BattleResultData) X(EndGameHeroUnitData) X(HeroUnitData) \
  X(LastBattleData) X(BossRaidDungeonData) X(BossRaidRankingData) X(BossRaidResultData) X(BossRaidDeckUseData) \
  X(ArenaData) X(ArenaMatchUserData) X(ArenaResultData) X(GuardTowerData) X(RankingData) X(HeroReportData) \
  X(BattleReportData) X(StageClearGrade) X(StageClearAreaProgressData) X(StageClearHeroDeckStatsData) \
  X(StageClearHeroDeckStatsDatas) X(SpecialDungeonTicketData) X(TowerStageData) X(TowerStageClearDeckUserData) \
  X(RiftDungeonData) X(RiftUserDungeonData) X(RiftDungeonAlarmData) X(BestPlayTimeData) \
  X(BestPlayTimeHeroDeckData) X(GuildPVPMatchData) X(GuildPVPGuildData) X(GuildPVPUserResultData) \
  X(GuildPVPSimpleUserData) X(GuildPVPUserData) X(GuildPVPHeroData) X(GuildPVPDeckData) X(GuildPVPTowerData) \
  X(GuildData) X(GuildBuyDonationData) X(GuildDonationShopData) X(FriendData) X(OtherUserData) \
  X(OtherUserDetailData) X(RequestFriendHeroData) X(MailData) X(ShopBuyData) X(SilverStoreData) \
  X(SilverStoreDatas) X(GuildDungeonData) X(QuestData) X(QuestValueData) X(PromotionMissionData) \
  X(ChallengeMissionData) X(RequestMissionData) X(RequestMissionResetData) X(GMEventData) X(CapsuleMachineData) \
  X(EventGachaData) X(EventBingoData) X(EventDravelPassData) X(EventMarbleData) X(EventSnowData) \
  X(EventSnowRankingData) X(EventSnowRankingDataCollection) X(EventTournamentData) X(HappyTimeData) \
  X(BannerData) X(NoticeData) X(UserChatData) X(ChatUserBlockData) X(ValueDatas) X(ListValueDatas) X(TimeDatas) \
  X(RuneOptionDatas) X(RuneDatas) X(RuneUpgradeMileageDatas) X(InventoryDatas) X(ListInventoryDatas) \
  X(DeckDatas) X(HeroDatas) X(HeroBookDatas) X(HeroCollectionQuestDatas) X(HeroCostumeDatas) X(HeroAccountStats) \
  X(HeroStatsLanguageMessageDatas) X(HeroStatsDatas) X(HeroSelectScoreDatas) X(HeroDrawDatas) \
  X(GuildPVPSimpleUserDatas) X(GuildPVPHeroDatas) X(GuildPVPDeckDatas) X(GuildPVPUserDatas) \
  X(BossRaidDungeonDatas) X(BossRaidRankingDatas) X(BossRaidResultDatas) X(BossRaidDeckUseDatas) \
  X(GuardTowerDatas) X(ArenaMatchUserDatas) X(ArenaResultDatas) X(RankingDatas) X(StageClearGrades) \
  X(StageClearAreaProgressDatas) X(StageClearStatStageDatas) X(SpecialDungeonTicketDatas) X(TowerStageDatas) \
  X(TowerStageClearDeckUserDatas) X(RiftDungeonDatas) X(RiftUserDungeonDatas) X(RiftDungeonAlarmDatas) \
  X(BestPlayTimeDatas) X(BestPlayTimeHeroDeckDatas) X(GuildPVPGuildDatas) X(GuildPVPUserResultDatas) \
  X(GuildDungeonDatas) X(FriendGuildDungeonDatas) X(FriendDatas) X(OtherUserDatas) X(RequestFriendHeroDatas) \
  X(RequestFriendHeroUseDatas) X(MailDatas) X(ShopBuyDatas) X(ShopDatas) X(GuildDatas) X(GuildDataList) \
  X(GuildBuyDonationDatas) X(GuildDonationShopDatas) X(TutorialCompleteDatas) X(QuestDatas) X(QuestValueDatas) \
  X(PromotionMissionDatas) X(ChallengeMissionDatas) X(RequestMissionDatas) X(GMEventDatas) \
  X(EventSnowRankingDatas) X(EventTournamentDatas) X(HappyTimeDatas) X(BannerDatas) X(NoticeDatas) \
  X(UserChatDatas) X(ChatUserBlockDatas) X(ItemDrawDatas) X(EndGameHeroUnitDatas) X(HeroUnitDatas) X(ValueData) \
  X(TimeData) X(HeroSelectScoreData) X(HeroDrawData) X(ShopData) X(TutorialCompleteData) \
  X(RequestFriendHeroUseData)
// clang-format on

const std::vector<Codec>& AllRecords() {
// X(MailData) becomes {"MailData", Recode<MailData>} and a comma; the comma after the last entry
// is allowed in a braced list. The name is a string literal, which lives as long as the program,
// so Codec can keep a bare pointer to it.
#define X(name) {#name, Recode<name>},
  // The vector is built on the first call and kept, in the order of the list. Later calls return
  // the same object, so references to it and its entries stay valid until the program ends. A new
  // record needs only its header and its name in the list.
  static const std::vector<Codec> all = {ALL_RECORDS(X)};
#undef X
  return all;
}
