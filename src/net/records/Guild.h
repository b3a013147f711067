#pragma once

#include "net/records/Friends.h"
#include "net/records/Shop.h"
#include "net/wire/Record.h"

struct InventoryData;

struct GuildData : Record<GuildData> {
  std::int32_t GuildSN = 0, GuildMasterCSN = 0, GuildMemberCount = 0, Language = 0;
  std::int32_t JoinType = 0;  // 0: anybody may join at once
  std::int32_t EmblemType = 0;
  std::int32_t Status = 0;  // not 0: the player has asked already
  std::int32_t GuildExp = 0, RaidSeasonScore = 0, RaidTotalScore = 0, GuildScore = 0, GuildTotalScore = 0,
               PrevAttendantCount = 0, NowAttendantCount = 0;
  std::int32_t DailyInitGMTime = 0;  // server time of the daily reset
  std::int32_t GuildConquestPoint = 0, GuildDeportCount = 0, GuildRiftRunoutTime = 0, GuildPVPKey = 0,
               GuildPVPScore = 0, GuildPVPWinCount = 0, GuildPVPLoseCount = 0, GuildPVPDrawCount = 0;
  std::int32_t GuildPVPAuto = 0;  // 1 or more: looks for wars by itself
  std::string GuildName, Message, sGuildNotice, GuildMasterName;
  Ptr<FriendDatas> dMemberDatas = Make<FriendDatas>();

  std::int32_t SeasonScore = 0, GuildPVPRanking = 0;       // never sent
  Ptr<ShopBuyDatas> dShopBuyDatas = Make<ShopBuyDatas>();  // of the guild's shop; sent apart

  Ptr<FriendData> GetGuildMemberData(std::int32_t nCSN) const { return dMemberDatas->GetData(nCSN); }
  std::int32_t GetGuildMemberCount(_tagFRIENDSTATUS eType) const { return dMemberDatas->GetStatusCount(eType); }
  std::int32_t GetGuildAttendanceCount() const;
  /// Guild coins that the player's own guild has won or spent; other items change nothing.
  void AddGuildMoney(const InventoryData& sData);
  void UseGuildMoney(const InventoryData& sData);

  void fields(Wire& w);

 private:
  bool IsMine() const;
  void ChangeMoney(const InventoryData& sData, std::int64_t amount);
};

struct GuildDatas : RecordMap<GuildDatas, GuildData, &GuildData::GuildSN> {};

struct GuildDataList : RecordList<GuildDataList, GuildData, &GuildData::GuildSN> {};

/// A donation by a member.
struct GuildBuyDonationData : Record<GuildBuyDonationData> {
  std::int32_t SN = 0, BuyCSN = 0, BuyTime = 0, DonationGrade = 0, DonationIndex = 0, DonationBuyCount = 0;
  std::string Name;

  void fields(Wire& w);
};

struct GuildBuyDonationDatas : RecordList<GuildBuyDonationDatas, GuildBuyDonationData, &GuildBuyDonationData::SN> {};

/// What the player has donated of a grade.
struct GuildDonationShopData : Record<GuildDonationShopData> {
  std::int32_t DonationGrade = 0, DonationIndex = 0, DonationBuyCount = 0;

  void fields(Wire& w);
};

struct GuildDonationShopDatas
    : RecordMap<GuildDonationShopDatas, GuildDonationShopData, &GuildDonationShopData::DonationGrade> {};
