/*
 * Shows the daily gifts of a hero's promotion in a popup with several panels. The popup reads the
 * mission from its payload, switches on the one panel that fits and passes the mission to it; the
 * panel then looks up the mission and the hero and draws both. The close button and the back key
 * both end in NextEvent, which closes the popup and, if the payload said so, carries on with the
 * next one.
 */
#include <algorithm>
#include <utility>
#include <vector>

#include "cards/hero/HeroDisplay.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/quest/DataQuest_Promotion_Mission.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/PageParts.h"
#include "net/records/Quests.h"
#include "net/requests/events/EventPopups.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

/// Five days of gifts for a hero who has risen in grade.
class KxGamePopup_Event_PromotionMission : public EventPage {
 public:
  struct RewardCardRow {
    Ref<Text> DayText;
    Ref<SlotItemCard> sSlotItemCard;
    Ref<ClipPlayer> Complete;
    void Describe(Fields& f) { FIELDS(f, DayText, sSlotItemCard, Complete); }
  };
  enum Mission : std::int32_t { firstFiveStars = 501, firstSixStars = 610 };

  // The mission has to be stored before the base makes the list, because Draw and EndTime read it
  // from the member.
  void MakeList(const Ptr<PromotionMissionData>& sPromotionMissionData) {
    m_sPromotionMissionData = sPromotionMissionData;
    EventPage::MakeList();
  }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_lRewardCardRow, m_HeroName, m_HeroElement, m_HeroClass, m_TitleText, m_TitleElementIcon,
           m_TitleElementText);
  }

 private:
  std::int32_t EndTime() const override { return m_sPromotionMissionData ? m_sPromotionMissionData->ExpireTime : 0; }
  void Draw() override {
    if (!m_sPromotionMissionData) return;
    const PromotionMissionData& mission = *m_sPromotionMissionData;
    const auto row = DataQuest_Promotion_Mission::Instance()->GetResource(mission.MissionID);
    const auto hero = DataHero_HeroBase::Instance()->GetResource(mission.HeroID);
    // If the mission or the hero is not in the tables, nothing is drawn and the panel keeps what
    // it had.
    if (!row || !hero) return;
    constexpr std::int32_t fiveStars = 21947, ofElement = 21948, sixStars = 21949;
    // 501 and 610 have titles of their own; any other mission gets the one about the element.
    SetUI_Text(m_TitleText, ResManagerMessage::GetMsg(mission.MissionID == firstFiveStars  ? fiveStars
                                                      : mission.MissionID == firstSixStars ? sixStars
                                                                                           : ofElement));
    DrawHero(hero->excelData);
    for (std::int32_t day = 0; const RewardCardRow& cell : m_lRewardCardRow) DrawDay(cell, ++day, row->excelData);
  }
  void DrawHero(const stResData_HeroBase& hero) {
    UtilFunction::FindHeroSkelo(m_HeroSkeloBase, hero.id);
    SetUI_Text(m_HeroName, hero.name);
    SetUI_ImageEnabled(m_HeroElement, ResManager::GetResSprite(Format("i_a_{0}", hero.elenemt)));
    SetUI_ImageEnabled(m_HeroClass, ResManager::GetResSprite(Format("i_c_{0}", hero.classtype)));
    SetUI_ImageEnabled(m_TitleElementIcon, ResManager::GetResSprite(Format("i_pro_{0}", hero.elenemt)));
    SetUI_Text(m_TitleElementText, HeroDisplay::ElementName(hero));
  }
  // Days count from 1, and the reward arrays are indexed by that number directly. A cell past day
  // 5 still gets its label and mark, but no item is looked up for it.
  void DrawDay(const RewardCardRow& cell, std::int32_t day, const stDataQuest_Promotion_Mission& rewards) const {
    constexpr std::int32_t days = 5, dayNumber = 21234;
    SetUI_Text(cell.DayText, ResManagerMessage::GetMsg(dayNumber, day));
    if (day <= days)
      PageParts::ShowItem(cell.sSlotItemCard, rewards.Mission_Day_Reward[day], rewards.Mission_Day_Count[day]);
    const std::int32_t today = m_sPromotionMissionData->LoginCount;
    // With a LoginCount of 3, days 1 and 2 show their mark at rest, day 3 plays it, and days 4 and
    // 5 hide it. The mark is switched on before Play is called on it.
    cell.Complete->SetEnabled(day == today);
    SetUI_ActiveSelf(cell.Complete, day <= today);
    if (day == today) cell.Complete->Play();
  }

  std::vector<RewardCardRow> m_lRewardCardRow;
  Ref<Text> m_HeroName, m_TitleText, m_TitleElementText;
  Ref<Image> m_HeroElement, m_HeroClass, m_TitleElementIcon;
  Ptr<PromotionMissionData> m_sPromotionMissionData;
};
REGISTER_COMPONENT(KxGamePopup_Event_PromotionMission);

/// Payload: the mission, and whether the next of the popups after the login follows it.
class KxGamePopup_PromotionMission : public RvController {
 public:
  // Both members are reset first, so that nothing from an earlier showing survives a payload that
  // lacks them. The reader takes the mission first and the flag second, so a sender must keep that
  // order.
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    m_sPromotionMissionData = {};
    m_isNextPopup = false;
    PayloadReader(this, data)(m_sPromotionMissionData)(m_isNextPopup);
    MakeList();
  }
  void OnKeyBack() override {
    if (!CheckSceneWaitKey()) NextEvent();
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_PanelList);
    CALLS(f, OnButtonClose);
  }

 private:
  using Content = KxGamePopup_Event_PromotionMission;
  // The result is an index into m_PanelList: 501 gives 0, 610 gives 1, the five element missions
  // share 2, and anything else gives -1.
  static std::int32_t PanelOf(std::int32_t mission) {
    constexpr std::int32_t ofElements[] = {611, 621, 631, 641, 651};
    if (std::ranges::count(ofElements, mission) > 0) return 2;
    return mission == Content::firstFiveStars ? 0 : mission == Content::firstSixStars ? 1 : -1;
  }
  // -1 equals no panel number, so without a known mission all the panels are switched off. The
  // chosen one is made active before its list is made.
  void MakeList() {
    const std::int32_t shown = m_sPromotionMissionData ? PanelOf(m_sPromotionMissionData->MissionID) : -1;
    for (std::int32_t number = 0; const Ref<Content>& panel : m_PanelList) {
      panel->object->SetActive(number == shown);
      if (number++ == shown) panel->MakeList(m_sPromotionMissionData);
    }
  }
  void OnButtonClose() { NextEvent(); }
  // The flag is taken and cleared before closing, so a second call can't start the next popup
  // twice, and the choice no longer depends on the member once the popup is closed.
  void NextEvent() {
    const bool goesOn = std::exchange(m_isNextPopup, false);
    CloseThis();
    if (goesOn) Net::CallbackHandlerNextPopup();
  }

  std::vector<Ref<Content>> m_PanelList;
  Ptr<PromotionMissionData> m_sPromotionMissionData;
  bool m_isNextPopup = false;
};
REGISTER_COMPONENT(KxGamePopup_PromotionMission);
