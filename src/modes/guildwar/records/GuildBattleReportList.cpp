/*
 * Builds the report on one member by going through all attacks held for the war. Those he made go
 * to one panel and those made on him to the other, each as a card of its own, and a text stands in
 * for an empty panel. Each call builds the report anew.
 */
#include "modes/guildwar/records/GuildBattleReportList.h"

#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/guildwar/WarText.h"
#include "modes/guildwar/records/GuildBattleRecordCard.h"
#include "modes/versus/Showing.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(GuildBattleReportList);

void GuildBattleReportList::Describe(Fields& f) {
  FIELDS(f, m_SlotPanel, m_ContentPanel_Attack, m_ContentPanel_Defense, Empty_Attack_Text, Empty_Defense_Text,
         text_BattleAttack, text_BattleDefense, attackCard, defenseCard);
}

void GuildBattleReportList::ShowUserReport(const GuildPVPSimpleUserData& member) {
  SetUI_ActiveSelf(m_SlotPanel, member.nCSN > 0);
  // A CSN below 1 stands for no member: the panel is already hidden, and the old cards stay in it
  // untouched.
  if (member.nCSN < 1) return;
  SetUI_Text(text_BattleAttack, ResManagerMessage::GetMsg(WarText::attacksOf, member.sUserName));
  SetUI_Text(text_BattleDefense, ResManagerMessage::GetMsg(WarText::defencesOf, member.sUserName));
  // Emptied first, or the cards of the member shown before would remain among the new ones.
  m_ContentPanel_Attack->DestroyChildren();
  m_ContentPanel_Defense->DestroyChildren();
  for (const auto& attack : UserData::lGuildPVPBattleRecordDatas->Datas) {
    // Two separate tests, since the member may be on either end of an attack. Place 0 is passed
    // each time, so no card here is shaded.
    if (attack->nAttackerCSN == member.nCSN)
      Versus::AddCard(m_ContentPanel_Attack, attackCard.Get())->SetCardData(*attack, 0);
    if (attack->nOtherCSN == member.nCSN)
      Versus::AddCard(m_ContentPanel_Defense, defenseCard.Get())->SetCardData(*attack, 0);
  }
  // Counted after the loop, and dependent on the emptying above: a leftover card would keep the
  // text hidden.
  SetUI_ActiveSelf(Empty_Attack_Text, m_ContentPanel_Attack->ChildCount() == 0);
  SetUI_ActiveSelf(Empty_Defense_Text, m_ContentPanel_Defense->ChildCount() == 0);
}

void GuildBattleReportList::HideUserReport() { SetUI_ActiveSelf(m_SlotPanel, false); }
