#pragma once

#include <string>
#include <string_view>
#include <vector>

class Object;

/// Builds object trees from layouts: one XML file a scene, popup, card or overlay, named after its class, with the
/// looks of content/theme.xml.
///
/// A described reference binds to the object of its name below the component, but not inside a copied card or another
/// described component there: their parts are theirs. An attribute on the component's own element says otherwise
/// (`m_Icon="Card/Icon"`); a list binds to the children of the object of its name, or to the paths given. Two
/// candidates are an error, not a choice.
namespace LayoutFile {
/// What a layout got wrong: a reference that stays empty, a call that does not exist, an unknown class or style.
struct Problem {
  std::string file;
  int line = 0;
  std::string text;
};
/// A template outside any scene: its hooks never run; copy it. Null and one log line when the text is no layout.
Object* Build(std::string_view xml, const std::string& name, std::vector<Problem>* problems = nullptr);
/// Makes a theme the current one; built once at start from the built-in content. False: log lines say why, and the old
/// theme stays.
bool UseTheme(std::string_view xml, const std::string& file);
/// Turns message keys (`text="#20013"`) into texts, when their object first wakes in a scene. Set by the message
/// tables; until then a key is shown as it is.
using TextSource = std::string (*)(std::string_view key);
void SetTextSource(TextSource source);
void TextsChanged();  // the source gives others: the labels that stand take them over
/// Builds every layout of a folder and of those below it, and tells what is wrong in them.
std::vector<Problem> Problems(const std::string& folder);
}  // namespace LayoutFile
