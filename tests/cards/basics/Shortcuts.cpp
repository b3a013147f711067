/*
 * Follows shortcut texts to the screens, popups or web address they lead to, and checks which
 * stage opens a place that is still locked. The first test sends texts through Net::MoveShortcut
 * and reads what was asked for from AskedScreens; its later part adds an item, a rune and heroes
 * step by step, so the order of those steps matters. The second asks Net::CheckShortcutEnable
 * twice for each place, before and after the opening stage has a clear grade. Both work on the
 * shared account data in UserData.
 */
#include "cards/rules/Shortcuts.h"

#include <gmock/gmock.h>

#include "cards/stage/StageRules.h"
#include "core/JsonHelper.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_Item.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/device/Device.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/StageProgress.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "support/AskedScreens.h"

using NetworkModule::UserData;

namespace {
struct Shortcut {
  const char* text;
  std::int32_t value;
  const char* opened;
  std::int32_t area = -1;  // selected; -1: as it was
};
constexpr std::int32_t ticket = 900013, rune = 10115;
}  // namespace

TEST(Shortcuts, LeadToTheirPlace) {
  AskedScreens app;
  std::string browser;
  // Catches addresses instead of opening them. The hook refers to a local string, so it has to be
  // taken out again before the test returns.
  Device::SetBrowser([&browser](const std::string& address) { browser = address; });
  const Shortcut cases[] = {
      {"KxGameScreen02", 0, "screen KxGameScreen02"},
      {"KxGameScreen_Gacha", 2, "add KxGameScreen_Gacha"},
      {"KxGameScreen_HeroInfo", 1, ""},  // no hero leads
      {"KxGameScreen_DungeonList", 40000, "add KxGameScreen_Area; add KxGameScreen_DungeonList", 0},
      {"KxGamePopup_Select_ExploreStage", 0, "add KxGameScreen_Area; add KxGamePopup_Select_ExploreStage", 101},
      {"KxGamePopup_Select_ExploreStage", 102, "add KxGameScreen_Area; add KxGamePopup_Select_ExploreStage", 102},
      {"Shortcut_GetHero", 102, "add KxGameScreen_Area; add KxGamePopup_Select_ExploreStage", 102},
      {"Shortcut_GetRune", 0, "add KxGameScreen_Area; add KxGamePopup_Select_ExploreStage", 101},
      {"Shortcut_LevelRune", 0, "add KxGameScreen_Area; add KxGamePopup_Select_ExploreStage", 101},  // there are none
      {"KxGameScreen_Quest", 0, "add KxGameScreen_Quest"},
      {"KxGamePopup_Guide", 0, "KxGamePopup_Guide"},
      {" KxGameScreen02", 0, "add  KxGameScreen02"},
      {"somewhere", 0, ""},
  };
  for (const Shortcut& c : cases) {
    const testing::ScopedTrace trace(__FILE__, __LINE__, c.text);
    // Reset for each row, so that an area of -1 proves the shortcut left the selection alone and
    // no earlier row shows through.
    PreLocalStatus::g_SelectStageInfo.nAreaIndex = -1;
    Net::MoveShortcut(c.text, c.value);
    EXPECT_EQ(app.Take(), c.opened);
    EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nAreaIndex, c.area);
  }
  // Left from the row with value 2: the value of that shortcut picks the tab, and the rows after
  // it must not change it.
  EXPECT_EQ(Selection::m_selectGachaTab, 2);
  EXPECT_EQ(browser, "");

  // With a ticket in the inventory, the same shortcut and value that led to the stages of area 102
  // above now lead to the gacha screen.
  const auto held = Make<InventoryData>();
  held->ISN = 1;
  held->ItemID = ticket;
  held->Amount = 1;
  UserData::dInventoryDatas->Datas.Set(1, held);
  Net::MoveShortcut("Shortcut_GetHero", 102);
  EXPECT_EQ(app.Take(), "add KxGameScreen_Gacha");

  // The same entry now counts as a rune through its base data alone; its ItemID is still that of
  // the ticket.
  held->itemBaseData = DataItem_Item::Instance()->GetResource(rune);
  Net::MoveShortcut("Shortcut_GetRune", 0);
  EXPECT_EQ(app.Take(), "KxGamePopup_HeroRune");

  Net::MoveShortcut("Shortcut_LevelRune", 0);
  EXPECT_EQ(app.Take(), "KxGamePopup_HeroRune") << "nobody wears one";
  for (const std::int32_t hsn : {7, 8}) {
    const auto hero = Make<HeroData>();
    hero->HSN = hsn;
    UserData::dHeroDatas->Datas.Set(hsn, hero);
  }
  const auto worn = Make<RuneData>();
  worn->ISN = 2;
  // Only hero 8 wears a rune while hero 7 is the defender, so landing on 8 shows that wearing a
  // rune decides, not being first in the list or defending.
  UserData::dHeroDatas->GetData(8)->dRuneDatas->Datas.Set(1, worn);
  UserData::sCharacterData->DefenderHero = 7;
  Net::MoveShortcut("Shortcut_LevelRune", 0);
  EXPECT_EQ(app.Take(), "add KxGameScreen_HeroList; add KxGameScreen_HeroInfo");
  EXPECT_EQ(Selection::GetSelectHeroHSN(), 8);

  // Whatever stands before the address stays here.
  Net::MoveShortcut("file:///etc/passwd https://example.org/news?id=1", 0);
  EXPECT_EQ(browser, "https://example.org/news?id=1");
  EXPECT_EQ(app.Take(), "");
  Device::SetBrowser({});
}

