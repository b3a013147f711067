/*
 * Checks what a hero could do next, such as rise in grade, awaken or wear a rune, and what happens
 * to the account when a hero joins it. The fixture supplies small game tables and an empty
 * account; tests put heroes and items into the shared UserData and ask a hero for its hints. Many
 * of them change one fact and ask the same question again, so their steps build on each other and
 * can't be reordered. The last tests cover the copies of heroes made for display.
 */
#include "net/records/Heroes.h"

#include <gmock/gmock.h>

#include "core/IndicatorTypes.h"
#include "core/UtilEventManager.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/hero/MaterialHeroes.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_SetData.h"
#include "net/EmptyAccount.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/records/Popups.h"
#include "net/records/Shop.h"
#include "support/TableFile.h"

using NetworkModule::UserData;
using testing::ElementsAre;

namespace {
// The evolver, teacher and trainer are fairies, told apart by their first skills 91, 92 and 93.
// The wolf is the only one of type 2, and when shown its stars follow its level.
enum : std::int32_t { knight = 1001, mage = 1002, evolver = 2001, teacher = 2002, trainer = 2003, wolf = 3001 };

// Members are built in the order they stand, so the tables are there before the account is made,
// and they go away after it.
struct HeroTest : testing::Test {
  const TableFile heroes{"DataHero_HeroBase", R"([
      {"id":1001,"type":1,"elenemt":2,"skill1":11,"skill2":21,"awaken":1,"awaken_id":5,"heroIcon":"knight"},
      {"id":1002,"type":1,"elenemt":1,"skill1":21},{"id":2001,"type":1,"skill1":91},{"id":2002,"type":1,"skill1":92},
      {"id":2003,"type":1,"skill1":93},{"id":3001,"type":2,"skill1":11}])"};
  // A skill leads to its next level through nextskill. 13 leads to itself and so ends its chain;
  // 22 leads to 99, which has no row, and a walk along the chain has to stop there too.
  const TableFile skills{"DataHero_SkillBase", R"([
      {"id":11,"nextskill":12,"skill_lv":1,"skill_maxlv":3},{"id":12,"nextskill":13,"skill_lv":2,"skill_maxlv":3},
      {"id":13,"nextskill":13,"skill_lv":3,"skill_maxlv":3},
      {"id":21,"nextskill":22,"skill_lv":1,"skill_maxlv":2,"awakenskill":1},{"id":22,"nextskill":99,"skill_lv":2},
      {"id":91,"nextskill":91,"sub_act1_system_efx":"fairy_evolve"},
      {"id":92,"nextskill":92,"sub_act1_system_efx":"fairy_skill"},
      {"id":93,"nextskill":93,"sub_act1_system_efx":"fairy_exp"}])"};
  const TableFile grades{"DataMain_Grade", R"([{"Grade":1,"MaxLv":10},{"Grade":2,"MaxLv":20},{"Grade":3,"MaxLv":30},
      {"Grade":4,"MaxLv":40},{"Grade":5,"MaxLv":50},{"Grade":6,"MaxLv":60},{"Grade":9,"MaxLv":30}])"};
  const TableFile items{"DataItem_Item", R"([{"index":10},{"index":50},{"index":60},
      {"index":401,"type":2,"star":5,"setIndex":1},{"index":402,"type":2,"star":1,"setIndex":2},
      {"index":403,"type":2,"star":1,"setIndex":3}])"};
  const TableFile config{"DataMain_Config", R"([{"IndexKey":"c_meterial_use_popup_grade","config_kr":4,"config_jp":4},
      {"IndexKey":"c_meterial_use_popup_rune","config_kr":5.9,"config_jp":5.9},
      {"IndexKey":"c_meterial_use_popup_skill","config_kr":2,"config_jp":2}])"};
  EmptyAccount account;

  // The hero gets skills 11 and 21 whatever its ID is. FindBaseData comes last because it needs
  // the numbers set before it.
  static Ptr<HeroData> Hero(std::int32_t hsn, std::int32_t id, std::int32_t stars, std::int32_t level) {
    const auto hero = Make<HeroData>();
    hero->UserCSN = UserData::CSN;
    hero->HSN = hsn;
    hero->HeroID = id;
    hero->StarGrade = stars;
    hero->Level = level;
    hero->SkillID = {11, 21, 0, 0};
    hero->FindBaseData();
    return hero;
  }
  // Replaces the owned heroes and goes past the SetData of the hero list, whose counting and
  // booking have tests of their own. The key is the HSN, so the heroes of one list need different
  // ones.
  static void Own(const std::vector<Ptr<HeroData>>& owned) {
    UserData::dHeroDatas->Datas.Clear();
    for (const auto& hero : owned) UserData::dHeroDatas->Datas.Set(hero->HSN, hero);
  }
  // ISN and slot are the same number, so a second rune for a slot takes the place of the first.
  // The rune test relies on that.
  static Ptr<RuneData> Rune(std::int32_t slot, std::int32_t item, std::int32_t level = 0) {
    const auto rune = Make<RuneData>();
    rune->ISN = slot;
    rune->RuneSlot = slot;
    rune->ItemID = item;
    rune->RuneLevel = level;
    rune->FindBaseData();
    return rune;
  }
  static void Keep(std::int32_t id, std::int32_t amount) {
    const auto item = Make<InventoryData>();
    item->ISN = item->ItemID = id;
    item->Amount = amount;
    UserData::dInventoryDatas->SetData(item);
  }
};
}  // namespace

