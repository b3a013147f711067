#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>

#include "cards/stage/StageRules.h"

class Object;
class RvController;
class Text;
struct BattleReportData;
struct HeroData;
struct HeroDatas;
struct ListInventoryDatas;

/// What the popups at the end of a battle do alike.
namespace ResultScreens {
inline constexpr float touchLockSeconds = 2;
inline constexpr std::size_t duelSlots = 4;  // of a team in the arena and for the guild

/// A close callback that calls an operation of the popup, unless that has gone meanwhile.
template <class Popup>
std::function<void()> Then(Popup* popup, void (Popup::*operation)()) {
  return [self = Ref<Popup>(popup), operation] {
    if (self && self->object->ActiveInHierarchy()) (self.Get()->*operation)();
  };
}

/// A question that closes with either answer.
void Ask(std::int32_t question, std::function<void()> yes = {}, std::function<void()> no = {});
/// Shows the rewards in a popup, and empties the list. False: there are none.
bool HandOver(ListInventoryDatas& rewards, std::int32_t title, std::function<void()> closed);

// --- Leaving
/// True: a new day has begun, and the player is on the way to the lobby. A series that goes on is not disturbed.
bool LeavesForNewDay();
/// True: battles repeat, and the player has been told.
bool RefusesWhileRepeating();
/// Closes all popups and puts the screen in the battle's place.
void LeaveFor(const std::string& screen, Value data = {});
/// The same, with a second screen that is put on the first once that stands.
void LeaveFor(const std::string& screen, Value data, const std::string& above);
void LeaveForTower();
void LeaveForGuild(const std::string& above);
/// The choice of the team, over the world map.
void LeaveForStart(std::int32_t stage, const StageRules::AreaRow& area, std::int32_t nRID);
bool IsFestival(const StageRules::AreaRow& area);  // its music goes on over the world map

// --- The report of the battle
Ptr<BattleReportData> Report();  // an empty one outside a battle
bool HasReport(AreaModeType mode);
void OpenReport(AreaModeType mode);

// --- Drawing
void StopLobbyMusic();
void ShowAP(Text* text);
/// Runs the number of a text that has a counter, within a second.
void CountUp(Text* text, std::int32_t from, std::int32_t to);
/// The first of these serial numbers that is one of the heroes.
Ptr<HeroData> FirstHero(std::span<const std::int32_t> serials, const HeroDatas& heroes);
/// The moving figure of a hero, else its large picture; none empties the host.
void FindHeroSkelo(Object* host, const Ptr<HeroData>& hero);

}  // namespace ResultScreens
