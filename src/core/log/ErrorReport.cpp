/*
 * Sends log files to the operators by mail and reports the steps of loading. MailLogFile has
 * SubConsoleBody describe the device and the player, then CreateMessageWithAttachment deciphers
 * the mail account, adds the file and hands the finished letter to a single background thread.
 * What has to follow in the main thread is left in the shared MailThread and run by Finish, which
 * a queued call, IsMailing or the next mail triggers, whichever comes first. Just one mail can be
 * under way, and a second is refused, not queued. RecordLoadingStep stands apart from this and
 * spreads each step over the receivers that the bits of checkRecordStep select.
 */
#include "core/log/ErrorReport.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <functional>
#include <memory>
#include <thread>
#include <utility>

#include "core/AES.h"
#include "core/Upward.h"
#include "core/log/Log.h"
#include "core/log/Memory.h"
#include "core/settings/AccountKeys.h"
#include "core/settings/Deployment.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/UserVersion.h"
#include "core/time/ServerTime.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/device/Device.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/Mail.h"
#include "engine/objects/App.h"

namespace UtilFunction {
std::string logmsg_From, logmsg_To, logmsg_Server, logmsg_ID, logmsg_PW;
std::uint16_t checkRecordStep = 0;
std::string sLoadingDeltaTime;
float fDownload_StartTime = 0;
}  // namespace UtilFunction

namespace {
constexpr int mostLines = 2048;
/// Asking the time servers may take seconds: the thread that mails puts the answer in.
constexpr std::string_view networkTimeMark = "<network time>";

// A pointer, so that SetMailSender can exchange it. Each mail takes its own copy at the start, so
// an exchange affects later mails and not the one under way.
bool (*sendMail)(const Mail& mail, std::string& error) = [](const Mail& mail, std::string& error) {
  return mail.Send(error);
};

/// A mail under way. At the end of the program it is broken off.
struct MailThread {
  std::thread thread;
  // isDone starts as true, or the first mail would be refused. The thread sets it last, after
  // afterwards has been filled, so whoever sees true may touch afterwards.
  std::atomic<bool> isDone = true, stop = false;
  std::function<void()> afterwards;  // for the main thread, before the next mail

  // The slot is emptied before the call, so the work runs once although several places call
  // Finish. While a mail is under way isDone is false and afterwards is left to the thread.
  void Finish() {
    if (isDone && afterwards) std::exchange(afterwards, nullptr)();
  }
  // The flag has to be raised before the join, which waits until the thread function ends. Without
  // the join, destroying a running std::thread would terminate the program.
  ~MailThread() {
    stop = true;
    if (thread.joinable()) thread.join();
  }
};
MailThread& TheMailThread() {
  static MailThread mail;
  return mail;
}

// An empty text means that nothing is known yet. It is returned as empty without deciphering,
// which would otherwise log an error for it.
std::string Plain(const std::string& enciphered) {
  return enciphered.empty() ? std::string() : std::string(Trim(UtilFunction::DecryptMessage(enciphered)));
}

/// A short stand-in for the device's id, which is a guest's only key.
std::string DeviceMark() { return Format("{0:x8}", Crc32("mark " + Device::Id())); }

// The sign is taken off first, because division and remainder of a negative number would put a
// minus into each part. -12600 seconds become size 12600, that is 3 hours, 210 % 60 = 30 minutes
// and 0 seconds: "-03:30:00".
std::string OffsetText(std::int32_t seconds) {
  const int size = std::abs(seconds);
  return (seconds < 0 ? "-" : "") + Format("{0:00}:{1:00}:{2:00}", size / 3600, size / 60 % 60, size % 60);
}

/// What is left of a log file after its first `mailed` bytes have been mailed.
void DeleteMailed(const std::string& path, std::size_t mailed) {
  // The log may have grown while the mail was under way, so the file is read again and just the
  // mailed beginning is cut off. With 1000 bytes mailed and 1200 there now, the last 200 are
  // written back. A file that has not grown, or can't be read, is deleted whole.
  const std::optional<std::string> now = Files::Read(path);
  const bool isAll = !now || now->size() <= mailed;
  if (isAll ? !Files::Delete(path) : !Files::WriteWhole(path, std::string_view(*now).substr(mailed)))
    UtilFunction::LogWarning("*** Exception UtilFunction::CreateMessageWithAttachment() #3, can't delete " + path);
}

/// The last lines of the file stand in the letter; a longer file is also attached.
void AddFile(Mail& mail, const std::string& path, const std::string& text) {
  // The pieces are views into text, which must outlive them. A line break at the very end leaves
  // an empty last piece, which is dropped so that it does not count as a line.
  std::vector<std::string_view> lines = Split(text, '\n');
  if (!lines.empty() && lines.back().empty()) lines.pop_back();
  // Of 3000 lines the first 952 are skipped and the last 2048 stand in the letter. Up to 2048
  // lines nothing is skipped and no attachment is made.
  const int count = static_cast<int>(lines.size()), skip = std::max(0, count - mostLines);
  mail.body += Format("\r\n\r\n... File Start ..., Length={0}, lineLength={1}, skipCounter={2}, logtime={3}\r\n\r\n",
                      text.size(), count, skip, UtilFunction::LogTime());
  for (std::size_t i = static_cast<std::size_t>(skip); i < lines.size(); ++i) mail.body.append("\r\n").append(lines[i]);
  mail.body +=
      Format("\r\n\r\n... File {0} ..., logtime={1}\r\n", skip == 0 ? "End" : "Attachment", UtilFunction::LogTime());
  if (skip == 0) return;
  const Files::Dates dates = Files::DatesOf(path);
  // The attachment holds the whole text, the skipped lines included. Without a slash in the path
  // rfind gives npos, and npos + 1 is 0, so the whole path serves as the name.
  mail.attachment = {path.substr(path.rfind('/') + 1), text, dates.created, dates.changed, dates.read};
}
}  // namespace

