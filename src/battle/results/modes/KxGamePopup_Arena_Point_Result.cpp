/*
 * Shows what an arena battle did to the points of both sides, along with the other gains. The
 * payload is read into members first, and the drawing then combines them with the player's shared
 * records and the opponent's record. Both sides go through the same helpers for the name line, the
 * leading hero and the points. Closing stays locked until a delayed routine, started after all the
 * drawing, lifts the lock and shows the touch message.
 */
#include "battle/results/modes/KxGamePopup_Arena_Point_Result.h"

#include "battle/results/common/ResultMessage.h"
#include "battle/results/common/ResultScreens.h"
#include "cards/rules/GameDataDisplay.h"
#include "core/Helpers.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Arena_NPC_Deck.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_Arena_Point_Result);

namespace {
Ptr<HeroData> FrontHero(const DeckData& deck, const HeroDatas& heroes) {
  std::vector<std::int32_t> serials;
  // Slot order decides who stands for the team: the hero in the first filled slot that the given
  // heroes contain.
  for (std::size_t slot = 0; slot < ResultScreens::duelSlots; ++slot) serials.push_back(deck.aSlotHero[slot].nSlotHSN);
  return ResultScreens::FirstHero(serials, heroes);
}

/// 0 points: the player's own.
std::string NameLine(const std::string& name, std::int32_t level, std::int32_t points, std::int32_t masterRatio) {
  // Only the returned row is used here. Its text takes the place of the level, which appears, as
  // in "Lv.35", just when there is no rank.
  const auto rank = UtilFunction::DrawArenaRankImageSmall(points, masterRatio, nullptr, nullptr, nullptr);
  return ResManagerMessage::GetMsg(ResultMessage::rankAndName,
                                   rank ? rank->excelData.rank_text : Format("Lv.{0}", level),
                                   UtilFunction::PlainText(name));
}

void ShowPoints(Text* total, Text* change, std::int32_t points, std::int32_t won) {
  constexpr Color gain{127 / 255.0f, 1, 178 / 255.0f, 1}, loss{245 / 255.0f, 74 / 255.0f, 106 / 255.0f, 1};
  // The points are taken as the total after the battle, and the start is worked back from them:
  // 1520 with 20 won runs from 1500 to 1520, and 985 with -15 runs from 1000 down to 985.
  // Subtracting in double avoids overflow of the 32-bit integers.
  ResultScreens::CountUp(total, ToInt(static_cast<double>(points) - won), points);
  // A negative number brings its own sign, so -15 gives "(-15)", while 20 needs the plus of the
  // format to give "(+20)".
  SetUI_Text(change, Format(won < 0 ? "({0})" : "(+{0})", won));
  change->SetColor(won > 0 ? gain : loss);
}
}  // namespace

void KxGamePopup_Arena_Point_Result::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, MyArenaPoint, OtherArenaPoint, MyArenaGetPoint, OtherArenaGetPoint, heroName, OtherheroName, GetHonorPoint,
         GetGem, GetArenaStar, OtherBotMessage);
  FIELDS(f, heroSkeloBase, OtherheroSkeloBase, OtherBotImage, AddDefenseBuffPointText, TouchMessageText, ResultAni,
         TouchDelayTime);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_Arena_Point_Result::OnSet(const Value& data) {
  RvController::OnSet(data);
  PayloadReader read(this, data);
  // Entries are read by position, so this order must match the payload of whoever opens the popup.
  read(m_sArenaMatchUserData)(eResultType)(m_nGetMyPoint)(m_nGetOtherPoint);
  read(m_nGetHonorPoint)(m_nGetGem)(m_nGetAddDefenseBuffPoint)(m_nGetArenaStar);
  // The drawing dereferences the opponent without a check, so an absent one is replaced by a blank
  // record.
  if (!m_sArenaMatchUserData) m_sArenaMatchUserData = Make<ArenaMatchUserData>();
  // Locked before anything is drawn; TouchDealyResult alone unlocks it.
  isValidTryTouch = false;
  StartLoading();
}

