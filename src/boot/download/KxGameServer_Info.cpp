#include "boot/download/KxGameServer_Info.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "boot/title/KxGameIntro.h"
#include "core/JsonHelper.h"
#include "core/log/ErrorReport.h"
#include "core/log/Log.h"
#include "core/log/LogFiles.h"
#include "core/settings/GameConfig.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/ServerStatus.h"
#include "core/settings/UserVersion.h"
#include "core/time/ServerTime.h"
#include "data/resources/Parcelwright.h"
#include "engine/assets/Assets.h"
#include "engine/device/Http.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(KxGameServer_Info);

namespace {
constexpr const char* fileName = "gameserver_android.txt";
constexpr std::int32_t knownBuilds = 1000;  // above the lowest one
constexpr int listPatience = 20;            // seconds; the file is small, and all else waits for it

void ShowStep(const char* number) { KxGameIntro::Indicator_StepText("System_Client_Status_Text_5", number); }

std::string Address() {
  const Parcelwright* downloads = Parcelwright::Instance();
  return (downloads ? downloads->BundlesBaseUrlWeb() : "file://" + Assets::Folder()) + "/" + fileName;
}

void Take(std::string& setting, const std::string& value) {
  if (!value.empty()) setting = value;
}
void AddDebugCode(std::int32_t code) {
  if (code >= 1)
    UtilFunction::SetUserDebugCode(static_cast<std::uint8_t>(UtilFunction::UserDebugCode() | (code & 0xFF)));
}

/// What counts whichever servers are chosen.
void TakeCommon(const KxGameServer_Info::GameServerDataStatus& data) {
  if (data.checkAvailable != 0) UtilFunction::retCheckAvailable = static_cast<std::uint16_t>(data.checkAvailable);
  AddDebugCode(data.checkDebugCode);
  if (data.iosVersionCRC != 0) UtilFunction::retIosVersionCRC = static_cast<std::int8_t>(data.iosVersionCRC);
  Take(UtilFunction::urlAppCafe, data.urlAppCafe);
  Take(UtilFunction::urlAppStore, data.urlAppStore);
  UtilFunction::checkRecordStep = static_cast<std::uint16_t>(data.checkRecordStep);
  UtilFunction::checkRecordDelayTime = static_cast<std::uint16_t>(data.checkRecordDelayTime);
  UtilFunction::checkRecordDelayTryCount = static_cast<std::uint16_t>(data.checkRecordDelayTryCount);
  UtilFunction::checkWebRequestTimeout = static_cast<std::uint16_t>(data.checkWebRequestTimeout);
  UtilFunction::checkRecordDelaySpeed = data.checkRecordDelaySpeed;
  Take(UtilFunction::logmsg_From, data.logmsg_From);
  Take(UtilFunction::logmsg_To, data.logmsg_To);
  Take(UtilFunction::logmsg_Server, data.logmsg_Server);
  Take(UtilFunction::logmsg_ID, data.logmsg_ID);
  Take(UtilFunction::logmsg_PW, data.logmsg_PW);
  UtilFunction::MailLeftOverLogs();
}

/// The servers of this build; the first ones when none are named for it.
const KxGameServer_Info::ServerAddress* FindServers(const KxGameServer_Info::GameServerDataStatus& data) {
  const auto& list = UtilFunction::ServerType() == "Live" ? data.listServer_Live : data.listServer_QA;
  if (list.empty()) return nullptr;
  const auto found = std::ranges::find(list, UserVersion::buildCount, &KxGameServer_Info::ServerAddress::buildCount);
  return found == list.end() ? &list.front() : &*found;
}

void TakeServers(const KxGameServer_Info::ServerAddress& entry, std::int8_t& status,
                 KxGameServer_Info::GameServerDataStatus& data) {
  if (Parcelwright* downloads = Parcelwright::Instance()) {
    if (entry.bundlesBaseUrl.starts_with("http://") || entry.bundlesBaseUrl.starts_with("https://"))
      downloads->SetBundlesBaseUrlWeb(entry.bundlesBaseUrl);
    else if (!entry.bundlesBaseUrl.empty())
      UtilFunction::LogWarning("*** Warning CheckGameServer(), bundlesBaseUrl is no address of the web");
    if (!entry.bundlesType.empty()) downloads->SetBundlesBasePathType(entry.bundlesType);
    if (!entry.assetVersion.empty()) downloads->SetBundlesBaseUrlVersions(entry.assetVersion);
  }
  if (!entry.upgradeUrl.empty()) UtilFunction::SetRegion_UpgradeUrl(entry.upgradeUrl);
  UtilFunction::stServerUrl& servers = UtilFunction::getSelectServerUrl();
  Take(servers.serverIp_Dev, entry.gameServerIp);
  if (entry.gameServerPort >= 1) servers.serverPort_Dev = entry.gameServerPort;
  Take(servers.chatserverIp_Dev, entry.chatServerIp);
  if (entry.chatServerPort >= 1) servers.chatserverPort_Dev = entry.chatServerPort;
  if (entry.serverStatus != -1) status = static_cast<std::int8_t>(entry.serverStatus);
  if (entry.checkAvailable != -1) UtilFunction::retCheckAvailable = static_cast<std::uint16_t>(entry.checkAvailable);
  if (entry.noticeTime != -1) data.noticeTime = entry.noticeTime;
  if (entry.iosVersionCRC >= 0) UtilFunction::retIosVersionCRC = static_cast<std::int8_t>(entry.iosVersionCRC);
  AddDebugCode(entry.checkDebugCode);
}

/// Now when it isn't told; none when it can't be read.
std::optional<DateTime> Moment(const std::string& text) {
  if (text.empty()) return UtilFunction::GetUnixTimeStampToDateTime(UtilFunction::GetNowGmTimeSecond(), true);
  std::int64_t seconds = 0;
  if (!ParseDate(text, seconds)) return std::nullopt;
  return DateTime(seconds);
}

struct Fault {
  std::int32_t step;  // of the start, recorded
  std::string text;
};
/// Throws Fault.
KxGameServer_Info::GameServerDataStatus ReadFile(const std::string& text, const std::string& address) {
  Json json;
  std::string why;
  // An error page of a web server may be JSON too.
  if (!Contains(text, "\"minVersion\""))
    throw Fault{-973, Format("*** Warning CheckGameServer() #3 Unable to parse version JSON: {0}, {1}",
                             Parcelwright::Excerpt(text), address)};
  if (!Json::Parse(text, json, &why) || !json.IsRecord())
    throw Fault{-972,
                Format("*** Warning CheckGameServer() #2 {0}, {1}, {2}", why, Parcelwright::Excerpt(text), address)};
  KxGameServer_Info::GameServerDataStatus data;
  UtilFunction::JsonHelper::FromJson(json, &data, FieldTypeOf<KxGameServer_Info::GameServerDataStatus>());
  return data;
}
}  // namespace

