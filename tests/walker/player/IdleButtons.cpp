#include "walker/player/IdleButtons.h"

#include <algorithm>
#include <cmath>
#include <string_view>
#include <utility>

#include "cards/hero/SlotHeroCard.h"
#include "cards/hero/SlotSkillCard.h"
#include "cards/item/SlotItemCard.h"
#include "core/log/Log.h"
#include "engine/drawing/UiRenderer.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "support/walking/Offers.h"
#include "support/walking/WalkedGame.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/NoticeLine.h"
#include "walker/player/Curiosity.h"

namespace {
/// What is meant to do nothing, or something that neither shows nor is sent. A dot ends the name.
constexpr std::string_view known[] = {
    "UITouchEffect",
    "/Shield over ",             // whether to try again after a lost connection: only its buttons answer
    "/Figure.",                  // the hero speaks
    "/tooltipItem",              // told while it is held
    "/m_DungeonStageList/",      // the floor that is chosen
    "/filterList/Column/Row/M",  // numbers that are at their end
    "/m_ScrollPanel/",
    "/Minus",
    "/Plus",
    "/Max.",
    "/Count",
    "/singleSlotHeroCard.",  // told while it is held
    "_HeroRune_Info/",       // runes to compare with; while others are sold, they stay
    "/Revert.",              // no other runes are tried on
    "/RuneSell_Panel/All.",  // none are listed
    "/Row/MainQuest.",       // all quests and guides are done
    "/bgHeroImage",          // whose row is chosen
    "/ui_SearchPanel/",      // without a name or a word
    "Page/Row/Send.",
    "/RoomPage/Rejoin.",  // the room in which he is
    "/uiFrind_ButtonFind",
    "/searchButton.",
    "/WarDefencePlace",      // in a war the defence stays
    "/WeeklyPage/",          // of the arena: a grade has no player to show
    "/heroInventoryPanel/",  // nobody joins a training that runs
    "/MailPanel/Sender.",    // the game's own mails have none
    "/Slot_Panel/",          // in the chat: a notice has no sender, and most lines lead nowhere
};

bool IsKnown(const std::string& name) {
  return std::ranges::any_of(known, [whole = name + "."](std::string_view part) { return Contains(whole, part); });
}

/// Else the same notice again isn't seen.
bool IsTold() {
  const UIToastMsg* const notice = UIToastMsg::Existing();
  return notice && notice->IsShowingToolTip();
}

/// What is chosen is touched in vain: a tab, a card with the mark of it, a hero.
bool IsChosen(const Object& element) {
  if (const Toggle* const toggle = element.Get<Toggle>()) return toggle->IsOn();
  if (std::ranges::any_of(element.Children(), [](const Object* part) {
        return part->Active() && (Contains(part->Name(), "select") || Contains(part->Name(), "Select"));
      }))
    return true;
  if (const SlotSkillCard* const skill = element.FindUp<SlotSkillCard>())
    return UtilFunction::GetUI_ActiveSelf(skill->skillCard.cardSelect);
  const SlotHeroCard* const card = element.FindUp<SlotHeroCard>();
  return card && card->heroShowData && card->slotChoiceHandler && card->slotChoiceHandler(card->heroShowData);
}

/// A place for a hero or a thing that isn't there, or a hero who is covered: he can't be chosen.
bool IsEmpty(const Object& element) {
  if (const SlotHeroCard* const card = element.FindUp<SlotHeroCard>())
    return !card->heroShowData || card->heroShowData->HeroID < 1 ||
           UtilFunction::GetUI_ActiveSelf(card->heroCard.heroDisableBG);
  const SlotItemCard* const card = element.FindUp<SlotItemCard>();
  return card && (!card->itemShowData || !card->itemShowData->itemBaseData);
}

bool IsVisible(const Graphic& graphic) {
  for (const Object* at = graphic.object; at; at = at->Parent())
    if (const CanvasGroup* const group = at->Get<CanvasGroup>()) {
      if (group->Enabled() && group->Alpha() <= 0) return false;
      if (group->Enabled() && group->IgnoresParents()) break;
    }
  return true;
}

class Hash {
 public:
  void operator()(std::uint64_t value) { hash_ = (hash_ ^ value) * 0x100000001b3 + 1; }
  void operator()(std::string_view text) { (*this)(std::hash<std::string_view>()(text)); }
  std::uint64_t Value() const { return hash_; }

