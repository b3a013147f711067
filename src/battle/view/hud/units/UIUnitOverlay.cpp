/*
 * Keeps the panel above one unit in step with that unit. SetUnit ties the two together in both
 * directions and chooses which panels show; after that OnLateFrame pulls position, health, shield,
 * turn and count out of the unit, so nothing has to push those values. Icons, relation arrows,
 * bomb marks and message bubbles change on request instead. When unit is null, the next late frame
 * hides the whole object.
 */
#include "battle/view/hud/units/UIUnitOverlay.h"

#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/units/BuffIconManager.h"
#include "battle/view/hud/units/HudPlacement.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/Heroes.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIUnitOverlay);

namespace {
struct RelationLook {
  const char* arrow;
  std::int32_t message;
  std::uint32_t background, shadow, outline;
};

// Whatever is neither an advantage nor a penalty, DRAW included, falls to the equal look, so a
// caller gets a complete set of values for any relation.
RelationLook LookOf(ElementRelationType relation) {
  switch (relation) {
    case ElementRelationType::ADVANTAGEOUS: return {"arrow_be_good", 21488, 0x42ff00ff, 0x184f02ff, 0x298a04ff};
    case ElementRelationType::PENALTY: return {"arrow_be_bad", 21489, 0xe20000ff, 0x4f0707ff, 0x800404ff};
    default: return {"arrow_be_equal", 21490, 0xffd800ff, 0x3e3600ff, 0x846807ff};
  }
}

// The copy is switched on explicitly, so the template line itself may stay hidden.
void AddBarLine(Object* holder, const Object* line, float x) {
  Object* copy = UtilFunction::AddChildPlaced(holder, line);
  if (!copy) return;
  copy->SetAnchoredPosition({x, 0});
  copy->SetActive(true);
}

// The picture sits on the child named Fill, not on the slider's own object. A gauge without a
// slider is skipped.
void SetFillOf(const Slider* bar, Sprite* sprite) {
  if (bar) UtilFunction::SetUI_ImageEnabled(bar->object->Find<Image>("Fill"), sprite);
}
}  // namespace

void UIUnitOverlay::Describe(Fields& f) {
  health.Describe(f);
  f("sliderTurn", sliderTurn.slider)("sliderCommonCount", sliderCommonCount.slider);
  FIELDS(f, sUIPanel, sUnitUIPanel, sBossUIPanel, sInfoBossUIPanel, IngameBarUI, InfoUI, BombUIPanel, m_sSpeedVFX);
  FIELDS(f, HPbg, Turnbg, ClassIcon, ElementIcon, LevelText, BuffIconManager, TurnIconManager);
  FIELDS(f, m_lHPBarLine, HPBarLine, m_lCommonCountbarLine, CommonCountBarLine);
  FIELDS(f, ElementRelationIcon, ElementRelationInfo, ElementRelationBG, ElementRelationText);
  FIELDS(f, ProvokeIconPanel, ProvokeIcon, ProvokeOutline, SizeText, Line2Panel, Line2Text, Line3Panel, Line3Text);
}

void UIUnitOverlay::SetUnit(PlayerBase* tgtUnit) {
  using UtilFunction::SetActiveObject;
  unit = tgtUnit;
  // OverlayOf in the manager follows this link back and accepts the overlay only if both sides
  // name each other, so the two assignments belong together.
  unit->m_sUIUnitOverlay = this;
  object->SetActive(true);
  // An ordinary unit gets the unit panel and a stage boss the two boss panels. A raid part that is
  // no boss, or a boss that is a raid boss, gets none of the three, and OnLateFrame then does no
  // more than place the object.
  const bool isStageBoss = unit->m_bBoss && !unit->IsRaidBoss(), isOrdinary = !unit->m_bBoss && !unit->IsRaidPart();
  SetActiveObject(sUnitUIPanel, isOrdinary);
  SetActiveObject(sBossUIPanel, isStageBoss);
  SetActiveObject(sInfoBossUIPanel, isStageBoss);
  // The height above the unit comes from the hero's data. Without a data row the offset and both
  // icons stay as they were.
  if (const auto hero = DataHero_HeroBase::Instance()->GetResource(unit->m_sInstantHero->m_nHeroID)) {
    posOffset.y = hero->excelData.hpbar_pos;
    Hud::ShowClassAndElement(*hero, ClassIcon, ElementIcon);
  }
  if (isOrdinary) Dress();
  // Both start hidden because ShowElementRelationIcon acts on a difference between the wanted
  // state and the current one.
  SetActiveObject(ElementRelationIcon, false);
  SetActiveObject(ElementRelationInfo, false);
}

