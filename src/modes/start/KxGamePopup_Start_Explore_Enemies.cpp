/*
 * Draws the opposing side of the page shown before a battle, together with title, cost, entries
 * left and the helpers' tab. Monster stages, the raid, the arena and the guild war each have their
 * own method, which sets the texts, gathers the opponents as HeroShowData and hands them to
 * DrawEnemies. That method puts them on cards and wires the taps. m_eAreaMode, stage_ and area_
 * must be set beforehand; where the needed record is absent, a method stops after the parts that
 * do without it.
 */
#include <iterator>
#include <utility>

#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageEnemies.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "cards/stage/TowerRules.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Story.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "data/table/DesignTable.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "modes/common/ModeScreens.h"
#include "modes/start/FriendHelpItemList.h"
#include "modes/start/KxGamePopup_Start_Explore.h"
#include "modes/start/StartRules.h"
#include "modes/tower/KxGamePopup_TowerStageInfo.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/GuildDungeon.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroShowData.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

void KxGamePopup_Start_Explore::DrawCostIcon(const std::string& sprite, float scale) {
  UtilFunction::SetUI_ImageEnabled(costIcon, ResManager::GetResSprite(sprite));
  costIcon->object->SetLocalScale(scale);
}

// Entries take the place of the cost: the two panels are switched together, so one of them shows.
void KxGamePopup_Start_Explore::DrawEntryCount(std::int64_t left, std::int32_t all) {
  UtilFunction::SetUI_ActiveSelf(startCostPanel, false);
  UtilFunction::SetUI_ActiveSelf(startGuildDungeonPanel, true);
  UtilFunction::SetUI_Text(enterCountText, ResManagerMessage::GetMsg(StageMessage::entriesLeft, left, all));
}

// The tab has three states: helpers to choose from, a message saying why there are none, or no tab
// at all when neither helpers nor a reason are given.
void KxGamePopup_Start_Explore::DrawHelpers(bool areOffered, const std::string& whyNot) {
  constexpr std::int32_t helperTab = 1;
  UtilFunction::SetUI_ActiveSelf(friendHelpItemList, areOffered);
  UtilFunction::SetUI_ActiveSelf(friendHelpItemListEmpty, !whyNot.empty());
  UtilFunction::SetUI_Text(FriendHelpEmptyMessage, whyNot);
  UtilFunction::SetUI_ActiveSelf(listTabMenu.tabButton[helperTab], areOffered || !whyNot.empty());
}

void KxGamePopup_Start_Explore::DrawEnemies(const std::vector<Ref<Object>>& groups,
                                            const std::vector<Ptr<HeroShowData>>& enemies) {
  // std::exchange empties bossMarks_ before the old marks are destroyed, so the member never holds
  // a destroyed object. Without this step each redraw would put further marks on the cards.
  for (Object* const mark : std::exchange(bossMarks_, {})) Object::Destroy(mark);
  listEnemyHero = UseGroup(groups, static_cast<std::int32_t>(enemies.size()));
  for (std::size_t place = 0; place < listEnemyHero.size(); ++place) {
    SlotHeroCard* const card = listEnemyHero[place];
    // Cards and enemies share one index, so UseGroup must not return more cards than were asked
    // for. A null entry is allowed and is passed on as an empty place.
    const Ptr<HeroShowData>& enemy = enemies[place];
    if (enemy) enemy->eAreaModeType = m_eAreaMode;
    card->slotClickHandler = [this](const Ptr<HeroShowData>& tapped) { OnClickEnemyHeroHandler(tapped); };
    // place is captured by value, as the handler outlives the loop. The first card is the
    // leader's, whoever stands on it.
    card->slotLeaderHandler = [place](const Ptr<HeroShowData>&) { return place == 0; };
    ModeScreens::ShowInDeck(card, enemy);
    // The boss test needs the unit data and a stage_ that is set; entries without unit data get no
    // mark.
    if (!enemy || !enemy->sHeroUnitData || !StageEnemies::IsBoss(*stage_, *enemy)) continue;
    bossMarks_.push_back(UtilFunction::AddChildPlaced(card->object, bossIcon->object));
    bossMarks_.back()->SetActive(true);
  }
}

