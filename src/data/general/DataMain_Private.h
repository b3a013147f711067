/*
 * Resolves the speech numbers of a hero into message texts while the row loads; the texts are kept
 * in the row, so the table has to reload with the language.
 */
#pragma once

#include <string>
#include <vector>

#include "data/resources/ResManagerMessage.h"
#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

struct DataMain_PrivateRow : TableRow<stResData_Private> {
  std::vector<std::string> listSpeech;  // none to three
  void Init_Editor_LoadRow() {
    // A number of 0 or below means no line and is skipped, so a position in listSpeech need not
    // match its column.
    for (const std::int32_t speech : excelData.speech)
      if (speech > 0) listSpeech.push_back(ResManagerMessage::GetMsg(speech));
  }
};

/// What heroes say when they are looked at.
class DataMain_Private : public DesignTable<DataMain_Private, DataMain_PrivateRow, RowKey<&stResData_Private::id>,
                                            TableBase::OnLanguage::Reload> {};
