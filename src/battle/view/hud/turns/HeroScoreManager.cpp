#include "battle/view/hud/turns/HeroScoreManager.h"

#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/turns/SlotHeroScoreCard.h"
#include "core/log/Log.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_StageMonsterGroupBase.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/BattleReport.h"
#include "net/records/BossRaid.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/widgets/NumberText.h"

REGISTER_COMPONENT(HeroScoreManager);

/// The player's best against the element of the selected stage's last boss; 0 when anything is missing.
static std::int32_t BestRaidScore() {
  const PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  if (!selected.tableStageBase) return 0;
  const auto& stage = selected.tableStageBase->excelData;
  const auto round = DataStage_Roundgroup::Instance()->GetResource(stage.roundgroup_id, stage.roundgroup_vol);
  if (!round) return 0;
  const auto group = DataStage_StageMonsterGroupBase::Instance()->GetResource(round->excelData.monstergroup_id);
  if (!group || group->listStageMonsterInfo[0].nIndex < 1) return 0;
  const auto boss = DataHero_HeroBase::Instance()->GetResource(group->listStageMonsterInfo[0].nIndex);
  const auto record = boss ? NetworkModule::UserData::dBossRaidDungeonDatas->GetData(boss->excelData.elenemt) : nullptr;
  return record ? record->nDungeonBestScore : 0;
}

void HeroScoreManager::Describe(Fields& f) {
  FIELDS(f, m_heroScorePanel, m_heroScoreUI, closeBtn, m_bgNormal, m_bgSmall, m_SlotItemCard, m_content);
  FIELDS(f, m_ntTotalScore, m_bestScorePanel, m_bestScore, m_closeDuration);
  CALLS(f, OnClickClose);
}

void HeroScoreManager::OnCreate() {
  instance = this;
  m_bUseScoreMgr = DataMain_Config::GetConfigInt("c_ingame_ui_score_info") == 1;
}

Ref<HeroScoreManager> HeroScoreManager::GetInstance() {
  if (!instance) instance = FindInScenes<HeroScoreManager>();
  if (!instance) UtilFunction::LogError("*** Error One active HeroScoreManager is needed in the scene.");
  return instance;
}

void HeroScoreManager::OnFirstFrame() { FindObjects(); }

void HeroScoreManager::OnDisable() {
  if (isFindObjects) ResizeScorePanel_Imediatly();
}

void HeroScoreManager::FindObjects() {
  if (std::exchange(isFindObjects, true)) return;
  m_closeBtnPosY = closeBtn->object->AnchoredPosition().y;
  SetActiveHeroScoreUI(false);
  ResizeScorePanel_Imediatly();
  m_ntTotalScore->UpdateValue(0, true);
  UtilFunction::SetUI_TextNumber(m_bestScore, BestRaidScore());
}

void HeroScoreManager::SetActiveHeroScoreUI(bool bValue) {
  const GameManager* game = GameManager::GetInstance();
  const bool isShown = bValue && m_bUseScoreMgr && (!game || game->m_eAreaModeType == AreaModeType::BossRaidDungeon);
  m_heroScorePanel->SetActive(isShown);
  closeBtn->object->SetActive(isShown);
}

// --- The ranking

void HeroScoreManager::InitScoreUI() {
  FindObjects();
  SetActiveHeroScoreUI(false);
  const GameManager* game = GameManager::GetInstance();
  if (!game || !PlayerManager::GetInstance()) return;
  m_bUseScoreMgr = m_bUseScoreMgr && game->m_eAreaModeType == AreaModeType::BossRaidDungeon;
  if (!m_bUseScoreMgr) return;
  SetActiveHeroScoreUI(true);
  m_content->DestroyChildren();
  m_dicHeroSlots.Clear();
  for (const PlayerBase* unit : PlayerManager::GetAllUnit()) {
    if (!unit || !unit->m_bPlayerTeam) continue;
    if (const std::int32_t key = BattleReportData::GetHeroReportSN(unit); m_dicHeroSlots.Has(key))
      UtilFunction::LogWarning(Format("hsn ({0}) is already exists.", unit->m_nHSN));
    else
      AddCard(key)->Init(unit);
  }
  UpdateRankIcon();
}

