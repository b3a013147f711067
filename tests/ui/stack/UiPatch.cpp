/*
 * Puts rows into the table DataGameUI_UIPatch and checks what they do to the title of a small
 * screen. Add collects rows in memory; Open writes them out and then shows the screen, so a row
 * added after Open has no effect. The first test covers which values are taken or refused, the
 * second covers delay, duration and hiding.
 */
#include <gtest/gtest.h>

#include <optional>

#include "core/Upward.h"
#include "data/general/UiPatchRow.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/widgets/Text.h"
#include "support/Harness.h"
#include "support/TableFile.h"
#include "ui/stack/RvController.h"

namespace {
using Type = UiPatchRow::ePatchType;

class UiPatch : public testing::Test {
 protected:
  // The index counts on from the rows already held, starting at 1, so clearing them starts it
  // afresh.
  void Add(Type type, std::string param, float delay = 0, float interval = 0, float duration = 0) {
    Json row = Json::NewRecord();
    row.Set("controllerName", "Test").Set("index", static_cast<int>(rows.size()) + 1).Set("obejctPath", "Card/Title");
    row.Set("delay", delay).Set("interval", interval).Set("duration", duration);
    rows.push_back(row.Set("nPatchType", static_cast<int>(type)).Set("param", param));
  }
  Object* Open() {
    Json list = Json::NewList();
    for (const Json& row : rows) list.Add(row);
    table.emplace("DataGameUI_UIPatch", list.Write());
    app.Show(
        "<Panel name='Test' is='RvController' size='400,300'><Panel name='Card'>"
        "<Text name='Title' text='old' color='#0000ff' anchor='center' size='20' width='100'/></Panel></Panel>");
    return app.At("Test/Card/Title");
  }
  Harness app;
  std::vector<Json> rows;
  std::optional<TableFile> table;
};
}  // namespace

TEST_F(UiPatch, ChangesWhatTheRowNames) {
  struct Case {
    Type type;
    const char* param;
    std::string (*read)(const Object& title);
    const char* wanted;
  };
  const auto text = [](const Object& o) { return o.Get<Text>()->GetText(); };
  const auto size = [](const Object& o) { return Format("{0}", o.Get<Text>()->Size()); };
  const auto place = [](const Object& o) { return Format("{0} {1}", o.AnchoredPosition().x, o.AnchoredPosition().y); };
  const auto scale = [](const Object& o) {
    return Format("{0} {1} {2}", o.LocalScale().x, o.LocalScale().y, o.LocalScale().z);
  };
  const auto active = [](const Object& o) { return std::string(o.Active() ? "on" : "off"); };
  const auto color = [](const Object& o) {
    const Color c = o.Get<Text>()->GetColor();
    return Format("{0} {1} {2} {3}", c.r, c.g, c.b, c.a);
  };
  // A refused value leaves what the markup in Open gave: "large" keeps size 20 and 256 keeps the
  // blue. "yes" is not refused but switches the title off, and a scale of two numbers gets 1 for
  // z.
  const Case cases[] = {
      {Type::Text, "new", text, "new"},
      {Type::SetActive, "TRUE", active, "on"},
      {Type::SetActive, "yes", active, "off"},
      {Type::FontSize, " 31 ", size, "31"},
      {Type::FontSize, "large", size, "20"},
      {Type::Position, "3,-4.5", place, "3 -4.5"},
      {Type::UIPosition, "3", place, "0 0"},
      {Type::LocalScale, "2,3", scale, "2 3 1"},
      {Type::LocalScale, "2,3,4,5", scale, "1 1 1"},
      {Type::GraphicColor, "255,0,0", color, "1 0 0 1"},
      {Type::GraphicColor, "256,0,0", color, "0 0 1 1"},
      {static_cast<Type>(13), "x", text, "old"},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(Format("{0} {1}", c.type, c.param));
    // Open shows the same panel for each case, so the one before has to go first.
    if (Object* canvas = FindObject("TestCanvas")) Object::DestroyNow(canvas);
    rows.clear();
    Add(c.type, c.param);
    EXPECT_EQ(c.read(*Open()), c.wanted);
  }
  EXPECT_TRUE(app.Logged("[ApplyPatch_UIPosition] Invalid param : 3"));
  EXPECT_TRUE(app.Logged("[TryParseToVector2] Invalid param : 3"));
  EXPECT_TRUE(app.Logged("[ApplyPatch_LocalScale] Invalid param : 2,3,4,5"));
  EXPECT_TRUE(app.Logged("Invalid patch type. data.nPatchType : 13"));
}

TEST_F(UiPatch, HoldsItsValueForItsTimeAndUntilTheScreenIsHidden) {
  Clock::SetUtc(1'000'000);
  Add(Type::Text, "late", 1);
  Add(Type::FontSize, "31", 0, 0, 0.5f);
  Add(Type::SetActive, "0", 0, 0, -1);
  Text* title = Open()->Get<Text>();
  EXPECT_TRUE(title->object->Active()) << "a negative duration is never";
  // Set back by hand to show that the patch, 0.1 seconds into its 0.5, writes 31 again.
  title->SetSize(20);
  app.Run(0.1f);
  EXPECT_EQ(title->Size(), 31);
  app.Run(0.6f);
  // By now 0.7 seconds have passed, so this 20 must stay. At 0.8 the text still waits for its
  // delay of 1, which the run to 1.3 passes.
  title->SetSize(20);
  app.Run(0.1f);
  EXPECT_EQ(title->Size(), 20) << "its time is over";
  EXPECT_EQ(title->GetText(), "old");
  app.Run(0.5f);
  EXPECT_EQ(title->GetText(), "late");

  Object* screen = app.At("Test");
  screen->SetActive(false);
  // If the row went on or began anew once the screen is back, "late" would replace this, as the 2
  // seconds below outlast its delay.
  title->SetText("mine");
  screen->SetActive(true);
  app.Run(2);
  EXPECT_EQ(title->GetText(), "mine");
}
