#pragma once

#include <set>

#include "net/wire/Record.h"

struct DataQuest_Request_ListRow;

struct ChallengeMissionData : Record<ChallengeMissionData> {
  std::int32_t nSlot = 0, nQuestIndex = 0;
  std::int32_t nRegDate = 0;  // server time at which it was dealt
  std::int32_t nRewardIndex = 0, nRewardCount = 0;
  std::int32_t nCompleteDate = 0;  // 0: open
  std::int32_t nRequire = 0;       // what its counter must reach

  void fields(Wire& w);
};

struct ChallengeMissionDatas : RecordMap<ChallengeMissionDatas, ChallengeMissionData, &ChallengeMissionData::nSlot> {
  Ptr<ChallengeMissionData> GetDataBySlot(std::int32_t nSlot) const { return GetData(nSlot); }
  Ptr<ChallengeMissionData> GetDataByQuestIndex(std::int32_t nQuestIndex) const;  // also a completed one
  /// The first whose reward waits, else the last that is open, or none.
  Ptr<ChallengeMissionData> GetDataQuick() const;
  bool IsActivetedQuest(std::int32_t nQuestIndex) const { return m_dQuestIndex.contains(nQuestIndex); }

  /// Dealt within five minutes of now, until the player has seen them.
  bool IsNewChallengeMission(std::int32_t nSlot) const { return m_dNewQuest.contains(nSlot); }
  void ClearNewChallengeMissionInfo();
  void FindNew();  // once more, when the server's clock is known

  /// A mission that takes a slot counts from 0.
  void SetData(const Ptr<ChallengeMissionData>& mission);
  void RemoveData(std::int32_t nSlot);

  void fields(Wire& w);

 private:
  void CheckNew(const ChallengeMissionData& mission);
  void FindOpenQuests();
  std::set<std::int32_t> m_dQuestIndex;  // quests of open missions
  std::set<std::int32_t> m_dNewQuest;    // slots
};

struct RequestMissionData : Record<RequestMissionData> {
  std::int32_t nSlot = 0;  // 1 to 5
  std::int32_t nRequestIndex = 0, nRequestLv = 0;
  std::int32_t nCompleteTime = 0;  // server time at which the party is back; 0: none is out
  std::int32_t nAutoResetTime = 0, nNormalRewardID = 0, nNormalRewardAmount = 0, nBigRewardID = 0, nBigRewardCount = 0,
               nGetBigRaewardRate = 0;
  std::array<std::int32_t, 5> aBonusDeckID{};  // heroes or classes, 0: none
  std::array<std::int32_t, 6> aSlotHero{};     // HSN of who is away, 0: empty

  Ptr<const DataQuest_Request_ListRow> sRequestBaseData;  // none: not shown
  std::int32_t nBonusDeckType = 0;                        // 1: aBonusDeckID are classes, else heroes

  void FindBaseData();

  void fields(Wire& w);
};

struct RequestMissionDatas : RecordMap<RequestMissionDatas, RequestMissionData, &RequestMissionData::nSlot> {
  void SetData(const Ptr<RequestMissionData>& mission);  // ignores one without a slot
  /// By the player's level.
  static std::int32_t GetRequestMissionOpenSlot();
  static std::int32_t GetRequestMissionOpenPartyCount();
  std::int32_t GetRequestMissionRunningPartyCount() const;
  bool CheckRequestMissionEvent() const;  // a party is back, or another may leave
};

struct RequestMissionResetData : Record<RequestMissionResetData> {
  std::array<std::int32_t, 5> aSlotReset{};  // above 0: dealt anew by the last refresh

  bool GetSlotReset(std::int32_t nSlot) const {  // from 1 on
    return nSlot >= 1 && nSlot <= 5 && aSlotReset[static_cast<std::size_t>(nSlot - 1)] > 0;
  }
  void ClearSlotReset() { aSlotReset = {}; }

  void fields(Wire& w);
};
