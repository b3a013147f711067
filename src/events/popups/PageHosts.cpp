/*
 * Sorts event types by the popup that draws them and swaps the page inside a popup's content. The
 * list of types in IsDrawnInEventPopup is the base for both questions, since IsDrawnInNotice is
 * mostly its opposite. Place does the swap for both popups and leaves it to them to show the page
 * and have it drawn.
 */
#include "events/popups/PageHosts.h"

#include <algorithm>
#include <vector>

#include "data/resources/ResManager.h"
#include "engine/objects/Object.h"
#include "net/requests/events/EventPages.h"
#include "ui/UiSetters.h"

using UtilFunction::AddChildPlaced;

bool PageHosts::IsDrawnInEventPopup(_tagEVENT_TYPE type) {
  using enum _tagEVENT_TYPE;
  // A type added here gets the draw message in the event popup and at the same time drops out of
  // the notice. One left out falls to the notice.
  constexpr _tagEVENT_TYPE pages[] = {EVENT_LOGIN,
                                      EVENT_ITEMDRAW,
                                      EVENT_GRADEUP6_2,
                                      EVENT_AWAKENING,
                                      EVENT_RUNARTHUR,
                                      EVENT_SILVER,
                                      EVENT_ARENA,
                                      EVENT_RUNECHRISTMAS,
                                      EVENT_CAPSULEMACHINE,
                                      EVENT_TOWER,
                                      EVENT_SANTAGIFT,
                                      EVENT_GACHA,
                                      EVENT_GUILDSUBJUGATION,
                                      EVENT_NEWYEAR,
                                      EVENT_HAPPYNEWYEAR,
                                      EVENT_RUNEBONUS,
                                      EVENT_VALENTINEDAY,
                                      EVENT_FAIRYREWARD,
                                      EVENT_GET_HEROPIECE,
                                      EVENT_WHITEDAY,
                                      EVENT_BINGO,
                                      EVENT_CONSECUTIVE_LOGIN,
                                      EVENT_WELCOMEBACK,
                                      EVENT_HEROMIXMASTER,
                                      EVENT_MARBLE,
                                      EVENT_SECRETSHOP,
                                      EVENT_SUMMER_SHOP,
                                      EVENT_CHUSEOK,
                                      EVENT_KNIGHT_OF_THE_ROUND_TABLE,
                                      EVENT_GACHA_WITH_STORY,
                                      EVENT_SNOW,
                                      EVENT_TOURNAMENT,
                                      EVENT_TOURNAMENT_SHOP};
  return std::ranges::count(pages, type) > 0;
}

/// The rewards for logins, and all that the event popup has no tab for: the packages.
bool PageHosts::IsDrawnInNotice(_tagEVENT_TYPE type) {
  using enum _tagEVENT_TYPE;
  // These three are in the list above as well, so they must be answered before it is asked; both
  // popups draw them. EVENT_HAPPYTIME is drawn by neither.
  if (type == EVENT_LOGIN || type == EVENT_CONSECUTIVE_LOGIN || type == EVENT_WELCOMEBACK) return true;
  return type != EVENT_HAPPYTIME && !IsDrawnInEventPopup(type);
}

Object* PageHosts::Place(Object* content, _tagEVENT_TYPE type) {
  // Hidden first: they must not hear the rest of an answer that is being told.
  for (Object* old : std::vector(content->Children())) old->SetActive(false);
  // Emptied before the layout is looked up: a type without one still removes the old page, so
  // callers must replace any pointer to it with the result.
  content->DestroyChildren();
  const std::string name = Net::GetEventPrefabName(static_cast<std::int32_t>(type));
  const Object* const layout = name.empty() ? nullptr : ResManager::GetResPrefab(name);
  if (!layout) return nullptr;
  // With the content off, the new page cannot wake as it is added. It is then hidden itself before
  // the content comes back on, so it first wakes when the caller shows it, after the caller has
  // stored what it needs.
  content->SetActive(false);
  Object* const page = AddChildPlaced(content, layout);
  page->SetActive(false);
  content->SetActive(true);
  return page;
}
