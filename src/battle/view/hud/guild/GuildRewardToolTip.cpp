/*
 * Works out which coming round of a guild dungeon pays an extra reward and shows it, with a
 * foldable list of rounds near the current one. SetDungeonFloor gathers stage, week, round and
 * best round into a Run, Show picks the headline reward, and MakeList rebuilds the list; a press
 * only folds or unfolds it. Both look rewards up through RewardOfRound, where null means there is
 * nothing to show.
 */
#include "battle/view/hud/guild/GuildRewardToolTip.h"

#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/view/hud/guild/SlotGuildRewardCard.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/guild/DataGuild_Guild_Raid_AddReward.h"
#include "data/guild/DataGuild_Guild_Raid_RewardID.h"
#include "data/item/DataItem_Item.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "net/records/BattleResult.h"
#include "net/records/GuildDungeon.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::AddChild, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(GuildRewardToolTip);

namespace {
constexpr std::int32_t rewardInterval = 3;  // rounds

Ptr<ItemShowData> RewardOfRound(const GuildRewardToolTip::Run& run, std::int32_t round) {
  constexpr std::int32_t weeks = 10;
  const auto rewards = DataGuild_Guild_Raid_AddReward::Instance()->GetResource(run.stage, round);
  // The week indexes listWeekRewardData below, so values outside 0 to 9 are turned away first.
  if (!rewards || run.week < 0 || run.week >= weeks) return {};
  const auto reward = DataGuild_Guild_Raid_RewardID::Instance()->GetResource(rewards->listWeekRewardData[run.week]);
  const auto item = reward ? DataItem_Item::Instance()->GetResource(reward->excelData.itemid) : nullptr;
  return item ? Make<ItemShowData>(item) : nullptr;
}
}  // namespace

void GuildRewardToolTip::Describe(Fields& f) {
  FIELDS(f, prefabSlotGuildRewardCard, rewardContent, roundText, rewardItemCard);
  CALLS(f, SetDungeonFloor, OnClick_RewardButton);
}

void GuildRewardToolTip::SetDungeonFloor() {
  const GameManager* battle = GameManager::GetInstance();
  if (!battle || battle->m_eAreaModeType != AreaModeType::GuildDungeon) return object->SetActive(false);
  constexpr std::int32_t dungeonArea = 80000;
  const BattleResultData& result = *battle->m_sBattleResultData;
  const auto stage = DataStage_StageBase::Instance()->GetResource(result.nStageIndex);
  if (!stage || !DataStage_AreaBase::Instance()->GetResource(result.nAreaIndex)) return object->SetActive(false);
  // Records are keyed by the area's offset from 80000, so area 80003 reads record 3. Without a
  // record the best round counts as 0.
  const auto record = UserData::mMyGuildDungeonDatas->GetData(stage->excelData.area - dungeonArea);
  Show({result.nStageIndex, battle->m_nGuildRaidWeekReward, battle->m_nCurrentRoundStage,
        record ? record->nShowMyBestRound : 0});
}

void GuildRewardToolTip::Show(const Run& run) {
  // Finds the first multiple of three that is beyond the best round and not behind the current
  // one. Best 4 and round 2 give from = 5, then (5 + 2) / 3 * 3 = 6. The 64-bit sum keeps best + 1
  // from overflowing.
  const std::int64_t from = std::max<std::int64_t>(std::int64_t{run.best} + 1, run.round);
  const auto next = static_cast<std::int32_t>((from + rewardInterval - 1) / rewardInterval * rewardInterval);
  const Ptr<ItemShowData> reward = RewardOfRound(run, next);
  object->SetActive(reward != nullptr);
  if (!reward) return;
  SetUI_Text(roundText, std::to_string(next));
  reward->slotClickHandler = [this](const Ptr<ItemShowData>&) { OnClick_RewardButton(); };
  rewardItemCard->SetCardData(reward, false);
  MakeList(run);
}

void GuildRewardToolTip::OnClick_RewardButton() { rewardContent->SetActive(!rewardContent->Active()); }

void GuildRewardToolTip::MakeList(const Run& run) {
  constexpr std::int32_t lines = 3, lineHeight = 60;
  // Starts at the last multiple of three before the current round, but not below 3: round 5 lists
  // 3, 6, 9 and round 7 lists 6, 9, 12.
  const std::int32_t first = std::max((run.round - 1) / rewardInterval * rewardInterval, rewardInterval);
  rewardContent->DestroyChildren();
  for (std::int32_t line = 0; line < lines; ++line) {
    const std::int32_t round = first + line * rewardInterval;
    const Ptr<ItemShowData> reward = RewardOfRound(run, round);
    if (!reward) break;
    // Set before SetCardData, which picks its text by it. At round 5 with best 6, rounds 3 and 6
    // are inactive and 9 is not.
    reward->isInactive = round < run.round || round <= run.best;
    AddChild(rewardContent, prefabSlotGuildRewardCard)->Get<SlotGuildRewardCard>()->SetCardData(reward, round);
  }
  // The loop stops early at a round without a reward, so the height follows the lines present;
  // three give 180.
  rewardContent->SetHeight(static_cast<float>(lineHeight * rewardContent->ChildCount()));
  rewardContent->SetActive(false);
}
