/*
 * Carries out the attempts to raise a rune, one request after another, until a limit, a stop, a
 * lack of silver or an unexpected result ends them. The buttons turn the player's choice into a
 * Plan, and WaitResultRuneUpgrade loops over Attempt, which sends a request and waits for
 * OnRuneUpgrade to store the result. After a rise DrawRune refreshes the level and price that the
 * loop tests next. When the loop is over, the controls are released first, then the page is
 * redrawn and the other screens and the chat are told.
 */
#include "items/runes/work/KxGamePopup_Rune_Level_BuildUp.h"

#include <algorithm>
#include <utility>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/RuneShare.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Routine.h"
#include "items/runes/work/KxGamePopup_Rune_Level.h"
#include "items/runes/work/RunePresentation.h"
#include "net/records/Chat.h"
#include "net/records/RunePrices.h"
#include "net/records/Runes.h"
#include "net/requests/Rune.h"
#include "net/requests/ShopList.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkChatManager.h"
#include "ui/RoutineGuards.h"
#include "ui/UiSetters.h"
#include "ui/stack/SceneHold.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::Log;
using UtilFunction::LogComponentName;
using UtilFunction::SetUI_Text;
using UtilFunction::WriteParseRuneData;

void KxGamePopup_Rune_Level_BuildUp::OnButton_Upgrade() { Start(WaitResultRuneUpgrade({.attempts = 1})); }

void KxGamePopup_Rune_Level_BuildUp::OnButton_Repeat() {
  constexpr std::int32_t series = 10;
  // Choice 0 gives ten attempts with no target; choice 2 gives target level 6 with no limit on
  // attempts.
  Start(WaitResultRuneUpgrade(nSelectDopDownIndex == 0 ? Plan{.attempts = series}
                                                       : Plan{.targetLevel = nSelectDopDownIndex * levelsPerTarget}));
}

Routine KxGamePopup_Rune_Level_BuildUp::WaitResultRuneUpgrade(Plan plan) {
  constexpr float optionShines = 1, beforeSilverQuestion = 1.2f;
  // The exchange lets a single run through: a second press finds isRunning_ already set and leaves
  // without touching the buttons.
  if (!script_RuneLevel || std::exchange(isRunning_, true)) co_return;
  // Kept in an optional so that the clean-up can be triggered by hand below, ahead of the final
  // redraw.
  std::optional<AtEnd> run(std::in_place, [this] { EndRun(); });
  script_RuneLevel->ShowTabMenu(false);
  SetButtonStatus(plan.IsSingle() ? Buttons::Single : Buttons::Repeating);
  ShowProgress(plan, 0);
  while (SceneHold::IsAnyTaken()) co_await EndOfFrame();
  std::optional<SceneHold> hold(object->Name());

  // Taken before the first attempt, since each DrawRune gives the card new data and the comparison
  // needs the old.
  const Ptr<ItemShowData> before = slotItemCard->itemShowData;
  const std::int32_t lastLevel = plan.targetLevel > 0 ? std::min(plan.targetLevel, highestRuneLevel) : highestRuneLevel;
  std::int32_t nSendCount = 0;
  bool hasRisen = false, isShortOfSilver = false;
  while (runeLevel_ < lastLevel && (plan.attempts == 0 || nSendCount < plan.attempts) && !_isRepeatStop) {
    // Checked anew for each attempt, as the price may have changed with the last rise.
    isShortOfSilver = UserData::myUserInfo->MyPoint_Silver() < nUpgradeCost;
    if (isShortOfSilver) break;
    hold->Renew();
    co_await Attempt();
    hold->Renew();
    // A refusal or a missing answer ends the run without being counted; a failed attempt is
    // counted and the loop goes on.
    if (nResultUpgrade != risen && nResultUpgrade != failed) break;
    ShowProgress(plan, ++nSendCount);
    const bool isSuccess = nResultUpgrade == risen;
    co_await PresentRunePower(uifx_Rine_powerup, isSuccess, isSuccess ? "RUNE_powerup_success" : "RUNE_powerup_fail");
    hasRisen |= isSuccess;
    // Only a rise needs a redraw here. The pause is added when an option shines, so that the next
    // attempt doesn't cut in.
    if (isSuccess && DrawRune()) co_await Seconds(optionShines);
  }

  const bool isCompared = hasRisen && !plan.IsSingle();
  if (isCompared) ShowComparison(before);
  if (isCompared && isShortOfSilver) co_await Seconds(beforeSilverQuestion);
  if (isShortOfSilver) Net::OfferShop(_tagSHOPTYPE::SILVER);
  Log(Format("{0}::WaitResultRuneUpgrade(), nSendCount={1}, nResultUpgrade={2}", LogComponentName(this), nSendCount,
             nResultUpgrade));
  hold.reset();
  // Must come before DrawRune, which leaves the button panel alone while isRunning_ is set; in the
  // other order the panel would stay visible at the highest level.
  run.reset();
  DrawRune();
  script_RuneLevel->ReportRuneUpgrade();
  // Told once per run with the level finally reached: going from 9 to 12 announces 12 alone.
  if (hasRisen) TellChat();
}

