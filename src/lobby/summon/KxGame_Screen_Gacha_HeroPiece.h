#pragma once

#include "engine/objects/Component.h"

class InvenItemList;
struct ItemShowData;

/// The pieces of heroes that the player holds: a tab of the summon screen, and the page of "KxGamePopup_HeroPiece".
class KxGame_Screen_Gacha_HeroPiece : public Component {
 public:
  bool StatusSell() const { return isSelling_; }  // uncalled
  void StatusSell(bool isSelling);                // uncalled

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void MakeInvenList();
  void CallbackClickItem(const Ptr<ItemShowData>& showData);
  void HandleEventManagerCheckInvenUpdate(std::int32_t id, const Value::List& listParams);

  Ref<InvenItemList> invenItemList;
  Ref<Object> m_EmptyPanel, m_BalloonPanel;
  bool isGachaPiece = false, isItemUpdate = true, isSelling_ = false;
};
