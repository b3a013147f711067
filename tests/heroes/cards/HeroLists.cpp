/*
 * Checks whom the list offers for each use and that sorting follows each key in both directions.
 * The first test switches the mode of one list and has it made anew; the second sorts a copy
 * outside the widget.
 */
#include "heroes/HeroTest.h"

namespace {
std::vector<std::int32_t> SerialsOf(const HeroItemList& list) {
  std::vector<std::int32_t> serials;
  for (const auto& hero : list.listHeroShow) serials.push_back(hero->HSN);
  return serials;
}
}  // namespace

TEST_F(Heroes, AreListedForWhatTheyCanBeUsedFor) {
  account.dHeroDatas->Datas.Clear();
  const auto add = [&](std::int32_t id, std::int32_t stars) { return account.AddHero(id, stars)->HSN; };
  // twin shares target's kind but has 3 stars, peer shares the 4 stars but not the kind, locked
  // shares both. So HeroSkill keeps twin alone, and HeroGrade drops him for his stars.
  const std::int32_t target = add(1002, 4), twin = add(1002, 3), peer = add(1003, 4), locked = add(1002, 4);
  const std::int32_t leader = add(1001, 4), expFairy = add(8001, 4), gradeFairy = add(8010, 4);
  account.Hero(locked)->Lock = 1;
  account.sCharacterData->DefenderHero = leader;
  Enter();
  // The growth modes are about this hero and must not offer him as his own material, while
  // HeroDeck and HeroList still show him.
  Selection::selectHero = Make<HeroShowData>(Owned(target));
  const std::pair<eHeroList, std::vector<std::int32_t>> cases[] = {
      {eHeroList::HeroLevel, {twin, peer, expFairy}},
      {eHeroList::HeroGrade, {peer, gradeFairy}},
      {eHeroList::HeroSkill, {twin}},
      {eHeroList::HeroDeck, {target, twin, peer, locked, leader}},
      {eHeroList::HeroList, {target, twin, peer, locked, leader, expFairy, gradeFairy}}};
  HeroItemList* const list = app.At<HeroItemList>("heroItemList");
  for (const auto& [mode, listed] : cases) {
    list->itemListType = mode;
    list->MakeHeroList();
    EXPECT_THAT(SerialsOf(*list), testing::UnorderedElementsAreArray(listed)) << static_cast<int>(mode);
  }
}

TEST_F(Heroes, AreSortedByEachKeyBothWays) {
  account.sCharacterData->DefenderHero = 0;
  Enter();
  using Key = std::function<std::int32_t(const Ptr<HeroShowData>&)>;
  const std::pair<HeroSortKey, Key> cases[] = {
      {HeroSortKey::Stars, [](const auto& hero) { return hero->StarGrade; }},
      {HeroSortKey::Arrival, [](const auto& hero) { return hero->HSN; }},
      {HeroSortKey::Level, [](const auto& hero) { return hero->Level; }},
      {HeroSortKey::Attack, [](const auto& hero) { return HeroOrder::battleStat(hero, HeroSortKey::Attack); }}};
  // auto makes a copy, so erasing and sorting leave the widget's list as it was.
  auto heroes = app.At<HeroItemList>("heroItemList")->listHeroShow;
  std::erase_if(heroes, [](const auto& hero) { return HeroDisplay::IsMaterial(*hero); });
  for (const auto& [key, valueOf] : cases)
    for (const std::int32_t direction : {1, -1}) {
      HeroOrder{.filter = {.orderSort = direction, .orderIndex = static_cast<std::int32_t>(key)}}.Sort(heroes);
      // Multiplying by direction turns a falling order into a rising one: levels 30, 20, 10 with
      // -1 become -30, -20, -10. Equal values may stand either way round.
      EXPECT_TRUE(std::ranges::is_sorted(heroes, {}, [&](const auto& hero) { return direction * valueOf(hero); }))
          << static_cast<int>(key) << " by " << direction;
    }
}
