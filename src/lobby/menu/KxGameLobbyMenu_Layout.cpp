// How the menu arranges itself for each screen.
#include "cards/rules/GameRules.h"
#include "data/general/DataGameUI_SceneMenu.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/Unlocks.h"
#include "engine/device/Sound.h"
#include "engine/widgets/Image.h"
#include "lobby/menu/KxGameLobbyMenu.h"
#include "net/records/Account.h"
#include "net/records/Banners.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {

/// The world map shows the tickets of the boss raid only once that is open.
bool IsBossRaidOpen() {
  constexpr std::int32_t bossRaid = 120000;
  // A lock in the configuration wins over the player's progress. A missing area counts as closed,
  // and an area with no stage before it as open.
  if (DataMain_Config::GetConfigInt("c_lock_raidboss") != 0) return false;
  const auto area = DataStage_AreaBase::Instance()->GetResource(bossRaid);
  return area && (area->excelData.prev_stage == 0 || IsStageCleared(area->excelData.prev_stage));
}

/// Which parts a screen has.
struct Parts {
  bool menu = true, lobby = true, scene = false, back = false, banners = false;
};
Parts PartsOf(const std::string& screen, bool backOfRow) {
  // An empty name keeps the defaults: the plain lobby without scene, back button or banners. The
  // lines below name only what differs from them, so KxGameScreen02 has the lobby parts and the
  // scene together.
  if (screen.empty()) return {};
  if (screen == "KxGameScreen02") return {.scene = true, .banners = true};
  if (screen == "KxGamePlay02") return {.menu = false, .lobby = false, .back = backOfRow};
  if (screen == "KxGameScreen_GetHero") return {.lobby = false, .scene = true, .back = backOfRow};
  return {.lobby = false, .scene = true, .back = true};
}
}  // namespace

// Three sources are laid over one another: the screen's table row, the parts from PartsOf and the
// player's progress. The row is a copy that is altered on the way, so changes to it must come
// before the list of shown parts reads it.
void KxGameLobbyMenu::HandleEventManagerCheckGameMenuUpdate(const std::string& screenName, const std::vector<Value>&) {
  menuScreenName = screenName;
  const auto found = screenName.empty() ? nullptr : DataGameUI_SceneMenu::Instance()->GetResource(screenName);
  stDataGameUI_SceneMenu row;
  if (found) {
    row = found->excelData;
    if (screenName == "KxGameScreen_Area") row.menu_topBossRaidAP = row.menu_topBossRaidAP && IsBossRaidOpen();
  } else {
    row.menu_screenbg = "bg_ui";
  }
  const Parts parts = PartsOf(screenName, row.menu_back);
  // Without a table row, or without the scene part, a fixed set of items replaces the row's own
  // switches. Home then depends on the scene: KxGameScreen_GetHero without a row gets it, the
  // empty name does not.
  if (!found || !parts.scene) {  // the usual items
    row.menu_topexp = row.menu_topap = row.menu_topchat = row.menu_topruby = row.menu_topgold = true;
    row.menu_tophome = parts.scene;
    row.menu_toparenaticket = row.menu_topfriendPoint = row.menu_tophonorPoint = row.menu_topguildPoint =
        row.menu_topSpiritStone = row.menu_topCostumeCoin = row.menu_topBossRaidAP = false;
  }
  // Until the stage for Unlock::Menus is cleared, screens with a back button lose chat and home.
  // KxGameScreen02 is exempt because it keeps the lobby part.
  if (parts.scene && parts.back && !parts.lobby && !CheckGame_StageClear(StageThatOpens(Unlock::Menus), 0)) {
    row.menu_topchat = row.menu_tophome = false;
  }

  if (_menuScreenBG) {
    // No name or no sprite gives plain black; white as the tint leaves a sprite's own colours
    // unchanged.
    Sprite* const background = row.menu_screenbg.empty() ? nullptr : ResManager::GetResSprite(row.menu_screenbg);
    _menuScreenBG->SetSprite(background);
    _menuScreenBG->SetColor(background ? Color{1, 1, 1, 1} : Color{0, 0, 0, 1});
  }
  SetMenuName(row.menu_name);

  const std::pair<Object*, bool> shown[] = {
      {_MenuLobby, parts.lobby},
      {_MenuScene, parts.scene},
      {_ButtonBack, parts.back},
      {_BarShade, parts.lobby || parts.back},
      {_ButtonOption, parts.lobby},
      {_ButtonFriend, parts.lobby},
      {_ButtonMail, parts.lobby},
      {_MenuExp, row.menu_topexp},
      {_MenuAP, row.menu_topap},
      {_ButtonChat, row.menu_topchat},
      {_ButtonHome, row.menu_tophome},
      {_MenuArenaTicket, row.menu_toparenaticket},
      {_MenuBossRaidTicket, row.menu_topBossRaidAP},
      {m_TopMenu_Crystal.Panel, row.menu_topruby},
      {m_TopMenu_Silver.Panel, row.menu_topgold},
      {m_TopMenu_FriendPoint.Panel, row.menu_topfriendPoint},
      {m_TopMenu_HonorPoint.Panel, row.menu_tophonorPoint},
      {m_TopMenu_GuildPoint.Panel, row.menu_topguildPoint},
      {m_TopMenu_SpiritStone.Panel, row.menu_topSpiritStone},
      {m_TopMenu_CostumeCoin.Panel, row.menu_topCostumeCoin},
  };
  for (const auto& [part, isShown] : shown) SetUI_ActiveSelf(part, isShown);
  if (parts.lobby) DrawPlayer();

  const std::int32_t banners = UserData::lBannerDatas->GetBannerCount(_tagBANNERTYPE::MAIN);
  // The dots tell how many cards were built last time. While that number matches, the strip is
  // only shown again and keeps its place; otherwise SetBanner builds it anew from the first page.
  if (banners < 1 || !parts.banners)
    HideBanner();
  else if (banners == static_cast<std::int32_t>(m_BannerDot.size()))
    ShowBanner();
  else
    SetBanner();

  Sound::StopVoice();
  if (RvSceneManager* stack = RvSceneManager::Instance()) {
    stack->Audio_PlayMusic(menuScreenName);  // back to this menu, and remembers the track
    stack->SetActive_SolidCamera(parts.menu);
  }
  SetUI_ActiveSelf(_Canvas_BG, parts.menu);
  _showMenu = parts.menu;
  _ActiveMenu(parts.menu);
}
