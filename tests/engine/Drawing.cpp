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
    Text* dark = Write({40, 140.0f - 35 * float(i), 1000, 34}, "Dark on light: 전투 시작 The quick brown fox",
                       13 + i * 3, Color::Bytes(0x202a44ff));
    dark->SetAlignment(TextAnchor::MiddleLeft);
  }
  Draw("gallery");
}
TEST_F(Drawing, Board) {
  Window::Resize(1138, 640);
  Object* eye = Object::Create("Camera");
  eye->SetTag("MainCamera");
  eye->SetPosition({0, 7, -9});
  eye->SetAngles({38, 0, 0});
  Camera* camera = eye->Add<Camera>();
  camera->SetBackground(Color::Bytes(0x2a3550ff));
  camera->SetFieldOfView(45);
  Object* sun = Object::Create("Sun");
  sun->SetAngles({55, 30, 0});
  sun->Add<Light>();

  std::vector<std::uint8_t> face(64 * 64 * 4);
  for (int y = 0; y < 64; ++y)
    for (int x = 0; x < 64; ++x) {
      std::uint8_t* p = &face[(y * 64 + x) * 4];
      const bool inside = (x - 32) * (x - 32) + (y - 32) * (y - 32) < 28 * 28;
      p[0] = 240, p[1] = std::uint8_t(120 + y), p[2] = 80, p[3] = inside ? 255 : 0;
    }
  const Ref<Texture> picture = Texture::Create(64, 64, face.data());
  const Ref<Mesh> hex = Mesh::Hexagon(0.98f, 0.2f), disc = Mesh::Disc(0.7f, 0.12f), card = Mesh::Card(1.4f, 1.4f);
  const Ref<Material> grass = Material::Create("Lit"), stone = Material::Create("Lit");
  grass->SetColor("_Color", Color::Bytes(0x6fa06bff));
  stone->SetColor("_Color", Color::Bytes(0x8a93a8ff));
  for (int row = -3; row <= 3; ++row)
    for (int column = -4; column <= 4; ++column) {
      Object* tile = Object::Create("Tile");
      tile->SetPosition({(float(column) + (row & 1 ? 0.5f : 0)) * 1.732f, -0.2f, float(row) * 1.5f});
      MeshRenderer* renderer = tile->Add<MeshRenderer>();
      renderer->mesh = hex;
      renderer->SetSharedMaterial((row + column) % 3 ? grass : stone);
    }
  const char* names[] = {"plain", "rim", "bright", "gray", "emission", "opacity", "outline"};
  for (int i = 0; i < 7; ++i) {
    Object* unit = Object::Create("Unit");
    unit->SetPosition({-5.2f + 1.732f * float(i), 0, 0});
    Ref<Material> skin = Material::Create(i == 3 ? "Gray" : "Lit"), base = Material::Create("Lit");
    base->SetColor("_Color", Color::Bytes(0x4f95f2ff));
    skin->SetMainTexture(picture);
    if (i == 1)
      skin->SetFloat("_RimPower", 1), skin->SetFloat("_RimRange", 1), skin->SetColor("_RimColor", {1, 0.95f, 0.2f});
    if (i == 2) skin->SetColor("_Bright", {0.5f, 0.5f, 0.5f});
    if (i == 4) skin->SetFloat("_EmsPow", 0.6f);
    if (i == 5) skin->SetFloat("_opacity", 0.4f);
    MeshRenderer* foot = unit->Add<MeshRenderer>();
    foot->mesh = disc;
    Object* body = Object::Create("Body", unit);
    body->SetLocalPosition({0, 0.1f, 0});
    body->Add<Billboard>()->upright = false;
    MeshRenderer* look = body->Add<MeshRenderer>();
    look->mesh = card;
    std::vector<Ref<Material>> skins{skin}, bases{base};
    if (i == 6) {
      Ref<Material> outline = Material::Create("Outline");
      outline->SetFloat("_OutlineWidth", 0.06f);
      skins.push_back(outline);
      bases.push_back(outline);
    }
    foot->SetSharedMaterials(bases);
    look->SetSharedMaterials(skins);
    Object* label = Object::Create("Label", unit);
    label->SetLocalPosition({0, 1.8f, 0});
    label->Add<Billboard>();
    WorldText* text = label->Add<WorldText>();
    text->text = names[i];
    text->size = 0.35f;
  }
  Write({20, 600, 500, 30}, "전투 Round 1", 24)->SetAlignment(TextAnchor::MiddleLeft);
  App::Step(0.01f);
  Draw("board");
}
}  // namespace
