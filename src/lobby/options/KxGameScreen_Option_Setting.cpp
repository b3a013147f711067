/*
 * Shows the player's settings and writes each change back to where it is kept. Those of the device
 * go through PlayerPrefManager and are then applied where something has to react, such as sound,
 * frame rate or sleep mode. Language and time zone come from the account's options and are changed
 * by requests to the server. OnCreate fills the sliders and the voice pack, DrawItem the rest.
 * Slider and toggle handlers compare with the stored value first, so an unchanged choice does
 * nothing.
 */
#include "lobby/options/KxGameScreen_Option_Setting.h"

#include "cards/UITouchEffect.h"
#include "core/settings/Region.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/MessageData_StringSystem.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "lobby/options/Languages.h"
#include "net/records/Account.h"
#include "net/requests/Account.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/Restart.h"
#include "ui/stack/UISettingLogic.h"

REGISTER_COMPONENT(KxGameScreen_Option_Setting);

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {
constexpr const char* voicePackKey = "Setting_VoicePack_0";
// The place of the chosen toggle is what gets stored, not the minutes: place 2 stands for 10
// minutes. A new order here would change the meaning of stored choices.
constexpr std::int32_t minutesToSleep[] = {1, 3, 10, 30};

PlayerPrefManager& Settings() { return *PlayerPrefManager::Instance(); }

void SetVolume(PlayerPrefManager::Volume& setting, float volume) {
  if (setting() == volume) return;
  setting = volume;
  // All three volumes are handed over together and read back from the settings, so the new one
  // must be stored before this call.
  UISettingLogic::Instance()->SetSoundVolume(Settings().Setting_SoundBGM(), Settings().Setting_SoundEFX(),
                                             Settings().Setting_SoundVoice());
}

/// Whether the player has chosen something else.
bool TakeChoice(const std::vector<Ref<Toggle>>& toggles, PlayerPrefManager::Number& setting) {
  const std::int32_t chosen = GetUI_ToggleIndex(toggles);
  // A negative place means that no toggle is on, and must not be stored. With 1 stored, place 1
  // gives false and place 2 is stored and gives true.
  if (chosen < 0 || chosen == setting()) return false;
  setting = chosen;
  return true;
}
}  // namespace

void KxGameScreen_Option_Setting::Describe(Fields& f) {
  FIELDS(f, m_BGMSlider, m_EFXSlider, m_VoiceSlider, m_Quality, m_FrameRate, m_RaidAni_Type, m_SleepMode_Type,
         m_SleepMode_Time, m_SleepModePanel, m_SleepTimePanel, m_VoicePackPanel, m_VoiceVolumePanel, m_Language,
         m_ButtonText_VoicePack);
  // Kept apart from the required fields, so a layout may do without the time zone.
  OPTIONAL_FIELDS(f, m_TimeZone);

  CALLS(f, OnSlider_BGM, OnSlider_EFX, OnSlider_Voice, OnButton_Quality, OnButton_FrameRate, OnButton_RaidAni_Type,
        OnButton_SleepMode_Type, OnButton_SleepMode_Time, OnButton_Language, OnButton_TimeZone, OnButton_VoicePack,
        OnButton_Push, OnButton_Resign);
}

// --- What it shows

void KxGameScreen_Option_Setting::OnCreate() {
  m_BGMSlider->SetValue(Settings().Setting_SoundBGM());
  m_EFXSlider->SetValue(Settings().Setting_SoundEFX());
  m_VoiceSlider->SetValue(Settings().Setting_SoundVoice());
  SetUI_ActiveSelf(m_VoiceVolumePanel, true);
  DrawVoicePack();
}

/// Korea has no voices of its own to choose.
void KxGameScreen_Option_Setting::DrawVoicePack() {
  const bool hasVoicePacks = Region_Server() != "kr";
  SetUI_ActiveSelf(m_VoicePackPanel, hasVoicePacks);
  if (!hasVoicePacks) return;
  // Without a stored choice the name falls back to "jp" or "none", which then completes the
  // message key, as in "System_VoicePack_none".
  const std::string chosen = GameUserData::UserPrefs::PreGetString(voicePackKey, IsRegion_VoicePack ? "jp" : "none");
  SetUI_Text(m_ButtonText_VoicePack, MessageData_StringSystem::GetSystemMsg("System_VoicePack_" + chosen));
  SetUI_ButtonInteractable(FindChildByComponent<Button>(m_VoicePackPanel), !IsRegion_VoicePack);
}

void KxGameScreen_Option_Setting::DrawItem() {
  const OptionData& options = *UserData::sOptionData;
  SetUI_Text(m_TimeZone, TimeZoneText(options.TimeZoneOffset));
  SetUI_Text(m_Language, Languages::TitleOf(options.Language));
  SetUI_ToggleIndex(m_FrameRate, Settings().Setting_FrameRate());
  SetUI_ToggleIndex(m_Quality, Settings().Setting_GraphicQuality());
  SetUI_ToggleIndex(m_RaidAni_Type, Settings().Setting_RaidAni_Type());
  DrawSleepMode();
}

