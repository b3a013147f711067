/*
 * Declares the kinds of items on the course and a row that keeps its kind as an enum beside the
 * raw data.
 */
#pragma once

#include "core/Helpers.h"
#include "data/rows/OldItemRows.h"
#include "data/table/DesignTable.h"

// The texts for these stand in the table of ItemData_ItemBase.cpp, so a new kind needs an entry
// there as well.
enum class eItemType : std::int32_t {
  None = 0,
  Follower = 1,
  Coin = 2,
  Bomb = 3,
  Wall = 4,
  FinishLine = 5,
  StartLine = 6,
  RoadPlane = 7,
  PortalIn = 8,
  PortalOut = 9,
  RandomItem = 10,
  RandomBox = 11,
  ShieldSuper = 12,
  MagnetSuper = 13,
  TutorLine = 14,
  ShieldNormal = 15,
  MagnetNormal = 16,
  SpeedDown = 17,
  SpeedUp = 18,
  ScaleDown = 19,
  ScaleUp = 20,
  Laser = 21,
  Candy = 22,
  HeadPlus = 23,
  ItemProp = 24,
  HeadAcc = 25,
  ShieldAcc = 26,
  MagnetAcc = 27,
  SpeedAcc = 28,
  ItemBlind = 29,
  ItemBounce = 30,
  ItemReverse = 31,
  ItemFrozen = 32,
  MoveVelocity = 33,
  MovePath = 34,
  Trigger_In = 35,
  Trigger_Out = 36,
  TestEditor = 37,
  DotDamage = 38,
  DoubleAcc = 39,
};
std::span<const EnumName<eItemType>> EnumNames(eItemType);

struct ItemData_ItemBaseRow : TableRow<stResData_ItemBase> {
  // None until Init_Editor_LoadRow has run, and after it when the text was not recognised. Read
  // the kind from here, since loading empties excelData.ItemType.
  eItemType objType = eItemType::None;
  void Init_Editor_LoadRow();
};

/// Things on the course of an older game.
class ItemData_ItemBase
    : public DesignTable<ItemData_ItemBase, ItemData_ItemBaseRow, RowKey<&stResData_ItemBase::ItemID>> {
 public:
  using eItemType = ::eItemType;
};