void UIUnitOverlay::Dress() {
  UtilFunction::SetUI_Text(LevelText, std::to_string(unit->m_sInstantHero->GetLevel()));
  const UIUnitOverlayManager* layer = UIUnitOverlayManager::GetInstance();
  // The pictures belong to the manager. Without it the level is still written, and the bars keep
  // the pictures they have.
  if (!layer) return;
  const bool isOurs = unit->m_bPlayerTeam;
  SetFillOf(health.sliderHP.slider, isOurs ? layer->PlayerHPImage : layer->EnemyHPImage);
  SetFillOf(health.smoothSliderHP.slider, isOurs ? layer->PlayerHPEffectImage : layer->EnemyHPEffectImage);
  SetFillOf(sliderTurn.slider, layer->TurnImage);
  UtilFunction::SetUI_ImageEnabled(HPbg, isOurs ? layer->PlayerHPBgImage : layer->EnemyHPBgImage);
  UtilFunction::SetUI_ImageEnabled(Turnbg, isOurs ? layer->PlayerTurnBgImage : layer->EnemyTurnBgImage);
}

// --- The bars

void UIUnitOverlay::OnLateFrame() {
  if (!unit) return object->SetActive(false);
  Hud::PlaceOver(object, unit->object->Position(), posOffset);
  if (!UtilFunction::GetUI_ActiveSelf(sUnitUIPanel)) return;
  DrawHPLines();
  DrawCommonCount();
  // The exchange reads and clears the flag in one step, so Set jumps to the current values once
  // and Follow takes over from the next frame. It stands behind the panel check, so frames with a
  // hidden unit panel do not use the flag up.
  if (std::exchange(bFirstUpdate, false))
    health.Set(unit->GetHPRatio(true), unit->GetShieldHPRatio());
  else
    health.Follow(unit->GetHPRatio(true), unit->GetShieldHPRatio());
  sliderTurn.FollowTurn(unit->GetTurnRatio());
}

// Draws one line for each 1000 points of health and shield. With a total of 4000 on a panel 160
// wide the gap is 1000 / 4000 * 160 = 40, and the lines stand at 40, 80, 120 and 160.
void UIUnitOverlay::DrawHPLines() {
  constexpr float healthPerLine = 1000;
  constexpr float leastGap = 2;  // closer lines would only blacken the bar
  const auto total = static_cast<float>(unit->GetMaxHPAndShield());
  // Lines are rebuilt only when the total changes. The new total is stored before the early
  // returns below, so a bar that ends up without lines is not worked out again each frame. A
  // change of the panel's width alone does not redraw them.
  if (std::exchange(m_nPrevMaxHPAndShield, total) == total) return;
  m_lHPBarLine->DestroyChildren();
  if (total <= healthPerLine) return;
  const float gap = healthPerLine / total * sUnitUIPanel->Size().x;
  // On a panel 160 wide this is reached above a total of 80000, where the gap drops under 2. The
  // old lines are already gone by then, so the bar stays plain.
  if (gap < leastGap) return;
  for (std::int32_t line = 1; line <= ToInt(total / healthPerLine); ++line)
    AddBarLine(m_lHPBarLine, HPBarLine, gap * static_cast<float>(line));
}

