/*
 * Declares a card that one call fills and that keeps its donation, since the tap handler gets no
 * argument and reads the giver from there.
 */
#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Image;
class Text;
struct GuildBuyDonationData;

/// A donation in the guild's log.
class SlotGuildDonateCard : public Component {
 public:
  void SetCardData(const Ptr<GuildBuyDonationData>& donation, bool isItemEffect);
  void OnClickSlotCard();
  void Describe(Fields& f) override;

 private:
  Ref<Text> donorName, lastTime, typeText, itemCount;
  Ref<Image> itemIcon;
  Ref<Object> highlight;
  Ptr<GuildBuyDonationData> friendData;
};
