#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "net/requests/ShopList.h"
#include "ui/stack/RvController.h"

class ScrollView;
class SlotShopCard;
class Text;
class Toggle;

/// What guild points buy for the player, and guild coins for the guild. The payload is the shop to begin with.
class KxGamePopup_Guild_Shop : public RvController {
 public:
  void OnTab_0(bool isOn);
  void OnTab_1(bool isOn);
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  bool IsMasterShop() const;
  void Choose(_tagSHOPTYPE shop);
  void MakeList();
  void ShowPoints();
  /// Purchases tell what was bought in place of a result.
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t shopID, const Value::List&);

  std::vector<Ref<Toggle>> m_TabMenu;
  Ref<ScrollView> m_ScrollRect;
  Ref<SlotShopCard> m_SlotShopCard;
  Ref<Object> m_MasterDescPanel, emptyPanel, m_Keeper;
  Ref<Text> m_GuildPointText, m_ConquestPointText;
  _tagSHOPTYPE m_SelectTabMenu = _tagSHOPTYPE::GUILDSHOP;
};
