#include "net/records/Runes.h"

void RuneOptionData::fields(Wire& w) { w(OptionSlot)(OptionID)(Param)(Param2)(AmplifyValue); }

void RuneData::fields(Wire& w) {
  w(ISN)(ItemID)(RuneSlot)(RuneLevel)(RuneRarity)(RuneMainEffectID)(RuneMainOptionID)(RuneMainOptionParam);
  w(RuneMainOptionParam2)(RuneLock)(RuneConvertSlot)(sRuneSubOptionData)(dRuneOptionDatas);
}

void RuneUpgradeMileageData::fields(Wire& w) { w(ISN)(Mileage); }
