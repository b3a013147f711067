/*
 * Shows one bonus, with its texts set once and its time worked out anew on each frame. SetCardData
 * finds the held record and everything else reads that, or does nothing if there is none. Bonuses
 * of items and of events part ways at IsOfItem: the first show the time left or a button to buy,
 * the second their current or next window and their whole period. OpenHours turns the windows of a
 * day into lines on the player's clock.
 */
#include "events/popups/SlotBuffEventCard.h"

#include <algorithm>
#include <cstdlib>
#include <utility>
#include <vector>

#include "core/JsonHelper.h"
#include "core/settings/UserPrefs.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_EventBuff.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "events/common/PageParts.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::GetNowGmTimeSecond, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled,
    UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SlotBuffEventCard);

namespace {
constexpr std::int32_t endsIn = 20692, opensIn = 21242;

std::string BonusColored(bool isActive, const std::string& text) {
  return Format(isActive ? "<color=#ffe480>{0}</color>" : "<color=#6eaaff>{0}</color>", text);
}
std::string BonusTime(bool isActive, std::int64_t seconds) {
  // The flag picks both wording and color, so the caller must pass the seconds that fit it: to the
  // end if active, to the start if not.
  return BonusColored(isActive, Format("{0} {1}", ResManagerMessage::GetMsg(isActive ? endsIn : opensIn),
                                       UtilFunction::GetRemainTimeStr24(static_cast<double>(seconds))));
}
DateTime OnPlayersClock(std::int64_t time) {
  return UtilFunction::GetConvertGmTimeSecondLocalDataTime(static_cast<std::int32_t>(time));
}
}  // namespace

void SlotBuffEventCard::CardRow::Describe(Fields& f) {
  FIELDS(f, Icon, TitleText, DescText, RemainTimeText, PeriodText, ActivePanel, ActiveEffect, BuyButton, TimeInfoButton,
         PeriodPanel);
}
void SlotBuffEventCard::Describe(Fields& f) {
  FIELDS(f, m_CardRow);
  CALLS(f, OnBuyButton, OnTimeInfoButton);
}

bool SlotBuffEventCard::IsOfItem() const {
  using enum _tagGMEVENT_TYPE;
  // Reads the record without a check; callers must have made sure that there is one.
  const _tagGMEVENT_TYPE type = m_sGMEventData->nType;
  return type == EXP_BOOSTER || type == EXP_BOOSTER_LIGHT || type == EXP_BOOSTER_BIG || type == RUNE_UNEQUIP_FREE;
}

void SlotBuffEventCard::SetCardData(const Ptr<GMEventData>& sData) {
  // What is passed in serves only to search. The card keeps the record found, or null, which the
  // other methods test for.
  m_sGMEventData = UserData::lGMEventDatas->GetBuffEventData(sData);
  std::vector<std::int32_t>& seen = PreLocalStatus::g_SelectStageInfo.lGMEventIndicator;
  // An index is added and saved only the first time, so drawing the list again neither repeats
  // entries nor writes the setting.
  if (m_sGMEventData && std::ranges::count(seen, m_sGMEventData->nIndex) == 0) {
    seen.push_back(m_sGMEventData->nIndex);
    UtilFunction::SaveJsonListInt(GameUserData::Setting::UserPrefs_GMEventIndicator, seen);
  }
  UpdateCard();
  // Run at once, so the card does not show the layout's own time and panels until the next frame.
  OnFrame();
}

void SlotBuffEventCard::UpdateCard() {
  // Cleared before the check below, so a card without a record shows no leftover text.
  for (Text* text : {m_CardRow.TitleText.Get(), m_CardRow.DescText.Get(), m_CardRow.PeriodText.Get()})
    SetUI_Text(text, "");
  if (!m_sGMEventData || !m_sGMEventData->sBuffBase) return;
  const stResData_EventBuff& buff = m_sGMEventData->sBuffBase->excelData;
  SetUI_ImageEnabled(m_CardRow.Icon, ResManager::GetResSprite(buff.Icon));
  SetUI_Text(m_CardRow.TitleText, ResManagerMessage::GetMsg(buff.Title));
  // The text names the distance from 100, whichever way it goes: 150 gives 50 and 80 gives 20. The
  // subtraction is done in 64 bits, so it cannot overflow.
  SetUI_Text(m_CardRow.DescText,
             ResManagerMessage::GetMsg(buff.Title_desc, std::abs(std::int64_t{m_sGMEventData->nValue1} - 100)));
  SetUI_ActiveSelf(m_CardRow.PeriodPanel, !IsOfItem());
  SetUI_ActiveSelf(m_CardRow.TimeInfoButton, !m_sGMEventData->lOpenTimeDatas->Datas.empty());
}

void SlotBuffEventCard::OnFrame() {
  if (!m_sGMEventData) return;
  // Asked anew each frame, so the card changes over when an event starts or ends, without the list
  // being drawn again.
  const bool isActive = m_sGMEventData->isActive();
  SetUI_ActiveSelf(m_CardRow.ActivePanel, isActive);
  SetUI_ActiveSelf(m_CardRow.ActiveEffect, isActive);
  IsOfItem() ? ShowItemTime() : ShowEventTime(isActive);
}

