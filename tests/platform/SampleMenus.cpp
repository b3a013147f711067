/*
 * Drives the sample menus of the SDK as a player would and checks the buttons' sizes, the way
 * between scenes, and the results shown. Taps or calls of Run start a request, a step of the
 * harness lets SdkDevice answer, and the test then reads the texts, the log or what the device was
 * told. The device is shared, so the tests that use it reset it before they open a page.
 */
#include <gtest/gtest.h>

#include "engine/device/DesktopServices.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "platform/SdkButtonMenu.h"
#include "platform/VPExampleBase.h"
#include "standin/device/SdkDevice.h"
#include "support/Harness.h"

namespace {
TEST(SampleMenus, ButtonsFitTheScreen) {
  struct Case {
    int screen, width, height, font;
  };
  // 1201 against 1200 and 601 against 600 stand on both sides of an edge: the upper value gets the
  // taller button. The font is two fifths of the height in each case, such as 32 for 80.
  for (const Case& one : {Case{1201, 550, 80, 32}, Case{1200, 550, 60, 24}, Case{901, 400, 60, 24},
                          Case{601, 250, 50, 20}, Case{600, 250, 40, 16}}) {
    const SdkButtonMenu::UIProperty sizes = SdkButtonMenu::CalculateUIProperty(one.screen);
    EXPECT_EQ(sizes.buttonWidth, one.width);
    EXPECT_EQ(sizes.buttonHeight, one.height);
    EXPECT_EQ(sizes.fontSize, one.font);
  }
}

TEST(SampleMenus, EachLeadsToTheOther) {
  Harness game;
  SdkDevice::Instance().Reset();
  game.Open("VPSampleScene");
  game.Step();
  game.Picture("VPSampleScene");
  game.Tap("init");
  // The default is true, so false proves that the property was really sent and not just left out.
  EXPECT_EQ(SdkDevice::Instance().properties["share_udid"].Flag(true), false);
  game.Tap("login");
  EXPECT_TRUE(game.Logged("VP::login"));
  game.Tap("change scene to another scene");
  game.Run(0.5f);
  game.Picture("VPSampleAnotherScene");
  game.Tap("grantPermissions");
  game.Tap("setAdvertisePolicy");
  game.Step();
  EXPECT_TRUE(game.Logged("grant permissions suc: "));
  EXPECT_TRUE(SdkDevice::Instance().adNight);
  game.Tap("change scene to main scene");
  game.Run(0.5f);
  game.At("openDashboard");
}

TEST(SampleMenus, AnswersAreShownWithoutSecrets) {
  Harness game;
  SdkDevice& device = SdkDevice::Instance();
  device.Reset();
  VPExampleBase& page = *game.Open("VPExampleScene")->Get<VPExampleBase>();
  game.Step();
  EXPECT_EQ(game.TextOf("LogResult").substr(0, 16), "init Success!! \n");
  EXPECT_EQ(game.TextOf("LogResult").find("sample-"), std::string::npos);
  game.Picture("VPExampleScene");

  page.Run("Membership");
  page.Run("loginByProviderSNSDelegate");
  game.At<InputField>("InputParameter")->SetText("player-7");
  page.input_ok();
  // The provider is the second value of the call, after the key for the answer. With an id typed
  // in it is GOOGLE; the second round types nothing and goes out as GUEST.
  EXPECT_EQ(std::get<std::string>(Desktop().sdk.asked.back().values[1]), "GOOGLE");
  game.Step();
  EXPECT_EQ(game.TextOf("LogResult").substr(0, 15), "Login Success \n");
  EXPECT_EQ(game.TextOf("LogResult").find("sample-"), std::string::npos);
  page.Run("loginByProviderSNSDelegate");
  page.input_ok();
  EXPECT_EQ(std::get<std::string>(Desktop().sdk.asked.back().values[1]), "GUEST");

  // A purchase that is told again is finished by its order and pay id.
  device.Next("purchase", SdkDevice::Answer::Silent);
  page.Run("PurcaseOnestore");
  page.Run("RetryUnfinishedPurchase");
  game.Step();
  EXPECT_TRUE(device.unfinished.empty());
  device.Next("purchase", SdkDevice::Answer::Cancelled);
  page.Run("PurcaseOnestore");
  game.Step();
  EXPECT_EQ(game.TextOf("LogResult").substr(0, 15), "Purchase fail \n");

  page.Run("ETC");
  game.Picture("VPExampleScene_Others");
  page.Open();
  EXPECT_EQ(game.TextOf("MessageText"), "null");
  game.Picture("VPExampleScene_Message");
  // Looks at the log of the whole test: neither the device's answers nor the id typed in above may
  // appear there.
  EXPECT_FALSE(game.Logged("sample-"));
  EXPECT_FALSE(game.Logged("player-7"));
}

TEST(SampleMenus, OtherPlatformsHaveTheSameButtonsAndMore) {
  Harness game;
  SdkDevice::Instance().Reset();
  auto& page = *Object::Create("VPAndroidExample")->Add<VPAndroidExample>();
  game.Step();
  // The page alone must not start the SDK, so no properties have arrived. The calls below succeed
  // all the same.
  EXPECT_TRUE(SdkDevice::Instance().properties.IsNone()) << "the SDK was started";
  page.Run("GrantPermissions");
  page.Run("LoginByPlayIDGuest");
  game.Step();
  EXPECT_TRUE(game.Logged("GrantPermissions succ: "));
  EXPECT_TRUE(game.Logged("LoginByGamePlayIDGuest succ: "));
}
}  // namespace
