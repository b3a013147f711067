/*
 * Checks the cards that show an item: what they draw, when they draw it, what their tooltip says
 * and what a tap does. Small tables supply the items, and an ItemShowData carries one of them to a
 * card. SlotItemCard keeps that data and draws it on a later step of the app, while the data
 * points back to its card so that changes of its flags can ask for a new drawing. The smaller
 * cards and the info panel are tried together at the end, with plain item numbers or the same
 * data.
 */
#include "cards/item/SlotItemCard.h"

#include <gtest/gtest.h>

#include "cards/item/ItemInfoPanel.h"
#include "cards/item/SlotItemSimpleCard.h"
#include "cards/item/SlotRewardItemCard.h"
#include "core/IndicatorTypes.h"
#include "core/UtilEventManager.h"
#include "data/item/DataItem_Item.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/EmptyAccount.h"
#include "net/records/HeroShowData.h"
#include "support/AskedScreens.h"
#include "support/ScreenHarness.h"
#include "support/TableFile.h"
#include "ui/UiSetters.h"
#include "ui/overlays/bl_ToolTip.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;

namespace {
// Tables that refer to each other: fifty pieces 310 make item 300, which stands for hero 1001, and
// item 301 stands for hero 1002, whose book value of 2 keeps it out of the book. Item 101 has
// neither star nor equipSlot, unlike rune 100.
struct ItemTables {
  const TableFile items{"DataItem_Item", R"([
      {"index":6,"name":"Gem","desc":"shines","icon":"icon_gem","star":2,"FX_color":3},
      {"index":100,"name":"Rune","type":2,"setIndex":1,"equipSlot":4,"icon":"rune_1_1","star":5},
      {"index":101,"name":"Old rune","type":2,"setIndex":1,"icon":"rune_1_1"},
      {"index":200,"name":"Stone","setIndex":1,"icon":"rune_set_1","system_efx":"Cash_rune_amplify",
       "system_efx_param1":7,"system_efx_param2":3},
      {"index":201,"name":"Any stone","setIndex":1,"system_efx":"Cash_rune_convert"},
      {"index":300,"name":"Knight","type":4,"icon":"hero_1001","system_efx":"Cash_hero","system_efx_param1":1001},
      {"index":301,"name":"Ghost","type":4,"system_efx":"Cash_hero","system_efx_param1":1002},
      {"index":310,"name":"Piece","type":3,"icon":"hero_1001","system_efx":"Cash_craft","system_efx_param1":300,
       "system_efx_param2":50},
      {"index":400,"name":"Box","system_efx":"Cash_random_get","system_efx_param1":1,"system_efx_param2":3},
      {"index":401,"name":"Best box","system_efx":"Cash_random_get","system_efx_param1":1,"system_efx_param2":5}])"};
  const TableFile sets{"DataItem_Item_SetData", R"([{"set_index":1,"set_piece_required":4,
      "sub_act1_system_efx_desc":"hits harder"}])"};
  const TableFile heroes{"DataHero_HeroBase",
                         R"([{"id":1001,"type":1,"classtype":2,"elenemt":3},{"id":1002,"type":1,"book":2}])"};
  const TableFile texts{"MessageData_StringTable", R"([{"StringKey":"20323","English":"{0}: {1}"},
      {"StringKey":"20641","English":"{0}* {1}: {2}, {3}"},{"StringKey":"20643","English":"{0}: {1}, {2}"},
      {"StringKey":"20197","English":"{0}"},{"StringKey":"20199","English":"<b>{0}</b>"},
      {"StringKey":"20167","English":"Rare"},{"StringKey":"20169","English":"Legendary"}])"};
};

