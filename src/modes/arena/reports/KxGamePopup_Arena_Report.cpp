/*
 * Presents the outcome of an arena fight for both sides and lets the guide hero comment on it.
 * OnSet starts the closing delay and the sounds, reads the opponent and the report from the
 * payload, then fills each side through ShowPlayer and ShowTeam. The player's half is drawn from
 * UserData, the opponent's from the payload. Verdict turns the result and the remaining health
 * into a message id, which is used for the text and for the voice. The routines started here, for
 * the delay and for the bars, go on after OnSet has returned.
 */
#include "modes/arena/reports/KxGamePopup_Arena_Report.h"

#include <algorithm>
#include <tuple>

#include "battle/model/GameManager.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/rules/HeroVoice.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "modes/arena/ArenaText.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleReport.h"
#include "net/records/Decks.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::FindHeroSkelo, UtilFunction::PlayStringBasedHeroVoice, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text, UtilFunction::UnitHPGaugeRoutine;

REGISTER_COMPONENT(KxGamePopup_Arena_Report);

void KxGamePopup_Arena_Report::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, sides, HeroMessage, heroSkeloBase, TouchMessageText, TouchDelayTime);
  CALLS(f, OnButtonClose, OnButtonBattleReport);
}

void KxGamePopup_Arena_Report::Side::Describe(Fields& f) {
  FIELDS(f, NameText, LevelText, UseTurnText, HitBuffText, MultiHitText, RemainHPText, UseTurnSlider, HitBuffSlider,
         MultiHitSlider, RemainHPSlider, BestHero, RemainHeroIcon);
}

void KxGamePopup_Arena_Report::OnButtonClose() {
  // Ignored until AllowClosing has set the flag, so that a tap left over from the fight doesn't
  // dismiss the report.
  if (isValidTryTouch) CloseThis();
}

void KxGamePopup_Arena_Report::OnButtonBattleReport() {
  // The setting picks the layout: 1 opens TypeA, 2 opens TypeB, and with another value the button
  // does nothing. It also does nothing without a GameManager, which holds the data to be shown.
  const std::int32_t form = DataMain_Config::GetConfigInt(Format("c_battle_report_{0}", AreaModeType::PVPDungeon));
  const GameManager* battle = GameManager::GetInstance();
  if (battle && (form == 1 || form == 2))
    Screens::PopUp(form == 1 ? "KxGamePopup_BattleReport_TypeA" : "KxGamePopup_BattleReport_TypeB",
                   Value::List{battle->m_sBattleReportData});
}

// Defeats and draws have one message each, whatever the health. Any other result is rated by the
// first limit that the health reaches, so the limits must stay in falling order: 0.9 misses 0.97,
// reaches 0.85 and gives speechGreat.
std::int32_t KxGamePopup_Arena_Report::Verdict(_tagGAME_RESULT_TYPE result, float health) {
  if (result == _tagGAME_RESULT_TYPE::LOSE) return ArenaText::speechLost;
  if (result == _tagGAME_RESULT_TYPE::DRAW) return ArenaText::speechDraw;
  for (const auto& [least, message] : {std::pair{0.97f, ArenaText::speechFlawless},
                                       {0.85f, ArenaText::speechGreat},
                                       {0.65f, ArenaText::speechGood},
                                       {0.4f, ArenaText::speechHard},
                                       {0.0f, ArenaText::speechClose}})
    if (health >= least) return message;
  // Reached only if the health is below 0 or not a number.
  return ArenaText::speechLost;
}

void KxGamePopup_Arena_Report::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Locks the popup anew each time it is set, before the delay starts.
  isValidTryTouch = false;
  SetUI_ActiveSelf(TouchMessageText, false);
  // Started ahead of the payload check, so that a report without data can still be closed.
  Start(AllowClosing());
  Sound::Play("ARENA_result_report");
  Sound::Play("ARENA_result_point");
  FindHeroSkelo(heroSkeloBase, ArenaRules::guideHero);
  const auto opponent = Versus::RecordOf<ArenaMatchUserData>(this, data);
  const auto report = Versus::Arguments(data, 2)[1].As<ArenaReportData>();
  // The popup then stays open with the guide, but without names, figures or message.
  if (!opponent || !report) return;

  const CharacterData& me = *UserData::sCharacterData;
  ShowPlayer(sides[mine], me.Name, me.PlayerExp, UserData::sArenaData->nArenaPoint,
             UserData::sArenaData->nMasterGradeRatio);
  ShowPlayer(sides[theirs], opponent->sUserName, opponent->nPlayerExp, opponent->nArenaPoint,
             opponent->nMasterGradeRatio);
  // The player is shown with his attack deck. The constants mine and theirs index both the sides
  // and the arrays of the report, so entry 0 has to be the player in either.
  ShowTeam(mine, *report, *ArenaRules::OwnDeck(DeckKey::arenaAttack), *UserData::dHeroDatas);
  ShowTeam(theirs, *report, *opponent->sDeckList, *opponent->mHeroDatas);
  const std::int32_t verdict = Verdict(report->eResult, report->aRemainHPPecent[mine]);
  SetUI_Text(HeroMessage, ResManagerMessage::GetMsg(verdict));
  // The voice is looked up by the number of the message, so text and speech stay together.
  PlayStringBasedHeroVoice(std::to_string(verdict));
}

