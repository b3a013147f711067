/*
 * Gives the hero cards in the book their common behaviour, so that a click and the disabled look
 * follow the same rules on different pages. Add builds a card with both handlers set, while lists
 * that make their own cards take the two functions directly. RaiseToBook lays the player's book
 * entry over a hero's figures before it is shown.
 */
#include "heroes/book/HeroBookCards.h"

#include <algorithm>
#include <cstdint>
#include <string>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_Text;

namespace HeroBookCards {
bool CheckDisableHandler(const Ptr<HeroShowData>& hero) { return !HeroDisplay::IsInBook(hero->HeroID); }

void CallbackClickItem(const Ptr<HeroShowData>& hero) {
  // A hero without base data, or one marked unknownInBook, has no detail popup, so its click does
  // nothing.
  if (hero && hero->heroBaseData && hero->heroBaseData->excelData.book != unknownInBook)
    Screens::PopUp("KxGamePopup_HeroBook_Detail", Value::List{hero, true});
}

SlotHeroCard* Add(Object* parent, const Object* cardTemplate, const std::string& name, SlotDispType variant) {
  SlotHeroCard* const card = HeroScreens::AddCard(parent, cardTemplate, nullptr);
  card->object->SetName(name);
  card->heroDispType = variant;
  card->ItemListType = eHeroList::HeroBook;
  card->slotClickHandler = CallbackClickItem;
  card->checkDisableHandler = CheckDisableHandler;
  return card;
}

Ptr<HeroBookData> RaiseToBook(HeroShowData& hero) {
  const Ptr<HeroBookData> entry = UserData::dHeroBookDatas->GetData(hero.HeroID);
  if (!entry) return nullptr;
  hero.Awaken = entry->Awaken;
  hero.Level = entry->HighLevel;
  // Awaken and Level are overwritten, but the grade can only rise: grade 3 stays 3 against a
  // HighGrade of 2 and becomes 5 against 5.
  hero.StarGrade = std::max(hero.StarGrade, entry->HighGrade);
  return entry;
}

void ShowFound(Text* text, std::int32_t owned, std::int32_t total) {
  constexpr std::int32_t foundOf = 20503;
  // An empty total gives the ratio 0 instead of dividing by zero; 30 of 120 gives 0.25.
  SetUI_Text(text, ResManagerMessage::GetMsg(foundOf, owned, total,
                                             total < 1 ? 0.0f : static_cast<float>(owned) / static_cast<float>(total)));
}
}  // namespace HeroBookCards
