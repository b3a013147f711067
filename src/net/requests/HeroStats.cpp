/*
 * Fetches statistics and player comments about a hero, and lets the player write, like or report a
 * comment. Fetched records are kept by hero in UserData, with the time they were read, and a fresh
 * one spares another request. Answers about writing and liking then edit the comment lists inside
 * those records, so an open screen needn't fetch them again. What the player has already written,
 * liked or reported is remembered in PreLocalStatus.
 */
#include "net/requests/HeroStats.h"

#include "core/Helpers.h"
#include "core/Saturated.h"
#include "core/settings/PlayerPrefManager.h"
#include "data/general/DataMain_Config.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/HeroStats.h"
#include "net/requests/Requests.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;

// False means that no request was made, so no answer will come to open the popup; the caller has
// to work from the stored record. True means that the record was absent or too old.
bool Net::SendPacket_Hero_Stats(std::int32_t nHeroID, std::int32_t nLanguage) {
  const Ptr<HeroStatsData> known = UserData::dHeroStatsDatas->GetData(nHeroID);
  const auto freshSeconds = DataMain_Config::GetConfigInt("c_herostats_readtime");
  if (known && IsRecent(known->tReadTime, freshSeconds)) return false;
  Send(CI_Hero_Stats, nHeroID, nLanguage);
  return true;
}
void Net::SendPacket_HeroStatsMessageWrite(std::int32_t nHeroID, std::int32_t nLanguage, const std::string& sMessage) {
  // The writer's name and level are taken from the player's own character, so the character data
  // must be loaded before this is called.
  const CharacterData& me = *UserData::sCharacterData;
  Send(CI_Hero_Stats_Message_Write, nHeroID, nLanguage, me.Name, me.GetPlayerLevel(), sMessage);
}
void Net::SendPacket_HeroStatsMessageInfo(std::int32_t nHeroID) { Send(CI_HeroStatsMessageInfo, nHeroID); }
void Net::SendPacket_HeroStatsMessageLike(std::int32_t nSN, std::int32_t nHeroID, std::int32_t nAppraisal) {
  Send(CI_HeroStatsMessageLike, nSN, nHeroID, nAppraisal);
}

