/*
 * Fetches the list of bundles and then the bundles themselves, and keeps the open ones with an
 * index of their scenes. DownloadVersions fills the version table, from which a later download
 * takes the version, checksum and size of its bundle. DownloadBundleTry closes any open copy and
 * starts a coroutine that takes the file from the cache or the server, opens it and registers it;
 * a failed attempt comes back through TryAgain until MaxTryCount is reached. The state belongs to
 * the one registered instance, which the static methods reach through downloader.
 */
#include "data/resources/Parcelwright.h"

#include <filesystem>

#include "core/log/ErrorReport.h"
#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/ServerStatus.h"
#include "core/settings/UserVersion.h"
#include "data/resources/DownloadProgress.h"
#include "data/table/TableBase.h"
#include "engine/assets/Assets.h"
#include "engine/assets/BundleCheck.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/device/Device.h"
#include "engine/objects/App.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(Parcelwright);

using UtilFunction::LogWarning;

namespace {
constexpr const char* versionsFile = "Versions.txt";
// DownloadFile writes this prefix and DeleteUnfinished looks for it, so both must go on using the
// same one.
constexpr const char* unfinished = "download-";
// 268435456 bytes, the limit for a bundle whose size is not known from the list.
constexpr std::int64_t largestUnlisted = 256 << 20;
// The first instance created; set in OnCreate and reset in OnDestroy.
Ref<Parcelwright> downloader;

std::string ServerFolder() {
  const std::string type = UtilFunction::ServerType();
  return type == "None" ? "QA" : type;
}

/// Where a download lies until it is known to be whole.
std::string DownloadFile() {
  // The count keeps parallel downloads apart within a run: download-1, download-2 and so on. It
  // starts over in the next run, which is why OnCreate deletes leftovers first.
  static int count = 0;
  return Files::Home() + "/" + unfinished + std::to_string(++count);
}

/// What a run that was killed has left.
void DeleteUnfinished() {
  // With an error code the directory functions report a fault instead of throwing, so an
  // unreadable folder just ends the loop.
  std::error_code fault;
  for (std::filesystem::directory_iterator at(Files::Home(), fault), end; !fault && at != end; at.increment(fault))
    if (at->path().filename().string().starts_with(unfinished)) Files::Delete(at->path());
}
}  // namespace

Parcelwright* Parcelwright::Instance() { return downloader; }

void Parcelwright::OnCreate() {
  // A second instance destroys itself and leaves the first registered. The checks in OnDisable and
  // OnDestroy keep its end from touching the first one's bundles.
  if (downloader && downloader != this) return Object::Destroy(object);
  downloader = this;
  DeleteUnfinished();
  if (!object->Parent()) object->KeepAcrossLoads();
}

void Parcelwright::OnDisable() {
  // Unloading goes through downloader, so it has to happen before OnDestroy resets that.
  if (downloader == this) UnloadAllVersions();
}

void Parcelwright::OnDestroy() {
  if (downloader == this) downloader.Reset();
}

void Parcelwright::Describe(Fields& f) {
  FIELDS(f, MaxTryCount, WaitTryTime, DisableHTTPServerCache, CacheDebugPragma);
}

Parcelwright::Versions* Parcelwright::BundleVersionData() {
  return downloader ? &downloader->_bundleVersionData : nullptr;
}
// Needs a registered instance, unlike BundleVersionData and SceneAssetBundle, which give null
// without one.
OrderedMap<std::string, Ref<Bundle>>& Parcelwright::Bundles() { return downloader->_bundles; }
OrderedMap<std::string, std::string>* Parcelwright::SceneAssetBundle() {
  return downloader ? &downloader->_sceneBundle : nullptr;
}

// --- Addresses

std::string Parcelwright::BundlesBaseUrlWeb() const {
  std::string base = UtilFunction::Region_BundlesBaseUrlDown();
  // The format adds its own slash. For region kr and server type None the address ends in
  // /region_kr/QA.
  if (base.ends_with('/')) base.pop_back();
  return Format("{0}/region_{1}/{2}", base, UtilFunction::Region_Server(), ServerFolder());
}

void Parcelwright::SetBundlesBaseUrlWeb(const std::string& address) {
  UtilFunction::SetRegion_BundlesBaseUrlDown(address);
}

