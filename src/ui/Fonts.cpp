/*
 * Adapts screens to the player's language: swaps fonts, shows the title that fits and measures
 * texts. ChangeTextFont collects the texts below an object, looks up one font for them all and
 * then sets the scroll sensitivity of the lists there. SetTitleLanguage finds the titles by name,
 * hides them and switches one back on. No state is kept here; settings, messages and config are
 * read again on each call.
 */
#include "ui/Fonts.h"

#include "core/log/Log.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

namespace {
// The first name is matched as a prefix, so its weights count too; the second must match whole.
// Texts in other fonts keep them.
bool IsReplaceable(const std::string& fontName) {
  return fontName.starts_with("NanumGothic") || fontName == "DroidSansFallback";
}

/// The font that the player chose for that language, where it offers a choice.
std::string ChosenFont() {
  PlayerPrefManager* prefs = PlayerPrefManager::Instance();
  const std::string language = prefs->Setting_Language();
  // Japanese without the config switch falls through to the last line and yields an empty name,
  // which leaves the decision to the message table.
  if (language == "Japanese" && DataMain_Config::GetConfigValue("c_font_japanesefont") >= 1)
    return prefs->Setting_JapaneseFont();
  return language == "ChineseTraditional" ? prefs->Setting_TaiwaneseFont() : std::string();
}

// The message table names the language's font, and the player's choice goes before it. A choice
// that can't be loaded falls back to the table's font; null, after a warning, means that no font
// is to be changed.
Font* LanguageFont() {
  constexpr std::string_view key = "UI_LanguageFont";
  const std::string name = ResManagerMessage::GetMsg(key);
  Font* font = nullptr;
  // A message that begins with its own key counts as missing, like an empty one. The player's
  // choice isn't consulted then either.
  if (!name.empty() && !name.starts_with(key)) {
    const std::string chosen = ChosenFont();
    if (!chosen.empty() && chosen != name) font = ResManager::GetResFont(chosen);
    if (!font) font = ResManager::GetResFont(name);
  }
  if (!font) UtilFunction::LogWarning("*** Error ChangeTextFont fontName=" + name);
  return font;
}

/// "Title_kr", "Title_Kr", "Title_KR", "TitleText_kr" … : the first that is there.
Object* FindTitle(Object* parents, std::string_view objName, std::initializer_list<const char*> endings) {
  // The endings are the outer loop, so with {"gl", "en"} every name and spelling in "gl" is tried
  // before the first in "en". Each ending needs two letters, because the capitalised spelling is
  // built from ending[0] and ending[1].
  std::vector<std::string_view> names = {objName};
  if (objName.empty()) names = {"Title", "TitleText", "Titletext"};
  for (const std::string ending : endings)
    for (const std::string_view name : names)
      for (const std::string& written : {ending, ToUpper(ending.substr(0, 1)) + ending[1], ToUpper(ending)})
        if (Object* title = UtilFunction::FindChildByName(parents, std::string(name) + "_" + written)) return title;
  return nullptr;
}
}  // namespace

