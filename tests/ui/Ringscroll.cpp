/*
 * Checks a scrolling list that shows any number of entries through a small pool of rows, bound
 * anew as the view moves. Make builds the scene and fills list and view, which the other helpers
 * read, so a test calls it before ScrollTo, Shown or Sees. The tests then set a count, move the
 * content and compare the indexes held by the active rows. Later ones cover headlines between
 * rows, jumps in four directions, a view that changes its height, and rows that hold several
 * pictures.
 */
#include "ui/lists/Ringscroll.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "support/Harness.h"
#include "ui/lists/ImageItemRow.h"
#include "ui/lists/InfinityBaseItem.h"
#include "ui/stack/RvController.h"

namespace {
/// Counts how often rows were bound.
class RingTestRow : public InfinityBaseItem {
 public:
  static inline int bound = 0;
  // The base binds first, then the call is counted. The counter is shared by the whole pool, so it
  // tells binds, not rows.
  void Reload(Ringscroll* infinity, std::int32_t _index) override {
    InfinityBaseItem::Reload(infinity, _index);
    ++bound;
  }
};
REGISTER_COMPONENT(RingTestRow);

/// A view of 300 × 300 with slots of 50.
class RingscrollTest : public testing::Test {
 protected:
  Ringscroll* Make(const std::string& settings = "itemSize='50'", const std::string& scroll = "y") {
    Object* root = app.Show(
        "<Panel><Panel name='Row' is='RingTestRow' size='200,50'/><Panel name='Headline' size='200,50'/>"
        "<Scroll name='List' size='300,300' scroll='" +
        scroll +
        "'><Panel name='content'/>"
        "<With is='Ringscroll' rowTemplate='/Row' " +
        settings + "/></Scroll></Panel>");
    list = root->Find<Ringscroll>();
    view = root->Find<ScrollView>();
    app.Step();
    // Cleared after the first frame, so that a test counts just the binds it causes itself.
    RingTestRow::bound = 0;
    return list;
  }
  /// The indexes of the shown rows by their place, from the start of the list.
  std::vector<int> Shown() const {
    std::vector<int> indexes;
    // Inactive rows are spares of the pool. The others come in pool order, which need not follow
    // the index once rows are reused, hence the sort.
    for (const Object* row : list->Rows())
      if (row->Active()) indexes.push_back(row->Get<RingTestRow>()->Index());
    std::ranges::sort(indexes);
    return indexes;
  }
  static std::vector<int> Numbers(int first, int count) {
    std::vector<int> numbers(count);
    std::iota(numbers.begin(), numbers.end(), first);
    return numbers;
  }
  void ScrollTo(Vec2 position) {
    // Sets the position directly, without a drag; the list reacts to it in the frame that follows.
    view->Content()->SetAnchoredPosition(position);
    app.Step();
  }
  /// Whether the row of that index is bound and within the view, whole.
  bool Sees(int index) const {
    for (const Object* row : list->Rows()) {
      if (!row->Active() || row->Get<RingTestRow>()->Index() != index) continue;
      const Rect place = row->Area(), area = view->object->Area();
      // Takes the row's low corner through world space into the view's. Adding the plain size for
      // the other corner holds as long as nothing between the two scales or turns.
      const Vec2 low = view->object->ToLocal(row->ToWorld(Vec2(place.x, place.y))).XY(), high = low + place.Size();
      // One unit of slack absorbs rounding: near 5,000,000 neighbouring floats are already 0.5
      // apart.
      return low.x >= area.x - 1 && low.y >= area.y - 1 && high.x <= area.Right() + 1 && high.y <= area.Top() + 1;
    }
    return false;
  }
  Harness app;
  Ringscroll* list = nullptr;
  ScrollView* view = nullptr;
};
}  // namespace

