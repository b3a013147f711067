#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "battle/view/scene/IngameRewardGroupData.h"
#include "engine/objects/Component.h"

class WorldText;

// What lies over a defeated unit for a moment and is then picked up. Each of them hides itself when it is done: a
// hidden effect is free for the next drop.

/// One pile. Then its pick-up effect takes its place.
class FX_VFX_Resource : public Component {
 public:
  std::int32_t nAmount = 0;
  void Close();
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  Routine CloseLater();
  float VFXDeActiveTime = 1;
  std::string sGetEffect;
};

/// Up to five piles: silver, silver, silver, crystals, action points.
class FX_VFX_Resource_Group : public Component {
 public:
  void SetResourceData(const IngameRewardGroupData& sIngameRewaordGroupData);
  void Close();
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  bool ShowPile(std::size_t index, std::int32_t amount);  // true: there is something in it
  Routine CloseLater();
  float VFXDeActiveTime = 1;
  std::vector<Ref<FX_VFX_Resource>> lResource;
  IngameRewardGroupData m_sIngameRewaordGroupData;
};

/// The amount that was picked up.
class FX_VFX_Resource_Get : public Component {
 public:
  void SetAmount(std::int32_t nAmount);
  void DisibleAmount();
  void Awaken();
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  Routine HideLater();
  float VFXDeActiveTime = 1;
  Ref<WorldText> sAmount;
  std::int32_t m_nAmount = 0;
};
