/*
 * Edits a guild's notice in a text field with a running count of its length. OnSet takes the guild
 * from the payload and fills the field; OnOkButton sends the text if it is new and acceptable,
 * then closes.
 */
#include "modes/guild/members/KxGamePopup_Guild_WriteNotice.h"

#include <string>

#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "modes/versus/Showing.h"
#include "net/records/Guild.h"
#include "net/requests/Guild.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_Guild_WriteNotice);

void KxGamePopup_Guild_WriteNotice::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_GuildContent, m_GuildContentLength);
  CALLS(f, UpdateContentField, OnOkButton, OnCloseButton);
}

void KxGamePopup_Guild_WriteNotice::UpdateContentField() {
  // The length is counted in UTF-16 units, not in the bytes of the string: "é" counts as 1 though
  // it takes 2 bytes in UTF-8.
  SetUI_Text(m_GuildContentLength, Format("{0}/{1}", Utf16Length(m_GuildContent->GetText()), m_GuildContent->Limit()));
}

void KxGamePopup_Guild_WriteNotice::OnOkButton() {
  const std::string& notice = m_GuildContent->GetText();
  // An empty, unchanged or rejected text sends nothing and leaves the popup open, as does a
  // payload without a guild.
  if (notice.empty() || !m_GuildData || notice == m_GuildData->sGuildNotice || !GuildRules::CheckText(notice)) return;
  // The request carries the other settings as well, so they are passed on with their present
  // values.
  Net::SendPacket_ChangeGuildInfo(m_GuildData->GuildSN, m_GuildData->Message, m_GuildData->JoinType,
                                  m_GuildData->EmblemType, notice);
  CloseThis();
}

void KxGamePopup_Guild_WriteNotice::OnSet(const Value& data) {
  RvController::OnSet(data);
  m_GuildData = Versus::RecordOf<GuildData>(this, data);
  m_GuildContent->SetText(m_GuildData ? m_GuildData->sGuildNotice : "");
  UpdateContentField();
}
