/*
 * Shows one tower and keeps it in step with the server's data. SelectTowerMode rebuilds the floor
 * list when the values in built_ have changed, while OnFrame draws the countdown and, when
 * isItemUpdate is raised, the details of the selected floor. Taps, answers and season changes only
 * raise that flag, so several changes within a frame cost one redraw. Until OnSet has chosen a
 * mode, built_.mode is -1 and OnFrame does nothing.
 */
#include "modes/tower/KxGameScreen_TowerStageList.h"

#include <algorithm>
#include <utility>

#include "cards/hero/SlotHeroCard.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/stage/SlotPowerCard.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "core/UtilEventManager.h"
#include "core/log/Trace.h"
#include "core/settings/UserPrefs.h"
#include "core/time/DateTime.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/tower/KxGamePopup_TowerStageInfo.h"
#include "modes/tower/TowerFriendMarker.h"
#include "modes/tower/TowerStageItemCard.h"
#include "modes/tower/TowerStageList.h"
#include "net/records/HeroShowData.h"
#include "net/records/Tower.h"
#include "net/requests/LogAnswer.h"
#include "net/requests/Quest.h"
#include "net/requests/Tower.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGameScreen_TowerStageList);

void KxGameScreen_TowerStageList::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_TowerStageList, TowerNameText, TowerFloorText, TimeStatus, TimeText, ButtonStartText, ButtonStart,
         TowerModeButton, RankButton, ClearDeckButton);
  FIELDS(f, ButtonStartMask, EnemyPanel, firstItemPanel, firstItemComplete, firstRewardNotice, PowerContent,
         FloorInfoPanel, FriendTowerPanel);
  FIELDS(f, normalView, hardView, movingPanels, rewardItemCard, firstRewardItemCard, enemyCard, powerCard, friendCard,
         bgTowerModeSpeed);
  CALLS(f, OnClick_ButtonStart, OnClick_ButtonReward, OnClick_ButtonMode, OnClick_TowerHardRank, OnClick_DungeonInfo,
        OnButtonGameDesc, OnClick_TestButton);
}

void KxGameScreen_TowerStageList::OnCreate() {
  RvController::OnCreate();
  m_TowerStageList->tabScroll->object->Get<ScrollView>()->onChanged.Add(this,
                                                                        &KxGameScreen_TowerStageList::OnScrollChange);
  // A tap on a floor changes the list's own selection; the screen only notes that the details are
  // out of date and reads the selection in the next frame.
  m_TowerStageList->callbackClickHandler = [this](const auto&) { isItemUpdate = true; };
  // Nothing is drawn here. The answer, IC_QuestReward, leads to UpdateTowerInfo, which refreshes
  // the floors.
  m_TowerStageList->callbackRewardClickHandler = [](const TowerStageList::Floor& floor) {
    Net::SendPacket_QuestReward(floor->dataFloor->excelData.quest_index);
  };
  UtilFunction::SetUI_ActiveSelf(TowerModeButton, !TowerRules::IsHardTowerLocked());
}

void KxGameScreen_TowerStageList::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGameScreen_TowerStageList::HandleEventManagerCheckPacketResponse);
  ModeScreens::TellMenu(object->Name());
  // The rewards or the selection may have changed while the screen was off, so the details are
  // drawn again in the next frame.
  isItemUpdate = true;
}

void KxGameScreen_TowerStageList::OnSet(const Value& data) {
  RvController::OnSet(data);
  SelectTowerMode(TowerRules::SelectedMode());
}

