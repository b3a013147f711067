#include "core/Upward.h"
#include "engine/Format.h"
#include "net/UserData.h"
#include "net/records/Account.h"

using NetworkModule::UserData;

// What the core asks of the session.

namespace {
const bool filled = [] {
  UpwardCalls& calls = Upward();
  calls.DescribeCharacter = [] {
    const CharacterData& character = *UserData::sCharacterData;
    return Format("Name={0}, USN={1}, CSN={2}", character.Name, UserData::USN, UserData::CSN);
  };
  calls.GetPushOptions = [] {
    return UpwardCalls::PushOptions{UserData::sOptionData->PushAll > 0, UserData::sOptionData->PushNight > 0};
  };
  return true;
}();
}  // namespace
