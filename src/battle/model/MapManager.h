#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <vector>

#include "battle/model/Hex.h"
#include "data/hero/SkillTypes.h"
#include "engine/base/OrderedMap.h"

struct DataHero_SkillBaseRow;
struct DataHero_TargetRangeRow;
struct stMapCell;

/// Where one tile lies as seen from another. Top is a higher row, further from the viewer.
enum class AttackDirection : std::int32_t {
  TopLeft = 0,
  TopRight = 1,
  CenterLeft = 2,
  Center = 3,
  CenterRight = 4,
  BottomLeft = 5,
  BottomRight = 6,
};

/// A node of the path search.
struct MapPath {
  static constexpr std::int32_t none = -1;
  MapPath(std::int32_t parent, Hex* hex, std::int32_t g, std::int32_t h)
      : Parent(parent), m_sCurHex(hex), F(g + h), G(g), H(h) {}
  std::int32_t Parent;  // its place in the closed list
  Hex* m_sCurHex;       // a node lives no longer than its search
  std::int32_t F, G, H;
};

/// The board: columns and rows of tiles, every odd row half a tile further right. "Grid order" is column by column,
/// rows from 0 within each; it decides ties. A path holds its goal and not its start; an empty one is none.
class MapManager : public Component {
 public:
  using eHexMoveType = ::eHexMoveType;
  using SkillRow = Ptr<const DataHero_SkillBaseRow>;

