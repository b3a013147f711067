#pragma once

#include <string>

#include "engine/objects/Component.h"

class Figure;

/// The figure of somebody who talks: a motion of the body, a face and the mouth, for each of five moods.
class KX_Skelo_Emotion : public Component {
 public:
  enum class SP_AnimationSetup { Normal, Happy, Sad, Angry, Joke };
  SP_AnimationSetup sp_animation = SP_AnimationSetup::Normal;
  Ref<Figure> skeletonanimation;

  void SpUnit_AniSetting();   // shows the mood
  void SpUnit_TalkSetting();  // and talks in it
  void UnitMotionSetup(const std::string& track0, const std::string& track1, const std::string& track2);
  void UnitTalkSetup(const std::string& track2);

  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  struct Mood {
    std::string KX_Skelo_Emotion::*motion, KX_Skelo_Emotion::*face, KX_Skelo_Emotion::*idle, KX_Skelo_Emotion::*talk;
  };
  const Mood* MoodNow() const;  // null: there is no such mood
  std::string motion_Idle = "Motion_idle", motion_Happy = "Motion_happy", motion_Sad = "Motion_sad",
              motion_Angry = "Motion_angry";
  std::string face_Angry = "Face_angry", face_Normal = "Face_normal", face_Happy = "Face_happy", face_Sad = "Face_sad";
  std::string talk_Normal = "Talk_normal", talk_Normal_idle = "Talk_normal_idle", talk_Happy = "Talk_happy",
              talk_Happy_idle = "Talk_happy_idle", talk_Joke = "Talk_joke", talk_Joke_idle = "Talk_joke_idle",
              talk_Sad = "Talk_sad", talk_Sad_idle = "Talk_sad_idle", talk_Angry = "Talk_angry",
              talk_Angry_idle = "Talk_angry_idle";
};