TEST_F(HeroTest, GradesRiseWithAsManyHeroesAsStars) {
  struct Case {
    const char* name;
    std::int32_t stars, level;
    std::vector<std::int32_t> others;  // kinds of other heroes of as many stars
    int isPossible;
  };
  // A hero at the top level of its grade needs as many others of the same stars as it has stars:
  // with 3 stars at level 30, three more. The evolver counts as one of them. There is no grade
  // above six, and 0 stars have no row in the table.
  const Case cases[] = {{"three", 3, 30, {knight, mage, evolver}, 1},
                        {"one is missing", 3, 30, {knight, mage}, 0},
                        {"other fairies don't count", 3, 30, {knight, mage, teacher, trainer}, 0},
                        {"not grown up", 3, 29, {knight, mage, mage}, 0},
                        {"nothing above six", 6, 60, {knight, knight, knight, knight, knight, knight}, 0},
                        {"no such grade", 0, 999, {knight}, 0}};
  for (const Case& c : cases) {
    const auto hero = Hero(1, knight, c.stars, c.level);
    // The mage has one star more and must not count. In the second case she would be the third of
    // three, yet the answer is 0.
    std::vector<Ptr<HeroData>> owned = {hero, Hero(2, mage, c.stars + 1, 1)};
    // HSN 1 and 2 are taken. The list already holds two, so the others get 12, 13 and so on.
    for (const std::int32_t id : c.others) owned.push_back(Hero(10 + static_cast<int>(owned.size()), id, c.stars, 1));
    Own(owned);
    EXPECT_EQ(hero->GetPossibleGradeUp(), c.isPossible) << c.name;
  }
  const auto hero = Hero(1, knight, 1, 10), other = Hero(2, mage, 1, 1);
  Own({hero, other});
  EXPECT_EQ(hero->GetUpgradeEvent(), 1);
  // A locked hero is no material. The lock comes off again below, so that in the last check just
  // the defending hero, named by its HSN, stands in the way.
  other->Lock = 1;
  EXPECT_EQ(hero->GetPossibleGradeUp(), 0);
  other->Lock = 0;
  UserData::sCharacterData->DefenderHero = 2;
  EXPECT_EQ(hero->GetPossibleGradeUp(), 0);
}

TEST_F(HeroTest, SkillsRiseWithTheSameHero) {
  const auto hero = Hero(1, knight, 3, 1), same = Hero(2, knight, 1, 1);
  Own({hero, same, Hero(3, mage, 3, 1)});
  // Lock is more than yes or no: 1 keeps the hero from being used up, 2 doesn't.
  same->Lock = 1;
  EXPECT_EQ(hero->GetPossibleSkillUp(), 0);
  same->Lock = 2;
  EXPECT_EQ(hero->GetPossibleSkillUp(), 1);
  // Skill 13 is at its top level, which leaves 21 as the one that could rise.
  hero->SkillID = {13, 21, 0, 0};  // the second comes with the awakening
  EXPECT_EQ(hero->GetPossibleSkillUp(), 0);
  hero->Awaken = 1;
  EXPECT_EQ(hero->GetPossibleSkillUp(), 1);
  EXPECT_EQ(Hero(4, teacher, 3, 1)->GetPossibleSkillUp(), 0);
}