std::string Parcelwright::BundlesBaseUrlVersions() {
  // The first answer is kept, so region and server type have to be settled before the first call;
  // a later change to them has no effect while _assetVersion is filled.
  if (!_assetVersion.empty()) return _assetVersion;
  const bool isKorean = UtilFunction::Region_Server() == "kr", isLive = ServerFolder() == "Live";
  const std::string platform = CurrentPlatformString();
  if (platform == "Android")
    _assetVersion = isKorean
                        ? isLive ? UserVersion_kr::assetVersion_Live_Android : UserVersion_kr::assetVersion_QA_Android
                    : isLive ? UserVersion_jp::assetVersion_Live_Android
                             : UserVersion_jp::assetVersion_QA_Android;
  if (platform == "iOS")
    _assetVersion = isKorean ? isLive ? UserVersion_kr::assetVersion_Live_iOS : UserVersion_kr::assetVersion_QA_iOS
                    : isLive ? UserVersion_jp::assetVersion_Live_iOS
                             : UserVersion_jp::assetVersion_QA_iOS;
  // Reached on platforms other than Android and iOS, and when the chosen constant is empty.
  if (_assetVersion.empty()) _assetVersion = "0.00.000";
  return _assetVersion;
}

void Parcelwright::SetBundlesBasePathType(const std::string& type) {
  // Traced before the assignment, so that the line shows both the old value and the new one.
  Trace(
      " ---> DebugLoadTime, name=Parcelwright::BundlesBasePathType(), ServerTypeName={0}, BundlesBasePathType={1}, "
      "value={2}, Setting_DownloadStartCount={3}",
      UtilFunction::ServerType(), _bundlesBasePathType, type,
      PlayerPrefManager::Instance()->Setting_DownloadStartCount());
  _bundlesBasePathType = type;
}

std::string Parcelwright::CurrentPlatformString() {
  const std::string& platform = Device::ReportedPlatform();
  if (platform.starts_with("OSX")) return "macOS";
  if (platform.starts_with("Windows")) return "Windows";
  return platform == "iOS" || platform == "Android" ? platform : "unknown";
}

std::string Parcelwright::GetBundlesBasePath() {
  if (StatusResBundleType == StreamingAssets) return "file://" + Assets::Folder();
  return Format("{0}/{1}", BundlesBaseUrlWeb(), BundlesBaseUrlVersions());
}

/// What comes with the application is for one platform only.
std::string Parcelwright::AddressOf(const std::string& file) {
  const std::string folder = StatusResBundleType == StreamingAssets ? "/" : "/" + CurrentPlatformString() + "/";
  return GetBundlesBasePath() + folder + file;
}

std::vector<std::pair<std::string, std::string>> Parcelwright::RequestHeaders() const {
  std::vector<std::pair<std::string, std::string>> headers;
  if (DisableHTTPServerCache) headers = {{"Cache-Control", "no-cache, no-store, must-revalidate"}, {"Expires", "0"}};
  // A CacheDebugPragma of its own is sent even when caching is allowed, and takes the place of
  // no-cache when it isn't.
  if (!CacheDebugPragma.empty() || DisableHTTPServerCache)
    headers.emplace_back("Pragma", CacheDebugPragma.empty() ? "no-cache" : CacheDebugPragma);
  return headers;
}

HttpRequest Parcelwright::Request(const std::string& file, std::int64_t maxBytes, std::string toFile) {
  // Reading local files is allowed only for StreamingAssets, the one mode in which
  // GetBundlesBasePath gives a file address.
  return HttpRequest::Get(AddressOf(file), {.headers = RequestHeaders(),
                                            .timeoutSeconds = UtilFunction::checkWebRequestTimeout,
                                            .toFile = std::move(toFile),
                                            .maxBytes = maxBytes,
                                            .mayReadFiles = StatusResBundleType == StreamingAssets});
}

// --- The versions file

