#pragma once

#include <cstdint>
#include <span>

#include "net/records/Heroes.h"

class Account;
class OutPacket;
struct RiftDungeonData;
struct RiftDungeonDatas;

/// The other players of the dungeons, towers and raids, and what the calendar does there.
namespace ModeWorld {
struct Adventurer {
  std::int32_t csn;
  const char *name, *guild;
};
std::span<const Adventurer> Adventurers();  // the strongest first
const Adventurer* AdventurerOf(std::int32_t csn);
/// Always the same for the same numbers; the first is the one that an adventurer shows.
Ptr<HeroData> HeroOf(std::int32_t csn, std::int32_t number = 0, std::int32_t level = 30);
/// As strong as the player's defender. A friend lends the hero that the list of friends shows.
Ptr<HeroData> LentBy(const Account& account, std::int32_t csn);

/// The towers begin anew each month, the hard one also on the 15th.
void TurnTowerSeason(Account& account);
/// A floor of an earlier season can't be gone on with: what its battle cost comes back.
void ForgetFloorOfLastSeason(Account& account);
/// In the normal one, so far this month.
std::int32_t TowerFloorOf(const Account& account, std::int32_t csn);
/// The place in the hard tower for so many floors, among all adventurers, who climb through the season.
constexpr std::int32_t wholeSeason = 1000;
std::int32_t HardSeasonPassed();  // of it
std::int32_t HardFloorsAt(std::int32_t place, std::int32_t passed);
std::int32_t HardPlaceOf(std::int32_t floors, std::int32_t passed = wholeSeason);
/// The last hard season's reward, once; before the login tells what the player holds.
void PayHardSeason(Account& account);
/// Its result, as the same login tells it.
void TellHardSeason(Account& account, OutPacket& answer);
/// Each login tells of the last week in the arena and the last hard season until the player has seen their rewards.
void ForgetToldRewards(Account& account);

/// Rifts that have run out close. Who has come far enough to enter one always sees some that others have found.
void OpenRifts(Account& account);
/// In place of those that have run out since.
void RenewRifts(Account& account);
bool CanEnterRifts(const Account& account);
/// Without those of a guild that the player has left: they stay open for it, and for him should he come back.
RiftDungeonDatas RiftsFor(const Account& account);
/// The other players who have been in a rift are the first adventurers.
std::span<const Adventurer> VisitorsOf(const RiftDungeonData& rift);
/// When the last of the rifts was opened in which he has been, or which he has found; 0: none.
std::int32_t LastRiftOf(const Account& account, std::int32_t csn);

/// Whether this start goes on with a battle that was broken off, which is paid for. Only the first start after a login
/// can: the client resumes it or gives it up before any other.
bool Resumes(Account& account, std::int32_t stage);
}  // namespace ModeWorld
