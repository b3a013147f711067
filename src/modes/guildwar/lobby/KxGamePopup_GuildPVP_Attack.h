#pragma once

#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "net/session/Calendar.h"
#include "ui/stack/RvController.h"

class SlotGuildPVPRecordCard;
class SlotHeroCard;
class Text;
struct GuildPVPDeckData;
struct GuildPVPHeroData;
struct GuildPVPUserData;
struct HeroDatas;
struct HeroShowData;

/// The defence of the member that the session has selected. The payload: the phase of the war, and his best heroes.
class KxGamePopup_GuildPVP_Attack : public RvController {
 public:
  void OnButtonAttack();
  void OnButtonDeck();
  void OnButtonMyDeck();
  void OnButtonCancel() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void DrawItem(const GuildPVPUserData& member);
  void ShowLineUp(const GuildPVPUserData& member, const GuildPVPDeckData& deck);
  static void ShowUnit(SlotHeroCard& card, const Ptr<HeroShowData>& unit, const Ptr<GuildPVPHeroData>& state);
  static void OnClickHeroHandler(const Ptr<HeroShowData>& unit);

  std::vector<Ref<SlotHeroCard>> listOtherHeroCard;  // four heroes, two towers
  Ref<SlotGuildPVPRecordCard> m_SlotGuildPVPRecordCard;
  Ref<Object> m_ItemList, m_EmptyMessage, m_RewardPanel, m_AttackBtn, m_DeckBtn, m_MyDeckBtn;
  Ref<Text> m_NameText, m_GetScoreText;
  _tagGUILDPVPSTATUS eGuildPVPStats = WAIT;
  Ptr<HeroDatas> m_mHeroBestDatas;
};
