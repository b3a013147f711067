#pragma once

#include "boot/loading/BattleLoading.h"

class Text;
struct ArenaMatchUserData;
struct DeckData;
struct HeroData;
struct HeroDatas;

/// Before a battle of the arena: both sides with their first hero, their rank and what they have won. Its payload is
/// the opponent's record, also as the first of a list.
class KxGameLoading_arena : public BattleLoading {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void FindObjects() override;
  void StartLoading();
  void DrawPlayer();
  void DrawOpponent();
  struct Side {
    Ref<Text> name, records;
    Ref<Object> figure;
  };
  static void DrawSide(const Side& side, const DeckData* deck, const HeroDatas& heroes, const std::string& name,
                       std::int32_t points, std::int32_t masterRatio, std::int32_t exp);

  Ref<Text> TipMessage, heroName, heroAttackPecent, OtherheroName, OtherheroAttackPecent, npcMessage;
  Ref<Object> UI_HeroSkeloPanel, heroSkeloBase, OtherUI_HeroSkeloPanel, OtherheroSkeloBase, OtherBotImage;
  Ptr<ArenaMatchUserData> m_sArenaMatchUserData;
};
