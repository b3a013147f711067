/*
 * Drives a drop-down list by taps and by code: opening and closing its panel, choosing an entry,
 * the check that keeps longer lists shut, and the chat variant that can report its current room
 * again. Make shows a list, fills it and adds a listener that collects the reported indices in
 * told, which the tests compare with what they expect. The hooks of Upward() are shared by the
 * whole program, so the fixture puts them back at the end and a test may replace them freely.
 */
#include "ui/lists/DropDownList.h"

#include <gtest/gtest.h>

#include "core/Upward.h"
#include "engine/assets/Assets.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "support/Harness.h"

namespace {
class DropDown : public testing::Test {
 protected:
  DropDown() {
    // Lets lists of any length open by default; a test that wants them shut replaces the hook
    // again.
    Upward().IsStageCleared = [](std::int32_t, bool) { return true; };
  }
  ~DropDown() override { Upward() = before; }
  template <class List = DropDownList>
  List* Make(int entries, const char* of = "DropDownList") {
    root = app.Show(std::string("<Panel><Copy of='") + of + "' name='List' anchor='top' at='0,-60'/></Panel>");
    List* list = root->Find<List>();
    list->OnSelectionChanged.Add([this](std::int32_t index) { told.push_back(index); });
    // Label and ID both carry the index, so "Entry 1" with ID "1" is Items[1].
    for (int i = 0; i < entries; ++i) list->Items.push_back(Make_(i));
    list->RebuildPanel();
    list->SetItemsToDisplay(3);
    app.Step();
    return list;
  }
  static Ptr<DropDownListItem> Make_(int i) {
    // The leading :: picks the free Make; without it the name would find the fixture's own member
    // template.
    return ::Make<DropDownListItem>("Entry " + std::to_string(i), std::to_string(i));
  }
  Harness app;
  // Copied before the constructor's body replaces IsStageCleared, because member initialisers run
  // first.
  const UpwardCalls before = Upward();
  Object* root = nullptr;
  std::vector<std::int32_t> told;
};
}  // namespace

TEST_F(DropDown, ATouchOpensAnotherChooses) {
  DropDownList* list = Make(5);
  app.Tap("MainButton");
  EXPECT_TRUE(list->IsPanelActive());
  app.Tap("Item 1");
  EXPECT_FALSE(list->IsPanelActive());
  EXPECT_EQ(list->SelectedItem->ID(), "1");
  EXPECT_EQ(app.TextOf("MainButton/Text"), "Entry 1");
  EXPECT_EQ(told, std::vector<std::int32_t>()) << "the first choice is no change";
  app.Tap("MainButton");
  app.Picture("DropDownList");
  // Five entries, but SetItemsToDisplay(3) limits the view to three rows of 44.
  EXPECT_EQ(app.At("ScrollPanel")->Size().y, 3 * 44);
  app.Tap("Item 2");
  EXPECT_EQ(told, std::vector<std::int32_t>({2}));

  app.Tap("MainButton");
  app.Tap("Item 2");
  EXPECT_EQ(told.size(), 1u) << "the same one again only closes";
  EXPECT_FALSE(list->IsPanelActive());
  app.Tap("MainButton");
  app.Tap("Item 0");
  EXPECT_EQ(app.TextOf("MainButton/Text"), "Entry 0");

  list->Items.resize(2);
  list->RebuildPanel();
  EXPECT_FALSE(app.At("Items")->Child(4)->Active()) << "buttons are kept for later";
  app.Tap("MainButton");
  root->SetActive(false);
  EXPECT_FALSE(list->IsPanelActive()) << "a hidden list closes";
}

TEST_F(DropDown, LongListsOpenLaterInTheGame) {
  int reasons = 0;
  Upward().IsStageCleared = [&reasons](std::int32_t, bool tells) {
    // A true tells adds 1, so this counts the calls that ask for the reason to be told.
    reasons += tells;
    return false;
  };
  DropDownList* list = Make(3);
  app.Tap("MainButton");
  EXPECT_FALSE(list->IsPanelActive());
  EXPECT_EQ(reasons, 1) << "who touches it is told why";
  // 0 is the first choice and not reported, 1 is a change, and 7 and -1 lie outside the three
  // entries and leave the selection at 1.
  for (const std::int32_t index : {0, 1, 7, -1}) {
    list->SetItemIndex(index);
    EXPECT_FALSE(list->IsPanelActive()) << "choosing by code leaves it closed";
  }
  EXPECT_EQ(list->SelectedIndex(), 1);
  EXPECT_EQ(told, std::vector<std::int32_t>({1}));
  Object::DestroyNow(root);

  list = Make(2);
  app.Tap("MainButton");
  EXPECT_TRUE(list->IsPanelActive()) << "two entries always open";
}

TEST_F(DropDown, TheRoomOfTheChatStays) {
  Upward().ChatRoom = [] { return 1; };
  Object* list = Make(3)->object;
  DropDownList_Chat* chat = Object::Copy(list, list->Parent())->Add<DropDownList_Chat>();
  // Removed after the copy, so that the chat variant is the one list left on this object.
  Object::DestroyNow(chat->object->Get<DropDownList>());
  chat->OnSelectionChanged.Add([this](std::int32_t index) { told.push_back(index); });
  for (int i = 0; i < 3; ++i) chat->Items.push_back(Make_(i));
  // Index 1 is the room the player is in already, so neither the choice by code nor the touch is
  // reported.
  chat->SetItemIndex(1);
  chat->OnItemClicked(1, chat->Items[1]);
  EXPECT_TRUE(told.empty());
  Upward().ChatRoom = [] { return 0; };
  chat->OnItemClicked(1, chat->Items[1]);
  EXPECT_EQ(told, std::vector<std::int32_t>({1})) << "out of all rooms, a touch enters again";
}
