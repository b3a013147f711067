#pragma once

#include "net/Record.h"
#include "net/records/Runes.h"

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

/// An entry of the inventory, or a reward.
struct InventoryData : Record<InventoryData> {
  std::int32_t ISN = 0, ItemID = 0, Amount = 0;
  std::int32_t ExpireTime = 0;  // server time; in a reward the seconds it will last; 0: for ever
  Ptr<RuneData> sRuneData = Make<RuneData>();

  bool isNewItem = false;  // shown as new; of player experience: the player has levelled up
  std::int32_t nGetTitleMessage = 0, nSortValue = 0, nRewardType = 0;  // of the screens

  void fields(Wire& w);
};

struct InventoryDatas : RecordMap<InventoryDatas, InventoryData, &InventoryData::ISN> {
  explicit InventoryDatas(bool bUpdateMyPoint = false) : m_bUpdateMyPoint(bUpdateMyPoint) {}
  bool m_bUpdateMyPoint;  // the player's own: currencies, tickets and experience follow it
};

/// Rewards.
struct ListInventoryDatas : RecordList<ListInventoryDatas, InventoryData, &InventoryData::ISN> {};

/// What a series of repeated battles has brought. Not sent.
struct RepeatWarListInventoryDatas : RecordList<RepeatWarListInventoryDatas, InventoryData, &InventoryData::ISN> {};
