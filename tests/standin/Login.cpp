/*
 * Sends the login requests as the client does and checks that the answers can be read to their
 * last byte. Ask sends a packet, waits for its answer and takes off the result code; PreLogin and
 * PostLogin write the two requests, and Read decodes the records into UserData. Reading has to
 * keep the order of the answer, since a record read out of turn would take the bytes of another.
 * The last two tests look at the account instead, at what a login does to quest counters and to
 * the language of texts.
 */
#include "data/quest/DataQuest_Achievement.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Banners.h"
#include "net/records/BossRaid.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroStats.h"
#include "net/records/Heroes.h"
#include "net/records/Mail.h"
#include "net/records/Missions.h"
#include "net/records/PlayTime.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/records/Tutorials.h"
#include "net/wire/PacketProtocol.h"
#include "standin/world/QuestLedger.h"
#include "support/ServerHarness.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace {
/// The fields of a login answer, in the order that the client reads them.
template <class... Records>
void Read(InPacket& answer, const Records&... records) {
  (records->DecodeData(answer), ...);
}

/// Sends and waits; the answer with its result code read.
std::optional<InPacket> Ask(ServerHarness& app, OutPacket request) {
  std::optional<InPacket> answer;
  // Read here because the request is moved away below.
  const auto type = static_cast<EINTERCLIENT>(request.packetType);
  // The packet is copied, as the answer is used after the handler has returned.
  Net::AddPacketHandler(type, [&](InPacket& iPacket) { answer.emplace(iPacket); });
  app.Pause();
  EXPECT_TRUE(Net::SendPacket(std::move(request), type));
  EXPECT_TRUE(app.RunUntil([&] { return answer.has_value(); }));
  // The first handler refers to a local variable, so an empty one takes its place before this
  // function returns.
  Net::AddPacketHandler(type, [](InPacket&) {});
  // Takes the result code off, so that callers go on with the first field behind it.
  EXPECT_EQ(answer->Decode4(), 0);
  return answer;
}

// The first of two logins. After the result code its answer begins with the account's number, or
// with 0 while there is no account.
OutPacket PreLogin() {
  OutPacket request(CI_PreLogin);
  request.EncodeStr("jp");
  for (const std::int32_t number : {2, 2000121, 1}) request.Encode4(number);
  for (const char* text : {"device", "device", "", ""}) request.EncodeStr(text);
  request.Encode4(1);  // the terms were agreed to just now
  request.Encode4(0);
  return request;
}

// The second login, whose answer brings the whole session. It repeats the three numbers and the
// device texts of the first, without the fields around them.
OutPacket PostLogin() {
  OutPacket request(CI_PostLogin);
  for (const std::int32_t number : {2, 2000121, 1}) request.Encode4(number);
  for (const char* text : {"device", "device"}) request.EncodeStr(text);
  return request;
}
}  // namespace

TEST(Login, ANewAccountBeginsWithItsCharacter) {
  // With true the harness starts without an account, as the 0 in the first answer shows.
  ServerHarness app(true);
  EXPECT_EQ(Ask(app, PreLogin())->Decode4(), 0);
  OutPacket create(CI_NewCharacter);
  for (const std::int32_t number : {2, 1}) create.Encode4(number);
  for (const char* text : {"account", "device", "device", "model", "system"}) create.EncodeStr(text);
  // The options go last and in their own encoding, behind the plain fields.
  UserData::sOptionData->EncodeData(create);
  Ask(app, std::move(create));

  // The same request again, which now has to find the account that was just made.
  InPacket answer = *Ask(app, PreLogin());
  EXPECT_EQ(answer.Decode4(), Account::number);
  Read(answer, UserData::sOptionData, UserData::dHeroBookDatas, UserData::dHeroCollectionQuestDatas,
       UserData::sMyHeroAccountStat, UserData::dInventoryDatas, UserData::dStageClearGrades, UserData::dHeroDrawDatas,
       UserData::dMyHeroCostumeListDatas);
  // A record missing from the list above would leave its bytes here.
  EXPECT_EQ(answer.BytesAvalable(), 0);
  // The byte count alone wouldn't show that anything arrived, so the numbers of records are held
  // against those of the account.
  EXPECT_EQ(UserData::dInventoryDatas->Datas.Count(), app.account.dInventoryDatas->Datas.Count());
  EXPECT_EQ(UserData::dStageClearGrades->Datas.Count(), app.account.dStageClearGrades->Datas.Count());
}

