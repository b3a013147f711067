/*
 * Shows the result of a cleared stage for m_CloseTime seconds and then closes the popup. OnSet
 * copies the payload into the members before it starts the InitDrawUI routine, which takes the
 * stars, the hero model and the mission texts from them. OnDisable hides the hero model again.
 */
#include "battle/results/stage/KxGamePopup_ClearStageMission.h"

#include "cards/stage/StageRules.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Text.h"
#include "net/records/StageProgress.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"

REGISTER_COMPONENT(KxGamePopup_ClearStageMission);

void KxGamePopup_ClearStageMission::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, reusltPanel, reusltStatAni, heroPos0_object, missionTextList, m_CloseTime);
}

void KxGamePopup_ClearStageMission::OnSet(const Value& data) {
  RvController::OnSet(data);
  PayloadReader(this, data)(m_sStageClearGrade)(m_nHeroIndex)(m_nAwaken);
  // PlayStars and InitDrawUI dereference the grade unchecked, so a payload without one gets a
  // default grade.
  if (!m_sStageClearGrade) m_sStageClearGrade = Make<StageClearGrade>();
  Start(InitDrawUI());
}

void KxGamePopup_ClearStageMission::OnDisable() {
  RvController::OnDisable();
  UtilFunction::SetUIObject3d_ActiveSelfAndCleanup(heroPos0_object, false);
}

Routine KxGamePopup_ClearStageMission::InitDrawUI() {
  UtilFunction::SetUI_ActiveSelf(reusltPanel, true);
  PlayStars();
  ShowHero();
  // An unknown stage leaves the texts as they are. missionTextList needs at least as many entries
  // as the stage has star ranks, since at() throws beyond its end.
  if (const auto stage = DataStage_StageBase::Instance()->GetResource(m_sStageClearGrade->nStageIndex))
    for (std::size_t i = 0; i < stage->lStageStarRank.size(); ++i)
      UtilFunction::SetUI_Text(missionTextList.at(i), StageRules::MissionText(stage->lStageStarRank[i]));
  co_await Seconds(m_CloseTime);
  CloseThis();
}

void KxGamePopup_ClearStageMission::PlayStars() {
  switch (m_sStageClearGrade->GetStarCount()) {
    case 3:
      reusltStatAni->Play("UIFX_result_star");
      Sound::Play("RESULT_star_03");
      break;
    case 2:
      // Two stars have two animations; the second entry of aLastClearStar decides between them.
      reusltStatAni->Play(m_sStageClearGrade->aLastClearStar[1] > 0 ? "UIFX_result_star_2" : "UIFX_result_star_4");
      Sound::Play("RESULT_star_02");
      break;
    // Every count other than 2 and 3 ends here, zero included.
    default: reusltStatAni->Play("UIFX_result_star_3"); Sound::Play("RESULT_star_01");
  }
}

void KxGamePopup_ClearStageMission::ShowHero() {
  const auto hero = DataHero_HeroBase::Instance()->GetResource(m_nHeroIndex);
  if (!hero) return;
  const stResData_HeroBase& looks = hero->excelData;
  // A hero that is not awakened, has no awakened prefab or whose prefab yields no model falls back
  // to heroPrefab below.
  Object* model = m_nAwaken > 0 && !looks.AwakenPrefab.empty() ? ResManager::GetResPrefab(looks.AwakenPrefab) : nullptr;
  if (!model) model = ResManager::GetResPrefab(looks.heroPrefab);
  if (model && model != heroPos0_object->Template()) heroPos0_object->SetTemplate(model);
}
