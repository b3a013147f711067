/*
 * Plays through the home screen: the hero on show, the stage to repeat, locks, the main quest,
 * rifts, the season pass and the question for a review. The tests write into the global UserData
 * records or the saved preferences, run frames and read what stands on the screen. All but two
 * begin with Enter() from the Lobby fixture. Where a test switches the screen's root off and on,
 * it has the screen take up records that were changed after it opened.
 */
#include "cards/hero/HeroItemList.h"
#include "core/UtilEventManager.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/device/Window.h"
#include "engine/widgets/ScrollView.h"
#include "lobby/Lobby.h"
#include "lobby/home/KxGamePopup_Review.h"
#include "lobby/home/LobbyHero.h"
#include "net/records/Inventory.h"
#include "net/records/Quests.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/requests/DailyUpdate.h"
#include "net/requests/QuestCount.h"
#include "net/session/Selection.h"
#include "net/wire/PacketProtocol.h"
#include "support/TapTwice.h"

namespace Saved = GameUserData::UserPrefs;

static std::string NameOf(std::int32_t hero) {
  return DataHero_HeroBase::Instance()->GetResource(hero)->excelData.name;
}

TEST_F(Lobby, ComesOutOfTheDarkOnce) {
  // Opens the screen without Enter(), whose two seconds of running would let the fade go by
  // unseen. The test first waits for the fade to appear, since waiting for its absence alone would
  // succeed before it had begun.
  app.Stack().Screen("KxGameScreen02");
  EXPECT_TRUE(app.RunUntil([] { return FindObject("Fade") != nullptr; }));
  EXPECT_TRUE(app.RunUntil([] { return !FindObject("Fade"); }, 3));
  app.Rest();
  Object* home = app.Stack().GetRoot("KxGameScreen02");
  home->SetActive(false);
  home->SetActive(true);
  // Looks at every one of the five frames, so that even a fade of a single frame is caught.
  for (int frame = 0; frame < 5; ++frame) {
    app.Step();
    EXPECT_FALSE(FindObject("Fade")) << frame;
  }
}

TEST_F(Lobby, ShowsTheChosenHero) {
  KxGameScreen02& home = Enter();
  EXPECT_EQ(app.TextOf("ui_HeroName"), NameOf(1001));
  app.Tap("Figure");
  app.Run(0.2f);
  EXPECT_FALSE(FindObject("ui_FootPanel"));
  // List entries are named by their place with three digits, so place 2 is HeroItem_002. The place
  // is asked for because it depends on how the list is sorted.
  app.Tap(Format("HeroItem_{0:D3}", app.At<HeroItemList>("heroItemList")->FindTutorialHeroSeqNo(1003)));
  EXPECT_EQ(app.TextOf("ui_HeroName"), NameOf(1003));
  EXPECT_EQ(Saved::PreGetInt("UserPrefs_LobbyHeroIndex"), 1003);
  home.OnKeyBack();
  EXPECT_TRUE(FindObject("ui_FootPanel")) << "the back key closes the choice before it asks to leave";
  EXPECT_EQ(app.Stack().GetPopUpCount(), 0);
  // With the choice closed, the same key now reaches the question whether to leave.
  home.OnKeyBack();
  app.Rest();
  EXPECT_TRUE(app.Stack().IsSceneActive("OpTypedPopup"));
}

TEST_F(Lobby, DressesTheHeroInWhatThePlayerHas) {
  Enter();
  app.Tap("Figure");
  app.Tap("m_ToggleCostume");
  EXPECT_TRUE(FindObject("EmptyText")) << "nothing to wear";
  constexpr std::int32_t cloakOfLeaves = 930002;
  const auto held = Make<InventoryData>();
  held->ISN = 1;
  held->ItemID = cloakOfLeaves;
  held->Amount = 1;
  UserData::dInventoryDatas->Datas.Set(held->ISN, held);
  // The list was filled while the bag was empty. One tap leaves the costumes and the next comes
  // back, which fills it again with the cloak in it.
  app.Tap("m_ToggleCostume");
  app.Tap("m_ToggleCostume");
  app.Tap("HeroItem_000");
  // Nobody chose hero 1003 here: the costume belongs to that hero, so picking it changes the hero
  // as well as the dress.
  EXPECT_EQ(app.TextOf("ui_HeroName"), NameOf(1003));
  EXPECT_TRUE(FindObject("figure_costume_2"));
  EXPECT_EQ(Saved::PreGetInt("UserPrefs_LobbyHeroCostume"), 2);
}

