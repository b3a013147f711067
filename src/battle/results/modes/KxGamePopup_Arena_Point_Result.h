#pragma once

#include <cstdint>

#include "ui/stack/RvController.h"

class Animator;
class Text;
struct ArenaMatchUserData;

/// What a battle in the arena has done to the points of both sides.
/// Payload: [the opponent, the result, the player's points won, the opponent's, honour, gems, defence bonus, stars].
class KxGamePopup_Arena_Point_Result : public RvController {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

  void OnButtonClose();

 private:
  void StartLoading();
  void DrawPlayer();
  void DrawOpponent();
  Routine TouchDealyResult(float delay);

  Ref<Text> MyArenaPoint, OtherArenaPoint, MyArenaGetPoint, OtherArenaGetPoint, heroName, OtherheroName;
  Ref<Text> GetHonorPoint, GetGem, GetArenaStar, OtherBotMessage;
  Ref<Object> heroSkeloBase, OtherheroSkeloBase, OtherBotImage, AddDefenseBuffPointText, TouchMessageText;
  Ref<Animator> ResultAni;
  float TouchDelayTime = 1;

  Ptr<ArenaMatchUserData> m_sArenaMatchUserData;
  std::int32_t eResultType = 1;  // a _tagGAME_RESULT_TYPE
  std::int32_t m_nGetMyPoint = 0, m_nGetOtherPoint = 0, m_nGetHonorPoint = 0, m_nGetGem = 0, m_nGetArenaStar = 0;
  std::int32_t m_nGetAddDefenseBuffPoint = 0;
  bool isValidTryTouch = false;
};
