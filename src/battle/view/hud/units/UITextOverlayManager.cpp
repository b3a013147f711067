/*
 * Shows floating battle texts from two pools, one for numbers and one for words. A request waits
 * out its delay, then the construction of a TextOverlay raises an event; the enabled manager
 * answers it by taking an unused text, styling it and starting the motions for its type. Play runs
 * these motions side by side and gives the text back at a fixed time. The list of texts in use is
 * what keeps two requests from sharing one, so each text taken must be released, either by Play or
 * by OnDisable.
 */
#include "battle/view/hud/units/UITextOverlayManager.h"

#include <algorithm>
#include <cmath>

#include "battle/view/scene/InGameManager.h"
#include "data/resources/ResManager.h"
#include "engine/base/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Font.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/Geometry.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UITextOverlayManager);

namespace {
constexpr std::size_t textsAtStart = 10;

// Decides three things at once for a type: its pool, whether it gets a font and tint, and whether
// SizeOf means a scale or a font size.
bool IsNumberText(IngameTextType type) {
  using enum IngameTextType;
  return type == DAMAGE || type == HEAL || type == DEBUFF_DAMAGE || type == BUFF_HEAL;
}

// With one colour given, the bottom repeats the top, and equal colours mean no gradient: BUFF is
// plain, HIT_TYPE_TEXT has a gradient.
struct TextColors {
  std::uint32_t top = 0xffffffff, bottom = top;
};

TextColors TextColorsOf(IngameTextType type) {
  using enum IngameTextType;
  switch (type) {
    case HIT_TYPE_TEXT: return {0xffc65cff, 0xff9728ff};
    case BUFF: return {0x93d27fff};
    case DEBUFF: return {0xff8787ff};
    case DEBUFF_DAMAGE_TEXT:
    case BOSS_DUMMY_DEBUFF_DAMAGE_TEXT: return {0xd71e1eff, 0xdf1016ff};
    case BUFF_HEAL_TEXT:
    case BOSS_DUMMY_BUFF_HEAL_TEXT: return {0x93fb7fff, 0x58ff37ff};
    case IMMUNE: return {0xffff00ff};
    // The number types end up here too: they stay white in this table and get their colours from
    // the manager's tints.
    default: return {};
  }
}

// Moves each routine into the vector; a braced list would have to copy them.
template <class... Routines>
std::vector<Routine> Together(Routines... routines) {
  std::vector<Routine> all;
  (all.push_back(std::move(routines)), ...);
  return all;
}
}  // namespace

Color UtilFunction::GetInGameTextColor(IngameTextType eTextType) { return Color::Bytes(TextColorsOf(eTextType).top); }

Color UtilFunction::GetInGameTextColor2(IngameTextType eTextType) {
  return Color::Bytes(TextColorsOf(eTextType).bottom);
}

float UtilFunction::GetInGameTextSize(IngameTextType eTextType) {
  return UITextOverlayManager::instance ? UITextOverlayManager::instance->SizeOf(eTextType) : 1;
}

// Announces itself as its last step, when all members are set, so handlers run inside the
// constructor. Copies, such as those the motion routines take by value, use the implicit copy
// constructor and announce nothing. Without a manager the offset is 0.
TextOverlay::TextOverlay(Vec3 p, std::string m, IngameTextType eTextType, std::string sSkillImage)
    : pos(p),
      msg(std::move(m)),
      OffsetY(UITextOverlayManager::instance ? UITextOverlayManager::instance->StartOffsetOf(eTextType) : 0),
      color(UtilFunction::GetInGameTextColor(eTextType)),
      color2(UtilFunction::GetInGameTextColor2(eTextType)),
      m_sSkillImage(std::move(sSkillImage)),
      m_eTextType(eTextType) {
  onTextOverlayE(*this);
}

