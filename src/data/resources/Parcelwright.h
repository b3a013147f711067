#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/objects/Component.h"

class Bundle;
class HttpRequest;

/// What "Versions.txt" says of a bundle.
struct VersionBundleData {
  std::string bundleName;
  std::uint32_t version = 0, crc = 0, size = 0;
};

/// Downloads the bundles and keeps them open. Those that are on the device with the version and checksum of the
/// versions file are opened without a download.
///
/// One component, made by the scene of the download; it lives until the application ends. Switched off, it closes all.
class Parcelwright : public Component {
 public:
  /// None before the download's scene.
  static Parcelwright* Instance();
  static constexpr std::int64_t largestList = 4 << 20;             // bytes of a list of bundles or servers
  static constexpr const char* storageFault = "Download_storage";  // so begins an error that is not the line's
  /// The beginning of a text from outside, for a log.
  static std::string Excerpt(const std::string& text) { return text.substr(0, 200); }

  enum _tagResBundleType : std::int32_t {
    WebDown,          // the only one in which bundles are compared and loaded
    StreamingAssets,  // the versions file comes with the application
    NoResBundle,
    IncludeResBundle
  };
  _tagResBundleType StatusResBundleType = WebDown;

  using Versions = OrderedMap<std::string, VersionBundleData>;
  static Versions* BundleVersionData();  // of this run; null without an instance
  static OrderedMap<std::string, Ref<Bundle>>& Bundles();
  /// Scenes in open bundles: "bundle/path" by name. Null without an instance.
  static OrderedMap<std::string, std::string>* SceneAssetBundle();
  /// The layout that a downloaded bundle has for the scene, which goes before a built-in one; null when there is none.
  static Object* SceneInBundle(const std::string& scene);

  // --- Addresses: "base/region_jp/Live", then "1.11.001/Android/Versions.txt"
  std::string BundlesBaseUrlWeb() const;
  void SetBundlesBaseUrlWeb(const std::string& address);  // its base
  std::string BundlesBaseUrlVersions();
  void SetBundlesBaseUrlVersions(std::string folder) { _assetVersion = std::move(folder); }
  const std::string& BundlesBasePathType() const { return _bundlesBasePathType; }
  void SetBundlesBasePathType(const std::string& type);
  std::string GetBundlesBasePath();
  static std::string CurrentPlatformString();

  /// What every request tells the servers between: don't answer from what you have kept.
  std::vector<std::pair<std::string, std::string>> RequestHeaders() const;

  // --- The versions file
  using TextCall = std::function<void(const std::string&)>;
  /// False and a call of `error` when the text is damaged or names a bundle twice; the table is empty then.
  static bool ReadBundleVersion(const std::string& result, Versions& table, const TextCall& error);
  static void DownloadVersions(TextCall finished, TextCall error);

  // --- One bundle
  class Progress {
   public:
    virtual ~Progress() = default;
    virtual float GetProgress() = 0;  // 0..1
  };
  class DownloadProgress;
  struct Download {
    std::string sourceName;
    std::int32_t seqNum = 0;  // its place in the run
    std::function<void(Bundle*)> finished;
    TextCall error;                                                         // after the last attempt
    std::function<void(std::shared_ptr<DownloadProgress>)> actionProgress;  // each attempt has its own
    std::int32_t tryCount = 0;
  };
  static void DownloadBundleTry(Download download);

  static void UnloadBundle(const std::string& name, bool unloadAssets);
  void UnloadAllBundles(bool unloadAssets);
  void UnloadAllVersions();

  std::int32_t MaxTryCount = 20;
  float WaitTryTime = 0.5f;  // seconds before a further attempt
  bool DisableHTTPServerCache = true;
  std::string CacheDebugPragma;  // what makes the servers between tell why they answered; in place of "no-cache"
  OrderedMap<std::int32_t, std::string> dicNewDownload;  // what this run really downloads, by its place in the list

  void OnCreate() override;
  void OnDisable() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;

 private:
  std::string AddressOf(const std::string& file);
  HttpRequest Request(const std::string& file, std::int64_t maxBytes, std::string toFile = {});
  Routine DownloadVersionsCoroutine(TextCall finished, TextCall error);
  Routine DownloadBundleTryCoroutine(Download download);
  void TryAgain(Download download, const std::string& fault);
  static void RestoreShader(const Bundle& bundle);

  Versions _bundleVersionData;
  OrderedMap<std::string, Ref<Bundle>> _bundles;
  OrderedMap<std::string, std::string> _sceneBundle;
  std::string _assetVersion, _bundlesBasePathType;
};
