/*
 * Shows the player's level, tickets and currencies above the screens, answers the menu's buttons
 * and handles the return from the background. OnEnable subscribes to the events and hides the
 * panels; until StartMenu has run, OnFrame does nothing. After that each frame first regenerates
 * the tickets and then redraws from the shared UserData records, as long as the panels are active.
 * Changed currencies don't jump: the point event starts a count, which the redraws of later frames
 * carry on to the new value.
 */
#include "lobby/menu/KxGameLobbyMenu.h"

#include <cmath>
#include <utility>

#include "cards/UITouchEffect.h"
#include "cards/rules/GameRules.h"
#include "community/chat/UIChatMsg.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "core/log/Memory.h"
#include "core/log/Trace.h"
#include "core/settings/UserVersion.h"
#include "core/time/Regeneration.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/resources/ResManager.h"
#include "data/stage/Unlocks.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/records/Heroes.h"
#include "net/requests/Mail.h"
#include "net/requests/Requests.h"
#include "net/requests/ShopList.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkChatManager.h"
#include "net/wire/NetworkManager.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/overlays/bl_ToolTip.h"
#include "ui/stack/Restart.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/UISettingLogic.h"

REGISTER_COMPONENT(KxGameLobbyMenu);

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {

/// "12/30"; what is above the most shines.
std::string PointsOf(std::int32_t points, std::int32_t most) {
  // Just reaching the most isn't enough for the colour: 30/30 stays plain, 31/30 is coloured.
  return Format(points > most ? "<color=#ffe47f>{0}</color>/{1}" : "{0}/{1}", points, most);
}

void Write(Object* block, const char* child, const std::string& text) {
  SetUI_Text(FindChildByNameComponent<Text>(block, child), text);
}
}  // namespace

// Ties a counter on screen to the getter of its value, so that DrawCounters and the point event go
// through one table. A new currency needs a row there, besides its own member in Describe.
struct KxGameLobbyMenu::Counter {
  TopMenu KxGameLobbyMenu::* menu;
  std::int32_t (UserData::UserInfo::*point)() const;
};
const KxGameLobbyMenu::Counter KxGameLobbyMenu::counters[] = {
    {&KxGameLobbyMenu::m_TopMenu_Crystal, &UserData::UserInfo::MyPoint_Cash},
    {&KxGameLobbyMenu::m_TopMenu_Silver, &UserData::UserInfo::MyPoint_Silver},
    {&KxGameLobbyMenu::m_TopMenu_FriendPoint, &UserData::UserInfo::MyPoint_Friend},
    {&KxGameLobbyMenu::m_TopMenu_HonorPoint, &UserData::UserInfo::MyPoint_Honor},
    {&KxGameLobbyMenu::m_TopMenu_GuildPoint, &UserData::UserInfo::MyPoint_Guild},
    {&KxGameLobbyMenu::m_TopMenu_SpiritStone, &UserData::UserInfo::MyPoint_SpiritStone},
    {&KxGameLobbyMenu::m_TopMenu_CostumeCoin, &UserData::UserInfo::MyPoint_CostumeCoin},
};

/// Here, for the screen stack doesn't know this class.
KxGameLobbyMenu* RvSceneManager::GetLobbyMenu() const { return m_Menu ? m_Menu->Get<KxGameLobbyMenu>() : nullptr; }

// --- A currency

void KxGameLobbyMenu::TopMenu::Describe(Fields& f) { FIELDS(f, Panel, Icon, Amount); }

// Meant to be called every frame: it moves at most one step per call, and not before stepSeconds
// have passed. After the last step the value is set to the target, which makes up for the rounding
// in StartCount. From 100 to 135 in 10 steps nAdd is 3, the steps reach 130, and the next call
// sets 135.
void KxGameLobbyMenu::TopMenu::Draw(std::int32_t target) {
  if (target != nValue) {
    if (nCurCount >= steps) {
      nValue = target;
    } else if (Clock::RealTime() > dt) {
      dt = Clock::RealTime() + stepSeconds;
      ++nCurCount;
      nValue += nAdd;
    }
  }
  SetUI_TextNumber(Amount, nValue);
}

