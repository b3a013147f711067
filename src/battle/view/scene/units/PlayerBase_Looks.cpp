/*
 * Prepares the model of a unit and changes how it looks in battle, from its materials and flashes
 * to its shadow and effects. OnCreate finds the nodes and records a material for each part in
 * m_MultiSkinnedMesh, and the later methods work on those same parts. The first material of a part
 * carries colour and flash; the second slot holds the outline, the grey or a blank, so these three
 * replace one another. Delayed changes run as routines of the unit, and isEnable keeps flashes and
 * buff effects from starting while it is hidden.
 */
#include <algorithm>

#include "battle/model/BattleMode.h"
#include "battle/model/PlayerBase.h"
#include "battle/view/scene/SpriteCameraFacing.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "battle/view/scene/units/UnitToken.h"
#include "cards/rules/HeroVoice.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerDataVFX.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Particles.h"
#include "engine/objects/Fields.h"
#include "ui/Presentation.h"

REGISTER_COMPONENT(PlayerBase);

namespace {
constexpr Color flashColor{1, 0.95f, 0.2f};
constexpr float outlineWidth = 0.025f;
constexpr int nodeKinds = 4;

// Compares by order, so the child kinds must stay together in the enum, from CHILD_FOOT to
// CHILD_HEAD.
bool IsChildNode(SkillEffectNodeType node) {
  return node >= SkillEffectNodeType::CHILD_FOOT && node <= SkillEffectNodeType::CHILD_HEAD;
}

void LayOver(UnitOutLineData& part, Material* second) {
  if (!part.m_sRenderer) return;
  // The slot is recorded even when second is null, but the renderer then keeps the materials it
  // has.
  part.m_MatList2[1] = second;
  if (part.m_sMaterial && second) part.m_sRenderer->SetSharedMaterials({part.m_sMaterial, second});
}

void ReturnToPool(std::vector<Ref<Object>>& effects) {
  const auto pool = SkillEffectManager::GetInstance();
  // The list is emptied before the loop, so each effect is handed back once. Without a pool the
  // effects are switched off and stay under their present parent.
  for (Object* effect : std::exchange(effects, {})) {
    if (!effect) continue;
    effect->SetActive(false);
    if (pool) effect->SetParent(pool->object);
  }
}
}  // namespace

void UnitOutLineData::Describe(Fields& f) { FIELDS(f, m_sRenderer); }

void PlayerBase::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, m_MultiSkinnedMesh, m_sShadowSimple, lChangeUnitPrefab, lPartTileStatus, PartTouchTile,
                  PartTouchTileRanderer, lPartTouchTileMaterial, WeakPartTouchTile, lRaidBossCutsceneAniEffect);
}

// The order matters: the fixed positions are read from the nodes, and the outline can only be laid
// over parts whose material TakeRenderers has recorded.
void PlayerBase::OnCreate() {
  m_nMoveSpeed = 6;
  m_sUnitAction = (lChangeUnitPrefab.empty() ? object : lChangeUnitPrefab.front().Get())->Find<Animator>();
  m_spriteCameraFacing = object->Find<SpriteCameraFacing>();
  FindNodes(object);
  RecordFixedPositions();
  TakeRenderers();
  SetCurrentTurnOutLineEffect(false);
}

void PlayerBase::OnEnable() { isEnable = true; }

// A flash ends by a routine, and hiding ends the routines.
void PlayerBase::OnDisable() {
  isEnable = false;
  for (const UnitOutLineData& part : m_MultiSkinnedMesh) SetDamageMaterialPower(part.m_sMaterial, 0);
}

void PlayerBase::FindNodes(const Object* model) {
  m_aNode = {model->Find("Node_Foot"), model->Find("Node_Body"), model->Find("Node_Weapon")};
  // The head takes the first of these names that the model has, and the body node when no head is
  // found.
  Ref<Object>& head = m_aNode[static_cast<int>(SkillEffectNodeType::HEAD)];
  for (const char* name : {"Node_Head", "Point_head", "Point Head", "Bip001 Head", "Node_Body"})
    if (!head) head = model->Find(name);
  m_NodeWeaponSecond = model->Find("Node_Weapon2nd");
}

void PlayerBase::TakeRenderers() {
  // Runs from OnCreate and again from Dress; the list is filled only while it is empty, so the
  // second run adds no part twice.
  if (m_MultiSkinnedMesh.empty())
    if (MeshRenderer* first = object->Find<MeshRenderer>()) m_MultiSkinnedMesh.emplace_back().m_sRenderer = first;
  for (UnitOutLineData& part : m_MultiSkinnedMesh) {
    // A part that is skipped here keeps no material of its own, which is why the flashes and
    // LayOver test m_sMaterial.
    if (!part.m_sRenderer || !part.m_sRenderer->SharedMaterial()) continue;
    part.m_MatList2[0] = part.m_sMaterial = part.m_sRenderer->OwnMaterial();
    part.m_sMaterial->SetFloat("_RimPower", 0);
    part.m_sMaterial->SetColor("_RimColor", flashColor);
    if (!part.m_sMaterial->Has("_Bright")) SetMaterialColor(part.m_sMaterial, Colors::white);
  }
}

