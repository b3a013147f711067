/*
 * Plays the game by chance, step after step, and writes down what looks wrong. Step() may go home
 * or make trouble, and then Act() does one thing: it waits, taps, follows the tutorial, fights or
 * takes one of the offers on the screen. Look() closes the step by sorting the errors of the log
 * and comparing the client's books with the account. Launch() parts the walk into sessions, each
 * with its own times for losses and lies, and changes the account while no client runs. Note()
 * keeps the trail that Find() adds to a finding.
 */
#include "walker/player/Walker.h"

#include <cstdio>
#include <iterator>
#include <numeric>

#include "cards/stage/StageRules.h"
#include "engine/base/Files.h"
#include "engine/device/Device.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/records/Heroes.h"
#include "standin/world/GuildWorld.h"
#include "support/walking/Bookkeeper.h"
#include "ui/stack/Restart.h"
#include "ui/stack/TutorialDirector.h"

namespace {
// Many questions share this dialog, so its name alone doesn't tell where he is. TakeAnOffer() adds
// the screen below it, which Look() remembers.
constexpr const char* sharedDialog = "OpTypedPopup";
enum class Player { New, Prepared, Veteran };

// Seeds take turns: 0 is New, 1 Prepared, 2 Veteran, 3 New again.
Player PlayerOf(std::uint64_t seed) { return static_cast<Player>(seed % 3); }

/// Before the game is made: the stand-in's world is made by chance too.
Player SeedGame(std::uint64_t seed) {
  Random::Seed(seed);
  return PlayerOf(seed);
}

/// The next day.
void GoOnFrom(const std::string& file, Account& account) {
  constexpr std::int32_t day = 86400;
  if (!Files::Exists(file)) throw std::runtime_error("there is no account " + file);
  // Built apart and moved into the game's account at the end, so that references to that account,
  // such as the one in occasions_, stay good. The file is named only while Begin() runs.
  Account kept(true);
  kept.newsUrl = account.newsUrl;
  kept.file = file;
  kept.Begin();
  kept.file.clear();
  Clock::SetUtc(kept.sCharacterData->DailyInitGMTime + day);
  account = std::move(kept);
}

/// What takes a walker too long: full pockets, heroes at the top of their grades, a guild of his own.
void MakeVeteran(Account& account) {
  constexpr std::int32_t openGuild = 11, trained = 6, twins = 3;
  World::EnterGuild(account, *account.mRecommendGuildData->Datas.Find(openGuild), _tagGUILDAUTHORITY::MASTER);
  account.sCharacterData->HeroInventorySlotLimitCount = 150;
  for (std::int32_t i = 0; i < trained; ++i) {
    // The pointer is a copy, since AddHero() changes the table it was taken from. Six heroes with
    // three twins each make 18 more.
    const Ptr<HeroData> hero = account.dHeroDatas->Datas.At(i).second;
    for (std::int32_t twin = 0; twin < twins; ++twin)
      account.AddHero(hero->HeroID, hero->StarGrade, hero->GetMaxLevel());
  }
  account.Give(_tagITEMID::SILVER, 50'000'000);
  for (const _tagITEMID item : {_tagITEMID::GEM, _tagITEMID::FRIENDPOINT, _tagITEMID::HONORPOINT,
                                _tagITEMID::GUILDPOINT, _tagITEMID::SPIRIT_STONE, _tagITEMID::COSTUME_COIN})
    account.Give(item, 200'000);
  account.Give(_tagITEMID::AP, 3000);
}

/// Past the login.
bool IsInGame() {
  const RvSceneManager* const stack = RvSceneManager::Instance();
  return stack && !UtilFunction::IsRestarting() && !stack->IsSceneActive("KxGameLoadData") &&
         stack->GetScreenCount() > 0;
}

// Draws an index in proportion to its weight. With weights 1 and 3, a value of 0.2 leaves 0.8,
// which the first uses up: 0. A value of 0.5 leaves 2, and the result is 1. The last weight isn't
// tested: it takes what rounding leaves over, and also the draw when all are 0. The list must not
// be empty.
std::size_t Drawn(const std::vector<float>& weights, RandomSource& chance) {
  float left = chance.Value() * std::accumulate(weights.begin(), weights.end(), 0.0f);
  for (std::size_t i = 0; i + 1 < weights.size(); ++i)
    if ((left -= weights[i]) < 0) return i;
  return weights.size() - 1;
}

// Makes one fault of many that differ in an index or a coordinate: "slot 3 at -12" and "slot 14 at
// 7" become the same text.
std::string WithoutNumbers(std::string line) {
  std::erase_if(line, [](char letter) { return letter == '-' || (letter >= '0' && letter <= '9'); });
  return line;
}
}  // namespace

// The seed has to be set while `game` is being initialised, before its world is made. His own
// chance starts from the complement of the seed: another sequence than the world's, but just as
// repeatable. An account from a file goes before the kind of player that the seed gives.
Walker::Walker(const Options& options)
    : game(SeedGame(options.seed) == Player::New),
      options_(options),
      chance_(~options.seed),
      mischief_(game, chance_, [this](const std::string& what) { Note("! " + what); }),
      fighter_(chance_),
      idle_(game),
      occasions_(game.account, chance_, options.seed / 3 * 4) {
  if (!options.accountFile.empty())
    GoOnFrom(options.accountFile, game.account);
  else if (PlayerOf(options.seed) == Player::Veteran)
    MakeVeteran(game.account);
  Launch();
}

// --- The course of a walk

void Walker::Step() {
  constexpr int betweenHomecomings = 400;
  // While he is on the way to an occasion, a homecoming that is due is put off, but for one step
  // in 200: it would undo the way.
  if (steps_ >= nextHomecoming_ && (!occasions_.IsOnHisWay() || OneIn(200))) {
    GoHome();
    nextHomecoming_ = steps_ + chance_.Range(1, betweenHomecomings);
  }
  if (options_.isTroubled) Trouble();
  Act(curiosity_, Aim::Away);
}

/// Answers are lost only in the second half of a session, and lies come towards its end: from the first on, differences
/// and then errors prove nothing.
void Walker::Launch() {
  constexpr int shortestSession = 300, longestSession = 2500;
  Note("starts the game");
  const int length = chance_.Range(shortestSession, longestSession);
  nextLaunch_ = steps_ + length;
  // A session of 1000 steps that begins at step 500 may lose answers from 1000 on and is lied to
  // from 1250 on; the next launch is due at 1500. When he is much lied to, both begin at once.
  lossesFrom_ = steps_ + (options_.isMuchLiedTo ? 0 : length / 2);
  liesFrom_ = steps_ + (options_.isMuchLiedTo ? 0 : length * 3 / 4);
  // The last errors of the old session have to be judged before BeginAnew() forgets that it was
  // lied to.
  Look();
  mischief_.BeginAnew();
  differences_.clear();
  // Comes before the launch, because the account may be changed only while no client runs. The
  // first session plays the account as it was made.
  if (options_.isTroubled && steps_ > 0 && occasions_.AreWithinReach())
    Note(Format("will meet {0}", occasions_.BringNext()));
  game.Launch();
}

void Walker::Trouble() {
  if (steps_ >= nextLaunch_) {
    // Checks that even a client that has believed a lie still finds its way to the lobby; GoHome()
    // reports it if not.
    if (mischief_.HasLied()) GoHome();
    mischief_.End();
    return Launch();
  }
  if (OneIn(50)) mischief_.Hinder(steps_ >= lossesFrom_);
  if (steps_ >= liesFrom_ && OneIn(options_.isMuchLiedTo ? 2 : 12)) mischief_.Lie();
  if (OneIn(250) && !occasions_.IsOnHisWay()) StayAway();
}

// Lets the clock leap. The span is drawn evenly below a limit that is drawn first, so that short
// absences are as likely to come up as those of days.
void Walker::StayAway() {
  constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;
  constexpr int spans[] = {minute, 20 * minute, 3 * hour, day, day, 3 * day, 9 * day};
  const int seconds = chance_.Range(1, spans[chance_.Range(0, int(std::size(spans)))]);
  const bool isMinimised = OneIn(2);
  Note(Format("{0} for {1} s", isMinimised ? "minimises the window" : "looks away", seconds));
  if (isMinimised) Device::SetPaused(true);
  // Set between pausing and resuming, so that a minimised game meets the whole leap when it comes
  // back.
  Clock::SetUtc(Clock::UtcSeconds() + seconds);
  if (isMinimised) Device::SetPaused(false);
  game.Calm();
}

// Acts until the lobby answers. Trouble() isn't called on the way, so after End() nothing new
// hinders him, and a failure counts against the client. He uses a curiosity of his own, which is
// dropped at the end: what the walk has learned neither guides him nor is changed.
void Walker::GoHome() {
  constexpr int mostSteps = 700;
  Note("makes for the lobby");
  mischief_.End();
  Curiosity ways;
  for (const int giveUp = steps_ + mostSteps; !IsHome();) {
    if (steps_ >= giveUp) {
      const Object* const front = Pointers::HitAt(Offers::AnyPoint(chance_));
      Find("no way to the lobby from " + WalkedGame::Place(),
           Format("in front is {0}; the time scale is {1}\n", front ? front->Path() : "nothing", Clock::TimeScale()));
      return Launch();
    }
    // Met exactly once, since each Act() adds one step: after 350 of the 700.
    if (steps_ == giveUp - mostSteps / 2) StageRules::StopRepeating();  // no defeat may end it
    fighter_.LosePatience();
    Act(ways, Aim::Home);
  }
}

/// A lobby that takes no touch is none.
bool Walker::IsHome() {
  if (game.hasQuit || WalkedGame::Place() != WalkedGame::lobby || WalkedGame::IsBusy()) return false;
  return std::ranges::any_of(Offers::OnScreen(),
                             [this](const Offer& offer) { return Offers::PointOn(offer, chance_).has_value(); });
}

// --- One step

void Walker::Act(Curiosity& curiosity, Aim aim) {
  constexpr float longWait = 20;
  ++steps_;
  if (steps_ == options_.shownStep) Find("the step that was asked for", {});
  if (game.hasQuit) return Launch();
  // Goes first, because it also spends the step of the way; a random tap instead would leave the
  // lingering due.
  if (occasions_.Lingers()) {
    Wait(longWait);
  } else if (OneIn(40)) {
    Tap("anywhere", Offers::AnyPoint(chance_));
  } else if (OneIn(40) || !(FollowTutorial() || Fight() || TakeAnOffer(curiosity, aim))) {
    Wait();
  }
  Look();
}

bool Walker::FollowTutorial() {
  const Object* const target = TutorialDirector::Instance()->CurrentTarget();
  // One time in three he ignores what he is told, and the step goes on to the battle or the
  // offers.
  if (!target || !target->IsUi() || OneIn(3)) return false;
  Tap("as told, " + target->Name(), Harness::ScreenPoint(target));
  return true;
}

bool Walker::Fight() {
  if (!fighter_.Follow()) return false;
  if (occasions_.IsOnHisWay()) fighter_.MeanToWin();
  // A battle that ends by itself needs no taps. He still meddles one time in 5, or in 50 when an
  // occasion depends on it.
  if (fighter_.IsOnlyWatching() && !OneIn(occasions_.IsOnHisWay() ? 50 : 5)) {
    Wait();
    return true;
  }
  // Half of the time he leaves the board alone; the result is then false, and TakeAnOffer() tries
  // the buttons of the battle.
  const std::optional<Vec2> tile = OneIn(2) ? fighter_.PointOnBoard() : std::nullopt;
  if (!tile) return false;
  if (OneIn(8)) {
    Note("drags over the board");
    game.DragAlong(*tile, fighter_.PointOnBoard().value_or(*tile));
    return true;
  }
  Tap("a tile", *tile);
  if (!OneIn(3)) Tap("it again", *tile);  // an attack is confirmed
  return true;
}

bool Walker::TakeAnOffer(Curiosity& curiosity, Aim aim) {
  constexpr float reluctance = 0.02f;
  // One dialog asks all questions: they are told apart by where they are asked.
  const auto where = [this] { return WalkedGame::Place() == sharedDialog ? screen_ + "?" : WalkedGame::Place(); };
  const std::string place = where();
  std::vector<Offer> offers = Offers::OnScreen();
  // With nothing to tap he mostly lets the step pass as a wait, and one time in four tries the
  // back key.
  if (offers.empty() && !OneIn(4)) return false;
  if (place.ends_with('?'))
    for (Offer& offer : offers) offer.name += " over " + screen_;
  // Has to stay the last one: the lines below reach it by weights.back(), and Advice() by the last
  // index.
  offers.push_back({Offer::Kind::Back, "back from " + place});
  std::vector<float> weights = curiosity.Weights(offers, place);
  // Before the game has begun, the back key keeps only a fiftieth of its weight.
  if (!IsInGame())
    weights.back() *= reluctance;
  else if (aim == Aim::Home)
    weights.back() = std::accumulate(weights.begin(), weights.end(), 0.0f) * (place.ends_with('?') ? 0.5f : 2);
  for (std::size_t i = 0; i < offers.size(); ++i)
    if (waysOut_.contains(offers[i].name)) weights[i] *= reluctance;
  // The advice is good for the first round only. If its offer can't be touched, its weight becomes
  // 0 and the next is drawn. This comes to an end, because the back key needs no point.
  for (std::optional<std::size_t> advised = aim == Aim::Away ? Advice(offers) : std::nullopt;; advised.reset()) {
    const std::size_t drawn = advised ? *advised : Drawn(weights, chance_);
    const Offer& offer = offers[drawn];
    const std::optional<Vec2> point = offer.face ? Offers::PointOn(offer, chance_) : Vec2();
    if (!point) {
      weights[drawn] = 0;
      continue;
    }
    const bool wasInGame = IsInGame();
    Take(offer, *point);
    // screen_ is not renewed before Look(), so a dialog that this tap has opened is still named
    // after the screen it was opened from.
    curiosity.Learn(offer.name, place, where());
    // An offer that has once led out of the game is rarely taken again, or sessions would end long
    // before their time.
    if (game.hasQuit || (wasInGame && !IsInGame())) waysOut_.insert(offer.name);
    return true;
  }
}

/// Off the way to an occasion he mostly takes the last offer, the back key.
std::optional<std::size_t> Walker::Advice(const std::vector<Offer>& offers) {
  if (!occasions_.IsOnHisWay() || !IsInGame() || OneIn(10)) return {};
  const std::optional<std::size_t> onward = occasions_.Advise(offers);
  // If nothing fits the way, he goes back half of the time, and else chooses freely. In a battle
  // he doesn't go back, as that would leave what he came for.
  return onward || OneIn(2) || WalkedGame::Place() == DirectBattle::screen ? onward : offers.size() - 1;
}

void Walker::Take(const Offer& offer, Vec2 point) {
  constexpr float longPress = 1.5f;
  switch (offer.kind) {
    // A long press isn't watched for idle buttons, since it may do something else than a tap.
    // Tap() waits for calm by itself; the last line serves only the drag and the back key.
    case Offer::Kind::Tap: return OneIn(20) ? Tap(offer.name, point, longPress) : TapAndLook(offer, point);
    case Offer::Kind::Type: Tap(offer.name, point); return TypeSomething();
    case Offer::Kind::Drag:
      Note(offer.name);
      game.DragAlong(point, Offers::AnyPoint(chance_));
      break;
    case Offer::Kind::Back:
      Note(offer.name);
      game.PressKey(Key::Escape);
      break;
  }
  if (!OneIn(8)) game.Calm();
}

/// Now and then he is quicker than the game.
void Walker::Tap(const std::string& what, Vec2 point, float heldSeconds) {
  ++taps_;
  Note(Format("{0} {1} at {2},{3}", heldSeconds > 0 ? "holds" : "taps", what, int(point.x), int(point.y)));
  // Taken only when something lies over the battle: there a tap must not reach the tiles. It is
  // empty without a battle or while the battle moves by itself, and then nothing is compared.
  const std::string board = WalkedGame::Place() != DirectBattle::screen ? Fighter::WaitingBoard() : std::string();
  game.TapAt(point, heldSeconds);
  // Compared before the second tap, so that the finding belongs to the first. An empty board now
  // means that the battle is gone, which a popup may well bring about.
  if (!board.empty() && Fighter::Board() != board && !Fighter::Board().empty())
    Find("a tap on a popup has changed the board", board + "\n" + Fighter::Board() + "\n");
  if (OneIn(25)) {
    Note("and once more");
    game.TapAt(point);
  }
  if (!OneIn(8)) game.Calm();
}

void Walker::TapAndLook(const Offer& offer, Vec2 point) {
  idle_.Watch(offer);
  Tap(offer.name, point);
  if (const auto idle = idle_.Judge()) Find("this button does nothing: " + *idle, {});
}

void Walker::TypeSomething() {
  static const std::string texts[] = {
      "Walker", "Rowan7",       "Hello there",      "1",      "12",     "99999999999", "-1",
      " ",      "{0} {9:x} %s", "<color=red>a</b>", "용사님", "勇者😀", "'\"\\/|~,;",  std::string(300, 'W')};
  // Two times in three the old text is selected and deleted first; else the new one is added to
  // it.
  if (!OneIn(3)) {
    Input::FeedKey(Key::Control, true);
    game.PressKey(Key::A);
    Input::FeedKey(Key::Control, false);
    game.PressKey(Key::Backspace);
  }
  // Half of the time one of the first two, which are plain names, so that forms are also filled in
  // properly; else any of them.
  const std::string& text = texts[chance_.Range(0, OneIn(2) ? 2 : int(std::size(texts)))];
  Note("types " + text.substr(0, 20));
  Input::FeedText(text);
  // The text needs a frame to arrive before Enter is pressed.
  game.Frame(Harness::frame);
  if (OneIn(2)) game.PressKey(Key::Enter);
  game.Calm();
}

void Walker::Wait(float seconds) {
  Note("waits");
  game.Pass(seconds);
}

// --- What comes of it

void Walker::Look() {
  KeepBooks();
  const std::string place = WalkedGame::Place();
  // Keeps the last place that wasn't the shared dialog, for naming the questions asked over it.
  if (place != sharedDialog) screen_ = place;
  for (const WalkedGame::Error& error : game.TakeErrors()) {
    if (mischief_.Explains(error.line)) continue;
    // After a lie an error proves nothing, so it is only counted, by its first line without
    // numbers.
    if (mischief_.HasLied())
      ++excused_[WithoutNumbers(error.line.substr(0, error.line.find('\n')))];
    else
      Find(error.line, error.stack.substr(0, error.stack.find("App::Step")));
  }
}

/// What is still on its way differs too, and what a popup waits to tell: also below a screen, when he was too quick.
void Walker::KeepBooks() {
  constexpr double patience = 20;
  // Skipping leaves differences_ as it is: a difference seen before keeps its age while he is in a
  // popup or the game is busy.
  if (mischief_.HasLost() || mischief_.HasLied() || !IsInGame() || WalkedGame::IsBusy() ||
      !WalkedGame::Place().starts_with("KxGameScreen") || RvSceneManager::Instance()->IsSceneActive(sharedDialog))
    return;
  // Only what differs still is carried over with the time it was first seen. Seen at 100, it is
  // reported from 120 on; if it is gone at 110 and back at 115, its time starts anew.
  const auto before = std::exchange(differences_, {});
  for (const std::string& difference : Bookkeeper::Differences(game.account)) {
    const auto known = before.find(difference);
    const double since = known == before.end() ? Clock::RealTime() : known->second;
    differences_[difference] = since;
    if (Clock::RealTime() >= since + patience) Find("the client differs: " + difference, {});
  }
}

void Walker::Note(const std::string& step) {
  constexpr std::size_t kept = 30;
  constexpr std::uint64_t prime = 0x100000001b3;
  trail_.push_back(Format("{0} [{1}] {2}\n", steps_, WalkedGame::Place(), step));
  if (options_.isTraced) std::fputs(trail_.back().c_str(), stderr);
  // Covers all notes from the beginning, also those that the trail drops below, so two walks can
  // be compared by one number. The letters are unsigned, or those above 127 would spread their
  // sign over the upper bits.
  for (const unsigned char letter : trail_.back()) fingerprint_ = (fingerprint_ ^ letter) * prime;
  if (trail_.size() > kept) trail_.pop_front();
}

std::string Walker::Trail() const {
  return std::accumulate(trail_.begin(), trail_.end(), Format("seed {0}, after {1} taps:\n", options_.seed, taps_));
}

void Walker::Find(const std::string& fault, const std::string& details) {
  // The same fault with other numbers is reported once in a walk. This comes before the picture,
  // so that repetitions cost nothing.
  if (!found_.insert(WithoutNumbers(fault)).second) return;
  const std::string picture = game.Picture(Format("walk_{0}_{1}", options_.seed, steps_));
  findings_.push_back(Format("FOUND {0}{1}\n{2}{3}{4}\n", fault, mischief_.HasLied() ? " (after a lie)" : "", details,
                             Trail(), picture));
}
