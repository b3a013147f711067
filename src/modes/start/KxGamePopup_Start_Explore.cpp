/*
 * Runs the screen before a battle: it takes the stage and run, draws the enemies for the area's
 * mode, fills the hero lists and the deck, and reacts to server answers. OnSet is the centre: it
 * resolves the stage and area rows, then InitDrawUI resets the panels and draws them for that
 * mode. The screen object is reused from stage to stage, so fields and panels must be set again
 * each time. Helpers may arrive later, through the packet handler. Tutorial checks wait for
 * OnFrame.
 */
#include "modes/start/KxGamePopup_Start_Explore.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/hero/SlotSkillCard.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/start/FriendHelpItemList.h"
#include "modes/start/KxGamePopup_Start_Explore_Info.h"
#include "modes/start/StartRules.h"
#include "modes/tower/KxGamePopup_TowerStageInfo.h"
#include "net/records/Account.h"
#include "net/records/Decks.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/Friend.h"
#include "net/requests/LogAnswer.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_Start_Explore);

void KxGamePopup_Start_Explore::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, listMyHeroSlotGroup, listSlotGroup, listBossRaidSlotGroup, heroItemList, friendHelpItemList,
         infoPanel);
  FIELDS(f, StageText, StartButtonText, MyteamName, OtherTeamName, FriendHelpEmptyMessage, heroLeaderSkillDescStageText,
         enemyHintText, enterCountText, RepeatWarBtnText, costText, eventCostText);
  FIELDS(f, heroLeaderSkillText, friendHelpItemListEmpty, guildPvpTowerList, startCostPanel, startGuildDungeonPanel,
         StartBtn, PracticeCheck, bossraidBGPanel, bossraidEnemyPanel, normalEnemyPanel, helpButton);
  FIELDS(f, LeaderSlotSkillCard, RepeatWarBtn, PracticeBtn, costIcon, eventArrow, eventMarker, bossIcon);
  CALLS(f, OnClickStartGame, OnButton_Pratice, OnButton_RepeatWar, OnClickHelp, OnButton_Close);
}

void KxGamePopup_Start_Explore::OnCreate() {
  RvController::OnCreate();
  // Changing tabs just raises the flag; OnFrame makes the check once the screen's animation has
  // ended.
  listTabMenu.Bind(this, [this](std::int32_t) { isTabCheckTutorial = true; });
  BindHeroLists();
}

void KxGamePopup_Start_Explore::OnEnable() {
  RvController::OnEnable();
  m_tLastStartPacketTime = UtilFunction::LogTime();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_Start_Explore::HandleEventManagerCheckPacketResponse);
  StageRules::StopRepeating();
  // This uses the mode the screen has at the moment; OnSet tells the menu again after it has read
  // the new stage's area.
  TellMenu();
}

void KxGamePopup_Start_Explore::OnSet(const Value& data) {
  RvController::OnSet(data);
  m_tLastStartPacketTime = UtilFunction::LogTime();
  // The selected stage is read first so that the payload can replace it; the other way round, the
  // payload would be lost.
  m_nStageIndex = PreLocalStatus::g_SelectStageInfo.nStageIndex();
  m_nRID = PreLocalStatus::g_SelectStageInfo.nRID;
  PayloadReader(this, data)(m_nStageIndex)(m_nRID);
  // The rows depend on the final index, so they are looked up after the payload. Either may be
  // null, and the code below tests for it.
  stage_ = DataStage_StageBase::Instance()->GetResource(m_nStageIndex);
  area_ = StageRules::AreaOf(stage_);
  if (area_) {
    m_eAreaMode = area_->eAreaModeType;
    ModeScreens::PlayMusic(StageRules::MusicOf(area_->excelData.area_index, m_eAreaMode == AreaModeType::BossRaidDungeon
                                                                                ? "bgm_conquistador_bridge"
                                                                                : "bgm_ready"));
  }
  // Has to come before InitDrawUI, so that the war's drawing finds the tower and the defenders of
  // this deck and not those of an earlier visit.
  if (m_eAreaMode == AreaModeType::Guild_PVP_Dungeon) TakeWarDeck();
  m_bPracticeGame = PreLocalStatus::g_SelectStageInfo.bPracticeGame;
  InitDrawUI();
  ShowFriendHeroList(UserData::m_RefreshFriendHero < 1);  // what is at hand, should no answer come
  // Asked for only if the helpers still don't count as shown. The answer returns as
  // IC_FriendHeroList and calls ShowFriendHeroList(true).
  if (!bFriendListShow) Net::SendPacket_FriendHeroList();
  TellMenu();
}

