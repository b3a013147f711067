/*
 * Turns the raid rankings held by the session into the lines of a list and shows a notice when
 * there are none. The page passes an element and a mode to the list, which looks up the matching
 * ranking, wraps its entries as show data, sorts and numbers them, and then has its rows shown.
 * The number of lines comes back to the page and decides whether the empty panel appears.
 */
#include "modes/raid/BossRaidRankingList.h"

#include <algorithm>
#include <iterator>

#include "cards/stage/StageMessage.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/raid/SlotBossRaidRankingCard.h"
#include "net/records/BossRaid.h"
#include "net/session/Held.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(BossRaidRankingListRow);
REGISTER_COMPONENT(KxGamePopup_BossRaid_RankingPage);
REGISTER_COMPONENT(BossRaidRankingList);

// The rows of the table follow the element numbers from 1, and the columns follow the values of
// RaidRankingMode, so neither order may change alone. Element 3 with Own reads held[2][1], the
// player's own nature ranking. KxGamePopup_BossRaid_Ranking::OnDisable counts elements upwards
// until this returns null.
BossRaidRankingDatas* BossRaidRankingList::Source(std::int32_t element, RaidRankingMode mode) {
  const NetworkModule::Kept<BossRaidRankingDatas>* const held[][3] = {
      {&UserData::dBossRaidWaterRankingDatas, &UserData::dBossRaidWaterMyRankingDatas,
       &UserData::dBossRaidWaterFindRankUserDatas},
      {&UserData::dBossRaidFireRankingDatas, &UserData::dBossRaidFireMyRankingDatas,
       &UserData::dBossRaidFireFindRankUserDatas},
      {&UserData::dBossRaidNatureRankingDatas, &UserData::dBossRaidNatureMyRankingDatas,
       &UserData::dBossRaidNatureFindRankUserDatas},
      {&UserData::dBossRaidLightRankingDatas, &UserData::dBossRaidLightMyRankingDatas,
       &UserData::dBossRaidLightFindRankUserDatas},
      {&UserData::dBossRaidDarkRankingDatas, &UserData::dBossRaidDarkMyRankingDatas,
       &UserData::dBossRaidDarkFindRankUserDatas}};
  // Nothing has the value 3, one past the last column, so it has to be turned away before the
  // lookup.
  if (element < 1 || element > std::ssize(held) || mode == RaidRankingMode::Nothing) return nullptr;
  return held[element - 1][static_cast<std::size_t>(mode)]->Get().get();
}

std::int32_t BossRaidRankingList::MakeItemList(std::int32_t element, RaidRankingMode curMode) {
  // Emptied before the lookup, so a null source ends as an empty list and a count of 0.
  listShowData.clear();
  if (const BossRaidRankingDatas* const source = Source(element, curMode))
    for (const auto& [csn, run] : source->Datas)
      listShowData.push_back(Make<RaidRankShowData>(
          RaidRankShowData{*run, -1, curMode == RaidRankingMode::Own, curMode == RaidRankingMode::Found}));
  // Being stable, the sort leaves equal scores in the order in which the session holds them.
  std::ranges::stable_sort(listShowData, std::greater(),
                           [](const auto& line) { return line->rankingData.nDungeonBestScore; });
  std::int32_t count = 0;
  // Numbered after sorting, so slotSeqNo is the place in the list: scores 50, 90, 70 become 90
  // with 0, 70 with 1 and 50 with 2.
  for (const auto& line : listShowData) line->slotSeqNo = count++;
  // Back to the top, or the offset from scrolling through the former list would remain.
  tabScroll->object->Get<ScrollView>()->Content()->SetAnchoredPosition({});
  ShowRows(listShowData.size());
  return count;
}

bool BossRaidRankingList::ShowCard(Object* card, std::int32_t index) {
  return Bind<SlotBossRaidRankingCard>(card, listShowData, index);
}

void KxGamePopup_BossRaid_RankingPage::Describe(Fields& f) { FIELDS(f, bossRankItemList, emptyPanel, emptyPanelText); }

void KxGamePopup_BossRaid_RankingPage::UpdateBossRaidRank(std::int32_t element, RaidRankingMode curMode) {
  // The call in the condition is also what rebuilds the list.
  UtilFunction::SetUI_ActiveSelf(emptyPanel, bossRankItemList->MakeItemList(element, curMode) == 0);
  ModeScreens::UseRegionLogo(emptyPanel);
  // Found and Nothing get the "nobody found" text, World and Own the "no ranking" one.
  UtilFunction::SetUI_Text(emptyPanelText,
                           ResManagerMessage::GetMsg(curMode >= RaidRankingMode::Found ? StageMessage::nobodyFound
                                                                                       : StageMessage::noRanking));
}