// Shows one card with the tables above. Members are built in the order they are declared, so the
// app, the account and the tables must stay ahead of the card that uses them.
class ItemCardTest : public testing::Test {
 protected:
  /// The part as long as it can be seen.
  const Object* Seen(const char* part) const {
    const Object* found = card->object->Find(part, Search::All);
    return found && found->ActiveInHierarchy() ? found : nullptr;
  }
  // A part that is hidden, has no image or has its image switched off counts as having no sprite.
  std::string Sprite(const char* part) const {
    const Image* image = Seen(part) ? Seen(part)->Get<Image>() : nullptr;
    return image && image->Enabled() ? image->SpriteName() : "";
  }
  std::string Said(const char* part) const { return Seen(part) ? Seen(part)->Get<Text>()->GetText() : ""; }
  // Steps the app once because the card draws its new data only then. The result refers to the
  // card's own member, which the next call replaces; a caller that needs the data afterwards must
  // copy the pointer, as const auto does.
  const Ptr<ItemShowData>& Set(const Ptr<ItemShowData>& data) {
    card->SetCardData(data, true);
    app.Step();
    return card->itemShowData;
  }
  ScreenHarness app;
  EmptyAccount account;
  const ItemTables tables;
  SlotItemCard* card = app.Show(R"(<Panel><Copy of="SlotItemCard"/></Panel>)")->Find<SlotItemCard>();
};
// The amount is set last, since SetShowData writes that field too.
Ptr<ItemShowData> Rune(std::int32_t item, std::int32_t level, std::int32_t rarity = 0, std::int32_t amount = 1) {
  const auto rune = Make<RuneData>();
  rune->ItemID = item;
  rune->RuneLevel = level;
  rune->RuneRarity = rarity;
  const auto show = Make<ItemShowData>();
  show->SetShowData(rune);
  show->Amount = amount;
  return show;
}
}  // namespace

TEST_F(ItemCardTest, ShowsEveryKindOfThing) {
  const auto pieces = [](std::int32_t amount) {
    const auto show = Make<ItemShowData>(310, amount);
    // Turns the bare count 12 into 12/50 and brings the slider; the 50 is system_efx_param2 of
    // item 310.
    show->isDrawPieceGauge = true;
    return show;
  };
  // The parts one draw must produce. A rune shows its level in place of a count, and nothing at
  // level 0; rarity 4 changes both its slot and its icon. The stone takes its sign amplify_3 from
  // system_efx_param2. The scale goes by the kind of picture: 0.7 for runes, 0.5 for stones, 0.98
  // for heroes and 0.9 for the rest, unknown items included.
  const struct {
    const char* name;
    Ptr<ItemShowData> item;
    std::string count, icon, slot, sign, rarity;
    float iconScale;
  } cases[] = {
      {"a stack", Make<ItemShowData>(6, 1234), "1,234", "icon_gem", "slot_item3", "", "", 0.9f},
      {"a preview", Make<ItemShowData>(6, 0), "", "icon_gem", "slot_item3", "", "", 0.9f},
      {"a plain rune", Rune(100, 0), "", "rune_1_1", "slot_item0", "i_rune_4", "", 0.7f},
      {"a good rune", Rune(100, 7, 4), "+7", "rune_1_3", "slot_item4", "i_rune_4", "", 0.7f},
      {"a stone", Make<ItemShowData>(200, 3), "3", "rune_set_1", "slot_item0", "i_rune_amplify_3", "", 0.5f},
      {"a piece", Make<ItemShowData>(310, 12), "12", "hero_1001", "slot_item0", "", "", 0.98f},
      {"pieces", pieces(12), "12/50", "hero_1001", "slot_item0", "", "", 0.98f},
      {"random", Make<ItemShowData>(400, 0), "", "", "slot_item0", "", "Rare – Legendary", 0.9f},
      {"random but for the best", Make<ItemShowData>(401, 0), "", "", "slot_item0", "", "Legendary", 0.9f},
      {"unknown", Make<ItemShowData>(999, 0), "", "", "slot_inventory", "", "", 0.9f},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    Set(c.item);
    EXPECT_EQ(Said("cardCount"), c.count);
    EXPECT_EQ(Sprite("cardIcon"), c.icon);
    EXPECT_EQ(Sprite("bgSlot"), c.slot);
    EXPECT_EQ(Sprite("cardRuneEquip"), c.sign);
    EXPECT_EQ(Said("cardRarity"), c.rarity);
    EXPECT_EQ(card->itemCard.cardIcon->object->LocalScale().x, c.iconScale);
  }
  const auto stone = Make<ItemShowData>(201, 0);
  // Item 201 names no rarity of its own, so the text has to come from this field: 3 reads Rare.
  stone->nMaxRarity = 3;
  Set(stone);
  EXPECT_EQ(Said("cardRarity"), "Rare");

  // One piece short of the fifty needed, so the indicator must stay dark here and light up at 50.
  Set(pieces(49));
  EXPECT_EQ(card->itemCard.pieceSlider->Value(), 49);
  // Two sprite names joined: class 2 and element 3 of hero 1001, found from the piece through item
  // 300.
  EXPECT_EQ(Sprite("cardClass") + Sprite("cardelement"), "i_c_2i_a_3");
  EXPECT_FALSE(Seen("pieceIndicator"));
  Set(pieces(50));
  EXPECT_TRUE(Seen("pieceIndicator"));
  Set(nullptr);
  EXPECT_FALSE(Seen("Card_Panel"));
}

