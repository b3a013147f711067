#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "modes/common/CardList.h"
#include "net/records/GuildWar.h"

class GuildBattleReportList;
class Text;
struct GuildPVPSimpleUserData;

/// A member's score in the war, and how his attacks went.
class GuildBattleResultCard : public Component {
 public:
  struct SlotShowData {
    Ptr<GuildPVPSimpleUserData> member;
    GuildPVPUserTotals totals;
  };
  struct WarResult {
    Ref<Object> war_bg, war_change, war_lose, war_win;
    void Describe(Fields& f);
  };

  void SetCardData(const SlotShowData& data, std::int32_t slotSeqNo, std::function<void()> clicked);
  void OnClickSlotCard();
  void Describe(Fields& f) override;

 private:
  /// Those still to be made stand left of those that were.
  void ShowAttacks(const GuildPVPUserTotals& totals);

  Ref<Object> BGPanel, MyBGPanel;
  Ref<Text> reportScore, reportName, reportCount;
  std::vector<WarResult> reportWarResult;
  std::function<void()> slotClickHandler;
};

/// The members of one side by their score. A tap shows a member's attacks in the report beside it.
class GuildBattleResultList : public CardList {
 public:
  std::int32_t MakeItemList();
  bool ShowCard(Object* card, std::int32_t index) override;
  void Describe(Fields& f) override;

 private:
  Ref<GuildBattleReportList> guildUserReport;
  std::int32_t currentWarSlotType = 0;
  std::vector<GuildBattleResultCard::SlotShowData> listShowData;
};
