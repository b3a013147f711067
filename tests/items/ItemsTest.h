#pragma once

#include <gmock/gmock.h>

#include "cards/item/ItemCardList.h"
#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/widgets/Button.h"
#include "lobby/home/KxGameScreen02.h"
#include "lobby/menu/KxGameLobbyMenu.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/Mail.h"
#include "net/records/ServerEvents.h"
#include "net/records/StageProgress.h"
#include "net/session/Selection.h"
#include "support/ServerHarness.h"
#include "support/Toasts.h"
#include "ui/UiSetters.h"

/// The sample player against the stand-in. A test gives what else it needs, then signs in.
class ItemsTest : public testing::Test {
 protected:
  using UserData = NetworkModule::UserData;

  void SignIn() {
    UserData::USN = Account::number;
    UserData::CSN = Account::character;
    CopyAsSent(app.account.sCharacterData, UserData::sCharacterData);
    CopyAsSent(app.account.sTicketData, UserData::sTicketData);
    CopyAsSent(app.account.dHeroBookDatas, UserData::dHeroBookDatas);
    CopyAsSent(app.account.dInventoryDatas, UserData::dInventoryDatas);
    CopyAsSent(app.account.dHeroDatas, UserData::dHeroDatas);
    CopyAsSent(app.account.dStageClearGrades, UserData::dStageClearGrades);
    CopyAsSent(app.account.lMailDatas, UserData::lMailDatas);
    // The selection lives outside the fixture, so one left by an earlier test would otherwise
    // carry over.
    Selection::ForgetSelectedHeroes();
  }
  void EnterLobby() {
    // The player's records come first, as the menu and the home screen are loaded after them.
    SignIn();
    app.Stack().LoadMenu("KxGameLobbyMenu");
    app.Rest();
    app.Stack().GetMenu()->Get<KxGameLobbyMenu>()->StartMenu();
    app.Screen<KxGameScreen02>();
    app.Run(2);
    // Closes what the lobby has opened by itself, so a test begins on the bare home screen.
    app.Stack().CloseAllPopUp();
    app.Rest();
  }

  /// Then waits for what opens or closes, and for the answer.
  template <class Target>
  void Tap(Target target) {
    app.Tap(target);
    app.Run(0.1f);
    app.Rest();
  }
  /// Faster than anything can close or be covered.
  void TapTwice(std::string_view path) {
    const Ref<Button> button = app.At<Button>(path);
    button->onClick();
    app.Step();
    // The first click may have destroyed the button, so the Ref is asked again before the second.
    if (button) button->onClick();
  }
  /// The card of a list's entry, which has to be in view.
  Object* CardOf(std::string_view list, std::int32_t isn) const {
    for (SlotItemCard* card : app.At(list)->FindAll<SlotItemCard>(Search::ActiveOnly))
      if (card->itemShowData && card->itemShowData->ISN == isn) return card->itemCard.cardButton->object;
    throw std::runtime_error("no card of " + std::to_string(isn) + " is in view");
  }
  bool IsOpen(const std::string& popup) const { return app.Stack().IsSceneActive(popup); }
  bool IsShown(std::string_view path) const { return app.At(path)->ActiveInHierarchy(); }
  bool Asks(std::int32_t message) const {
    // Looked at first, so the texts are searched only while the question is open.
    if (!IsOpen("OpTypedPopup")) return false;
    return std::ranges::any_of(app.At("OpTypedPopup")->FindAll<Text>(Search::ActiveOnly),
                               [&](const Text* text) { return text->GetText() == ResManagerMessage::GetMsg(message); });
  }
  void Yes() { Tap("OpTypedPopup/Yes"); }
  /// The number of a text such as "12,500".
  std::int32_t NumberAt(std::string_view path) const {
    std::string text = app.TextOf(path);
    // Without this stoi would stop at the comma and read "12,500" as 12.
    std::erase(text, ',');
    return std::stoi(text);
  }

  static std::int32_t Silver() { return UserData::myUserInfo->MyPoint_Silver(); }
  static Ptr<InventoryData> Held(std::int32_t isn) { return UserData::dInventoryDatas->GetData(isn); }
  static Ptr<InventoryData> Stack(std::int32_t itemID) { return UserData::dInventoryDatas->GetDataByItemID(itemID); }
  static std::int32_t Amount(std::int32_t itemID) { return InventoryDatas::GetAmountByItemID(itemID); }

  void SetAmount(std::int32_t itemID, std::int32_t amount) {
    // Takes away all there is before giving, so the result is the amount itself and not a sum.
    // Zero leaves nothing.
    app.account.Take(itemID, app.account.Amount(itemID));
    if (amount > 0) app.account.Give(itemID, amount);
  }
  void TakeAllRunes() {
    // Goes through a copy of the inventory, because removing entries from the container being
    // walked would upset the loop. An entry with a rune ISN other than 0 counts as a rune.
    for (const auto& [isn, held] : InventoryDatas(*app.account.dInventoryDatas).Datas)
      if (held->sRuneData->ISN != 0) app.account.dInventoryDatas->Datas.Remove(isn);
  }

  static constexpr std::int32_t silver = 10;
  ServerHarness app;
};
