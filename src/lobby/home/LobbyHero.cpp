/*
 * Keeps the lobby's hero and costume in the user preferences and repairs them on reading. Load
 * settles the hero first and then tests the costume against that hero, so the order matters. Each
 * replacement is saved at once.
 */
#include "lobby/home/LobbyHero.h"

#include "core/settings/UserPrefs.h"
#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_HeroBase.h"
#include "lobby/home/KxGameScreen02.h"
#include "net/records/Heroes.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;
namespace Saved = GameUserData::UserPrefs;

namespace {
constexpr const char *heroKey = "UserPrefs_LobbyHeroIndex", *costumeKey = "UserPrefs_LobbyHeroCostume",
                     *oldHeroKey = "UserPrefs_LobbyHero";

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
    // The old entry is deleted even when its hero is no longer found, so this conversion isn't
    // tried again.
    if (const std::int32_t kind = KindOf(hsn)) SaveHero(choice.hero = kind);
    Saved::PreDeleteKey(oldHeroKey);
  }
  // Falls back to the hero selected in the session. If that one isn't found either, 0 is saved and
  // the caller has to cope with no hero.
  if (choice.hero < 1 || !DataHero_HeroBase::Instance()->GetResource(choice.hero))
    SaveHero(choice.hero = KindOf(Selection::m_SelectHeroHSN()));
  if (choice.costume >= 1 && !Wears(choice.hero, choice.costume)) SaveCostume(choice.costume = 0);
  return choice;
}
