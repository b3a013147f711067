/*
 * Runs the screen of the weekday dungeons: it shows one day's page, counts down to its opening or
 * closing and leads on to the start of a run. Entering the screen, the arrows and a change of date
 * under a running clock all go through InitDraw. That writes the page's area and stage to the
 * shared stage selection, from which DrawDungeonInfo reads. ShowDungeonStatus has to follow, since
 * it uses the tries, best round and reward count set there. DrawStageQuest stands apart and can
 * also run alone after a quest reward.
 */
#include "modes/guild/dungeon/KxGameScreen_Guild_Dungeon.h"

#include <algorithm>
#include <utility>

#include "cards/item/InvenItemList.h"
#include "cards/item/SlotItemCard.h"
#include "cards/quest/SlotQuestGaugeCard.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_StageMonsterGroupBase.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/members/KxGameScreen_Guild_Report.h"
#include "modes/versus/GaugeWindow.h"
#include "modes/versus/Showing.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/records/Quests.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::GetNumberComma, UtilFunction::GetRemainTimeNumberStr, UtilFunction::GetRemainTimeStr,
    UtilFunction::LogComponentName, UtilFunction::LogError, UtilFunction::SetUITween_ResetPlay,
    UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ImageEnabled,
    UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGameScreen_Guild_Dungeon);

namespace {
/// The first monster of the last round; where a leader is to be beaten, that one.
DataHero_HeroBase::Row BossOf(const DataStage_StageBaseRow& stage) {
  // The way leads from the stage to its round group and from there to the monster group. If either
  // is missing the result is empty, and the caller hides the model.
  const auto round =
      DataStage_Roundgroup::Instance()->GetResource(stage.excelData.roundgroup_id, stage.excelData.roundgroup_vol);
  const auto group =
      round ? DataStage_StageMonsterGroupBase::Instance()->GetResource(round->excelData.monstergroup_id) : nullptr;
  if (!group) return {};
  const bool hasLeader = static_cast<StageClearType>(stage.excelData.stage_cleartype) == StageClearType::BOSS_WAR;
  DataHero_HeroBase::Row boss;
  std::int32_t place = 0;
  for (const StageMonsterInfo& monster : group->listStageMonsterInfo) {
    // mon_leader is compared with a place counted from 1. The increment stands left of the &&, so
    // places are counted in stages without a leader too.
    const bool isLeader = ++place == group->excelData.mon_leader && hasLeader;
    // Monsters without a hero row are passed over. The first with one is taken, and later only the
    // leader replaces it. With three monsters and mon_leader 3, a BOSS_WAR stage gives the third
    // and another stage the first; if the third has no hero row, the first stays.
    if (const auto row = DataHero_HeroBase::Instance()->GetResource(monster.nIndex); row && (!boss || isLeader))
      boss = row;
  }
  return boss;
}
}  // namespace

void KxGameScreen_Guild_Dungeon::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, uiBossObject, DungeonBG, firstRewardIcon, listRewardSlotItem, ButtonArrow0, ButtonArrow1, raidClose,
         raidOpen, raidNext, firstRewardPanel, m_QuestPanel, m_QuestRewardPanel, DungeonBossName, remainTime);
  FIELDS(f, scoreText, enterCountText, StartScoreText, firstRewardCount, RoundAddRewardCount, m_QuestGaugeText,
         ButtonStart, m_QuestGauge, m_SlotQuestGaugeCard, m_SlotQuestGaugeCardBig);
  CALLS(f, OnClick_ButtonArrow, OnClick_ButtonStart, OnClick_ButtonReport, OnClick_ButtonRank, OnClick_ButtonHelp,
        OnClick_ButtonReward, OnClick_ButtonFirstReward);
}

void KxGameScreen_Guild_Dungeon::OnClick_ButtonArrow(std::int32_t nPage) {
  // The clamp keeps the page within Monday to Friday, so a step forward on Friday draws Friday
  // again. Other methods rely on that range.
  pageTimeWeek = std::clamp<std::int32_t>(pageTimeWeek + (nPage == 0 ? -1 : 1), GuildRules::Monday, GuildRules::Friday);
  InitDraw();
}

