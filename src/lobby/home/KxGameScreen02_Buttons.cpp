// Where the buttons of the home screen lead.
#include "cards/rules/GameRules.h"
#include "core/log/Log.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_DrawStructure.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestType.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/Unlocks.h"
#include "engine/device/Sound.h"
#include "lobby/home/KxGameScreen02.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/records/HeroShowData.h"
#include "net/records/ServerEvents.h"
#include "net/requests/DailyUpdate.h"
#include "net/requests/Guild.h"
#include "net/requests/Mail.h"
#include "net/requests/Mission.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/requests/ShopList.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/overlays/UILoading.h"
#include "ui/stack/Restart.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;
using namespace UtilFunction;
using Screens::AddScreen, Screens::PopUp;

namespace {
/// With a message and a line in the log when it isn't.
bool IsOpen(Unlock part, const char* who) {
  // Both log lines carry the name of the calling button. The first is written on every press, the
  // second after a failed check, with the stage that still has to be cleared.
  const std::int32_t stage = StageThatOpens(part);
  Log(Format("::{0}()", who));
  if (CheckGame_StageClear(stage, 1)) return true;
  Log(Format("::{0}(), return CheckGame_StageClear nOpenStageIndex={1}", who, stage));
  return false;
}
}  // namespace

void KxGameScreen02::OnButton_Setting() { AddScreen("KxGameScreen_Option"); }
void KxGameScreen02::OnButton_Mail() { Net::SendMailList(0); }

void KxGameScreen02::OnButton_Quest() {
  // With a count of 0 the stored quest type stays as it was last set, because nothing here puts it
  // back.
  if (UserData::sIndicatorData->nAddChallengeMissionCount > 0)
    Selection::m_SelectQuestType = static_cast<std::int32_t>(_tagQUESTTYPE::CHALLENGE_MISSION);
  AddScreen("KxGameScreen_Quest");
}

void KxGameScreen02::OnButton_Hero() { AddScreen("KxGameScreen_HeroList", true); }
void KxGameScreen02::OnClick_Lobby_Hall() { AddScreen("KxGameScreen_HeroList"); }
void KxGameScreen02::OnButton_Inven() { AddScreen("KxGameScreen_InvenList"); }
void KxGameScreen02::OnButton_Friend() { AddScreen("KxGameScreen_Friend"); }

void KxGameScreen02::OnButton_Dunggeon() {
  Sound::Play("CLICK_dungeon");
  AddScreen("KxGameScreen_Area", Value::List{true});
}

void KxGameScreen02::OnButton_PVP() {
  // The sign goes up before the change of screen is asked for. Without an instance of it the
  // change still takes place.
  if (UILoading* sign = UILoading::Instance()) sign->ShowLoading(true);
  Screens::Screen("KxGameLoadingTip");
}

void KxGameScreen02::OnButton_Shop() { Net::Open_ShopList(_tagSHOPTYPE::SHOP); }
void KxGameScreen02::OnButton_CostumeShop() { AddScreen("KxGameScreen_CostumeShop"); }

void KxGameScreen02::OnButton_Gacha() {
  // Leaving here, before the selection is touched, keeps the earlier tab and id when the summons
  // are still closed.
  if (!CheckGame_OpenGacha(true)) return;
  Selection::m_selectGachaTab = 0;
  Selection::m_selectGachaID = 1;
  // The tutorial needs a fixed summon, so id 2 is set and the search for a running event is
  // skipped.
  if (TutorialDirector::Instance()->IsShowTutorial()) {
    Selection::m_selectGachaID = 2;
  } else {
    // Takes the first row that is on sale, has always_on of 2 or more and belongs to a running
    // PICKUP_HERO_GACHA event. A row 30 with always_on 1 is passed over; a row 31 with always_on 2
    // and a running event gives id 31, and later matches don't count. Without a match the id stays
    // 1.
    for (const auto& [id, row] : DataMain_DrawStructure::Instance()->GetResEnumerator()) {
      const auto& summon = row->excelData;
      if (!summon.OnSale || summon.always_on < 2) continue;
      if (!UserData::lGMEventDatas->GetActiveDataByValue1(_tagGMEVENT_TYPE::PICKUP_HERO_GACHA, summon.ID)) continue;
      Selection::m_selectGachaID = summon.ID;
      break;
    }
  }
  AddScreen("KxGameScreen_Gacha");
}

// Leaves the tab and the id in Selection as they are, while OnButton_Gacha sets both before it
// opens the same screen.
void KxGameScreen02::OnClick_Lobby_Summon() { AddScreen("KxGameScreen_Gacha"); }

void KxGameScreen02::OnButton_MainQuest() {
  DataQuest_Achievement& quests = *DataQuest_Achievement::Instance();
  // The main quest goes first. The guide gets its turn when the main index has no row, and when
  // neither has one the press does nothing. The guide popup is given the type of its row, not the
  // index.
  if (quests.GetResource(Net::questCounts.CurMainQuestIndex))
    PopUp("KxGameScreen_MainQuest", Value::List{true});
  else if (const auto guide = quests.GetResource(Net::questCounts.CurGuideQuestIndex))
    PopUp("KxGamePopup_Guide", guide->excelData.type);
}

