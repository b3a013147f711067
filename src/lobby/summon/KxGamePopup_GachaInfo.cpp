/*
 * Passes the summon ID from the popup's payload to the info card, and closes the popup by its
 * object's name.
 */
#include "lobby/summon/KxGamePopup_GachaInfo.h"

#include "engine/objects/Fields.h"
#include "lobby/summon/SlotGachaInfoCard.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_GachaInfo);

void KxGamePopup_GachaInfo::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Any payload that isn't a number leaves the card untouched.
  if (data.IsNumber()) m_SlotGachaInfoCard->SetCardData(data.Int());
}

void KxGamePopup_GachaInfo::OnButtonClose() { Screens::CheckSceneClose(object->Name()); }

void KxGamePopup_GachaInfo::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_SlotGachaInfoCard);
  CALLS(f, OnButtonClose);
}
