#include <charconv>
#include <cstdio>
#include <map>
#include <variant>

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace {
/// Settings live in a journal: each change is one line behind the last, so a set value is safe at once and costs no
/// more than itself. A line is "checksum kind key value", separated by tabs. At the next start the journal is written
/// anew with one line per key, and the one before stays as the last good copy.
class Journal {
 public:
  using Setting = std::variant<std::string, std::int32_t, float>;

  const Setting* Find(std::string_view key) {
    Load();
    const auto at = settings_.find(key);
    return at == settings_.end() ? nullptr : &at->second;
  }

  void Set(std::string_view key, Setting value) {
    if (const Setting* old = Find(key); old && *old == value) return;
    const std::string line = LineOf(key, value);
    settings_.insert_or_assign(std::string(key), std::move(value));
    Add(line);
  }

  void Delete(std::string_view key) {
    if (!Find(key)) return;
    settings_.erase(settings_.find(key));
    Add(Sealed("-\t" + Escaped(key)));
  }

  void DeleteAll() {
    Load();
    settings_.clear();
    if (whole_ > 0) Rewrite();
  }

 private:
  static constexpr std::size_t mostGarbage = 256 * 1024;
  /// The first line goes on with the number of bytes that were written together with it; once it told none.
  static constexpr std::string_view heading = "settings 2 ", oldHeading = "settings 1";

  std::string Path() const { return home_ + "/settings.txt"; }
  std::string CopyPath() const { return home_ + "/settings.last.txt"; }

  static std::string Escaped(std::string_view text) {
    std::string out;
    out.reserve(text.size());
    for (const char c : text) {
      if (c == '\\')
        out += "\\\\";
      else if (c == '\n')
        out += "\\n";
      else if (c == '\t')
        out += "\\t";
      else
        out += c;
    }
    return out;
  }
  static std::string Plain(std::string_view text) {
    std::string out;
    out.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
      if (text[i] != '\\' || i + 1 == text.size())
        out += text[i];
      else if (text[++i] == 'n')
        out += '\n';
      else
        out += text[i] == 't' ? '\t' : text[i];
    }
    return out;
  }
  static std::string Sealed(const std::string& content) {
    char seal[16];
    std::snprintf(seal, sizeof seal, "%08x\t", Crc32(content));
    return seal + content + "\n";
  }
  static std::string LineOf(std::string_view key, const Setting& value) {
    static constexpr const char* kinds[] = {"t\t", "i\t", "f\t"};
    std::string text;
    if (const std::string* plain = std::get_if<std::string>(&value)) text = Escaped(*plain);
    if (const std::int32_t* number = std::get_if<std::int32_t>(&value)) text = std::to_string(*number);
    if (const float* number = std::get_if<float>(&value)) {
      char exact[32];  // the shortest text that gives the same number again
      text.assign(exact, std::to_chars(exact, exact + sizeof exact, *number).ptr);
    }
    return Sealed(kinds[value.index()] + Escaped(key) + "\t" + text);
  }

  /// False when the line is damaged.
  bool Take(std::string_view line) {
    const std::vector<std::string_view> parts = Split(line, '\t');
    if (parts.size() < 3 || line.size() < 9) return false;
    char seal[16];
    std::snprintf(seal, sizeof seal, "%08x", Crc32(line.substr(9)));
    if (parts[0] != seal) return false;
    const std::string key = Plain(parts[2]);
    if (parts[1] == "-") {
      settings_.erase(key);
    } else if (parts.size() != 4) {
      return false;
    } else if (parts[1] == "t") {
      settings_.insert_or_assign(key, Plain(parts[3]));
    } else if (parts[1] == "i") {
      std::int32_t number = 0;
      ParseInt(parts[3], number);
      settings_.insert_or_assign(key, number);
    } else if (parts[1] == "f") {
      float number = 0;
      ParseFloat(parts[3], number);
      settings_.insert_or_assign(key, number);
    }
    return true;
  }

  /// False when anything but the end is damaged. A last line that was cut off is the trace of a crash while it was
  /// written: it was never promised to be safe.
  bool Replay(std::string_view text) {
    const std::string_view first = text.substr(0, text.find('\n'));
    std::int32_t promised = 0;
    bool isWhole =
        first.size() < text.size() &&
        (first == oldHeading || (first.starts_with(heading) && ParseInt(first.substr(heading.size()), promised)));
    if (isWhole) text.remove_prefix(first.size() + 1);
    if (std::ssize(text) < promised) isWhole = false;
    for (std::size_t end; (end = text.find('\n')) != std::string_view::npos; text.remove_prefix(end + 1))
      isWhole = Take(text.substr(0, end)) && isWhole;
    return isWhole;
  }

  void Load() {
    if (home_ == Files::Home()) return;
    home_ = Files::Home();
    settings_.clear();
    added_ = whole_ = 0;
    isLocked_ = false;

    const std::optional<std::string> journal = Files::Read(Path());
    const std::optional<std::string> copy = Files::Read(CopyPath());
    if (journal && Replay(*journal)) {
      if (journal != copy) Files::WriteWhole(CopyPath(), *journal);
    } else if (!journal && Files::Exists(Path())) {
      isLocked_ = true;  // it may be a good one: it is left as it is
      Log::Error("can't read " + Path() + ": settings start at their defaults and are not saved");
      return;
    } else if (journal || copy) {
      // What the damaged lines said is taken from the last good copy, as far as it knows.
      settings_.clear();
      if (copy) Replay(*copy);
      if (journal) Replay(*journal);
      if (journal) Files::WriteWhole(Path() + ".damaged", *journal);
      Log::Warning(Path() + " is damaged: " +
                   (copy ? "what it lost is taken from the last good copy" : "what it lost is back at its default"));
    } else {
      return;  // the first start
    }
    if (Text() == journal)
      whole_ = journal->size();
    else
      Rewrite();
  }

  std::string Text() const {
    std::string text;
    for (const auto& [key, value] : settings_) text += LineOf(key, value);
    return std::string(heading) + std::to_string(text.size()) + "\n" + text;
  }

  void Add(const std::string& line) {
    if (isLocked_) return;
    added_ += line.size();
    // The first line of all makes the file. After a failure its end may be half a line: it is written anew.
    if (whole_ == 0 || added_ > mostGarbage + 2 * whole_ || !Files::Append(Path(), line)) Rewrite();
  }

  void Rewrite() {
    if (isLocked_) return;
    const std::string text = Text();
    const bool isWritten = Files::WriteWhole(Path(), text);
    whole_ = isWritten ? text.size() : 0;
    added_ = 0;
  }

  std::string home_;
  std::map<std::string, Setting, std::less<>> settings_;
  std::size_t whole_ = 0;  // bytes of the file when it was last written anew; 0: it must be
  std::size_t added_ = 0;  // bytes since
  bool isLocked_ = false;
};

Journal& TheJournal() {
  static Journal journal;
  return journal;
}

template <class T>
T Get(std::string_view key, T otherwise) {
  const Journal::Setting* setting = TheJournal().Find(key);
  const T* value = setting ? std::get_if<T>(setting) : nullptr;
  return value ? *value : otherwise;
}
}  // namespace

bool Prefs::Has(std::string_view key) { return TheJournal().Find(key) != nullptr; }
std::string Prefs::GetText(std::string_view key, std::string_view otherwise) {
  return Get(key, std::string(otherwise));
}
std::int32_t Prefs::GetInt(std::string_view key, std::int32_t otherwise) { return Get(key, otherwise); }
float Prefs::GetFloat(std::string_view key, float otherwise) { return Get(key, otherwise); }
void Prefs::SetText(std::string_view key, std::string_view value) { TheJournal().Set(key, std::string(value)); }
void Prefs::SetInt(std::string_view key, std::int32_t value) { TheJournal().Set(key, value); }
void Prefs::SetFloat(std::string_view key, float value) { TheJournal().Set(key, value); }
void Prefs::Delete(std::string_view key) { TheJournal().Delete(key); }
void Prefs::DeleteAll() { TheJournal().DeleteAll(); }
