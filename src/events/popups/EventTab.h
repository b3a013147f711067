#pragma once

#include "engine/objects/Component.h"
#include "net/requests/events/EventPages.h"

class ScrollView;
class Toggle;

/// A tab of the event popup.
class EventTab : public Component {
 public:
  /// Whether the player has this page now. Two of those for newcomers come only after some days.
  static bool IsOffered(_tagEVENT_TYPE type);
  void ShowMarks() const;
  /// Moves the list no further than it takes to show all of this tab.
  void ComeIntoSight(ScrollView& list) const;
  void Describe(Fields& f) override;

  Ref<Toggle> tabButton;
  _tagEVENT_TYPE nEventType = _tagEVENT_TYPE::EVENT_NONE;
  bool isNew = false, isHot = false;
};