void KxGameScreen_Option_Setting::DrawSleepMode() {
  const bool canSleep = DataMain_Config::GetConfigValue("c_power_saving_mode_on") >= 1;
  SetUI_ActiveSelf(m_SleepModePanel, canSleep);
  // The choice of minutes needs both: the config must allow sleep mode and the player must have
  // picked a type above 0.
  SetUI_ActiveSelf(m_SleepTimePanel, canSleep && Settings().Setting_SleepMode_Type() > 0);
  if (!canSleep) return;
  SetUI_ToggleIndex(m_SleepMode_Type, Settings().Setting_SleepMode_Type());
  SetUI_ToggleIndex(m_SleepMode_Time, Settings().Setting_SleepMode_Time());
  constexpr std::int32_t minutes = 21646;
  // Bounded by both lists, as the number of toggles comes from the layout. A fifth toggle would
  // keep the text it has.
  for (std::size_t i = 0; i < m_SleepMode_Time.size() && i < std::size(minutesToSleep); ++i)
    SetUI_ToggleText(m_SleepMode_Time[i], ResManagerMessage::GetMsg(minutes, minutesToSleep[i]));
}

// --- Settings of the device

void KxGameScreen_Option_Setting::OnSlider_BGM(float volume) { SetVolume(Settings().Setting_SoundBGM, volume); }
void KxGameScreen_Option_Setting::OnSlider_EFX(float volume) { SetVolume(Settings().Setting_SoundEFX, volume); }
void KxGameScreen_Option_Setting::OnSlider_Voice(float volume) { SetVolume(Settings().Setting_SoundVoice, volume); }

void KxGameScreen_Option_Setting::OnButton_Quality() {
  if (TakeChoice(m_Quality, Settings().Setting_GraphicQuality)) UISettingLogic::Instance()->ApplyGraphicQuaility();
}
void KxGameScreen_Option_Setting::OnButton_FrameRate() {
  if (TakeChoice(m_FrameRate, Settings().Setting_FrameRate)) UISettingLogic::Instance()->ApplyFrameRate();
}
void KxGameScreen_Option_Setting::OnButton_RaidAni_Type() {
  // The result isn't needed: the choice is only stored, with nothing to apply at once.
  TakeChoice(m_RaidAni_Type, Settings().Setting_RaidAni_Type);
}
void KxGameScreen_Option_Setting::OnButton_SleepMode_Type() {
  if (TakeChoice(m_SleepMode_Type, Settings().Setting_SleepMode_Type)) SleepModeChanged();
}
void KxGameScreen_Option_Setting::OnButton_SleepMode_Time() {
  if (TakeChoice(m_SleepMode_Time, Settings().Setting_SleepMode_Time)) SleepModeChanged();
}
void KxGameScreen_Option_Setting::SleepModeChanged() {
  // There may be no touch effect yet; the choice is stored all the same.
  if (UITouchEffect* touches = UITouchEffect::Existing()) touches->Set_SleepMode();
  // Redrawn because the type decides whether the panel with the minutes is shown.
  DrawSleepMode();
}

// --- Settings of the account

void KxGameScreen_Option_Setting::OnButton_Language() {
  // The popup gets this callback along with the current language. Only a different one is sent to
  // the server.
  const Value::Callback chosen = [](const Value& language) {
    if (language.Int() != UserData::sOptionData->Language) Net::SendPacket_ChangeLanguage(language.Int());
  };
  Screens::PopUp("KxGamePopup_Language", Value::List{UserData::sOptionData->Language, chosen});
}

void KxGameScreen_Option_Setting::OnButton_TimeZone() {
  const auto takeOver = [](OpTypedPopupData& dialog) {
    dialog.ClosePopup();
    // The offset is worked out when the player agrees, not when the question opens, and for the
    // present moment, since daylight saving time can shift it.
    Net::ChangeOptions([](OptionData& options) { options.TimeZoneOffset = Clock::ZoneOffset(Clock::UtcSeconds()); });
  };
  constexpr std::int32_t ofThisDevice = 20379;
  Screens::PopUp("OpTypedPopup", MakeDialog<OpTypedPopupMsg>(OpTypedPopupMsg::PopupStyle::YesNoCancel,
                                                             ResManagerMessage::GetMsg(ofThisDevice), takeOver));
}

/// Without a choice the next start downloads them.
void KxGameScreen_Option_Setting::OnButton_VoicePack() {
  // The same condition disables the button in DrawVoicePack.
  if (IsRegion_VoicePack) return;
  constexpr std::int32_t downloadAgain = 22460;
  // The stored choice goes only in the callback of the restart question, not at the touch. Once
  // the key is gone, DrawVoicePack falls back to "none" here.
  AskGameReStart(ResManagerMessage::GetMsg(downloadAgain), [] { GameUserData::UserPrefs::PreDeleteKey(voicePackKey); });
}

void KxGameScreen_Option_Setting::OnButton_Push() { Screens::PopUp("KxGamePopup_Push"); }
void KxGameScreen_Option_Setting::OnButton_Resign() { Screens::PopUp("KxGamePopup_Resign"); }
