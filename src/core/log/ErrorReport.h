#pragma once

#include <cstdint>
#include <string>

struct Mail;

/// What the game tells its operators: log files by mail, steps of start-up and download to the log service.
namespace UtilFunction {
/// How the mail server is reached, from the server list: enciphered, and deciphered only while a mail is made.
extern std::string logmsg_From, logmsg_To, logmsg_Server, logmsg_ID, logmsg_PW;
/// Empty, with an error line, when the text is damaged or was enciphered with another key.
std::string DecryptMessage(const std::string& strData);

struct ReportHeader {
  std::string subject, body;
};
/// Describes build, device, player and clocks.
ReportHeader SubConsoleBody(const std::string& logName, const std::string& filePath, const std::string& checkName);

/// Mails in the background. Once the server has taken it, the file's mailed part is deleted; else it waits for the next
/// time. False: nothing is sent, because no mail server is known or another mail is under way.
bool CreateMessageWithAttachment(const std::string& subject, const std::string& body, const std::string& filePath,
                                 bool isFileDelete);
bool IsMailing();
/// The file below its header, and a note between them.
bool MailLogFile(const std::string& logName, const std::string& filePath, const std::string& checkName,
                 const std::string& note = {});
/// Tests: instead of a real mail server. Called in another thread.
void SetMailSender(bool (*send)(const Mail& mail, std::string& error));

/// From the server list: 1 records of steps go to the log service, 2 to the analytics, 4 into sLoadingDeltaTime.
extern std::uint16_t checkRecordStep;
/// "1|1|2.3~2|0|0.5~": step, whether it was a download, seconds. The login hands it to the server.
extern std::string sLoadingDeltaTime;
extern float fDownload_StartTime;  // log time; 0: none has begun

struct LoadingStep {
  std::int32_t step = 0;  // below 0: a failure
  float seconds = 0;
  bool isDownload = false;
  std::string fileName = {};
  std::uint32_t fileSize = 0;
  std::int32_t fullDownload = 0;  // files of the whole download
  std::int32_t pauseCount = 0;
  std::int32_t tryCount = 0;
  std::string error = {};
};
void RecordLoadingStep(const LoadingStep& step);
}  // namespace UtilFunction