// The old key held a hero's serial, not the kind. The fixture gives serial 11 + i to kind 1001 +
// i, so 13 becomes 1003, while 99 belongs to nobody and falls back to the leader, serial 11 and
// kind 1001. A costume is kept only with the hero it was made for.
TEST_F(Lobby, ReplacesAHeroWhoNoLongerFits) {
  const struct {
    const char* name;
    std::int32_t hero, costume, old;
    std::int32_t heroThen, costumeThen;
  } cases[] = {
      {"nothing saved: the leader", 0, 0, 0, 1001, 0},
      {"saved as one hero by an older version", 0, 0, 13, 1003, 0},
      {"that one is gone", 0, 0, 99, 1001, 0},
      {"a kind that is gone", 77777, 0, 0, 1001, 0},
      {"dressed", 1003, 2, 0, 1003, 2},
      {"dressed in another's costume", 1001, 2, 0, 1001, 0},
  };
  for (const auto& at : cases) {
    SCOPED_TRACE(at.name);
    // Rows share the saved preferences and the selection, so what the row before chose has to go
    // first.
    Selection::ForgetSelectedHeroes();
    LobbyHero::SaveHero(at.hero);
    LobbyHero::SaveCostume(at.costume);
    // Written only when a row asks for it, because the mere presence of the old key matters.
    if (at.old) Saved::PreSetInt("UserPrefs_LobbyHero", at.old);
    const LobbyHero::Choice choice = LobbyHero::Load();
    EXPECT_EQ(choice.hero, at.heroThen);
    EXPECT_EQ(choice.costume, at.costumeThen);
    // Load() also writes its answer back under the new key and removes the old one, so the change
    // is made only once.
    EXPECT_EQ(Saved::PreGetInt("UserPrefs_LobbyHeroIndex"), at.heroThen);
    EXPECT_FALSE(Saved::PreHasKey("UserPrefs_LobbyHero"));
  }
}

TEST_F(Lobby, OffersTheStageWonLast) {
  // Saved before the player may enter that stage. The button stays away until 100101, the stage
  // before it, is cleared.
  Saved::PreSetInt("UserPrefs_Lobby_StageAgain", 100102);
  Enter();
  EXPECT_FALSE(FindObject("ui_Button_StageAgain")) << "too early";
  Clear(100101);
  app.Stack().GetRoot("KxGameScreen02")->SetActive(false);
  app.Stack().GetRoot("KxGameScreen02")->SetActive(true);
  app.Step();
  EXPECT_TRUE(app.TextOf("ui_Button_StageAgain").starts_with("Again: "));
  app.Picture("lobby_again");
}

TEST_F(Lobby, ShowsWhatIsStillLocked) {
  const struct {
    const char* button;
    std::int32_t opens;
  } cases[] = {{"Runes", DataMain_Config::GetConfigInt("c_button_rune_manage_open")},
               {"ui_SilverStoreButton", 100106},
               {"ui_RequestButton", 100306}};
  Enter();
  const auto isLocked = [](const char* button) {
    // Searches active objects only, since a lock that is there but hidden means the button is
    // open.
    return FindObject(button)->Find("Lock", Search::ActiveOnly) != nullptr;
  };
  for (const auto& at : cases) {
    SCOPED_TRACE(at.button);
    EXPECT_TRUE(isLocked(at.button));
    // Clears pile up from row to row, so each later button also proves that the stages cleared so
    // far don't open it.
    Clear(at.opens);
    app.Stack().GetRoot("KxGameScreen02")->SetActive(false);
    app.Stack().GetRoot("KxGameScreen02")->SetActive(true);
    app.Step();
    EXPECT_FALSE(isLocked(at.button));
  }
}

/// What an answer adds to the quests is counted only after everybody has heard of it.
TEST_F(Lobby, TellsThatTheMainQuestIsFulfilled) {
  Enter();
  const auto quest = DataQuest_Achievement::Instance()->GetResource(Net::questCounts.CurMainQuestIndex);
  ASSERT_EQ(app.TextOf("SlotMainQuestQuick/Desc"), quest->excelData.name);
  // The answer is announced while the progress is still missing. The slot must not settle on what
  // it sees at that moment, but change once the count has been made.
  UtilEventManager::Instance()->hitCheckPacketResponse(PacketProtocol::IC_RuneEquip, 0, {});
  const auto progress = Make<QuestValueData>(quest->valueKey);
  // Exactly the required number, the smallest that fulfils the quest.
  progress->Count = quest->excelData.require;
  Net::ProgressOf(quest->excelData.type).values.SetData(progress);
  Net::GetQuestCount();
  app.Run(0.1f);
  EXPECT_EQ(app.TextOf("SlotMainQuestQuick/Desc"), ResManagerMessage::GetMsg(20581));
}

