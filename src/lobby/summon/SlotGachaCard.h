#pragma once

#include <functional>

#include "engine/objects/Component.h"

class Image;
class Text;

/// One summon in the list of the summon screen.
class SlotGachaCard : public Component {
 public:
  struct GachaCardRow {
    Ref<Image> CardBG, ResourceIcon;
    Ref<Text> TitleText, PeriodText;
    Ref<Object> RedDot, Select;
    void Describe(Fields& f);
  };
  using ClickHandler = std::function<void(std::int32_t id)>;

  void SetCardData(std::int32_t id);
  void OnButton();
  bool CheckDisableHandler() const;  // the tutorial points at another card
  void OnFrame() override;
  void Describe(Fields& f) override;

  ClickHandler m_ClickHandler;
  bool IsUpdateSlot = false;

 private:
  void UpdateCardData();
  std::int32_t m_ID = 0;
  Ref<Object> m_Panel;
  GachaCardRow m_GachaCard;
};
