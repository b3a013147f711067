#include "lobby/home/LobbyHero.h"

#include <algorithm>

#include "core/UserPrefs.h"
#include "data/DataHero_Costume.h"
#include "data/DataHero_HeroBase.h"
#include "data/DataMain_Grade.h"
#include "data/DataMain_HeroMix.h"
#include "engine/Format.h"
#include "engine/Sound.h"
#include "lobby/home/KxGameScreen02.h"
#include "net/UserData.h"
#include "net/records/Heroes.h"

using NetworkModule::UserData;
namespace Saved = GameUserData::UserPrefs;

namespace {
constexpr const char *heroKey = "UserPrefs_LobbyHeroIndex", *costumeKey = "UserPrefs_LobbyHeroCostume",
                     *oldHeroKey = "UserPrefs_LobbyHero";
Ref<SoundObject> voice;

std::int32_t KindOf(std::int32_t hsn) {
  const auto hero = UserData::dHeroDatas->GetData(hsn);
  return hero ? hero->HeroID : 0;
}
}  // namespace

bool LobbyHero::Wears(std::int32_t hero, std::int32_t costume) {
  const auto row = DataHero_Costume::Instance()->GetResource(costume);
  return row && row->excelData.basehero == hero && row->excelData.lobby_show > 0;
}

void LobbyHero::SaveHero(std::int32_t hero) { Saved::PreSetInt(heroKey, hero); }
void LobbyHero::SaveCostume(std::int32_t costume) { Saved::PreSetInt(costumeKey, costume); }

LobbyHero::Choice LobbyHero::Load() {
  Choice choice{Saved::PreGetInt(heroKey), Saved::PreGetInt(costumeKey)};
  // Older versions kept the number of one hero instead of its kind.
  if (const std::int32_t hsn = choice.hero == 0 ? Saved::PreGetInt(oldHeroKey) : 0; hsn > 0) {
    if (const std::int32_t kind = KindOf(hsn)) SaveHero(choice.hero = kind);
    Saved::PreDeleteKey(oldHeroKey);
  }
  if (choice.hero < 1 || !DataHero_HeroBase::Instance()->GetResource(choice.hero))
    SaveHero(choice.hero = KindOf(KxGameScreen02::m_SelectHeroHSN()));
  if (choice.costume >= 1 && !Wears(choice.hero, choice.costume)) SaveCostume(choice.costume = 0);
  return choice;
}

void LobbyHero::PlayVoice(const std::string& audioId) {
  StopVoice();
  if (!audioId.empty()) voice = Sound::PlayVoice(audioId, false);
}

void LobbyHero::StopVoice() {
  if (voice) voice->Stop();
  voice = nullptr;
}

bool LobbyHero::IsMaterialReady(std::int32_t heroId, std::int32_t neededStar) {
  const auto grade = DataMain_Grade::Instance()->GetResource(neededStar);
  if (!grade) return false;
  return std::ranges::any_of(UserData::dHeroDatas->Datas, [&](const auto& entry) {
    const HeroData& hero = *entry.second;
    return hero.HeroID == heroId && hero.HSN >= 1 && hero.StarGrade >= 1 && hero.Lock <= 0 &&
           hero.Level >= grade->excelData.MaxLv && hero.Awaken >= 1 && hero.RequestMissionStatus <= 0 &&
           hero.StarGrade >= neededStar;
  });
}

std::int32_t LobbyHero::CountPossibleMixes() {
  constexpr std::int32_t slots = 5, materials = 4;
  const auto& recipes = DataMain_HeroMix::Instance()->GetResEnumerator();
  const auto row = [&](std::int32_t group, std::int32_t number) {
    return recipes.Find(Format("{0}_{1}", group, number));
  };
  const auto isReady = [&](std::int32_t group, std::int32_t slot) {
    for (std::int32_t number = 4 * slot - 2; number < 4 * slot - 2 + materials; ++number) {
      const auto* material = row(group, number);
      if (!material || !IsMaterialReady((*material)->excelData.mix_material, (*material)->excelData.mix_need_star))
        return false;
    }
    return true;
  };
  std::int32_t count = 0;
  for (const auto& [key, recipe] : recipes) {
    if (recipe->excelData.slot_number != 1) continue;
    const std::int32_t group = recipe->excelData.mix_group;
    for (std::int32_t slot = 1; slot <= slots; ++slot)
      if (row(group, slot) && isReady(group, slot)) ++count;
  }
  return count;
}
