/*
 * Runs a window with tabs for rankings and one for rewards, whose lists are built here and then
 * read row by row through GetRankingData and GetRewardData. The rankings come from the server:
 * OnSet asks for them, and the answer sets isRcvRankData and redraws. Until then the ranking page
 * stays hidden, while the rewards come from a table and can be shown at once. Opening, changing
 * tabs and the answer all go through MakeItemList, which draws whichever tab is selected.
 */
#include "events/rankings/KxGamePopup_ThrowEventRank.h"

#include <algorithm>

#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Heroes.h"
#include "net/records/MiniGames.h"
#include "net/requests/events/EventBoards.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_ThrowEventRank);

void KxGamePopup_ThrowEventRank::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_TabMenu, m_RankingPage, m_RewardPage, m_empty, m_scrollView_Ranking, m_scrollView_Reward, m_emptyText);
  CALLS(f, OnTabValueChanged, OnButtonClose);
}

void KxGamePopup_ThrowEventRank::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_ThrowEventRank::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_ThrowEventRank::OnSet(const Value& data) {
  RvController::OnSet(data);
  // The tab is chosen before MakeItemList, which reads the selected tab back from the menu.
  UtilFunction::SetUI_ToggleIndex(m_TabMenu, std::int32_t(eTabMenu::WorldRanking));
  MakeItemList();
  // Rankings are asked for until one answer has arrived. The flag isn't cleared here, so setting
  // the window again after that uses the data already held.
  if (!isRcvRankData) Net::SendPacket_EventSnowRanking();
}

void KxGamePopup_ThrowEventRank::OnTabValueChanged() { MakeItemList(); }

void KxGamePopup_ThrowEventRank::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                       std::int32_t nResult,
                                                                       UtilEventManager::ListParams) {
  // Just a result of 0 counts as success. After any other the flag stays unset, and the next OnSet
  // asks again.
  if (packet != PacketProtocol::IC_EventSnowRanking || nResult != 0) return;
  isRcvRankData = true;
  MakeItemList();
}

void KxGamePopup_ThrowEventRank::MakeItemList() {
  const std::int32_t index = UtilFunction::GetUI_ToggleIndex(m_TabMenu);
  // Below 0 no tab is selected, and the window is left as it is.
  if (index < 0) return;
  // The position of the toggle is the tab's value, and MakeRanking uses that value again to fetch
  // the records. The order of the tabs and the numbers of the enum have to stay in step.
  const auto tab = eTabMenu(index);
  m_RankingPage->SetActive(tab != eTabMenu::Reward && isRcvRankData);
  m_RewardPage->SetActive(tab == eTabMenu::Reward);
  if (tab == eTabMenu::Reward)
    MakeRewards();
  else if (isRcvRankData)
    MakeRanking(tab);
}

void KxGamePopup_ThrowEventRank::MakeRanking(eTabMenu tab) {
  constexpr std::int32_t beingCounted = 21604, notPlayedYet = 21605, noGuild = 21639;
  const auto records = UserData::sEventSnowRankingDataCollection->GetEventSnowRankingDatas(std::int32_t(tab));
  // The old lines go first, so a tab without records ends up empty and not with the lines of the
  // tab before. The assignment copies the list, so sorting it and adding a line leave the order of
  // the records unchanged.
  lRankingSlotShowDatas.clear();
  if (records) lRankingSlotShowDatas = records->Datas;
  // Lines of equal rank keep the order in which they were stored.
  std::ranges::stable_sort(lRankingSlotShowDatas, {}, [](const auto& line) { return line->nRanking; });

  const bool isWorld = tab == eTabMenu::WorldRanking, isGuild = tab == eTabMenu::GuildRanking;
  const bool hasPlayed = UserData::sEventSnowData->nTotalScore > 0;
  // This asks whether there is anyone to be compared with: a guild for the guild tab, otherwise at
  // least one accepted friend. The world tab gets a value too, but doesn't use it.
  const bool hasCompany = isGuild ? UserData::sCharacterData->GuildSN > 0
                                  : UserData::dFriendDatas->GetStatusCount(_tagFRIENDSTATUS::ACCEPTED) > 0;
  const bool isListed = records && records->GetData(UserData::sCharacterData->CSN);
  // The player is added to a guild or friend list that doesn't have them yet. With no score and
  // nobody else listed no line is added, so that the empty list can tell the player why.
  if (!isWorld && hasCompany && !isListed && (hasPlayed || !lRankingSlotShowDatas.empty())) AddOwnLine();

  // The text is set in any case but belongs to the empty list. On the guild tab, a player with a
  // score and a guild normally has a line of their own, so an empty list there is put down to
  // having no guild.
  const std::int32_t reason = isWorld ? beingCounted : !hasPlayed ? notPlayedYet : isGuild ? noGuild : beingCounted;
  m_empty->SetActive(lRankingSlotShowDatas.empty());
  UtilFunction::SetUI_Text(m_emptyText, ResManagerMessage::GetMsg(reason));
  m_scrollView_Ranking->Setup(std::int32_t(lRankingSlotShowDatas.size()));
}

void KxGamePopup_ThrowEventRank::AddOwnLine() {
  constexpr std::int32_t notRankedYet = -1;
  const CharacterData& me = *UserData::sCharacterData;
  const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(me.DefenderHero);
  // The line shows the defending hero, so without one there is nothing to add.
  if (!hero) return;
  const auto line = Make<EventSnowRankingData>();
  line->nCSN = me.CSN;
  // A player who has scored but isn't listed gets -1, a marker and not a score. One who hasn't
  // scored gets a true 0.
  line->nScore = UserData::sEventSnowData->nTotalScore > 0 ? notRankedYet : 0;
  line->sName = me.Name;
  line->nHeroIndex = hero->HeroID;
  line->nPlayerExp = me.PlayerExp;
  line->FindBaseData();
  // This happens after the sort, so the player's own line stands last and needs no rank.
  lRankingSlotShowDatas.push_back(line);
}

// Rows keep the order in which the table gives them. The list has to be full before Setup is told
// its size, as positions in the scroll view refer to it.
void KxGamePopup_ThrowEventRank::MakeRewards() {
  lRewardSlotShowDatas.clear();
  for (const auto& [key, row] : DataItem_Event_Throw_Rank_Reward::Instance()->GetResEnumerator())
    lRewardSlotShowDatas.push_back(row);
  m_scrollView_Reward->Setup(std::int32_t(lRewardSlotShowDatas.size()));
}

// The number is a position in the list as it is shown, counted from 0, and not a rank. Outside the
// list the answer is null, which callers have to expect, as the list changes length from tab to
// tab.
Ptr<EventSnowRankingData> KxGamePopup_ThrowEventRank::GetRankingData(std::int32_t seqNo) const {
  return seqNo >= 0 && seqNo < std::ssize(lRankingSlotShowDatas) ? lRankingSlotShowDatas[std::size_t(seqNo)] : nullptr;
}

DataItem_Event_Throw_Rank_Reward::Row KxGamePopup_ThrowEventRank::GetRewardData(std::int32_t seqNo) const {
  return seqNo >= 0 && seqNo < std::ssize(lRewardSlotShowDatas) ? lRewardSlotShowDatas[std::size_t(seqNo)] : nullptr;
}
