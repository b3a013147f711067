/*
 * Fills the gate screen when it is enabled: it passes its object's name to the menu, then looks up
 * the area chosen in PreLocalStatus::g_SelectStageInfo for the title and the keeper.
 */
#include "modes/dungeon/rifts/KxGameScreen_RiftDungeon.h"

#include "cards/rules/GameDataDisplay.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "net/session/PreLocalStatus.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGameScreen_RiftDungeon);

void KxGameScreen_RiftDungeon::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, UI_HeroSkeloBase, DungeonText);
}

void KxGameScreen_RiftDungeon::OnEnable() {
  constexpr std::int32_t keeper = 9410;
  RvController::OnEnable();
  ModeScreens::TellMenu(object->Name());
  const auto area = DataStage_AreaBase::Instance()->GetResource(PreLocalStatus::g_SelectStageInfo.nAreaIndex);
  if (area) UtilFunction::SetUI_Text(DungeonText, area->excelData.areaname);
  // An area that isn't in the table asks for hero 0 instead of the keeper, and the title above is
  // then left as it was.
  UtilFunction::FindHeroSkelo(UI_HeroSkeloBase, area ? keeper : 0);
}
