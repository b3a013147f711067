#include "lobby/options/KxGameScreen_Option_Account.h"

#include "core/DebugConsole.h"
#include "core/Deployment.h"
#include "core/Log.h"
#include "core/Memory.h"
#include "core/Region.h"
#include "core/UserVersion.h"
#include "data/DataMain_PlayerLv.h"
#include "data/MessageData_StringSystem.h"
#include "data/ResManager.h"
#include "data/ResManagerMessage.h"
#include "engine/Button.h"
#include "engine/Device.h"
#include "engine/Fields.h"
#include "engine/Image.h"
#include "engine/InputField.h"
#include "engine/Slider.h"
#include "engine/Text.h"
#include "engine/Toggle.h"
#include "net/UserData.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/requests/Account.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "ui/GameRules.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGameScreen_Option_Account);

using NetworkModule::UserData;
using namespace UtilFunction;

void KxGameScreen_Option_Account::Describe(Fields& f) {
  using Page = KxGameScreen_Option_Account;
  f("m_NameText", m_NameText)("m_AccountIDText", m_AccountIDText)("m_PasswordText", m_PasswordText);
  f("m_BuildCount", m_BuildCount)("VersionText", VersionText)("hero_levelText", hero_levelText);
  f("hero_expText", hero_expText)("hero_expSlider", hero_expSlider)("hero_Icon", hero_Icon);
  f("m_RegionServerText", m_RegionServerText)("m_RegionServerPanel", m_RegionServerPanel);
  f("m_Region_JP_Panel", m_Region_JP_Panel)("m_ChangeNameButton", m_ChangeNameButton);
  f("m_ChangePasswordRedDot", m_ChangePasswordRedDot).optional("m_EditorConsole", m_EditorConsole);
  f("m_FacebookButton", m_FacebookButton)("m_GoogleButton", m_GoogleButton);
  f("m_GameCenterButton", m_GameCenterButton)("m_AppleButton", m_AppleButton);

  f.call("OnButton_ChangeName", &Page::OnButton_ChangeName);
  f.call("OnButton_ChangePassword", &Page::OnButton_ChangePassword);
  f.call("OnButton_Coupon", &Page::OnButton_Coupon).call("OnButton_Crystal", &Page::OnButton_Crystal);
  f.call("OnButton_CustomerCenter", &Page::OnButton_CustomerCenter);
  f.call("OnButton_USNCopy", &Page::OnButton_USNCopy).call("OnButton_AccountIDCopy", &Page::OnButton_AccountIDCopy);
  f.call("OnButton_Logout", &Page::OnButton_Logout).call("OnButton_Resign", &Page::OnButton_Resign);
  f.call("OnButton_ChangeServer", &Page::OnButton_ChangeServer).call("OnButton_RegionJP", &Page::OnButton_RegionJP);
  f.call("OnToggle_EditorConsole", &Page::OnToggle_EditorConsole).call("OnButton_Facebook", &Page::OnButton_Facebook);
  f.call("OnButton_GamePlay", &Page::OnButton_GamePlay).call("OnButton_AppleID", &Page::OnButton_AppleID);
}

/// What doesn't change while the page is there.
void KxGameScreen_Option_Account::OnCreate() {
  const CharacterData& player = *UserData::sCharacterData;
  const std::string region = Region_Server();
  SetUI_ActiveSelf(m_Region_JP_Panel, region == "jp");
  SetUI_Text(VersionText, ResManagerMessage::GetMsg(22451, UserVersion_jp::bundleVersion));

  const Ptr<HeroData> leader = UserData::dHeroDatas->GetData(player.DefenderHero);
  const std::string icon = leader ? leader->GetHeroIcon() : "";
  SetUI_ImageEnabled(hero_Icon, icon.empty() ? nullptr : ResManager::GetResSprite(icon));

  const DataMain_PlayerLv::Progress progress = DataMain_PlayerLv::Instance()->GetProgress(player.PlayerExp);
  SetUI_Slider(hero_expSlider, progress.Part());
  SetUI_Text(hero_expText, progress.Text());
  SetUI_Text(hero_levelText, progress.needed > 0 ? Format("{0}", progress.level) : progress.Text());

  const bool mayChoose = region != "kr" && isRegion_SelectServer;
  SetUI_ActiveSelf(m_RegionServerPanel, mayChoose);
  if (mayChoose)
    SetUI_Text(m_RegionServerText, ResManagerMessage::GetMsg(
                                       22453, MessageData_StringSystem::GetSystemMsg("System_RegionServer_" + region)));
}

