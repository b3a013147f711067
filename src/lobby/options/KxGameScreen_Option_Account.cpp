/*
 * The account page: it shows who is playing and offers the actions on the account. OnCreate fills
 * in what stays fixed, while DrawItem covers what can change, such as name, password and red dots.
 * Button handlers mostly send a packet or open a dialog whose callback sends one; they don't alter
 * the shown account data themselves. Showing or hiding the password only flips a flag and asks for
 * a redraw through isItemUpdate.
 */
#include "lobby/options/KxGameScreen_Option_Account.h"

#include "cards/rules/GameRules.h"
#include "core/log/DebugConsole.h"
#include "core/log/Log.h"
#include "core/log/Memory.h"
#include "core/settings/Deployment.h"
#include "core/settings/Region.h"
#include "core/settings/UserVersion.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/resources/MessageData_StringSystem.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Device.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/requests/Account.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGameScreen_Option_Account);

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {
namespace Messages {
constexpr std::int32_t coupon = 20246, typeCoupon = 20258, newCode = 20261, codeLength = 20262, numberCopied = 20545,
                       numberAndCodeCopied = 22450, version = 22451, server = 22453;
}
}  // namespace

void KxGameScreen_Option_Account::Describe(Fields& f) {
  FIELDS(f, m_NameText, m_AccountIDText, m_PasswordText, m_BuildCount, VersionText, hero_levelText, hero_expText,
         hero_expSlider, hero_Icon, m_RegionServerText, m_RegionServerPanel, m_Region_JP_Panel, m_ChangeNameButton,
         m_ChangePasswordRedDot);
  // A layout may lack the console toggle, so code that uses it directly has to check for null
  // first.
  OPTIONAL_FIELDS(f, m_EditorConsole);
  FIELDS(f, m_FacebookButton, m_GoogleButton, m_GameCenterButton, m_AppleButton);

  CALLS(f, OnButton_ChangeName, OnButton_ShowPassword, OnButton_ChangePassword, OnButton_Coupon, OnButton_Crystal,
        OnButton_CustomerCenter, OnButton_USNCopy, OnButton_AccountIDCopy, OnButton_Logout, OnButton_Resign,
        OnButton_ChangeServer, OnButton_RegionJP, OnToggle_EditorConsole, OnButton_Facebook, OnButton_GamePlay,
        OnButton_AppleID);
}

/// What doesn't change while the page is there.
void KxGameScreen_Option_Account::OnCreate() {
  // The character data must have arrived before the page is created, as it is used without a check
  // here and in DrawItem.
  const CharacterData& player = *UserData::sCharacterData;
  const std::string region = Region_Server();
  SetUI_ActiveSelf(m_Region_JP_Panel, region == "jp");
  SetUI_Text(VersionText, ResManagerMessage::GetMsg(Messages::version, UserVersion_jp::bundleVersion));

  const Ptr<HeroData> leader = UserData::dHeroDatas->GetData(player.DefenderHero);
  // The defending hero may be unset or gone. The icon name is then empty, and a null sprite is
  // passed on instead of looking one up.
  const std::string icon = leader ? leader->GetHeroIcon() : "";
  SetUI_ImageEnabled(hero_Icon, icon.empty() ? nullptr : ResManager::GetResSprite(icon));

  const DataMain_PlayerLv::Progress progress = DataMain_PlayerLv::Instance()->GetProgress(player.PlayerExp);
  SetUI_Slider(hero_expSlider, progress.Part());
  SetUI_Text(hero_expText, progress.Text());
  // When no more experience is needed for a next level, the progress text stands in both places
  // instead of a level number.
  SetUI_Text(hero_levelText, progress.needed > 0 ? Format("{0}", progress.level) : progress.Text());

  // The server panel is for builds with a server choice, and never for Korea. The text is fetched
  // only if the panel shows, under a key such as System_RegionServer_jp.
  const bool mayChoose = region != "kr" && isRegion_SelectServer;
  SetUI_ActiveSelf(m_RegionServerPanel, mayChoose);
  if (mayChoose)
    SetUI_Text(m_RegionServerText, ResManagerMessage::GetMsg(Messages::server, MessageData_StringSystem::GetSystemMsg(
                                                                                   "System_RegionServer_" + region)));
}

