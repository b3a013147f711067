/*
 * Shows the login calendar one week at a time, with a tab for each week. Today's day is worked out
 * from the total login count, and it decides the tab that Draw opens and the card that stands out.
 * DrawWeek goes through the achievement table once, and from it fills both the tabs and the cards
 * of the chosen week. Choosing another tab comes back to DrawWeek with that week's number.
 */
#include <algorithm>
#include <vector>

#include "cards/item/SlotItemCard.h"
#include "cards/quest/SlotQuestCard.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestCategory.h"
#include "data/quest/QuestType.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "net/records/Account.h"
#include "net/records/Quests.h"
#include "net/requests/events/EventPages.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

/// The calendar of 28 logins, a week at a time.
class KxGamePopup_Event_Login : public EventPage {
 public:
  KxGamePopup_Event_Login() { m_SkeloHeroID = 9507; }
  /// Today's stamp is seen to be made.
  void MakeNotice(_tagEVENT_TYPE) override {
    // AddDay reads this flag while the list is made, and only for today's card. It is cleared
    // right after, so that changing tabs later doesn't play the stamp again.
    m_isShowCompleteAnimation = true;
    MakeList();
    m_isShowCompleteAnimation = false;
  }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_ScrollRect, m_LoginTabMenu, m_SlotQuestCard_Login, m_SlotQuestCard_Login_Today,
           m_SlotQuestCard_Login_Good, m_SlotQuestCard_Login_Good_Today);
    CALLS(f, OnLoginEventTab);
  }

 private:
  static constexpr std::int32_t week = 7, cycle = 28;
  // Weeks count from 0: days 1 to 7 give 0, day 8 gives 1 and day 28 gives 3.
  static std::int32_t WeekOf(std::int32_t day) { return (day - 1) / week; }
  /// From 1 to 28.
  static std::int32_t Today() {
    const std::string key = Net::GetQuestValueKey(std::int32_t(_tagQUESTCATEGORY::TOTAL_LOGIN), 0, 0, 0, 0);
    // A missing record is entered as 1 in the session data, so that the read below finds one and
    // the first login counts as day 1.
    if (!UserData::dOnceQuestValueDatas->GetData(key)) UserData::dOnceQuestValueDatas->SetData(key, 1);
    // The count is lowered by one for the remainder and raised again after it, so 28 stays 28 and
    // 29 starts over at 1. A count of 0 is treated as 1.
    return (std::max(UserData::dOnceQuestValueDatas->GetData(key)->Count, 1) - 1) % cycle + 1;
  }

  void Draw() override { DrawWeek(SelectNowWeekTab()); }
  std::int32_t SelectNowWeekTab() {
    UtilFunction::SetUI_ToggleIndex(m_LoginTabMenu, WeekOf(Today()));
    return WeekOf(Today());
  }
  // Draws only if the tab named is the one now selected; a call for a tab that has just been left
  // changes nothing.
  void OnLoginEventTab(std::int32_t num) {
    if (UtilFunction::GetUI_ToggleIndex(m_LoginTabMenu) == num) DrawWeek(num);
  }

  // The old cards go first, or the weeks would pile up in the list. Cards are added in the order
  // of the table.
  void DrawWeek(std::int32_t nSelectTab) {
    m_ScrollRect->Content()->DestroyChildren();
    for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
      const stDataQuest_Achievement& day = row->excelData;
      // Days with a level limit above the player's are left out of the tabs as well as the cards.
      if (_tagQUESTTYPE(day.type) != _tagQUESTTYPE::TOTAL_LOGIN ||
          _tagQUESTCATEGORY(day.category) != _tagQUESTCATEGORY::TOTAL_LOGIN ||
          day.lv_limit > UserData::sCharacterData->GetPlayerLevel())
        continue;
      // Days 7, 14, 21 and 28 close a week, and their reward stands for it on the tab. This is
      // done whichever week is chosen, so the tabs are filled by each draw.
      if (day.flow % week == 0) DrawTab(day);
      if (WeekOf(day.flow) == nSelectTab) AddDay({row, day.require});
    }
  }
  // A week without a tab, or a reward without a name, leaves the tabs as they are.
  void DrawTab(const stDataQuest_Achievement& lastDay) {
    const std::int32_t number = WeekOf(lastDay.flow);
    const std::string reward = PageParts::ItemName(lastDay.rewarditem);
    if (number < 0 || number >= std::ssize(m_LoginTabMenu) || reward.empty()) return;
    const Object* const tab = m_LoginTabMenu[static_cast<std::size_t>(number)]->object;
    SetUI_ActiveSelf(tab->Find("NowBG"), number == WeekOf(Today()));
    PageParts::ShowItem(tab->Find<SlotItemCard>("SlotItemSmall_90"), lastDay.rewarditem);
    SetUI_Text(tab->Find<Text>("ItemName"), reward);
    SetUI_Text(tab->Find<Text>("DayText"), lastDay.name);
  }
  void AddDay(const EventQuest& day) {
    const bool isToday = day->flow == Today();
    // Two questions pick one of four layouts: whether the day closes a week, and whether it is
    // today. Day 14 gets the Good layout, and on the day itself Good_Today.
    const Object* const layout = day->flow % week == 0
                                     ? (isToday ? m_SlotQuestCard_Login_Good_Today : m_SlotQuestCard_Login_Good)
                                     : (isToday ? m_SlotQuestCard_Login_Today : m_SlotQuestCard_Login);
    PageParts::AddCard<SlotQuestCard>(m_ScrollRect->Content(), layout)
        ->SetCardData(day.View(), isToday && m_isShowCompleteAnimation);
  }

  Ref<ScrollView> m_ScrollRect;
  std::vector<Ref<Toggle>> m_LoginTabMenu;
  Ref<Object> m_SlotQuestCard_Login, m_SlotQuestCard_Login_Today, m_SlotQuestCard_Login_Good,
      m_SlotQuestCard_Login_Good_Today;
  bool m_isShowCompleteAnimation = false;
};
REGISTER_COMPONENT(KxGamePopup_Event_Login);
