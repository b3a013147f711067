/*
 * Checks the free helper functions that work on objects, texts, buttons, fonts, colours and
 * coordinates. Each test starts its own Harness, and most build a small page from markup, call a
 * helper and read the result back from the widgets. The language setting, the config table and the
 * region lie outside the page, so the font tests set them before the call that reads them.
 */
#include <gtest/gtest.h>

#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "engine/drawing/Font.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "support/Harness.h"
#include "support/TableFile.h"
#include "ui/Fonts.h"
#include "ui/Geometry.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvController.h"

using namespace UtilFunction;

/// Counts how often it is shown.
class ShowCounter : public Component {
 public:
  int shown = 0;
  void OnEnable() override { ++shown; }
};
// Registration lets page markup attach the component by its name, as in with='ShowCounter'.
REGISTER_COMPONENT(ShowCounter);

TEST(UiSetters, SkipWhatIsGoneAndWriteOnlyChanges) {
  Harness app;
  Object* root = app.Show("<Panel><Text name='Line' text='old' with='ShowCounter'/></Panel>");
  Text* line = root->Find<Text>();
  // The line is active already, so this call must not run OnEnable again: the count stays at the 1
  // from being shown.
  SetUI_ActiveSelf(line, true);
  EXPECT_EQ(line->object->Get<ShowCounter>()->shown, 1);

  SetUI_TextNumber(line, 1234567);
  EXPECT_EQ(line->GetText(), "1,234,567");
  // The Mark variant puts a sign before the number, and zero counts as positive.
  SetUI_TextNumberMark(line, 0);
  EXPECT_EQ(line->GetText(), "+0");
  SetUI_TextNumberMark(line, -1500);
  EXPECT_EQ(line->GetText(), "-1,500");
  EXPECT_EQ(GetSignNumberComma(2500, true), "+2,500");

  const Ref<Text> kept = line;
  // No frame may be stepped between this and the call with the raw pointer, which would dangle
  // afterwards. The setters have to accept both the raw pointer and the Ref of a destroyed text.
  Object::DestroyNow(line->object);
  SetUI_Text(line, "late");  // its memory lives to the frame's end
  SetUI_Text(kept, "late");
  SetUI_ActiveSelf(kept, true);
  EXPECT_FALSE(GetUI_ActiveSelf(kept.Get()));
  EXPECT_EQ(FindChildByName(nullptr, "x"), nullptr);
  EXPECT_TRUE(ListFindChildByName(nullptr, "x").empty());
}

TEST(UiSetters, DimDisabledButtonsButForWhatSkipsIt) {
  Harness app;
  // The names of the children steer the helper: Enable shows while the button can be pressed,
  // Disable while it can't, and SkipBadge keeps its full alpha.
  Object* root = app.Show(R"(<Button name="Buy" text="Buy">
    <Image name="Enable" sprite="icon_gem"/><Image name="Disable" sprite="icon_lock"/><Image name="SkipBadge" sprite="badge"/>
  </Button>)");
  Button* buy = root->Find<Button>();
  SetUI_ButtonInteractable(buy, false);
  EXPECT_FALSE(buy->Interactable());
  EXPECT_FALSE(root->Find("Enable")->Active());
  EXPECT_TRUE(root->Find("Disable")->Active());
  // The label of a disabled button drops to 125 of 255, about 0.49, and gets its full alpha back
  // when the button is enabled.
  EXPECT_NEAR(buy->object->Find<Text>()->GetColor().a, 125 / 255.0f, 1e-6f);
  EXPECT_EQ(root->Find<Image>("SkipBadge")->GetColor().a, 1);
  EXPECT_EQ(root->Find<Image>("Disable")->GetColor().a, 1);
  SetUI_ButtonInteractable(buy, true);
  EXPECT_TRUE(root->Find("Enable")->Active());
  EXPECT_EQ(buy->object->Find<Text>()->GetColor().a, 1);
}

TEST(UiSetters, PlayersTextsColourNothing) {
  Harness app;
  Object* root = app.Show("<Panel><Text name='Line' size='20'/></Panel>");
  Text* line = root->Find<Text>();
  const auto widthOf = [&](const std::string& text) { return line->MeasureWidth(text, {}); };
  const std::string name = "<size=90><color=#ff000000>Ann</color></size>";
  EXPECT_GT(widthOf(name), 0);
  line->SetMarks(false);
  // With marks off the tags are measured as ordinary characters. PlainText has to give the same
  // width with marks on, which shows that the tags in a player's name no longer act on size or
  // colour.
  const float asTyped = widthOf(name);
  line->SetMarks(true);
  EXPECT_EQ(widthOf(PlainText(name)), asTyped);
}

