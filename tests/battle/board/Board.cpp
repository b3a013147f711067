/*
 * Checks how a hex map is built from cells and how it answers questions about distance, paths,
 * reach, landing places and struck areas. Most tests set up a small board, ask the map one thing
 * and compare the resulting tiles as text, so the order of the tiles in a list counts as much as
 * the tiles themselves. Lay clears and rebuilds the board, which is why tests with several cases
 * take their hero anew from each call. Skills are added with Select, and ShowRanges then leaves
 * its marks on the tiles for Marked to read.
 */
#include "battle/board/SmallBoard.h"

using Board = SmallBoard;

TEST_F(Board, CellsBecomeTilesAndSpawns) {
  const auto cell = [](int x, int type, eMapObjType what = eMapObjType::used, int slot = 0) {
    return Make<const stMapCell>(stMapCell{{x, 0, type, "", ""}, what, slot});
  };
  // Nine columns are declared but column 4 gets no cell, so a gap is covered too. The size is set
  // before CreateMap, as in Lay.
  map->m_nMapSizeX = 9;
  map->m_nMapSizeY = 1;
  map->CreateMap({cell(0, 1), cell(1, 2), cell(2, 3), cell(3, 7), cell(5, 2, eMapObjType::player, 1),
                  cell(6, 1, eMapObjType::player, 1), cell(7, 1, eMapObjType::enemy, 10),
                  cell(8, 0, eMapObjType::enemy, 1)});
  std::string tiles;
  for (const Hex* tile : map->Tiles())
    tiles += Format("{0}{1} ", static_cast<int>(tile->m_nPassable), tile->object->Active() ? "" : "h");
  // Type 1 gives 0, type 2 gives 1 and type 7 gives 999. A spawn changes what is shown: type 2 is
  // hidden at column 1 but visible at column 5, where a player starts. Column 4, which has no
  // cell, and column 8, a spawn on type 0, both end as 999 and hidden.
  EXPECT_EQ(tiles, "0 1h 999h 999 999h 1 0 0 999h ");
  EXPECT_EQ(map->getUnitRespownHex(true, 1), map->GetHex(5, 0)) << "the first of two with one number";
  EXPECT_EQ(map->getUnitRespownHex(false, 10), map->GetHex(7, 0));
  EXPECT_EQ(map->m_nMyTeamRespawnTotalCount, 1);
  EXPECT_EQ(map->m_nOtherTeamRespawnTotalCount, 1) << "towers are not counted";
  // Coordinates past the edge of either axis give null instead of a tile.
  EXPECT_FALSE(map->GetHex(9, 0) || map->GetHex(-1, 0) || map->GetHex(0, 1));
}

TEST_F(Board, Distances) {
  const auto steps = [&](int x, int y, int toX, int toY) {
    return MapManager::GetDistance(map->GetHex(x, y), map->GetHex(toX, toY));
  };
  EXPECT_EQ(steps(0, 0, 0, 1), 1);
  EXPECT_EQ(steps(0, 0, 1, 1), 2);
  EXPECT_EQ(steps(1, 1, 1, 2), 1);
  // Odd rows sit half a tile to the right, so a column is first reduced by half its row, rounded
  // down: 7,0 keeps 7 and 0,7 becomes -3. The differences are 10, 7 and 3 on the three axes, and
  // the largest is the distance.
  EXPECT_EQ(steps(7, 0, 0, 7), 10);
  EXPECT_EQ(MapManager::Hexm_sMapPos_to_Point(map->GetHex(2, 3)).ToString(), "[1 3 -4]");
}