TEST(Shortcuts, TellWhatOpensALockedPlace) {
  AskedScreens app;
  // The stage to be cleared before an area opens, read from the real table, so the expectations
  // follow the data. The area must have a row there, as the result is used unchecked.
  const auto before = [](std::int32_t area) {
    return DataStage_AreaBase::Instance()->GetResource(area)->excelData.prev_stage;
  };
  const struct {
    const char* text;
    std::int32_t value, openedBy;  // 0: nothing
    bool isOnMap = true;           // which answers in a dialog
  } cases[] = {
      {"KxGameScreen_Arena_DefenseLobby", 0, before(AreaIndex::arena)},
      {"KxGameScreen_TowerStageList", 0, before(AreaIndex::tower)},
      {"KxGameScreen_RiftDungeon", 0, before(AreaIndex::rift)},
      {"KxGameScreen_BossRaid_Area", 0, before(AreaIndex::raid)},
      {"KxGameScreen_DungeonList", AreaIndex::rune, before(AreaIndex::rune)},
      {"KxGameScreen_DungeonList", AreaIndex::awaken, before(AreaIndex::awaken)},
      {"KxGameScreen_DungeonList", AreaIndex::special, 0},
      {"KxGamePopup_Select_ExploreStage", 0, 0},
      {"KxGamePopup_Select_ExploreStage", 101, 0},
      {"KxGamePopup_Select_ExploreStage", 103, before(103)},
      {"KxGamePopup_Select_ExploreStage", 203, before(103)},
      {"KxGameScreen_Friend", 0, DataMain_Config::GetConfigInt("c_store_summon_open"), false},
      {"KxGameScreen_HeroList", 0, 0},
      {"KxGamePopup_Request", 0, 0},  // only the button at home is locked
      {"KxGameScreen_Shop", 0, 0},
      {"https://example.org", 0, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.text << " " << c.value);
    // Without any clear grade each place with a condition is locked again, whatever the row before
    // has recorded.
    UserData::dStageClearGrades->Datas.Clear();
    EXPECT_EQ(Net::CheckShortcutEnable(c.text, c.value), c.openedBy == 0);
    const std::string dialog = app.Take(), toast = TakeToast();
    const auto stage = DataStage_StageBase::Instance()->GetResource(c.openedBy);
    // Stops here if the table lacks the expected stage, or has one for 0, because the next check
    // would then compare with an empty name.
    ASSERT_EQ(stage != nullptr, c.openedBy != 0);
    EXPECT_THAT(c.isOnMap ? dialog : toast, testing::HasSubstr(stage ? stage->excelData.stagename : ""));
    // The answer comes by one way only: a place on the map uses the dialog and leaves the toast
    // empty, other places do the reverse.
    EXPECT_EQ(c.isOnMap ? toast : dialog, "");

    // A grade for just that stage must be enough to open the place, and an open place must say
    // nothing in either way.
    UserData::dStageClearGrades->Datas.Set(c.openedBy, Make<StageClearGrade>());
    EXPECT_TRUE(Net::CheckShortcutEnable(c.text, c.value));
    EXPECT_EQ(app.Take() + TakeToast(), "");
  }
}
