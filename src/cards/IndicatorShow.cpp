/*
 * Shows or hides the listed objects according to what Badges answers. Events and enabling only
 * raise isItemUpdate, and the next OnFrame does the work in ShowData, so several events before one
 * frame cost a single refresh. With isRealTimeUpdate, a timer calls ShowData as well.
 */
#include "cards/IndicatorShow.h"

#include <algorithm>

#include "core/UtilEventManager.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(IndicatorShow);

using UtilFunction::SetUI_ActiveSelf;

void IndicatorShow::stIndicatorPoint::Describe(Fields& f) {
  FIELDS(f, indicatorType, rectPoint);
  OPTIONAL_FIELDS(f, SubRectPoint, ThirdRectPoint);
}

void IndicatorShow::Describe(Fields& f) { FIELDS(f, listIndicatorPoint, isRealTimeUpdate, m_RealTimeUpdateCheckTime); }

/// Also listens while it is hidden.
void IndicatorShow::OnFirstFrame() {
  UtilEventManager::checkIndicator.Add(this, &IndicatorShow::HandleEventManagerCheckIndicator);
}

void IndicatorShow::HandleEventManagerCheckIndicator(std::int32_t nResult, const Value::List&) {
  using enum eIndicatorType;
  const auto type = static_cast<eIndicatorType>(nResult);
  // A refresh already pending is kept, whatever this event concerns. None refreshes any list.
  isItemUpdate =
      isItemUpdate || type == None || std::ranges::any_of(listIndicatorPoint, [type](const stIndicatorPoint& point) {
        return point.indicatorType == type ||
               (point.indicatorType == Home_MailCount && (type == MailCount || type == InvenCount));
      });
}

void IndicatorShow::OnFrame() {
  if (isItemUpdate) ShowData();
  if (!isRealTimeUpdate) return;
  m_deltaTime += Clock::DeltaTime();
  if (m_deltaTime <= m_RealTimeUpdateCheckTime) return;
  // Starts from 0 instead of carrying the excess over: with an interval of 3, a sum of 3.1
  // refreshes and the 0.1 is dropped.
  m_deltaTime = 0;
  ShowData();
}

void IndicatorShow::ShowData() {
  isItemUpdate = false;
  for (const stIndicatorPoint& point : listIndicatorPoint) {
    // One answer drives three objects here, so this type doesn't go through Badges::Of.
    if (point.indicatorType == eIndicatorType::RiftCount) {
      const Badges::RiftLights rifts = Badges::OfRifts();
      SetUI_ActiveSelf(point.rectPoint, rifts.isAnyOpen);
      SetUI_ActiveSelf(point.SubRectPoint, rifts.isSpecialOpen);
      SetUI_ActiveSelf(point.ThirdRectPoint, rifts.calls);
    } else if (const Badges::Light light = Badges::Of(point.indicatorType); light != Badges::Light::Unchanged) {
      SetUI_ActiveSelf(point.rectPoint, light == Badges::Light::On);
    }
  }
}
