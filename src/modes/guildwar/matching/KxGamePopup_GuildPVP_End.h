#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "modes/guildwar/matching/WarGuildPanel.h"
#include "net/records/BattleResult.h"
#include "ui/stack/RvController.h"

class Animator;
class SlotItemCard;
class Text;

/// How a war has ended. The payload: the records of the own and of the other guild.
class KxGamePopup_GuildPVP_End : public RvController {
 public:
  void OnClickClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void ShowOutcome(_tagGAME_RESULT_TYPE result);

  WarGuildPanel myGuild, otherGuild;
  Ref<Text> ladderText;
  Ref<Animator> resultAnimator;
  Ref<SlotItemCard> PersonRewardGuild, GuildRewardConquest;
};
