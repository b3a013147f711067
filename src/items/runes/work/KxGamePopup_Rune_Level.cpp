/*
 * Keeps track of which rune is being worked on, looks up its record afresh on request, and redraws
 * the tabs when that record may have changed. OnSet takes the rune's place from the payload, while
 * answers and reports merely set isItemUpdate; OnFrame then does a single DrawItem however many
 * came in. The pages reach back to this object for the rune, the silver display and the locking of
 * the tabs. A count of stone records, kept in the user preferences between openings, decides
 * whether the dot for new stones shows.
 */
#include "items/runes/work/KxGamePopup_Rune_Level.h"

#include <utility>

#include "cards/item/ItemKinds.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/table/DesignTable.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "items/common/Arguments.h"
#include "items/common/EventLog.h"
#include "items/runes/work/RunePresentation.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/records/Runes.h"
#include "net/requests/Requests.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/lists/TabPageBase.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;
using UtilFunction::CheckGame_StageClear;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_TextNumber;
using UtilFunction::SetUI_ToggleInteractable;

REGISTER_COMPONENT(KxGamePopup_Rune_Level);

namespace {
constexpr const char* stoneCountKey = "UserPrefs_RuneWork_Count";

// Stones come from the raids, and their tab opens with these.
bool AreRaidsClosed() { return DataMain_Config::GetConfigInt("c_lock_raidboss") == 1; }

// Gives 0 when the table has no row for the raid area.
std::int32_t StageBeforeRaids() {
  constexpr std::int32_t raidArea = 120000;
  const auto area = DataStage_AreaBase::Instance()->GetResource(raidArea);
  return area ? area->excelData.prev_stage : 0;
}
}  // namespace

bool IsRuneWorkAnswer(UtilEventManager::Packet packet) {
  using namespace PacketProtocol;
  return packet == IC_InventoryRuneAmplify || packet == IC_InventoryRuneConvert || packet == IC_HeroRuneAmplify ||
         packet == IC_HeroRuneConvert;
}

void KxGamePopup_Rune_Level::OnCreate() {
  RvController::OnCreate();
  // The fade is handed to the pages as their enable callback, so it plays when a page comes up.
  for (TabPageBase* page : listTabMenu.tabPage) page->SetCallback_OnEnable([this] { FadeOutBlind(m_TweenAlpha); });
  listTabMenu.Bind(this);
  // Either the config switch or an uncleared stage locks the stones. The last tab button and
  // Button_Lock are set opposite to each other, so one takes the place of the other.
  const bool isLocked = AreRaidsClosed() || !CheckGame_StageClear(StageBeforeRaids(), 0);
  SetUI_ActiveSelf(listTabMenu.tabButton.back(), !isLocked);
  SetUI_ActiveSelf(Button_Lock, isLocked);
  // Must be read before CheckRuneWork compares with it, or the stones already counted at the last
  // closing would light the dot again.
  nRuneWork_GetCount = GameUserData::UserPrefs::PreGetInt(stoneCountKey);
  CheckRuneWork();
}

void KxGamePopup_Rune_Level::OnEnable() {
  RvController::OnEnable();
  // These two refresh just the silver; redrawing the pages is left to OnReport and OnAnswer.
  Listen(UtilEventManager::checkInvenUpdate, &KxGamePopup_Rune_Level::OnSilverSpent);
  Listen(UtilEventManager::checkRuneUpgrade, &KxGamePopup_Rune_Level::OnSilverSpent);
  Listen(UtilEventManager::reportRuneUpgrade, &KxGamePopup_Rune_Level::OnReport);
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_Rune_Level::OnAnswer);
}

void KxGamePopup_Rune_Level::OnDisable() {
  RvController::OnDisable();
  // The current count becomes the seen one, and the preferences are written only if the two
  // differ. With 4 stored and 6 now, 6 is saved, and the same six won't light the dot next time.
  if (std::exchange(nRuneWork_GetCount, nRuneWork_ListCount) != nRuneWork_ListCount)
    GameUserData::UserPrefs::PreSetInt(stoneCountKey, nRuneWork_ListCount);
}

void KxGamePopup_Rune_Level::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  enchantType = static_cast<eEnchantType>(arguments.Int(0));
  enchantIndex = arguments.Int(1);
  isItemUpdate = true;
}