void KxGameScreen_Guild_Dungeon::OnClick_ButtonStart() {
  Sound::Play("CLICK_dungeon");
  const auto start = [] { Screens::AddScreen("KxGamePopup_Start_Explore"); };
  const std::int64_t left = GuildRules::SecondsToMidnight();
  // The run starts at once while at least the configured number of seconds is left until midnight.
  // Below that a message with the time left comes first and receives the same start function. If
  // the setting were 600, then 600 seconds would start directly and 599 would warn.
  if (left >= DataMain_Config::GetConfigInt("c_guild_raid_alert_notice_show")) return start();
  Dialogs::ShowMessage(
      Format("{0}\n{1}", ResManagerMessage::GetMsg(GuildText::dungeonCloses),
             ResManagerMessage::GetMsg(GuildText::timeLeft, GetRemainTimeStr(static_cast<double>(left)))),
      start);
}

void KxGameScreen_Guild_Dungeon::OnClick_ButtonReport() {
  // The report opens on the day of the page, which need not be today.
  Screens::PopUp("KxGamePopup_Guild_DungeonReport", Value::List{UserData::sGuildData.Get(), pageTimeWeek});
}

void KxGameScreen_Guild_Dungeon::OnClick_ButtonRank() {
  Screens::AddScreen("KxGameScreen_Guild_Report", Value::List{KxGameScreen_Guild_Report::DungeonRanking});
}

void KxGameScreen_Guild_Dungeon::OnClick_ButtonHelp() { Screens::PopUp("KxGamePopup_Guild_DungeonHelp"); }

void KxGameScreen_Guild_Dungeon::OnClick_ButtonReward() {
  // The stage comes from the shared selection, which InitDraw has set to that of the shown page.
  Screens::PopUp("KxGamePopup_Arena_CompleteReward",
                 Value::List{PreLocalStatus::g_SelectStageInfo.nStageIndex(), InvenItemList::eInvenList::GUILD_REWARD});
}

void KxGameScreen_Guild_Dungeon::OnClick_ButtonFirstReward() {
  Screens::PopUp("KxGamePopup_Guild_Dungeon_FirstReward", pageTimeWeek);
}

void KxGameScreen_Guild_Dungeon::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGameScreen_Guild_Dungeon::HandleEventManagerCheckPacketResponse);
  Versus::Announce(this);
  // Each return to the screen draws it anew, so tries and rounds that changed meanwhile show up.
  // The page stays where it was, as InitDraw picks a day only on its first run.
  InitDraw();
}

void KxGameScreen_Guild_Dungeon::OnDisable() {
  RvController::OnDisable();
  // The boss model is dropped while the screen is hidden; the InitDraw in OnEnable sets it again.
  uiBossObject->Clear();
}

void KxGameScreen_Guild_Dungeon::OnFrame() {
  // Only pages that are open or still to come have a clock.
  if (!showRemainTime) return;
  // nowTimeWeek is the day of the last draw, so a difference means that midnight has passed in the
  // region. InitDraw stores the new day first, which keeps this from repeating on the next frame.
  if (GuildRules::RegionTime().DayOfWeek() != nowTimeWeek) return InitDraw();
  if (nowTimeWeek == pageTimeWeek)
    return SetUI_Text(remainTime, GetRemainTimeNumberStr(GuildRules::SecondsToMidnight()));
  // A later day's page passes its distance in days: on a Tuesday, Thursday's page passes 2.
  const auto wait = static_cast<double>(GuildRules::SecondsToMidnight(pageTimeWeek - nowTimeWeek));
  SetUI_Text(remainTime, Format("<color=#7be728>{0}</color>", GetRemainTimeStr(wait)));
}

bool KxGameScreen_Guild_Dungeon::IsWeekend(std::int32_t day) {
  return day == GuildRules::Saturday || day == GuildRules::Sunday;
}

void KxGameScreen_Guild_Dungeon::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t,
                                                                       const Value::List&) {
  // A quest reward changes the quest records and nothing else on this page, so the quest panel
  // alone is redrawn.
  if (packet == PacketProtocol::IC_QuestReward) DrawStageQuest();
}

void KxGameScreen_Guild_Dungeon::InitDraw() {
  const std::int32_t today = GuildRules::RegionTime().DayOfWeek();
  // nowTimeWeek starts at -1, so this picks the page on the first draw alone: today, or Monday at
  // a weekend. Later draws keep the page that the arrows have chosen, even when the date changes.
  if (std::exchange(nowTimeWeek, today) < 0) pageTimeWeek = IsWeekend(today) ? GuildRules::Monday : today;
  if (!DataStage_AreaBase::Instance()->GetResource(GuildRules::dungeonArea)) return;
  PreLocalStatus::g_SelectStageInfo.nAreaRootIndex = GuildRules::dungeonArea;
  const auto area = DataStage_AreaBase::Instance()->GetResource(GuildRules::dungeonArea + pageTimeWeek);
  if (!area) return;
  // The selection is written before any drawing, because DrawDungeonInfo finds its stage and its
  // picture through it and other screens read the stage from it.
  PreLocalStatus::g_SelectStageInfo.nAreaIndex = area->excelData.area_index;
  PreLocalStatus::g_SelectStageInfo.nStageIndex(area->excelData.start_stage);
  DrawDungeonInfo();
  ShowDungeonStatus();
  DrawStageQuest();
}

