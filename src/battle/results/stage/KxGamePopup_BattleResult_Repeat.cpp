// The same battle again: once, or in a series that needs no player.
#include "battle/results/stage/KxGamePopup_BattleResult.h"

#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/results/common/ResultMessage.h"
#include "battle/results/common/ResultRules.h"
#include "battle/results/common/ResultScreens.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "engine/base/Clock.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/records/Tower.h"
#include "net/requests/Mail.h"
#include "net/requests/Stage.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

namespace {
// Fights the same battle again, at the player's wish or in a series that goes on by itself.
// UpdateAutoWarRepeat drives the series: it passes the points where the result waits for a tap,
// asks ResultRules for a reason to stop, and then either counts down to OnButtonRetry or ends the
// series. OnButtonRetry takes both kinds through the same entry checks to StartAgain, which sends
// the request, and OnStartRefused takes back what was counted for it. The state of the series is
// kept outside the popup, in g_SelectStageInfo and ResultRules::Series().
constexpr const char* settingsPopup = "KxGamePopup_AutoWarSetting";

/// `secondsWaited`: for the next battle; none before that countdown. Empty for a stage that is on no floor.
std::string CaptionOfSeries(const StagePlace& place, std::optional<std::int32_t> secondsWaited) {
  constexpr std::int32_t countsFrom = 3;
  // With 1 second waited 2 are left, and from 3 on the caption stays at 0 instead of going
  // negative.
  const std::int32_t left = std::max(0, countsFrom - secondsWaited.value_or(0));
  if (place.IsTower()) {
    const auto floor = place.Floor();
    if (!floor) return {};
    // During the countdown the caption names the floor to come: after floor 12 it says 13.
    return secondsWaited ? ResManagerMessage::GetMsg(ResultMessage::nextFloorIn, left, floor->excelData.floor + 1)
                         : ResManagerMessage::GetMsg(ResultMessage::floorOfSeries, floor->excelData.floor);
  }
  // The number still to go is shown as it stands, because StartAgain lowers it only when the next
  // battle is requested.
  const std::int32_t started = ResultRules::BattlesStarted(), toGo = ResultRules::Series().nRemainRepeatWarCount;
  return secondsWaited ? ResManagerMessage::GetMsg(ResultMessage::nextBattleIn, started + 1, left, toGo)
                       : ResManagerMessage::GetMsg(ResultMessage::battleOfSeries, started, toGo);
}

void TellWhatOpensRepeating(std::int32_t stageIndex) {
  const auto stage = DataStage_StageBase::Instance()->GetResource(stageIndex);
  // The condition keeps the difficulty from being looked up through a missing stage. If either row
  // is missing, no toast appears.
  if (const auto level = stage ? DataStage_Difficulty::Instance()->GetResource(stage->excelData.difficulty) : nullptr)
    Dialogs::ShowToast(StageMessage::clearFirst, stage->excelData.stagename, level->excelData.difficulty_name);
}
}  // namespace

// --- A series

void KxGamePopup_BattleResult::UpdateAutoWarRepeat() {
  using enum _tagREPEATWAR_STOP_TYPE;
  // An open settings popup holds the series, countdown included, so no battle starts underneath
  // it.
  if (!StageRules::IsRepeating() || Screens::IsSceneActive(settingsPopup)) return;
  // A series has nobody to tap, so it calls the button handlers itself, first for the hero panel
  // and then for the level-up. Each step returns, and what follows is left to a later call.
  if (isValidTryTouch && m_bHeroPanelUIStatus) {
    OnButtonRetryDrawUI();
    return UpdateRepeatBtn();
  }
  if (m_bLevelUpUIStatus) {
    OnButtonLevelUp();
    return UpdateRepeatBtn();
  }
  const StagePlace place = Place();
  // drawRetry raises m_bRetryUIStatus; OnButtonRetry and StopSeries lower it. The countdown
  // therefore waits until the ways on are shown, and does not run on once a retry has been tried.
  if (!m_bRetryUIStatus || !place) return;

  const _tagREPEATWAR_STOP_TYPE reason =
      ResultRules::StopReason(place, {.isWon = IsWon(),
                                      .hasMaxedHero = m_bMaxHeroLevelUp,
                                      .areAllHeroesMaxed = m_bAllMaxlHeroLevelUp,
                                      .hasFoundRift = m_nRepeatWarCheckOpenRiftDungeon > 0,
                                      .nRID = m_sBattleResultData->nRID});
  // The reason decides what is recorded with it: the fought stage for heroes at their limit, the
  // rift's stage and its nRID for a rift that was found, and nothing more for the others.
  switch (reason) {
    case NONE: return CountDownToRetry();
    case MAX_HERO_ONE:
    case ALL_MAX_HERO: return StopSeries(reason, m_sBattleResultData->nStageIndex);
    case OPEN_RIFT: return StopSeries(reason, m_nRepeatWarCheckOpenRiftDungeon, m_nRepeatWarCheckOpenRiftRID);
    default: return StopSeries(reason);
  }
}

