#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class Image;
class Text;

/// A product or a bonus as a small icon of the home screen, by its row of DataItem_shop.
class SlotHomeIconCard : public Component {
 public:
  std::int32_t m_nShopID = 0;
  std::int32_t m_nExpireTime = 0;  // server time; below 1: none

  void SetData(std::int32_t nShopID, std::int32_t nExpireTime);  // uncalled
  void UpdateItem();
  void OnButton();
  void OnEnable() override { UpdateItem(); }
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Image> m_BG, m_Icon, m_Effect;
  Ref<Text> m_TitleText, m_RemainTimeText;
  Ref<Object> m_RemainTimePanel;
};
