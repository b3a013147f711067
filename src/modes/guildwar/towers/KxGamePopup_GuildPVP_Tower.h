#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "modes/guildwar/defence/stGuildPVPDeck.h"
#include "modes/guildwar/towers/WarTowers.h"
#include "ui/stack/RvController.h"

class Button;
class Image;
class SlotGuildTowerCard;
class Text;

/// Chooses a tower of a type, or raises the level that all of that type share. The payload: a ShowTowerData, the places
/// whose towers can't be chosen (a list of stGuildPVPDeck, or none), and whether it is there to raise.
class KxGamePopup_GuildPVP_Tower : public RvController {
 public:
  using ShowTowerData = ::ShowTowerData;

  void OnButtonLevelUp();
  void OnButtonDeckOK();
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void MakeTowerData(const std::vector<stGuildPVPDeck>& places);
  /// None: the towers can't rise any more.
  std::optional<std::int32_t> Cost() const;
  void ShowCardUpdate();
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t, const Value::List& params);

  Ref<SlotGuildTowerCard> cardTemplate;
  Ref<Object> listPanel, maxLevelDisable;
  Ref<Text> levelText, nextLevelText, costText, guildPointText;
  Ref<Image> typeIcon;
  Ref<Button> levelUpButton, confirmButton;
  Ptr<ShowTowerData> parmTowerData;
  std::vector<Ref<SlotGuildTowerCard>> listGuildTowerCard;
  Ref<SlotGuildTowerCard> selected_;
  bool isUpgradeMode = false;
};
