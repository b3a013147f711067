/*
 * Checks how DeckDatas finds the deck for a stage and how it takes a changed team back. A stage
 * leads through its area to a mode, which decides the key of the deck, and the stage's slot count
 * decides how many heroes come along. What GetDataByStageIndex() returns is a cut copy;
 * SetDataByStageIndex() merges such a copy into the stored deck.
 */
#include "net/records/Decks.h"

#include <gtest/gtest.h>

#include "net/EmptyAccount.h"
#include "net/records/GuildWarMembers.h"
#include "support/TableFile.h"

using NetworkModule::UserData;

TEST(Decks, EachStageHasTheDeckOfItsModeOrArea) {
  const TableFile areas("DataStage_AreaBase", R"([{"area_index":101,"mode":1},{"area_index":201,"mode":2},
      {"area_index":301,"mode":3},{"area_index":501,"mode":5},{"area_index":701,"mode":7},{"area_index":1001,"mode":10},
      {"area_index":1201,"mode":12}])");
  const TableFile stages("DataStage_StageBase", R"([{"Index":1,"area":101,"deck_slotcount":6},
      {"Index":2,"area":201,"deck_slotcount":4},{"Index":3,"area":301,"deck_slotcount":6},
      {"Index":5,"area":501,"deck_slotcount":5},{"Index":7,"area":701,"deck_slotcount":4},
      {"Index":10,"area":1001,"deck_slotcount":4},{"Index":12,"area":1201,"deck_slotcount":0},
      {"Index":13,"area":999,"deck_slotcount":6}])");
  const EmptyAccount account;
  const auto attack = Make<GuildPVPDeckData>();
  attack->nKey = 70002;
  attack->aSlotHeroHSN = {71, 72, 73, 74};
  UserData::sMyGuildPVPUserData->mGuildPVPDeckData->SetData(attack);

  struct Case {
    std::int32_t stage, key, slots;
    bool isStored;
  };
  // Modes 1 and 3 use the mode as key, modes 2, 5 and 12 the area, and mode 10 the fixed 60000.
  // Mode 7 takes the guild deck 70002 from the account, so DeckDatas stores nothing. Stage 13 has
  // an unknown area and stage 99 doesn't exist; both give an empty deck with key 0.
  const Case cases[] = {{1, 1, 6, true},     {2, 201, 4, true},    {3, 3, 6, true},
                        {5, 501, 5, true},   {7, 70002, 4, false}, {10, 60000, 4, true},
                        {12, 1201, 0, true}, {13, 0, 0, false},    {99, 0, 0, false}};
  for (const Case& c : cases) {
    SCOPED_TRACE(c.stage);
    DeckDatas decks;
    if (c.isStored)
      for (std::int32_t slot = 0; slot < 6; ++slot)
        decks.GetData(c.key)->aSlotHero[static_cast<std::size_t>(slot)].nSlotHSN = 11 + slot;
    const Ptr<DeckData> deck = decks.GetDataByStageIndex(c.stage);
    EXPECT_EQ(deck->nKey, c.key);
    EXPECT_EQ(decks.Datas.Count(), c.isStored);
    // GetSlotNumber() counts from 1 and returns 0 when nobody matches. Six filled slots hold no
    // serial 0; with four places, slots 5 and 6 are blank and the answer is 5.
    EXPECT_EQ(deck->GetSlotNumber(0), c.slots == 6 ? 0 : c.slots + 1);  // the first empty one
    if (c.isStored) EXPECT_EQ(decks.GetData(c.key)->GetSlotNumber(16), 6) << "looking takes nobody out";
  }
  EXPECT_EQ(DeckDatas().GetDataByStageIndex(7)->GetSlotNumber(73), 3);
  EXPECT_EQ(DeckDatas().GetDataByStageIndex(7)->GetSlotNumber(75), 0);
}

TEST(Decks, WhomAStageHasNoPlaceForWaitsForTheNext) {
  const TableFile areas("DataStage_AreaBase", R"([{"area_index":101,"mode":1}])");
  const TableFile stages("DataStage_StageBase", R"([{"Index":1,"area":101,"deck_slotcount":3}])");
  DeckDatas decks;
  const auto serials = [&decks] {
    std::vector<std::int32_t> heroes;
    for (const SelectDeckHeroData& slot : decks.GetData(1)->aSlotHero) heroes.push_back(slot.nSlotHSN);
    return heroes;
  };
  for (std::int32_t slot = 0; slot < 6; ++slot) decks.GetData(1)->aSlotHero[std::size_t(slot)].nSlotHSN = 11 + slot;
  decks.GetData(1)->aSlotHero[3].nFriendCSN = 7;
  // Pairs of slot and tile are joined by "~": slot 0 stands on tile 3, slot 4 on tile 1, slot 5 on
  // tile 2. The stage has three slots, so only "0|3" reaches the team.
  decks.GetData(1)->SetSlotOrders("0|3~4|1~5|2");

  const Ptr<DeckData> team = decks.GetDataByStageIndex(1);
  EXPECT_EQ(team->GetSlotOrderString(), "0|3");
  team->aSlotHero[1].nSlotHSN = 15;
  team->SetSlotOrders("0|1");
  decks.SetDataByStageIndex(1, *team);
  // Hero 15 moved to slot 1, so he leaves slot 4 and 12 drops out. Slot 3 held a friend's hero and
  // is emptied, while 16 keeps his place.
  EXPECT_EQ(serials(), (std::vector<std::int32_t>{11, 15, 13, 0, 0, 16})) << "a helper came for one battle";
  EXPECT_EQ(decks.GetData(1)->GetSlotOrderString(), "0|1~5|2") << "two can't stand on one tile";
}
