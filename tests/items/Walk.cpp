#include <gtest/gtest.h>

#include "cards/item/SlotItemCard.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/session/UserData.h"
#include "support/GameHarness.h"

namespace {
using NetworkModule::UserData;

void TapCardOf(GameHarness& game, std::string_view list, std::int32_t isn) {
  for (SlotItemCard* card : game.At(list)->FindAll<SlotItemCard>(Search::ActiveOnly))
    if (card->itemShowData && card->itemShowData->ISN == isn)
      return game.Tap(card->itemCard.cardButton->object), game.Settle();
  FAIL() << "no card of " << isn << " is in view";
}

TEST(ItemsFromTheLobby, WhatIsCraftedAndRaisedIsThereAfterANewStart) {
  constexpr std::int32_t scraps = 905020, scroll = 900010;
  GameHarness game;
  const std::int32_t rune = game.account.GiveRune(10115, 4)->ISN, scrolls = game.account.Amount(scroll);
  game.Start();
  game.BackToLobby();

  game.Touch("KxGameScreen02/Bag");
  TapCardOf(game, "invenItemList", UserData::dInventoryDatas->GetDataByItemID(scraps)->ISN);
  game.Touch({"KxGameScreen_InvenList/m_UseButton", "m_ScrollPanel/Max"});
  game.Picture("KxGamePopup_ItemCraft_Many");
  game.Touch("Craft");
  game.Run(1);
  game.BackToLobby();

  game.Touch("KxGameScreen02/Runes");
  TapCardOf(game, "runeItemList", rune);
  game.Touch({"KxGamePopup_Rune_ItemInfo/Upgrade", "uiButtonPanel/Upgrade"});
  game.Run(3);
  game.Touch({"WorkTab", "KxGamePopup_Rune_Level_Work/Help"});
  game.Picture("KxGamePopup_Desc");
  game.BackToLobby();

  game.Start();
  EXPECT_EQ(InventoryDatas::GetAmountByItemID(scroll), scrolls + 2);
  EXPECT_EQ(InventoryDatas::GetAmountByItemID(scraps), 5);
  EXPECT_EQ(UserData::dInventoryDatas->GetData(rune)->sRuneData->RuneLevel, 5);
}
}  // namespace
