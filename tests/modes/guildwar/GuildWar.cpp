#include <cstdint>
#include <string>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/QuestCategory.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "modes/common/ModeScreens.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/WarText.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/Friends.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/records/Quests.h"
#include "net/requests/GuildWar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "standin/Account.h"
#include "standin/world/WarWorld.h"
#include "standin/world/WorldCalendar.h"
#include "tests/modes/guildwar/WarGame.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

namespace GuildWarWalks {
// Both end in a slash, so that a widget's name can be appended to make its full path. A full path
// also tells apart widgets of the same name in scenes that lie on top of each other.
const std::string inField = std::string(WarGame::field) + "/", towers = "KxGamePopup_GuildPVP_Tower/";

// Goes through one defence from placing to saving, then through three ways of not saving: leaving
// with nothing changed, discarding a change, and confirming after the phase has passed. After the
// last two the server's heroes must still equal those saved first.
TEST(GuildWar, ADefenceIsPlacedAndItsTowersAreRaised) {
  constexpr std::int32_t freeTile = 5;
  const std::string defence = "KxGameScreen_GuildPVP_Defense/";
  WarGame game;
  game.account.Give(_tagITEMID::GUILDPOINT, 5000);
  game.StartInGuild(_tagGUILDAUTHORITY::MASTER);
  game.FindWar();
  game.Look(game.Top());
  // A reference, so later expectations read the server's current values, such as the tower level
  // after the upgrade.
  const GuildPVPUserData& me = *game.account.sMyGuildPVPUserData;
  // A copy, since saving may change the stored deck and the old first hero is needed for the
  // comparison afterwards.
  const GuildPVPDeckData before = *me.mGuildPVPDeckData->GetData(DeckKey::warDefence);

  game.Touch(inField + "defenseButton");
  // A touch on a placed card takes it off again, which frees a place for a hero and one for a
  // tower.
  game.Touch({defence + "listChoiceHero/deckHeroCard", defence + "listChoiceTower/deckHeroCard"});
  game.Touch(defence + "selectHeroItemList/HeroItem_001");
  game.Touch(defence + "selectHeroItemList/HeroItem_000");  // the last place is for another one after all
  game.Look(game.Top());
  EXPECT_FALSE(game.Reachable(defence + "Tile_2")) << "taken";
  EXPECT_FALSE(game.Reachable(defence + "Tile_10")) << "for towers";
  // The hero goes to tile 5, which is what freeTile expects of the saved deck. Switching to the
  // towers then makes tile 10 reachable, which was closed while a hero was being placed.
  game.Touch({defence + "Tile_5", defence + "Towers", defence + "selectTowerItemList/HeroItem_000"});
  game.Look("war_towers");
  EXPECT_TRUE(game.Reachable(defence + "Tile_10"));
  game.Touch(defence + "Tile_1");
  game.Back();
  EXPECT_EQ(game.Top(), "OpTypedPopup") << "what was placed isn't saved";
  // This Back dismisses the question and stays on the defence screen, so the placement is still
  // there to be saved below.
  game.Back();
  game.Touch({defence + "upgradeButton", towers + "levelUpButton"});
  game.Look("war_raised");
  game.Back();
  // Checked before okButton is touched: raising a tower takes effect at once and doesn't wait for
  // the deck to be saved.
  EXPECT_EQ(me.nTowerLevel1, 2);
  EXPECT_THAT(game.TextOf(defence + "towerLevelText"), testing::HasSubstr("2"));
  EXPECT_THAT(game.TextOf(defence + "playerText"), testing::HasSubstr(game.account.sCharacterData->Name));
  game.Touch(defence + "okButton");
  constexpr std::int32_t fixedDefence = 70003;  // as the servers number it
  const GuildPVPDeckData& saved = *me.mGuildPVPDeckData->GetData(fixedDefence);
  EXPECT_NE(saved.aSlotHeroHSN[0], before.aSlotHeroHSN[0]);
  EXPECT_EQ(saved.aSlotHeroPos[0], freeTile);
  EXPECT_EQ(saved.aSlotTowerPos[0], 1);

  game.AwaitTop(game.field);
  // This is the client's own list, from which the field takes what it shows. It has to follow the
  // server's record after the save without a new login.
  const Ptr<GuildPVPSimpleUserData> shown = UserData::lMyGuildPVPSimpleUserDatas->GetData(me.nCSN);
  EXPECT_EQ(shown->nLeaderHeroIndex, me.nLeaderHeroIndex) << "the field shows the old leader";
  EXPECT_EQ(shown->nTotalPower, me.nTotalPower);
  game.Touch(inField + "defenseButton");
  game.Back();
  EXPECT_EQ(game.Top(), game.field) << "nothing was changed";
  game.Touch({inField + "defenseButton", defence + "listChoiceHero/deckHeroCard"});
  game.Back();
  game.Touch(game.yes);
  game.AwaitTop(game.field);
  EXPECT_EQ(me.mGuildPVPDeckData->GetData(DeckKey::warDefence)->aSlotHeroHSN, saved.aSlotHeroHSN);
  game.Touch({inField + "warSlotImg", "m_DeckBtn"});
  game.Look("war_defence_of_a_mate");
  EXPECT_FALSE(game.Reachable(defence + "okButton"));
  game.Back();

  // Leaves a change unsaved on the open screen while the clock jumps to the fighting phase, so
  // that the confirmation comes from a screen opened in time.
  game.Touch({inField + "defenseButton", defence + "listChoiceHero/deckHeroCard"});
  game.GoToBattle();
  game.Touch(defence + "okButton");
  EXPECT_EQ(game.Top(), "OpTypedPopup") << "too late";
  EXPECT_EQ(me.mGuildPVPDeckData->GetData(DeckKey::warDefence)->aSlotHeroHSN, saved.aSlotHeroHSN);
}

// Leaves one weakened enemy as the last one standing, begins the attack on him, starts the game
// anew in the middle of it and resumes. The win then has to complete the score and show up in the
// reports.
TEST(GuildWar, TheLastDefenceFallsToAnAttackThatWasInterrupted) {
  WarGame game;
  game.account.Give(_tagITEMID::GUILDPOINT, 5000);
  game.StartInGuild(_tagGUILDAUTHORITY::MASTER);
  game.FindWar();
  const auto& enemies = game.account.lOtherGuildPVPUserDatas->Datas;
  // Each enemy gets an attack by the first member of the player's guild, but the last argument is
  // true for enemies[0] alone. He is the one whom the player's own attack has to finish.
  for (const auto& enemy : enemies)
    World::RecordAttack(game.account, *game.account.lMyGuildPVPUserDatas->Datas[0], *enemy, enemy == enemies[0]);
  // The battle plays itself and a win is asserted further down, so the defenders are cut to level
  // 1 with 1 HP left, and both towers to 0 HP. The fallen towers also serve the check of
  // heroDeadBG.
  for (const auto& [hsn, hero] : enemies[0]->sHeroData->Datas)
    hero->nRemainHP = hero->sHeroData->Level = hero->sHeroData->StarGrade = 1;
  enemies[0]->nTowerHP1 = enemies[0]->nTowerHP2 = 0;
  game.account.calendar->warAttacks = 1000;  // the others have made theirs
  game.GoToBattle();

  game.Touch(inField + "recommendText");
  game.Tap(game.At("listOtherHeroCard")->Children().back());
  game.AwaitTop("KxGamePopup_Guild_TowerInfo");
  game.Look(game.Top());
  game.Back();
  game.Look(game.Top());
  game.Touch({"m_AttackBtn", "StartBtn"});
  EXPECT_FALSE(game.Reachable(game.yes)) << "no attack without a hero";
  game.Back();
  game.Touch({"HeroItem_000", "HeroItem_001", "HeroItem_002", "HeroItem_003", "RaiseTower", towers + "levelUpButton"});
  game.Back();
  EXPECT_EQ(game.account.sMyGuildPVPUserData->nAttackTowerLevel, 2);
  game.Back();
  game.Touch({inField + "recommendText", "m_AttackBtn"});  // the team stands as it was left
  game.Touch("ChooseTower");
  game.Look(game.Top());
  game.Tap(game.At(towers + "listPanel")->Children().back());
  game.Touch(towers + "confirmButton");
  game.Look("war_start");
  EXPECT_TRUE(game.At("slotHero_TowerEnemy1/heroDeadBG")->Active()) << "a tower that fell seems to stand";
  game.StartBattle();
  // The attack is begun, interrupted and resumed, yet it may cost one attempt only. With a
  // configured count of 3, for example, 2 must be left after the fight.
  const std::int32_t attacksLeft = DataMain_Config::GetConfigInt("c_guildwar_attackcount") - 1;
  // Kept by value, because the value in PreLocalStatus is compared again after the restart, when
  // the resumed battle has to take place on the same map.
  const std::int32_t landscape = PreLocalStatus::g_SelectStageInfo.nGuildWarMapThemeIndex;

  // Starting the game again is the interruption. The server's account lives on, so the offer to
  // resume has to come from what it stored.
  game.Start();
  game.EnterHall();
  game.CloseNotices();
  game.Touch("KxGameScreen_Guild_Lobby/War");
  EXPECT_TRUE(game.Shows(ResManagerMessage::GetMsg(WarText::resume)));
  game.Back();  // puts it off
  game.Touch(inField + "recommendText");
  EXPECT_TRUE(game.Shows(ResManagerMessage::GetMsg(WarText::resume))) << "he holds this target himself";
  game.Back();
  game.Back();
  game.Touch("KxGameScreen_Guild_Lobby/War");
  EXPECT_TRUE(game.Shows(ResManagerMessage::GetMsg(WarText::resume)));
  game.Touch(game.yes);
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nGuildWarMapThemeIndex, landscape);
  // The assertion stops the test if no result came, since the next lines read the last battle
  // record and would otherwise look at an older one.
  ASSERT_TRUE(game.Fight("war_fight"));
  EXPECT_EQ(game.account.sMyGuildPVPUserData->nGuildPVPAttackCount, attacksLeft);
  ASSERT_EQ(game.account.lGuildPVPBattleRecordDatas->Datas.back()->eResult, _tagGAME_RESULT_TYPE::WIN);
  ASSERT_EQ(enemies[0]->nAllTotalHPGauge, 0);

