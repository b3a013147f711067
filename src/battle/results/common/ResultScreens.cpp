/*
 * Shared steps for the popups that end a battle: handing over rewards, leaving for another screen,
 * opening the battle report and filling common widgets. Nothing is stored here; the functions work
 * on the player's records, the running battle and the stage selection that the whole program
 * shares. The ways out share one order: give up if QuitsWithoutStack has dealt with it, close the
 * popups, show the waiter, then ask for the new screen. A screen that belongs on top of another is
 * added from the callback of the lower one.
 */
#include "battle/results/common/ResultScreens.h"

#include "battle/model/GameManager.h"
#include "battle/results/common/ResultMessage.h"
#include "battle/results/common/ResultRules.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_HeroBase.h"
#include "engine/base/Clock.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/BattleReport.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"
#include "ui/widgets/NumberAction.h"

using NetworkModule::UserData;

namespace {
constexpr const char* worldMap = "KxGameScreen_Area";

// The numbers come straight from the config table, so the order of these names is part of that
// data: 1 opens the one-sided form, 2 the form for both sides.
enum class ReportForm : std::int32_t { None, OneSide, BothSides };
ReportForm ReportFormOf(AreaModeType mode) {
  // The key is built from the number of the mode, so a mode with the value 7 reads
  // "c_battle_report_7".
  return ReportForm{DataMain_Config::GetConfigInt(Format("c_battle_report_{0}", static_cast<std::int32_t>(mode)))};
}

/// 0: the mode has no list of dungeons.
std::int32_t RootAreaOf(AreaModeType mode) {
  // LeaveForStart takes 0 to mean that the root area already selected stays as it is.
  switch (mode) {
    case AreaModeType::RuneDungeon: return AreaIndex::rune;
    case AreaModeType::RiftDungeon: return AreaIndex::rift;
    case AreaModeType::AwakenDungeon: return AreaIndex::awaken;
    case AreaModeType::SpecialDungeon: return AreaIndex::special;
    default: return 0;
  }
}
}  // namespace

void ResultScreens::Ask(std::int32_t question, std::function<void()> yes, std::function<void()> no) {
  Dialogs::Confirm(ResManagerMessage::GetMsg(question), std::move(yes), std::move(no));
}

bool ResultScreens::HandOver(ListInventoryDatas& rewards, std::int32_t title, std::function<void()> closed) {
  // With no rewards the closed callback is dropped, not called, so the caller must go on by itself
  // when this returns false.
  if (rewards.Datas.empty()) return false;
  const auto shown = Make<ListInventoryDatas>();
  // The list is emptied before the popup opens. A closed callback may therefore call the same step
  // again: it finds no rewards the second time and moves on. The popup gets clones in a list of
  // its own.
  for (const Ptr<InventoryData>& reward : std::exchange(rewards.Datas, {}))
    shown->Datas.push_back(UtilFunction::FieldDeepClone(reward));
  Screens::PopUp("KxGamePopup_GetItems", Value::List{shown, ResManagerMessage::GetMsg(title)}, {}, std::move(closed));
  return true;
}

// --- Leaving

bool ResultScreens::LeavesForNewDay() {
  // The order matters: the day check can itself send the player to the lobby, so it must not run
  // while a series goes on.
  return !ResultRules::GoesOn() && UtilFunction::CheckDailyDataUpdateGotoLobby(StageMessage::newDay);
}

bool ResultScreens::RefusesWhileRepeating() {
  if (!StageRules::IsRepeating()) return false;
  Dialogs::ShowToast(ResManagerMessage::GetMsg(ResultMessage::notWhileRepeating), 2 * Clock::TimeScale());
  return true;
}

void ResultScreens::LeaveFor(const std::string& screen, Value data) {
  if (Screens::QuitsWithoutStack()) return;
  Screens::CloseAllPopUp();
  Dialogs::ShowLoadWaiter(screen);
  Screens::Screen(screen, std::move(data));
}

void ResultScreens::LeaveFor(const std::string& screen, Value data, const std::string& above) {
  if (Screens::QuitsWithoutStack()) return;
  Screens::CloseAllPopUp();
  // The waiter is given the upper screen, the last of the two to be added. The callback copies
  // that name because it runs after this function's reference may have ended.
  Dialogs::ShowLoadWaiter(above);
  RvSceneManager::Instance()->Screen(screen, std::move(data), [above](RvController*) { Screens::AddScreen(above); });
}

void ResultScreens::LeaveForTower() { LeaveFor(worldMap, {}, "KxGameScreen_TowerStageList"); }

void ResultScreens::LeaveForGuild(const std::string& above) {
  LeaveFor("KxGameScreen_Guild_Lobby", Value::List{true}, above);
}

