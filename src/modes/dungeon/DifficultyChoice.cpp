/*
 * Shows the difficulties of one mode as cards, and leaves it to the derived popup what a tap does.
 * DrawUI fills the cards from the difficulty table each time the popup is enabled. In the story's
 * popup a tap stores the level and draws again, and the caller's callback runs only on leaving. In
 * the rune popup a tap opens the dungeon list and closes the popup at once.
 */
#include "modes/dungeon/DifficultyChoice.h"

#include <utility>

#include "cards/stage/StageRules.h"
#include "data/stage/DataStage_Difficulty.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/dungeon/SelectDungeonCard.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_Select_ExploreMode);
REGISTER_COMPONENT(KxGamePopup_Select_Dungeon);

void DifficultyChoice::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, SelectStageList);
  OPTIONAL_FIELDS(f, sModeDesc);
  CALLS(f, OnClickChange);
}

void DifficultyChoice::OnEnable() {
  RvController::OnEnable();
  DrawUI();
}

void DifficultyChoice::OnSet(const Value& data) {
  RvController::OnSet(data);
  // An empty payload must drop the callback of an earlier opening.
  if (data.IsNone()) m_sChangeClickHandler = {};
  PayloadReader(this, data)(m_sChangeClickHandler);
}

void DifficultyChoice::DrawUI() {
  std::size_t next = 0;
  for (const auto& [index, row] : DataStage_Difficulty::Instance()->GetResEnumerator()) {
    // Rows of other modes are skipped; once the cards are used up, further rows of this mode are
    // left out too. Cards left over are given null below.
    if (row->eDifficultyModeType != mode_ || next == SelectStageList.size()) continue;
    const auto card = Make<SelectDungeonCardShowData>();
    card->nDifficulty = index;
    card->bCheck = index == UserData::m_nExplore_Difficulty;
    card->slotClickHandler = [this](const auto& tapped) { CallbackClickItem(tapped->nDifficulty); };
    SelectStageList[next++]->SetCardData(card);
  }
  while (next < SelectStageList.size()) SelectStageList[next++]->SetCardData(nullptr);
  const auto level = DataStage_Difficulty::Instance()->GetResource(UserData::m_nExplore_Difficulty);
  UtilFunction::SetUI_Text(sModeDesc, level ? level->excelData.difficulty_desc : "");
}

void DifficultyChoice::OnClickChange() {
  TellChange();
  CloseThis();
}

void KxGamePopup_Select_ExploreMode::CallbackClickItem(std::int32_t nDifficulty) {
  // The exchange stores the new level and returns the old one. With level 2 stored, a tap on 2
  // changes nothing, while a tap on 3 stores 3 and draws again to move the check. Numbers below 1
  // are never stored.
  if (nDifficulty > 0 && std::exchange(UserData::m_nExplore_Difficulty, nDifficulty) != nDifficulty) DrawUI();
}

/// A tap has changed the level already: the map must follow, however the popup closes.
void KxGamePopup_Select_ExploreMode::OnKeyBack() {
  if (!CheckSceneWaitKey()) OnClickChange();
}

void KxGamePopup_Select_Dungeon::Describe(Fields& f) {
  DifficultyChoice::Describe(f);
  CALLS(f, OnClickExit);
}

void KxGamePopup_Select_Dungeon::OnEnable() {
  DifficultyChoice::OnEnable();
  ModeScreens::PlayMusic("bgm_ancient_lobby");
  Sound::Play("Ancient_popup_select");
}

void KxGamePopup_Select_Dungeon::CallbackClickItem(std::int32_t nDifficulty) {
  // DungeonList::MakeDungeonList reads both values: the root decides the kind of list, the area
  // the checked card. They must be set before the screen is added.
  PreLocalStatus::g_SelectStageInfo.nAreaRootIndex = AreaIndex::rune;
  PreLocalStatus::g_SelectStageInfo.nAreaIndex = nDifficulty;
  Screens::AddScreen("KxGameScreen_DungeonList");
  CloseThis();
}

void KxGamePopup_Select_Dungeon::OnClickExit() {
  CloseThis();
  // Only leaving without a choice starts the world map's music; a tap on a card goes on to the
  // dungeons without it.
  ModeScreens::PlayMusic("bgm_worldmap");
}

void KxGamePopup_Select_Dungeon::OnKeyBack() {
  if (!CheckSceneWaitKey()) OnClickExit();
}