bool Parcelwright::ReadBundleVersion(const std::string& result, Versions& table, const TextCall& error) {
  // All or nothing: the table is emptied first and again after a fault, so callers see either the
  // complete list or an empty one. The old list is gone even when the new one can't be read.
  table.Clear();
  Json json;
  std::string fault, message;
  std::int32_t step = 0;
  if (Trim(result).empty()) {
    step = -983;
    message = "*** Warning Parcelwright::ReadBundleVersion() Unable to parse version JSON: " + Excerpt(result);
  } else {
    if (Json::Parse(result, json, &fault) && !json["bundles"].IsList()) fault = "it lists no bundles";
    for (const Json& entry : json["bundles"].Items()) {
      const auto number = [&](const char* member) { return static_cast<std::uint32_t>(entry[member].Int64()); };
      VersionBundleData bundle{entry["bundleName"].Text(), number("version"), number("crc"), number("size")};
      // The first fault is the one reported, and nothing more is added after it. One name listed
      // twice rejects the whole list.
      if (fault.empty() && !table.Add(bundle.bundleName, bundle)) fault = bundle.bundleName + " is listed twice";
    }
    if (fault.empty()) return true;
    table.Clear();
    step = -982;
    message = "*** Error Parcelwright::ReadBundleVersion() Exception=" + fault + ", result=" + Excerpt(result);
  }
  LogWarning(message);
  UtilFunction::RecordLoadingStep({.step = step,
                                   .isDownload = true,
                                   .fileName = versionsFile,
                                   .pauseCount = UtilFunction::nPauseCount,
                                   .error = message});
  if (error) error(message);
  return false;
}

void Parcelwright::DownloadVersions(TextCall finished, TextCall error) {
  // One of the two callbacks is called at the end, without a check that it is set, so both have to
  // be given.
  downloader->Start(downloader->DownloadVersionsCoroutine(std::move(finished), std::move(error)));
}

Routine Parcelwright::DownloadVersionsCoroutine(TextCall finished, TextCall error) {
  const float begin = UtilFunction::LogTime();
  const std::int32_t pauses = UtilFunction::nPauseCount;
  const HttpRequest request = Request(versionsFile, largestList);
  co_await request.Finished();

  UtilFunction::LoadingStep step{.step = 981,
                                 .seconds = UtilFunction::LogTime() - begin,
                                 .isDownload = true,
                                 .fileName = versionsFile,
                                 .fileSize = static_cast<std::uint32_t>(request.Body().size()),
                                 .pauseCount = UtilFunction::nPauseCount - pauses};
  if (!request.Succeeded()) {
    step.step = -981;
    step.error = "*** Error DownloadVersionsCoroutine(),\n wr.error=" + request.Error() + "\n wr.url=" + request.Url();
    LogWarning(step.error);
  }
  // Recorded before the list is read. A reply that arrives but can't be used therefore leaves 981,
  // followed by -982 or -983.
  UtilFunction::RecordLoadingStep(step);
  constexpr int notFound = 404;  // the list of this version is gone for good; all else may pass
  const auto fail = [&](const std::string& why) {
    // Only a 404 goes out without the Download_versions prefix, which lets the receiver tell it
    // from faults worth another try. A list that arrived but couldn't be read gets the prefix too.
    error(request.Status() == notFound ? why : "Download_versions " + why);
  };
  if (!request.Succeeded())
    fail(step.error);
  else if (ReadBundleVersion(request.Body(), _bundleVersionData, fail))
    finished(request.Body());
}

// --- One bundle

void Parcelwright::DownloadBundleTry(Download download) {
  // Covers what unloading or starting throws; a failed transfer is handled by TryAgain instead.
  // The coroutine gets a copy of the download because the catch block still needs it.
  try {
    UnloadBundle(download.sourceName, true);
    downloader->Start(downloader->DownloadBundleTryCoroutine(download));
  } catch (const std::exception& exception) {
    // Without a downloader the limit is 0, so the error callback is called at once.
    const std::int32_t count = ++download.tryCount, most = downloader ? downloader->MaxTryCount : 0;
    LogWarning(
        Format("*** Error Parcelwright::DownloadBundleTry() #2, bundle={0}, seqNum={1}, tryCount={2}, "
               "MaxTryCount={3}, Exception={4}",
               download.sourceName, download.seqNum, count, most, exception.what()));
    if (count < most) return DownloadBundleTry(std::move(download));
    download.error(
        Format("Download_error bundle={0}, tryCount={1}, Exception={2}", download.sourceName, count, exception.what()));
  }
}