TEST_F(RingscrollTest, AFewRowsShowAnyNumber) {
  Make();
  list->Setup(100000);
  // The view of 300 holds six slots of 50, and two more rows cover the partly visible ends: 6 + 2
  // = 8.
  EXPECT_EQ(list->Rows().size(), 8u);
  EXPECT_EQ(Shown(), Numbers(0, 8));
  EXPECT_EQ(list->GetContentSize(), 10 + 100000 * 50 + 10);
  EXPECT_EQ(list->Rows()[3]->Name(), "item_3");

  const std::vector<Ref<Object>> pool = list->Rows();
  RingTestRow::bound = 0;
  // Past the margin of 10, the first index is (position - 10) / 50 rounded down: 61 gives 1, 108
  // still 1 (98 / 50), 111 gives 2.
  for (const auto [position, first] : {std::pair{61, 1}, {108, 1}, {111, 2}, {61, 1}}) {
    ScrollTo({0, static_cast<float>(position)});
    EXPECT_EQ(Shown(), Numbers(first, 8)) << position;
  }
  EXPECT_EQ(RingTestRow::bound, 3) << "only the row that leaves the view each time";
  // The very end: 5,000,020 of content less 300 of view. Slot 99994 is the first in sight there,
  // but the eight rows start at 99992, so that no index passes the last.
  ScrollTo({0, 5000000 - 280});
  EXPECT_EQ(Shown(), Numbers(99992, 8));
  EXPECT_TRUE(Sees(99999));
  EXPECT_TRUE(pool == list->Rows()) << "no row is made while scrolling";

  list->Setup(3);
  EXPECT_EQ(Shown(), Numbers(0, 3));
  // A negative count acts as an empty list; what remains of the content is its two margins of 10.
  list->Setup(-5);
  EXPECT_EQ(Shown(), Numbers(0, 0));
  EXPECT_EQ(list->GetContentSize(), 20);
  ScrollTo({0, 30});
}

TEST_F(RingscrollTest, ListsMadeAnewWhileScrolledShowNoGap) {
  Make();
  list->Setup(500);
  ScrollTo({0, 108});
  list->Setup(500);
  EXPECT_EQ(Shown(), Numbers(1, 8)) << "the lowest row is partly in view";
  // Twenty rows make a content of 1020, whose furthest position is 720. No frame runs between
  // Setup and the check, so Setup itself has to bring the position back from 20000.
  ScrollTo({0, 20000});
  list->Setup(20);
  EXPECT_TRUE(Sees(19)) << "at once, without a flight over the emptiness";
}

TEST_F(RingscrollTest, HeadlinesTakeSlotsBetweenRows) {
  // The headline takes slot 2. Rows 0 and 1 keep their slots, later ones move on by one, and five
  // rows need six slots.
  Make("itemSize='50' list_skip_Index='2' list_skip_Object='/Headline'");
  list->Setup(5);
  EXPECT_EQ(list->GetContentSize(), 20 + 6 * 50);
  const Object* headline = view->Content()->Find("Headline");
  ASSERT_TRUE(headline);
  EXPECT_EQ(headline->LocalPosition().y, -(10 + 2 * 50));
  for (const auto [index, slot] : {std::pair{1, 1}, {2, 3}, {4, 5}})
    EXPECT_EQ(list->Rows()[index]->LocalPosition().y, -static_cast<float>(10 + slot * 50)) << index;
  struct Case {
    int location, index;
  };
  // The way back from slot to row: slot 3 gives row 2, and the headline's own slot 2 gives the row
  // before it, 1.
  for (const Case c : {Case{0, 0}, {1, 1}, {2, 1}, {3, 2}, {5, 4}})
    EXPECT_EQ(list->GetIndexRejectSkip(c.location), c.index) << c.location;
}

