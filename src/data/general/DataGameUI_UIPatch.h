#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// Changes to objects of screens that need no new build, by the screen's class name and their number.
class DataGameUI_UIPatch
    : public DesignTable<DataGameUI_UIPatch, stDataGameUI_UIPatch,
                         RowKey<&stDataGameUI_UIPatch::controllerName, &stDataGameUI_UIPatch::index>,
                         TableBase::OnLanguage::Reload> {};