TEST_F(Lobby, MarksTheWayToARiftWhileItIsOpen) {
  const auto rift = Make<RiftDungeonData>();
  rift->RunoutTime = UtilFunction::GetNowGmTimeSecond() + 3600;
  UserData::lRiftDungeonDatas->Datas.push_back(rift);
  Enter();
  EXPECT_TRUE(FindObject("RiftOpen"));
  EXPECT_TRUE(FindObject("RiftCalls"));
  EXPECT_FALSE(FindObject("RiftSpecial"));
  app.Picture("lobby_rift");
  // One second after the start of 1970, thus long over. The marks are not bound to the record, so
  // the run that follows gives the screen time to look again.
  rift->RunoutTime = 1;
  app.Run(3.5f);
  EXPECT_FALSE(FindObject("RiftOpen"));
  EXPECT_FALSE(FindObject("RiftCalls"));
}

TEST_F(Lobby, OffersTheSeasonPassFromItsFirstMomentToItsLast) {
  Enter();
  const auto season = Make<GMEventData>();
  season->nType = _tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS;
  season->nStartDate = UtilFunction::GetNowGmTimeSecond() - 1;
  season->nEndDate = season->nStartDate + 3600;
  Net::NoteEventsSeen();
  // The pass appears and goes by changing the list of events, not by moving the clock. One step
  // has to be enough each time.
  for (const bool isRunning : {false, true, false}) {
    UserData::lGMEventDatas->Datas.clear();
    if (isRunning) UserData::lGMEventDatas->Datas.push_back(season);
    app.Step();
    EXPECT_EQ(FindObject("ui_DravelPassButton") != nullptr, isRunning);
  }
}

TEST_F(Lobby, KeepsItsViewInTheMiddleOfAWindowThatIsResized) {
  Enter();
  Window::Resize(1422, 640);
  app.Run(0.1f);
  const ScrollView& view = *FindObject("_ScrollRect")->Get<ScrollView>();
  // Centred content starts at half the difference of the widths: a view of 1400 over content of
  // 1800 gives -200.
  EXPECT_NEAR(view.Content()->AnchoredPosition().x, (view.object->Size().x - view.Content()->Size().x) / 2, 1);
}

TEST_F(Lobby, AsksHowThePlayerLikesTheGame) {
  std::string opened;
  Device::SetBrowser([&](const std::string& address) { opened = address; });
  auto& answered = PlayerPrefManager::Instance()->Setting_Review;
  answered = 0;
  UserData::m_isShowReviewPopup = true;
  Enter();
  app.Rest();
  ASSERT_TRUE(app.Stack().IsSceneActive("KxGamePopup_Review"));
  EXPECT_FALSE(UserData::m_isShowReviewPopup);
  app.Picture("KxGamePopup_Review");
  // Each letter answers one question. Yes and then no counts one up, from 0 to 1 and from 1 to 2;
  // the other two pairs go from 0 straight to 2.
  const struct {
    const char* answers;
    std::int32_t before, then;
  } cases[] = {{"yn", 0, 1}, {"yn", 1, 2}, {"yy", 0, 2}, {"nn", 0, 2}};
  for (const auto& at : cases) {
    SCOPED_TRACE(at.answers);
    // The first row uses the popup that came up by itself; each row closes it at its end, so the
    // later ones open a new one.
    if (!app.Stack().IsSceneActive("KxGamePopup_Review")) app.Popup<KxGamePopup_Review>();
    answered = at.before;
    for (const char* answer = at.answers; *answer; ++answer)
      app.Tap(*answer == 'y' ? "KxGamePopup_Review/m_YesButton" : "KxGamePopup_Review/No");
    EXPECT_EQ(answered(), at.then);
    EXPECT_FALSE(FindObject("m_YesButton")) << "thanks";
    // After the second answer only this button is left, and now it closes the popup instead of
    // answering.
    app.Tap("KxGamePopup_Review/No");
    app.Rest();
    EXPECT_FALSE(app.Stack().IsSceneActive("KxGamePopup_Review"));
  }
  app.Popup<KxGamePopup_Review>();
  answered = 0;
  // Had the second tap counted as an answer, the pair would be "yy" and leave 2. The 0 shows that
  // a hasty tap is swallowed.
  TapTwice(app, "KxGamePopup_Review/m_YesButton", 0.3f);
  EXPECT_EQ(answered(), 0) << "he hasn't read the second question";
  // The handler refers to the local variable opened, so it is taken away before that ends.
  Device::SetBrowser({});
}
