/*
 * Leads the player from a text and a number to a place in the game. MoveShortcut looks for a web
 * address first, then for an exact name in `ways`, and at last opens the screen or popup that the
 * text itself names. A way stores its tab, area or stage in Selection, PreLocalStatus or UserData
 * before it adds the screen that goes with it. CheckShortcutEnable stands apart: MoveShortcut
 * doesn't call it, so a caller who cares about locks has to ask first.
 */
#include "cards/rules/Shortcuts.h"

#include <algorithm>
#include <charconv>
#include <string_view>
#include <utility>

#include "cards/rules/GameRules.h"
#include "cards/stage/StageRules.h"
#include "core/JsonHelper.h"
#include "core/log/Log.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/Unlocks.h"
#include "engine/device/Device.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/requests/Arena.h"
#include "net/requests/BossRaid.h"
#include "net/requests/Guild.h"
#include "net/requests/Requests.h"
#include "net/requests/ShopList.h"
#include "net/requests/Stage.h"
#include "net/requests/Tower.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"

using namespace Net;
using NetworkModule::UserData;

namespace {
PreLocalStatus::SelectStageInfo& Selected() { return PreLocalStatus::g_SelectStageInfo; }

void OpenLater(const std::string& screen, Value data = {}) {
  Dialogs::ShowLoadWaiter(screen);
  Screens::AddScreen(screen, std::move(data));
}

// --- Heroes

void ToHeroInfo(std::int32_t hsn, std::int32_t tab) {
  // A hero the player doesn't hold leaves selection and screens as they are.
  if (!UserData::dHeroDatas->GetData(hsn)) return;
  Selection::SelectHero(hsn);
  Selection::selectHeroInfoTab = tab;
  // Added before the info, so that the list lies beneath it.
  Screens::AddScreen("KxGameScreen_HeroList", true);
  OpenLater("KxGameScreen_HeroInfo");
}
void ToHeroBook(std::int32_t tab) {
  Selection::selectHeroBookTab = tab;
  Screens::AddScreen("KxGameScreen_HeroList", true);
  Screens::AddScreen("KxGamePopup_HeroBook");
}

// --- Stages

void ForgetStage(std::int32_t area = 0) {
  // Without an argument this clears the area along with the stage.
  Selected().nAreaIndex = area;
  Selected().nStageIndex(0);
}

/// An area, or with 0 that of the stage; without either the first of the story.
void SelectArea(std::int32_t area, std::int32_t stage) {
  // An area given outright wins over the stage. If the table doesn't know it, it is still
  // selected, with difficulty 1. With area 0 and a known stage, both area and difficulty come from
  // the stage's row; with neither, it is area 101 at difficulty 1.
  std::int32_t difficulty = 1;
  if (area != 0) {
    if (const auto row = DataStage_AreaBase::Instance()->GetResource(area)) difficulty = row->excelData.difficulty;
  } else if (const auto row = DataStage_StageBase::Instance()->GetResource(stage)) {
    area = row->excelData.area;
    difficulty = row->excelData.difficulty;
  } else {
    area = 101;
  }
  UserData::m_nExplore_Difficulty = difficulty;
  ForgetStage(area);
}

void ToStages(std::int32_t area) {
  const std::string last = UtilFunction::LoadLocalValue("LastClearExploreStage", "");
  std::int32_t stage = 0;
  // from_chars leaves `stage` at 0 when the saved text is empty or doesn't start with a number,
  // and SelectArea then falls back to the first area unless one was given.
  std::from_chars(last.data(), last.data() + last.size(), stage);
  SelectArea(area, stage);
  Dialogs::ShowLoadWaiter("KxGamePopup_Select_ExploreStage");
  Screens::AddScreen("KxGameScreen_Area");
  Screens::AddScreen("KxGamePopup_Select_ExploreStage");
}

/// By a summon when the player holds a ticket, else in the story.
void ToNewHero(std::int32_t area) {
  constexpr std::int32_t firstTicket = 900010, lastTicket = 900015;
  // The first ticket held ends the search; which of them it is makes no difference to the screen
  // or the tab.
  for (std::int32_t ticket = firstTicket; ticket <= lastTicket; ++ticket) {
    if (InventoryDatas::GetAmountByItemID(ticket) < 1) continue;
    Selection::m_selectGachaTab = 0;
    return Screens::AddScreen("KxGameScreen_Gacha");
  }
  // Falls back on the stage in the account's record, where ToStages uses the one saved on the
  // device.
  SelectArea(area, UserData::sCharacterData->StageClear);
  OpenLater("KxGameScreen_Area");
  Screens::AddScreen("KxGamePopup_Select_ExploreStage");
}

void ToDungeons(std::int32_t root) {
  constexpr std::int32_t withTheirMusic[] = {90003, 90006, 90007};
  // MoveShortcut has set this to 0 just before, so other dungeons keep the value 0.
  if (std::ranges::find(withTheirMusic, root) != std::end(withTheirMusic)) Selected().nWorldMapSoundBGMSkip = 1;
  ForgetStage();
  Selected().nAreaRootIndex = root;
  Screens::AddScreen("KxGameScreen_Area");
  OpenLater("KxGameScreen_DungeonList");
}
/// To the leader's while there are any to fit, else to where they are found, as far as that is open.
void ToNewRune(std::int32_t) {
  constexpr std::int32_t runeDungeons = 20000;
  if (UserData::dInventoryDatas->GetRuneInventoryCount() > 0) return Screens::PopUp("KxGamePopup_HeroRune");
  const auto family = DataStage_AreaBase::Instance()->GetResource(runeDungeons);
  // A missing row counts as closed, and the player is then sent to the story with area 0, which
  // picks the area of the stage last cleared.
  family&& StageRules::IsOpenAfter(family->excelData.prev_stage) ? ToDungeons(runeDungeons) : ToStages(0);
}
/// To those of a hero who wears some, the leader before others; while nobody does, to where one can be had.
void ToWornRune(std::int32_t) {
  constexpr std::int32_t tabOfRunes = 3;
  // A hero whose entries all have an ISN of 0 wears nothing.
  const auto wearsRunes = [](const HeroData& hero) {
    return std::ranges::any_of(hero.dRuneDatas->Datas, [](const auto& worn) { return worn.second->ISN > 0; });
  };
  // Pairs compare the leader flag first and the level second: a leader at level 10 gives (true,
  // 10) and beats (false, 60). Between equals the first one found stays, since the comparison is a
  // strict one.
  const auto rank = [](const HeroData& hero) {
    return std::pair(hero.HSN == UserData::sCharacterData->DefenderHero, hero.Level);
  };
  Ptr<HeroData> wearer;
  for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas)
    if (wearsRunes(*hero) && (!wearer || rank(*hero) > rank(*wearer))) wearer = hero;
  wearer ? ToHeroInfo(wearer->HSN, tabOfRunes) : ToNewRune(0);
}
void ToRifts(std::int32_t) {
  ForgetStage();
  OpenLater("KxGameScreen_Area");
  SendPacket_RiftList();  // its answer opens them
}
void ToTower(std::int32_t) {
  ForgetStage();
  // The list is opened here only when the request returns false; otherwise nothing more is done at
  // this point. ToArena works the same way.
  if (!SendPacket_TowerStageInfo()) OpenLater("KxGameScreen_TowerStageList");
}
void ToArena(std::int32_t) {
  if (!SendPacket_ArenaMatchUserList()) OpenLater("KxGameScreen_Arena_DefenseLobby", 0);
}

