/*
 * Checks how XML layouts become objects: references are filled by name, widgets are tied to
 * operations, elements are placed, message keys turn into texts, and mistakes are reported with
 * their line. ShopPage is the component most layouts here are built around; its Describe tells the
 * loader which fields and operations the XML may name. Tests of working layouts show them through
 * a Harness, while ProblemsOf builds a layout only to collect its complaints. Text source and
 * theme are set for the whole of LayoutFile, so they outlast the layout that uses them.
 */
#include "engine/layouts/LayoutFile.h"

#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Widgets.h"
#include "support/Harness.h"

namespace {
// Not a component, but the element type of a list: one PriceLine is filled for each child of the
// object called m_Prices, and m_Label is looked up within that child.
struct PriceLine {
  int nCount = 0;
  Ref<Text> m_Label;
  void Describe(Fields& f) { FIELDS(f, nCount, m_Label); }
};

class ShopPage : public Component {
 public:
  Ref<Text> m_Title;
  Ref<Object> m_Body, m_Extra;
  std::vector<Ref<Button>> m_Buttons;
  std::vector<PriceLine> m_Prices;
  std::vector<int> listStep;
  int nDelay = 0;
  // The operations called so far, each followed by a blank, so that their order can be compared as
  // one string.
  std::string calls;

  void OnButton_Send() { calls += "send "; }
  void OnButton_Tab(int tab) { calls += "tab" + std::to_string(tab) + " "; }
  void OnButton_Pick(Component* widget) { calls += widget->object->Name() + " "; }
  void Describe(Fields& f) override {
    // A reference listed here must be found, or be emptied on purpose with ="", otherwise a
    // problem is reported. Plain values such as nDelay may be left out.
    FIELDS(f, m_Title, m_Body, m_Buttons, nDelay, listStep);
    // These may stay unset without a problem; m_Extra is then null.
    OPTIONAL_FIELDS(f, m_Extra, m_Prices);
    // Lets attributes such as click and change call these methods by name.
    CALLS(f, OnButton_Send, OnButton_Tab, OnButton_Pick);
  }
};
REGISTER_COMPONENT(ShopPage);

// Builds the layout, drops the result at once and returns each problem as "line: text". The layout
// goes by the name "Test", which the first element has to bear, or that is a problem of its own.
std::vector<std::string> ProblemsOf(const std::string& xml) {
  std::vector<LayoutFile::Problem> problems;
  Object::DestroyNow(LayoutFile::Build(xml, "Test", &problems));
  std::vector<std::string> lines;
  for (const LayoutFile::Problem& p : problems) lines.push_back(std::to_string(p.line) + ": " + p.text);
  return lines;
}
}  // namespace

// A reference without an attribute takes the object below that bears the name of the field; an
// attribute gives a path instead, as in "Inner/Deep". The search leaves out what belongs to a
// nested component of this kind: the m_Title inside Other must not make the outer one ambiguous.
TEST(LayoutFile, ReferencesFindWhatBearsTheirName) {
  Harness app;
  Object* root = app.Show(R"xml(
    <Panel name="Test" is="ShopPage" nDelay="3" listStep="1,2,3" m_Body="Inner/Deep">
      <Text name="m_Title" text="Shop"/>
      <Panel name="Inner"><Panel name="Deep"/></Panel>
      <Row name="m_Buttons"><Button name="A"/><Image name="No"/><Button name="B"/></Row>
      <Column name="m_Prices">
        <Row><Text name="m_Label" text="first"/></Row>
        <Row><Text name="m_Label" text="second"/></Row>
      </Column>
      <Panel is="ShopPage" name="Other" m_Body="." m_Buttons="Single">
        <Text name="m_Title" text="not the outer one's"/><Button name="Single"/>
      </Panel>
    </Panel>)xml");
  const ShopPage* page = root->Get<ShopPage>();
  EXPECT_EQ(page->m_Title->GetText(), "Shop");
  EXPECT_EQ(page->m_Body->Name(), "Deep");
  EXPECT_EQ(page->m_Extra, nullptr);
  EXPECT_EQ(page->nDelay, 3);
  EXPECT_EQ(page->listStep, (std::vector{1, 2, 3}));
  // The list names a container and collects the buttons in it, so the image between them is passed
  // over and B has index 1.
  ASSERT_EQ(page->m_Buttons.size(), 2u);
  EXPECT_EQ(page->m_Buttons[1]->object->Name(), "B");
  ASSERT_EQ(page->m_Prices.size(), 2u);
  EXPECT_EQ(page->m_Prices[1].m_Label->GetText(), "second");
  EXPECT_TRUE(page->m_Title->object->IsBelow(root)) << "the copy refers to its own parts";
  const ShopPage* other = app.At<ShopPage>("Other");
  // "." stands for the object that bears the component itself.
  EXPECT_EQ(other->m_Body, other->object);
  // The name of a single button, not of a container, gives a list of one.
  EXPECT_EQ(other->m_Buttons.size(), 1u);
}

