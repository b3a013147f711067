/*
 * Plays the motions of elements frame by frame and checks what they write: positions, sprites,
 * alpha, scale and colour. The pages attach a motion by its class name and fill its fields through
 * attributes of the same markup. Time moves on only by the steps a test takes, mostly of the
 * fixture's fixed frame, so expected values can be worked out from duration and frame count. Watch
 * records a value after each step, while other tests skip ahead and look at the end.
 */
#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/device/Device.h"
#include "engine/motion/Tween.h"
#include "engine/widgets/Image.h"
#include "support/MotionTest.h"
#include "ui/motions/KX_UI_CanvasColor.h"
#include "ui/motions/UIBlind.h"
#include "ui/motions/UIScreenSlider.h"

namespace {
/// Frames of 0.125 s.
class Motions : public MotionTest, public testing::Test {
 protected:
  /// What a value is in each of the next frames.
  template <class T>
  std::vector<T> Watch(int frames, const std::function<T()>& value) {
    std::vector<T> seen;
    for (int i = 0; i < frames; ++i) {
      // The step comes before the reading, so the first entry is the value one frame from now, not
      // the starting value.
      Step(frame);
      seen.push_back(value());
    }
    return seen;
  }
  using Values = std::vector<float>;
};
}  // namespace

TEST_F(Motions, CurvesMoveAnElement) {
  struct Case {
    const char* play;
    Values x;
  };
  // 0.5 s are four frames, so each adds 25. After reaching 100, play 0 stays there, 1 runs back by
  // 25 a frame, and 2 starts over with 25.
  for (const Case& c :
       {Case{"0", {25, 50, 75, 100, 100, 100}}, {"1", {25, 50, 75, 100, 75, 50}}, {"2", {25, 50, 75, 100, 25, 50}}}) {
    Object* root =
        Show(std::string("<Panel><Image name='Dot' anchor='center' size='9,9'><With is='UIFX_TweenTransform' "
                         "tweenTime='0.5' TargetPosition='100,0' useRotation='1' rotationCurve='straight 0:0 1:1' "
                         "motionPlay='") +
             c.play + "'/></Image></Panel>");
    Object* dot = root->Find("Dot");
    dot->SetActive(false);
    dot->SetActive(true);  // from the start
    EXPECT_EQ(Watch<float>(6, [&] { return std::round(dot->LocalPosition().x); }), c.x) << c.play;
    Object::DestroyNow(root);
  }
}

TEST_F(Motions, SheetsAndFlipBooksPlay) {
  Object* root = Show(
      "<Panel><Raw name='Wraps'><With is='UIRawImagePlay' _spriteCountX='2' _spriteCountY='2' "
      "_aniInterval='0.1'/></Raw>"
      "<Raw name='Stays'><With is='UIRawImagePlay' _spriteCountX='2' _spriteCountY='2' _aniInterval='0.1' "
      "bStopLastImage='1'/></Raw><Image name='Book'><With is='KX_UI_SpriteAnimation' spImg='star_on,star_off' "
      "aniPlayTime='0.5'/></Image></Panel>");
  // Numbers the four cells from the top left, row by row. v counts from the bottom, so the upper
  // row has uv.y 0.5 and adds 0, the lower one has 0 and adds 2: uv (0.5, 0) gives 1 + 2 = 3.
  const auto cell = [&](const char* name) {
    const Rect uv = root->Find<RawImage>(name)->UvRect();
    return static_cast<int>(uv.x * 2 + (0.5f - uv.y) * 4);
  };
  EXPECT_EQ(cell("Wraps"), 0);
  // A frame of 0.125 s passes the interval of 0.1 s once, so the sheet moves on by one cell each
  // time and wraps after 3.
  EXPECT_EQ(Watch<int>(5, [&] { return cell("Wraps"); }), std::vector<int>({1, 2, 3, 0, 1}));
  // The same five frames have passed here, but bStopLastImage holds the last cell.
  EXPECT_EQ(cell("Stays"), 3);
  // The original has run for five frames by now; the copy has to begin with the first sprite all
  // the same.
  Object* again = Object::Copy(root->Find("Book"), root);
  // Two sprites share 0.5 s, two frames each: the change comes at 0.25 s and the return to the
  // first at 0.5 s.
  EXPECT_EQ(Watch<std::string>(5, [&] { return again->Get<Image>()->SpriteName(); }),
            std::vector<std::string>({"star_on", "star_off", "star_off", "star_on", "star_on"}));
}

TEST_F(Motions, ThingsFadePopUpAndFlyIn) {
  Object* root = Show(
      "<Panel><Image name='In'><With is='UIImageAnimationFade' m_nStartTime='0.125' m_duration='0.5'/></Image>"
      "<Panel name='Pops' is='UIScaleObject' listScale.0.uiScale='Star' listScale.0.duration='0.25' "
      "listScale.0.toScale='2'><Image name='Star'/></Panel>"
      "<Panel name='Flies' is='UITweenObject' listTween.0.uiTween='Bird' listTween.0.fromPosition='-100,0,0' "
      "listTween.0.duration='0.5'><Image name='Bird' anchor='center' size='9,9' "
      "with='TweenPosition'/></Panel></Panel>");
  // Before any step the elements already stand at their starting values, so nothing flashes up at
  // its final size or place.
  EXPECT_EQ(root->Find("Star")->LocalScale().x, 0);
  EXPECT_LT(root->Find("Bird")->AnchoredPosition().x, -90);
  EXPECT_EQ(root->Find<Image>("In")->GetColor().a, 0);
  Frames(4);
  EXPECT_EQ(root->Find("Star")->LocalScale().x, 2);
  // After 0.5 s, less the start time of 0.125 s, 0.375 of 0.5 s have been played: 0.75. One frame
  // is worth 0.25, and the tolerance allows for a shift by one.
  EXPECT_NEAR(root->Find<Image>("In")->GetColor().a, 0.75f, 0.3f);
  // Seven frames make 0.875 s, past the end of the fade at 0.625 s and of the flight at 0.5 s.
  Frames(3);
  EXPECT_EQ(root->Find("Bird")->AnchoredPosition().x, 0);
  EXPECT_EQ(root->Find<Image>("In")->GetColor().a, 1);
}

