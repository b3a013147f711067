#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "net/requests/events/EventPages.h"
#include "ui/stack/RvController.h"

class EventTab;
class ScrollView;
class ToggleGroup;

/// A tab for each event that runs, and the page of one. Opens on Selection::selectEventTab, if that is set.
class KxGamePopup_Event : public RvController {
 public:
  using tabMenu = EventTab;
  void SetTabMenu(_tagEVENT_TYPE nTabMenu);
  void UpdateTab();
  void MakeList();
  _tagEVENT_TYPE ShownPage() const { return m_PrevSelectEventType; }

  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  void ScrollToChosenTab();
  void OnTabValueChanged(tabMenu* choiceMenu, bool isOn);
  void GetEventPrefab(_tagEVENT_TYPE nEventType);
  void HandleEventManagerCheckGameEventUpdate(std::int32_t id, UtilEventManager::ListParams);
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams);
  void OnButtonClose() { CloseThis(); }

  std::vector<Ref<tabMenu>> listTabMenu;
  Ref<tabMenu> selectMenu;
  Ref<ScrollView> m_TabScrollRect;
  Ref<ToggleGroup> m_ToggleGroup;
  Ref<Object> m_Content, page_;
  _tagEVENT_TYPE m_PrevSelectEventType = _tagEVENT_TYPE::EVENT_NONE;  // of the page in the content
  std::int64_t day_ = 0;                                              // on which it was opened
  bool isFindObjects = false;
};
