#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "engine/base/Value.h"
#include "items/common/Arguments.h"
#include "ui/UiSetters.h"

class Component;
class Image;
class Object;
class Text;
struct DateTime;
struct TabMenu;

/// What the screens of the arena, the guild and its wars show in the same way.
namespace Versus {
// --- Payloads

/// The elements of a payload, as many as asked for; one that is no list is the first of them.
Value::List Arguments(const Value& data, std::size_t count);
void LogBadPayload(const Component* screen, const std::string& details = {});
/// The number that a payload is or begins with. Anything else is logged.
std::optional<std::int32_t> NumberOf(const Component* screen, const Value& data);
/// The record that a payload is or begins with. Anything else is logged.
template <class T>
Ptr<T> RecordOf(const Component* screen, const Value& data) {
  const Value first = Arguments(data, 1)[0];
  if (first.Is<T>()) return first.As<T>();
  if (!first.IsNone()) LogBadPayload(screen);
  return {};
}

// --- Screens

/// The menu above follows this screen from now on.
void Announce(const Component* screen);
/// In place of all others, behind the loading cover.
void GoTo(const std::string& screen);
/// False when there is no such tab, or the player couldn't choose it either.
bool SelectTab(TabMenu& tabs, std::int32_t tab);
/// Runs whenever another tab has been chosen. To be called after the menu was bound.
void OnTabChosen(TabMenu& tabs, Component* screen, const std::function<void()>& chosen);

// --- Times

std::int32_t SecondsSince(std::int32_t time);
/// 1 January is day 1.
std::int32_t DayOfYear(const DateTime& date);

// --- Pictures

enum class Emblem { Small, Large };
void ShowEmblem(Image* image, std::int32_t emblemType, Emblem size = Emblem::Small);
/// A medal for the first three, the number for all others.
void ShowRank(Image* medal, Text* number, std::int32_t rank);
/// The logo behind an empty list is another in the region "tw".
void UseRegionalLogo(Object* emptyPanel);
void ShowItemIcon(Image* image, std::int32_t itemID);
/// A shown copy of a card, as the last below the parent.
template <class Card>
Card* AddCard(Object* parent, const Card* cardTemplate) {
  Object* copy = UtilFunction::AddChildPlaced(parent, cardTemplate->object);
  copy->SetActive(true);
  return copy->Get<Card>();
}
}  // namespace Versus