Routine Parcelwright::DownloadBundleTryCoroutine(Download download) {
  const std::string name = download.sourceName;
  if (download.tryCount > 0) co_await Seconds(WaitTryTime);
  const float begin = UtilFunction::LogTime();
  const std::int32_t pauses = UtilFunction::nPauseCount;
  const VersionBundleData* listed = _bundleVersionData.Find(name);
  // Copied because the version table may be cleared or filled anew during the waits below. After
  // this line listed is only tested for null, not read through.
  const VersionBundleData known = listed ? *listed : VersionBundleData();
  const auto version = static_cast<std::int32_t>(known.version);

  while (listed && !BundleCheck::Stored(name, version, known.crc)) co_await NextFrame();
  // Only a listed bundle has a version and checksum to look it up by. An empty file means that it
  // has to be downloaded.
  std::string file = listed ? BundleCache::Find(name, version, known.crc) : std::string(), fault;
  HttpRequest request;
  if (file.empty()) {
    const std::string downloaded = DownloadFile();
    // A listed size of 5000000 is also the most that is accepted; a size of 0 falls back to
    // largestUnlisted, as for an unlisted bundle.
    request = Request(name, known.size > 0 ? known.size : largestUnlisted, downloaded);
    if (download.actionProgress)
      download.actionProgress(std::make_shared<DownloadProgress>(download, known.size, request));
    co_await request.Finished();
    while (listed && request.Succeeded() && !BundleCheck::Downloaded(downloaded)) co_await NextFrame();
    // An unlisted bundle is opened straight from its download file, a listed one from the cache.
    // If storing fails, file stays empty and the check after opening sets the fault.
    if (!request.Succeeded())
      fault = "#23, " + request.Error();
    else if (!listed)
      file = downloaded;
    else if (BundleCache::Store(name, version, known.crc, downloaded))
      file = BundleCache::Find(name, version, known.crc);
  } else if (download.actionProgress) {
    // The request is still the empty one here, which DownloadProgress takes to mean that the
    // bundle is on the device, and so reports 1.
    download.actionProgress(std::make_shared<DownloadProgress>(download, known.size, request));
  }
  const Ref<Bundle> bundle = file.empty() ? nullptr : Bundle::Open(file, name);
  if (!listed && !file.empty()) Files::Delete(file);  // nothing tells whether it is still the newest; open it stays
  // Nothing could be opened although no transfer fault was noted. The cached copy is dropped
  // before the retry, since that looks in the cache first.
  if (!bundle && fault.empty()) {
    BundleCache::Drop(name);
    fault = Format(
        "#24, Error loading bundle, probably another bundle with same files is already loaded., seqNum={0}, "
        "tryCount={1}, nSize={2}, nDownSize={3}",
        download.seqNum, download.tryCount, known.size, request.BytesReceived());
  }
  if (!fault.empty()) fault += "\n wr.url=" + (request.Url().empty() ? file : request.Url());

  bool isNew = false;
  for (const auto& [place, fresh] : dicNewDownload) isNew = isNew || fresh == name;
  // For seqNum 7 a success is step 7 and a failure -107; DownloadProgress reports a slow attempt
  // of the same bundle as -207.
  UtilFunction::RecordLoadingStep({.step = fault.empty() ? download.seqNum : -100 - download.seqNum,
                                   .seconds = UtilFunction::LogTime() - begin,
                                   .isDownload = isNew,
                                   .fileName = name,
                                   .fileSize = known.size,
                                   .fullDownload = dicNewDownload.Count(),
                                   .pauseCount = UtilFunction::nPauseCount - pauses,
                                   .tryCount = download.tryCount,
                                   .error = fault});
  if (request.IsStorageFault()) {  // trying again won't make room
    LogWarning("*** Error Parcelwright::DownloadBundleTryCoroutine() " + fault);
    download.error(Format("{0} bundle={1}, error={2}", storageFault, name, fault));
    co_return;
  }
  // TryAgain takes over the download, so the coroutine has to end here and not use it again.
  if (!fault.empty()) {
    TryAgain(std::move(download), fault);
    co_return;
  }
  RestoreShader(*bundle);
  // Registered before TableBase::TryAgain and the finished callback, so that code run from either
  // finds the bundle in Bundles().
  _bundles.Set(name, bundle);
  TableBase::TryAgain();
  co_await Seconds(0.1f);
  download.finished(bundle);
}

