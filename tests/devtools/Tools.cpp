/*
 * Opens each developer tool as a scene of its own and works it through its buttons and sliders, as
 * a person would. OpenToolAlone goes first in every test, since the objects looked up by name
 * belong to the opened scene. After a tap the tests run some time where an effect needs it, then
 * read the state from objects, texts or the shared camera shaker. Pictures are taken along the
 * way.
 */
#include <gmock/gmock.h>

#include "boot/Opening.h"
#include "core/log/Log.h"
#include "devtools/scenes/KxTestScene01.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Particles.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "support/Harness.h"
#include "ui/effects/KX_VFX_CameraShaker.h"

namespace {
/// As the command line does.
void OpenToolAlone(Harness& app, const std::string& scene) {
  // The opening lives just as long as this helper; the scene it opened is used after it is gone.
  // The function returns void because ASSERT macros need that, and a failed one leaves the helper
  // but not the test that called it.
  Opening opening({.screen = {}, .alone = scene, .data = {}, .host = {}});
  // Waits for any end, good or bad, so that a failed opening is reported with its fault and not as
  // a timeout.
  ASSERT_TRUE(app.RunUntil([&] { return opening.Now() != Opening::State::Underway; }));
  ASSERT_EQ(opening.Now(), Opening::State::Done) << opening.Fault();
  app.Run(0.5f);
}
}  // namespace

TEST(Tools, TheWorkbenchKeepsItsPanelInsideAndItsRecordsWhole) {
  Harness app;
  OpenToolAlone(app, "KxTestScene01");
  EXPECT_NEAR(FindObject("rectBorderPanel")->AnchoredPosition().x, -100, 0.5);
  KxTestScene01& bench = *FindInScenes<KxTestScene01>();
  // The records are read twice, and the list must still hold one: reading replaces what is there
  // instead of adding to it.
  for (const char* button : {"FromJson", "ToJson", "FromJson", "Measure", "Move", "Checksums"}) app.Tap(button);
  ASSERT_EQ(bench.listBeforeMethod.size(), 1u);
  EXPECT_EQ(bench.listBeforeMethod[0].nValue2, 2);
  EXPECT_NEAR(FindObject("testTargetRect")->Position().x, FindObject("testSourceRect")->Position().x, 0.5);
  // Offset 1 and length 9 leave out both dashes. The rest, "123456789", is the customary check
  // input of CRC-32, whose result is cbf43926.
  EXPECT_EQ(testCRCHelper::CalculateCRC32(0, "-123456789-", 1, 9), 0xcbf43926u);
  app.Picture("KxTestScene01");
}

TEST(Tools, AKeptShakeLastsUntilItIsLetGo) {
  Harness app;
  OpenToolAlone(app, "KX_CameraShakeTest");
  // Asks for the instance and its list anew at each call, so the count is the present one.
  const auto running = [] { return KX_CameraShaker::KX_VFX_CameraShaker::Instance()->ShakeInstances().size(); };
  for (const char* button : {"List", "Keep", "Shake"}) app.Tap(button);
  EXPECT_EQ(running(), 2u);
  app.Run(1.5f);
  app.Picture("KX_CameraShakeTest");
  app.Tap("FadeOut");
  // The fade ends one of the two shakes. The other goes on until Keep is tapped a second time, and
  // is gone a second later.
  app.Run(1);
  EXPECT_EQ(running(), 1u);
  app.Tap("Keep");
  app.Run(1);
  EXPECT_EQ(running(), 0u);
}