TEST(UiSetters, FindAndMakeObjects) {
  Harness app;
  // An A inside an A tells a search that stops at the first match from one that collects them all.
  Object* root =
      app.Show(R"(<Panel name="A" is="RvController"><Panel name="B"><Panel name="A"><Text name="Deep"/></Panel></Panel>
    <Panel name="Hidden" active="0"><Text name="Line"/></Panel></Panel>)");
  Object* top = root->Find("A");
  // The search includes the object it starts from.
  EXPECT_EQ(FindChildByName(top, "A"), top);
  EXPECT_EQ(ListFindChildByName(top, "A").size(), 2u);
  // Deep lies three levels below the top, out of reach when the third argument turns off the
  // descent.
  EXPECT_EQ(FindChildByName(top, "Deep", false), nullptr);
  EXPECT_TRUE(FindChildByName(top, "Line"));
  // Line is active itself but stands under the inactive Hidden; the fourth argument leaves out
  // such objects, while the call above finds it.
  EXPECT_FALSE(FindChildByName(top, "Line", true, true));
  // The path starts at the object that carries RvController and names each level down to the
  // target.
  EXPECT_EQ(GetGameObjectPath(top->Find("Deep")), "A/B/A/Deep");

  Ref<Object> source = Object::CreateTemplate("Card");
  source->MakeUi();
  // Size, position, scale and layer all get unusual values, so that what AddChild resets can be
  // told from what it keeps.
  source->SetSizeDelta({80, 30});
  source->SetAnchoredPosition({7, 5});
  source->SetLocalScale(2);
  source->SetLayer(9);
  top->SetLayer(3);
  // layerOfParent gives the 3 of top, 4 is taken as asked, and 32 is not accepted as a layer, so
  // the card keeps the template's 9.
  const struct {
    int asked, given;
  } layers[] = {{layerOfParent, 3}, {4, 4}, {32, 9}};
  for (const auto& layer : layers) {
    const Object* card = AddChild(top, source, layer.asked);
    EXPECT_EQ(card->Layer(), layer.given);
    EXPECT_EQ(card->Name(), "Card");
    EXPECT_EQ(card->Size(), Vec2(80, 30));
    // AddChild sets the scale back to 1 although the template has 2; AddChildPlaced below keeps
    // both scale and position.
    EXPECT_EQ(card->LocalScale(), Vec3(1, 1, 1));
  }
  const Object* placed = AddChildPlaced(top, source);
  EXPECT_EQ(placed->LocalScale(), Vec3(2, 2, 2));
  EXPECT_EQ(placed->AnchoredPosition(), Vec2(7, 5));

  ChangeLayersRecursively(top, 6);
  // Only what lies below the object changes; its own layer stays at 3.
  EXPECT_EQ(top->Layer(), 3);
  EXPECT_EQ(top->Find("Deep")->Layer(), 6);
  DestroyChild(top);
  // Checked without a step in between: the children have to be gone when the call returns.
  EXPECT_EQ(top->ChildCount(), 0);
  // The template is no child of top, so DestroyChild did not reach it.
  Object::DestroyNow(source);
}

TEST(Fonts, FollowTheLanguage) {
  Harness app;
  PlayerPrefManager::Instance()->Setting_Language = "Japanese";
  // The row is found by the font's name after c_fontline_. The three columns hold the same 1.2, so
  // the result doesn't depend on which one is read.
  const TableFile tuning(
      "DataMain_Config",
      R"([{"IndexKey":"c_fontline_DroidSansFallback","config_jp":1.2,"config_kr":1.2,"config_tw":1.2}])");
  Object* root = app.Show("<Panel><Text name='Line' text='勇者'/><Text name='Code' text='x'/></Panel>");
  const Ref<Font> code = Font::Create("NanumMyeongjo", "NanumMyeongjo");
  // A font set by code that the change of language has to leave alone.
  app.At<Text>("Code")->SetFont(code);
  // The second pass finds the font changed already; multiplying again would give 1.2 * 1.2 = 1.44.
  for (int times = 0; times < 2; ++times) ChangeTextFont(root);
  EXPECT_EQ(app.At<Text>("Line")->GetFont()->Name(), "DroidSansFallback");
  EXPECT_FLOAT_EQ(app.At<Text>("Line")->LineSpacing(), 1.2f) << "once for each change of the font";
  EXPECT_EQ(app.At<Text>("Code")->GetFont(), code.Get());
}