void KxGamePopup_BattleResult::CountDownToRetry() {
  constexpr float betweenBattles = 3.5f, afterLastBattle = 1;
  const bool goesOn = ResultRules::GoesOn();
  // The 1 asks for the caption of the next battle. It is drawn before the time is advanced, so the
  // first call still shows the full count.
  if (goesOn) UpdateRepeatBtn(1, ToInt(m_nAutoWarRepeatRetryUIDelayTime));
  m_nAutoWarRepeatRetryUIDelayTime += Clock::DeltaTime();
  // The wait is 3.5 seconds while the series goes on and 1 second otherwise. OnButtonRetry lowers
  // m_bRetryUIStatus, which keeps the next update from firing it again.
  if (m_nAutoWarRepeatRetryUIDelayTime > (goesOn ? betweenBattles : afterLastBattle)) OnButtonRetry();
}

void KxGamePopup_BattleResult::StopSeries(_tagREPEATWAR_STOP_TYPE reason, std::int32_t nParam, std::int32_t nParam2) {
  // The status has to be STOP before the button is redrawn, because the redraw asks IsRepeating()
  // for its caption and its glow.
  PreLocalStatus::g_SelectStageInfo.UpdateRepeatWarStatus(_tagREPEATWAR_STATUS_TYPE::STOP, true, reason, nParam,
                                                          nParam2);
  UpdateRepeatBtn();
  m_bRetryUIStatus = false;
  SetTowerModeValidTouch();
}

/// A tower has no buttons to go on with: after its series a tap leads back to it.
void KxGamePopup_BattleResult::SetTowerModeValidTouch() { isValidTryTouch |= Place().IsTower(); }

void KxGamePopup_BattleResult::UpdateRepeatBtn(std::int32_t nAddRepeatCount, std::int32_t nDelayTime) {
  constexpr Color white{1, 1, 1, 1}, grey{0.7607843f, 0.7607843f, 0.7607843f, 1};
  const GameManager* const battle = GameManager::GetInstance();
  // While there is a GameManager, its own result data names the stage; otherwise the popup's does.
  const StagePlace place = battle ? StagePlace(battle->m_sBattleResultData->nStageIndex) : Place();
  const bool isRunning = StageRules::IsRepeating();
  // The button is there only if the area can be repeated and no stage still has to be cleared
  // first. Otherwise it is hidden and the rest of it is left undrawn.
  const bool exists = place && UtilFunction::checkRepeatWarMode(place.area) && !ResultRules::StageBeforeRepeating();
  SetUI_ActiveSelf(m_sRepeatBtn, exists && (isRunning || m_bDrawRetryUI));
  if (!exists) return;

  // Dimmed does not mean disabled: a tap still reaches OnRepeatWarClick, which shows the refusal
  // as a toast. A refusal of 0 means that nothing stands against repeating.
  const bool isDimmed = ResultRules::RepeatRefusal(place) != 0;
  UtilFunction::SetUI_ImageEnabled(m_sRepeatIcon, ResManager::GetResSprite(isDimmed ? "i_auto_r_d" : "i_auto_r"));
  UtilFunction::SetUI_ImageEnabled(m_sRepeatBG, ResManager::GetResSprite(isDimmed ? "bg_auto_r_d" : "bg_auto_r"));
  m_sRepeatText->SetColor(isDimmed ? grey : white);
  SetUI_ActiveSelf(m_sRepeatDisibleIcon, isDimmed);
  SetUI_ActiveSelf(m_sRepeatAlphaEffect, isRunning);
  const std::string caption =
      isRunning ? CaptionOfSeries(place, nAddRepeatCount > 0 ? std::optional(nDelayTime) : std::nullopt)
                : ResManagerMessage::GetMsg(place.IsTower() ? StageMessage::climb : StageMessage::repeat);
  // A tower stage that is on no floor gives no caption, and the text already there stays.
  if (!caption.empty()) SetUI_Text(m_sRepeatText, caption);
}

