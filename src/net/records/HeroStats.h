/*
 * Holds the figures about heroes that are shared between players, and the player's own count of
 * draws. HeroStatsData is the root for one hero: it owns the comments, grouped by language and
 * then by nSN, and the recommended runes with their main options. The maps take their key from a
 * field of the record itself, so that field has to be set before a record is stored and must not
 * change afterwards.
 */
#pragma once

#include "net/wire/Record.h"

// The values go over the wire as a single byte, so their order is part of the format.
enum class _tagHeroStatsMessageType : std::uint8_t { NEW, BEST, ADMIN_CHOICE };

/// A player's comment on a hero.
struct HeroStatsMessageData : Record<HeroStatsMessageData> {
  std::int32_t nSN = 0, tWriteTime = 0, nCSN = 0;
  std::string sName;
  std::int32_t nAccountLevel = 0, nLanguageCode = 0, nLikeCount = 0;
  std::string sContents;
  std::int32_t nAccusationCount = 0;
  std::int32_t nDeleted = 0;      // not 0: deleted
  std::int32_t nAdminChoice = 0;  // not 0: picked by the operators
  _tagHeroStatsMessageType eMessageType{};

  // Not part of fields(), so whoever needs it has to set it.
  std::int32_t nHeroID = 0;  // told apart from the record

  void fields(Wire& w);
};

/// The comments in one language.
struct HeroStatsMessageDatas : RecordMap<HeroStatsMessageDatas, HeroStatsMessageData, &HeroStatsMessageData::nSN> {
  // Key of this group in HeroStatsLanguageMessageDatas; it is sent ahead of the comments.
  std::int32_t nLanguage = 0;

  void DelData(std::int32_t nSN) { DeleteData(nSN); }

  void fields(Wire& w);
};

// The outer of two levels: a comment is found by nLanguage here, then by nSN in the group.
struct HeroStatsLanguageMessageDatas
    : RecordMap<HeroStatsLanguageMessageDatas, HeroStatsMessageDatas, &HeroStatsMessageDatas::nLanguage> {};

struct HeroRecommendRuneStatsData : Record<HeroRecommendRuneStatsData> {
  std::int32_t nRuneType = 0, nCount = 0, nHighCount = 0, nRank = 0;

  void fields(Wire& w);
};

// One entry for each nRuneType; a second one of the same type can't stand beside it.
struct HeroRecommendRuneStatsDatas
    : RecordMap<HeroRecommendRuneStatsDatas, HeroRecommendRuneStatsData, &HeroRecommendRuneStatsData::nRuneType> {
  // Totals that belong to the whole map and not to one entry; they are sent before the entries.
  std::int32_t nTopRankTotalCount = 0, nTopRankTotalHighCount = 0;

  /// Also the totals, unless there is nothing.
  void SetDatas(const HeroRecommendRuneStatsDatas& other);

  void fields(Wire& w);
};

struct HeroRecommendRuneStatsMainOpData : Record<HeroRecommendRuneStatsMainOpData> {
  std::int32_t nRuneSlot = 0, nMainOpIndex = 0, nCount = 0, nHighCount = 0;

  void fields(Wire& w);
};

// A list without a key, so several entries may have the same nRuneSlot with different
// nMainOpIndex.
struct HeroRecommendRuneStatsMainOpDatas
    : RecordList<HeroRecommendRuneStatsMainOpDatas, HeroRecommendRuneStatsMainOpData> {
  std::int32_t nTopRankTotalCount = 0, nTopRankTotalHighCount = 0;

  void fields(Wire& w);
};

/// What the server knows of a hero across all players.
struct HeroStatsData : Record<HeroStatsData> {
  std::int32_t nHeroID = 0;
  // Sent and read as a field like the others, between nHeroID and the comments.
  std::int32_t tReadTime = 0;  // server time of arrival
  // The three parts are made together with the record, so a new one has empty parts and not null
  // ones.
  Ptr<HeroStatsLanguageMessageDatas> mHeroStatsLanguageMessageDatas = Make<HeroStatsLanguageMessageDatas>();
  Ptr<HeroRecommendRuneStatsDatas> mHeroRecommendRuneStatsDatas = Make<HeroRecommendRuneStatsDatas>();
  Ptr<HeroRecommendRuneStatsMainOpDatas> mHeroRecommendRuneStatsMainOpDatas = Make<HeroRecommendRuneStatsMainOpDatas>();

  void fields(Wire& w);
};

struct HeroStatsDatas : RecordMap<HeroStatsDatas, HeroStatsData, &HeroStatsData::nHeroID> {};

struct HeroSelectScoreData : Record<HeroSelectScoreData> {
  std::int32_t HeroID = 0, Count = 0;

  void fields(Wire& w);
};

struct HeroSelectScoreDatas : RecordMap<HeroSelectScoreDatas, HeroSelectScoreData, &HeroSelectScoreData::HeroID> {};

/// How many heroes the player has drawn in one kind of summon.
struct HeroDrawData : Record<HeroDrawData> {
  std::int32_t nDrawID = 0, nDrawCount = 0;

  void fields(Wire& w);
};

struct HeroDrawDatas : RecordMap<HeroDrawDatas, HeroDrawData, &HeroDrawData::nDrawID> {
  // Adds to the count so far, or begins a record for an nDrawID that has none yet.
  void AddDrawCount(std::int32_t nDrawID, std::int32_t nAddDrawCount);
};
