/*
 * Runs the world map: it draws the area cards, offers to resume an interrupted battle and leads a
 * tap on to the right mode. Enabling, a new payload and some server answers merely set isUpdate;
 * the next OnFrame clears it and lets ShowUpdate do the work. A tap goes through CallbackClickItem
 * to EnterMode. The choice travels in the shared PreLocalStatus::g_SelectStageInfo, which is
 * written before the next screen is opened or its data requested.
 */
#include "modes/world/KxGameScreen_Area.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <utility>

#include "cards/SlotBuffIconCard.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/world/SelectAreaCard.h"
#include "net/records/BattleResult.h"
#include "net/requests/Arena.h"
#include "net/requests/BossRaid.h"
#include "net/requests/LogAnswer.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Stage.h"
#include "net/requests/Tower.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGameScreen_Area);

void KxGameScreen_Area::stOpenStarPanel::Describe(Fields& f) {
  FIELDS(f, OpenStar_Panel, UIFX_world_star, UIFX_world_open, UIFX_S_Area);
}

void KxGameScreen_Area::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, SelectAreaList, sModeBtn, sModeBtnText, sScollRect, ui_BuffEventBtn, ui_OpenStar_Panel);
  CALLS(f, OnClickChange, OnButton_MainQuest, OnClick_ButtonSpecialMode);
}

void KxGameScreen_Area::OnEnable() {
  constexpr float leastOpening = 1.5f;
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGameScreen_Area::HandleEventManagerCheckPacketResponse);
  ModeScreens::TellMenu(object->Name());
  isUpdate = true;
  StageRules::StopRepeating();
  const float length = ui_OpenStar_Panel.UIFX_S_Area->StateLength();
  // The celebrations wait for this moment. At log time 20 a clip of 0.8 seconds gives 21.5, as the
  // minimum applies, and one of 2 seconds gives 22.
  fTimeAniArea = UtilFunction::LogTime() + std::max(length, leastOpening);
  UtilFunction::LogFormat("KxGameScreen_Area::OnEnable() UIFX_S_Area, Ani length={0}", {length});
}

void KxGameScreen_Area::OnDisable() {
  RvController::OnDisable();
  fTimeAniArea = 0;
}

void KxGameScreen_Area::OnSet(const Value& data) {
  RvController::OnSet(data);
  isUpdate = true;
  // Check_Open_Star reads this flag. When it is false, the first drawing just raises it and
  // celebrates nothing; when it is true, the first drawing goes straight on.
  isCheckOpenMode = !data.IsNone();
}

void KxGameScreen_Area::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                                              const Value::List&) {
  Net::LogAnswer(this, packet, nResult);
  // These answers can change what the map shows. Setting a flag instead of drawing here merges
  // several answers within one frame into a single redraw.
  if (packet == PacketProtocol::IC_ItemBuy || packet == PacketProtocol::IC_Purchase ||
      packet == PacketProtocol::IC_QuestReward)
    isUpdate = true;
}

void KxGameScreen_Area::OnFrame() {
  // The flag is cleared before the drawing, so a request raised during ShowUpdate survives and is
  // served in the next frame.
  if (std::exchange(isUpdate, false)) ShowUpdate();
}

void KxGameScreen_Area::ShowUpdate() {
  DrawUI();
  ui_BuffEventBtn->SetData(true);
  OfferResume();
  Check_Open_Star();
}

void KxGameScreen_Area::DrawUI() {
  // Without a row for the level, the button keeps its former picture and text, and the cards are
  // still drawn.
  if (const auto level = DataStage_Difficulty::Instance()->GetResource(UserData::m_nExplore_Difficulty)) {
    UtilFunction::SetUI_ButtonImage(sModeBtn, ResManager::GetResSprite(level->excelData.difficulty_button_prefab));
    UtilFunction::SetUI_Text(sModeBtnText, level->excelData.difficulty_name);
  }
  std::int32_t position = 0;
  for (SelectAreaCard* const card : SelectAreaList) {
    // Counted before the null test, so an empty slot keeps its number: if the third card is
    // missing, the fourth still shows area 4.
    ++position;
    if (!card) continue;
    // The story cards alone change their area with the level. Later cards keep the index they
    // already hold.
    if (position <= AreaIndex::storyAreas)
      card->itemShowData.nAreaIndex = AreaIndex::Story(UserData::m_nExplore_Difficulty, position);
    card->itemShowData.slotClickHandler = [this](const SelectAreaCardShowData& tapped) { CallbackClickItem(tapped); };
    card->UpdateCardData();
  }
}

