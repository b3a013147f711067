/*
 * Times the loot effects over a defeated unit. Each of the three components starts a countdown
 * when it is enabled and hides its object at the end, so showing an object again is what restarts
 * it. The group hands the amounts of a drop to its piles, and a closing pile passes its own amount
 * on to SkillEffectManager.
 */
#include "battle/view/scene/FX_VFX_Resource.h"

#include "battle/model/PlayerManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(FX_VFX_Resource);
REGISTER_COMPONENT(FX_VFX_Resource_Group);
REGISTER_COMPONENT(FX_VFX_Resource_Get);

// --- A pile

void FX_VFX_Resource::OnEnable() { Start(CloseLater()); }
Routine FX_VFX_Resource::CloseLater() {
  co_await Seconds(VFXDeActiveTime);
  Close();
}
void FX_VFX_Resource::Close() {
  // The pile is handed over while it is still active and is hidden afterwards.
  if (SkillEffectManager* effects = SkillEffectManager::GetInstance())
    effects->ResouceGetEffect(sGetEffect, object, nAmount);
  Sound::Play("DROP_up");
  UtilFunction::SetActiveObject(object, false);
}
void FX_VFX_Resource::Describe(Fields& f) { FIELDS(f, VFXDeActiveTime, sGetEffect); }

// --- All piles of a drop

void FX_VFX_Resource_Group::OnEnable() { Start(CloseLater()); }
Routine FX_VFX_Resource_Group::CloseLater() {
  co_await Seconds(VFXDeActiveTime);
  Close();
}
void FX_VFX_Resource_Group::Close() { UtilFunction::SetActiveObject(object, false); }

bool FX_VFX_Resource_Group::ShowPile(std::size_t index, std::int32_t amount) {
  if (FX_VFX_Resource* pile = index < lResource.size() ? lResource[index].Get() : nullptr) {
    UtilFunction::SetActiveObject(pile, amount > 0);
    // Setting the amount after the activation is early enough, because the pile reads it in Close,
    // once its delay has passed.
    pile->nAmount = amount;
  }
  return amount > 0;
}

void FX_VFX_Resource_Group::SetResourceData(const IngameRewardGroupData& sIngameRewaordGroupData) {
  const IngameRewardGroupData& drop = m_sIngameRewaordGroupData = sIngameRewaordGroupData;
  // All three calls run before the test. Placed inside the condition, || would stop at the first
  // filled pile and leave the others unset.
  const bool silver1 = ShowPile(0, drop.nSilver1), silver2 = ShowPile(1, drop.nSilver2),
             silver3 = ShowPile(2, drop.nSilver3);
  if (silver1 || silver2 || silver3) Sound::Play("DROP_coin");
  if (ShowPile(3, drop.nCrystal)) Sound::Play("DROP_crystal");
  if (ShowPile(4, drop.nAP)) Sound::Play("DROP_ap");
}
void FX_VFX_Resource_Group::Describe(Fields& f) { FIELDS(f, VFXDeActiveTime, lResource); }

// --- What was picked up

void FX_VFX_Resource_Get::OnEnable() {
  Awaken();
  Start(HideLater());
}
Routine FX_VFX_Resource_Get::HideLater() {
  co_await Seconds(VFXDeActiveTime);
  object->SetActive(false);
}

void FX_VFX_Resource_Get::SetAmount(std::int32_t nAmount) {
  // The amount is stored even when the text is cleared below, since OnEnable writes the text from
  // it.
  m_nAmount = nAmount;
  if (const PlayerManager* units = PlayerManager::GetInstance(); units && units->m_bDirectCallCheckEndGame)
    DisibleAmount();
  else
    Awaken();
}
void FX_VFX_Resource_Get::Awaken() {
  if (sAmount) sAmount->text = Format("+{0}", m_nAmount);
}
void FX_VFX_Resource_Get::DisibleAmount() {
  if (sAmount) sAmount->text.clear();
}
void FX_VFX_Resource_Get::Describe(Fields& f) {
  FIELDS(f, VFXDeActiveTime);
  OPTIONAL_FIELDS(f, sAmount);
}
