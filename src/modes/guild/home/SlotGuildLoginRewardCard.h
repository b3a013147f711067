#pragma once

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class Image;
class SlotItemCard;
class Text;
struct stDataGuild_Guild_Attendance;

/// What it earns when so many members look in on a day.
class SlotGuildLoginRewardCard : public Component {
 public:
  void SetCardData(const stDataGuild_Guild_Attendance& band);
  void Describe(Fields& f) override;

 private:
  Ref<Text> title;
  Ref<SlotItemCard> memberReward, guildReward1, guildReward2;
  Ref<Image> background;
  Ref<Object> separator;
};
