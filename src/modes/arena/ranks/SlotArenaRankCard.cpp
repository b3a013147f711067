/*
 * Draws one line of the arena's lists. SetCardData keeps the row and the click handler, switches
 * the panels and calls ShowRecord, ShowPlayer or ShowGrade, each of which fills its own group of
 * widgets. A record goes before a player, and a row with neither is drawn as a grade. The click
 * methods hand the kept row back to the handler together with the kind of click. They call it
 * without a test, so SetCardData must have run with a real handler before the first click.
 */
#include "modes/arena/ranks/SlotArenaRankCard.h"

#include <algorithm>

#include "cards/hero/SlotHeroCard.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "modes/arena/ArenaText.h"
#include "modes/common/ModeScreens.h"
#include "modes/versus/Showing.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/HeroShowData.h"
#include "net/records/Ranking.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;
using UtilFunction::DrawArenaRankImageSmall, UtilFunction::GetLastTimeStr, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber,
    UtilFunction::SetUI_TextNumberMark;

REGISTER_COMPONENT(SlotArenaRankCard);

namespace {
/// Records tell only the kind of each hero.
Ptr<HeroShowData> AttackingHero(std::int32_t heroID, bool isLeader) {
  const auto row = DataHero_HeroBase::Instance()->GetResource(heroID);
  // An unknown hero gives an empty pointer, which the caller passes on to the hero card as it is.
  if (!row) return {};
  const auto hero = Make<HeroShowData>();
  hero->HeroID = heroID;
  hero->StarGrade = 0;
  hero->Awaken = 1;
  hero->eAreaModeType = AreaModeType::PVPDungeon;
  // The leader alone gets skills, and they are those of the hero's base row.
  if (isLeader) hero->SkillID = row->listSkill;
  // Comes last, once the hero's ID and the other fields are in place.
  hero->FindBaseData();
  return hero;
}
}  // namespace

void SlotArenaRankCard::Describe(Fields& f) {
  FIELDS(f, slotCard_Result, slotCard_World, slotCard_Reward, recordPanel, playerPanel, rewardPanel, arena_my_list);
  CALLS(f, OnClickSlotCard, OnClickBattleButton, OnLongPressSlotHero);
}

void SlotArenaRankCard::RewardGroup::Describe(Fields& f) {
  FIELDS(f, gradeImage, gradeRoman, gradeText, gradeScore, firstReward, secondReward);
}

void SlotArenaRankCard::PlayerGroup::Describe(Fields& f) {
  FIELDS(f, heroIcon, rankingImage, gradeImage, heroLv, heroName, rankingText, pointText, gradeText, AttackWonText,
         DefenseWonText, rankPercent, floorText, turnText, winsPanel);
  FIELDS(f, gradePanel, towerPanel);
}

void SlotArenaRankCard::RecordGroup::Describe(Fields& f) {
  FIELDS(f, rank_gradeImage, rank_gradeRoman, gradeText, userName, resultTime, pointText, rewardPointText,
         rewardArenaStarText, heroListPanel, resultTextSuccess, resultTextFail, slot_bg_df_1, slot_bg_df_2,
         battleButton);
  FIELDS(f, battleResultSuccess, battleResultFail);
}

void SlotArenaRankCard::SetCardData(const SlotShowData& data, eArenaRankList listType, SlotClickHandler handler) {
  constexpr float recordHeight = 140, usualHeight = 90;
  // Copied, so that a later click doesn't depend on the caller's row still being there.
  slotShowData = data;
  slotClickHandler = std::move(handler);
  object->SetHeight(data.arenaResultData ? recordHeight : usualHeight);
  SetUI_ActiveSelf(recordPanel, data.arenaResultData != nullptr);
  SetUI_ActiveSelf(playerPanel, data.arenaRankingData != nullptr);
  // This panel goes by the kind of list, while the two above go by the data that the row carries.
  SetUI_ActiveSelf(rewardPanel, listType == eArenaRankList::ArenaRank_Reward);
  SetUI_ActiveSelf(arena_my_list, data.isSelect);
  // Records come in two lists, and just the one with the results offers a revenge; the defence
  // list shows the change in points instead.
  if (data.arenaResultData)
    ShowRecord(*data.arenaResultData, listType == eArenaRankList::ArenaRank_Result);
  else if (data.arenaRankingData)
    ShowPlayer(*data.arenaRankingData, listType);
  else
    ShowGrade(data.rankRewardID);
}

