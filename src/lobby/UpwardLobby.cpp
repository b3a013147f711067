/*
 * Fills entries of the shared Upward table with calls into the lobby, so that code below can reach
 * it without including it. The menu calls look for the lobby component on the object they are
 * given and do nothing without one, while the others set static state of the home, summon and
 * option screens.
 */
#include "core/RvSceneManager.h"
#include "core/Upward.h"
#include "engine/Object.h"
#include "lobby/home/KxGameScreen02.h"
#include "lobby/menu/KxGameLobbyMenu.h"
#include "lobby/options/KxGameScreen_Option.h"
#include "lobby/summon/KxGameScreen_Gacha.h"

// What the rooms below ask of the lobby.

namespace {
KxGameLobbyMenu* In(Object* menu) { return menu ? menu->Get<KxGameLobbyMenu>() : nullptr; }

// The variable exists for its initializer, which fills the table during static initialization.
const bool filled = [] {
  UpwardCalls& upward = Upward();
  upward.StartLobbyMenu = [](Object* menu) {
    if (KxGameLobbyMenu* lobby = In(menu)) lobby->StartMenu();
  };
  upward.HideLobbyBanner = [](Object* menu) {
    if (KxGameLobbyMenu* lobby = In(menu)) lobby->HideBanner();
  };
  upward.ShowLobbyMenu = [](Object* menu, bool show) {
    KxGameLobbyMenu* const lobby = In(menu);
    if (lobby && show) lobby->ShowMenu();
    if (lobby && !show) lobby->HideMenu();
    // Tells whether a lobby menu was found, for showing and hiding alike.
    return lobby != nullptr;
  };
  upward.PlayLobbyMusic = [](Object* menu, const std::string& screen) {
    KxGameLobbyMenu* const lobby = In(menu);
    return lobby ? lobby->Audio_PlayMusic(screen) : std::string();
  };
  upward.ReleaseLobbyMusic = [](Object* menu) {
    if (KxGameLobbyMenu* lobby = In(menu)) lobby->Audio_Destroy();
  };
  upward.ForgetHomeFade = [] { KxGameScreen02::isScreenFadeStart = false; };
  // The function already in place is captured before the assignment and runs first, so this adds
  // to it instead of replacing it. SelectHero and SelectTab do the same.
  upward.ForgetSelectedHeroes = [others = upward.ForgetSelectedHeroes] {
    others();
    KxGameScreen02::ForgetSelectedHero();
  };
  upward.SelectHero = [others = upward.SelectHero](std::int32_t hsn) {
    others(hsn);
    KxGameScreen02::m_SelectHeroHSN(hsn);
  };
  upward.SelectTab = [others = upward.SelectTab](const std::string& screen, std::int32_t tab) {
    others(screen, tab);
    if (screen == "KxGameScreen_Gacha") KxGameScreen_Gacha::m_selectGachaTab = tab;
    if (screen == "KxGameScreen_Option") KxGameScreen_Option::m_SelectTabMenu = tab;
  };
  return true;
}();
}  // namespace
