#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "modes/common/CardList.h"

class Image;
class Text;
struct FriendData;
struct GuildData;

/// A member's rounds in the guild's dungeons.
class GuildDungeonReportCard : public Component {
 public:
  struct SlotShowData {
    Ptr<FriendData> sFriendData;
    std::int64_t nGuildDungeonPoint = 0;
    std::int32_t nRanking = 0;  // 0: without points
  };

  void SetCardData(const SlotShowData& data);
  void OnClickSlotCard();
  void Describe(Fields& f) override;

 private:
  Ref<Text> heroLv, heroName, rankingText, pointText;
  Ref<Image> heroIcon, rankingImage, background;
  Ref<Object> myMark;
  Ptr<FriendData> member_;
};

/// The members of a guild by their rounds, and for the whole week the guild's sum above them.
class GuildDungeonReport : public CardList {
 public:
  /// `nWeekType`: a weekday, or 0 for all.
  std::int32_t MakeItemList(const GuildData& guild, std::int32_t nWeekType);
  bool ShowCard(Object* card, std::int32_t index) override;
  void Describe(Fields& f) override;

 private:
  void ShowGuildReport(const GuildData& guild, std::int32_t reportCount, std::int64_t reportScore);
  /// Members with the same points share a rank.
  std::int32_t SortReload();

  Ref<Object> summaryPanel;
  Ref<Image> guildMark;
  Ref<Text> guildName, guildLevel, countText, scoreText;
  std::vector<GuildDungeonReportCard::SlotShowData> listShowData;
};