bool KxGameLobbyMenu::TopMenu::StartCount(std::int32_t target) {
  // The difference is taken in 64 bits, since two far apart 32-bit values could overflow. The
  // count sets out from the value now shown, so an event in the middle of a count goes on from
  // there. A difference smaller than the number of steps gives nAdd 0, and the value changes at
  // the end in one go.
  nAdd = static_cast<std::int32_t>((std::int64_t{target} - nValue) / steps);
  dt = Clock::RealTime() + stepSeconds;
  nCurCount = 0;
  return target != nValue;
}

// --- Its life

void KxGameLobbyMenu::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listMenuPanel, _MenuExp, _levelSlider, _levelTooltip, _MenuAP, _MenuAPTime, _MenuArenaTicket,
         _MenuArenaTicketTime, _MenuBossRaidTicket, _MenuLobby, _MenuScene, _BarShade, _ButtonOption, _ButtonFriend,
         _ButtonMail, _ButtonChat, _ButtonHome, _ButtonBack, _menuScreenBG, _Canvas_BG, _menuChatMsg, m_TopMenu_Crystal,
         m_TopMenu_Silver, m_TopMenu_FriendPoint, m_TopMenu_HonorPoint, m_TopMenu_GuildPoint, m_TopMenu_SpiritStone,
         m_TopMenu_CostumeCoin, _fpsText, _memoryText, _versionText, _showDebug, m_BannerPanel, m_BannerContent,
         m_BannerDotPanel, m_SlotBannerCard, m_BannerDotImage, SWIPE_DISTANCE_X_CONST, SWIPE_DISTANCE_Y_CONST);

  CALLS(f, OnClickBackScreen, OnClick_TopMenu_Shop, OnClick_SpiritStone, OnButton_Setting, OnButton_Friend,
        OnButton_Chat, OnButton_Mail, OnButton_Home, OnButtonUserInfo, StartMenu);
}

void KxGameLobbyMenu::FindObjects() {
  // OnEnable, StartMenu, ShowMenu and HideMenu all call this, and whichever comes first does the
  // work. The banner is therefore hidden here once, not at every call.
  if (std::exchange(isFindObjects, true)) return;
  _showDebug = _showDebug || isConsoleLog;
  for (const Ref<Text>& text : {_fpsText, _memoryText, _versionText}) SetUI_ActiveSelf(text, _showDebug);
  if (_showDebug) {
    strBundleVersion = Format("{0}_{1}", UISettingLogic::Instance()->DeviceName(),
                              Format("v{0}_b{1}", UserVersion_jp::bundleVersion, strBuildCount()));
    SetUI_Text(_versionText, strBundleVersion);
  }
  HideBanner();
}

void KxGameLobbyMenu::OnEnable() {
  RvController::OnEnable();
  Trace(" ---> DebugLoadTime, name={0}, OnEnable()", object->Name());
  FindObjects();
  Listen(UtilEventManager::checkPointUpdate, &KxGameLobbyMenu::HandleEventManagerCheckPointUpdate);
  Listen(UtilEventManager::checkPacketResponse, &KxGameLobbyMenu::HandleEventManagerCheckPacketResponse);
  Listen(UtilEventManager::checkGameMenuUpdate, &KxGameLobbyMenu::HandleEventManagerCheckGameMenuUpdate);
  Listen(UtilEventManager::changeLanguage, &KxGameLobbyMenu::HandleEventManagerChangeLanguage);
  // The panels stay hidden until StartMenu or ShowMenu turns them on.
  _ActiveMenu(false);
  SetUI_ActiveSelf(_menuChatMsg, false);
  if (RvSceneManager* stack = RvSceneManager::Instance()) solidCamera = stack->SetActive_SolidCamera(true);
  UpdateProperty();
  // Starts the first second of the frame count, which DrawDebug closes.
  _elpased = Clock::Time();
  _fps = 0;
  if (_showDebug && _memoryText) Start(ShowMemory());
}

void KxGameLobbyMenu::OnDisable() {
  RvController::OnDisable();  // ends the three subscriptions too
  Trace(" ---> DebugLoadTime, name={0}, OnDisable()", object->Name());
  Audio_Destroy();
  // At shutdown the stack isn't asked for any more; otherwise the camera switched on in OnEnable
  // is switched off again.
  if (isShuttingDown()) return;
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->SetActive_SolidCamera(false);
}

void KxGameLobbyMenu::StartMenu() {
  UtilFunction::Log("StartMenu");
  FindObjects();
  // Must be set before UpdateProperty below, which returns at once while _showMenu is false.
  _menuStarted = _showMenu = true;
  DrawPlayer();
  _ActiveMenu(true);
  UpdateProperty();
}