// Cheap to call often: with the same mode, month, reset time and both floors it returns at once,
// and the list keeps its place and selection. If the normal floor has gone from 12 to 13, the
// whole list is rebuilt. UserData::sTowerStageData must be there already.
void KxGameScreen_TowerStageList::SelectTowerMode(std::int32_t mode) {
  const TowerStageData& tower = *UserData::sTowerStageData;
  const Standing now{mode, tower.nTowerCurrentMonth, tower.nNextResetTime, tower.nTowerNormalFloor,
                     tower.nTowerHardFloor};
  // built_ takes the new values before anything else happens, because IsHard, ChoiceKey and Season
  // read the mode from it. Moved further down, the code below would show the views and the saved
  // floor of the former tower.
  if (std::exchange(built_, now) == now) return;
  isItemUpdate = true;
  UtilFunction::SetUI_ActiveSelf(normalView, !IsHard());
  UtilFunction::SetUI_ActiveSelf(ClearDeckButton, !IsHard());
  UtilFunction::SetUI_ActiveSelf(hardView, IsHard());
  UtilFunction::SetUI_ActiveSelf(RankButton, IsHard());
  if (const auto area = TowerRules::AreaOf(mode)) UtilFunction::SetUI_Text(TowerNameText, area->excelData.areaname);
  m_TowerStageList->selectTowerMode = mode;
  // The saved number comes from OnClick_ButtonStart and is kept per mode, so each tower returns to
  // its own floor.
  m_TowerStageList->MakeStageList(GameUserData::UserPrefs::PreGetInt(ChoiceKey()));
  MakeFriendTower();
}

void KxGameScreen_TowerStageList::OnClick_TestButton() {
  m_TowerStageList->MakeStageList(Selected() ? Selected()->nSeqno + 1 : 0);
}

// A selection without a table row counts as none. Callers therefore test only the result and may
// then read dataFloor freely.
Ptr<TowerFloorShowData> KxGameScreen_TowerStageList::Selected() const {
  const auto& floor = m_TowerStageList->selectTowerData;
  return floor && floor->dataFloor ? floor : nullptr;
}

// One key for each mode: mode 3 gives UserPrefs_SelectTower_ChoiceFloor_3. Another format would
// lose the choices already stored on the device.
std::string KxGameScreen_TowerStageList::ChoiceKey() const {
  return Format("UserPrefs_SelectTower_ChoiceFloor_{0}", built_.mode);
}

// Worked out anew at each call from the mode, the regional time and the configured beginning, so
// there is no cached season to go stale.
TowerRules::HardSeason KxGameScreen_TowerStageList::Season() const {
  return TowerRules::SeasonOf(built_.mode, UtilFunction::RegionNow(),
                              DataMain_Config::GetConfigInt("c_towerhard_begin_time"));
}

std::int32_t KxGameScreen_TowerStageList::RankingFlag() const {
  return Season().RankingFlag(UtilFunction::RegionNow());
}

void KxGameScreen_TowerStageList::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet,
                                                                        std::int32_t nResult, const Value::List&) {
  Net::LogAnswer(this, packet, nResult);
  switch (packet) {
    case PacketProtocol::IC_QuestReward: return UpdateTowerInfo();
    case PacketProtocol::IC_TowerMode_Info: return SelectTowerMode(built_.mode);  // a new month may have begun
    case PacketProtocol::IC_TowerMode_Hard_MyRanking: return OpenHardRewards();
    case PacketProtocol::IC_TowerMode_Normal_Clear_Deck:
      // OnClickEnemyHeroHandler left the tapped enemy here before the decks were asked for. It is
      // taken out with the exchange, so a later answer can't open the popup with an old one. Null
      // is a valid value: it comes from OnClick_DungeonInfo, where no enemy was tapped.
      if (Selected())
        KxGamePopup_TowerStageInfo::OpenWithClearDecks(std::exchange(selectEnemyData, nullptr),
                                                       Selected()->nStageMonsterInfo);
      return;
    default: return;
  }
}

// --- Drawing

void KxGameScreen_TowerStageList::UpdateTowerInfo() {
  // A claimed reward need not change any value in Standing, and SelectTowerMode would then return
  // early. So the existing list is refreshed in place, without a rebuild.
  m_TowerStageList->UpdateTowerList();
  isItemUpdate = true;
}

// The countdown goes first, since it may raise isItemUpdate when a season starts or ends, and the
// start button then follows in the same frame. The flag is lowered before drawing, so a change
// that is reported during the drawing is kept for the next frame.
void KxGameScreen_TowerStageList::OnFrame() {
  if (built_.mode < 0) return;
  DrawCountdown();
  if (!std::exchange(isItemUpdate, false)) return;
  DrawTowerFllorInfo();
  CheckFirstRewardItem();
}

