#include <string>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "modes/guildwar/GuildWarRules.h"
#include "net/records/Friends.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "standin/Account.h"
#include "tests/modes/versus/VersusGame.h"

using UtilFunction::GetNowGmTimeSecond;

namespace GuildWarWalks {
const std::string field = "KxGameScreen_GuildPVP_Lobby", inField = field + "/";

void FindWar(VersusGame& game) {
  game.StartInGuild(_tagGUILDAUTHORITY::MASTER);
  game.Touch("KxGameScreen_Guild_Lobby/War");
  game.Look(game.Top());
  game.Touch("m_FindBtnPanel");
  if (game.Reachable("OpTypedPopup/Yes")) game.Touch("OpTypedPopup/Yes");
  ASSERT_TRUE(game.Await([&] { return game.Top() == "KxGamePopup_GuildPVP_Match"; })) << game.Top();
  game.Look(game.Top());
  game.Touch("KxGamePopup_GuildPVP_Match/Ok");
  ASSERT_EQ(game.Top(), field);
}

TEST(GuildWar, GoesThroughItsPhasesWhileItsScreenIsOpen) {
  VersusGame game;
  ASSERT_NO_FATAL_FAILURE(FindWar(game));
  game.Look("war_ready");
  const std::string ready = game.TextOf(inField + "statusText"), defence = "KxGameScreen_GuildPVP_Defense/";

  const auto leader = [&] {
    return game.account.sMyGuildPVPUserData->mGuildPVPDeckData->GetData(GuildWar::placedDeck)->aSlotHeroHSN;
  };
  const auto before = leader();
  game.Touch(inField + "defenseButton");
  game.Look(game.Top());
  game.Touch({defence + "listChoiceHero/deckHeroCard", defence + "Towers"});
  game.Look("war_towers");
  game.Touch(defence + "okButton");
  EXPECT_NE(leader(), before);
  if (game.Top() != field) game.Back();

  game.Pass(600);
  game.Run(8);
  game.CloseNotices();
  game.Look("war_fought");
  EXPECT_NE(game.TextOf(inField + "statusText"), ready);
  game.Visit(inField + "reportButton", "KxGamePopup_GuildPVP_BattleReport");

  game.Pass(DataMain_Config::GetConfigInt("c_guildwar_alltime") -
            DataMain_Config::GetConfigInt("c_guildwar_endwaittime") -
            (GetNowGmTimeSecond() - game.account.sMyGuildPVPGuildData->tStartTime) + 5);
  EXPECT_TRUE(game.Await([&] { return game.Top() == "KxGamePopup_GuildPVP_End"; }, 20)) << game.Top();
  game.Run(2);
  game.Look("war_end");
}

TEST(GuildWar, AnAttackIsScored) {
  VersusGame game;
  ASSERT_NO_FATAL_FAILURE(FindWar(game));
  game.Pass(DataMain_Config::GetConfigInt("c_guildwar_readytime") +
            DataMain_Config::GetConfigInt("c_guildwar_calctime"));
  game.Run(8);
  game.CloseNotices();
  if (game.At(inField + "allyBG")->Active()) game.Touch(inField + "sideButton");
  game.Run(1);
  game.Touch(inField + "warSlotImg");
  game.Look(game.Top());
  game.Touch("m_AttackBtn");
  game.Touch({"HeroItem_000", "HeroItem_001"});
  game.Look("war_start");
  game.Visit("ChooseTower", "KxGamePopup_GuildPVP_Tower");
  game.Touch("StartBtn");
  if (game.Reachable("OpTypedPopup/Yes")) game.Touch("OpTypedPopup/Yes");
  ASSERT_TRUE(game.Fight("war_fight"));
  EXPECT_EQ(game.account.lGuildPVPBattleRecordDatas->Datas.back()->nAttackerCSN, Account::character);
}
}  // namespace GuildWarWalks
