/*
 * Lets the player choose how many battles or tower floors to repeat and under which options. OnSet
 * fills the widgets from the stored series, and the step buttons then change only the counts held
 * here. OnButtonStart and OnButtonUpdate check the AP, write the counts into the series, set bSave
 * and close the popup; OnDisable then stores the options. Closing in another way leaves bSave
 * false and drops the edits. OnButtonStop ends a running series and shows what it has earned.
 */
#include "battle/results/repeat/KxGamePopup_AutoWarSetting.h"

#include <algorithm>

#include "battle/results/common/ResultMessage.h"
#include "battle/results/common/ResultRules.h"
#include "battle/results/common/ResultScreens.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "core/UtilEventManager.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/requests/Mail.h"
#include "net/requests/ShopList.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using ResultRules::Series;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_AutoWarSetting);

namespace {
constexpr const char* rewardListPopup = "KxGamePopup_RepeatWarRewardList";

// Keeps to the order in which the reward list's OnSet reads its payload: rewards, battles, wins,
// losses, reason. The two parameters that may follow are left out, as neither reason used here
// needs them.
Value::List RewardsSoFar(_tagREPEATWAR_STOP_TYPE reason) {
  return {UserData::lRepeatWarRewardDatas.Get(), ResultRules::BattlesStarted(), Series().nRepeatWarWinCount,
          Series().nRepeatWarLoseCount, reason};
}
}  // namespace

void KxGamePopup_AutoWarSetting::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_PopupTitleText, m_AutoCountText, m_AutoFloorCountText, m_TowerModeBestFloorText, APText,
         ShortageAPDescText, costText, eachText, eventCostText, eventArrow, eventMarker);
  FIELDS(f, m_LoseStopToggle, m_AlarmEndRepeatWarToggle, m_AlarmRiftToggle, m_RiftStopToggle, m_TowerModeLoseStopToggle,
         m_MaxLevelHeroToggle, m_TowerModeDeckToggle);
  FIELDS(f, m_HeroPieceCountToggle, m_HeroPieceItemImg, m_MyHeroPieceItemCount, m_GetHeroPieceTitle,
         m_HeroPieceCountText, m_HeroPieceCountSlider);
  FIELDS(f, m_sRepeatStatusBtnPanel, m_sNormalStatusBtnPanel, maxAPButton, AutoCountPanel, MaxLevelControlPanel,
         AlarmControlPanel, HeroPieceControlPanel, LoseEndCheckPanel, m_sRiftAlramCheckPanel, m_sRiftEndCheckPanel,
         ToweModeDeckControlPanel, TowerModeAutoCountPanel, TowerLoseEndCheckPanel);
  CALLS(f, OnButtonPrev, OnButtonMinPrev, OnButtonNext, OnButtonMaxNext, OnButtonMaxAp, OnTowerModeButtonPrev,
        OnTowerModeButtonMinPrev, OnTowerModeButtonNext, OnTowerModeButtonMaxNext, OnTowerModeButtonMax);
  CALLS(f, OnSliderHeroPiece, OnButtonStart, OnButtonUpdate, OnButtonStop, OnButtonReward, OnButtonClose);
}

void KxGamePopup_AutoWarSetting::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPointUpdate, &KxGamePopup_AutoWarSetting::OnPointsChanged);
}

void KxGamePopup_AutoWarSetting::OnSet(const Value& data) {
  RvController::OnSet(data);
  PayloadReader(this, data)(m_nStageIndex)(m_nRID);
  // Only OnButtonStart and OnButtonUpdate set this flag again, so a popup that is merely opened
  // and closed stores nothing.
  bSave = false;
  DrawUI();
}

void KxGamePopup_AutoWarSetting::OnDisable() {
  RvController::OnDisable();
  // Clearing the flag while testing it makes each confirmation store the options once, even if the
  // popup is disabled again later.
  if (!std::exchange(bSave, false)) return;
  PreLocalStatus::g_SelectStageInfo.SaveAutoWarSetting(
      m_nAutoCount, GetButtonTargetValue(), m_LoseStopToggle->IsOn(), m_AlarmRiftToggle->IsOn(),
      m_RiftStopToggle->IsOn(), m_AlarmEndRepeatWarToggle->IsOn(), m_HeroPieceCountToggle->IsOn(), PieceCount(),
      m_AutoFloorCount, GetButtonTowerModeTargetValue(), m_TowerModeLoseStopToggle->IsOn());
}

