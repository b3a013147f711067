#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"

class Component;
class Image;
class Object;
class RvController;
class ScrollView;
class SlotHeroCard;
class Text;
class Toggle;
struct HeroShowData;

/// What the screens of heroes have in common.
namespace HeroScreens {
// --- Payloads. Shortcuts open any popup without one
/// An element of a list; a payload that is no list counts as its own first element.
const Value& Argument(const Value& data, std::size_t index);
void LogBadPayload(const Component* screen);
/// The first argument; none, and a line in the log, when it is something else.
template <class T>
Ptr<T> RecordOf(const Value& data, const Component* screen) {
  const Value& first = Argument(data, 0);
  if (first.Is<T>()) return first.As<T>();
  if (!first.IsNone()) LogBadPayload(screen);
  return nullptr;
}

// --- Widgets
Object* AddShown(Object* parent, const Object* objectTemplate);
SlotHeroCard* AddCard(Object* parent, const Object* cardTemplate, const Ptr<HeroShowData>& hero);
void HoldAtTop(const RvController& screen, ScrollView* scroll);  // until the screen has opened
void ShowDots(const std::vector<Ref<Toggle>>& dots, std::size_t lit);
void ShowCount(Text* text, std::size_t heroes, std::int32_t slots);
void ShowRegionalLogo(Image* logo);
void TellMenu(const Component& screen);

// --- Questions. Each answer closes the dialog, and is taken once
void ConfirmEach(std::vector<std::string> questions, std::function<void()> yes);
void OfferHeroSlots();
void OfferStorageSlots();

// --- For one of the player's heroes; for any other nothing happens
void AskToLead(const Ptr<HeroShowData>& hero);
void ToggleLock(const Ptr<HeroShowData>& hero);  // a locked leader stays so

std::int32_t SalePrice(const std::vector<Ptr<HeroShowData>>& heroes);
}  // namespace HeroScreens
