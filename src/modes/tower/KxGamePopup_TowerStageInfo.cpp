/*
 * Lists the enemies of a tower floor and draws either the chosen enemy's details or the teams that
 * cleared the floor. OnSet reads the payload into members, selects a page and builds the cards.
 * After that a tap on a card goes through Choose and a change of tab through the callback given to
 * Bind; both end in DrawPage, which works from the chosen place, the cards and the stored teams.
 */
#include "modes/tower/KxGamePopup_TowerStageInfo.h"

#include <set>
#include <utility>

#include "cards/hero/SlotHeroCard.h"
#include "cards/stage/StageEnemies.h"
#include "cards/stage/TowerRules.h"
#include "core/Saturated.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "modes/common/ModeScreens.h"
#include "net/records/HeroShowData.h"
#include "net/records/Tower.h"
#include "net/requests/Tower.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_TowerStageInfo);
REGISTER_COMPONENT(TowerEnemyCard);

void TowerEnemyCard::Describe(Fields& f) {
  FIELDS(f, heroCard, ModeName, selectBG);
  CALLS(f, OnClickSlotCard);
}

void TowerEnemyCard::SetCardData(const Ptr<HeroShowData>& enemy, std::function<void()> tapped) {
  // Kept on the card because DrawPage reads the chosen enemy back from here.
  heroCardData = enemy;
  slotClickHandler = std::move(tapped);
  heroCard->SetCardData(enemy, false);
  UtilFunction::SetUI_Text(ModeName, enemy->heroBaseData->excelData.name);
}

void TowerEnemyCard::ShowChosen(bool isChosen) { UtilFunction::SetUI_ActiveSelf(selectBG, isChosen); }

// In the normal tower a stage of 0 or less neither opens the popup nor sends a request.
void KxGamePopup_TowerStageInfo::Ask(const Ptr<HeroShowData>& enemy, std::int32_t stage) {
  if (TowerRules::SelectedMode() > TowerRules::normal)
    Screens::PopUp("KxGamePopup_TowerStageInfo", Value::List{enemy, stage});
  else if (stage > 0)
    Net::SendPacket_TowerModeNormalClearDeck(Saturated(std::int64_t{UserData::sTowerStageData->nTowerCurrentMonth} + 1),
                                             stage);
}

void KxGamePopup_TowerStageInfo::OpenWithClearDecks(const Ptr<HeroShowData>& enemy, std::int32_t stage) {
  // The order must match the reads in OnSet: enemy, stage, teams, page. Without an enemy the popup
  // begins with the teams.
  Screens::PopUp("KxGamePopup_TowerStageInfo", Value::List{enemy, stage, UserData::lTowerStageClearDeckUserData.Get(),
                                                           enemy ? enemyPage : decksPage});
}

void KxGamePopup_TowerStageInfo::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, m_ScrollRect, m_PageSkillRect, towerEnemyCard, _page0, skills, clearDecks);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_TowerStageInfo::OnCreate() {
  RvController::OnCreate();
  listTabMenu.Bind(this, [this](std::int32_t page) { DrawPage(page); });
}

void KxGamePopup_TowerStageInfo::OnSet(const Value& data) {
  RvController::OnSet(data);
  Ptr<HeroShowData> paramShowData;
  // The payload from Ask has only two entries, so the page and the teams need these starting
  // values. Clearing the members also keeps the teams of an earlier floor from staying behind.
  std::int32_t startSelectPage = enemyPage;
  nCurStageIdx = 0;
  m_TowerStageClearDeckUserDatas = nullptr;
  PayloadReader(this, data)(paramShowData)(nCurStageIdx)(m_TowerStageClearDeckUserDatas)(startSelectPage);
  if (nCurStageIdx == 0) nCurStageIdx = PreLocalStatus::g_SelectStageInfo.nStageIndex();
  UtilFunction::SetUI_ActiveSelf(listTabMenu.tabButton[decksPage], TowerRules::SelectedMode() == TowerRules::normal);
  // Select can refuse the wanted page; the first one is taken then.
  if (!listTabMenu.Select(startSelectPage)) listTabMenu.SelectFirst();
  // Comes last because it needs the final stage index, and because it ends by drawing the page
  // that has the focus by now.
  MakeEnemyList(paramShowData);
}

/// One card for each kind.
void KxGamePopup_TowerStageInfo::MakeEnemyList(const Ptr<HeroShowData>& wanted) {
  Object* const column = m_ScrollRect->Content();
  column->DestroyChildren();
  cards_.clear();
  const auto floor = TowerRules::FloorOfStage(nCurStageIdx);
  std::set<std::int32_t> kinds;
  std::size_t chosen = 0;
  for (const Ptr<HeroShowData>& enemy : StageEnemies::OfFloor(nCurStageIdx, floor ? floor->excelData.monster_lv : 0)) {
    // For HeroIDs 7, 7, 9 the second 7 is dropped, leaving places 0 and 1; a wanted 9 then chooses
    // place 1. If the wanted enemy is not found, the first card is chosen.
    if (!kinds.insert(enemy->HeroID).second) continue;
    // Read before push_back, so it is the index the new card will have. The tap handler keeps a
    // copy of it.
    const std::size_t place = cards_.size();
    if (wanted && wanted->HeroID == enemy->HeroID) chosen = place;
    cards_.push_back(ModeScreens::AddCard(column, towerEnemyCard));
    cards_.back()->SetCardData(enemy, [this, place] { Choose(place); });
  }
  Choose(chosen);
}

void KxGamePopup_TowerStageInfo::Choose(std::size_t place) {
  m_nSelectTab = place;
  for (std::size_t i = 0; i < cards_.size(); ++i) cards_[i]->ShowChosen(i == place);
  DrawPage(listTabMenu.GetCurTabFocus());
}

void KxGamePopup_TowerStageInfo::DrawPage(std::int32_t nPage) {
  if (nPage == decksPage) return clearDecks.Show(m_TowerStageClearDeckUserDatas, nCurStageIdx);
  // On a floor without enemies 0 >= 0 holds, and the call ends before cards_ is indexed.
  if (m_nSelectTab >= cards_.size()) return;
  const Ptr<HeroShowData>& enemy = cards_[m_nSelectTab]->heroCardData;
  _page0.Show(enemy);
  skills.Show(enemy->heroBaseData->listSkill);
  // Scrolls back, so that a newly drawn enemy's skills do not appear at the offset left by the
  // previous one.
  m_PageSkillRect->Content()->SetAnchoredPosition({});
}
