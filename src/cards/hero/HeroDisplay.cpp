/*
 * Gathers what the hero screens share: pictures and names looked up by the numbers in a hero's
 * row, questions to the tables and the player's session, and the opening of popups. The functions
 * keep no state of their own and ask the tables and UserData anew on each call. A lookup that
 * fails gives a null sprite, an empty optional or a general text, so callers have to expect these.
 * Selecting a hero writes to Selection, where the hero lists look for their target.
 */
#include "cards/hero/HeroDisplay.h"

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>

#include "cards/hero/HeroListTypes.h"
#include "cards/rules/HeroVoice.h"
#include "core/Helpers.h"

#include "core/settings/PlayerPrefManager.h"
#include "data/general/DataMain_Grade.h"
#include "data/general/DataMain_HeroExp.h"
#include "data/general/DataMain_HeroMix.h"
#include "data/general/DataMain_Private.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/MaterialHeroes.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/HeroRows.h"
#include "data/table/DesignTable.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/widgets/Image.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/HeroStats.h"
#include "net/requests/Requests.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::GetHeroVoiceAudioID_RandomLobby, UtilFunction::IsExceptionHero, UtilFunction::PlayHeroVoice,
    UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageSizeEnabled, UtilFunction::ToEnum;

namespace HeroDisplay {
Sprite* Stars(std::int32_t starGrade, bool isAwakened) {
  return starGrade < 1 ? nullptr
                       : ResManager::GetResSprite(Format(isAwakened ? "i_star{0}_a" : "i_star{0}", starGrade));
}
Sprite* Rim(const stResData_HeroBase& hero) {
  // The clamp keeps the number between 1 and 6: a star grade of 0 gives card_rim1, one of 7 gives
  // card_rim6.
  return ResManager::GetResSprite(Format("card_rim{0}", std::clamp(hero.stargrade, 1, 6)));
}
// Fairies and some monsters have neither class nor element.
Sprite* ClassIcon(const stResData_HeroBase& hero) {
  return hero.classtype < 1 ? nullptr : ResManager::GetResSprite(Format("i_c_{0}", hero.classtype));
}
Sprite* ElementIcon(const stResData_HeroBase& hero) {
  return hero.elenemt < 1 ? nullptr : ResManager::GetResSprite(Format("i_a_{0}", hero.elenemt));
}
Sprite* LargeElementIcon(const stResData_HeroBase& hero) {
  return hero.elenemt < 1 ? nullptr : ResManager::GetResSprite(Format("i_pro_{0}", hero.elenemt));
}

std::string ClassName(const stResData_HeroBase& hero) {
  constexpr std::int32_t classNames = 110;
  // The names follow each other from message 110 on, so class 3 reads message 113.
  return ResManagerMessage::GetMsg(classNames + hero.classtype);
}
std::string ElementName(const stResData_HeroBase& hero) {
  constexpr std::int32_t elementNames = 100;
  // Counted from message 100 in the same way: element 2 reads message 102.
  return ResManagerMessage::GetMsg(elementNames + hero.elenemt);
}

std::string RandomSpeech(std::int32_t heroID) {
  constexpr std::int32_t anybodysSpeech = 80000;
  const auto row = DataMain_Private::Instance()->GetResource(heroID);
  // A hero without a row or without speeches gets the general line; this also keeps an empty list
  // from being indexed below.
  if (!row || row->listSpeech.empty()) return ResManagerMessage::GetMsg(anybodysSpeech);
  return row->listSpeech[Random::Range(0, static_cast<int>(row->listSpeech.size()))];
}

void ShowImage(Image* image, Sprite* sprite) {
  SetUI_ImageSizeEnabled(image, sprite);
  SetUI_ActiveSelf(image, sprite != nullptr);
}

void PlayLobbyVoice(std::int32_t heroID) { PlayHeroVoice(GetHeroVoiceAudioID_RandomLobby(heroID)); }

Ptr<HeroShowData> FromTable(std::int32_t heroID) {
  const auto hero = Make<HeroShowData>();
  // FindBaseData takes no argument, so the id has to be in place before it. For an unknown id the
  // record still comes back, with heroBaseData null, which callers must test.
  hero->HeroID = heroID;
  hero->FindBaseData();
  if (hero->heroBaseData) hero->StarGrade = hero->heroBaseData->excelData.stargrade;
  return hero;
}

bool IsInBook(std::int32_t heroID) { return UserData::dHeroBookDatas->Datas.Has(heroID); }
// Without the first test a hero with serial 0 would pass for the leader whenever DefenderHero is
// 0.
bool IsLeader(std::int32_t hsn) { return hsn > 0 && hsn == UserData::sCharacterData->DefenderHero; }
// An owner number of 0 or less means no owner is known, and such a hero doesn't count as another
// player's.
bool IsAnothers(const HeroData& hero) { return hero.UserCSN > 0 && hero.UserCSN != UserData::CSN; }
bool IsMaterial(const HeroData& hero) { return IsExceptionHero(hero.HeroID, true, true, true); }

std::optional<std::int32_t> MixGroupOf(std::int32_t heroID) {
  for (const auto& [key, row] : DataMain_HeroMix::Instance()->GetResEnumerator())
    if (row->excelData.mix_material == heroID) return row->excelData.mix_group;
  return std::nullopt;
}

std::optional<LevelProgress> ProgressOf(const HeroData& hero) {
  const auto grade = DataMain_Grade::Instance()->GetResource(hero.StarGrade);
  // The limit of the grade is asked first, so a hero at his highest level counts as full even if
  // the experience table has no row for that level.
  if (grade && hero.Level >= grade->excelData.MaxLv) return LevelProgress{.isMax = true};
  const auto level = DataMain_HeroExp::Instance()->GetResource(hero.Level);
  // StarGrade is the index into listGrade below, hence the check of its range.
  if (!level || hero.StarGrade < 0 || hero.StarGrade > highestStarGrade) return std::nullopt;
  const stHeroExpData& exp = level->listGrade[hero.StarGrade];
  // Exp is a running total and nExp the part of it that lies before this level: with Exp 250, nExp
  // 200 and nNeedExp 100 the hero has gained 50 of 100.
  return LevelProgress{.gained = std::max(hero.Exp, 0) - exp.nExp, .needed = exp.nNeedExp};
}

void OpenDetail(const Ptr<HeroShowData>& hero) {
  if (!hero || !hero->heroBaseData) return;
  // The serial decides first: a hero with one gets Detail01 whatever his id. Among the rest, ids
  // up to lastBookHeroID open the book's popup and higher ones Detail02.
  const char* popup = hero->HSN > 0                    ? "KxGamePopup_HeroInfo_Detail01"
                      : hero->HeroID <= lastBookHeroID ? "KxGamePopup_HeroBook_Detail"
                                                       : "KxGamePopup_HeroInfo_Detail02";
  Screens::PopUp(popup, Value::List{hero});
}

std::int32_t LanguageCode() {
  return static_cast<std::int32_t>(ToEnum(PlayerPrefManager::Instance()->Setting_Language(), SystemLanguage::English));
}

void OpenStatistics(const Ptr<HeroShowData>& hero) {
  // The popup opens here only when the send call returns false; after true this function opens
  // nothing itself.
  if (hero && !Net::SendPacket_Hero_Stats(hero->HeroID, LanguageCode())) Screens::PopUp("KxGamePopup_HeroStats", hero);
}

void Select(const Ptr<HeroShowData>& hero) {
  // The hero must not be null: unlike OpenDetail, this reads it without a test.
  Selection::m_SelectHeroHSN(hero->HSN);
  Selection::selectHero = Make<HeroShowData>(hero);
}
void SelectAndTell(const Ptr<HeroShowData>& hero) {
  const std::int32_t hsn = hero->HSN;  // those who listen may rebuild the list that holds it
  // The selection is set before the event goes out, so that listeners already find the new hero
  // there.
  Select(hero);
  Net::Raise(&UtilEventManager::hitCheckHero, hsn);
}
}  // namespace HeroDisplay
