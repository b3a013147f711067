/*
 * Drives one page through the harness from start to end and checks the widgets' state after each
 * touch. The steps build on each other: the wheel is compared with where the drag left the list,
 * and the second picture is taken while a button is still held.
 */
#include <gtest/gtest.h>

#include "engine/widgets/InputField.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Toggle.h"
#include "support/Harness.h"

// The gallery holds every widget in every state. Its pictures are for people to look at; here real touches try each
// widget on the same page.

TEST(Gallery, ShowsAndAnswersTouches) {
  Harness app;
  app.Open("Gallery");
  app.Run(0.2f);
  app.Picture("Gallery");

  app.Tap("CheckOff");
  EXPECT_TRUE(app.At<Toggle>("CheckOff")->IsOn());
  app.Tap("CheckOn");
  EXPECT_FALSE(app.At<Toggle>("CheckOn")->IsOn());
  app.Tap("TabB");
  EXPECT_TRUE(app.At<Toggle>("TabB")->IsOn());
  // Nothing touched TabA: turning one tab on has to turn the other off.
  EXPECT_FALSE(app.At<Toggle>("TabA")->IsOn());
  app.Tap("TabC");
  EXPECT_FALSE(app.At<Toggle>("TabC")->IsOn()) << "a disabled one stays as it is";

  app.Drag("Volume/Handle", {60, 0});
  EXPECT_GT(app.At<Slider>("Volume")->Value(), 0.5f);

  app.Tap("Name");
  app.Type("용사 Hero and more");
  // Characters count, not bytes: the twelve kept here, with the space at the end, take sixteen
  // bytes in UTF-8.
  EXPECT_EQ(app.At<InputField>("Name")->GetText(), "용사 Hero and ") << "twelve characters at most";

  const ScrollView* list = app.At<ScrollView>("List");
  // 1 is the start of the list, and scrolling on lowers the value.
  EXPECT_FLOAT_EQ(list->NormalizedPosition().y, 1);
  app.Drag("List/Take", {0, 150});
  app.Run(1);
  const float dragged = list->NormalizedPosition().y;
  EXPECT_LT(dragged, 0.95f) << "a drag that starts on a button scrolls";
  app.Wheel("List", -3);
  app.Run(1);
  EXPECT_LT(list->NormalizedPosition().y, dragged);

  app.Press("Primary");
  app.Picture("Gallery_touched");
  app.Release();
}
