#pragma once

#include "net/requests/BattleAnswers.h"
#include "standin/Answers.h"

/// What the answers to the results of all modes share.
namespace Spoils {
/// Behind the payment: nothing is left to be continued.
void EndBattle(Account& account, const BattleResultData& result);

/// Gives the player's own heroes of the battle so much experience each; them as they are now.
Ptr<HeroDatas> Train(Account& account, const BattleResultData& result, std::int32_t exp);
/// Nothing for amounts below 1.
void Give(Account& account, _tagITEMID item, std::int32_t amount, ListInventoryDatas& things);
/// One thing of a group of DataItem_Itemdrop, by its chances.
void Draw(Account& account, std::int32_t group, ListInventoryDatas& things, HeroDatas& heroes);

/// Where the heroes stood is where they begin the next battle of this kind.
void KeepPlaces(Account& account, std::int32_t stage, const std::string& slotOrder);

/// Reads the numbers and texts of a request that the stand-in has no use for.
void SkipNumbers(InPacket& request, int count);
}  // namespace Spoils
