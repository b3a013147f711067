/*
 * Holds the build facts of two editions as static members of parallel structs and picks one by
 * inheritance: UserVersion::bundleVersion reads "1.11.001" because UserVersion derives from
 * UserVersion_jp. No object is needed. Both structs have to declare the same names, or a change of
 * base would break whoever uses the missing one.
 */
#pragma once

#include <cstdint>
#include <string>

/// What each edition calls itself, and the versions that its servers know.
struct UserVersion_jp {
  static inline const std::string productName = "Cendral";
  static inline const std::string bundleIdentifier = "com.cendral.global";
  static inline const std::string buildDate = "2020-06-30 11:30";
  static inline const std::string buildUserName = "Brell";
  static inline const std::int32_t bundleMarketCode = 43;
  static inline const std::string bundleVersion = "1.11.001";
  static inline const std::int32_t buildCount = 152;
  static inline const std::int32_t serverVersion = 2000121;
  static inline const std::string buildDefineSymbols = "NO_GPGS;";
  // Not const, unlike its counterpart in UserVersion_kr, so with that base an assignment through
  // UserVersion wouldn't compile. UserVersion inherits this very string, not a copy: a write
  // through either name shows in both, while the versions around it stay those of this edition.
  static inline std::string regionServer = "jp";  // only tests play another edition
  static inline const std::string assetVersion_QA_Android = "1.11.001";
  static inline const std::string assetVersion_QA_iOS = "1.11.001";
  static inline const std::string assetVersion_Live_Android = "1.11.001";
  static inline const std::string assetVersion_Live_iOS = "1.11.001";
};

struct UserVersion_kr {
  static inline const std::string productName = "Cendral";
  static inline const std::string bundleIdentifier = "com.cendral.kr";
  static inline const std::string buildDate = "2020-06-30 11:10";
  static inline const std::string buildUserName = "Brell";
  static inline const std::int32_t bundleMarketCode = 96;
  static inline const std::string bundleVersion = "1.23.001";
  static inline const std::int32_t buildCount = 356;
  static inline const std::int32_t serverVersion = 2000351;
  static inline const std::string buildDefineSymbols = "NO_GPGS;";
  static inline const std::string regionServer = "kr";
  static inline const std::string assetVersion_QA_Android = "1.23.001";
  static inline const std::string assetVersion_QA_iOS = "1.23.001";
  static inline const std::string assetVersion_Live_Android = "1.23.001";
  static inline const std::string assetVersion_Live_iOS = "1.23.001";
};

/// The edition of this build.
struct UserVersion : UserVersion_jp {};
