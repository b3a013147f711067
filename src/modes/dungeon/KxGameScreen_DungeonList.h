#pragma once

#include <cstdint>
#include <vector>

#include "data/stage/StageTypes.h"
#include "modes/common/PageTabs.h"
#include "ui/stack/RvController.h"

class Button;
class DungeonList;
class DungeonStageList;
class Fields;
class Image;
class ModelView;
class Object;
class SlotItemCard;
class Text;
struct DataStage_StageBaseRow;
struct DungeonStageShowData;
struct RiftDungeonData;
struct SelectDungeonCardShowData;

/// The dungeons of the mode in nAreaRootIndex, the floors of one of them, and what waits on one floor. Rifts and
/// special dungeons share it as two tabs. All that it shows follows from g_SelectStageInfo.
class KxGameScreen_DungeonList : public RvController {
 public:
  void OnClick_ButtonStart();
  void OnClickDungeonInfo();
  void OnClick_ButtonAlarm();
  void OnClick_ButtonAwaken();
  void OnClick_ButtonHeroPiece();
  void OnButtonGameDesc();

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  void OnTab(std::int32_t tab);
  void InitDraw();
  Ptr<RiftDungeonData> SelectedRift() const;
  void CallbackClickItem(const Ptr<SelectDungeonCardShowData>& dungeon);
  void CallbackClickStageItem(const Ptr<DungeonStageShowData>& floor);
  void DrawDungeonInfo();
  void DrawButtons(AreaModeType mode);
  void DrawBoss(const DataStage_StageBaseRow& stage);
  void DrawStartButton();
  void FindHeroSkelo();

  Ref<DungeonList> m_DungeonList;
  Ref<DungeonStageList> m_DungeonStageList;
  PageTabs m_TabMenu;  // by _tagDUNGEON_TYPE
  Ref<Object> UI_HeroSkeloBase, TabPanel, DungeonListPanel, InfoPanel, EmptyPanel, rewardPanel, m_Main_Item_Effect,
      BossPanel;
  Ref<Text> DungeonText, DungeonBossName, DungeonModeName, DungeonInfoName, ButtonStartText, rewardCount;
  Ref<Image> DungeonBG, rewardIcon, BossPicture;
  Ref<Button> ButtonAwaken, ButtonHeroPiece, ButtonAlarm, ButtonStart;
  Ref<ModelView> BossView;
  std::vector<Ref<SlotItemCard>> lSlotItmeList;
  bool isGoStartKey = false;  // it is hidden for the start popup, whose music is not the map's
};
