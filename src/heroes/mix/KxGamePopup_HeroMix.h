#pragma once

#include <cstdint>
#include <vector>

#include "data/general/DataMain_HeroMix.h"
#include "ui/stack/RvController.h"

class Button;
class Image;
class ScrollView;
class SlotHeroCard;
class SlotHeroMixResCard;
class Text;
struct HeroData;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// Where the four materials of a mix are chosen. Payload: [group of the recipe, its mix from 1 to 5].
class KxGamePopup_HeroMix : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnButtonHeroMix();
  void OnButtonClose();

  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void DrawContent();
  void MakeList();
  void DrawChoice();
  void OnButtonResHero(const Ptr<HeroData>& hero, std::int32_t nSlot);
  void TakeBack(std::int32_t hsn);
  bool CanPay() const;
  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const Value::List& listParams);

  Ref<ScrollView> m_HeroMixResScrollRect;
  Ref<Object> m_HeroMixResContent, m_SlotHeroMixResCard, m_HeroEffectBG, m_DescText, m_EmptyText;
  Ref<SlotHeroCard> m_HighGradeHero;
  std::vector<Ref<SlotHeroCard>> m_ResourceHeroes;
  std::vector<Ref<SlotHeroMixResCard>> m_AllSlotHeroMixList;
  Ref<Button> m_HeroMixButton;
  Ref<Image> m_PriceIcon;
  Ref<Text> m_PriceText;

  std::int32_t m_nHeroMixGroup = 0, m_nHeroMixSlot = 0;
  std::vector<DataMain_HeroMix::Row> places_;            // the four that it takes; empty: the recipe is not whole
  OrderedMap<std::int32_t, std::int32_t> m_ResourceHSN;  // who is chosen, by place
};
