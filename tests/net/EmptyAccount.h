/*
 * Gives a test a cleared account and a fixed clock, and routes three Upward() calls into one
 * string, so that their order and arguments can be compared as text. The destructor puts the
 * default calls back and clears the account.
 */
#pragma once

#include <string>

#include "core/Upward.h"
#include "data/quest/QuestCategory.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "net/session/UserData.h"

/// An empty account at a fixed moment, and what was counted for its quests: "500:0+100 " is 100 for category 500 with
/// the value 0.
struct EmptyAccount {
  static constexpr std::int32_t now = 1'000'000;
  std::string counted;

  EmptyAccount() {
    Clock::SetUtc(now);
    NetworkModule::UserData::ClearUserKey();
    NetworkModule::UserData::CSN = 7;
    Upward().CountQuest = [this](_tagQUESTCATEGORY category, std::int32_t value, std::int32_t count) {
      counted += Format("{0}:{1}+{2} ", static_cast<std::int32_t>(category), value, count);
    };
    Upward().CountCrystalsUsed = [this](std::int32_t count) { counted += Format("crystals+{0} ", count); };
    Upward().CheckPlayerLevelPackage = [this] { counted += "level "; };
  }
  ~EmptyAccount() {
    const UpwardCalls defaults;
    Upward().CountQuest = defaults.CountQuest;
    Upward().CountCrystalsUsed = defaults.CountCrystalsUsed;
    Upward().CheckPlayerLevelPackage = defaults.CheckPlayerLevelPackage;
    NetworkModule::UserData::ClearUserKey();
    NetworkModule::UserData::CSN = 0;
  }
  // The installed calls hold the address of this object. A copy would not receive their entries,
  // and its destructor would take the calls away while the original still needs them.
  EmptyAccount(const EmptyAccount&) = delete;
};
