/*
 * Collects a level, a member count and a join type and asks the server for guilds that fit.
 * UpdateContentField keeps the two numbers in range, OnButtonOk sends them, and the popup closes
 * on the next guild event rather than on the press.
 */
#include "modes/guild/join/KxGamePopup_Guild_Search_Filter.h"

#include <algorithm>
#include <cstdint>

#include "data/general/DataMain_Config.h"
#include "data/guild/DataGuild_Guild_Level.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/InputField.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/join/Choices.h"
#include "net/requests/Guild.h"
#include "ui/lists/DropDownList.h"

REGISTER_COMPONENT(KxGamePopup_Guild_Search_Filter);

namespace {
void KeepWithin(InputField& field, std::int32_t most) {
  // An empty field is left alone so that the player can delete the number and type another.
  if (field.GetText().empty()) return;
  std::int32_t typed = 0;
  ParseInt(field.GetText(), typed);
  // With most at 30, 45 becomes 30 and 0 becomes 1, while 7 is in range and isn't written back.
  if (typed < 1 || typed > most) field.SetText(std::to_string(std::max(1, std::min(typed, most))));
}
}  // namespace

void KxGamePopup_Guild_Search_Filter::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_nGuildLevelInputField, m_nGuildMemberCountInputField, dropDownList);
  CALLS(f, UpdateContentField, OnButtonOk, OnButtonClose);
}

void KxGamePopup_Guild_Search_Filter::UpdateContentField() {
  KeepWithin(*m_nGuildLevelInputField, DataGuild_Guild_Level::Instance()->GetGuildMaxLevel());
  KeepWithin(*m_nGuildMemberCountInputField, DataMain_Config::GetConfigInt("c_alliance_max"));
}

void KxGamePopup_Guild_Search_Filter::OnButtonOk() {
  constexpr std::int32_t anyJoinType = 2;
  std::int32_t level = 0, members = 0;
  // If either text isn't a number, nothing is sent and the popup stays open.
  if (!ParseInt(m_nGuildLevelInputField->GetText(), level) ||
      !ParseInt(m_nGuildMemberCountInputField->GetText(), members))
    return;
  const std::int32_t chosen = dropDownList->SelectedIndex();  // the join types follow "any"
  // Index 0 is sent as 2, index 1 (open) as 0 and index 2 (on request) as 1.
  Net::SendPacket_FilterRecommondGuild(members, level, chosen > 0 ? chosen - 1 : anyJoinType);
}

void KxGamePopup_Guild_Search_Filter::OnSet(const Value& data) {
  RvController::OnSet(data);
  m_nGuildLevelInputField->SetText("1");
  m_nGuildMemberCountInputField->SetText("1");
  // The order has to match the arithmetic in OnButtonOk. Closed guilds aren't offered.
  OfferChoices(*dropDownList, {GuildText::anyJoinType, GuildText::open, GuildText::onRequest}, 0);
}

void KxGamePopup_Guild_Search_Filter::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkEventGuild, &KxGamePopup_Guild_Search_Filter::HandleManagerCheckEventGuild);
}
