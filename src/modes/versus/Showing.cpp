/*
 * Helpers that several screens share: they unpack payloads, switch screens and tabs, reckon times
 * and fill images from table rows. They keep no state of their own; each call works on the
 * arguments and on the global tables and managers. NumberOf builds on Arguments and reports
 * through LogBadPayload, so a payload of the wrong type ends as a log entry and an empty result.
 */
#include "modes/versus/Showing.h"

#include <algorithm>
#include <limits>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "core/settings/Region.h"
#include "core/time/DateTime.h"
#include "data/guild/DataGuild_Guild_Emblem.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/objects/Component.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "modes/common/ModeScreens.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "ui/lists/TabMenu.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using UtilFunction::FindChildByComponent, UtilFunction::GetRemainTime, UtilFunction::LogComponentName,
    UtilFunction::LogError, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled,
    UtilFunction::SetUI_TextNumber;

Value::List Versus::Arguments(const Value& data, std::size_t count) {
  Value::List given = data.IsList() ? data.Items() : Value::List{data};
  // Pads a short list with default values and cuts a long one, so callers may index up to count -
  // 1 even if the payload was an empty list.
  given.resize(count);
  return given;
}

void Versus::LogBadPayload(const Component* screen, const std::string& details) {
  LogError("*** Error " + LogComponentName(screen) + "::OnSet()" + details);
}

std::optional<std::int32_t> Versus::NumberOf(const Component* screen, const Value& data) {
  const Value first = Arguments(data, 1)[0];
  if (first.IsNumber()) return first.Int();
  // A missing payload is a normal case and stays out of the log.
  if (!first.IsNone()) LogBadPayload(screen);
  return {};
}

void Versus::Announce(const Component* screen) {
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckGameMenu(screen->object->Name());
}

void Versus::GoTo(const std::string& screen) {
  Dialogs::ShowLoadWaiter(screen);
  Screens::Screen(screen);
}

bool Versus::SelectTab(TabMenu& tabs, std::int32_t tab) {
  if (tab < 0 || tab >= std::ssize(tabs.tabButton)) return false;
  const Toggle* button = tabs.tabButton[tab];
  if (!button->Interactable() || !button->object->Active()) return false;
  // All toggles go off first, so the chosen one goes from off to on even if it was selected
  // before.
  button->Group()->SetAllOff();
  tabs.tabButton[tab]->SetOn(true);
  return true;
}

void Versus::OnTabChosen(TabMenu& tabs, Component* screen, const std::function<void()>& chosen) {
  for (Toggle* button : tabs.tabButton)
    button->onChanged.Add(screen, [chosen](bool isOn) {
      // A switch turns one toggle off and another on; reacting only to the latter runs chosen
      // once. Each toggle keeps its own copy of chosen.
      if (isOn) chosen();
    });
}

// The remaining time of a past moment is negative, so its negation is the age: -90 gives 90. A
// moment still to come gives 0, and an age too large for 32 bits is capped.
std::int32_t Versus::SecondsSince(std::int32_t time) {
  return static_cast<std::int32_t>(
      std::clamp<std::int64_t>(-GetRemainTime(time), 0, std::numeric_limits<std::int32_t>::max()));
}

std::int32_t Versus::DayOfYear(const DateTime& date) {
  constexpr std::int64_t day = 86400;
  // Whole days since 1 January, plus 1: 1 February at 13:00 is 31 days and 13 hours later, which
  // gives 32.
  return static_cast<std::int32_t>((date.seconds - DateTime(date.Year(), 1, 1).seconds) / day) + 1;
}

void Versus::ShowEmblem(Image* image, std::int32_t emblemType, Emblem size) {
  const auto row = DataGuild_Guild_Emblem::Instance()->GetResource(emblemType);
  SetUI_ImageEnabled(image, row ? ResManager::GetResSprite(size == Emblem::Large ? row->excelData.emblem_img
                                                                                 : row->excelData.emblem_img_small)
                                : nullptr);
}

void Versus::ShowRank(Image* medal, Text* number, std::int32_t rank) {
  constexpr std::int32_t medals = 3;
  // The choice between medal and number rests on the sprite, not on the rank, so a rank from 1 to
  // 3 whose picture isn't found still shows its number.
  Sprite* sprite = rank >= 1 && rank <= medals ? ResManager::GetResSprite(Format("i_ranking_{0}", rank)) : nullptr;
  SetUI_ImageEnabled(medal, sprite);
  SetUI_ActiveSelf(medal, sprite != nullptr);
  SetUI_ActiveSelf(number, sprite == nullptr);
  SetUI_TextNumber(number, rank);
}

void Versus::UseRegionalLogo(Object* emptyPanel) {
  ModeScreens::UseRegionLogo(FindChildByComponent<Image>(emptyPanel));
}

void Versus::ShowItemIcon(Image* image, std::int32_t itemID) {
  const auto item = DataItem_Item::Instance()->GetResource(itemID);
  SetUI_ImageEnabled(image, item ? ResManager::GetResSprite(item->excelData.icon) : nullptr);
}
