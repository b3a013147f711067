/*
 * Schedules and cancels local notifications on the device. Each of the three reminders first
 * cancels its own id and then registers again only if its conditions still hold, so a repeated
 * call replaces the earlier one. They all register through SetLocalPush, which drops what has no
 * text, no delay or a forbidden hour.
 */
#include "core/Notifications.h"

#include "core/ServerTime.h"
#include "core/Upward.h"
#include "engine/Clock.h"
#include "engine/Json.h"
#include "engine/Math.h"

namespace {
enum Id : std::int32_t { consecutiveLogin = 90, welcomeBack = 100, arenaSettlement = 610 };

/// At nine in the morning after the server's today, as the device's clock shows it.
void PushTomorrow(Id id, const char* message) {
  const DateTime now = UtilFunction::GetUnixTimeStampToDateTime(UtilFunction::GetNowGmTimeSecond(), true);
  // 86400 leads to the next midnight and 9 * 3600 on to nine: at 20:00 the delay is 4 + 9 = 13
  // hours.
  const DateTime target = now.Midnight().Plus(86400 + 9 * 3600);
  UtilFunction::SetLocalPush(id, static_cast<std::int32_t>(target.seconds - now.seconds), Upward().Message(message));
}
}  // namespace

void UtilFunction::SetPushAllow() {
  // The night option plays no part here; SetLocalPush applies it to each notification.
  const bool isAllowed = Upward().GetPushOptions().all;
  Upward().SetPushAllow(isAllowed);
  Upward().SetLocalPushAllow(isAllowed);
}

void UtilFunction::SetLocalPush(std::int32_t nPushID, std::int32_t nSec, const std::string& sContent) {
  if (nSec < 1 || sContent.empty()) return;
  // Without the night option, a notification due from 21:00 to 08:59 by the device's clock is
  // dropped, not postponed.
  if (!Upward().GetPushOptions().night) {
    const double moment = static_cast<double>(Clock::UtcSeconds() + nSec);
    const int hour = GetUnixTimeStampToDateTime(moment, true).Hour();
    if (hour >= 21 || hour <= 8) return;
  }
  Json message = Json::NewRecord();
  message.Set("type", "game");
  message.Set("title", Upward().Message("1"));
  message.Set("content", sContent);
  message.Set("title_color", "ffffc207");
  message.Set("content_color", "ffffffff");
  message.Set("noti_bg_color", "ff1c3655");
  message.Set("priority", "max");
  // Widened before multiplying, because milliseconds leave 32 bits after about 24 days.
  Upward().RegisterAlarm(nPushID, std::int64_t(nSec) * 1000, message.Write());
}

void UtilFunction::CancelLocalPush(std::int32_t nPushID) { Upward().CancelAlarm(nPushID); }
void UtilFunction::CancelAllLocalPush() {
  for (const std::int32_t id : {90, 100, 500, 600, 700, 701, 702, 703, 704}) CancelLocalPush(id);
}

void UtilFunction::SetConsecutiveLoginPush() {
  constexpr std::int32_t event = 34, questCategory = 912;
  CancelLocalPush(consecutiveLogin);
  if (Upward().IsEventRunning(event) && Upward().OnceQuestValue(questCategory).flow == 1)
    PushTomorrow(consecutiveLogin, "50034");
}
void UtilFunction::SetWelcomeBackPush() {
  constexpr std::int32_t event = 36, questCategory = 914;
  CancelLocalPush(welcomeBack);
  if (Upward().IsEventRunning(event) && Upward().OnceQuestValue(questCategory).count == 1)
    PushTomorrow(welcomeBack, "50001");
}
void UtilFunction::SetEndArenaPush() {
  CancelLocalPush(arenaSettlement);
  if (!Upward().GetPushOptions().all) return;
  const std::int32_t lead = ToInt(Upward().ConfigValue("c_arena_sunday_push_time"));
  if (lead < 1) return;
  // The notice comes lead seconds before the arena week ends: with 7200 seconds left and a lead of
  // 1800 the delay is 5400. Once that moment has passed, nothing is registered.
  const std::int64_t delay = GetRemainTime(GetArenaWeekRewardCalcurateTime()) - lead;
  if (delay > 0) SetLocalPush(arenaSettlement, static_cast<std::int32_t>(delay), Upward().Message("22461"));
}