TEST_F(HeroTest, AwakensWithAllMaterials) {
  // Row 5 is the one named by the awaken_id of the knight. Two of item 50 and one of item 60 are
  // needed, and exactly that many are enough.
  const TableFile awakenings("DataMain_Awaken", R"([{"awakenid":5,"material_1":50,"material_1_count":2,
      "material_2":60,"material_2_count":1}])");
  const auto hero = Hero(1, knight, 3, 1);
  Keep(50, 2);
  EXPECT_EQ(hero->GetPassibleAwaken(), 0);
  Keep(60, 1);
  EXPECT_EQ(hero->GetPassibleAwaken(), 1);
  hero->Awaken = 1;
  EXPECT_EQ(hero->GetPassibleAwaken(), 0);
  // The mage has no awaken_id in her row, so the materials don't help her.
  EXPECT_EQ(Hero(2, mage, 3, 1)->GetPassibleAwaken(), 0);
}

TEST_F(HeroTest, GainsExperienceFromSmallHeroesAndTrainers) {
  // The trainer counts although it is locked and has more stars than the hero.
  const auto hero = Hero(1, knight, 1, 9), other = Hero(2, trainer, 3, 1);
  other->Lock = 1;
  Own({hero, other});
  EXPECT_EQ(hero->GetPassibleExpUpgrade(), 1);
  // A mage of two stars doesn't serve a hero of one star, while one of a single star does.
  Own({hero, Hero(2, mage, 2, 1)});
  EXPECT_EQ(hero->GetPassibleExpUpgrade(), 0);
  Own({hero, Hero(2, mage, 1, 1)});
  EXPECT_EQ(hero->GetPassibleExpUpgrade(), 1);
  // Level 10 is the top of grade 1, so there is no experience left to gain.
  hero->Level = 10;
  EXPECT_EQ(hero->GetPassibleExpUpgrade(), 0);
}

TEST_F(HeroTest, Runes) {
  const TableFile sets("DataItem_Item_SetData", R"([{"set_index":1,"set_piece_required":2},
      {"set_index":2,"set_piece_required":4},{"set_index":3,"set_piece_required":1}])");
  const TableFile costs("DataItem_Item_Upgrade_Cost", R"([{"item_level":1,"powerup_cost_5star":500},
      {"item_level":15,"powerup_cost_5star":900}])");
  // Puts one rune into each slot from 1 on and gives back the numbers of the sets that are
  // complete. FindBaseData already ran in Hero, but without runes, so it runs again before
  // listRuneSet is read.
  const auto wear = [](const std::vector<std::int32_t>& kinds) {
    const auto hero = Hero(1, knight, 3, 1);
    for (std::int32_t slot = 1; const std::int32_t kind : kinds) hero->dRuneDatas->SetData(Rune(slot++, kind));
    hero->FindBaseData();
    std::vector<std::int32_t> complete;
    for (const auto& set : hero->listRuneSet) complete.push_back(set->excelData.set_index);
    return complete;
  };
  EXPECT_THAT(wear({401, 402, 401, 402, 402, 402}), ElementsAre(1, 2));
  // Five pieces make two pairs, so set 1 is told twice and the fifth piece is left over. Set 3
  // needs a single piece and isn't told although that piece is worn.
  EXPECT_THAT(wear({401, 401, 401, 401, 401, 403}), ElementsAre(1, 1));
  EXPECT_THAT(wear({403, 999, 402}), ElementsAre());

  const auto hero = Hero(1, knight, 3, 1);
  EXPECT_EQ(hero->GetPassibleSimpleRuneUpgrade(), 0);
  EXPECT_EQ(hero->GetPassibleEquipRune(), 0);
  const auto item = Make<InventoryData>();
  item->ISN = 77;
  // The rune belongs in slot 2, which is still free. Once that slot is filled below, the same rune
  // in the inventory is no hint any more.
  item->sRuneData = Rune(2, 401);
  UserData::dInventoryDatas->SetData(item);
  EXPECT_EQ(hero->GetPassibleEquipRune(), 1);
  hero->dRuneDatas->SetData(Rune(2, 401));
  EXPECT_EQ(hero->GetPassibleEquipRune(), 0);
  EXPECT_EQ(hero->GetPassibleSimpleRuneUpgrade(), 1);
  EXPECT_EQ(hero->GetPassibleRuneUpgrade(), 0);  // no silver
  // A rune of level 0 rises to 1 for 500, exactly what is held now. From 14 to 15 it costs 900,
  // which is too much, and at 15 there is no further level.
  Keep(10, 500);
  EXPECT_EQ(hero->GetPassibleRuneUpgrade(), 1);
  hero->dRuneDatas->SetData(Rune(2, 401, 14));
  EXPECT_EQ(hero->GetPassibleRuneUpgrade(), 0);
  hero->dRuneDatas->SetData(Rune(2, 401, 15));
  EXPECT_EQ(hero->GetPassibleSimpleRuneUpgrade(), 0);

  EXPECT_TRUE(hero->isHighGradeHero(false, false));  // the rune; limits are cut to whole numbers
  // The three answers are for stars, rune and skills. Three stars miss the limit of 4, a rune of
  // five stars reaches 5.9 cut to 5, and skills of level 1 miss the limit of 2.
  EXPECT_THAT(hero->isHighGradeHeroMessage(true), ElementsAre(false, true, false));
  hero->dRuneDatas->SetData(Rune(2, 402));
  EXPECT_FALSE(hero->isHighGradeHero(true, true));
  // Four stars and skill 13, which is of level 3, reach their limits, while the rune now has one
  // star.
  hero->StarGrade = 4;
  hero->SkillID[0] = 13;
  EXPECT_THAT(hero->isHighGradeHeroMessage(true), ElementsAre(true, false, true));
}

