/*
 * Shows the teams that have cleared a floor, each on its own card. ClearDeckList sorts the decks,
 * empties its panel and adds one card per deck; the popup below only unpacks its payload and
 * passes it on. Each card works on a private copy of its deck, which its result button completes
 * before it opens the battle report.
 */
#include "modes/tower/SlotTowerStageClearDeckCard.h"

#include <algorithm>

#include "cards/hero/SlotHeroCard.h"
#include "cards/hero/SlotSkillCard.h"
#include "cards/stage/StageRules.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/StageTypes.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "net/records/BattleReport.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Tower.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_TowerStageClearDeck);
REGISTER_COMPONENT(SlotTowerStageClearDeckCard);

void SlotTowerStageClearDeckCard::Describe(Fields& f) {
  FIELDS(f, LeaderSlotSkillCard, RemainTimeText, DebugUserCSN, listSlotHeroCard, ResultButton);
  CALLS(f, OnClickResultBtn);
}

void SlotTowerStageClearDeckCard::SetCardData(const Ptr<TowerStageClearDeckUserData>& deck, std::int32_t stage) {
  // The copy is needed because OnClickResultBtn writes hero IDs into the battle report; the decks
  // that the caller holds stay as they were received. The deck must not be null, as UpdateUI reads
  // it at once.
  sDeckData = UtilFunction::FieldDeepClone(deck);
  UpdateUI(stage);
}

void SlotTowerStageClearDeckCard::UpdateUI(std::int32_t stage) {
  const auto row = DataStage_StageBase::Instance()->GetResource(stage);
  // With a stage row whose limit is 20, a deck with 7 turns left reads 7/20; without a row it
  // reads just 7.
  UtilFunction::SetUI_Text(RemainTimeText, Format("<color=#ffe47f>{0}</color>{1}", sDeckData->nRemainTurn,
                                                  row ? Format("/{0}", row->excelData.turn) : ""));
  // Stops at the shorter of the two lists, so neither a smaller team nor a smaller card is read
  // past its end.
  for (std::size_t i = 0; i < std::min(listSlotHeroCard.size(), sDeckData->aHeroData.size()); ++i) {
    const auto& hero = sDeckData->aHeroData[i];
    listSlotHeroCard[i]->slotClickHandler = ModeScreens::ShowHeroDetails;
    // A serial number of 0 marks an empty place in the team, and its slot is given null.
    listSlotHeroCard[i]->SetCardData(hero->HSN > 0 ? Make<HeroShowData>(hero) : nullptr, true);
  }
  // The first place is the leader's. aHeroData must have that entry even when nobody stands there;
  // HSN is then 0 and the skill card is hidden.
  const HeroData& leader = *sDeckData->aHeroData[0];
  const auto skills = StageRules::LeaderSkillsOf(leader, AreaModeType::TowerDungeon);
  const bool leads = leader.HSN > 0 && !skills.empty();
  UtilFunction::SetUI_ActiveSelf(LeaderSlotSkillCard, leads);
  // skills[0] may be read only under this condition, which includes that the list isn't empty.
  if (leads) LeaderSlotSkillCard->SetCardData(Make<SkillShowData>(skills[0]->excelData.id, false, skills[0]), true);
  UtilFunction::SetUI_ActiveSelf(ResultButton, !sDeckData->battleReportData->m_heroReportDatas.Empty());
  UtilFunction::SetUI_ActiveSelf(DebugUserCSN, UtilFunction::IsDebugLog);
  UtilFunction::SetUI_Text(DebugUserCSN, std::to_string(sDeckData->nCSN));
}

/// A report knows its units by their serial numbers only.
void SlotTowerStageClearDeckCard::OnClickResultBtn() {
  // First the team is gathered by serial number, then each unit of the report is looked up in it
  // and given its HeroID. A unit that isn't found, such as one from the other side, keeps the ID
  // it has. A second tap writes the same values again, so it does no harm. The popup gets the same
  // map along with the report.
  if (!sDeckData || sDeckData->battleReportData->m_heroReportDatas.Empty()) return;
  const auto heroes = Make<OrderedMap<std::int32_t, Ptr<HeroShowData>>>();
  for (const auto& hero : sDeckData->aHeroData)
    if (hero->HSN > 0) heroes->Set(hero->HSN, Make<HeroShowData>(hero));
  for (const auto& [serial, unit] : sDeckData->battleReportData->m_heroReportDatas)
    if (const Ptr<HeroShowData> hero = BattleReportData::FindHero(*heroes, unit->HSN())) unit->m_nHeroID = hero->HeroID;
  Screens::PopUp("KxGamePopup_BattleReport_TypeA", Value::List{sDeckData->battleReportData, heroes});
}

void ClearDeckList::Describe(Fields& f) { FIELDS(f, m_SlotTowerStageClearDeckCardCard, m_ListPanel, EmptyText); }

void ClearDeckList::Show(const Ptr<TowerStageClearDeckUserDatas>& decks, std::int32_t stage) const {
  std::vector<Ptr<TowerStageClearDeckUserData>> shown;
  if (decks) shown = decks->Datas;
  // Sorts a copy of the list, so the caller's order doesn't change. Times of 300, 500 and 300
  // become 500, 300, 300, with the two equal ones in the order in which they came.
  std::ranges::stable_sort(shown, std::greater(), [](const auto& deck) { return deck->nBattleTime; });
  m_ListPanel->DestroyChildren();
  for (const auto& deck : shown)
    ModeScreens::AddCard(m_ListPanel, m_SlotTowerStageClearDeckCardCard)->SetCardData(deck, stage);
  // Puts the panel back to its start, or a list opened after a long one would still be scrolled
  // down.
  m_ListPanel->SetAnchoredPosition({});
  UtilFunction::SetUI_ActiveSelf(EmptyText, shown.empty());
}

void KxGamePopup_TowerStageClearDeck::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, clearDecks);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_TowerStageClearDeck::OnSet(const Value& data) {
  RvController::OnSet(data);
  Ptr<TowerStageClearDeckUserDatas> decks;
  PayloadReader(this, data)(decks);
  // No floor is known here, and with stage 0 the cards tell the turns left without a limit.
  // Without decks the list shows its empty text.
  clearDecks.Show(decks, 0);
}
