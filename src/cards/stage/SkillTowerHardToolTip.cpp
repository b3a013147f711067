/*
 * Looks up what empowers the floor of the current battle, fills a list that starts folded and
 * toggles it on a click. SetTowerFloor hides the object when the battle has no such area, floor or
 * power. If it hasn't been called by the first frame, OnFirstFrame hides the object instead.
 */
#include "cards/stage/SkillTowerHardToolTip.h"

#include <algorithm>

#include "cards/stage/SlotPowerCard.h"
#include "cards/stage/StageRules.h"
#include "cards/stage/TowerRules.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Empower.h"    // the first card's icon
#include "data/stage/DataStage_StageBase.h"  // the battle's stage
#include "data/stage/DataStage_Tower_Floor.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/session/PreLocalStatus.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SkillTowerHardToolTip);

void SkillTowerHardToolTip::Describe(Fields& f) {
  FIELDS(f, powerCard, PowerButton, PowerImage, PowerCount, PowerBack, PowerContent);
  CALLS(f, SetTowerFloor, OnClick_PowerButton);
}

void SkillTowerHardToolTip::OnFirstFrame() {
  if (!isFindObjects) object->SetActive(false);
}

void SkillTowerHardToolTip::SetTowerFloor() {
  constexpr float lineHeight = 48;
  isFindObjects = true;
  const auto& battle = PreLocalStatus::g_SelectStageInfo;
  const std::int32_t nAreaIndex = battle.tableStageBase ? battle.tableStageBase->excelData.area : 0;
  const std::int32_t mode = nAreaIndex - AreaIndex::normalTower;
  // Modes up to normal get no area, which leaves floorKey at 0 and floor null.
  const auto area = mode > TowerRules::normal ? TowerRules::AreaOf(mode) : nullptr;
  // A start of 101 and a volume of 30 turn nRID 5 into floor key 106.
  const std::int32_t floorKey =
      area ? area->excelData.start_stage + std::clamp(battle.nRID, 0, area->excelData.start_stage_vol) : 0;
  const auto floor = area ? DataStage_Tower_Floor::Instance()->GetResource(floorKey) : nullptr;
  const auto powers = SlotPowerCard::OfGroup(TowerRules::ThisMonth(floor).powerGroup);
  object->SetActive(floor && !powers.empty());
  // Below here powers has at least one entry, which powers[0] needs.
  if (!object->Active()) return;

  SlotPowerCard::Fill(PowerContent, *powerCard, powers, nAreaIndex, floorKey);
  if (const auto& first = powers[0]->skillData)
    UtilFunction::SetUI_ImageEnabled(PowerImage, ResManager::GetResSprite(first->excelData.icon));
  UtilFunction::SetUI_Text(PowerCount, std::to_string(powers.size()));
  // Three powers give a height of 3 * 48 = 144, which the back takes over as well.
  PowerContent->SetHeight(lineHeight * static_cast<float>(powers.size()));
  PowerBack->SetSizeDelta(PowerContent->SizeDelta());
  Unfold(false);
}

void SkillTowerHardToolTip::Unfold(bool isOpen) {
  UtilFunction::SetUI_ActiveSelf(PowerContent, isOpen);
  UtilFunction::SetUI_ActiveSelf(PowerBack, isOpen);
}

// The content's own state decides, so there is no separate flag to keep in step.
void SkillTowerHardToolTip::OnClick_PowerButton() { Unfold(!PowerContent->Active()); }
