/*
 * Finds the sound that belongs to a text's key, in the column for the server's region.
 */
#pragma once

#include "core/settings/Region.h"
#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// Voices that belong to texts.
class DataVoice_StringBasedVoice : public DesignTable<DataVoice_StringBasedVoice, stDataVoice_StringBasedVoice,
                                                      RowKey<&stDataVoice_StringBasedVoice::StringKey>> {
 public:
  std::string GetAudioID(std::string_view nKeyNo) {
    const Row row = GetResource(nKeyNo);
    const std::string region = UtilFunction::Region_Server();
    if (!row || region.empty()) return {};
    // Only "kr" takes the Korean column; another region that is set, such as "tw", gets the
    // Japanese one.
    return region == "kr" ? row->excelData.Voice_kr : row->excelData.Voice_jp;
  }
};
