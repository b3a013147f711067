/*
 * Opens a single screen, popup or card by name and checks how the attempt ends. An Opening is
 * Underway until it is Done or Failed, and Fault gives the reason. A small controller registered
 * here keeps the payload it receives, so the test can compare it with what was sent.
 */
#include "boot/Opening.h"

#include <gtest/gtest.h>

#include "engine/widgets/Canvas.h"
#include "support/Harness.h"
#include "support/TestScenes.h"
#include "ui/stack/RvController.h"
#include "ui/stack/RvSceneManager.h"

namespace {
class OpenedScreen : public RvController {
 public:
  std::string given;
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    // Kept as printed text, so numbers, strings and booleans can be compared in one go.
    given = data.Print();
  }
};
REGISTER_COMPONENT(OpenedScreen);
}  // namespace

TEST(Opening, ShowsOneScreenAloneWithItsPayload) {
  for (const std::string element : {"Screen", "Popup"}) {
    SCOPED_TRACE(element);
    Harness app;
    const TestScenes scenes(app.Home(), {{"Review", "<" + element + " name='Review' is='OpenedScreen'/>"}});
    Opening opening({"", "Review", R"([3, 0.5, "hi", true])", ""});
    ASSERT_TRUE(app.RunUntil([&] { return opening.Now() != Opening::State::Underway; }));
    EXPECT_EQ(opening.Now(), Opening::State::Done) << opening.Fault();
    EXPECT_EQ(app.At<OpenedScreen>("Review")->given, Value(Value::List{3, 0.5, "hi", true}).Print());
    // The comparison yields 1 for the popup and 0 for the screen, which are the counts expected.
    EXPECT_EQ(RvSceneManager::Instance()->GetPopUpCount(), element == "Popup");
  }
}

TEST(Opening, PutsACardOnACanvas) {
  Harness app;
  const TestScenes scenes(app.Home(), {{"Card", "<Panel name='Card' size='80,80'><Text text='A'/></Panel>"}});
  Opening opening({"", "Card", "", ""});
  EXPECT_EQ(opening.Now(), Opening::State::Done) << opening.Fault();
  EXPECT_TRUE(Canvas::Above(FindObject("Card")));
}

TEST(Opening, SaysWhyNothingOpens) {
  Harness app;
  // Both fail in the constructor, without a frame being run: one for an unknown name, the other
  // for a payload that is an object where the test above passes a list.
  EXPECT_EQ(Opening({"", "NoSuchScreen", "", ""}).Now(), Opening::State::Failed);
  EXPECT_EQ(Opening({"", "Gallery", R"({"a": 1})", ""}).Now(), Opening::State::Failed);
}
