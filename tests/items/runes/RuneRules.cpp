/*
 * Checks the rules behind the rune screens mostly without screens: filter and sort order, fitting
 * of stones, removal price, advice on sets and the bonus of a complete set. RuneWith builds runes
 * in memory from an item ID and option IDs, and the tests pass them straight to the rule
 * functions. Most expectations stand in tables of cases, where a failure prints the case's index
 * or key. Only the advice is also shown in a popup, and the set bonuses are measured on a computed
 * hero.
 */
#include "battle/model/InstantHero.h"
#include "data/item/DataItem_Item_SetData.h"
#include "items/ItemsTest.h"
#include "items/runes/info/KxGamePopup_RecommandHeroRune.h"
#include "items/runes/lists/RuneFilter.h"
#include "items/runes/work/StoneRules.h"
#include "net/records/HeroStats.h"
#include "net/records/RunePrices.h"

namespace {
class RuneRules : public ItemsTest {
 protected:
  /// Its options have the values 1, 2, 3 …
  static Ptr<RuneData> RuneWith(std::int32_t itemID, std::int32_t mainOption, const std::vector<std::int32_t>& options,
                                std::int32_t level = 3) {
    const auto rune = Make<RuneData>();
    rune->ItemID = itemID;
    rune->RuneLevel = level;
    rune->RuneMainOptionID = mainOption;
    // Fills itemBaseData, which the filter and sort tests read, so the item ID has to be set
    // before.
    rune->FindBaseData();
    for (const std::int32_t id : options) {
      const auto option = Make<RuneOptionData>();
      // The count is read before the option is added: the first gets slot 1 and value 1, the
      // second slot 2 and value 2.
      option->OptionSlot = option->Param = rune->dRuneOptionDatas->Datas.Count() + 1;
      option->OptionID = id;
      rune->dRuneOptionDatas->SetData(option);
    }
    return rune;
  }
};

TEST_F(RuneRules, TheFilterKeepsWhatFitsAllOfIt) {
  const auto rune = RuneWith(10245, 5905, {5100, 5700});  // set 2, slot 4, five stars
  // Stars are a bit mask: five stars are bit 16, so 24 (16 + 8) keeps the rune and 8 does not. The
  // level bounds are inclusive, and RuneWith's default level is 3. Option 5100 answers to number 1
  // and 5700 to 7; when two are named the rune needs both, so 1 with 2 fails.
  const struct {
    RuneFilter filter;
    bool keeps;
  } cases[] = {{{}, true},
               {{.nAttr = 8}, true},
               {{.nAttr = 4}, false},
               {{.nStar = 24}, true},
               {{.nStar = 8}, false},
               {{.nClass = 2}, true},
               {{.nClass = 1}, false},
               {{.nRarity = 1}, true},
               {{.nRarity = 2}, false},
               {{.nMinUp = 3, .nMaxUp = 3}, true},
               {{.nMinUp = 4}, false},
               {{.nMainOption = 8}, true},
               {{.nMainOption = 7}, false},
               {{.nSub2Option = 7}, true},
               {{.nSub1Option = 1, .nSub2Option = 7}, true},
               {{.nSub1Option = 1, .nSub2Option = 2}, false}};
  for (const auto& test : cases)
    EXPECT_EQ(test.filter.Keeps(rune->itemBaseData->excelData, *rune), test.keeps) << &test - cases;
}

TEST_F(RuneRules, RunesWithoutTheSortedOptionComeLastInBothDirections) {
  const Ptr<RuneData> runes[] = {RuneWith(10115, 5305, {}), RuneWith(10113, 5303, {5700}),
                                 RuneWith(10113, 5303, {5100, 5700})};
  const auto order = [&](const RuneFilter& filter) {
    std::vector<int> places{0, 1, 2};
    // The sort is stable, so runes of equal rank keep their places. That makes the order of runes
    // 1 and 2, which share an item ID, predictable.
    std::ranges::stable_sort(places, {},
                             [&](int i) { return filter.RankOf(runes[i]->itemBaseData->excelData, *runes[i]); });
    return places;
  };
  EXPECT_THAT(order({}), testing::ElementsAre(0, 1, 2));
  EXPECT_THAT(order({.orderSort = 1}), testing::ElementsAre(1, 2, 0));
  // Option 7 is the first option of rune 1, with value 1, and the second of rune 2, with value 2.
  // Falling order gives 2, 1 and rising order 1, 2. Rune 0 lacks the option and ends last both
  // times, so reversing the whole order would not do.
  EXPECT_THAT(order({.sortIndex = RuneFilter::FirstOption, .nSub1Option = 7}), testing::ElementsAre(2, 1, 0));
  EXPECT_THAT(order({.orderSort = 1, .sortIndex = RuneFilter::FirstOption, .nSub1Option = 7}),
              testing::ElementsAre(1, 2, 0));
}

TEST_F(RuneRules, AStoneTellsWhyItDoesNotFit) {
  using enum eRuneWorkType;
  const auto rune = RuneWith(10115, 5905, {5200, 5400, 5700});  // slot 1 can't have 5500
  const struct {
    eRuneWorkType work;
    // Positions count from 1, and 0 means that no option is chosen. Position 1 holds 5200, so a
    // stone for 5200 amplifies it but not position 2. Converting position 2 may give 5400, which
    // it holds itself, but not 5700 from position 3 or 5900, the kind of the main option. A result
    // of 0 means the stone fits.
    std::int32_t position, gives, set, amount, why;
  } cases[] = {{Amplify, 0, 5200, 1, 1, 21687}, {Amplify, 1, 5200, 1, 1, 0},     {Amplify, 2, 5200, 1, 1, 21688},
               {Amplify, 1, 5200, 2, 1, 21698}, {Amplify, 1, 5200, 1, 0, 21695}, {Convert, 0, 6000, 1, 1, 21689},
               {Convert, 2, 6000, 1, 1, 0},     {Convert, 2, 5400, 1, 1, 0},     {Convert, 2, 5700, 1, 1, 21691},
               {Convert, 2, 5900, 1, 1, 21691}, {Convert, 2, 5500, 1, 1, 21690}};
  for (const auto& test : cases) {
    // A fresh row for each case keeps the changes away from the loaded table.
    const auto row = Make<DataItem_ItemRow>();
    row->excelData.setIndex = test.set;
    row->excelData.system_efx_param[1] = test.gives;
    InventoryData stone;
    stone.itemBaseData = row;
    stone.Amount = test.amount;
    EXPECT_EQ(WhyNotStone(stone, test.work, *rune, test.position), test.why) << &test - cases;
  }
}

TEST_F(RuneRules, RemovalIsCheaperInAnEventAndFreeWhileThePassLasts) {
  const auto rune = RuneWith(10113, 5303, {});
  GMEventDatas events;
  InventoryDatas held;
  // The price with no event and no pass, to which the later ones are compared.
  const std::int32_t usual = RuneRemovalPrice(*rune, events, held);
  const auto event = Make<GMEventData>();
  event->nType = _tagGMEVENT_TYPE::RUNE_UNEQUIP_PRICE;
  event->nEndDate = Account::Now() + 100;
  // The value is the share still to be paid: 25 percent leaves a quarter of the usual price.
  event->nValue1 = 25;
  events.Datas.push_back(event);
  const auto pass = Make<InventoryData>();
  pass->ItemID = 903900;
  // A pass that ends exactly now no longer counts, so the event's price applies. With 60 seconds
  // more it does, and it overrides the event's price.
  pass->ExpireTime = Account::Now();
  held.SetData(pass);
  EXPECT_EQ(RuneRemovalPrice(*rune, events, held), usual / 4);
  pass->ExpireTime += 60;
  EXPECT_EQ(RuneRemovalPrice(*rune, events, held), 0);
}

TEST_F(RuneRules, PopularSetsGetTheSlots) {
  // Sets 1 and 4 take four pieces, 2 and 3 two.
  const struct {
    std::vector<std::pair<std::int32_t, std::int32_t>> shares;
    std::vector<std::int32_t> slots;
  } cases[] = {{{{1, 60}, {2, 30}, {3, 20}}, {1, 1, 1, 1, 2, 2}},
               {{{2, 90}}, {2, 2, 2, 2, 2, 2}},
               {{{2, 70}}, {2, 2, 2, 2}},
               {{{2, 50}}, {2, 2}},
               {{{1, 90}, {4, 8}, {3, 2}}, {1, 1, 1, 1, 3, 3}},
               {{{2, 10}, {3, 10}, {99, 50}}, {3, 3, 2, 2}}};
  const auto sets = Make<HeroRecommendRuneStatsDatas>();
  const auto options = Make<HeroRecommendRuneStatsMainOpDatas>();
  sets->nTopRankTotalCount = 100;
  for (const auto& test : cases) {
    // The container is shared by the cases, so the shares of the one before must go.
    sets->Datas.Clear();
    for (const auto& [type, count] : test.shares) {
      const auto set = Make<HeroRecommendRuneStatsData>();
      set->nRuneType = type;
      set->nCount = count;
      sets->SetData(set);
    }
    EXPECT_EQ(RuneAdvice(*sets, *options, false).setOfSlot, test.slots);
  }

  // Slot, option code and count. For slot 2 code 510 wins with 30 against 10, and the popup shows
  // its name. Slot 4 has one entry with a count of 1 and still shows dashes; 800 is no slot of a
  // rune and must do no harm.
  for (const auto [slot, code, count] :
       {std::array{2, 520, 10}, {2, 510, 30}, {4, 580, 1}, {3, 530, 99}, {800, 530, 9}}) {
    options->Datas.push_back(Make<HeroRecommendRuneStatsMainOpData>());
    options->Datas.back()->nRuneSlot = slot;
    options->Datas.back()->nMainOpIndex = code;
    options->Datas.back()->nCount = count;
  }
  app.Popup<KxGamePopup_RecommandHeroRune>(Value::List{sets, options, 0});
  EXPECT_EQ(app.TextOf("Two"), ResManagerMessage::GetMsg(21299));
  EXPECT_EQ(app.TextOf("Four"), "---");
  app.Picture("KxGamePopup_RecommandHeroRune");
  Tap("m_TabMenu/High");
  EXPECT_TRUE(IsShown("m_RuneEmptyText"));
}

TEST_F(RuneRules, ACompleteSetGivesWhatItsRowTells) {
  // Pairs a set's index with the stat that its bonus should raise.
  const std::pair<std::int32_t, std::function<float(InstantHero&)>> cases[] = {
      {5, [](InstantHero& stats) { return stats.GetCriticalRate(); }},
      {6, [](InstantHero& stats) { return stats.GetCriticalDamage(); }},
      {7, [](InstantHero& stats) { return stats.GetAccuracy(); }},
      {8, [](InstantHero& stats) { return stats.GetResistance(); }},
      {9, &InstantHero::GetStateVampire},
      {10, &InstantHero::GetStatgeRevenge},
      {11, &InstantHero::m_State_dmg_reflect},
      {12, &InstantHero::m_nReduce_dmg_mul}};
  for (const auto& [index, valueOf] : cases) {
    const stDataItem_Item_SetData& set = DataItem_Item_SetData::Instance()->GetResource(index)->excelData;
    // Each call takes a new hero, so runes from the call before can't add to the result. The runes
    // have neither a main option nor others, which leaves the number of set pieces as the
    // difference. The item ID is put together from set and slot: set 5, slot 1 gives 10513.
    const auto wearing = [&](std::int32_t pieces) {
      const Ptr<HeroData> hero = app.account.AddHero(1002, 3);
      for (std::int32_t slot = 1; slot <= pieces; ++slot)
        hero->dRuneDatas->Datas.Set(slot, RuneWith(10003 + index * 100 + slot * 10, 0, {}));
      InstantHero stats;
      stats.SetInstantHero(hero, false, nullptr, nullptr, nullptr);
      return valueOf(stats);
    };
    // Full set minus one piece fewer isolates the bonus. If a set needs four pieces, the stats
    // with four and with three are compared, and the difference must equal the row's value.
    EXPECT_EQ(wearing(set.set_piece_required) - wearing(set.set_piece_required - 1), set.sub_act_system_efx_param1[1])
        << index;
  }
}
}  // namespace
