#pragma once

#include <cstdint>
#include <string>

/// Exceptions and errors are kept in files on the device until they have been mailed to the developers.
namespace UtilFunction {
/// From the server list: bit 1 keeps exceptions, bit 2 keeps errors and mails them at once.
extern std::uint16_t retCheckAvailable;

/// Begins and ends to watch for exceptions.
void Setup_ExceptionHandler();
void Close_ExceptionHandler();
/// Mails what earlier runs left, one file after another. Only the server list tells to whom.
void MailLeftOverLogs();

/// LogError calls it with each finished line.
void Send_LogErrorHandler(const std::string& line);
/// "…/Client_Log_Error_Android.txt"
std::string LogFilePath(const std::string& logName);
/// The product's name without blanks, and what follows it: "_Log", "_Log_Error".
std::string LogFileName(const std::string& ending);
}  // namespace UtilFunction
