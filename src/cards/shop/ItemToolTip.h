#pragma once

#include <string>

struct DataItem_ItemRow;

/// A thing's name and what it is; of a rune, its set. Empty for a thing without a name.
/// `runeName` stands in place of the plain name of a rune.
std::string ItemToolTipText(const DataItem_ItemRow& row, const std::string& runeName = {});