void KxGamePopup_BattleResult::OnRepeatWarClick() {
  if (Screens::QuitsWithoutStack() || !m_bDrawRetryUI) return;
  if (const auto stage = ResultRules::StageBeforeRepeating()) return TellWhatOpensRepeating(*stage);
  const StagePlace place = Place();
  if (const std::int32_t refusal = place ? ResultRules::RepeatRefusal(place) : 0) return Dialogs::ShowToast(refusal);
  // Remembered before the settings open, since they can change the status, and
  // OnRepeatSettingsClosed must tell a series just begun from one that was already running.
  m_RepeatWarClickBeforeStatusType = PreLocalStatus::g_SelectStageInfo.CheckAutoRepeatWarStatus();
  if (!StageRules::IsRepeating() && ResultScreens::LeavesForNewDay()) return;
  Screens::PopUp(settingsPopup, Value::List{m_sBattleResultData->nStageIndex, m_sBattleResultData->nRID}, {},
                 ResultScreens::Then(this, &KxGamePopup_BattleResult::OnRepeatSettingsClosed));
}

void KxGamePopup_BattleResult::OnRepeatSettingsClosed() {
  UpdateRepeatBtn();
  // A series that was already running needs no new start; in a tower, a tap is allowed from now
  // on. Only a series begun in the popup goes straight to the next battle, and closing the
  // settings without beginning one does nothing.
  if (m_RepeatWarClickBeforeStatusType != _tagREPEATWAR_STATUS_TYPE::STOP)
    SetTowerModeValidTouch();
  else if (StageRules::IsRepeating())
    OnButtonRetry();
}

// --- Once more

void KxGamePopup_BattleResult::OnButtonRetry() {
  // Lowered ahead of the checks, so that the countdown stays off whichever of them ends the retry.
  m_bRetryUIStatus = false;
  if (Screens::QuitsWithoutStack()) return;
  PreLocalStatus::g_SelectStageInfo.nWorldMapSoundBGMSkip = 0;
  const StagePlace place = Place();
  if (!place || ResultScreens::LeavesForNewDay() || !MayEnterAgain(place)) return;

  const std::int32_t stage = m_sBattleResultData->nStageIndex;
  const Ptr<DeckData> deck = UserData::sCharacterData->mStageDeckData->GetDataByStageIndex(stage);
  const bool isByHand = !ResultRules::GoesOn();
  // A friend's hero in the deck, or a defeat retried by hand, goes through LeaveForStart instead
  // of starting at once. A series with battles left goes straight on after a defeat too, if its
  // deck has no such hero.
  if (ResultRules::HasFriendsHero(*deck) || (isByHand && !IsWon()))
    return ResultScreens::LeaveForStart(stage, place.area, m_sBattleResultData->nRID);
  // The question is for the player only; a series has its own stop reasons for heroes at their
  // limit. One answer returns through RetryWithMaxedHero, the other leads to QuickCurrentStage.
  if (isByHand && m_bMaxHeroLevelUp && !ResultRules::Series().bNoCheckMaxHeroLevel)
    return ResultScreens::Ask(ResultMessage::heroAtMaxLevel,
                              ResultScreens::Then(this, &KxGamePopup_BattleResult::RetryWithMaxedHero),
                              ResultScreens::Then(this, &KxGamePopup_BattleResult::QuickCurrentStage));
  StartAgain(place, deck);
}

/// What stands against it ends a series; a player is told, or offered action points.
bool KxGamePopup_BattleResult::MayEnterAgain(const StagePlace& place) {
  using enum _tagREPEATWAR_STOP_TYPE;
  using ResultRules::Entry;
  const bool isSeries = ResultRules::GoesOn();
  // The used-up entries of a hard tower are asked about only for a series. A retry by hand depends
  // on EntryOf alone.
  const Entry entry = isSeries && ResultRules::AreHardTowerEntriesUsedUp(place.area)
                          ? Entry::UsedUp
                          : ResultRules::EntryOf(place.area, m_sBattleResultData->nRID);
  // Exactly the price is enough: 10 action points pay for a cost of 10.
  if (entry == Entry::Open && UserData::sTicketData->AP >= place.Cost()) return true;
  // An open entry at this point means that only the action points fell short, which is why Open
  // leads to SHOTAGE_AP for a series and to the mail list for a player.
  if (isSeries)
    StopSeries(entry == Entry::Open ? SHOTAGE_AP : entry == Entry::UsedUp ? SHORTAGE_TICKET : CLOSE_DUNGEON);
  else if (entry == Entry::Open)
    Net::SendMailList(1);
  else
    Dialogs::ShowMessage(ResultRules::MessageOf(entry));
  return false;
}

