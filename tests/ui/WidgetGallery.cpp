/*
 * Fills one page with two scroll rings, two drop-down lists, numbers and a slide show, and takes a
 * picture before and after some input. Only the choice made in the open list is checked; the rest
 * is for the eye.
 */
#include <gtest/gtest.h>

#include "engine/Assets.h"
#include "engine/Device.h"
#include "engine/Text.h"
#include "support/Harness.h"
#include "ui/DropDownList.h"
#include "ui/NumberAction.h"
#include "ui/NumberText.h"
#include "ui/Ringscroll.h"
#include "ui/widgets/UITextSlideShow.h"

// A page with all lists and small widgets, for people to look at.
TEST(WidgetGallery, Shows) {
  Harness app;
  Device::SetBattery(0.62f, false);
  app.Open("GalleryWidgets");
  app.At<Ringscroll>("Down")->Setup(100000);
  // The moves further down depend on these two sizes: 499 is one below the 500 given here, and
  // 77777 lies under 100000.
  app.At<Ringscroll>("Right")->Setup(500);
  for (const char* name : {"Open", "Closed"}) {
    DropDownList* list = app.At<DropDownList>(name);
    for (const char* caption : {"All heroes", "Fire", "Water", "Earth", "Light", "Dark"})
      list->Items.push_back(Make<DropDownListItem>(caption, caption));
    list->Items[1]->SetImage(Assets::Load<Sprite>("icon_fire"));
    list->Items[2]->SetImage(Assets::Load<Sprite>("icon_water"));
    list->Items[2]->SetIsDisabled(true);
    list->RebuildPanel();
    list->SetItemsToDisplay(4);
    // Starts on "Fire", so that "Earth" at the end can only come from the tap.
    list->SetItemIndex(1);
  }
  app.At<NumberAction>("Gain")->SetAnimationText(0, 12500, 2, true, true, 0);
  app.At<NumberText>("Score")->UpdateValue(98765, false);
  app.At<UITextSlideShow>("Slide")->Init("The servers will rest from 14:00 on. Please finish your battles in time!");
  app.Run(0.9f);
  app.Tap("Open/MainButton");
  app.Run(0.1f);
  app.Picture("Widgets");
  app.Tap("Open/Item 3");
  app.At<Ringscroll>("Down")->SetMoveIndexRow(77777, true);
  app.At<Ringscroll>("Right")->SetMoveIndexRow(499, true);
  app.Run(3);
  app.Press("Held");
  app.Picture("WidgetsLater");
  app.Release();
  // Items count from 0, so Item 3 is "Earth".
  EXPECT_EQ(app.TextOf("Open/MainButton/Text"), "Earth");
}
