/*
 * Declares the popup that lists dungeons, floors and the heroes of their clears; it redraws as a
 * whole whenever it is given data or statistics arrive, and keeps little state of its own.
 */
#pragma once

#include <cstdint>

#include "core/UtilEventManager.h"
#include "data/stage/StageTypes.h"
#include "ui/stack/RvController.h"

class DropDownList;
class DungeonList;
class HeroDeckStatsCardList;
struct SelectDungeonCardShowData;
struct stResData_Area;

/// The heroes with which others cleared a floor of a dungeon or of the tower: that of nStatsStageIndex.
class KxGamePopup_StageClearHeroDeckStats : public RvController {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

  void OnClickDungeonInfo();
  void OnClickClose() { CloseThis(); }

 private:
  void InitDraw();
  // The arguments are not needed, as InitDraw reads the selection from g_SelectStageInfo.
  void OnStatsList(std::int32_t, UtilEventManager::ListParams) { InitDraw(); }
  void MakeDropList();
  std::int32_t StageOfFloor(const stResData_Area& area, std::int32_t floor) const;  // 0: it is not listed
  void SortSelectionChangedDropList(std::int32_t index);
  void CallbackClickItem(const Ptr<SelectDungeonCardShowData>& card);

  Ref<HeroDeckStatsCardList> m_DungeonStageList;
  Ref<DungeonList> m_DungeonList;
  Ref<DropDownList> dropDownList;
  Ref<Object> m_RiftUsersButton;
  // Read by StageOfFloor, so InitDraw sets it before the drop-down is filled.
  AreaModeType m_eAreaMode = AreaModeType::AwakenDungeon;
  // Tells a choice by the player from the index MakeDropList sets.
  std::int32_t m_nPrevDropIndex = 0;
};