void KxGameScreen_Option_Account::DrawItem() {
  const CharacterData& player = *UserData::sCharacterData;
  SetUI_Text(m_NameText, player.Name);
  SetUI_Text(m_AccountIDText, Format("{0}", player.USN));
  // The mask has a fixed width, so it doesn't follow the length of the password.
  SetUI_Text(m_PasswordText, isPasswordShown ? player.Password : "••••••••");
  // The button is there only until the name has been changed once; the options screen shows its
  // red dot by the same count.
  SetUI_ActiveSelf(m_ChangeNameButton, UserData::sOptionData->ChangeName < 1);
  const auto changes = UserData::dOnceQuestValueDatas->GetData(
      Net::GetQuestValueKey(static_cast<std::int32_t>(_tagQUESTCATEGORY::CHANGE_PASSWORD), 0, 0, 0, 0));
  // No record at all means the same as a count of 0: the password was never changed, so the dot
  // stays on.
  SetUI_ActiveSelf(m_ChangePasswordRedDot, !changes || changes->Count < 1);
  SetUI_Text(m_BuildCount, strBuildCount());
  SetUI_ActiveSelf(m_EditorConsole, isConsoleLog);
  // Sets the toggle without raising its event; otherwise drawing the page would run
  // OnToggle_EditorConsole.
  if (m_EditorConsole) m_EditorConsole->SetOnSilently(isConsoleLog);
  UpdateSNSButton();
}

// --- Name, password, coupons

void KxGameScreen_Option_Account::OnButton_ChangeName() {
  AskPlayerName([](const std::string& name) {
    // The name is sent only if it passes the check; otherwise nothing leaves the client.
    if (CheckPlayerName(name)) Net::SendPacket_ChangeName(name);
  });
}

void KxGameScreen_Option_Account::OnButton_ShowPassword() {
  isPasswordShown = !isPasswordShown;
  // DrawItem does the switch between mask and text, so the flag needs a redraw to take effect.
  isItemUpdate = true;
}

void KxGameScreen_Option_Account::OnButton_ChangePassword() {
  constexpr std::int32_t longest = 14;
  // Korea may use any characters, other regions letters and digits only.
  const auto kind = Region_Server() == "kr" ? InputField::Kind::Any : InputField::Kind::LettersAndDigits;
  const Value::Callback typed = [](const Value& password) { Net::SendPacket_ChangePassword(password.Text()); };
  // The order of the entries is fixed by KxGamePopup_InputText: an empty start text, at most 14
  // letters, no paste button, the callback, then the kind.
  Screens::PopUp("KxGamePopup_InputText",
                 Value::List{ResManagerMessage::GetMsg(Messages::newCode),
                             ResManagerMessage::GetMsg(Messages::codeLength), "", longest, false, typed, kind});
}

void KxGameScreen_Option_Account::OnButton_Coupon() {
  // The field itself has no limit, since 0 means any number; the length is checked once the code
  // is confirmed. It counts UTF-16 units, so a character outside the basic plane, such as most
  // emoji, counts as two. A code of 50 units is sent, one of 51 is not.
  constexpr int longest = 50, anyLength = 0;
  const Value::Callback typed = [](const Value& code) {
    if (Utf16Length(code.Text()) <= longest) Net::SendPacket_Coupon(code.Text());
  };
  // Unlike the password dialog this one allows pasting. The kind is left off, which the dialog
  // reads as Any.
  Screens::PopUp("KxGamePopup_InputText",
                 Value::List{ResManagerMessage::GetMsg(Messages::coupon),
                             ResManagerMessage::GetMsg(Messages::typeCoupon), "", anyLength, true, typed});
}

// --- The account as a whole

void KxGameScreen_Option_Account::OnButton_Crystal() { Net::SendPacket_GetBuyCrystal(); }
void KxGameScreen_Option_Account::OnButton_CustomerCenter() { Net::SendPacket_ChangeGlimoID(); }
void KxGameScreen_Option_Account::OnButton_Logout() { Net::Logout(); }
void KxGameScreen_Option_Account::OnButton_Resign() { Screens::PopUp("KxGamePopup_Resign"); }

void KxGameScreen_Option_Account::OnButton_USNCopy() {
  const CharacterData& player = *UserData::sCharacterData;
  // Copies number and password as one line, in the form "123 / abc", while OnButton_AccountIDCopy
  // takes the number alone. Each has its own message, so the player knows what was copied.
  Device::SetClipboard(Format("{0} / {1}", player.USN, player.Password));
  Dialogs::ShowToast(Messages::numberAndCodeCopied);
}
void KxGameScreen_Option_Account::OnButton_AccountIDCopy() {
  Device::SetClipboard(Format("{0}", UserData::sCharacterData->USN));
  Dialogs::ShowToast(Messages::numberCopied);
}

void KxGameScreen_Option_Account::OnButton_ChangeServer() {
  // Checks the build again, though not the region; the panel's own visibility takes care of that.
  if (isRegion_SelectServer) Screens::PopUp("KxGamePopup_Option_RegionServer");
}
void KxGameScreen_Option_Account::OnButton_RegionJP() {
  // The start of the address comes from the deployment settings, so each deployment opens its own
  // official page.
  Device::OpenBrowser(DeploymentValue("Pages", "Official") + "/specificrule");
}

void KxGameScreen_Option_Account::OnToggle_EditorConsole(bool isOn) {
  // Kept in a shared setting as well as applied, because DrawItem reads it to decide whether the
  // toggle is shown and on. Switching the console off therefore also hides the toggle at the next
  // redraw.
  isConsoleLog = isOn;
  DebugConsole::SetDisplayConsole(isOn);
}