TEST_F(HeroTest, LevelsAndMixes) {
  const TableFile levels("DataMain_HeroExp", R"([{"Level":40,"Grade_4":4000},{"Level":30,"Grade_3":3000}])");
  EXPECT_EQ(Hero(1, knight, 4, 40)->GetMaxExp(), 4000);
  EXPECT_EQ(Hero(1, knight, 9, 40)->GetMaxExp(), 0);  // a grade that levels don't tell
  EXPECT_EQ(Hero(1, knight, 0, 40)->GetMaxExp(), 0);
  EXPECT_TRUE(Hero(1, knight, 4, 40)->isMaxLevel());
  // Grade 0 has no row and so no top level that could be reached.
  EXPECT_FALSE(Hero(1, knight, 0, 40)->isMaxLevel());
  // The level is compared with the top of the grade asked for, not of the hero's own. Level 40 is
  // enough for grade 4, but grade 5 asks for 50, although the hero has five stars.
  const auto hero = Hero(1, knight, 5, 40);
  hero->Awaken = 1;
  EXPECT_TRUE(hero->GetPossibleHeroMix(4));  // the levels of the needed grade
  EXPECT_FALSE(hero->GetPossibleHeroMix(5));
  hero->RequestMissionStatus = 1;
  EXPECT_FALSE(hero->GetPossibleHeroMix(4));
}

TEST_F(HeroTest, Looks) {
  const TableFile costumes("DataHero_Costume", R"([{"id":31,"heroIcon":"dress"},{"id":32}])");
  const auto hero = Hero(1, knight, 4, 40);
  // Costume 31 has an icon. 32 has a row without one, 0, 1 and 33 have no row, and these fall back
  // to the icon of the hero. The first pair gives the list its type, so the others can be plain
  // braces.
  for (const auto& [costume, icon] :
       {std::pair{0, "knight"}, {1, "knight"}, {31, "dress"}, {32, "knight"}, {33, "knight"}}) {
    hero->HeroCostume = costume;
    EXPECT_EQ(hero->GetHeroIcon(), icon) << costume;
  }
  hero->HeroID = 9;
  EXPECT_EQ(hero->GetHeroIcon(), "");
}

