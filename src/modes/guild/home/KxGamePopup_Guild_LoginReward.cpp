/*
 * Fills a popup with yesterday's attendance and one card for each attendance band in the data
 * table. Enabling the popup runs MakeList, which hands each band's row to a new card, and the card
 * lays out the rewards itself.
 */
#include "modes/guild/home/KxGamePopup_Guild_LoginReward.h"

#include <algorithm>

#include "data/guild/DataGuild_Guild_Attendance.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/home/SlotGuildLoginRewardCard.h"
#include "modes/versus/Showing.h"
#include "net/records/Guild.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_Guild_LoginReward);

void KxGamePopup_Guild_LoginReward::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_PrevAttendanceText, m_Content, m_SlotCard);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_Guild_LoginReward::OnEnable() {
  RvController::OnEnable();
  MakeList();
}

void KxGamePopup_Guild_LoginReward::MakeList() {
  // The count is capped at the present capacity: with room for 30 and 32 recorded yesterday, the
  // text says 30.
  SetUI_Text(m_PrevAttendanceText,
             ResManagerMessage::GetMsg(GuildText::attendanceYesterday,
                                       std::min(GuildRules::Capacity(), UserData::sGuildData->PrevAttendantCount)));
  // The popup can be enabled more than once, so the old cards go first, or the bands would pile
  // up.
  m_Content->DestroyChildren();
  for (const auto& [index, band] : DataGuild_Guild_Attendance::Instance()->GetResEnumerator())
    Versus::AddCard(m_Content, m_SlotCard.Get())->SetCardData(band->excelData);
}