void KxGamePopup_BattleResult::RetryWithMaxedHero() {
  // Cleared first, or OnButtonRetry would put the same question again.
  m_bMaxHeroLevelUp = false;
  OnButtonRetry();
}

void KxGamePopup_BattleResult::StartAgain(const StagePlace& place, const Ptr<DeckData>& deck) {
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  // A reference, so the new stage and nRID written below replace those in the popup's own result
  // data, which the other handlers read.
  BattleResultData& battle = *m_sBattleResultData;
  selected.nAreaIndex = place.area->excelData.area_index;
  UserData::sLastBattleData->isContinueGame = false;
  if (place.IsTower()) {
    // A tower climbs instead of repeating: from floor 12 it looks for the stage of floor 13 in the
    // current month. With no such stage the lookup gives 0, and the series ends before anything is
    // changed for the next floor.
    const std::int32_t floor = place.CurrentFloor() + 1;
    const std::int32_t next = DataStage_Tower_Floor::Instance()->GetNextTowerStageIndex(
        place.area, UserData::sTowerStageData->nTowerCurrentMonth, floor);
    if (next == 0) return StopSeries(_tagREPEATWAR_STOP_TYPE::COUNT_ZERO);
    selected.nStageIndex(battle.nStageIndex = next);
    battle.nRID = floor;
    ChangeTowerModeDeckData(next, floor, deck);
  } else if (ResultRules::GoesOn()) {
    --ResultRules::Series().nRemainRepeatWarCount;
    // The battle is counted before the start is confirmed, and this flag lets OnStartRefused give
    // it back. A tower floor lowers no count, so it leaves the flag alone.
    isNextCounted_ = true;
  }
  Net::SendPacket_StartExploreStage(battle.nStageIndex, battle.nRID, *deck);
}

void KxGamePopup_BattleResult::OnStartRefused() {
  // The exchange clears the flag while reading it, so a second refusal can't return the same
  // battle twice. With 5 left, the start makes it 4 and the refusal 5 again.
  if (std::exchange(isNextCounted_, false)) ++ResultRules::Series().nRemainRepeatWarCount;
  SetTowerModeValidTouch();
  UpdateRepeatBtn();  // the countdown is over
  // It has no button to go on by hand, and would ask for the same floor again and again.
  if (StageRules::IsRepeating() && Place().IsTower()) StopSeries(_tagREPEATWAR_STOP_TYPE::USER_STOP);
}

void KxGamePopup_BattleResult::ChangeTowerModeDeckData(std::int32_t nStageIndex, std::int32_t nFloor,
                                                       const Ptr<DeckData>& sDeckData) {
  enum : std::int32_t { never, onBossFloors, always };
  constexpr std::int32_t floorsPerBoss = 10;
  const std::int32_t when = ResultRules::Series().nTowerModeDeckType;
  // With onBossFloors, floor 20 takes its stored deck, as 20 % 10 is 0, and floor 21 keeps the
  // current one.
  if (when != always && !(when == onBossFloors && nFloor % floorsPerBoss == 0)) return;

  const Ptr<DeckData> stored = UserData::sStageClearDeckDatas->GetData(nStageIndex);
  const auto isEmpty = [](const SelectDeckHeroData& slot) { return slot.nSlotHSN < 1; };
  const auto isMissing = [&](const SelectDeckHeroData& slot) {
    const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(slot.nSlotHSN);
    return !isEmpty(slot) && (!hero || hero->RequestMissionStatus > 0);
  };
  // A stored deck is taken whole or not at all. One without heroes, or with a hero who is gone or
  // has a RequestMissionStatus above 0, is passed over and the current deck stays. Single empty
  // slots are allowed.
  if (std::ranges::all_of(stored->aSlotHero, isEmpty) || std::ranges::any_of(stored->aSlotHero, isMissing)) return;
  // The deck is changed in place because StartAgain sends this same object right afterwards. It is
  // also stored under the new stage.
  sDeckData->aSlotHero = stored->aSlotHero;
  sDeckData->SetSlotOrders(stored->slotOrders);
  UserData::sCharacterData->mStageDeckData->SetDataByStageIndex(nStageIndex, *sDeckData);
}