void KxGameScreen_Option_Account::DrawItem() {
  const CharacterData& player = *UserData::sCharacterData;
  SetUI_Text(m_NameText, player.Name);
  SetUI_Text(m_AccountIDText, Format("{0}", player.USN));
  SetUI_Text(m_PasswordText, player.Password);
  SetUI_ActiveSelf(m_ChangeNameButton, UserData::sOptionData->ChangeName < 1);
  const auto changes = UserData::dOnceQuestValueDatas->GetData(
      Net::GetQuestValueKey(static_cast<std::int32_t>(_tagQUESTCATEGORY::CHANGE_PASSWORD), 0, 0, 0, 0));
  SetUI_ActiveSelf(m_ChangePasswordRedDot, !changes || changes->Count < 1);
  SetUI_Text(m_BuildCount, strBuildCount());
  SetUI_ActiveSelf(m_EditorConsole, isConsoleLog);
  if (m_EditorConsole) m_EditorConsole->SetOnSilently(isConsoleLog);
  UpdateSNSButton();
}

// --- Name, password, coupons

void KxGameScreen_Option_Account::OnButton_ChangeName() {
  AskPlayerName([](const std::string& name) {
    if (CheckPlayerName(name)) Net::SendPacket_ChangeName(name);
  });
}

void KxGameScreen_Option_Account::OnButton_ChangePassword() {
  constexpr std::int32_t longest = 14;
  const auto kind = Region_Server() == "kr" ? InputField::Kind::Any : InputField::Kind::LettersAndDigits;
  const Value::Callback typed = [](const Value& password) { Net::SendPacket_ChangePassword(password.Text()); };
  Net::PopUp("KxGamePopup_InputText", Value::List{ResManagerMessage::GetMsg(20261), ResManagerMessage::GetMsg(20262),
                                                  "", longest, false, typed, kind});
}

void KxGameScreen_Option_Account::OnButton_Coupon() {
  constexpr int longest = 50, anyLength = 0;
  const Value::Callback typed = [](const Value& code) {
    if (Utf16Length(code.Text()) <= longest) Net::SendPacket_Coupon(code.Text());
  };
  Net::PopUp("KxGamePopup_InputText", Value::List{ResManagerMessage::GetMsg(20246), ResManagerMessage::GetMsg(20258),
                                                  "", anyLength, true, typed});
}

// --- The account as a whole

void KxGameScreen_Option_Account::OnButton_Crystal() { Net::SendPacket_GetBuyCrystal(); }
void KxGameScreen_Option_Account::OnButton_CustomerCenter() { Net::SendPacket_ChangeGlimoID(); }
void KxGameScreen_Option_Account::OnButton_Logout() { Net::Logout(); }
void KxGameScreen_Option_Account::OnButton_Resign() { Net::PopUp("KxGamePopup_Resign"); }

void KxGameScreen_Option_Account::OnButton_USNCopy() {
  const CharacterData& player = *UserData::sCharacterData;
  Device::SetClipboard(Format("{0} / {1}", player.USN, player.Password));
  Net::ShowToast(22450);
}
void KxGameScreen_Option_Account::OnButton_AccountIDCopy() {
  Device::SetClipboard(Format("{0}", UserData::sCharacterData->USN));
  Net::ShowToast(20545);
}

void KxGameScreen_Option_Account::OnButton_ChangeServer() {
  if (isRegion_SelectServer) Net::PopUp("KxGamePopup_Option_RegionServer");
}
void KxGameScreen_Option_Account::OnButton_RegionJP() {
  Device::OpenBrowser(DeploymentValue("Pages", "Official") + "/specificrule");
}

void KxGameScreen_Option_Account::OnToggle_EditorConsole(bool isOn) {
  isConsoleLog = isOn;
  DebugConsole::SetDisplayConsole(isOn);
}