// New AP can turn an unaffordable count into an affordable one, so the colour is worked out again
// along with the text.
void KxGamePopup_AutoWarSetting::OnPointsChanged(std::int32_t, const Value::List&) {
  ResultScreens::ShowAP(APText);
  SetCountColor();
}

// --- What the widgets say

std::int32_t KxGamePopup_AutoWarSetting::GetButtonTargetValue() const {
  // A negative index becomes 0, so the value that is stored and compared is never below 0.
  return std::max(0, UtilFunction::GetUI_ToggleIndex(m_MaxLevelHeroToggle));
}

std::int32_t KxGamePopup_AutoWarSetting::GetButtonTowerModeTargetValue() const {
  return std::max(0, UtilFunction::GetUI_ToggleIndex(m_TowerModeDeckToggle));
}

std::int32_t KxGamePopup_AutoWarSetting::PieceCount() const { return ToInt(m_HeroPieceCountSlider->Value()); }

std::int32_t KxGamePopup_AutoWarSetting::BattlesToGo() const {
  // With 20 shown and 5 started, 15 are to go. A count below the battles already started gives 0,
  // not a negative number.
  return std::max(0, m_nAutoCount - ResultRules::BattlesStarted());
}

bool KxGamePopup_AutoWarSetting::HasChanges() const {
  const AutoWarSettingData& stored = Series();
  // Options are stored as numbers but shown as on or off, so any value above 0 counts as on, just
  // as in DrawOptions.
  const auto differs = [](const Ref<Toggle>& toggle, std::int32_t option) { return toggle->IsOn() != (option > 0); };
  return m_nAutoCount != stored.nSaveAutoCount || GetButtonTargetValue() != stored.nMaxLevelStopType ||
         PieceCount() != stored.nGetHeroPieceCount || differs(m_LoseStopToggle, stored.nLoseStopStatus) ||
         differs(m_AlarmRiftToggle, stored.nRiftAlarm) || differs(m_RiftStopToggle, stored.nOpenRiftStop) ||
         differs(m_AlarmEndRepeatWarToggle, stored.nEndRepeatWarAlarm) ||
         differs(m_HeroPieceCountToggle, stored.nGetHeroPieceOn) ||
         differs(m_TowerModeLoseStopToggle, stored.nTowerModeLoseStopStatus);
}

// --- Drawing

void KxGamePopup_AutoWarSetting::DrawUI() {
  DrawOptions();
  ResultScreens::ShowAP(APText);
  const StagePlace place = Place();
  // The steps below read the stage's data without checking it, so an unknown stage has to end
  // here.
  if (!place) return CloseThis();

  const bool dropsPieces = DrawHeroPiece(place);
  AutoWarSettingData& series = Series();
  // The check for heroes at their highest level is switched off in the same cases in which
  // DrawRows hides its row: towers and stages that drop hero pieces.
  series.bNoCheckMaxHeroLevel = dropsPieces || place.IsTower();
  // A tower hides the row with the alarm option, so its alarm is made unconditional; the reward
  // list reads this flag before it vibrates.
  series.bUnconditionalEndRepeatWarAlarm = series.bNoCheckRemainRepeatWarCount = place.IsTower();
  // Sets m_nCostAP, which SetCount needs for the colour, so it has to run before the counts are
  // set.
  DrawCost(place);
  DrawRows(place, dropsPieces);

  // Both counts are loaded whatever the mode, because OnButtonStart and OnDisable write both: a
  // tower run thus hands the story's count back unchanged, and the other way round.
  m_nAutoCount = series.nSaveAutoCount;
  m_AutoFloorCount = series.nSaveTowerModeFloorAutoCount;
  if (!place.IsTower()) return SetCount(std::min(GetRepeatMaxCount(), m_nAutoCount));
  SetUI_Text(m_TowerModeBestFloorText, ResManagerMessage::GetMsg(ResultMessage::bestFloor, place.BestFloor()));
  // The target is at least the next floor. On floor 12 a stored target of 5 becomes 13, while 30
  // stays 30 if the limits allow it. The limits are applied last, so they win even over the next
  // floor.
  SetFloor(
      std::min({std::max(place.CurrentFloor() + 1, m_AutoFloorCount), GetRepeatMaxCount(), ResultRules::topFloor}));
}

