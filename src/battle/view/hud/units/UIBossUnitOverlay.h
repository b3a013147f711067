#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "battle/view/hud/units/Gauges.h"
#include "battle/view/hud/units/SkillCards.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class BuffIconManager;
class Image;
class PlayerBase;
class Text;
enum class GamePlayStutas : std::int32_t;

/// A bar that stands at a fixed place of the HUD, in play only, until its unit is gone.
class FixedUnitOverlay : public Component {
 public:
  void UpdateGamePlayStutus(GamePlayStutas status);

  void OnEnable() override { bFirstUpdate = true; }
  void OnLateFrame() final;
  void Describe(Fields& f) override;

  Ref<PlayerBase> unit;
  ChasingBar sliderTurn;

 protected:
  virtual void Draw(bool /*isFirst*/) {}  // the first time since it was shown, nothing slides

 private:
  bool bFirstUpdate = true;
};

/// How soon the arena's tower shoots.
class UITowerUnitOverlay : public FixedUnitOverlay {
 public:
  void SetUnit(PlayerBase* tgtUnit);
  void Describe(Fields& f) override;

 private:
  Ref<Text> LevelText;
};

/// What the bars of both kinds of bosses show: who it is, its effects, its skills.
class BossOverlay : public FixedUnitOverlay {
 public:
  void UpdateBuffIcon();
  void UpdateGuardAndGroggyMotion();                                       // uncalled
  void BuffEffect(const std::string& /*nKey*/, PlayerBase* /*target*/) {}  // uncalled; shown on the unit itself
  void Describe(Fields& f) override;

  Hud::SkillCards m_aBossUnitSkill;

 protected:
  void Dress(PlayerBase* boss);
  void DrawSkills();

  Ref<Object> parentSkillList;
  Vec3 m_skillSlotScale{0.4f, 0.4f, 0.4f};

 private:
  struct SkillLook {
    std::int32_t id = 0, remainTurn = 0;
    bool isSealed = false;
    friend bool operator==(const SkillLook&, const SkillLook&) = default;
  };
  SkillLook drawn_[Hud::skillCardCount];
  Ref<Object> prefabSkillCard;
  Ref<Image> heroElenemt, heroClass, bossElenemt;
  Ref<Text> heroName;
  Ref<::BuffIconManager> BuffIconManager;
};

/// The bar of a stage's boss.
class UIBossUnitOverlay : public BossOverlay {
 public:
  void SetUnit(PlayerBase* tgtUnit);
  void Describe(Fields& f) override;

  HealthGauge health;

 private:
  void Draw(bool isFirst) override;
};
