#pragma once

#include "battle/model/ItemData_StageItem.h"
#include "battle/skills/Skirmish.h"

/// A board told as text: rows from 0 on, parted by "/". "." is ground, "~" a hole, "#" a rock; "H" is the acting hero,
/// "h" another, "e" an enemy. The hero comes first in the list of units, the others as they are read. All move 2 tiles.
class SmallBoard : public Skirmish {
 protected:
  PlayerBase& Lay(std::string_view picture) {
    ClearBoard();
    const auto rows = Split(picture, '/');
    std::vector<Ptr<const stMapCell>> cells;
    const auto forEachCell = [&](auto visit) {
      for (int y = 0; y < std::ssize(rows); ++y)
        for (int x = 0; x < std::ssize(rows[y]); ++x) visit(x, y, rows[y][x]);
    };
    forEachCell([&](int x, int y, char sign) {
      cells.push_back(Make<const stMapCell>(stMapCell{{x, y, sign == '#' ? 3 : sign == '~' ? 2 : 1, "", ""}}));
    });
    map->m_nMapSizeX = static_cast<int>(rows[0].size());
    map->m_nMapSizeY = static_cast<int>(rows.size());
    map->CreateMap(cells);
    for (const std::string_view signs : {"H", "he"})
      forEachCell([&](int x, int y, char sign) {
        if (signs.find(sign) != signs.npos) Stats(Unit(sign != 'e', x, y)).m_nMoveRange = 2;
      });
    units->m_sCurrentPlayer = units->m_lPlayers.front();
    return *units->m_sCurrentPlayer;
  }

  PlayerBase& At(int column, int row) { return *units->FindPlayerByHexPos(map->GetHex(column, row), true); }
  /// A new skill in the unit's next slot, selected.
  int Select(PlayerBase& unit, const std::string& columns) {
    Teach(unit, Skill(columns));
    unit.setSkillSlot(static_cast<int>(unit.m_lSkillData.size()) - 1);
    return unit.m_nSelectSkillID;
  }
  void ShowRanges(PlayerBase& unit) { map->DrawMoveHexbyMoveRange(&unit, Stats(unit).GetMoveRange(&unit), false); }

  /// "1,0 2,0"
  static std::string Told(const HexList& tiles) {
    std::string all;
    for (const Hex* tile : tiles)
      if (tile) all += Format("{0}{1},{2}", all.empty() ? "" : " ", tile->m_sMapPos.X, tile->m_sMapPos.Y);
    return all;
  }
  static std::string Told(const UnitList& standing) {
    HexList tiles;
    for (const PlayerBase* unit : standing) tiles.push_back(unit->m_sCurHex);
    return Told(tiles);
  }
  std::string Marked(bool Hex::* mark) const {
    HexList tiles = map->Tiles();
    std::erase_if(tiles, [&](const Hex* tile) { return !(tile->*mark); });
    return Told(tiles);
  }
};
