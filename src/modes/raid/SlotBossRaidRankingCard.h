/*
 * Declares a ranking line and the data it is drawn from: the caller wraps a run in
 * RaidRankShowData with its place and flags, and SetCardData spreads it over the widgets.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Component.h"
#include "modes/raid/RaidGrades.h"
#include "net/records/BossRaid.h"

class Fields;
class Image;
class Object;
class SlotHeroCard;
class Text;

struct RaidRankShowData {
  BossRaidRankingData rankingData;
  std::int32_t slotSeqNo = -1;  // the rank, from 0
  // isMyInfo goes first: such a line is given no rank, so isSearchUser has no effect on it.
  bool isMyInfo = false, isSearchUser = false;
};

/// A line of a raid's ranking: the player, the score, and what each hero has added to it.
class SlotBossRaidRankingCard : public Component {
 public:
  using SlotShowData = RaidRankShowData;

  void SetCardData(const Ptr<RaidRankShowData>& data);
  void Describe(Fields& f) override;

 private:
  struct HeroSlot {
    Ref<SlotHeroCard> card;
    Ref<Text> score;
    void Describe(Fields& f);
  };

  void ShowRank(const RaidRankShowData& line);
  void ShowHeroes(const BossRaidRankingData& run);
  void ShowRun(const BossRaidRankingData& run);
  void ShowGuild(const BossRaidRankingData& run);

  // Slot i takes the run's hero i, and slot 0 is drawn as the leader.
  std::vector<HeroSlot> HeroSlotList;
  // SetCardData shows one of these and hides the other.
  Ref<Object> myInfoPanel, rankuserPanel;
  Ref<Text> myPlayDate, myPlayTime, userName, guildName, rankText, bestScore, etcScore;
  Ref<Image> guildEmblem, rankImage, listColorImage;
  RaidGradeBadge bestScoreGrade;
};
