/*
 * Works out a hero's fighting values, writes them with their change against another state of the
 * hero, and finds the hero whose runes are to be shown. Show gets eight figures from InstantHero
 * for either side and fills the layout line by line, so the order in AbilitiesOf must match the
 * order of the lines. FindRuneHero works apart from this and may change the session's selection.
 */
#include "items/runes/equip/HeroAbilities.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdlib>
#include <optional>
#include <string>

#include "battle/model/InstantHero.h"
#include "data/hero/MaterialHeroes.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::GetNumberComma;
using UtilFunction::IsExceptionHero;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_Text;

namespace {
struct AbilityFigure {
  std::int32_t total = 0;
  std::optional<std::int32_t> basic;  // without runes; none for those in percent
};

std::array<AbilityFigure, 8> AbilitiesOf(const Ptr<HeroData>& hero) {
  InstantHero stats;
  stats.SetInstantHero(hero, false, nullptr, nullptr, nullptr);
  return {{{stats.GetMaxHP(false), stats.GetBasicHP()},
           {stats.GetAtk(), stats.GetBasicAtk()},
           {stats.GetDef(), stats.GetBasicDef()},
           {stats.GetTurnSpeed(), stats.GetBasicTurnSpeed()},
           {stats.GetCriticalRate(), {}},
           {stats.GetCriticalDamage(), {}},
           {stats.GetResistance(), {}},
           {stats.GetAccuracy(), {}}}};
}

std::string AbilityValue(const AbilityFigure& figure) {
  constexpr std::int32_t raised = 20389, lowered = 20390;
  if (!figure.basic) return Format("{0}%", figure.total);
  // Widened so that the difference cannot overflow. A total of 1200 on a basic 1000 takes the
  // raised message with 1200 and 200; 900 on 1000 takes the lowered one with 900 and -100.
  const std::int64_t added = std::int64_t{figure.total} - *figure.basic;
  return added == 0 ? std::to_string(figure.total)
                    : ResManagerMessage::GetMsg(added > 0 ? raised : lowered, figure.total, added);
}

void SetNextValue(const HeroAbilities::Line& line, std::int64_t change, bool isPercent) {
  constexpr std::int32_t gain = 21314, loss = 21315;
  SetUI_ActiveSelf(line.uiNext, change != 0);
  SetUI_ActiveSelf(line.uiArrow, change != 0);
  // The choice of message tells gain from loss, so the number goes in without its sign: a change
  // of -1500 passes 1500 to the loss message.
  SetUI_Text(line.uiNext, ResManagerMessage::GetMsg(change > 0 ? gain : loss,
                                                    GetNumberComma(std::abs(change)) + (isPercent ? "%" : "")));
  SetUI_ImageEnabled(line.uiArrow, ResManager::GetResSprite(change > 0 ? "rune_arrow_plus" : "rune_arrow_minus"));
}

bool IsRuneHero(const Ptr<HeroShowData>& hero) {
  return hero && UserData::dHeroDatas->GetData(hero->HSN) && !IsExceptionHero(hero->HeroID, true, true, true);
}
}  // namespace

void HeroAbilities::Show(const Ptr<HeroData>& hero, const Ptr<HeroData>& before) const {
  if (!hero || !hero->heroBaseData) return;
  // Without a hero to compare with, both sides are equal, so every change is 0 and SetNextValue
  // hides the change texts and arrows.
  const auto now = AbilitiesOf(hero), then = before ? AbilitiesOf(before) : now;
  for (std::size_t i = 0; i < std::min(lines.size(), now.size()); ++i) {
    SetUI_Text(lines[i].uiValue, AbilityValue(now[i]));
    SetNextValue(lines[i], std::int64_t{now[i].total} - then[i].total, !now[i].basic);
  }
}

void HeroAbilities::Line::Describe(Fields& f) { FIELDS(f, uiValue, uiNext, uiArrow); }

void HeroAbilities::Describe(Fields& f) { FIELDS(f, lines); }

Ptr<HeroShowData> FindRuneHero(Ptr<HeroShowData> given) {
  // A given hero that does not qualify is no error: the search goes on with the selection.
  if (!given) given = Selection::selectHero;
  if (IsRuneHero(given)) return given;
  const auto selectedLast = [] {
    const Ptr<HeroData> held = UserData::dHeroDatas->GetData(Selection::m_SelectHeroHSN());
    return held ? Make<HeroShowData>(held) : nullptr;
  };
  if (!IsRuneHero(selectedLast())) Selection::m_SelectHeroHSN(-1);  // falls back to the leader
  // Looked up a second time, because the reset above changes which hero the selection names.
  const Ptr<HeroShowData> hero = selectedLast();
  return IsRuneHero(hero) ? hero : nullptr;
}
