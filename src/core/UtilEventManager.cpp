#include "core/UtilEventManager.h"

#include <cmath>

#include "core/UiEventSystem.h"
#include "core/Upward.h"
#include "core/log/Log.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"

REGISTER_COMPONENT(UtilEventManager);

using Hub = UtilEventManager;
using Plain = Event<std::int32_t, Hub::ListParams>;
using Language = Event<const std::string&, Hub::ListParams>;
using SceneEvent = Event<const std::string&>;

Plain Hub::checkHeroReached, Hub::checkUpdateArenaRank, Hub::checkFriendUpdate, Hub::checkGachaUpdate,
    Hub::checkGameEventUpdate, Hub::checkPointUpdate, Hub::checkInvenUpdate, Hub::checkRuneUpgrade,
    Hub::reportRuneUpgrade, Hub::checkHeroSkillUp, Hub::checkHeroLevelUp, Hub::checkStatsList, Hub::checkIndicator,
    Hub::checkChatMessageUpdate, Hub::checkChatRoomUpdate, Hub::checkResponseTutorial,
    Hub::checkResponseArenaMatchCreate, Hub::checkResponseArenaLevelUpTower;
Event<Hub::Packet, Hub::ListParams> Hub::checkEventGuild;
Event<Hub::Packet, std::int32_t, Hub::ListParams> Hub::checkPacketResponse;
Language Hub::checkGameMenuUpdate, Hub::changeLanguage, Hub::changeLoadMessage;
SceneEvent Hub::checkSceneShow, Hub::checkSceneAnimEnded, Hub::checkTutorial;
Event<Canvas*, Hub::ListParams> Hub::checkCanvasLayout;
Event<> Hub::checkCanvasUpdate;

namespace {
Ref<Hub> s_manager;
}

Hub* Hub::Instance() {
  if (s_manager) return s_manager;
  s_manager = FindInScenes<Hub>();
  if (!s_manager && !UtilFunction::isShuttingDown()) {
    Object* holder = FindObject("UtilEventManager");
    if (!holder) holder = Object::Create("UtilEventManager");
    s_manager = holder->GetOrAdd<Hub>();
  }
  return s_manager;
}

void Hub::OnCreate() {
  if (s_manager && s_manager != this) return Object::Destroy(object);
  s_manager = this;
  if (!object->Parent()) object->KeepAcrossLoads();
}

void Hub::OnDestroy() {
  if (s_manager == this) s_manager = nullptr;
}

void Hub::Describe(Fields& f) { FIELDS(f, referenceDPI, referencePixelDrag); }

// --- Raises

void Hub::hitCheckHero(std::int32_t id, ListParams listParams) {
  if (checkHeroReached.Empty()) return;
  if (id > 0) Upward().RefreshSelectedHero(id);
  checkHeroReached(id, listParams);
}
void Hub::hitCheckArenaRank(std::int32_t id, ListParams listParams) { checkUpdateArenaRank(id, listParams); }
void Hub::hitCheckFriend(std::int32_t id, ListParams listParams) { checkFriendUpdate(id, listParams); }
void Hub::hitCheckGacha(std::int32_t id, ListParams listParams) { checkGachaUpdate(id, listParams); }
void Hub::hitCheckGameEvent(std::int32_t id, ListParams listParams) { checkGameEventUpdate(id, listParams); }
void Hub::hitCheckPoint(std::int32_t id, ListParams listParams) { checkPointUpdate(id, listParams); }
void Hub::hitCheckInven(std::int32_t id, ListParams listParams) { checkInvenUpdate(id, listParams); }
void Hub::hitCheckRuneUpgrade(std::int32_t nResult, ListParams listParams) { checkRuneUpgrade(nResult, listParams); }
void Hub::hitReportRuneUpgrade(std::int32_t nResult, ListParams listParams) { reportRuneUpgrade(nResult, listParams); }
void Hub::hitCheckHeroSkillUp(std::int32_t nResult, ListParams listParams) { checkHeroSkillUp(nResult, listParams); }
void Hub::hitCheckHeroLevelUp(std::int32_t id, ListParams listParams) { checkHeroLevelUp(id, listParams); }
void Hub::hitCheckStatsList(std::int32_t id, ListParams listParams) { checkStatsList(id, listParams); }
void Hub::hitCheckEventGuild(Packet packet, ListParams listParams) { checkEventGuild(packet, listParams); }
void Hub::hitCheckPacketResponse(Packet packet, std::int32_t nResult, ListParams listParams) {
  checkPacketResponse(packet, nResult, listParams);
}
void Hub::hitCheckChatMessage(std::int32_t id, ListParams listParams) { checkChatMessageUpdate(id, listParams); }
void Hub::hitCheckChatRoom(std::int32_t id, ListParams listParams) { checkChatRoomUpdate(id, listParams); }
void Hub::hitCheckSceneLoad(const std::string& sceneName) { checkSceneShow(sceneName); }
void Hub::hitCheckSceneAnimEnded(const std::string& sceneName) { checkSceneAnimEnded(sceneName); }
void Hub::hitCheckTutorial(const std::string& sceneName) { checkTutorial(sceneName); }

