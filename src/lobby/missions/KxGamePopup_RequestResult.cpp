/*
 * Shows how a mission ended: the heroes' gained experience, the rewards, and a popup for each rune
 * among the items received. OnSet reads the payload and starts Present, which draws heroes and
 * mission at once, reveals the reward panel after a pause and only then lets the popup be closed.
 * Whether the big reward was won is read from its list alone, and that choice decides the texts,
 * the effects, the voice and the list searched for runes.
 */
#include <algorithm>
#include <cmath>
#include <vector>
#include "data/quest/DataQuest_Request_List.h"
#include "lobby/missions/SlotRequestCard.h"

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/HeroVoice.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"
#include "ui/widgets/NumberAction.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

/// What a party has brought back. Payload: its heroes as they left, the mission, the normal and the big reward.
class KxGamePopup_RequestResult : public RvController {
 public:
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    // Cleared before reading, so that rewards from an earlier showing can't pass for a big success
    // in this one.
    m_lNormalRewardInventory = m_lBigRewardInventory = nullptr;
    PayloadReader(
        this, data)(mPrevDeckHeroDatas)(sCompleteRequestMissionData)(m_lNormalRewardInventory)(m_lBigRewardInventory);
    isTouchScreen = false;
    Start(Present());
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, objHeroList, Reward_Panel, _ResultText, _RequestText, BigReward, NormalReward, fxEffect, Disable,
           SpecialTag);
    CALLS(f, OnButtonClose);
  }

 private:
  bool IsBigSuccess() const { return m_lBigRewardInventory && !m_lBigRewardInventory->Datas.empty(); }

  // Closing is allowed after 0.7 + 0.45 = 1.15 seconds. The rune popups come last, so they don't
  // hold back the close button.
  Routine Present() {
    constexpr float untilRewards = 0.7f, untilClosable = 0.45f;
    Sound::Play("REQUEST_result");
    SetUI_ActiveSelf(Reward_Panel, false);
    DrawHero();
    DrawMission();
    co_await Seconds(untilRewards);
    SetUI_ActiveSelf(Reward_Panel, true);
    co_await Seconds(untilClosable);
    isTouchScreen = true;
    co_await DrawRune();
  }

  void DrawHero() {
    const std::int32_t count = mPrevDeckHeroDatas ? mPrevDeckHeroDatas->Datas.Count() : 0;
    // Runs over the cards, not the heroes: spare cards are hidden, and heroes beyond the last card
    // are not shown.
    for (std::int32_t place = 0; place < std::ssize(objHeroList); ++place) {
      SlotHeroCard& card = *objHeroList[std::size_t(place)];
      card.object->SetActive(place < count);
      if (place < count) ShowGrowth(card, mPrevDeckHeroDatas->Datas.At(place).second);
    }
  }
  void ShowGrowth(SlotHeroCard& card, const Ptr<HeroData>& before) {
    constexpr auto expEvent = _tagGMEVENT_TYPE(2);
    // The payload holds the hero as he left and UserData holds him as he is now. If he is no
    // longer found there, the old record stands for both and the gain is 0.
    const Ptr<HeroData> held = UserData::dHeroDatas->GetData(before->HSN), now = held ? held : before;
    const std::int32_t nAddExp = now->Exp - before->Exp;
    const auto shown = Make<HeroShowData>(now);
    shown->isEventIcon = UserData::lGMEventDatas->GetData(expEvent) != nullptr;
    shown->bDrawExpGague = true;
    shown->bMaxLevelDrawLevel = false;
    card.SetCardData(shown, false);
    card.UpdateHeroData();
    const SlotHeroCard::HeroCardRow& parts = card.heroCard;
    SetUI_ActiveSelf(parts.heroExpAddText, true);
    parts.heroExpAddText->object->Get<NumberAction>()->SetAnimationText(0, nAddExp, 1, true, true, 0);
    SetUI_ActiveSelf(parts.heroExpBoosterBG, false);
    SetUI_ActiveSelf(parts.heroLevelUpFX, now->Level > before->Level);
    const auto level = HeroDisplay::ProgressOf(*now);
    // The card is complete by now; only the moving bar is left out. The test for needed also
    // prevents a division by zero below.
    if (nAddExp < 0 || !level || level->isMax || level->needed < 1) return;
    // With 70 of 100 gained and 50 of it new, the bar starts at 0.2. After a level-up with 30
    // gained and 50 new, the result is -0.2, which is clamped so the bar starts empty.
    const float start = std::clamp(float(level->gained - nAddExp) / float(level->needed), 0.f, 1.f);
    Start(OnFinished_UIFX_Hero_LevelUp_Slider(parts.heroExpSlider, start, level->Share()));
  }
  Routine OnFinished_UIFX_Hero_LevelUp_Slider(Ref<Slider> sExpSlider, float before, float after) {
    constexpr float delay = 0.5f, rim = 3;
    sExpSlider->SetValue(before);
    co_await Seconds(delay);
    if (Object* previous = sExpSlider->object->Find("FillPrev")) {
      previous->SetActive(true);
      // FillPrev keeps marking the old share while the main bar grows: a slider 103 wide at 0.2
      // gives it a width of 20.
      previous->SetSizeDelta({(sExpSlider->object->Size().x - rim) * before, previous->Size().y});
    }
    // Time runs from 0 to 1, so it serves as the lerp factor and the growth takes one second. The
    // exact end value is set after the loop.
    for (float time = 0; time < 1; time += Clock::DeltaTime()) {
      sExpSlider->SetValue(std::lerp(before, after, time));
      co_await NextFrame();
    }
    sExpSlider->SetValue(after);
  }

  void DrawMission() {
    constexpr std::int32_t success = 21481, bigSuccess = 21482;
    constexpr Color lit{1, 1, 1, 1}, dull{55 / 255.f, 55 / 255.f, 55 / 255.f, 110 / 255.f};
    const bool isKnown = sCompleteRequestMissionData && sCompleteRequestMissionData->sRequestBaseData,
               isBig = IsBigSuccess();
    // Without the mission's base data these parts are hidden and the rest of the method is
    // skipped, voice included.
    for (Object* part : {BigReward->object, NormalReward->object, _ResultText->object, _RequestText->object})
      part->SetActive(isKnown);
    if (!isKnown) return;
    ShowMissionRewards(*sCompleteRequestMissionData, BigReward, NormalReward);
    SetUI_ActiveSelf(Disable, !isBig);
    SetUI_ActiveSelf(fxEffect, isBig);
    SpecialTag->SetColor(isBig ? lit : dull);
    SetUI_Text(_ResultText, ResManagerMessage::GetMsg(isBig ? bigSuccess : success));
    SetUI_Text(_RequestText, sCompleteRequestMissionData->sRequestBaseData->excelData.name);
    UtilFunction::PlayStringBasedHeroVoice(isBig ? "21758" : "21757");
  }

  Routine DrawRune() {
    constexpr std::int32_t rune = 2;
    constexpr float pause = 0.25f;
    // Only one list is searched: the big one if it has items, otherwise the normal one, which may
    // be null.
    const Ptr<ListInventoryDatas> rewards = IsBigSuccess() ? m_lBigRewardInventory : m_lNormalRewardInventory;
    if (!rewards) co_return;
    for (const Ptr<InventoryData>& item : rewards->Datas) {
      const auto row = DataItem_Item::Instance()->GetResource(item->ItemID);
      if (!row || row->excelData.type != rune) continue;
      Screens::PopUp("KxGamePopup_GetRewardRuneItem", Value::List{item->ISN, false});
      // Spaces the popups out, so several runes don't open in the same frame.
      co_await Seconds(pause);
    }
  }

  void OnButtonClose() {
    // Taps before Present has set the flag are ignored.
    if (isTouchScreen) CloseThis();
  }

  std::vector<Ref<SlotHeroCard>> objHeroList;
  Ref<Object> Reward_Panel, fxEffect, Disable;
  Ref<Text> _ResultText, _RequestText;
  Ref<SlotItemCard> BigReward, NormalReward;
  Ref<Image> SpecialTag;
  Ptr<HeroDatas> mPrevDeckHeroDatas;
  Ptr<RequestMissionData> sCompleteRequestMissionData;
  Ptr<ListInventoryDatas> m_lNormalRewardInventory, m_lBigRewardInventory;
  bool isTouchScreen = false;  // it may be closed
};
REGISTER_COMPONENT(KxGamePopup_RequestResult);