TEST_F(Motions, ScreensSlideAndAreCovered) {
  Object* root = Show(
      "<Panel><Panel name='Page' is='UIScreenSlider'/><Panel name='Cover' color='white' active='0'>"
      "<With is='TweenAlpha' from='1' to='0' duration='0.25'/></Panel><Panel name='Blind' is='UIBlind' "
      "m_TweenAlpha='/Cover'/></Panel>");
  UIScreenSlider* slider = root->Find<UIScreenSlider>();
  // SlideIn jumps to 500 at once and ends at 0, and SlideOut goes on to -500, so the page leaves
  // on the side opposite to the one it came from.
  slider->InitPos(500, 0, 0, -500);
  slider->SlideIn();
  EXPECT_EQ(slider->object->LocalPosition().x, 500);
  Frames(4);
  EXPECT_EQ(slider->object->LocalPosition().x, 0);
  slider->SlideOut();
  Frames(4);
  EXPECT_EQ(slider->object->LocalPosition().x, -500);

  UIBlind* blind = root->Find<UIBlind>();
  const Object* cover = root->Find("Cover");
  // The cover starts inactive and white, so SetBlind has to both switch it on and blacken it.
  blind->SetBlind();
  Frames(4);
  EXPECT_TRUE(cover->Active());
  EXPECT_EQ(cover->Get<Image>()->GetColor(), Colors::black);
  blind->FadeOutBlind();
  // The fade takes two frames; the rest leave time for the cover to be switched off after it.
  Frames(5);
  EXPECT_FALSE(cover->Active());
}

TEST_F(Motions, GroupsFadeTogether) {
  Object* root = Show("<Panel is='KX_UI_CanvasColor'><Image name='One' color='ruby'/><Image active='0'/></Panel>");
  KX_UI_CanvasColor* group = root->Find<KX_UI_CanvasColor>();
  int steps = 0;
  group->onAlphachanged.Add([&](float) { ++steps; });
  const auto run = [&](int frames) {
    // Finer steps than the fixture's frame: each moves a fade of 0.5 s by 0.1.
    for (int i = 0; i < frames; ++i) Step(0.05f);
  };
  group->FadeOut(0.5f);
  run(5);
  // Five steps are 0.25 s, half of the fade; the tolerance covers one step of 0.1 more or less.
  EXPECT_NEAR(root->Find<Image>("One")->Tint().a, 0.5f, 0.11f);
  group->FadeIn(0.5f);
  EXPECT_EQ(group->AlphaValue(), 0) << "from nothing, wherever it was";
  steps = 0;
  run(20);
  // The 20 steps last twice as long as the fade, but the listener hears about nine: the calls stop
  // with the fade, which may end a little short of 1.
  EXPECT_NEAR(steps, 9, 1);
  EXPECT_GE(group->AlphaValue(), 0.85f);
}

TEST_F(Motions, ElementsFollowTheHandAndEachOther) {
  Object* root = Show(
      "<Panel><Panel name='Marker' anchor='center' size='9,9'/><Image name='Leaf' anchor='center' size='9,9'>"
      "<With is='KX_UIFX_ObjAccelerometer' TargetPosition='/Marker'/></Image><Image name='Hill' anchor='center' "
      "size='9,9'><With is='KX_UIFX_ObjParallaxMove' TargetObject='/Marker' TopDownHold='1'/></Image></Panel>");
  Object *leaf = root->Find("Leaf"), *marker = root->Find("Marker"), *hill = root->Find("Hill");
  Device::SetAcceleration({0, -1, 0});
  // The first reading gives the leaf its rest; what counts afterwards is the change against it.
  Step(1 / 30.0f);
  const Vec3 rest = leaf->Position();
  Device::SetAcceleration({0.01f, -1, 0});
  Step(1 / 30.0f);
  // A tilt of 0.01 moves the leaf by 1 unit.
  EXPECT_NEAR(leaf->Position().x - rest.x, 1, 0.05f);
  // The acceleration keeps its tilted value for these 30 s, so the leaf answers to changes and
  // returns to its target even if the device stays tilted.
  for (int i = 0; i < 900; ++i) Step(1 / 30.0f);
  EXPECT_NEAR(leaf->Position().x, marker->Position().x, 0.1f) << "it swings back while the hand is still";

  const Vec2 before = hill->AnchoredPosition();
  marker->SetPosition(marker->Position() + Vec3(40, 40));
  Step(frame);
  // The hill follows the marker's 40 units by a quarter, 10, and TopDownHold keeps its height.
  EXPECT_NEAR(hill->AnchoredPosition().x - before.x, 10, 0.01f);
  EXPECT_EQ(hill->AnchoredPosition().y, before.y);
}
