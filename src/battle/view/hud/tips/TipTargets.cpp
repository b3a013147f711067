#include "battle/view/hud/tips/TipTargets.h"

#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/hud/controls/SkillManager.h"
#include "cards/hero/SlotSkillCard.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"

Object* TipTargets::Unit(std::int32_t code) {
  constexpr std::int32_t firstEnemy = 10;
  const PlayerManager* const units = PlayerManager::Instance;
  const PlayerBase* const unit = units ? units->GetHeroBySlot(code < firstEnemy, code % firstEnemy) : nullptr;
  return unit ? unit->object : nullptr;
}

Object* TipTargets::SkillButton(std::int32_t index) {
  const auto bar = SkillManager::GetInstance();
  if (!bar || index < 0 || index >= std::ssize(bar->buttonList) || !bar->buttonList[index]) return nullptr;
  return bar->buttonList[index]->object;
}

Object* TipTargets::OptionButton(const std::string& name) {
  const auto bar = InGameOptionManager::GetInstance();
  const Button* const button = bar ? bar->object->Find<Button>(name) : nullptr;
  return button ? button->object : nullptr;
}
