#include "net/records/Guild.h"

void GuildData::fields(Wire& w) {
  w(GuildSN)(GuildMasterCSN)(GuildMemberCount)(Language)(JoinType)(EmblemType)(Status)(GuildExp);
  w(RaidSeasonScore)(RaidTotalScore)(GuildScore)(GuildTotalScore)(PrevAttendantCount)(NowAttendantCount);
  w(DailyInitGMTime)(GuildConquestPoint)(GuildDeportCount)(GuildRiftRunoutTime)(GuildPVPKey)(GuildPVPScore);
  w(GuildPVPWinCount)(GuildPVPLoseCount)(GuildPVPDrawCount)(GuildPVPAuto)(GuildName)(Message)(sGuildNotice);
  w(GuildMasterName)(dMemberDatas);
}

void GuildBuyDonationData::fields(Wire& w) {
  w(SN)(BuyCSN)(BuyTime)(DonationGrade)(DonationIndex)(DonationBuyCount)(Name);
}

void GuildDonationShopData::fields(Wire& w) { w(DonationGrade)(DonationIndex)(DonationBuyCount); }