// Empty cards and heroes without base data ignore the tap. The tower notes the enemy in
// selectEnemyData before it asks about him, and the other modes open a page at once.
void KxGamePopup_Start_Explore::OnClickEnemyHeroHandler(const Ptr<HeroShowData>& enemy) {
  if (!enemy || !enemy->heroBaseData) return;
  if (m_eAreaMode == AreaModeType::TowerDungeon) {
    selectEnemyData = enemy;
    KxGamePopup_TowerStageInfo::Ask(enemy, m_nStageIndex);
  } else if (m_eAreaMode == AreaModeType::BossRaidDungeon) {
    Screens::PopUp("KxGamePopup_Bossraid_Dungeon_Info", Value::List{enemy});
  } else {
    ModeScreens::ShowHeroDetails(enemy);
  }
}

// --- Stages with monsters

void KxGamePopup_Start_Explore::DrawExploreDrawMonster() {
  DrawCostIcon("i_stamina", 0.8f);
  if (m_eAreaMode == AreaModeType::GuildDungeon) {
    const auto runs = StartRules::GuildDungeonRuns(StartRules::Weekday());
    const std::int32_t tries = DataMain_Config::GetConfigInt("c_guild_dungeon_try_count");
    // No record of runs means that none was used. With 3 tries and an nEnterCount of 1, the text
    // shows 2 of 3.
    DrawEntryCount(std::int64_t{tries} - (runs ? runs->nEnterCount : 0), tries);
  }
  // From here on stage_ is read without a check of its own, so area_ may be set only together with
  // stage_.
  if (!area_) return;
  const bool isAlone = m_eAreaMode == AreaModeType::RiftDungeon || m_eAreaMode == AreaModeType::TowerDungeon ||
                       m_eAreaMode == AreaModeType::GuildDungeon || m_eAreaMode == AreaModeType::SpecialDungeon;
  // In the modes fought alone the tab stays and names the area that admits no helpers.
  DrawHelpers(!isAlone, isAlone ? ResManagerMessage::GetMsg(StageMessage::noHelpers, area_->excelData.areaname) : "");
  DrawRepeatButton();
  DrawTitle();
  DrawCost();
  UtilFunction::SetUI_Text(StartButtonText, StageRules::EntriesOf(area_, m_nRID).StartCaption());

  const std::int32_t round = StartRules::ShownRound(stage_, area_), rounds = stage_->excelData.roundgroup_vol;
  if (rounds > 1)
    UtilFunction::SetUI_Text(enemyHintText, ResManagerMessage::GetMsg("start_enemy_round", round, rounds) + "\n" +
                                                ResManagerMessage::GetMsg("start_tap_enemy"));
  const std::vector<Ptr<HeroShowData>> enemies = StageEnemies::OfRound(*stage_, round);
  // Tower monsters take their level from the floor, not from their own record, and 0 if the floor
  // is not found. This has to happen before DrawEnemies hands them to the cards.
  if (m_eAreaMode == AreaModeType::TowerDungeon) {
    const auto floor = TowerRules::FloorOfStage(m_nStageIndex);
    for (const Ptr<HeroShowData>& enemy : enemies) {
      enemy->Level = floor ? floor->excelData.monster_lv : 0;
      enemy->StarGrade = 1;
    }
  }
  DrawEnemies(listSlotGroup, enemies);
}

void KxGamePopup_Start_Explore::DrawRepeatButton() {
  // The button is only ever switched on here; for a stage that can't be repeated it keeps its
  // present state.
  if (!UtilFunction::checkRepeatWarMode(area_)) return;
  UtilFunction::SetUI_ActiveSelf(RepeatWarBtn, true);
  UtilFunction::SetUI_Text(RepeatWarBtnText,
                           ResManagerMessage::GetMsg(m_eAreaMode == AreaModeType::TowerDungeon ? StageMessage::climb
                                                                                               : StageMessage::repeat));
  // Both rules answer 0 when nothing stands in the way. OnButton_RepeatWar asks the same two and
  // tells the player the reason.
  UtilFunction::SetUI_ButtonInteractable(
      RepeatWarBtn, StartRules::StageBeforeRepeating() == 0 && StartRules::RepeatRefusal(stage_, area_, m_nRID) == 0);
}

