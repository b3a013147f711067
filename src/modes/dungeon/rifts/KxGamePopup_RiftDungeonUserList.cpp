/*
 * Shows who has visited the selected rift, along with its finder and its rewards. Everything is
 * read from UserData::SelectRiftDungeonData, which has to be set before the popup is enabled.
 * OnEnable builds the list of visitors and then calls DrawInfo for the rest. A click on a visitor
 * asks the server for that player's details, and the hero button opens the page of the rift's
 * leader.
 */
#include "modes/dungeon/rifts/KxGamePopup_RiftDungeonUserList.h"

#include "cards/item/SlotItemCard.h"
#include "cards/stage/StageEnemies.h"
#include "cards/stage/StageMessage.h"
#include "core/Helpers.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/dungeon/rifts/RiftUserCardList.h"
#include "net/records/HeroShowData.h"
#include "net/records/Rifts.h"
#include "net/requests/Friend.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_RiftDungeonUserList);

void KxGamePopup_RiftDungeonUserList::Reward::Describe(Fields& f) { FIELDS(f, panel, card, desc); }

void KxGamePopup_RiftDungeonUserList::Reward::Show(std::int32_t itemID, std::int32_t amount,
                                                   const std::string& text) const {
  // ShowItem fills the card and also reports whether there was an item to show, so a reward
  // without one hides its whole panel.
  UtilFunction::SetUI_ActiveSelf(panel, ModeScreens::ShowItem(card, itemID, amount));
  UtilFunction::SetUI_Text(desc, text);
}

void KxGamePopup_RiftDungeonUserList::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, DungeonName, FinderName, RewardText, TotalUserCount, EmptyText, HeroIcon, m_RiftUserCardList, firstReward,
         joinReward);
  CALLS(f, OnButton_HeroInfo, OnButton_Close);
}

void KxGamePopup_RiftDungeonUserList::OnEnable() {
  RvController::OnEnable();
  m_RiftUserCardList->callbackClickHandler = [](const RiftUserCardShowData& user) {
    Net::SendPacket_OtherUserDetailInfo(user.CSN, user.Name);
  };
  // The list has to be built before DrawInfo, which looks at its entries to decide on the text for
  // an empty list.
  m_RiftUserCardList->MakeUserList();
  DrawInfo();
}

void KxGamePopup_RiftDungeonUserList::DrawInfo() {
  // Set ahead of the early returns, so it is right even when the rift's rows are missing.
  UtilFunction::SetUI_ActiveSelf(EmptyText, m_RiftUserCardList->listHeroShow.empty());
  const RiftDungeonData& rift = *UserData::SelectRiftDungeonData;
  const auto area = DataStage_AreaBase::Instance()->GetResource(rift.AreaIndex);
  const auto dungeon = DataStage_Difficulty::Instance()->GetResource(rift.AreaIndex);
  if (!area || !dungeon) return;
  UtilFunction::SetUI_Text(DungeonName, dungeon->excelData.difficulty_name);
  const auto leader = StageEnemies::LeaderOf(area->excelData.start_stage)->heroBaseData;
  // A rift without a leader stops here, after its name is drawn; the finder, counts and rewards
  // below keep what they had.
  if (!leader) return;
  UtilFunction::SetUI_ImageEnabled(HeroIcon, ResManager::GetResSprite(leader->excelData.heroIcon));
  const bool isGuilds = rift.GuildSN > 0;
  const std::string finder = UtilFunction::PlainText(rift.FinderName);
  UtilFunction::SetUI_Text(
      FinderName,
      ResManagerMessage::GetMsg(StageMessage::foundBy,
                                isGuilds ? ResManagerMessage::GetMsg(StageMessage::guildNamed, finder) : finder));
  UtilFunction::SetUI_Text(
      RewardText, ResManagerMessage::GetMsg(isGuilds ? StageMessage::guildRiftRewards : StageMessage::riftRewards));
  // The text takes the visits first and the visitors second: three players entering twice each
  // would give 6 and 3.
  UtilFunction::SetUI_Text(
      TotalUserCount, ResManagerMessage::GetMsg(StageMessage::riftVisits, rift.TotalEnterCount, rift.TotalUserCount));
  const auto& told = area->excelData;
  firstReward.Show(told.rift_first_reward_id, told.rift_first_reward_count,
                   isGuilds ? ResManagerMessage::GetMsg("rift_first_victory")  // each member has his own
                            : ResManagerMessage::GetMsg(StageMessage::riftFirstReward));
  // The number of players required is put into the text only; whether it has been reached isn't
  // checked here.
  joinReward.Show(told.rift_join_reward_id, told.rift_join_reward_count,
                  ResManagerMessage::GetMsg(StageMessage::riftJoinReward, told.rift_join_require_person));
}

// Looks the leader up afresh, since DrawInfo keeps nothing. If the area, the leader or the
// leader's hero row is missing, the click does nothing.
void KxGamePopup_RiftDungeonUserList::OnButton_HeroInfo() {
  const auto area = DataStage_AreaBase::Instance()->GetResource(UserData::SelectRiftDungeonData->AreaIndex);
  const auto leader = area ? StageEnemies::LeaderOf(area->excelData.start_stage) : nullptr;
  if (leader && leader->heroBaseData)
    Screens::PopUp("KxGamePopup_HeroBook_Detail", Value::List{Make<HeroShowData>(leader), true});
}