 private:
  std::uint64_t hash_ = 0xcbf29ce484222325;
};
}  // namespace

bool IdleButtons::IsCalm() const {
  return !WalkedGame::IsBusy() && !Dialogs::IsSceneAnimWaiterShowing() &&
         !RvSceneManager::Instance()->IsWaitSceneCoroutine();
}

IdleButtons::Scenery IdleButtons::Now() {
  Scenery scenery;
  Hash hash;
  hash(WalkedGame::Place());
  UiRenderer::FromFront([&](Graphic& graphic, const Canvas&) {
    if (!IsVisible(graphic)) return false;
    hash(graphic.object->Name());
    const Color color = graphic.GetColor();
    for (const float part : {color.r, color.g, color.b}) hash(static_cast<std::uint64_t>(part * 255));
    if (const auto* text = dynamic_cast<Text*>(&graphic)) hash(text->GetText());
    if (const auto* image = dynamic_cast<Image*>(&graphic)) hash(image->SpriteName());
    scenery.places.push_back(
        Pointers::ToScreen(graphic.object, Vec2(graphic.object->Area().x, graphic.object->Area().y)));
    return false;
  });
  for (const ScrollView* list : FindAllInScenes<ScrollView>())
    if (list->Content())
      for (const float place : {list->Content()->AnchoredPosition().x, list->Content()->AnchoredPosition().y})
        hash(static_cast<std::uint64_t>(std::llround(place)));
  scenery.looks = hash.Value();
  return scenery;
}

bool IdleButtons::HasMoved(const Scenery& before, const Scenery& after, const Scenery& later) {
  constexpr float least = 4;                     // pixels
  if (later.looks != before.looks) return true;  // else all of them show the same things
  for (std::size_t i = 0; i < before.places.size(); ++i)
    if ((after.places[i] - before.places[i]).Length() > least && (later.places[i] - after.places[i]).Length() < least)
      return true;
  return false;
}

void IdleButtons::Watch(const Offer& offer) {
  constexpr float rest = 0.5f;  // after which what goes back acts again
  watched_.clear();
  // The same again proves nothing: a number may be at its end.
  if (std::exchange(lastTapped_, offer.name) == offer.name) return;
  if (UtilFunction::LogTime() <= UtilFunction::m_KeyEscapeTime + rest) return;
  const bool isButton =
      offer.kind == Offer::Kind::Tap && (offer.element->Get<Button>() || offer.element->Get<Toggle>());
  if (!isButton || !RvSceneManager::Instance() || !IsCalm() || IsTold()) return;
  if (IsKnown(offer.name) || IsChosen(*offer.element) || IsEmpty(*offer.element)) return;
  if (const auto tried = idleTaps_.find(Curiosity::FamilyOf(offer.name)); tried != idleTaps_.end() && tried->second < 0)
    return;
  watched_ = offer.name;
  game_.servers.game.TakeRequests();
  pagesBefore_ = game_.pagesOpened;
  before_ = Now();
}

std::optional<std::string> IdleButtons::Judge() {
  constexpr int chances = 4;
  if (watched_.empty()) return {};
  int& taps = idleTaps_[Curiosity::FamilyOf(watched_)];
  if (HasActed())
    taps = -1;
  else if (RvSceneManager::Instance() && IsCalm() && ++taps == chances)
    return watched_;
  return {};
}

bool IdleButtons::HasActed() {
  constexpr float longMove = 1, moment = 0.2f;
  const auto shows = [this] {
    return game_.hasQuit || !game_.servers.game.TakeRequests().empty() || Now().looks != before_.looks;
  };
  if (shows() || game_.pagesOpened > pagesBefore_) return true;
  game_.Pass(longMove);
  if (shows()) return true;
  const Scenery after = Now();
  game_.Pass(moment);
  return HasMoved(before_, after, Now());
}
