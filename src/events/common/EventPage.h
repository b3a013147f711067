#pragma once

#include <cstdint>

#include "core/UtilEventManager.h"
#include "engine/objects/Component.h"

class Text;
enum class _tagEVENT_TYPE : std::int32_t;
enum class _tagGMEVENT_TYPE : std::int32_t;

/// A page of the event popup or of the notice: the component on the root of the layout that Net::GetEventPrefabName
/// names. It has 810 by 524 units, and mostly begins with a copy of "EventHead", whose countdown and hero are taken
/// care of here. A page tells only what is its own, in Draw.
class EventPage : public Component {
 public:
  /// Builds all of it anew from the session and the tables. Hosts call it, by name, after answers that concern it.
  void MakeList();
  /// The same in a notice, which is there for this one type of page.
  virtual void MakeNotice(_tagEVENT_TYPE) { MakeList(); }
  void OnButtonShortcutEvent(std::int32_t nEventType);  // the event popup shows that page

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 protected:
  virtual void FindObjects();  // once, before anything is drawn
  virtual void Draw() {}
  /// What the countdown runs to, in server time; 0: to nothing. Unless overridden, the end of m_GMEventType.
  virtual std::int32_t EndTime() const;
  /// For the few that don't wait for their host to draw them: call ListenToAnswers in OnEnable.
  virtual void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet, std::int32_t /*nResult*/) {}
  void ListenToAnswers();

  _tagGMEVENT_TYPE m_GMEventType{};  // told by the layout
  std::int32_t m_SkeloHeroID = 0;    // who stands in the head; told by the layout
  Ref<Text> m_RemainText;            // these two are found by their names, also within the head
  Ref<Object> m_HeroSkeloBase;

 private:
  void BindOnce();
  bool isFindObjects = false;
};
