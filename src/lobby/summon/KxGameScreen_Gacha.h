#pragma once

#include <cstdint>

/// The summons. What is to be shown first is told before the screen is opened.
struct KxGameScreen_Gacha {
  static inline std::int32_t m_selectGachaTab = -1;  // -1: the screen's own choice
  static inline std::int32_t m_selectGachaID = -1;   // a row of DataMain_DrawStructure; -1 likewise
};
