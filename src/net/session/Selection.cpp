/*
 * Keeps the chosen hero in two forms: a copy for the hero screens and a number that is also saved
 * to the prefs. SelectHero sets both, while RefreshSelectedHero renews just the copy.
 * ForgetSelectedHeroes, called by UserData::ClearUserKey, empties both, so the next read of the
 * number goes back to the prefs.
 */
#include "net/session/Selection.h"

#include "core/settings/UserPrefs.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"
#include "ui/stack/RvSceneManager.h"

using NetworkModule::UserData;

namespace {
constexpr const char* selectedHeroKey = "KxGameScreen02_SelectHeroHSN";
std::int32_t selectedHSN = -1;  // -1: not read yet
}  // namespace

Ptr<HeroShowData> Selection::selectHero;

std::int32_t Selection::GetSelectHeroHSN() { return selectHero ? selectHero->HSN : 0; }

std::int32_t Selection::m_SelectHeroHSN() {
  if (selectedHSN >= 0) return selectedHSN;
  selectedHSN = GameUserData::UserPrefs::PreGetInt(selectedHeroKey);
  const auto& heroes = UserData::dHeroDatas->Datas;
  if (!RvSceneManager::Instance() || heroes.Empty()) return selectedHSN;
  // The defender goes before the saved number: 12 saved and a DefenderHero of 7 give 7.
  if (const std::int32_t leader = UserData::sCharacterData->DefenderHero; leader > 0) selectedHSN = leader;
  // At(0) needs a list with heroes in it, which the return above ensures.
  if (selectedHSN <= 0 || !heroes.Find(selectedHSN)) selectedHSN = heroes.At(0).first;
  return selectedHSN;
}

void Selection::m_SelectHeroHSN(std::int32_t hsn) {
  if (hsn == selectedHSN) return;
  selectedHSN = hsn;
  GameUserData::UserPrefs::PreSetInt(selectedHeroKey, hsn);
}

void Selection::SelectHero(std::int32_t hsn) {
  m_SelectHeroHSN(hsn);
  // A number that isn't in the list is still remembered, but the copy stays as it was.
  if (const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(hsn)) selectHero = Make<HeroShowData>(hero);
}

void Selection::RefreshSelectedHero(std::int32_t hsn) {
  const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(hsn);
  if (!hero) return;
  if (!selectHero)
    selectHero = Make<HeroShowData>(hero);
  else if (GetSelectHeroHSN() == hsn)
    selectHero->SetShowData(hero);
}

void Selection::ForgetSelectedHeroes() {
  selectHero = {};
  selectedHSN = -1;
}