// Waits for TouchDelayTime seconds, then unlocks OnButtonClose and shows the hint together, so the
// hint doesn't promise a tap that is still ignored.
Routine KxGamePopup_Arena_Report::AllowClosing() {
  co_await Seconds(TouchDelayTime);
  isValidTryTouch = true;
  SetUI_ActiveSelf(TouchMessageText, true);
}

void KxGamePopup_Arena_Report::ShowPlayer(const Side& side, const std::string& name, std::int32_t exp,
                                          std::int32_t points, std::int32_t masterRatio) {
  // Points and ratio together decide the grade. If the table finds none, the level worked out from
  // the experience takes its place.
  const auto grade = DataStage_Arena_Rank_Reward::Instance()->GetRankPoint(points, masterRatio);
  SetUI_Text(side.NameText, name);
  SetUI_Text(side.LevelText, grade ? grade->excelData.rank_text
                                   : Format("Lv.{0}", DataMain_PlayerLv::Instance()->GetPlayerExpLevel(exp)));
}

// Fills the numbers, the hero icons and the best hero of one side. The deck and the heroes must
// belong to the same team as the index, because the best hero is looked up among them.
void KxGamePopup_Arena_Report::ShowTeam(std::int32_t team, const ArenaReportData& report, const DeckData& deck,
                                        const HeroDatas& heroes) {
  // The first three are the counts at which a bar is full; fallen is the opacity of the icon of a
  // lost hero.
  constexpr float manyTurns = 30, manyBuffs = 15, manyHits = 10, fallen = 0.1f;
  const Side& side = sides[team];
  const auto showCount = [this](Text* text, Slider* bar, std::int32_t count, float many) {
    SetUI_Text(text, std::to_string(count));
    // 12 turns of 30 fill the bar to 0.4; 45 turns stop at 1, while the text still says 45.
    FillBar(bar, std::min(1.0f, static_cast<float>(count) / many));
  };
  showCount(side.UseTurnText, side.UseTurnSlider, report.aUseTurnCount[team], manyTurns);
  showCount(side.HitBuffText, side.HitBuffSlider, report.aHitBuffCount[team], manyBuffs);
  showCount(side.MultiHitText, side.MultiHitSlider, report.aMutilHitCount[team], manyHits);
  // The report holds a fraction: 0.456 is written as 45.6%, and the bar below takes it as it is.
  SetUI_Text(side.RemainHPText, Format("{0:F1}%", report.aRemainHPPecent[team] * 100));
  FillBar(side.RemainHPSlider, report.aRemainHPPecent[team]);
  for (std::int32_t i = 0; i < std::ssize(side.RemainHeroIcon); ++i) {
    // With two heroes left, icons 0 and 1 are bright and the others stay visible but faint.
    const bool stands = i < report.aRemainHeroCount[team];
    SetUI_ImageEnabled(side.RemainHeroIcon[i], ResManager::GetResSprite(stands ? "bt_navi_i_hero" : "i_user_hero"));
    side.RemainHeroIcon[i]->SetColor({1, 1, 1, stands ? 1 : fallen});
  }

  // Starting with the first hero of the deck leaves someone to show if nobody has dealt damage. As
  // only a greater value replaces the leader, the first of two equals is kept.
  std::int32_t best = ArenaRules::FirstHeroOf(deck), most = 0;
  for (const auto& [hsn, damage] : report.mDamageHeroHSN.GetResEnumerator(team))
    if (damage > most) std::tie(best, most) = std::pair(hsn, damage);
  const Ptr<HeroData> hero = BattleReportData::FindHero(heroes.Datas, best);
  side.BestHero->SetCardData(hero ? Make<HeroShowData>(hero) : nullptr, false);
}

// Empties the bar before the routine moves it to part. Each call starts its own routine, so the
// bars of both sides run side by side.
void KxGamePopup_Arena_Report::FillBar(Slider* bar, float part) {
  constexpr float delay = 0.5f, duration = 1;
  bar->SetValue(0);
  Start(UnitHPGaugeRoutine(delay, duration, bar, part));
}
