/*
 * Drives three start-up popups through a simulated screen: each test opens one with its argument,
 * taps widgets by name, and checks the answer and, in most runs, that the popup stack is empty or
 * the popup gone. Answers come back through a callback or through a data object the test still
 * holds, so both must outlive the popup. The region is program-wide state, which the first test
 * sets for each pass and forgets at the end.
 */
#include <gtest/gtest.h>

#include "boot/title/KxGamePopup_EULA.h"
#include "boot/title/KxGamePopup_Intro_JapaneseSound.h"
#include "boot/title/KxGamePopup_SystemDesc.h"
#include "core/settings/Region.h"
#include "engine/device/Device.h"
#include "engine/widgets/Button.h"
#include "support/ScreenHarness.h"
#include "support/TableFile.h"

TEST(KxGamePopup_EULA, TakesBothAgreements) {
  for (const std::string region : {"jp", "kr"}) {
    SCOPED_TRACE(region);
    ScreenHarness app;
    UtilFunction::ForgetRegion();
    UtilFunction::SetRegion_Server(region);
    // Starts at -1, so the 0 expected below shows that the callback ran and night pushes were not
    // agreed to.
    int night = -1;
    const Value call = Value::Callback([&](const Value& choice) { night = choice.Int(); });
    app.Popup<KxGamePopup_EULA>(call);
    app.Picture(region == "jp" ? "KxGamePopup_EULA" : "KxGamePopup_EULA_" + region);
    EXPECT_EQ(FindObject("m_NightPushPanel") != nullptr, region == "kr");
    app.Tap("m_TermsToggle");
    app.Step();
    EXPECT_FALSE(app.At<Button>("m_AgreeButton")->Interactable());
    app.Type(Key::Escape);
    app.Rest();
    EXPECT_TRUE(app.Stack().IsSceneActive("KxGamePopup_EULA")) << "there is no way around it";
    app.Tap("m_PrivacyToggle");
    app.Step();
    app.Tap("m_AgreeButton");
    app.Rest();
    EXPECT_EQ(night, 0);
    EXPECT_FALSE(app.Stack().IsSceneActive("KxGamePopup_EULA"));

    // Agreeing to all includes the night push only where its panel exists, so the callback gets 1
    // in "kr" and 0 in "jp".
    app.Popup<KxGamePopup_EULA>(call);
    app.Tap("AgreeAll");
    EXPECT_EQ(night, region == "kr");
  }
  UtilFunction::ForgetRegion();
}

TEST(KxGamePopup_Intro_JapaneseSound, HandsTheChoiceBack) {
  using Data = KxGamePopup_Intro_JapaneseSound::SoundShowData;
  ScreenHarness app;
  for (const bool asList : {true, false}) {
    const auto data = Make<Data>();
    // The popup accepts its data bare or as the first item of a list, and both forms must give the
    // same answer.
    app.Popup<KxGamePopup_Intro_JapaneseSound>(asList ? Value(Value::List{data}) : Value(data));
    if (asList) app.Picture("KxGamePopup_Intro_JapaneseSound");
    app.Tap("buttonSound02");
    app.Rest();
    EXPECT_EQ(data->nOpeningNumber, 1);
    EXPECT_EQ(app.Stack().GetPopUpCount(), 0);
  }
  const auto data = Make<Data>();
  app.Popup<KxGamePopup_Intro_JapaneseSound>(data);
  app.Tap("Close");
  app.Rest();
  // Closing without a choice leaves -1, which cannot be confused with the 1 written by the second
  // button.
  EXPECT_EQ(data->nOpeningNumber, -1);
}

TEST(KxGamePopup_SystemDesc, RunsWhatOkStandsFor) {
  ScreenHarness app;
  int runs = 0;
  const Value call = Value::Callback([&](const Value&) { ++runs; });
  for (const char* button : {"Ok", "Close"}) {
    app.Popup<KxGamePopup_SystemDesc>(
        Value::List{"Play as a guest", "A guest account lives on this device only.", call});
    EXPECT_EQ(app.TextOf("Title"), "Play as a guest");
    if (!runs) app.Picture("KxGamePopup_SystemDesc");
    app.Tap(button);
    app.Rest();
    // The count carries over between passes: Ok raises it to 1, and Close must leave it there.
    EXPECT_EQ(runs, 1);
    EXPECT_EQ(app.Stack().GetPopUpCount(), 0);
  }
}