std::string UtilFunction::DecryptMessage(const std::string& strData) {
  const AES cipher(DeploymentValue("Mail", "Key"), DeploymentValue("Mail", "Start"));
  if (std::optional<std::string> plain = cipher.Decrypt(strData)) return *std::move(plain);
  // This error can itself start an error mail, which deciphers again. The isWriting flag in
  // Send_LogErrorHandler ends that circle.
  LogError("*** Error DecryptMessage strData [" + strData + "] can't be deciphered");
  return {};
}

UtilFunction::ReportHeader UtilFunction::SubConsoleBody(const std::string& logName, const std::string& filePath,
                                                        const std::string& checkName) {
  // One reading of the clock serves the local stamp, UtcNow and currentUniversal, so that these
  // agree within a report.
  const std::int64_t utc = Clock::UtcSeconds();
  const DateTime local = GetUnixTimeStampToDateTime(static_cast<double>(utc), true);
  const std::string stamp = Format("{0:yyyy-MM-ddTHH:mm:sszzz}", local), zone = Clock::ZoneName();
  const std::string platform = Device::ReportedPlatform();
  const PlayerPrefManager& prefs = *PlayerPrefManager::Instance();
  const auto date = [](const DateTime& time) { return Format("{0:yyyy-MM-dd HH:mm:ss}", time); };
  // Indexed by the value of Device::Network(), so the order here has to follow that enumeration.
  static constexpr const char* reachabilities[] = {"NotReachable", "ReachableViaCarrierDataNetwork",
                                                   "ReachableViaLocalAreaNetwork"};

  ReportHeader header;
  header.subject = Format("[{0}] {1}, {2}_v{3}_{4}_b{5}, {6}, {7}, {8}, {9}, {10}, ({11}), {12}", logName, checkName,
                          UserVersion::productName, UserVersion::bundleVersion, UserVersion::bundleMarketCode,
                          strBuildCount(), Region_CountryCode(), Device::LanguageName(), platform, Device::SystemText(),
                          zone, AccountKeys::nDiffGameServerTime, stamp);
  // A line break would end the subject's header line in the mail and turn the rest into other
  // headers.
  std::ranges::replace_if(header.subject, [](char c) { return c == '\r' || c == '\n'; }, ' ');

  const int width = Device::ScreenWidth(), height = Device::ScreenHeight();
  std::string openScene = "OpenScene=" + DebugOpenSceneName;
  openScene += Upward().DescribeScreen();
  const std::string lines[] = {
      header.subject,
      Format("{0}, {1}, {2}, ({3},{4}), {5}", platform, Device::Version(), UserVersion::buildDate, width, height,
             height < width ? "Landscape" : "Portrait"),
      Format("Memory = {0}, spaceOccupied = {1}, spaceFree = {2}",
             GetMemorySize(static_cast<std::int64_t>(Assets::TotalBytes()), false),
             GetMemorySize(BundleCache::BytesUsed(), false), GetMemorySize(BundleCache::BytesFree(), false)),
      Format("Name={0}, USN={1}, CSN={2}, Setting_DownloadStartCount={3}", prefs.Setting_BeforeLoginName(),
             prefs.Setting_LastLoginUSN(), prefs.Setting_BeforeLoginCSN(), prefs.Setting_DownloadStartCount()),
      Format("DeviceID={0}, Type={1}, Name={2}, Model={3}, internetReachability={4}, nPauseCount={5}", DeviceMark(),
             "Desktop", Device::Name(), Device::Model(), reachabilities[static_cast<int>(Device::Network())],
             nPauseCount),
      openScene,
      Format("CurrentTime={0}, CurrentTimeZone={1}, GetUtcOffset={2}, UtcNow={3}, NetworkTime={4}", stamp, zone,
             OffsetText(local.offset), date(DateTime(utc)), networkTimeMark),
      Format("GetNowGmTime={0}, nDiffGameServerTime={1}, currentUniversal={2}, ServerUtcTime={3}", date(GetNowGmTime()),
             AccountKeys::nDiffGameServerTime, date(DateTime(utc)), date(GetNowGmTime())),
      filePath,
      Format("logtime={0}", LogTime()),
  };
  // Empty entries, such as a missing file path, leave no blank line in the body.
  for (const std::string& line : lines)
    if (!line.empty()) header.body += line + "\r\n";
  return header;
}

