// The last thing the popup shows: the ways on, with their prices.
#include "battle/results/stage/KxGamePopup_BattleResult.h"

#include "battle/flow/session/ResultSteps.h"
#include "battle/results/common/ResultMessage.h"
#include "battle/results/common/ResultRules.h"
#include "battle/results/common/ResultScreens.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/Unlocks.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/records/PlayTime.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

namespace {
// Draws the last state of the battle result: the clear time, how long the place stays open, and
// then, depending on the mode, the retry panel with its prices or a way to another screen.
// drawRetry first raises the two flags that let a series count down and the repeat button appear,
// and only then looks at the stage. Victory and defeat have separate widgets, so IsWon() picks the
// set to fill. The remaining time can be refreshed later, because its updates find their text
// through the panel that is active.
void ShowDiscount(Text* text, Image* arrow, std::optional<std::int32_t> cost) {
  // No cost hides both text and arrow. A cost of 0 is still a price and is shown.
  SetUI_ActiveSelf(text, cost.has_value());
  SetUI_ActiveSelf(arrow, cost.has_value());
  if (cost) SetUI_Text(text, std::to_string(*cost));
}

/// Also one that is over, or still to come.
Ptr<GMEventData> OpeningOf(const StagePlace& place) {
  return place.Is(AreaModeType::SpecialDungeon) ? StageRules::OpeningOf(place.area->excelData.area_index) : nullptr;
}
}  // namespace

void KxGamePopup_BattleResult::drawRetry() {
  // Both flags come before the redraw, because without a running series UpdateRepeatBtn shows the
  // button only when m_bDrawRetryUI is set.
  m_bRetryUIStatus = m_bDrawRetryUI = true;
  UpdateRepeatBtn();
  TutorialDirector::Instance()->CheckTutorial(object->Name(), this);
  const StagePlace place = Place();
  if (!place) return;
  DrawClearTime(place);
  DrawOpenTime(place);
  PreLocalStatus::g_SelectStageInfo.nAreaIndex = place.area->excelData.area_index;

  switch (place.Mode()) {
    case AreaModeType::Explore:
    case AreaModeType::RuneDungeon:
    case AreaModeType::RiftDungeon:
    case AreaModeType::AwakenDungeon:
    case AreaModeType::SpecialDungeon:
    case AreaModeType::BossRaidDungeon: return DrawRetryPanel(place);
    case AreaModeType::TowerDungeon:
      // During a series the popup has to stay, since the countdown to the next floor runs in it.
      // Without one, the way leads back to the tower at once.
      if (!StageRules::IsRepeating()) OnButtonMoveTowerStage();
      return;
    case AreaModeType::GuildDungeon: return OnButtonMoveGuildDungeon();
    case AreaModeType::PVPDungeon: return OpenArenaPoints();
    case AreaModeType::TrainnigStage:  // it lies on the screen that it was begun from: back there, as by its exit
      Screens::CloseAllPopUp();
      if (InGameOptionManager* const options = InGameOptionManager::GetInstance()) options->OnExitClick();
      return;
    default:  // nothing to retry, but a way out
      SetUI_ActiveSelf(HeroList_Panel, true);
      SetUI_ActiveSelf(objHomeButtons, true);
  }
}

void KxGamePopup_BattleResult::DrawClearTime(const StagePlace& place) {
  const BattleResultData& result = *m_sBattleResultData;
  if (!IsWon() || place.stage->excelData.time_record_on_off < 1 || ResultRules::HasFriendsHero(result)) return;
  const std::int32_t time = ResultSteps::RecordTime(result);
  const Ptr<BestPlayTimeData> record = UserData::dBestPlayTimeDatas->GetData(result.nStageIndex);
  // 0 stands for no record, and it hides the best time, its label and the sign for a new record.
  const std::int32_t best = record ? record->nBestPlayTime : 0;
  const bool countsRecords = UtilFunction::CheckGame_StageClear(StageThatOpens(Unlock::Menus), 0);
  SetUI_ActiveSelf(m_RecordClearTimePanel, true);
  SetUI_Text(m_RecordClearTimeText, ResultRules::ClearTimeText(time));
  SetUI_Text(m_RecordClearBestTimeText, ResultRules::ClearTimeText(best));
  SetUI_ActiveSelf(m_RecordClearBestTimeLabel, best > 0);
  SetUI_ActiveSelf(m_RecordClearBestTimeText, best > 0);
  // The test is for equality because it counts on the stored best already including this battle.
  // With a best of 40, a time of 45 shows no sign and a time of 40 does; matching an older record
  // shows it too.
  SetUI_ActiveSelf(m_NewRecordClearTime, best > 0 && best == time && countsRecords);
}

