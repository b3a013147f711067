// What the sample player has: taken from the tables, so that it follows the content.
#include <algorithm>
#include <limits>
#include <utility>
#include <vector>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_HeroExp.h"
#include "data/general/DataMain_SystemEffect.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_Choice_MainOp.h"
#include "data/item/DataItem_Item_Upgrade_Op.h"
#include "data/item/DataItem_Item_Upgrade_SubOp.h"
#include "data/quest/DataQuest_Tutorial.h"
#include "data/quest/LevelPackages.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/records/Account.h"
#include "net/records/Banners.h"
#include "net/records/Guild.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Mail.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/records/Tutorials.h"
#include "standin/Account.h"
#include "standin/Habits.h"
#include "standin/world/Errands.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/FriendWorld.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/Luck.h"
#include "standin/world/Offers.h"
#include "standin/world/QuestLedger.h"
#include "standin/world/WorldCalendar.h"

namespace {
/// Costumes, and the packages of the package pages.
bool IsLeftToBuy(const stDataItem_Item& item) {
  // A Cash_package with 99 or less in system_efx_param[1] is not held back by this test, unless
  // levelPackages lists it.
  constexpr std::int32_t firstOfPages = 100;
  return item.system_efx == "Cash_costume" || std::ranges::count(levelPackages, item.index, &LevelPackage::item) > 0 ||
         (item.system_efx == "Cash_package" && item.system_efx_param[1] >= firstOfPages);
}

constexpr std::int32_t runeType = 2, heroType = 4;
constexpr std::int32_t firstRuneSets = 4;  // the others are left to be found
constexpr std::int32_t usable = 1;         // of the column limitType

/// The total of experience at which the level begins.
std::int32_t ExpOf(std::int32_t level, std::int32_t starGrade) {
  // A level without a row counts as 0, and a grade beyond the columns takes the nearest: grade 7
  // reads column 6.
  const auto row = DataMain_HeroExp::Instance()->GetResource(level);
  return row ? row->excelData.Grade[std::clamp(starGrade, 0, 6)] : 0;
}

// Slots hold serial numbers, not hero ids, so the heroes must have been through AddHero. Those
// after the fourth are passed over, and with fewer the remaining slots stay as Make left them.
// Each key gets a DeckData of its own, so that one deck can change without the others.
void FillDecks(CharacterData& character, const std::vector<Ptr<HeroData>>& heroes,
               std::initializer_list<std::int32_t> decks) {
  for (const std::int32_t key : decks) {
    const auto deck = Make<DeckData>();
    deck->nKey = key;
    for (std::size_t slot = 0; slot < heroes.size() && slot < 4; ++slot)
      deck->aSlotHero[slot].nSlotHSN = heroes[slot]->HSN;
    character.mStageDeckData->Datas.Set(key, deck);
  }
}

void MakeLeader(CharacterData& character, HeroData& hero) {
  character.DefenderHero = hero.HSN;
  hero.Lock = 1;
}
}  // namespace

// Enters the hero both among the account's heroes and in the hero book. Quests and offers hear of
// him only after the login, so a starting set does not set them off. Exp begins at the total for
// the level, to keep the two in step.
Ptr<HeroData> Account::AddHero(std::int32_t heroID, std::int32_t starGrade, std::int32_t level) {
  const auto hero = Make<HeroData>();
  hero->UserCSN = character;
  hero->HSN = NewHeroSerial();
  hero->HeroID = heroID;
  hero->StarGrade = starGrade;
  hero->Level = level;
  hero->Exp = ExpOf(level, starGrade);
  if (const auto row = DataHero_HeroBase::Instance()->GetResource(heroID)) hero->SkillID = row->listSkill;
  dHeroDatas->Datas.Set(hero->HSN, hero);
  dHeroBookDatas->UpdateHeroBookData(*hero);
  if (HasLoggedIn()) {
    QuestLedger::Count(*this, _tagQUESTCATEGORY::HERO_GET_TOTAL);
    Offers::OpenForHero(*this, *hero);
  }
  return hero;
}

Ptr<RuneData> Account::NewRune(std::int32_t itemID, std::int32_t level) {
  // What the player begins with has the first of the main options.
  const Ptr<RuneData> rune = MakeRune(itemID, level, HasLoggedIn() ? World::Luck().Range(0, 100) : 0);
  // An unknown item leaves ItemID at 0, and then no serial number is used up.
  if (rune->ItemID != 0) rune->ISN = NewItemSerial();
  return rune;
}

