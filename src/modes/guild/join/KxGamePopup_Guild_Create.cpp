/*
 * Runs one form for two jobs, founding a guild and changing the player's own, with IsFounding
 * telling them apart. OnSet prepares the record to edit and draws it. The drop-down and the emblem
 * popup write into that record as the player chooses, while the text fields are read only in
 * OnButtonOk. That method checks the texts, then sends the change, asks to confirm the price, or
 * offers silver if there is too little. The server's answer arrives in
 * HandleEventManagerCheckPacketResponse.
 */
#include "modes/guild/join/KxGamePopup_Guild_Create.h"

#include "core/Helpers.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/join/Choices.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/requests/Guild.h"
#include "net/requests/ShopList.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/lists/DropDownList.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::GetNumberComma, UtilFunction::PlainText, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_Guild_Create);

namespace {
std::int32_t FoundingPrice() { return DataMain_Config::GetConfigInt("c_guild_create_cost"); }
bool CanPayFounding() { return UserData::myUserInfo->MyPoint_Silver() >= FoundingPrice(); }

// The handler holds its own pointer to the record, so the data stays alive until the player
// answers, whatever becomes of the form.
void AskToFound(const Ptr<GuildData>& guild) {
  const auto yes = [guild](OpTypedPopupData& dialog) {
    dialog.ClosePopup();
    // Checked a second time because the silver may have changed while the question was open.
    if (!CanPayFounding()) return Dialogs::ShowMessage(GuildText::cannotAfford);
    Net::SendPacket_CreateGuild(guild->GuildName, guild->Message, guild->Language, guild->JoinType, guild->EmblemType);
  };
  Screens::PopUp("OpTypedPopup", MakeDialog<OpTypedPopupPrice>(
                                     OpTypedPopupPrice::PopupStyle::YesNo,
                                     ResManagerMessage::GetMsg(GuildText::askCreate, PlainText(guild->GuildName)),
                                     OpTypedPopup::SpriteType::Money, GetNumberComma(FoundingPrice()), yes));
}
}  // namespace

void KxGamePopup_Guild_Create::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_nGuildNameInputField, m_nGuildDescInputField, titleText, m_nGuildNameLength, m_nGuildDescLength,
         m_nOptionGuildNameText, CreatePrice, dropDownList, GuildMarkImage, CreateButton, ChangeButton);
  CALLS(f, UpdateContentField, OnButtonSelectIcon, OnButtonOk, OnButtonClose);
}

// Lengths are counted in UTF-16 units, so a character outside the basic plane, such as most emoji,
// counts as two: two letters and one such emoji show as 4.
void KxGamePopup_Guild_Create::UpdateContentField() {
  SetUI_Text(m_nGuildNameLength,
             Format("{0}/{1}", Utf16Length(m_nGuildNameInputField->GetText()), m_nGuildNameInputField->Limit()));
  SetUI_Text(m_nGuildDescLength,
             Format("{0}/{1}", Utf16Length(m_nGuildDescInputField->GetText()), m_nGuildDescInputField->Limit()));
}

void KxGamePopup_Guild_Create::OnButtonSelectIcon() {
  // The popup receives the same record, not a copy, and writes the emblem into it, so the callback
  // only has to redraw. It tests the reference first because this form may be gone by then.
  Screens::PopUp("KxGamePopup_Guild_Emblem", m_CreateGuildData, {}, [self = Ref(this)] {
    if (self) self->ShowEmblem();
  });
}