  game.TapOnTo(game.field);
  game.Run(3);
  game.Look("war_scored");
  game.Touch(inField + "resultPanel");
  game.AwaitTop("KxGamePopup_GuildPVP_Crush");
  game.Look(game.Top());
  game.Back();
  // With the last defender beaten, the total has to be the full score plus the bonus for beating
  // all, with nothing missing.
  const GuildWar::Score score = GuildWar::ScoreOf(GuildWar::Allies);
  EXPECT_EQ(score.total, score.fullScore + score.allKillBonus);
  game.Touch(inField + "Board");
  game.Look("war_score_board");
  game.Touch({inField + "reportButton", "OursPage/ItemCard_000"});
  game.Look(game.Top());
  // The second touch on the same card must not add its attacks to the list again, so the number of
  // rows has to stay the same.
  const int attacks = game.At("m_ContentPanel_Attack")->ChildCount();
  game.Touch("OursPage/ItemCard_000");
  EXPECT_EQ(game.At("m_ContentPanel_Attack")->ChildCount(), attacks);
  game.Touch("KxGamePopup_GuildPVP_BattleReport/All");
  game.Look("war_all_attacks");
  game.Back();
  game.Back();
  EXPECT_EQ(game.Top(), game.hall);
}

/// Another battle asks before it takes the place of an attack, but only while that can be begun again.
TEST(GuildWar, AnInterruptedAttackIsGivenUpOnlyWhileItCanBeBegunAgain) {
  // 600 seconds are enough for the interrupted attack to lapse, while the war itself still goes
  // on.
  constexpr std::int32_t otherStage = 100102, heldSeconds = 600;
  WarGame game;
  game.StartWar();
  game.Touch({inField + "recommendText", "m_AttackBtn", "HeroItem_000"});
  game.StartBattle();
  // A copy, so that entering a stranger as the last attacker tries the rule without changing the
  // server's record of the target.
  GuildPVPUserData target = *game.account.lOtherGuildPVPUserDatas->GetData(game.account.sLastBattleData->nParam1);
  EXPECT_EQ(GuildWar::RefusalOfAttack(target), "") << "nobody else holds it";
  target.nLastOtherAttakerCSN = World::firstStranger;
  EXPECT_EQ(GuildWar::RefusalOfAttack(target), ResManagerMessage::GetMsg(WarText::targetHeld));

  game.Start();
  game.BackToLobby();
  ModeScreens::OpenStart(otherStage, 0);
  game.Settle();
  // Agrees to each question that comes before the battle until none is left or the one about
  // giving up the attack shows. That one is left open, so a question still reachable at the end
  // means that the player was asked.
  const auto isAsked = [&game] {
    game.Touch("KxGamePopup_Start_Explore/StartBtn");
    while (game.Reachable(game.yes) && !game.Shows(ResManagerMessage::GetMsg("battle_given_up"))) game.Touch(game.yes);
    return game.Reachable(game.yes) != nullptr;
  };
  EXPECT_TRUE(isAsked());
  game.Touch("OpTypedPopup/No");
  game.Pass(heldSeconds);
  // Makes sure that the war still runs: if it had ended, the missing question below would prove
  // nothing about the time for which an attack is held.
  ASSERT_EQ(GuildWar::Status(), WAR);
  EXPECT_FALSE(isAsked());
  // The new battle has begun without the question and has taken the place of the attack in the
  // account.
  EXPECT_EQ(game.account.sLastBattleData->StageIndex, otherStage);
}

