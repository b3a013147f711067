/*
 * Sends account requests to the server and handles their answers, and opens the customer centre.
 * An answer handler reads its values in wire order, brings the session's data up to date and then
 * reports through Net::Answered, so whoever listens there finds the new state. Option changes show
 * at once, before the server has agreed; optionsBefore holds what to return to if it refuses. The
 * handlers are registered through the family object at the end.
 */
#include "net/requests/Account.h"

#include <cctype>
#include <optional>
#include <utility>

#include "core/log/Trace.h"
#include "core/settings/Deployment.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/UserVersion.h"
#include "engine/device/Device.h"
#include "engine/device/DeviceServices.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/Rifts.h"
#include "net/requests/Login.h"
#include "net/requests/Requests.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "platform/VPPlugController.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace {
enum LoginType { facebook = 2, gameCenter = 3, googlePlay = 4, apple = 5 };
}  // namespace

// --- The customer centre

namespace {
std::string EscapeUrl(std::string_view text) {
  constexpr const char* digits = "0123456789ABCDEF";
  std::string escaped;
  for (const char c : text) {
    const auto byte = static_cast<unsigned char>(c);
    // The test for ASCII comes first, so the locale can't let bytes of a longer UTF-8 character
    // pass as letters. Letters, digits and -_.~ stay as they are; a line feed becomes %0A and the
    // bytes C3 A9 become %C3%A9.
    if (byte < 0x80 && (std::isalnum(byte) || std::string_view("-_.~").find(c) != std::string_view::npos)) {
      escaped += c;
    } else {
      escaped += '%';
      escaped += digits[byte >> 4];
      escaped += digits[byte & 15];
    }
  }
  return escaped;
}

const char* LoginName() {
  switch (PlayerPrefManager::Instance()->Setting_LoginType()) {
    case facebook: return "FACEBOOK";
    case gameCenter: return "GAMECENTER";
    case googlePlay: return "GOOGLEPLAY";
    default: return "GUEST";
  }
}

/// What the support wants to know, in the language it reads.
std::string SupportMail() {
  const std::string rule(62, '-');
  std::string body;
  // The entries are joined with line feeds, without one before the first. The player's name and
  // the number come from the session, so both must be loaded by then.
  for (const std::string& line :
       {"プレイヤー名：" + UserData::sCharacterData->Name, rule, std::string("発生日時："), rule,
        std::string("問合せ内容："), rule, std::string("[端末情報］"),
        "アカウント連動状況 : " + std::string(LoginName()), "会員番号 : " + std::to_string(UserData::USN),
        "アプリバージョン : v" + UserVersion_jp::bundleVersion + " ", "端末情報 : " + Device::Model(),
        "端末OS : " + Device::SystemText(), std::string("ストア : GooglePlay"), rule,
        DeploymentValue("Support", "Notice"),
        std::string("【メールアドレス】【会員ID】【端末情報】【メール本文内容】など、"),
        std::string("ご提供いただいた情報は、カスタマーサポートの目的にのみ使用させていただき、"),
        std::string("その他の目的のために使用することはございません。")})
    body += (body.empty() ? "" : "\n") + line;
  // The body is escaped because its line feeds, spaces and Japanese text can't stand in a URL as
  // they are. The subject is left for the player to fill in.
  return "mailto:" + DeploymentValue("Support", "Mail") + "?subject=&body=" + EscapeUrl(body);
}
}  // namespace

void Net::OpenCustomerCenter() {
  if (UtilFunction::Region_Server() == "jp") {
    Device::OpenBrowser(SupportMail());
    return;
  }
  const char* language = "EN";
  // Languages without a case of their own get the English page.
  switch (static_cast<SystemLanguage>(UserData::sOptionData->Language)) {
    case SystemLanguage::Korean: language = "KO"; break;
    case SystemLanguage::Japanese: language = "JA"; break;
    case SystemLanguage::ChineseTraditional: language = "ZH"; break;
    default: break;
  }
  VPPlugController::Instance()->OpenCustomerCenter(language, "b");
}

// --- Requests

bool Net::SendPacket_Option() { return Send(CI_Option, *UserData::sOptionData); }

namespace {
std::optional<OptionData> optionsBefore;  // as the server has them while a change is on its way
}

bool Net::ChangeOptions(const std::function<void(OptionData&)>& change) {
  OptionData& options = *UserData::sOptionData;
  // A full copy, because the change works directly on the shared options and may touch several
  // fields.
  const OptionData last = options;
  change(options);
  if (!SendPacket_Option()) {
    options = last;
    return false;
  }
  // With a second change before the first answer, the older copy stays: the newer one already
  // contains a change that the server hasn't confirmed.
  if (!optionsBefore) optionsBefore = last;
  return true;
}

void Net::SendPacket_BindSNS() {
  Trace(" ---> DebugLoadTime , name=NetworkManager, SendPacket_BindSNS()");
  const DeviceServices& services = Services();
  // A service that isn't signed in is sent as an empty id, and its UserId() isn't asked for.
  Send(CI_BindSNS, GetPlatform(), Device::Id(), services.social->LoggedIn() ? services.social->UserId() : "",
       services.games->Authenticated() ? services.games->UserId() : "",
       PlayerPrefManager::Instance()->Setting_AppleID());
}

