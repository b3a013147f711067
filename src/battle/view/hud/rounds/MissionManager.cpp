/*
 * Shows the current round and the rounds to be skipped. The stage index is read once in OnCreate,
 * and UpdateRound uses it to find the stage and then its area, whose mode decides whether the
 * round is shown.
 */
#include "battle/view/hud/rounds/MissionManager.h"

#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "net/session/PreLocalStatus.h"

REGISTER_COMPONENT(MissionManager);

void MissionManager::Describe(Fields& f) {
  FIELDS(f, m_StarPanel, m_RoundPanel, m_RoundText, m_RoundJumpPanel, m_RoundJumpText);
}

void MissionManager::OnCreate() {
  instance = this;
  m_nStageIndex = PreLocalStatus::g_SelectStageInfo.nStageIndex();
}

void MissionManager::DrawUI() { m_StarPanel->SetActive(false); }

void MissionManager::UpdateRound(std::int32_t nCurRound) {
  const auto stage = DataStage_StageBase::Instance()->GetResource(m_nStageIndex);
  // An unknown stage leaves the round panel and its text as they were.
  if (!stage) return m_StarPanel->SetActive(false);
  const auto area = DataStage_AreaBase::Instance()->GetResource(stage->excelData.area);
  m_RoundPanel->SetActive(area && area->eAreaModeType == AreaModeType::GuildDungeon);
  m_RoundText->SetText(std::to_string(nCurRound));
}

void MissionManager::UpdateJumpRound(std::int32_t nJumpRound) {
  constexpr std::int32_t roundsAhead = 21345;
  // One round ahead is the normal step and needs no notice: 0 or 1 hides the panel, 2 shows it.
  m_RoundJumpPanel->SetActive(nJumpRound > 1);
  m_RoundJumpText->SetText(ResManagerMessage::GetMsg(roundsAhead, nJumpRound));
}