TEST_F(HeroTest, ANewHeroIsCountedBookedAndTold) {
  int told = 0;
  // The listener holds told by reference, so it has to be removed before the test ends. The EXPECT
  // checks in between go on after a failure and let that happen.
  const auto token = UtilEventManager::checkIndicator.Add(
      [&](std::int32_t badge, UtilEventManager::ListParams) { told += badge == IndicatorTypes::HeroCount; });
  HeroDatas& heroes = *UserData::dHeroDatas;
  // A hero with HSN 0 isn't kept. It raises no count, and at the end the foreign hero is the one
  // left in the list.
  heroes.SetData(Hero(0, knight, 4, 1), true);
  EXPECT_EQ(UserData::sIndicatorData->addHeroCount, 0);
  heroes.SetData(Hero(1, knight, 4, 1), true);
  EXPECT_EQ(account.counted, "170:0+1 130:1001+1 131:2+1 135:2+1 136:2+1 137:2+1 ");
  // The same HSN takes the place of the first hero. Level 1 has become 2, so this is a rise and
  // not a new hero, and nothing is counted. The book keeps the best of both, 4 stars and level 2.
  const auto risen = Hero(1, knight, 3, 2);
  account.counted.clear();
  heroes.SetData(risen, true);
  EXPECT_EQ(account.counted, "");
  EXPECT_TRUE(risen->isLevelUp);
  EXPECT_FALSE(risen->isNewItem);
  EXPECT_EQ(heroes.GetBeginData(), risen);
  const Ptr<HeroBookData> entry = UserData::dHeroBookDatas->GetData(knight);
  EXPECT_EQ(entry->HighGrade, 4);
  EXPECT_EQ(entry->HighLevel, 2);
  EXPECT_EQ(entry->SkillUpCount, 2);  // of 11 and 21

  const auto foreign = Hero(2, mage, 2, 1);
  // A hero of another user enters the list but not the book of the player.
  foreign->UserCSN = 8;
  heroes.SetData(foreign, true);
  EXPECT_FALSE(UserData::dHeroBookDatas->GetData(mage));
  EXPECT_EQ(heroes.GetDataByHeroID(mage), foreign);
  EXPECT_EQ(heroes.GetDatasByHeroID(knight)->Datas.Count(), 1);
  heroes.DeleteData(std::vector<std::int32_t>{1, 5});
  EXPECT_EQ(heroes.Datas.Count(), 1);
  // Both stand at 3, as many as the calls of SetData with an HSN above 0.
  EXPECT_EQ(told, 3);
  EXPECT_EQ(UserData::sIndicatorData->addHeroCount, 3);
  UtilEventManager::checkIndicator.Remove(token);
}

TEST_F(HeroTest, FiveStarsBringAnOfferForTheElement) {
  // The time is in days: 36 stays open for two, 41 for five. Of each, three can be bought.
  const TableFile shop("DataItem_shop", R"([{"ID":36,"exposelimit_time":2,"periodlimit_piece":3},
      {"ID":41,"exposelimit_time":5,"periodlimit_piece":3}])");
  constexpr std::int32_t later = EmptyAccount::now + 10, before = EmptyAccount::now - 10, days = 86400;
  struct Offer {
    std::int32_t expires = 0, bought = 0;  // 0: there is none
  };
  struct Case {
    const char* name;
    Offer first, second;
    std::int32_t offered, expires;  // 0: nothing
    std::int32_t hero = knight;
  };
  // Offer 36 comes first. While it is open and not bought up, nothing new comes; once it is over
  // or all 3 are bought, 41 follows. For 41 a single purchase is enough to have it offered again,
  // and so is its running out.
  const Case cases[] = {{"the first one", {}, {}, 36, EmptyAccount::now + 2 * days},
                        {"she can't be awakened", {}, {}, 0, 0, mage},
                        {"it is still open", {later, 2}, {}, 0, 0},
                        {"it was bought up", {later, 3}, {}, 41, EmptyAccount::now + 5 * days},
                        {"it is over", {before, 0}, {before, 0}, 41, EmptyAccount::now + 5 * days},
                        {"the second is still open", {before, 0}, {later, 0}, 0, 0},
                        {"the second was bought", {before, 0}, {later, 1}, 41, EmptyAccount::now + 5 * days}};
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    // Records or popups left from the case before would change what is offered and how many popups
    // are found.
    UserData::ClearUserKey();
    for (const auto& [id, offer] : {std::pair{36, c.first}, {41, c.second}}) {
      // Having no record differs from having one that ran out, so an offer with 0 isn't stored.
      if (!offer.expires) continue;
      const auto record = Make<ShopBuyData>();
      record->nShopID = id;
      record->nExpireTime = offer.expires;
      record->nBuyAmount = offer.bought;
      UserData::dShopBuyDatas->SetData(record);
    }
    UserData::dHeroDatas->SetData(Hero(1, c.hero, 5, 1), true);
    const auto& popups = PopupQueues::m_lAfterLoginPopupDatas->Datas;
    EXPECT_EQ(popups.size(), c.offered ? 1u : 0u);
    // 2 is the element of the knight in the hero table, and the hero ID is stored under it.
    const Ptr<ValueData> awakened = UserData::sCharacterData->dAwakenHeroList->GetData(2);
    EXPECT_EQ(awakened ? awakened->nValueNum : 0, c.offered ? knight : 0);
    if (!c.offered) continue;
    EXPECT_EQ(UserData::dShopBuyDatas->GetData(c.offered)->nExpireTime, c.expires);
    EXPECT_EQ(UserData::dShopBuyDatas->GetData(c.offered)->nBuyAmount, 0);
    // The popup carries 41 even when 36 is the one offered.
    EXPECT_EQ(popups.at(0)->parms.Items().at(0).Int(), 41);
  }
}