void KxGameScreen_Guild_Dungeon::DrawDungeonInfo() {
  const auto stage = DataStage_StageBase::Instance()->GetResource(PreLocalStatus::g_SelectStageInfo.nStageIndex());
  const auto boss = stage ? BossOf(*stage) : nullptr;
  // A boss without a prefab counts as no model, and the view is hidden.
  const bool hasModel = boss && !boss->excelData.heroPrefab.empty();
  SetUI_ActiveSelf(uiBossObject, hasModel);
  if (hasModel) {
    uiBossObject->SetTemplate(ResManager::GetResPrefab(boss->excelData.heroPrefab));
    SetUI_Text(DungeonBossName, boss->excelData.name);
  }
  const auto look = DataStage_Difficulty::Instance()->GetResource(PreLocalStatus::g_SelectStageInfo.nAreaIndex);
  // The dungeon's own name replaces the boss's, which remains only where there is no difficulty
  // row.
  if (look) SetUI_Text(DungeonBossName, look->excelData.difficulty_name);
  SetUI_ImageEnabled(DungeonBG, look ? ResManager::GetResSprite(look->excelData.difficulty_bg_prefab) : nullptr);
  // Every slot is hidden first, so that those DrawRewards doesn't fill can't keep a reward of the
  // page before.
  for (SlotItemCard* card : listRewardSlotItem) SetUI_ActiveSelf(card, false);
  // Without a stage DrawRewards is skipped, and a count left from another page would let
  // ShowDungeonStatus show the first reward.
  nFirstRewardCount = 0;
  if (stage) DrawRewards(*stage);
  DrawRounds();
}

void KxGameScreen_Guild_Dungeon::DrawRewards(const DataStage_StageBaseRow& stage) {
  nFirstRewardCount = stage.excelData.first_reward_count;
  Versus::ShowItemIcon(firstRewardIcon, stage.excelData.first_reward_id);
  SetUI_TextNumber(firstRewardCount, nFirstRewardCount);

  std::size_t shown = 0;
  // A slot is used up only when the item was really shown, so the cards have no gaps: with an
  // exp_reward of 0 and a silver_reward of 50, the guild points take the first card. Amounts below
  // 1 and items beyond the last slot are dropped.
  const auto add = [&](std::int32_t item, std::int32_t amount) {
    if (amount > 0 && shown < listRewardSlotItem.size() &&
        ModeScreens::ShowItem(listRewardSlotItem[shown], item, amount))
      ++shown;
  };
  add(GuildRules::GuildExp, stage.excelData.exp_reward);
  add(GuildRules::GuildPoint, stage.excelData.silver_reward);
  const std::int32_t bonusRound = DataMain_Config::GetConfigInt("c_guild_dungeon_additional_bonus_round"),
                     bonus = DataMain_Config::GetConfigInt("c_guild_dungeon_additional_bonus_guildpoint");
  // The bonus needs both a round and an amount. It gets a card of its own and is not added to the
  // guild points above.
  if (bonusRound < 1 || bonus < 1) return;
  add(GuildRules::GuildPoint, bonus);
  SetUI_Text(RoundAddRewardCount, ResManagerMessage::GetMsg(GuildText::bonusRounds, bonusRound));
}

void KxGameScreen_Guild_Dungeon::DrawRounds() {
  const Ptr<FriendData> me = GuildRules::OwnMember();
  const auto kept = me ? me->mGuildDungeonDatas->GetData(pageTimeWeek) : nullptr;
  // Without an own member or a record for this day, a default record stands in, so the page can
  // still be drawn.
  const GuildDungeonData record = kept ? *kept : GuildDungeonData();
  const std::int32_t tries = DataMain_Config::GetConfigInt("c_guild_dungeon_try_count");
  // The subtraction is done in 64 bits so that it can't overflow. The result may fall below 0 if
  // the configured tries are lowered, which is why ShowDungeonStatus asks for more than 0.
  nTriesLeft = std::int64_t{tries} - record.nEnterCount;
  nShowMyBestRound = record.nShowMyBestRound;
  SetUI_TextNumber(scoreText, nShowMyBestRound);
  SetUI_Text(enterCountText, ResManagerMessage::GetMsg(GuildText::entriesLeft, nTriesLeft, tries));
  SetUI_TextNumber(StartScoreText, record.GetStartRound(record.nEnterCount));
}

