#pragma once

#include <string>

#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Image;
class Text;
struct GMEventData;

/// A bonus, of an event or of an item: what it gives, and when.
class SlotBuffEventCard : public Component {
 public:
  struct CardRow {
    Ref<Image> Icon;
    Ref<Text> TitleText, DescText, RemainTimeText, PeriodText;
    Ref<Object> ActivePanel, ActiveEffect, BuyButton, TimeInfoButton, PeriodPanel;
    void Describe(Fields& f);
  };
  /// An event, or a record with nothing but the type of an item's bonus. It counts as seen from then on.
  void SetCardData(const Ptr<GMEventData>& sData);
  /// A line for each window of the day, on the player's clock.
  static std::string OpenHours(const GMEventData& event);

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  bool IsOfItem() const;
  void UpdateCard();
  void ShowItemTime();
  void ShowEventTime(bool isActive);
  void OnBuyButton();
  void OnTimeInfoButton();

  CardRow m_CardRow;
  Ptr<GMEventData> m_sGMEventData;
};
