#pragma once

class Account;
struct HeroData;

/// Packages that a player is offered for some days. The client opens them at the same moments by itself; the server
/// remembers them, so that they neither get lost nor begin anew with a login.
namespace Offers {
/// For the levels that he has reached; each once.
void OpenForLevel(Account& account);
/// The awakening package of a new hero's element, if he has five stars.
void OpenForHero(Account& account, const HeroData& hero);
/// Limits whose period is over begin anew. The client knows that of days, weeks and months only.
void RenewLimits(Account& account);
}  // namespace Offers