void Net::SendPacket_RiftPushOption(const RiftDungeonAlarmDatas& mRiftDungeonAlarmDatas) {
  Send(CI_Rift_Push_Option, mRiftDungeonAlarmDatas);
}

void Net::SendPacket_ReportHackUser(std::int32_t nReportedCSN, const std::string& sComment) {
  Send(CI_ReportHackUser, nReportedCSN, sComment);
}

void Net::SendPacket_ChatUserBlock(std::int32_t nBlockCSN, std::int32_t nBlockState) {
  Send(CI_ChatUserBlock, nBlockCSN, nBlockState);
}

// --- Answers

namespace {
void OnResponseOption(InPacket& iPacket) {
  const std::int32_t result = Net::ReadResult(iPacket);
  // Takes the copy and empties the variable in one step, whatever the result, so the next change
  // starts with a fresh one. Options sent without ChangeOptions leave no copy, and a refusal then
  // keeps the local values.
  const std::optional<OptionData> before = std::exchange(optionsBefore, {});
  if (result == 0)
    iPacket(*UserData::sOptionData);
  else if (before)
    *UserData::sOptionData = *before;
  Net::Answered(IC_Option, result, {result});
}

/// The player isn't signed in any more to what the server refused.
void SignOut(std::int32_t loginType) {
  const DeviceServices& services = Services();
  if (loginType == apple) PlayerPrefManager::Instance()->Setting_AppleID = "";
  if (loginType == googlePlay && services.games->Authenticated()) services.games->SignOut();
  if (loginType == facebook && services.social->LoggedIn()) services.social->LogOut();
}

void OnResponseBindSNS(InPacket& iPacket) {
  // Both values are read before the result is judged, since a refusal needs the login type to know
  // which service to leave. The declarators are evaluated from left to right, so the result is
  // read first.
  const std::int32_t result = iPacket.Decode4(), loginType = iPacket.Decode4();
  Trace(" ---> DebugLoadTime , name=NetworkManager, OnResponseBindSNS(), ErrorCode={0}, LoginType={1}", result,
        loginType);
  if (result != 0) {
    SignOut(loginType);
    return Dialogs::ShowMessage(result);
  }
  CharacterData& character = *UserData::sCharacterData;
  // The order of this list is the order of the ids on the wire; another order would put an id into
  // the wrong field.
  for (std::string* id : {&character.FacebookID, &character.GameCenterID, &character.GooglePlayID, &character.AppleID})
    *id = iPacket.DecodeStr();
  Net::Answered(IC_BindSNS, 0, {0});
}

void OnResponseRiftPushOption(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  // The received settings go into the existing object, so pointers to dRiftDungeonAlarmDatas stay
  // valid.
  UserData::dRiftDungeonAlarmDatas->SetDatas(*Net::Read<RiftDungeonAlarmDatas>(iPacket));
  Net::Answered(IC_Rift_Push_Option, 0, {0});
}

void OnResponseReportHackUser(InPacket& iPacket) {
  constexpr std::int32_t reportedBefore = 21922, reported = 20748;
  const std::int32_t result = iPacket.Decode4(), csn = iPacket.Decode4();
  // Somebody reported earlier is noted on the device too, although the player then sees the
  // message for that result and not the toast.
  if (result == 0 || result == reportedBefore) PreLocalStatus::g_SelectStageInfo.SaveReportHackUser(csn);
  if (result == 0)
    Dialogs::ShowToast(reported);
  else
    Dialogs::ShowMessage(result);
  Net::Answered(IC_ReportHackUser, result);
}

void OnResponseChatUserBlock(InPacket& iPacket) {
  constexpr std::int32_t blocked = 21183, unblocked = 21184;
  const Ptr<ChatUserBlockData> state = Net::Read<ChatUserBlockData>(iPacket);
  UserData::dChatUserBlockDatas->SetData(state);
  // State 1 means blocked; any other value is announced as unblocked.
  Dialogs::ShowToast(state->nBlockState == 1 ? blocked : unblocked);
  Net::Answered(IC_ChatUserBlock);
}

void InitPacket_Account() {
  // Drops a copy still waiting for its answer, so a later refusal can't bring back options from
  // before this call.
  optionsBefore.reset();
  Net::AddPacketHandlers({{IC_BindSNS, OnResponseBindSNS},
                          {IC_ReportHackUser, OnResponseReportHackUser},
                          {IC_ChatUserBlock, OnResponseChatUserBlock},
                          {IC_Option, OnResponseOption},
                          {IC_Rift_Push_Option, OnResponseRiftPushOption}});
}
// Nothing calls InitPacket_Account by name: constructing this object at program start hands it
// over.
const Net::Family accountFamily(Net::Family::Common, InitPacket_Account);
}  // namespace
