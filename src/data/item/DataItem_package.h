#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// What packages hold, a row for each thing: GetResource(package, number).
class DataItem_package
    : public DesignTable<DataItem_package, stDataItem_package,
                         TextKey<"{0:D5}_{1:D5}", &stDataItem_package::ID, &stDataItem_package::Type>> {};
