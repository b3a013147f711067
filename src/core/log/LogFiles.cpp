/*
 * Keeps exceptions and errors in one file per kind and gets them mailed. Exceptions come from a
 * receiver registered with the engine's log and are just written down, to be mailed by
 * MailLeftOverLogs. Errors come from LogError, are written in the main thread and mailed at once,
 * unless the last attempt was too recent. Both depend on the bits of retCheckAvailable, so nothing
 * is kept while it is 0. A successful mail removes the mailed part of its file.
 */
#include "core/log/LogFiles.h"

#include <thread>
#include <utility>

#include "core/Upward.h"
#include "core/UtilFunctionShell.h"
#include "core/log/ErrorReport.h"
#include "core/log/Log.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/objects/App.h"

namespace UtilFunction {
std::uint16_t retCheckAvailable = 0;
}

namespace {
// Set while the program's static objects are built, which happens in the thread that starts it.
const std::thread::id mainThread = std::this_thread::get_id();
constexpr float secondsBetweenMails = 3;
constexpr std::int64_t mostBytes = 4 << 20;  // a file that nobody ever fetches begins anew

/// One kind of fault: its file, and how many there were.
struct FaultFile {
  const char* ending;
  const char* checkName;
  int count = 0;
  bool isBroken = false;  // told once

  std::string LogName() const { return UtilFunction::LogFileName(ending); }
  std::string Path() const { return UtilFunction::LogFilePath(LogName()); }

  void Write(const std::string& entry) {
    const std::string path = Path();
    const std::int64_t size = Files::Size(path);
    std::string text = entry + "\n";
    // A new file, or one beyond 4194304 bytes, begins with the report's subject and the character.
    // In the second case WriteWhole replaces the old content, else the entry is appended.
    if (size <= 0 || size > mostBytes)
      text = UtilFunction::SubConsoleBody(LogName(), path, checkName).subject + "\n\n" + Upward().DescribeCharacter() +
             "\n\n" + text;
    const bool isWritten = size > mostBytes ? Files::WriteWhole(path, text) : Files::Append(path, text);
    if (!isWritten && !isBroken)
      Log::Warning("*** Warning FaultFile::Write(), can't write " + path + ": faults are not kept");
    // A success resets the flag, so a later failure is told again, once.
    isBroken = !isWritten;
  }
};
FaultFile exceptions{"_Log_Exception", "CheckExceptionLog"};
FaultFile errors{"_Log_Error", "CheckLogError"};

Routine MailOneAfterAnother() {
  const std::pair<std::string, const char*> logs[] = {{exceptions.LogName(), exceptions.checkName},
                                                      {errors.LogName(), errors.checkName},
                                                      {UtilFunction::LogFileName("_Log"), "CheckConsoleLog"}};
  for (const auto& [logName, checkName] : logs) {
    // CreateMessageWithAttachment refuses while a mail is under way, so without this wait the
    // second and third file would be passed over.
    co_await Until([] { return !UtilFunction::IsMailing(); });
    const std::string path = UtilFunction::LogFilePath(logName);
    if (Files::Size(path) > 0) UtilFunction::MailLogFile(logName, path, checkName);
  }
}

int exceptionReceiver = 0;
float m_LogErrorSendTime = 0;

/// Where in the game it happened.
std::string Place() {
  std::string place;
  place += Upward().DescribeScreen();
  place += ", OpenScene=" + UtilFunction::DebugOpenSceneName + "\n";
  if (UtilFunction::DebugOpenSceneName == "KxGamePlay02")
    place += Format(", nStageIndex={0}", Upward().SelectedStage());
  return place + "\n";
}

void ExceptionHandlerLog(const std::string& line, const std::string& stackTrace, LogLevel level) {
  if (level != LogLevel::Exception) return;
  // Counted even when nothing is kept, so the numbers in the file can have gaps.
  ++exceptions.count;
  if (UtilFunction::retCheckAvailable & 1)
    exceptions.Write(
        Format("[{0}] Exception: {1}\n{2}\n logtime={3}", exceptions.count, line, stackTrace, UtilFunction::LogTime()) +
        Place());
}
}  // namespace

std::string UtilFunction::LogFileName(const std::string& ending) {
  return Replace(Device::ProductName(), " ", "") + ending;
}
std::string UtilFunction::LogFilePath(const std::string& logName) {
  return Files::Home() + "/" + logName + "_" + Device::ReportedPlatform() + ".txt";
}

void UtilFunction::Setup_ExceptionHandler() {
  // A second registration would write each exception twice and lose the first receiver's number.
  if (exceptionReceiver) return;
  exceptionReceiver = Log::AddReceiver(ExceptionHandlerLog);
}
void UtilFunction::Close_ExceptionHandler() {
  Log::RemoveReceiver(exceptionReceiver);
  exceptionReceiver = 0;
}
void UtilFunction::MailLeftOverLogs() { UtilFunctionShell::Instance()->Start(MailOneAfterAnother()); }

void UtilFunction::Send_LogErrorHandler(const std::string& line) {
  if (!(retCheckAvailable & 2)) return;
  // The counter, the flag and the send time below are plain variables, so they are touched in the
  // main thread alone. The line is copied, since the caller's string may be gone by then.
  if (std::this_thread::get_id() != mainThread) return App::OnMainThread([line] { Send_LogErrorHandler(line); });
  static bool isWriting = false;  // what goes wrong here is no new error
  // Writing or mailing may call LogError, which leads back here. Such an error is dropped instead
  // of recursing.
  if (isWriting) return;
  isWriting = true;
  const std::string entry = Format("[{0}] LogError: {1}\n", ++errors.count, line) + Place();
  errors.Write(entry);
  if (LogTime() >= m_LogErrorSendTime) {
    // Set before the attempt, whether it succeeds or not. After a mail at 10.0 an error at 11.0 is
    // just written, and the first one from 13.0 on mails the file with both.
    m_LogErrorSendTime = LogTime() + secondsBetweenMails;
    MailLogFile(errors.LogName(), errors.Path(), errors.checkName, entry);
  }
  isWriting = false;
}