void KxGamePopup_AutoWarSetting::DrawOptions() {
  const AutoWarSettingData& stored = Series();
  UtilFunction::SetUI_ToggleIndex(m_MaxLevelHeroToggle, stored.nMaxLevelStopType);
  UtilFunction::SetUI_ToggleIndex(m_TowerModeDeckToggle, stored.nTowerModeDeckType);
  m_LoseStopToggle->SetOn(stored.nLoseStopStatus > 0);
  m_TowerModeLoseStopToggle->SetOn(stored.nTowerModeLoseStopStatus > 0);
  m_AlarmRiftToggle->SetOn(stored.nRiftAlarm > 0);
  m_RiftStopToggle->SetOn(stored.nOpenRiftStop > 0);
  m_AlarmEndRepeatWarToggle->SetOn(stored.nEndRepeatWarAlarm > 0);
  m_HeroPieceCountToggle->SetOn(stored.nGetHeroPieceOn > 0);
  m_HeroPieceCountSlider->SetValue(static_cast<float>(stored.nGetHeroPieceCount));
  OnSliderHeroPiece();
}

void KxGamePopup_AutoWarSetting::OnSliderHeroPiece() {
  SetUI_Text(m_HeroPieceCountText, ResManagerMessage::GetMsg(ResultMessage::pieceCount, PieceCount()));
}

bool KxGamePopup_AutoWarSetting::DrawHeroPiece(const StagePlace& place) {
  // Only the first reward of the stage is looked at, and the list must not be empty, as front()
  // requires an entry.
  const std::int32_t itemID = place.stage->lStageRewardID.front();
  const auto row = itemID > 0 ? DataItem_Item::Instance()->GetResource(itemID) : nullptr;
  const bool isPiece = row && static_cast<_tagITEMTYPE>(row->excelData.type) == _tagITEMTYPE::HERO_PIECE;
  // Writing 0 matters as well: it removes the item that an earlier stage may have left in the
  // series.
  Series().nGetHeroPieceItemID = isPiece ? itemID : 0;
  if (!isPiece) return false;
  SetUI_Text(m_MyHeroPieceItemCount,
             ResManagerMessage::GetMsg(ResultMessage::partOfWhole, InventoryDatas::GetAmountByItemID(itemID),
                                       row->excelData.system_efx_param[2]));
  SetUI_Text(m_GetHeroPieceTitle, ResManagerMessage::GetMsg(ResultMessage::untilPieces, row->excelData.name));
  UtilFunction::SetUI_ImageEnabled(m_HeroPieceItemImg, ResManager::GetResSprite(row->excelData.icon));
  return true;
}

void KxGamePopup_AutoWarSetting::DrawCost(const StagePlace& place) {
  const bool takesAP = !place.Is(AreaModeType::PVPDungeon) && !place.Is(AreaModeType::GuildDungeon);
  const auto discounted = takesAP ? StageRules::DiscountedCost(place.stage, place.area) : std::nullopt;
  // All later sums use the discounted cost if there is one. At a base cost of 10 and a discounted
  // cost of 8, both numbers appear with the arrow and marker, and 5 battles need 40. Without a
  // discount only the 10 is shown.
  m_nCostAP = discounted.value_or(place.stage->excelData.cost);
  SetUI_Text(costText, std::to_string(place.stage->excelData.cost));
  SetUI_Text(eventCostText, std::to_string(m_nCostAP));
  SetUI_ActiveSelf(eventCostText, discounted.has_value());
  SetUI_ActiveSelf(eventArrow, discounted.has_value());
  SetUI_ActiveSelf(eventMarker, discounted.has_value());
}

void KxGamePopup_AutoWarSetting::DrawRows(const StagePlace& place, bool dropsPieces) {
  const bool isRunning = StageRules::IsRepeating(), isTower = place.IsTower();
  SetUI_Text(m_PopupTitleText, ResManagerMessage::GetMsg(isTower ? StageMessage::climb : StageMessage::repeat));
  SetUI_Text(ShortageAPDescText,
             ResManagerMessage::GetMsg(isTower ? ResultMessage::climbEnds : ResultMessage::needsAllAP));
  SetUI_ActiveSelf(m_sRepeatStatusBtnPanel, isRunning);
  SetUI_ActiveSelf(maxAPButton, isRunning);
  SetUI_ActiveSelf(m_sNormalStatusBtnPanel, !isRunning);
  SetUI_ActiveSelf(eachText, !isTower);  // higher floors cost more
  for (Object* const row : {m_sRiftAlramCheckPanel, m_sRiftEndCheckPanel})
    SetUI_ActiveSelf(row, place.Is(AreaModeType::Explore));
  for (Object* const row : {AutoCountPanel, AlarmControlPanel, LoseEndCheckPanel}) SetUI_ActiveSelf(row, !isTower);
  for (Object* const row : {ToweModeDeckControlPanel, TowerModeAutoCountPanel, TowerLoseEndCheckPanel})
    SetUI_ActiveSelf(row, isTower);
  // The rows for hero pieces and for the highest level take turns: one of them shows outside a
  // tower, and neither shows in it.
  SetUI_ActiveSelf(HeroPieceControlPanel, !isTower && dropsPieces);
  SetUI_ActiveSelf(MaxLevelControlPanel, !isTower && !dropsPieces);
}

