/*
 * Checks widgets and canvas adapters one by one, each in a harness of its own. Most tests show a
 * small layout, change a size, text, pointer or device state, and read back what the component
 * made of it. Tables of cases hold the limits at which a result changes. The test of the alpha
 * mask needs no scene, as it calls a static function with a sprite made on the spot.
 */
#include <gtest/gtest.h>

#include "core/UtilEventManager.h"
#include "engine/assets/Assets.h"
#include "engine/device/Device.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "support/Harness.h"
#include "ui/widgets/UIAlphaRaycastMask.h"
#include "ui/widgets/UITabControl.h"
#include "ui/widgets/UITextSizeAuto.h"
#include "ui/widgets/UITextSlideShow.h"

TEST(CanvasAdapters, KeepTheHeightAndTheMiddle) {
  struct Case {
    int width, height;
    float match, inset;
  };
  // At a ratio of 1.78 and more the height counts, and contents wider than 1140 keep to the middle.
  for (const Case& c : {Case{1139, 640, 0, 0}, {1300, 640, 1, 80}, {960, 640, 0, 0}}) {
    // A new harness for each case, as the screen size is given when it is made. 1139 / 640 is
    // 1.7797, just under the limit; at 1300 the spare width of 160 is split into 80 on both sides.
    Harness app(c.width, c.height);
    Object* root =
        app.Show("<Canvas with='CanvasScaler UICanvasWidth' uiCanvasSize='Content'><Panel name='Content'/></Canvas>");
    app.Step();
    EXPECT_EQ(root->Find<CanvasScaler>()->Match(), c.match) << c.width;
    EXPECT_NEAR(root->Find("Content")->OffsetMin().x, c.inset, 0.01f) << c.width;
    EXPECT_NEAR(root->Find("Content")->OffsetMax().x, -c.inset, 0.01f) << c.width;
  }
}

TEST(CanvasAdapters, PanelsGrowWithTheirSource) {
  struct Case {
    float source, scale;
  };
  Harness app;
  Object* root = app.Show(
      "<Canvas with='CanvasScaler UICanvasSize' listChangeScreen.0.isChangeScale='1' "
      "listChangeScreen.0.sourceWidth='1000' listChangeScreen.0.maxScale='1.5' listChangeScreen.0.rectSource='Source' "
      "listChangeScreen.0.listTarget='Target'><Panel name='Source' size='10,10'/><Panel name='Target'/></Canvas>");
  int told = 0;
  // Added after the layout is shown, so that just the four changes below are counted.
  const auto token = UtilEventManager::checkCanvasLayout.Add([&](Canvas*, UtilEventManager::ListParams) { ++told; });
  // The scale is width / 1000, capped at 1.5: 1100 gives 1.1 and 2000 stops at the cap. A small
  // difference is ignored, so 1015 gives 1, while a smaller source shrinks the target.
  for (const Case& c : {Case{1015, 1}, {1100, 1.1f}, {2000, 1.5f}, {500, 0.5f}}) {
    root->Find("Source")->SetWidth(c.source);
    // Switching the canvas off and on makes it measure again and send its event once.
    root->SetActive(false);
    root->SetActive(true);
    EXPECT_NEAR(root->Find("Target")->LocalScale().x, c.scale, 0.001f) << c.source;
  }
  EXPECT_EQ(told, 4);
  // The event outlives this test, and the listener holds a reference to the local counter, so it
  // has to be removed.
  UtilEventManager::checkCanvasLayout.Remove(token);
}

TEST(AlphaMask, FindsThePixelUnderATouch) {
  const Ref<Texture> texture = Texture::Create(100, 40, std::vector<std::uint8_t>(100 * 40 * 4, 255).data(), true);
  // The sprite is the 40 by 40 part that starts at x = 20, with borders of 10, so results are
  // pixels of the texture and not of the sprite.
  const Ref<Sprite> sprite = Sprite::Create(texture, {20, 0, 40, 40}, "s", {10, 10, 10, 10});
  struct Case {
    bool sliced;
    Vec2 point, pixel;
  };
  // The widget is 200 by 100. Plain, x is 20 + x * 40 / 200: 100 gives 40, and 200 is held at the
  // last pixel, 59. Sliced, borders keep their size: 9.5 gives 29, and 191 lies 9 from the right
  // edge, so 60 - 9 = 51. Between them the middle stretches: y = 50 gives 10 + 40 * 20 / 80 = 20.
  const Case cases[] = {{false, {0, 0}, {20, 0}},    {false, {200, 100}, {59, 39}}, {false, {100, 50}, {40, 20}},
                        {true, {9.5f, 5}, {29, 5}},  {true, {10, 50}, {30, 20}},    {true, {100, 50}, {40, 20}},
                        {true, {191, 95}, {51, 35}}, {true, {200, 100}, {59, 39}}};
  for (const Case& c : cases)
    EXPECT_EQ(UIAlphaRaycastMask::PixelAt(*sprite, c.sliced, {200, 100}, c.point), c.pixel)
        << c.sliced << " " << c.point.x;
}

