/*
 * Moves guilds and their donations over the wire and keeps the conquest points of the player's own
 * guild in step with the player's data. Points change by reading a guild or through ChangeMoney,
 * and both paths end by passing the new total to myUserInfo.
 */
#include "net/records/Guild.h"

#include <algorithm>

#include "data/general/DataMain_Config.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/session/UserData.h"
#include "net/wire/Sum.h"

using NetworkModule::UserData;

void GuildData::fields(Wire& w) {
  w(GuildSN)(GuildMasterCSN)(GuildMemberCount)(Language)(JoinType)(EmblemType)(Status)(GuildExp);
  w(RaidSeasonScore)(RaidTotalScore)(GuildScore)(GuildTotalScore)(PrevAttendantCount)(NowAttendantCount);
  w(DailyInitGMTime)(GuildConquestPoint)(GuildDeportCount)(GuildRiftRunoutTime)(GuildPVPKey)(GuildPVPScore);
  w(GuildPVPWinCount)(GuildPVPLoseCount)(GuildPVPDrawCount)(GuildPVPAuto)(GuildName)(Message)(sGuildNotice);
  w(GuildMasterName)(dMemberDatas);
  // Guilds of other players are read through here too, and their points must not replace the
  // player's.
  if (w.IsReading() && IsMine()) UserData::myUserInfo->MyPoint_Conquest(GuildConquestPoint);
}

bool GuildData::IsMine() const { return GuildSN == UserData::sCharacterData->GuildSN; }

std::int32_t GuildData::GetGuildAttendanceCount() const {
  std::int32_t count = 0;
  // With a DailyInitGMTime of 5000, an accepted member's time of 4999 counts, while 0 and 5000
  // don't. The result is capped at the configured capacity.
  for (const auto& [csn, member] : dMemberDatas->Datas)
    count += member->Status == _tagFRIENDSTATUS::ACCEPTED && member->GuildAttendanceTime >= 1 &&
             member->GuildAttendanceTime < DailyInitGMTime;
  return std::min(count, DataMain_Config::GetConfigInt("c_guild_default_capacity"));
}

void GuildData::AddGuildMoney(const InventoryData& sData) { ChangeMoney(sData, sData.Amount); }
// Widened before the sign changes, as the negative of the lowest 32-bit number doesn't fit in 32
// bits.
void GuildData::UseGuildMoney(const InventoryData& sData) { ChangeMoney(sData, -std::int64_t{sData.Amount}); }

void GuildData::ChangeMoney(const InventoryData& sData, std::int64_t amount) {
  constexpr std::int32_t guildCoin = 5;
  if (!IsMine() || sData.ItemID != guildCoin) return;
  Records::Add(GuildConquestPoint, amount);
  UserData::myUserInfo->MyPoint_Conquest(GuildConquestPoint);
}

void GuildBuyDonationData::fields(Wire& w) {
  w(SN)(BuyCSN)(BuyTime)(DonationGrade)(DonationIndex)(DonationBuyCount)(Name);
}

void GuildDonationShopData::fields(Wire& w) { w(DonationGrade)(DonationIndex)(DonationBuyCount); }