// --- Screens and popups with tabs

using Way = void (*)(std::int32_t value);
// The number means something different for each way: a tab, a shop type, an area, or nothing at
// all. The lambdas capture nothing, which lets them turn into plain function pointers and the
// table be constexpr. A name listed here is never opened by the general rule at the end of
// MoveShortcut.
constexpr std::pair<std::string_view, Way> ways[] = {
    {"KxGameScreen02", [](std::int32_t) { Screens::Screen("KxGameScreen02"); }},
    {"KxGameScreen_Option",
     [](std::int32_t tab) {
       Selection::selectOptionTab = tab;
       Screens::AddScreen("KxGameScreen_Option");
     }},
    {"KxGameScreen_Shop", [](std::int32_t type) { Open_ShopList(static_cast<_tagSHOPTYPE>(type)); }},
    {"KxGameScreen_Gacha",
     [](std::int32_t tab) {
       Selection::m_selectGachaTab = tab;
       Screens::AddScreen("KxGameScreen_Gacha");
     }},
    {"KxGameScreen_HeroList", [](std::int32_t) { Screens::AddScreen("KxGameScreen_HeroList", true); }},
    {"KxGameScreen_HeroInfo", [](std::int32_t tab) { ToHeroInfo(UserData::sCharacterData->DefenderHero, tab); }},
    {"KxGameScreen_Friend",
     [](std::int32_t tab) {
       Selection::selectFriendTab = tab;
       OpenLater("KxGameScreen_Friend");
     }},
    {"KxGameScreen_RiftDungeon", ToRifts},
    {"KxGameScreen_DungeonList", ToDungeons},
    {"KxGamePopup_Select_ExploreStage", ToStages},
    {"KxGamePopup_HeroBook", ToHeroBook},
    {"KxGamePopup_Event",
     [](std::int32_t tab) {
       Selection::selectEventTab = tab;
       Screens::PopUp("KxGamePopup_Event");
     }},
    {"KxGamePopup_Package",
     [](std::int32_t tab) {
       Selection::selectPackageTab = tab;
       Screens::PopUp("KxGamePopup_Package");
     }},
    {"Shortcut_GetHero", ToNewHero},
    {"Shortcut_GetRune", ToNewRune},
    {"Shortcut_LevelRune", ToWornRune},
    {"KxGameScreen_TowerStageList", ToTower},
    {"KxGameScreen_Arena_DefenseLobby", ToArena},
    {"KxGameScreen_BossRaid_Area", [](std::int32_t) { SendPacket_BossRaidDungeon(AreaIndex::raid); }},
    {"KxGameScreen_Guild_Lobby", [](std::int32_t) { SendPacket_MyGuildInfo(true); }},  // or to where one joins
};

