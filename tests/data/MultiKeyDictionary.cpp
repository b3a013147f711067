/*
 * Checks a dictionary with two or three keys: the order of its values, replacing, removing, and
 * what a missing key does at each level.
 */
#include "data/table/MultiKeyDictionary.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(MultiKeyDictionary, KeepsValuesUnderPairsInOrder) {
  MultiKeyDictionary<int, int, char> pairs;
  pairs.Add(2, 1, 'a');
  pairs.Add(1, 1, 'b');
  pairs.Add(2, 0, 'c');
  // Values are grouped by first key, in order of arrival: 2 came before 1, and 1 before 0 within
  // it.
  EXPECT_THAT(pairs.Values(), ElementsAre('a', 'c', 'b'));
  // The same pair again replaces the value, so the count stays 2.
  pairs.Add(2, 1, 'd');
  EXPECT_EQ(pairs.Get(2, 1), 'd');
  EXPECT_EQ(pairs.GetResEnumerator(2).Count(), 2);
  EXPECT_TRUE(pairs.GetResEnumerator(5).Empty());
  EXPECT_FALSE(pairs.Has(5));
  EXPECT_THROW(pairs.Get(1, 2), std::out_of_range);

  // Removing an unknown pair changes nothing; removing the last value under 1 also removes the key
  // 1.
  pairs.Remove(1, 3);
  EXPECT_TRUE(pairs.Has(1));
  pairs.Remove(1, 1);
  EXPECT_FALSE(pairs.Has(1));
}

TEST(MultiKeyDictionary, TakesThreeKeys) {
  MultiKeyDictionary<int, int, int, char> triples;
  triples.Add(1, 2, 3, 'a');
  EXPECT_EQ(triples.Get(1, 2, 3), 'a');
  // An unknown first key gives the zero value, but an unknown second key under a known first one
  // throws.
  EXPECT_EQ(triples.Get(9, 2, 3), 0);
  EXPECT_THROW(triples.Get(1, 9, 3), std::out_of_range);
  EXPECT_TRUE(triples.ContainsKey(1, 2, 3));
  EXPECT_FALSE(triples.ContainsKey(1, 2, 4));
  EXPECT_EQ(triples.GetResEnumerator(1, 2).Count(), 1);
  EXPECT_TRUE(triples.GetResEnumerator(4, 2).Empty());
}