/// How long a rift or a special dungeon stays open, and how often the player may still enter.
void KxGamePopup_BattleResult::DrawOpenTime(const StagePlace& place) {
  const std::int32_t nRID = m_sBattleResultData->nRID;
  if (!OpeningOf(place) && !(place.Is(AreaModeType::RiftDungeon) && StageRules::RiftOf(nRID))) return;
  // The panel must be active before the two updates run, because ShownRemainTime picks the text by
  // the active panel and they write nothing without one.
  SetUI_ActiveSelf(IsWon() ? m_WinRemainTimePanel : m_LoseRemainTimePanel, true);
  UpdateRiftRunOutTime();
  UpdateSpecialDungeonOutTime();

  const StageRules::Entries entries = StageRules::EntriesOf(place.area, nRID);
  // A limit below 1 gets no count.
  if (entries.limit < 1) return;
  SetUI_ActiveSelf(IsWon() ? m_WinEnterCountPanel : m_LoseEnterCountPanel, true);
  // With a limit of 5 and 2 used, the text says 3 of 5. The subtraction is done in 64 bits so that
  // it can't overflow.
  SetUI_Text(
      IsWon() ? m_WinEnterCountText : m_LoseEnterCountText,
      ResManagerMessage::GetMsg(StageMessage::entriesLeft, std::int64_t{entries.limit} - entries.used, entries.limit));
}

void KxGamePopup_BattleResult::DrawRetryPanel(const StagePlace& place) {
  constexpr std::int32_t tutorialOfChat = 50718;
  // The discount is written to both sets of widgets, while the full cost and the action points go
  // only to the set of this outcome.
  const std::optional<std::int32_t> discounted = StageRules::DiscountedCost(place.stage, place.area);
  ShowDiscount(WinRetryEventCostText, WinRetryEventArrow, discounted);
  ShowDiscount(LoseRetryEventCostText, LoseRetryEventArrow, discounted);
  SetUI_ActiveSelf(HeroList_Panel, false);
  SetUI_ActiveSelf(IsWon() ? Win_Retry_Panel : Lose_Retry_panel, true);
  SetUI_Text(IsWon() ? WinRetryCost : LoseRetryCost, std::to_string(place.stage->excelData.cost));
  ResultScreens::ShowAP(IsWon() ? WinAPText : LoseAPText);
  if (IsWon())
    DrawNextStage(place);
  else
    DrawUpgradeTip();
  SetUI_ActiveSelf(m_QuestPanel, true);
  SetUI_ActiveSelf(objButtons, true);
  SetUI_ActiveSelf(objHomeButtons, true);
  // The chat button stays hidden until its tutorial has been completed.
  SetUI_ActiveSelf(objChatButtons, TutorialDirector::Instance()->IsTutorialComplete(tutorialOfChat));
}

void KxGamePopup_BattleResult::DrawNextStage(const StagePlace& place) {
  const std::int32_t index = place.stage->excelData.next_stage;
  // There are three cases: a stage with a row shows its price, an index of 0 or less means there
  // is no next stage and takes the button away, and a positive index without a row leaves the
  // widgets as they are.
  if (const StageRules::StageRow next = DataStage_StageBase::Instance()->GetResource(index)) {
    ShowDiscount(WinNextEventCostText, WinNextEventArrow, StageRules::DiscountedCost(next, place.area));
    SetUI_Text(WinNextCost, std::to_string(next->excelData.cost));
  } else if (index <= 0) {
    UtilFunction::SetUI_ButtonInteractable(WinNextButton, false);
    SetUI_ActiveSelf(WinNextButton, false);
    SetUI_Text(WinNextCost, "0");
  }
}

