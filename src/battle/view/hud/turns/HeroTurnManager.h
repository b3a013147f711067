#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/Component.h"

class Button;
class PlayerBase;
class SlotHeroTurn;
class TweenAlpha;
class TweenPosition;

/// The strip of the next five turns.
class HeroTurnManager : public Component {
 public:
  static constexpr int slotCount = 5;
  static constexpr const char* ON_OFF_KEY = "HeroTurnOnOff";

  /// The durations get shorter with the battle's speed.
  struct HeroTurnUIConfig {
    float SlotMoveX() const { return m_SlotMoveX; }
    float SlotAddDuration() const { return AtSpeed(m_SlotAddDuration); }
    float SlotRmvDuration() const { return AtSpeed(m_SlotRmvDuration); }
    float SlotDstDuration() const { return AtSpeed(m_SlotDstDuration); }
    float SlotMoveDuration() const { return AtSpeed(m_SlotMoveDuration); }
    float SlotDeathDuration_1() const { return AtSpeed(m_SlotDeathDuration_1); }
    float SlotDeathDuration_2() const { return AtSpeed(m_SlotDeathDuration_2); }
    float SlotDeathColorDuration() const { return SlotDeathDuration_1() + SlotDeathDuration_2(); }
    float SlotJumpScaleDuration() const { return AtSpeed(m_SlotJumpScaleDuration); }
    void Describe(Fields& f);

    std::int32_t WaypointIndex = 2;
    float m_SlotMoveX = 300, m_SlotAddDuration = 0.7f, m_SlotRmvDuration = 0.7f, m_SlotDstDuration = 0.3f;
    float m_SlotMoveDuration = 0.7f, m_SlotDeathDuration_1 = 0.2f, m_SlotDeathDuration_2 = 0.2f;
    float m_SlotJumpScaleDuration = 0.15f;
    Curve DEFAULT_ANI_CURVE, tpNormal, tpSpecial, tsNormal, tsSpecial, tsScaleUp, taDeath;  // special: of a jump

   private:
    static float AtSpeed(float seconds);
  };

  /// A unit of the strip, and the turns (from 1) that are its.
  struct HeroTurnData {
    static constexpr std::int32_t PLAYER_TEAM_NUM = 100000, ENEMY_TEAM_NUM = 200000;
    static std::int32_t GetHeroTurnSN(const PlayerBase* unit);  // 0 for none
    void Init(PlayerBase* unit);
    void ReloadTurnList();

    std::int32_t m_heroTurnSN = 0;
    Ref<PlayerBase> m_playerBase;
    std::vector<std::int32_t> turnList;
  };

  static inline Ref<HeroTurnManager> instance;
  static Ref<HeroTurnManager> GetInstance();  // logs an error when the scene has none

  void InitHeroTurnUI();
  void UpdateHeroTurnUI();  // a unit has been picked to act
  void ClearHeroTurnUI();
  void Skip();

  // --- Folding
  bool bShowHeroTurnUI() const { return m_bShow; }
  void OnClickClose();
  void OnOpen();
  void SetClickCloseStatus(bool bClick) { m_bClickCloseStatus = bClick; }
  void SetActiveCloseBtn(bool bActive);
  void SetActiveCloseBtnT() { SetActiveCloseBtn(true); }

  const HeroTurnUIConfig& UIConfig() const { return m_uiConfig; }
  Object* GetHeroSlotRect(std::int32_t nSlotIndex) const;  // or null
  Vec3 WatpointPos() const;                                // uncalled
  Vec3 WatpointScale() const;                              // uncalled
  void ShowSlotBG(bool bShow);                             // uncalled

  void OnCreate() override;
  void OnFirstFrame() override { FindObjects(); }
  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

  std::array<Ref<SlotHeroTurn>, slotCount> m_slotHeroTurnList;

 private:
  using TurnDatas = OrderedMap<std::int32_t, HeroTurnData>;
  using Positions = std::array<Ref<PlayerBase>, slotCount>;
  static Positions ConvertToPlayerArray(const TurnDatas& datas);
  static TurnDatas GetCurrentHeroTurnDatas();

  void FindObjects();
  void SetOpen(bool open);
  bool AddHeroTurnSlot(std::int32_t nTurn, PlayerBase* unit);
  static bool RemoveHeroTurnSlot(SlotHeroTurn* slot);   // it slides out
  static bool DestroyHeroTurnSlot(SlotHeroTurn* slot);  // it fades where it is
  bool MoveHeroTurnSlot(SlotHeroTurn* slot, std::int32_t toIndex);
  void RemoveAllSlots();
  Routine CatchUp();
  Routine UpdateTurnUI();
  bool PreprocessDeathEffect();
  bool PreprocessScaleupEffect();
  void PlayReposition();

  HeroTurnUIConfig m_uiConfig;
  std::vector<Ref<Object>> m_heroPosList;
  Ref<TweenPosition> m_tpHeroTurnUI;
  Ref<TweenAlpha> m_tcgaHeroTurnUI;
  Ref<Button> closeBtn;
  Ref<Object> m_slotHeroTurnParent, m_prefabItem;
  TurnDatas m_heroTurnDataDic;
  RoutineHandle m_crUpdateTurnUI;
  bool m_bShow = true, m_bClickCloseStatus = true, isFindObjects = false;
  bool updating_ = false;
  bool missedUpdate_ = false;  // it was hidden when the order changed
};
