/*
 * Shows the player's guard tower with its skills and plays an effect when one is raised. OnCreate
 * makes a card for each row of the tower table, and a click on one opens the level-up popup.
 * Events don't redraw anything themselves: they set isItemUpdate, and OnFrame refreshes the cards,
 * the total level and the honor points on the next frame. The level-up effect runs as a routine of
 * its own, kept in effect_ so that it can be replaced.
 */
#include "modes/arena/towers/KxGamePopup_Arena_Tower.h"

#include <algorithm>
#include <utility>

#include "core/UtilEventManager.h"
#include "data/hero/DataHero_Tower.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "modes/arena/towers/SlotTowerCard.h"
#include "modes/versus/Showing.h"
#include "net/records/Arena.h"
#include "net/session/UserData.h"
#include "ui/Presentation.h"
#include "ui/RoutineGuards.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/SceneHold.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::GetUI_EffectTime, UtilFunction::SetUITween_ResetPlay, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_Arena_Tower);

void KxGamePopup_Arena_Tower::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, defenseTowerObject, UIFX_Tower_lvup, skillPanel, HonorPointText, TowerLevelText, cardTemplate);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_Arena_Tower::OnButtonClose() {
  if (!Screens::IsWaiting()) CloseThis();
}

void KxGamePopup_Arena_Tower::OnCreate() {
  RvController::OnCreate();
  // The cards are made once and kept in listSlotTowerCard; later changes only update them. The id
  // in the name keeps copies of the same template apart.
  for (const auto& [id, row] : DataHero_Tower::Instance()->GetResEnumerator()) {
    SlotTowerCard* card = Versus::AddCard(skillPanel, cardTemplate.Get());
    card->object->SetName(Format("{0}_{1}", card->object->Name(), id));
    card->slotClickHandler = SlotClickHandler;
    card->SetCardData(row);
    listSlotTowerCard.push_back(card);
  }
}

void KxGamePopup_Arena_Tower::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPointUpdate, &KxGamePopup_Arena_Tower::OnPointsChanged);
  Listen(UtilEventManager::checkResponseArenaLevelUpTower, &KxGamePopup_Arena_Tower::OnTowerRaised);
  SetUI_ActiveSelf(UIFX_Tower_lvup, false);
  // Set at every showing because OnDisable clears the view.
  defenseTowerObject->SetTemplate(ArenaRules::TowerModel());
  isItemUpdate = true;
}

void KxGamePopup_Arena_Tower::OnDisable() {
  RvController::OnDisable();
  defenseTowerObject->Clear();
}

void KxGamePopup_Arena_Tower::OnFrame() {
  // Several events within one frame lead to a single refresh. The flag is lowered before the work,
  // so a request made during it is kept for the next frame.
  if (!std::exchange(isItemUpdate, false)) return;
  for (SlotTowerCard* card : listSlotTowerCard) card->UpdateCardData();
  SetUI_Text(TowerLevelText, Format("Lv.{0}", UserData::mGuardTowerDatas->GetTotalLevel()));
  SetUI_TextNumber(HonorPointText, UserData::myUserInfo->MyPoint_Honor());
}

void KxGamePopup_Arena_Tower::SlotClickHandler(std::int32_t skill) {
  if (!Screens::IsWaiting()) Screens::PopUp("KxGamePopup_Arena_Tower_LevelUp", Value::List{skill});
}

void KxGamePopup_Arena_Tower::OnTowerRaised(std::int32_t, const Value::List&) {
  isItemUpdate = true;
  // Two raises in quick succession would otherwise have two routines working on the same effect
  // object.
  effect_.Stop();
  effect_ = Start(PlayLevelUpEffect());
}

// Waits until no screen is busy before it takes the hold. The hold and the shown effect are
// locals, so both last until the routine is over.
Routine KxGamePopup_Arena_Tower::PlayLevelUpEffect() {
  while (Screens::IsWaiting()) co_await EndOfFrame();
  const SceneHold hold(object->Name());
  const ShownWhile effect(UIFX_Tower_lvup);
  SetUITween_ResetPlay(UIFX_Tower_lvup);
  // The effect stays for at least one second, even if its own time is shorter: 0.4 becomes 1,
  // while 2.5 stays.
  co_await Seconds(std::max(GetUI_EffectTime(UIFX_Tower_lvup), 1.0f));
}
