#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Button;
class Image;
class ModelView;
class Slider;
class SlotItemCard;
class SlotQuestGaugeCard;
class Text;
struct DataStage_StageBaseRow;

/// The dungeons of the guild, a page for each day from Monday to Friday.
class KxGameScreen_Guild_Dungeon : public RvController {
 public:
  /// 0: a day back.
  void OnClick_ButtonArrow(std::int32_t nPage);
  void OnClick_ButtonStart();
  void OnClick_ButtonReport();
  void OnClick_ButtonRank();
  void OnClick_ButtonHelp();
  void OnClick_ButtonReward();
  void OnClick_ButtonFirstReward();

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  static bool IsWeekend(std::int32_t day);
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t, const Value::List&);
  void InitDraw();
  void DrawDungeonInfo();
  /// In these stages experience stands for that of the guild, and silver for guild points.
  void DrawRewards(const DataStage_StageBaseRow& stage);
  void DrawRounds();
  void ShowDungeonStatus();
  void DrawStageQuest();

  Ref<ModelView> uiBossObject;
  Ref<Image> DungeonBG, firstRewardIcon;
  std::vector<Ref<SlotItemCard>> listRewardSlotItem;
  Ref<Object> ButtonArrow0, ButtonArrow1, raidClose, raidOpen, raidNext, firstRewardPanel, m_QuestPanel,
      m_QuestRewardPanel;
  Ref<Text> DungeonBossName, remainTime, scoreText, enterCountText, StartScoreText, firstRewardCount,
      RoundAddRewardCount, m_QuestGaugeText;
  Ref<Button> ButtonStart;
  Ref<Slider> m_QuestGauge;
  Ref<SlotQuestGaugeCard> m_SlotQuestGaugeCard, m_SlotQuestGaugeCardBig;
  std::int32_t nowTimeWeek = -1, pageTimeWeek = 0;  // today, and the day that is shown
  std::int32_t nShowMyBestRound = 0, nFirstRewardCount = 0;
  std::int64_t nTriesLeft = 0;
  bool showRemainTime = false;
};