void SlotArenaRankCard::OnClickSlotCard() { slotClickHandler(slotShowData, _tagBtnClickType::SlotCard); }

void SlotArenaRankCard::OnClickBattleButton() { slotClickHandler(slotShowData, _tagBtnClickType::Battle); }

void SlotArenaRankCard::OnLongPressSlotHero() {
  // A long press does nothing while a tutorial is showing; the plain clicks above have no such
  // test.
  if (!TutorialDirector::Instance()->IsShowTutorial()) slotClickHandler(slotShowData, _tagBtnClickType::info);
}

double SlotArenaRankCard::TopPercent(std::int32_t rank, std::int32_t players) {
  // Counts in tenths of a percent and rounds up: place 26 of 1000 gives (25000 + 999) / 1000 = 25,
  // so 2.5 percent, and place 2 of 3 gives 1002 / 3 = 334, so 33.4. The product is taken in 64
  // bits, since a place above some two million would overflow 32. `players` must not be 0.
  const std::int64_t tenths = ((std::int64_t{rank} - 1) * 1000 + players - 1) / players;
  // Place 1 comes out as 0 tenths and is raised to 1, so the best player reads 0.1 percent.
  return static_cast<double>(std::max<std::int64_t>(tenths, 1)) / 10;
}

void SlotArenaRankCard::ShowRecord(const ArenaResultData& record, bool allowsRevenge) {
  using enum _tagARENA_REVENGE_STATUS;
  const RecordGroup& card = slotCard_Result;
  // Seen from the defender: the attacker's WIN is a fall, while a LOSE or a DRAW counts as held.
  // With another result both flags are false, and neither text nor background is shown.
  const bool hasFallen = record.eResult == _tagGAME_RESULT_TYPE::WIN,
             hasHeld = record.eResult == _tagGAME_RESULT_TYPE::LOSE || record.eResult == _tagGAME_RESULT_TYPE::DRAW;
  DrawArenaRankImageSmall(record.nAttackerArenaPoint, record.nAttackerMasterGradeRatio, card.rank_gradeImage,
                          card.rank_gradeRoman, card.gradeText);
  SetUI_Text(card.userName, record.sAttackerName);
  SetUI_Text(card.resultTime, GetLastTimeStr(Versus::SecondsSince(record.tBattleTime)));
  // The first hero is the leader. The layout must have at least as many hero cards as the record
  // has heroes, because the index isn't checked.
  for (std::size_t slot = 0; slot < record.nAttackerHeroID.size(); ++slot)
    card.heroListPanel[slot]->SetCardData(AttackingHero(record.nAttackerHeroID[slot], slot == 0), false);
  SetUI_ActiveSelf(card.resultTextSuccess, hasHeld);
  SetUI_ActiveSelf(card.slot_bg_df_1, hasHeld);
  SetUI_ActiveSelf(card.resultTextFail, hasFallen);
  SetUI_ActiveSelf(card.slot_bg_df_2, hasFallen);
  // NONE, WIN and LOSE are states of the revenge here, not results of the recorded battle. They
  // exclude each other, so at most one of the button and the two outcomes is visible, and none of
  // them in the defence list.
  SetUI_ActiveSelf(card.battleButton, allowsRevenge && record.eRevengeStatus == NONE);
  SetUI_ActiveSelf(card.battleResultSuccess, allowsRevenge && record.eRevengeStatus == WIN);
  SetUI_ActiveSelf(card.battleResultFail, allowsRevenge && record.eRevengeStatus == LOSE);
  SetUI_ActiveSelf(card.pointText, !allowsRevenge);
  SetUI_TextNumberMark(card.pointText, record.nDefenderGetPoint);
  const auto ownGrade = DrawArenaRankImageSmall(0, 0, nullptr, nullptr, nullptr);
  SetUI_TextNumber(card.rewardPointText, ownGrade ? ownGrade->excelData.win_honor_count : 0);
  SetUI_TextNumber(card.rewardArenaStarText, record.nRewardArenaStar);
}

