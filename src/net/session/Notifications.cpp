/*
 * Schedules and cancels the device's reminders through VPPlugController. The setters for login,
 * return and arena cancel their own id, test their condition and work out a delay, and all of them
 * pass through SetLocalPush, which may still drop the reminder. The player's choices come from
 * sOptionData at the moment of the call, so a later change doesn't alter what is already
 * registered.
 */
#include "net/session/Notifications.h"

#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/base/Math.h"
#include "net/records/Account.h"
#include "net/requests/QuestCount.h"
#include "net/requests/events/EventPages.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "platform/VPPlugController.h"

using NetworkModule::UserData;

namespace {
enum Id : std::int32_t { consecutiveLogin = 90, welcomeBack = 100, arenaSettlement = 610 };

/// At nine in the morning after the server's today, as the device's clock shows it.
void PushTomorrow(Id id, const char* message) {
  const DateTime now = UtilFunction::GetUnixTimeStampToDateTime(UtilFunction::GetNowGmTimeSecond(), true);
  // At 20:00 this leaves 13 hours, 46800 seconds. Nine o'clock lies just outside the night that
  // SetLocalPush filters.
  const DateTime target = now.Midnight().Plus(86400 + 9 * 3600);
  UtilFunction::SetLocalPush(id, static_cast<std::int32_t>(target.seconds - now.seconds),
                             ResManagerMessage::GetMsg(message));
}
}  // namespace

void UtilFunction::SetPushAllow() {
  const bool isAllowed = UserData::sOptionData->PushAll > 0;
  VPPlugController::Instance()->SetPushAllow(isAllowed);
  VPPlugController::Instance()->SetLocalPushAllow(isAllowed);
}

void UtilFunction::SetLocalPush(std::int32_t nPushID, std::int32_t nSec, const std::string& sContent) {
  if (nSec < 1 || sContent.empty()) return;
  if (UserData::sOptionData->PushNight < 1) {
    const double moment = static_cast<double>(Clock::UtcSeconds() + nSec);
    const int hour = GetUnixTimeStampToDateTime(moment, true).Hour();
    // Night runs from 21:00 to 8:59, since the whole hour 8 is included.
    if (hour >= 21 || hour <= 8) return;
  }
  Json message = Json::NewRecord();
  message.Set("type", "game");
  message.Set("title", ResManagerMessage::GetMsg("1"));
  message.Set("content", sContent);
  message.Set("title_color", "ffffc207");
  message.Set("content_color", "ffffffff");
  message.Set("noti_bg_color", "ff1c3655");
  message.Set("priority", "max");
  // The alarm takes milliseconds. Without the widening, a delay of more than about 24 days would
  // overflow 32 bits.
  VPPlugController::Instance()->RegisterAlarm(nPushID, std::int64_t(nSec) * 1000, message.Write());
}

void UtilFunction::CancelLocalPush(std::int32_t nPushID) { VPPlugController::Instance()->CancelAlarm(nPushID); }
void UtilFunction::CancelAllLocalPush() {
  for (const std::int32_t id : {90, 100, 500, 600, 700, 701, 702, 703, 704}) CancelLocalPush(id);
}

void UtilFunction::SetConsecutiveLoginPush() {
  // Cancelled before the test, so that a reminder from an earlier call doesn't outlive its
  // condition.
  CancelLocalPush(consecutiveLogin);
  if (Net::isEventCondition(_tagEVENT_TYPE::EVENT_CONSECUTIVE_LOGIN, false) &&
      Net::OnceCounter(_tagQUESTCATEGORY::CONSECUTIVE_LOGIN)->Flow == 1)
    PushTomorrow(consecutiveLogin, "50034");
}
void UtilFunction::SetWelcomeBackPush() {
  CancelLocalPush(welcomeBack);
  // This one looks at Count, where the consecutive login looks at Flow.
  if (Net::isEventCondition(_tagEVENT_TYPE::EVENT_WELCOMEBACK, false) &&
      Net::OnceCounter(_tagQUESTCATEGORY::TOTAL_LOGIN_WELCOMBACK)->Count == 1)
    PushTomorrow(welcomeBack, "50001");
}
void UtilFunction::SetEndArenaPush() {
  CancelLocalPush(arenaSettlement);
  if (UserData::sOptionData->PushAll < 1) return;
  const std::int32_t lead = DataMain_Config::GetConfigInt("c_arena_sunday_push_time");
  if (lead < 1) return;
  // With a lead of 3600 and a settlement in 10000 seconds, the reminder comes in 6400. Inside the
  // lead nothing is set.
  const std::int64_t delay = GetRemainTime(GetArenaWeekRewardCalcurateTime()) - lead;
  if (delay > 0) SetLocalPush(arenaSettlement, static_cast<std::int32_t>(delay), ResManagerMessage::GetMsg("22461"));
}
