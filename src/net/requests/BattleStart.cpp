/*
 * Keeps the record of the last battle in step with what is being played. A start selects the stage
 * and resets that record; a practice moves a real battle aside and puts it back at its end.
 */
#include "net/requests/BattleStart.h"

#include <utility>

#include "net/records/BattleResult.h"
#include "net/records/Friends.h"
#include "net/records/Heroes.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"

namespace {
[[clang::no_destroy]] NetworkModule::PerLogin<LastBattleData> besidePractice;
}  // namespace

void Net::SelectBattle(std::int32_t stage, std::int32_t dungeonSN) {
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  selected.nStageIndex(stage);
  selected.bUseFriend = false;
  selected.sFriendData = Make<FriendData>();  // new records: others may still hold those of the last helper
  selected.sFriendHeroData = Make<HeroData>();

  LastBattleData& battle = *NetworkModule::UserData::sLastBattleData;
  battle.StageIndex = stage;
  battle.DungeonSN = dungeonSN;
  battle.RewardCrystal = battle.RewardAP = 0;
}

void Net::BeginPractice() {
  LastBattleData& battle = *NetworkModule::UserData::sLastBattleData;
  // An empty record isn't kept, so beginning twice doesn't overwrite the battle already put aside.
  if (battle.StageIndex > 0) *besidePractice = battle;
  battle.ClearData();
}

void Net::EndPractice() {
  // The exchange empties the kept copy, so ending a second time changes nothing.
  if (besidePractice->StageIndex > 0)
    *NetworkModule::UserData::sLastBattleData = std::exchange(*besidePractice, LastBattleData());
}