// Doesn't set _menuStarted: before StartMenu the panels can be seen, but OnFrame doesn't refresh
// them yet.
void KxGameLobbyMenu::ShowMenu() {
  FindObjects();
  _showMenu = true;
  _ActiveMenu(true);
}

void KxGameLobbyMenu::HideMenu() {
  Log("HideMenu");
  FindObjects();
  _showMenu = false;
  _ActiveMenu(false);
}

void KxGameLobbyMenu::_ActiveMenu(bool isActive) {
  for (const Ref<Object>& panel : listMenuPanel) SetUI_ActiveSelf(panel, isActive);
}

// The first panel speaks for the whole list, because _ActiveMenu switches them together.
bool KxGameLobbyMenu::CheckActiveMenu() const {
  return !listMenuPanel.empty() && GetUI_ActiveSelf(listMenuPanel.front());
}

void KxGameLobbyMenu::OnFrame() {
  if (!_menuStarted) return;
  // Runs for a hidden menu too, so tickets go on regenerating. It comes before UpdateProperty so
  // that a point gained now is drawn in the same frame.
  UpdateTickets();
  if (_showMenu) UpdateBanner();
  if (CheckActiveMenu()) UpdateProperty();
  if (_showDebug) DrawDebug();
}

// --- Points and currencies

void KxGameLobbyMenu::UpdateTickets() {
  if (!RvSceneManager::Instance()) return;
  // The level sets the cap of AP. Without a row for it neither kind of ticket is updated.
  const auto level = DataMain_PlayerLv::Instance()->GetResourceByPlayerExp(UserData::sCharacterData->PlayerExp);
  if (!level) return;
  const std::int32_t now = GetNowGmTimeSecond();
  TicketData& tickets = *UserData::sTicketData;
  UserData::UserInfo& points = *UserData::myUserInfo;
  // Update changes the amount and its start time in the ticket record itself, so Countdown must
  // come after it to work with the new values. An empty countdown hides its block. The result
  // tells the caller whether the amount has to be passed on.
  const auto update = [now](Regeneration rule, std::int32_t& amount, std::int32_t& genTime, Object* countdown) {
    const bool isMore = rule.Update(now, amount, genTime);
    const std::string left = rule.Countdown(now, amount, genTime);
    SetUI_ActiveSelf(countdown, !left.empty());
    Write(countdown, "Text", left);
    return isMore;
  };
  // The regenerated amount lives in the ticket record, while the drawing reads myUserInfo; without
  // this copy the new points wouldn't show.
  if (update({DataMain_Config::GetConfigInt("c_ap_recover"), level->excelData.MaxAP}, tickets.AP, tickets.APGenTime,
             _MenuAPTime))
    points.MyPoint_AP(tickets.AP);
  if (update({DataMain_Config::GetConfigInt("c_arena_recover"), DataMain_Config::GetConfigInt("c_arena_max_ticket")},
             tickets.nArenaTicket, tickets.nArenaTicketGenTime, _MenuArenaTicketTime))
    points.MyPoint_ArenaTicket(tickets.nArenaTicket);
}

void KxGameLobbyMenu::UpdateProperty() {
  if (!RvSceneManager::Instance() || !_showMenu) return;
  const UserData::UserInfo& points = *UserData::myUserInfo;
  DrawExperience();
  Write(_MenuArenaTicket, "Amount",
        PointsOf(points.MyPoint_ArenaTicket(), DataMain_Config::GetConfigInt("c_arena_max_ticket")));
  Write(_MenuBossRaidTicket, "Amount",
        PointsOf(points.MyPoint_BossRaidTicket(), DataMain_Config::GetConfigInt("c_bossraid_ticket_max")));
  DrawCounters();
}

void KxGameLobbyMenu::DrawExperience() {
  DataMain_PlayerLv& levels = *DataMain_PlayerLv::Instance();
  const std::int32_t experience = UserData::sCharacterData->PlayerExp;
  const auto level = levels.GetResourceByPlayerExp(experience);
  // Without a level row the AP, the slider and the level texts keep what they showed before.
  if (!level) return;
  Write(_MenuAP, "Amount", PointsOf(UserData::myUserInfo->MyPoint_AP(), level->excelData.MaxAP));

  const DataMain_PlayerLv::Progress progress = levels.GetProgress(experience);
  const std::string text = progress.Text();
  SetUI_Slider(_levelSlider, progress.Part());
  // With nothing more needed for a next level, the progress text takes the place of the level and
  // the experience field is emptied.
  Write(_MenuLobby, "Level", progress.needed > 0 ? Format("Lv.{0}", progress.level) : text);
  Write(_MenuLobby, "PlayerExp", progress.needed > 0 ? text : "");
  // This runs in every frame with active panels, so the tooltip is touched only when its text
  // differs.
  if (_levelTooltip && _levelTooltip->Get_Text() != text) _levelTooltip->Set_Text(text);
}

