/*
 * Shows the marks of an event's tab, scrolls a list just far enough to bring the tab into view,
 * and decides whether an event is offered. Two event types also depend on when the account was
 * registered; the others rest on Net::isEventCondition alone.
 */
#include "events/popups/EventTab.h"

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Toggle.h"
#include "net/records/Account.h"
#include "net/requests/events/EventPages.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::GetNowGmTimeSecond, UtilFunction::SetUI_ActiveSelf;

REGISTER_COMPONENT(EventTab);

void EventTab::Describe(Fields& f) { FIELDS(f, tabButton, nEventType, isNew, isHot); }

void EventTab::ShowMarks() const {
  SetUI_ActiveSelf(object->Find("New"), isNew);
  SetUI_ActiveSelf(object->Find("Hot"), isHot);
}

void EventTab::ComeIntoSight(ScrollView& list) const {
  Canvas::UpdateAll();
  const Rect area = object->Area(), all = list.Content()->Area();
  const float shown = list.Viewport()->Size().y, spare = all.height - shown;
  if (spare <= 0) return;
  const float end = all.Top() - object->LocalPosition().y - area.y, start = end - area.height;
  // The normalized position is 1 at the top. In a list 1500 high with 500 shown, spare is 1000; a
  // tab from 600 to 700, seen from offset 0, wants offset 200, so the position becomes 0.8.
  const float now = (1 - list.NormalizedPosition().y) * spare;
  const float wanted = start < now ? start : end > now + shown ? end - shown : now;
  if (wanted != now) list.SetVerticalPosition(1 - Clamp(wanted / spare, 0, 1));
}

bool EventTab::IsOffered(_tagEVENT_TYPE type) {
  using enum _tagEVENT_TYPE;
  if (type != EVENT_TOWER && type != EVENT_HEROMIXMASTER) return Net::isEventCondition(type, false);
  constexpr std::int64_t lasts = 60 * secondsPerDay - 1;
  const std::int64_t firstDay = type == EVENT_TOWER ? 7 : 14;
  const std::int64_t registered = UserData::sCharacterData->RegDate, age = GetNowGmTimeSecond() - registered;
  // Days count from 1 here, so day 7 begins after six full days. Accounts registered between the
  // two dates wait one second more than seven full days instead, then have the event for a second
  // less than 60 days, without isEventCondition being asked.
  if (registered >= DataMain_Config::GetConfigInt("c_newbie_quest_2_3_open_time"))
    return age / secondsPerDay + 1 >= firstDay && Net::isEventCondition(type, false);
  if (registered < Net::m_nNewEventTime2) return Net::isEventCondition(type, false);
  const std::int64_t sinceOpening = age - (firstDay * secondsPerDay + 1);
  return sinceOpening >= 0 && sinceOpening < lasts;
}