// Works from the tables and the draw alone: it takes no serial number and stores nothing in the
// account. NewRune adds the number, GiveRune the place in the bag. The level is also an index into
// listLevel, so it has to be one that the row holds.
Ptr<RuneData> Account::MakeRune(std::int32_t itemID, std::int32_t level, std::int32_t draw) {
  constexpr std::int32_t mostOptions = 4;
  const auto rune = Make<RuneData>();
  const auto item = DataItem_Item::Instance()->GetResource(itemID);
  if (!item) return rune;
  const std::int32_t star = item->excelData.star;
  rune->ItemID = itemID;
  rune->RuneSlot = item->excelData.equipSlot;
  rune->RuneLevel = level;
  for (const auto& [key, choice] : DataItem_Item_Choice_MainOp::Instance()->GetResEnumerator()) {
    // A weighted choice: each row of this slot takes its probability off the draw, and the one
    // that brings it below zero wins. With rows of 30 and 70, a draw of 45 falls to 15 and then to
    // -55, so the second is taken. Rows of other slots must be skipped before the subtraction, or
    // they would use up the draw.
    if (choice->excelData.item_slot != rune->RuneSlot || (draw -= choice->excelData.probability) >= 0) continue;
    rune->RuneMainEffectID = DataMain_SystemEffect::Instance()->GetResourceIndex(choice->excelData.main_option);
    // Star grades follow the base id: base 40 with 5 stars looks up 45. The loop below takes the
    // star off again to get back to the base.
    rune->RuneMainOptionID = choice->excelData.upgrade_op_id + star;
    const auto values = DataItem_Item_Upgrade_Op::Instance()->GetResource(rune->RuneMainOptionID);
    if (values) rune->RuneMainOptionParam = values->listLevel[level];
    break;
  }
  for (const auto& [id, option] : DataItem_Item_Upgrade_SubOp::Instance()->GetResEnumerator()) {
    // One further option for every three levels, four at most: level 2 has none, level 6 has two,
    // level 15 still four. They are taken in table order, without the one that is already the main
    // option.
    if (id == rune->RuneMainOptionID - star ||
        rune->dRuneOptionDatas->Datas.Count() >= std::min(level / 3, mostOptions))
      continue;
    const auto added = Make<RuneOptionData>();
    // Counted before the option is added, so slots run from 1.
    added->OptionSlot = rune->dRuneOptionDatas->Datas.Count() + 1;
    added->OptionID = id;
    added->Param = option->excelData.substat_min_star[std::clamp(star, 1, 6)];
    rune->dRuneOptionDatas->Datas.Set(added->OptionSlot, added);
  }
  rune->RuneRarity = rune->dRuneOptionDatas->Datas.Count();
  return rune;
}

Ptr<InventoryData> Account::GiveRune(std::int32_t itemID, std::int32_t level) {
  const auto entry = Make<InventoryData>();
  entry->sRuneData = NewRune(itemID, level);
  // Rune and bag entry share one serial number, which is also the key in the bag.
  entry->ISN = entry->sRuneData->ISN;
  entry->ItemID = itemID;
  entry->Amount = 1;
  dInventoryDatas->Datas.Set(entry->ISN, entry);
  return entry;
}

void Account::MeetGuilds() { World::FoundGuilds(*this); }

void Account::Begin() {
  // The flag is set and its old value tested in one step, so a second call does nothing.
  if (std::exchange(hasBegun_, true)) return;
  PutUpBanners();
  // A loaded account leaves here, since it already has its things: guilds, starting set and
  // friends are made only where nothing was loaded. The banners are put up before, because both
  // ways need them.
  if (Load()) {
    // Earlier versions forgot whom a thing had promoted.
    for (const HeroDatas* place : {&*dHeroDatas, &*dHeroStorageDatas, &*dHeroTrainningDatas})
      dHeroBookDatas->UpdateHeroBookDatas(*place);
    if (Habits::serials) lastSerial_ += sharedSerials;  // no thing gets another's number
    return World::NameMembers(*this);
  }
  MeetGuilds();
  isRegistered ? GiveSampleSet() : GiveNewcomerSet();
  if (isRegistered) World::MeetFriends(*this);
  QuestLedger::CreditWins(*this);
  Errands::Begin(*this);
  if (isRegistered) EventCalendar::SkipWelcome(*this);
}

