// Ways that start above, or lead to, what stands already.
#include <set>

#include "cards/quest/SlotQuestCard.h"
#include "modes/walks/RoadGame.h"
#include "net/records/HeroShowData.h"
#include "net/records/Shop.h"
#include "net/requests/ShopList.h"
#include "net/requests/events/EventPages.h"
#include "net/wire/PacketProtocol.h"
#include "ui/overlays/Confirm.h"

namespace {
using UserData = NetworkModule::UserData;
constexpr const char* shop = "KxGameScreen_Shop";

class WaysBetween : public testing::Test {
 protected:
  // A failed ASSERT_TRUE in a helper ends the helper alone; the test that called Enter runs on.
  void Enter() {
    game.Start();
    ASSERT_TRUE(game.BackToLobby());
  }
  void Spend(_tagITEMID item) { game.account.Take(item, game.account.Amount(std::int32_t(item))); }
  RoadGame game;
};
}  // namespace

TEST_F(WaysBetween, TheShopChangesItsShelvesFromTheMenuAbove) {
  Enter();
  game.Touch({"KxGameScreen02/Shop", "Crystal/More"});
  EXPECT_TRUE(game.Reachable("Product402/BuyButton"));
  game.Touch("Silver/More");
  EXPECT_TRUE(game.Reachable("Product302/BuyButton"));
  // One step back has to reach the lobby although two shelves were opened, so a change of shelf
  // may not lay a second shop over the first.
  game.Back();
  EXPECT_EQ(game.Top(), game.lobby);
}

TEST_F(WaysBetween, AShopThatIsOfferedComesInFrontOfEverything) {
  // Three ways to the same offer: `from` names the case in a failure, `open` leads there from the
  // lobby, `buy` is touched next, and `goods` must be within reach in the shop afterwards.
  const struct {
    const char* from;
    std::function<void()> open;
    const char *buy, *goods;
  } cases[] = {
      {"an awakening offer", [&] { game.Touch({"KxGameScreen02/Packages", "Tab_fire"}); },
       "Event_awakening_pack/m_BuyButton", "Product402/BuyButton"},
      {"the same from the shop", [&] { game.Touch({"KxGameScreen02/Shop", "KxGameScreen_Shop/Offers", "Tab_fire"}); },
       "Event_awakening_pack/m_BuyButton", "Product402/BuyButton"},
      {"a notice with another to follow",
       [&] {
         Screens::PopUp("KxGamePopup_EventNotice", Value::List{_tagEVENT_TYPE::EVENT_AWAKEN_FIRE_PACKAGE, true});
         game.Settle();
       },
       "Event_awakening_pack/m_BuyButton", "Product402/BuyButton"},
  };
  // With no crystals left, Yes to the purchase has to end in the shop and not with a bought pack.
  Spend(_tagITEMID::GEM);
  Enter();
  const auto offer = Make<ShopBuyData>();
  offer->nShopID = 36;  // of fire
  offer->nExpireTime = Account::Now() + 50'000;
  UserData::dShopBuyDatas->SetData(offer);
  for (const auto& given : cases) {
    SCOPED_TRACE(given.from);
    given.open();
    game.Touch({given.buy, "OpTypedPopup/Yes"});
    game.Run(3);
    EXPECT_EQ(game.Top(), shop);
    EXPECT_TRUE(game.Reachable(given.goods));
    // The next case opens its offer from the lobby, so a failed return ends the test rather than
    // misleading the cases after it.
    ASSERT_TRUE(game.BackToLobby());
  }
}

TEST_F(WaysBetween, AWonBattleIsLeftForTheShop) {
  game.Start();
  game.Fight(100102);
  ASSERT_TRUE(game.GoOnTo("WinReDryButton"));
  Net::Open_ShopList(_tagSHOPTYPE::GEM);
  game.Run(3);
  game.Settle();
  EXPECT_EQ(game.Top(), shop);
  // A single step back must meet the lobby, not what was left of the battle.
  game.Back();
  EXPECT_EQ(game.Top(), game.lobby);
}

