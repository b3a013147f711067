/*
 * Declares the popup controller that shows one story area and lets the player pick a stage in it.
 * Public On... methods are the entry points for the buttons, tabs and arrows, while the private
 * Draw... methods each paint a part of the popup. They share the area, the chosen stage and the
 * star counts kept in the last fields, so a change of area or level has to reach those before
 * anything is drawn.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "ui/stack/RvController.h"

class Button;
class Fields;
class Image;
class Object;
class SelectStageCard;
class Slider;
class SlotItemCard;
class SlotQuestGaugeCard;
class Text;
class Toggle;
struct DataStage_StageBaseRow;
struct SelectStageCardShowData;
namespace PacketProtocol {
// Declared with its underlying type so that the handler below can take the enum by value without
// its header.
enum EINTERCLIENT : std::int32_t;
}

/// An area of the story at one level of difficulty: its stages, the chosen one's missions and rewards, and the rewards
/// for its stars. Whoever pushes it has set nAreaIndex, the level, and a stage to choose or 0. The payload is a
/// callback that hears of another level.
class KxGamePopup_Select_ExploreStage : public RvController {
 public:
  struct tabMenu {
    Ref<Toggle> tabToggle;
    Ref<Object> tabLock;
    Ref<Text> tabText;
    void Describe(Fields& f);
  };

  void OnButton_Enter();
  void OnTabClick(std::int32_t nMode);
  void OnButton_LockMode(std::int32_t nMode);
  // Both arrows share TurnTo and differ in the sign of the step alone.
  void OnClickPrev() { TurnTo(-1); }
  void OnClickNext() { TurnTo(1); }
  void OnButtonGameDesc();
  void OnButton_Close();

  void OnCreate() override;
  void OnEnable() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const Value::List&);
  std::int32_t AreaNumber() const;
  static void SetLevel(std::int32_t level, std::int32_t areaNumber);
  void TurnTo(std::int32_t step);
  void DrawMode();
  void DrawTabLocks();
  void TabRefresh();
  void DrawArea();
  void DrawStages();
  void DrawRifts();
  void DrawSelectStage();
  void DrawMissions(const DataStage_StageBaseRow& stage);
  void UpdateArrow();
  void DrawStageQuest();
  void Check_FirstStageReward();
  void CallbackClickItem(const SelectStageCardShowData& card);

  Ref<Text> AreaNameText, m_sStartText, m_TurnLimitText, m_StarGaugeText, m_StageNameText;
  std::vector<Ref<Button>> DetecteList;
  std::vector<tabMenu> listModeMenu;
  std::vector<Ref<Image>> listModeGlow, m_lStarOff, m_lStarOn;
  std::vector<Ref<SelectStageCard>> SelectStageList;
  std::vector<Ref<SlotItemCard>> RewardList;
  std::vector<Ref<Text>> MissionList;
  Ref<Button> m_sStartBtn, m_PrevArrow, m_NextArrow;
  Ref<Image> m_sTopBG, m_sBottomBG, m_sMidConttrast;
  Ref<Object> First_RewardPanel, First_UIFX_FinalRewardS, m_QuestPanel, m_QuestRewardPanel;
  Ref<Slider> m_StarGauge;
  Ref<SlotQuestGaugeCard> m_SlotQuestGaugeCard, m_SlotQuestGaugeCardBig;

  // A callback, not plain data. The one the world map passes redraws the map, so that the areas
  // behind the popup follow the new level.
  Value m_sChangeClickHandler;
  Ref<SlotItemCard> First_LastStageItemCard;
  std::int32_t m_nAreaIndex = 0, m_nSelectStage = 0, m_nTotalStarCount = 0, m_nClearStarCount = 0;
};
