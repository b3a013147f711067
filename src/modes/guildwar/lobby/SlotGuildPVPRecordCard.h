#pragma once

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class Text;
struct GuildPVPUserResultData;

/// An attack on the member who is looked at.
class SlotGuildPVPRecordCard : public Component {
 public:
  void SetCardData(const GuildPVPUserResultData& attack);
  void Describe(Fields& f) override;

 private:
  Ref<Text> UserNameText, UserDamagedText;
  Ref<Object> BreakerIcon;
};
