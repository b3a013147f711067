#pragma once

#include <string>

#include "engine/base/Thing.h"

class TextAsset;

/// Which bundle each packed table, text and map file is in.
namespace ResManagerDataText {
/// The folder of the region's tables, which is also the name of their bundle: "ResText_kr", "ResText_jp", "ResText_tw".
std::string GetSubRegion();
/// Files of tables, of the message tables, and maps; none and a log line when there is no such file.
Ref<TextAsset> GetDataResText(const std::string& name);
Ref<TextAsset> GetDataResMessage(const std::string& name);
Ref<TextAsset> GetDataResStage(const std::string& name);
}  // namespace ResManagerDataText