bool UtilFunction::CreateMessageWithAttachment(const std::string& subject, const std::string& body,
                                               const std::string& filePath, bool isFileDelete) {
  MailThread& running = TheMailThread();
  if (!running.isDone) return false;
  // isDone becomes true shortly before the thread function returns, so the thread may still have
  // to be joined. Assigning a new thread to a joinable one would terminate the program.
  if (running.thread.joinable()) running.thread.join();
  // The deletion left by the previous mail has to happen before the file is read below. Otherwise
  // the part already sent would be mailed a second time.
  running.Finish();

  Mail mail;
  mail.from = Plain(logmsg_From);
  mail.to = Plain(logmsg_To);
  mail.server = Plain(logmsg_Server);
  mail.user = Plain(logmsg_ID);
  mail.password = Plain(logmsg_PW);
  // One missing part is enough to give up. This happens before isDone is cleared, so a later call
  // can try again. The failures here are warnings, since LogError would feed the error file and
  // ask for yet another mail.
  if (mail.from.empty() || mail.to.empty() || mail.server.empty() || mail.user.empty() || mail.password.empty()) {
    LogWarning("*** Error UtilFunction::CreateMessageWithAttachment() #0, empty logmsg_From.");
    return false;
  }
  mail.subject = subject;
  mail.body = body;
  // Points into the static MailThread and not into the letter, so it stays valid when the letter
  // is moved into the thread.
  mail.stop = &running.stop;
  std::size_t mailed = 0;
  // Without any content the letter goes out alone. mailed then stays 0, which keeps the file from
  // being deleted afterwards.
  if (Files::Size(filePath) > 0) {
    const std::optional<std::string> text = Files::Read(filePath);
    if (!text) {
      LogWarning("*** Exception UtilFunction::CreateMessageWithAttachment() #1, can't read " + filePath);
      return false;
    }
    AddFile(mail, filePath, *text);
    mailed = text->size();
  }

  // Cleared before the thread starts. In the other order a quick thread could set it to true
  // first, and the false written here would then block every later mail.
  running.isDone = false;
  // The thread owns its letter and has copies of the path, the time servers and the sender, all
  // fetched in the calling thread. Only the MailThread is shared, by reference, and its destructor
  // joins.
  running.thread = std::thread([&running, mail = std::move(mail), timeServers = NetworkTimeServers(), filePath, mailed,
                                isFileDelete, send = sendMail]() mutable {
    std::optional<std::int64_t> time;
    // The first answer ends the search, and a wish to stop is noticed between two servers.
    for (std::size_t i = 0; i < timeServers.size() && !time && !running.stop; ++i) time = AskTimeServer(timeServers[i]);
    const auto local = [](std::int64_t utc) { return GetUnixTimeStampToDateTime(static_cast<double>(utc), true); };
    // The answer is in milliseconds, hence the division: 1700000000500 becomes the second
    // 1700000000. If no server answered, the mark in the body is replaced by "unknown".
    mail.body =
        Replace(mail.body, networkTimeMark, time ? Format("{0:yyyy-MM-dd HH:mm:ss}", local(*time / 1000)) : "unknown");
    std::string fault;
    const bool isSent = !running.stop && send(mail, fault);
    // Logging and deleting are left to the main thread. The closure copies what it needs because
    // the thread's own variables are gone by then. After a failure the file stays as it is for the
    // next attempt.
    running.afterwards = [=] {
      if (!isSent)
        LogWarning("*** Exception UtilFunction::CreateMessageWithAttachment() #2, " + fault);
      else if (isFileDelete && mailed > 0)
        DeleteMailed(filePath, mailed);
    };
    running.isDone = true;
    // If IsMailing or a new mail has called Finish by then, this call finds nothing to do and does
    // no harm.
    App::OnMainThread([] { TheMailThread().Finish(); });
  });
  return true;
}

