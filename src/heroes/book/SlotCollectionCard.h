#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "cards/hero/SlotHeroCard.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Button;
class Fields;
class Image;
class Object;
class Slider;
class SlotItemCard;
class Text;
struct HeroShowData;

/// One step of a collection's quest: how far it is, and its reward.
class SlotCollectionCard : public Component {
 public:
  struct CardData {
    std::int32_t IndexKey = 0;     // the collection
    std::int32_t nQuestType = -1;  // the step
    std::int32_t nQuestCount = 0, nMaxCount = 0;
    std::array<std::int32_t, 2> nRewardItem{}, nRewardValue{};
  };

  void UpdateCardData();
  void OnRewardButton();

  CardData m_CardData;
  bool IsUpdateSlot = false;

  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  enum class State { NotReached, Waiting, Taken };
  std::int32_t Kind() const;  // 0 to 3: found, awakened, levels, skills; -1: no step

  Ref<Text> TitleText, completeText;
  Ref<Image> CollectionIcon;
  Ref<Button> RewardButton;
  Ref<Object> CompletedImage;
  Ref<Slider> completeSlider;
  std::vector<Ref<SlotItemCard>> arraySlotItem;
  State nRewardButtonStat = State::NotReached;
};

/// A hero of a collection, with the best that the player has made of it.
class SlotCollectionHero : public Component {
 public:
  void SetCardData(const Ptr<HeroShowData>& data, bool ischeckshow);
  void Describe(Fields& f) override;

  SlotHeroCard::CheckHeroHandler checkDisableHandler;
  SlotHeroCard::HeroClickHandler callbackClickHandler;

 private:
  Ref<SlotHeroCard> slotHeroBook;
  Ref<Text> SkillUpText;
};
