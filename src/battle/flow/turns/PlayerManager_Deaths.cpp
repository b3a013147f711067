#include <algorithm>

#include "battle/model/BattleMode.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "engine/objects/Object.h"

// A death and the end of the turn that caused it take about equally long, and it matters which comes first: the dead
// still count for passives at a turn's end, and the removal of the last enemy ends the round before those can run.
// So their stated seconds decide, not the frames in which these fall due.

Routine PlayerManager::RemoveAfter(Ref<PlayerBase> unit, float seconds) {
  std::erase_if(deaths_, [](const Death& death) { return !death.unit; });
  deaths_.push_back({unit, seconds});
  co_await Seconds(seconds);
  const auto mayGo = [&] {
    const auto death = std::ranges::find(deaths_, unit, &Death::unit);
    return IsBattleOver() || (!positionFunction_.Running() && (death == deaths_.end() || !death->awaitsTurnEnd));
  };
  if (!mayGo()) co_await Until(mayGo);
  if (unit) unit->SetPlayerAction(ACT::DEAD);
}

bool PlayerManager::IsDeathUnderWay() const {
  return !m_bDirectCallCheckEndGame && std::ranges::any_of(deaths_, [](const Death& death) {
    return death.unit && !death.unit->object->Dying() && (!death.awaitsTurnEnd || IsBattleOver());
  });
}

Routine PlayerManager::AwaitDeaths() {
  if (IsDeathUnderWay()) co_await Until([this] { return !IsDeathUnderWay(); });
}

Routine PlayerManager::AwaitTurnEnd(float seconds) {
  for (Death& death : deaths_) death.awaitsTurnEnd = death.seconds >= seconds;
  co_await Seconds(seconds);
  const auto isQuiet = [this] { return !positionFunction_.Running() && (IsBattleOver() || !IsDeathUnderWay()); };
  if (!isQuiet()) co_await Until(isQuiet);
}

void PlayerManager::ReleaseDeaths() {
  for (Death& death : deaths_) death.awaitsTurnEnd = false;
}
