#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"

class Component;
class Image;
class ModelView;
class SlotHeroCard;
class SlotItemCard;
struct DataStage_StageBaseRow;
struct HeroData;
struct HeroShowData;

/// What many screens of the modes do alike.
namespace ModeScreens {
/// The lobby's menu shows what belongs to the screen of that name.
void TellMenu(const std::string& screenName);
void PlayMusic(const std::string& music);
/// True: the player is on the way to the lobby, for a new day has begun.
bool LeavesForNewDay();
void ReturnToWorldMap();
/// The way into a battle: the choice of the team.
void OpenStart(std::int32_t stage, std::int32_t nRID);
void ShowHelp(std::int32_t title, std::int32_t text);
/// A player's hero, or a monster.
void ShowHeroDetails(const Ptr<HeroShowData>& hero);

// --- Widgets
/// Hides the card for an item that the tables don't know. True: it shows.
bool ShowItem(SlotItemCard* card, std::int32_t itemID, std::int32_t amount = 0);
/// What a stage may yield, without gaps; the other cards are hidden.
void ShowRewards(const std::vector<Ref<SlotItemCard>>& cards, const DataStage_StageBaseRow& stage);
/// One more item card in a row of them.
void AddItem(Object* row, const Object* cardTemplate, std::int32_t itemID, std::int32_t amount);
/// A card as it looks in a team.
void ShowInDeck(SlotHeroCard* card, const Ptr<HeroShowData>& hero);
/// The hero's model, else its picture; none empties the view.
void ShowModel(ModelView* view, Image* picture, const Ptr<HeroData>& hero);
/// The picture of an empty list has a form of its own in one region.
void UseRegionLogo(Image* image);

/// A copy of a card as the last child of a list.
template <class Card>
Card* AddCard(Object* list, const Ref<Card>& pattern) {
  Object* const card = UtilFunction::AddChild(list, pattern->object);
  card->SetActive(true);
  return card->Get<Card>();
}
}  // namespace ModeScreens
