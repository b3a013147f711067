/*
 * Ranks the members of one side by score and shows how the attacks of each went. MakeItemList
 * joins each member with his totals and sorts the rows; ShowCard then fills a card from its row
 * and gives it a click handler. A tap runs that handler, which opens the member's report.
 */
#include "modes/guildwar/records/GuildBattleResultList.h"

#include <algorithm>

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/records/GuildBattleReportList.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/GuildWarMembers.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(GuildBattleResultCard);
REGISTER_COMPONENT(GuildBattleResultList);

void GuildBattleResultList::Describe(Fields& f) {
  CardList::Describe(f);
  // The layout's currentWarSlotType chooses the side, so the same class serves both.
  FIELDS(f, guildUserReport, currentWarSlotType);
}

void GuildBattleResultCard::Describe(Fields& f) {
  FIELDS(f, BGPanel, MyBGPanel, reportScore, reportName, reportCount, reportWarResult);
  CALLS(f, OnClickSlotCard);
}

void GuildBattleResultCard::WarResult::Describe(Fields& f) { FIELDS(f, war_bg, war_change, war_lose, war_win); }

void GuildBattleResultCard::SetCardData(const SlotShowData& data, std::int32_t slotSeqNo,
                                        std::function<void()> clicked) {
  slotClickHandler = std::move(clicked);
  SetUI_ActiveSelf(MyBGPanel, data.member->sUserName == UserData::sCharacterData->Name);
  SetUI_ActiveSelf(BGPanel, slotSeqNo % 2 != 0);
  SetUI_Text(reportName, data.member->sUserName);
  SetUI_TextNumber(reportScore, data.totals.totalGetScore);
  SetUI_TextNumber(reportCount, data.totals.totalDefenseSueccssCount);
  ShowAttacks(data.totals);
}

// Needs SetCardData to have run, because an empty handler would throw.
void GuildBattleResultCard::OnClickSlotCard() { slotClickHandler(); }

// Aligns the attacks made to the right. With three slots, three results and one attack made, i = 0
// and 1 give -2 and -1, which are still to be made, and i = 2 gives result 0. totalAttackerCount
// must not exceed the size of aResult, since it sets the highest index read.
void GuildBattleResultCard::ShowAttacks(const GuildPVPUserTotals& totals) {
  const auto shown = static_cast<std::int32_t>(std::min(reportWarResult.size(), totals.aResult.size()));
  for (std::int32_t i = 0; i < std::ssize(reportWarResult); ++i) {
    const std::int32_t attack = totals.totalAttackerCount + i - shown;
    // DRAW also stands in for an attack not yet made and for a slot beyond those shown, so both
    // get the same war_change mark as a real draw.
    const _tagGAME_RESULT_TYPE result = i < shown && attack >= 0 ? totals.aResult[attack] : _tagGAME_RESULT_TYPE::DRAW;
    const WarResult& slot = reportWarResult[i];
    SetUI_ActiveSelf(slot.war_bg, i < shown);
    SetUI_ActiveSelf(slot.war_win, result == _tagGAME_RESULT_TYPE::WIN);
    SetUI_ActiveSelf(slot.war_lose, result == _tagGAME_RESULT_TYPE::LOSE);
    SetUI_ActiveSelf(slot.war_change, result != _tagGAME_RESULT_TYPE::WIN && result != _tagGAME_RESULT_TYPE::LOSE);
  }
}

std::int32_t GuildBattleResultList::MakeItemList() {
  listShowData.clear();
  for (const auto& member : GuildWar::MembersOf(currentWarSlotType).Datas)
    listShowData.push_back({member, UserData::lGuildPVPBattleRecordDatas->GetUserData(member->nCSN)});
  // Highest score first. The sort is stable, so equal scores keep the members' order: 5, 8, 5
  // becomes 8, then the first 5, then the second.
  std::ranges::stable_sort(listShowData, std::greater(), [](const auto& row) { return row.totals.totalGetScore; });
  return ShowRows(listShowData.size());
}

bool GuildBattleResultList::ShowCard(Object* card, std::int32_t index) {
  const auto& row = listShowData[index];
  // The handler holds its own pointer to the member, not a reference to the row, which would
  // dangle once MakeItemList rebuilds the list. It also holds this list, which must still exist
  // when the card is tapped.
  card->Get<GuildBattleResultCard>()->SetCardData(
      row, index, [this, member = row.member] { guildUserReport->ShowUserReport(*member); });
  return true;
}