namespace {
// Used as a language key beside the real codes: the list that mixes all languages is looked up
// under it.
constexpr std::int32_t allLanguages = 1000;

/// The comments on a hero in one language; none when they have not come.
Ptr<HeroStatsMessageDatas> MessagesOf(std::int32_t heroID, std::int32_t language) {
  const Ptr<HeroStatsData> stats = UserData::dHeroStatsDatas->GetData(heroID);
  return stats ? stats->mHeroStatsLanguageMessageDatas->GetData(language) : nullptr;
}

void OnResponseHero_Stats(InPacket& iPacket) {
  const auto stats = Make<HeroStatsData>();
  stats->nHeroID = iPacket.Decode4();
  // The value isn't used, but it has to be read to bring the packet to the flag behind it.
  iPacket.Decode4();
  // A 0 means that no statistics follow. Nothing is stored then and no popup opens, so the next
  // request isn't held back by a fresh record.
  if (iPacket.Decode1() == 0) return;
  // Starts the period during which SendPacket_Hero_Stats declines to ask again.
  stats->tReadTime = UtilFunction::GetNowGmTimeSecond();
  stats->mHeroRecommendRuneStatsDatas->SetDatas(*Read<HeroRecommendRuneStatsDatas>(iPacket));
  stats->mHeroRecommendRuneStatsMainOpDatas->Datas = Read<HeroRecommendRuneStatsMainOpDatas>(iPacket)->Datas;
  for (int list = 0; list < 2; ++list)  // in the language asked for, and in all
    stats->mHeroStatsLanguageMessageDatas->SetData(Read<HeroStatsMessageDatas>(iPacket));
  UserData::dHeroStatsDatas->SetData(stats);

  // The popup takes a hero, not the statistics. One is made from the ID alone, which must be set
  // before FindBaseData looks up the rest.
  const auto hero = Make<HeroShowData>();
  hero->HeroID = stats->nHeroID;
  hero->FindBaseData();
  Screens::PopUp("KxGamePopup_HeroStats", hero);
}

void OnResponse_HeroStatsMessageWrite(InPacket& iPacket) {
  constexpr std::int32_t written = 20755, replaced = 20756;
  if (const std::int32_t result = iPacket.Decode4(); result > 0) return Dialogs::ShowMessage(result);
  // The first number is the serial of the comment that this one replaces, or 0 when there was
  // none. Declarators in one declaration are evaluated from left to right, so both reads keep the
  // packet's order.
  const std::int32_t before = iPacket.Decode4(), heroID = iPacket.Decode4();
  const Ptr<HeroStatsMessageData> message = Read<HeroStatsMessageData>(iPacket);
  // A comment in language 10 goes into list 10 and list 1000. A list that hasn't been loaded is
  // passed over, not created.
  for (const std::int32_t language : {message->nLanguageCode, allLanguages}) {
    const Ptr<HeroStatsMessageDatas> messages = MessagesOf(heroID, language);
    if (!messages) continue;
    // The new comment has a serial of its own, so without this the old one would remain beside it.
    if (before > 0) messages->DelData(before);
    messages->SetData(message->Clone());  // each list counts likes on its own
  }
  PreLocalStatus::g_SelectStageInfo.SaveUseHeroMessageWrite(heroID);
  Answered(IC_HeroStatsMessageWrite, heroID, {0});
  Dialogs::ShowToast(before > 0 ? replaced : written);
}

// Stores nothing: the comment goes straight to the writing popup. The hero's ID comes behind the
// record in the packet and is filled in by hand.
void OnResponseHeroStatsMessageInfo(InPacket& iPacket) {
  const Ptr<HeroStatsMessageData> message = Read<HeroStatsMessageData>(iPacket);
  message->nHeroID = iPacket.Decode4();
  Screens::PopUp("KxGamePopup_HeroStatsMessageWrite", Value::List{message, Value()});
}

void OnResponse_HeroStatsMessageLike(InPacket& iPacket) {
  constexpr std::int32_t liked = 20745, reported = 20748;
  // These three are present in refusals too, which is why the serial and appraisal can be
  // remembered below; the hero's ID follows only on success.
  const std::int32_t result = iPacket.Decode4(), serial = iPacket.Decode4(), appraisal = iPacket.Decode4();
  if (result > 0) {
    Dialogs::ShowToast(result);
  } else {
    const std::int32_t heroID = iPacket.Decode4();
    // English is the value to fall back on when the setting names no known language.
    const auto mine = UtilFunction::ToEnum(PlayerPrefManager::Instance()->Setting_Language(), SystemLanguage::English);
    for (const std::int32_t language : {static_cast<std::int32_t>(mine), allLanguages}) {
      const Ptr<HeroStatsMessageDatas> messages = MessagesOf(heroID, language);
      const Ptr<HeroStatsMessageData> message = messages ? messages->GetData(serial) : nullptr;
      // Only a like changes a number; a report leaves the lists alone. The sum is made in 64 bits,
      // so that 2147483647 + 1 doesn't overflow before Saturated brings it back into range.
      if (message && appraisal == likeMessage) message->nLikeCount = Saturated(std::int64_t{message->nLikeCount} + 1);
    }
  }
  // A refused one is remembered as well: the player need not try again.
  PreLocalStatus::SelectStageInfo& remembered = PreLocalStatus::g_SelectStageInfo;
  if (appraisal == reportMessage) remembered.SaveUseHeroMessageAccusation(serial);
  if (appraisal == likeMessage) remembered.SaveUseHeroMessageLike(serial);
  if (result <= 0 && appraisal == reportMessage) Dialogs::ShowToast(reported);
  if (result <= 0 && appraisal == likeMessage) Dialogs::ShowToast(liked);
  Answered(IC_HeroStatsMessageLike, serial, {0});
}

void InitPacket_HeroStats() {
  AddPacketHandlers({{IC_HeroStats, OnResponseHero_Stats},
                     {IC_HeroStatsMessageWrite, OnResponse_HeroStatsMessageWrite},
                     {IC_HeroStatsMessageLike, OnResponse_HeroStatsMessageLike},
                     {IC_HeroStatsMessageInfo, OnResponseHeroStatsMessageInfo}});
}
// Registered under the Common family, while the handlers for grades and for keeping heroes belong
// to Hero.
const Family heroStatsFamily(Family::Common, InitPacket_HeroStats);
}  // namespace