bool UtilFunction::IsMailing() {
  // Finish comes first, so a caller that gets false finds the mailed part already removed from the
  // file. MailOneAfterAnother waits on this between its files.
  TheMailThread().Finish();
  return !TheMailThread().isDone;
}

bool UtilFunction::MailLogFile(const std::string& logName, const std::string& filePath, const std::string& checkName,
                               const std::string& note) {
  // Before the server list has come there is nobody to write to, and the header would settle the region too early.
  if (logmsg_From.empty()) {
    LogWarning("*** Error UtilFunction::MailLogFile(), no mail server is known yet: " + filePath + " waits");
    return false;
  }
  const ReportHeader header = SubConsoleBody(logName, filePath, checkName);
  return CreateMessageWithAttachment(header.subject, header.body + "\r\n\r\n" + note, filePath, true);
}

void UtilFunction::SetMailSender(bool (*send)(const Mail& mail, std::string& error)) { sendMail = send; }

void UtilFunction::RecordLoadingStep(const LoadingStep& step) {
  // Very short or very small loads give no useful speed and count as 0. A fileSize of 5000000 in
  // 2.5 seconds gives 2000000 per second.
  const bool isTimed = step.seconds >= 0.1f && step.fileSize > 100;
  const std::int64_t speed = isTimed ? std::llround(step.fileSize / double(step.seconds)) : 0;
  if (IsDebugTime)
    Log(
        Format(" ---> DebugLoadTime, name=UtilFunction, RecordLoadingStep(), nStep={0}, file_name={1}, file_size={2}, "
               "isDownload={3}, fDeltaTime={4}, nDownSpeed={5}",
               step.step, step.fileName, step.fileSize, step.isDownload, step.seconds, speed));

  // The bits are independent of each other. With 5, that is 1 + 4, the record is sent and
  // sLoadingDeltaTime grows, while the analytics are left out.
  if (checkRecordStep & 1) {
    const PlayerPrefManager& prefs = *PlayerPrefManager::Instance();
    const float total = fDownload_StartTime > 0 ? LogTime() - fDownload_StartTime : 0;
    Json record = Json::NewRecord();
    // Each member is written as text, numbers too, padded to a fixed width by its format: step 7
    // becomes "00007".
    const auto set = [&record](const char* member, std::string_view format, const FormatArg& value) {
      record.Set(member, Json(Format(format, {value})));
    };
    set("app_id", "{0}", DeploymentValue("LogService", Region_Server() == "kr" ? "kr" : "other"));
    set("step", "{0:D5}", step.step);
    set("file_name", "{0}", step.fileName);
    set("file_size", "{0:D9}", step.fileSize);
    set("download", "{0:D2}", step.isDownload ? 1 : 0);
    set("full_download", "{0:D3}", step.fullDownload);
    set("time", "{0:0000.#}", step.seconds);
    set("network", "{0}", Device::Network());
    set("pause_count", "{0:D2}", step.pauseCount);
    set("down_speed", "{0:D9}", speed);
    set("buildcount", "{0:D3}", UserVersion::buildCount);
    set("regionserver", "{0}", UserVersion::regionServer);
    set("servertype", "{0}", ServerType());
    set("app_platform", "{0}", Device::ReportedPlatform());
    set("game_runcount", "{0:D5}", prefs.Setting_GameRunCount());
    set("deviceuniqueid", "{0}", DeviceMark());
    set("lastloginusn", "{0}", prefs.Setting_LastLoginUSN());
    set("download_startcount", "{0:D3}", prefs.Setting_DownloadStartCount());
    set("download_finishcount", "{0:D3}", prefs.Setting_DownloadFinishCount());
    set("download_totaltime", "{0:0000.#}", total);
    set("download_trycount", "{0:D2}", step.tryCount);
    set("download_error", "{0}", step.error);
    set("bundleversion", "{0}", UserVersion::bundleVersion);
    Upward().SendLogRecord("downloadtime", record.Write());
    if (IsDebugTime) Log(Format(" ---> RecordLoadingStep nStep[{0}] is sent", step.step));
  }

  // Failures and steps above 899 can reach the log service above, but neither the analytics nor
  // sLoadingDeltaTime.
  if (step.step > 899 || step.step < 0) return;
  if (checkRecordStep & 2) Services().analytics->Send("DownloadStep", {{"Step", step.step}});
  // Step 12, a download of 2.34 seconds, appends "12|1|2.3~".
  if (checkRecordStep & 4)
    sLoadingDeltaTime += Format("{0}|{1}|{2:F1}~", step.step, step.isDownload ? 1 : 0, step.seconds);
}
