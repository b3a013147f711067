/*
 * Declares the card for one line of the arena's lists, along with the row that feeds it. The card
 * has a group of widgets for each kind of row, and the list type settles details within a group,
 * such as the revenge button. Lists hand over a row and a handler through SetCardData, and clicks
 * bring the same row back.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Image;
class SlotHeroCard;
class SlotItemCard;
class Text;
struct ArenaResultData;
struct RankingData;

/// A line of the arena's lists: a defence, a player's place, or a grade with its rewards.
class SlotArenaRankCard : public Component {
 public:
  // Decides both which data a list loads and what its cards show. ArenaRank_Result and
  // ArenaRank_Defense both hold records, but they differ in what the card offers.
  enum class eArenaRankList {
    ArenaRank_Result,
    ArenaRank_MyOrder,
    ArenaRank_World,
    ArenaRank_Reward,
    ArenaRank_Defense,
    TowerRank_World
  };
  enum class _tagBtnClickType { SlotCard, info, Battle };
  struct SlotShowData {
    Ptr<ArenaResultData> arenaResultData;
    Ptr<RankingData> arenaRankingData;
    // Index of the grade's row, read for drawing only if both pointers above are null.
    std::int32_t rankRewardID = 0;
    bool isSelect = false;  // the player's own
  };
  using SlotClickHandler = std::function<void(const SlotShowData&, _tagBtnClickType)>;
  struct RecordGroup {
    Ref<Image> rank_gradeImage, rank_gradeRoman;
    Ref<Text> gradeText, userName, resultTime, pointText, rewardPointText, rewardArenaStarText;
    // Filled by position from the attacker's heroes, with the leader at 0.
    std::vector<Ref<SlotHeroCard>> heroListPanel;
    Ref<Object> resultTextSuccess, resultTextFail, slot_bg_df_1, slot_bg_df_2, battleButton, battleResultSuccess,
        battleResultFail;
    void Describe(Fields& f);
  };
  struct PlayerGroup {
    Ref<Image> heroIcon, rankingImage, gradeImage;
    Ref<Text> heroLv, heroName, rankingText, pointText, gradeText, AttackWonText, DefenseWonText, rankPercent,
        floorText, turnText;
    // One of these is on at a time: wins for ArenaRank_MyOrder, grade for ArenaRank_World, tower
    // for TowerRank_World.
    Ref<Object> winsPanel, gradePanel, towerPanel;
    void Describe(Fields& f);
  };
  struct RewardGroup {
    Ref<Image> gradeImage, gradeRoman;
    Ref<Text> gradeText, gradeScore;
    Ref<SlotItemCard> firstReward, secondReward;
    void Describe(Fields& f);
  };

  void SetCardData(const SlotShowData& data, eArenaRankList listType, SlotClickHandler handler);
  void OnClickSlotCard();
  void OnClickBattleButton();
  void OnLongPressSlotHero();
  /// How many percent of the players stand above that place, in tenths rounded up; at least 0.1.
  static double TopPercent(std::int32_t rank, std::int32_t players);
  void Describe(Fields& f) override;

 private:
  /// Its result is that of the attacker.
  void ShowRecord(const ArenaResultData& record, bool allowsRevenge);
  void ShowPlayer(const RankingData& player, eArenaRankList kind);
  void ShowGrade(std::int32_t index);

  RecordGroup slotCard_Result;
  PlayerGroup slotCard_World;
  RewardGroup slotCard_Reward;
  Ref<Object> recordPanel, playerPanel, rewardPanel, arena_my_list;
  // The row drawn last, which clicks pass to the handler.
  SlotShowData slotShowData;
  SlotClickHandler slotClickHandler;
};