void KxGameServer_Info::ServerAddress::Describe(Fields& f) {
  FIELDS(f, buildCount, serverStatus, checkAvailable, checkDebugCode, noticeTime, iosVersionCRC, upgradeUrl,
         bundlesBaseUrl, bundlesType, assetVersion, gameServerIp, gameServerPort, chatServerIp, chatServerPort);
}

void KxGameServer_Info::GameServerDataStatus::Describe(Fields& f) {
  FIELDS(f, minVersion, maxVersion, serverStatus, checkVersion, checktimeFrom, checktimeTo, noticeString,
         checkAvailable, checkDebugCode, noticeTime, iosVersionCRC, urlAppCafe, urlAppStore, checkRecordStep,
         checkRecordDelayTime, checkRecordDelaySpeed, checkRecordDelayTryCount, checkWebRequestTimeout, logmsg_From,
         logmsg_To, logmsg_Server, logmsg_ID, logmsg_PW, listServer_QA, listServer_Live);
}

void KxGameServer_Info::CheckGameServer(GameServerFinisehdDelegate finished, GameServerErrorDelegate error) {
  ShowStep("-1");
  UtilFunction::GameServer_minVersion = 0;
  Component* host = Parcelwright::Instance();
  StartOn(host ? host : this, Check(std::move(finished), std::move(error)));
}

