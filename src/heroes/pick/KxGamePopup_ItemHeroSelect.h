#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "heroes/common/HeroIntroduction.h"
#include "heroes/pick/HeroTicket.h"
#include "ui/stack/RvController.h"

class Fields;
class Object;
class ScrollView;
class SlotSelectHeroCard;
class Text;
class Toggle;
struct HeroSelectScoreDatas;
struct HeroShowData;
struct InventoryData;

/// Chooses the hero for a ticket, and shows what other players chose. The payload is the ticket's InventoryData, or a
/// list of that and the HeroSelectScoreDatas.
class KxGamePopup_ItemHeroSelect : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  struct ItemHeroSelectData : HeroTicket::Offer {
    std::int32_t nScore = 0;
  };

  void CountScores(const HeroSelectScoreDatas& scores);
  void MakeList();
  void CallbackClickItem(std::int32_t nSelectID);
  void MakeHeroInfo();
  Ptr<HeroShowData> SelectedHero() const;  // none also when the reward is no hero
  void OnToggle() { MakeList(); }
  void OnButtonOK();
  void OnButtonInfo();
  void OnButtonCancel() { CloseThis(); }

  Ref<ScrollView> m_ScrollRect;
  Ref<Object> m_SlotSelectCard, m_HeroPanel;
  Ref<Text> m_ItemName, m_ItemDesc, m_HeroOwnedText;
  HeroIntroduction introduction;
  Ref<Toggle> m_Toggle;  // hides those that the player has
  std::vector<ItemHeroSelectData> m_lItemHeroSelectDatas;
  OrderedMap<std::int32_t, Ref<SlotSelectHeroCard>> m_dSlotCards;
  Ptr<InventoryData> m_sInventoryData;
  Ref<SlotSelectHeroCard> selected;
  std::int64_t m_nTotalHeroSelectScore = 0;
  std::vector<std::int32_t> m_nTopRankScore;
};
