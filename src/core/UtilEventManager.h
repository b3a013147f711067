#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Canvas;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// The event hub: parts of the game tell each other that something changed without knowing each other. The lists are
/// static and outlive the instance. Screens listen with RvController::Listen; a handler takes the types told here.
class UtilEventManager : public Component {
 public:
  using ListParams = const Value::List&;
  using Packet = PacketProtocol::EINTERCLIENT;

  /// Made when missing; none only while the application is shutting down.
  static UtilEventManager* Instance();

  static Event<std::int32_t, ListParams> checkHeroReached, checkUpdateArenaRank, checkFriendUpdate, checkGachaUpdate,
      checkGameEventUpdate, checkPointUpdate, checkInvenUpdate, checkRuneUpgrade, reportRuneUpgrade, checkHeroSkillUp,
      checkHeroLevelUp, checkStatsList, checkIndicator, checkChatMessageUpdate, checkChatRoomUpdate,
      checkResponseTutorial, checkResponseArenaMatchCreate, checkResponseArenaLevelUpTower;
  static Event<Packet, ListParams> checkEventGuild;
  static Event<Packet, std::int32_t, ListParams> checkPacketResponse;
  static Event<const std::string&, ListParams> checkGameMenuUpdate, changeLanguage, changeLoadMessage;
  static Event<const std::string&> checkSceneShow, checkSceneAnimEnded, checkTutorial;
  static Event<Canvas*, ListParams> checkCanvasLayout;
  static Event<> checkCanvasUpdate;

  void hitCheckHero(std::int32_t id, ListParams listParams = {});
  void hitCheckArenaRank(std::int32_t id, ListParams listParams = {});
  void hitCheckFriend(std::int32_t id, ListParams listParams = {});
  void hitCheckGacha(std::int32_t id, ListParams listParams = {});
  void hitCheckGameEvent(std::int32_t id, ListParams listParams = {});
  void hitCheckPoint(std::int32_t id, ListParams listParams = {});  // uncalled
  void hitCheckInven(std::int32_t id, ListParams listParams = {});
  void hitCheckRuneUpgrade(std::int32_t nResult, ListParams listParams = {});
  void hitReportRuneUpgrade(std::int32_t nResult, ListParams listParams = {});
  void hitCheckHeroSkillUp(std::int32_t nResult, ListParams listParams = {});
  void hitCheckHeroLevelUp(std::int32_t id, ListParams listParams = {});
  void hitCheckStatsList(std::int32_t id, ListParams listParams = {});
  void hitCheckEventGuild(Packet packet, ListParams listParams = {});
  void hitCheckGameMenu(const std::string& screenName, ListParams listParams = {});
  void hitCheckIndicator(std::int32_t nResult, ListParams listParams = {});
  void hitCheckPacketResponse(Packet packet, std::int32_t nResult, ListParams listParams = {});
  void hitCheckCanvasUpdate();
  void hitCheckChatMessage(std::int32_t id, ListParams listParams = {});
  void hitCheckChatRoom(std::int32_t id, ListParams listParams = {});
  void hitCheckSceneLoad(const std::string& sceneName);
  void hitCheckSceneAnimEnded(const std::string& sceneName);
  void hitCheckTutorial(const std::string& sceneName);
  void hitCheckResponseTutorial(std::int32_t nResult, ListParams listParams = {});
  void hitCheckCanvasLayout(Canvas* canvas, ListParams listParams = {});
  void hitChangeLanguage(const std::string& strLanguage, ListParams listParams = {});
  void hitChangeLoadMessage(const std::string& strLanguage, ListParams listParams = {});
  void hitCheckResponseArenaMatchCreate(std::int32_t nResult, ListParams listParams = {});
  void hitCheckResponseArenaLevelUpTower(std::int32_t nResult, ListParams listParams = {});

  void SetEventSystem();
  void SetDragThreshold();
  Object* RvEventSystem() const { return m_EventSystem; }

  void OnCreate() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;

 private:
  Routine IECanvasUpdate();
  Ref<Object> m_EventSystem;
  std::int32_t referenceDPI = 100;
  float referencePixelDrag = 10;
};
