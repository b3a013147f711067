/*
 * Copies the member's number and country from the platform's login answer into UserData, and asks
 * the server whether this device counts as a test device.
 */
#include "net/requests/Login.h"

#include "core/log/Log.h"
#include "engine/base/Json.h"
#include "engine/device/Device.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkManager.h"
#include "net/wire/PacketProtocol.h"

using NetworkModule::UserData;

bool Net::ParseGlimoMemberInfo(const std::string& msg) {
  if (msg.empty()) return false;
  Json answer;
  std::string fault;
  // The checks build on each other: "value" must be there before "member" is looked for inside it.
  // Any message from Parse is replaced by the numbered text, or cleared when all is well.
  if (!Json::Parse(msg, answer, &fault) || !answer.IsRecord())
    fault = "#1 Dictionary jsonObject(msg)";
  else if (!answer.Has("value"))
    fault = "#2 Dictionary value";
  else if (!answer["value"]["member"].IsRecord())
    fault = "#3 Dictionary member";
  else
    fault.clear();
  if (!fault.empty()) {
    // The answer itself holds keys to the account.
    UtilFunction::LogWarning(
        Format("*** Error NetworkManager_Common::ParseGlimoMemberInfo() length={0}, error={1}", msg.size(), fault));
    return false;
  }
  const Json& member = answer["value"]["member"];
  // Both entries may be missing. Then the old value in UserData stays, and the function still
  // returns true.
  if (member.Has("member_id")) UserData::GlimoID = member["member_id"].Text();
  if (member.Has("reg_nation")) UserData::Country = member["reg_nation"].Text();
  return true;
}

void Net::SendPacket_CheckTestDevice() {
  OutPacket oPacket(PacketProtocol::CI_CheckTestDevice);
  oPacket.EncodeStr(Device::Id());
  oPacket.EncodeStr(Device::Name());
  SendPacket(std::move(oPacket));
}
