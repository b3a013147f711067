// The outline of a map, and the walls along it.
#include <algorithm>
#include <optional>

#include "battle/view/scene/terrain/InGameMapBlock.h"
#include "core/log/Log.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"

namespace {
using Plan = InGameMapBlock::eSidePlan;
using Border = InGameMapBlock::stMaskSide;

// PlacePiece turns a piece by the heading, and the name ends up in the names of the placed
// objects. Straight plans leave the diagonal at zero, since CreateMapPlanS moves along its run by
// itself.
struct PlanLook {
  Plan plan;
  const char* name;
  float heading;                    // pieces are made for the south and the south-east
  InGameMapBlock::Square diagonal;  // in which the steps of a corner go on from its anchor
};
constexpr PlanLook planLooks[] = {
    {Plan::North, "North", 180, {}}, {Plan::South, "South", 0, {}},   {Plan::West, "West", 90, {}},
    {Plan::East, "East", 270, {}},   {Plan::NW, "NW", 180, {-1, -1}}, {Plan::NE, "NE", 270, {-1, 1}},
    {Plan::SW, "SW", 90, {1, -1}},   {Plan::SE, "SE", 0, {1, 1}},     {Plan::None, "None", 0, {}}};

const PlanLook& LookOfPlan(Plan plan) {
  const auto* const look = std::ranges::find(planLooks, plan, &PlanLook::plan);
  // None must stay the last row: a plan that is not listed finds the end of the table, and one
  // step back gives None with heading 0.
  return look != std::end(planLooks) ? *look : *(look - 1);
}

/// The first of the neighbours, clockwise: from the north-west while the walk goes east, else from the south-east.
std::optional<std::size_t> NextOnOutline(const std::vector<Border>& left, const Border& from, bool goesWest) {
  constexpr InGameMapBlock::Square around[] = {{-1, 1}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}};
  for (std::size_t turn = 0; turn < std::size(around); ++turn) {
    // Index 4 is the south-east, so a walk to the west tries the squares of the south before those
    // of the north; the remainder brings the turn back to the north-west.
    const auto [dx, dy] = around[(turn + (goesWest ? 4 : 0)) % std::size(around)];
    for (std::size_t i = 0; i < left.size(); ++i)
      if (left[i].nX == from.nX + dx && left[i].nY == from.nY + dy) return i;
  }
  return {};
}
}  // namespace

// Fills listMapSide with the open squares in walking order, which the wall makers rely on to find
// runs and staircases. The squares (0,0), (0,1), (1,0), (1,1) give (0,0), (0,1), (1,1), (1,0),
// (0,0): up the west side, along the north, down, and back.
void InGameMapBlock::Check_MapSide() {
  std::vector<Border> left;
  // Each square is a copy, so the flags go into left and the map keeps its own. Only the four
  // straight neighbours count: a gap that touches just a corner does not open a side.
  for (auto [at, square] : dicMapMaskTile) {
    const auto isOpen = [&](std::int32_t dx, std::int32_t dy) {
      return !dicMapMaskTile.contains({square.nX + dx, square.nY + dy});
    };
    square.isLeft = isOpen(-1, 0);
    square.isRight = isOpen(1, 0);
    square.isTop = isOpen(0, 1);
    square.isBottom = isOpen(0, -1);
    if (square.isLeft || square.isRight || square.isTop || square.isBottom) left.push_back(square);
  }
  listMapSide.clear();
  if (left.empty()) return;
  const std::size_t total = left.size();
  const auto counts = [&] {
    return Format("nTotalCount={0}, listMapSide count={1}, listMapSideTemp count={2}", total, listMapSide.size(),
                  left.size());
  };

  // The walk begins and ends on the lowest square of the west: with its north and west first, the other two last.
  Border start = left.front(), end = start;
  // Both entries are the same square; splitting its flags between them keeps a side from being
  // built twice.
  start.isRight = start.isBottom = end.isTop = end.isLeft = false;
  listMapSide.push_back(start);
  left.erase(left.begin());
  left.push_back(end);
  bool endIsLeft = true, goesWest = false;
  while (!left.empty()) {
    const Border from = listMapSide.back();
    const std::optional<std::size_t> next = NextOnOutline(left, from, goesWest);
    const bool onlyEndIsLeft = endIsLeft && left.size() == 1;
    if (next || !onlyEndIsLeft) {
      const std::size_t taken = next.value_or(0);  // without a neighbour: on to another island
      // A step straight up or down keeps the direction: after going west an equal x still counts
      // as west, after going east as east.
      if (next && listMapSide.size() > 1) goesWest = goesWest ? left[taken].nX <= from.nX : left[taken].nX < from.nX;
      // The end is last in left for as long as it is there, because erasing keeps the order. This
      // has to be asked before the erase.
      if (taken + 1 == left.size()) endIsLeft = false;
      listMapSide.push_back(left[taken]);
      left.erase(left.begin() + std::ptrdiff_t(taken));
    }
    if (next) continue;
    UtilFunction::LogError(
        Format("*** Error InGameMapBlock::Check_MapMaskTile(), {0}, n3={1}", counts(), int{onlyEndIsLeft}));
    // With the end alone and out of reach nothing is taken, so left would never become empty; the
    // end is appended after the loop instead.
    if (onlyEndIsLeft) break;
  }
  if (!endIsLeft) return UtilFunction::Log("InGameMapBlock::Check_MapMaskTile(), " + counts());
  UtilFunction::LogError("*** Error InGameMapBlock::Check_MapMaskTile() endData != null, " + counts());
  listMapSide.push_back(end);
}

