/*
 * Copies a prepared account into the client's data, opens the list of heroes from the lobby and
 * drives the screens by path. A test changes account first and calls Enter afterwards, as Enter is
 * what carries those changes over. Tap, Back and PopUp end in Settle, so the line after them sees
 * the answered state; app.Tap alone leaves that wait out. Owned and Silver read the client's side
 * while account is the server's, which lets a test look at both.
 */
#pragma once

#include <gmock/gmock.h>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/widgets/Widgets.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/records/StageProgress.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "support/ServerHarness.h"
#include "support/Toasts.h"
#include "ui/stack/ScreenMenu.h"
#include "ui/stack/Screens.h"

/// The sample player in front of the list of heroes, with the stand-in server behind it.
class Heroes : public testing::Test {
 protected:
  using UserData = NetworkModule::UserData;

  /// What the test has put into the account so far is what the player has.
  void Enter() {
    CopyAsSent(account.sCharacterData, UserData::sCharacterData);
    CopyAsSent(account.sTicketData, UserData::sTicketData);
    CopyAsSent(account.dHeroDatas, UserData::dHeroDatas);
    CopyAsSent(account.dHeroBookDatas, UserData::dHeroBookDatas);
    CopyAsSent(account.dInventoryDatas, UserData::dInventoryDatas);
    CopyAsSent(account.dStageClearGrades, UserData::dStageClearGrades);
    UserData::CSN = Account::character;
    UserData::myUserInfo->MyPoint_Silver(account.Amount(_tagITEMID::SILVER));
    // Static state outlives a test, so both tabs are set back here; otherwise the tab last used by
    // one test could decide where the next one begins.
    Selection::selectHeroInfoTab = Selection::selectHeroBookTab = -1;
    app.Stack().LoadMenu("KxGameLobbyMenu");
    app.Rest();
    ScreenMenu::Current()->StartMenu();
    Screens::Screen("KxGameScreen_HeroList");
    app.Rest();
  }

  /// Taps, and waits for the server and for the screens.
  void Tap(std::string_view path) { Tap(app.At(path)); }
  void Tap(Object* element) {
    app.Tap(element);
    Settle();
  }
  void Settle() {
    // The step lets the tap take effect, so that a request is already on its way when IsAwaited is
    // asked.
    app.Step();
    EXPECT_TRUE(app.Await([] { return !NetworkManager::m_clientSocket.IsAwaited(); }));
    app.Rest();
    app.Run(0.5f);
  }
  void SayYes() {
    // ASSERT_TRUE leaves only this helper: without an active Yes the test has failed but goes on
    // in the caller.
    Object* const yes = app.At("OpTypedPopup")->Find("Yes", Search::ActiveOnly);
    ASSERT_TRUE(yes);
    Tap(yes);
  }
  std::string Question() const { return app.At("OpTypedPopup/_PopupList")->Find<Text>(Search::ActiveOnly)->GetText(); }
  void Back() {
    app.Type(Key::Escape);
    Settle();
  }
  void PopUp(const std::string& name, Value data = {}) {
    Screens::PopUp(name, std::move(data));
    Settle();
  }

  /// The card of a hero in a list, scrolled into view.
  Object* CardOf(std::int32_t hsn, const std::string& list = "KxGameScreen_HeroList/heroItemList") {
    HeroItemList* const heroes = app.At<HeroItemList>(list);
    // The place names the card: 7 gives HeroItem_007. The hero must be listed, and the path holds
    // until the list is made anew.
    const std::int32_t place = heroes->FindListed(hsn)->slotSeqNo;
    heroes->TutorialMoveScroll(place);
    app.Run(0.2f);
    return app.At(Format("{0}/HeroItem_{1:D3}", list, place));
  }
  bool IsOpen(const std::string& name) const { return app.Stack().IsSceneActive(name); }
  bool IsShown(std::string_view path) const { return app.At(path)->ActiveInHierarchy(); }
  static Ptr<HeroData> Owned(std::int32_t hsn) { return UserData::dHeroDatas->GetData(hsn); }
  static std::int32_t Silver() { return UserData::myUserInfo->MyPoint_Silver(); }
  template <class... Args>
  static std::string Message(std::int32_t id, const Args&... args) {
    return ResManagerMessage::GetMsg(id, args...);
  }

  ServerHarness app;
  Account& account = app.account;
};
