#pragma once

/// Which version of the SDK this bridge speaks.
struct VPVersion {
  static constexpr const char *VERSION = "1.8", *RELEASE_DATE = "161220";
};
