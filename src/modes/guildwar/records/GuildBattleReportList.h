/*
 * Declares the report on one member's attacks and defences, which GuildBattleResultList opens when
 * a member's card is tapped.
 */
#pragma once

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class GuildBattleRecordCard;
class Text;
struct GuildPVPSimpleUserData;

/// The attacks that one member has made and met.
class GuildBattleReportList : public Component {
 public:
  void ShowUserReport(const GuildPVPSimpleUserData& member);
  void HideUserReport();
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_SlotPanel, m_ContentPanel_Attack, m_ContentPanel_Defense, Empty_Attack_Text, Empty_Defense_Text;
  Ref<Text> text_BattleAttack, text_BattleDefense;
  // Models handed to Versus::AddCard, which gives a card to fill for each attack.
  Ref<GuildBattleRecordCard> attackCard, defenseCard;
};
