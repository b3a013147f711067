/*
 * Passes the three speech lines and the name of each deck through ReadText as its row loads; the
 * row keeps the result, so the table is declared to reload with the language.
 */
#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

struct DataStage_Arena_NPC_DeckRow : TableRow<stResData_Arena_NPC_Deck> {
  void Init_Editor_LoadRow() {
    ReadText(excelData.NPC_Speech);
    ReadText(excelData.NPC_Speech_Win);
    ReadText(excelData.NPC_Speech_Lose);
    ReadText(excelData.NPC_Name);
  }
};

/// Opponents in the arena that no player stands behind.
class DataStage_Arena_NPC_Deck
    : public DesignTable<DataStage_Arena_NPC_Deck, DataStage_Arena_NPC_DeckRow,
                         RowKey<&stResData_Arena_NPC_Deck::NPC_Deck_ID>, TableBase::OnLanguage::Reload> {};