/// The walls of the north. Those of the south are the same for a map that is turned by half: there x and y count
/// backwards, and each side is its opposite.
class InGameMapBlock::LongSide {
 public:
  LongSide(InGameMapBlock& block, bool isNorth)
      : block_(block),
        walk_(block.listMapSide),
        count_(static_cast<int>(walk_.size())),
        isNorth_(isNorth),
        container_(isNorth ? block.objSideTop : block.objSideBottom) {}

  // Goes along the walk once. A staircase down is tried before a run, and a run is built together
  // with the stairs that go up behind it. What gets built has its flags cleared, and the index
  // moves past it.
  void Build() {
    for (int at = 0; at < count_;) {
      if (!Top(at)) {
        ++at;
      } else if (const int down = StepsDown(at)) {
        at = BuildStairsDown(at, down);
      } else if (const int run = RunFrom(at), up = StepsUp(at, run); up > 0) {
        at = BuildStairsUp(at, run, up);
      } else {
        BuildRun(at, run, true);
        at += run;
      }
    }
  }

 private:
  Border& At(int i) const { return walk_[std::size_t(i)]; }
  // The sign flips for the south, so that x rises along the walk on both sides and each rule below
  // is written once: squares at x 5, 4, 3 read as -5, -4, -3.
  int Turned(int n) const { return isNorth_ ? n : -n; }
  int X(int i) const { return Turned(At(i).nX); }
  int Y(int i) const { return Turned(At(i).nY); }
  bool& Top(int i) const { return isNorth_ ? At(i).isTop : At(i).isBottom; }
  bool& Left(int i) const { return isNorth_ ? At(i).isLeft : At(i).isRight; }
  bool& Right(int i) const { return isNorth_ ? At(i).isRight : At(i).isLeft; }

  // Counts the first square unasked, so the caller must have seen that its top is open; the result
  // is at least 1.
  int RunFrom(int first) const {
    int length = 1;
    while (first + length < count_ && Top(first + length) && Y(first + length) == Y(first)) ++length;
    return length;
  }

  /// Of a staircase that has come down to this square from the west.
  int StepsDown(int at) const {
    const int before = at - 1;
    // The square before must lie one to the west and one higher, with its east side open: the two
    // then enclose a notch.
    if (at == 0 || !Right(before) || X(before) != X(at) - 1 || Y(before) != Y(at) + 1) return 0;
    // No staircase if the walk came to that square from straight below, or from anywhere east of
    // it.
    if (at >= 2 && X(at - 2) >= X(before) && (Y(at - 2) < Y(before) || X(at - 2) > X(before))) return 0;
    int steps = 1;
    while (at + steps < count_ && Top(at + steps) && Right(at + steps - 1) && X(at + steps) == X(at) + steps &&
           Y(at + steps) == Y(at) - steps)
      ++steps;
    // A last step with a higher square after it is a pit and is not counted. With tops at (0,1),
    // (1,0), (2,1) the result at (1,0) is 0; StepsUp refuses it as well, so it gets a straight
    // piece.
    return steps - (at + steps < count_ && Y(at + steps - 1) < Y(at + steps));
  }