void KxGameScreen02::OnButton_HeroRune() {
  if (!IsOpen(Unlock::RuneEquipment, "OnButton_HeroRune")) return;
  // The selected entry is a copy for display, so its mission status is refreshed from the player's
  // own hero with the same HSN before the popup reads it. If nothing is selected, or that HSN
  // isn't found, the popup opens with the entry as it is.
  const Ptr<HeroShowData> selected = Selection::selectHero;
  if (const auto hero = selected ? UserData::dHeroDatas->GetData(selected->HSN) : nullptr)
    selected->RequestMissionStatus = hero->RequestMissionStatus;
  PopUp("KxGamePopup_HeroRune", selected);
}

void KxGameScreen02::OnClick_Lobby_Guild() {
  // The unlock is tested first, so a closed guild sends no packet. A true result from the request
  // ends the press here; after false the choice below is made from the records at hand.
  if (!IsOpen(Unlock::Guild, "OnClick_Lobby_Guild") || Net::SendPacket_MyGuildInfo(false)) return;
  const std::int32_t coolTime = UserData::sCharacterData->GuildCoolTime;
  // A member goes straight in: the cool time matters just for players without a guild.
  if (UserData::sGuildData->GuildSN >= 1) {
    AddScreen("KxGameScreen_Guild_Lobby");
  } else if (const std::int64_t left = GetRemainTime(coolTime); coolTime > 0 && left > 0) {
    // Reached with a cool time above 0 and time left until then. A cool time of 0 leads to the
    // join screen, whatever GetRemainTime returns for it.
    constexpr std::int32_t cannotJoin = 21902, waitFor = 21906;
    const std::string text = Format("{0}\n{1}", ResManagerMessage::GetMsg(cannotJoin),
                                    ResManagerMessage::GetMsg(waitFor, GetRemainTimeNumberStr(left)));
    PopUp("OpTypedPopup", MakeDialog<OpTypedPopupMsg>(OpTypedPopupMsg::PopupStyle::OkCancel, text));
    Log("::OnClick_Lobby_Guild(), return GuildCoolTime");
  } else {
    AddScreen("KxGameScreen_GuildJoin");
  }
}

void KxGameScreen02::OnClick_Lobby_Train() { Log("::OnClick_Lobby_Train()"); }

void KxGameScreen02::OnButton_Event() {
  // When the daily data is due, the press sends the request and doesn't open the popup itself.
  if (Net::CheckDailyDataUpdate())
    Net::SendPacket_DailyDataUpdate();
  else
    PopUp("KxGamePopup_Event");
}

void KxGameScreen02::OnButton_Package() { PopUp("KxGamePopup_Package"); }

void KxGameScreen02::OnButton_SilverStore() {
  const std::int32_t stage = StageThatOpens(Unlock::SilverStore);
  if (IsStageCleared(stage))
    PopUp("KxGamePopup_SilverStore");
  else
    ShowStageNeeded(stage);
}

void KxGameScreen02::OnButton_Request() {
  constexpr std::int32_t clearFirst = 20590;
  const std::int32_t stage = StageThatOpens(Unlock::Missions);
  if (IsStageCleared(stage)) {
    // The popup opens here when the check returns false; a true result leaves this press without
    // one.
    if (!Net::SendPacket_CheckRequestAutoResetMissionRefresh()) PopUp("KxGamePopup_Request");
  } else if (const auto row = DataStage_StageBase::Instance()->GetResource(stage)) {
    // The name of the stage fills the message, so a stage without a row gives no toast at all.
    Dialogs::ShowToast(clearFirst, row->excelData.stagename);
  }
}

// Page 4 is also pageOfMonthly in SlotHomeIconCard::OnButton; the two have to change together.
void KxGameScreen02::OnButton_MonthlyPackage() { PopUp("KxGamePopup_EventNotice", Value::List{4, false}); }

void KxGameScreen02::OnButton_DravelPass() {
  const std::int32_t stage = StageThatOpens(Unlock::SeasonPass);
  // A stage that isn't in the table counts as no lock here, whereas OnButton_Request opens nothing
  // for an uncleared stage without a row.
  if (!DataStage_StageBase::Instance()->GetResource(stage) || IsStageCleared(stage))
    PopUp("KxGamePopup_DravelPass");
  else
    ShowStageNeeded(stage);
}

// --- Back

void KxGameScreen02::OnKeyBack() {
  // One press undoes one layer, from the top down. With a popup above the open hero list, the
  // first press goes to the base class for the popup, a later one closes the list, and the next
  // asks whether to quit.
  if (CheckSceneWaitKey()) return;
  const RvSceneManager* stack = RvSceneManager::Instance();
  if (stack && stack->GetPopUpCount() > 0)
    RvController::OnKeyBack();
  else if (GetUI_ActiveSelf(UI_HeroListPanel))
    OnButton_ListClose();
  else
    OnGameQuitButton();
}

void KxGameScreen02::OnGameQuitButton() {
  // Without the stack there is nowhere to show the question, so the game quits at once.
  if (!RvSceneManager::Instance()) return AppQuit();
  // The handler captures nothing, so it doesn't depend on this screen still being there when the
  // answer comes.
  PopUp("OpTypedPopup",
        MakeDialog<OpTypedPopupMsg>(OpTypedPopupMsg::PopupStyle::YesNoCancel,
                                    ResManagerMessage::GetMsg("System_Exit_Game"), [](OpTypedPopupData& dialog) {
                                      dialog.ClosePopup();
                                      AppQuit();
                                    }));
}