// The menu is told the object's name with a suffix for the arena or a raid; the other modes share
// the bare name.
void KxGamePopup_Start_Explore::TellMenu() {
  const char* const variant = m_eAreaMode == AreaModeType::PVPDungeon        ? "_PVP"
                              : m_eAreaMode == AreaModeType::BossRaidDungeon ? "_BossRaid"
                                                                             : "";
  ModeScreens::TellMenu(object->Name() + variant);
}

// Needs the player's guild war record and its attack deck to be loaded, as neither is tested for
// null. OnSet calls it in that mode alone.
void KxGamePopup_Start_Explore::TakeWarDeck() {
  const GuildPVPUserData& member = *UserData::sMyGuildPVPUserData;
  m_nUseTowerIndex = member.mGuildPVPDeckData->GetData(DeckKey::warAttack)->aSlotTowerID[0];
  listPvpDefenseHero.clear();
  // Takes HeroID, the kind of hero, and not the map's key, which belongs to the single hero.
  for (const auto& [hsn, defender] : member.sHeroData->Datas) listPvpDefenseHero.push_back(defender->sHeroData->HeroID);
}

// The order matters: the reset comes before the mode's drawing, which would otherwise be undone,
// and the slot limit is settled before the deck's cards and the hero list use it. The deck is
// filled last, when its cards are bound.
void KxGamePopup_Start_Explore::InitDrawUI() {
  ResetPanels();
  // A stage with 0 slots still gives 1, and a large number stops at storyDeckSlots. Without a
  // stage the limit stays as it was.
  if (stage_) maxChoiceCount = std::clamp(stage_->excelData.deck_slotcount, 1, StartRules::storyDeckSlots);
  switch (m_eAreaMode) {
    case AreaModeType::Guild_PVP_Dungeon: DrawGuildPVPOtherUser(); break;
    case AreaModeType::PVPDungeon: DrawArenaOtherUser(); break;
    case AreaModeType::BossRaidDungeon: DrawExploreBossRaidMonster(); break;
    default: DrawExploreDrawMonster();
  }
  infoPanel->Draw(m_nStageIndex);
  listTabMenu.SelectFirst();
  BindDeckCards();
  heroItemList->eAreaModeType = m_eAreaMode;
  heroItemList->maxChoiceCount = maxChoiceCount;
  // Mode and limit are handed over before the list is made from them.
  heroItemList->MakeHeroList();
  UpdateMyDeck();
}

/// The screen is kept: nothing of the last mode may stay.
void KxGamePopup_Start_Explore::ResetPanels() {
  constexpr float startWidth = 300;
  // This is the common layout; the mode's own drawing runs afterwards and departs from it where
  // needed.
  for (Object* const panel : {startCostPanel, normalEnemyPanel, helpButton})
    UtilFunction::SetUI_ActiveSelf(panel, true);
  for (Object* const panel : {startGuildDungeonPanel, bossraidBGPanel, bossraidEnemyPanel, guildPvpTowerList})
    UtilFunction::SetUI_ActiveSelf(panel, false);
  for (const Image* const mark : {bossIcon, eventArrow, eventMarker}) UtilFunction::SetUI_ActiveSelf(mark, false);
  UtilFunction::SetUI_ActiveSelf(eventCostText, false);
  UtilFunction::SetUI_ActiveSelf(RepeatWarBtn, false);
  UtilFunction::SetUI_ActiveSelf(PracticeBtn, false);
  StartBtn->SetWidth(startWidth);
  UtilFunction::SetUI_Text(MyteamName, ResManagerMessage::GetMsg(StageMessage::myTeam));
  UtilFunction::SetUI_Text(OtherTeamName, ResManagerMessage::GetMsg(StageMessage::enemyTeam));
  UtilFunction::SetUI_Text(StartButtonText, ResManagerMessage::GetMsg(StageMessage::start));
  // An empty team clears the ordinary enemy slots, so modes that draw elsewhere leave no old
  // enemies in them.
  DrawEnemies(listSlotGroup, {});
  UtilFunction::SetUI_Text(enemyHintText, ResManagerMessage::GetMsg("start_tap_enemy"));
  // An enemy still waiting for the tower's answer belongs to the earlier stage.
  selectEnemyData = nullptr;
}