void KxGamePopup_BattleResult::DrawUpgradeTip() {
  struct Tip {
    QuickPage page;
    // A pointer to the HeroData method that tells whether this tip applies; a result below 1 means
    // it does not.
    std::int32_t (HeroData::*isPossible)() const;
    const char* icon;
    std::int32_t title, text;
  };
  // The order is the priority, because the tips form the outer loop. If the first hero could equip
  // a rune and the third could gain a level, the third hero's level tip is shown.
  constexpr Tip tips[] = {{QuickPage::HeroExp, &HeroData::GetPassibleExpUpgrade, "i_exp_up", ResultMessage::levelUp,
                           ResultMessage::levelUpTip},
                          {QuickPage::EquipRune, &HeroData::GetPassibleEquipRune, "i_rune_up",
                           ResultMessage::equipRunes, ResultMessage::equipRunesTip},
                          {QuickPage::UpgradeRune, &HeroData::GetPassibleSimpleRuneUpgrade, "i_rune_up",
                           ResultMessage::upgradeRunes, ResultMessage::upgradeRunesTip}};

  // Hidden first, so that the button stays away when no tip fits any hero.
  SetUI_ActiveSelf(m_LoseUpgradeButton, false);
  for (const Tip& tip : tips) {
    for (const ResultHeroDeck& slot : listResultDeck) {
      if (!slot.sHeroData || (*slot.sHeroData.*tip.isPossible)() < 1) continue;
      // OnButtonQuickUpgrade reads the hero and the page as a pair. They are kept even if the
      // button stays hidden below.
      m_nUpgradeTipHero = slot.sHeroData->HSN;
      m_nQuickPage = tip.page;
      UtilFunction::SetUI_ImageSizeEnabled(m_LoseUpgradeIcon, ResManager::GetResSprite(tip.icon));
      SetUI_Text(m_LoseUpgradeTitle, ResManagerMessage::GetMsg(tip.title));
      SetUI_Text(m_LoseUpgradeTipDesc, ResManagerMessage::GetMsg(tip.text));
      // The first match ends both loops. The button appears only once the stage that unlocks these
      // tips has been cleared.
      return SetUI_ActiveSelf(m_LoseUpgradeButton, UtilFunction::IsStageCleared(StageThatOpens(Unlock::DefeatTips)));
    }
  }
}

// --- Countdowns

Text* KxGamePopup_BattleResult::ShownRemainTime() const {
  // The active panel decides, not the outcome of the battle. Null means that neither is up, and
  // the updates then do nothing.
  if (m_WinRemainTimePanel->Active()) return m_WinRemainTimeText;
  return m_LoseRemainTimePanel->Active() ? m_LoseRemainTimeText.Get() : nullptr;
}

void KxGamePopup_BattleResult::UpdateRiftRunOutTime() {
  Text* const text = ShownRemainTime();
  // A rift whose record is gone leaves the last text standing.
  if (const Ptr<RiftDungeonData> rift = text ? StageRules::RiftOf(m_sBattleResultData->nRID) : nullptr)
    SetUI_Text(text, UtilFunction::GetRemainTimeNumberStr(UtilFunction::GetRemainTime(rift->RunoutTime)));
}

void KxGamePopup_BattleResult::UpdateSpecialDungeonOutTime() {
  Text* const text = ShownRemainTime();
  // OpeningOf gives null outside a special dungeon, so the time that DrawOpenTime has just written
  // for a rift is not overwritten.
  if (const Ptr<GMEventData> opening = text ? OpeningOf(Place()) : nullptr)
    SetUI_Text(text, ResultRules::OpenTimeText(*opening));
}