/// Anew at each start: their pictures lie at a host whose port changes.
void Account::PutUpBanners() {
  const struct {
    _tagBANNERTYPE type;
    const char *picture, *link;
  } news[] = {{_tagBANNERTYPE::MAIN, "/news_event.png", "KxGamePopup_Event"},
              {_tagBANNERTYPE::MAIN, "/news_summon.png", "KxGameScreen_Gacha"},
              {_tagBANNERTYPE::MAIN, "/news_shop.png", "KxGameScreen_Shop"},
              {_tagBANNERTYPE::LINK, "/news_portal.png", "https://portal.cendral.example"},
              {_tagBANNERTYPE::LINK, "/news_event.png", "KxGamePopup_Event"},
              {_tagBANNERTYPE::LINK, "/news_summon.png", "KxGameScreen_Gacha"},
              {_tagBANNERTYPE::LINK, "/news_shop.png", "KxGameScreen_Shop"},
              {_tagBANNERTYPE::LINK, "/news_book.png", "KxGamePopup_HeroBook"},
              {_tagBANNERTYPE::LINK, "/news_friends.png", "KxGameScreen_Friend"}};
  for (const auto& [type, picture, link] : news) {
    const auto banner = Make<BannerData>();
    banner->nIndex = static_cast<std::int32_t>(lBannerDatas->Datas.size()) + 1;
    banner->nType = type;
    // With Habits::notices the banners run out after an hour; otherwise they have the latest date
    // that the field can hold.
    banner->nEndDate = Habits::notices ? Now() + 3600 : std::numeric_limits<std::int32_t>::max();
    // The address must be known before Begin; Standin sets it in its constructor.
    if (!newsUrl.empty()) banner->sImage = newsUrl + picture;
    banner->sUrl = link;
    lBannerDatas->Datas.push_back(banner);
  }
  if (!Habits::notices) return;
  // Three notices of one day each: one that ended a day ago, one that runs from now until this
  // time tomorrow, and one that begins in two days.
  for (const std::int32_t begins : {-2, 0, 2}) {
    const std::int32_t first = Now() + begins * secondsPerDay;
    lNoticeDatas->Datas.push_back(
        Make<NoticeData>(NoticeData{{}, begins, first, first + secondsPerDay, "The servers rest tonight."}));
  }
}

/// Heroes and tickets come with his first login. His bag only travels before the character exists, so what belongs
/// into it waits in the mail.
void Account::GiveNewcomerSet() {
  constexpr std::size_t companions = 3;
  constexpr std::int32_t month = 30 * 86400;
  std::vector<Ptr<HeroData>> heroes;
  // The first three heroes of the book in table order; with three found, the loop runs on without
  // adding more.
  for (const auto& [id, row] : DataHero_HeroBase::Instance()->GetResEnumerator())
    if (row->excelData.book == 1 && heroes.size() < companions) heroes.push_back(AddHero(id, row->excelData.stargrade));
  if (!heroes.empty()) MakeLeader(*sCharacterData, *heroes[0]);
  // Who defends in the arena is known when it nears.
  FillDecks(*sCharacterData, heroes, {DeckKey::story, DeckKey::arenaAttack});
  Give(_tagITEMID::AP, 100);
  Give(_tagITEMID::ARENA_TICKET, 10);

  for (const auto& [item, amount] :
       {std::pair{_tagITEMID::SILVER, 100000}, {_tagITEMID::GEM, 1000}, {_tagITEMID::FRIENDPOINT, 500}}) {
    const auto gift = Make<MailData>();
    gift->MailSN = NewSerial();
    gift->MailType = _tagMAILTYPE::GIFT;
    gift->ItemID = static_cast<std::int32_t>(item);
    gift->ItemAmount = amount;
    gift->SendDate = Now();
    gift->ExpireTime = Now() + month;
    gift->SenderName = "Cendral";
    gift->Context = "A welcome gift for the road ahead.";
    lMailDatas->Datas.push_back(gift);
  }
}

