#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class Text;
struct GuildPVPUserResultData;

/// An attack: who against whom, and how it went for the attacker. A layout may have only one of the names.
class GuildBattleRecordCard : public Component {
 public:
  /// `slotSeqNo`: its place in a list, whose lines are shaded in turn.
  void SetCardData(const GuildPVPUserResultData& attack, std::int32_t slotSeqNo);
  void Describe(Fields& f) override;

 private:
  /// In the colour of its side, where both names show.
  std::string NameText(std::int32_t csn, std::int32_t guildSN, const std::string& name) const;

  Ref<Object> MyBGPanel, result_win, result_lose, result_draw;
  Ref<Object> BGPanel;
  Ref<Text> reportAttackerName, reportOtherUserName;
  Ref<Text> reportDamagedPecent;
};
