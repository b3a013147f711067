/*
 * Declares a held popup that takes one guild donation row and keeps it as a member, so that
 * drawing and the purchase handler work from the same row.
 */
#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "modes/versus/HeldPopup.h"

class Image;
class SlotItemCard;
class Text;
struct GuildDonationRowData;

/// Confirms the donation that is its payload.
class KxGamePopup_Guild_DonateReward : public HeldPopup {
 public:
  void OnButton_BuyGuildDonation();

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void DrawItem();

  Ref<Text> titleText, itemName, itemCount;
  Ref<Image> itemIcon;
  Ref<SlotItemCard> expCard, conquestCard, pointCard;
  Ptr<GuildDonationRowData> rowData;
};
