/*
 * Turns a mood into animations on three tracks of one figure: the body on 0, the face on 1 and the
 * mouth on 2. MoodNow looks up the names for sp_animation, so a caller sets that field first and
 * then calls SpUnit_AniSetting or SpUnit_TalkSetting. Talking touches track 2 alone, so body and
 * face go on unbroken.
 */
#include "ui/effects/KX_Skelo_Emotion.h"

#include <array>

#include "engine/motion/Figure.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "ui/effects/KX_Skelo_UnitMotion.h"

REGISTER_COMPONENT(KX_Skelo_Emotion);

const KX_Skelo_Emotion::Mood* KX_Skelo_Emotion::MoodNow() const {
  using Self = KX_Skelo_Emotion;
  // The rows must keep the order of SP_AnimationSetup, whose value is the index. They point to
  // members rather than hold names, so one constant table serves every object with its own names.
  // Joke borrows the normal body and face.
  static constexpr std::array<Mood, 5> moods = {
      {{&Self::motion_Idle, &Self::face_Normal, &Self::talk_Normal_idle, &Self::talk_Normal},
       {&Self::motion_Happy, &Self::face_Happy, &Self::talk_Happy_idle, &Self::talk_Happy},
       {&Self::motion_Sad, &Self::face_Sad, &Self::talk_Sad_idle, &Self::talk_Sad},
       {&Self::motion_Angry, &Self::face_Angry, &Self::talk_Angry_idle, &Self::talk_Angry},
       {&Self::motion_Idle, &Self::face_Normal, &Self::talk_Joke_idle, &Self::talk_Joke}}};
  const auto index = static_cast<std::size_t>(sp_animation);
  // The cast makes a negative value huge, so this one test catches both ends.
  return index < moods.size() ? &moods[index] : nullptr;
}

void KX_Skelo_Emotion::OnCreate() {
  if (!skeletonanimation) skeletonanimation = object->Find<Figure>(Search::ActiveOnly);
  if (!skeletonanimation) return;
  sp_animation = SP_AnimationSetup::Normal;
  SpUnit_AniSetting();
}

void KX_Skelo_Emotion::SpUnit_AniSetting() {
  if (const Mood* mood = MoodNow()) UnitMotionSetup(this->*mood->motion, this->*mood->face, this->*mood->idle);
}
void KX_Skelo_Emotion::SpUnit_TalkSetting() {
  if (const Mood* mood = MoodNow()) UnitTalkSetup(this->*mood->talk);
}

void KX_Skelo_Emotion::UnitMotionSetup(const std::string& track0, const std::string& track1,
                                       const std::string& track2) {
  if (!skeletonanimation) return;
  // A name that means no animation leaves its track as it was.
  if (IsAnimationNamed(track0)) skeletonanimation->Set(0, track0, true);
  if (IsAnimationNamed(track1)) skeletonanimation->Set(1, track1, true);
  UnitTalkSetup(track2);
}
void KX_Skelo_Emotion::UnitTalkSetup(const std::string& track2) {
  // The mouth plays once, for the idle name as well as the talking one.
  if (skeletonanimation && IsAnimationNamed(track2)) skeletonanimation->Set(2, track2, false);
}

void KX_Skelo_Emotion::Describe(Fields& f) {
  FIELDS(f, sp_animation);
  OPTIONAL_FIELDS(f, skeletonanimation);
  FIELDS(f, motion_Idle, motion_Happy, motion_Sad, motion_Angry, face_Angry, face_Normal, face_Happy, face_Sad,
         talk_Normal, talk_Normal_idle, talk_Happy, talk_Happy_idle, talk_Joke, talk_Joke_idle, talk_Sad, talk_Sad_idle,
         talk_Angry, talk_Angry_idle);
  CALLS(f, SpUnit_AniSetting, SpUnit_TalkSetting);
}