void KxGameLobbyMenu::DrawPlayer() {
  constexpr std::int32_t noGuild = 20235;
  const CharacterData& player = *UserData::sCharacterData;
  Write(_MenuLobby, "UserName", player.Name);
  Write(_MenuLobby, "GuildName",
        player.GuildSN < 1 ? ResManagerMessage::GetMsg(noGuild) : UserData::sGuildData->GuildName);
  // If the defending hero isn't found or has no icon, the sprite is null and the picture stays as
  // it was.
  const auto leader = UserData::dHeroDatas->GetData(player.DefenderHero);
  const std::string icon = leader ? leader->GetHeroIcon() : "";
  if (Sprite* sprite = icon.empty() ? nullptr : ResManager::GetResSprite(icon))
    SetUI_ImageEnabled(FindChildByNameComponent<Image>(_MenuLobby, "HeroIcon"), sprite);
}

void KxGameLobbyMenu::DrawCounters() {
  for (const Counter& counter : counters) (this->*counter.menu).Draw((*UserData::myUserInfo.*counter.point)());
}

void KxGameLobbyMenu::HandleEventManagerCheckPointUpdate(std::int32_t, const std::vector<Value>&) {
  for (const Counter& counter : counters) {
    TopMenu& menu = this->*counter.menu;
    // StartCount comes first in the test, so a counter without an icon still counts. One that
    // already shows the right value gets no movement of its icon.
    if (!menu.StartCount((*UserData::myUserInfo.*counter.point)()) || !menu.Icon) continue;
    CheckEnableStartCoroutine(this, ScaleRoutine(0, 0.5f, 1.25f, menu.Icon->object));
    CheckEnableStartCoroutine(this, ScaleRoutine(0.5f, 0.5f, 1, menu.Icon->object));
  }
  UpdateProperty();
}

void KxGameLobbyMenu::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t,
                                                            const std::vector<Value>&) {
  // The name isn't part of the redraw in each frame, so a rename has to write it here. The quest
  // count is asked for after every packet, whatever its kind.
  if (packet == PacketProtocol::IC_ChangeName) Write(_MenuLobby, "UserName", UserData::sCharacterData->Name);
  NetworkManager::GetQuestCount();
}

void KxGameLobbyMenu::HandleEventManagerChangeLanguage(const std::string&, const std::vector<Value>&) {
  // Before StartMenu nothing needs to be redrawn, as StartMenu calls DrawPlayer itself.
  if (_menuStarted) DrawPlayer();
  m_BannerDot.clear();  // the next layout builds the strip anew
}

void KxGameLobbyMenu::SetMenuName(const std::string& name) {
  Write(_MenuScene, "SceneName", name);
  // An empty name also removes the picture behind it, so no bare label is left.
  SetUI_ActiveSelf(FindChildByName(_MenuScene, "SceneImage"), !name.empty());
}

// --- Buttons

bool KxGameLobbyMenu::IsOpen() const {
  // The common lock of the shop, settings, friend, mail and home buttons. Chat, user information
  // and the spirit stone don't ask it.
  const std::int32_t stage = StageThatOpens(Unlock::Menus);
  if (CheckGame_StageClear(stage, 2)) return true;
  Log(Format("KxGameLobbyMenu, return CheckGame_StageClear nOpenStageIndex={0}", stage));
  return false;
}

void KxGameLobbyMenu::OnClickBackScreen() {
  RvSceneManager* stack = RvSceneManager::Instance();
  if (!stack) return;
  stack->CloseAllPopUp();
  stack->BackScreen();
}

void KxGameLobbyMenu::OnClick_TopMenu_Shop(std::int32_t ShopType) {
  if (IsOpen()) Net::Open_ShopList(static_cast<_tagSHOPTYPE>(ShopType));
}

