#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Value.h"
#include "modes/common/CardList.h"

struct GuildPVPUserResultData;

/// All attacks of the war, as the server has told them.
class GuildBattleRecordList : public CardList {
 public:
  std::int32_t MakeItemList();
  bool ShowCard(Object* card, std::int32_t index) override;

 private:
  std::vector<Ptr<GuildPVPUserResultData>> listShowData;
};