  static constexpr float m_nHexW = 1.7f, m_nHexH = 1.96f;
  static constexpr float m_MapHexLayer = -2.38f, m_MapBlockLayer = -2.39f;
  static constexpr const char* m_resHexObject = "DB_BaseHexagon";
  static constexpr std::int32_t NULL_SLOT_NUM = -1;
  static constexpr std::int32_t lastHeroSpawn = 9;  // towers stand on the higher numbers
  /// The six neighbours, for even and for odd rows, in the order in which the search visits them.
  static constexpr MapPoint m_aDirs[2][6] = {{{1, 0}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}, {0, 1}},
                                             {{1, 0}, {1, -1}, {0, -1}, {-1, 0}, {0, 1}, {1, 1}}};

  static inline Ref<MapManager> Instance;  // ask this where there may be no board
  /// None, with an error line, when the scene has no board.
  static MapManager* GetInstance();

  Ref<Object> m_sHexObject;  // the template of the tiles; none: bare ones
  std::int32_t m_nMapSizeX = 0, m_nMapSizeY = 0;
  std::vector<HexList> m_aMap;  // [column][row]
  OrderedMap<std::int32_t, Ref<Hex>> m_lUserRespown, m_lEnemyRespown;
  HexList m_lAttackTargetHexs, m_lRevengeAttackTargetHexs;
  UnitList m_lAttackTargetUnits, m_lRevengeAttackTargetUnits;
  HexList m_lMoveAbleHexs;  // in grid order
  bool m_bCheckMoveByMoveAbleTile = false, m_bAllUnitCheck = false;
  std::int32_t m_nMyTeamRespawnTotalCount = 0, m_nOtherTeamRespawnTotalCount = 0;
  std::int32_t m_nSelectedRespawnNumber = NULL_SLOT_NUM;

  // --- rules/board/MapManager.cpp
  void CreateMap(const std::vector<Ptr<const stMapCell>>& cells);
  static Vec3 GetMapWorldPos(std::int32_t x, std::int32_t y, float high);
  static MapPoint Hexm_sMapPos_to_Point(const Hex* hex);
  static std::int32_t GetDistance(MapPoint a, MapPoint b);  // of cube coordinates
  static std::int32_t GetDistance(const Hex* a, const Hex* b);
  Hex* GetHex(std::int32_t x, std::int32_t y, std::int32_t z = 0) const;
  /// The tile at an offset that is written for a centre on an even row; none outside the board.
  Hex* GetOffsetHex(const Hex* centre, std::int32_t offsetX, std::int32_t offsetY) const;
  Hex* GetCenterHex() const;
  Hex* getUnitRespownHex(bool bUserPlayer, std::int32_t nSlotNumber) const;
  const HexList& Tiles() const { return tiles_; }  // in grid order
  void OnCreate() override;
  void OnDestroy() override;

  // --- flow/turns/SceneView.cpp
  /// For scenery, which follows the scale of the tile marks. Odd rows are not shifted.
  static Vec3 GetMapWorldPosTheme(float x, float y, float high);

  // --- rules/board/MapManager_Paths.cpp
  /// The goal may be closed or occupied. Without a mover it is the unit on `start`.
  HexList GetPath(Hex* start, Hex* dest, PlayerBase* sInputMovePlayer, bool bCheckMoveByMoveAbleTile,
                  bool bAllUnitCheck);
  HexList GetAbleAttackHexPath(Hex* start, Hex* dest, PlayerBase* sInputMovePlayer, bool bCheckMoveByMoveAbleTile);
  HexList GetNeibhors(PlayerBase* sMovePlayer, Hex* pos) const;
  HexList GetAbleAttackHex_Neibhors(PlayerBase* sMovePlayer, Hex* pos) const;  // uncalled
  HexList GetRaidBossNeibhors(PlayerBase* sMovePlayer,
                              Hex* pos) const;  // uncalled; flow/raid: none where its parts have no room
  bool isReachable(Hex* start, Hex* Dest, std::int32_t moveRange);
  /// Cuts a path to so many steps, and further until it ends on a free tile that can be stood on.
  static void TrimPath(HexList& path, std::int32_t moveRange);

  // --- rules/board/MapManager_Approach.cpp
  HexList FindTargetPlayerAttackablePath(PlayerBase* sSelectPlayer, PlayerBase* sTargetPlayer);
  HexList FindTargetPlayerEqualAttackDistanceablePath(PlayerBase* sSelectPlayer, PlayerBase* sTargetPlayer);
  static bool checkHighTargetPatchSkill(const SkillRow& skill);
  HexList FindHighTargetPlayerPath(PlayerBase* sSelectPlayer, PlayerBase* sTargetPlayer, const SkillRow& skill);
  Hex* FindTargetAttackAbleHex(PlayerBase* sSelectPlayer, PlayerBase* sTargetPlayer);
  Hex* GetMoveFirstHexTarget(PlayerBase* sAIPlayer) const;
  /// Whether automatic play has a use for the skill in this turn.
  bool CheckFindTargetPlayerEqualAttackDistanceablePath(std::int32_t nSkillID, PlayerBase* sSelectPlayer) const;

  // --- rules/board/MapManager_Ranges.cpp
  static bool CheckHexUnitObject(const Hex* start, bool bFindCurrentMoveHex, bool bAllPlayer, bool bPlayerTeam);
  static bool NoCheckHexDummyUnitObject(const Hex* start, bool bFindCurrentMoveHex, bool bAllPlayer,
                                        bool bPlayerTeam);  // uncalled
  static bool CheckHexCurrentTurnUnitObject(const Hex* sPlayerHex, const Hex* start) {
    return sPlayerHex == start;
  }  // uncalled
  /// True when a part of the raid boss would not fit, were the boss on that tile.
  static bool CheckAllDummyHexTile(Hex* pos);
  void ResetHexState();
  void ResetHexAttackState();
  void PreMoveHexbyMoveRange(PlayerBase* sPlayerBase, std::int32_t nMoveRange);
  void DrawMoveHexbyMoveRange(PlayerBase* sPlayerBase, std::int32_t nMoveRange, bool bReDrawAttack);
  // What can be hit from anywhere in the move range.
  std::int32_t DrawAttackHexbyAttackRange(PlayerBase* sCurrentPlayer, Hex* start, std::int32_t nAttackRange,
                                          std::int32_t nMoveRange);
  std::int32_t DrawAttackHexbyAttackRange(Hex* start, std::int32_t nAttackRange, std::int32_t nMoveRange);
  std::int32_t RedrawAttackHexbyAttackRange(PlayerBase* sCurrentPlayer, Hex* start, std::int32_t nAttackRange,
                                            std::int32_t nMoveRange);
  void DrawAttackHexbyAttackRangeAndMoveHex(PlayerBase* unit, const HexList& lFindMovableHex,
                                            const HexList& lCheckRangeHex, HexList& lDrawHex,
                                            std::int32_t nAttackRange);
  void DrawEqualAttackDistanceHexbyAttackRangeAndMoveHex(PlayerBase* unit, const HexList& lFindMovableHex,
                                                         const HexList& lCheckRangeHex, HexList& lDrawHex,
                                                         std::int32_t nAttackRange);
  // What the acting unit can hit from one tile; the number of such tiles.
  std::int32_t DrawAttackHexbyAttackRange(Hex* start, std::int32_t nAttackRange);
  std::int32_t DrawEqualDistanceAttackHexbyAttackRange(Hex* start, std::int32_t nAttackRange);

  // --- rules/board/MapManager_Landing.cpp
  static AttackDirection GetAttackDirection(const Hex* sAttackerPos, const Hex* sTargetPos);
  /// The farthest free tile up to `nRange` steps beyond the second tile, or none.
  Hex* GetKnockbackPos(const Hex* sAttackerCurHex, const Hex* sTargetCurHex, std::int32_t nRange,
                       SkillPosType eSkillPosType = {}) const;
  Hex* GetDrawPos(const Hex* sAttackerCurHex, const Hex* sTargetCurHex, std::int32_t nRangeCode,
                  SkillPosType eSkillPosType = {}) const;

  // --- rules/board/MapManager_Areas.cpp
  void FindTargetRange(PlayerBase* sAttacker, PlayerBase* sTarget, HexList& lAttackTargetHexs,
                       UnitList& lAttackTargetUnits, bool bSecondRangecode) const;
  void PreFindTargetRange(PlayerBase* sAttacker, PlayerBase* sTarget, HexList& lAttackTargetHexs) const;
  std::int32_t GetPreMoveTileAttackTargetCount(PlayerBase* sAttacker, PlayerBase* sTarget, Hex* PreMoveHex,
                                               const SkillRow& skill) const;
  void drawAttackTargetHex(PlayerBase* sAttackUnit, PlayerBase* sTargetUnit);
  void RevengeDrawAttackTargetHex(PlayerBase* sAttackUnit, PlayerBase* sTargetUnit);
  void drawAllOtherTeamTargetHex(PlayerBase* sAttackUnit, PlayerBase* sTargetUnit);
  void drawNoRangeSelectTargetHex(PlayerBase* sAttackUnit);
  static void updateAttackTargetUnits(bool bUnitTeam, const HexList& tiles, UnitList& units);
  static void updateNoCheckTeamAttackTargetUnits(const HexList& tiles, UnitList& units, PlayerBase* sAttacker,
                                                 const SkillRow& skill);
  static void updateAttackAllOtherTemaTargetUnits(bool bUnitTeam, UnitList& units);
  static void updateNoRangeSelectTargetUnits(PlayerBase* sAttacker, bool bUnitTeam, UnitList& lAttackTargetUnits,
                                             std::int32_t nTargetCount);
  /// The place of `to` as seen from `from`, were that on an even row: the key of patterns that turn.
  static MapPoint DirectionKey(const Hex* from, const Hex* to);

  // --- flow/teams/MapManager_Arrangement.cpp. The player's places go by their numbers
  /// The first tap picks a hero, the second moves him there or swaps him with who stands there.
  void OnSelectHex_ArrangeMode(Hex* hex);
  void OnSelectUserRespawnHex(std::int32_t slotNum);
  void SetSelectedRespawnSlotNum(std::int32_t slotNum);
  void ClearSelectedRespawnSlot() { SetSelectedRespawnSlotNum(NULL_SLOT_NUM); }
  void SwapRespawnPosition(std::int32_t slotNum_1, std::int32_t slotNum_2);
  void ShowArrangementUnit();
  void ShowArrangementTile();
  static void ClearArrangementHex();
  Hex* GetUserRespawnHex(std::int32_t slotNum) const;  // or none
  HexList GetUserRespawnHexList(std::int32_t nMaxSlotNumber = INT32_MAX) const;
  Hex* GetSelectedRespawnHex() const { return GetUserRespawnHex(m_nSelectedRespawnNumber); }
  std::int32_t GetSlotNum(const Hex* hex) const;
  static PlayerBase* GetPlayerBase(const Hex* hex, bool playerTeamOnly);

 private:
  using LeaveRule = bool (MapManager::*)(PlayerBase*, Hex*) const;

  void CreateTile(std::int32_t x, std::int32_t y, const stMapCell* cell);
  void RegisterSpawn(Hex* tile, bool isPlayers, std::int32_t slot);

  HexList FindPath(PlayerBase* mover, Hex* start, Hex* dest, LeaveRule mayLeave);
  bool MayLeave(PlayerBase* mover, Hex* pos) const;
  bool MayLeaveToAttack(PlayerBase* mover, Hex* pos) const;
  HexList TilesAround(const Hex* pos) const;
  void AddToOpenList(const MapPath& p);

  void FindMoveRange(PlayerBase* unit, std::int32_t moveRange, bool asRaidBoss);
  void FindAttackRange(PlayerBase* unit, Hex* start, std::int32_t attackRange, std::int32_t moveRange, bool isRedraw);
  std::int32_t ShowDirectRange(PlayerBase* unit, const std::function<bool(Hex*)>& holdsTarget);
  static void ShowAttackRange(PlayerBase* unit, const HexList& tiles);
  void OfferToGiveUp(PlayerBase* unit);

  /// False, with an error line, when the table has no such pattern.
  bool AddArea(const SkillRow& skill, std::int32_t rangeCode, const Hex* from, const Hex* target, const Hex* centre,
               HexList& tiles) const;
  void ShowTargets(PlayerBase* attacker, HexList tiles);

  HexList tiles_;
  std::vector<MapPath> OpenList, ColosedList;
  std::vector<char> closed_;  // by the tiles' places in grid order
};
