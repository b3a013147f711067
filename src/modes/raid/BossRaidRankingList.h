#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Component.h"
#include "modes/common/CardList.h"

class Fields;
class Image;
class Object;
class Text;
struct BossRaidRankingDatas;
struct RaidRankShowData;

enum class RaidRankingMode : std::int32_t { World, Own, Found, Nothing };

/// The ranking of one raid, the best score first.
class BossRaidRankingList : public CardList {
 public:
  std::int32_t MakeItemList(std::int32_t element, RaidRankingMode curMode);  // how many lines it has
  bool ShowCard(Object* card, std::int32_t index) override;
  /// What the session holds; null for another element or mode.
  static BossRaidRankingDatas* Source(std::int32_t element, RaidRankingMode mode);

  std::vector<Ptr<RaidRankShowData>> listShowData;
};

class BossRaidRankingListRow : public CardRow {};

/// The list, or a word on why it is empty.
class KxGamePopup_BossRaid_RankingPage : public Component {
 public:
  void UpdateBossRaidRank(std::int32_t element, RaidRankingMode curMode);
  void Describe(Fields& f) override;

 private:
  Ref<BossRaidRankingList> bossRankItemList;
  Ref<Image> emptyPanel;
  Ref<Text> emptyPanelText;
};
