/*
 * Measures how one download attempt is getting on and steps in when it is too slow. The
 * constructor notes the time and the pause count. While watching is switched on, GetProgress hands
 * the progress of an unfinished request to Watch, which keeps samples at least a second apart and
 * judges the speed over the span they cover.
 */
#include "data/resources/DownloadProgress.h"

#include <algorithm>
#include <cmath>

#include "core/log/ErrorReport.h"
#include "core/log/Log.h"
#include "core/settings/ServerStatus.h"
#include "engine/base/Format.h"

using namespace UtilFunction;

namespace {
bool IsWatched() { return checkRecordDelaySpeed >= 1 && checkRecordDelayTime > 0; }
}  // namespace

// isOnDevice_ is worked out from request_, so request_ has to stay declared before it in the
// class.
Parcelwright::DownloadProgress::DownloadProgress(const Download& download, std::uint32_t size, HttpRequest request)
    : bundleName(download.sourceName),
      seqNum(download.seqNum),
      tryCount(download.tryCount),
      nFileSize(size),
      beginLogTime(LogTime()),
      beginPauseCount(nPauseCount),
      request_(std::move(request)),
      isOnDevice_(request_.Url().empty()) {
  if (IsWatched()) listShowData.push_back({beginLogTime, 0});
}

float Parcelwright::DownloadProgress::GetProgress() {
  if (isOnDevice_) return 1;
  const float progress = request_.Progress();
  if (IsWatched() && !request_.Done()) Watch(progress);
  return progress;
}

void Parcelwright::DownloadProgress::Watch(float progress) {
  const float now = LogTime();
  const float seconds = listShowData.empty() ? 0 : now - listShowData.back().downLogTime;
  const float part = listShowData.empty() ? 0 : progress - listShowData.back().downProgress;
  if (listShowData.empty() || now - listShowData.front().downLogTime >= 1)
    listShowData.insert(listShowData.begin(), {now, progress});
  if (seconds >= checkRecordDelayTime) {
    const auto bytes = static_cast<std::uint32_t>(std::max(part, 0.0f) * static_cast<float>(nFileSize));
    // With nFileSize 10000000, a gain of 0.05 in 10 seconds is about 500000 bytes, so a speed of
    // about 50000 bytes a second.
    const float speed = seconds > 0.01f ? std::round(static_cast<float>(bytes) / seconds) : 0;
    if (speed <= static_cast<float>(checkRecordDelaySpeed)) {
      RecordLoadingStep({.step = -200 - seqNum,
                         .seconds = seconds,
                         .isDownload = true,
                         .fileName = bundleName,
                         .fileSize = bytes,
                         .pauseCount = nPauseCount - beginPauseCount,
                         .tryCount = tryCount,
                         .error = Format("error DownloadProgress , FileSize={0}, DownSize={1}, DownSpeed={2}, "
                                         "deltaTime={3:0.000}, deltaProgress={4:0.000}",
                                         nFileSize, bytes, speed, seconds, part)});
      // Emptied so that the next call starts a new span; otherwise the same slow stretch would be
      // reported again on each call.
      listShowData.clear();
      if (tryCount < checkRecordDelayTryCount) request_.Abort();
    }
  }
  // Enough samples for the span to reach checkRecordDelayTime: a delay of 20 keeps 21 samples,
  // whose ends lie at least 20 seconds apart.
  const auto most = static_cast<std::size_t>(std::max(10, checkRecordDelayTime + 1));
  if (listShowData.size() > most) listShowData.resize(most);
}
