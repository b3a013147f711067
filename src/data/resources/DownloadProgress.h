#pragma once

#include <vector>

#include "data/resources/Parcelwright.h"
#include "engine/device/Http.h"

/// One attempt at one bundle. Asked every frame while it is shown, it also watches the speed: too slow an attempt is
/// reported and, the first few times, ended, so that the next begins.
class Parcelwright::DownloadProgress : public Parcelwright::Progress {
 public:
  /// Without a request the bundle was on the device.
  DownloadProgress(const Download& download, std::uint32_t size, HttpRequest request);
  float GetProgress() override;

  const std::string bundleName;
  const std::int32_t seqNum, tryCount;
  const std::uint32_t nFileSize;  // from the versions file; 0: unknown
  const float beginLogTime;
  const std::int32_t beginPauseCount;

 private:
  struct stShowData {
    float downLogTime, downProgress;
  };
  void Watch(float progress);
  HttpRequest request_;
  bool isOnDevice_;
  std::vector<stShowData> listShowData;  // the newest first
};