void UIUnitOverlay::DrawCommonCount() {
  const ConditionCommonCountPassive& passive = unit->m_sInstantHero->m_sCnd_add_common_count;
  const bool counts = passive.eCondition != SystemEffectAddCommonCountCondition::None;
  UtilFunction::SetActiveObject(sliderCommonCount.slider, counts);
  UtilFunction::SetActiveObject(m_lCommonCountbarLine, counts);
  if (!counts) return;
  // The holder's children serve as the mark that the lines exist, so they are laid out once and a
  // later change of the maximum does not move them. For a maximum of 5 on a width of 100 the gap
  // is 20, with lines at 20, 40, 60 and 80 and none at the end.
  if (m_lCommonCountbarLine->ChildCount() == 0) {
    // The lower bound of 1 keeps a maximum of zero from dividing by zero; the loop then adds
    // nothing.
    const float gap = m_lCommonCountbarLine->Size().x / static_cast<float>(std::max(1, passive.nCommon_Count_Max));
    for (std::int32_t line = 1; line < passive.nCommon_Count_Max; ++line)
      AddBarLine(m_lCommonCountbarLine, CommonCountBarLine, gap * static_cast<float>(line));
  }
  sliderCommonCount.Follow(unit->GetCommonCountRatio());
}

// --- Effects and turns

void UIUnitOverlay::UpdateBuffIcon() {
  DrawProvoker();
  BuffIconManager->DrawBuffIcon(unit);
}

void UIUnitOverlay::DrawProvoker() {
  const PlayerManager* units = PlayerManager::GetInstance();
  // A negative slot means that nobody provokes this unit, and a missing unit is treated the same
  // way.
  const std::int32_t slot = unit ? unit->m_sInstantHero->m_nState_provoke : -1;
  // The slot counts within the opposing team, hence the negated side.
  const PlayerBase* provoker = units && slot >= 0 ? units->GetHeroBySlot(!unit->m_bPlayerTeam, slot) : nullptr;
  const auto hero =
      provoker ? DataHero_HeroBase::Instance()->GetResource(provoker->m_sInstantHero->m_nHeroID) : nullptr;
  // Hiding the panel covers each way to end up without a hero: no unit, no provoker in the slot,
  // or no data row for him.
  UtilFunction::SetActiveObject(ProvokeIconPanel, hero != nullptr);
  if (!hero) return;
  const eHeroElement element = hero->heroElementType;
  // Elements outside the range from WATER to DARK take the plain frame, whose name carries no
  // element.
  const bool hasElement = element >= eHeroElement::WATER && element <= eHeroElement::DARK;
  UtilFunction::SetUI_ImageEnabled(ProvokeIcon, ResManager::GetResSprite(provoker->m_sHeroData->GetHeroIcon()));
  UtilFunction::SetUI_ImageEnabled(
      ProvokeOutline, ResManager::GetResSprite(hasElement ? Format("frame_face_{0}", element) : "frame_face"));
}

void UIUnitOverlay::UpdateGuardAndGroggyMotion() { BuffIconManager->CheckGuardAndGroggyMotion(unit); }

void UIUnitOverlay::UpdateTurnIcon() { TurnIconManager->DrawTrunIcon(unit); }

void UIUnitOverlay::UpdateGamePlayStutus(GamePlayStutas status) {
  const bool isPlaying = status == GamePlayStutas::Play;
  UtilFunction::SetActiveObject(IngameBarUI, isPlaying);
  UtilFunction::SetActiveObject(InfoUI, !isPlaying);
  if (!isPlaying) UpdateTurnIcon();
}

void UIUnitOverlay::ShowBombUI(bool bShow) { UtilFunction::SetActiveObject(BombUIPanel, bShow); }

void UIUnitOverlay::EnableSpeedVFX(bool bEnable) { UtilFunction::SetActiveObject(m_sSpeedVFX, bEnable); }

// Effects are pooled by name. An inactive copy is switched on again, and a new one is made only
// while all kept copies of that name are still active, so the same effect can overlap itself.
void UIUnitOverlay::BuffEffect(const std::string& nKey, PlayerBase* /*target*/) {
  constexpr Vec3 below{0, -60, 0};
  constexpr float scale = 0.4f;
  // Entries whose object is gone must leave first, because the search below dereferences each
  // entry with a matching name.
  std::erase_if(m_lBuffEffectManager, [](const BuffEffectData& e) { return e.sName.empty() || !e.sEffectObject; });
  for (auto kept = m_lBuffEffectManager.rbegin(); kept != m_lBuffEffectManager.rend(); ++kept)
    if (kept->sName == nKey && !kept->sEffectObject->Active()) return kept->sEffectObject->SetActive(true);
  const Object* source = ResManager::GetResPrefab(nKey);
  if (!source) return;
  Object* effect = Object::Copy(source, object);
  effect->SetActive(true);
  effect->SetLocalPosition(below);
  effect->SetLocalScale(scale);
  // Places the overlay at once instead of waiting for the next late frame, so a new effect does
  // not begin at an outdated position.
  if (unit) Hud::PlaceOver(object, unit->object->Position(), posOffset);
  m_lBuffEffectManager.push_back({nKey, effect});
}