void KxGameScreen_Guild_Dungeon::ShowDungeonStatus() {
  // A page is closed, open or still to come. On a Wednesday, Monday's page is closed, Wednesday's
  // open and Friday's to come. At a weekend each page is closed, and none can be open since
  // pageTimeWeek stays within Monday to Friday.
  const bool isClosed = IsWeekend(nowTimeWeek) || pageTimeWeek < nowTimeWeek, isOpen = pageTimeWeek == nowTimeWeek;
  const bool mayStart = isOpen && nTriesLeft > 0;
  showRemainTime = !isClosed;
  SetUI_ActiveSelf(ButtonArrow0, pageTimeWeek > GuildRules::Monday);
  SetUI_ActiveSelf(ButtonArrow1, pageTimeWeek < GuildRules::Friday);
  SetUITween_ResetPlay(ButtonArrow0);
  SetUITween_ResetPlay(ButtonArrow1);
  SetUI_ActiveSelf(raidClose, isClosed);
  SetUI_ActiveSelf(raidOpen, isOpen);
  SetUI_ActiveSelf(raidNext, !isClosed && !isOpen);
  SetUI_ActiveSelf(remainTime, showRemainTime);
  SetUI_ButtonInteractable(ButtonStart, mayStart);
  // The first reward is advertised only while it can still be earned: the day is open, a try is
  // left, no round is on record for the player and the stage has such a reward.
  SetUI_ActiveSelf(firstRewardPanel, mayStart && nShowMyBestRound == 0 && nFirstRewardCount > 0);
}

void KxGameScreen_Guild_Dungeon::DrawStageQuest() {
  // The area is looked up again because the packet handler calls this method without InitDraw.
  const auto area = DataStage_AreaBase::Instance()->GetResource(GuildRules::dungeonArea + pageTimeWeek);
  if (!area) return;
  const auto quests = GuildRules::DungeonQuests(area->excelData.area_index);
  SetUI_ActiveSelf(m_QuestPanel, !quests.empty());
  if (quests.empty()) return LogError("*** Error " + LogComponentName(this) + "::DrawStageQuest(), Quest not found");

  std::vector<std::int32_t> steps;
  std::int32_t rewarded = 0, reached = 0;
  for (const auto& quest : quests) {
    steps.push_back(quest->excelData.require);
    // A quest with a record has had its reward. For steps of 5, 10 and 20 with records for the
    // first two, rewarded ends at 2 and reached at 10. Since reached takes the last such quest in
    // the list, it relies on steps that rise.
    if (!UserData::dOnceQuestDatas->GetData(quest->excelData.index)) continue;
    ++rewarded;
    reached = quest->excelData.require;
  }
  // The window picks the stretch of quests to show, from first up to but not including end.
  const GaugeWindow window(steps, rewarded, reached);
  const std::int32_t best = GuildRules::BestRoundEver(area->excelData.prev_stage);
  bool hasLarge = false;
  m_QuestRewardPanel->DestroyChildren();
  for (std::int32_t i = window.first; i < window.end; ++i) {
    const std::int32_t index = quests[i]->excelData.index;
    // A record comes before the best round. With steps 5, 10 and 20, a record for 5 alone and a
    // best round of 12, the cards are FINISH, CLEAR and PROGRESS.
    const _tagQUESTSTATUS status = UserData::dOnceQuestDatas->GetData(index) ? _tagQUESTSTATUS::FINISH
                                   : best >= steps[i]                        ? _tagQUESTSTATUS::CLEAR
                                                                             : _tagQUESTSTATUS::PROGRESS;
    // The exchange runs only for a CLEAR quest, so the first of these gets the large card and
    // later ones the small one.
    const bool isLarge = status == _tagQUESTSTATUS::CLEAR && !std::exchange(hasLarge, true);
    SlotQuestGaugeCard* card =
        Versus::AddCard(m_QuestRewardPanel, (isLarge ? m_SlotQuestGaugeCardBig : m_SlotQuestGaugeCard).Get());
    // The comparison is with all quests, not with the window's end, so the flag is false for the
    // very last quest alone.
    card->SetCardData(index, status, i + 1 < std::ssize(quests), GetNumberComma(steps[i]));
    window.Place(card->object, steps[i]);
  }
  SetUI_TextNumber(m_QuestGaugeText, best);
  // The same window that placed the cards fills the gauge, so both share one scale.
  window.Fill(m_QuestGauge, best);
}
