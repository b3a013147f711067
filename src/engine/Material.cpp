/*
 * Keeps a material's properties in one list searched by name, where each entry has room for a
 * number, a colour and a texture at once. Setters add a missing entry; getters add none and give
 * 0, a default colour or null.
 */
#include "engine/Rendering.h"

Ref<Material> Material::Create(std::string_view shader, std::string name) {
  Material* material = new Material;
  material->shader_ = shader;
  material->SetName(std::move(name));
  return material;
}

Ref<Material> Material::Copy() const {
  // The copy gets its own list, so setting a property on one leaves the other as it was.
  Ref<Material> copy = Create(shader_, Name());
  copy->properties_ = properties_;
  copy->textureScale = textureScale;
  copy->textureOffset = textureOffset;
  return copy;
}

Material::Property* Material::Find(std::string_view name) const {
  for (const Property& property : properties_)
    if (property.name == name) return const_cast<Property*>(&property);
  return nullptr;
}

Material::Property& Material::FindOrAdd(std::string_view name) {
  if (Property* found = Find(name)) return *found;
  // After SetColor("x", c) on a new name, Has("x") is true and GetFloat("x") gives 0.
  return properties_.emplace_back(Property{std::string(name), 0, {}, nullptr});
}

bool Material::Has(std::string_view name) const { return Find(name) != nullptr; }

float Material::GetFloat(std::string_view name) const {
  const Property* found = Find(name);
  return found ? found->number : 0;
}
void Material::SetFloat(std::string_view name, float value) { FindOrAdd(name).number = value; }

Color Material::GetColor(std::string_view name) const {
  const Property* found = Find(name);
  return found ? found->color : Color();
}
void Material::SetColor(std::string_view name, Color value) { FindOrAdd(name).color = value; }

Texture* Material::GetTexture(std::string_view name) const {
  const Property* found = Find(name);
  return found ? found->texture.Get() : nullptr;
}
void Material::SetTexture(std::string_view name, Texture* texture) { FindOrAdd(name).texture = texture; }
