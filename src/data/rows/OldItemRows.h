#pragma once

#include <cstdint>
#include <string>

#include "data/table/Columns.h"

// Records of an older game whose tables remain.

/// One thing on the course.
struct stResData_ItemBase {
  std::int32_t ItemID = 0;
  std::string ItemType;

  void columns(Columns& c);
};

/// One reward of a notice on the device.
struct stResData_PushReward {
  std::int32_t ID = 0;
  std::string RewardItem_Type;

  void columns(Columns& c);
};

/// One product: currency, item, time of sale.
struct stResData_ShopStore {
  std::int32_t StoreID = 0;
  std::string Buy_Type;
  std::string Item_Type;
  std::string Product_ID;
  std::string FromDate;
  std::string ToDate;

  void columns(Columns& c);
};

/// One setting in words.
struct stResData_StrConfig {
  std::string ConfigName;
  std::string ConfigValue;

  void columns(Columns& c);
};

/// One setting in numbers.
struct stResData_GameConfig {
  std::string Name;
  float Global = 0;

  void columns(Columns& c);
};
