/*
 * Draws the level, gauge and tab dots of the season pass, and plays the rise when a server answer
 * may have brought experience. before_Level and before_ExpSlider hold what the panel last showed:
 * MakeLevelPanel writes them, and UIFX_LevelUp animates from them to what SeasonPass gives now.
 * The panel must therefore not be redrawn between the answer and the end of the animation, or the
 * rise would have no start to run from. Answers about purchases and claimed rewards also rebuild
 * the list.
 */
#include <algorithm>

#include "cards/item/SlotItemCard.h"
#include "core/IndicatorTypes.h"
#include "core/UtilEventManager.h"
#include "data/item/DataItem_event_Pass.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "events/pass/SeasonPass.h"
#include "net/records/Account.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/lists/TabMenu.h"
#include "ui/stack/SceneHold.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

/// The level of the season pass and how it rises, above its three tabs.
class KxGamePopup_Event_DravelPass : public EventPage {
 public:
  KxGamePopup_Event_DravelPass() { m_GMEventType = _tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS; }
  void OnEnable() override {
    EventPage::OnEnable();
    ListenToAnswers();
    MakeLevelPanel();
    MakeList();
  }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, listTabMenu, m_LevelText, m_ExpText, m_ExpSlider, m_BuyExpButton, m_CrystalAmountText, m_LevelUpPanel,
           m_LevelupLevelText, m_LevelupRewardItem, m_LevelupRewardItem_Sp, m_LevelupRewardItemBG_Sp);
    CALLS(f, OnButton_BuyExp, OnButton_LevelUpClose);
  }

 private:
  void FindObjects() override {
    EventPage::FindObjects();
    listTabMenu.Bind(this);
    for (const Ref<Toggle>& tab : listTabMenu.tabButton)
      tab->onChanged.Add(this, [this](bool isOn) {
        if (isOn) MakeList();
      });
  }
  void Draw() override {
    SetUI_TextNumber(m_CrystalAmountText, UserData::myUserInfo->MyPoint_Cash());
    // The order of the tabs gives HasNews its number, which is also the mission category that
    // QuestsOf looks for; the level rewards belong to tab 0.
    for (std::int32_t number = 0; const Ref<Toggle>& tab : listTabMenu.tabButton)
      SetUI_ActiveSelf(tab->object->Find("redDot"), HasNews(number++));
    PageParts::RefreshDot(IndicatorTypes::EventPage_DravelPass);
  }
  static bool HasNews(std::int32_t tab) {
    return (tab == 0 && SeasonPass::HasRewardWaiting()) ||
           std::ranges::any_of(SeasonPass::QuestsOf(tab), [](const auto& row) {
             return SeasonPass::IsClaimable(EventQuests::Read(row->excelData.index, EventQuests::Kept::ByType));
           });
  }
  void MakeLevelPanel() {
    before_Level = SeasonPass::Level();
    const bool isAtTop = SeasonPass::IsAtTop();
    const std::int32_t base = SeasonPass::ExpNeeded(before_Level);
    // Both figures count within the level, while ExpNeeded is a total. If level 3 needs 300 in all
    // and level 4 needs 450, an experience of 360 shows as 60/150. At the top ExpNeeded gives 0
    // for the level above, so needed has no meaning there and the gauge is set to 1 of 1 instead.
    const std::int32_t gained = SeasonPass::Exp() - base, needed = SeasonPass::ExpNeeded(before_Level + 1) - base;
    PageParts::SetGauge(m_ExpSlider, isAtTop ? 1 : gained, isAtTop ? 1 : needed);
    before_ExpSlider = m_ExpSlider->Value();
    SetUI_Text(m_LevelText, Format("Lv.{0}", before_Level));
    SetUI_Text(m_ExpText, isAtTop ? "Max" : Format("{0}/{1}", gained, needed));
    SetUI_ButtonInteractable(m_BuyExpButton, !isAtTop);
  }

  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t) override {
    using namespace PacketProtocol;
    const bool mayBringExp = packet == IC_ItemBuy || packet == IC_QuestReward;
    if (mayBringExp || packet == IC_Purchase || packet == IC_EventDravelPassReward) MakeList();
    if (!mayBringExp) return;
    // Another answer may come while the gauge still moves. The old routine is stopped before it
    // reaches MakeLevelPanel, so the new one starts from the same recorded level and no level
    // passed is lost.
    levelUp_.Stop();
    levelUp_ = Start(UIFX_LevelUp());
  }
  /// The gauge fills once for each level passed, then slides to where it is now.
  Routine UIFX_LevelUp() {
    constexpr float whole = 0.3f, rest = 0.2f;
    co_await EndOfFrame();
    Sound::Play("LVL_progress_02");
    const SceneHold hold(object->Name());
    const std::int32_t next_Level = SeasonPass::Level();
    float from = before_ExpSlider;
    // From level 4 with a part-filled gauge to level 6, the rest of 4 takes 0.2 seconds and the
    // whole of 5 takes 0.3; then the last slide runs from 0 to the experience gained within 6. If
    // no level was passed, only the last slide runs.
    for (std::int32_t level_fx = before_Level; level_fx < next_Level; ++level_fx, from = 0)
      co_await Slide(from, m_ExpSlider->Max(), from > 0 ? rest : whole);
    co_await Slide(from, static_cast<float>(SeasonPass::Exp() - SeasonPass::ExpNeeded(next_Level)), whole);
    // Must come before MakeLevelPanel, which sets before_Level to the current level and would make
    // this comparison false.
    if (before_Level < next_Level) OpenLevelUpPanel();
    MakeLevelPanel();
  }
  Routine Slide(float from, float to, float seconds) {
    co_await EndOfFrame();
    // The last value is set before the time is up, so the slider can stop just short of its goal;
    // MakeLevelPanel sets the exact value at the end.
    for (const double start = Clock::Time(); Clock::Time() - start < seconds;) {
      m_ExpSlider->SetValue(from + (to - from) * static_cast<float>(Clock::Time() - start) / seconds);
      co_await EndOfFrame();
    }
  }
  void OpenLevelUpPanel() {
    Sound::Play("DVP_level_up");
    SetUI_TextNumber(m_LevelupLevelText, SeasonPass::Level());
    // Only the level now reached is looked up: a jump from 3 to 6 shows the rewards of 6.
    const auto row = DataItem_event_Pass::Instance()->GetResource(SeasonPass::Level());
    SetUI_ActiveSelf(m_LevelupRewardItem, row && PageParts::ShowItem(m_LevelupRewardItem, row->excelData.normal_reward,
                                                                     row->excelData.normal_reward_amount));
    SetUI_ActiveSelf(m_LevelupRewardItemBG_Sp,
                     row && SeasonPass::HasPremium() &&
                         PageParts::ShowItem(m_LevelupRewardItem_Sp, row->excelData.special_reward,
                                             row->excelData.special_reward_amount));
    m_LevelUpPanel->SetActive(true);
  }
  void OnButton_LevelUpClose() { m_LevelUpPanel->SetActive(false); }
  void OnButton_BuyExp() {
    constexpr std::int32_t expProduct = 99;
    Screens::PopUp("KxGamePopup_ItemBuy", Value::List{PageParts::Product(expProduct), true});
  }

  TabMenu listTabMenu;
  Ref<Text> m_LevelText, m_ExpText, m_CrystalAmountText, m_LevelupLevelText;
  Ref<Slider> m_ExpSlider;
  Ref<Button> m_BuyExpButton;
  Ref<Object> m_LevelUpPanel, m_LevelupRewardItemBG_Sp;
  Ref<SlotItemCard> m_LevelupRewardItem, m_LevelupRewardItem_Sp;
  std::int32_t before_Level = 0;  // as the panel shows them
  float before_ExpSlider = 0;
  RoutineHandle levelUp_;
};
REGISTER_COMPONENT(KxGamePopup_Event_DravelPass);