void KxGameScreen_TowerStageList::DrawCountdown() {
  const DateTime now = UtilFunction::RegionNow();
  const bool monthRuns = UtilFunction::GetRemainTime(UserData::sTowerStageData->nNextResetTime) > 0;
  const std::int64_t ofMonth = TowerRules::SecondsOfMonth();
  // A hard tower follows its own season while the month runs, or when SecondsOfMonth gives 0. If
  // the month has ended and 600 seconds are given, hasOwnSeason is false: the hard tower counts
  // down those 600 seconds as the normal one does, under the caption for a season that is yet to
  // begin.
  const bool hasOwnSeason = IsHard() && (monthRuns || ofMonth == 0);  // else all towers wait until the month is settled
  const std::int64_t seconds = hasOwnSeason ? Season().SecondsLeft(now) : ofMonth;
  const bool runs = hasOwnSeason ? Season().Runs(now) : monthRuns;
  UtilFunction::SetUI_Text(TimeStatus,
                           ResManagerMessage::GetMsg(runs ? StageMessage::seasonEnds : StageMessage::seasonBegins));
  UtilFunction::SetUI_Text(TimeText, UtilFunction::GetRemainTimeStr(static_cast<double>(seconds)));
  // showStartTime decides in DrawTowerFllorInfo whether a fight may start, so each flip needs a
  // redraw, or the button would stay as it was.
  if (std::exchange(showStartTime, runs) != runs) isItemUpdate = true;
  // A hard tower is over once the mode of the present time is another one; the normal tower is
  // over when its month no longer runs. This holds in every frame from then on, and
  // OfferNextSeason sees to it that the player is asked once.
  if (IsHard() ? TowerRules::HardModeOf(now) != built_.mode : !runs) OfferNextSeason();
}

/// The next season may begin while the player stands here. The towers are offered once, and the list is built anew.
void KxGameScreen_TowerStageList::OfferNextSeason() {
  // The order of the two tests matters: while checkTowerStageCalculate holds, endedSeason_ isn't
  // touched, so the offer is put off and not used up. Afterwards, with mode 3 and endedSeason_ at
  // 0, the first frame stores 3 and makes the offer; the next one finds 3 and stays quiet.
  const std::int32_t end = UserData::sTowerStageData->nNextResetTime, ended = IsHard() ? built_.mode : end;
  if (!UtilFunction::checkTowerStageCalculate(end) && std::exchange(endedSeason_, ended) != ended) OnClick_ButtonMode();
}

void KxGameScreen_TowerStageList::DrawTowerFllorInfo() {
  const auto floor = Selected();
  // Four conditions: the season runs, a floor is selected, it is within reach, and it has a stage.
  // With currentTowerFloor at 7, a floor whose nSeqno is 7 may be started and one with 8 may not.
  const bool mayStart =
      showStartTime && floor && floor->nSeqno <= m_TowerStageList->currentTowerFloor && floor->nStageMonsterInfo > 0;
  UtilFunction::SetUI_ButtonInteractable(ButtonStart, mayStart);
  UtilFunction::SetUI_ActiveSelf(ButtonStartMask, mayStart);
  // With no floor only the start button is dealt with; the texts and cards below keep what they
  // showed.
  if (!floor) return;
  UtilFunction::SetUI_Text(TowerFloorText,
                           ResManagerMessage::GetMsg(StageMessage::towerFloor, floor->dataFloor->excelData.floor));
  UtilFunction::SetUI_Text(
      ButtonStartText, floor->bModeClear ? ResManagerMessage::GetMsg(StageMessage::fightAgain)
                                         : StageRules::EntriesOf(TowerRules::AreaOf(built_.mode), 0).StartCaption());
  DrawEnemies(*floor);
  // The mark is set before the item goes to its card two lines down. rewardItem is null where the
  // floor has no known item.
  if (floor->rewardItem) floor->rewardItem->isCheck(floor->bModeClear);  // it is paid once
  rewardItemCard->SetCardData(floor->rewardItem, false);
  firstRewardItemCard->SetCardData(floor->firstRewardItem, false);
  UtilFunction::SetUI_ActiveSelf(firstItemPanel, floor->firstRewardItem != nullptr);
  UtilFunction::SetUI_ActiveSelf(firstItemComplete,
                                 floor->firstRewardItem && TowerRules::IsFirstRewardTaken(floor->dataFloor));
  SlotPowerCard::Fill(PowerContent, *powerCard, floor->Powers(), built_.mode, floor->nTowerFloorIndex);
}