TEST(Fonts, ShowTheTitleOfLanguageOrRegion) {
  Harness app;
  struct Case {
    const char *titles, *region;
    int language;
    const char* shown;
  };
  // With 23 the kr title shows even in region jp, and with 41 the gl title even in region kr. With
  // 10 region jp accepts a TitleText_ name too, region tw finds no title that fits and hides both,
  // and region kr prefers en to kr.
  const Case cases[] = {{"Title_gl Title_kr Title_jp", "jp", 23, "Title_kr"},
                        {"Title_gl Title_kr", "kr", 41, "Title_gl"},
                        {"Title_KR TitleText_jp", "jp", 10, "TitleText_jp"},
                        {"Title_kr Title_jp", "tw", 10, ""},
                        {"Title_en Title_kr", "kr", 10, "Title_en"}};
  for (const Case& at : cases) {
    SetRegion_Server(at.region);
    Object* root = Object::Create("Titles");
    for (const std::string_view name : Split(at.titles, ' ')) Object::Create(std::string(name), root);
    SetTitleLanguage(root, at.language);
    // Joins the names of all active titles, so a second one left on fails the comparison as well.
    std::string shown;
    for (const Object* title : root->Children())
      if (title->Active()) shown += title->Name();
    EXPECT_EQ(shown, at.shown) << at.titles << " " << at.language;
  }
  // The region outlives the harness, so it is cleared for the tests that follow.
  ForgetRegion();
}

TEST(Fonts, MeasureTexts) {
  Harness app;
  app.Show("<Panel><Text name='Line' anchor='center' size='20' width='200' height='60'/></Panel>");
  Text* line = app.At<Text>("Line");
  EXPECT_EQ(StringLineCount_FixedWidth(line, "one\ntwo"), 2);
  EXPECT_GT(StringLineCount_FixedWidth(line, "This is certainly longer than the two hundred units that it has"), 2);
  // A field 60 high holds two lines of size 20, not three, because a line takes more room than its
  // font size.
  EXPECT_EQ(TextMaxLineCount(line), 2);
  // This is a routine, so frames have to pass before the width is set; it ends 5 units wider than
  // the text prefers.
  line->Start(SetPreferredTextWidth(line, "A rather wide line of text for this field"));
  app.Run(0.1f);
  EXPECT_NEAR(line->object->Size().x, line->PreferredWidth() + 5, 0.01f);
}

TEST(Geometry, AnglesAndColours) {
  Harness app;
  // FindDegree counts clockwise from straight up: right is 90, down 180, left 270.
  EXPECT_FLOAT_EQ(FindDegree(1, 0), 90);
  EXPECT_FLOAT_EQ(FindDegree(0, -1), 180);
  EXPECT_FLOAT_EQ(FindDegree(-1, 0), 270);
  // AngleToXY counts counterclockwise from the x axis, so from (2, 3) straight down to (2, 1) is
  // 270. AngleToXZ ignores the height: of (0, 5, 1) only z counts, which gives 90.
  EXPECT_FLOAT_EQ(AngleToXY({2, 3}, {2, 1}), 270);
  EXPECT_FLOAT_EQ(AngleToXZ({}, {0, 5, 1}), 90);

  // Six digits get full alpha, a leading # or 0x is skipped, and the odd seventh digit of 1234567
  // is dropped. Text that is too short or holds other characters gives opaque white.
  const struct {
    const char* text;
    std::uint32_t color;
  } colours[] = {{"#ff000080", 0xff000080}, {"0x00ff00", 0x00ff00ff}, {"1234567", 0x123456ff},
                 {"abc", 0xffffffff},       {"#12xx56", 0xffffffff},  {"", 0xffffffff}};
  for (const auto& at : colours) EXPECT_EQ(HexToColor(at.text), Color::Bytes(at.color)) << at.text;
}

TEST(Geometry, PlacesOnScreenAndCanvas) {
  Harness app(1138 * 2, 640 * 2);  // two pixels a unit
  app.Show(R"(<Panel><Panel name="Box" anchor="bottomleft" at="100,50" size="40,20"/>
    <Scroll name="List" anchor="center" size="200,100" scroll="both"><Panel name="Items" size="600,100">
      <Panel name="Far" anchor="right" size="50,50"/></Panel></Scroll></Panel>)");
  const Object* box = app.At("Box");
  // The helper returns the object's origin, and adding the lower left of its area gives the
  // corner. The result is in canvas units: in pixels it would be (200, 100).
  const Vec2 corner = CalcPointWorldToScreen(box) + Vec2(box->Area().x, box->Area().y);
  EXPECT_NEAR(corner.x, 100, 0.01f);
  EXPECT_NEAR(corner.y, 50, 0.01f);
  const Vec3 back = CalcPointScreenToWorld(box, CalcPointWorldToScreen(box));
  EXPECT_NEAR((back - box->Position()).Length(), 0, 0.01f);

  ScrollView* list = app.At<ScrollView>("List");
  // The second round starts from a list that is scrolled already, so the target must not depend on
  // the current offset.
  for (const char* when : {"from the start", "from where it is"}) {
    // The middle of Far lies at 575 of 600. Centred in a view 200 wide, it leaves 75 units empty
    // past the end of the content, so the position must not be clamped there.
    CenterOnScrollRect(list, app.At("Far"));
    const Vec3 seen = list->object->ToLocal(app.At("Far")->ToWorld(Vec3(app.At("Far")->Area().Center())));
    EXPECT_NEAR(seen.x, list->object->Area().Center().x, 1) << "in the middle of the view, " << when;
  }
}
