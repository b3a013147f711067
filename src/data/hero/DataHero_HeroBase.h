#pragma once

#include <array>
#include <vector>

#include "data/hero/HeroTypes.h"
#include "data/rows/HeroRows.h"
#include "data/table/DesignTable.h"

struct DataHero_HeroBaseRow : TableRow<stResData_HeroBase> {
  ::eHeroType heroType = ::eHeroType::None;
  eHeroElement heroElementType = eHeroElement::ALL;
  eHeroClassType heroClassType = eHeroClassType::NONE;
  eHeroMoveType heroMoveType = eHeroMoveType::WALK;
  std::array<std::int32_t, 4> listSkill{};    // 0: an empty slot
  std::vector<std::int32_t> listLocation_id;  // where the hero can be had
  std::vector<std::int32_t> listLocation_param;
  void Init_Editor_LoadRow();
};

/// Every hero, monster, tower and boss: element, class, stats, skills, pictures.
class DataHero_HeroBase : public DesignTable<DataHero_HeroBase, DataHero_HeroBaseRow, RowKey<&stResData_HeroBase::id>,
                                             TableBase::OnLanguage::Reload> {
 public:
  using eHeroType = ::eHeroType;
  using eHeroElement = ::eHeroElement;
  using eHeroClassType = ::eHeroClassType;
  using eHeroMoveType = ::eHeroMoveType;

  Row GetResource(std::int32_t nKeyNo) {
    Load();
    return nKeyNo > 0 ? DesignTable::GetResource(nKeyNo) : nullptr;
  }
  /// Heroes of the hero book; 0 until the table is in use.
  std::int32_t GetCollectionHeroCount() const { return m_nCollectionHeroCount; }

 private:
  void OnClear() override { m_nCollectionHeroCount = 0; }
  void OnRow(const Row& row) override { m_nCollectionHeroCount += row->excelData.book > 0; }
  std::int32_t m_nCollectionHeroCount = 0;
};