// --- Places that open with the story, whatever the way to them. Buttons with a lock of their own keep it to
// themselves.

constexpr std::int32_t byValue = 0;
constexpr std::pair<std::string_view, std::int32_t> areas[] = {
    {"KxGameScreen_Arena_DefenseLobby", AreaIndex::arena},
    {"KxGameScreen_TowerStageList", AreaIndex::tower},
    {"KxGameScreen_RiftDungeon", AreaIndex::rift},
    {"KxGameScreen_BossRaid_Area", AreaIndex::raid},
    {"KxGameScreen_DungeonList", byValue},
    {"KxGamePopup_Select_ExploreStage", byValue},
};
/// The area of the world map whose lock bars the way; none when nothing there is locked.
StageRules::AreaRow AreaOnMap(const std::string& url, std::int32_t value) {
  const auto* way = std::ranges::find(areas, url, [](const auto& known) { return known.first; });
  if (way == std::end(areas)) return nullptr;
  const auto area = DataStage_AreaBase::Instance()->GetResource(way->second == byValue ? value : way->second);
  // With null, CheckShortcutEnable goes on to its other rules, which let these names pass. A
  // special dungeon is therefore not held back here.
  if (!area || area->eAreaModeType == AreaModeType::SpecialDungeon) return nullptr;
  return area->eAreaModeType == AreaModeType::Explore  // the map shows one card for all levels of difficulty
             ? DataStage_AreaBase::Instance()->GetResource(AreaIndex::Story(1, area->excelData.ui_area_id))
             : area;
}
}  // namespace

// std::min over the two searches works because npos is the largest value: an address found at 5
// and one not found give 5, and npos remains only when neither is there.
void Net::MoveShortcut(const std::string& sUrl, std::int32_t nValue) {
  // Texts come from the server as well: only the address in them goes to the
  // browser.
  if (const std::size_t address = std::min(sUrl.find("http://"), sUrl.find("https://")); address != std::string::npos) {
    // Whatever stands before the address is cut off; all that follows it goes along.
    Device::OpenBrowser(std::string_view(sUrl).substr(address));
    return;
  }
  // Has to come before the ways, as ToDungeons may set it to 1 again.
  Selected().nWorldMapSoundBGMSkip = 0;
  for (const auto& [name, way] : ways)
    if (name == sUrl) return way(nValue);
  // Reached by names without a way of their own. The whole text serves as the name and the number
  // is dropped; a text with neither word in it does nothing.
  if (sUrl.find("KxGameScreen") != std::string::npos)
    Screens::AddScreen(sUrl);
  else if (sUrl.find("KxGamePopup_") != std::string::npos)
    Screens::PopUp(sUrl);
}

bool Net::CheckShortcutEnable(const std::string& sUrl, std::int32_t nValue) {
  if (sUrl == "KxGameScreen_Gacha") return UtilFunction::CheckGame_OpenGacha(true);
  // Once an area is found, its lock alone decides, and the rules below aren't asked.
  if (const auto area = AreaOnMap(sUrl, nValue)) return UtilFunction::CheckGame_AreaOpen(area);
  const bool isOption = sUrl == "KxGameScreen_Option";
  // Past this line there are only the options and the friends, which both wait for the stage of
  // Unlock::Menus. Any other name counts as open.
  if (!isOption && sUrl != "KxGameScreen_Friend") return true;
  constexpr std::int32_t asToast = 2;
  const auto stage = StageThatOpens(Unlock::Menus);
  if (UtilFunction::CheckGame_StageClear(stage, asToast)) return true;
  UtilFunction::Log(Format("{0}::{1}(), return CheckGame_StageClear nOpenStageIndex={2}",
                           UtilFunction::LogComponentName(NetworkManager::Instance()),
                           isOption ? "OnButton_Setting" : "OnButton_Friend", stage));
  return false;
}