TEST_F(Board, Paths) {
  enum class Way { Walking, Flying, Avoiding };
  // A path leaves out the start and includes the goal. It is empty both when there is no way and
  // when the unit already stands on the goal. Where several shortest ways exist, the text pins the
  // one chosen: from 2,0 to 2,2 the middle tile could be 1,1 or 2,1, and 1,1 is taken.
  const struct {
    const char *name, *board;
    int column, row;
    Way way;
    const char* path;
  } cases[] = {
      {"along a row", "H.../....", 3, 0, Way::Walking, "1,0 2,0 3,0"},
      {"straight up is a tie", "..H../...../.....", 2, 2, Way::Walking, "1,1 2,2"},
      {"straight down is a tie", "...../...../..H..", 2, 0, Way::Walking, "2,1 2,0"},
      {"a tie from an odd row", "...../..H../...../.....", 2, 3, Way::Walking, "2,2 2,3"},
      {"rows change late or early", "H...../....../......", 4, 2, Way::Walking, "1,0 2,0 3,0 3,1 4,2"},
      {"round a rock, either way", "...../.H#../.....", 3, 1, Way::Walking, "2,0 3,0 3,1"},
      {"round an enemy", "...../...../.He../.....", 3, 2, Way::Walking, "1,1 2,1 3,2"},
      {"through an ally", "...../...../.Hh../.....", 3, 2, Way::Walking, "2,2 3,2"},
      {"round an ally when all units count", "...../...../.Hh../.....", 3, 2, Way::Avoiding, "1,1 2,1 3,2"},
      {"round a lake", ".~~../H~~../.~~../.....", 3, 1, Way::Walking, "0,2 0,3 1,3 2,3 3,2 3,1"},
      {"over a lake and an enemy", "...../H~e../.....", 3, 1, Way::Flying, "1,1 2,1 3,1"},
      {"no flight over rocks", "H#./.#.", 2, 0, Way::Flying, ""},
      {"onto an enemy", "H.e", 2, 0, Way::Walking, "1,0 2,0"},
      {"behind an enemy in a lane", "He.", 2, 0, Way::Walking, ""},
      {"to where it stands", "H..", 0, 0, Way::Walking, ""},
      {"a long way", ".......e/.##.#.../H.#...#./.e#.##../........", 7, 2, Way::Walking,
       "0,1 1,0 2,0 3,0 4,0 5,0 6,0 6,1 7,2"},
  };
  for (const auto& c : cases) {
    PlayerBase& hero = Lay(c.board);
    Stats(hero).m_nFly = c.way == Way::Flying;
    // The last argument turns allies into obstacles: the board with an ally at 2,2 then gives
    // three tiles round it instead of two through it.
    EXPECT_EQ(Told(map->GetPath(hero.m_sCurHex, map->GetHex(c.column, c.row), nullptr, false, c.way == Way::Avoiding)),
              c.path)
        << c.name;
  }
}

TEST_F(Board, Ranges) {
  PlayerBase& hero = Lay("....../.~he../..H#../....../.....e");
  Select(hero, "distance=1");
  ShowRanges(hero);
  // 2,0 and 3,0 are reached through the ally at 2,1, whose own tile is no place to stop. 1,0 is
  // missing because its only two-step way crosses the hole at 1,1.
  EXPECT_EQ(Marked(&Hex::m_bMovable), "0,1 0,2 0,3 1,2 1,3 1,4 2,0 2,2 2,3 2,4 3,0 3,3 3,4");
  // Reach is measured from the tiles the hero could move to, not just from where it stands: 4,2 is
  // one step from 3,3. Tiles already marked movable are left out, and so is the ally's.
  EXPECT_EQ(Marked(&Hex::m_bAttackable), "0,0 0,4 1,0 3,1 4,0 4,2 4,3 4,4");

  Select(hero, "distance=2");
  ShowRanges(hero);
  EXPECT_EQ(Marked(&Hex::m_bAttackable), "0,0 0,4 1,0 3,1 4,0 4,1 4,2 4,3 4,4 5,0 5,2 5,3 5,4");

  Select(hero, "distance=0 skill_type=3");
  Stats(hero).m_nFly = 1;
  ShowRanges(hero);
  EXPECT_EQ(Marked(&Hex::m_bMovable), "0,1 0,2 0,3 1,0 1,2 1,3 1,4 2,0 2,2 2,3 2,4 3,0 3,3 3,4") << "over the hole";
  EXPECT_EQ(Marked(&Hex::m_bAttackable), "2,2") << "a healer reaches itself";
}

TEST_F(Board, AnArcherInACornerCannotHitItsNeighbour) {
  PlayerBase& hero = Lay("Hee");
  Select(hero, "distance=2");
  ShowRanges(hero);
  // The hero is shut in and cannot step back, so a distance of 2 leaves out the neighbour at 1,0.
  // With distance_type=1 nearer tiles count as well.
  EXPECT_EQ(Marked(&Hex::m_bAttackable), "2,0");
  Select(hero, "distance=2 distance_type=1");
  ShowRanges(hero);
  EXPECT_EQ(Marked(&Hex::m_bAttackable), "1,0 2,0");
}

TEST_F(Board, ALastHeroWhoReachesNobodyGetsTipsAndThenTheOfferOnce) {
  struct Counting : BattleView {
    std::string told;
    void DrawIngameTip(const std::string&, Color) override { told += "tip "; }
    void OfferToGiveUp() override { told += "offer "; }
  } view;
  view.Install();
  battle->m_nRanged_hero_surrender = 2;
  const struct {
    const char *board, *skill;
    bool isAutomatic;
    const char* told;
  } cases[] = {{"He", "distance=2", false, "tip tip offer "},
               {"He", "distance=2", true, ""},
               {"Hee", "distance=2", false, ""},
               {"Hee", "distance=3", false, "tip tip offer "},
               {"Hee", "distance=3 distance_type=1", false, ""}};
  for (const auto& c : cases) {
    PlayerBase& hero = Lay(c.board);
    Select(hero, c.skill);
    hero.m_bAuto = c.isAutomatic;
    // The counter belongs to the battle and outlives the board, so without this reset a case would
    // start with the turns of the one before.
    battle->m_nCurrentRanged_hero_surrenderCount = 0;
    for (int turn = 0; turn < 5; ++turn) ShowRanges(hero);
    EXPECT_EQ(std::exchange(view.told, {}), c.told) << c.board << ", " << c.skill;
  }
}

