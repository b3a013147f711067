#pragma once

#include <string>
#include <vector>

#include "battle/model/BattleTypes.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Font;
class Text;

/// One request for a floating text.
struct TextOverlay {
  TextOverlay(Vec3 p, std::string m, IngameTextType eTextType, std::string sSkillImage);

  static inline Event<const TextOverlay&> onTextOverlayE;  // a new one has been made

  Vec3 pos;  // in the world
  std::string msg;
  float OffsetY = 0;
  Color color, color2;
  std::string m_sSkillImage;
  IngameTextType m_eTextType;
};

/// The numbers and words that pop up over the units. Each request is a text of its own: callers space those on one unit
/// by their delays.
class UITextOverlayManager : public Component {
 public:
  using TextType = IngameTextType;

  static inline Ref<UITextOverlayManager> instance;

  /// `skiilImage`: the icon before the name of a skill. Dropped while the manager is hidden.
  void drawIngameText(float nDelay, Vec3 p, const std::string& m, TextType eTextType,
                      const std::string& skiilImage = {});
  /// Their motions go on.
  void ShowTextOverlay(bool bShow);

  void NewTextOverlay(const TextOverlay& overlayInstance);
  Vec2 GetScreenPos(const TextOverlay& overlay) const;
  float StartOffsetOf(TextType eTextType) const;
  float SizeOf(TextType eTextType) const;  // the font's size for words, the scale for numbers

  void OnCreate() override;
  void OnFirstFrame() override;
  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

  std::vector<Ref<Text>> textOverlayList, strTextOverlayList;  // numbers, words

 private:
  Text* GetUnusedTextOverlay() { return Unused(textOverlayList); }
  Text* GetUnusedStringTextOverlay() { return Unused(strTextOverlayList); }
  Text* Unused(std::vector<Ref<Text>>& pool);
  Text* AddText(std::vector<Ref<Text>>& pool);
  void Release(Text* txt);
  void DrawText(TextType eTextType, const TextOverlay& overlay, Text* txt);

  Routine drawIngameTextRoutine(float nDelay, Vec3 p, std::string m, TextType eTextType, std::string skiilImage);
  Routine DamageTextRoutine(Ref<Text> txt, TextOverlay overlay);
  Routine CriticalTextRoutine(Ref<Text> txt, TextOverlay overlay);
  Routine BuffTextRoutine(Ref<Text> txt, TextOverlay overlay);
  Routine DebuffDamageRoutine(Ref<Text> txt, TextOverlay overlay);
  Routine DummyHealTextRoutine(Ref<Text> txt, TextOverlay overlay);
  Routine SkillNameTextRoutine(Ref<Text> txt, TextOverlay overlay);
  Routine Play(Ref<Text> txt, std::vector<Routine> motions, float releaseTime);
  Routine ScreenPosRoutine(float startTime, float AniDuration, Ref<Text> txt, TextOverlay textOverlay);
  Routine MoveRoutine(float startTime, float AniDuration, Ref<Text> txt, TextOverlay textOverlay, float OffSetY,
                      float StartOffSetY);
  Routine MoveRoutineSquare(float startTime, float AniDuration, Ref<Text> txt, TextOverlay textOverlay, float OffSetY,
                            float StartOffSetY, float PowerOfTime);

  Ref<Text> firstNumber, firstWord;  // the others are their copies
  Ref<Font> font_damage, font_BuffDamage, font_DeBuffDamage;
  /// The kinds of numbers are told apart by their fonts, or by these tints.
  Color color_damage, color_BuffDamage, color_DeBuffDamage;
  float StartPosDamageOffsetY = 0, StartPosHealTextOffsetY = 0, startPosDotDamageOffsetY = 0;
  float startPosDotDamageTextOffsetY = 0, StartPosBuffOffsetY = 0, startPosHitTypeOffsetY = 0;
  float startPosUseSkillNameOffsetY = 0;
  float startFontSizePlayerSkillName = 16, startFontSizeImmune = 16, startFontSizeBuff = 16, startFontSizeHitType = 16;
  float startFontSizeDebuff = 16, startFontSizeDebuff_Damage_Text = 16;
  float startFontSizeDamage = 1, startFontSizeHeal = 1, startFontSizeBuffHeal = 1, startFontSizeDebuff_Damage = 1;
  float textDuration = 0.5f, durationMultiplier = 2;
  int defaultFontSize = 16;
  std::vector<Ref<Text>> inUse_;
  bool isEnable = false;
};

namespace UtilFunction {
Color GetInGameTextColor(IngameTextType eTextType);
Color GetInGameTextColor2(IngameTextType eTextType);  // the lower one of a gradient
float GetInGameTextSize(IngameTextType eTextType);    // uncalled
}  // namespace UtilFunction
