/*
 * Puts the guide hero into the notice and empties the player's stored list of arena results when
 * the popup goes away.
 */
#include "modes/arena/reports/KxGamePopup_Arena_ResultNotice.h"

#include "cards/rules/GameDataDisplay.h"
#include "engine/objects/Fields.h"
#include "modes/arena/ArenaRules.h"
#include "net/records/Arena.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;
using UtilFunction::FindHeroSkelo;

REGISTER_COMPONENT(KxGamePopup_Arena_ResultNotice);

void KxGamePopup_Arena_ResultNotice::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroSkeloBase);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_Arena_ResultNotice::OnSet(const Value& data) {
  RvController::OnSet(data);
  FindHeroSkelo(heroSkeloBase, ArenaRules::guideHero);
}

void KxGamePopup_Arena_ResultNotice::OnHide() {
  RvController::OnHide();
  // Cleared on hiding and not in OnSet, so the entries remain available for as long as the popup
  // is shown.
  UserData::sArenaResultNoticeDatas->Datas.Clear();
}
