/*
 * Builds each gallery page in a harness of its own, touches it and takes named pictures at chosen
 * moments. Few values are checked; a page that can't be built or an object that can't be found is
 * what these tests are there to show. Presses are held while a picture is taken and released
 * afterwards, because what they show belongs to the held state.
 */
#include "devtools/Gallery.h"

#include <gtest/gtest.h>

#include "devtools/GalleryEffects.h"
#include "devtools/GalleryItems.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "support/ScreenHarness.h"
#include "ui/lists/Ringscroll.h"

// Pictures for people to look at, and a sign that everything on them can be built and touched.

TEST(GalleryPages, ShowAllWidgets) {
  ScreenHarness app;
  Device::SetBattery(0.62f, false);
  app.Screen<GalleryWidgets>();
  app.Picture("GalleryWidgets");
  app.Tap("Open/Item 3");
  // Both rings are sent to far rows, then three seconds pass before the next picture.
  app.At<Ringscroll>("Down")->SetMoveIndexRow(77777, true);
  app.At<Ringscroll>("Right")->SetMoveIndexRow(499, true);
  app.Run(3);
  app.Press("Held");
  app.Picture("WidgetsLater");
  app.Release();
  EXPECT_EQ(app.TextOf("Open/MainButton/Text"), "Earth");
}

TEST(GalleryPages, ShowAllStatesOfASkill) {
  ScreenHarness app;
  app.Screen<GallerySkills>();
  app.Picture("GallerySkills");
  // Held for half a second without a release, so that the tooltip is there when the picture is
  // taken.
  app.Press("cardButton");
  app.Run(0.5f);
  app.Picture("SkillCardTooltip");
  app.Release();
}

TEST(GalleryPages, ShowAllFormsOfThings) {
  ScreenHarness app;
  app.Screen<GalleryItems>();
  app.Picture("GalleryItems");
  app.Press("Large");
  app.Run(0.5f);
  app.Picture("ItemCardTooltip");
  app.Release();
}

TEST(GalleryPages, OpenAllNotices) {
  for (const std::string& name : GalleryNotices::Names()) {
    ScreenHarness app;
    app.Screen<GalleryNotices>(name);
    app.Run(1);
    // The first notice gives its picture the name of the page; the others are named after
    // themselves.
    app.Picture(name == GalleryNotices::Names().front() ? "GalleryNotices" : "Notice_" + name);
  }
}

TEST(GalleryPages, ShowWhatMovesAndLightsABattle) {
  struct Case {
    const char* name;
    std::vector<float> moments;  // seconds after its beginning
  };
  for (const Case& c : {Case{"Shake", {0.05f, 0.1f}},
                        {"Fade", {0.5f}},
                        {"Trail", {0.6f}},
                        {"Drop", {0.7f, 1.4f, 1.8f}},
                        {"CutScene", {0.1f, 1, 2.3f, 2.7f}}}) {
    ScreenHarness app;
    auto& page = app.Screen<GalleryEffects>();
    // The name is a plain pointer, so it is compared as a string_view; == on two pointers would
    // compare addresses.
    if (c.name == std::string_view("Drop")) app.Picture("GalleryEffects");
    page.Begin(c.name);
    float now = 0;
    for (const float moment : c.moments) {
      // Moments count from the beginning and must ascend, so just the difference is run: CutScene
      // runs 0.1, 0.9, 1.3 and 0.4 seconds.
      app.Run(moment - now);
      now = moment;
      app.Picture(Format("Effect_{0}_{1}", c.name, moment));
    }
  }
}
