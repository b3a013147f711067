/*
 * Turns one letter with at most one attachment into a MIME message and hands it to an SMTP server
 * through libcurl. Send checks the addresses first, then builds the parts, the headers and the
 * recipient list, sets the options and blocks in curl_easy_perform. The helpers above it make text
 * fit for a header line: they flatten control characters, encode what isn't ASCII and write dates.
 * The lists and the letter belong to smart pointers in Send, since libcurl reads them until the
 * transfer is over.
 */
#include "engine/device/Mail.h"

#include <curl/curl.h>

#include <memory>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"

namespace {
using List = std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)>;

// Each append copies the line and returns the head of the list, which starts as null; the strings
// may go afterwards.
List ListOf(std::initializer_list<std::string> lines) {
  curl_slist* list = nullptr;
  for (const std::string& line : lines) list = curl_slist_append(list, line.c_str());
  return {list, &curl_slist_free_all};
}

std::string DateText(std::int64_t utcSeconds) {
  return FormatValue(FormatArg::Date{utcSeconds}, "ddd, dd MMM yyyy HH:mm:ss '+0000'");
}

/// A header's text in one line. Letters beyond ASCII go as encoded words, which hold 75 characters each.
std::string HeaderText(std::string_view text) {
  std::string line;
  bool isPlain = true;
  for (const char c : text) {
    // A line break in a subject or file name would end the header and begin another one, so
    // control characters become spaces.
    line += c >= 0 && c < ' ' ? ' ' : c;
    isPlain = isPlain && static_cast<unsigned char>(c) < 0x80;  // a char has no sign on some processors
  }
  if (isPlain) return line;
  std::string words;
  std::string word;
  for (std::size_t at = 0; at < line.size();) {
    // Whole code points are added, so no character is split between two encoded words.
    word += ToUtf8(NextCodePoint(line, at));
    // A word is closed at 42 bytes or more. With 41 bytes and a last character of 4 it has 45,
    // which are 60 in base64 and 72 with the 12 of the frame: below the 75 allowed.
    if (word.size() < 42 && at < line.size()) continue;
    // The space after the line break marks the next line as part of the same header.
    words += (words.empty() ? "=?UTF-8?B?" : "\r\n =?UTF-8?B?") + ToBase64(word) + "?=";
    word.clear();
  }
  return words;
}

// The text will stand between angle brackets in headers and SMTP commands, so brackets, spaces and
// control characters are refused, and so is an empty text.
bool IsAddress(std::string_view text) {
  for (const char c : text)
    if ((c >= 0 && c <= ' ') || c == '<' || c == '>') return false;
  return !text.empty();
}
}  // namespace

bool Mail::Send(std::string& error) const {
  // The server's name goes into a URL, where these characters would end the host or change its
  // meaning.
  if (!IsAddress(from) || !IsAddress(to) || server.find_first_of("/@# \r\n") != std::string::npos) {
    error = "not an address";
    return false;
  }
  const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(), &curl_easy_cleanup);
  const std::unique_ptr<curl_mime, decltype(&curl_mime_free)> letter(curl_mime_init(curl.get()), &curl_mime_free);

  curl_mimepart* part = curl_mime_addpart(letter.get());
  curl_mime_data(part, body.data(), body.size());
  curl_mime_type(part, "text/plain; charset=utf-8");
  // Base64 also keeps the lines short, however long those of the text are.
  curl_mime_encoder(part, "base64");
  if (!attachment.name.empty()) {
    part = curl_mime_addpart(letter.get());
    curl_mime_data(part, attachment.bytes.data(), attachment.bytes.size());
    curl_mime_type(part, "application/octet-stream");
    curl_mime_encoder(part, "base64");
    // The name stands between double quotes, which one of its own would close early.
    const std::string name = Replace(HeaderText(attachment.name), "\"", "'");
    const std::string disposition = "Content-Disposition: attachment; filename=\"" + name + "\"; creation-date=\"" +
                                    DateText(attachment.created) + "\"; modification-date=\"" +
                                    DateText(attachment.changed) + "\"; read-date=\"" + DateText(attachment.read) +
                                    "\"";
    // The 1 hands the list over to the part, which frees it with the letter; hence release().
    curl_mime_headers(part, ListOf({disposition}).release(), 1);
  }

  const List headers = ListOf({"From: <" + from + ">", "To: <" + to + ">", "Subject: " + HeaderText(subject),
                               "Date: " + DateText(Clock::UtcSeconds())});
  const List recipients = ListOf({"<" + to + ">"});
  char fault[CURL_ERROR_SIZE] = {};
  // libcurl copies string options, so temporaries will do here; the lists and the letter it only
  // points to.
  curl_easy_setopt(curl.get(), CURLOPT_URL, ("smtp://" + server + ":" + std::to_string(port)).c_str());
  curl_easy_setopt(curl.get(), CURLOPT_PROTOCOLS_STR, "smtp");
  curl_easy_setopt(curl.get(), CURLOPT_USE_SSL, static_cast<long>(CURLUSESSL_ALL));  // never the login in the clear
  if (!authorities.empty()) curl_easy_setopt(curl.get(), CURLOPT_CAINFO, authorities.c_str());
  curl_easy_setopt(curl.get(), CURLOPT_USERNAME, user.c_str());
  curl_easy_setopt(curl.get(), CURLOPT_PASSWORD, password.c_str());
  curl_easy_setopt(curl.get(), CURLOPT_MAIL_FROM, ("<" + from + ">").c_str());
  curl_easy_setopt(curl.get(), CURLOPT_MAIL_RCPT, recipients.get());
  curl_easy_setopt(curl.get(), CURLOPT_HTTPHEADER, headers.get());
  curl_easy_setopt(curl.get(), CURLOPT_MIMEPOST, letter.get());
  curl_easy_setopt(curl.get(), CURLOPT_CONNECTTIMEOUT, 10L);
  // This limits the whole transfer, connecting included: an attachment that needs more than 60
  // seconds fails.
  curl_easy_setopt(curl.get(), CURLOPT_TIMEOUT, 60L);
  // Without signals for its timeouts libcurl can be used from any thread.
  curl_easy_setopt(curl.get(), CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl.get(), CURLOPT_ERRORBUFFER, fault);
  if (stop) {
    using Bytes = curl_off_t;
    // Progress calls are off by default, and without them the flag would not be looked at.
    curl_easy_setopt(curl.get(), CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl.get(), CURLOPT_XFERINFODATA, stop);
    curl_easy_setopt(
        curl.get(), CURLOPT_XFERINFOFUNCTION, +[](void* flag, Bytes, Bytes, Bytes, Bytes) {
          // Anything but 0 makes libcurl abort, and curl_easy_perform returns an error.
          return static_cast<const std::atomic<bool>*>(flag)->load() ? 1 : 0;
        });
  }
  const CURLcode result = curl_easy_perform(curl.get());
  if (result == CURLE_OK) return true;
  // The buffer began as zeros, so an empty one means that libcurl had no details; then the general
  // text for the code is used.
  error = fault[0] ? fault : curl_easy_strerror(result);
  return false;
}
