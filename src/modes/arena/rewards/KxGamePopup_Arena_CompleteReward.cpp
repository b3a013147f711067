/*
 * Lists what a reward can contain, for an arena grade, a guild dungeon stage or a raid grade.
 * OnSet takes the kind of list from the payload and gives it to the item list, which carries it on
 * to Prepare. Prepare checks the key in the table of that kind, stores in the list what its
 * entries depend on, and writes the texts. Only after that is the list built; an unknown key is
 * logged and closes the popup.
 */
#include "modes/arena/rewards/KxGamePopup_Arena_CompleteReward.h"

#include "cards/item/InvenItemList.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataRaid_RaidBoss_Grade.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaText.h"
#include "modes/versus/Showing.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_Arena_CompleteReward);

void KxGamePopup_Arena_CompleteReward::Describe(Fields& f) {
  HeldPopup::Describe(f);
  FIELDS(f, invenItemList, m_TitleText, m_DescText);
}

void KxGamePopup_Arena_CompleteReward::OnSet(const Value& data) {
  HeldPopup::OnSet(data);
  const Value::List given = Versus::Arguments(data, 3);
  // Must be set before Prepare, which chooses its table by it.
  invenItemList->itemListType = given[1].Enum(InvenItemList::eInvenList::ITEM_DROP);
  if (!Prepare(given[0].Int(), given[2].Int())) {
    Versus::LogBadPayload(this, Format(", nRank_Reward={0}", given[0].Int()));
    return CloseThis();
  }
  // Comes after Prepare, which has put the group or the raid keys into the list. The scroll to the
  // first row then works on the finished entries.
  invenItemList->MakeInvenList();
  invenItemList->tabScroll->SetMoveIndexRow(0, false);
}

// A kind other than these three passes as true, with neither texts nor keys set.
bool KxGamePopup_Arena_CompleteReward::Prepare(std::int32_t key, std::int32_t raidType) {
  using enum InvenItemList::eInvenList;
  InvenItemList& list = *invenItemList;
  if (list.itemListType == ITEM_DROP) {
    const auto grade = DataStage_Arena_Rank_Reward::Instance()->GetResource(key);
    if (!grade) return false;
    // The arena key leads to the group through the grade's row, whereas for the guild dungeon
    // below the key is itself the group and the row only confirms it and gives the name.
    list.nDropRewardGroup = grade->excelData.complete_reward_draw2;
    ShowTexts(ResManagerMessage::GetMsg(ArenaText::gradeRewards, grade->excelData.rank_origin_text),
              ResManagerMessage::GetMsg(ArenaText::gradeRewardsDesc));
  } else if (list.itemListType == GUILD_REWARD) {
    const auto stage = DataStage_StageBase::Instance()->GetResource(key);
    if (!stage) return false;
    list.nDropRewardGroup = key;
    ShowTexts(ResManagerMessage::GetMsg(ArenaText::dungeonRewards, stage->excelData.stagename),
              ResManagerMessage::GetMsg(ArenaText::dungeonRewardsDesc,
                                        DataMain_Config::GetConfigInt("c_guild_dungeon_additional_bonus_round")));
  } else if (list.itemListType == BOSSRAID_REWARD) {
    // A raid grade is found only by key and type together, so both are handed to the list.
    const auto grade = DataRaid_RaidBoss_Grade::Instance()->GetResource(key, raidType);
    if (!grade) return false;
    list.nBossRewardIdx = key;
    list.nBossRewardType = raidType;
    ShowTexts(ResManagerMessage::GetMsg(ArenaText::raidRewardsTitle),
              ResManagerMessage::GetMsg(ArenaText::raidRewardsCount, grade->excelData.raidboss_grade_reward_amount));
  }
  return true;
}

void KxGamePopup_Arena_CompleteReward::ShowTexts(const std::string& title, const std::string& description) {
  SetUI_Text(m_TitleText, title);
  SetUI_Text(m_DescText, description);
}
