/*
 * Measures, formats and frees memory for the log, the reports and an on-screen label. The figures
 * come from the engine's assets and the bundle cache, not from the whole process. GetMemorySize
 * gives them a readable unit and serves the other functions here and the mail header.
 * strShowMemory works in one thread alone and returns an empty text elsewhere.
 */
#include "core/log/Memory.h"

#include <malloc.h>

#include <algorithm>
#include <cmath>
#include <thread>

#include "core/log/Log.h"
#include "core/settings/Region.h"
#include "core/settings/UserVersion.h"
#include "engine/assets/Assets.h"
#include "engine/device/Device.h"
#include "engine/widgets/Text.h"

namespace {
const std::thread::id measuringThread = std::this_thread::get_id();
constexpr double megabyte = 1 << 20;

std::int64_t AssetBytes() { return static_cast<std::int64_t>(Assets::TotalBytes()); }
std::string FirstLetter(const std::string& text, const char* otherwise) {
  return text.empty() ? otherwise : text.substr(0, 1);
}
}  // namespace

void UtilFunction::ClearMemory() {
  const std::string before = IsDebugTime ? strShowMemory() : std::string();
  Assets::ReleaseUnused();
  if (IsDebugTime) Log(" ---> DebugLoadTime, UtilFunction::ClearMemory(), beforeMemory=, showMemory=" + before);
}

// With 0 the allocator keeps no reserve at the top of the heap and returns what free memory it can
// to the system.
void UtilFunction::GiveBackFreeMemory() { malloc_trim(0); }

std::string UtilFunction::GetMemorySize(std::int64_t bytes, bool ceiling) {
  static constexpr const char* units[] = {"Byte", "KB", "MB", "GB", "TB"};
  float value = static_cast<float>(bytes);
  std::size_t unit = 0;
  // Stops at the last unit, so huge values stay in TB. 1536 bytes are divided once and give "1.500
  // KB", or "2 KB" with ceiling. Below 1024 the whole number is printed without decimals.
  for (; unit < 4 && value >= 1024; ++unit) value /= 1024;
  if (unit == 0) return Format("{0:#,0} {1}", bytes, units[0]);
  return ceiling ? Format("{0:#,0} {1}", std::ceil(value), units[unit]) : Format("{0:#,0.000} {1}", value, units[unit]);
}

std::string UtilFunction::strBuildCount() {
  // Build 12 with server type "qa", region "kr" and platform "Android" gives "12qkA". An empty
  // region leaves a blank in its place, while the other two just vanish.
  std::string label = Format("{0}{1}{2}{3}", UserVersion::buildCount, FirstLetter(ServerType(), ""),
                             FirstLetter(Region_Server(), " "), FirstLetter(Device::ReportedPlatform(), ""));
  if (isConsoleLog) label += Format("_{0}", GetDebugGameServerNo());
  return label;
}

std::string UtilFunction::strShowMemory() {
  // A line logged in another thread, such as the one that mails, gets no memory figure.
  if (std::this_thread::get_id() != measuringThread) return {};
  std::string text = Format("{0:#,0}", AssetBytes());
  if (const std::int64_t used = BundleCache::BytesUsed(); used > 0)
    text += Format(", SpaceOccupied : {0:#,0.000 MB}", static_cast<double>(used) / megabyte);
  return text;
}

std::string UtilFunction::getCurrentMemory() {
  return "Memory=" + GetMemorySize(AssetBytes(), false) +
         ", spaceOccupied=" + GetMemorySize(BundleCache::BytesUsed(), false);
}

Routine UtilFunction::showTotalMemory(Ref<Text> label) {
  Log(Format("showTotalMemory(), SpaceOccupied : {0:#,0 MB}",
             static_cast<double>(BundleCache::BytesUsed()) / megabyte));
  // The label is tested again after each second, so the routine ends by itself once the label is
  // gone.
  while (label) {
    label->SetText(Device::SystemText() + " : " + strShowMemory());
    co_await Seconds(1);
  }
}

void UtilFunction::LogSceneMemory(int maxCount) {
  if (!IsDebugLog) return;
  std::vector<Assets::Loaded> assets = Assets::List();
  std::erase_if(assets, [](const Assets::Loaded& asset) {
    return asset.type != "Texture" && asset.type != "Material" && asset.type != "Mesh" && asset.type != "SoundClip";
  });
  // Largest first, so the limit below cuts off the smallest. Assets of equal size keep their
  // order.
  std::ranges::stable_sort(assets, std::greater(), &Assets::Loaded::bytes);
  const int count = static_cast<int>(assets.size());
  // A limit below 1 means 100, and no limit exceeds the number of assets: 0 with 30 assets gives
  // 30.
  maxCount = std::min(maxCount < 1 ? 100 : maxCount, count);
  Log(Format("---------- LogSceneMemory... #Start count={0}, maxCount={1}", count, maxCount));
  int written = 0;
  std::int64_t total = 0;
  for (int i = 0; i < maxCount; ++i) {
    const Assets::Loaded& asset = assets[static_cast<std::size_t>(i)];
    // Such an asset still uses up its place. The numbers in the log then have gaps, and memCount
    // can be lower than maxCount.
    if (asset.name.starts_with("d_")) continue;
    total += static_cast<std::int64_t>(asset.bytes);
    ++written;
    std::string line =
        Format("--- LogSceneMemory #{0}, {1} : {2} / Mem : {3:#,0}Bytes / Total : {4}", i + 1, asset.type,
               asset.name.empty() ? asset.type : asset.name, asset.bytes, GetMemorySize(total, false));
    if (const Texture* texture = dynamic_cast<const Texture*>(asset.asset))
      line += Format(", Tex2D [{0},{1}] {2}", texture->Width(), texture->Height(),
                     texture->HasAlpha() ? "RGBA32" : "RGB24");
    Log(line);
  }
  Log(Format("---------- LogSceneMemory... #End memCount={0}, memTotal={1}", written, GetMemorySize(total, false)));
}