void UITextOverlayManager::Describe(Fields& f) {
  FIELDS(f, firstNumber, firstWord, textDuration, color_damage, color_BuffDamage, color_DeBuffDamage);
  OPTIONAL_FIELDS(f, font_damage, font_BuffDamage, font_DeBuffDamage);
  FIELDS(f, StartPosDamageOffsetY, StartPosHealTextOffsetY, startPosDotDamageOffsetY, startPosDotDamageTextOffsetY);
  FIELDS(f, StartPosBuffOffsetY, startPosHitTypeOffsetY, startPosUseSkillNameOffsetY);
  FIELDS(f, startFontSizePlayerSkillName, startFontSizeDamage, startFontSizeHeal, startFontSizeBuffHeal);
  FIELDS(f, startFontSizeImmune, startFontSizeBuff, startFontSizeHitType, startFontSizeDebuff);
  FIELDS(f, startFontSizeDebuff_Damage, startFontSizeDebuff_Damage_Text);
}

float UITextOverlayManager::StartOffsetOf(TextType eTextType) const {
  using enum IngameTextType;
  switch (eTextType) {
    case PLAYSKILL: return startPosUseSkillNameOffsetY;
    case DAMAGE:
    case HEAL:
    case BUFF_HEAL:
    case BOSS_DUMMY_BUFF_HEAL_TEXT: return StartPosDamageOffsetY;
    case HIT_TYPE_TEXT: return startPosHitTypeOffsetY;
    case BUFF:
    case DEBUFF:
    case IMMUNE: return StartPosBuffOffsetY;
    case DEBUFF_DAMAGE_TEXT: return startPosDotDamageTextOffsetY;
    case DEBUFF_DAMAGE:
    case BOSS_DUMMY_DEBUFF_DAMAGE_TEXT: return startPosDotDamageOffsetY;
    case BUFF_HEAL_TEXT: return StartPosHealTextOffsetY;
    default: return 0;
  }
}

float UITextOverlayManager::SizeOf(TextType eTextType) const {
  using enum IngameTextType;
  switch (eTextType) {
    case PLAYSKILL: return startFontSizePlayerSkillName;
    case DAMAGE: return startFontSizeDamage;
    case HEAL: return startFontSizeHeal;
    case HIT_TYPE_TEXT: return startFontSizeHitType;
    case BUFF: return startFontSizeBuff;
    case DEBUFF: return startFontSizeDebuff;
    case DEBUFF_DAMAGE: return startFontSizeDebuff_Damage;
    case BUFF_HEAL: return startFontSizeBuffHeal;
    case IMMUNE: return startFontSizeImmune;
    case DEBUFF_DAMAGE_TEXT:
    case BUFF_HEAL_TEXT:
    case BOSS_DUMMY_BUFF_HEAL_TEXT:
    case BOSS_DUMMY_DEBUFF_DAMAGE_TEXT: return startFontSizeDebuff_Damage_Text;
    default: return 1;
  }
}

// --- Life and pools

void UITextOverlayManager::OnCreate() {
  instance = this;
  // Index 0 of each pool is the layout's own text, the pattern that AddText copies, so a pool must
  // never be empty.
  textOverlayList = {firstNumber};
  strTextOverlayList = {firstWord};
}

void UITextOverlayManager::OnFirstFrame() {
  // Turns a duration into a speed: 0.5 gives 2, so paths run twice as fast as the clock. The
  // duration must be above zero.
  durationMultiplier = 1 / textDuration;
  // Has to be read before the first Release, which writes this size back into the text.
  defaultFontSize = textOverlayList.at(0)->Size();
  for (std::vector<Ref<Text>>* pool : {&textOverlayList, &strTextOverlayList}) {
    Release(pool->at(0));
    while (pool->size() < textsAtStart) AddText(*pool);
  }
}

void UITextOverlayManager::OnEnable() {
  isEnable = true;
  TextOverlay::onTextOverlayE.Add(this, &UITextOverlayManager::NewTextOverlay);
}

void UITextOverlayManager::OnDisable() {
  isEnable = false;
  TextOverlay::onTextOverlayE.RemoveOf(this);
  // Stopped routines no longer reach the release at the end of Play, so the texts still in use are
  // released here. The list is moved out first because Release erases from it, which would upset a
  // loop over the list itself.
  StopAllRoutines();
  for (Text* txt : std::exchange(inUse_, {})) Release(txt);
}