// The group at index n - 1 is the layout for n heroes. For a count of 3, groups[2] is switched on,
// the others off, and its SlotHeroSmall_0 to SlotHeroSmall_2 are returned in that order. A count
// of 0, or one above the number of groups, hides them all and returns an empty list. The chosen
// group must contain children with those names.
std::vector<Ref<SlotHeroCard>> KxGamePopup_Start_Explore::UseGroup(const std::vector<Ref<Object>>& groups,
                                                                   std::int32_t count) {
  std::vector<Ref<SlotHeroCard>> cards;
  for (std::int32_t places = 1; places <= std::ssize(groups); ++places) {
    Object* const group = groups[places - 1];
    group->SetActive(places == count);
    for (std::int32_t place = 0; places == count && place < count; ++place)
      cards.push_back(group->Find(Format("SlotHeroSmall_{0}", place))->Find<SlotHeroCard>());
  }
  return cards;
}

void KxGamePopup_Start_Explore::OnFrame() {
  // The flag stays up while the animation runs or no tab has the focus, so the check is put off,
  // not dropped.
  if (!isTabCheckTutorial || !IsAnimEnded || listTabMenu.GetCurTabFocus() < 0) return;
  // Lowered before the call, so a tab is checked once and not on every frame.
  isTabCheckTutorial = false;
  const Object* const page = listTabMenu.tabPage[listTabMenu.GetCurTabFocus()];
  // A tutorial is looked up by screen and page together, in the form "screen/page".
  TutorialDirector::Instance()->CheckTutorial(object->Name() + "/" + page->Name(), this);
}

void KxGamePopup_Start_Explore::OnTutorialEnter() {
  RvController::OnTutorialEnter();
  // Marks the cards under the tutorial's canvas to be drawn again.
  for (SlotHeroCard* const card : UtilFunction::ListFindChildByComponent<SlotHeroCard>(object->Find("Canvas_Tutorial")))
    card->IsUpdateSlot = true;
}

void KxGamePopup_Start_Explore::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet,
                                                                      std::int32_t nResult, const Value::List&) {
  Net::LogAnswer(this, packet, nResult);
  if (packet == PacketProtocol::IC_FriendHeroList) ShowFriendHeroList(true);
  // The packet is compared first, so other answers leave the flag alone. The exchange lowers it
  // before the battle starts, so a second such answer can't start another.
  if (packet == PacketProtocol::IC_GuildPVP_CancelCrash && std::exchange(startsWithoutOther_, false))
    OnClickStartGame(false);
  // The enemy is handed over and forgotten in one step, so the screen doesn't hold on to it after
  // the tower's popup opens.
  if (packet == PacketProtocol::IC_TowerMode_Normal_Clear_Deck)
    KxGamePopup_TowerStageInfo::OpenWithClearDecks(std::exchange(selectEnemyData, nullptr), m_nStageIndex);
}

void KxGamePopup_Start_Explore::OnClickHelp() { Screens::PopUp("KxGamePopup_IngameTip", Value::List{m_nStageIndex}); }

void KxGamePopup_Start_Explore::OnButton_Close() {
  if (RvSceneManager::Instance()) CloseThis();
}

void KxGamePopup_Start_Explore::OnKeyBack() {
  // While CheckSceneWaitKey returns true the key does nothing; otherwise it acts as the close
  // button.
  if (!CheckSceneWaitKey()) OnButton_Close();
}