// The former cards are removed first, as the panel would otherwise gather the enemies of each
// floor visited. The new ones are named by place, slotHeroSmall_0, slotHeroSmall_1 and so on.
// Their handlers hold a bare pointer to this screen, so the cards must not outlive it.
void KxGameScreen_TowerStageList::DrawEnemies(const TowerFloorShowData& floor) {
  EnemyPanel->DestroyChildren();
  std::int32_t place = 0;
  for (const Ptr<HeroShowData>& enemy : floor.Enemies()) {
    SlotHeroCard* const card = ModeScreens::AddCard(EnemyPanel, enemyCard);
    card->object->SetName(Format("slotHeroSmall_{0}", place++));
    card->slotClickHandler = [this](const Ptr<HeroShowData>& tapped) { OnClickEnemyHeroHandler(tapped); };
    ModeScreens::ShowInDeck(card, enemy);
  }
}

// Looks through all floors of the hard tower, not just the selected one, since the notice must
// also tell of rewards further down. Only multiples of five count: a waiting reward on floor 15
// lights it, floor 12 is passed over.
void KxGameScreen_TowerStageList::CheckFirstRewardItem() {
  const auto waits = [](const TowerRules::FloorRow& floor) {
    return floor->excelData.floor % 5 == 0 && TowerRules::IsFirstRewardWaiting(floor);
  };
  UtilFunction::SetUI_ActiveSelf(firstRewardNotice,
                                 IsHard() && std::ranges::any_of(TowerRules::FloorsOf(built_.mode), waits));
}

/// At the height of their floors, in two columns, for a guild's members climb close to each other. Where both are
/// taken, a marker stands just above the one that it would cover.
void KxGameScreen_TowerStageList::MakeFriendTower() {
  constexpr std::int32_t floors = 100, floorsOfAMarker = 5;
  std::int32_t free[] = {0, 0};  // from where on each column is
  FriendTowerPanel->DestroyChildren();
  // The hard tower gets an empty list, so a switch to it removes the markers and hides the panel
  // as well.
  const std::vector<TowerFriendMarker::Climber> climbers =
      IsHard() ? std::vector<TowerFriendMarker::Climber>() : TowerFriendMarker::Climbers();
  UtilFunction::SetUI_ActiveSelf(FloorInfoPanel, !climbers.empty());
  for (const TowerFriendMarker::Climber& climber : climbers) {
    TowerFriendMarker* const marker = ModeScreens::AddCard(FriendTowerPanel, friendCard);
    marker->object->SetName(Format("TowerFriendItemRow_{0}", climber.nTowerFloor));
    // The second column is used only when the first is taken at this height and the second is free
    // from further below. Climbers on floors 10, 11, 12 and 13: 10 goes left and blocks it up to
    // 15; 11 goes beside and blocks that up to 16; 12 goes left again, raised to 15; 13 goes
    // beside, raised to 16. This works only because Climbers() gives the lowest first.
    const bool isBeside = climber.nTowerFloor < free[0] && free[1] < free[0];
    const std::int32_t height = std::max(climber.nTowerFloor, free[isBeside]);
    free[isBeside] = height + floorsOfAMarker;
    // The height becomes a share of the panel: 15 lies at 0.15, and from 100 upwards markers stay
    // at the top edge.
    const Vec2 place{0, Clamp01(static_cast<float>(height) / floors)};
    // A pivot of -1 moves the marker one of its own widths to the right, which makes the second
    // column without knowing that width.
    marker->object->SetPivot({isBeside ? -1.0f : 0.0f, 0.5f});
    marker->object->SetAnchors(place, place);
    marker->object->SetAnchoredPosition({});
    marker->SetCardData(climber);
  }
}

