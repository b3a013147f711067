#pragma once

#include "ui/stack/RvController.h"

class SlotGachaInfoCard;

/// Tells what a summon brings. Payload: its ID.
class KxGamePopup_GachaInfo : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnButtonClose();
  void Describe(Fields& f) override;

 private:
  Ref<SlotGachaInfoCard> m_SlotGachaInfoCard;
};
