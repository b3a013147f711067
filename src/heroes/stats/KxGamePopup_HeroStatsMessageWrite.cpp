/*
 * Lets the player write a comment on a hero or change an earlier one, and sends it to the server.
 * OnSet fills the input field from the payload, and UpdateContentField keeps the length counter
 * and the button in step with the text. OnOkButton checks the text again and goes on to Send, at
 * once for a new comment but only after a confirmation for a change.
 */
#include "heroes/stats/KxGamePopup_HeroStatsMessageWrite.h"

#include <cstdint>
#include <string>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "data/general/DataMain_Forbiddenmsg.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/HeroStats.h"
#include "net/requests/HeroStats.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(KxGamePopup_HeroStatsMessageWrite);

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

namespace {
constexpr std::int32_t changeLosesLikes = 20753;
}

void KxGamePopup_HeroStatsMessageWrite::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_MailContent, m_MailContentLength, ButtonText, LikeCountText, WarnningText, LikePanel);
  CALLS(f, UpdateContentField, OnOkButton, OnCloseButton);
}

void KxGamePopup_HeroStatsMessageWrite::OnSet(const Value& data) {
  RvController::OnSet(data);
  m_MailData = HeroScreens::RecordOf<HeroStatsMessageData>(data, this);
  // The field must be filled before UpdateContentField runs, as that reads the text back from it.
  m_MailContent->SetText(IsChange() ? m_MailData->sContents : "");
  UpdateContentField();
  DrawUI();
}

// A missing record counts as new, so code behind this check may read m_MailData freely.
bool KxGamePopup_HeroStatsMessageWrite::IsChange() const { return m_MailData && m_MailData->nSN > 0; }

void KxGamePopup_HeroStatsMessageWrite::DrawUI() {
  constexpr std::int32_t write = 20751, change = 20752, beKind = 21002;
  SetUI_Text(ButtonText, ResManagerMessage::GetMsg(IsChange() ? change : write));
  SetUI_Text(WarnningText, ResManagerMessage::GetMsg(IsChange() ? changeLosesLikes : beKind));
  SetUI_ActiveSelf(LikePanel, IsChange());
  if (IsChange()) SetUI_Text(LikeCountText, std::to_string(m_MailData->nLikeCount));
}

void KxGamePopup_HeroStatsMessageWrite::UpdateContentField() {
  constexpr std::int32_t longestComment = 250;
  const std::string text = m_MailContent->GetText();
  // Length is counted in UTF-16 units, so a character outside the basic plane, such as most emoji,
  // counts as two.
  SetUI_Text(m_MailContentLength, Format("{0}/{1}", Utf16Length(text), longestComment));
  // Blank text, or a change that equals the stored comment, leaves the button disabled.
  const bool isNew = !Trim(text).empty() && !(IsChange() && text == m_MailData->sContents);
  UtilFunction::SetUI_ButtonInteractable(ButtonText->object->FindUp<Button>(), isNew);
}

void KxGamePopup_HeroStatsMessageWrite::OnOkButton() {
  constexpr std::int32_t forbiddenWord = 20546;
  const std::string text = m_MailContent->GetText();
  // m_MailData is null once Send has run, so a further press ends here.
  if (!m_MailData || text.empty() || (IsChange() && text == m_MailData->sContents)) return;
  // Text of nothing but whitespace is wiped from the field instead of being sent.
  if (Trim(text).empty()) return m_MailContent->SetText("");
  // A non-empty result is the banned expression found, and the message names it to the player.
  if (const std::string banned = DataMain_Forbiddenmsg::Instance()->GetForbiddenid(text); !banned.empty())
    return Dialogs::ShowMessage(ResManagerMessage::GetMsg(forbiddenWord, banned));
  if (!IsChange()) return Send();
  Dialogs::Confirm(ResManagerMessage::GetMsg(changeLosesLikes), [self = Ref(this)] {
    if (self) self->Send();
  });
}

void KxGamePopup_HeroStatsMessageWrite::Send() {
  // Reads the hero's ID and gives up the record in one step, which is what blocks a second send
  // from OnOkButton.
  Net::SendPacket_HeroStatsMessageWrite(std::exchange(m_MailData, nullptr)->nHeroID, HeroDisplay::LanguageCode(),
                                        m_MailContent->GetText());
  CloseThis();
}
