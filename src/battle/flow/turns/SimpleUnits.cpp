#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "engine/base/Clock.h"
#include "engine/objects/Object.h"

// Two plainer units that a template may carry in place of PlayerBase. They have no nodes, looks or decisions, and no
// template of the game uses them.

class EnemyPlayer : public PlayerBase {
 public:
  void OnCreate() override { m_sAct = ACT::IDLE; }
  void OnFrame() override {}
};

/// Walks its path and ends its turn.
class UserPlayer : public PlayerBase {
 public:
  void OnCreate() override { m_sAct = ACT::IDLE; }
  void OnFrame() override {
    if (m_sAct != ACT::MOVEING) return;
    if (m_lMoveHexs.empty()) {
      PlayerManager::Instance->TurnOver(false);
      return UnitAnimation(UnitAniType::END_MOVE);
    }
    constexpr float snapsWithin = 10;
    const Vec3 goal = m_lMoveHexs.front()->object->Position(), way = goal - object->Position();
    if (way.Length() > snapsWithin) {
      if (way.x != 0) SetFilp(way.x < 0);
      object->SetPosition(object->Position() + way.Normalized() * (Clock::DeltaTime() * m_nMoveSpeed));
      return UnitAnimation(UnitAniType::MOVE);
    }
    object->SetPosition(goal);
    m_lMoveHexs.erase(m_lMoveHexs.begin());
    if (m_lMoveHexs.empty()) UnitAnimation(UnitAniType::END_MOVE);
  }
};

REGISTER_COMPONENT(EnemyPlayer);
REGISTER_COMPONENT(UserPlayer);
