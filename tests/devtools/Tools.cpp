#include <gmock/gmock.h>

#include "devtools/scenes/KxTestScene01.h"
#include "engine/widgets/Text.h"
#include "support/Harness.h"
#include "ui/effects/KX_VFX_CameraShaker.h"

TEST(Tools, TheWorkbenchKeepsItsPanelInsideAndItsRecordsWhole) {
  Harness app;
  app.Open("KxTestScene01");
  app.Run(0.1f);
  EXPECT_NEAR(FindObject("rectBorderPanel")->AnchoredPosition().x, -100, 0.5);
  KxTestScene01& bench = *FindInScenes<KxTestScene01>();
  for (const char* button : {"FromJson", "ToJson", "FromJson", "Measure", "Move", "Checksums"}) app.Tap(button);
  ASSERT_EQ(bench.listBeforeMethod.size(), 1u);
  EXPECT_EQ(bench.listBeforeMethod[0].nValue2, 2);
  EXPECT_NEAR(FindObject("testTargetRect")->Position().x, FindObject("testSourceRect")->Position().x, 0.5);
  EXPECT_EQ(testCRCHelper::CalculateCRC32(0, "-123456789-", 1, 9), 0xcbf43926u);
  app.Picture("KxTestScene01");
}

TEST(Tools, AKeptShakeLastsUntilItIsLetGo) {
  Harness app;
  app.Open("KX_CameraShakeTest");
  const auto running = [] { return KX_CameraShaker::KX_VFX_CameraShaker::Instance()->ShakeInstances().size(); };
  for (const char* button : {"List", "Keep", "Shake"}) app.Tap(button);
  EXPECT_EQ(running(), 2u);
  app.Run(1.5f);
  app.Picture("KX_CameraShakeTest");
  app.Tap("FadeOut");
  app.Run(1);
  EXPECT_EQ(running(), 1u);
  app.Tap("Keep");
  app.Run(1);
  EXPECT_EQ(running(), 0u);
}
