/*
 * Lets the player pick a language tab and, for Japanese and traditional Chinese, a font. OnCreate
 * orders the tabs for the region, OnSet selects the starting language, and each change of tab
 * leads to DrawFonts, which rebuilds the font list. Choices stay in sLanguage and selectDropFont
 * until OnButtonOk stores the font and passes the language to the callback. Closing by the other
 * button stores nothing.
 */
#include "lobby/options/KxGamePopup_Language.h"

#include <algorithm>

#include "core/Helpers.h"
#include "core/log/Log.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "lobby/options/Languages.h"
#include "net/records/Account.h"
#include "net/requests/Account.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/lists/DropDownList.h"

REGISTER_COMPONENT(KxGamePopup_Language);

using namespace UtilFunction;

namespace {
/// Where the player's choice of a font is kept; null for languages that have only one.
PlayerPrefManager::Text* FontSetting(std::int32_t language) {
  PlayerPrefManager& settings = *PlayerPrefManager::Instance();
  switch (static_cast<SystemLanguage>(language)) {
    case SystemLanguage::Japanese: return &settings.Setting_JapaneseFont;
    case SystemLanguage::ChineseTraditional: return &settings.Setting_TaiwaneseFont;
    default: return nullptr;
  }
}

// Separate from FontSetting: a language can have a stored font and still offer no choice here.
// Japanese needs the jp region and the configuration switch, traditional Chinese any region but kr
// and a build where the server can be selected.
bool OffersFonts(std::int32_t language) {
  const std::string region = Region_Server();
  switch (static_cast<SystemLanguage>(language)) {
    case SystemLanguage::Japanese: return region == "jp" && DataMain_Config::GetConfigValue("c_font_japanesefont") >= 1;
    case SystemLanguage::ChineseTraditional: return region != "kr" && isRegion_SelectServer;
    default: return false;
  }
}
}  // namespace

void KxGamePopup_Language::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listToggleMenu, m_TestFontPanel, dropDownList, listFonts_Japanese, listFonts_Taiwanese);
  CALLS(f, OnClick_LanguageToggle, OnButtonOk, OnButtonClose);
}

/// Testers are offered all languages; those that players wouldn't see are grey.
void KxGamePopup_Language::OnCreate() {
  RvController::OnCreate();
  constexpr Color grey{128 / 255.0f, 128 / 255.0f, 128 / 255.0f, 1};
  const std::string region = Region_Server();
  const bool isTester = IsDebugLog || ServerType() == "QA";
  for (const SystemLanguage language : Languages::OrderIn(region)) {
    const auto tab = std::ranges::find_if(listToggleMenu, [name = ToName(language)](const Ref<Toggle>& toggle) {
      return toggle->object->Name() == name;
    });
    if (tab == listToggleMenu.end()) continue;
    (*tab)->object->SetAsLastSibling();
    // Offered tabs keep their look; only the others are greyed, and hidden from everyone but
    // testers.
    if (Languages::IsOffered(language, region, isRegion_SelectServer)) continue;
    SetUI_ActiveSelf(*tab, isTester);
    if (Text* label = (*tab)->object->Find<Text>()) label->SetColor(grey);
  }
}

void KxGamePopup_Language::OnSet(const Value& data) {
  RvController::OnSet(data);
  Value::List given = data.Items();
  given.resize(2);
  sLanguage = given[0].Int();
  m_CallbackHandler = given[1];
  const std::string name = ToName(static_cast<SystemLanguage>(sLanguage));
  Toggle* tab = FindChildByNameComponent<Toggle>(object, name);
  // A language that has no tab falls back on the English one, which the dialog must therefore
  // contain.
  if (!tab) tab = FindChildByNameComponent<Toggle>(object, "English");
  tab->SetOn(true);
  DrawFonts();
}

void KxGamePopup_Language::OnClick_LanguageToggle(const std::string& strLanguage) {
  const SystemLanguage language = ToEnum(strLanguage, SystemLanguage::Unknown);
  // A name that isn't a language is logged, and the earlier choice stands.
  if (language == SystemLanguage::Unknown) return LogError("*** Error LanguageToggle strLanguage=" + strLanguage);
  sLanguage = static_cast<std::int32_t>(language);
  DrawFonts();
}

// --- Fonts

void KxGamePopup_Language::DrawFonts() {
  const PlayerPrefManager::Text* const setting = FontSetting(sLanguage);
  const bool isJapanese = sLanguage == static_cast<std::int32_t>(SystemLanguage::Japanese);
  listFonts_Test.clear();
  if (setting) listFonts_Test = isJapanese ? listFonts_Japanese : listFonts_Taiwanese;
  // Starts from the stored font each time, so a font picked but not confirmed is forgotten when
  // the player changes to another language and back. For languages without a setting it is empty.
  selectDropFont = setting ? (*setting)() : "";
  const bool isShown = OffersFonts(sLanguage) && listFonts_Test.size() > 1;
  SetUI_ActiveSelf(m_TestFontPanel, isShown);
  if (!isShown) return;

  // Fonts that can't be loaded are left out before the items are made, so that item numbers and
  // positions in listFonts_Test agree. OnFontSelected depends on that.
  std::erase_if(listFonts_Test, [](const std::string& font) { return !ResManager::GetResFont(font); });
  // The handler is off while the list is rebuilt and preselected, and is added again at the end.
  // Removing it first also keeps one handler from being added per redraw.
  dropDownList->OnSelectionChanged.RemoveAll();
  dropDownList->Items.clear();
  for (const std::string& font : listFonts_Test)
    dropDownList->Items.push_back(Make<DropDownListItem>(ResManagerMessage::GetMsg("option_font_" + font),
                                                         std::to_string(dropDownList->Items.size())));
  dropDownList->RebuildPanel();
  dropDownList->SetItemsToDisplay(static_cast<std::int32_t>(listFonts_Test.size()));
  if (!listFonts_Test.empty()) {
    const auto chosen = std::ranges::find(listFonts_Test, selectDropFont);
    // A stored font that isn't in the list makes the first item the one shown.
    const std::size_t index = chosen == listFonts_Test.end() ? 0 : chosen - listFonts_Test.begin();
    dropDownList->OnItemClicked(static_cast<std::int32_t>(index), dropDownList->Items[index]);
  }
  dropDownList->OnSelectionChanged.Add(this, &KxGamePopup_Language::OnFontSelected);
}

void KxGamePopup_Language::OnFontSelected(std::int32_t index) {
  Log(Format("KxGamePopup_Language::OnFontSelected(), index={0}", index));
  // The list can hand over an index outside the fonts; the choice then stays as it was.
  if (index >= 0 && index < static_cast<std::int32_t>(listFonts_Test.size())) selectDropFont = listFonts_Test[index];
}

void KxGamePopup_Language::OnButtonOk() {
  PlayerPrefManager::Text* const font = FontSetting(sLanguage);
  // Writes only a real change. Where no font choice was shown, selectDropFont still equals the
  // stored value and nothing happens.
  if (font && (*font)() != selectDropFont) {
    *font = selectDropFont;
    // A new font for the language in use needs a restart to be asked for here. If the language
    // changes as well, that is left to the callback, which gets the language in either case.
    if (NetworkModule::UserData::sOptionData->Language == sLanguage) Net::AskRestartForLanguage();
  }
  m_CallbackHandler(sLanguage);
  CloseThis();
}