void KxGamePopup_Start_Explore::DrawTitle() {
  const std::string& area = area_->excelData.areaname;
  if (m_eAreaMode == AreaModeType::GuildDungeon) {
    UtilFunction::SetUI_Text(StageText, area);
  } else if (m_eAreaMode == AreaModeType::TowerDungeon) {
    const auto floor = TowerRules::FloorOfStage(m_nStageIndex);
    UtilFunction::SetUI_Text(
        StageText,
        floor ? ResManagerMessage::GetMsg(StageMessage::withAddition, area,
                                          ResManagerMessage::GetMsg(StageMessage::towerFloor, floor->excelData.floor))
              : area);
  } else if (m_eAreaMode != AreaModeType::Explore) {
    UtilFunction::SetUI_Text(StageText,
                             ResManagerMessage::GetMsg(StageMessage::withAddition, area, stage_->excelData.stagename));
  } else if (const auto level = DataStage_Difficulty::Instance()->GetResource(UserData::m_nExplore_Difficulty)) {
    const auto story =
        stage_->excelData.story_in > 0 ? DataMain_Story::Instance()->GetResource(stage_->excelData.story_in) : nullptr;
    // The titles of the difficulties must have consecutive message numbers: difficulty 1 gives
    // titleNormal itself, difficulty 2 the number after it. A stage without a story passes an
    // empty text in its place.
    UtilFunction::SetUI_Text(
        StageText, ResManagerMessage::GetMsg(StageMessage::titleNormal + UserData::m_nExplore_Difficulty - 1,
                                             stage_->excelData.stagename,
                                             story ? ResManagerMessage::GetMsg(story->excelData.L_Script) : "",
                                             level->excelData.difficulty_name));
  }
}

void KxGamePopup_Start_Explore::DrawCost() {
  // A retry of a floor costs 0, and then no discount is shown beside it. The guild's dungeon shows
  // none either, as its cost panel has given way to the entries.
  const bool isFree = StageRules::IsRetryFloor(stage_, area_);
  UtilFunction::SetUI_Text(costText, std::to_string(isFree ? 0 : stage_->excelData.cost));
  const auto discounted = StageRules::DiscountedCost(stage_, area_);
  if (!discounted || isFree || m_eAreaMode == AreaModeType::GuildDungeon) return;
  UtilFunction::SetUI_TextNumber(eventCostText, *discounted);
  UtilFunction::SetUI_ActiveSelf(eventCostText, true);
  UtilFunction::SetUI_ActiveSelf(eventArrow, true);
  UtilFunction::SetUI_ActiveSelf(eventMarker, true);
}

// --- The raid

void KxGamePopup_Start_Explore::DrawExploreBossRaidMonster() {
  constexpr float startWidth = 270;
  DrawCostIcon("i_top_bossraid", 1);
  if (!area_) return;
  DrawHelpers(false);
  UtilFunction::SetUI_Text(StageText, stage_->excelData.stagename);
  UtilFunction::SetUI_ActiveSelf(PracticeBtn, true);
  StartBtn->SetWidth(startWidth);
  DrawPractice();
  UtilFunction::SetUI_ActiveSelf(bossraidBGPanel, true);
  UtilFunction::SetUI_ActiveSelf(bossraidEnemyPanel, true);
  UtilFunction::SetUI_ActiveSelf(normalEnemyPanel, false);
  UtilFunction::SetUI_ActiveSelf(helpButton, false);

  std::vector<Ptr<HeroShowData>> bosses;
  // Slots count from 1 and missing bosses are skipped, so the cards close up: bosses in slots 1
  // and 3 land on cards 0 and 1. Only the first slot is asked for with the boss-war flag.
  for (std::int32_t slot = 1; slot <= std::ssize(listBossRaidSlotGroup); ++slot)
    if (const auto boss =
            StageEnemies::OfRaid(m_nStageIndex, slot, slot == 1 && stage_->eStageClearType == StageClearType::BOSS_WAR))
      bosses.push_back(boss);
  DrawEnemies(listBossRaidSlotGroup, bosses);
}

