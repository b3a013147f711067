#pragma once

#include "net/wire/Record.h"

struct DataItem_ItemRow;
struct stDataItem_Item_Upgrade_SubOp;
template <class Record>
struct TableRow;

struct RuneOptionData : Record<RuneOptionData> {
  std::int32_t OptionSlot = 0;  // 1 and up
  std::int32_t OptionID = 0, Param = 0, Param2 = 0;
  std::int32_t AmplifyValue = 0;  // added by amplification

  Ptr<const TableRow<stDataItem_Item_Upgrade_SubOp>> itemSubOpData;

  std::string EffectStrID() const;  // the message of its text
  std::string EffectText() const;

  /// Finds its row: to be called after OptionID was set by hand.
  void FindBaseData();

  void fields(Wire& w);
};

struct RuneOptionDatas : RecordMap<RuneOptionDatas, RuneOptionData, &RuneOptionData::OptionSlot> {};

/// A rune: within an item, on a hero, in the silver store. All zero for an item that is no rune.
struct RuneData : Record<RuneData> {
  std::int32_t ISN = 0;  // 0: none
  std::int32_t ItemID = 0;
  std::int32_t RuneSlot = 0;   // 1 to 6
  std::int32_t RuneLevel = 0;  // 0 to 15
  std::int32_t RuneRarity = 0, RuneMainEffectID = 0, RuneMainOptionID = 0, RuneMainOptionParam = 0,
               RuneMainOptionParam2 = 0;
  std::int32_t RuneLock = 0;                                        // 1: locked
  std::int32_t RuneConvertSlot = 0;                                 // the option slot that was converted, 0: none yet
  Ptr<RuneOptionData> sRuneSubOptionData = Make<RuneOptionData>();  // gives the name's prefix
  Ptr<RuneOptionDatas> dRuneOptionDatas = Make<RuneOptionDatas>();

  Ptr<const DataItem_ItemRow> itemBaseData;

  // What players read, put together at each call.
  std::int32_t runeGrade() const;  // 0 to 4: of its level or its kind, whichever is higher
  std::string runeSystemEffect() const;
  std::string runeMainEffectText() const;
  std::string runePrefixEffectText() const;  // "+7 Fierce "
  std::string runeGradeText() const;
  std::string runeItemNameText() const;  // without its level and prefix
  std::string runeNameText() const;

  /// Finds its row: to be called after ItemID was set by hand.
  void FindBaseData();

  void fields(Wire& w);
};

struct RuneDatas : RecordMap<RuneDatas, RuneData, &RuneData::RuneSlot> {};

struct RuneUpgradeMileageData : Record<RuneUpgradeMileageData> {
  std::int32_t ISN = 0, Mileage = 0;

  void fields(Wire& w);
};

struct RuneUpgradeMileageDatas
    : RecordMap<RuneUpgradeMileageDatas, RuneUpgradeMileageData, &RuneUpgradeMileageData::ISN> {
  std::int32_t GetBonusMileage(std::int32_t key) const;  // uncalled
};
