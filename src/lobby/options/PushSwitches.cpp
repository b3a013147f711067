/*
 * Holds the rules for which switches move together and which reminders they make pointless. Turn
 * changes the options first; Unwanted then reads the changed values, so it must be called
 * afterwards. Both work on the options they are given and keep no state.
 */
#include "lobby/options/PushSwitches.h"

#include <algorithm>

#include "net/records/Account.h"

namespace {
// The order must be that of the enum Switch, whose numbers are the places here: Rift is 3 and
// finds PushRift.
constexpr std::int32_t OptionData::* fields[] = {
    &OptionData::PushAll,       &OptionData::PushNight,          &OptionData::PushFriend,
    &OptionData::PushRift,      &OptionData::PushSpecialDungeon, &OptionData::PushGuildWar,
    &OptionData::PushHappyGift, &OptionData::PushTrainingCenter};

/// Those that go on and off with all of them. Special dungeons stand apart.
constexpr std::int32_t OptionData::* followers[] = {&OptionData::PushFriend, &OptionData::PushRift,
                                                    &OptionData::PushGuildWar, &OptionData::PushHappyGift,
                                                    &OptionData::PushTrainingCenter};

bool HasSwitch(std::int32_t index) { return index >= 0 && index < static_cast<std::int32_t>(std::size(fields)); }
}  // namespace

bool PushSwitches::IsOn(const OptionData& options, std::int32_t index) {
  return HasSwitch(index) && options.*fields[index] > 0;
}

bool PushSwitches::Turn(OptionData& options, std::int32_t index, bool isOn, const std::string& region) {
  if (HasSwitch(index)) options.*fields[index] = isOn;
  if (index == All) {
    options.PushNight = isOn;
    for (const auto follower : followers) options.*follower = isOn;
  }
  // When the last one goes off, nothing is left of "all". Only Korea counts the night among them.
  const bool isNoneLeft = std::ranges::none_of(followers, [&](auto follower) { return options.*follower != 0; }) &&
                          (region != "kr" || options.PushNight == 0);
  // With only PushFriend left on, turning it off clears PushAll too and returns true. In "kr" with
  // PushNight still on, PushAll stays 1 and the result is false.
  const bool endsAll = options.PushAll == 1 && isNoneLeft;
  if (endsAll) options.PushAll = 0;
  return index == All || index == Night || endsAll;
}

std::vector<std::int32_t> PushSwitches::Unwanted(const OptionData& options, std::int32_t index) {
  const bool isQuietNight = index == Night && options.PushNight < 1;
  const bool noGifts = (index == All || index == HappyGift) && options.PushHappyGift < 1;
  const bool noTraining = (index == All || index == TrainingCenter) && options.PushTrainingCenter < 1;
  std::vector<std::int32_t> reminders;
  // Turning the night off drops the whole list, 600 included; turning only gifts off drops just
  // 600.
  if (isQuietNight || noGifts) reminders.push_back(600);
  if (isQuietNight || noTraining) reminders.insert(reminders.end(), {500, 700, 701, 702, 703, 704});
  return reminders;
}