// Sets the cost as well as the check mark, since practice takes no ticket. OnButton_Pratice calls
// it again after each switch.
void KxGamePopup_Start_Explore::DrawPractice() {
  UtilFunction::SetUI_ActiveSelf(PracticeCheck, m_bPracticeGame);
  UtilFunction::SetUI_Text(costText, m_bPracticeGame ? "0" : "1");
}

// --- Other players

void KxGamePopup_Start_Explore::DrawArenaOtherUser() {
  constexpr std::size_t arenaHeroes = 4;
  DrawHelpers(false, ResManagerMessage::GetMsg(StageMessage::noArenaHelpers));
  DrawCostIcon("i_top_arena_ticket", 1);
  if (!stage_) return;
  const ArenaMatchUserData& rival = *UserData::sCurrentBattleMatchUserData;
  UtilFunction::SetUI_Text(StageText, ResManagerMessage::GetMsg(StageMessage::arena));
  UtilFunction::SetUI_Text(costText, "1");
  UtilFunction::SetUI_Text(MyteamName, UserData::sCharacterData->Name);
  UtilFunction::SetUI_Text(OtherTeamName, rival.sUserName);

  std::vector<Ptr<HeroShowData>> team;
  // Heroes that can't be found are skipped and the rest move up, then resize pads with null. If
  // slots 0 and 2 are found, they fill cards 0 and 1, while 2 and 3 stay empty.
  for (std::size_t slot = 0; slot < arenaHeroes; ++slot) {
    const auto hero = rival.mHeroDatas->GetData(rival.sDeckList->aSlotHero[slot].nSlotHSN);
    if (hero && DataHero_HeroBase::Instance()->GetResource(hero->HeroID)) team.push_back(Make<HeroShowData>(hero));
  }
  team.resize(arenaHeroes);
  DrawEnemies(listSlotGroup, team);
}

void KxGamePopup_Start_Explore::DrawGuildPVPOtherUser() {
  DrawHelpers(false);
  UtilFunction::SetUI_ActiveSelf(guildPvpTowerList, true);
  DrawEntryCount(UserData::sMyGuildPVPUserData->nGuildPVPAttackCount,
                 DataMain_Config::GetConfigInt("c_guildwar_attackcount"));
  if (!stage_) return;
  const GuildPVPUserData& rival = *UserData::sSelectGuildPVPUserData;
  UtilFunction::SetUI_Text(StageText, ResManagerMessage::GetMsg(StageMessage::guildWar));
  UtilFunction::SetUI_Text(MyteamName, UserData::sCharacterData->Name);
  UtilFunction::SetUI_Text(OtherTeamName, rival.sUserName);

  // Unlike in the arena, a defender keeps the place he has in the deck: the team starts out full
  // of nulls and is filled by slot, so a gap stays a gap.
  std::vector<Ptr<HeroShowData>> team(warHeroes);
  const auto deck = rival.mGuildPVPDeckData->GetData(DeckKey::fixedWarDefence);
  for (std::size_t slot = 0; slot < team.size(); ++slot) {
    const auto defender = deck->aSlotHeroHSN[slot] > 0 ? rival.sHeroData->GetData(deck->aSlotHeroHSN[slot]) : nullptr;
    if (!defender || !DataHero_HeroBase::Instance()->GetResource(defender->sHeroData->HeroID)) continue;
    team[slot] = Make<HeroShowData>(defender->sHeroData);
    // The defender's war record travels with the hero, as the HeroShowData is built from his plain
    // hero data alone.
    team[slot]->guildPvpHeroData = defender;
  }
  DrawEnemies(listSlotGroup, team);
}