void KxGamePopup_Arena_Point_Result::StartLoading() {
  const _tagGAME_RESULT_TYPE result{eResultType};
  SetUI_ActiveSelf(TouchMessageText, false);
  // A draw uses the losing animation too, which is why the word in it is replaced below.
  ResultAni->Play(result == _tagGAME_RESULT_TYPE::WIN ? "UIFX_arena_result_win" : "UIFX_arena_result_lose");
  if (result == _tagGAME_RESULT_TYPE::DRAW) {
    constexpr Color silver{0.8f, 0.84f, 0.91f, 1};
    // Found by the name of the child object, so the animation must keep a text called "Defeat".
    Text* const word = ResultAni->object->Find<Text>("Defeat");
    SetUI_Text(word, ResManagerMessage::GetMsg("result_draw"));
    word->SetColor(silver);
  } else
    Sound::Play("ARENA_result_point");
  // This sound goes with every result, while the one for points is left out on a draw.
  Sound::Play("ARENA_result");

  DrawPlayer();
  DrawOpponent();
  SetUI_Text(GetHonorPoint, std::to_string(m_nGetHonorPoint));
  SetUI_Text(GetGem, std::to_string(m_nGetGem));
  SetUI_Text(GetArenaStar, std::to_string(m_nGetArenaStar));
  // The defence bonus is shown as present or not; its size is not written here.
  SetUI_ActiveSelf(AddDefenseBuffPointText, m_nGetAddDefenseBuffPoint != 0);
  Start(TouchDealyResult(TouchDelayTime));
}

void KxGamePopup_Arena_Point_Result::DrawPlayer() {
  constexpr std::int32_t belowMasters = 1000;
  CharacterData& player = *UserData::sCharacterData;
  SetUI_Text(heroName, NameLine(player.Name, player.GetPlayerLevel(), 0, belowMasters));
  ResultScreens::FindHeroSkelo(heroSkeloBase,
                               FrontHero(*player.mStageDeckData->GetData(DeckKey::arenaAttack), *UserData::dHeroDatas));
  // The change comes from the payload but the total from the shared arena record, which must
  // already hold the new total when this popup opens.
  ShowPoints(MyArenaPoint, MyArenaGetPoint, UserData::sArenaData->nArenaPoint, m_nGetMyPoint);
}

void KxGamePopup_Arena_Point_Result::DrawOpponent() {
  const ArenaMatchUserData& rival = *m_sArenaMatchUserData;
  SetUI_Text(OtherheroName,
             NameLine(rival.sUserName, DataMain_PlayerLv::Instance()->GetPlayerExpLevel(rival.nPlayerExp),
                      rival.nArenaPoint, rival.nMasterGradeRatio));
  // The opponent's heroes come with the match record, so the serials of that deck are looked up
  // there and not among the player's heroes.
  ResultScreens::FindHeroSkelo(OtherheroSkeloBase, FrontHero(*rival.sDeckList, *rival.mHeroDatas));
  ShowPoints(OtherArenaPoint, OtherArenaGetPoint, rival.nArenaPoint, m_nGetOtherPoint);

  SetUI_ActiveSelf(OtherBotImage, rival.nIsNPC > 0);
  // For an opponent who is no NPC the lookup is skipped and the message stays untouched. For an
  // NPC the defender number is the key into the table, and a drop in its points selects the speech
  // for losing.
  if (const auto deck =
          rival.nIsNPC > 0 ? DataStage_Arena_NPC_Deck::Instance()->GetResource(rival.nDefenderCSN) : nullptr)
    SetUI_Text(OtherBotMessage,
               m_nGetOtherPoint < 0 ? deck->excelData.NPC_Speech_Lose : deck->excelData.NPC_Speech_Win);
}

Routine KxGamePopup_Arena_Point_Result::TouchDealyResult(float delay) {
  // The delay is a field of the popup, 1 second unless the layout sets another. Touches during it
  // have no effect, because OnButtonClose tests the flag.
  co_await Seconds(delay);
  isValidTryTouch = true;
  SetUI_ActiveSelf(TouchMessageText, true);
}

void KxGamePopup_Arena_Point_Result::OnButtonClose() {
  if (isValidTryTouch) CloseThis();
}