// Nobody redraws any more while the application shuts down.
void Hub::hitCheckGameMenu(const std::string& screenName, ListParams listParams) {
  if (!UtilFunction::isShuttingDown()) checkGameMenuUpdate(screenName, listParams);
}
void Hub::hitCheckIndicator(std::int32_t nResult, ListParams listParams) {
  if (!UtilFunction::isShuttingDown()) checkIndicator(nResult, listParams);
}
void Hub::hitCheckResponseTutorial(std::int32_t nResult, ListParams listParams) {
  if (!UtilFunction::isShuttingDown()) checkResponseTutorial(nResult, listParams);
}
void Hub::hitCheckCanvasLayout(Canvas* canvas, ListParams listParams) {
  if (!UtilFunction::isShuttingDown()) checkCanvasLayout(canvas, listParams);
}
void Hub::hitChangeLanguage(const std::string& strLanguage, ListParams listParams) {
  if (!UtilFunction::isShuttingDown()) changeLanguage(strLanguage, listParams);
}
void Hub::hitChangeLoadMessage(const std::string& strLanguage, ListParams listParams) {
  if (!UtilFunction::isShuttingDown()) changeLoadMessage(strLanguage, listParams);
}
void Hub::hitCheckResponseArenaMatchCreate(std::int32_t nResult, ListParams listParams) {
  if (!UtilFunction::isShuttingDown()) checkResponseArenaMatchCreate(nResult, listParams);
}
void Hub::hitCheckResponseArenaLevelUpTower(std::int32_t nResult, ListParams listParams) {
  if (!UtilFunction::isShuttingDown()) checkResponseArenaLevelUpTower(nResult, listParams);
}

void Hub::hitCheckCanvasUpdate() {
  if (!object->ActiveInHierarchy()) return;
  Canvas::UpdateAll();
  Start(IECanvasUpdate());
}

Routine Hub::IECanvasUpdate() {
  co_await EndOfFrame();
  checkCanvasUpdate();
}

// --- Input

void Hub::SetEventSystem() {
  if (!m_EventSystem) {
    const UiEventSystem* found = FindInScenes<UiEventSystem>();
    if (found) m_EventSystem = found->object;
  }
  if (!m_EventSystem) {
    if (const Ref<Object> source = Assets::Load<Object>("RvEventSystem")) m_EventSystem = Object::Copy(source);
  }
  if (m_EventSystem && m_EventSystem->Parent() != object->Parent()) {
    m_EventSystem->SetParent(object->Parent());
    if (!object->Parent()) m_EventSystem->KeepAcrossLoads();
  }
  SetDragThreshold();
}

void Hub::SetDragThreshold() {
  UiEventSystem* system = m_EventSystem ? m_EventSystem->Get<UiEventSystem>() : nullptr;
  if (!system) return;
  const float dpi = Device::Dpi();
  const int threshold =
      static_cast<int>(std::lrint(referencePixelDrag * (dpi / static_cast<float>(referenceDPI))));  // halves to even
  if (UtilFunction::IsDebugTime)
    UtilFunction::Log(
        Format(" ---> DebugLoadTime, name={0}, SetDragThreshold() #1, pixelDragThreshold {1}->{2}, dpi={3}[{4},{5}]",
               UtilFunction::LogComponentName(this), system->PixelDragThreshold(), threshold, dpi,
               Device::ScreenWidth(), Device::ScreenHeight()));
  system->SetPixelDragThreshold(threshold);
}