void Parcelwright::TryAgain(Download download, const std::string& fault) {
  LogWarning(
      Format("*** Error Parcelwright::DownloadBundleTryCoroutine() #25 bundleName={0}, seqNum={1}, "
             "tryCount={2}, MaxTryCount={3}, {4}",
             download.sourceName, download.seqNum, download.tryCount, MaxTryCount, fault));
  // With a MaxTryCount of 3 the attempts carry the counts 0, 1 and 2; the third failure raises it
  // to 3 and calls the error callback.
  if (++download.tryCount < MaxTryCount) return DownloadBundleTry(std::move(download));
  download.error(Format("Download_error bundle={0}, tryCount={1}, MaxTryCount={2}, error={3}", download.sourceName,
                        download.tryCount, MaxTryCount, fault));
}

/// Makes its scenes known. Its materials name their shaders, which are the application's own: nothing to mend there.
void Parcelwright::RestoreShader(const Bundle& bundle) {
  const std::vector<std::string> paths = bundle.AssetNames();
  for (const std::string& scene : bundle.SceneNames()) {
    // If bundle ui holds scenes/Lobby.xml, the scene Lobby is noted as ui/scenes/Lobby.xml.
    // Without a matching asset it is noted as ui/Lobby. If several match, the last one counts.
    std::string path = scene;
    for (const std::string& at : paths)
      if (at.ends_with("/" + scene + ".xml")) path = at;
    if (!downloader->_sceneBundle.Add(scene, bundle.Name() + "/" + path))
      LogWarning("*** Error Parcelwright::RestoreShader() #1  Same Name -> sceneName=" + scene);
  }
}

void Parcelwright::UnloadBundle(const std::string& name, bool unloadAssets) {
  // A name that isn't open is no error, so DownloadBundleTry can call this before a first attempt
  // as well.
  const Ref<Bundle>* found = Bundles().Find(name);
  if (!found) return;
  if (const Ref<Bundle> open = *found) {
    for (const std::string& scene : open->SceneNames()) {
      const std::string* place = downloader->_sceneBundle.Find(scene);
      // Another bundle may have registered a scene of the same name, and that entry has to stay.
      // The slash keeps ui from matching a place in ui2.
      if (place && place->starts_with(name + "/")) downloader->_sceneBundle.Remove(scene);
    }
    open->Unload(unloadAssets);
  }
  // Also done when the reference is empty, so that no dead entry stays behind.
  Bundles().Remove(name);
  TableBase::TryAgain();
}

// Works from the end of the map. Each name is copied because UnloadBundle removes the entry it
// came from.
void Parcelwright::UnloadAllBundles(bool unloadAssets) {
  while (!_bundles.Empty()) UnloadBundle(std::string(_bundles.At(_bundles.Count() - 1).first), unloadAssets);
}

void Parcelwright::UnloadAllVersions() {
  UnloadAllBundles(true);
  // Until DownloadVersions has filled the table again, every bundle counts as unlisted and
  // bypasses the cache.
  _bundleVersionData.Clear();
  StatusResBundleType = WebDown;
}

Object* Parcelwright::SceneInBundle(const std::string& scene) {
  // Asked before Bundles(), because without a downloader this gives null and the method returns
  // early.
  const auto* scenes = SceneAssetBundle();
  const std::string* place = scenes ? scenes->Find(scene) : nullptr;
  if (!place) return nullptr;
  // The first slash parts the bundle's name from the asset path, as RestoreShader joined them, so
  // a bundle's name must not contain one. From ui/scenes/Lobby.xml come ui and scenes/Lobby.xml.
  const std::size_t slash = place->find('/');
  const Ref<Bundle>* bundle = Bundles().Find(place->substr(0, slash));
  return bundle && *bundle ? (*bundle)->Load<Object>(place->substr(slash + 1)) : nullptr;
}