Object* PlayerBase::Node(SkillEffectNodeType eNodeType) const {
  const auto index = static_cast<std::size_t>(eNodeType);
  // Kinds that lie four apart share a node: index 5 reads entry 1, if it is below the size of
  // m_aNode. An index beyond that, or a node that was not found, gives the unit's own object, so
  // callers get a place in any case.
  Object* node = index < m_aNode.size() ? m_aNode[index % nodeKinds].Get() : nullptr;
  return node ? node : object;
}

Vec3 PlayerBase::NodePosition(SkillEffectNodeType eNodeType) const { return Node(eNodeType)->Position(); }

// Keeps the places as they are at this moment; they do not follow the unit when it moves.
void PlayerBase::RecordFixedPositions() {
  m_UnitFixedFootPos = NodePosition(SkillEffectNodeType::FOOT);
  m_UnitFixedBodyPos = NodePosition(SkillEffectNodeType::BODY);
  m_UnitFixedWeaponPos = NodePosition(SkillEffectNodeType::WEAPON);
}

Vec3 PlayerBase::GetFixedPos(SkillEffectNodeType eNodeType) const {
  // Kinds other than FOOT and WEAPON, the head and the child kinds among them, get the body
  // position.
  return eNodeType == SkillEffectNodeType::FOOT     ? m_UnitFixedFootPos
         : eNodeType == SkillEffectNodeType::WEAPON ? m_UnitFixedWeaponPos
                                                    : m_UnitFixedBodyPos;
}

void PlayerBase::Dress(const DataHero_HeroBaseRow& hero) {
  const stResData_HeroBase& row = hero.excelData;
  m_sSkillSound = UtilFunction::GetHeroVoiceAudioID(row.id, HeroVoiceType::battle_skill);
  m_sDeadSound = UtilFunction::GetHeroVoiceAudioID(row.id, HeroVoiceType::battle_death, row.dead_sound);
  m_sMoveSound = row.move_sound;
  m_nMove_speed_Table_Value = row.move_speed;
  object->SetLocalScale(row.heroscale);
  for (UnitToken* token : object->FindAll<UnitToken>()) {
    token->OfferPicture(row.Heroillust);
    token->ShowSide(m_bPlayerTeam ? UnitToken::Side::Player : UnitToken::Side::Enemy);
  }
  // Comes after the tokens, so that the parts record the materials as the pictures and side
  // colours have left them.
  TakeRenderers();
}

void PlayerBase::ShowPhaseModel(std::int32_t index) {
  // An index outside the list leaves the present model standing, which also covers units without
  // phase models.
  if (index < 0 || index >= std::ssize(lChangeUnitPrefab)) return;
  const Ref<Object>& shown = lChangeUnitPrefab[index];
  for (const Ref<Object>& model : lChangeUnitPrefab) model->SetActive(model == shown);
  m_sUnitAction = shown->Find<Animator>();
  // A model without a body node keeps the nodes found before. The fixed positions are not taken
  // anew in either case.
  if (shown->Find("Node_Body")) FindNodes(shown);
}

void PlayerBase::SetDamageMaterialRange(Flash nType) {
  for (const UnitOutLineData& part : m_MultiSkinnedMesh) {
    if (!part.m_sMaterial || !isEnable) continue;
    if (nType == Flash::Hit) {
      // A hit lights the whole range for 0.2 seconds and then goes dark at once; the other kind
      // starts at full power with half the range and leaves the rest to RimPowerRoutine. Each part
      // gets its own routine.
      Start(SetDamageMaterialRangeRoutine(part.m_sMaterial, 0.2f, 1, 1));
    } else {
      part.m_sMaterial->SetFloat("_RimPower", 1);
      part.m_sMaterial->SetFloat("_RimRange", 0.5f);
      Start(UtilFunction::RimPowerRoutine(part.m_sMaterial, 0, 1, this, 0));
    }
  }
}

// The material is taken by value because the routine still needs it after the wait, when a
// reference to the caller's variable could be gone.
Routine PlayerBase::SetDamageMaterialRangeRoutine(Ref<Material> sMaterial, float nDealyTime, float nRange,
                                                  float nPower) {
  if (!sMaterial) co_return;
  sMaterial->SetFloat("_RimPower", nPower);
  sMaterial->SetFloat("_RimRange", nRange);
  sMaterial->SetColor("_RimColor", flashColor);
  co_await Seconds(nDealyTime);
  SetDamageMaterialPower(sMaterial, 0);
}

