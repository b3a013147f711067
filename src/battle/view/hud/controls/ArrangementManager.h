#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Component.h"

class Hex;
class Image;
class PlayerBase;
class SlotHeroCard;
class Text;

/// Before some battles the player may move his heroes between their places. The taps on the tiles are the map's.
class ArrangementManager : public Component {
 public:
  static inline Ref<ArrangementManager> instance;
  static Ref<ArrangementManager> GetInstance();  // logs an error when the scene has none

  /// Left untouched, the battle begins after a countdown.
  void StartArrangement();
  /// Once, however it is reached: the battle begins, and the deck keeps the places.
  void FinishArrangement();
  /// Around the look at the units.
  void StopArrangeMode();
  void RestartArrangeMode();

  void OnClickBattleStart();
  void OnClickAutoBattle();
  void OnSelectHex(Hex* hex);  // shows who stands there
  void UpdateHeroInfoUI(PlayerBase* selectUnit);

  void ShowArrangeUI(bool bShow);
  void ShowHeroInfoUI(bool bShow);
  void ShowArrangeTimerUI(bool bShow);
  void StopArrangeTimer();
  static std::string AutomaticSpriteName(std::int32_t n);

  void OnCreate() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Routine RunArrangeTimer();
  void SaveSlotOrder();

  RoutineHandle coArrangeTimer;
  Ref<Object> m_rfUIPanels, m_rfCounter, m_rfHeroInfo, m_autoIcon;
  Ref<Image> m_countIcon, m_heroElenemt, m_heroClass;
  Ref<SlotHeroCard> m_slotHeroCard;
  Ref<Text> m_heroName;
  bool arranging_ = false;
};