void KxGameLobbyMenu::OnClick_SpiritStone() { Screens::PopUp("KxGamePopup_EventNotice", Value::List{48, false}); }

void KxGameLobbyMenu::OnButton_Setting() {
  if (IsOpen()) Screens::AddScreen("KxGameScreen_Option");
}

void KxGameLobbyMenu::OnButton_Friend() {
  if (IsOpen()) Screens::AddScreen("KxGameScreen_Friend");
}

void KxGameLobbyMenu::OnButton_Chat() {
  if (UIChatMsg* ticker = UIChatMsg::Instance()) ticker->OnButtonChat();
}

void KxGameLobbyMenu::OnButton_Mail() {
  if (IsOpen()) Net::SendMailList(0);
}

void KxGameLobbyMenu::OnButton_Home() {
  // Compared before StampKeyEscapeTime renews the time, or every press would be too soon. The
  // stamp is renewed for refused presses as well, so quick tapping prolongs the wait. A press that
  // is too soon also ends the test below before IsOpen can write its log line.
  const bool isTooSoon = LogTime() <= m_KeyEscapeTime + 0.5f;
  StampKeyEscapeTime();
  RvSceneManager* stack = RvSceneManager::Instance();
  if (isTooSoon || !stack || !IsOpen() || stack->IsWaitSceneCoroutine()) return;
  stack->Screen("KxGameScreen02");
}

void KxGameLobbyMenu::OnButtonUserInfo() { Screens::AddScreen("KxGameScreen_UserInfo"); }

// --- Away from the game

void KxGameLobbyMenu::OnApplicationPause(bool paused) {
  const std::int32_t now = GetNowGmTimeSecond();
  if (paused) {
    nLastActiveTime = now;
    // Both connections are closed on leaving, whatever the length of the absence; the time stored
    // above decides at the return whether the game restarts.
    if (NetworkManager* game = NetworkManager::Instance()) game->Disconnect();
    if (NetworkChatManager* chat = NetworkChatManager::Instance()) chat->Disconnect();
    return;
  }
  // Taking the time also clears it, so a return without a pause before it finds 0 and does
  // nothing.
  const std::int32_t since = std::exchange(nLastActiveTime, 0);
  // The sum is made in 64 bits so that it can't overflow. With a limit of 600 and a pause at 1000,
  // a return at 1600 just goes on, and one at 1601 leads to the restart.
  if (since <= 0 || now <= std::int64_t{since} + DataMain_Config::GetConfigInt("c_longtime_no_access_notice_time"))
    return;
  if (IsRestarting()) return;
  const auto restart = [] {
    // The popup below stops the time, so it has to run again before the game starts anew.
    Clock::SetTimeScale(1);
    GameReStart(true);
  };
  RvSceneManager* stack = RvSceneManager::Instance();
  // With the notice switched off in the configuration, or no stack to show it, the restart comes
  // without a popup.
  if (DataMain_Config::GetConfigInt("c_longtime_no_access_notice") < 1 || !stack) return restart();
  if (UITouchEffect* touches = UITouchEffect::Existing(); touches && touches->IsShowingWaiter())
    touches->SetBlackScreen(false, true);
  Clock::SetTimeScale(0);
  // The callback holds a copy of restart, which captures nothing, so it doesn't rely on this menu.
  // It asks for the stack again, as that may be gone by then; inside it, now is the stack and not
  // the time.
  stack->PopUp("KxGamePopup_Pause", {}, {}, [restart](RvController*) {
    if (RvSceneManager* now = RvSceneManager::Instance()) now->CheckSceneClose("KxGamePopup_Pause");
    restart();
  });
}

// --- For testers

void KxGameLobbyMenu::DrawDebug() {
  // The frame that closes the second isn't counted in the other branch, hence the + 1: 59 counted
  // frames and this one give 60 fps.
  if (Clock::Time() - _elpased >= 1) {
    SetUI_Text(_fpsText, Format("{0} fps", _fps + 1));
    _fps = 0;
    _elpased = Clock::Time();
  } else {
    ++_fps;
  }
  const bool isUpright = Device::ScreenHeight() > Device::ScreenWidth();
  // Stores the new orientation while comparing it with the old one, so the version is written
  // again only when the screen has turned.
  if (std::exchange(prevOrientation, isUpright) != isUpright) SetUI_Text(_versionText, strBundleVersion);
}

Routine KxGameLobbyMenu::ShowMemory() { return showTotalMemory(_memoryText); }
