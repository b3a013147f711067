/*
 * Draws frames in a window without a screen, saves them to a file, decodes that file and compares
 * single pixels as hex text such as "ff0000". The first fixture opens the window with one canvas,
 * and tests place elements there, call Draw and then ask At, which reads the picture of the latest
 * Draw. The second fixture adds a camera and boxes, so that both the menus and the scene behind
 * them can be checked. Pixels count from the lower left corner. Two tests make random changes from
 * fixed seeds, so a failing run can be repeated.
 */
#include <SDL.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>
#include <functional>
#include <tuple>
#include <utility>

#include "engine/assets/Content.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "engine/drawing/Surface.h"
#include "engine/drawing/UiRenderer.h"
#include "engine/objects/App.h"
#include "engine/objects/Life.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Text.h"
#include "support/LogLines.h"

namespace {
/// Real frames, and what they look like.
class Drawing : public testing::Test {
 protected:
  Drawing() {
    App::Options options;
    options.headless = true;
    options.width = 320;
    options.height = 200;
    // The ASSERT macros return from the function they stand in, which a constructor doesn't allow,
    // so this is an EXPECT.
    EXPECT_TRUE(Window::Open(options));
    canvas = Object::Create("Canvas");
    canvas->Add<Canvas>();
  }
  // Objects end while the window is still open. The other order would leave them to end without
  // it.
  ~Drawing() override {
    Life::EndAll();
    Window::Close();
    Files::Delete(file);
  }

  // Anchors and pivot at the lower left make the anchored position the distance from the parent's
  // lower left corner, and make the size delta the plain size. Without a parent the element goes
  // into whatever canvas points to at that moment, so tests redirect Place, Paint and Write by
  // assigning canvas.
  Object* Place(Rect pixels, Object* parent = nullptr) {
    Object* made = Object::Create("Element", parent ? parent : canvas);
    made->MakeUi();
    made->SetAnchors({0, 0}, {0, 0});
    made->SetPivot({0, 0});
    made->SetSizeDelta(pixels.Size());
    made->SetAnchoredPosition({pixels.x, pixels.y});
    return made;
  }
  Image* Paint(Rect pixels, Color color, Object* parent = nullptr) {
    Image* image = Place(pixels, parent)->Add<Image>();
    image->SetColor(color);
    return image;
  }
  Text* Write(Rect pixels, const char* text, int size, Color color = Colors::white) {
    Text* written = Place(pixels)->Add<Text>();
    written->SetText(text);
    written->SetSize(size);
    written->SetColor(color);
    return written;
  }
  /// Draws a frame and takes it for the pixels below.
  void Draw(const char* name = nullptr) {
    // Changes made by a test reach the picture only through this step. It passes a sixtieth of a
    // second, so two calls of Draw are also two frames for whatever moves with time.
    App::Step(1.0f / 60);
    // The pixels take the way through a real file, so saving and decoding are tested along with
    // the drawing. The assertions work here because Draw returns nothing.
    ASSERT_TRUE(App::SaveFrame(file));
    picture = Texture::Decode(Files::Read(file).value(), file, true);
    // A name leaves a second copy in the build folder for a person to look at. The tests don't
    // read it.
    if (!name) return;
    std::filesystem::create_directories(BUILD_FOLDER "/pictures");
    ASSERT_TRUE(App::SaveFrame(std::string(BUILD_FOLDER "/pictures/") + name + ".png"));
  }
  // Red is in the lowest byte of the packed color and is printed first, so opaque blue reads
  // "0000ff". Alpha is left out: a clear pixel can't be told from an opaque one of the same color.
  std::string At(int x, int y) const {
    const std::uint32_t color = PackColor(picture->PixelAt(x, y));
    char text[16];
    std::snprintf(text, sizeof text, "%02x%02x%02x", color & 255, color >> 8 & 255, color >> 16 & 255);
    return text;
  }

