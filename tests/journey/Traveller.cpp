/*
 * Plays the game through its screen: finds an element that can be reached, taps it and watches
 * what follows. The longer ways run through Strive, which steps frame by frame until a condition
 * holds and meanwhile lets a callback try something; Choose, PlayUntil, GoOnTo and GoHome differ
 * in that condition and in what they tap on the way. Poke and Note keep a trail of the last steps,
 * and GiveUp puts it into its report. TapIcon comes before the rest, as it sets up the account and
 * launches the game.
 */
#include "journey/Traveller.h"

#include <cstdio>
#include <cstdlib>
#include <numeric>

#include "battle/view/hud/controls/InGameOptionManager.h"
#include "cards/hero/HeroItemList.h"
#include "modes/start/KxGamePopup_Start_Explore.h"
#include "net/records/BattleResult.h"
#include "net/records/HeroShowData.h"
#include "net/session/PreLocalStatus.h"
#include "support/Toasts.h"
#include "support/walking/Offers.h"
#include "ui/stack/TutorialDirector.h"

namespace {
constexpr const char *battleScreen = "KxGamePlay02", *startScreen = "KxGamePopup_Start_Explore",
                     *dialog = "OpTypedPopup";

/// Some buttons ignore the first moments, against a tap that was meant for the screen before.
bool IsDeaf(Object& element) { return element.Get<Selectable>() && !element.Get<Selectable>()->Enabled(); }

// Strive takes a change in this number as progress, so a battle that plays itself doesn't wear out
// his patience. Both sides' turns count, and without a battle it is 0.
std::int32_t TurnsPlayed() {
  const GameManager* const battle = GameManager::GetInstance();
  return battle ? battle->m_sBattleResultData->nMyUseTurnCount + battle->m_sBattleResultData->nMonsterUseTurnCount : 0;
}
}  // namespace

Traveller::Traveller() : WalkedGame(true) {}

void Traveller::TapIcon() {
  Note("taps the icon");
  account = Account(true);
  account.file = AccountFile();
  account.newsUrl = servers.Url();
  // The process lives on through a restart, so this global would keep the old choice of stage if
  // it weren't cleared by hand.
  PreLocalStatus::g_SelectStageInfo = {};
  Launch();
  // At most one button is tapped in a frame, the first in the list that can be reached. The popups
  // stand before the login, so they are answered first.
  Strive("the lobby", Opening::IsReady, [this] {
    return PokeFirstOf({"popupRegionServer/OkButton", "popupNoticeFrame/OkButton", "skipOpeningButton", "AgreeAll",
                        "KxGamePopup_SystemDesc/Ok", "m_GuestButton", "MainLoginPanel/Login", "m_ButtonTouchLogin"});
  });
}

// --- What he wants

void Traveller::Choose(std::initializer_list<std::string_view> paths) {
  for (const std::string_view path : paths) {
    // If the path begins with the screen he is on, he just waits for the button: ReadOn might
    // close the very popup that holds it. For "KxGamePopup_Rune_SlotInfo/Upgrade" he reads on
    // until that popup is up and then keeps still.
    Strive(
        path, [&] { return !IsBusy() && Reachable(path) && !IsDeaf(*Reachable(path)); },
        [&] { return !path.starts_with(Place() + "/") && ReadOn(); });
    // Looked up once more; no frame has passed since the condition held, so it is still there.
    Poke(Reachable(path));
  }
}

bool Traveller::ChooseHero(std::string_view list, const std::function<int(const Ptr<HeroShowData>&)>& worth) {
  Pass(1);
  Object* best = nullptr;
  int most = 0;
  for (SlotHeroCard* card : At(list)->FindAll<SlotHeroCard>(Search::ActiveOnly)) {
    const Ptr<HeroShowData>& hero = card->heroShowData;
    // Must be worth more than the best so far, which starts at 0: worths of 0, 7 and 7 choose the
    // second card, and nobody is chosen if all are 0.
    if (!hero || hero->HSN < 1 || worth(hero) <= most || !IsReachable(card->object)) continue;
    best = card->object;
    most = worth(hero);
  }
  if (best) Poke(best);
  return best != nullptr;
}

void Traveller::PlayUntil(std::string_view goal, const Condition& isReached) {
  // The arrow comes first, so that a lesson pointing into a popup is followed before ReadOn can
  // close it.
  Strive(goal, isReached, [this] { return FollowArrow() || ReadOn() || LeadBattle(); });
}