TEST(ButtonHitScale, ShrinksWhileHeld) {
  Harness app;
  app.Show("<Panel><Button name='Big' text='Big' scale='2' with='ButtonHitScale'/></Panel>");
  int clicks = 0;
  app.At<Button>("Big")->onClick.Add([&] { ++clicks; });
  app.Press("Big");
  // The shrinking starts from the scale in the layout, and that value returns on release, not 1.
  // The press still ends as one click.
  EXPECT_NEAR(app.At("Big")->LocalScale().x, 1.9f, 0.001f);
  app.Release();
  EXPECT_EQ(app.At("Big")->LocalScale().x, 2);
  EXPECT_EQ(clicks, 1);
}

TEST(TextSizeAuto, FramesFitTheirText) {
  Harness app;
  app.Show(
      "<Panel><Panel name='Frame' size='320,60' color='black'><Text name='Line' anchor='center' size='18' width='300' "
      "height='40' text='x' with='UITextSizeAuto' m_ResizeRect='/Frame'/></Panel></Panel>");
  app.Step();
  UITextSizeAuto* fitted = app.At<UITextSizeAuto>("Line");
  const Object* frame = app.At("Frame");
  // The frame is 20 wider than the text at first, and it keeps that margin when it closes around a
  // short word.
  fitted->SetTextSize("short");
  const float narrow = frame->Size().x;
  EXPECT_LT(narrow, 100);
  EXPECT_GT(narrow, 20) << "the frame keeps its margin";
  fitted->SetTextSize(std::string(200, 'W'));
  EXPECT_EQ(frame->Size(), Vec2(320, 60)) << "never larger than at first";
  // A text too long for the frame is kept whole; just the frame's growth is limited.
  EXPECT_EQ(fitted->GetText().size(), 200u);
}

TEST(TextSlideShow, OnlyLongLinesMove) {
  Harness app;
  Object* root = app.Show(
      "<Panel><Panel name='Show' size='200,30' with='RectMask UITextSlideShow' m_mask='.' m_text='Line' color='black' "
      "><Text name='Line' anchor='left' text='x' wrap='0'/></Panel></Panel>");
  UITextSlideShow* show = root->Find<UITextSlideShow>();
  const Object* line = app.At("Line");
  // The window is 200 wide and measured from its middle, so its left edge is at -100. The result
  // grows as the line slides to the left.
  const auto moved = [&] { return -100 - line->LocalPosition().x; };  // from the window's left edge
  show->Init("short");
  app.Run(4);
  EXPECT_EQ(moved(), 0);
  show->Init("A line that is quite a bit longer than the window through which it is seen");
  // A long line rests at first: after 1.9 seconds it has not moved yet.
  app.Run(1.9f);
  EXPECT_EQ(moved(), 0);
  // The part of the line that the window can't show at once; having moved that far, the line has
  // its end in view.
  const float hidden = app.At<Text>("Line")->PreferredWidth() - 200;
  ASSERT_TRUE(app.RunUntil([&] { return moved() >= hidden; }, 20)) << "its end shows";
  app.Run(1);
  EXPECT_GE(moved(), hidden);
  // The end stays for more than 1 second, and by 2.2 seconds the line is back at its start.
  app.Run(1.2f);
  EXPECT_EQ(moved(), 0) << "and it begins anew";
}

