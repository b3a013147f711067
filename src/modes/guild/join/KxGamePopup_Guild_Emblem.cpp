/*
 * Lets the player try out emblems and stores the chosen one in the caller's guild record only on
 * OK. OnSet points the list's two handlers at this popup and then has the list built. A click ends
 * in CallbackClickItem, which moves choiceData and refreshes the cells concerned, and the check
 * handler answers by comparing an entry with choiceData.
 */
#include "modes/guild/join/KxGamePopup_Guild_Emblem.h"

#include <utility>

#include "data/guild/DataGuild_Guild_Level.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "modes/guild/join/GuildEmblemList.h"
#include "modes/guild/join/SlotImageCard.h"
#include "modes/versus/Showing.h"
#include "net/records/Guild.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf;

REGISTER_COMPONENT(KxGamePopup_Guild_Emblem);

void KxGamePopup_Guild_Emblem::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, emblemList, GuildMarkImage);
  CALLS(f, OnButtonOK, OnButtonCancel);
}

void KxGamePopup_Guild_Emblem::OnButtonOK() {
  // Without a click there is no choice, and the record keeps the emblem it had.
  if (choiceData) m_CreateGuildData->EmblemType = choiceData->itemIndexNo;
  CloseThis();
}

void KxGamePopup_Guild_Emblem::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A choice from an earlier showing points to an entry of the list that is about to be replaced,
  // so it could never match a new one.
  choiceData = nullptr;
  m_CreateGuildData = Versus::RecordOf<GuildData>(this, data);
  SetUI_ActiveSelf(emblemList, m_CreateGuildData != nullptr);
  if (!m_CreateGuildData) return Versus::LogBadPayload(this, ", no guild");
  emblemList->slotClickHandler = [this](const Ptr<SlotImageCard::ImageShowData>& entry) {
    return CallbackClickItem(entry);
  };
  emblemList->slotCheckHandler = [this](const Ptr<SlotImageCard::ImageShowData>& entry) { return entry == choiceData; };
  emblemList->GuildDataEmblemType = m_CreateGuildData->EmblemType;
  emblemList->MakeInvenList(DataGuild_Guild_Level::Instance()->GetGuildExpLevel(m_CreateGuildData->GuildExp));
  Versus::ShowEmblem(GuildMarkImage, m_CreateGuildData->EmblemType, Versus::Emblem::Large);
}

bool KxGamePopup_Guild_Emblem::CallbackClickItem(const Ptr<SlotImageCard::ImageShowData>& entry) {
  if (entry == choiceData) return false;
  // The choice moves before the cells are refreshed, so that the check handler already answers for
  // the new one.
  const auto before = std::exchange(choiceData, entry);
  // The first click has no entry before it, and an entry may have no card attached, so both are
  // tested.
  for (const auto& changed : {before, entry})
    if (changed && changed->slotCard) changed->slotCard->SlotUpdate();
  Versus::ShowEmblem(GuildMarkImage, entry->itemIndexNo, Versus::Emblem::Large);
  return true;
}