// --- An interrupted battle

void KxGameScreen_Area::OfferResume() {
  // The order of the tests matters. A guild war leaves before ClearData and so keeps its record,
  // while another battle that cannot be resumed loses it here.
  const std::int32_t stage = UserData::sLastBattleData->StageIndex;
  if (stage == StageIndex::guildWar) return;  // the war's own screens offer it
  if (!StageRules::CanResume(stage)) return UserData::sLastBattleData->ClearData();
  // A redraw can come while the question is still open, for instance after a purchase. This keeps
  // a second one from being stacked on it.
  if (Screens::IsSceneActive("OpTypedPopup")) return;
  // Wraps each choice of the dialog. The wrapped choices share one flag on the heap, so once one
  // of them has run, the others do nothing, even if their callbacks still fire.
  const auto answer = [isGiven = std::make_shared<bool>()](std::function<void()> then) {
    return Dialogs::CloseThenOnce([isGiven, then = std::move(then)] {
      if (!std::exchange(*isGiven, true)) then();
    });
  };
  // The back key only puts it off: the map asks again.
  Screens::PopUp("OpTypedPopup",
                 MakeDialog<OpTypedPopupMsg>(OpTypedPopupMsg::PopupStyle::YesNoCancel,
                                             ResManagerMessage::GetMsg(StageMessage::resume), answer(Resume),
                                             answer(Net::SendPacket_CancelCrashStartExplore), answer([] {})));
}

/// The screens behind the battle are to find their selection as it was.
void KxGameScreen_Area::Resume() {
  LastBattleData& battle = *UserData::sLastBattleData;
  auto& selected = PreLocalStatus::g_SelectStageInfo;
  const auto stage = DataStage_StageBase::Instance()->GetResource(battle.StageIndex);
  const auto area = StageRules::AreaOf(stage);
  if (area) selected.nAreaIndex = area->excelData.area_index;
  // Without an area the mode is ALL, which matches no case below: the selection stays as it is and
  // the request is still sent.
  const AreaModeType mode = area ? area->eAreaModeType : AreaModeType::ALL;
  switch (mode) {
    // Story areas are looked up by level and position, so the map must return to the level of the
    // stage being resumed.
    case AreaModeType::Explore: UserData::m_nExplore_Difficulty = stage->excelData.difficulty; break;
    case AreaModeType::RuneDungeon: selected.nAreaRootIndex = AreaIndex::rune; break;
    case AreaModeType::AwakenDungeon: selected.nAreaRootIndex = AreaIndex::awaken; break;
    case AreaModeType::BossRaidDungeon:
      selected.nAreaRootIndex = AreaIndex::raid;
      selected.bPracticeGame = false;
      break;
    case AreaModeType::RiftDungeon: selected.nAreaRootIndex = AreaIndex::rift; break;
    case AreaModeType::SpecialDungeon: selected.nAreaRootIndex = AreaIndex::special; break;
    default: break;
  }
  Net::SendPacket_ResumeBattle(battle, mode == AreaModeType::BossRaidDungeon);
  battle.isContinueGame = true;
}

// --- Ways from here

/// For the popups that may change the level of difficulty.
Value KxGameScreen_Area::ChangeClickHandler() {
  // The popup may outlive the map, hence the test of the reference before use. The callback goes
  // directly to DrawUI and not through isUpdate, so a change of level neither repeats the resume
  // question nor starts a celebration.
  return Value::Callback([self = Ref(this)](const Value&) {
    if (self) self->onClickChangeModeReload();
  });
}

