#pragma once

#include <array>
#include <cstdint>
#include <string>

class Fields;
struct RuneData;
struct stDataItem_Item;

/// Which runes a list keeps, and how it orders them. It is saved as it stands here.
struct RuneFilter {
  enum Sort : std::int32_t { Standard, Arrival, MainOption, FirstOption, SecondOption };
  /// Families of options count from 1; 0 is any.
  static constexpr std::int32_t familyCount = 11;
  static std::string FamilyName(std::int32_t family);
  static std::int32_t FamilyOfCode(
      std::int32_t code);  // the code is an option's id without its last digit; 0: of no family

  // Masks: bit n - 1 stands for slot, star or set n, and bit n for rarity n. 0 keeps all.
  std::int32_t nAttr = 0, nStar = 0, nClass = 0, nRarity = 0;
  std::int32_t orderIndex = 0;  // of a list's drop-down, if it has one
  std::int32_t nMinUp = 0, nMaxUp = 15;
  std::int32_t orderSort = -1;  // 1: reversed
  std::int32_t sortIndex = Standard;
  std::int32_t nMainOption = 0, nSub1Option = 0, nSub2Option = 0;

  bool CheckAll() const { return !HasKinds() && !HasOptions(); }  // it keeps every rune
  bool HasKinds() const { return nAttr != 0 || nStar != 0 || nClass != 0 || nRarity != 0; }
  bool HasOptions() const;
  bool Keeps(const stDataItem_Item& item, const RuneData& rune) const;

  /// The family that this sort goes by; 0 for the others, and when none is chosen.
  std::int32_t FamilyOfSort(std::int32_t sort) const;
  /// Smaller ones come first.
  using Rank = std::array<std::int64_t, 7>;
  Rank RankOf(const stDataItem_Item& item, const RuneData& rune) const;

  /// Index 0 stands for "all".
  static bool CheckBitFilter(std::int32_t index, std::int32_t nValue);
  static void SetBitFilter(std::int32_t index, std::int32_t& nValue);

  friend bool operator==(const RuneFilter&, const RuneFilter&) = default;
  void Describe(Fields& f);
};
