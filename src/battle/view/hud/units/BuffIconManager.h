#pragma once

#include <string_view>
#include <vector>

#include "battle/view/hud/units/UIObject.h"
#include "engine/objects/Component.h"

class PlayerBase;

/// The icons of a unit's status effects. It also starts and ends the motions and effects that go with them.
/// Its first child is the template of an icon.
class BuffIconManager : public Component {
 public:
  static constexpr std::size_t slotCount = 8;  // later effects are not looked at

  void DrawBuffIcon(PlayerBase* unit);
  void CheckGuardAndGroggyMotion(PlayerBase* unit) const;
  static bool CheckGroggy(std::string_view sSystemEffect);
  static bool CheckGuard(std::string_view sSystemEffect);

  void Describe(Fields& f) override;

  std::vector<BuffIconUI> buffIconList;
  bool bCheckGrooggy = true;

 private:
  void ShowGroggy(PlayerBase& unit, bool isGroggy, bool& isGuarding) const;
};

/// The numbers of a unit's next turns. Its first child is the template of a badge.
class TurnIconManager : public Component {
 public:
  static constexpr std::size_t slotCount = 5;

  void DrawTrunIcon(const PlayerBase* unit);

  std::vector<TurnIconUI> TurnIconList;
};
