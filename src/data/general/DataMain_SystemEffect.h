/*
 * Holds status effects as raw rows with typed copies of their display columns, in a table that
 * finds them by name or by number. Init_Editor_LoadRow fills the typed fields as a row loads. The
 * map by number stands beside the table's own map by name and is emptied and refilled together
 * with it.
 */
#pragma once

#include "data/hero/SkillTypes.h"
#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

// Cast straight from buff_efx_type, so these numbers must agree with the table's data; the same
// holds for the next four enums and their columns.
enum class SystemEffectBuffType : std::int32_t { NONE = 0, BUFF = 1, DEBUFF = 2, ALL = 99 };
// Comes from buff_vfx_location. CNT equals the number of values before it, so a new one belongs in
// front of it and moves it up.
enum class SystemEffectNodeType : std::int32_t { FOOT = 0, BODY = 1, WEAPON = 2, CNT = 3 };
enum class SystemEffectAnimationShowType : std::int32_t { NONE = 0, ADD = 1, ADD_AND_APPLY = 2 };
enum class SystemEffectBuffIconShowType : std::int32_t { NO_SHOW = 0, SHOW = 1 };
// Comes from buff_repeat.
enum class SystemEffectOverlapType : std::int32_t { NO_OVERLAP = 0, OVERLAP = 1 };
// No field of the row has this type or the next one; the table class only offers them under its
// own name.
enum class CheckPassAddBuffState : std::int32_t { TurnStart = 0, TurnEnd = 1, Dead = 2, GUARD = 3, ALL = 99 };
enum class SystemEffectAddCommonCountCondition : std::int32_t { None = 0, Damaged = 1 };

// The typed fields are copies made at load, so a later change to excelData would not reach them.
struct DataMain_SystemEffectRow : TableRow<stResData_SystemEffect> {
  SystemEffectBuffType eBuffType = SystemEffectBuffType::NONE;
  SystemEffectNodeType eNodeType = SystemEffectNodeType::FOOT;
  SystemEffectAnimationShowType eShowType = SystemEffectAnimationShowType::NONE;
  SystemEffectBuffIconShowType eBuffIconShowType = SystemEffectBuffIconShowType::NO_SHOW;
  SystemEffectOverlapType eEffectOverlapType = SystemEffectOverlapType::NO_OVERLAP;
  // The effect's name, which is also its key in the table.
  const std::string& IndexKey() const { return excelData.system_effect; }
  void Init_Editor_LoadRow();
};

/// Status effects by name: what they do follows from the name, the row tells how they are shown and which of them
/// replace each other.
class DataMain_SystemEffect
    : public DesignTable<DataMain_SystemEffect, DataMain_SystemEffectRow,
                         RowKey<&stResData_SystemEffect::system_effect>, TableBase::OnLanguage::Reload> {
 public:
  using SystemEffectBuffType = ::SystemEffectBuffType;
  using SystemEffectNodeType = ::SystemEffectNodeType;
  using SystemEffectAnimationShowType = ::SystemEffectAnimationShowType;
  using SystemEffectBuffIconShowType = ::SystemEffectBuffIconShowType;
  using SystemEffectOverlapType = ::SystemEffectOverlapType;
  using CheckPassAddBuffState = ::CheckPassAddBuffState;
  using SystemEffectAddCommonCountCondition = ::SystemEffectAddCommonCountCondition;
  using SystemEffectConditionType = ::SystemEffectConditionType;

  // An empty name means no effect and gives null without a lookup. The base class has to be named
  // in the call, since this overload hides the one there and would otherwise call itself.
  Row GetResource(std::string_view sKey) { return sKey.empty() ? nullptr : DesignTable::GetResource(sKey); }
  /// The first effect of that number; none without a message.
  Row GetResource(std::int32_t nIndex);
  /// The number of an effect, 0 for none.
  std::int32_t GetResourceIndex(std::string_view sKey);

 private:
  // Without this, a reload would leave rows of the previous load, with their old texts, in the
  // map.
  void OnClear() override { byNumber_.Clear(); }
  void OnRow(const Row& row) override { byNumber_.Add(row->excelData.index, row); }
  OrderedMap<std::int32_t, Row> byNumber_;
};
