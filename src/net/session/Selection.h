#pragma once

#include <cstdint>

#include "engine/base/Value.h"

struct HeroShowData;

/// What one screen sets for another. It outlives the screens, and battles.
namespace Selection {
// --- The hero that every hero screen acts on
extern Ptr<HeroShowData> selectHero;  // a copy, never a list's own record; empty: nobody yet
std::int32_t GetSelectHeroHSN();      // of that one; 0 without
/// The hero selected last anywhere in the game, by its number. Kept for each player.
std::int32_t m_SelectHeroHSN();
void m_SelectHeroHSN(std::int32_t hsn);
void SelectHero(std::int32_t hsn);           // both of the above
void RefreshSelectedHero(std::int32_t hsn);  // that hero has changed; with nobody selected he is taken
void ForgetSelectedHeroes();                 // another login begins

// --- The tab that a screen opens on next; -1: its own choice
inline std::int32_t selectHeroInfoTab = -1, selectHeroBookTab = -1, selectFriendTab = -1;
inline std::int32_t selectOptionTab = -1, selectEventTab = -1, selectPackageTab = -1;
inline std::int32_t m_selectGachaTab = -1;
inline std::int32_t m_selectGachaID = -1;      // a row of DataMain_DrawStructure
inline std::int32_t m_SelectHeroMixGroup = 0;  // 0: none
inline std::int32_t m_SelectQuestType = 0;     // a _tagQUESTTYPE; 0: none
inline bool m_bIsBossRaid = false;             // the quests are those of the raids

inline bool isScreenFadeStart = false;  // the home screen has come out of the dark once
}  // namespace Selection
