/*
 * Declares the screen of a single raid: public button handlers that take no arguments and so work
 * from the screen's own state, and private drawing steps for the stage, the boss and the player's
 * best score.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "modes/raid/RaidGrades.h"
#include "ui/stack/RvController.h"

class Fields;
class Image;
class Object;
class Text;
struct DataStage_StageBaseRow;

/// One raid: its boss and the player's best score. Payload: its area.
class KxGameScreen_BossRaid_Dungeon : public RvController {
 public:
  void OnClick_ButtonStart();
  void OnClick_ButtonRanking();
  void OnClick_ButtonReward();
  void OnClick_ButtonDungeonDetail();
  static const char* GetGradeImageName(std::int32_t grade);  // uncalled

  void OnEnable() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void InitDraw();
  void DrawDungeonInfo(const DataStage_StageBaseRow& stage);
  void DrawElement();

  Ref<Text> StageText, DungeonBossName, DungeonBossDesc, DungeonBestScore;
  RaidGradeBadge DungeonScoreGrade;
  Ref<Image> DungeonTopImage, DungeonBestScoreBG;
  Ref<Object> BossImage;
  std::vector<Ref<Object>> BossBGEffectList;  // by element
  // Elements run from 1 to 5, so -1 can't be mistaken for a raid's element.
  std::int32_t nCurrentRaidIdx = 0, nCurBossElement = -1;
};