TEST(GuildWar, TheFirstOnesNoticeLeadsToTheDefenceThatStands) {
  WarGame game;
  // Enters the guild directly instead of by StartInGuild, which ends by closing all notices and
  // would take away the one this test is about.
  World::EnterGuild(game.account, game.account.mRecommendGuildData->GetData(game.openGuild),
                    _tagGUILDAUTHORITY::NORMAL);
  game.Start();
  game.EnterHall();
  // Closes other notices but stops at the match notice, because its Ok button is touched next. The
  // limit of 5 ends the loop if it never comes.
  for (int notices = 0; notices < 5 && game.Top() != "KxGamePopup_GuildPVP_Match"; ++notices) game.Back();
  game.Look("war_notice");
  game.Touch({"KxGamePopup_GuildPVP_Match/Ok", game.war, inField + "defenseButton"});
  game.AwaitTop("KxGameScreen_GuildPVP_Defense");
  EXPECT_TRUE(game.Reachable("KxGameScreen_GuildPVP_Defense/okButton")) << "somebody is placed";
}

// Two rounds, one away for 1300 seconds and one for a whole day. Each must bring the result of the
// old war on entering the hall, and later a match with a higher war key.
TEST(GuildWar, EveryMemberHearsHowTheLastOneWentBeforeTheNext) {
  constexpr std::int32_t awhile = 1300, day = 86400;
  WarGame game;
  game.StartInGuild(_tagGUILDAUTHORITY::NORMAL);
  // Sums the counts of all keys that begin with the category's number. The bar belongs to the
  // prefix: without it, category 4 would also match a key such as 40|1.
  const auto visits = [&] {
    std::int32_t count = 0;
    for (const auto& [key, value] : game.account.dWeeklyQuestValueDatas->Datas)
      if (key.starts_with(std::to_string(static_cast<std::int32_t>(_tagQUESTCATEGORY::GUILD_ATTENDANCE_TOTAL)) + "|"))
        count += value->Count;
    return count;
  };
  for (const std::int32_t away : {awhile, day}) {
    const std::int32_t war = game.account.sMyGuildPVPGuildData->nGuildWarKey, today = UtilFunction::GetDailyInitTime(),
                       before = visits();
    game.BackToLobby();
    game.Pass(away);
    World::AdvanceWar(game.account);  // as a login does
    game.Pass(DataMain_Config::GetConfigInt("c_guildwar_endwaittime"));
    game.EnterHall();
    bool hears = false;
    // Does the work of CloseNotices by hand, because each notice has to be looked at before it is
    // closed. The result may lie beneath others.
    for (int notices = 0; notices < 5 && game.Stack().GetPopUpCount() > 0; ++notices) {
      hears |= game.Top() == "KxGamePopup_GuildPVP_End";
      game.Back();
    }
    EXPECT_TRUE(hears) << away;
    // The counts can be compared only if the daily reset time is the same as before the absence.
    // After a reset, a new visit may rightly have been counted.
    if (UtilFunction::GetDailyInitTime() == today) EXPECT_EQ(visits(), before) << "only its reward has come";
    game.Touch("KxGameScreen_Guild_Lobby/War");
    game.AwaitTop("KxGamePopup_GuildPVP_Find");
    game.Look("war_over");
    game.Back();
    game.Pass(DataMain_Config::GetConfigInt("c_guildwar_endwaittime"));
    game.Touch(game.war);
    game.AwaitTop("KxGamePopup_GuildPVP_Match");
    EXPECT_GT(game.account.sMyGuildPVPGuildData->nGuildWarKey, war);
    game.Back();
  }
}

