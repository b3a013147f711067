#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Value.h"
#include "modes/versus/VersusList.h"

struct GuildPVPUserResultData;

/// All attacks of the war, as the server has told them.
class GuildBattleRecordList : public VersusList {
 public:
  std::int32_t MakeItemList() override;
  void ShowCard(Object* card, std::int32_t index) override;

 private:
  std::vector<Ptr<GuildPVPUserResultData>> listShowData;
};