TEST(Login, TheWholeSessionComesInOneAnswer) {
  ServerHarness app;
  InPacket answer = *Ask(app, PostLogin());

  answer.DecodeStr();  // another server for this session
  answer.Decode4();
  EXPECT_EQ(answer.Decode4(), Account::number);
  EXPECT_EQ(answer.Decode4(), Account::character);
  for (int flag = 0; flag < 3; ++flag) answer.Decode4();
  // All these arguments are evaluated before the first record is decoded. They are references to
  // the pointers, so the guild and the war user whose members are named here must already exist
  // when the call begins.
  Read(answer, UserData::sCharacterData, UserData::sTicketData, UserData::sGuildData, UserData::mMyGuildDungeonDatas,
       UserData::dHeroDatas, UserData::dStageClearAreaProgressDatas, UserData::dFriendDatas, UserData::dOnceQuestDatas,
       UserData::dDailyQuestDatas, UserData::dWeeklyQuestDatas, UserData::dOnceQuestValueDatas,
       UserData::dDailyQuestValueDatas, UserData::dWeeklyQuestValueDatas, UserData::dChallengeMissionDatas,
       UserData::sLastBattleData, UserData::lRiftDungeonDatas, UserData::lTutorialCompleteDatas,
       UserData::dSpecialDungeonTicketDatas, UserData::dRequestMissionDatas, UserData::dRiftDungeonAlarmDatas,
       UserData::dChatUserBlockDatas, UserData::lGMEventDatas, UserData::lBannerDatas, UserData::lNoticeDatas,
       UserData::sArenaData, UserData::mGuardTowerDatas, UserData::m_mArenaWeekRewardInventoryDatas,
       UserData::sMyGuildPVPUserData->mGuildPVPDeckData, UserData::dShopBuyDatas, UserData::sGuildData->dShopBuyDatas,
       UserData::lSilverStoreDatas, UserData::sCapsuleMachineData, UserData::sEventGachaData, UserData::sEventBingoData,
       UserData::sEventMarbleData, UserData::sEventDravelPassData, UserData::sEventSnowData,
       UserData::lEventTournamentDatas, UserData::lEventTournamentCharDatas, UserData::lPromotionMissionData);
  // The server's time stands between the records. A minute is allowed for what passes during the
  // exchange.
  EXPECT_NEAR(answer.Decode4(), Account::Now(), 60);
  Read(answer, UserData::dBestPlayTimeDatas, UserData::sMyGuildPVPUserData, UserData::sMyGuildPVPGuildData,
       UserData::sMyGuildPVPMatchData, UserData::sTowerStageData);
  EXPECT_EQ(answer.Decode4(), 0);  // no tower season before this one
  Read(answer, UserData::dBossRaidDeckUseDatas, UserData::sIndicatorData);
  EXPECT_EQ(answer.BytesAvalable(), 0);

  EXPECT_NE(UserData::SessionKey, 0);
  EXPECT_GE(UserData::dHeroDatas->Datas.Count(), 6);
  // The character names his defender by serial, so finding him shows that the character and the
  // hero list fit together.
  const Ptr<HeroData> leader = UserData::dHeroDatas->GetData(UserData::sCharacterData->DefenderHero);
  ASSERT_TRUE(leader);
  EXPECT_EQ(leader->dRuneDatas->Datas.Count(), 6);
  EXPECT_GT(leader->SkillID[0], 0);
  constexpr std::int32_t arenaDefence = 60001;
  const Ptr<DeckData> defence = UserData::sCharacterData->mStageDeckData->GetData(arenaDefence);
  // Each of the four heroes in the arena defence has to arrive locked, and his serial must lead to
  // a hero in the list.
  for (std::size_t slot = 0; slot < 4; ++slot)
    EXPECT_EQ(UserData::dHeroDatas->GetData(defence->aSlotHero[slot].nSlotHSN)->Lock, 1) << slot;
}

TEST(Login, AWonStageCountsForTheQuestsThatCameLater) {
  constexpr std::int32_t winLastStage = 4076;
  ServerHarness app;
  app.account.dOnceQuestValueDatas->Datas.Clear();  // as in an older game
  // The first login has to make up for the missing counter. The second finds it there and must not
  // count the same victory again, so the number is 1 both times.
  for (int login = 0; login < 2; ++login) {
    Ask(app, PostLogin());
    const auto quest = DataQuest_Achievement::Instance()->GetResource(winLastStage);
    EXPECT_EQ(QuestLedger::CounterOf(app.account, *quest).Count, 1);
  }
}

TEST(Login, WhatTheWorldHasWrittenComesInThePlayersLanguage) {
  ServerHarness app;
  // Compares UTF-16 units with bytes. A kana takes one unit but three bytes in UTF-8, while plain
  // ASCII takes as many units as bytes. An empty text counts as not translated, as 0 isn't less
  // than 0.
  const auto isTranslated = [](const std::string& text) { return Utf16Length(text) < std::ssize(text); };
  // Sets the language before the login, since it is the login that has to bring the texts into it.
  // Mails and the guilds' messages and notices are collected in a fixed order, so two results can
  // be compared as a whole.
  const auto logIn = [&](SystemLanguage language) {
    app.account.sOptionData->Language = static_cast<std::int32_t>(language);
    Ask(app, PostLogin());
    std::vector<std::string> texts;
    for (const Ptr<MailData>& mail : app.account.lMailDatas->Datas) texts.push_back(mail->Context);
    for (const auto& [serial, guild] : app.account.mRecommendGuildData->Datas)
      texts.insert(texts.end(), {guild->Message, guild->sGuildNotice});
    return texts;
  };
  const std::vector<std::string> english = logIn(SystemLanguage::English);
  // Without any text the comparison at the end would hold with nothing compared.
  ASSERT_FALSE(english.empty());
  for (const std::string& text : logIn(SystemLanguage::Japanese)) EXPECT_TRUE(isTranslated(text)) << text;
  // Going back has to restore the very same texts, so the Japanese ones may not have replaced them
  // for good.
  EXPECT_EQ(logIn(SystemLanguage::English), english);
}