Text* UITextOverlayManager::AddText(std::vector<Ref<Text>>& pool) {
  Text* added = UtilFunction::AddChildPlaced(object, pool.at(0)->object)->Get<Text>();
  // The pattern may be on show at this moment, so the copy is emptied and deactivated before use.
  Release(added);
  return pool.emplace_back(added);
}

// Takes the first text of the pool that isn't in use and marks it at once. If all are taken the
// pool grows: with ten numbers on show, the next request adds an eleventh, which stays for later.
Text* UITextOverlayManager::Unused(std::vector<Ref<Text>>& pool) {
  const auto free = std::ranges::find_if(pool, [&](const Ref<Text>& txt) { return !std::ranges::count(inUse_, txt); });
  return inUse_.emplace_back(free == pool.end() ? AddText(pool) : free->Get());
}

// Undoes the size that a word request has set, so the text goes back to its pool in the default
// state. Colour and scale are left, since NewTextOverlay sets them for each request.
void UITextOverlayManager::Release(Text* txt) {
  if (!txt) return;
  std::erase(inUse_, txt);
  txt->SetText("");
  txt->SetSize(defaultFontSize);
  txt->object->SetActive(false);
}

void UITextOverlayManager::ShowTextOverlay(bool bShow) {
  for (const std::vector<Ref<Text>>* pool : {&textOverlayList, &strTextOverlayList})
    for (const Text* txt : *pool) UtilFunction::SetActiveObject(txt, bShow);
}

// --- A text

void UITextOverlayManager::drawIngameText(float nDelay, Vec3 p, const std::string& m, TextType eTextType,
                                          const std::string& skiilImage) {
  // Requests made while the manager is disabled are dropped, not queued.
  if (isEnable) Start(drawIngameTextRoutine(nDelay, p, m, eTextType, skiilImage));
}

// The strings are taken by value because the routine outlives the call; references could dangle
// after the wait.
Routine UITextOverlayManager::drawIngameTextRoutine(float nDelay, Vec3 p, std::string m, TextType eTextType,
                                                    std::string skiilImage) {
  co_await Seconds(nDelay);
  // Constructing it is the whole effect: the event reaches NewTextOverlay before this line ends.
  const TextOverlay announced(p, std::move(m), eTextType, std::move(skiilImage));
}

void UITextOverlayManager::NewTextOverlay(const TextOverlay& overlayInstance) {
  const TextType type = overlayInstance.m_eTextType;
  // Relies on the order of the enumerators: types outside this range are ignored, so a new type to
  // be shown must lie within it.
  if (type < TextType::PLAYSKILL || type > TextType::BOSS_DUMMY_DEBUFF_DAMAGE_TEXT) return;
  Text* txt = IsNumberText(type) ? GetUnusedTextOverlay() : GetUnusedStringTextOverlay();
  txt->SetText(overlayInstance.msg);

  // The effect is set in both cases, since a reused text may still carry the gradient of its last
  // request.
  const bool hasGradient = overlayInstance.color != overlayInstance.color2;
  txt->SetColor(hasGradient ? Colors::white : overlayInstance.color);
  if (GradientEffect* gradient = txt->object->Find<GradientEffect>()) {
    gradient->SetEnabled(hasGradient);
    gradient->SetColors(overlayInstance.color, overlayInstance.color2);
  }
  if (IsNumberText(type)) {
    const bool hurts = type == TextType::DAMAGE, lingers = type == TextType::DEBUFF_DAMAGE;
    txt->SetFont(hurts ? font_damage : lingers ? font_DeBuffDamage : font_BuffDamage);
    txt->SetTint(hurts ? color_damage : lingers ? color_DeBuffDamage : color_BuffDamage);
    // Numbers are sized by scale and words by font size. Both branches set the scale, because the
    // motions of the last request have changed it.
    txt->object->SetLocalScale(SizeOf(type));
  } else {
    txt->SetSize(ToInt(SizeOf(type)));
    txt->object->SetLocalScale(1);
  }
  DrawText(type, overlayInstance, txt);
}