Routine KxGameServer_Info::Check(GameServerFinisehdDelegate finished, GameServerErrorDelegate error) {
  const float start = UtilFunction::LogTime();
  const std::int32_t pauses = UtilFunction::nPauseCount;
  co_await NextFrame();
  ShowStep("-2");
  HttpRequest::Options options;
  options.timeoutSeconds = listPatience;
  if (const Parcelwright* downloads = Parcelwright::Instance()) options.headers = downloads->RequestHeaders();
  options.maxBytes = Parcelwright::largestList;
  options.mayReadFiles = !Parcelwright::Instance();
  const HttpRequest request = HttpRequest::Get(Address(), options);
  co_await request.Finished();
  const float passed = UtilFunction::LogTime() - start;
  const auto record = [&](std::int32_t step, const std::string& why) {
    UtilFunction::RecordLoadingStep({.step = step,
                                     .seconds = passed,
                                     .isDownload = true,
                                     .fileName = fileName,
                                     .fileSize = static_cast<std::uint32_t>(request.Body().size()),
                                     .pauseCount = UtilFunction::nPauseCount - pauses,
                                     .error = why});
  };
  const auto fail = [&](const Fault& fault) {
    UtilFunction::LogWarning(fault.text);
    record(fault.step, fault.text);
  };
  if (!request.Succeeded()) {
    fail({-971, Format("*** Warning CheckGameServer() #1 {0}, {1}", request.Error(), request.Url())});
    error(request.Error());
    co_return;
  }
  ShowStep("-3");
  co_await NextFrame();

  std::int8_t status = std::max<std::int8_t>(UtilFunction::DebugServerStatus, 0);
  UtilFunction::retServerStatus = status;
  record(971, "");
  GameServerDataStatus data;
  std::optional<Fault> damage;
  try {
    data = ReadFile(request.Body(), request.Url());
  } catch (const Fault& fault) {
    damage = fault;
  }
  if (damage) {
    fail(*damage);
    error(damage->text);
    co_return;
  }

  Parcelwright* downloads = Parcelwright::Instance();
  PlayerPrefManager& prefs = *PlayerPrefManager::Instance();
  if (downloads && downloads->BundlesBaseUrlVersions() != prefs.Setting_BundlesBase()) {
    prefs.Setting_BundlesBase = downloads->BundlesBaseUrlVersions();
    prefs.Setting_DownloadStartCount = 0;
    prefs.Setting_DownloadFinishCount = 0;
  }
  if (data.serverStatus != 0) status = static_cast<std::int8_t>(data.serverStatus);
  TakeCommon(data);
  if (const ServerAddress* entry = FindServers(data)) TakeServers(*entry, status, data);
  if (downloads) {
    const std::string& type = downloads->BundlesBasePathType();
    downloads->StatusResBundleType = type.starts_with("StreamingAssets") ? Parcelwright::StreamingAssets
                                     : type.starts_with("NoResBundle")   ? Parcelwright::NoResBundle
                                                                         : Parcelwright::WebDown;
  }
  UtilFunction::GameServer_minVersion = data.minVersion;
  constexpr std::int8_t tooNew = 2, tooOld = -1;
  if (data.minVersion <= data.maxVersion && data.maxVersion < UserVersion::buildCount && status == 0) status = tooNew;

  if (status < 0) {
    error(Format("*** Error CheckGameServer() unknown status {0}", status));
    co_return;
  }
  if (status > 0) {
    ShowStep("-4");
    co_await NextFrame();
    const std::optional<DateTime> from = Moment(data.checktimeFrom), to = Moment(data.checktimeTo);
    if (!from || !to) {
      error(Format("*** Error CheckGameServer() no date: {0}, {1}", data.checktimeFrom, data.checktimeTo));
      co_return;
    }
    UtilFunction::retServerStatus = status;
    status = OpenPopup_CheckServer(status, *from, *to, finished, data);
    UtilFunction::retServerStatus = status;
    if (status != 0) co_return;
  }
  if (UserVersion::buildCount < data.minVersion ||
      UserVersion::buildCount > std::int64_t{data.minVersion} + knownBuilds) {
    UtilFunction::LogWarning(Format("*** Warning CheckGameServer() buildCount={0}, minVersion={1}",
                                    UserVersion::buildCount, data.minVersion));
    UtilFunction::retServerStatus = tooOld;
    KxGameServer_Info::OpenPopup_Upgrade(data.checkVersion);
    co_return;
  }
  ShowStep("-9");
  co_await NextFrame();
  finished(status);
}
