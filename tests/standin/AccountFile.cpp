/*
 * Follows a player's account through its file: what a save writes, what the next start reads, and
 * what happens when the file is damaged, gone or can't be written. FromFile plays the next start,
 * so most tests save through the harness's account, do something to the file, and look at the
 * account that comes back. Beside the file stand its relatives: ".new" while writing, ".last" for
 * the save before, ".damaged" for what couldn't be read. The last tests guard the format itself,
 * with a stored account and with the source text of the class.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <regex>

#include "engine/base/Files.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Mail.h"
#include "net/records/Missions.h"
#include "net/records/PlayTime.h"
#include "net/records/Quests.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/requests/Hero.h"
#include "net/wire/PacketProtocol.h"
#include "standin/Account.h"
#include "standin/Habits.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/Players.h"
#include "support/ServerHarness.h"

namespace {
/// The account of the next start.
Account FromFile(const std::string& file) {
  Account account(true);
  // The path has to stand before Begin, which does the reading. Begin may also change the disk: it
  // puts an unreadable file aside, and brings a missing one back from its copy.
  account.file = file;
  account.Begin();
  return account;
}
}  // namespace

TEST(AccountFile, HasWhatWasDoneBeforeTheAnswerLeaves) {
  Habits::serials.TakeFirstWay();
  Habits::notices.TakeFirstWay();
  ServerHarness app;
  const std::string file = app.account.file = app.Home() + "/account";
  const std::int32_t hsn = app.account.sCharacterData->DefenderHero;
  // The connection is cut in place of an answer, so a file that appears was written without the
  // client having heard anything.
  app.server.Misbehave(PacketServer::Fault::HangUp);
  Net::SendPacket_HeroLock(hsn, 1);
  // The file is written while the harness runs, so it has to be awaited; without it the next start
  // would only give a new account.
  ASSERT_TRUE(app.Await([&] { return Files::Exists(file); }));

  Account next = FromFile(file);
  EXPECT_TRUE(next.isRegistered);
  EXPECT_EQ(next.Hero(hsn)->Lock, 1);
  EXPECT_EQ(next.Amount(_tagITEMID::SILVER), app.account.Amount(_tagITEMID::SILVER));
  // Both accounts are asked for a serial once, so they stay alike for the comparison of their
  // files below.
  EXPECT_EQ(next.NewSerial(), app.account.NewSerial());
  // The loaded account goes to a second file. Equal bytes then cover whatever is saved, not just
  // the few values compared above.
  next.file = file + "2";
  next.Save();
  app.account.Save();
  EXPECT_EQ(Files::Read(file + "2"), Files::Read(file)) << "nothing is lost on the way";
}

TEST(AccountFile, FromEarlierNamesItsPlayersAsTheyAreNamedElsewhere) {
  constexpr std::int32_t adventurer = 3501;
  ServerHarness app;
  app.account.file = app.Home() + "/account";
  // This name is saved with the guild, so finding World::NameOf's name afterwards shows that the
  // saved one was replaced.
  World::GuildOf(app.account, adventurer)->GetGuildMemberData(adventurer)->Name = "Fernbow";
  app.account.Save();
  const Account next = FromFile(app.account.file);
  EXPECT_EQ(World::GuildOf(next, adventurer)->GetGuildMemberData(adventurer)->Name, World::NameOf(adventurer));
}

TEST(AccountFile, FromEarlierHasItsHeroesInTheBookAsTheyAre) {
  ServerHarness app;
  app.account.file = app.Home() + "/account";
  HeroDatas& heroes = *app.account.dHeroDatas;
  // Both pointers are taken before the map changes: once the second hero is removed, it is held by
  // this pointer until the storage has it.
  const Ptr<HeroData> hero = heroes.Datas.At(0).second, stored = heroes.Datas.At(1).second;
  // The grades are set directly and the book is not touched, so its 6 has to come from the save or
  // the next start. One hero is in storage, since the book counts those as well.
  hero->StarGrade = stored->StarGrade = 6;
  heroes.Datas.Remove(stored->HSN);
  app.account.dHeroStorageDatas->Datas.Set(stored->HSN, stored);
  app.account.Save();
  const Account next = FromFile(app.account.file);
  for (const std::int32_t kind : {hero->HeroID, stored->HeroID})
    EXPECT_EQ(next.dHeroBookDatas->GetData(kind)->HighGrade, 6);
}

TEST(AccountFile, ThatCantBeReadIsPutAside) {
  ServerHarness app;
  const std::string file = app.account.file = app.Home() + "/account";
  // There is one save only, so no earlier copy exists that the next start could go on from.
  app.account.Save();
  const std::string whole = *Files::Read(file);
  std::string flipped = whole;
  // Flipping one bit always changes the byte but leaves the length as it was, so only a check of
  // the contents can notice it.
  flipped[flipped.size() / 2] ^= 1;
  // Cut short, changed and empty: each is put aside under the next free name, so an earlier
  // damaged file is not overwritten.
  const std::pair<std::string, const char*> cases[] = {
      {whole.substr(0, 500), ".damaged"}, {flipped, ".damaged2"}, {"", ".damaged3"}};
  for (const auto& [bytes, aside] : cases) {
    Files::WriteWhole(file, bytes);
    Account next = FromFile(file);
    // Saving comes before the checks, to show that the new account's file leaves the one put aside
    // alone.
    next.Save();
    EXPECT_FALSE(next.isRegistered);
    EXPECT_EQ(Files::Read(file + aside), bytes);
    EXPECT_TRUE(app.Logged(file + aside));
  }
}

/// One damaged byte costs the last step, not the game.
TEST(AccountFile, GoesOnFromTheCopyBeforeIt) {
  ServerHarness app;
  const std::string file = app.account.file = app.Home() + "/account";
  const std::int32_t crystals = app.account.Amount(_tagITEMID::GEM);
  // With N crystals at first, the first save holds N and the second N + 100, while the first
  // becomes the copy. The last 100 are never saved. Once the newer file is damaged, the next start
  // therefore has N.
  for (int step = 0; step < 2; ++step) {
    app.account.Save();
    app.account.Give(_tagITEMID::GEM, 100);
  }
  std::string bytes = *Files::Read(file);
  bytes[bytes.size() / 2] ^= 1;
  Files::WriteWhole(file, bytes);
  Account next = FromFile(file);
  EXPECT_TRUE(next.isRegistered);
  EXPECT_EQ(next.Amount(_tagITEMID::GEM), crystals);
  EXPECT_THAT(next.notices, testing::ElementsAre("System_Account_Restored"));
  Files::MakeFolder(file + ".new");  // in the way of the next save
  next.Give(_tagITEMID::GEM, 1);
  next.Save();
  // The failed save has left the disk as it was: the crystal given just before is not there.
  EXPECT_EQ(FromFile(file).Amount(_tagITEMID::GEM), crystals);
  EXPECT_TRUE(app.Logged("can't write"));
  // With the way free again the same account can be saved, and the start after that has no
  // restoration left to tell of.
  std::filesystem::remove(file + ".new");
  next.Save();
  EXPECT_TRUE(FromFile(file).notices.empty());
  EXPECT_TRUE(app.Logged("the copy before it is used"));
}

/// Its file may miss in a copied folder, or a start was cut off that had just put a damaged one aside.
TEST(AccountFile, ThatIsGoneComesBackFromTheCopy) {
  ServerHarness app;
  const std::string file = app.account.file = app.Home() + "/account";
  const std::int32_t crystals = app.account.Amount(_tagITEMID::GEM);
  for (int step = 0; step < 2; ++step) {
    app.account.Save();
    app.account.Give(_tagITEMID::GEM, 100);
  }
  // As above, the copy holds the amount from before both gifts.
  std::filesystem::remove(file);
  Account next = FromFile(file);
  EXPECT_TRUE(next.isRegistered);
  EXPECT_EQ(next.Amount(_tagITEMID::GEM), crystals);
  EXPECT_THAT(next.notices, testing::ElementsAre("System_Account_Restored"));
  EXPECT_TRUE(app.Logged("is gone"));
  EXPECT_EQ(FromFile(file).Amount(_tagITEMID::GEM), crystals) << "it is safe before the next save";

  // The start had put the file back, so it is removed once more. A save that finds no file has
  // nothing to make a new copy from, and must not give up the old one.
  std::filesystem::remove(file);
  next.Give(_tagITEMID::GEM, 1);
  next.Save();
  EXPECT_TRUE(Files::Exists(file + ".last")) << "it was all there was";

  std::filesystem::remove(file);
  // Now neither file can be used, so a new account begins and the player is told of the loss.
  Files::WriteWhole(file + ".last", "damaged");
  next = FromFile(file);
  EXPECT_THAT(next.notices, testing::ElementsAre("System_Account_Lost"));
  // Two saves are needed: the second turns the first into the copy, which would overwrite the
  // damaged bytes if they still lay under ".last".
  for (int save = 0; save < 2; ++save) {
    next.Give(_tagITEMID::GEM, 1);
    next.Save();
  }
  EXPECT_EQ(Files::Read(file + ".damaged"), "damaged") << "the player was told that it is kept";
  EXPECT_TRUE(app.Logged(file + ".damaged"));
}

TEST(AccountFile, TellsOnceThatItCantBeSaved) {
  ServerHarness app;
  app.account.file = app.Home() + "/account/in/a/file";
  // An ordinary file has the name of the first folder in the path, so the folders below it can't
  // be made.
  Files::WriteWhole(app.Home() + "/account", "in the way");
  // Three saves fail, but the notice is given once.
  for (int save = 0; save < 3; ++save) app.account.Save();
  EXPECT_THAT(app.account.notices, testing::ElementsAre("System_Storage_Fault"));
  app.account.file = app.Home() + "/elsewhere";
  app.account.Save();
  EXPECT_TRUE(FromFile(app.account.file).isRegistered) << "it is tried again, and nothing is lost";
  EXPECT_TRUE(app.Logged("can't make the folder"));
}

TEST(AccountFile, TellsThatNothingIsSavedWhereADamagedOneStays) {
  ServerHarness app;
  // 250 characters still fit into the 255 that common file systems allow for a name, but
  // ".damaged" would make it 258, so the file can't be put aside.
  const std::string file = app.Home() + "/" + std::string(250, 'a');  // no longer name is possible
  Files::WriteWhole(file, "damaged");
  EXPECT_THAT(FromFile(file).notices, testing::ElementsAre("System_Account_Lost", "System_Storage_Fault"));
  // What couldn't be moved must not be overwritten either.
  EXPECT_EQ(Files::Read(file), "damaged");
  EXPECT_TRUE(app.Logged("nothing is saved"));
}

TEST(AccountFile, ANewcomerFindsHisStartingSetInTheMail) {
  ServerHarness app(true);
  EXPECT_TRUE(app.account.dInventoryDatas->Datas.Empty()) << "his client would not learn of it";
  EXPECT_GE(app.account.dHeroDatas->Datas.Count(), 1);
  EXPECT_THAT(app.account.lMailDatas->Datas, testing::Contains(testing::Truly([](const Ptr<MailData>& mail) {
                return mail->ItemID == static_cast<std::int32_t>(_tagITEMID::GEM);
              })));
}

/// A player's account after some weeks, as his game has saved it; of longer lists only the beginning is left.
TEST(AccountFile, OfAnEarlierPlayerIsReadAsItWasSaved) {
  SCOPED_TRACE(
      "The fields of a record have changed, and with this program every player loses his saved game, or finds wrong "
      "things in it. Give the file a new heading in standin/AccountFile.cpp, and read those with the old one in their "
      "old form. tests/standin/account-1 stays as it is.");
  ServerHarness app;
  const std::string file = app.Home() + "/account";
  // If the stored account can't be found, an empty file is written instead. That counts as
  // damaged, so the check of the notices below reports it.
  Files::WriteWhole(file, Files::Read(SOURCE_FOLDER "/tests/standin/account-1").value_or(""));
  const Account account = FromFile(file);
  // The test stops here on a notice, since the lines below reach into records that a new account
  // need not have.
  ASSERT_THAT(account.notices, testing::IsEmpty());

  const HeroData& hero = *account.Hero(126);
  const RuneData& rune = *hero.dRuneDatas->Datas.At(5).second;
  const Ptr<GuildPVPUserData> enemy = account.lOtherGuildPVPUserDatas->Datas.at(0);
  // Each row has a label for the failure message, the value read and the value that was saved. The
  // rows reach into many kinds of record, down to one option of one rune, because a changed record
  // may spoil only its own part.
  const struct {
    const char* what;
    std::int32_t is, was;
  } numbers[] = {{"the highest stage", account.sCharacterData->StageClear, 102503},
                 {"entries into raids", account.sCharacterData->EnterBossRaid, 1},
                 {"silver", account.Amount(_tagITEMID::SILVER), 252895},
                 {"action points", account.sTicketData->AP, 130},
                 {"the hero's level", hero.Level, 60},
                 {"his last skill", hero.SkillID[3], 101640},
                 {"his last rune's main option", rune.RuneMainOptionParam, 105},
                 {"its last option", rune.dRuneOptionDatas->Datas.At(3).second->Param, 11},
                 {"the gift in a mail", account.lMailDatas->Datas.at(1)->ItemID, 988001},
                 {"stars of a stage", account.dStageClearGrades->GetData(100101)->nTotalStar, 3},
                 {"its best time", account.dBestPlayTimeDatas->GetData(100101)->nBestPlayTime, 20700},
                 {"a quest's count", account.dOnceQuestValueDatas->GetData("911|0|0|0|0")->Count, 26},
                 {"a challenge's goal", account.dChallengeMissionDatas->Datas.At(3).second->nRequire, 10},
                 {"the tower's floor", account.sTowerStageData->nTowerNormalFloor, 100},
                 {"a defender's level", enemy->sHeroData->Datas.At(0).second->sHeroData->Level, 60},
                 {"his tower's place", enemy->mGuildPVPDeckData->Datas.At(0).second->aSlotTowerPos[1], 11}};
  for (const auto& [what, is, was] : numbers) EXPECT_EQ(is, was) << what;
  EXPECT_EQ(account.sGuildData->GuildName, "Ember Guard");

  // He has another name, and quiet nights: all else is as for who begins today.
  OptionData options;
  options.Language = OptionData::English;
  options.ChangeName = 1;
  options.PushNight = 0;
  // Comparing the encoded form covers each field that is written without naming it. The packet's
  // type is the same on both sides, so it makes no difference.
  const auto bytes = [](const OptionData& record) {
    OutPacket out(PacketProtocol::CI_Init);
    record.EncodeData(out);
    return std::vector(out.Written().begin(), out.Written().end());
  };
  EXPECT_TRUE(bytes(*account.sOptionData) == bytes(options))
      << "his options. If only a default has changed, nothing is lost: set the old one above";
}

TEST(AccountFile, KnowsEveryMemberOfTheAccount) {
  const std::string header = *Files::Read(SOURCE_FOLDER "/standin/Account.h");
  const std::string list = *Files::Read(SOURCE_FOLDER "/standin/AccountFile.cpp");
  // The part of the source between the two markers lists the members that are left out on purpose.
  // "Not kept:" has to stand before Account::Members, or the length comes out wrong.
  const std::string notKept =
      list.substr(list.find("Not kept:"), list.find("void Account::Members") - list.find("Not kept:"));
  // Matches a line indented by exactly two blanks, with a type, names and a semicolon; a method
  // fails on its parenthesis. From "  bool isNew = false;" the second pattern takes isNew and
  // false, which is why "false" is let through below.
  const std::regex member(R"(^  (?!static|using|template|explicit)[\w:]+(?:<.*>)? ([\w, =]+);.*)"),
      name(R"([a-zA-Z]\w*)");
  for (const std::string_view view : Split(std::string_view(header).substr(header.find("class Account {")), '\n')) {
    // The match keeps iterators into the string it was made from, so the line needs a string that
    // lives as long as the match is used.
    const std::string line(view);
    std::smatch found;
    if (!std::regex_match(line, found, member)) continue;
    for (std::sregex_iterator at(found[1].first, found[1].second, name), end; at != end; ++at)
      EXPECT_TRUE(at->str() == "false" || ::Contains(list, "KEEP(" + at->str() + ")") || ::Contains(notKept, at->str()))
          << at->str();
  }
}