void SlotBuffEventCard::ShowItemTime() {
  const std::int64_t left = UtilFunction::GetRemainTime(m_sGMEventData->nEndDate);
  SetUI_Text(m_CardRow.RemainTimeText, BonusTime(true, left));
  // With 90 seconds left only the time shows, at -5 only the button, and at exactly 0 both.
  SetUI_ActiveSelf(m_CardRow.RemainTimeText, left >= 0);
  SetUI_ActiveSelf(m_CardRow.BuyButton, left <= 0);
}

void SlotBuffEventCard::ShowEventTime(bool isActive) {
  constexpr std::int32_t fromTo = 21268;
  const std::int64_t now = GetNowGmTimeSecond();
  const DateTimeDatas windows = m_sGMEventData->lOpenDateTimes();
  // Takes the first window in the list that is not yet over; one that ends this very second still
  // counts. With windows 400 to 900 and 1200 to 1500, an inactive event at 1000 shows 200 seconds
  // to the start, and an active one at 1300 shows 200 to the end.
  const auto next =
      std::ranges::find_if(windows.Datas, [&](const auto& window) { return window->sEndTime.seconds >= now; });
  SetUI_ActiveSelf(m_CardRow.RemainTimeText, next != windows.Datas.end());
  if (next != windows.Datas.end())
    SetUI_Text(m_CardRow.RemainTimeText,
               BonusTime(isActive, (isActive ? (*next)->sEndTime : (*next)->sStartTime).seconds - now));
  // The period covers the event from its first day to its last, so it stays even when no window is
  // left and the time above is hidden.
  const DateTime start = OnPlayersClock(m_sGMEventData->nStartDate), end = OnPlayersClock(m_sGMEventData->nEndDate);
  SetUI_Text(m_CardRow.PeriodText, BonusColored(isActive, ResManagerMessage::GetMsg(fromTo, start.Month(), start.Day(),
                                                                                    end.Month(), end.Day())));
}

void SlotBuffEventCard::OnBuyButton() {
  using enum _tagGMEVENT_TYPE;
  constexpr std::int32_t booster = 3, freeRemoval = 1070;
  // A bonus that still runs cannot be bought again. An end equal to now passes, in step with the
  // button, which shows from 0 seconds left.
  if (!m_sGMEventData || m_sGMEventData->nEndDate > GetNowGmTimeSecond()) return;
  const _tagGMEVENT_TYPE type = m_sGMEventData->nType;
  // Only these two types have a product to offer; for the two other boosters the button does
  // nothing.
  if (type == EXP_BOOSTER || type == RUNE_UNEQUIP_FREE)
    Screens::PopUp("KxGamePopup_ItemBuy",
                   Value::List{PageParts::Product(type == EXP_BOOSTER ? booster : freeRemoval), true});
}

std::string SlotBuffEventCard::OpenHours(const GMEventData& event) {
  constexpr std::int32_t heading = 21257, oClock = 21256;
  constexpr std::int64_t hour = 3600;
  // The hours are laid on a real day, since a shift to the player's clock needs a date: today once
  // the event has started, its first day before that.
  const DateTime base(event.isStarted() ? GetNowGmTimeSecond() : event.nStartDate);
  const auto local = [&](std::int64_t second) { return OnPlayersClock(base.Midnight().seconds + second).Hour(); };
  std::vector<std::pair<int, int>> windows;
  // nEndHour is included, so the end is taken as the last second of that hour. Hours 9 to 11 give
  // 32400 and 43199; for a player 9 hours ahead that is 18 and 20, printed as 18 to 21 by the + 1
  // below. Taking the next full hour instead would turn an end at midnight into hour 0.
  for (const Ptr<TimeData>& hours : event.lOpenTimeDatas->Datas)
    windows.emplace_back(local(hours->nStartHour * hour), local((hours->nEndHour + 1LL) * hour - 1));
  // Sorted after the conversion because the shift can change the order: 9 to 11 and 20 to 22,
  // moved by 9 hours, become 18 to 20 and 5 to 7.
  std::ranges::sort(windows);
  const int now = OnPlayersClock(base.seconds).Hour();
  std::string text = ResManagerMessage::GetMsg(heading);
  for (const auto& [first, last] : windows) {
    // The first color is for windows still to come, the second for the running one, the last for
    // those that are over. For 18 to 20 these apply at 17, at 20 and at 21. Before the event has
    // started, all lines take the first.
    const char* const color = !event.isStarted() || now < first ? "#D2E6FF"
                              : now <= last || last < first     ? "#ffe682"
                                                                : "#808080";
    text += Format("\n<color={0}>{1} 〜 {2}</color>", color, ResManagerMessage::GetMsg(oClock, first),
                   ResManagerMessage::GetMsg(oClock, last + 1));
  }
  return text;
}

void SlotBuffEventCard::OnTimeInfoButton() {
  // The same condition by which UpdateCard shows the button, tested again because the record may
  // be null.
  if (m_sGMEventData && !m_sGMEventData->lOpenTimeDatas->Datas.empty())
    Dialogs::ShowMessage(OpenHours(*m_sGMEventData));
}