// --- How many battles

void KxGamePopup_AutoWarSetting::SetCount(std::int32_t count) {
  m_nAutoCount = count;
  SetUI_Text(m_AutoCountText, std::to_string(count));
  SetCountColor();
}

// Turns the count red when the AP don't cover the battles still to be paid for. Before a series
// that is the whole count; during one, only the rest.
void KxGamePopup_AutoWarSetting::SetCountColor() {
  constexpr Color affordable{1, 1, 1, 1}, tooMany{1, 0, 0, 1};
  const StagePlace place = Place();
  const std::int32_t entries = place ? place.area->excelData.rift_enter_count : 0;
  // With 20 shown, 5 started and 3 entries, 3 battles are priced, not 15. Where the area gives no
  // entry count, MostBattles is the limit instead. The 64-bit type keeps the product with the cost
  // from overflowing.
  const std::int64_t battles = StageRules::IsRepeating()
                                   ? std::min(entries > 0 ? entries : ResultRules::MostBattles(), BattlesToGo())
                                   : m_nAutoCount;
  m_AutoCountText->SetColor(UserData::sTicketData->AP >= battles * m_nCostAP ? affordable : tooMany);
}

void KxGamePopup_AutoWarSetting::LowerCount(std::int32_t by) {
  // A running series can't be set below what it has already started: from 15 with 8 started, a
  // step of 10 stops at 8, not 5. Otherwise the floor is 1.
  SetCount(std::max({m_nAutoCount - by, 1, StageRules::IsRepeating() ? ResultRules::BattlesStarted() : 0}));
}

void KxGamePopup_AutoWarSetting::RaiseCount(std::int32_t by) {
  SetCount(std::min(m_nAutoCount + by, GetRepeatMaxCount()));
}

void KxGamePopup_AutoWarSetting::OnButtonMaxAp() {
  if (StageRules::IsRepeating()) return ResultScreens::Ask(ResultMessage::notWhileRepeating);
  // Whole battles only: 95 AP at a cost of 10 give 9. The test for a cost above 0 avoids dividing
  // by zero.
  const std::int32_t affordable = m_nCostAP > 0 ? UserData::sTicketData->AP / m_nCostAP : 0;
  // The count stays at 1 even when the AP don't cover one battle; SetCount then shows it in red.
  SetCount(std::max(1, std::min(affordable, GetRepeatMaxCount())));
}

void KxGamePopup_AutoWarSetting::SetFloor(std::int32_t floor) {
  m_AutoFloorCount = floor;
  SetUI_Text(m_AutoFloorCountText, std::to_string(floor));
}

void KxGamePopup_AutoWarSetting::LowerFloor(std::int32_t by) {
  const StagePlace place = Place();
  if (!place) return;
  // The lowest target is the floor after the current one. On floor 12, a step of 10 down from 20
  // stops at 13. At the top the clamp holds it at topFloor.
  const std::int32_t lowest = place.IsTower() ? std::clamp(place.CurrentFloor() + 1, 1, ResultRules::topFloor) : 1;
  SetFloor(std::max(m_AutoFloorCount - by, lowest));
}

void KxGamePopup_AutoWarSetting::RaiseFloor(std::int32_t by) {
  SetFloor(std::min(m_AutoFloorCount + by, GetRepeatMaxCount()));
}

// --- Start, change, stop

bool KxGamePopup_AutoWarSetting::HasAPFor(std::int32_t battles) const {
  const std::int32_t needed = battles * m_nCostAP;
  const bool hasThem = UserData::sTicketData->AP >= needed;
  // Holds the missing order's whole price in AP, not a number of battles: 5 battles at 8 AP leave
  // 40 here. Enough AP reset it to 0. It is set before the mail list is requested.
  Net::autoWarCnt = hasThem ? 0 : needed;
  if (!hasThem) Net::SendMailList(1);
  return hasThem;
}