// The war ends after the fight but before the player leaves the battle's results, once 31 and once
// 90 seconds past its closing. In both cases the result has to come when he enters the war again.
TEST(GuildWar, WhoComesBackFromAnAttackAfterItsEndHearsHowItWent) {
  for (const bool isLongOver : {false, true}) {
    SCOPED_TRACE(isLongOver);
    WarGame game;
    game.StartInGuild(_tagGUILDAUTHORITY::MASTER);
    game.FindWar();
    game.GoToBattle();
    game.Touch({inField + "recommendText", "m_AttackBtn", "HeroItem_000"});
    game.StartBattle();
    ASSERT_TRUE(game.Fight("war_late_fight"));
    game.EndWar(isLongOver ? 90 : 31);
    game.TapOnTo(game.field);
    game.Back();
    game.Touch(game.war);
    game.AwaitTop("KxGamePopup_GuildPVP_End");
    game.Look(game.Top());
  }
}

TEST(GuildWar, WhoStaysUntilItIsOverHearsHowItWent) {
  WarGame game;
  game.StartInGuild(_tagGUILDAUTHORITY::NORMAL);
  game.Touch(game.war);
  game.EndWar();
  game.AwaitTop("KxGamePopup_GuildPVP_End");
  game.Back();
  const auto& mails = game.account.lMailDatas->Datas;
  // Exactly one: staying on the field while the war is counted must neither lose the reward nor
  // bring it twice.
  EXPECT_EQ(std::ranges::count(mails, std::int32_t{WarText::guildPoints}, &MailData::ItemID), 1) << "its reward";
  // Even at the full length of a war the player stays on the field of the old one. He meets the
  // next match after leaving and entering again.
  game.SetWarTime(DataMain_Config::GetConfigInt("c_guildwar_alltime"));
  game.Look("war_over_on_its_field");
  EXPECT_EQ(game.Top(), game.field);
  game.Back();
  game.Touch(game.war);
  game.AwaitTop("KxGamePopup_GuildPVP_Match");
  game.Back();
  EXPECT_EQ(GuildWar::Status(), READY);
  EXPECT_TRUE(game.Shows(game.account.sOtherGuildPVPGuildData->sGuildName));
  EXPECT_TRUE(game.Reachable(inField + "defenseButton"));
}

