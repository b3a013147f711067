/*
 * Keeps one UserManager for the whole program and holds the state of a player's loading. s_manager
 * is the shared reference: Instance and OnCreate set it, and OnDestroy gives it up. The Base64
 * helpers are static and touch none of this state.
 */
#include "data/general/UserManager.h"

#include "core/log/Trace.h"
#include "core/settings/Region.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(UserManager);

namespace {
Ref<UserManager> s_manager;
}

UserManager* UserManager::Instance() {
  if (!s_manager) s_manager = FindInScenes<UserManager>();
  if (!s_manager) {
    Object* object = FindObject("UserManager");
    if (!object) object = Object::Create("UserManager");
    s_manager = object->GetOrAdd<UserManager>();
  }
  return s_manager;
}

void UserManager::OnCreate() {
  UtilFunction::LogTrace(this, Format("#1, IsStartLoading={0}", IsStartLoading));
  // A second manager removes its whole object and leaves before it can replace the first or set
  // its own start time.
  if (s_manager && s_manager != this) return Object::Destroy(object);
  s_manager = this;
  saveGamePlayTime = Clock::UtcSeconds();
  // Only an object without a parent is marked to outlive a change of scene.
  if (!object->Parent()) object->KeepAcrossLoads();
  UtilFunction::LogTrace(this, Format("#2, IsStartLoading={0}", IsStartLoading));
}

void UserManager::OnDestroy() {
  // The check matters when a surplus manager is destroyed: it must not clear the reference to the
  // one in use.
  if (s_manager == this) s_manager.Reset();
}

void UserManager::Start_LoadData() {
  if (Device::Network() == Reachability::None) UtilFunction::LogWarning("*** Error. Check Internet connection! ");
  UtilFunction::Log("***** UserManager Start_LoadData OK #1, ServerType=" + UtilFunction::ServerType());
  IsStartLoading = IsWebLoading = true;
  stepWebLoading = -1;
  for (stLoadRequest_Base& request : listLoadRequest) request.nLoad_Step = enumLoadStep::LoadData_Start;
}

std::string UserManager::Base64Encoding(std::string_view text, bool asUtf16) {
  if (!asUtf16) return ToBase64(text);
  const std::u16string wide = ToUtf16(text);
  // The length is counted in bytes, two for each UTF-16 unit, in the machine's own byte order.
  return ToBase64({reinterpret_cast<const char*>(wide.data()), wide.size() * 2});
}

std::string UserManager::Base64Decoding(std::string_view text, bool asUtf16) {
  std::string bytes;
  if (!FromBase64(text, bytes) || !asUtf16) return bytes;
  // Halving drops an odd last byte: 5 bytes give 2 units, and 4 bytes are copied.
  std::u16string wide(bytes.size() / 2, u'\0');
  bytes.copy(reinterpret_cast<char*>(wide.data()), wide.size() * 2);
  return ToUtf8(wide);
}
