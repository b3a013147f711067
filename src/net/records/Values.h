#pragma once

#include "net/wire/Record.h"

/// An id and a number.
struct ValueData : Record<ValueData> {
  std::int32_t nValueID = 0, nValueNum = 0;

  void fields(Wire& w);
};

struct ValueDatas : RecordMap<ValueDatas, ValueData, &ValueData::nValueID> {};

struct ListValueDatas : RecordList<ListValueDatas, ValueData, &ValueData::nValueID> {};

/// An opening window within the UTC day, from the start of the first hour to the end of the last.
struct TimeData : Record<TimeData> {
  std::int32_t nStartHour = 0, nEndHour = 0;

  void fields(Wire& w);
};

struct TimeDatas : RecordList<TimeDatas, TimeData> {};