TEST_F(ItemCardTest, DrawsOnceForAllChangesOfAFrame) {
  int asked = 0;
  const auto gem = Set(Make<ItemShowData>(6, 1));
  // Set after the first drawing, so it counts later drawings only. Its answer is always true,
  // which also brings up the sell panel.
  gem->slotcheckSellItemHandler = [&](const Ptr<ItemShowData>&) { return ++asked > 0; };
  // Both flags are false already; setting the same value must not ask for a drawing.
  gem->isSelect(false);
  gem->isCheck(false);
  app.Step();
  EXPECT_EQ(asked, 0) << "nothing has changed";
  gem->isSelect(true);
  gem->isCheck(true);
  gem->isChange(true);
  // The flags are changed but nothing is drawn before the next step. The second step below shows
  // that the request is used up by the first.
  EXPECT_FALSE(Seen("cardSelect"));
  app.Step();
  app.Step();
  EXPECT_TRUE(Seen("cardSelect") && Seen("cardCheck") && Seen("cardChange") && Seen("sellItem_BG_Panel"));
  EXPECT_EQ(asked, 1);

  // The card goes on to other data: the first one no longer knows it.
  EXPECT_EQ(gem->slotCard, card);
  // The new data has none of the flags set, so the select mark and the sell panel must go with the
  // old data.
  const auto rune = Set(Rune(100, 0));
  EXPECT_FALSE(gem->slotCard);
  EXPECT_EQ(rune->slotCard, card);
  EXPECT_FALSE(Seen("cardSelect") || Seen("sellItem_BG_Panel"));
  // Switching the card off cuts the link from the data, so a hidden card gets no requests;
  // switching it on restores the link to the data it kept.
  card->object->SetActive(false);
  EXPECT_FALSE(rune->slotCard);
  card->object->SetActive(true);
  EXPECT_EQ(rune->slotCard, card);
}

TEST_F(ItemCardTest, ExplainsItself) {
  // Each text shows which message was picked: the gem uses name and description, a rune adds stars
  // and set text, and from the rune with level 6 the name goes through the bold message. Item 101
  // has no stars and uses the message without them; its 4 is the number of pieces the set
  // requires.
  const struct {
    Ptr<ItemShowData> item;
    const char* text;
  } cases[] = {{Make<ItemShowData>(6, 5), "Gem: shines"},
               {Rune(100, 0), "5* Rune: hits harder, 4"},
               {Rune(100, 6), "5* <b>Rune</b>: hits harder, 4"},
               {Make<ItemShowData>(DataItem_Item::Instance()->GetResource(101)), "Old rune: hits harder, 4"},
               {Make<ItemShowData>(999, 0), ""},
               {nullptr, ""}};
  const bl_ToolTipItem* tooltip = card->object->Find<bl_ToolTipItem>();
  for (const auto& [item, text] : cases) {
    Set(item);
    EXPECT_EQ(tooltip->Get_Text(), text);
  }
  Set(Make<ItemShowData>(300, 1));
  EXPECT_FALSE(tooltip->Enabled()) << "a tap shows the hero";
  Set(Make<ItemShowData>(6, 1));
  EXPECT_TRUE(tooltip->Enabled());
  // A wish of the card's owner, which must outlast new data: the second gem would otherwise switch
  // the tooltip on again.
  card->SetTooltip(false);
  Set(Make<ItemShowData>(6, 2));
  EXPECT_FALSE(tooltip->Enabled());
}

