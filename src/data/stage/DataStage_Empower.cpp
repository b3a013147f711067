/*
 * Completes an empower card's row by putting its effects' numbers into the description and listing
 * its system effects.
 */
#include "data/stage/DataStage_Empower.h"

#include "data/resources/ResManagerMessage.h"

void DataStage_EmpowerRow::Init_Editor_LoadRow() {
  // Effect n fills seven slots from n * 10, so effect 2 takes 20 to 26; slots between stay 0.
  std::vector<FormatArg> arguments(50, FormatArg(0));
  for (int n = 1; n <= 4; ++n) {
    auto at = static_cast<std::size_t>(n) * 10;
    for (const std::int32_t value :
         {excelData.sub_act_param1[n], excelData.sub_act_param2[n], excelData.sub_act_prob[n],
          excelData.sub_act_duration[n], excelData.sub_act_system_efx_param1[n], excelData.sub_act_system_efx_param2[n],
          excelData.sub_act_system_efx_param3[n]})
      arguments[at++] = FormatArg(value);
  }
  ReadText(excelData.name);
  excelData.desc = ResManagerMessage::GetMsg(excelData.desc, arguments);
  listSystemEffect = SystemEffectsOf(excelData);
}
