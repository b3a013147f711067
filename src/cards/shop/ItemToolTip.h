#pragma once

#include <string>

struct DataItem_ItemRow;

/// A thing's name and what it is; of a rune, its set. Empty for a thing without a name.
std::string ItemToolTipText(const DataItem_ItemRow& row);
