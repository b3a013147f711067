/*
 * Declares the card for one place on either side of a war, which may be empty. The place travels
 * with the member's record, so a click handler is told both who stands there and where.
 * IsUpdateSlot marks a card as due for an update, and enabling the card raises it.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "net/records/GuildWarMembers.h"

class Image;
class Slider;
class Text;

/// A member of either side of a war, and what is left of his defence.
class SelectGuildPVPCard : public Component {
 public:
  struct SelectGuildWorldShowData : GuildPVPSimpleUserData {
    std::int32_t warSlotType = 0;    // the side
    std::int32_t warSlotNumber = 0;  // from 1
    bool isWarSlotRecoomend = false;
  };
  using SelectGuildWorldCardClickHandler = std::function<void(const SelectGuildWorldShowData&)>;

  /// None: an empty place.
  void SetCardData(const Ptr<SelectGuildWorldShowData>& showData);
  void SetRecommendSlot();
  void OnClickSlotCard();

  void OnEnable() override { IsUpdateSlot = true; }
  void OnLateFrame() override;

  // To be set before a click is passed on, because calling an empty std::function throws.
  SelectGuildWorldCardClickHandler slotClickHandler;
  bool IsUpdateSlot = false;
  void Describe(Fields& f) override;

 private:
  void UpdateCardData();

  Ref<Object> warSlotImg, warSlotDead, warSlotLock, slotMeImg, recommendText;
  Ref<Image> slotLevelImg, heroIcon, hpGaugeImage, warSlotName;
  Ref<Text> heroName, heroLv;
  Ref<Slider> powerSlider, hpSlider;
  Ptr<SelectGuildWorldShowData> slotShowData;
};
