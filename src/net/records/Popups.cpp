/*
 * Hands out popups in two ways: GetNextData gives each once in list order, while GetRandomData
 * draws one whether shown or not, then waits for the next time slot, which all lists share.
 */
#include "net/records/Popups.h"

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "engine/base/Clock.h"

namespace {
std::int32_t CoolTime() { return DataMain_Config::GetConfigInt("c_home_popup_show_cooltime"); }
}  // namespace

DateTime PopupDatas::m_sShowPopupTime;

Ptr<PopupData> PopupDatas::GetNextData() {
  for (const Ptr<PopupData>& popup : Datas) {
    if (popup->isShow) continue;
    popup->isShow = true;
    return popup;
  }
  return {};
}

Ptr<PopupData> PopupDatas::GetRandomData() {
  if (CoolTime() <= 0 || m_sShowPopupTime.seconds >= UtilFunction::GetNowGmTime().seconds) return {};
  const std::int32_t now = UtilFunction::GetNowGmTimeSecond();
  std::erase_if(Datas, [&](const Ptr<PopupData>& popup) { return popup->nExpireTime > 0 && popup->nExpireTime < now; });
  // Set before the check for an empty list, so that an empty one waits as well.
  SetEventPopupNextTime();
  if (Datas.empty()) return {};
  return Datas[static_cast<std::size_t>(Random::Range(0, static_cast<int>(Datas.size())))];
}

void PopupDatas::SetEventPopupNextTime() {
  const DateTime now = UtilFunction::GetNowGmTime();
  const std::int64_t sinceMidnight = now.seconds - now.Midnight().seconds, slot = CoolTime();
  // Slots count from midnight: with 3600 at 10:20, 37200 % 3600 = 1200, so 2400 seconds are added,
  // giving 11:00.
  m_sShowPopupTime = now.Plus(slot > 0 ? slot - sinceMidnight % slot : -sinceMidnight);
}
