#pragma once

#include "platform/SdkButtonMenu.h"

/// The first page of the SDK's buttons: start, pages and purchases.
class VPMenuScript final : public SdkButtonMenu {
 public:
  static void Init();

 protected:
  std::vector<Entry> Left() override;
  std::vector<Entry> Right() override;
};