void Traveller::PlayUntilOn(const std::string& screen) {
  PlayUntil(screen, [&] { return Place() == screen && !IsBusy(); });
}

void Traveller::GoOnTo(const std::string& screen, std::string_view way) {
  Strive(screen, [&] { return Place() == screen; }, [&] { return ReadOn() || PokeFirstOf({way}); });
}

void Traveller::GoHome() {
  const auto isHome = [] { return Place() == lobby && !IsBusy() && Reachable("Adventure"); };
  // Something may still come up over the lobby, so he looks again a little later and starts over
  // if he is no longer home.
  do {
    Strive("home", isHome, [this] {
      return PokeFirstOf({"KxGamePopup_BattleResult/Home"}) || ReadOn() || PokeFirstOf({"_ButtonHome", "_ButtonBack"});
    });
    Pass(1);
  } while (!isHome());
}

void Traveller::Fight() {
  PlayUntilOn(startScreen);
  FillTeam();
  // Kept from before the start; otherwise the result of an earlier battle would end the wait at
  // once.
  const auto before = account.lastResult;
  Choose("KxGamePopup_Start_Explore/StartBtn");
  // He is warned of empty places, and of a leader without a skill for it.
  Strive("the battle", [this] { return IsOpen(battleScreen); }, [this] { return PokeFirstOf({"OpTypedPopup/Yes"}); });
  PlayUntil("the battle's result", [&] { return account.lastResult != before && !IsBusy(); });
  const BattleResultData& result = *GameManager::GetInstance()->m_sBattleResultData;
  Note(Format("has {0} stage {1} with {2} turns left", result.eResult == _tagGAME_RESULT_TYPE::WIN ? "won" : "not won",
              result.nStageIndex, result.nTurn));
}

void Traveller::FillTeam() {
  const auto* const start = At<KxGamePopup_Start_Explore>(startScreen);
  // Level 10 with 3 stars weighs 13 and goes before level 11 with 1 star. Whoever may not join or
  // is in the team already gets 0, which ChooseHero passes over.
  const auto worth = [start](const Ptr<HeroShowData>& hero) {
    const bool mayJoin = start->checkAddDeck(hero) && !start->object->Find<HeroItemList>()->slotIncludeDeckHandle(hero);
    return mayJoin ? hero->Level + hero->StarGrade : 0;
  };
  // With 5 places and 3 taken there are two rounds, or fewer if nobody else may join.
  for (int free = start->maxChoiceCount - start->nChoiceCount; free > 0; --free)
    if (!ChooseHero("KxGamePopup_Start_Explore/heroItemList", worth)) break;
}

// --- What comes up

/// It goes dark to save power while he only watches.
void Traveller::WakeScreen() {
  Object* const slider = Reachable("uiSleepBlack/Slider");
  if (!slider) return;
  Note("wakes the screen");
  // Drags from just inside the left end to the right end: on a slider 200 wide with its middle at
  // 100, from 10 to 200.
  const Vec2 half(slider->Area().width / 2, 0), middle = slider->Area().Center();
  DragAlong(Pointers::ToScreen(slider, middle - half * 0.9f), Pointers::ToScreen(slider, middle + half));
  Pass(1);
}

bool Traveller::FollowArrow() {
  const TutorialDirector& director = *TutorialDirector::Instance();
  if (!director.IsShowTutorial()) return false;
  // A lesson may show no target; then the tap goes to the background.
  Object* const target = director.CurrentTarget() ? director.CurrentTarget() : FindObject("EmptyBackgroundUI");
  if (!IsReachable(target)) return false;
  Poke(target);
  return true;
}

/// No dialog is among these: one that he has not asked for is a refusal, and ends his way.
bool Traveller::ReadOn() {
  const std::string top = Place();
  if (top == dialog) return false;
  if (PokeFirstOf({"LvUpTourch", "KxGamePopup_TutorialStory/CloseButton", "KxGamePopup_Story/Skip",
                   "KxGamePopup_IngameTutorial_New/Next", "KxGameScreen_GetHero/Skip", "KxGameScreen_GetHero/Next",
                   "KxGamePopup_Review/No", "KxGamePopup_GetRewardRuneItem/uiGetButton"}))
    return true;
  constexpr double look = 2;  // seconds: an arrow may yet come
  // These general buttons are tried only two seconds after the last tap: after one at 100, not
  // before 102. They are sought on the topmost popup alone, and not at all when no popup is open.
  return Stack().GetPopUpCount() > 0 && Clock::RealTime() > lastTap_ + look &&
         PokeFirstOf({top + "/Continue", top + "/Close", top + "/closeButton", top + "/Ok"});
}