// Covers the forms of an argument: none, a number, the widget itself with this, and a named object
// with @. The empty attributes keep the references of ShopPage from being reported.
TEST(LayoutFile, WidgetsCallTheNearestComponentAbove) {
  Harness app;
  Object* root = app.Show(R"xml(
    <Panel name="Test" is="ShopPage" m_Title="" m_Body="" m_Buttons="">
      <Button name="Send" click="OnButton_Send" anchor="left"/>
      <Button name="Tab" click="OnButton_Tab(7)" anchor="right"/>
      <Button name="Pick" click="OnButton_Pick(this)" anchor="top"/>
      <Copy of="GalleryRow" name="Card" click="OnButton_Pick(@Card)" anchor="bottom" size="300,48"/>
    </Panel>)xml");
  for (const char* button : {"Send", "Tab", "Pick"}) app.Tap(button);
  EXPECT_EQ(root->Get<ShopPage>()->calls, "send tab7 Pick ");
  // The click written on the copy has to arrive at the button inside it. Only the connection is
  // counted here; this button is not tapped.
  EXPECT_EQ(app.At<Button>("Card/Take")->onClick.LayoutCount(), 1);
  EXPECT_EQ(app.At("Card")->Size(), Vec2(300, 48));
}

// The object called m_Title is the root of a copy, while the field wants a Text. Both the
// reference and the text attribute therefore go to the Label inside the copy.
TEST(LayoutFile, ACardStandsForTheWidgetItIsThereFor) {
  Harness app;
  Object* root = app.Show(R"xml(
    <Panel name="Test" is="ShopPage" m_Body="" m_Buttons="">
      <Copy of="GalleryRow" name="m_Title" text="Shop"/>
      <Copy of="SliderRow" name="Volume" change="OnButton_Tab" anchor="top"/>
    </Panel>)xml");
  ShopPage* page = root->Get<ShopPage>();
  EXPECT_EQ(page->m_Title->object->Name(), "Label");
  EXPECT_EQ(page->m_Title->GetText(), "Shop");
  // The operation is named without an argument, so it gets the new value of the slider, converted
  // to int.
  app.At("Volume")->Find<Slider>()->SetValue(1);
  EXPECT_EQ(page->calls, "tab1 ");
}

TEST(LayoutFile, PlacesElements) {
  Harness app;
  app.Show(R"xml(
    <Panel name="Test" size="400,300">
      <Panel name="Fills"/>
      <Panel name="Corner" size="50,40" anchor="topright" at="-10,-20"/>
      <Panel name="Bar" height="30" fill="x" anchor="bottom" margin="5,0,15,0"/>
      <Column name="List" width="200" height="300" anchor="left" gap="10" pad="20,30,20,30">
        <Panel name="Own" size="60,20"/>
        <Panel name="Wide" height="20"/>
        <Panel name="Rest" flex="1"/>
      </Column>
      <Row anchor="bottomright" size="100,50"><Copy name="Line" of="GalleryRow" width="90"/></Row>
    </Panel>)xml");
  struct Case {
    const char* name;
    // Corner, for example: 400 - 10 - 50 = 340 and 300 - 20 - 40 = 240. In the column, Wide has no
    // width and takes 200 - 20 - 20 = 160, and Rest gets the height that remains: 300 - 30 - 30 -
    // 20 - 20 - 2 * 10 = 180. Line is 48 high in a row of 50 and sits in the middle, hence 1.
    Rect area;  // in the root, from its lower left corner
  };
  const Object* root = app.At("Test");
  for (const Case& c : {Case{"Fills", {0, 0, 400, 300}}, Case{"Corner", {340, 240, 50, 40}},
                        Case{"Bar", {5, 0, 380, 30}}, Case{"Own", {20, 250, 60, 20}}, Case{"Wide", {20, 220, 160, 20}},
                        Case{"Rest", {20, 30, 160, 180}}, Case{"Line", {300, 1, 90, 48}}}) {
    const Object* object = app.At(c.name);
    const Rect own = object->Area();
    // Goes through world space, so the result does not depend on how many parents lie between the
    // element and the root, then counts from the root's lower left corner.
    const Vec3 corner = root->ToLocal(object->ToWorld(Vec3(own.x, own.y))) - Vec3(root->Area().x, root->Area().y);
    EXPECT_TRUE(Near(corner, Vec3(c.area.x, c.area.y))) << c.name << " at " << corner.x << "," << corner.y;
    EXPECT_TRUE(Near(own.Size(), c.area.Size())) << c.name << " is " << own.width << " x " << own.height;
  }
}

