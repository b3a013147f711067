#pragma once

#include <cstdint>
#include <vector>

#include "battle/results/common/ResultRules.h"
#include "ui/stack/RvController.h"

class Image;
class Slider;
class Text;
class Toggle;

/// Sets up a series of repeated battles, or changes or stops the one that runs. Its opener starts the first battle.
/// Payload: [the stage, its rift or floor].
///
/// The widgets of options that the stage's mode doesn't show keep the stored values, and so saving leaves them alone.
class KxGamePopup_AutoWarSetting : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnDisable() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

  void OnButtonPrev() { LowerCount(1); }
  void OnButtonMinPrev() { LowerCount(largeStep); }
  void OnButtonNext() { RaiseCount(1); }
  void OnButtonMaxNext() { RaiseCount(largeStep); }
  void OnButtonMaxAp();
  void OnTowerModeButtonPrev() { LowerFloor(1); }
  void OnTowerModeButtonMinPrev() { LowerFloor(largeStep); }
  void OnTowerModeButtonNext() { RaiseFloor(1); }
  void OnTowerModeButtonMaxNext() { RaiseFloor(largeStep); }
  void OnTowerModeButtonMax() { SetFloor(GetRepeatMaxCount()); }
  void OnSliderHeroPiece();
  void OnButtonStart();
  void OnButtonUpdate();
  void OnButtonStop();
  void OnButtonReward();
  void OnButtonClose();

 private:
  static constexpr std::int32_t largeStep = 10;

  StagePlace Place() const { return StagePlace(m_nStageIndex); }
  std::int32_t GetRepeatMaxCount() const { return ResultRules::GetRepeatMaxCount(Place(), m_nRID); }
  std::int32_t GetButtonTargetValue() const;
  std::int32_t GetButtonTowerModeTargetValue() const;
  std::int32_t PieceCount() const;
  std::int32_t BattlesToGo() const;  // of the running series, with the count that is shown
  bool HasChanges() const;

  void DrawUI();
  void DrawOptions();
  bool DrawHeroPiece(const StagePlace& place);  // true: the stage drops some
  void DrawCost(const StagePlace& place);
  void DrawRows(const StagePlace& place, bool dropsPieces);
  void SetCount(std::int32_t count);
  void SetCountColor();
  void LowerCount(std::int32_t by);
  void RaiseCount(std::int32_t by);
  void SetFloor(std::int32_t floor);
  void LowerFloor(std::int32_t by);
  void RaiseFloor(std::int32_t by);
  bool HasAPFor(std::int32_t battles) const;  // if not, more are offered
  void StopSeries();
  void Leave() { CloseThis(); }
  void OnPointsChanged(std::int32_t, const Value::List&);

  Ref<Text> m_PopupTitleText, m_AutoCountText, m_AutoFloorCountText, m_TowerModeBestFloorText;
  Ref<Text> APText, ShortageAPDescText, costText, eachText, eventCostText;
  Ref<Image> eventArrow, eventMarker, m_HeroPieceItemImg;
  Ref<Toggle> m_LoseStopToggle, m_AlarmEndRepeatWarToggle, m_AlarmRiftToggle, m_RiftStopToggle;
  Ref<Toggle> m_TowerModeLoseStopToggle, m_HeroPieceCountToggle;
  std::vector<Ref<Toggle>> m_MaxLevelHeroToggle, m_TowerModeDeckToggle;
  Ref<Text> m_MyHeroPieceItemCount, m_GetHeroPieceTitle, m_HeroPieceCountText;
  Ref<Slider> m_HeroPieceCountSlider;
  Ref<Object> m_sRepeatStatusBtnPanel, m_sNormalStatusBtnPanel, maxAPButton;
  Ref<Object> AutoCountPanel, MaxLevelControlPanel, AlarmControlPanel, HeroPieceControlPanel, LoseEndCheckPanel;
  Ref<Object> m_sRiftAlramCheckPanel, m_sRiftEndCheckPanel;
  Ref<Object> ToweModeDeckControlPanel, TowerModeAutoCountPanel, TowerLoseEndCheckPanel;

  std::int32_t m_nStageIndex = 0, m_nRID = 0, m_nCostAP = 0, m_nAutoCount = 0, m_AutoFloorCount = 0;
  bool bSave = false;  // when it closes
};