void KxGameScreen_Area::CallbackClickItem(const SelectAreaCardShowData& card) {
  const auto area = DataStage_AreaBase::Instance()->GetResource(card.nAreaIndex);
  // Both tests come before anything is stored, so a tap given up here leaves the selection
  // untouched.
  if (!area || ModeScreens::LeavesForNewDay()) return;
  PreLocalStatus::g_SelectStageInfo.nAreaRootIndex = card.nAreaIndex;
  // Story areas are entered without the test for being open; the other modes have to pass it.
  if (area->eAreaModeType == AreaModeType::Explore || UtilFunction::CheckGame_AreaOpen(area))
    EnterMode(area->eAreaModeType, card.nAreaIndex);
}

void KxGameScreen_Area::EnterMode(AreaModeType mode, std::int32_t areaIndex) {
  // Choosing an area also resets the stage to 0, so that a stage chosen earlier in another area is
  // not carried over. Modes below that do not call this leave both values alone.
  const auto select = [](std::int32_t area) {
    PreLocalStatus::g_SelectStageInfo.nAreaIndex = area;
    PreLocalStatus::g_SelectStageInfo.nStageIndex(0);
  };
  switch (mode) {
    case AreaModeType::Explore:
      select(areaIndex);
      UserData::m_bAreaClickSelectExplore = true;
      return Screens::AddScreen("KxGamePopup_Select_ExploreStage", ChangeClickHandler());
    case AreaModeType::RuneDungeon:
    // Area 0 means that none is chosen yet; the list has the root index set by CallbackClickItem
    // to go by.
    case AreaModeType::AwakenDungeon: select(0); return Screens::AddScreen("KxGameScreen_DungeonList");
    case AreaModeType::RiftDungeon: select(0); return Net::SendPacket_RiftList();
    case AreaModeType::TowerDungeon:
      // The popup is opened from here only if the request returns false.
      if (!Net::SendPacket_TowerStageInfo()) Screens::CheckPopUp("KxGamePopup_TowerStageMode");
      return;
    case AreaModeType::PVPDungeon: return EnterArena();
    case AreaModeType::BossRaidDungeon: return Net::SendPacket_BossRaidDungeon(areaIndex);
    default: return;
  }
}

void KxGameScreen_Area::EnterArena() {
  constexpr const char* lobby = "KxGameScreen_Arena_DefenseLobby";
  // While the arena settles, a message takes the place of the lobby. The division comes first and
  // drops the remainder: a setting of 300 gives 5 * 2 = 10, and one of 90 gives 1 * 2 = 2.
  if (UtilFunction::checkArenaCalculate())
    return Dialogs::ShowMessage(ResManagerMessage::GetMsg(
        StageMessage::arenaSettles, DataMain_Config::GetConfigInt("c_arena_calculate_time") / 60 * 2));
  // As with the tower, true ends the work here, and false opens the lobby directly behind a load
  // waiter.
  if (Net::SendPacket_ArenaMatchUserList()) return;
  Dialogs::ShowLoadWaiter(lobby);
  Screens::Screen(lobby, 0);
}

void KxGameScreen_Area::OnClickChange() {
  // This popup gets the callback as the sole element of a list, whereas the stage popup gets the
  // callback itself. The two payloads are not interchangeable.
  Screens::PopUp("KxGamePopup_Select_ExploreMode", Value::List{ChangeClickHandler()});
}

void KxGameScreen_Area::OnClick_ButtonSpecialMode() {
  auto& selected = PreLocalStatus::g_SelectStageInfo;
  // No card was tapped on this way, so the root index that CallbackClickItem would have stored is
  // set by hand, along with an empty choice of area and stage.
  selected.nAreaRootIndex = AreaIndex::special;
  selected.nAreaIndex = 0;
  selected.nStageIndex(0);
  Screens::AddScreen("KxGameScreen_DungeonList");
}

void KxGameScreen_Area::OnButton_MainQuest() {
  if (ModeScreens::LeavesForNewDay()) return;
  // The main quest goes first. The guide is tried only when the current main quest has no row, and
  // with neither the tap does nothing.
  if (DataQuest_Achievement::Instance()->GetResource(Net::questCounts.CurMainQuestIndex))
    Screens::PopUp("KxGameScreen_MainQuest", Value::List{true});
  else if (const auto guide = DataQuest_Achievement::Instance()->GetResource(Net::questCounts.CurGuideQuestIndex))
    Screens::PopUp("KxGamePopup_Guide", guide->excelData.type);
}
