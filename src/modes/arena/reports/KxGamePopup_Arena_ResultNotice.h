#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

/// Who has attacked the player since his last visit. They are told only once.
class KxGamePopup_Arena_ResultNotice : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnHide() override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> heroSkeloBase;
};