TEST(Tools, TheMapIsTunedByItsSlidersAndItsEmittersAreStepped) {
  Harness app;
  OpenToolAlone(app, "Kx_Tools_MapTest");
  // A reference, not a copy, so the intensity read below is the one the slider has set.
  const Light& light = *app.At<Light>("EnvLight");
  EXPECT_EQ(app.TextOf("Power/Value"), "1.15");
  app.At<Slider>("Power/Slider")->SetValue(1.5f);
  app.At<Slider>("Zoom/Slider")->SetValue(-20);
  EXPECT_EQ(light.intensity, 1.5f);
  EXPECT_EQ(app.At("CameraZoomPosition")->LocalPosition().z, -20);
  // ResetZoom takes the camera from -20 back to -35. Mood is tapped twice and the panel still has
  // one child, so a second mood replaces the first.
  for (const char* button : {"ResetZoom", "Mood", "Mood"}) app.Tap(button);
  EXPECT_EQ(app.At("CameraZoomPosition")->LocalPosition().z, -35);
  EXPECT_EQ(app.At("MoodPanel")->ChildCount(), 1);
  app.Picture("Kx_Tools_MapTest");

  const Particles& sparks = *app.At<Particles>("Sparks");
  // The first pair is spelled out because the type of the list is deduced from it; the second then
  // converts.
  for (const auto& [step, play] : {std::pair{"Step", "Play"}, {"StepAll", "PlayAll"}}) {
    app.Tap(play);
    app.Tap(step);
    const float time = sparks.Time();
    // After a step the emitter stands still: these 0.2 seconds must add nothing, so the whole
    // difference comes from the second step, 0.3 of a frame.
    app.Run(0.2f);
    app.Tap(step);
    EXPECT_NEAR(sparks.Time() - time, 0.3f * Harness::frame, 0.001) << step;
  }
  for (const char* button : {"NoMood", "Place", "Switch"}) app.Tap(button);
  EXPECT_EQ(app.At("MoodPanel")->ChildCount(), 0);
  app.Picture("Kx_Tools_MapTest_skill");
}

TEST(Tools, TheCameraZoomsAndShakesWhileUnitsAttack) {
  Harness app;
  OpenToolAlone(app, "KX_Test_CamTestController");
  app.Tap("ZoomIn");
  app.Run(3);
  EXPECT_NEAR(app.At("Dolly")->LocalPosition().z, -5, 0.05);
  EXPECT_NEAR(app.At("Follower")->Position().x, app.At("Unit01")->Position().x, 0.2);
  app.Tap("Shake2");
  EXPECT_EQ(KX_CameraShaker::KX_VFX_CameraShaker::Instance()->ShakeInstances().size(), 1u);
  app.Tap("Attack3");
  app.Run(0.2f);
  // An empty list makes at() throw, which fails the test instead of reading past the end.
  EXPECT_EQ(app.At<Animator>("Enemy01")->Clips().at(0)->Name(), "token_attack");
  app.Tap("ZoomOut");
  app.Run(2);
  app.Picture("KX_Test_CamTestController");
}

TEST(Tools, TheDemoHasItsMenuAboveTheSmallComponents) {
  Harness app;
  OpenToolAlone(app, "DemoSceneManager");
  app.Run(1);
  EXPECT_TRUE(app.At("DemoMenu")->ActiveInHierarchy());
  // Copied before the tap, as the colour of the lamp itself is about to change.
  const Color idle = app.At<Image>("Lamp")->GetColor();
  app.Tap("Hover");
  EXPECT_NE(app.At<Image>("Lamp")->GetColor(), idle);
  // The field and the text agree at first; after SetText the text follows when Fit is tapped.
  EXPECT_EQ(app.At<InputField>("inputField")->GetText(), app.TextOf("testUITextSize"));
  app.At<InputField>("inputField")->SetText("Short");
  app.Tap("Fit");
  EXPECT_EQ(app.TextOf("testUITextSize"), "Short");
  app.Tap("comboBox/MainButton");
  app.Run(0.3f);
  app.Picture("DemoWidgets");
  app.Tap("comboBox/Item 1");
  app.Step();
  EXPECT_EQ(app.TextOf("comboBox/MainButton"), "Test2");
}

TEST(Tools, OrientationsAreTriedInTurn) {
  Harness app;
  OpenToolAlone(app, "TestScreenRotate");
  for (const char* code : {"testScreen=0", "testScreen=1"}) {
    app.Tap("screenButton");
    // In the second round this also shows that the earlier result is cleared as soon as the button
    // is tapped.
    EXPECT_EQ(app.TextOf("descText"), "Waiting");
    app.Run(1.2f);
    EXPECT_THAT(app.TextOf("descText"), testing::HasSubstr(code));
  }
  app.Picture("TestScreenRotate");
  // The debug code is not part of the harness, so the test sets it to 0 itself.
  UtilFunction::SetUserDebugCode(0);
}
