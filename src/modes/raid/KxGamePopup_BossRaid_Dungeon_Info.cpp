/*
 * Shows a raid stage's rules on one tab and the chosen boss's values and phase skills on the
 * other. The payload gives the stage, from which the enemy cards are filled and one enemy is
 * chosen; that choice and the current tab then decide what DrawPage shows. Tapping another card
 * moves the choice and draws the current tab again. The cards hold callbacks into this popup and
 * compare themselves with its shared choice.
 */
#include "modes/raid/KxGamePopup_BossRaid_Dungeon_Info.h"

#include <iterator>

#include "cards/stage/StageEnemies.h"
#include "cards/stage/StageMessage.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataRaid_RaidBoss_Config.h"
#include "data/stage/DataRaid_RaidBoss_Info.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/raid/BossRaidEnemyCard.h"
#include "modes/raid/BossRaidInfoSkillCard.h"
#include "net/records/HeroShowData.h"
#include "net/session/PreLocalStatus.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"

REGISTER_COMPONENT(KxGamePopup_BossRaid_Dungeon_Info);

void KxGamePopup_BossRaid_Dungeon_Info::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, EnemyCardList, uiDescTitleText, uiBasicRuleText, uiInfoText, _page1, m_PageSkillRect,
         m_PageInfoRect, skillPanelCard);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_BossRaid_Dungeon_Info::OnCreate() {
  RvController::OnCreate();
  listTabMenu.Bind(this, [this](std::int32_t page) { DrawPage(page); });
}

void KxGamePopup_BossRaid_Dungeon_Info::OnSet(const Value& data) {
  RvController::OnSet(data);
  Ptr<HeroShowData> paramShowData;
  // Reset before reading, so that a payload without a stage leads to the selected stage and not to
  // the one shown before.
  nCurStageIdx = 0;
  PayloadReader(this, data)(paramShowData)(nCurStageIdx);
  if (nCurStageIdx == 0) nCurStageIdx = PreLocalStatus::g_SelectStageInfo.nStageIndex();
  MakeEnemyList(paramShowData);
}

// Fills each card from the first phase of its place and settles the choice: the wanted hero if the
// stage has it, otherwise the first enemy present.
void KxGamePopup_BossRaid_Dungeon_Info::MakeEnemyList(const Ptr<HeroShowData>& wanted) {
  constexpr std::int32_t firstPattern = 1;
  m_ChoiceShowData = nullptr;
  // The last digit of the stage is the element to start with: stage 123 gives 3. It stays if the
  // first enemy has no hero data.
  nCurEnemyElement = nCurStageIdx % 10;
  bool isFound = false;
  for (std::int32_t place = 0; place < std::ssize(EnemyCardList); ++place) {
    const auto row = DataRaid_RaidBoss_Info::Instance()->GetResource(nCurStageIdx, place + 1, firstPattern);
    const auto enemy = row ? Make<RaidEnemyShowData>() : nullptr;
    if (enemy) {
      enemy->slotSeqNo = place;
      enemy->nHeroID = row->excelData.raidboss_info_heroid;
      // The choice is still empty only for the first enemy present, so that one alone can set the
      // element, and the enemies after it carry the same element.
      if (const auto kind = DataHero_HeroBase::Instance()->GetResource(enemy->nHeroID); kind && !m_ChoiceShowData)
        nCurEnemyElement = kind->excelData.elenemt;
      enemy->nDungeonElement = nCurEnemyElement;
      enemy->slotClickHandler = [this](const auto& tapped) { CallbackClickItem(tapped); };
      // Compares with the choice at the time of asking, so the handler stays right when the choice
      // moves.
      enemy->slotChoiceHandler = [this](const auto& shown) { return shown == m_ChoiceShowData; };
      enemy->isUpdateSlot = true;  // the choice isn't settled yet
      const bool isWanted = wanted && wanted->HeroID == enemy->nHeroID;
      // The first enemy is taken provisionally, and a wanted one further on replaces it.
      if (isWanted || !m_ChoiceShowData) m_ChoiceShowData = enemy;
      isFound |= isWanted;
    }
    // A place without a row passes null to its card.
    EnemyCardList[place]->SetCardData(enemy);
  }
  // Opens on the abilities if the wanted boss is here, otherwise on the rules.
  listTabMenu.Select(isFound ? abilitiesPage : rulesPage);
  DrawPage(listTabMenu.GetCurTabFocus());
}

void KxGamePopup_BossRaid_Dungeon_Info::CallbackClickItem(const Ptr<RaidEnemyShowData>& enemy) {
  if (enemy == m_ChoiceShowData) return;
  // Both are flagged, since the old card loses the mark and the new one gains it. The old choice
  // can't be null here: only cards with an enemy get this handler, and the first such enemy became
  // the choice.
  enemy->isUpdateSlot = m_ChoiceShowData->isUpdateSlot = true;
  m_ChoiceShowData = enemy;
  DrawPage(listTabMenu.GetCurTabFocus());
}

void KxGamePopup_BossRaid_Dungeon_Info::DrawPage(std::int32_t nPage) {
  if (!m_ChoiceShowData) return;
  if (nPage == rulesPage) return DrawRules();
  // Places count from 0 on the cards but from 1 in the table.
  const std::int32_t slot = m_ChoiceShowData->slotSeqNo + 1;
  if (const Ptr<HeroShowData> boss = StageEnemies::OfRaid(nCurStageIdx, slot, slot == 1)) _page1.Show(boss);
  MakePhaseSkillUI(slot);
}

/// The tuning table has texts for five bosses.
void KxGamePopup_BossRaid_Dungeon_Info::DrawRules() {
  constexpr std::int32_t described = 5;
  // The element counts from 1 and the column from 0, hence the minus one: element 2 reads column
  // 1.
  const auto text = [this](std::int32_t number) {
    return ResManagerMessage::GetMsg(ToInt(
        DataRaid_RaidBoss_Config::Instance()->GetResource(Format("dungeon_info_{0}", number), nCurEnemyElement - 1)));
  };
  UtilFunction::SetUI_Text(uiBasicRuleText, text(1));
  // Text 1 is the basic rule, so the places start at text 2: place 0 reads "dungeon_info_2" and
  // place 4 "dungeon_info_6". From place 5 on, the title and text stay as they were.
  if (const std::int32_t place = m_ChoiceShowData->slotSeqNo; place < described) {
    UtilFunction::SetUI_Text(uiDescTitleText,
                             ResManagerMessage::GetMsg(place == 0 ? StageMessage::aboutBoss : StageMessage::aboutPart));
    UtilFunction::SetUI_Text(uiInfoText, text(place + 2));
  }
  m_PageInfoRect->Content()->SetAnchoredPosition({});
}

void KxGamePopup_BossRaid_Dungeon_Info::MakePhaseSkillUI(std::int32_t slot) {
  constexpr std::int32_t phases = 3;
  Object* const list = m_PageSkillRect->Content();
  // Without this, the phases of the boss shown before would stay above the new ones.
  list->DestroyChildren();
  // A phase without a row is skipped but keeps its number: with rows for 1 and 3, the cards get 0
  // and 2.
  for (std::int32_t phase = 1; phase <= phases; ++phase)
    if (const auto row = DataRaid_RaidBoss_Info::Instance()->GetResource(nCurStageIdx, slot, phase))
      ModeScreens::AddCard(list, skillPanelCard)->SetCardData(row->excelData, phase - 1);
  list->SetAnchoredPosition({});
}
