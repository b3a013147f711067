/*
 * Reads materials from XML and keeps their properties by name, where one property has room for a
 * number, a colour and a texture. The setters reach it through FindOrAdd and call Changed when a
 * value differs, which gives the material a new version. The getters go through Find and never add
 * anything.
 */
#include <pugixml.hpp>

#include "engine/assets/AssetReader.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/MotionFile.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/UiChanges.h"

// <Material shader="Lit" _Color="#ffcc00" _RimPower="0.5" _MainTex="hero_01"/>: colours, numbers and sprites by the
// names that shaders and game code use.
static const AssetReader readMaterial(typeid(Material), {".material"},
                                      [](std::string_view bytes, const std::string& name) -> Thing* {
                                        const MotionFile file(bytes, name);
                                        pugi::xml_document document;
                                        const pugi::xml_node root = file.Open(document, "Material");
                                        if (!root) return nullptr;
                                        const Ref<Material> material =
                                            Material::Create(root.attribute("shader").as_string("Lit"), name);
                                        for (const pugi::xml_attribute& a : root.attributes()) {
                                          const std::string_view key = a.name(), value = a.value();
                                          float number = 0;
                                          Color color;
                                          if (key == "shader") continue;
                                          // The value decides its kind, in this order: "0.5" is a
                                          // number, "#ffcc00" fails as one and becomes a colour,
                                          // and "hero_01" is neither and names an asset. A texture
                                          // whose name reads as a number or colour would therefore
                                          // not be loaded.
                                          if (SetFieldFromText(FieldTypeOf<float>(), &number, value))
                                            material->SetFloat(key, number);
                                          else if (SetFieldFromText(FieldTypeOf<Color>(), &color, value))
                                            material->SetColor(key, color);
                                          else if (key == "pattern")
                                            material->SetMainTexture(Assets::Load<Texture>(value));
                                          else if (key == "_MainTex")
                                            material->SetMainSprite(Assets::Load<Sprite>(value));
                                          else
                                            material->SetTexture(key, Assets::Load<Texture>(value));
                                        }
                                        return material.Get();
                                      });

Ref<Material> Material::Create(std::string_view shader, std::string name) {
  Material* material = new Material;
  material->shader_ = shader;
  material->SetName(std::move(name));
  material->Changed();
  return material;
}

// Textures are shared with the original, while numbers and colours are the copy's own from here
// on. Its version comes from Create and differs from the original's.
Ref<Material> Material::Copy() const {
  Ref<Material> copy = Create(shader_, Name());
  copy->properties_ = properties_;
  copy->textureScale = textureScale;
  copy->textureOffset = textureOffset;
  return copy;
}

// All materials draw from one counter: if A gets 1 and B gets 2, a change to A makes it 3. So
// equal versions mean the same material in the same state, until 32 bits run over.
void Material::Changed() {
  static std::uint32_t last = 0;
  version_ = ++last;
}

void Material::SetShader(std::string_view name) {
  if (name == shader_) return;
  shader_ = name;
  Changed();
  ++UiNow().looks;  // graphics may have it
}

// Serves the const getters and the setters alike, hence the cast. Null if there is no such
// property.
Material::Property* Material::Find(std::string_view name) const {
  for (const Property& property : properties_)
    if (property.name == name) return const_cast<Property*>(&property);
  return nullptr;
}

// Use the reference at once, since adding another property may move this one. A new property
// counts as a change even if it is then set to its default, because Has answers differently.
Material::Property& Material::FindOrAdd(std::string_view name) {
  if (Property* found = Find(name)) return *found;
  Changed();
  return properties_.emplace_back(Property{std::string(name), 0, {}, nullptr});
}

bool Material::Has(std::string_view name) const { return Find(name) != nullptr; }

// A missing property gives 0, and so does one that was only ever set as a colour or texture; Has
// tells only whether the name exists.
float Material::GetFloat(std::string_view name) const {
  const Property* found = Find(name);
  return found ? found->number : 0;
}
void Material::SetFloat(std::string_view name, float value) {
  float& number = FindOrAdd(name).number;
  // NaN differs from itself, so setting it raises the version each time.
  if (number != value) Changed();
  number = value;
}

Color Material::GetColor(std::string_view name) const {
  const Property* found = Find(name);
  return found ? found->color : Color();
}
void Material::SetColor(std::string_view name, Color value) {
  Color& color = FindOrAdd(name).color;
  if (color != value) Changed();
  color = value;
}

Texture* Material::GetTexture(std::string_view name) const {
  const Property* found = Find(name);
  return found ? found->texture.Get() : nullptr;
}
void Material::SetMainSprite(const Sprite* sprite) {
  Texture* texture = sprite ? sprite->texture.Get() : nullptr;
  SetMainTexture(texture);
  // Set to the whole texture first, which is what remains without a sprite or where a texture
  // without size would make the division below fail.
  textureScale = {1, 1};
  textureOffset = {};
  if (!texture || texture->Width() == 0 || texture->Height() == 0) return;
  const Vec2 size{static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
  // A sprite of 64 by 64 at (128, 0) in a texture of 256 by 256 gets the scale 0.25, 0.25 and the
  // offset 0.5, 0.
  textureScale = {sprite->pixels.width / size.x, sprite->pixels.height / size.y};
  textureOffset = {sprite->pixels.x / size.x, sprite->pixels.y / size.y};
}
// With null the property stays, without a texture, and Has remains true.
void Material::SetTexture(std::string_view name, Texture* texture) {
  Ref<Texture>& now = FindOrAdd(name).texture;
  if (now != texture) Changed();
  now = texture;
}