// Projects the world point anew at each call, so a text whose motion calls this every frame stays
// with its point when the camera moves. The type's offset is added after the projection, in canvas
// units. Without a canvas the result is (0, 0).
Vec2 UITextOverlayManager::GetScreenPos(const TextOverlay& overlay) const {
  const Canvas* canvas = Canvas::Above(object);
  if (!canvas) return {};
  const InGameManager* scene = InGameManager::Instance();
  const Camera* cameraWorld = scene ? scene->gameCameraMain.Get() : nullptr;
  return UtilFunction::WorldToCanvasPosition(canvas->object, overlay.pos, cameraWorld) + Vec2(0, overlay.OffsetY);
}

void UITextOverlayManager::DrawText(TextType eTextType, const TextOverlay& overlay, Text* txt) {
  // A reused text may still show the icon of a skill name; SkillNameTextRoutine turns it on again
  // if needed.
  UtilFunction::SetActiveObject(txt->object->Find<Image>(), false);
  txt->object->SetAsLastSibling();
  // Placed before it is activated, so it doesn't appear where its last motion ended.
  txt->object->SetAnchoredPosition(GetScreenPos(overlay));
  txt->object->SetActive(true);
  using enum IngameTextType;
  switch (eTextType) {
    case PLAYSKILL: Start(SkillNameTextRoutine(txt, overlay)); break;
    case HIT_TYPE_TEXT: Start(CriticalTextRoutine(txt, overlay)); break;
    case BUFF:
    case DEBUFF:
    case IMMUNE: Start(BuffTextRoutine(txt, overlay)); break;
    case DEBUFF_DAMAGE_TEXT:
    case DEBUFF_DAMAGE:
    case BOSS_DUMMY_DEBUFF_DAMAGE_TEXT: Start(DebuffDamageRoutine(txt, overlay)); break;
    case BOSS_DUMMY_BUFF_HEAL_TEXT: Start(DummyHealTextRoutine(txt, overlay)); break;
    default: Start(DamageTextRoutine(txt, overlay));
  }
}

// --- The motions: each is told as (start, length, …), and the last number is when the text is free again

Routine UITextOverlayManager::DamageTextRoutine(Ref<Text> txt, TextOverlay overlay) {
  return Play(
      txt,
      Together(ScreenPosRoutine(0, 0.09f, txt, overlay), MoveRoutine(0.1f, 0.6f, txt, overlay, 90, 0),
               UtilFunction::ScaleRoutine(0, 0.1f, 0.9f, txt->object), UtilFunction::FadeOutRoutine(0.4f, 0.2f, txt)),
      0.6f);
}

Routine UITextOverlayManager::CriticalTextRoutine(Ref<Text> txt, TextOverlay overlay) {
  return Play(
      txt,
      Together(UtilFunction::ScaleRoutine(0, 0.1f, 0.5f, txt->object),
               MoveRoutineSquare(0, 0.7f, txt, overlay, 30, 0, 3), UtilFunction::FadeOutRoutine(0.5f, 0.2f, txt)),
      0.7f);
}

Routine UITextOverlayManager::BuffTextRoutine(Ref<Text> txt, TextOverlay overlay) {
  // This function isn't a coroutine itself, so the scale is zero as soon as it is called, before
  // the growing motion has its first step.
  txt->object->SetLocalScale(0);
  return Play(
      txt,
      Together(UtilFunction::ScaleRoutine(0, 0.2f, 1.2f, txt->object),
               UtilFunction::ScaleRoutine(0.4f, 0.4f, 0.3f, txt->object),
               MoveRoutineSquare(0, 0.8f, txt, overlay, 120, 0, 3), UtilFunction::FadeOutRoutine(0.4f, 0.4f, txt)),
      0.8f);
}

// The negative offset moves the text the opposite way to the heal text of a dummy, which has the
// same timing.
Routine UITextOverlayManager::DebuffDamageRoutine(Ref<Text> txt, TextOverlay overlay) {
  return Play(txt, Together(MoveRoutine(0, 0.8f, txt, overlay, -50, 0), UtilFunction::FadeOutRoutine(0.6f, 0.2f, txt)),
              0.8f);
}

