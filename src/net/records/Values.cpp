/*
 * Gives the wire order of id-number pairs and hour windows.
 */
#include "net/records/Values.h"

void ValueData::fields(Wire& w) { w(nValueID)(nValueNum); }

void TimeData::fields(Wire& w) { w(nStartHour)(nEndHour); }
