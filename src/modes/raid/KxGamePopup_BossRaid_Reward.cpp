/*
 * Shows the grades of a raid with the player's own marked, and in a second popup the rewards that
 * one grade may bring. Choosing an element's tab rebuilds the cards from that element's grades and
 * the best score known to the session. A card keeps its grade, and a click on it sends the grade's
 * index, the list type and the raid's type to the second popup. That one looks the grade up again
 * and fills its item list.
 */
#include "modes/raid/KxGamePopup_BossRaid_Reward.h"

#include <iterator>

#include "cards/item/RewardItemList.h"
#include "cards/stage/StageMessage.h"
#include "core/log/Log.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataRaid_RaidBoss_Grade.h"
#include "data/table/DesignTable.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_BossRaid_Reward);
REGISTER_COMPONENT(KxGamePopup_BossRaid_RewardList);
REGISTER_COMPONENT(SlotBossRaidRewardCard);

namespace {
constexpr std::int32_t raidRewardList = 6;  // a type of RewardItemList
}

void SlotBossRaidRewardCard::Describe(Fields& f) {
  FIELDS(f, scoreText, rewardCntText, highBG, rewardImage, selectImage, badge);
  CALLS(f, OnClickRewardBtn);
}

void SlotBossRaidRewardCard::SetCardData(const RaidGrades::Grade& grade, bool myScore) {
  constexpr std::int32_t firstHighGrade = 9;
  constexpr float shineEnds[] = {-300, -250, -200};  // the higher, the further it reaches
  // Kept for OnClickRewardBtn, which reads the grade from here, so a card must be filled before it
  // can be clicked.
  sGradeBase = grade;
  const auto& told = grade->excelData;
  badge.Show(grade);
  // Grade 9 gives 0 and shines as far as -300, grade 11 gives 2 and reaches -200. Grade 8 gives -1
  // and hides the background.
  const std::int32_t high = told.raidboss_grade_index - firstHighGrade;
  UtilFunction::SetUI_ActiveSelf(highBG, high >= 0);
  // Above grade 11 the background shows but keeps the offset it has. Only x is changed here, y is
  // carried over.
  if (high >= 0 && high < std::ssize(shineEnds))
    highBG->object->SetOffsetMax({shineEnds[high], highBG->object->OffsetMax().y});
  // If the sprite isn't found, the card keeps the picture it already has.
  if (Sprite* const chest = ResManager::GetResSprite(told.raidboss_reward_image)) rewardImage->SetSprite(chest);
  UtilFunction::SetUI_Text(scoreText, UtilFunction::GetNumberComma(told.raidboss_grade_min) + " " +
                                          ResManagerMessage::GetMsg("System_tilde"));
  UtilFunction::SetUI_Text(rewardCntText, Format("x{0}", told.raidboss_grade_reward_amount));
  UtilFunction::SetUI_ActiveSelf(selectImage, myScore);
}

void SlotBossRaidRewardCard::OnClickRewardBtn() {
  // The order must match what KxGamePopup_BossRaid_RewardList::OnSet reads: grade, list type,
  // element.
  Screens::PopUp("KxGamePopup_BossRaid_RewardList", Value::List{sGradeBase->excelData.raidboss_grade_index,
                                                                raidRewardList, sGradeBase->excelData.raidboss_type});
}

void KxGamePopup_BossRaid_Reward::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, slotGradeCard, m_ScrollRect, m_MyBestScore);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_BossRaid_Reward::OnCreate() {
  RvController::OnCreate();
  // Tabs count from 0, elements from 1.
  listTabMenu.Bind(this, [this](std::int32_t tab) { MakeList(tab + 1); });
}

void KxGamePopup_BossRaid_Reward::OnSet(const Value& data) {
  RvController::OnSet(data);
  std::int32_t myScore = 0, element = 0;  // the session knows the score better
  // The score is read only to get to the element behind it; MakeList asks RaidGrades for the score
  // itself.
  PayloadReader(this, data)(myScore)(element);
  RaidGrades::NameTabs(listTabMenu);
  // An element of 0 or less, or one without a tab, opens the first tab. The area screen sends -1
  // for this.
  if (element <= 0 || !listTabMenu.Select(element - 1)) listTabMenu.SelectFirst();
  MakeList(listTabMenu.GetCurTabFocus() + 1);
}

void KxGamePopup_BossRaid_Reward::MakeList(std::int32_t dungeonElement) {
  const std::int32_t myScore = RaidGrades::BestScore(dungeonElement);
  UtilFunction::SetUI_TextNumber(m_MyBestScore, myScore);
  Object* const list = m_ScrollRect->Content();
  // The cards of the element shown before have to go first, or the new grades would be added below
  // them.
  list->DestroyChildren();
  const auto reached = RaidGrades::Reached(dungeonElement, myScore);
  // The grade reached is looked up once before the loop, and the card whose grade equals it gets
  // the mark.
  for (const auto& grade : RaidGrades::Of(dungeonElement))
    ModeScreens::AddCard(list, slotGradeCard)->SetCardData(grade, grade == reached);
  list->SetAnchoredPosition({});
}

void KxGamePopup_BossRaid_RewardList::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, invenItemList, m_TitleText, m_DescText);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_BossRaid_RewardList::OnSet(const Value& data) {
  RvController::OnSet(data);
  closeGuard_.Begin();
  std::int32_t number = 0, listType = 0, element = 0;
  PayloadReader(this, data)(number)(listType)(element);
  // Set before the check below, so the list knows its type even when the rest of the setup is
  // skipped.
  invenItemList->itemListType = static_cast<decltype(invenItemList->itemListType)>(listType);
  if (listType != raidRewardList) return;
  // A grade is found by its number together with the element, since each element has grades of its
  // own.
  const auto grade = DataRaid_RaidBoss_Grade::Instance()->GetResource(number, element);
  // Without the grade there is nothing to list, so the popup logs the number and closes at once,
  // without asking closeGuard_.
  if (!grade) {
    UtilFunction::LogError(
        Format("*** Error {0}::OnSet(), nRank_Reward={1}", UtilFunction::LogComponentName(this), number));
    return CloseThis();
  }
  UtilFunction::SetUI_Text(m_TitleText, ResManagerMessage::GetMsg(StageMessage::raidRewardsTitle));
  UtilFunction::SetUI_Text(m_DescText, ResManagerMessage::GetMsg(StageMessage::raidRewardsCount,
                                                                 grade->excelData.raidboss_grade_reward_amount));
  // MakeInvenList takes no arguments, so the grade and the element have to be in the list's fields
  // before the call.
  invenItemList->nBossRewardIdx = number;
  invenItemList->nBossRewardType = element;
  invenItemList->MakeInvenList();
  // Moves to the first row, which has to wait until the list has been made.
  invenItemList->tabScroll->SetMoveIndexRow(0, true);
}

void KxGamePopup_BossRaid_RewardList::OnButtonClose() {
  // The guard is started anew by each OnSet, and a press that it doesn't allow is ignored.
  if (closeGuard_.Allows()) CloseThis();
}