TEST(TabControl, ShowsTheFirstTabEachTime) {
  Harness app;
  Object* root = app.Show(
      "<Panel is='UITabControl' _tapSprList='tab_off,tab_on'><Row name='_tabList'><Image/><Image/></Row>"
      "<Panel name='_screenList'><Panel/><Panel/></Panel></Panel>");
  UITabControl* tabs = root->Find<UITabControl>();
  // Writes both tabs as one text: the sprite of the button, then + or - for whether its screen is
  // active. That also shows that the other tab was switched off.
  const auto state = [&] {
    std::string text;
    for (int i = 0; i < 2; ++i)
      text += root->Find("_tabList")->Child(i)->Get<Image>()->SpriteName() +
              (root->Find("_screenList")->Child(i)->Active() ? "+ " : "- ");
    return text;
  };
  EXPECT_EQ(state(), "tab_on+ tab_off- ");
  tabs->OnSelectTab(1);
  EXPECT_EQ(state(), "tab_off- tab_on+ ");
  // Opening the control again returns it to the first tab, whatever was chosen before.
  root->SetActive(false);
  root->SetActive(true);
  EXPECT_EQ(state(), "tab_on+ tab_off- ");
}

TEST(Battery, TellsWhatTheDeviceIsLike) {
  Harness app;
  Object* root = app.Show(
      "<Panel is='UIBattery' chargeStateSprite='star_on' fewStateSprite='star_off' internetSpriteWifi='square'>"
      "<Image name='batteryGaugeImg' sprite='bar_fill' type='filled' way='x'/><Image name='batteryStateImg'/>"
      "<Image name='internetStateImg'/><Text name='batteryLevelText' text='x'/></Panel>");
  struct Case {
    float level;
    bool charging;
    const char *text, *sign;
    Color color;
  };
  // The percentage is cut, not rounded: 0.999 reads 99%. At 0.1 and below the gauge is red, and
  // 0.11 is white again. The charging sign goes before the low one, but the gauge stays red while
  // charging.
  const Case cases[] = {{0.999f, false, "99%", "", Colors::white},
                        {0.1f, false, "10%", "star_off", Colors::red},
                        {0.11f, false, "11%", "", Colors::white},
                        {0.05f, true, "5%", "star_on", Colors::red}};
  for (const Case& c : cases) {
    Device::SetBattery(c.level, c.charging);
    app.Step();
    EXPECT_EQ(root->Find<Text>()->GetText(), c.text);
    EXPECT_EQ(root->Find<Image>("batteryStateImg")->SpriteName(), c.sign);
    EXPECT_EQ(root->Find<Image>("batteryGaugeImg")->GetColor(), c.color);
  }
  Device::SetNetwork(Reachability::None);
  app.Step();
  EXPECT_FALSE(root->Find<Image>("internetStateImg")->Enabled());
  Device::SetNetwork(Reachability::Lan);
  app.Step();
  EXPECT_EQ(root->Find<Image>("internetStateImg")->SpriteName(), "square");
}

TEST(ScrollExtras, BarsAndShadowsShowWhatIsHidden) {
  Harness app;
  Object* root = app.Show(
      "<Panel><Scroll name='List' size='200,100' m_isVertical='1' m_ShadowTop='/Top' m_ShadowBottom='/Bottom' "
      "scrollBar='/Bar' with='UIScrollRectShadow UIScrollBarDrag' sprite='frame_inset'><Column name='Rows'>"
      "<Panel size='180,400'/></Column></Scroll><Image name='Top'/><Image name='Bottom'/>"
      "<Slider name='Bar' vertical='1' anchor='right' active='0'/></Panel>");
  // Runs a frame first, because the shadows follow the position in the frame after a change. The
  // pair is top, then bottom.
  const auto shadows = [&] {
    app.Step();
    return std::pair(root->Find("Top")->Active(), root->Find("Bottom")->Active());
  };
  ScrollView* view = root->Find<ScrollView>();
  // Position 1 is the top and 0 the bottom. A list that has just opened stands at the top, so
  // there is more below it alone.
  EXPECT_EQ(shadows(), std::pair(false, true));
  view->SetVerticalPosition(0.5f);
  EXPECT_EQ(shadows(), std::pair(true, true));
  view->SetVerticalPosition(0);
  EXPECT_EQ(shadows(), std::pair(true, false));
  // With its one child gone the content no longer exceeds the view, and neither shadow has
  // anything to tell.
  Object::DestroyNow(view->Content()->Child(0));
  EXPECT_EQ(shadows(), std::pair(false, false));

  int shown = 0;
  app.RunUntil([&] { return true; });
  app.Drag("List", {0, 40});
  shown = root->Find("Bar")->Active();
  EXPECT_EQ(shown, 0) << "after the drag it is gone";
}
