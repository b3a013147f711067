#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Routine.h"
#include "net/records/BattleResult.h"
#include "ui/stack/RvController.h"

class Image;
class Slider;
class SlotHeroCard;
class Text;
struct ArenaReportData;
struct DeckData;
struct HeroDatas;

/// A fight of the arena in numbers, and what the guide thinks of it. The payload: the opponent and the report.
class KxGamePopup_Arena_Report : public RvController {
 public:
  struct Side {
    Ref<Text> NameText, LevelText, UseTurnText, HitBuffText, MultiHitText, RemainHPText;
    Ref<Slider> UseTurnSlider, HitBuffSlider, MultiHitSlider, RemainHPSlider;
    Ref<SlotHeroCard> BestHero;
    std::vector<Ref<Image>> RemainHeroIcon;
    void Describe(Fields& f);
  };

  void OnButtonClose();
  void OnButtonBattleReport();
  /// The message with which the guide rates a fight. `health`: what is left of the player's, 0 to 1.
  static std::int32_t Verdict(_tagGAME_RESULT_TYPE result, float health);

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  enum : std::int32_t { mine, theirs };

  Routine AllowClosing();
  static void ShowPlayer(const Side& side, const std::string& name, std::int32_t exp, std::int32_t points,
                         std::int32_t masterRatio);
  void ShowTeam(std::int32_t team, const ArenaReportData& report, const DeckData& deck, const HeroDatas& heroes);
  void FillBar(Slider* bar, float part);

  std::vector<Side> sides;
  Ref<Text> HeroMessage;
  Ref<Object> heroSkeloBase, TouchMessageText;
  float TouchDelayTime = 1;
  bool isValidTryTouch = false;
};
