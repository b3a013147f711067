#pragma once

#include <cstdint>
#include <string>

#include "cards/hero/HeroListTypes.h"
#include "engine/base/Value.h"

class Object;
class SlotHeroCard;
class Text;
struct HeroBookData;
struct HeroShowData;

/// How all pages of the book treat their cards.
namespace HeroBookCards {
bool CheckDisableHandler(const Ptr<HeroShowData>& hero);  // the player never had it
void CallbackClickItem(const Ptr<HeroShowData>& hero);
SlotHeroCard* Add(Object* parent, const Object* cardTemplate, const std::string& name, SlotDispType variant);
/// Gives a hero the best that the player has reached with its kind. That entry, or none.
Ptr<HeroBookData> RaiseToBook(HeroShowData& hero);
void ShowFound(Text* text, std::int32_t owned, std::int32_t total);
}  // namespace HeroBookCards
