#pragma once

#include <cstdint>
#include <vector>

#include "events/common/EventPage.h"

class Button;
class SlotItemCard;

/// A box of prizes that tickets draw from, turn after turn.
class PrizeBoxPage : public EventPage {
 public:
  static constexpr std::int32_t countedTurns = 5, mostDraws = 10;
  static constexpr std::int32_t drawTimes = 21076, turnNumber = 21078;
  struct PrizeRow {
    Ref<SlotItemCard> Card;
    Ref<Text> CountText;
    void Describe(Fields& f);
  };
  void Describe(Fields& f) override;

 protected:
  void Draw() override;
  /// The button for several draws, once it is known how many there can be.
  virtual void DrawManyButton() = 0;

  Ref<Button> m_GachaButton10;
  std::int32_t m_nRemainGachaCount = 0;

 private:
  struct Box {
    std::int32_t total = 0, taken = 0, mainPrizesGone = 0;
  };
  Box DrawPrizes(std::int32_t turn);
  void OnButtonGacha1();
  void OnButtonGacha10();
  void OnButtonNextFlow();

  Ref<Text> m_FlowText, m_TicketAmountText, m_TotalRewardText;
  std::vector<PrizeRow> m_lPrizes;
  Ref<Button> m_GachaButton1, m_NextButton;
  std::int32_t movedOnFrom_ = 0;
};