// For a hero's rune with no hero selected, the second lookup is skipped because of the type, so
// the result is null there too.
Ptr<RuneData> KxGamePopup_Rune_Level::FindSlotRuneData() const {
  if (enchantType == eEnchantType::ItemHero && Selection::selectHero)
    return Selection::selectHero->dRuneDatas->GetData(enchantIndex);
  const Ptr<InventoryData> held =
      enchantType == eEnchantType::ItemInven ? UserData::dInventoryDatas->GetData(enchantIndex) : nullptr;
  return held ? held->sRuneData : nullptr;
}

void KxGamePopup_Rune_Level::OnFrame() {
  // The flag is cleared before drawing, so a request made while DrawItem runs is kept for the next
  // frame.
  if (std::exchange(isItemUpdate, false)) DrawItem();
}

void KxGamePopup_Rune_Level::DrawItem() {
  CheckRuneWork();
  // A rune that can't be found closes the popup before the pages are asked to draw it.
  if (!FindSlotRuneData()) return OnButton_Close();
  listTabMenu.UpdatePages();
  ShowSilver();
}

void KxGamePopup_Rune_Level::ShowSilver() { SetUI_TextNumber(uiSilverAmount, UserData::myUserInfo->MyPoint_Silver()); }

void KxGamePopup_Rune_Level::CheckRuneWork() {
  std::int32_t count = 0;
  // Each matching record adds one, whatever amount it holds.
  for (const auto& [isn, held] : UserData::dInventoryDatas->Datas) count += IsWorkStone(*held);
  if (count == nRuneWork_ListCount) return;
  // The dot needs a rise over both the last count and the one saved at closing. With 3 saved, a
  // first count of 5 lights it and a later 4 puts it out. An unchanged count has returned above,
  // so plain redraws leave a lit dot alone.
  SetUI_ActiveSelf(IndicatorDot_Work, count > nRuneWork_ListCount && count > nRuneWork_GetCount);
  nRuneWork_ListCount = count;
}

void KxGamePopup_Rune_Level::ShowTabMenu(bool isEnabled) {
  for (Toggle* tab : listTabMenu.tabButton) SetUI_ToggleInteractable(tab, isEnabled);
}

void KxGamePopup_Rune_Level::ReportRuneUpgrade() {
  const Ptr<RuneData> rune = FindSlotRuneData();
  Net::Raise(&UtilEventManager::hitReportRuneUpgrade, enchantIndex, rune ? Value::List{rune} : Value::List());
}

void KxGamePopup_Rune_Level::OnButton_Lock() {
  constexpr std::int32_t notOpenYet = 21909, clearFirst = 20590;
  if (AreRaidsClosed()) return Dialogs::ShowToast(notOpenYet);
  const auto stage = DataStage_StageBase::Instance()->GetResource(StageBeforeRaids());
  const auto difficulty = stage ? DataStage_Difficulty::Instance()->GetResource(stage->excelData.difficulty) : nullptr;
  // Without a row for the stage or for its difficulty, no message appears.
  if (difficulty)
    Dialogs::ShowToast(clearFirst, ResManagerMessage::GetMsg(StageMessage::withAddition, stage->excelData.stagename,
                                                             difficulty->excelData.difficulty_name));
}

void KxGamePopup_Rune_Level::OnSilverSpent(std::int32_t, UtilEventManager::ListParams) { ShowSilver(); }

void KxGamePopup_Rune_Level::OnReport(std::int32_t id, UtilEventManager::ListParams listParams) {
  LogHubEvent(this, "reportRuneUpgrade", id);
  if (!listParams.empty()) isItemUpdate = true;
}

void KxGamePopup_Rune_Level::OnAnswer(UtilEventManager::Packet packet, std::int32_t nResult,
                                      UtilEventManager::ListParams) {
  if (!IsRuneWorkAnswer(packet)) return;
  LogHubAnswer(this, packet, nResult);
  // Set whatever nResult says, so a refused request leads to a redraw as well.
  isItemUpdate = true;
}

void KxGamePopup_Rune_Level::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, uiSilverAmount, Button_Lock, m_TweenAlpha, IndicatorDot_Work);
  CALLS(f, OnButton_Lock, OnButton_Close);
}
