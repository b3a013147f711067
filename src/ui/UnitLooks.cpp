/*
 * Reads and writes the "_Bright" colour and "_RimPower" strength of a unit's material. Each access
 * tests the pointer first and then whether the material still exists, so callers may pass one that
 * was destroyed.
 */
#include "ui/UnitLooks.h"

#include "engine/drawing/Rendering.h"

Color UnitLooks::GetMaterialColor(const Material* sMaterial) {
  return sMaterial && sMaterial->Exists() ? sMaterial->GetColor("_Bright") : Colors::white;
}
void UnitLooks::SetMaterialColor(Material* sMaterial, Color sColor) {
  if (sMaterial && sMaterial->Exists()) sMaterial->SetColor("_Bright", sColor);
}
float UnitLooks::GetDamageMaterialPower(const Material* sMaterial) {
  return sMaterial && sMaterial->Exists() ? sMaterial->GetFloat("_RimPower") : 0;
}
void UnitLooks::SetDamageMaterialPower(Material* sMaterial, float nPower) {
  if (sMaterial && sMaterial->Exists()) sMaterial->SetFloat("_RimPower", nPower);
}