/// As fast as it goes, and by itself once it may.
bool Traveller::LeadBattle() {
  const GameManager* const battle = GameManager::GetInstance();
  if (Place() != battleScreen || !battle) return false;
  // Stands before the check of m_bGameStart, because the battle hasn't begun while this button
  // waits.
  if (PokeFirstOf({"ArrangementManager/StartBtn"})) return true;
  if (!battle->m_bGameStart || battle->m_bGameOver) return false;
  if (battle->m_eGameSpeed != StageGameSpeedType::SPEED_3 && PokeFirstOf({"InGameOptionManager/SpeedBtn"})) return true;
  // Once the battle can play itself, he switches that on and then keeps his hands off.
  if (battle->CheckOpenAutoOption())
    return !InGameOptionManager::GetInstance()->m_bAuto && PokeFirstOf({"InGameOptionManager/AutoBtn"});
  const std::optional<Vec2> point = fighter_.NextTap();
  if (point) TapAt(*point);
  return point.has_value();
}

// --- Hands and patience

void Traveller::Strive(std::string_view goal, const Condition& isReached, const Condition& tries) {
  // Each piece of news renews the 60 seconds, but never beyond 1800 from the beginning: after news
  // at 1790 he gives up past 1800, not 1850.
  constexpr double patience = 60, longestWay = 1800;  // seconds of his time
  const double begin = Clock::RealTime();
  for (double lastNews = begin; !isReached();) {
    if (hasQuit || Clock::RealTime() > std::min(lastNews + patience, begin + longestWay))
      GiveUp(Format("he doesn't get to {0}", goal));
    const std::int32_t turns = TurnsPlayed();
    Frame(longFrame);
    CheckLog();
    WakeScreen();
    // The goal is looked at again after the frame, so that he doesn't tap anything once it is
    // reached.
    if (TurnsPlayed() != turns || (!isReached() && !IsBusy() && tries())) lastNews = Clock::RealTime();
  }
}

void Traveller::Poke(Object* element) {
  // Read before the tap, which may take the element away.
  const std::string name = element->Parent()->Name() + "/" + element->Name();
  Note("taps " + name);
  TapAt(ScreenPoint(element));
  Calm();
  lastTap_ = Clock::RealTime();
  CheckLog();
  if (const std::string toast = TakeToast(); !toast.empty()) Note("reads: " + toast);
}

bool Traveller::PokeFirstOf(std::initializer_list<std::string_view> paths) {
  for (const std::string_view path : paths) {
    Object* const element = Reachable(path);
    if (!element) continue;
    Poke(element);
    return true;
  }
  return false;
}

// --- What he tells

void Traveller::CheckLog() {
  // An error fails the test but lets it run on. The last step is printed with it, so the trail
  // must not be empty; TapIcon notes a step before it launches.
  for (const Error& error : TakeErrors())
    ADD_FAILURE() << error.line << "\n" << error.stack.substr(0, error.stack.find("App::Step")) << trail_.back();
}

void Traveller::Note(const std::string& step) {
  constexpr std::size_t kept = 20;
  trail_.push_back(Format("{0} [{1}] {2}\n", Clock::FrameCount(), Place(), step));
  if (std::getenv("JOURNEY_TRACE")) std::fputs(trail_.back().c_str(), stderr);
  if (trail_.size() > kept) trail_.pop_front();
}

// Never returns: Strive and Persist count on the exception to leave their loops, and GoogleTest
// reports it as a failure.
void Traveller::GiveUp(const std::string& why) {
  std::string report = std::accumulate(trail_.begin(), trail_.end(), why + ". His last steps:\n");
  report += "He stands on " + Place() + " (" + Picture("journey_stuck") + ")";
  if (Place() == dialog)
    report += ", is told \"" + FindObject(dialog)->FindAll<Text>(Search::ActiveOnly).front()->GetText() + "\"";
  report += " and can touch:\n";
  for (const Offer& offer : Offers::OnScreen())
    if (offer.kind == Offer::Kind::Tap && IsReachable(offer.element)) report += "  " + offer.name + "\n";
  throw std::runtime_error(report);
}