  /// Of one that goes up behind a run.
  int StepsUp(int first, int run) const {
    const int foot = first + run;
    // The run must end against a higher square right beside it, whose west side is open.
    if (foot >= count_ || !Left(foot) || Y(foot) <= Y(first) || X(foot) != X(first) + run) return 0;
    if (first > 0 && run == 1 && Y(first - 1) >= Y(first) && (Y(first - 1) > Y(first) || X(first - 1) > X(first)))
      return 0;
    // Tops at (0,0), (1,0), (2,1), (3,2), (4,2) make a run of 2 with 2 steps up: (3,2) continues
    // the diagonal, (4,2) does not.
    int steps = 1;
    while (foot + steps < count_ - 1 && Top(foot + steps - 1) && Left(foot + steps) &&
           X(foot + steps) == X(foot) + steps && Y(foot + steps) == Y(first) + steps + 1)
      ++steps;
    // If the walk turns back west after the top step, that step is not counted. In the north the
    // final entry of the walk is not compared.
    return steps - (foot + steps < count_ - isNorth_ && X(foot + steps) < X(foot + steps - 1));
  }

  // The length may be 0, when a staircase uses up a run of one square; CreateMapPlanS then places
  // nothing.
  void BuildRun(int first, int length, bool isWhole) {
    int start = At(first).nX;
    for (int i = first; i < first + length; ++i) {
      Top(i) = false;
      if (!isNorth_ && isWhole) start = std::max(start, At(i).nX);
    }
    // Pieces are laid eastwards, but the southern walk goes west, so its run starts from the far
    // end: from x 5 with length 3, at 3.
    block_.CreateMapPlanS(isNorth_ ? start : start - length + 1, At(first).nY, length,
                          isNorth_ ? Plan::North : Plan::South, container_);
  }

  int BuildStairsDown(int at, int steps) {
    // The sides of the squares before the steps are cleared too, or the makers of the west and
    // east would put a second wall into the notches.
    for (int i = at; i < at + steps; ++i) Top(i) = Right(i - 1) = false;
    // Steps at (1,1) and (2,0) pass (1,1) here; CreateMapPlanC moves that to the lowest notch,
    // (2,1), and goes up from there.
    block_.CreateMapPlanC(At(at).nX, Turned(Y(at) - steps + 2), steps, isNorth_ ? Plan::NE : Plan::SW, container_);
    return at + steps;
  }

  int BuildStairsUp(int first, int run, int steps) {
    const int last = first + run - 1;
    // The last square of the run is the foot of the staircase, so the straight part is one
    // shorter.
    BuildRun(first, run - 1, false);
    for (int i = last; i < last + steps; ++i) Top(i) = Left(i + 1) = false;
    // For the run of 2 from (0,0) with 2 steps up this passes (2,1); the anchor becomes the upper
    // notch, (2,2), and the steps go down to (1,1).
    block_.CreateMapPlanC(Turned(X(first) + run + steps - 2), Turned(Y(first) + 1), steps,
                          isNorth_ ? Plan::NW : Plan::SE, container_);
    return last + steps;  // the top step begins the next run
  }

  InGameMapBlock& block_;
  std::vector<Border>& walk_;
  const int count_;
  const bool isNorth_;
  Object* const container_;
};

void InGameMapBlock::Make_MapSideTop() { LongSide(*this, true).Build(); }
void InGameMapBlock::Make_MapSideBottom() { LongSide(*this, false).Build(); }
// West and east must follow top and bottom: staircases are found by side flags that are still
// open, and clear the ones they cover.
void InGameMapBlock::Make_MapSideWest() { MakeShortSide(&Border::isLeft, Plan::West, objSideWest); }
void InGameMapBlock::Make_MapSideEast() { MakeShortSide(&Border::isRight, Plan::East, objSideEast); }

void InGameMapBlock::MakeShortSide(bool stMaskSide::* open, eSidePlan type, Object* container) {
  for (std::size_t at = 0; at < listMapSide.size();) {
    const Border first = listMapSide[at];
    std::int32_t length = 0;
    for (; at < listMapSide.size() && listMapSide[at].*open && listMapSide[at].nX == first.nX; ++at, ++length)
      listMapSide[at].*open = false;
    // A square without this side is passed over, and its length of 0 places nothing.
    if (length == 0) ++at;
    // The walk goes down the east side.
    CreateMapPlanS(first.nX, type == Plan::East ? first.nY - (length - 1) : first.nY, length, type, container);
  }
}

// Comes last: it reports the tops that nothing has covered, then drops the outline that the makers
// work on. Another walk needs dicMapMaskTile filled again.
void InGameMapBlock::Make_CheckFinish() {
  for (const Border& square : listMapSide)
    if (square.isTop)
      UtilFunction::LogError(Format("*** Error InGameMapBlock::Make_Finish() nX={0}, nY={1}", square.nX, square.nY));
  dicMapMaskTile.clear();
  listMapSide.clear();
}

// --- Pieces