TEST_F(ItemCardTest, IsDisabledByItsOwnerOrByTheTutorial) {
  card->checkDisableHandler = [](const Ptr<ItemShowData>& item) { return item->ItemID == 6; };
  Set(Make<ItemShowData>(6, 1));
  EXPECT_TRUE(Seen("DisableBG"));
  // A tutorial that is always running and wants a single object, the one named Wanted.
  struct Director : TutorialDirector {
    bool IsShowTutorial() const override { return true; }
    bool IsTutorialTarget(const std::string& name) const override { return name == "Wanted"; }
  };
  // Static so that the lambda below can reach it without capturing anything.
  static Director director;
  const auto before = std::exchange(TutorialDirector::Find, []() -> TutorialDirector* { return &director; });
  // The owner's handler would still say yes to item 6, yet the card is not disabled: while a
  // tutorial runs, its rule decides. That rule looks at the parent's name first and then spares
  // the wanted card.
  EXPECT_FALSE(card->CheckDisableHandler());
  card->object->Parent()->SetName("HeroScroll");
  EXPECT_TRUE(card->CheckDisableHandler());
  card->object->SetName("Wanted");
  EXPECT_FALSE(card->CheckDisableHandler());
  // The hook is shared by the whole program, so later tests would otherwise meet this tutorial.
  TutorialDirector::Find = before;
}

TEST(ItemShowDataTest, CopiesWhatItShows) {
  const Harness app;
  const ItemTables tables;
  const auto held = Make<InventoryData>();
  held->ISN = 5;
  held->ItemID = 100;
  held->Amount = 2;
  held->isNewItem = true;
  held->sRuneData->RuneLevel = 3;
  const auto show = Make<ItemShowData>(held);
  show->isInactive = true;
  show->isSelect(true);
  show->nMaxRarity = 4;
  // Changed after the data was made from it. The 3 expected below proves that the shown rune is a
  // copy of its own and does not follow the inventory.
  held->sRuneData->RuneLevel = 9;
  const auto copy = Make<ItemShowData>(show);
  EXPECT_EQ(copy->ISN, 5);
  EXPECT_EQ(copy->sRuneData->RuneLevel, 3);
  EXPECT_TRUE(copy->isInactive && copy->isNewItem && copy->itemBaseData);
  // Selection and nMaxRarity belong to one showing of the item and stay behind, while isInactive
  // and isNewItem are carried over.
  EXPECT_FALSE(copy->isSelect() || copy->nMaxRarity);
  // The typed null picks the rune overload. It clears the numbers and the base data but leaves an
  // empty rune in place, so sRuneData can still be read; the overload for base data below drops
  // the rune.
  copy->SetShowData(Ptr<RuneData>());
  EXPECT_EQ(copy->ISN + copy->ItemID + copy->Amount, 0);
  EXPECT_TRUE(copy->sRuneData && !copy->itemBaseData);
  copy->SetShowData(DataItem_Item::Instance()->GetResource(6));
  EXPECT_EQ(copy->ItemID, 6);
  EXPECT_FALSE(copy->sRuneData);
}

