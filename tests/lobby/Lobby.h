/*
 * Fills the global records with one known player and brings up menu and home screen on request.
 * The constructor opens neither, so a test can still change records before Enter() makes the
 * screens read them. The static helpers add to the same records at any time.
 */
#pragma once

#include <gtest/gtest.h>

#include "core/Upward.h"
#include "core/time/ServerTime.h"
#include "lobby/home/KxGameScreen02.h"
#include "lobby/menu/KxGameLobbyMenu.h"
#include "net/records/Account.h"
#include "net/records/Banners.h"
#include "net/records/Heroes.h"
#include "net/records/StageProgress.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "support/ScreenHarness.h"

/// The lobby as it stands after a login, with a player who has come some way.
class Lobby : public testing::Test {
 protected:
  using UserData = NetworkModule::UserData;

  explicit Lobby(int width = 1138, int height = 640) : app(width, height) {
    UserData::ClearUserKey();
    Selection::isScreenFadeStart = false;
    const std::int32_t now = UtilFunction::GetNowGmTimeSecond();
    CharacterData& player = *UserData::sCharacterData;
    player.Name = "Ari";
    player.PlayerExp = 1000;
    player.DefenderHero = 11;
    UserData::sTicketData->AP = 12;
    // Counting from now keeps the 12 points at 12, since time gone by would add to them.
    UserData::sTicketData->APGenTime = now;
    UserData::sTicketData->nArenaTicket = 10;
    UserData::sTicketData->nArenaTicketGenTime = now;
    UserData::myUserInfo->MyPoint_AP(12);
    UserData::myUserInfo->MyPoint_ArenaTicket(10);
    UserData::myUserInfo->MyPoint_Cash(1250);
    UserData::myUserInfo->MyPoint_Silver(48300);
    // Serials 11 to 16 with kinds 1001 to 1006, so the DefenderHero 11 set above is kind 1001.
    // Tests rely on these pairs.
    for (int i = 0; i < 6; ++i) AddHero(11 + i, 1001 + i);
  }

  static void AddHero(std::int32_t hsn, std::int32_t kind, std::int32_t star = 3) {
    const auto hero = Make<HeroData>();
    hero->HSN = hsn;
    hero->HeroID = kind;
    hero->StarGrade = star;
    UserData::dHeroDatas->Datas.Set(hsn, hero);
  }
  static void Clear(std::int32_t stage) {
    const auto clear = Make<StageClearGrade>();
    clear->nStageIndex = stage;
    UserData::dStageClearGrades->Datas.Set(stage, clear);
  }
  static void AddBanner(std::int32_t index) {
    const auto banner = Make<BannerData>();
    banner->nIndex = index;
    banner->nType = _tagBANNERTYPE::MAIN;
    banner->nEndDate = UtilFunction::GetNowGmTimeSecond() + 86400 * 3;
    UserData::lBannerDatas->Datas.push_back(banner);
  }

  // The menu has to stand and be started before the home screen opens. The two seconds let the
  // opening fade pass.
  KxGameScreen02& Enter() {
    app.Stack().LoadMenu("KxGameLobbyMenu");
    app.Rest();
    Menu().StartMenu();
    KxGameScreen02& home = app.Screen<KxGameScreen02>();
    app.Run(2);
    return home;
  }
  KxGameLobbyMenu& Menu() const { return *app.Stack().GetMenu()->Get<KxGameLobbyMenu>(); }

  ScreenHarness app;
};