// "#" marks the rest as a key for the text source, and "##" stands for a plain "#". A hidden text
// looks up its key only when shown, and a text set before that must win over the key.
TEST(LayoutFile, MessageKeysBecomeTextsWhenShown) {
  Harness app;
  LayoutFile::SetTextSource([](std::string_view key) { return "message " + std::string(key); });
  const Object* root = app.Show(R"xml(<Panel name="Test">
      <Text name="Key" text="#20013"/> <Text name="Plain" text="##1"/> <Button name="Button" text="#5"/>
      <Text name="Late" text="#6" active="0"/></Panel>)xml");
  EXPECT_EQ(app.TextOf("Key"), "message 20013");
  EXPECT_EQ(app.TextOf("Plain"), "#1");
  EXPECT_EQ(app.TextOf("Button"), "message 5");
  Text* late = root->Find<Text>("Late");
  late->SetText("written before it was shown");
  late->object->SetActive(true);
  EXPECT_EQ(late->GetText(), "written before it was shown");
  // The source would otherwise stay in place for the tests that follow.
  LayoutFile::SetTextSource(nullptr);
}

TEST(LayoutFile, TellsWhatIsWrongAndWhere) {
  Harness app;
  struct Case {
    const char *xml, *problem;
  };
  // A page with its required references emptied. It must give no problem, which shows that the
  // complaints above it come from the mistakes and not from ShopPage.
  const std::string page = R"(<Panel name="Test" is="ShopPage" m_Title="" m_Body="" m_Buttons="")";
  const Case cases[] = {
      {"<Panel name='Test'>\n<Text></Panel>", "2: "},
      {"", "1: "},
      {"<Panel name='Test' is='NoSuchClass'/>", "1: no component class \"NoSuchClass\""},
      {"<Panel name='Test'>\n\n<Toggel/></Panel>", "3: no element or component class \"Toggel\""},
      {"<Text name='Test' style='fancy'/>", "1: the theme has no style \"fancy\""},
      {"<Text name='Test' colour='red'/>", "1: Test has no \"colour\""},
      {"<Text name='Test' color='reddish'/>", "1: color=\"reddish\" does not fit"},
      {"<Image name='Test' sprite='no_such_sprite'/>", "1: nothing called \"no_such_sprite\" for sprite"},
      {"<Panel name='Test' size='big'/>", "1: size=\"big\" is not 1 or 2 numbers"},
      {"<Panel name='Other'/>", "1: the first element is named \"Other\" but its file \"Test\""},
      {"<Panel name='Test'><Copy of='NoSuchCard'/></Panel>", "1: no layout \"NoSuchCard\" to copy"},
      {"<Panel name='Test'><Copy of='Test'/></Panel>", "1: no layout \"Test\" to copy"},
      {"<Panel name='Test'><Copy of='GalleryCard'><With is='CanvasGroup'/></Copy></Panel>",
       "1: a copy takes no elements: tell them in \"GalleryCard\""},
      {"<Panel name='Test'><Button click='OnNothing'/></Panel>",
       "1: click=\"OnNothing\": no component above has this operation"},
      {"<Panel name='Test' is='ShopPage' m_Body='' m_Buttons=''/>",
       "1: m_Title stays empty: nothing below Test has its name"},
      {"<Panel name='Test' is='ShopPage' m_Body='' m_Buttons=''><Text name='m_Title'/><Text name='m_Title'/></Panel>",
       "1: m_Title could be several things below Test"},
      {"<Panel name='Test' is='ShopPage' m_Body='' m_Buttons=''><Image name='m_Title'/></Panel>",
       "1: m_Title stays empty: the object of its name has no Text"},
      {"<Panel name='Test' is='ShopPage' m_Body='' m_Buttons=''><Copy of='GalleryCard' name='m_Title'/></Panel>",
       "1: m_Title stays empty: the object of its name has no Text"},
      {"<Panel name='Test' is='ShopPage' m_Body='Gone/Away' m_Title='' m_Buttons=''/>",
       "1: nothing called \"Gone/Away\" for m_Body"},
  };
  for (const Case& c : cases) {
    const std::vector<std::string> problems = ProblemsOf(c.xml);
    // Exactly one problem: a mistake must not draw further complaints after it. The assertion also
    // guards the access to problems[0].
    ASSERT_EQ(problems.size(), 1u) << c.xml << "\n" << testing::PrintToString(problems);
    EXPECT_TRUE(problems[0].starts_with(c.problem)) << c.xml << "\n" << problems[0];
  }
  EXPECT_EQ(ProblemsOf(page + "/>"), std::vector<std::string>{});

  // Elements nested far too deep and left open must end in a single problem, not in a crash or in
  // one complaint for each level.
  std::string deep = "<Panel name='Test'>";
  for (int i = 0; i < 100000; ++i) deep += "<Panel>";
  EXPECT_EQ(ProblemsOf(deep).size(), 1u);
  app.Logged("no ");  // missing assets also write to the log
}

TEST(LayoutFile, ABrokenThemeChangesNothing) {
  Harness app;
  EXPECT_FALSE(LayoutFile::UseTheme("<Theme><Style name='x'", "theme.xml"));
  EXPECT_TRUE(app.Logged("theme.xml:1: "));
  // The style and the colour still have to be found, so the theme in use before the failed call is
  // still there.
  EXPECT_EQ(ProblemsOf("<Text name='Test' style='title' color='gold/50'/>"), std::vector<std::string>{});
}
