#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/base/Value.h"
#include "modes/common/CardList.h"

class Object;
struct DataStage_AreaBaseRow;
struct DungeonStageShowData;
struct RiftDungeonData;

/// The floors of the selected dungeon. Where none of them is selected it selects the deepest that is open.
class DungeonStageList : public CardList {
 public:
  void MakeStageList(const Ptr<RiftDungeonData>& rift);
  bool ShowCard(Object* card, std::int32_t index) override;
  static std::int32_t ChooseStage(const DataStage_AreaBaseRow& dungeon, const Ptr<RiftDungeonData>& rift,
                                  std::int32_t selected);

  std::vector<Ptr<DungeonStageShowData>> listHeroShow;
  std::function<void(const Ptr<DungeonStageShowData>&)> callbackClickHandler;

 private:
  Routine SetListPosition();

  std::int32_t m_nSelectStage = 0;
  std::int32_t _openItem = 0;  // cards up to the selected one
};

class DungeonStageItemRow : public CardRow {};
