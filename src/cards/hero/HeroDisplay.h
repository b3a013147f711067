#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "data/rows/MainRows.h"
#include "engine/base/Value.h"

class Image;
class Sprite;
struct HeroData;
struct HeroShowData;

struct stResData_HeroBase;

/// Small things that every screen with heroes shows or asks.
namespace HeroDisplay {
// --- Pictures and words
Sprite* Stars(std::int32_t starGrade, bool isAwakened);  // none below one star
Sprite* Rim(const stResData_HeroBase& hero);             // in the colour of the stars it is born with
Sprite* ClassIcon(const stResData_HeroBase& hero);
Sprite* ElementIcon(const stResData_HeroBase& hero);
Sprite* LargeElementIcon(const stResData_HeroBase& hero);
std::string ClassName(const stResData_HeroBase& hero);
std::string ElementName(const stResData_HeroBase& hero);
std::string RandomSpeech(std::int32_t heroID);
void ShowImage(Image* image, Sprite* sprite);  // at the sprite's size; hidden without one
void PlayLobbyVoice(std::int32_t heroID);

// --- Tables and session
/// A hero that nobody owns, with the stars it comes with.
Ptr<HeroShowData> FromTable(std::int32_t heroID);
bool IsInBook(std::int32_t heroID);
bool IsLeader(std::int32_t hsn);
bool IsAnothers(const HeroData& hero);  // it may bear the same serial as one of the player's own
bool IsMaterial(const HeroData& hero);  // a fairy of any kind
/// The first recipe that names the hero.
std::optional<std::int32_t> MixGroupOf(std::int32_t heroID);

struct LevelProgress {
  std::int32_t gained = 0, needed = 0;
  bool isMax = false;
  float Share() const { return isMax || needed < 1 ? 1 : static_cast<float>(gained) / static_cast<float>(needed); }
};
/// Within its level; none when the tables don't know that level.
std::optional<LevelProgress> ProgressOf(const HeroData& hero);

// --- What a tap leads to
/// The popup that fits: of a player's hero, of one in the book, of a monster.
void OpenDetail(const Ptr<HeroShowData>& hero);
/// From the server, unless what came last is fresh.
void OpenStatistics(const Ptr<HeroShowData>& hero);
std::int32_t LanguageCode();  // of the player's texts, as the server counts languages

/// Makes a copy of it the hero that the hero screens act on.
void Select(const Ptr<HeroShowData>& hero);
void SelectAndTell(const Ptr<HeroShowData>& hero);  // the screens that are open follow
}  // namespace HeroDisplay