TEST_F(HeroTest, ShownHeroesAreOnTheirOwn) {
  const auto hero = Hero(1, knight, 3, 2);
  hero->dRuneDatas->SetData(Rune(1, 401));
  hero->isNewGet = 1;
  // The shown hero has runes and stars of its own, so the changes below leave the real one as it
  // was. isNewGet doesn't come along.
  const auto show = Make<HeroShowData>(hero);
  show->dRuneDatas->GetData(1)->RuneLevel = 9;
  show->StarGrade = 6;
  show->slotSeqNo = 4;
  show->isRedDot = true;
  show->strSkillDesc = "own";
  show->customHeroData = [](HeroShowData& shown) { ++shown.nCardCustomValue; };
  EXPECT_EQ(hero->dRuneDatas->GetData(1)->RuneLevel, 0);
  EXPECT_EQ(hero->StarGrade, 3);
  EXPECT_EQ(show->isNewGet, 0);
  // Level 2 picks the second skill in the chain that begins with 11.
  EXPECT_EQ(show->heroSkillLevelBase->excelData.id, 12);

  // A copy of a shown hero takes over the slot number, but starts without the red dot and the
  // description.
  const auto another = Make<HeroShowData>(show);
  EXPECT_EQ(another->slotSeqNo, 4);
  EXPECT_FALSE(another->isRedDot);
  EXPECT_EQ(another->strSkillDesc, "");
  EXPECT_NE(another->dRuneDatas, show->dRuneDatas);
  // customHeroData was set after show had been built, so this call is the first to run it on show.
  show->FindBaseData();
  EXPECT_EQ(show->nCardCustomValue, 1);

  // Whoever knows it only as a hero gets a copy of all of it.
  const Ptr<HeroData> known = show;
  // Both have to give back a HeroShowData through a pointer to HeroData, or the casts yield null.
  // Clone shares the runes and the account stats with show, while FieldDeepClone makes new ones.
  const auto clone = std::dynamic_pointer_cast<HeroShowData>(known->Clone());
  const auto apart = std::dynamic_pointer_cast<HeroShowData>(UtilFunction::FieldDeepClone(known));
  ASSERT_TRUE(clone && apart);
  EXPECT_EQ(clone->dRuneDatas, show->dRuneDatas);
  EXPECT_EQ(clone->sHeroAccountStat, show->sHeroAccountStat);
  EXPECT_NE(apart->dRuneDatas, show->dRuneDatas);
  EXPECT_NE(apart->sHeroAccountStat, show->sHeroAccountStat);
  EXPECT_EQ(apart->slotSeqNo, 4);
}

TEST_F(HeroTest, ShownHeroesFindTheirSkillAndGrade) {
  struct Case {
    std::int32_t id, level, skill, stars;
    SkillFairy fairy;
  };
  // The level picks the skill along the chain: 0 stays at 11, 3 gives 13, and 50 stops at its end.
  // The wolf is built with 3 stars but gets them from its level: 25, between the tops of grades 2
  // and 3, gives 2; 80 gives 6 and 1 gives 1.
  const Case cases[] = {{knight, 0, 11, 3, SkillFairy::None},    {knight, 3, 13, 3, SkillFairy::None},
                        {knight, 50, 13, 3, SkillFairy::None},   {mage, 5, 22, 3, SkillFairy::None},
                        {evolver, 1, 91, 3, SkillFairy::Evolve}, {teacher, 1, 92, 3, SkillFairy::Skill},
                        {trainer, 1, 93, 3, SkillFairy::Exp},    {wolf, 25, 13, 2, SkillFairy::None},
                        {wolf, 80, 13, 6, SkillFairy::None},     {wolf, 1, 11, 1, SkillFairy::None}};
  for (const Case& c : cases) {
    const auto show = Make<HeroShowData>(Hero(1, c.id, 3, c.level));
    EXPECT_EQ(show->heroSkillLevelBase->excelData.id, c.skill) << c.id << " of level " << c.level;
    EXPECT_EQ(show->StarGrade, c.stars) << c.id << " of level " << c.level;
    EXPECT_EQ(show->nSkillFairy, c.fairy);
    EXPECT_TRUE(show->isFindBaseData);
  }
  EXPECT_FALSE(Make<HeroShowData>()->isFindBaseData);
}
