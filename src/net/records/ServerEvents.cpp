#include "net/records/ServerEvents.h"

void GMEventData::fields(Wire& w) {
  w(nType)(nIndex)(nStartDate)(nEndDate)(nWeekday)(nValue1)(nValue2)(nValue3)(nValue4)(lOpenTimeDatas);
}