void SlotArenaRankCard::ShowPlayer(const RankingData& player, eArenaRankList kind) {
  using enum eArenaRankList;
  const PlayerGroup& card = slotCard_World;
  SetUI_Text(card.heroLv, Format("Lv.{0}", player._PlayerLevel));
  SetUI_Text(card.heroName, player.sName);
  SetUI_ImageEnabled(card.heroIcon, player._heroBaseData
                                        ? ResManager::GetResSprite(player._heroBaseData->excelData.heroIcon)
                                        : nullptr);
  // The list of the player's own surroundings shows the place as text for every rank, so ShowRank
  // gets no image there. The two calls in the block below must follow it, as they settle which of
  // the widgets is visible whatever ShowRank did.
  Versus::ShowRank(kind == ArenaRank_MyOrder ? nullptr : card.rankingImage.Get(), card.rankingText, player.nRanking);
  if (kind == ArenaRank_MyOrder) {
    SetUI_ActiveSelf(card.rankingImage, false);
    SetUI_ActiveSelf(card.rankingText, true);
  }
  SetUI_TextNumber(card.pointText, player.nScore);
  // The tower ranking keeps the floor in nScore, so it is written as a floor further down and the
  // points are hidden.
  SetUI_ActiveSelf(card.pointText, kind != TowerRank_World);
  SetUI_ActiveSelf(card.winsPanel, kind == ArenaRank_MyOrder);
  SetUI_ActiveSelf(card.gradePanel, kind == ArenaRank_World);
  SetUI_ActiveSelf(card.towerPanel, kind == TowerRank_World);
  if (kind == ArenaRank_MyOrder) {
    SetUI_Text(card.AttackWonText, ResManagerMessage::GetMsg(ArenaText::attackWins, player.nWinCount));
    SetUI_Text(card.DefenseWonText, ResManagerMessage::GetMsg(ArenaText::defenceWins, player.nDefenseWinCount));
  } else if (kind == ArenaRank_World) {
    // The grade depends on the place as well as on the score, because MasterRatio takes both. It
    // may not be found, so both setters below allow for a missing row.
    const auto grade = DataStage_Arena_Rank_Reward::Instance()->GetRankPoint(
        player.nScore, ArenaRules::MasterRatio(player.nScore, player.nRanking));
    SetUI_ImageEnabled(card.gradeImage, grade ? ResManager::GetResSprite(grade->excelData.rank_image_large) : nullptr);
    SetUI_Text(card.gradeText, grade ? grade->excelData.rank_text : "");
  } else {
    // The count comes from the session and may be 0, so it is tested before TopPercent divides by
    // it.
    const std::int32_t players = UserData::nTowerHardTotalRankingCount;
    SetUI_Text(
        card.rankPercent,
        players > 0 ? ResManagerMessage::GetMsg(ArenaText::inTopPercent, TopPercent(player.nRanking, players)) : "");
    SetUI_Text(card.floorText, ResManagerMessage::GetMsg(ArenaText::floorReached, player.nScore));
    // In the tower ranking nWinCount holds the turns, whereas the branch for ArenaRank_MyOrder
    // reads it as wins in attack.
    SetUI_Text(card.turnText, ResManagerMessage::GetMsg(ArenaText::towerTurns, player.nWinCount));
  }
}

void SlotArenaRankCard::ShowGrade(std::int32_t index) {
  const auto row = DataStage_Arena_Rank_Reward::Instance()->GetResource(index);
  // An index without a row returns before any widget is touched.
  if (!row) return;
  const RewardGroup& card = slotCard_Reward;
  const auto& grade = row->excelData;
  SetUI_ImageEnabled(card.gradeImage, ResManager::GetResSprite(grade.rank_image_small));
  SetUI_ImageEnabled(card.gradeRoman, ResManager::GetResSprite(grade.rank_image_roman));
  SetUI_Text(card.gradeText, ResManagerMessage::GetMsg(ArenaText::gradeName, grade.rank_text));
  // A grade that goes by place names its points and its share of the top, again in tenths of a
  // percent: 5 is shown as 0.5. Any other grade names just the points from which it starts.
  SetUI_Text(card.gradeScore, ArenaRules::GoesByPlace(*row)
                                  ? ResManagerMessage::GetMsg(ArenaText::fromPointsAndTop, grade.rank_require_pt_min,
                                                              grade.rank_require_master_prob_max / 10.0)
                                  : ResManagerMessage::GetMsg(ArenaText::fromPoints, grade.rank_require_pt_min));
  const auto show = [&grade](SlotItemCard* itemCard, int column) {
    // A count of 0 or less turns the item into 0 too, so ShowItem never gets an item that has no
    // amount.
    ModeScreens::ShowItem(itemCard, grade.weekly_reward_count[column] > 0 ? grade.weekly_reward_item[column] : 0,
                          grade.weekly_reward_count[column]);
  };
  // The columns run backwards: the first reward is column 2 and the second is column 1. Column 0
  // isn't shown here.
  show(card.firstReward, 2);
  show(card.secondReward, 1);
}
