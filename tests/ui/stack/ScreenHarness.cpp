/*
 * Tries the screen harness with a small popup: a payload goes in, a tap closes the popup, and a
 * result comes out. The popup takes the number in OnSet, and its button answers with that number
 * plus one.
 */
#include "support/ScreenHarness.h"

#include <gtest/gtest.h>

#include "engine/objects/Fields.h"
#include "support/TestScenes.h"

/// A screen as small as they come: shows what it is given, and closes with a result.
class AskingPopup : public RvController {
 public:
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    given = data.Int();
  }
  void OnButton_Yes() {
    // Set before closing, because whoever handles OnDeactive reads it from the closed screen.
    m_paramRetData = given + 1;
    CloseThis();
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    // Makes the method known by name, as the layout's click attribute needs it.
    CALLS(f, OnButton_Yes);
  }
  int given = 0;
};
REGISTER_COMPONENT(AskingPopup);

TEST(ScreenHarness, OpensAScreenWithItsPayloadAndTouchesIt) {
  ScreenHarness app;
  const TestScenes scenes(app.Home(),
                          {{"AskingPopup",
                            "<Popup name='AskingPopup' is='AskingPopup' size='420,260'>"
                            "<Button name='Yes' text='Yes' anchor='bottom' click='OnButton_Yes'/></Popup>"}});
  const Ref<AskingPopup> popup = &app.Popup<AskingPopup>(41);
  EXPECT_EQ(popup->given, 41);
  int result = 0;
  popup->OnDeactive = [&](RvController* closed) { result = closed->m_paramRetData.Int(); };
  app.Tap("AskingPopup/Yes");
  app.Rest();
  // 41 went in, so 42 comes back.
  EXPECT_EQ(result, 42);
  EXPECT_FALSE(app.Stack().IsSceneActive("AskingPopup"));
}