  Object* canvas;
  /// Of the last frame. Another run of these tests may be under way.
  const std::string file = testing::TempDir() + "drawing-" + std::to_string(getpid()) + ".png";
  Ref<Texture> picture;
};

TEST_F(Drawing, LaterSiblingsLieInFrontAndAlphaMixes) {
  Paint({0, 0, 320, 200}, Colors::blue);
  Image* red = Paint({10, 10, 40, 40}, Colors::red);
  // Its position counts from the corner of the red parent at (10, 10), so green covers 15 to 25
  // and is what (20, 20) shows.
  Paint({5, 5, 10, 10}, Colors::green, red->object);
  // Covers 30 to 70 and so lies half over red, which ends at 50, and half over blue. Half white
  // over red gives ff8080 at (49, 49), over blue 8080ff at (60, 60).
  Paint({30, 30, 40, 40}, Colors::white.WithAlpha(0.5f));
  Draw();
  EXPECT_EQ(At(5, 5), "0000ff");
  EXPECT_EQ(At(10, 10), "ff0000");  // the lowest left pixel of the rectangle
  EXPECT_EQ(At(9, 10), "0000ff");
  EXPECT_EQ(At(49, 49), "ff8080");
  EXPECT_EQ(At(50, 10), "0000ff");
  EXPECT_EQ(At(20, 20), "00ff00");
  EXPECT_EQ(At(60, 60), "8080ff");
}

TEST_F(Drawing, CanvasesLieInTheirSortingOrder) {
  const auto add = [&](int order, Color color, float x) {
    // Assigning the member sends the following Paint into the new canvas. The one of the fixture
    // stays empty.
    canvas = Object::Create("Canvas");
    Canvas* added = canvas->Add<Canvas>();
    added->SetSortingOrder(order);
    Paint({x, 0, 100, 100}, color);
    return added;
  };
  // Red covers 0 to 100, green 50 to 150 and blue 100 to 200, so x = 75 shows who wins between red
  // and green, and x = 125 between green and blue.
  add(5, Colors::red, 0);
  Canvas* green = add(3, Colors::green, 50);
  add(3, Colors::blue, 100);
  Draw();
  EXPECT_EQ(At(75, 50), "ff0000");
  EXPECT_EQ(At(125, 50), "0000ff");  // the later of equals
  green->SetSortingOrder(9);
  Draw();
  EXPECT_EQ(At(75, 50), "00ff00");

  // A canvas below another follows the tree, unless it has an order of its own; the alpha of groups reaches it.
  green->object->Add<CanvasGroup>()->SetAlpha(0.5f);
  Object* outer = green->object;
  canvas = Object::Create("Inner", outer);
  canvas->MakeUi();
  canvas->Stretch();
  Canvas* inner = canvas->Add<Canvas>();
  Paint({0, 0, 40, 40}, Colors::white);
  outer->Child(1)->SetAsFirstSibling();
  Draw();
  // The green image begins at x = 50, so here the white square meets the red canvas. It is drawn
  // with its parent at order 9, before red at 5, and the group's alpha of a half mixes the two.
  EXPECT_EQ(At(20, 20), "ff8080");
  inner->SetOverridesSorting(true);
  // With an order of its own, 1, the inner canvas falls behind the opaque red one at 5, though its
  // parent is still at 9.
  inner->SetSortingOrder(1);
  Draw();
  EXPECT_EQ(At(20, 20), "ff0000");
}

TEST_F(Drawing, MasksCutWhatLiesOutside) {
  struct Case {
    const char* name;
    float angle;
    bool seen[4];  // left of the mask, within it, in its upper left corner, within the inner mask only
  };
  for (const Case& c :
       {Case{"upright", 0, {false, true, true, false}}, Case{"turned", 45, {false, true, false, false}}}) {
    Object* outer = Place({100, 50, 100, 100});
    // The pivot moves to the middle so that the mask turns about its center. The position must
    // follow: (150, 100) keeps it at 100 to 200 across and 50 to 150 up.
    outer->SetPivot({0.5f, 0.5f});
    outer->SetAnchoredPosition({150, 100});
    outer->Add<RectMask>();
    // On the screen this mask reaches from x = 100 to 180, narrower than the outer one but taller.
    // The picture in it covers 0 to 300, so what is missing has been cut by a mask.
    Object* inner = Place({0, 0, 80, 200}, outer);
    inner->Add<RectMask>();
    Paint({-100, -50, 300, 200}, Colors::white, inner);
    outer->SetLocalAngles({0, 0, c.angle});
    Draw();
    EXPECT_EQ(At(75, 100) == "ffffff", c.seen[0]) << c.name;
    EXPECT_EQ(At(150, 100) == "ffffff", c.seen[1]) << c.name;
    // The point lies 47 left of and 47 above the center. Upright that is inside the half width of
    // 50. Turned by 45 degrees the mask is a diamond reaching 70.7 along the axes, and 47 + 47 is
    // beyond it.
    EXPECT_EQ(At(103, 147) == "ffffff", c.seen[2]) << c.name;
    // Upright, x = 190 is within the outer mask but beyond the inner edge at 180. Turned, the 40
    // to the right of the center become 28.3 along the mask's own x axis, which is 78.3 from its
    // left edge and just within the 80 of the inner mask. Hence the exception for the angle.
    EXPECT_EQ(At(190, 100) == "ffffff", c.seen[3] || c.angle != 0) << c.name;
    // Gone at once, or the picture of the first case would still stand in the frame of the second.
    Object::DestroyNow(outer);
  }
}

TEST_F(Drawing, TextIsTheSameWhereverItStands) {
  const auto shot = [&](float x, float y) {
    Text* text = Write({x, y, 200, 30}, "영웅 Hero 12", 16);
    text->SetAlignment(TextAnchor::MiddleLeft);
    Draw();
    std::string pixels;
    // The window read here is fixed at (20, 20), whatever x and y are. A text that was moved by
    // even one pixel would give another string.
    for (int row = 0; row < 30; ++row)
      for (int column = 0; column < 120; ++column) pixels += At(20 + column, 20 + row);
    Object::DestroyNow(text->object);
    return pixels;
  };
  const std::string whole = shot(20, 20);
  EXPECT_NE(whole.find("ffffff"), std::string::npos) << "no full white in a text of thin lines: it is blurred";
  // Both offsets round to (20, 20), from above and from below. Equal strings mean that glyphs land
  // on whole pixels instead of being smeared over two.
  EXPECT_EQ(whole, shot(20.3f, 20.3f));
  EXPECT_EQ(whole, shot(19.7f, 20.1f));
}

TEST_F(Drawing, EveryScriptHasGlyphs) {
  const Ref<Font> font = Font::Create("Test", "NanumGothic");
  struct Case {
    char32_t letter;
    bool colored;
  };
  for (const Case& c : {Case{'A', false},
                        {U'영', false},
                        {U'あ', false},
                        {U'勇', false},
                        {U'结', false},
                        {U'★', false},
                        {U'é', false},
                        {U'🔥', true},
                        {U'⚔', true}}) {
    for (const bool bold : {false, true}) {
      const Font::Glyph& glyph = font->GlyphOf(c.letter, 20, bold);
      EXPECT_TRUE(glyph.texture) << std::hex << int(c.letter);
      // Bounds around the size of 20: wide enough for the narrowest letter and the widest picture
      // in the list, but not for a glyph left at some other size.
      EXPECT_GT(glyph.advance, 5);
      EXPECT_LT(glyph.advance, 28);
      EXPECT_EQ(glyph.colored, c.colored) << std::hex << int(c.letter);
    }
  }
  // A space moves the pen but has nothing to draw, so no texture is right for it.
  EXPECT_FALSE(font->GlyphOf(U' ', 20).texture);
  // This is the variation selector that may follow a symbol to ask for its colored form. It must
  // take no room in a line.
  EXPECT_EQ(font->GlyphOf(U'\uFE0F', 20).advance, 0);
  EXPECT_GT(font->GlyphOf(U'W', 100000).advance, 0);  // held to what a page can take
}

TEST_F(Drawing, AnUnchangedFrameIsNotPutTogetherAgain) {
  Image* image = Paint({0, 0, 50, 50}, Colors::red);
  Write({60, 0, 200, 40}, "Text", 20);
  Draw();
  const int before = UiRenderer::BuildCount();
  // Five frames without a change must leave the count alone. This would fail if drawing itself
  // marked something as changed.
  for (int i = 0; i < 5; ++i) App::Step(1.0f / 60);
  EXPECT_EQ(UiRenderer::BuildCount(), before);
  image->SetColor(Colors::green);
  Draw();
  // Exactly one more: the new color is noticed, and neither the frame nor its saving causes a
  // second build.
  EXPECT_EQ(UiRenderer::BuildCount(), before + 1);
  EXPECT_EQ(At(10, 10), "00ff00");
  // The element is anchored to the lower left, so its pixels stay where they were while the
  // picture grows.
  Window::Resize(400, 300);
  Draw();
  EXPECT_EQ(picture->Width(), 400);
  EXPECT_EQ(At(10, 10), "00ff00");
}

/// Changes of all kinds at random places, several at once. After each of them the frame must look as if it had been
/// drawn as a whole.
TEST_F(Drawing, DrawingOnlyWhatChangedLeavesNoTraces) {
  // A second canvas above the first, so that changes also happen beneath things that themselves
  // stay as they are.
  Object* const upper = Object::Create("Upper");
  upper->Add<Canvas>()->SetSortingOrder(1);
  // One material for every graphic that takes it, so a change of its shader alters several places
  // of the frame at once.
  const Ref<Material> material = Material::Create("Lit");
  const auto paint = [](std::uint8_t red) {
    const std::uint8_t rgba[] = {red, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 0};
    return Texture::Create(2, 2, rgba);
  };
  // The first two parents are the lasting canvases. The groups, masks and canvases made later are
  // appended behind them and cut off again after each seed.
  std::vector<Ref<Object>> parents{canvas, upper}, all;
  // The upper end of an integer range is excluded, so the size of the list is a fitting bound. The
  // list must not be empty.
  const auto any = [](const std::vector<Ref<Object>>& of) { return of[std::size_t(Random::Range(0, int(of.size())))]; };
  // Steps of a quarter pixel, with the upper end excluded: quarter(0, 2) gives 0 to 1.75. Edges
  // therefore often fall between pixels, where a changed area that is rounded too tightly would
  // leave a trace.
  const auto quarter = [](int from, int to) { return float(Random::Range(from * 4, to * 4)) / 4; };
  const auto color = [] {
    // Values below zero are raised to it, so about one color in five (0.3 of 1.6) is fully clear.
    // Such elements draw nothing until their color changes.
    return Color(Random::Value(), Random::Value(), Random::Value(), std::max(0.0f, Random::Range(-0.3f, 1.3f)));
  };
  const auto make = [&] {
    // One in five covers the whole frame of 320 by 200 and hides or tints what lies behind it.
    const bool isWide = Random::Range(0, 5) == 0;
    const Rect area =
        isWide ? Rect{0, 0, 320, 200} : Rect{quarter(-50, 300), quarter(-50, 200), quarter(1, 100), quarter(1, 80)};
    Object* const made = Place(area, any(parents));
    // Listed before the kind is chosen, since most branches return early and every element must be
    // found for changes and for the clearing up.
    all.emplace_back(made);
    switch (Random::Range(0, 7)) {
      case 0: made->Add<Text>()->SetText("Hero 영웅"); return;
      case 1: made->Add<RawImage>()->SetTexture(paint(255)); return;
      case 2: made->Add<CanvasGroup>(); break;
      case 3: made->Add<RectMask>(); break;
      case 4: made->Add<Canvas>(); break;
      default: made->Add<Image>()->SetColor(color()); return;
    }
    // Reached only by groups, masks and canvases. Later elements may be placed in them, so the
    // tree grows several levels deep.
    parents.emplace_back(made);
  };
  const std::function<void(Object&)> changes[] = {
      [&](Object& o) { o.SetAnchoredPosition({quarter(-100, 320), quarter(-100, 200)}); },
      [&](Object& o) { o.SetAnchoredPosition(o.AnchoredPosition() + Vec2(quarter(-2, 3), quarter(-2, 3))); },
      [&](Object& o) { o.SetLocalAngles({0, 0, float(Random::Range(0, 4) * 30)}); },
      [&](Object& o) { o.SetPivot({quarter(0, 2), quarter(0, 2)}); },
      [&](Object& o) { o.SetSizeDelta({quarter(1, 200), quarter(1, 150)}); },
      [&](Object& o) { o.SetActive(!o.Active()); },
      [&](Object& o) { o.SetAsLastSibling(); },
      [&](Object& o) { o.SetAsFirstSibling(); },
      [&](Object& o) { o.SetActive(true); },
      [&](Object& o) {
        // A parent from within the element's own branch is passed over, as it would close the tree
        // into a loop. Local values are kept, so the element usually jumps on the screen.
        if (Object* parent = any(parents); !parent->IsBelow(&o)) o.SetParent(parent, Keep::LocalValues);
      },
      [&](Object& o) {
        if (auto* graphic = o.Get<Graphic>()) graphic->SetColor(color());
      },
      [&](Object& o) {
        // Switches between no material and the shared one, which also decides whether the next
        // shader change reaches this graphic.
        if (auto* graphic = o.Get<Graphic>()) graphic->SetMaterial(graphic->GetMaterial() ? nullptr : material.Get());
      },
      [&](Object& o) {
        // Components are switched one by one, so an object may have its picture on while its mask
        // or group is off.
        for (Component* component : o.Components()) component->SetEnabled(!component->Enabled());
      },
      [&](Object& o) {
        if (auto* text = o.Get<Text>()) text->SetText(std::to_string(Random::Range(0, 1000)));
      },
      [&](Object& o) {
        if (auto* group = o.Get<CanvasGroup>()) group->SetAlpha(Random::Value());
      },
      [&](Object& o) {
        auto* const inner = o.Get<Canvas>();
        if (!inner) return;
        inner->SetOverridesSorting(Random::Range(0, 2) == 0);
        inner->SetSortingOrder(Random::Range(-2, 3));
      },
      [&](Object& o) {  // the new picture may get the memory of the old one
        auto* const image = o.Get<RawImage>();
        if (!image) return;
        // The image lets go of its texture first. Otherwise it would still be in use when the
        // unused ones are released.
        image->SetTexture(nullptr);
        Assets::ReleaseUnused();
        image->SetTexture(paint(std::uint8_t(Random::Range(0, 256))));
      },
      [&](Object&) { material->SetShader(material->Shader() == "Gray" ? "Lit" : "Gray"); },
      [&](Object&) { Window::Resize(Random::Range(300, 340), 200); },
  };
  for (int seed = 0; seed < 20; ++seed) {
    // Seeding here makes the objects and changes of a seed the same in every run. The shader of
    // the material and the width of the window carry over from the seed before.
    Random::Seed(std::uint64_t(seed));
    for (int i = 0; i < 20; ++i) make();
    for (int step = 0; step < 40; ++step) {
      // Zero to three changes. Steps with none check that a frame stays right when nothing
      // happened, those with several that changes don't hide one another.
      for (int count = Random::Range(0, 4); count-- > 0;)
        changes[std::size_t(Random::Range(0, int(std::size(changes))))](*any(all));
      App::Step(1.0f / 60);
      // True as soon as an expectation has failed anywhere in this test, also during the step.
      // Stopping here names the seed and step at which it first happened.
      ASSERT_FALSE(HasFailure()) << "seed " << seed << ", step " << step;
    }
    // Destroying a parent takes its children along, and their references then turn empty. That is
    // why each is tested first.
    for (const Ref<Object>& made : all)
      if (made) Object::DestroyNow(made);
    all.clear();
    parents.resize(2);
  }
}

TEST_F(Drawing, PicturesKeepTheirRowsAndDamagedOnesAreNone) {
  const std::uint8_t rgba[] = {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 0};
  // The first row is the lower one: red and green below, blue and a clear white above. Drawn at 40
  // by 40, each pixel becomes a square of 20.
  const Ref<Texture> texture = Texture::Create(2, 2, rgba, true);
  RawImage* raw = Place({0, 0, 40, 40})->Add<RawImage>();
  raw->SetTexture(texture);
  Draw();
  EXPECT_EQ(At(3, 3), "ff0000");
  EXPECT_EQ(At(36, 3), "00ff00");
  EXPECT_EQ(At(3, 36), "0000ff");
  EXPECT_EQ(At(39, 39), "000000");  // clear
  // Takes the right column only, green below and clear above. The points count from 0 to 1 within
  // the sprite, so 0.2 up meets green and 0.8 the clear pixel.
  const Ref<Sprite> sprite = Sprite::Create(texture, {1, 0, 1, 2}, "right", {});
  EXPECT_EQ(sprite->AlphaAt({0.5f, 0.2f}), 1);
  EXPECT_EQ(sprite->AlphaAt({0.5f, 0.8f}), 0);
  // The last frame serves as a sound PNG, from which the damaged ones below are made.
  std::string png = Files::Read(file).value();
  EXPECT_FALSE(Texture::Decode("no picture", "a.png"));
  EXPECT_FALSE(Texture::Decode("", "empty.png"));
  EXPECT_FALSE(Texture::Decode(std::string_view(png).substr(0, png.size() / 2), "half.png"));
  // The first 33 bytes are the signature of 8 and the header chunk of 25. What follows announces
  // four bytes of data that never come.
  EXPECT_FALSE(Texture::Decode(png.substr(0, 33) + std::string("\0\0\0\4gAMA", 8), "note.png")) << "ends in a note";
  EXPECT_FALSE(Texture::Decode("\xff\xd8<svg width='8' height='8'/>", "drawn.jpg")) << "it might tell any size";
  std::string late = png;
  // A chunk of 20 bytes, put where the header has to stand: length, name, eight bytes of data and
  // a checksum. Its data falls on bytes 16 to 23, where the size normally is, and would read as 1
  // by 1.
  late.insert(8, std::string("\0\0\0\10abCd\0\0\0\1\0\0\0\1....", 20));
  EXPECT_FALSE(Texture::Decode(late, "late.png")) << "behind this chunk it might tell any size";
  // Byte 16 is the highest of the four bytes of the width, so this adds 1 << 24. The copy with the
  // additional chunk was taken before, and keeps the true width.
  png[16] = 1;  // sixteen million pixels wide, it says
  EXPECT_FALSE(Texture::Decode(png, "huge.png"));
  // Now all four bytes of the width are zero. Decoding in the background has to refuse this at
  // once, as a texture handed out here would be waited for.
  png.replace(16, 4, 4, '\0');
  EXPECT_FALSE(Texture::DecodeMeanwhile(png, "narrow.png")) << "it would never come";
}

TEST_F(Drawing, AHugePictureIsNotDecodedWhateverStandsBeforeItsSize) {
  // A JPEG frame header for 30000 by 30000 pixels (0x7530) in three components. The lengths are
  // given because the text contains zero bytes, at which a plain literal would end.
  const std::string start = "\xff\xd8", size("\xff\xc0\0\x11\x08\x75\x30\x75\x30\3", 10);
  for (const std::string& before :
       {std::string(), std::string("\xff\xe0\0\4ab", 6), std::string("\xff\xff"), std::string("\xff\xd0")}) {
    LogLines log;
    EXPECT_FALSE(Texture::Decode(start + before + size + std::string(20, '\1'), "a.jpg"));
    EXPECT_EQ(log.Take(), std::vector<std::string>{"Picture a.jpg is too large"});
  }
  // A progressive picture of 4096 by 4096 in one component. Here it is not the size alone that
  // makes the work.
  std::string passes = start + std::string("\xff\xc2\0\x0b\x08\x10\0\x10\0\1\1\x11\0", 13);
  // A scan takes ten bytes in the file, but a decoder goes over the whole picture for it. A
  // thousand of them make a file of some ten kilobytes cost as much as a thousand pictures.
  for (int i = 0; i < 1000; ++i) passes += std::string("\xff\xda\0\x08\1\1\0\1\x3f\0", 10);
  LogLines log;
  EXPECT_FALSE(Texture::Decode(passes + "\xff\xd9", "passes.jpg"));
  EXPECT_EQ(log.Take(), std::vector<std::string>{"Picture passes.jpg is too large"});
}

TEST_F(Drawing, AFadeDarkensWhatStandsBelowIt) {
  Paint({0, 0, 320, 200}, Colors::white);
  Image* below = Paint({0, 0, 320, 200}, Colors::red);
  Image* fade = Paint({0, 0, 320, 200}, Colors::black.WithAlpha(0.9f));
  Paint({100, 100, 50, 50}, Colors::green);
  // A first frame with the old colors, so that those below are drawn as changes to it.
  Draw();
  for (const auto& [alpha, color, seen] :
       {std::tuple{0.8f, Colors::red, "330000"}, {0.4f, Colors::red, "990000"}, {0.4f, Colors::blue, "000099"}}) {
    fade->SetAlpha(alpha);
    below->SetColor(color);
    Draw();
    EXPECT_EQ(At(10, 10), seen);
    // Green lies in front of the fade and keeps its full color.
    EXPECT_EQ(At(120, 120), "00ff00");
  }
}

TEST_F(Drawing, PicturesOfTheContentComeWhileFramesGoOn) {
  Paint({0, 0, 320, 200}, Colors::blue);
  Draw();
  const std::string png = Files::Read(file).value();
  const Ref<Texture> whole = Texture::DecodeMeanwhile(png, "whole");
  // Half of the data still begins with a whole header, so the damage only shows once the pixels
  // are decoded.
  const Ref<Texture> damaged = Texture::DecodeMeanwhile(std::string_view(png).substr(0, png.size() / 2), "damaged");
  // The size is known before the pixels are, so a layout can already count on it.
  EXPECT_EQ(whole->Width(), 320);
  EXPECT_TRUE(Texture::AnyOnItsWay());
  Paint({0, 0, 320, 200}, Colors::black);
  RawImage* raw = Place({0, 0, 40, 40})->Add<RawImage>();
  raw->SetTexture(whole);
  Place({50, 0, 40, 40})->Add<RawImage>()->SetTexture(damaged);
  // This one frame has to show the finished picture. The next test turns waiting off and gets its
  // pictures over several frames.
  Draw();
  EXPECT_EQ(At(20, 20), "0000ff");
  // A picture that fails leaves the black behind it as it was.
  EXPECT_EQ(At(70, 20), "000000");
}

TEST_F(Drawing, AWindowTakesOneLargePictureAFrameAndSmallOnesAtOnce) {
  const auto load = [&](int side, int left) {
    // Writes a white square to the file that Draw uses as well. It is read back at once, before
    // the next frame overwrites it.
    Surface::Save({side, side, std::vector<std::uint8_t>(std::size_t(side) * side * 4, 255)}, file);
    const Ref<Texture> texture = Texture::DecodeMeanwhile(Files::Read(file).value(), "white");
    Place({float(left), 0, 10, 10})->Add<RawImage>()->SetTexture(texture);
  };
  Paint({0, 0, 320, 200}, Colors::black);
  Draw();
  Texture::LetFramesWait(false);
  load(64, 100);
  Draw();
  EXPECT_EQ(At(105, 5), "ffffff");

  // Three large pictures asked for together, 20 pixels apart so that each can be watched by a
  // pixel of its own.
  for (const int left : {0, 20, 40}) load(640, left);
  for (int shown = 0; shown < 3;) {
    // Ends the loop with a failure if nothing is on its way any more while fewer than three are
    // shown. Otherwise it would run forever.
    ASSERT_TRUE(Texture::AnyOnItsWay()) << "a picture that has come is not shown";
    Draw();
    const int now = (At(5, 5) == "ffffff") + (At(25, 5) == "ffffff") + (At(45, 5) == "ffffff");
    // Compares with the count of the frame before: one new picture at most, and none is fine while
    // decoding goes on.
    EXPECT_LE(now - std::exchange(shown, now), 1);
  }
  EXPECT_FALSE(Texture::AnyOnItsWay());
}

TEST_F(Drawing, CamerasConvertPointsAlsoWhileOff) {
  Object* eye = Object::Create("Eye");
  Camera* camera = eye->Add<Camera>();
  eye->SetPosition({1, 2, -10});
  // The object is off for the whole test, so conversions can't rely on anything prepared while
  // drawing.
  eye->SetActive(false);
  struct Case {
    const char* name;
    bool orthographic;
    float yaw;
    Vec3 world, screen;
  };
  // About 5.77. The camera still has its field of view of 60 degrees, half of which lies above the
  // middle. The right edge is 1.6 times as far, as the window is 320 by 200.
  const float side = 10 * std::tan(30 * 3.14159265f / 180);  // half the height seen 10 away
  for (const Case& c : {Case{"middle", false, 0, {1, 2, 0}, {160, 100, 10}},
                        {"top", false, 0, {1, 2 + side, 0}, {160, 200, 10}},
                        {"right edge", false, 0, {1 + side * 1.6f, 2, 0}, {320, 100, 10}},
                        {"turned right", false, 90, {11, 2, -10}, {160, 100, 10}},
                        {"without perspective", true, 0, {1, -3, 50}, {160, 0, 60}}}) {
    camera->SetOrthographic(c.orthographic);
    eye->SetAngles({0, c.yaw, 0});
    const Vec3 screen = camera->WorldToScreen(c.world);
    EXPECT_NEAR(screen.x, c.screen.x, 0.01f) << c.name;
    EXPECT_NEAR(screen.y, c.screen.y, 0.01f) << c.name;
    EXPECT_NEAR(screen.z, c.screen.z, 0.01f) << c.name;
    EXPECT_LT((camera->ScreenToWorld(screen) - c.world).Length(), 0.001f) << c.name;
    // What is drawn lies where the conversion says.
    const Vec3 clip = (camera->Projection() * camera->View()).Project(c.world);
    // Clip coordinates run from -1 to 1, so adding 1 and multiplying by half the width gives
    // pixels. The height works alike with 100.
    EXPECT_NEAR((clip.x + 1) * 160, c.screen.x, 0.01f) << c.name;
    EXPECT_NEAR((clip.y + 1) * 100, c.screen.y, 0.01f) << c.name;
  }
}

TEST_F(Drawing, SizesThatComeAndGoDontFillTheMemory) {
  const Ref<Font> font = Font::Create("Test", "NanumGothic");
  Text* text = Write({20, 20, 200, 60}, "영웅", 40);
  Draw();
  const std::string before = At(40, 50);
  // Two hundred sizes of eleven letters. Kept together they would pile up, while the text on the
  // screen needs just one size.
  for (int size = 100; size < 300; ++size) {
    font->Prepare("ABCDEFG가나다라", size);
    App::Step(0.01f);
  }
  EXPECT_LT(Assets::TotalBytes(), 40u << 20);
  Draw();
  EXPECT_EQ(At(40, 50), before);  // what is shown stays
  // The added space changes nothing to be seen but makes the text new, so its glyphs must be found
  // or made again.
  text->SetText("영웅 ");
  Draw();
  EXPECT_EQ(At(40, 50), before);
}

TEST_F(Drawing, WindowEventsReachTheInput) {
  // The event starts out zeroed, so a test fills in only what it needs. SDL copies it into its
  // queue, so the local one may end here.
  const auto push = [](SDL_EventType type, auto fill) {
    SDL_Event event{};
    event.type = type;
    fill(event);
    SDL_PushEvent(&event);
  };
  push(SDL_MOUSEBUTTONDOWN, [](SDL_Event& e) {
    e.button.button = SDL_BUTTON_LEFT;
    e.button.x = 30;
    e.button.y = 50;
  });
  // The back key of Android is to arrive as Escape.
  push(SDL_KEYDOWN, [](SDL_Event& e) { e.key.keysym.sym = SDLK_AC_BACK; });
  push(SDL_TEXTINPUT, [](SDL_Event& e) { std::strcpy(e.text.text, "영"); });
  App::Step(0.01f);
  EXPECT_TRUE(Input::PointerDown());
  // SDL counts from the top: 50 down in a window of 200 is 150 up.
  EXPECT_EQ(Input::PointerPosition(), Vec2(30, 150));  // counted from below
  EXPECT_TRUE(Input::KeyDown(Key::Escape));
  ASSERT_FALSE(Input::Typed().empty());
  EXPECT_EQ(Input::Typed().back().text, "영");

  const auto change = [&](SDL_WindowEventID id) {
    push(SDL_WINDOWEVENT, [&](SDL_Event& e) { e.window.event = static_cast<Uint8>(id); });
    // A step after every event, since the queue is read there and the state is asked for right
    // afterwards.
    App::Step(0.01f);
  };
  change(SDL_WINDOWEVENT_FOCUS_LOST);
  EXPECT_FALSE(Device::Paused());
  // No release of the button was ever sent. Losing the focus has to end the press, but doesn't
  // pause as minimizing does.
  EXPECT_FALSE(Input::PointerHeld());
  change(SDL_WINDOWEVENT_MINIMIZED);
  EXPECT_TRUE(Device::Paused());
  change(SDL_WINDOWEVENT_RESTORED);
  EXPECT_FALSE(Device::Paused());
}

/// Boxes before a camera, each with a material of its own.
class SceneDrawing : public Drawing {
 protected:
  SceneDrawing() {
    camera = Object::Create("Camera")->Add<Camera>();
    camera->object->SetPosition({0, 0, -10});
    camera->SetBackground({0, 0, 1});
    camera->SetOrthographic(true);  // 32 pixels a unit
    // Half the height in units: 100 pixels / 3.125 = 32. A box at x = -4 therefore has its middle
    // at 160 - 128 = 32 and reaches 16 pixels to either side.
    camera->SetOrthographicSize(3.125f);
  }
  // The material is made anew for each box, so values set on the returned one change no other box.
  // The object itself isn't returned, so tests that need it look it up.
  Material* Stand(Vec3 position, Color color, const char* shader = "Unlit") {
    MeshRenderer* renderer = Object::Create("Box")->Add<MeshRenderer>();
    renderer->object->SetPosition(position);
    renderer->mesh = Mesh::Box({1, 1, 1});
    renderer->SetSharedMaterial(Material::Create(shader));
    renderer->SharedMaterial()->SetColor("_Color", color);
    return renderer->SharedMaterial();
  }
  Camera* camera;
};

TEST_F(SceneDrawing, MaterialsHonourTheirValues) {
  Stand({-4, 0, 0}, Colors::red);
  // Reaches from pixel 29 to 61 while the red one ends at 48. At 58 it is seen, and where they
  // overlap the nearer red wins, although green was made later.
  Stand({-3.6f, 0, 5}, Colors::green);  // behind
  // Multiplies the color: half, a quarter and all of white come out as 80, 40 and ff.
  Stand({-2, 0, 0}, Colors::white)->SetColor("_Bright", {0.5f, 0.25f, 1});
  // Half red over the blue background gives 80007f.
  Stand({-0.5f, 0, 0}, Colors::red)->SetFloat("_opacity", 0.5f);
  Material* flash = Stand({1, 0, 0}, Colors::black);
  flash->SetFloat("_RimPower", 1);
  flash->SetFloat("_RimRange", 1);
  flash->SetColor("_RimColor", Colors::yellow);
  // A value the shader has no use for must not disturb the others.
  flash->SetFloat("_NobodyKnowsThis", 3);
  Stand({2.5f, 0, 0}, Colors::yellow, "Blank");
  Stand({4, 0, 0}, Colors::red, "Gray");
  Draw();
  EXPECT_EQ(At(160 - 128, 100), "ff0000");
  EXPECT_EQ(At(160 - 102, 100), "00ff00");  // what looks out behind the red one
  EXPECT_EQ(At(160 - 64, 100), "8040ff");
  EXPECT_EQ(At(160 - 16, 100), "80007f");
  EXPECT_NE(At(160 + 32, 100), "000000");
  EXPECT_EQ(At(160 + 80, 100), "0000ff");
  const std::string gray = At(160 + 128, 100);
  EXPECT_NE(gray, "000000");
  // Gray has equal red and blue, so the first two digits are compared with the last two.
  EXPECT_EQ(gray.substr(0, 2), gray.substr(4));
}

TEST_F(SceneDrawing, MeshesAndMaterialsComeFromFiles) {
  const auto read = [](const std::type_info& type, const char* file, const char* text) {
    // The type and the ending of the file name pick the reader. The text is handed over directly,
    // so no file has to exist.
    return Content::FindReader(type, file)(text, file);
  };
  MeshRenderer* renderer = Object::Create("Tile")->Add<MeshRenderer>();
  renderer->mesh = static_cast<Mesh*>(read(typeid(Mesh), "tile.mesh", "<Mesh shape='box' size='1,1,1'/>"));
  renderer->SetSharedMaterial(static_cast<Material*>(
      read(typeid(Material), "a.material", "<Material shader='Unlit' _Color='#ff0000' _opacity='1'/>")));
  Draw();
  EXPECT_EQ(At(160, 100), "ff0000");
  // The box is 32 pixels wide, so 20 from the middle is already beside it.
  EXPECT_EQ(At(180, 100), "0000ff");
  renderer->mesh = static_cast<Mesh*>(read(typeid(Mesh), "a.model", "<Model><Box/><Shade/></Model>"));
  renderer->SetSharedMaterials({});
  Draw();
  EXPECT_EQ(At(180, 100), "0000ff") << "no part has a material";
  // An unknown shape, a missing size and a text that breaks off each yield nothing instead of a
  // half-made thing.
  EXPECT_FALSE(read(typeid(Mesh), "b.mesh", "<Mesh shape='heart' size='1,1'/>"));
  EXPECT_FALSE(read(typeid(Mesh), "c.mesh", "<Mesh shape='box'/>"));
  EXPECT_FALSE(read(typeid(Material), "d.material", "<Material"));
}

TEST_F(SceneDrawing, NoSmallFileMakesAHugeModelOrALongDrawing) {
  const auto read = [](const std::type_info& type, const char* file, std::string text, const char* part, int times) {
    // Makes the closing tag from the opening one: "<Model>" becomes "</Model>".
    const std::string end = "</" + text.substr(1);
    while (times-- > 0) text += part;
    return Ref<Thing>(Content::FindReader(type, file)(text + end, file));
  };
  const Ref<Thing> model = read(typeid(Mesh), "a.model", "<Model>", "<Field cells='500'/>", 500);
  // The limit has to hold for the model as a whole. A bound on each of the 500 parts alone could
  // still add up to far more.
  EXPECT_LT(static_cast<Mesh*>(model.Get())->vertices.size(), 1'000'000);
  // Too many parts don't make the pattern fail. It must still come, and soon.
  EXPECT_TRUE(read(typeid(Texture), "a.pattern", "<Pattern>", "<Clouds/>", 30'000));
}

TEST_F(SceneDrawing, NoNumberInAFileTakesLongOrMuchMemory) {
  const auto read = [](const std::type_info& type, const char* file, const char* text) {
    return Content::FindReader(type, file)(text, file);
  };
  const Ref<Mesh> mesh = static_cast<Mesh*>(
      read(typeid(Mesh), "a.model", "<Model><Cone sides='2000000000'/><Field cells='2000000000'/></Model>"));
  // Excessive numbers are held to a bound instead of refusing the file, so there is a mesh to
  // count.
  EXPECT_LT(mesh->vertices.size(), 300'000);
  const Ref<Texture> pattern = static_cast<Texture*>(
      read(typeid(Texture), "a.pattern", R"(<Pattern> <Clouds cells="1e9,1e9"/> <Stones cells="2000000000"/>
      <Strokes count="2000000000" length="1e30" width="2000000000"/> </Pattern>)"));
  EXPECT_TRUE(pattern);
}

TEST_F(SceneDrawing, TextStandsAtItsAnchor) {
  WorldText* text = Object::Create("Text")->Add<WorldText>();
  text->text = "█\n█";  // two full blocks
  text->size = 1;
  struct Case {
    TextAnchor anchor;
    int x, y;
  };
  for (const Case& c : {Case{TextAnchor::UpperLeft, 1, -1}, Case{TextAnchor::LowerRight, -1, 1},
                        Case{TextAnchor::UpperRight, -1, -1}}) {
    // The text stands at the origin, pixel (160, 100), and grows away from the anchor: with
    // UpperLeft to the right and down, hence the signs 1 and -1. The other two points are mirrored
    // across and must stay blue.
    text->anchor = c.anchor;
    Draw();
    EXPECT_EQ(At(160 + c.x * 10, 100 + c.y * 20), "ffffff");
    EXPECT_EQ(At(160 - c.x * 10, 100 + c.y * 20), "0000ff");
    EXPECT_EQ(At(160 + c.x * 10, 100 - c.y * 20), "0000ff");
  }
}

TEST_F(SceneDrawing, CamerasDrawTheirLayersByDepthBelowTheScreen) {
  Stand({0, 0, 0}, Colors::red);
  MeshRenderer* effect = FindObject("Box")->Get<MeshRenderer>();
  effect->object->SetLayer(Layers::Find("SkillEffect"));
  // An unknown name adds no layer to the mask and does no harm. The box is in another layer than
  // Default, so this camera passes it over.
  camera->SetLayerMask(Layers::Mask({"Default", "no such layer"}));
  Draw();
  EXPECT_EQ(At(160, 100), "0000ff");

  Camera* second = Object::Create("Second")->Add<Camera>();
  second->SetDepth(1);
  // Clears depth but not color, so the background of the first camera remains around the box.
  second->SetClearMode(Camera::Clear::Depth);
  second->SetOrthographic(true);
  second->object->SetPosition({0, 0, -10});
  Draw();
  EXPECT_EQ(At(160, 100), "ff0000");
  EXPECT_EQ(At(10, 100), "0000ff");

  Object* board = Object::Create("Board");
  Canvas* through = board->Add<Canvas>();
  through->SetMode(Canvas::Mode::ThroughCamera);
  // The box is 10 away from the camera and the canvas 50, so the canvas fills the frame behind it.
  through->SetPlaneDistance(50);
  through->SetCamera(second);
  canvas = board;
  Paint({0, 0, 320, 200}, Colors::white);
  Draw();
  EXPECT_EQ(At(160, 100), "ff0000");  // the box stands before the canvas
  EXPECT_EQ(At(0, 0), "ffffff");
  EXPECT_EQ(At(319, 199), "ffffff");
}

/// As with the menus above: whatever moves, turns or changes its looks, the frame looks as if drawn as a whole.
TEST_F(SceneDrawing, DrawingOnlyWhatChangedLeavesNoTraces) {
  camera->SetOrthographic(false);
  camera->SetFieldOfView(35);
  Light* const light = Object::Create("Sun")->Add<Light>();
  Object* const hud = Object::Create("Hud");
  Canvas* const through = hud->Add<Canvas>();
  through->SetMode(Canvas::Mode::ThroughCamera);
  // Nearer than the places of the boxes, which are 8 to 19 away from the camera, so the elements
  // of this canvas lie before them.
  through->SetPlaneDistance(6);
  through->SetCamera(camera);
  const std::uint8_t rgba[] = {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 0};
  const Ref<Texture> texture = Texture::Create(2, 2, rgba);
  const char* const shaders[] = {"Lit", "Unlit", "Additive", "Gray", "Outline", "Blank"};
  std::vector<Ref<Object>> all;
  const auto color = [] {
    // Values above 1 are cut to it, so more than half of the colors are opaque and the rest at
    // least 0.3.
    return Color(Random::Value(), Random::Value(), Random::Value(), std::min(1.0f, Random::Range(0.3f, 2.0f)));
  };
  const auto place = [] {
    return Vec3{Random::Range(-4.0f, 4.0f), Random::Range(-3.0f, 3.0f), Random::Range(-2.0f, 9.0f)};
  };
  const auto make = [&] {
    // Two of eight kinds are flat elements, one on the screen and one through the camera, one is a
    // text and five are boxes, the first of them textured.
    const int kind = Random::Range(0, 8);
    if (kind < 2) {
      all.emplace_back(
          Paint({Random::Range(0.0f, 250.0f), Random::Range(0.0f, 150.0f), 60, 40}, color(), kind ? hud : nullptr)
              ->object);
    } else if (kind == 2) {
      WorldText* const text = Object::Create("Text")->Add<WorldText>();
      text->text = "Hero";
      all.emplace_back(text->object);
    } else {
      Material* const material = Stand(place(), color(), shaders[Random::Range(0, int(std::size(shaders)))]);
      if (kind == 3) material->SetMainTexture(texture);
      // Stand returns just the material, so the box is taken as the last renderer found, which
      // must be the newest.
      all.emplace_back(FindAllInScenes<MeshRenderer>().back()->object);
    }
  };
  const auto materialOf = [](Object& o) {
    const auto* renderer = o.Get<MeshRenderer>();
    return renderer ? renderer->SharedMaterial() : nullptr;
  };
  const std::function<void(Object&)> changes[] = {
      [&](Object& o) {
        if (!o.IsUi()) o.SetPosition(place());
      },
      [&](Object& o) { o.SetLocalPosition(o.LocalPosition() + Vec3(Random::Range(-0.02f, 0.02f), 0.01f, 0)); },
      [&](Object& o) { o.SetLocalAngles({Random::Range(0.0f, 90.0f), 30, 0}); },
      [&](Object& o) { o.SetActive(!o.Active()); },
      [&](Object& o) {
        if (Material* m = materialOf(o)) m->SetColor("_Color", color());
      },
      [&](Object& o) {
        if (Material* m = materialOf(o)) m->SetFloat("_OutlineWidth", Random::Range(0.0f, 0.3f));
      },
      [&](Object& o) {
        if (Material* m = materialOf(o)) m->SetShader(shaders[Random::Range(0, int(std::size(shaders)))]);
      },
      [&](Object& o) {
        if (auto* text = o.Get<WorldText>()) text->text = std::to_string(Random::Range(0, 1000));
      },
      [&](Object& o) {
        if (auto* mesh = o.Get<MeshRenderer>()) mesh->mesh = Mesh::Hexagon(1, Random::Range(0.1f, 2.0f));
      },
      [&](Object& o) {
        // Light, camera and background touch the whole frame, so they change rarely. Otherwise
        // there would hardly be a step in which only a part is drawn anew.
        if (Random::Range(0, 4) == 0) Lighting::SetAmbient(color());
        if (Random::Range(0, 4) == 0) light->intensity = Random::Value();
        if (Random::Range(0, 8) == 0) camera->object->SetPosition({Random::Value(), 0, -10});
        if (Random::Range(0, 8) == 0) camera->SetBackground(color());
        if (o.IsUi()) o.SetSizeDelta({320, 200});
      },
  };
  for (int seed = 0; seed < 10; ++seed) {
    Random::Seed(std::uint64_t(seed));
    for (int i = 0; i < 15; ++i) make();
    for (int step = 0; step < 40; ++step) {
      // Nothing is destroyed before the steps are over, so every reference in the list can be
      // followed.
      for (int count = Random::Range(0, 4); count-- > 0;)
        changes[std::size_t(Random::Range(0, int(std::size(changes))))](
            *all[std::size_t(Random::Range(0, int(all.size())))]);
      App::Step(1.0f / 60);
      ASSERT_FALSE(HasFailure()) << "seed " << seed << ", step " << step;
    }
    for (const Ref<Object>& made : all)
      if (made) Object::DestroyNow(made);
    all.clear();
  }
  // The ambient light belongs to no object of the test and so is set back by hand.
  Lighting::SetAmbient(Colors::white);
}

/// What has smooth edges and what hasn't share their depth.
TEST_F(SceneDrawing, EdgesMayBecomeSmoothAndPlainAgain) {
  constexpr int plain = 1, smooth = 3;  // in software, too
  Stand({3, 0, 0}, Colors::red);
  const Ref<Object> model = Object::Create("Hero");
  MeshRenderer* const look = Object::Create("Body", model)->Add<MeshRenderer>();
  look->mesh = Mesh::Box({1, 1, 1});
  look->SetSharedMaterial(Material::Create("Unlit"));
  look->SharedMaterial()->SetColor("_Color", Colors::green);
  // Off, so the camera of the scene doesn't draw it. The view shows a copy.
  model->SetActive(false);
  ModelView* const view = Place({})->Add<ModelView>();
  view->SetTemplate(model);
  // Goes up, down and up again, so both changes of quality happen with a view that has already
  // been drawn.
  for (const int quality : {plain, smooth, plain, smooth})
    for (const float side : {700.0f, 60.0f}) {  // small views are smooth at any quality
      Device::SetQualityLevel(quality);
      // Keeps the middle of the view at (40, 40) for either size, so one pixel serves for both.
      view->object->SetAnchoredPosition({40 - side / 2, 40 - side / 2});
      view->object->SetSizeDelta({side, side});
      Draw();
      EXPECT_EQ(At(40, 40), "00ff00") << "quality " << quality << ", " << side;
      // The large view reaches from -310 to 390 and covers the frame, so the red box of the scene
      // can be asked for only beside the small one.
      if (side < 100) EXPECT_EQ(At(160 + 96, 100), "ff0000") << "quality " << quality;
    }
}

TEST_F(SceneDrawing, AViewShowsACopyOfItsTemplate) {
  const Ref<Object> model = Object::Create("Hero");
  Object* body = Object::Create("Body", model);
  MeshRenderer* look = body->Add<MeshRenderer>();
  look->mesh = Mesh::Box({1, 1, 1});
  look->SetSharedMaterial(Material::Create("Unlit"));
  look->SharedMaterial()->SetColor("_Color", Colors::green);
  model->SetActive(false);
  body->Add<ModelView>()->SetTemplate(model);  // which would show itself in itself
  ModelView* view = Place({10, 10, 60, 60})->Add<ModelView>();
  Draw();
  // A view without a template shows nothing, so the background is seen.
  EXPECT_EQ(At(40, 40), "0000ff");
  view->SetTemplate(model);
  ASSERT_TRUE(view->Model());
  EXPECT_EQ(view->Model()->Name(), "Hero");
  App::Step(0.01f);
  Draw();
  EXPECT_EQ(At(40, 40), "00ff00");
  // Two pixels inside the upper left corner of the view, which reaches from 10 to 70.
  EXPECT_EQ(At(12, 68), "0000ff");    // clear around the model
  EXPECT_EQ(At(160, 100), "0000ff");  // and nowhere else
  // This reference doesn't keep the copy alive. It turns empty when hiding has destroyed the copy,
  // at the latest after the next step.
  const Ref<Object> copy = view->Model();
  view->Hide();
  App::Step(0.01f);
  EXPECT_FALSE(copy);
  view->Show();
  // The model is there again right after Show, without a frame in between.
  EXPECT_TRUE(view->Model());
}
}  // namespace
