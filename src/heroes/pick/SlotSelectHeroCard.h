#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class Fields;
class Object;
class SlotItemCard;
class Text;

/// One of the rewards to choose from, with the share of players who took it.
class SlotSelectHeroCard : public Component {
 public:
  using ClickHandler = std::function<void(std::int32_t selectID)>;

  void SetCardData(std::int32_t ItemID, float Percent, std::int32_t SelectID);
  void SetPercentColor(const std::string& sHexString);
  void SetSelect(bool isSelect);
  void OnButton();
  void Describe(Fields& f) override;

  ClickHandler m_ClickHandler;
  std::int32_t m_SelectID = 0, m_ItemID = 0;

 private:
  Ref<Object> m_Panel, SelectImage;
  Ref<SlotItemCard> sSlotItemCard;
  Ref<Text> PercentText;
};
