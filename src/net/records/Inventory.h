#pragma once

#include "net/records/Runes.h"
#include "net/wire/Record.h"

enum class _tagITEMID : std::int32_t {
  GEM = 6,
  GUILDPOINT,
  FRIENDPOINT,
  HONORPOINT,
  SILVER,
  AP,
  ARENA_TICKET,
  SPIRIT_STONE,
  COSTUME_COIN,
  PLAYEREXP = 20,
  GUILDEXP,
  GUILD_DUNGEON_SCORE,
  HERO_EXP
};
enum class _tagITEMTYPE : std::int32_t { NORMAL, AWAKEN_MATERIAL, RUNE, HERO_PIECE, HERO };
enum class _tagINVENTREWARDTYPE : std::int32_t { NORMAL, FIRST_REWARD, EVENT_REWARD };

/// An entry of the inventory, or a reward.
struct InventoryData : Record<InventoryData> {
  std::int32_t ISN = 0, ItemID = 0, Amount = 0;
  std::int32_t ExpireTime = 0;  // server time; in a reward the seconds it will last; 0: for ever
  Ptr<RuneData> sRuneData = Make<RuneData>();

  Ptr<const DataItem_ItemRow> itemBaseData;
  bool isNewItem = false;                             // shown as new; of player experience: the player has levelled up
  std::int32_t nGetTitleMessage = 0, nSortValue = 0;  // of the screens
  std::int32_t nRewardType = 0;                       // _tagINVENTREWARDTYPE

  /// Finds its row: to be called after ItemID was set by hand.
  void FindBaseData();

  void fields(Wire& w);
};

struct ListInventoryDatas;

/// What the player owns, by serial number. Stacks hold one entry for all, runes one each.
///
/// The player's own inventory also keeps the account in step: the currencies follow their entries, tickets and
/// experience go to their records and not into it, new things are marked and counted for quests.
struct InventoryDatas : RecordMap<InventoryDatas, InventoryData, &InventoryData::ISN> {
  explicit InventoryDatas(bool bUpdateMyPoint = false) : m_bUpdateMyPoint(bUpdateMyPoint) {}
  bool m_bUpdateMyPoint;  // the player's own

  /// Of that kind the one that lasts longest, or else the first; or none.
  Ptr<InventoryData> GetDataByItemID(std::int32_t itemID) const;
  /// How many the player has, whatever container is asked.
  static std::int32_t GetAmountByItemID(std::int32_t itemID);
  std::int32_t GetRuneInventoryCount() const;
  std::int32_t GetPossibleGachaCount() const;      // 1: some summon can be paid with its own tickets
  std::int32_t GetPossibleHeroPieceCount() const;  // 1: the pieces of some hero are complete

  /// The entry as it is now.
  void SetData(const Ptr<InventoryData>& entry);
  /// Something gained: a stack or a time grows by it. The entry may be kept; AddDatas keep copies.
  void AddData(const Ptr<InventoryData>& entry, bool isNewItem);
  void AddDatas(const InventoryDatas& other);
  void AddDatas(const ListInventoryDatas& other);
  /// Something spent: never more than there is.
  void UseData(const InventoryData& entry);
  void UseDatas(const InventoryDatas& other);

  void fields(Wire& w);

 private:
  void AddStack(const Ptr<InventoryData>& entry, bool isNewItem);
};

/// Rewards.
struct ListInventoryDatas : RecordList<ListInventoryDatas, InventoryData, &InventoryData::ISN> {};

/// What a series of repeated battles has brought. Not sent.
struct RepeatWarListInventoryDatas : RecordList<RepeatWarListInventoryDatas, InventoryData, &InventoryData::ISN> {
  /// Sums up what can be stacked.
  void AddData(const Ptr<InventoryData>& entry);
};