TEST(GuildWar, AutoFindsOneWithoutTheMaster) {
  WarGame game;
  game.StartInGuild(_tagGUILDAUTHORITY::MASTER);
  // Unlike FindWar, this never touches m_FindBtnPanel, so the match that comes on the second visit
  // is owed to Auto.
  game.Touch({game.war, "KxGamePopup_GuildPVP_Find/Auto"});
  EXPECT_EQ(game.Top(), "KxGamePopup_GuildPVP_Find");
  game.Back();
  game.Touch(game.war);
  game.AwaitTop("KxGamePopup_GuildPVP_Match");
}

TEST(GuildWar, TheEnemiesPointsGoOnWhileThoseOfAnAttackAreShown) {
  constexpr std::int32_t points = 12321;
  WarGame game;
  game.StartWar();
  game.Back();
  // Stands in for an attack just fought: with this set, entering the field brings up the panel
  // with the attack's points.
  PreLocalStatus::g_SelectStageInfo.sLastGuildPVPAttackResultData = {50, 100, 0};
  game.Tap(game.Reachable("KxGameScreen_Guild_Lobby/War"));
  ASSERT_TRUE(game.Await([&] { return game.Reachable(inField + "resultPanel") != nullptr; }, 10));
  // Changed on the server while the panel is up, then fetched by the sync. The format groups
  // thousands, so 12321 has to appear as 12,321.
  game.account.sOtherGuildPVPGuildData->nTotalGetScore = points;
  Net::SendPacket_GuildPVP_SyncData(0, 0);
  game.Settle();
  EXPECT_TRUE(game.Shows(Format("{0:#,0}", points)));
}

