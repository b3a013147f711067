/*
 * Checks how text is broken into lines, how its marks are read, and how it is measured, fitted and
 * rebuilt. The first tests use TextLines alone and turn its result into a short string, so that a
 * whole case fits on one row of a table. The later ones put a Text on a Stage and compare its
 * sizes, the areas of its lines and its mesh. The break tables give the room on a line as a number
 * of letters, not as pixels.
 */
#include "engine/widgets/Text.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "Stage.h"
#include "engine/widgets/TextLines.h"
#include "engine/widgets/UiChanges.h"

namespace {
/// The lines of a text, joined by "|", when its first letter fits so many times on one.
std::string Broken(std::string_view text, int letters) {
  Font& font = *Text::DefaultFont();
  TextLines lines;
  lines.SetText(text, false, false, 1);
  // The room is the first letter's advance at size 20, times the count. Letter 0 is read without a
  // check, so the text must not be empty.
  lines.Break(font, 20, font.GlyphOf(lines.Letters()[0].code, 20).advance * float(letters), 1);
  std::string joined;
  for (const TextLines::Line& line : lines.Lines()) {
    // The first line is told by its address, as the loop refers into the same array. An empty line
    // adds its bar and nothing more, hence "m|m||m" for two breaks in a row.
    if (&line != lines.Lines().data()) joined += '|';
    // Lines count letters, but the text is cut by bytes, so each letter's source gives its offset
    // in the UTF-8 string. Where a line starts or ends behind the last letter there is none to
    // ask, and the length of the text takes its place.
    const std::size_t first = line.first < lines.Letters().size() ? lines.Letters()[line.first].source : text.size();
    const std::size_t end = line.first + line.count;
    joined += text.substr(first, (end < lines.Letters().size() ? lines.Letters()[end].source : text.size()) - first);
  }
  return joined;
}

/// The letters that remain when the marks are read.
std::string Visible(std::string_view text) {
  TextLines lines;
  lines.SetText(text, true, false, 1);
  std::string seen;
  // A dot stands for a colour with alpha 0, a star for bold, both before their letter. Opaque
  // colours and sizes leave no sign, so these rows only show that the marks are gone. The code is
  // cut to a char, so the cases must be ASCII.
  for (const TextLines::Letter& letter : lines.Letters()) {
    const TextLines::Style& style = lines.StyleOf(letter);
    if (style.colored && style.color.a == 0) seen += '.';
    if (style.bold) seen += '*';
    seen += static_cast<char>(letter.code);
  }
  return seen;
}
}  // namespace

// In the first row two words need six m and a space, more than the six allowed, so each word gets
// a line and keeps its space. With room for two, "報酬。一緒" can't take the full stop on its first
// line, so 酬 moves down with it.
TEST(TextTest, BreaksLinesWhereEachScriptAllowsIt) {
  Stage stage;
  const struct {
    const char* name;
    const char* text;
    int letters;
    const char* lines;
  } cases[] = {
      {"words", "mmm mmm mmm", 6, "mmm |mmm |mmm"},
      {"told breaks", "m\nm\n\nm", 9, "m|m||m"},
      {"a word too long", "mmmmmmm", 3, "mmm|mmm|m"},
      {"Korean in words", "우리는 함께 간다", 5, "우리는 |함께 간다"},
      {"Japanese between phrases", "シーズンが終わると、報酬が", 7, "シーズンが|終わると、|報酬が"},
      {"an ending is no phrase", "また挑みましょう", 6, "また|挑みましょう"},
      {"nor a single kanji", "毒（毎ターンの攻撃力", 6, "毒|（毎ターンの|攻撃力"},
      {"nor one with its ending", "また傷ついた敵ほど", 5, "また|傷ついた|敵ほど"},
      {"nor the verb behind its noun", "対象を後退する。", 6, "対象を|後退する。"},
      {"unless that is too long", "ログアウトしました。", 8, "ログアウト|しました。"},
      {"nor the particle behind a number", "攻撃力の5%で攻撃", 6, "攻撃力の|5%で攻撃"},
      {"but after a comma any word is one", "終わるまでに、できるだけ", 8, "終わるまでに、|できるだけ"},
      {"so Chinese", "重新啟動遊戲", 5, "重新啟動|遊戲"},
      {"nor its last sign", "找到一个符文。", 6, "找到一个|符文。"},
      {"nor a word that the rules lack", "持续三回合内", 4, "持续三|回合内"},
      {"a phrase too long", "キャンディショップで", 4, "キャン|ディ|ショップ|で"},  // small kana stay with theirs
      {"no line begins with a full stop", "報酬。一緒", 2, "報|酬。|一緒"},
      {"nor ends with an opening bracket", "報酬「一緒」", 3, "報酬|「一|緒」"},
      {"letters of two units", "😀😀😀報酬が", 5, "😀😀😀|報酬が"},
  };
  for (const auto& c : cases) EXPECT_EQ(Broken(c.text, c.letters), c.lines) << c.name;
}

