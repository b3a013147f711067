#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/objects/Component.h"

enum class TextAnchor;

/// Values by name for a shader. An unknown value is harmless and is kept.
class Material final : public Asset {
 public:
  static Ref<Material> Create(std::string_view shader, std::string name = {});
  Ref<Material> Copy() const;
  const std::string& Shader() const { return shader_; }
  void SetShader(std::string_view name);
  float GetFloat(std::string_view name) const;
  void SetFloat(std::string_view name, float value);
  Color GetColor(std::string_view name) const;
  void SetColor(std::string_view name, Color value);
  Texture* GetTexture(std::string_view name) const;
  void SetTexture(std::string_view name, Texture* texture);
  bool Has(std::string_view name) const;
  Texture* MainTexture() const { return GetTexture("_MainTex"); }
  void SetMainTexture(Texture* texture) { SetTexture("_MainTex", texture); }
  /// The sprite's part of its texture.
  void SetMainSprite(const Sprite* sprite);
  Vec2 textureScale{1, 1}, textureOffset;
  /// Another number after each change of its shader or a value, and never that of another material.
  std::uint32_t Version() const { return version_; }

 private:
  struct Property {
    std::string name;
    float number = 0;
    Color color;
    Ref<Texture> texture;
  };
  Property* Find(std::string_view name) const;
  Property& FindOrAdd(std::string_view name);
  void Changed();
  std::string shader_;
  std::vector<Property> properties_;
  std::uint32_t version_ = 0;
};

class Mesh final : public Asset {
 public:
  struct Vertex {
    Vec3 position, normal;
    Vec2 uv;
    Color color;
  };
  std::vector<Vertex> vertices;
  std::vector<std::uint32_t> indices;
  struct Part {
    std::uint32_t first = 0, count = 0;  // indices, one part a material
  };
  std::vector<Part> parts;
  void Changed();  // after writing the lists
  /// The corners of the box that holds all of it.
  struct Extent {
    Vec3 low, high;
  };
  const Extent& Bounding() const;
  std::uint32_t Version() const { return version_; }  // another number after each change, never that of another mesh
  Vec3 Middle() const;
  static Ref<Mesh> Plane(float width, float depth);
  static Ref<Mesh> Hexagon(float radius, float height);
  static Ref<Mesh> Disc(float radius, float height, int sides = 40);
  static Ref<Mesh> Box(Vec3 size);
  static Ref<Mesh> Card(float width, float height);  // upright, standing on its lower edge
  ~Mesh() override;

 private:
  friend class SceneRenderer;
  struct MeshBuffers* buffers_ = nullptr;
  mutable std::optional<Extent> extent_;
  std::uint32_t version_ = NextVersion();
  static std::uint32_t NextVersion();
};

/// Anything the scene draws through cameras.
class Renderer : public Component {
 public:
  const std::vector<Ref<Material>>& SharedMaterials() const { return materials_; }
  void SetSharedMaterials(std::vector<Ref<Material>> materials) {
    materials_ = std::move(materials);
    ownsFirst_ = false;
  }
  Material* SharedMaterial() const { return materials_.empty() ? nullptr : materials_[0].Get(); }
  void SetSharedMaterial(Material* material);
  /// A private copy, made when first asked for.
  Material* OwnMaterial();
  int sortingOrder = 0;
  bool castsShadows = true, receivesShadows = true;  // kept for who asks: no shadows are drawn
  void Describe(Fields& f) override;
  void OnEnable() override;
  void OnDisable() override;

 protected:
  std::vector<Ref<Material>> materials_;
  bool ownsFirst_ = false;
};

class MeshRenderer : public Renderer {
 public:
  Ref<Mesh> mesh;
  int lightmap = -1;                         // the one of the scene that lies on it, by the mesh's own uv
  Vec2 lightmapScale{1, 1}, lightmapOffset;  // its part of that light map
  void Describe(Fields& f) override;
};

/// A flat sprite standing in the scene.
class SpriteRenderer : public Renderer {
 public:
  Ref<Sprite> sprite;
  Color color;
  float pixelsPerUnit = 100;
  void Describe(Fields& f) override;
};

/// Text standing in the scene, in lines.
class WorldText : public Renderer {
 public:
  std::string text;
  float size = 1;     // height of its letters in the world
  TextAnchor anchor;  // which point of the text stands at the object; its lines are aligned to that side
  Color color;
  WorldText();
  void Describe(Fields& f) override;
};

/// Turns its object towards the camera each frame.
class Billboard : public Component {
 public:
  bool upright = false;
  void OnLateFrame() override;
  void Describe(Fields& f) override;
};

class Light : public Component {
 public:
  Color color;
  float intensity = 1;
  void Describe(Fields& f) override;
  void OnEnable() override;
  void OnDisable() override;
};

namespace Lighting {
Color Ambient();
void SetAmbient(Color color);
/// Baked light: a surface is as bright as its light map says, gray leaving it as it is.
struct Lightmap {
  Ref<Texture> light, direction;  // the direction is kept for who asks; drawing takes the light alone
};
const std::vector<Lightmap>& Lightmaps();
void SetLightmaps(std::vector<Lightmap> maps);
}  // namespace Lighting
