#pragma once

#include <vector>

#include "ui/stack/RvController.h"

class Toggle;

/// On which region's servers to play. Another one means a restart.
class KxGamePopup_Option_RegionServer : public RvController {
 public:
  void OnButtonOk();
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<Toggle>> listToggleMenu;  // named after the regions: "jp", "tw"
};
