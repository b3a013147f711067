#pragma once

#include "platform/SdkButtonMenu.h"

/// The second page of the SDK's buttons: policies, permissions and logins.
class VPAnotherMenuScript final : public SdkButtonMenu {
 protected:
  std::vector<Entry> Left() override;
  std::vector<Entry> Right() override;
  void OnRetryPurchase(const std::string& msg) override;  // also finishes it
};
