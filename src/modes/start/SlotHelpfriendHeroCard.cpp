/*
 * Shows a hero lent by another player and passes a tap on to the handler kept with its data.
 * SetCardData stores the shared HelperShowData and draws it at once. Whoever changes that data
 * later raises isUpdateSlot, which OnFrame polls and UpdateFriendData lowers again after
 * redrawing.
 */
#include "modes/start/SlotHelpfriendHeroCard.h"

#include "cards/hero/SlotHeroCard.h"
#include "cards/stage/StageMessage.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "net/records/Friends.h"
#include "net/records/HeroShowData.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(SlotHelpfriendHeroCard);

HelperShowData::HelperShowData(const RequestFriendHeroData& offer)
    : sName(offer.Name),
      nFriendCSN(offer.nCSN),
      nHelpCoolTime(offer.FriendHelpTime),
      nUse(offer.nUse),
      sHeroShowData(Make<HeroShowData>(offer.sHeroData)) {
  sHeroShowData->CSN = offer.nCSN;
  FindBaseData();
}

void HelperShowData::FindBaseData() {
  // A lender who isn't in the friend list has no entry here, so the experience becomes 0.
  const auto lender = UserData::dFriendDatas->GetData(nFriendCSN);
  nPlayerExp = lender ? lender->PlayerExp : 0;
}

void SlotHelpfriendHeroCard::SlotCardRow::Describe(Fields& f) { FIELDS(f, friendName, NamePanel, Pick); }

void SlotHelpfriendHeroCard::Describe(Fields& f) {
  FIELDS(f, sSlotHeroCard, slotCard);
  CALLS(f, OnClickSlotCard);
}

void SlotHelpfriendHeroCard::SetCardData(const Ptr<HelperShowData>& data) {
  slotShowData = data;
  UpdateFriendData();
}

void SlotHelpfriendHeroCard::OnFrame() {
  if (slotShowData && slotShowData->isUpdateSlot) UpdateFriendData();
}

void SlotHelpfriendHeroCard::UpdateFriendData() {
  UtilFunction::SetUI_ActiveSelf(slotCard.NamePanel, slotShowData != nullptr);
  UtilFunction::SetUI_ActiveSelf(slotCard.Pick, slotShowData != nullptr);
  // This goes before the early return so that an empty place also clears the card of the hero
  // shown before.
  sSlotHeroCard->SetCardData(slotShowData ? slotShowData->sHeroShowData : nullptr, false);
  if (!slotShowData) return;
  slotShowData->isUpdateSlot = false;
  UtilFunction::SetUI_Text(slotCard.friendName, slotShowData->sName);
}

void SlotHelpfriendHeroCard::OnClickSlotCard() {
  // The local Ptr keeps naming the tapped helper even if the handler gives this slot other data.
  const Ptr<HelperShowData> helper = slotShowData;
  if (!helper) return;
  if (helper->nUse > 0)
    Dialogs::ShowToast(StageMessage::helperUsed);
  else if (helper->slotClickHandler)
    helper->slotClickHandler(helper);
}