Object* InGameMapBlock::PlacePiece(const Object* piece, std::string name, Square at, eSidePlan type,
                                   Object* container) const {
  Object* const placed = UtilFunction::AddChildPlaced(container, piece);
  placed->SetName(std::move(name));
  placed->SetLocalPosition({float(at.first), 0, float(at.second)});
  placed->SetLocalAngles({0, LookOfPlan(type).heading, 0});
  // Here a square is one unit wide, while a piece has its cells two units apart; the scale of 0.5
  // makes them fit.
  placed->SetLocalScale(blockScale);
  return placed;
}

void InGameMapBlock::CreateMapPlanS(std::int32_t nX, std::int32_t nY, std::int32_t nSize, eSidePlan type,
                                    Object* container) {
  const Pieces& pieces = objSideTop == container ? preMapTopPlanS : preMapPlanS;
  while (nSize >= 1) {
    std::vector<std::pair<Object*, std::int32_t>> fitting;
    for (std::int32_t length = std::min(nSize, longestPiece); length >= 1; --length)
      for (const Ref<Object>& piece : pieces[std::size_t(length - 1)]) fitting.emplace_back(piece, length);
    // The null piece stands for an empty choice and ends the run below; with its length of 0 the
    // loop would never finish.
    if (fitting.empty()) fitting.emplace_back(nullptr, 0);
    // The draw is among pieces, not lengths, so a length with more models comes up more often. If
    // a run of 6 draws a 4, only pieces of up to 2 fit the rest.
    const auto [piece, length] = fitting[std::size_t(Random::Range(0, static_cast<int>(fitting.size())))];
    if (!piece) return UtilFunction::LogError("*** Error CreateMapPlanS");

    // It stands beside the run; one that is turned begins at the far end.
    const Square at = type == Plan::North   ? Square{nX + length - 1, nY + 1}
                      : type == Plan::South ? Square{nX, nY - 1}
                      : type == Plan::West  ? Square{nX - 1, nY + length - 1}
                                            : Square{nX + 1, nY};
    PlacePiece(piece, Format("{0:D2}_{1:D2}_{2}_{3}_{4}_", nX, nY, length, LookOfPlan(type).name, piece->Name()), at,
               type, container);
    nSize -= length;
    (type == Plan::North || type == Plan::South ? nX : nY) += length;
  }
}

Object* InGameMapBlock::CreateMapPlanC(std::int32_t nX, std::int32_t nY, std::int32_t nSize, eSidePlan type,
                                       Object* container) {
  if (nSize <= 0) return nullptr;
  const PlanLook& look = LookOfPlan(type);
  const std::int32_t mark = nSize + static_cast<std::int32_t>(type);
  // The mark joins size and type, such as 222 for two steps in the NE. The same corner again is
  // skipped; a different one at the same place is reported and still placed, while the map keeps
  // the old mark.
  if (const auto [old, isNew] = dicMapSide.try_emplace({nX, nY}, mark); !isNew) {
    if (old->second == mark) return nullptr;
    UtilFunction::LogWarning(Format(
        "*** Warning CreateMapPlanC(), nX={0}, nY={1}, nSize={2}, type={3}, objSide={4}, valSide={5}, oldSide={6}", nX,
        nY, nSize, look.name, container->Name(), mark, old->second));
  }
  const std::int32_t further = nSize - 1;
  Square at{nX + (type == Plan::NE   ? further
                  : type == Plan::SW ? -further
                                     : 0),
            nY + (type == Plan::NW   ? further
                  : type == Plan::SE ? -further
                                     : 0)};
  Object* first = nullptr;
  // Six steps take a piece of 4 and one of 2, the second moved by 4 along the diagonal.
  for (std::int32_t left = nSize; left > 0; left -= longestPiece) {  // a long staircase takes several
    const std::int32_t steps = std::min(left, longestPiece);
    const auto& choice = (objSideTop == container ? preMapTopPlanC : preMapPlanC)[std::size_t(steps - 1)];
    const Object* const piece =
        choice.empty() ? nullptr : choice[std::size_t(Random::Range(0, static_cast<int>(choice.size())))].Get();
    if (piece) {
      Object* const placed = PlacePiece(
          piece, Format("{0:D2}_{1:D2}_{2}_{3}_{4}", nX, nY, steps, look.name, piece->Name()), at, type, container);
      if (!first) first = placed;
    } else {
      UtilFunction::LogWarning("*** Warning CreateMapPlanC null");
    }
    // Moves on even if there was no piece, so that the following ones keep their places.
    at = {at.first + look.diagonal.first * steps, at.second + look.diagonal.second * steps};
  }
  return first;
}
