/*
 * Steps through the screen orientations, one per button press, and reports the result on screen
 * and in the log. A press hides the button, switches the orientation and waits;
 * Test_ScreenConmplete then brings the button back and starts ShowText. Two more buttons try a
 * graphic quality and a resolution, and log the screen's sides afterwards.
 */
#include "devtools/small/TestScreenRotate.h"

#include "boot/title/ForceLandscape.h"
#include "core/log/Log.h"
#include "core/settings/PlayerPrefManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/device/ScreenOrientation.h"
#include "engine/objects/FieldList.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "ui/stack/UISettingLogic.h"

REGISTER_COMPONENT(TestScreenRotate);

namespace {
std::string ScreenSides() {
  return Format("Screen height={0} , width={1}", Device::ScreenHeight(), Device::ScreenWidth());
}
std::string Orientations() {
  return Format("deviceOrientation={0}, ScreenOrientation={1}", NameOf(Device::HeldOrientation()),
                NameOf(Device::Orientation()));
}
}  // namespace

// The codes 0 and 5 are named here, as they stand for no single orientation in this test; those
// between are cast to ScreenOrientation.
const char* TestScreenRotate::NameOfCode() const {
  return testScreen == unknown     ? "Unknown"
         : testScreen == automatic ? "AutoRotation"
                                   : NameOf(static_cast<ScreenOrientation>(testScreen));
}

Routine TestScreenRotate::OnButton_ScreenOrientation() {
  constexpr float patience = 0.5f;
  // Hidden until Test_ScreenConmplete, so that no second press starts another switch while this
  // one is under way.
  screenButton->object->SetActive(false);
  descText->object->SetActive(true);
  descText->SetText("Waiting");
  if (!UtilFunction::IsDebugLog) UtilFunction::SetUserDebugCode(1);
  // Counts up and wraps after 5. As the field starts at 5, the first press gives 0, then come 1,
  // 2, 3, 4 and 5.
  testScreen = testScreen < automatic ? testScreen + 1 : unknown;
  // Logged before the switch, so it shows the old orientation and sides to compare with the entry
  // from ShowText.
  UtilFunction::Log(
      Format("OnButton_ScreenOrientation , {0}, nowScreen={1}, {2}", Orientations(), NameOfCode(), ScreenSides()));
  if (ForceLandscape* landscape = object->Get<ForceLandscape>(); landscape && testScreen == unknown) {
    // ForceLandscape does the work for code 0 and its callback ends the test, so the routine must
    // stop here or the end would run twice.
    landscape->ForceLandscapeLeft([this] { Test_ScreenConmplete(); });
    co_return;
  }
  const ScreenOrientation before = Device::Orientation();
  // Code 0 without a ForceLandscape, and code 5, take over the way the device is held at this
  // moment.
  const bool followsDevice = testScreen == unknown || testScreen == automatic;
  Device::SetOrientation(followsDevice ? Device::HeldOrientation() : static_cast<ScreenOrientation>(testScreen));
  // Waits for the orientation to change, but half a second at most: when the wanted one is already
  // set, no change would ever come.
  for (const double giveUp = Clock::RealTime() + patience;
       Device::Orientation() == before && Clock::RealTime() < giveUp;)
    co_await NextFrame();
  // A further half second passes before the result is read, so the button returns after roughly
  // 0.5 to 1 s.
  co_await Seconds(patience);
  Test_ScreenConmplete();
}

// Both ways through the test end here, directly or by the callback of ForceLandscape.
void TestScreenRotate::Test_ScreenConmplete() {
  screenButton->object->SetActive(true);
  Start(ShowText());
}

Routine TestScreenRotate::ShowText() {
  const std::string text = Format("Screen ShowText(), {0}, {1}, testScreen={2}, nowScreen={3}", Orientations(),
                                  ScreenSides(), testScreen, NameOfCode());
  UtilFunction::Log(text);
  descText->object->SetActive(true);
  descText->SetText(Format("{0}, realtimeSinceStartup={1}", text, Clock::RealTime()));
  // The message stays for five seconds, while the button can already be pressed again.
  co_await Seconds(5);
  descText->object->SetActive(false);
}

void TestScreenRotate::OnButton_ScreenGraphicQuaility() {
  PlayerPrefManager::Instance()->Setting_GraphicQuality = 1;
  UISettingLogic::Instance()->ApplyGraphicQuaility();
  UtilFunction::Log(Format("OnButton_ScreenGraphicQuaility, {0}, ScreenOrientation={1}", ScreenSides(),
                           NameOf(Device::Orientation())));
}

void TestScreenRotate::OnButton_ScreenResolution() {
  // The sides in the log line are read after this call; hasChanged is what the call itself
  // reports.
  const bool hasChanged = UISettingLogic::Instance()->SetResolution(1);
  UtilFunction::Log(Format("OnButton_ScreenResolution, {0}, ScreenOrientation={1}, screenSizeChanged={2}",
                           ScreenSides(), NameOf(Device::Orientation()), hasChanged ? "True" : "False"));
}

void TestScreenRotate::OnButton_Quit() { UtilFunction::AppQuit(); }

void TestScreenRotate::Describe(Fields& f) {
  FIELDS(f, screenButton, descText, testScreen);
  CALLS(f, OnButton_ScreenOrientation, OnButton_ScreenGraphicQuaility, OnButton_ScreenResolution, OnButton_Quit);
}