TEST(TextTest, AHugeTextWithoutAPauseIsBrokenSoon) {
  Stage stage;
  std::string text;
  for (int i = 0; i < 200'000; ++i) text += "漢";
  // All letters are equally wide: 200,000 at 100 to a line make 2000 lines, with 1999 bars between
  // them.
  EXPECT_EQ(std::ranges::count(Broken(text, 100), '|'), 1999);
}

// A mark without its partner, or with a value that can't be read, stays in the text as it was
// written. Crossed pairs both hold up to their own end, so c and d in the fourth row are bold and
// transparent.
TEST(TextTest, ReadsMarks) {
  const struct {
    const char* text;
    const char* visible;
  } cases[] = {
      {"a<b>b</b>c", "a*bc"},
      {"<color=#ff000000>a<b>b</b></color>c", ".a.*bc"},
      {"<color=red>a</color><size=30>b</size>", "ab"},
      {"ab<b><color=#482E1700>cd</b></color><color=#482E1700>e</color>", "ab.*c.*d.e"},  // crossed
      {"a<b>b", "a<b>b"},                                                                // without its partner
      {"a</b>", "a</b>"},
      {"<color=#12>a</color>", "<color=#12>a</color>"},
      {"1 < 2 <i>x</i> <", "1 < 2 <i>x</i> <"},
  };
  for (const auto& c : cases) EXPECT_EQ(Visible(c.text), c.visible) << c.text;
}

TEST(TextTest, BothKindsOfMeasuringAgree) {
  Stage stage;
  Text* text = stage.Put<Text>("text", {0, 0, 100, 100});
  text->SetText("Hello world, hello");
  stage.Step();
  const float width = text->PreferredWidth(), height = text->PreferredHeight();
  EXPECT_GT(width, 100);
  // The whole line is wider than the 100 pixels of the element, so a height above one and a half
  // sizes shows that the text was measured as wrapped.
  EXPECT_GT(height, float(text->Size()) * 1.5f);
  stage.canvas->Get<Canvas>()->SetScaleFactor(2);
  // Preferred sizes stay in canvas units when the scale doubles, while MeasureWidth and
  // MeasureHeight follow the scale and are halved to compare.
  EXPECT_NEAR(text->PreferredWidth(), width, width * 0.03f);
  EXPECT_NEAR(text->MeasureWidth("Hello world, hello", {100, 100}) / 2, width, width * 0.03f);
  EXPECT_NEAR(text->MeasureHeight("Hello world, hello", {100, 100}) / 2, text->PreferredHeight(), 0.01f);
  EXPECT_EQ(text->LineCount("one\ntwo", 500), 2);

  // At exactly its preferred width a text stays on one line.
  text->object->SetWidth(text->PreferredWidth());
  EXPECT_EQ(text->LineCount(text->GetText(), text->object->Size().x), 1);
}

TEST(TextTest, NoLastWordStandsAloneBelowACentredText) {
  Stage stage;
  Text* text = stage.Put<Text>("text", {0, 0, 200, 80});
  text->SetText("mm mm mm mm mm mm");
  // One pixel less than the preferred width is enough to force a second line.
  text->object->SetWidth(text->PreferredWidth() - 1);
  const auto lastLine = [text] {
    std::vector<Rect> lines;
    text->AreasOf(0, int(text->GetText().size()), lines);
    EXPECT_EQ(lines.size(), 2U);
    return lines.back().width / lines.front().width;
  };
  EXPECT_GT(lastLine(), 0.8f);
  text->SetAlignment(TextAnchor::UpperLeft);
  // Filled from the left, five words stand above one: 2 m against 10 m and four spaces is below a
  // fifth. Centred, the words are shared out more evenly.
  EXPECT_LT(lastLine(), 0.25f);
}

TEST(TextTest, BestFitFillsTheRectangle) {
  Stage stage;
  Text* text = stage.Put<Text>("text", {0, 0, 200, 40});
  text->SetBestFit(true, 10, 60);
  float last = 1000;
  for (const char* content : {"Hi", "Hello there", "Hello there, this is a longer one"}) {
    text->SetText(content);
    float high = 0;
    const Rect area = text->object->Area();
    for (const UiVertex& v : text->Mesh().vertices) {
      EXPECT_GE(v.position.x, area.x - 2) << content;
      EXPECT_LE(v.position.x, area.Right() + 2) << content;
      high = std::max(high, v.position.y);
    }
    // Each content begins with H, so the height of the first letter's quad tells the chosen size,
    // which must not grow as the text gets longer.
    EXPECT_LE(text->Mesh().vertices[1].position.y - text->Mesh().vertices[0].position.y, last) << content;
    last = text->Mesh().vertices[1].position.y - text->Mesh().vertices[0].position.y;
  }
  // The distance between these bounds is more than a 32-bit int can hold, so a search between them
  // must not rely on it.
  text->SetBestFit(true, -2'000'000'000, 2'000'000'000);
  for (const float side : {2.0f, 2000.0f}) {  // no size fits, and all do
    text->object->SetSizeDelta({side, side});
    EXPECT_FALSE(text->Mesh().vertices.empty()) << side;
  }
}

TEST(TextTest, EqualTextCostsNothing) {
  Stage stage;
  Text* text = stage.Put<Text>("text", {0, 0, 200, 40});
  text->SetText("00:59");
  stage.Step();
  const UiVersions before = UiNow();
  text->SetText("00:59");
  EXPECT_EQ(UiNow(), before);
  text->SetText("00:58");
  // A real change must move the versions, or the equality above would prove nothing.
  EXPECT_NE(UiNow(), before);
}
