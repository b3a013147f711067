/*
 * Finds the materials of a mix by turning its slot into place numbers and scanning the table for
 * each of them. Places that a recipe leaves out are skipped, so a list may hold fewer than four.
 */
#include "data/general/DataMain_HeroMix.h"

#include "data/general/DataMain_Config.h"

std::int32_t DataMain_HeroMix::GetStartSlot(std::int32_t slot) {
  // Slot 1 takes places 2 to 5, slot 2 takes 6 to 9 and slot 5 takes 18 to 21. The materials of
  // mix 1 are thus the heroes that mixes 2 to 5 make.
  return slot >= 1 && slot <= mixes ? materials * slot - 2 : 0;
}

std::int32_t DataMain_HeroMix::Fee(std::int32_t slot) {
  return DataMain_Config::GetConfigInt(slot == 1 ? "c_heromix_fee_5star" : "c_heromix_fee_4star");
}

DataMain_HeroMix::Row DataMain_HeroMix::Place(std::int32_t group, std::int32_t place) {
  for (const auto& [key, row] : GetResEnumerator())
    if (row->excelData.mix_group == group && row->excelData.slot_number == place) return row;
  return {};
}

std::vector<DataMain_HeroMix::Row> DataMain_HeroMix::MaterialsOf(std::int32_t group, std::int32_t slot) {
  std::vector<Row> rows;
  // For a slot outside 1 to 5 the start is 0, and the loop does not run.
  for (std::int32_t i = 0; i < materials && GetStartSlot(slot) > 0; ++i)
    if (const Row row = Place(group, GetStartSlot(slot) + i)) rows.push_back(row);
  return rows;
}

std::vector<std::int32_t> DataMain_HeroMix::Groups() {
  std::vector<std::int32_t> groups;
  // Group and place form the key, so the rows at place 1 name a group once; a group without that
  // place is not listed.
  for (const auto& [key, row] : GetResEnumerator())
    if (row->excelData.slot_number == 1) groups.push_back(row->excelData.mix_group);
  return groups;
}