TEST(GuildWar, ItsNewsShowsTheEnemiesAgain) {
  WarGame game;
  game.StartWar();
  const auto showsEnemies = [&] { return game.At(inField + "enemyBG")->ActiveInHierarchy(); };
  game.Touch(inField + "sideButton");
  EXPECT_FALSE(showsEnemies());
  Net::SendPacket_GuildPVP_SyncData(0, 0);
  game.Settle();
  EXPECT_TRUE(showsEnemies());
}

/// Whoever looks at an enemy sees what the others have done meanwhile.
TEST(GuildWar, ItsScoreComesWithTheNextTap) {
  constexpr std::int32_t awhile = 300;
  WarGame game;
  game.StartWar();
  // Empties the list of requests made so far, so the next check sees only those sent while time
  // passes. Waiting alone must not cause a sync; the tap afterwards has to.
  game.server.TakeRequests();
  game.Pass(awhile);
  EXPECT_THAT(game.server.TakeRequests(), testing::Not(testing::Contains(PacketProtocol::CI_GuildPVP_SyncData)));
  for (const auto& enemy : game.account.lOtherGuildPVPUserDatas->Datas) enemy->nAllTotalHPGauge = 50;
  game.Touch(inField + "recommendText");
  game.Back();
  EXPECT_EQ(game.TextOf(inField + "totalText"), std::to_string(game.account.sMyGuildPVPGuildData->nTotalGetScore));
}

/// Its points cover the lobby and take no tap at first. Whatever the player opens meanwhile, he comes back to a lobby
/// that he can use, with all points counted.
TEST(GuildWar, TheLobbyIsOpenWheneverThePointsOfAnAttackWereLeft) {
  constexpr std::int32_t points = 700, ofTheAttack = 100;
  WarGame game;
  game.StartWar();
  game.account.sMyGuildPVPGuildData->nTotalGetScore = points;
  const auto panel = [&] { return game.Reachable(inField + "resultPanel"); };
  // Says how many seconds to wait before the player opens another screen. For "while they close",
  // the panel is awaited, 2.5 seconds run, it is tapped, and 0.3 seconds later the options open.
  struct Moment {
    const char* name;
    float afterShowing, afterTap;  // below 0: it hasn't come so far
  };
  for (const Moment& moment : {Moment{"before they show", -1, -1},
                               {"before they take a tap", 0.5f, -1},
                               {"before the tap", 2.5f, -1},
                               {"while they close", 2.5f, 0.3f},
                               {"while the bars grow", 2.5f, 1.5f}}) {
    SCOPED_TRACE(moment.name);
    game.Back();
    PreLocalStatus::g_SelectStageInfo.sLastGuildPVPAttackResultData = {50, ofTheAttack, 0};
    game.Tap(game.Reachable("KxGameScreen_Guild_Lobby/War"));
    ASSERT_TRUE(game.Await([&] { return game.Top() == game.field; }, 10));
    if (moment.afterShowing > 0) {
      ASSERT_TRUE(game.Await([&] { return panel() != nullptr; }, 10));
      game.Run(moment.afterShowing);
    }
    if (moment.afterTap > 0) {
      game.Tap(panel());
      game.Run(moment.afterTap);
    }
    // Opens another screen over the field at the chosen moment. When it closes, the panel must be
    // gone, the board must take touches and the text must show the final total, not a number on
    // its way there.
    Screens::AddScreen("KxGameScreen_Option");
    game.AwaitTop("KxGameScreen_Option");
    game.Back();
    game.Run(1);
    ASSERT_EQ(game.Top(), game.field);
    EXPECT_FALSE(panel());
    EXPECT_TRUE(game.Reachable(inField + "Board"));
    EXPECT_EQ(game.TextOf(inField + "totalText"), std::to_string(GuildWar::ScoreOf(GuildWar::Allies).total));
  }
}
}  // namespace GuildWarWalks
