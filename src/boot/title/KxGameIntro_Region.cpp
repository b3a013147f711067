/*
 * Finds the player's country, settles the region and then starts the loading. CheckCountryCode
 * hands a country code to its handler; ResponceCountryCode stores such a code and starts
 * Check_RegionServer, which opens the region popup only when no region is set yet. In the popup a
 * toggle merely tries a region, and OK keeps it, fits the language to it and goes on.
 */
#include "boot/title/KxGameIntro.h"
#include "core/Helpers.h"
#include "core/log/Memory.h"
#include "core/log/Trace.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/RegionChoice.h"
#include "data/resources/MessageData_StringSystem.h"
#include "engine/base/Json.h"
#include "engine/device/Device.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "platform/VPPlugController.h"
#include "platform/VPUtils.h"
#include "ui/UiSetters.h"

using namespace UtilFunction;

// Where the player is and on which region's servers he plays.

void KxGameIntro::CheckCountryCode(TextCall handler) {
  // The handler is called on failure as well, with "xx", so a lookup that fails doesn't stop the
  // start.
  Indicator_StepText("System_Client_Status_Text_1", "-1");
  constexpr const char* unknown = "xx";
  const auto fail = [handler](const std::string& answer) {
    VPUtils::Log("GEO IP Request fail: ", answer);
    handler(unknown);
  };
  // An answer that arrives but isn't JSON, or has no text under "value", is treated like a failed
  // request. {"value":"JP"} passes "JP" on.
  const auto succeed = [handler, fail](const std::string& answer) {
    Json country;
    if (!Json::Parse(answer, country) || !country["value"].IsText() || country["value"].Text().empty())
      return fail(answer);
    VPUtils::Log("GEO IP Request succ: ", answer);
    handler(country["value"].Text());
  };
  VPPlugController::Instance()->Request("/geoip/country/code/info", "", "GET", false, {}, {succeed, fail});
}

void KxGameIntro::ResponceCountryCode(const std::string& strCountryCode) {
  Trace(" ---> DebugLoadTime, name={0}, ResponceCountryCode(), strCountryCode={1}", object->Name(), strCountryCode);
  Indicator_StepText("System_Client_Status_Text_1", "-2");
  // Stored in lower case, so "JP" becomes "jp".
  SetRegion_CountryCode(ToLower(strCountryCode));
  Start(Check_RegionServer());
}

Routine KxGameIntro::Check_RegionServer() {
  Indicator_StepText("System_Client_Status_Text_1", "-3");
  co_await EndOfFrame();
  // The region popup and the loading both wait until the intro's pictures are gone.
  co_await Until([this] { return !IsHeld(); });
  // With the popup open, the loading begins only from its OK button.
  if (Region_Server().empty() && popupRegionServer)
    OpenPopup_RegionServer([self = Ref<KxGameIntro>(this)] { self->StartLoading(); });
  else
    StartLoading();
}

void KxGameIntro::ShowBuildCount() { SetUI_Text(buildCount, strBuildCount()); }

// Fills and wires the popup first and shows it last. Without a popup or an OK button it returns
// early, and call isn't run.
void KxGameIntro::OpenPopup_RegionServer(std::function<void()> call) {
  SetUI_ActiveSelf(popupRegionServer, false);
  if (!popupRegionServer) return;
  constexpr const char* texts[][2] = {{"TitleText", "System_Server_Select_Popup_Text_1"},
                                      {"TextContent1", "System_Server_Select_Popup_Text_2"},
                                      {"ToggleLabel0", "System_RegionServer_jp"},
                                      {"ToggleLabel1", "System_RegionServer_tw"},
                                      {"OkButtonText", "System_Popup_Text_2"}};
  for (const auto& [name, key] : texts)
    SetUI_Text(popupRegionServer->Find<Text>(name), MessageData_StringSystem::GetSystemMsg(key));

  bool isChosen = false;
  for (std::size_t i = 0; i < listTabMenuRegionServer.size(); ++i) {
    tabMenu& tab = listTabMenuRegionServer[i];
    tab.tabFindNo = static_cast<std::int32_t>(i);
    if (!tab.tabButton) continue;
    // Old handlers go before SetOn and the new one is added after it, so that merely showing the
    // current region doesn't count as the player's choice.
    tab.tabButton->onChanged.RemoveAll();
    if (tab.regionServer == Region_Server()) {
      tab.tabButton->SetOn(true);
      isChosen = true;
    }
    tab.tabButton->onChanged.Add(
        this, [this, i](bool isOn) { OnTabValueChanged_RegionServer(listTabMenuRegionServer[i], isOn); });
  }
  // The suggested tab is the second for a device in Traditional Chinese, otherwise the first. Here
  // the handlers are already attached, so switching the toggle on does try that region, and OK has
  // something to keep even if the player touches nothing.
  const std::size_t likely = Device::Language() == SystemLanguage::ChineseTraditional ? 1 : 0;
  if (!isChosen && likely < listTabMenuRegionServer.size() && listTabMenuRegionServer[likely].tabButton)
    listTabMenuRegionServer[likely].tabButton->SetOn(true);

  Button* okButton = popupRegionServer->Find<Button>("OkButton");
  if (!okButton) return;
  SetUI_ActiveSelf(popupRegionServer, true);
  okButton->onClick.RemoveAll();
  okButton->onClick.Add(this, [this, call = std::move(call)] {
    // The region is kept before CheckLanguge_RegionServer reads it, and the language is fitted
    // before call starts what comes next.
    KeepRegion_Server();
    ShowBuildCount();
    Trace("{0}::OpenPopup_RegionServer() OkButton, {1}", object->Name(), strBuildCount());
    SetUI_ActiveSelf(popupRegionServer, false);
    CheckLanguge_RegionServer();
    call();
  });
}

void KxGameIntro::OnTabValueChanged_RegionServer(const tabMenu& tab, bool isOn) {
  // Changing tabs also reports the one that goes off; only the one going on names the new region.
  if (!isFindObjects || !isOn) return;
  TryRegion_Server(tab.regionServer);
  ShowBuildCount();
}

// English fits each region. For "tw" either form of Chinese is left alone, while Korean is
// replaced by "ChineseTraditional" and the result is false.
bool KxGameIntro::CheckLanguge_RegionServer() {
  struct Fit {
    const char* region;
    const char* language;      // stored when the player's doesn't fit
    SystemLanguage others[2];  // that fit too, besides English
  };
  // The entry with the empty region must stay last: it ends the search below and serves any region
  // not listed. Where just one language fits, it is written twice to fill the pair.
  static constexpr Fit fits[] = {
      {"kr", "Korean", {SystemLanguage::Korean, SystemLanguage::Korean}},
      {"jp", "Japanese", {SystemLanguage::Japanese, SystemLanguage::Japanese}},
      {"tw", "ChineseTraditional", {SystemLanguage::ChineseTraditional, SystemLanguage::ChineseSimplified}},
      {"", "English", {SystemLanguage::English, SystemLanguage::English}}};
  const std::string region = Region_Server();
  const Fit* fit = fits;
  while (*fit->region && region != fit->region) ++fit;

  PlayerPrefManager& settings = *PlayerPrefManager::Instance();
  const SystemLanguage language = ToEnum(settings.Setting_Language(), SystemLanguage::English);
  if (language == SystemLanguage::English || language == fit->others[0] || language == fit->others[1]) return true;
  settings.Setting_Language = fit->language;
  return false;
}