namespace UtilFunction {
// Can be repeated on the same object: a text that already has the font is skipped, so its line
// spacing isn't multiplied again. With a factor of 1.2, a spacing of 1.5 becomes 1.8 once and
// stays there.
void ChangeTextFont(Object* currentObj) {
  if (!currentObj) return;
  const std::vector<Text*> texts = currentObj->FindAll<Text>();
  if (!texts.empty())
    if (Font* font = LanguageFont()) {
      const double spacing = DataMain_Config::GetConfigValue("c_fontline_" + font->Name());
      for (Text* text : texts) {
        // A text without a font of its own is judged by the default font.
        const Font* current = text->GetFont() ? text->GetFont() : Text::DefaultFont();
        if (current->Name() == font->Name() || !IsReplaceable(current->Name())) continue;
        text->SetFont(font);
        if (spacing > 0 && spacing != 1) text->SetLineSpacing(text->LineSpacing() * float(spacing));
      }
    }

  const std::vector<ScrollView*> lists = currentObj->FindAll<ScrollView>();
  // The lists are handled even when no font was found, since a missing font only skips the texts.
  if (lists.empty()) return;
  const std::int32_t sensitivity = DataMain_Config::GetConfigInt("c_scroll_sensitivity");
  if (sensitivity < 1) return;
  for (ScrollView* list : lists)
    if (list->Sensitivity() != float(sensitivity)) list->SetSensitivity(float(sensitivity));
}

// All five titles are looked up and hidden before one is chosen, so a title left on by an earlier
// language can't stay beside the new one.
void SetTitleLanguage(Object* parents, std::int32_t nLanguage, std::string_view objName) {
  Object* const global =
      objName.empty() ? FindTitle(parents, objName, {"gl", "en"}) : FindTitle(parents, objName, {"gl"});
  Object* const korean = FindTitle(parents, objName, {"kr"});
  Object* const japanese = FindTitle(parents, objName, {"jp"});
  Object* const taiwanese = FindTitle(parents, objName, {"tw"});
  Object* const chinese = FindTitle(parents, objName, {"cn"});
  for (Object* title : {global, korean, japanese, taiwanese, chinese}) SetUI_ActiveSelf(title, false);

  Object* shown = nullptr;
  switch (static_cast<SystemLanguage>(nLanguage)) {
    case SystemLanguage::Japanese: shown = japanese; break;
    case SystemLanguage::Korean: shown = korean; break;
    case SystemLanguage::ChineseSimplified: shown = chinese; break;
    case SystemLanguage::ChineseTraditional: shown = taiwanese; break;
    default: break;
  }
  // A language without its own title gets the global one. Only when that is missing too does the
  // server's region decide: with just "Title_kr" there, an English player sees it on "kr" and no
  // title on "jp".
  if (!shown) shown = global;
  if (!shown) {
    const std::string region = Region_Server();
    shown = region == "kr" ? korean : region == "jp" ? japanese : region == "tw" ? taiwanese : nullptr;
  }
  SetUI_ActiveSelf(shown, true);
}

std::int32_t TextMaxLineCount(const Text* text) {
  if (!text) return 1;
  Font* font = text->GetFont() ? text->GetFont() : Text::DefaultFont();
  // The height of one line includes the text's spacing: 24 high at 1.25 makes 30, and a rectangle
  // of 90 holds 3. A height of 0 or less would spoil the division and counts as one line.
  const float line = font->LineOf(text->Size()).height * text->LineSpacing();
  return line <= 0 ? 1 : ToInt(text->object->Size().y / line);
}

std::int32_t StringLineCount_FixedWidth(const Text* text, std::string_view message) {
  // A null text gets width 0, and the next line then returns 1 before it touches the text.
  const float width = text ? text->object->Size().x : 0;
  return message.empty() || width <= 0 ? 1 : text->LineCount(message, width);
}

float StringWidth(const Text* text, std::string_view lString) {
  if (!text) return 0;
  const Canvas* canvas = Canvas::Above(text->object);
  const float scale = canvas ? canvas->ScaleFactor() : 1;
  // Dividing by the canvas scale turns the measured width into canvas units: 300 at a scale of 1.5
  // gives 200.
  return text->MeasureWidth(lString, {}) / (scale > 0 ? scale : 1);
}

// Text and string are taken by value because the routine outlives the call. An inactive text is
// left wholly unchanged, its string included.
Routine SetPreferredTextWidth(Ref<Text> text, std::string sDesc) {
  if (!GetUI_ActiveInHierarchy(text.Get())) co_return;
  text->SetText(sDesc);
  co_await EndOfFrame();
  co_await EndOfFrame();
  // The text may have gone during the two frames, so it is checked again before it is measured.
  if (!text) co_return;
  float width = text->PreferredWidth();
  // The 5 units of margin are added only to a real width; an empty result stays 0.
  if (width != 0) width += 5;
  text->object->SetWidth(width);
}
}  // namespace UtilFunction
