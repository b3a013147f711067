#include "walker/player/IdleButtons.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "core/log/Log.h"
#include "engine/drawing/UiRenderer.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "support/walking/Offers.h"
#include "support/walking/WalkedGame.h"
#include "ui/overlays/Dialogs.h"

namespace {
/// What is meant to do nothing, or something that neither shows nor is sent.
constexpr std::string_view known[] = {
    "UITouchEffect",
    "/BestHero_",              // an empty place
    "/tooltipItem",            // told while it is held
    "/before_HeroRune_Info/",  // runes to compare with
};

bool IsKnown(const std::string& name) {
  return std::ranges::any_of(known, [&](std::string_view part) { return name.find(part) != std::string::npos; });
}

/// A chosen tab is touched in vain.
bool IsChosen(const Object& element) {
  const Toggle* const toggle = element.Get<Toggle>();
  return toggle && toggle->IsOn();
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

std::uint64_t IdleButtons::Scenery() const {
  Hash hash;
  hash(WalkedGame::Place());
  UiRenderer::FromFront([&](Graphic& graphic, const Canvas&) {
    hash(graphic.object->Name());
    const Color color = graphic.GetColor();
    for (const float part : {color.r, color.g, color.b}) hash(static_cast<std::uint64_t>(part * 255));
    if (const auto* text = dynamic_cast<Text*>(&graphic)) hash(text->GetText());
    if (const auto* image = dynamic_cast<Image*>(&graphic)) hash(image->SpriteName());
    return false;
  });
  for (const ScrollView* list : FindAllInScenes<ScrollView>())
    if (list->Content())
      for (const float place : {list->Content()->AnchoredPosition().x, list->Content()->AnchoredPosition().y})
        hash(static_cast<std::uint64_t>(std::llround(place)));
  return hash.Value();
}

void IdleButtons::Watch(const Offer& offer) {
  constexpr float rest = 0.5f;  // after which what goes back acts again
  watched_.clear();
  if (UtilFunction::LogTime() <= UtilFunction::m_KeyEscapeTime + rest) return;
  const bool isButton =
      offer.kind == Offer::Kind::Tap && (offer.element->Get<Button>() || offer.element->Get<Toggle>());
  if (!isButton || !RvSceneManager::Instance() || !IsCalm() || IsChosen(*offer.element) || IsKnown(offer.name)) return;
  if (const auto tried = idleTaps_.find(offer.name); tried != idleTaps_.end() && tried->second < 0) return;
  watched_ = offer.name;
  game_.servers.game.TakeRequests();
  before_ = Scenery();
}

std::optional<std::string> IdleButtons::Judge() {
  constexpr int chances = 4;
  if (watched_.empty()) return {};
  int& taps = idleTaps_[watched_];
  if (game_.hasQuit || !game_.servers.game.TakeRequests().empty() || Scenery() != before_)
    taps = -1;
  else if (RvSceneManager::Instance() && IsCalm() && ++taps == chances)
    return watched_;
  return {};
}
