#include <gtest/gtest.h>

#include <filesystem>

#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Image.h"
#include "engine/Life.h"
#include "engine/ModelView.h"
#include "engine/Object.h"
#include "engine/Rendering.h"
#include "engine/Text.h"
#include "engine/UiRenderer.h"
#include "engine/Window.h"

namespace {
/// Real frames, and what they look like.
class Drawing : public testing::Test {
 protected:
  Drawing() {
    App::Options options;
    options.headless = true;
    options.width = 320;
    options.height = 200;
    EXPECT_TRUE(Window::Open(options));
    canvas = Object::Create("Canvas");
    canvas->Add<Canvas>();
  }
  ~Drawing() override {
    Life::EndAll();
    Window::Close();
  }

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
    App::Step(1.0f / 60);
    const std::string file = std::string(BUILD_FOLDER "/pictures/") + (name ? name : "drawing") + ".png";
    std::filesystem::create_directories(BUILD_FOLDER "/pictures");
    ASSERT_TRUE(App::SaveFrame(file));
    picture = Texture::Decode(Files::Read(file).value(), file, true);
  }
  std::string At(int x, int y) const {
    const std::uint32_t color = PackColor(picture->PixelAt(x, y));
    char text[16];
    std::snprintf(text, sizeof text, "%02x%02x%02x", color & 255, color >> 8 & 255, color >> 16 & 255);
    return text;
  }

  Object* canvas;
  Ref<Texture> picture;
};

TEST_F(Drawing, Gallery) {
  Window::Resize(1138, 640);
  Paint({0, 0, 1138, 640}, Color::Bytes(0x202a44ff));
  int y = 590;
  for (const int size : {12, 14, 16, 18, 22, 28, 40}) {
    y -= size + 16;
    Text* text = Write({20, float(y), 1100, float(size + 12)},
                       "Hamburgefonstiv 0123 영웅을 모아라 勇者よ、集え 英雄集结 ★ ⚔ ❤️ 🗡️🛡️🔥👑😀 AVATAR To", size);
    text->SetAlignment(TextAnchor::MiddleLeft);
  }
  Text* bold = Write({20, 200, 1100, 40}, "Bold: 영웅을 모아라 勇者よ Attack 1,234", 22);
  bold->SetBold(true);
  bold->SetAlignment(TextAnchor::MiddleLeft);
  Paint({20, 20, 1100, 160}, Colors::white);
  for (int i = 0; i < 4; ++i) {
    Text* dark = Write({40, 140.0f - 35 * float(i), 1000, 34}, "Dark on light: 전투 시작 The quick brown fox", 13 + i * 3,
                       Color::Bytes(0x202a44ff));
    dark->SetAlignment(TextAnchor::MiddleLeft);
  }
  Draw("gallery");
}
TEST_F(Drawing, Faces) {
  Window::Resize(1138, 640);
  Paint({0, 0, 1138, 640}, Color::Bytes(0x202a44ff));
  int y = 600;
  for (const char* family : {"NanumGothic", "NanumBarunGothic", "NanumSquare", "NanumSquareRound"})
    for (const int size : {14, 18, 24}) {
      y -= size + 16;
      for (int bold = 0; bold < 2; ++bold) {
        Text* text = Write({20 + 560.0f * float(bold), float(y), 560, float(size + 12)},
                           "Hero 0123 영웅을 모아라 勇者よ 英雄集结 Attack", size);
        text->SetFont(Font::Create(family, family));
        text->SetWraps(false);
        text->SetBold(bold);
        text->SetAlignment(TextAnchor::MiddleLeft);
      }
    }
  Draw("faces");
}
}  // namespace
