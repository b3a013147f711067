#pragma once

#include "engine/base/Math.h"
#include "engine/objects/Routine.h"

class Animator;
class CanvasGroup;
class Image;
class Material;
class Object;
class Slider;
class Text;
class UnitLooks;

/// Timed motions of one property of one target, in game time. They are made here and run on a component of the screen
/// that shows the target:
///
///   CheckEnableStartCoroutine(this, UtilFunction::FadeOutRoutine(0.5f, 0.3f, m_Text));
///
/// Several may run on one target at once. One that is stopped leaves the last value; one whose target is gone ends.
namespace UtilFunction {
/// Nothing runs and the handle is empty when the host is missing or hidden.
RoutineHandle CheckEnableStartCoroutine(Component* host, Routine routine);

// --- Only the alpha changes. Fading in ends with the last step, just below 1.
Routine FadeInRoutine(float startTime, float AniDuration, Ref<Text> objectColor);
Routine FadeInRoutine(float startTime, float AniDuration, Ref<Image> objectColor);
Routine FadeInToRoutine(float startTime, float AniDuration, Ref<Image> objectColor, float nAlpha);
Routine FadeOutRoutine(float startTime, float AniDuration, Ref<Text> objectColor);
Routine FadeOutRoutine(float startTime, float AniDuration, Ref<CanvasGroup> objectColor);
/// Never raises the alpha that the picture has.
Routine FadeOutRoutine(float startTime, float AniDuration, Ref<Image> objectColor);

// --- The light of the battle and the materials of its units. They end with the last step.
Routine AmbientLightColorRoutine(float startTime, float AniDuration, Color ChangeColor);
Routine UnitAmbientLightColorRoutine(Ref<Material> sMaterial, float startTime, float AniDuration, Ref<UnitLooks> sUnit,
                                     Color ChangeColor);
Routine RimPowerRoutine(Ref<Material> sMaterial, float startTime, float AniDuration, Ref<UnitLooks> sUnit,
                        float nChangePower);

Routine UnitHPGaugeRoutine(float startTime, float AniDuration, Ref<Slider> sSlider, float nGagueValue);
Routine ActiveRoutine(float startTime, bool bisActive, Ref<Object> sObject);

// --- Places, sizes and turns. ScaleRoutine and the two moves begin within the call when startTime is 0.
Routine ScaleRoutine(float startTime, float AniDuration, float Scale, Ref<Object> textT);
/// The anchored position of a UI element, from the start offset on, wherever it was.
Routine MoveRoutine(float startTime, float AniDuration, Ref<Object> sTransform, float OffSetX, float OffSetY,
                    float StartOffSetX = 0, float StartOffSetY = 0);
/// The local position of any object, from where it is.
Routine MoveFromHereRoutine(float startTime, float AniDuration, Ref<Object> sTransform, float OffSetX, float OffSetY,
                            float StartOffSetX = 0, float StartOffSetY = 0);
/// The same, while the animator's "boolGo" is on.
Routine TutorialMoveRoutine(float startTime, float AniDuration, Ref<Object> sTransform, float OffSetX, float OffSetY,
                            Ref<Animator> sPlayer);
/// A mirrored unit stays mirrored.
Routine PlayerScaleRoutine(float startTime, float AniDuration, float Scale, Ref<UnitLooks> sPlayerBase);
/// Turns to a heading, without looking for the shorter way; what isn't above 0 is reached over 270 degrees.
Routine PlayerRotationRoutine(float startTime, float AniDuration, float rot, Ref<UnitLooks> sPlayerBase);
/// Turns an element about itself and puts it back upright.
Routine TurnRotationRoutine(float startTime, float AniDuration, float rot, Ref<Object> sTransform);

/// Goes on by real time while the game stands still.
Routine TimeScaleRoutine(float startTime, float AniDuration, float start, float end);

/// Plays all tweens of an effect from their start, hidden ones too. Seconds until the last one ends.
float SetUITween_ResetPlay(Object* target);
/// How long an effect plays: its animator's state, else its particles. 0: nothing to wait for.
float GetUI_EffectTime(Object* effetTrans);
}  // namespace UtilFunction
