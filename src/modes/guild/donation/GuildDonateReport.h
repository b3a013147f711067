#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Value.h"
#include "modes/common/CardList.h"

struct GuildBuyDonationData;

/// The guild's latest donations, the newest first.
class GuildDonateReport : public CardList {
 public:
  /// `isEffect`: the newest lights up.
  std::int32_t MakeItemList(bool isEffect);
  bool ShowCard(Object* card, std::int32_t index) override;

 private:
  std::vector<Ptr<GuildBuyDonationData>> listShowData;
  bool isItemEffect = false;
};
