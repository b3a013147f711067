/*
 * Lets a list fill a tower's card, mark it, and take its clicks through slotClickHandler.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "modes/guildwar/towers/WarTowers.h"

class Image;
class Text;

/// A tower, with what it does now and at the next level.
class SlotGuildTowerCard : public Component {
 public:
  using SlotGuildTowerShowData = ::SlotGuildTowerShowData;

  void SetCardData(std::int32_t tower, std::int32_t level);
  void SetTowerLevel(std::int32_t skillLevel);
  void SetCardDisable(bool isDisable);
  bool IsDisabled() const;
  void SetButtonDisable();
  void SetChosen(bool isChosen);
  void OnClickSlotCard();

  // None until SetCardData has run. Each change of tower or level puts a new object here, so read
  // it afresh instead of keeping the pointer.
  Ptr<SlotGuildTowerShowData> slotShowData;
  // May be left empty; a click then does nothing.
  std::function<void()> slotClickHandler;
  void Describe(Fields& f) override;

 private:
  Ref<Object> panelButton, selectPanel, disable, buttonDisable;
  Ref<Image> icon;
  Ref<Text> nameText, summaryText, skillDesc_0, skillDesc_1, curLevelText;
};
