/*
 * Checks whether the player may go on and, if not, tells him why or offers a way out. Mind the
 * results: the two inventory checks return true when the player must stop, while the checks of
 * stages, areas, summons and names return true when he may go on. Texts for stages and summons
 * come from StageNeeded, and there an empty text means that nothing is locked. The popups only get
 * opened here; what the player answers arrives later through callbacks.
 */
#include <algorithm>

#include "cards/rules/GameRules.h"
#include "cards/rules/Silver.h"
#include "cards/stage/StageRules.h"
#include "core/Helpers.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Forbiddenid.h"
#include "data/item/DataItem_Item.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/Unlocks.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/StageProgress.h"
#include "net/requests/DailyUpdate.h"
#include "net/requests/Hero.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/TutorialDirector.h"

// The rules that tell the player why something can't be done, and the way out.

using NetworkModule::UserData;

namespace {
using Msg = OpTypedPopupMsg;
using Price = OpTypedPopupPrice;

void CloseAllPopUp() {
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->CloseAllPopUp();
}

void OpenRunesOfLeader(OpTypedPopupData& dialog) {
  // The screen needs the leader. If he isn't among the heroes, only the dialog closes.
  if (!UserData::dHeroDatas->GetData(UserData::sCharacterData->DefenderHero)) return dialog.ClosePopup();
  // This must come before the new popup is opened, or it would close that one as well.
  CloseAllPopUp();
  Screens::PopUp("KxGamePopup_HeroRune");
}

void OfferHeroSlots(std::int32_t heroes, std::int32_t limit) {
  // The price rises with the slots beyond the starting number: with a start of 50, a limit of 70
  // and a price of 10, it is 20 * 10 = 200. The sum is done in 64 bits, and a limit below the
  // start costs 0 instead of a negative amount.
  const std::int64_t cost =
      std::max<std::int64_t>(0, (std::int64_t(limit) - DataMain_Config::GetConfigInt("c_unit_slot_start")) *
                                    DataMain_Config::GetConfigInt("c_unit_slot_extend_price"));
  // The cost is captured when the question is asked, so the amount checked is the one that was
  // shown. The request is sent only if the check passes.
  const auto buy = [cost](OpTypedPopupData& dialog) {
    dialog.ClosePopup();
    if (Silver::Check(cost)) Net::SendPacket_UpgradeHeroSlot();
  };
  const std::string question =
      ResManagerMessage::GetMsg("20064", DataMain_Config::GetConfigInt("c_unit_slot_extend_no"), heroes, limit);
  Screens::PopUp("OpTypedPopup", MakeDialog<Price>(Price::PopupStyle::YesNo, question, Price::Icon::Money,
                                                   Format("{0:#,0}", cost), buy));
}

/// What must be cleared first; empty when the tables don't know the stage.
std::string StageNeeded(std::int32_t index) {
  constexpr std::int32_t clearFirst = 20907;
  const auto stage = DataStage_StageBase::Instance()->GetResource(index);
  const auto difficulty = stage ? DataStage_Difficulty::Instance()->GetResource(stage->excelData.difficulty) : nullptr;
  // The message names both the stage and its difficulty, so both rows are needed.
  if (!difficulty) return {};
  return ResManagerMessage::GetMsg(clearFirst, stage->excelData.stagename, difficulty->excelData.difficulty_name);
}
}  // namespace

bool UtilFunction::CheckMaxRuneInventory(std::int32_t ItemID, std::int32_t nAddCount, std::int32_t nUseCount) {
  if (const auto item = DataItem_Item::Instance()->GetResource(ItemID)) {
    // The item's own row overrides the caller's number. An item that brings no runes passes even
    // when there is no room left.
    nAddCount = item->excelData.checkRuneMax;
    if (nAddCount < 1) return false;
  }
  constexpr std::int32_t runesFull = 21320;
  const std::int32_t most = DataMain_Config::GetConfigInt("c_rune_slot_max"),
                     count = UserData::dInventoryDatas->GetRuneInventoryCount();
  // Filling the last place is allowed: with 95 runes, room for 100 and one rune per use, 5 uses
  // pass and 6 don't. The product is taken in 64 bits so that large counts can't overflow.
  if (count + std::int64_t(nUseCount) * nAddCount <= most) return false;
  Screens::PopUp("OpTypedPopup", MakeDialog<Msg>(Msg::PopupStyle::YesNoCancel,
                                                 ResManagerMessage::GetMsg(runesFull, count, most), OpenRunesOfLeader));
  return true;
}