// --- While the player aims

void UIUnitOverlay::ShowElementRelationIcon(bool bShow, ElementRelationType eRelationType) {
  // Arrow and caption are compared separately because their states can differ: for DRAW the arrow
  // shows and the caption stays hidden. A repeated call then leaves the arrow alone but runs
  // ShowCaption again.
  if (ElementRelationIcon->object->Active() != bShow) ShowArrow(bShow, eRelationType);
  if (ElementRelationInfo->Active() != bShow) ShowCaption(bShow, eRelationType);
}

void UIUnitOverlay::ShowArrow(bool bShow, ElementRelationType eRelationType) {
  if (bShow)
    UtilFunction::SetUI_ImageSizeEnabled(ElementRelationIcon, ResManager::GetResSprite(LookOf(eRelationType).arrow));
  ElementRelationIcon->object->SetActive(bShow);
  // The tweens are rewound on hiding as well as on showing, so the next appearance starts from the
  // beginning.
  for (Tween* tween : ElementRelationIcon->object->FindAll<Tween>()) tween->ResetToStart();
}

void UIUnitOverlay::ShowCaption(bool bShow, ElementRelationType eRelationType) {
  if (bShow) {
    const RelationLook look = LookOf(eRelationType);
    ElementRelationBG->SetColor(Color::Bytes(look.background));
    ElementRelationText->SetText(ResManagerMessage::GetMsg(look.message));
    // FindAll returns outlines along with plain shadows, and the cast decides which of the two
    // colours each one gets.
    for (ShadowEffect* effect : ElementRelationText->object->FindAll<ShadowEffect>())
      effect->color = Color::Bytes(dynamic_cast<OutlineEffect*>(effect) ? look.outline : look.shadow);
    ElementRelationText->SetDirty();
    object->SetAsLastSibling();  // no neighbour's bar hides it
  }
  // Unlike the arrow, the caption is kept for enemies with a real advantage or penalty, so bShow
  // alone does not make it visible.
  ElementRelationInfo->SetActive(bShow && unit && !unit->m_bPlayerTeam && eRelationType != ElementRelationType::DRAW);
}

// --- The bubble. Its fades are the overlay's only routines.

void UIUnitOverlay::DrawMessage(const std::string& sMessage) {
  // The bubble fades in from 0 to 0.375 seconds, stands until 2.625 and is gone at 3.
  constexpr float fade = 0.375f, fadesOutAt = 2.625f;
  // Ends the fades of an earlier message first; otherwise its fade-out would still run and darken
  // the new text too early.
  DisableMessage();
  // The text is measured in SizeText at that field's own width. Three lines or more take the
  // taller panel, two or fewer the smaller one.
  const bool isLong = SizeText->LineCount(sMessage, SizeText->object->Size().x) >= 3;
  const Ref<Image> panel = isLong ? Line3Panel : Line2Panel;
  const Ref<Text> text = isLong ? Line3Text : Line2Text;
  panel->object->SetActive(true);
  text->SetText(sMessage);
  // Both begin transparent, so nothing flashes at full strength before the fades take hold.
  text->SetAlpha(0);
  panel->SetAlpha(0);
  Start(UtilFunction::FadeInRoutine(0, fade, text));
  Start(UtilFunction::FadeInRoutine(0, fade, panel));
  Start(UtilFunction::FadeOutRoutine(fadesOutAt, fade, text));
  Start(UtilFunction::FadeOutRoutine(fadesOutAt, fade, panel));
  object->SetAsLastSibling();
}

void UIUnitOverlay::DisableMessage() {
  // This stops whatever runs on the component, so a routine added here for another purpose would
  // end with each new message.
  StopAllRoutines();
  UtilFunction::SetActiveObject(Line2Panel, false);
  UtilFunction::SetActiveObject(Line3Panel, false);
}
