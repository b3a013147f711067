/*
 * Serves the page of a hero's statistics: recommended runes and main options, which are made up by
 * formula, and the messages of players, which are kept per hero in the account. MessagesOn is the
 * way to these messages and fills a hero's list at the first look, so the requests may come in any
 * order. Write keeps the player to one message per hero, Info returns it, and Like changes the
 * counts of any message in the list.
 */
#include "net/records/HeroStats.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "standin/Answers.h"
#include "standin/world/Phrases.h"

namespace {
using namespace PacketProtocol;
// The first marks a message list that isn't filtered by language; the other two are the values of
// an appraisal that Like acts on.
constexpr std::int32_t allLanguages = 1000, like = 1, report = 2;

/// What other players have said before this one looks.
Ptr<HeroStatsMessageDatas> FirstMessages(Account& account, std::int32_t heroID) {
  constexpr std::int32_t firstWriter = 9001, day = 24 * 60 * 60;
  constexpr std::pair<const char*, const char*> opinions[] = {
      {"Marlowe", "Carried me through the Deepwood. Give speed first, the rest follows."},
      {"Isaura",
       "Plain until awakened. After that I never left the gate without this one, and the skills are worth "
       "every fairy that you can spare."},
      {"Tobin", "Give this one six good runes before you judge."},
      {"Wrendale", "Better in the arena than people think."},
      {"Halvard", "Three copies in a week and still no regrets."}};
  const auto messages = Make<HeroStatsMessageDatas>();
  // Takes three neighbours from the five opinions, starting at the hero's number and wrapping
  // round. Hero 13 starts at 13 % 5 = 3 and so gets writers 3, 4 and 0.
  for (std::int32_t k = 0; k < 3; ++k) {
    // Clients may ask for any number, below 0 too.
    const auto writer = static_cast<std::int32_t>((static_cast<std::uint32_t>(heroID) + k) % std::size(opinions));
    const auto message = Make<HeroStatsMessageData>();
    message->nSN = account.NewSerial();
    message->nCSN = firstWriter + writer;
    // The player's own language, so that these messages also pass the language filter in HeroStats
    // when the client asks for it.
    message->nLanguageCode = account.sOptionData->Language;
    message->sName = opinions[writer].first;
    message->sContents = World::InPlayersLanguage(account, opinions[writer].second);
    // Levels run from 24 to 52 by writer, likes fall with the position (31, 15, 10), and the
    // messages are one, two and three days old.
    message->nAccountLevel = 24 + 7 * writer;
    message->nLikeCount = 31 / (k + 1);
    message->tWriteTime = Account::Now() - (k + 1) * day;
    messages->Datas.Set(message->nSN, message);
  }
  return messages;
}

// A hero not asked for before has a null entry, which is filled here and then kept. The result
// refers to the stored list, so what Write and Like do to it is still there at the next request.
HeroStatsMessageDatas& MessagesOn(Account& account, std::int32_t heroID) {
  Ptr<HeroStatsMessageDatas>& messages = account.heroMessages[heroID];
  if (!messages) messages = FirstMessages(account, heroID);
  return *messages;
}
/// None when the player has written none.
Ptr<HeroStatsMessageData> MessageOfPlayer(Account& account, std::int32_t heroID) {
  // Finding the first is enough, because Write removes the player's earlier message before it adds
  // a new one.
  for (const auto& [serial, message] : MessagesOn(account, heroID).Datas)
    if (message->nCSN == Account::character) return message;
  return {};
}

void HeroStats(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t heroID = request.Decode4(), language = request.Decode4();
  HeroRecommendRuneStatsDatas runes;
  runes.nTopRankTotalCount = runes.nTopRankTotalHighCount = 100;
  for (std::int32_t type = 1; type <= 3; ++type) {
    const auto rune = Make<HeroRecommendRuneStatsData>();
    rune->nRuneType = rune->nRank = type;
    // Gives 60, 30 and 20 for the three rune types, so the counts agree with the ranks.
    rune->nCount = rune->nHighCount = 60 / type;
    runes.Datas.Set(type, rune);
  }
  HeroRecommendRuneStatsMainOpDatas options;
  constexpr std::int32_t speed = 570, attack = 540, health = 520;  // families of main options
  // Slots 2 and 4 get the same advice for all heroes. Slot 6 goes by the hero's number: attack for
  // an even one such as 12, health for an odd one such as 13.
  for (const auto& [slot, family] : {std::pair(2, speed), {4, attack}, {6, heroID % 2 == 0 ? attack : health}}) {
    const auto option = Make<HeroRecommendRuneStatsMainOpData>();
    option->nRuneSlot = slot;
    option->nMainOpIndex = family;
    option->nCount = option->nHighCount = 1;
    options.Datas.push_back(option);
  }
  // `all` is a copy of the list, so its language mark doesn't reach the stored one.
  HeroStatsMessageDatas all = MessagesOn(account, heroID), ofLanguage;
  all.nLanguage = allLanguages;
  ofLanguage.nLanguage = language;
  for (const auto& [serial, message] : all.Datas)
    if (message->nLanguageCode == language) ofLanguage.Datas.Set(serial, message);
  answer.Encode4(heroID);
  answer.Encode4(language);
  answer.Encode1(1);
  // The messages in the language asked for go before the full list. Both have the same type, so
  // swapping them would compile and still send them wrongly.
  answer(runes)(options)(ofLanguage)(all);
}

void Write(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t heroID = request.Decode4();
  const auto message = Make<HeroStatsMessageData>();
  message->nSN = account.NewSerial();
  message->nCSN = Account::character;
  message->nLanguageCode = request.Decode4();
  message->sName = request.DecodeStr();
  message->nAccountLevel = request.Decode4();
  message->sContents = request.DecodeStr();
  message->tWriteTime = Account::Now();
  // The search has to come before the new message is stored, since both carry the player's number
  // and it could find the new one.
  const Ptr<HeroStatsMessageData> before = MessageOfPlayer(account, heroID);
  if (before) MessagesOn(account, heroID).Datas.Remove(before->nSN);
  MessagesOn(account, heroID).Datas.Set(message->nSN, message);
  // Tells the client which message has been replaced, or 0 when this is the player's first for the
  // hero.
  answer.Encode4(before ? before->nSN : 0);
  answer.Encode4(heroID);
  answer(*message);
}

void Info(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t heroID = request.Decode4();
  const Ptr<HeroStatsMessageData> message = MessageOfPlayer(account, heroID);
  // With nothing written yet, a blank message goes out, so the reply keeps its shape.
  answer(message ? *message : *Make<HeroStatsMessageData>());
  answer.Encode4(heroID);
}

void Like(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t serial = request.Decode4(), heroID = request.Decode4(), appraisal = request.Decode4();
  const std::int32_t refusal = account.TakeRefusal();
  // This handler writes the refusal code itself, at the front of the reply. A refused request ends
  // after three numbers; the hero's number follows only on success.
  answer.Encode4(refusal);
  answer.Encode4(serial);
  answer.Encode4(appraisal);
  if (refusal != 0) return;
  // An unknown serial changes nothing, and the reply is completed all the same. Each comparison
  // adds 1 or 0, so an appraisal that is neither like nor report leaves both counts alone.
  if (const Ptr<HeroStatsMessageData>* message = MessagesOn(account, heroID).Datas.Find(serial)) {
    (*message)->nLikeCount += appraisal == like;
    (*message)->nAccusationCount += appraisal == report;
  }
  answer.Encode4(heroID);
}

const Answers heroStats = {{CI_Hero_Stats, HeroStats, Answers::Begins::Nothing},
                           {CI_Hero_Stats_Message_Write, Write},
                           {CI_HeroStatsMessageInfo, Info, Answers::Begins::Nothing},
                           {CI_HeroStatsMessageLike, Like, Answers::Begins::Nothing}};
}  // namespace