// The position is held between 0 and 1, so the backgrounds don't run on when the list is pulled
// past its end. Halfway, with a speed of -2560, a panel stands at -1280; its x is left alone.
void KxGameScreen_TowerStageList::OnScrollChange(Vec2 position) {
  for (Object* const panel : movingPanels)
    panel->SetAnchoredPosition({panel->AnchoredPosition().x, Clamp01(position.y) * bgTowerModeSpeed});
}

// --- Buttons

void KxGameScreen_TowerStageList::OnClick_ButtonStart() {
  const auto floor = Selected();
  if (!floor) return;
  const std::int32_t number = floor->nSeqno + 1;
  Trace(" ---> DebugLoadTime , name={0}, OnClick_ButtonStart(), showChoiceFloor={1}", object->Name(), number);
  const TowerStageData& tower = *UserData::sTowerStageData;
  // Only the hard tower asks for progress in the normal one; 0 switches the test off. The better
  // of the best and the present floor counts: where 30 is needed, a best of 32 is enough even if
  // the player now stands on 4.
  const std::int32_t needed = IsHard() ? DataMain_Config::GetConfigInt("c_towerhard_open_floor") : 0;
  if (needed > 0 && std::max(tower.nTowerNormalBestFloor, tower.nTowerNormalFloor) < needed)
    return Dialogs::ShowMessage(ResManagerMessage::GetMsg(StageMessage::needsNormalFloor, needed));
  if (TowerRules::RefuseWhileSettling()) return;
  // Stored only once nothing refuses the start, so a refused tap leaves the former choice. With
  // currentTowerFloor at 7, number 5 is kept, while 7 or 8 stores 0 and so wipes an older choice.
  GameUserData::UserPrefs::PreSetInt(ChoiceKey(), number < m_TowerStageList->currentTowerFloor ? number : 0);
  ModeScreens::OpenStart(floor->nStageMonsterInfo, number);
}

void KxGameScreen_TowerStageList::OnClickEnemyHeroHandler(const Ptr<HeroShowData>& enemy) {
  // Kept before the question is sent, because the answer to it carries no enemy and
  // HandleEventManagerCheckPacketResponse takes it from here.
  selectEnemyData = enemy;
  if (Selected()) KxGamePopup_TowerStageInfo::Ask(enemy, Selected()->nStageMonsterInfo);
}

void KxGameScreen_TowerStageList::OpenHardRewards() {
  Screens::CheckPopUp("KxGamePopup_TowerHardReward", Value::List{this});
}

// Where the server isn't asked again so soon, the popup opens with what is at hand; else the answer opens it.

void KxGameScreen_TowerStageList::OnClick_ButtonReward() {
  if (!IsHard())
    Screens::PopUp("KxGamePopup_TowerReward");
  else if (!Net::SendPacket_TowerHardMyRanking(RankingFlag()))
    OpenHardRewards();
}

void KxGameScreen_TowerStageList::OnClick_ButtonMode() {
  if (!Net::SendPacket_TowerStageInfo()) Screens::CheckPopUp("KxGamePopup_TowerStageMode");
}

void KxGameScreen_TowerStageList::OnClick_TowerHardRank() {
  if (IsHard() && !Net::SendPacket_TowerHardRankingList(RankingFlag()))
    Screens::CheckPopUp("KxGamePopup_TowerHardRank");
}

void KxGameScreen_TowerStageList::OnButtonGameDesc() {
  ModeScreens::ShowHelp(IsHard() ? StageMessage::hardTowerHelpTitle : StageMessage::towerHelpTitle,
                        IsHard() ? StageMessage::hardTowerHelp : StageMessage::towerHelp);
}