TEST_F(WaysBetween, TheQuestsAreAllThereAfterAScreenAbove) {
  Enter();
  game.Touch({"Offers/Quests", "KxGameScreen_Quest/Once"});
  // Cards that are not active are passed over, and a set compares which quests are shown without
  // regard to their order.
  const auto listed = [] {
    std::set<std::int32_t> quests;
    for (const SlotQuestCard* card : FindAllInScenes<SlotQuestCard>())
      if (card->object->ActiveInHierarchy()) quests.insert(card->QuestIndex());
    return quests;
  };
  game.Drag("m_scrollView", {0, 300});
  game.Settle();
  const std::set<std::int32_t> before = listed();
  game.Touch("Crystal/More");
  EXPECT_EQ(game.Top(), shop);
  game.Back();
  // The same drag as before the shop, so that both sets are taken from the same part of the list.
  game.Drag("m_scrollView", {0, 300});
  game.Settle();
  EXPECT_EQ(listed(), before);
}

TEST_F(WaysBetween, ANewSeasonOfTheTowerLeadsBackToTheMap) {
  game.OpenMap();
  game.Touch({"Tower/AreaButton", "KxGamePopup_TowerStageMode/Normal", "KxGameScreen_TowerStageList/ButtonStart"});
  // Put into the past only when the start screen already stands: the season runs out between
  // choosing the stage and starting it.
  UserData::sTowerStageData->nNextResetTime = Account::Now() - 3600;
  game.Touch({game.startButton, "OpTypedPopup/Ok"});
  game.Run(3);
  EXPECT_EQ(game.Top(), game.map);
  game.Back();
  EXPECT_EQ(game.Top(), game.lobby);
}

TEST_F(WaysBetween, WhereAHeroIsFoundLeadsToItsPlaceFromWhereverItIsAsked) {
  const auto ask = [&](std::int32_t kind, const char* route) {
    const auto hero = Make<HeroShowData>();
    hero->HeroID = kind;
    hero->FindBaseData();
    Screens::PopUp("KxGamePopup_HeroBook_Detail", Value::List{hero});
    game.Settle();
    game.Touch({"ButtonHeroTake", route, "OpTypedPopup/Yes"});
    game.Run(3);
    game.Settle();
  };
  Enter();
  // The mixing page is opened first, so that the way out of the pop-up leads to a screen that
  // already stands, but with another page in front.
  game.Touch({"Summon", "MixTab"});
  ask(1001, "SlotTakeCard_0/cardButton");
  EXPECT_TRUE(game.Reachable("m_GachaButton01")) << "the summons, and no more the page for mixing";
  ASSERT_TRUE(game.BackToLobby());
  game.Touch({"Adventure", "Runes/AreaButton", "KxGameScreen_DungeonList/ButtonStart"});
  ASSERT_EQ(game.Top(), game.start);
  ask(1003, "SlotTakeCard_1/cardButton");
  EXPECT_EQ(game.Top(), "KxGameScreen_DungeonList");
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nAreaRootIndex, 30000) << "the rifts, and no more the rune dungeons";
}

TEST_F(WaysBetween, ASessionThatIsOverIsToldAfterTheQuestionThatStands) {
  Enter();
  Dialogs::Confirm("Sure?", [] {});
  game.Settle();
  OutPacket notice(PacketProtocol::CI_ReLogin);
  notice.Encode1(0);
  game.server.Push(notice);
  game.Run(10);
  // No belongs to the question and Ok to the notice, so the order of the two touches checks that
  // the notice has waited.
  game.Touch({"OpTypedPopup/No", "OpTypedPopup/Ok"});
  EXPECT_TRUE(game.Await([&] { return !RvSceneManager::Instance() || game.Top() != game.lobby; }, 5));
}

TEST_F(WaysBetween, EachRuneOfAMissionIsShown) {
  constexpr std::int32_t rune = 10115;
  // Both runes are of one kind, so it takes their serials to tell what the two pop-ups show.
  const std::int32_t runes[] = {game.account.GiveRune(rune)->ISN, game.account.GiveRune(rune)->ISN};
  Enter();
  for (const std::int32_t isn : runes) Screens::PopUp("KxGamePopup_GetRewardRuneItem", Value::List{isn, false});
  game.Run(8);
  ASSERT_EQ(game.Top(), "KxGamePopup_GetRewardRuneItem");
  game.Back();
  game.Settle();
  EXPECT_EQ(game.Top(), "KxGamePopup_GetRewardRuneItem");
}
