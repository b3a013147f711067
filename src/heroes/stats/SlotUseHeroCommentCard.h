#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"
#include "net/records/HeroStats.h"

class Button;
class Fields;
class Image;
class Text;

/// What a player has written about a hero, to be liked or reported once.
class SlotUseHeroCommentCard : public Component {
 public:
  void SetCardData(const HeroStatsMessageData& data);
  void Describe(Fields& f) override;

 private:
  void ShowAppraisal();
  void Appraise(std::int32_t question, std::int32_t appraisal) const;
  void OnClickLike();
  void OnClickBad();

  Ref<Text> LikeCount, Name, Desc, Time;
  Ref<Image> LikeIcon, MessageTypeImg, BG, SecondBG;
  Ref<Button> LikeButton, AccusationButton;
  HeroStatsMessageData slotShowData;
};