/// Ends with the result, or without one when the request couldn't leave or the connection's own question is up by now.
Routine KxGamePopup_Rune_Level_BuildUp::Attempt() {
  constexpr float pause = 0.2f, patience = 12;
  // Clears the previous result, which would otherwise end the wait at once.
  nResultUpgrade = noAnswer;
  if (!SendUpgrade()) co_return;
  // Looks every 0.2 seconds for up to 12 seconds, so about 60 times.
  for (float waited = 0; nResultUpgrade == noAnswer && waited < patience; waited += pause) co_await Seconds(pause);
}

bool KxGamePopup_Rune_Level_BuildUp::SendUpgrade() const {
  const KxGamePopup_Rune_Level& shell = *script_RuneLevel;
  if (!shell.FindSlotRuneData()) return false;
  return shell.enchantType == KxGamePopup_Rune_Level::eEnchantType::ItemHero
             ? Net::SendPacket_HeroRuneUpgrade(Selection::GetSelectHeroHSN(), shell.enchantIndex)
             : Net::SendPacket_InventoryRuneUpgrade(shell.enchantIndex);
}

void KxGamePopup_Rune_Level_BuildUp::OnRuneUpgrade(std::int32_t nResult, const Value::List&) {
  nResultUpgrade = nResult;
  // A run reports the rune itself when it ends, so only an answer outside a run needs this.
  if (!isRunning_) script_RuneLevel->ReportRuneUpgrade();  // it has come late
}

void KxGamePopup_Rune_Level_BuildUp::ShowProgress(Plan plan, std::int32_t nSendCount) {
  constexpr std::int32_t attemptsLeft = 20189, attemptsMade = 21372;
  // Counts down when attempts are limited, 3 made of 10 showing 7, and up when there is only a
  // target.
  if (plan.attempts > 0)
    return SetUI_Text(uiRepeatCount, ResManagerMessage::GetMsg(attemptsLeft, plan.attempts - nSendCount));
  SetUI_Text(uiRepeatCount, nSendCount > 0 ? ResManagerMessage::GetMsg(attemptsMade, nSendCount) : "");
}

void KxGamePopup_Rune_Level_BuildUp::ShowComparison(const Ptr<ItemShowData>& before) {
  Screens::PopUp("KxGamePopup_Rune_UpgradeInfo", Value::List{before, slotItemCard->itemShowData});
}

void KxGamePopup_Rune_Level_BuildUp::TellChat() const {
  const Ptr<RuneData> rune = script_RuneLevel->FindSlotRuneData();
  const std::int32_t notableLevel = DataMain_Config::GetConfigInt("c_chat_rune_up");
  NetworkChatManager* chat = NetworkChatManager::Instance();
  // A configured level below 1 switches the announcement off.
  if (!chat || !rune || notableLevel < 1 || rune->RuneLevel < notableLevel) return;
  for (const _tagChatRoomType room : {_tagChatRoomType::Normal, _tagChatRoomType::Guild})
    chat->SendPacket_NoticeMessage(_tagChatType::RuneGrade, room, rune->ItemID, rune->RuneLevel, rune->ISN,
                                   WriteParseRuneData(*rune));
}

void KxGamePopup_Rune_Level_BuildUp::EndRun() {
  isRunning_ = false;
  SetButtonStatus(Buttons::Idle);
  if (script_RuneLevel) script_RuneLevel->ShowTabMenu(true);
}
