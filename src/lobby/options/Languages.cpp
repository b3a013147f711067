/*
 * Gives languages their titles, decides which of them a region is offered and in what order, and
 * writes a time zone as text. The functions keep no state, and OrderIn doesn't filter: whether a
 * language is offered is for IsOffered to say.
 */
#include "lobby/options/Languages.h"

#include <algorithm>

#include "core/Helpers.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"

using enum SystemLanguage;

std::string Languages::TitleOf(std::int32_t language) {
  static constexpr SystemLanguage inOrderOfTheirMessages[] = {
      English, Korean, Japanese, ChineseSimplified, ChineseTraditional, French,  Estonian, German, Italian, Turkish,
      Russian, Danish, Dutch,    Norwegian,         Portuguese,         Swedish, Polish};
  constexpr std::int32_t firstMessage = 20270;
  // The place in the table is added to the first message number, so the table must keep the order
  // of the messages. Japanese, at place 2, gives 20272.
  const auto known = std::ranges::find(inOrderOfTheirMessages, static_cast<SystemLanguage>(language));
  if (known == std::end(inOrderOfTheirMessages)) return UtilFunction::ToName(static_cast<SystemLanguage>(language));
  return ResManagerMessage::GetMsg(firstMessage + static_cast<std::int32_t>(known - inOrderOfTheirMessages));
}

bool Languages::IsOffered(SystemLanguage language, const std::string& region, bool mayChooseServer) {
  switch (language) {
    case English: return true;
    // Unlike the others, Korean isn't opened by mayChooseServer.
    case Korean: return region == "kr";
    case Japanese: return mayChooseServer || region == "jp";
    default: return mayChooseServer;
  }
}

std::vector<SystemLanguage> Languages::OrderIn(const std::string& region) {
  if (region == "kr") return {Korean, English, Japanese, ChineseTraditional, ChineseSimplified};
  if (region == "jp") return {Japanese, English, ChineseTraditional, ChineseSimplified, Korean};
  if (region == "tw") return {ChineseTraditional, ChineseSimplified, English, Japanese, Korean};
  return {English, Japanese, Korean, ChineseTraditional, ChineseSimplified};
}

// Only the plus has to be written, as a negative number brings its own sign: 32400 gives "GMT +9",
// -18000 gives "GMT -5".
std::string TimeZoneText(std::int32_t seconds) { return Format(seconds < 1 ? "GMT {0}" : "GMT +{0}", seconds / 3600); }
