/*
 * Keeps the packet numbers of both directions and their readable names in step by writing them
 * once, in a list macro that is expanded three times. The first expansion gives the requests, the
 * second the answers and the third a table from which NameOf reads names for the log. Two pairs
 * are spelled differently as request and answer, so they stand outside the list and are written by
 * hand in all three places. The macro is undefined after the table, so whatever needs the whole
 * list has to be expanded before that point.
 */
#pragma once

#include <cstdint>

/// The packets of the game server and of the chat server. One number serves a request (CI_) and its answer (IC_); a few
/// answers are also sent unasked. It is the first word of every frame's body.
namespace PacketProtocol {
// PacketSocket::Write passes this to Pack, which XORs it with the upper half of the sending key.
// With an upper half of 7, 42 goes out as 45.
enum EPACKET_VERSION : std::int32_t { PACKET_VER = 42 };

// clang-format off
#define PACKET_IDS(ID) \
  /* Session and account */ \
  ID(Init, -1) ID(PostLogin, 0) ID(ReLogin, 1) ID(PreLogin, 2) ID(NewCharacter, 3) ID(SecuritySeed, 4) \
  ID(UpdateValue, 5) ID(ChangeDevice, 6) ID(ChangeName, 7) ID(ChangePassword, 8) ID(ChangeLanguage, 9) \
  ID(ChangeGlimoID, 10) ID(Option, 11) ID(BindSNS, 12) ID(Resign, 13) ID(Coupon, 14) ID(GetBuyCrystal, 15) \
  ID(Rift_Push_Option, 16) \
  /* Items, shop and summons */ \
  ID(HeroGacha, 100) ID(HeroMix, 101) ID(ItemDraw, 102) ID(HappyTime, 103) ID(ItemUse, 104) ID(ItemSell, 105) \
  ID(ItemSellAll, 106) ID(ItemCompose, 107) ID(HeroSelectScore, 108) ID(ShopList, 109) ID(ItemBuy, 110) \
  ID(Purchase, 111) ID(SilverStoreList, 112) ID(SilverStoreBuy, 113) ID(SilverStoreOpenSlot, 114) \
  ID(ItemDeCompose, 115) \
  /* Mail */ \
  ID(MailList, 200) ID(MailDelete, 201) ID(MailWrite, 202) ID(MailTakeGift, 203) ID(MailTakeGiftAll, 204) \
  ID(MailTakeFriendPointAll, 205) ID(MailRead, 206) \
  /* Friends */ \
  ID(FriendList, 300) ID(FriendInvite, 301) ID(FriendCancel, 302) ID(FriendAgree, 303) ID(FindFriend, 304) \
  ID(RecommendFriend, 305) ID(SendFriendPoint, 306) ID(SendFriendPointAll, 307) ID(FriendAllCancel, 308) \
  ID(FriendHeroList, 309) \
  /* Stages and rift dungeons */ \
  ID(StartExploreStage, 400) ID(CancelCrashStartExplore, 401) ID(ExploreStageResult, 402) ID(RiftList, 403) \
  ID(RiftUserList, 404) \
  /* Heroes */ \
  ID(LevelUpHero, 500) ID(SellHero, 501) ID(UpgradeHeroSlot, 502) ID(UpgradeHeroStorageSlot, 503) \
  ID(GradeUpHero, 504) ID(GradeUpHeroes, 505) ID(AwakenHero, 506) ID(HeroSkillLevelUp, 507) ID(HeroLock, 508) \
  ID(ChangeDefenderHero, 509) ID(HeroDataInfo, 510) ID(GetHeroStorage, 511) ID(UseHeroStorage, 512) \
  ID(GetHeroTrainning, 513) ID(UseHeroTrainning, 514) ID(StartHeroTrainning, 515) ID(CostumeHero, 516) \
  /* Runes */ \
  ID(RuneEquip, 600) ID(RuneUnEquip, 601) ID(HeroRuneUpgrade, 602) ID(InventoryRuneUpgrade, 603) \
  ID(HeroRuneLock, 604) ID(InventoryRuneLock, 605) ID(InventoryDataInfo, 606) ID(RuneEquipAll, 607) \
  ID(InventoryRuneAmplify, 608) ID(InventoryRuneConvert, 609) ID(HeroRuneAmplify, 610) ID(HeroRuneConvert, 611) \
  /* Quests */ \
  ID(SendQuestData, 700) ID(QuestReward, 701) ID(MainQuestReward, 702) ID(HeroCollectionReward, 703) \
  ID(ChangeChallengeMission, 704) \
  /* Guild, other users, guild dungeon and guild war */ \
  ID(CreateGuild, 800) ID(JoinGuild, 801) ID(AcceptJoinGuild, 802) ID(InviteGuild, 803) \
  ID(AcceptInviteGuild, 804) ID(ExileGuild, 805) ID(FindGuild, 806) ID(RecommendGuild, 807) \
  ID(Filter_RecommendGuild, 808) ID(ChangeGuildInfo, 809) ID(GuildInfo, 810) ID(MyGuildInfo, 811) \
  ID(GuildSendChat, 812) ID(GuildGetChat, 813) ID(GuildBreak, 814) ID(GuildAuthority, 815) ID(GuildRanking, 816) \
  ID(RecommendGuildFriend, 817) ID(GuildUpdateData, 818) ID(GuildJoinAllCancel, 819) \
  ID(OtherUserDetailInfo, 820) ID(GuildStartDungeon, 830) ID(GuildDungeonResult, 831) \
  ID(GuildDonationShopList, 832) ID(GuildDonation, 833) ID(EnterGuildPVP, 835) ID(GuildPVP_Matching, 836) \
  ID(GuildPVP_Cancel_Matching, 837) ID(GuildPVP_Detail_UserInfo, 838) ID(Guild_PVP_Start, 839) \
  ID(GuildPVP_Result, 840) ID(GuildPVP_DeckData, 841) ID(GuildPVP_Tower_LevelUp, 842) \
  ID(GuildPVP_CancelCrash, 843) ID(GuildPVP_SyncData, 844) ID(GuildPVP_ResultInfo, 845) \
  ID(GuildPVP_BattleRecord, 846) ID(GuildPVP_Auto, 847) \
  /* Tutorial and request missions */ \
  ID(TutorialComplete, 850) ID(RequestMission_Refresh, 860) ID(RequestMission_Start, 861) \
  ID(RequestMission_Cancel, 862) ID(RequestMission_GetReward, 863) \
  /* Hero statistics */ \
  ID(StageClear_HeroDeck_Stats, 870) ID(HeroStatsMessageInfo, 900) ID(HeroStatsMessageLike, 910) \
  /* Arena */ \
  ID(Arena_Match_Create, 950) ID(Arena_Match_List, 951) ID(Arena_Start, 952) ID(Arena_Result, 953) \
  ID(Arena_Save_Defense_Deck, 954) ID(Arena_LevelUp_Tower, 955) ID(Arena_RankingAndRecord, 956) \
  ID(Arena_Revenge_Data, 957) \
  /* Tower */ \
  ID(TowerMode_Info, 970) ID(TowerMode_Hard_Info, 971) ID(TowerMode_Hard_Ranking, 972) \
  ID(TowerMode_Normal_Clear_Deck, 973) ID(TowerMode_Hard_MyRanking, 974) \
  /* Mini-games and events */ \
  ID(MiniGame_Result, 980) ID(CapsuleMachine, 990) ID(EventGacha, 991) ID(EventGachaNext, 992) \
  ID(EventSelectHero, 993) ID(EventBingo, 994) ID(EventMarble, 995) ID(EventSnow, 996) ID(EventSnowReset, 997) \
  ID(EventSnowRanking, 998) ID(EventDravelPassReward, 999) ID(NotUsePacket, 1000) \
  ID(EventTournamentGetData, 1001) ID(EventTournamentVote, 1002) \
  /* Boss raid */ \
  ID(BossRaidStartDungeon, 1100) ID(BossRaid_Ranking, 1101) ID(BossRaid_FindRankUser, 1102) \
  ID(BossRaid_DeckUse, 1103) ID(BossRaid_Result, 1104) ID(BossRaid_Dungeon, 1105) \
  /* Reports and blocks */ \
  ID(ReportHackUser, 1900) ID(ChatUserBlock, 1901) \
  /* Chat connection */ \
  ID(ChatLogin, 2000) ID(ChangeChatRoom, 2001) ID(ChatMessage, 2002) ID(SyncChatMessage, 2003) \
  ID(ChatGuildDeleteMember, 2004) ID(ChatHeartBeat, 2005) ID(ChatUserTalk, 2006) ID(HiddenChatMessage, 2007) \
  ID(GM_ChatMessage, 2008) \
  /* Test devices */ \
  ID(CheckTestDevice, 9999)
// clang-format on

enum ECLIENTINTER : std::int32_t {
// ID(RuneEquip, 600) becomes CI_RuneEquip = 600 here and IC_RuneEquip = 600 below. ID is redefined
// for each expansion and means nothing outside it.
#define ID(name, number) CI_##name = number,
  PACKET_IDS(ID)
#undef ID
      CI_Hero_Stats = 880,
  // By hand, because the answer is called IC_HeroStatsMessageWrite, without the underscores that
  // the list would give both sides. Another pair of this kind needs a line in each enum and one in
  // Names::all, otherwise NameOf returns "?" for it.
  CI_Hero_Stats_Message_Write = 890,
};
// The underlying type has to stay the one declared ahead in OutPacket.h, or the two declarations
// no longer agree. Being fixed, it also allows a number read from the wire to be cast to this enum
// even when no packet has it, as HandlePacket does.
enum EINTERCLIENT : std::int32_t {
#define ID(name, number) IC_##name = number,
  PACKET_IDS(ID)
#undef ID
      IC_HeroStats = 880,
  IC_HeroStatsMessageWrite = 890,
};

namespace Names {
// One row serves both directions, since a request and its answer share the number.
struct Entry {
  std::int32_t id;
  const char *request, *answer;
};
// ID(MailList, 200) becomes {200, "CI_MailList", "IC_MailList"}. The rows follow the list and not
// the numbers, with 880 and 890 after 9999, so a binary search would not work here.
inline constexpr Entry all[] = {
#define ID(name, number) {number, "CI_" #name, "IC_" #name},
    PACKET_IDS(ID)
#undef ID
        {880, "CI_Hero_Stats", "IC_HeroStats"},
    {890, "CI_Hero_Stats_Message_Write", "IC_HeroStatsMessageWrite"},
};
}  // namespace Names
#undef PACKET_IDS

/// "CI_RuneEquip", "IC_RuneEquip"; "?" for a number that is none.
constexpr const char* NameOf(ECLIENTINTER request) {
  // Walks the table from the start, and the first row with the number wins. If two packets were
  // given the same number, the enums would still compile, but the later name would never be shown.
  for (const Names::Entry& known : Names::all)
    if (known.id == request) return known.request;
  // Reached for gaps such as 834, so callers can put the result into a text without testing for
  // null.
  return "?";
}
// The enum type of the argument chooses the overload: 880 gives "IC_HeroStats" here and
// "CI_Hero_Stats" above. A plain integer has to be cast first.
constexpr const char* NameOf(EINTERCLIENT answer) {
  for (const Names::Entry& known : Names::all)
    if (known.id == answer) return known.answer;
  return "?";
}
}  // namespace PacketProtocol
