#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Image;
class Text;

/// Counts down the turns that the player has, shows the battle's short tips and the time played. A part of the HUD
/// (layout "TurnManager"); it counts without its widgets too.
class TurnManager : public Component {
 public:
  static constexpr Color orange{1, 0.7019608f, 0.05490196f}, red{1, 0.44f, 0.42f};

  static const Ref<TurnManager>& GetInstance() { return instance; }

  std::int32_t m_nRemainTurn = 30, m_nInitTurn = 30;
  std::int32_t m_nUsedRoundTurn = 0;  // of the player, in this round
  Ref<Object> m_tfTurnPanel, PlayTimePanel;
  Ref<Text> m_sTextObject, m_sIngameText, PlayTimeText;
  Ref<Image> m_sTurnIcon;  // also hosts the fades of the tip
  Ref<Image> m_sIngameTipBG, m_sIngameTipIcon;

  // --- flow/turns/TurnManager.cpp
  void InitTurnUI();
  void SetRemainTurn(std::int32_t nRemainTurn);
  std::int32_t GetRemainTurn() const { return m_nRemainTurn; }
  /// Counts the start of a turn, after the battle's end check. Only the player's use one up.
  void TurnOver(bool bMyteam);
  void DrawIngameTip(const std::string& sTip, Color colorParam);
  void DisibleIngameTip();
  void OnClickPlayTimeUI();

  void OnCreate() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDisable() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;

 private:
  void UseTurn();
  void ShowCount(std::int32_t turnsLeft);

  static inline Ref<TurnManager> instance;
};