TEST_F(RingscrollTest, GoesToAnyRowInEveryDirection) {
  struct Case {
    const char *name, *settings, *scroll;
  };
  const Case cases[] = {{"down", "", "y"},
                        {"up", "verticalType='1' extraContentLengthStart='-40' extraContentLengthEnd='60'", "y"},
                        {"right", "type='1'", "x"},
                        {"left", "type='1' horizontalType='1'", "x"}};
  for (const Case& c : cases) {
    // With slots of 200 in a view of 300, no more than one row can be whole in view, so Sees
    // proves that the list stopped at the right one.
    Make(std::string("itemSize='200' ") + c.settings, c.scroll);
    list->Setup(40);
    for (const int index : {0, 20, 39, 3}) {
      list->SetMoveIndexRow(index, index == 20);
      EXPECT_TRUE(list->IsMoving());
      app.Run(0.5f);
      EXPECT_FALSE(list->IsMoving());
      EXPECT_TRUE(Sees(index)) << c.name << " " << index;
    }
    // An index past the end leads to the last row, 39.
    list->SetMoveIndexRow(999, false);
    app.Run(0.1f);
    EXPECT_TRUE(Sees(39)) << c.name;
    // One harness serves all four cases, so the old scene has to go before the next Make.
    Object::DestroyNow(list->object->Root());
  }
}

TEST_F(RingscrollTest, FollowsTheSizeOfTheViewOnceTheScreenIsOpen) {
  Make();
  RvController* screen = list->object->Parent()->Add<RvController>();
  // The copy comes to life with the controller already above it, whereas the list from Make had
  // run a frame before the controller was added.
  Object* copy = Object::Copy(list->object, list->object->Parent());
  list = copy->Get<Ringscroll>();
  view = copy->Get<ScrollView>();
  EXPECT_EQ(view->GetMovement(), ScrollView::Movement::Elastic) << "no stack: nothing opens";
  list->Setup(100);
  struct Case {
    float height;
    std::size_t rows;
    bool isOpen;
  };
  // The pool is height / 50 rounded down, plus 2, but a new height counts only once the screen is
  // open: 500 leaves 8 rows while closed and gives 12 when open; 310 gives 6 + 2.
  for (const Case c : {Case{500, 8, false}, {310, 8, true}, {500, 12, true}, {510, 12, true}, {200, 6, true}}) {
    screen->IsAnimEnded = c.isOpen;
    copy->SetHeight(c.height);
    app.Step();
    EXPECT_EQ(list->Rows().size(), c.rows) << c.height;
  }
}

namespace {
/// Twelve pictures, four in a row.
class RingTestPictures : public ImageItemList {
 public:
  std::int32_t GetTotalItem() override { return 12; }
  std::int32_t MakeItemList() override { return 12; }
  void ShowCell(Object* cell, std::int32_t cellIndex) override {
    cell->Find<Text>()->SetText(cellIndex < 10 ? std::to_string(cellIndex) : "none");
  }
};
REGISTER_COMPONENT(RingTestPictures);
}  // namespace

TEST_F(RingscrollTest, RowsOfPictures) {
  Object* root = app.Show(
      "<Panel is='RingTestPictures' size='500,300' rowCount='5' rowItemWidth='60' tabScroll='List'>"
      "<Panel name='Cell' size='60,60'><Text text='x'/></Panel>"
      "<Panel name='Line' fill='x' height='70' anchor='top' with='RowLayout ImageItemRow' cellTemplate='/Cell'/>"
      "<Scroll name='List' fill='1'><Panel name='content'/><With is='Ringscroll' rowTemplate='/Line' itemSize='70'/>"
      "</Scroll></Panel>");
  Ringscroll* pictures = root->Find<Ringscroll>();
  pictures->Setup(3);
  app.Step();
  app.Step();
  std::string shown;
  for (int row = 0; row < 3; ++row)
    for (const Object* cell : pictures->Rows()[row]->Children())
      shown += cell->Active() ? cell->Find<Text>()->GetText() + " " : "- ";
  // The layout's rowCount of 5 spreads twelve pictures over three rows. Cells 10 and 11 are in use
  // and say none; the last three have no picture and are switched off.
  EXPECT_EQ(shown, "0 1 2 3 4 5 6 7 8 9 none none - - - ");
  const Object* line = pictures->Rows()[1];
  // The name carries the index within the whole list: row 1 * 5 cells + place 2 = 7.
  EXPECT_EQ(line->Child(2)->Name(), "ImageItem_007");
  EXPECT_NEAR(line->Child(0)->LocalPosition().x, -line->Child(4)->LocalPosition().x, 1) << "the row is centred";
}
