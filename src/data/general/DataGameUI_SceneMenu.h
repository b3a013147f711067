#pragma once

#include "data/resources/ResManagerMessage.h"
#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

struct DataGameUI_SceneMenuRow : TableRow<stDataGameUI_SceneMenu> {
  void Init_Editor_LoadRow() { ReadText(excelData.menu_name); }
};

/// What the lobby menu shows above each screen, by the screen's class name.
class DataGameUI_SceneMenu
    : public DesignTable<DataGameUI_SceneMenu, DataGameUI_SceneMenuRow, RowKey<&stDataGameUI_SceneMenu::sceneIndex>,
                         TableBase::OnLanguage::Reload> {};