void KxGamePopup_AutoWarSetting::OnButtonStart() {
  using ResultRules::Entry;
  const StagePlace place = Place();
  // bSave is already true once a start has gone through, so a second press before the popup is
  // gone does nothing.
  if (!place || bSave) return;
  // Used-up entries of the hard tower are tested first and decide the message; EntryOf is asked
  // only if some are left.
  const Entry entry =
      ResultRules::AreHardTowerEntriesUsedUp(place.area) ? Entry::UsedUp : ResultRules::EntryOf(place.area, m_nRID);
  if (entry != Entry::Open) return Dialogs::ShowMessage(ResultRules::MessageOf(entry));
  // A tower needs the AP for one battle to begin, any other stage the AP for the whole count.
  if (!HasAPFor(place.IsTower() ? 1 : m_nAutoCount)) return;

  // Has to be set before CloseThis, since OnDisable reads it to decide whether to store the
  // options.
  bSave = true;
  Series().nSaveAutoCount = m_nAutoCount;
  Series().nSaveTowerModeFloorAutoCount = m_AutoFloorCount;
  // Pieces won in an earlier series must not count towards the goal of this one.
  Series().nCurrentGetHeroPieceCount = 0;
  PreLocalStatus::g_SelectStageInfo.UpdateRepeatWarStatus(_tagREPEATWAR_STATUS_TYPE::AUTO);
  CloseThis();
}

// Also runs when the player agrees to keep changes on closing. If the AP fall short, the popup
// stays open and the series keeps its old counts.
void KxGamePopup_AutoWarSetting::OnButtonUpdate() {
  const std::int32_t toGo = std::min(BattlesToGo(), ResultRules::MostBattles());
  // A tower asks for its next floor only: its count of battles is the story's.
  if (!StageRules::IsRepeating() || !HasAPFor(Place().IsTower() ? 1 : toGo)) return;
  bSave = true;
  // The rest and the whole are kept apart: with 20 chosen and 5 started, 15 remain while 20 is
  // saved.
  Series().nRemainRepeatWarCount = toGo;
  Series().nSaveAutoCount = m_nAutoCount;
  PreLocalStatus::g_SelectStageInfo.UpdateRepeatWarStatus(_tagREPEATWAR_STATUS_TYPE::UPDATE);
  CloseThis();
  // The duration grows with the time scale, so at double speed it is 4 instead of 2.
  Dialogs::ShowToast(ResManagerMessage::GetMsg(ResultMessage::saved), 2 * Clock::TimeScale());
}

void KxGamePopup_AutoWarSetting::OnButtonStop() {
  ResultScreens::Ask(Place().IsTower() ? ResultMessage::askStopClimbing : ResultMessage::askStop,
                     ResultScreens::Then(this, &KxGamePopup_AutoWarSetting::StopSeries));
}

void KxGamePopup_AutoWarSetting::StopSeries() {
  // Taken before the series is stopped, so that the list gets the counts as they stood while it
  // ran.
  const Value::List rewards = RewardsSoFar(_tagREPEATWAR_STOP_TYPE::USER_STOP);
  StageRules::StopRepeating();
  // This popup stays beneath the list and closes through Leave afterwards.
  Screens::PopUp(rewardListPopup, rewards, {}, ResultScreens::Then(this, &KxGamePopup_AutoWarSetting::Leave));
}

void KxGamePopup_AutoWarSetting::OnButtonReward() {
  // Only a look at the rewards so far: the series isn't stopped, and the reason tells the list so.
  Screens::PopUp(rewardListPopup, RewardsSoFar(_tagREPEATWAR_STOP_TYPE::CONFIRM_REWARD));
}

void KxGamePopup_AutoWarSetting::OnKeyBack() {
  if (!CheckSceneWaitKey()) OnButtonClose();
}

void KxGamePopup_AutoWarSetting::OnButtonClose() {
  // The question comes up only for changes to a running series. Yes goes through OnButtonUpdate
  // with its AP check; no leaves with bSave false, so nothing is stored.
  if (!StageRules::IsRepeating() || !HasChanges()) return CloseThis();
  ResultScreens::Ask(ResultMessage::askKeepChanges,
                     ResultScreens::Then(this, &KxGamePopup_AutoWarSetting::OnButtonUpdate),
                     ResultScreens::Then(this, &KxGamePopup_AutoWarSetting::Leave));
}