void Account::GiveSampleSet() {
  // One of each hero, the first ones trained and the very first with runes; some to feed them.
  std::vector<Ptr<HeroData>> heroes;
  // The level falls by three from hero to hero: 15, 12, 9, 6, 3, then 1 for the rest. The size is
  // read before push_back adds the hero, so the first sees 0. The cast keeps the sum signed: the
  // seventh comes to -3, which max raises to 1.
  for (const auto& [id, row] : DataHero_HeroBase::Instance()->GetResEnumerator())
    if (row->excelData.book == 1)
      heroes.push_back(AddHero(id, row->excelData.stargrade, std::max(1, 15 - 3 * static_cast<int>(heroes.size()))));
  // These doubles get serial numbers of their own but stay out of the local list, so neither the
  // decks nor the leader can pick them.
  for (std::size_t i = 0; i < heroes.size() && i < 3; ++i) AddHero(heroes[i]->HeroID, heroes[i]->StarGrade);

  // Some of everything that can lie in the bag.
  std::int32_t runes = 0;
  for (const auto& [id, row] : DataItem_Item::Instance()->GetResEnumerator()) {
    const stDataItem_Item& item = row->excelData;
    // Set 4 is still given, set 5 is not. This also keeps later sets from the extra rune at the
    // end of the loop.
    if (IsLeftToBuy(item) || item.setIndex > firstRuneSets) continue;
    // Only runes move the counter, as the type is tested first. Their levels go round in fours: 3,
    // 6, 9, 0, then 3 again. From the 25th on this branch no longer applies.
    if (item.type == runeType && ++runes <= 24)
      GiveRune(id, runes % 4 * 3);
    else if (item.type != runeType && item.type != heroType && item.Inven > 0 && item.limitType != 2)
      Give(id, 20);
    else if (item.Inven == 0 && item.limitType == usable && item.type != heroType)
      Give(id, item.system_efx == "Cash_craft" ? 25 : 3);
    // Not part of the chain above, so such a rune comes in addition to the one given there and
    // regardless of the limit of 24. At level 12 it may have all four further options.
    if (item.type == runeType && item.star == 5 && item.equipSlot == 2) GiveRune(id, 12);  // ready for scrolls
  }
  if (!heroes.empty()) {
    for (const auto& [id, row] : DataItem_Item::Instance()->GetResEnumerator()) {
      const stDataItem_Item& item = row->excelData;
      const bool isRealRune = item.type == runeType && item.equipSlot > 0;  // others stand for a family
      // The first fitting rune of each slot stays. Has is asked before NewRune, so no serial
      // number goes to a rune that nobody wears. These go straight to the hero and get no entry in
      // the bag.
      if (isRealRune && item.setIndex == 1 && !heroes[0]->dRuneDatas->Datas.Has(item.equipSlot))
        heroes[0]->dRuneDatas->Datas.Set(item.equipSlot, NewRune(id, 6));
    }
    MakeLeader(*sCharacterData, *heroes[0]);
  }

  FillDecks(*sCharacterData, heroes, {DeckKey::story, DeckKey::arenaAttack, DeckKey::arenaDefence});
  calendar->lastDefence = 1;  // he has long been known in the arena

  TowerStageData& tower = *sTowerStageData;
  tower.nTowerNormalFloor = tower.nTowerNormalBestFloor = 12;
  tower.nTowerHardFloor = tower.nTowerHardBestFloor = tower.nTowerHardRewardBestFloor = 6;
  tower.nTowerHardFloorClearTurn = 24;

  // Goes by the table, so a tutorial added there counts as done here too.
  for (const auto& [index, rows] : DataQuest_Tutorial::Instance()->GetResEnumerator())
    lTutorialCompleteDatas->SetData(index);

  // The story on Normal, so that each mode is open.
  std::vector<std::int32_t> story;
  for (const auto& [index, row] : DataStage_StageBase::Instance()->GetResEnumerator()) {
    const auto area = DataStage_AreaBase::Instance()->GetResource(row->excelData.area);
    if (area && area->eAreaModeType == AreaModeType::Explore && row->excelData.difficulty == 1) story.push_back(index);
  }
  // The last entry is used below as the furthest stage, so the order must not depend on the
  // table's.
  std::ranges::sort(story);
  for (const std::int32_t stage : story) {
    const auto grade = Make<StageClearGrade>();
    grade->nStageIndex = stage;
    grade->nTotalStar = 3;
    grade->aLastClearStar = {1, 1, 1};
    dStageClearGrades->Datas.Set(stage, grade);
  }
  // Without a single story stage there is no last one to read, and the progress stays as it was.
  if (!story.empty()) {
    const auto progress = Make<StageClearAreaProgressData>();
    progress->nModeAreaIndex = 1;
    progress->nHighStageIndex = progress->nNotUsedFriendHighStageIndex = story.back();
    dStageClearAreaProgressDatas->Datas.Set(1, progress);
    sCharacterData->StageClear = story.back();
  }
}