void ResultScreens::LeaveForStart(std::int32_t stage, const StageRules::AreaRow& area, std::int32_t nRID) {
  constexpr const char* start = "KxGamePopup_Start_Explore";
  // Runs twice, the second time from a callback after this function has returned, so it holds
  // copies and no references.
  const auto select = [stage, area, nRID] {
    PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
    selected.nAreaIndex = area->excelData.area_index;
    // Modes without a root of their own keep the root selected before.
    if (const std::int32_t root = RootAreaOf(area->eAreaModeType)) selected.nAreaRootIndex = root;
    selected.nStageIndex(stage);
    selected.nRID = nRID;
  };
  if (Screens::QuitsWithoutStack()) return;
  // Set before the map is requested, so that the map finds it on opening.
  if (IsFestival(area)) PreLocalStatus::g_SelectStageInfo.nWorldMapSoundBGMSkip = 1;
  select();
  Screens::CloseAllPopUp();
  Dialogs::ShowLoadWaiter(start);
  RvSceneManager::Instance()->Screen(worldMap, {}, [select](RvController*) {
    select();  // the map makes a choice of its own as it opens
    Screens::AddScreen(start);
  });
}

bool ResultScreens::IsFestival(const StageRules::AreaRow& area) {
  const std::int32_t index = area->excelData.area_index;
  // Both tests must hold: one of the three festival areas, and the special dungeon mode.
  return area->eAreaModeType == AreaModeType::SpecialDungeon &&
         (index == AreaIndex::halloween || index == AreaIndex::santa || index == AreaIndex::newYear);
}

// --- The report

Ptr<BattleReportData> ResultScreens::Report() {
  // Without a battle manager the caller gets an empty report in place of null, so the raid popup
  // can ask for a total score at once.
  const GameManager* const battle = GameManager::GetInstance();
  return battle ? battle->m_sBattleReportData : Make<BattleReportData>();
}

bool ResultScreens::HasReport(AreaModeType mode) { return ReportFormOf(mode) > ReportForm::None; }

void ResultScreens::OpenReport(AreaModeType mode) {
  if (Screens::QuitsWithoutStack()) return;
  const ReportForm form = ReportFormOf(mode);
  if (form == ReportForm::OneSide) Screens::PopUp("KxGamePopup_BattleReport_TypeA", Value::List{Report()});
  // The payload goes by position: the empty second entry keeps the mode in third place.
  if (form == ReportForm::BothSides)
    Screens::PopUp("KxGamePopup_BattleReport_TypeB", Value::List{Report(), Value(), mode});
}

// --- Drawing

void ResultScreens::StopLobbyMusic() {
  if (RvSceneManager* const screens = RvSceneManager::Instance()) screens->Audio_Destroy();
}

void ResultScreens::ShowAP(Text* text) {
  // The maximum belongs to the level that the player's experience has reached. If no level is
  // found, the text keeps what it showed.
  if (const auto level = DataMain_PlayerLv::Instance()->GetResourceByPlayerExp(UserData::sCharacterData->PlayerExp))
    UtilFunction::SetUI_Text(text, Format("{0}/{1}", UserData::myUserInfo->MyPoint_AP(), level->excelData.MaxAP));
}

void ResultScreens::CountUp(Text* text, std::int32_t from, std::int32_t to) {
  // A missing text, or one without a counter, is left alone.
  if (NumberAction* const counter = text ? text->object->Get<NumberAction>() : nullptr)
    counter->SetAnimationText(from, to, 1, false, true, 0);
}

Ptr<HeroData> ResultScreens::FirstHero(std::span<const std::int32_t> serials, const HeroDatas& heroes) {
  // Serials below 1 are empty slots, and a serial that is not among the heroes is passed over too.
  // With {0, 17, 23} and no hero 17, the result is hero 23.
  for (const std::int32_t hsn : serials)
    if (const Ptr<HeroData> hero = hsn > 0 ? heroes.GetData(hsn) : nullptr) return hero;
  return nullptr;
}

void ResultScreens::FindHeroSkelo(Object* host, const Ptr<HeroData>& hero) {
  if (const auto kind = hero ? DataHero_HeroBase::Instance()->GetResource(hero->HeroID) : nullptr)
    UtilFunction::FindHeroSkelo(host, hero->GetHeroSkelo(), kind->excelData.Heroillust);
  else if (host) {
    // Clearing both the children and the image keeps the figure or picture of an earlier hero from
    // staying on the host.
    host->DestroyChildren();
    UtilFunction::SetUI_ImageEnabled(host->Get<Image>(), nullptr);
  }
}
