#pragma once

#include <string>
#include <vector>

#include "data/hero/SkillTypes.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

struct DataItem_Item_SetDataRow : TableRow<stDataItem_Item_SetData> {
  std::vector<stCheckSystemEffect> listSystemEffect;  // of one complete set; one at most
  std::string strRuneSetName, strRuneSetDesc;
  void Init_Editor_LoadRow() {
    strRuneSetName = ResManagerMessage::GetMsg(excelData.set_name_index);
    strRuneSetDesc =
        ResManagerMessage::GetMsg(excelData.sub_act_system_efx_desc[1], excelData.sub_act_system_efx_param1[1],
                                  excelData.sub_act_system_efx_param2[1]);
    listSystemEffect = SystemEffectsOf(excelData);
  }
};

/// Sets of runes: how many pieces make one, and what one gives. The record keeps the keys of its texts.
class DataItem_Item_SetData
    : public DesignTable<DataItem_Item_SetData, DataItem_Item_SetDataRow, RowKey<&stDataItem_Item_SetData::set_index>,
                         TableBase::OnLanguage::Reload> {};