void KxGamePopup_Guild_Create::OnButtonOk() {
  GuildData& guild = *m_CreateGuildData;
  // When changing a guild the name field is hidden, so the name stays the one cloned from the
  // session.
  if (IsFounding()) guild.GuildName = m_nGuildNameInputField->GetText();
  guild.Message = m_nGuildDescInputField->GetText();
  // Empty texts are caught before the other checks so that each gets its own message, the name
  // first.
  if (guild.GuildName.empty()) return Dialogs::ShowMessage(GuildText::guildNameMissing);
  if (guild.Message.empty()) return Dialogs::ShowMessage(GuildText::greetingMissing);
  if (!GuildRules::CheckName(guild.GuildName) || !GuildRules::CheckText(guild.Message)) return;
  // Only the request to found a guild carries the language; the one that changes settings doesn't
  // send it.
  guild.Language = static_cast<std::int32_t>(UserData::sOptionData->Language);
  if (!IsFounding())
    Net::SendPacket_ChangeGuildInfo(guild.GuildSN, guild.Message, guild.JoinType, guild.EmblemType, guild.sGuildNotice);
  else if (CanPayFounding())
    AskToFound(m_CreateGuildData);
  else
    Net::OfferShop(_tagSHOPTYPE::SILVER);
}

void KxGamePopup_Guild_Create::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A payload without a number leaves the kind as it was, which is founding on a fresh form.
  m_nCreateGuildType = Versus::NumberOf(this, data).value_or(m_nCreateGuildType);
  // The player's guild is cloned so that closing the form without OK leaves the session's record
  // unchanged. This has to come before DrawUI, which dereferences the record.
  m_CreateGuildData = IsFounding() ? Make<GuildData>() : UserData::sGuildData->Clone();
  if (IsFounding()) m_CreateGuildData->EmblemType = GuildRules::defaultEmblem;
  DrawUI();
}

void KxGamePopup_Guild_Create::OnCreate() {
  RvController::OnCreate();
  // The index is stored as the join type without translation, so the choices offered in DrawUI
  // must stay in the order of the join type numbers: picking the second one, on request, stores 1.
  dropDownList->OnSelectionChanged.Add(this, [this](std::int32_t index) { m_CreateGuildData->JoinType = index; });
}

void KxGamePopup_Guild_Create::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_Guild_Create::HandleEventManagerCheckPacketResponse);
}

bool KxGamePopup_Guild_Create::IsFounding() const { return m_nCreateGuildType == 0; }

void KxGamePopup_Guild_Create::DrawUI() {
  const GuildData& guild = *m_CreateGuildData;
  SetUI_Text(titleText, ResManagerMessage::GetMsg(IsFounding() ? GuildText::createTitle : GuildText::settingsTitle));
  SetUI_ActiveSelf(CreateButton, IsFounding());
  SetUI_ActiveSelf(m_nGuildNameInputField, IsFounding());
  SetUI_ActiveSelf(ChangeButton, !IsFounding());
  SetUI_ActiveSelf(m_nOptionGuildNameText, !IsFounding());
  SetUI_Text(m_nOptionGuildNameText, guild.GuildName);
  SetUI_TextNumber(CreatePrice, FoundingPrice());
  m_nGuildNameInputField->SetText(guild.GuildName);
  m_nGuildDescInputField->SetText(guild.Message);
  OfferChoices(*dropDownList, {GuildText::open, GuildText::onRequest, GuildText::closed}, guild.JoinType);
  // Comes after both SetText calls because it counts what the fields hold at that moment.
  UpdateContentField();
  ShowEmblem();
}

void KxGamePopup_Guild_Create::ShowEmblem() {
  Versus::ShowEmblem(GuildMarkImage, m_CreateGuildData->EmblemType, Versus::Emblem::Large);
}

void KxGamePopup_Guild_Create::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                     std::int32_t nResult, const Value::List&) {
  // After a failure the form stays open with its texts, so the player can correct them and press
  // OK again.
  if (nResult != 0) return;
  if (packet == PacketProtocol::IC_ChangeGuildInfo) CloseThis();
  if (packet != PacketProtocol::IC_CreateGuild) return;
  // The form isn't closed here: the popups are cleared and the new guild is requested only in the
  // message's callback.
  Dialogs::ShowMessage(ResManagerMessage::GetMsg(GuildText::founded, PlainText(m_CreateGuildData->GuildName)), [] {
    Screens::CloseAllPopUp();
    UserData::m_SendMyGuildUpdateFlag = true;
    Net::SendPacket_MyGuildInfo(false);
  });
}
