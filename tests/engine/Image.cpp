/*
 * Checks the meshes that Image builds, by their area, corner count, texture coordinates and
 * colours, and checks which points of an image take a touch. The tests put images on a Stage and
 * mostly share one small framed sprite, whose clear middle and solid border make stretching and
 * slicing easy to tell apart. The mesh is asked for again after each change, so a stale one would
 * show.
 */
#include "engine/widgets/Image.h"

#include <gtest/gtest.h>

#include "Stage.h"

namespace {
/// 12 × 12 pixels with a border of 4: the middle is clear, the rest is solid.
Ref<Sprite> Frame() {
  std::vector<std::uint8_t> rgba(12 * 12 * 4, 255);
  // Clears the alpha, the last of a pixel's four bytes, in the 4 × 4 pixels of the middle.
  for (int y = 4; y < 8; ++y)
    for (int x = 4; x < 8; ++x) rgba[std::size_t(y * 12 + x) * 4 + 3] = 0;
  return Sprite::Create(Texture::Create(12, 12, rgba.data(), true), {0, 0, 12, 12}, "frame", {4, 4, 4, 4});
}

// Sums the signed area of each group of four corners. Clockwise quads, with y pointing up, count
// as positive and others as negative, so a flipped quad lowers the sum instead of hiding in it.
float AreaOf(const UiMesh& mesh) {
  float area = 0;
  for (std::size_t i = 0; i + 4 <= mesh.vertices.size(); i += 4)
    for (int j = 0; j < 4; ++j) {
      const Vec2 a = mesh.vertices[i + std::size_t(j)].position, b = mesh.vertices[i + std::size_t(j + 1) % 4].position;
      area += (a.y * b.x - a.x * b.y) / 2;
    }
  return area;
}
}  // namespace

TEST(ImageTest, CoversWhatItsTypeSays) {
  Stage stage;
  const Ref<Sprite> frame = Frame();
  Image* image = stage.Put<Image>("image", {0, 0, 100, 50});
  EXPECT_NEAR(AreaOf(image->Mesh()), 5000, 1);  // a plain quad
  image->SetSprite(frame);
  EXPECT_EQ(image->SpriteName(), "frame");
  image->SetType(Image::Type::Sliced);
  // The border cuts the sprite into three by three parts with four corners each.
  EXPECT_EQ(image->Mesh().vertices.size(), 36u);
  EXPECT_NEAR(AreaOf(image->Mesh()), 5000, 1);
  image->SetType(Image::Type::Tiled);
  EXPECT_NEAR(AreaOf(image->Mesh()), 5000, 1);
  image->SetType(Image::Type::Filled);
  image->SetFillAmount(0.3f);
  EXPECT_NEAR(AreaOf(image->Mesh()), 1500, 1);
  image->SetFillAmount(7);
  EXPECT_EQ(image->FillAmount(), 1);
  image->SetFillAmount(0);
  EXPECT_TRUE(image->Mesh().vertices.empty());
  image->SetType(Image::Type::Simple);
  image->SetPreserveAspect(true);
  // The square sprite fits into 100 × 50 as 50 × 50.
  EXPECT_NEAR(AreaOf(image->Mesh()), 2500, 1);
  image->SetNativeSize();
  EXPECT_EQ(image->object->Size(), Vec2(12, 12));
}

TEST(ImageTest, TilesEndAlsoWhereAPlaceIsTooFarToCountInPixels) {
  Stage stage;
  const Ref<Sprite> frame = Frame();
  frame->border = {400, 0, 0, 0};
  // With the pivot in the middle the edges lie near 5e9, where neighbouring floats are 512 apart.
  // Adding a tile of a few pixels there changes nothing, so a loop that waits for the far edge
  // would not end.
  Image* image = stage.Put<Image>("image", {0, 0, 1e10f, 12});
  image->object->SetPivot({0.5f, 0});
  image->SetSprite(frame);
  image->SetType(Image::Type::Tiled);
  EXPECT_LT(image->Mesh().vertices.size(), 1000u);
}

TEST(ImageTest, APaintingIsCutAndNotStretched) {
  Stage stage;
  const Ref<Sprite> square = Frame();
  for (const Vec2 size : {Vec2(100, 50), Vec2(25, 100)}) {
    Image* image = stage.Put<Image>("image", {0, 0, size.x, size.y});
    image->SetSprite(square);
    image->object->Add("CoverEffect");
    const auto& corners = image->Mesh().vertices;
    // Corners 0 and 2 lie opposite each other, so their difference is the part of the sprite that
    // shows. At 100 × 50 that is the full width and half the height; at 25 × 100 it is a quarter
    // of the width and the full height.
    const Vec2 shown = corners[2].uv - corners[0].uv;
    const float longer = std::max(size.x, size.y);
    EXPECT_NEAR(AreaOf(image->Mesh()), size.x * size.y, 1);
    EXPECT_FLOAT_EQ(std::abs(shown.x), size.x / longer);
    EXPECT_FLOAT_EQ(std::abs(shown.y), size.y / longer);
  }
}

TEST(ImageTest, ClearPixelsLetTouchesThrough) {
  Stage stage;
  const Ref<Sprite> frame = Frame();
  Image* image = stage.Put<Image>("image", {0, 0, 100, 50});
  image->SetSprite(frame);
  image->SetAlphaThreshold(0.5f);
  // The sprite is stretched over the image, so (50, 25) falls on the clear pixel (6, 6), and x =
  // 10 falls on column 1, in the solid border.
  EXPECT_FALSE(image->Hits({50, 25}));
  EXPECT_TRUE(image->Hits({10, 25}));
  image->SetType(Image::Type::Sliced);  // the border keeps its 4 pixels
  EXPECT_FALSE(image->Hits({10, 25}));
  EXPECT_TRUE(image->Hits({3, 25}));
}

TEST(ImageTest, EffectsChangeTheFinishedMesh) {
  Stage stage;
  Image* image = stage.Put<Image>("image", {0, 0, 100, 50});
  image->SetColor({1, 1, 1, 0.5f});
  EXPECT_EQ(image->Mesh().vertices.size(), 4u);
  auto* outline = image->object->Add<OutlineEffect>();
  outline->color = Colors::red;
  outline->OnFieldsSet();
  const UiMesh& mesh = image->Mesh();
  // Four copies for the outline and the image itself, with four corners each. The image comes
  // last, from corner 16, and so lies on top of its outline.
  ASSERT_EQ(mesh.vertices.size(), 20u);
  EXPECT_EQ(mesh.vertices[0].color, PackColor({1, 0, 0, 0.5f}));  // as clear as what casts it
  EXPECT_EQ(mesh.vertices[16].color, PackColor({1, 1, 1, 0.5f}));
  outline->SetEnabled(false);
  EXPECT_EQ(image->Mesh().vertices.size(), 4u);
  image->object->Add<GradientEffect>()->SetColors(Colors::black, Colors::white);
  // The second colour goes to corner 0 and the first to corner 1, both with the image's own half
  // alpha.
  EXPECT_EQ(image->Mesh().vertices[0].color, PackColor({1, 1, 1, 0.5f}));
  EXPECT_EQ(image->Mesh().vertices[1].color, PackColor({0, 0, 0, 0.5f}));
}