Routine UITextOverlayManager::DummyHealTextRoutine(Ref<Text> txt, TextOverlay overlay) {
  return Play(txt, Together(MoveRoutine(0, 0.8f, txt, overlay, 50, 0), UtilFunction::FadeOutRoutine(0.6f, 0.2f, txt)),
              0.8f);
}

// The overlay is this call's own copy. Its position must be shifted before the motions are built,
// as each of them copies it again.
Routine UITextOverlayManager::SkillNameTextRoutine(Ref<Text> txt, TextOverlay overlay) {
  constexpr float roomForIcon = 0.5f, iconBeforeName = 30;
  const Ref<Image> icon = overlay.m_sSkillImage.empty() ? nullptr : txt->object->Find<Image>();
  if (icon) {
    overlay.pos.x += roomForIcon;
    icon->object->SetActive(true);
    // Puts the icon left of a centred name: for a width of 120, x is -60 - 30 = -90. The height
    // stays as laid out.
    icon->object->SetAnchoredPosition(
        {-txt->PreferredWidth() / 2 - iconBeforeName, icon->object->AnchoredPosition().y});
    // The fade of an earlier skill name may have left the icon transparent.
    icon->SetAlpha(1);
    UtilFunction::SetUI_ImageEnabled(icon, ResManager::GetResSprite(overlay.m_sSkillImage));
  }
  // The second move starts at 20, where the first ends, so the text goes on to 25 without a jump.
  return Play(txt,
              Together(MoveRoutine(0, 0.2f, txt, overlay, 20, 0), MoveRoutine(0.2f, 0.2f, txt, overlay, 5, 20),
                       UtilFunction::ScaleRoutine(0, 0.3f, 0.9f, txt->object),
                       UtilFunction::ScaleRoutine(0.4f, 0.1f, 1.1f, txt->object),
                       UtilFunction::ScaleRoutine(0.5f, 0.1f, 1, txt->object),
                       UtilFunction::FadeOutRoutine(0.4f, 0.2f, txt), UtilFunction::FadeOutRoutine(0.4f, 0.2f, icon)),
              0.6f);
}

// Owns the motions and starts them together. The release time must cover the longest one, fades
// included, because whatever still runs then is cut off.
Routine UITextOverlayManager::Play(Ref<Text> txt, std::vector<Routine> motions, float releaseTime) {
  std::vector<RoutineHandle> running;
  for (Routine& motion : motions) running.push_back(Start(std::move(motion)));
  co_await Seconds(releaseTime);
  for (RoutineHandle& motion : running) motion.Stop();  // in long frames they end later, when the text is another's
  Release(txt);
}

// Adds no rise of its own; it just keeps the text over its world point.
Routine UITextOverlayManager::ScreenPosRoutine(float startTime, float AniDuration, Ref<Text> txt,
                                               TextOverlay textOverlay) {
  return MoveRoutine(startTime, AniDuration, txt, textOverlay, 0, 0);
}

Routine UITextOverlayManager::MoveRoutine(float startTime, float AniDuration, Ref<Text> txt, TextOverlay textOverlay,
                                          float OffSetY, float StartOffSetY) {
  return MoveRoutineSquare(startTime, AniDuration, txt, textOverlay, OffSetY, StartOffSetY, 1);
}

// Moves from the start offset towards start plus offset, along a curve set by the power; 1 is a
// steady pace. The start time is waited in seconds, but the path runs at durationMultiplier: at 2,
// a frame of 0.02 seconds adds 0.04 to t. The loop ends before t reaches the duration, so the last
// position falls slightly short of the full offset, and a duration of 0 draws nothing and never
// divides by zero.
Routine UITextOverlayManager::MoveRoutineSquare(float startTime, float AniDuration, Ref<Text> txt,
                                                TextOverlay textOverlay, float OffSetY, float StartOffSetY,
                                                float PowerOfTime) {
  if (startTime > 0) co_await Seconds(startTime);
  for (float t = 0; t < AniDuration; t += Clock::DeltaTime() * durationMultiplier) {
    const float rise = StartOffSetY + OffSetY * std::pow(t / AniDuration, PowerOfTime);
    txt->object->SetAnchoredPosition(GetScreenPos(textOverlay) + Vec2(0, rise));
    co_await NextFrame();
  }
}