// In a raid all units but the boss and its parts wear the outline, and the width that they share switches it.
void PlayerBase::SetCurrentTurnOutLineEffect(bool bEnable) {
  if (m_MultiSkinnedMesh.empty()) return;
  const ResManagerDataVFX& shared = *ResManagerDataVFX::Instance();
  const bool wanted = bEnable && m_bPlayerTeam, inRaid = IsBattleOfMode(AreaModeType::BossRaidDungeon);
  const bool outlined = inRaid ? !IsRaidBoss() && !IsRaidPart() : wanted;
  // Outside of a raid a player's unit with bEnable gets the outline at width 0.025, and other
  // calls give the blank at 0. In a raid an ordinary unit keeps the outline material when bEnable
  // is false, and the width drops to 0 instead.
  Material* second = outlined ? shared.OutLineEffectMaterial : shared.DefaultBlankMaterial;
  // Outside of a raid the widths are set too: the materials outlive the battle.
  if (second) second->SetFloat("_OutlineWidth", (outlined ? wanted : inRaid) ? outlineWidth : 0);
  for (UnitOutLineData& part : m_MultiSkinnedMesh) LayOver(part, second);
}

void PlayerBase::SetGrayColor(bool bEnable) {
  if (IsRaidBoss() || IsRaidPart()) return;
  const ResManagerDataVFX& shared = *ResManagerDataVFX::Instance();
  // The grey sits in the outline's slot, so leaving it means laying the outline or the blank there
  // again.
  if (!bEnable) return SetCurrentTurnOutLineEffect(false);
  // Having no texture of its own, it takes that of the material below it.
  for (UnitOutLineData& part : m_MultiSkinnedMesh) LayOver(part, shared.UnitGrayMaterial);
}

// Hiding remembers just the particles that were active, so that showing does not wake those that
// were already off. A second call to hide finds the first ones inactive and does not list them
// again.
void PlayerBase::SetActiveParticleSystem(bool bEnable) {
  if (!bEnable)
    for (Particles* particles : object->FindAll<Particles>(Search::ActiveOnly)) m_particleSystems.push_back(particles);
  for (Particles* particles : m_particleSystems)
    if (particles) particles->object->SetActive(bEnable);
  if (bEnable) m_particleSystems.clear();
}

void PlayerBase::ShowShadow(bool bEnable) {
  if (m_sShadowSimple) m_sShadowSimple->SetActive(bEnable);
}

Routine PlayerBase::DisibleShadow(float delayTime, bool bEnable) {
  co_await Seconds(delayTime);
  ShowShadow(bEnable);
}

void PlayerBase::ShowBuffEffect(float nDealyTime, const std::string& nKey, SkillEffectNodeType sNodeType) {
  if (nKey.empty() || !isEnable) return;
  // Delays up to 0.01 seconds act within this call, so the effect is there when it returns.
  if (nDealyTime <= 0.01f)
    DirectBuffEffect(nKey, sNodeType);
  else
    Start(BuffEffect(nDealyTime, nKey, sNodeType));
}

// The key is a copy, since the caller's string may be gone when the wait ends.
Routine PlayerBase::BuffEffect(float nDealyTime, std::string nKey, SkillEffectNodeType sNodeType) {
  co_await Seconds(nDealyTime);
  DirectBuffEffect(nKey, sNodeType);
}

void PlayerBase::DirectBuffEffect(const std::string& nKey, SkillEffectNodeType sNodeType) {
  // A key has one effect for each unit: asking again wakes the old one where it hangs, even if
  // sNodeType differs now.
  if (std::ranges::find(m_lBuffEffectManager, nKey, &BuffEffectData::sName) != m_lBuffEffectManager.end())
    return BuffEffectActive(nKey, true);
  const Object* source = ResManager::GetResPrefab(nKey);
  // Nothing is recorded for a missing prefab, so a later call looks for it again.
  if (!source) return;
  // Child kinds hang on their node at scale 1 and move with it; the others hang on the unit itself
  // and keep the prefab's scale.
  Object* effect = Object::Copy(source, IsChildNode(sNodeType) ? Node(sNodeType) : object);
  if (IsChildNode(sNodeType)) effect->SetLocalScale(1);
  effect->SetLocalPosition({});
  effect->SetLocalRotation({});
  effect->SetActive(true);
  m_lBuffEffectManager.push_back({nKey, effect});
}

void PlayerBase::BuffEffectActive(const std::string& nKey, bool bActive) {
  const auto shown = std::ranges::find(m_lBuffEffectManager, nKey, &BuffEffectData::sName);
  if (shown != m_lBuffEffectManager.end() && shown->sEffectObject) shown->sEffectObject->SetActive(bActive);
}

void PlayerBase::setMyAttackSkillEffect(Object* sSkillEffect) { m_lAttackSkillEffect.push_back(sSkillEffect); }
void PlayerBase::setTargetAttackSkillEffect(Object* sSkillEffect) { m_lTargetSkillEffect.push_back(sSkillEffect); }
// Ends the effects collected so far: they are switched off, go back to the pool, and the list is
// empty for the next attack.
void PlayerBase::InitMyAttackSkillEffect() { ReturnToPool(m_lAttackSkillEffect); }
void PlayerBase::InitTargetSkillEffect() { ReturnToPool(m_lTargetSkillEffect); }
