/*
 * Holds the test cases for hero statistics and for the comments players leave on a hero. Prepare
 * puts one comment on the server, and Know puts the matching one into the session for cases that
 * act on a comment already seen. A comment is kept twice in the session, under its own language
 * and under the list for all languages, so the checks look in both. Written and reported comments
 * are also remembered in PreLocalStatus, which Prepare resets.
 */
#include "net/requests/HeroStats.h"

#include "RequestCases.h"
#include "core/settings/UserPrefs.h"
#include "net/records/HeroStats.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "standin/Account.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace HeroStatsCases {
// The keys of the two lists a comment appears in are 10 and 1000. Serial 50 names the same comment
// on the server and in the session, which is how an answer about it finds the session's copy.
constexpr std::int32_t heroID = 1001, serial = 50, english = 10, allLanguages = 1000;

/// A comment of somebody else, on the server and in the session.
void Prepare(Account& account) {
  // This state is global and remembers which heroes were commented on and which comments were
  // reported. Without the reset, a mark left by an earlier case could satisfy the checks of a
  // later one.
  PreLocalStatus::g_SelectStageInfo = {};
  const auto message = Make<HeroStatsMessageData>();
  message->nSN = serial;
  message->nLanguageCode = english;
  // The hero's collection has to be in place before a comment can be set into it. The server keeps
  // one collection for the hero, with the language noted on the comment itself.
  account.heroMessages[heroID] = Make<HeroStatsMessageDatas>();
  account.heroMessages[heroID]->Datas.Set(serial, message);
}
// Fills the session as if the statistics had been fetched before. Both lists get a comment object
// of their own with the same serial, so a change to one does not show in the other. Only the
// serial is filled in; the text, author and likes stay at their defaults.
void Know() {
  const auto stats = Make<HeroStatsData>();
  stats->nHeroID = heroID;
  for (const std::int32_t language : {english, allLanguages}) {
    const auto messages = Make<HeroStatsMessageDatas>();
    // The language is set before the list is stored, since SetData gets no separate key and
    // Messages looks the list up by language.
    messages->nLanguage = language;
    const auto message = Make<HeroStatsMessageData>();
    message->nSN = serial;
    messages->SetData(message);
    stats->mHeroStatsLanguageMessageDatas->SetData(messages);
  }
  UserData::dHeroStatsDatas->SetData(stats);
}
// Know comes first because the checks count on a known comment: one is there, a new one makes two,
// and a replaced one leaves one. The sender adds the player's name "Guest" and a 1 to the body by
// itself.
void Comment() {
  Know();
  Net::SendPacket_HeroStatsMessageWrite(heroID, english, "strong");
}
// Gives null when the hero's statistics are not in the session, so the checks test the result
// before they look inside.
Ptr<HeroStatsMessageDatas> Messages(std::int32_t language) {
  const Ptr<HeroStatsData> stats = UserData::dHeroStatsDatas->GetData(heroID);
  return stats ? stats->mHeroStatsLanguageMessageDatas->GetData(language) : nullptr;
}

const RequestCases heroStats(
    "hero statistics", Prepare,
    {
        {.name = "what players know of a hero",
         .request = CI_Hero_Stats,
         .send = [] { EXPECT_TRUE(Net::SendPacket_Hero_Stats(heroID, english)); },
         .fields = Body(heroID, english),
         .applied =
             [] {
               // The server holds a single comment, in language 10, yet it must turn up in both
               // lists. The next case asks for hero -1 and still expects a record stored under -1.
               const Ptr<HeroStatsData> stats = UserData::dHeroStatsDatas->GetData(heroID);
               return stats && stats->mHeroRecommendRuneStatsDatas->Datas.Count() == 3 &&
                      Messages(english)->GetData(serial) && Messages(allLanguages)->GetData(serial);
             },
         .told = "popup KxGamePopup_HeroStats a record of HeroShowData",
         .refused = {}},
        {.name = "the same of a hero that doesn't exist",
         .request = CI_Hero_Stats,
         .send = [] { EXPECT_TRUE(Net::SendPacket_Hero_Stats(-1, english)); },
         .fields = Body(-1, english),
         .applied = [] { return UserData::dHeroStatsDatas->GetData(-1) != nullptr; },
         .told = "popup KxGamePopup_HeroStats a record of HeroShowData",
         .refused = {}},
        {.name = "a comment",
         .request = CI_Hero_Stats_Message_Write,
         .send = Comment,
         .fields = Body(heroID, english, "Guest", 1, "strong"),
         .applied =
             [] {
               // Index 1 is the second comment in the list for all languages, after the one Know
               // put at index 0.
               return Messages(english) && Messages(english)->Datas.Count() == 2 &&
                      Messages(allLanguages)->Datas.At(1).second->sContents == "strong" &&
                      PreLocalStatus::g_SelectStageInfo.checkUseHeroMessageWrite(heroID);
             },
         .told = "answer 890 1001 [0]; toast 20755",
         .refused = "message 29001"},
        {.name = "a comment in place of the last",
         .request = CI_Hero_Stats_Message_Write,
         .send = Comment,
         .fields = Body(heroID, english, "Guest", 1, "strong"),
         .applied =
             [] {
               // Here the server's comment is marked as the player's own, so writing again
               // replaces it: the count stays at 1 and serial 50 is gone. The toast is 20756,
               // where a first comment gives 20755.
               return Messages(english) && Messages(english)->Datas.Count() == 1 && !Messages(english)->GetData(serial);
             },
         .told = "answer 890 1001 [0]; toast 20756",
         .refused = "message 29001",
         .prepare = [](Account& account) { account.heroMessages[heroID]->GetData(serial)->nCSN = Account::character; }},
        {.name = "the player's own comment",
         .request = CI_HeroStatsMessageInfo,
         .send = [] { Net::SendPacket_HeroStatsMessageInfo(heroID); },
         .fields = Body(heroID),
         .applied = {},
         .told = "popup KxGamePopup_HeroStatsMessageWrite [a record of HeroStatsMessageData, none]",
         .refused = {}},
        {.name = "a comment is liked",
         .request = CI_HeroStatsMessageLike,
         .send =
             [] {
               // The like is counted on comments the session already holds, so they have to be
               // there before the request goes out.
               Know();
               Net::SendPacket_HeroStatsMessageLike(serial, heroID, Net::likeMessage);
             },
         .fields = Body(serial, heroID, 1),
         .applied =
             [] {
               // Both copies go from 0 to 1, as they are separate objects. A report uses the same
               // packet with 2 in place of 1 and leaves its mark in PreLocalStatus, so that case
               // needs no Know.
               return Messages(english) && Messages(english)->GetData(serial)->nLikeCount == 1 &&
                      Messages(allLanguages)->GetData(serial)->nLikeCount == 1;
             },
         .told = "toast 20745; answer 910 50 [0]",
         .refused = "toast 29001; answer 910 50 [0]"},
        {.name = "a comment is reported",
         .request = CI_HeroStatsMessageLike,
         .send = [] { Net::SendPacket_HeroStatsMessageLike(serial, heroID, Net::reportMessage); },
         .fields = Body(serial, heroID, 2),
         .applied = [] { return PreLocalStatus::g_SelectStageInfo.checkUseHeroMessageAccusation(serial); },
         .told = "toast 20748; answer 910 50 [0]",
         .refused = {}},
    });
}  // namespace HeroStatsCases
