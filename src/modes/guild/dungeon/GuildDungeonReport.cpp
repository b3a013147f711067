/*
 * Ranks a guild's members by their dungeon rounds and sums up the guild. MakeItemList gathers one
 * entry for each member, draws the summary and ends in SortReload, which orders the entries, gives
 * out ranks and shows the rows. ShowCard binds a card to its entry by index, so listShowData has
 * to keep its order while rows are on show.
 */
#include "modes/guild/dungeon/GuildDungeonReport.h"

#include <algorithm>

#include "data/guild/DataGuild_Guild_Level.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/requests/Friend.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(GuildDungeonReportCard);
REGISTER_COMPONENT(GuildDungeonReport);

void GuildDungeonReport::Describe(Fields& f) {
  CardList::Describe(f);
  FIELDS(f, summaryPanel, guildMark, guildName, guildLevel, countText, scoreText);
}

void GuildDungeonReportCard::Describe(Fields& f) {
  FIELDS(f, heroLv, heroName, rankingText, pointText, heroIcon, rankingImage, background, myMark);
  CALLS(f, OnClickSlotCard);
}

void GuildDungeonReportCard::SetCardData(const SlotShowData& data) {
  member_ = data.sFriendData;
  SetUI_Text(heroLv, Format("Lv.{0}", member_->friendLevel));
  SetUI_Text(heroName, member_->Name);
  SetUI_ImageEnabled(heroIcon, ResManager::GetResSprite(member_->GetHeroIcon()));
  Versus::ShowRank(rankingImage, rankingText, data.nRanking);
  // Rank 0 has no number to show. This comes after ShowRank so that it has the last word on the
  // text.
  if (data.nRanking < 1) SetUI_ActiveSelf(rankingText, false);
  SetUI_ImageEnabled(background, ResManager::GetResSprite(data.nRanking == 1 ? "bg_guild_list3" : "bg_guild_list2"));
  SetUI_Text(pointText, ResManagerMessage::GetMsg(GuildText::rounds, data.nGuildDungeonPoint));
  SetUI_ActiveSelf(myMark, member_->FriendCSN == UserData::sCharacterData->CSN);
}

void GuildDungeonReportCard::OnClickSlotCard() {
  if (member_->FriendCSN >= 1) Net::SendPacket_OtherUserDetailInfo(member_->FriendCSN, member_->Name);
}

std::int32_t GuildDungeonReport::MakeItemList(const GuildData& guild, std::int32_t nWeekType) {
  std::int32_t reportCount = 0;
  std::int64_t reportScore = 0;
  listShowData.clear();
  for (const Ptr<FriendData>& member : GuildRules::MembersOf(guild)) {
    // Two sums are kept because the guild's totals cover all days while the list may cover one.
    // With 5 rounds on day 1 and 3 on day 2, nWeekType 2 gives week 8 and chosen 3.
    std::int64_t week = 0, chosen = 0;
    for (const auto& [day, record] : member->mGuildDungeonDatas->Datas) {
      // A negative round counts as 0, so it can't lower either sum.
      const std::int32_t rounds = std::max(record->nShowGuildBestRound, 0);
      week += rounds;
      if (nWeekType == 0 || nWeekType == record->nWeekDay) chosen += rounds;
    }
    reportScore += week;
    // The comparison adds 1 or 0, so a member with rounds on several days is still one
    // participant.
    reportCount += week > 0;
    // The rank starts at 0, and SortReload replaces it for those with points.
    listShowData.push_back({member, chosen, 0});
  }
  SetUI_ActiveSelf(summaryPanel, nWeekType == 0);
  ShowGuildReport(guild, reportCount, reportScore);
  return SortReload();
}

bool GuildDungeonReport::ShowCard(Object* card, std::int32_t index) {
  return Bind<GuildDungeonReportCard>(card, listShowData, index);
}

void GuildDungeonReport::ShowGuildReport(const GuildData& guild, std::int32_t reportCount, std::int64_t reportScore) {
  SetUI_Text(guildName, guild.GuildName);
  Versus::ShowEmblem(guildMark, guild.EmblemType);
  SetUI_TextNumber(guildLevel, DataGuild_Guild_Level::Instance()->GetGuildExpLevel(guild.GuildExp));
  SetUI_Text(countText, ResManagerMessage::GetMsg(GuildText::participants, reportCount, guild.GuildMemberCount));
  SetUI_Text(scoreText, ResManagerMessage::GetMsg(GuildText::roundsInAll, reportScore));
}

std::int32_t GuildDungeonReport::SortReload() {
  // Highest points first; the stable sort keeps members with equal points in the order of the
  // guild's list.
  std::ranges::stable_sort(listShowData, std::greater(), &GuildDungeonReportCard::SlotShowData::nGuildDungeonPoint);
  // After the sort, the first entry without points ends the ranking, as those behind it have none
  // either and keep rank 0. Points of 9, 7, 7, 4 and 0 get the ranks 1, 2, 2, 4 and 0: a shared
  // rank uses up the places behind it.
  for (std::int32_t i = 0; i < std::ssize(listShowData) && listShowData[i].nGuildDungeonPoint > 0; ++i) {
    const bool isLevel = i > 0 && listShowData[i - 1].nGuildDungeonPoint == listShowData[i].nGuildDungeonPoint;
    listShowData[i].nRanking = isLevel ? listShowData[i - 1].nRanking : i + 1;
  }
  return ShowRows(listShowData.size());
}
