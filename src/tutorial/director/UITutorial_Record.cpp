// Which tutorials are done. The server keeps save points; what lies between two of them is forgotten at a login.
#include <algorithm>

#include "core/log/Trace.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/records/HeroShowData.h"
#include "net/records/Tutorials.h"
#include "net/requests/Quest.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "tutorial/director/UITutorial.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

namespace {
using Indexes = std::vector<std::int32_t>;

bool Lists(const Indexes& list, std::int32_t index) { return std::ranges::count(list, index) > 0; }

bool AddOnce(Indexes& list, std::int32_t index) {
  if (Lists(list, index)) return false;
  list.push_back(index);
  return true;
}

Ptr<const DataQuest_Tutorial::Frames> RowsOfTutorial(std::int32_t index) {
  const auto* const rows = DataQuest_Tutorial::Instance()->GetResEnumerator().Find(index);
  return rows ? *rows : nullptr;
}

/// Opens the page of the newest copy of the hero that the shortcut names. False when it leads nowhere.
bool TakeHeroShortcut(const Ptr<const stMethodData>& shortcut) {
  constexpr const char* heroPage = "KxGameScreen_HeroInfo";
  if (!shortcut || shortcut->method != heroPage || shortcut->nValue < 1) return false;
  std::int32_t newest = 0;
  for (const auto& [hsn, hero] : NetworkModule::UserData::dHeroDatas->Datas)
    if (hero->HeroID == shortcut->nValue) newest = std::max(newest, hero->HSN);
  if (newest == 0) return false;
  Selection::SelectHero(newest);
  Selection::selectHeroInfoTab = 0;
  Dialogs::ShowLoadWaiter(heroPage);
  Screens::AddScreen(heroPage);
  return true;
}

/// Opens the start screen of the stage that the shortcut names: the very first one is on no map.
bool TakeStageShortcut(const Ptr<const stMethodData>& shortcut) {
  constexpr const char* startScreen = "KxGamePopup_Start_Explore";
  if (!shortcut || shortcut->method != startScreen) return false;
  const auto stage = DataStage_StageBase::Instance()->GetResource(shortcut->nValue);
  if (!stage) return false;
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  selected.nAreaIndex = stage->excelData.area;
  selected.nStageIndex(shortcut->nValue);
  selected.nRID = 0;
  Dialogs::ShowLoadWaiter(startScreen);
  Screens::AddScreen(startScreen);
  return true;
}
}  // namespace

bool UITutorial::IsTutorialComplete(std::int32_t tm_index) const {
  return !hasRecord_ || Lists(listTutorialSuccess, tm_index) || Lists(listTutorialResult, tm_index);
}

void UITutorial::HandleEventManagerCheckResponseTutorial(std::int32_t nResult, const Value::List& listParams) {
  const bool isLogin = nResult == -1;
  if (isLogin) {
    hasRecord_ = true;
    listTutorialSuccess = listTutorialResult = listTutorialSaveData = {};
  }
  const auto record = listParams.empty() ? nullptr : listParams[0].As<TutorialCompleteDatas>();
  if (!record) return;
  Indexes& list = isLogin ? listTutorialSuccess : listTutorialSaveData;
  for (const Ptr<TutorialCompleteData>& entry : record->Datas) {
    if (!AddOnce(list, entry->nTutorialIndex)) continue;
    if (const auto rows = RowsOfTutorial(entry->nTutorialIndex))
      for (const std::int32_t covered : rows->front()->listSaveData) AddOnce(list, covered);
  }
}

void UITutorial::OnTutorialEnd() { Trace(" ---> DebugLoadTime, name={0}, OnTutorialEnd()", object->Name()); }

void UITutorial::OnTutorialSuccess(std::int32_t tutorialIndex, bool isErrorSkip) {
  Trace(" ---> DebugLoadTime, name={0}, OnTutorialSuccess(), tutorialIndex={1}", object->Name(), tutorialIndex);
  if (IsTutorialComplete(tutorialIndex)) {
    UtilFunction::LogWarning(
        Format("*** Warning, name={0}, OnTutorialSuccess(), tutorialIndex={1}", object->Name(), tutorialIndex));
  } else {
    listTutorialResult.push_back(tutorialIndex);
    if (const auto rows = RowsOfTutorial(tutorialIndex)) {
      ReportSavePoints(*rows->front(), isErrorSkip);
      if (TakeHeroShortcut(rows->back()->shortcutData) || TakeStageShortcut(rows->back()->shortcutData)) return;
    }
  }
  if (tmObject && tutorialIndex == tmObject->tutorial_Index && Screens::IsSceneActive(tmObject->sceneRootName))
    CheckTutorial(tmObject->sceneName, tmObject->sceneObject);
}

/// A save point may cover steps that were left out, such as the way home after the game was closed there. They are as
/// done as the rest: without this they would come back until the next login.
void UITutorial::ReportSavePoints(const DataQuest_TutorialRow& first, bool isErrorSkip) {
  Indexes fresh;
  for (const std::int32_t index : first.listSaveData)
    if (!IsTutorialComplete(index)) listTutorialResult.push_back(index);
  for (const std::int32_t index : first.listSaveData)
    if (!Lists(listTutorialSuccess, index) && AddOnce(listTutorialSaveData, index)) fresh.push_back(index);
  if (fresh.empty()) return;
  if (first.excelData.sendServer)
    SendPacketTutorial(fresh);
  else if (isErrorSkip)
    SendPacketTutorial(first.listSaveData);
}

/// The tap that ends a tutorial often sends a request of its own: this one waits until the connection is free.
void UITutorial::SendPacketTutorial(const std::vector<std::int32_t>& listSaveJson) {
  Net::SendPacket_TutorialCompleteDatas(listSaveJson);
}