TEST_F(Board, KnockBacksLandOnTheFarthestFreeTile) {
  const auto landing = [&](int x, int y, int targetX, int targetY, int range) {
    // Told skips null, so an empty text means that there is no landing tile.
    return Told(HexList{map->GetKnockbackPos(map->GetHex(x, y), map->GetHex(targetX, targetY), range)});
  };
  EXPECT_EQ(landing(3, 4, 3, 5, 1), "4,6");
  // The push goes on in the direction from the first tile to the second. From 3,4 to 3,5 that
  // leads to 4,6 and 4,7, the column growing only on entering an even row.
  EXPECT_EQ(landing(3, 4, 3, 5, 2), "4,7");
  EXPECT_EQ(landing(3, 4, 3, 5, 3), "4,7") << "the edge";
  EXPECT_EQ(landing(3, 4, 2, 5, 2), "1,7");
  EXPECT_EQ(landing(3, 5, 3, 4, 3), "1,1");
  EXPECT_EQ(landing(3, 5, 4, 4, 3), "5,1");
  EXPECT_EQ(landing(2, 3, 3, 3, 0), "");
  Enemy(5, 3);
  // Two tiles on would be 5,3, where the enemy stands, so the unit stops one short.
  EXPECT_EQ(landing(2, 3, 3, 3, 2), "4,3");
  map->GetHex(4, 3)->m_nPassable = eHexMoveType::FLY;
  EXPECT_EQ(landing(2, 3, 3, 3, 2), "");
}

TEST_F(Board, ADrawnUnitLandsOnTheFirstFreeTileOfThePattern) {
  Table("DataHero_TargetRange", R"({"id":1,"offset_x":1,"offset_y":-1,"target_hex":"0|0|0|-1|1|0"})");
  const PlayerBase& hero = Hero(3, 5);
  const auto landing = [&] { return Told(HexList{map->GetDrawPos(hero.m_sCurHex, map->GetHex(5, 4), 1)}); };
  // Units of both sides make a tile unusable: the enemy on 4,4 moves the choice to 4,5, and a hero
  // there as well leaves none, although the pattern has three pairs.
  EXPECT_EQ(landing(), "4,4");
  Enemy(4, 4);
  EXPECT_EQ(landing(), "4,5");
  Hero(4, 5);
  EXPECT_EQ(landing(), "");
}

TEST_F(Board, AreasKeepTheirShapeOnOddRowsAndTurnWithTheAttack) {
  // target_hex holds pairs of column and row steps, written as seen from an even row. The pair
  // 0|-9 leaves the board and is dropped from the area.
  Table("DataHero_TargetRange", R"({"id":1,"offset_x":0,"offset_y":0,"target_hex":"0|0|1|1|1|0|-1|0|0|-9"},
                                   {"id":2,"offset_x":-1,"offset_y":-1,"target_hex":"0|0|-1|-1"})");
  PlayerBase &hero = Hero(3, 5), &below = Enemy(3, 4), &beside = Enemy(4, 5);
  Hero(4, 4);
  const auto area = [&](PlayerBase& target) {
    map->drawAttackTargetHex(&hero, &target);
    return Told(map->m_lAttackTargetHexs) + " hits " + Told(map->m_lAttackTargetUnits);
  };
  Select(hero, "range_code=1");
  EXPECT_EQ(area(below), "3,4 4,5 4,4 2,4 hits 3,4 4,5");
  // The pair 1|1 leads from 3,4 to 4,5, but from 4,5 to 6,6: plain addition would give 5,6 and
  // bend the shape on an odd row.
  EXPECT_EQ(area(beside), "4,5 6,6 5,5 3,5 hits 4,5");
  Select(hero, "range_code=1 apply_all=1");
  EXPECT_EQ(area(below), "3,4 4,5 4,4 2,4 hits 3,4 4,5 4,4");
  EXPECT_EQ(area(beside), "4,5 6,6 5,5 3,5 hits 4,5") << "never the attacker";
  Select(hero, "range_code=2 range_type=1");
  EXPECT_EQ(area(below), "3,4 2,3 hits 3,4");
  EXPECT_EQ(area(beside), " hits ") << "without a pattern the last targets are forgotten";
  EXPECT_TRUE(app.Logged("NotFoundItemData_TargetRange [FindTargetRange] Key:210"));
  app.Logged("DataHero_TargetRange");
}

TEST_F(Board, RandomTargetsAreDistinctAndAlive) {
  Roll({{"Skill_resistance_2", 7}});
  PlayerBase& hero = Lay("Heeee");
  // Five targets are asked for, but only three enemies live, so the list ends at three instead of
  // repeating one.
  At(2, 0).bDead = true;
  UnitList picked;
  MapManager::updateNoRangeSelectTargetUnits(&hero, false, picked, 5);
  EXPECT_EQ(Told(picked), "3,0 4,0 1,0");
}