SlotHeroScoreCard* HeroScoreManager::AddCard(std::int32_t nHRSN) {
  Object* copy = UtilFunction::AddChildPlaced(m_content, m_SlotItemCard);
  copy->SetActive(true);
  return m_dicHeroSlots[nHRSN] = copy->Get<SlotHeroScoreCard>();
}

void HeroScoreManager::UpdateScoreUI(bool immediate) {
  const GameManager* game = GameManager::GetInstance();
  if (!game || !m_bUseScoreMgr) return;
  std::vector<Ptr<HeroReportData>> reports;
  std::int64_t total = 0;
  for (const auto& [key, report] : game->m_sBattleReportData->GetHeroReportDatas(true, false, true)) {
    if (report->bEnemyTeam()) continue;
    reports.push_back(report);
    total += report->TotalAttack_RaidBoss();
  }
  std::ranges::sort(reports, {}, [](const auto& r) { return std::pair(r->TotalAttack_RaidBoss(), r->HSN()); });

  const auto shareOf = [total](const HeroReportData& report) {
    return total == 0 ? 0 : static_cast<float>(report.TotalAttack_RaidBoss()) / static_cast<float>(total);
  };
  for (const Ptr<HeroReportData>& report : reports) {
    if (!m_dicHeroSlots.Has(report->m_nHRSN)) AddCard(report->m_nHRSN)->Init(*report);
    SlotHeroScoreCard* card = m_dicHeroSlots[report->m_nHRSN];
    card->UpdateScore(report->TotalAttack_RaidBoss(), shareOf(*report), shareOf(*reports.back()), immediate);
    card->object->SetAsFirstSibling();
  }
  UpdateRankIcon();
  m_ntTotalScore->UpdateValue(ToInt(static_cast<double>(total)), false);
}

void HeroScoreManager::UpdateRankIcon() {
  for (std::int32_t rank = 1; SlotHeroScoreCard * card : m_content->FindAll<SlotHeroScoreCard>()) card->SetRank(rank++);
}

// --- Folding

void HeroScoreManager::OnClickClose() {
  if (!m_heroScorePanel->Active() || resizing_.Running()) return;
  UpdateScoreUI(true);
  m_bShow = !m_bShow;
  resizing_ = Start(ResizeScorePanel());
}

Routine HeroScoreManager::ResizeScorePanel() {
  if (m_bShow) ShowParts();
  const double began = Clock::RealTime();
  const float seconds = Clock::TimeScale() > 0 ? m_closeDuration / Clock::TimeScale() : 0;
  for (float elapsed = 0; elapsed < seconds; elapsed = static_cast<float>(Clock::RealTime() - began)) {
    SetUnfolded(m_bShow ? elapsed / seconds : 1 - elapsed / seconds);
    co_await EndOfFrame();
  }
  ResizeScorePanel_Imediatly();
  GameUserData::UserPrefs::PreSetInt(ON_OFF_KEY, m_bShow ? 1 : 0);
}

void HeroScoreManager::ResizeScorePanel_Imediatly() {
  SetUnfolded(m_bShow ? 1 : 0);
  ShowParts();
  UtilFunction::SetUI_ButtonImage(closeBtn, ResManager::GetResSprite(m_bShow ? "bt_dmg_close" : "bt_dmg_open"));
}

void HeroScoreManager::SetUnfolded(float share) {
  const float folded = m_bgSmall->Size().y, unfolded = m_bgNormal->Size().y;
  const float scale = m_bgNormal->LocalScale().y * m_heroScoreUI->LocalScale().y * m_heroScorePanel->LocalScale().y;
  m_heroScorePanel->SetHeight(Lerp(folded, unfolded, share));
  const float y = m_closeBtnPosY + (unfolded - folded) * scale * (1 - share);
  closeBtn->object->SetAnchoredPosition({closeBtn->object->AnchoredPosition().x, y});
}

void HeroScoreManager::ShowParts() {
  for (Object* part : {m_content, m_bestScorePanel, m_bgNormal}) part->SetActive(m_bShow);
  m_bgSmall->SetActive(!m_bShow);
}
