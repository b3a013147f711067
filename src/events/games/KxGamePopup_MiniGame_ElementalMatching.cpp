/*
 * Runs a small puzzle in which a random card has to be dropped on the portal with the same
 * matchType. Setting isItemUpdate makes the next frame clear the board and lay out card and
 * portals in random zones; the hint arrow follows once the opening animation has ended. Drops
 * arrive through the click handler of the zones. A wrong one deals a new board, while a right one,
 * like the close button, sends the result to the server.
 */
#include <algorithm>
#include <vector>

#include "core/log/Trace.h"
#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "events/common/PageParts.h"
#include "events/games/MatchPieces.h"
#include "net/requests/events/EventReward.h"
#include "net/wire/NetworkManager.h"
#include "ui/Geometry.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvController.h"

/// One move before the next battle: the card goes into the portal of its element. The server's answer closes it.
class KxGamePopup_MiniGame_ElementalMatching : public RvController {
 public:
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    // Only requests a board; OnFrame makes it, so several requests before the next frame result in
    // one board.
    isItemUpdate = true;
  }
  void OnStartWithoutSceneManager() override { isItemUpdate = true; }
  void OnCreate() override {
    RvController::OnCreate();
    m_Templates->SetActive(false);
    // SlotMatchZone::OnDrop calls this handler. It captures this popup by pointer, so it may be
    // called only while the popup exists.
    for (SlotMatchZone* zone : listCotainerZone)
      zone->m_ClickHandler = [this](SlotMatchZone* slotZone) { OnDropMatchZone(slotZone); };
  }
  void OnFrame() override {
    // The board comes before the hint, because ShowHint needs the cardZone and targetZone chosen
    // there.
    if (isItemUpdate) MakeSlotItem();
    if (IsAnimEnded && isHintDue) ShowHint();  // distances are true only once the window has its size
  }
  void OnKeyBack() override {}
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, ViewGame, m_Templates, UIFX_Arrow, listPortal, listMatchCard, listCotainerZone);
    CALLS(f, OnCloseButton);
  }

 private:
  using Zones = std::vector<Ref<SlotMatchZone>>;
  static std::size_t AnyBelow(std::size_t count) {
    return static_cast<std::size_t>(Random::Range(0, static_cast<int>(count)));
  }
  // The zone leaves the free list, so two pieces cannot share one. The list must not be empty, as
  // there would be nothing to draw.
  static SlotMatchZone* ShowAnyZone(Zones& free) {
    const auto drawn = free.begin() + static_cast<std::ptrdiff_t>(AnyBelow(free.size()));
    SlotMatchZone* const zone = *drawn;
    free.erase(drawn);
    zone->object->SetActive(true);
    return zone;
  }

  void ClearBoard() {
    // A card being dragged hangs outside its zone, where DestroyChildren below would miss it, so
    // it is destroyed by its own reference.
    if (placeMatchCard) Object::Destroy(placeMatchCard->object);
    Object::Destroy(placeArrow);
    for (SlotMatchZone* zone : listCotainerZone) {
      zone->matchType = 0;
      zone->object->DestroyChildren();
      zone->object->SetActive(false);
    }
    // Reset so that a board without a fitting portal does not keep the old target; isHintDue is
    // derived from it.
    targetZone = nullptr;
  }
  void MakeSlotItem() {
    isItemUpdate = false;
    Sound::Play("MINIGAME_popup");
    ClearBoard();
    // A copy, since drawing zones shortens the list and listCotainerZone is needed whole for the
    // next board.
    Zones free = listCotainerZone;
    // The card's own zone keeps matchType 0 while portals count from 1, so a card with a type from
    // 1 up does not match when it is dropped back there, and a new board follows.
    cardZone = ShowAnyZone(free)->object;
    placeMatchCard = PageParts::AddCard<SlotMatchCard>(cardZone, listMatchCard[AnyBelow(listMatchCard.size())]->object);
    // When the zones run out, the remaining portals are left out: 5 zones hold the card and 4
    // portals.
    for (std::size_t portal = 0; portal < listPortal.size() && !free.empty(); ++portal) {
      SlotMatchZone* const zone = ShowAnyZone(free);
      zone->matchType = static_cast<std::int32_t>(portal) + 1;
      if (zone->matchType == placeMatchCard->matchType) targetZone = zone->object;
      UtilFunction::AddChildPlaced(zone->object, listPortal[portal])->SetActive(true);
    }
    isHintDue = static_cast<bool>(targetZone);
  }
  /// An arrow slides from the card towards its portal, again and again.
  void ShowHint() {
    constexpr float pastCard = 20, shortOfPortal = 40, unitsPerSecond = 200;
    isHintDue = false;
    placeArrow = UtilFunction::AddChild(ViewGame, UIFX_Arrow);
    placeArrow->SetActive(true);
    placeArrow->SetPosition(cardZone->Position());
    placeArrow->SetLocalAngles({0, 0, UtilFunction::AngleToXY(targetZone->Position(), cardZone->Position())});
    const Vec2 vec1 = UtilFunction::CalcPointWorldToScreen(cardZone);
    const Vec2 vec2 = UtilFunction::CalcPointWorldToScreen(targetZone);
    const float fLengh = UtilFunction::DistanceToXY(vec1, vec2);
    // A distance of 300 takes 1.5 seconds; 100 is raised to 1 second and 600 is cut to 2.
    const float duration = std::clamp(fLengh / unitsPerSecond, 1.f, 2.f);
    Trace(
        "KxGamePopup_MiniGame_ElementalMatching::MakeSlotItem(), vec1=({0}, {1}), vec2=({2}, {3}), fLengh={4}, "
        "duration={5}",
        vec1.x, vec1.y, vec2.x, vec2.y, fLengh, duration);
    TweenPosition* const slide = placeArrow->Find<TweenPosition>();
    // After the rotation the portal lies in the direction of negative x. At a distance of 300 the
    // arrow slides from -20 to 40 - 300 = -260, so it starts beside the card and stops before the
    // portal.
    slide->from = {-pastCard, 0, 0};
    slide->to = {shortOfPortal - fLengh, 0, 0};
    slide->duration = duration;
    slide->ResetToStart();
    slide->PlayForward();
  }

  void OnDropMatchZone(SlotMatchZone* slotZone) {
    if (!placeMatchCard) return;
    Trace("KxGamePopup_MiniGame_ElementalMatching::OnDropMatchZone(), name={0}, ZoneType={1}, CardType={2}",
          slotZone->object->Name(), slotZone->matchType, placeMatchCard->matchType);
    // A mismatch leaves the present board in place until the next OnFrame replaces it.
    isItemUpdate = slotZone->matchType != placeMatchCard->matchType;
    if (isItemUpdate) return;
    Sound::Play("MINIGAME_success");
    Object::Destroy(placeArrow);
    EndGame();
  }
  void OnCloseButton() { EndGame(); }
  static void EndGame() {
    if (NetworkManager::Instance()) Net::SendPacket_MiniGameResult();
  }

  Ref<Object> ViewGame, m_Templates, UIFX_Arrow;
  std::vector<Ref<Object>> listPortal;  // by element, from 1
  std::vector<Ref<SlotMatchCard>> listMatchCard;
  Zones listCotainerZone;
  Ref<SlotMatchCard> placeMatchCard;
  Ref<Object> placeArrow, cardZone, targetZone;
  bool isItemUpdate = false, isHintDue = false;
};
REGISTER_COMPONENT(KxGamePopup_MiniGame_ElementalMatching);
