/*
 * Fills the loading screen of an arena battle, then starts the battle. OnSet takes the opponent's
 * record out of the payload and hands over to StartLoading, which picks a tip, draws the player
 * from the session's data and the opponent from that record, closes the start popups and opens the
 * battle. Both sides share DrawSide for name, rank and figure, while their callers write the
 * records. Without an opponent's record that side stays empty and the battle is opened all the
 * same.
 */
#include "boot/loading/KxGameLoading_arena.h"

#include "cards/rules/GameDataDisplay.h"
#include "data/general/DataMain_Loading.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/stage/DataStage_Arena_NPC_Deck.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "data/stage/StageTypes.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGameLoading_arena);

using namespace UtilFunction;
using NetworkModule::UserData;

namespace {
float Percent(std::int32_t won, std::int32_t lost) {
  // Won 3 and lost 1 gives 75. Nothing won gives 0, which also keeps a record without battles from
  // dividing by zero. The sum is taken in 64 bits, so two large counts can't overflow it.
  const std::int64_t all = std::int64_t(won) + lost;
  return won >= 1 && all >= 1 ? static_cast<float>(won) / static_cast<float>(all) * 100 : 0;
}

/// Of the player's or the opponent's record: both count the same.
template <class Record>
std::string RecordsText(const Record& record) {
  const auto line = [](const char* key, std::int32_t won, std::int32_t lost) {
    return ResManagerMessage::GetMsg(key, won, Percent(won, lost));
  };
  return line("20795", record.nAttackSuccessCount, record.nAttackFailCount) + "\n" +
         line("20796", record.nDefenseSuccessCount, record.nDefenseFailCount);
}

/// The first of the four places on the field that has a hero.
Ptr<HeroData> FirstHero(const DeckData* deck, const HeroDatas& heroes) {
  // A null deck ends the loop before it begins. A number below 1 counts as an empty place, and one
  // for which GetData gives null is passed over, so the next place gets its turn.
  for (std::size_t slot = 0; deck && slot < 4; ++slot) {
    const std::int32_t hsn = deck->aSlotHero[slot].nSlotHSN;
    if (const Ptr<HeroData> hero = hsn > 0 ? heroes.GetData(hsn) : nullptr) return hero;
  }
  return {};
}
}  // namespace

void KxGameLoading_arena::Describe(Fields& f) {
  BattleLoading::Describe(f);
  FIELDS(f, TipMessage, heroName, heroAttackPecent, OtherheroName, OtherheroAttackPecent, npcMessage, UI_HeroSkeloPanel,
         OtherUI_HeroSkeloPanel, OtherBotImage);
  OPTIONAL_FIELDS(f, heroSkeloBase, OtherheroSkeloBase);
}

void KxGameLoading_arena::FindObjects() {
  BattleLoading::FindObjects();
  // The layout may name the figure itself; if not, it is sought inside its own panel, as both
  // panels use the same child name.
  if (!heroSkeloBase) heroSkeloBase = FindChildByName(UI_HeroSkeloPanel, "HeroSkeloBase");
  if (!OtherheroSkeloBase) OtherheroSkeloBase = FindChildByName(OtherUI_HeroSkeloPanel, "HeroSkeloBase");
}

void KxGameLoading_arena::OnSet(const Value& data) {
  BattleLoading::OnSet(data);
  // An empty list becomes an empty Value, so front() is not called on a list without items.
  const Value given = !data.IsList() ? data : data.Items().empty() ? Value() : data.Items().front();
  m_sArenaMatchUserData = given.As<ArenaMatchUserData>();
  StartLoading();
}

void KxGameLoading_arena::StartLoading() {
  constexpr std::int32_t tipLine = 20797;
  ShowLoading();
  const auto tip = DataMain_Loading::Instance()->GetRandomResource(static_cast<std::int32_t>(AreaModeType::PVPDungeon));
  SetUI_Text(TipMessage, tip ? ResManagerMessage::GetMsg(tipLine, tip->excelData.LoadingSpeech) : "");
  DrawPlayer();
  DrawOpponent();
  ClosePopupsOfStart();
  OpenBattle();
}

void KxGameLoading_arena::DrawPlayer() {
  const CharacterData& player = *UserData::sCharacterData;
  const ArenaData& arena = *UserData::sArenaData;
  DrawSide({heroName, heroAttackPecent, heroSkeloBase}, player.mStageDeckData->GetData(DeckKey::arenaAttack).get(),
           *UserData::dHeroDatas, player.Name, arena.nArenaPoint, arena.nMasterGradeRatio, player.PlayerExp);
  SetUI_Text(heroAttackPecent, RecordsText(arena));
}

void KxGameLoading_arena::DrawOpponent() {
  const bool isPlayer = m_sArenaMatchUserData && m_sArenaMatchUserData->nIsNPC < 1 && OtherheroAttackPecent;
  // Without a record all three are hidden; with one, either the records or the bot's picture and
  // speech are shown.
  SetUI_ActiveSelf(OtherheroAttackPecent, isPlayer);
  SetUI_ActiveSelf(OtherBotImage, !isPlayer && m_sArenaMatchUserData);
  SetUI_ActiveSelf(npcMessage, !isPlayer && m_sArenaMatchUserData);
  // Emptied first, because both the return below and a DrawSide that finds no hero leave these two
  // as they are.
  SetUI_Text(OtherheroName, "");
  FindHeroSkelo(OtherheroSkeloBase, "", "");
  if (!m_sArenaMatchUserData) return;

  const ArenaMatchUserData& other = *m_sArenaMatchUserData;
  // The deck may be null, which FirstHero accepts; mHeroDatas must be there, as it is
  // dereferenced.
  DrawSide({OtherheroName, OtherheroAttackPecent, OtherheroSkeloBase}, other.sDeckList.get(), *other.mHeroDatas,
           other.sUserName, other.nArenaPoint, other.nMasterGradeRatio, other.nPlayerExp);
  if (isPlayer) {
    SetUI_Text(OtherheroAttackPecent, RecordsText(other));
  } else {
    const auto bot = DataStage_Arena_NPC_Deck::Instance()->GetResource(other.nDefenderCSN);
    SetUI_Text(npcMessage, bot ? bot->excelData.NPC_Speech : "");
  }
}

void KxGameLoading_arena::DrawSide(const Side& side, const DeckData* deck, const HeroDatas& heroes,
                                   const std::string& name, std::int32_t points, std::int32_t masterRatio,
                                   std::int32_t exp) {
  constexpr std::int32_t rankAndName = 20798;
  const Ptr<HeroData> hero = FirstHero(deck, heroes);
  const auto row = hero ? DataHero_HeroBase::Instance()->GetResource(hero->HeroID) : nullptr;
  // No hero, or no row for it: name and figure stay untouched.
  if (!row) return;
  const auto rank = DataStage_Arena_Rank_Reward::Instance()->GetRankPoint(points, masterRatio);
  // Without a rank row the level stands in: experience that makes level 12 gives "Lv.12".
  const std::string rankText =
      rank ? rank->excelData.rank_text : Format("Lv.{0}", DataMain_PlayerLv::Instance()->GetPlayerExpLevel(exp));
  SetUI_Text(side.name, ResManagerMessage::GetMsg(rankAndName, rankText, PlainText(name)));
  FindHeroSkelo(side.figure, hero->GetHeroSkelo(), row->excelData.Heroillust);
}