bool UtilFunction::CheckMaxHeroInventory(std::int32_t ItemID, std::int32_t nAddCount, std::int32_t nUseCount) {
  if (const auto item = DataItem_Item::Instance()->GetResource(ItemID)) {
    nAddCount = item->excelData.checkHeroMax;
    if (nAddCount < 1) return false;
  }
  constexpr std::int32_t heroesFull = 20441;
  const std::int32_t heroes = UserData::dHeroDatas->Datas.Count(),
                     limit = UserData::sCharacterData->HeroInventorySlotLimitCount;
  if (heroes + std::int64_t(nUseCount) * nAddCount <= limit) return false;
  // More slots are offered only while the limit is below the highest one; after that there is just
  // a message. Both ways return true, even if the player then buys, so the caller has to start
  // again.
  if (limit < DataMain_Config::GetConfigInt("c_unit_slot_max"))
    OfferHeroSlots(heroes, limit);
  else
    Dialogs::ShowMessage(heroesFull);
  return true;
}

bool UtilFunction::IsStageCleared(std::int32_t stage) { return UserData::dStageClearGrades->IsCleared(stage); }

void UtilFunction::ShowStageNeeded(std::int32_t stage) {
  if (const std::string message = StageNeeded(stage); !message.empty()) Dialogs::ShowToast(message);
}

bool UtilFunction::CheckGame_StageClear(std::int32_t nOpenStageIndex, std::int32_t typeMsgPopup) {
  if (nOpenStageIndex <= 0 || IsStageCleared(nOpenStageIndex)) return true;
  const std::string message = StageNeeded(nOpenStageIndex);
  // No text means that a row is missing. Such a stage could never be cleared, so it locks nothing.
  if (message.empty()) return true;
  if (typeMsgPopup > 0) Dialogs::ShowToast(message);
  return false;
}

bool UtilFunction::CheckGame_AreaOpen(const Ptr<const DataStage_AreaBaseRow>& area) {
  if (StageRules::IsOpenAfter(area->excelData.prev_stage)) return true;
  // The area stays closed even if there is no text to show, unlike in CheckGame_StageClear. `area`
  // must not be null.
  if (const std::string message = StageRules::LockMessage(area); !message.empty()) Dialogs::ShowMessage(message);
  return false;
}

bool UtilFunction::CheckGame_OpenGacha(bool isMsgPopup) {
  constexpr std::int32_t summonTutorial = 50201;
  if (TutorialDirector::Instance()->IsTutorialComplete(summonTutorial)) return true;
  // The finished tutorial decides. The stage serves only for the message, except that without a
  // row for it summons count as open.
  const std::string message = StageNeeded(StageThatOpens(Unlock::Summons));
  if (message.empty()) return true;
  if (isMsgPopup) Dialogs::ShowMessage(message);
  return false;
}

void UtilFunction::AskPlayerName(void (*typed)(const std::string& sName)) {
  constexpr std::int32_t title = 20255, length = 20256, letters = 20257, longest = 14;
  const std::string text = Format("{0}\n{1}", ResManagerMessage::GetMsg(length), ResManagerMessage::GetMsg(letters));
  // `typed` is captured by value because the answer comes after this function has returned. The
  // name is passed on unchecked; CheckPlayerName is a separate call.
  const Value::Callback answer = [typed](const Value& name) { typed(name.Text()); };
  // The popup gets its values by position, so their order matters.
  Screens::PopUp("KxGamePopup_InputText",
                 Value::List{ResManagerMessage::GetMsg(title), text, "", longest, false, answer});
}

bool UtilFunction::CheckPlayerName(const std::string& sName) {
  constexpr int shortest = 2;
  constexpr std::int32_t nameMissing = 20542, lettersOnly = 22128, forbiddenWord = 20546;
  const std::string word = DataMain_Forbiddenid::Instance()->GetForbiddenid(sName);
  // Only the first failed test is reported, so a single space is told off as too short. Length
  // counts UTF-16 units: one character outside the basic plane counts as 2 and passes this test.
  if (Utf16Length(sName) < shortest)
    Dialogs::ShowMessage(nameMissing);
  else if (Contains(sName, " ") || !isRegexMatchName(sName))
    Dialogs::ShowMessage(lettersOnly);
  else if (!word.empty())
    Dialogs::ShowMessage(ResManagerMessage::GetMsg(forbiddenWord, word));
  else
    return true;
  return false;
}

bool UtilFunction::CheckDailyDataUpdateGotoLobby(std::int32_t nMessage) {
  if (!Net::CheckDailyDataUpdate()) return false;
  // The steps wait in the message's callback so that the player can read it first. Popups are
  // closed before the change of screen. The caller gets true at once and should leave its own
  // action undone.
  Dialogs::ShowMessage(nMessage, [] {
    CloseAllPopUp();
    Dialogs::ShowLoadWaiter("KxGameScreen02");
    Screens::Screen("KxGameScreen02");
  });
  return true;
}
