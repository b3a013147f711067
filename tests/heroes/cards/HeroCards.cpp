/*
 * Checks which marks a card shows for its kind and its list, and that a change of a hero reaches
 * only data that stands for the player's own. Both tests take one card from the opened list and
 * give it altered HeroShowData through SetCardData.
 */
#include "core/UtilEventManager.h"
#include "heroes/HeroTest.h"

namespace {
/// Of the marks that depend on a card's kind.
std::string MarksShownBy(SlotHeroCard& card) {
  card.UpdateHeroData();
  // The names come in the order of the array with one space between, so an expected text has to
  // keep that order: "heroLv heroLock" and not the reverse.
  std::string shown;
  for (const char* mark : {"heroLv", "cardNew", "redDot", "heroLeader", "heroLock"})
    if (card.object->Find(mark)->ActiveInHierarchy()) shown += Format(shown.empty() ? "{0}" : " {0}", mark);
  return shown;
}
}  // namespace

TEST_F(Heroes, CardsShowWhatTheirKindAsksFor) {
  Enter();
  SlotHeroCard& card = *CardOf(account.sCharacterData->DefenderHero)->Get<SlotHeroCard>();
  // leader is the very data the card holds, locked a copy. With the next serial it is no longer
  // the leader's, so heroLeader must not show for it.
  const Ptr<HeroShowData> leader = card.heroShowData, locked = Make<HeroShowData>(leader);
  ++locked->HSN;
  locked->isNewItem = locked->isRedDot = true;
  leader->isNewItem = leader->isRedDot = false;
  // Copied after the flags were cleared, so that it differs from leader in the owner alone.
  const auto anothers = Make<HeroShowData>(leader);
  ++anothers->UserCSN;

  using enum SlotDispType;
  const struct {
    SlotDispType kind;
    eHeroList list;
    Ptr<HeroShowData> hero;
    const char* marks;
  } cases[] = {{TypeA, eHeroList::None, locked, ""},
               {TypeB, eHeroList::None, locked, "heroLv cardNew redDot heroLock"},
               {TypeB, eHeroList::None, leader, "heroLv heroLeader"},
               {TypeB, eHeroList::HeroDeck, leader, "heroLv"},
               {TypeC, eHeroList::None, locked, "heroLv cardNew heroLock"},
               {TypeD, eHeroList::None, leader, "heroLv"},
               {TypeE, eHeroList::None, leader, "heroLv heroLeader"},
               {TypeE, eHeroList::None, anothers, "heroLv"},
               {TypeF, eHeroList::None, locked, "cardNew"},
               {None, eHeroList::HeroLobby, locked, ""},
               {None, eHeroList::HeroGrade, locked, "heroLv heroLock"}};
  for (const auto& [kind, list, hero, marks] : cases) {
    card.heroDispType = kind;
    card.ItemListType = list;
    card.SetCardData(hero, false);
    EXPECT_EQ(MarksShownBy(card), marks) << static_cast<int>(kind) << " in " << static_cast<int>(list);
  }
}

TEST_F(Heroes, CardsFollowOnlyThePlayersOwnHeroOfTheirSerial) {
  Enter();
  const std::int32_t hsn = account.sCharacterData->DefenderHero;
  SlotHeroCard& card = *CardOf(hsn)->Get<SlotHeroCard>();
  const auto own = Make<HeroShowData>(Owned(hsn)), anothers = Make<HeroShowData>(own),
             offered = HeroDisplay::FromTable(1003);
  ++anothers->UserCSN;
  offered->HSN = hsn;
  // Raises the client's record after the copies were made: from level 10, risen is 11 while own
  // and anothers still hold 10.
  const std::int32_t risen = ++Owned(hsn)->Level;
  for (const auto& hero : {own, anothers, offered}) {
    card.SetCardData(hero, false);
    UtilEventManager::checkHeroReached(hsn, {});
    // True in the first round only: anothers has the serial but another owner, and offered was
    // made from the table.
    EXPECT_EQ(hero->Level == risen, hero == own);
  }
}
