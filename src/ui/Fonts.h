#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Thing.h"
#include "engine/objects/Routine.h"

class Object;
class Text;

/// One set of screens serves all editions and languages: its texts take the font of the player's language when they are
/// made, and of its titles the fitting one is shown.
namespace UtilFunction {
/// Gives the language's font to every text below whose font may be replaced (its name begins "NanumGothic" or is
/// "DroidSansFallback"). The spawners and the overlays do it for all that they make.
void ChangeTextFont(Object* currentObj);

/// Shows the title for a SystemLanguage among "Title_gl", "Title_kr", "Title_jp", "Title_tw" and "Title_cn" (or
/// "<objName>_gl" …) below `parents`; else the global one, else the region's.
void SetTitleLanguage(Object* parents, std::int32_t nLanguage, std::string_view objName = {});

std::int32_t TextMaxLineCount(const Text* text);  // lines that fit its rectangle
std::int32_t StringLineCount_FixedWidth(const Text* text, std::string_view message);
float StringWidth(const Text* text, std::string_view lString);  // uncalled
/// Sets the text and widens its rectangle to it, once the layout has run.
Routine SetPreferredTextWidth(Ref<Text> text, std::string sDesc);
}  // namespace UtilFunction
