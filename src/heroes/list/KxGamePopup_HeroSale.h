#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Fields;
class Object;
class Text;
struct HeroShowData;

/// The last look at heroes before they are sold. The payload is a list of them, or a list of that and a callback for
/// when the request has left.
class KxGamePopup_HeroSale : public RvController {
 public:
  static constexpr std::int32_t maxSellCount = 10;
  /// Whether the player keeps enough heroes after selling so many; if not, the player is told.
  static bool CheckEnoughLeft(std::int32_t sold);

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void MakeHeroItem();
  void HandleEventManagerCheckHeroReached(std::int32_t, const Value::List&);
  void SendHeroSellPacket();
  void OnOkButton();
  void OnCancelButton() { CloseThis(); }

  Ref<Object> slotHeroCard;
  std::vector<Ref<Object>> listHeroContent;
  Ref<Text> SellMoney;
  std::vector<Ptr<HeroShowData>> m_sSelectHeroData;
  Value callbackHandler;
};