TEST(ItemCardTap, TellsItsOwner) {
  AskedScreens app;
  app.Show(R"(<Panel><Copy of="SlotItemCard"/></Panel>)");
  const ItemTables tables;
  SlotItemCard* card = app.At<SlotItemCard>("SlotItemCard");
  int badges = 0, tapped = 0;
  // Counts only the requests for the inventory badge. The callback refers to a local counter, so
  // it is removed by its token once the counting is done.
  const auto token = UtilEventManager::checkIndicator.Add(
      card, [&](std::int32_t type, auto&&...) { badges += type == IndicatorTypes::InvenCount; });
  // Gives the ItemID that reached the owner, or 0 if the tap was swallowed. The counter is emptied
  // on the way out, so taps don't add up.
  const auto tap = [&](const Ptr<ItemShowData>& item) {
    item->slotClickHandler = [&](const Ptr<ItemShowData>& data) { tapped += data->ItemID; };
    card->SetCardData(item, false);
    app.Step();
    card->OnClickSlotCard();
    return std::exchange(tapped, 0);
  };
  const auto held = [](std::int32_t isn, std::int32_t id) {
    const auto entry = Make<InventoryData>();
    entry->ISN = isn;
    entry->ItemID = id;
    entry->isNewItem = true;
    // Needed because the entry is filled by hand: the base data is looked up from the ItemID set
    // just before.
    entry->FindBaseData();
    UserData::dInventoryDatas->Datas.Set(isn, entry);
    return entry;
  };
  const auto gem = held(1, 6), rune = held(2, 100);
  const auto shownGem = Make<ItemShowData>(gem);
  EXPECT_EQ(tap(shownGem), 6);
  // The tap clears the mark on the held entry as well as on the data shown, and the badge is asked
  // to update once.
  EXPECT_FALSE(gem->isNewItem || shownGem->isNewItem);
  EXPECT_EQ(badges, 1);
  tap(Make<ItemShowData>(rune));
  EXPECT_FALSE(rune->isNewItem);
  tap(shownGem);
  EXPECT_EQ(badges, 1) << "runes have no badge, and nothing is new twice";
  UtilEventManager::checkIndicator.Remove(token);

  card->checkDisableHandler = [](const Ptr<ItemShowData>&) { return true; };
  EXPECT_EQ(tap(shownGem), 0);
  // Lets a tap through although the card is disabled, so the owner can still answer it.
  shownGem->isPassDisable = true;
  EXPECT_EQ(tap(shownGem), 6);
  card->checkDisableHandler = {};

  EXPECT_EQ(app.Take(), "");
  // A hero item does two things on a tap: the owner is told, and the hero's page opens with hero
  // 1001, taken from system_efx_param1.
  EXPECT_EQ(tap(Make<ItemShowData>(300, 1)), 300);
  EXPECT_EQ(app.Take(), "KxGamePopup_HeroBook_Detail");
  EXPECT_EQ(app.Data().Items().at(0).As<HeroShowData>()->HeroID, 1001);
  tap(Make<ItemShowData>(301, 1));
  // Switches off more than the tooltip: the hero's page no longer opens either.
  card->SetTooltip(false);
  tap(Make<ItemShowData>(300, 1));
  EXPECT_EQ(app.Take(), "") << "not in the book; not wanted";
}

TEST(SmallItemCards, ShowTheirThings) {
  ScreenHarness app;
  const EmptyAccount account;
  const ItemTables tables;
  app.Show(
      R"(<Panel><Copy of="SlotItemSimpleCard"/><Copy of="SlotRewardItemCard"/><Copy of="ItemInfoPanel"/></Panel>)");
  const auto isShown = [&](const char* path) { return UtilFunction::GetUI_ActiveInHierarchy(app.At(path)); };

  auto* simple = app.At<SlotItemSimpleCard>("SlotItemSimpleCard");
  simple->SetCardData(6, 2500);
  app.Step();
  EXPECT_EQ(app.TextOf("SlotItemSimpleCard/AmountText"), "2,500");
  EXPECT_FALSE(isShown("SlotItemSimpleCard/bgRuneLevel")) << "the amount is told once";
  // An amount of 1 is not written. No step follows, so the part has to be hidden by the call
  // itself.
  simple->SetCardData(6, 1);
  EXPECT_FALSE(isShown("SlotItemSimpleCard/AmountText"));
  simple->SetCardData(999, 5);
  EXPECT_FALSE(isShown("SlotItemSimpleCard/m_Panel"));

  auto* reward = app.At<SlotRewardItemCard>("SlotRewardItemCard");
  // The rune and the stone get the light, the gem does not, and only the stone tells its rarity in
  // words.
  const struct {
    std::int32_t item;
    bool shines, tellsRarity;
  } rewards[] = {{100, true, false}, {200, true, true}, {6, false, false}};
  for (const auto& c : rewards) {
    reward->SetCardData(Make<ItemShowData>(c.item, 1));
    EXPECT_EQ(isShown("SlotRewardItemCard/lightEffect"), c.shines) << c.item;
    EXPECT_EQ(isShown("SlotRewardItemCard/itemRarityText"), c.tellsRarity) << c.item;
  }
  reward->SetCardData(nullptr);
  EXPECT_FALSE(reward->object->Active());

  auto* info = app.At<ItemInfoPanel>("ItemInfoPanel");
  // The second call names an unknown item before anything is drawn, so the texts below must still
  // be those of the first, amount included.
  info->SetData(6, 1500);
  info->SetData(999, 1);
  app.Step();
  EXPECT_EQ(app.TextOf("m_NameText") + " " + app.TextOf("m_DescText") + " " + app.TextOf("m_AmountText"),
            "Gem shines 1,500")
      << "an unknown thing changes nothing";
}
