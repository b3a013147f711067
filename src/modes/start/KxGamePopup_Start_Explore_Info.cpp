/*
 * Fills the panel that tells how a stage is won, its turn limit, its star missions and its
 * rewards. Draw looks the stage up by index and leaves the panel as it was if there is no such
 * stage.
 */
#include "modes/start/KxGamePopup_Start_Explore_Info.h"

#include <algorithm>

#include "cards/item/SlotItemCard.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/StageTypes.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_Start_Explore_HeroList);
REGISTER_COMPONENT(KxGamePopup_Start_Explore_Info);

void KxGamePopup_Start_Explore_Info::Describe(Fields& f) {
  FIELDS(f, listMissionText, listMissionStar, listReward, missionPanel, ClearText, TurnText);
}

void KxGamePopup_Start_Explore_Info::Draw(std::int32_t stageIndex) {
  const auto stage = DataStage_StageBase::Instance()->GetResource(stageIndex);
  if (!stage) return;
  UtilFunction::SetUI_Text(
      ClearText, ResManagerMessage::GetMsg(stage->eStageClearType == StageClearType::BOSS_WAR ? StageMessage::beatBoss
                                                                                              : StageMessage::beatAll));
  UtilFunction::SetUI_Text(TurnText, ResManagerMessage::GetMsg(StageMessage::turnLimit, stage->excelData.turn));
  UtilFunction::SetUI_ActiveSelf(missionPanel,
                                 stage->excelData.starrank[2] != 0);  // fights without stars tell no second one
  // The shortest of the three lists sets the end, so a stage with more missions than the panel has
  // rows, or the reverse, reads past none of them.
  for (std::size_t i = 0; i < std::min({stage->lStageStarRank.size(), listMissionText.size(), listMissionStar.size()});
       ++i) {
    UtilFunction::SetUI_Text(listMissionText[i], StageRules::MissionText(stage->lStageStarRank[i]));
    UtilFunction::SetUI_ImageEnabled(
        listMissionStar[i],
        ResManager::GetResSprite(StageRules::HasStar(stageIndex, i) ? "i_rating_on" : "i_rating_off"));
  }
  ModeScreens::ShowRewards(listReward, *stage);
  // Must follow ShowRewards: the frame takes over the state of the first reward card, so it goes
  // when that card is hidden. listReward needs at least one card.
  listReward[0]->object->Parent()->SetActive(listReward[0]->object->Active());
}
