#pragma once

#include <cstddef>
#include <cstring>
#include <memory>
#include <new>
#include <vector>

#include "battle/model/InstantHero.h"

/// Every number of a unit that a status effect can move, a new field too: they are read as they lie in memory. What the
/// course of a battle changes is left out.
inline std::vector<std::int32_t> NumbersOf(const InstantHero& from) {
  // In cleared memory, for nobody writes what lies unused between two members.
  alignas(InstantHero) std::byte memory[sizeof(InstantHero)] = {};
  const std::unique_ptr<InstantHero, void (*)(InstantHero*)> copy(new (memory) InstantHero(from), std::destroy_at);
  InstantHero& unit = *copy;
  unit.m_nCurHP = unit.m_nUseResult_InitHP = unit.m_nInstantTurnSpeed = 0;
  unit.m_nState_hp_shield = 0;
  unit.m_nH_Final_Atk_up_mul = unit.m_nH_Final_Def_up_mul = unit.m_nH_Final_maxhp_up_mul = 0;
  std::vector<std::int32_t> numbers;
  const auto add = [&](const void* first, const void* end) {
    const auto* const start = static_cast<const char*>(first);
    const std::size_t before = numbers.size(), bytes = static_cast<std::size_t>(static_cast<const char*>(end) - start);
    numbers.resize(before + bytes / sizeof(std::int32_t));
    std::memcpy(numbers.data() + before, start, bytes);
  };
  add(&unit.m_nAtk, &unit.m_Immune_debuff);
  add(&unit.m_nState_revenge, &unit.m_sCnd_add_common_count);
  add(&unit.m_nH_common_count_atk_up_mul, &unit.m_nH_common_count_atk_up_mul + 1);
  for (const IntKeyData& immunity : unit.m_Immune_debuff) {
    numbers.push_back(immunity.m_nKey);
    numbers.push_back(immunity.m_nValue);
  }
  return numbers;
}
