/*
 * Lets the player switch rift alarms by picking the heroes who guide the rifts. The hero list is
 * given small functions that turn a hero into a rift and read that rift's alarm from UserData. A
 * click only sends the wanted change to the server; the list is refreshed when the answer arrives,
 * so the cards follow the stored records and not the click.
 */
#include "modes/dungeon/rifts/KxGamePopup_RiftDungeonAlarm.h"

#include "cards/hero/HeroItemList.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/StageTypes.h"
#include "data/stage/Unlocks.h"
#include "engine/objects/Fields.h"
#include "modes/common/ModeScreens.h"
#include "net/records/HeroShowData.h"
#include "net/records/Rifts.h"
#include "net/requests/Account.h"
#include "net/requests/LogAnswer.h"
#include "net/session/UserData.h"
#include "ui/lists/Ringscroll.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_RiftDungeonAlarm);

namespace {
/// 0: the hero guides none.
std::int32_t RiftOfGuide(const Ptr<HeroShowData>& guide) {
  // The first rift area with this guide wins. A null guide matches none, so it ends in the log
  // line and 0.
  for (const auto& [index, area] : DataStage_AreaBase::Instance()->GetResEnumerator())
    if (guide && area->eAreaModeType == AreaModeType::RiftDungeon &&
        area->excelData.rift_join_guide_id == guide->HeroID)
      return index;
  UtilFunction::LogError("sAreaBase is null.");
  return 0;
}

// A rift without a record counts as on, so only a stored PushOn other than 1 silences it. Index 0,
// meaning no rift, is off.
bool IsAlarmOn(std::int32_t rift) {
  const auto alarm = UserData::dRiftDungeonAlarmDatas->GetData(rift);
  return rift != 0 && (!alarm || alarm->PushOn == 1);
}

void ToggleAlarm(const Ptr<HeroShowData>& guide) {
  const std::int32_t rift = RiftOfGuide(guide);
  if (rift == 0) return;
  RiftDungeonAlarmDatas change;
  // The change holds this one rift with the opposite of its present state: no record reads as on
  // and sends 0, a stored 0 sends 1.
  change.SetData(rift, IsAlarmOn(rift) ? 0 : 1);
  Net::SendPacket_RiftPushOption(change);
}
}  // namespace

void KxGamePopup_RiftDungeonAlarm::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroItemList);
  CALLS(f, OnClickTurnOffAll, OnButton_Setting, OnOkButton);
}

void KxGamePopup_RiftDungeonAlarm::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_RiftDungeonAlarm::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_RiftDungeonAlarm::OnSet(const Value& data) {
  RvController::OnSet(data);
  // The handlers are set before MakeHeroList so that they are in place when the list is built.
  heroItemList->callbackClickHandler = ToggleAlarm;
  heroItemList->slotAlarmHandler = [](const Ptr<HeroShowData>& guide) { return IsAlarmOn(RiftOfGuide(guide)); };
  heroItemList->checkDisableHandler = heroItemList->slotChoiceHandler =
      heroItemList->checkIsSkipFilterData = [](const Ptr<HeroShowData>&) { return false; };
  heroItemList->MakeHeroList();
  // An empty list has no row 0 to scroll to.
  if (heroItemList->GetTotalItem() > 0) heroItemList->tabScroll->SetMoveIndexRow(0, true);
}

void KxGamePopup_RiftDungeonAlarm::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet,
                                                                         std::int32_t nResult, const Value::List&) {
  Net::LogAnswer(this, packet, nResult);
  // The listener hears the answers to other requests too. They are logged and go no further.
  if (packet != PacketProtocol::IC_Rift_Push_Option) return;
  Dialogs::ShowToast(StageMessage::alarmSaved);
  heroItemList->updateHeroList();
}

// Gathers the rifts into one request instead of sending one for each. Only those that show their
// guide and whose guide has a hero row are included, and those already off are simply set to 0
// again.
void KxGamePopup_RiftDungeonAlarm::OnClickTurnOffAll() {
  RiftDungeonAlarmDatas change;
  for (const auto& [index, area] : DataStage_AreaBase::Instance()->GetResEnumerator())
    if (area->eAreaModeType == AreaModeType::RiftDungeon && area->excelData.rift_hero_ui_on != 0 &&
        DataHero_HeroBase::Instance()->GetResource(area->excelData.rift_join_guide_id))
      change.SetData(index, 0);
  Net::SendPacket_RiftPushOption(change);
}

void KxGamePopup_RiftDungeonAlarm::OnButton_Setting() {
  constexpr std::int32_t tellsByToast = 2;
  const std::int32_t stage = StageThatOpens(Unlock::Menus);
  // When the stage isn't cleared, the check itself tells the player by a toast, so only a log line
  // is left to write here.
  if (UtilFunction::CheckGame_StageClear(stage, tellsByToast)) return Screens::PopUp("KxGamePopup_Push");
  UtilFunction::LogFormat("{0}::OnButton_Setting(), return CheckGame_StageClear nOpenStageIndex={1}",
                          {object->Name(), stage});
}
