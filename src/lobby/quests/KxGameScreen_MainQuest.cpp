/*
 * Shows one step of a main quest act: a tab for each step, a card for each quest and the reward of
 * the step itself. MakeList works out act and step from the player's record, MakeCards builds the
 * cards and reports whether all are rewarded, and ShowStepReward uses that answer to unlock the
 * step reward. Either kind of reward answer from the server runs MakeList again. Screen and cards
 * share bMainQuestQuickClickMainPage, which the payload may set and which decides whether a card
 * can lead to its stage.
 */
#include <algorithm>
#include <vector>
#include "core/Saturated.h"
#include "engine/base/Clock.h"
#include "net/records/HeroShowData.h"

#include "cards/hero/HeroDisplay.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/rules/HeroVoice.h"
#include "cards/rules/Shortcuts.h"
#include "core/UtilEventManager.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_MainQuest.h"
#include "data/quest/QuestType.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Component.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "items/common/EventLog.h"
#include "lobby/quests/QuestViews.h"
#include "net/records/Account.h"
#include "net/requests/Quest.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

/// A quest of a step of the main quest.
class SlotMainQuestCard : public Component {
 public:
  void SetCardData(std::int32_t questIndex, std::int32_t act, std::int32_t step) {
    m_QuestIndex = questIndex;
    const auto row = DataQuest_Achievement::Instance()->GetResource(questIndex);
    SetUI_ActiveSelf(m_Panel, row != nullptr);
    if (!row) return;
    const stDataQuest_Achievement& quest = row->excelData;
    const CharacterData& me = *UserData::sCharacterData;
    const bool isDone = QuestViews::IsRewarded(questIndex);
    // The record holds the last finished act and step, so only the one right after each is open:
    // with act 4 and step 1 on record, that is step 2 of act 5. The sum is made in 64 bits so that
    // it cannot overflow before Saturated narrows it.
    const bool isOpen = !isDone && act == Saturated(std::int64_t{me.MainQuestAct} + 1) &&
                        step == Saturated(std::int64_t{me.MainQuestStep} + 1);
    // A quest of a locked step shows 0 even if its counter has already moved, and a rewarded one
    // shows the full requirement.
    const std::int32_t count = isDone   ? quest.require
                               : isOpen ? std::min(QuestViews::OnceCount(row->valueKey), quest.require)
                                        : 0;
    const bool waits = isOpen && count >= quest.require;
    // Needs both a target in the table and the flag from the payload. Without either, an open
    // quest gets the button for no shortcut instead.
    const bool hasWay = !quest.scene_shortcut.empty() && PreLocalStatus::g_SelectStageInfo.bMainQuestQuickClickMainPage;
    SetUI_Text(TitleText, quest.name);
    QuestViews::ShowReward(slotItemCard, quest.rewarditem, quest.count);
    SetUI_ActiveSelf(ShortcutButton, isOpen && !waits && hasWay);
    SetUI_ActiveSelf(ShortcutNoneButton, isOpen && !waits && !hasWay);
    for (Object* ofReward : {RecieveButton.Get(), RecieveEff.Get(), ItemEff.Get()}) SetUI_ActiveSelf(ofReward, waits);
    SetUI_ActiveSelf(DisablePanel, !isDone && !isOpen);
    SetUI_ActiveSelf(CompletePanel, isDone);
    ProgressGauge->SetMax(float(quest.require));
    ProgressGauge->SetValue(float(count));
    SetUI_Text(ProgressText, Format("{0:#,0}/{1:#,0}", count, quest.require));
  }
  void Describe(Fields& f) override {
    FIELDS(f, m_Panel, slotItemCard, TitleText, ProgressGauge, ProgressText, ShortcutButton, ShortcutNoneButton,
           RecieveButton, DisablePanel, CompletePanel, ItemEff, RecieveEff);
    CALLS(f, OnRecieveButton, OnShortcutButton);
  }

 private:
  void OnRecieveButton() {
    // The tutorial gets the first say: when it returns true, the press ends here and nothing is
    // sent.
    if (!TutorialDirector::Instance()->Skip_CheckTutorial(RecieveButton)) Net::SendPacket_QuestReward(m_QuestIndex);
  }
  void OnShortcutButton() {
    if (TutorialDirector::Instance()->Skip_CheckTutorial(ShortcutButton)) return;
    // With shortcuts turned off, a press only closes the screen and leads nowhere.
    if (!PreLocalStatus::g_SelectStageInfo.bMainQuestQuickClickMainPage)
      return Screens::CheckSceneClose("KxGameScreen_MainQuest");
    const auto row = DataQuest_Achievement::Instance()->GetResource(m_QuestIndex);
    // Checked before anything is closed, so a refused shortcut leaves the screen as it is.
    if (!row || !Net::CheckShortcutEnable(row->excelData.scene_shortcut, row->excelData.scene_shortcut_detail)) return;
    Screens::CheckSceneClose("KxGameScreen_MainQuest");
    // Only the local row is used after the close, not the members of this card, which belongs to
    // the screen being closed.
    Net::MoveShortcut(row->excelData.scene_shortcut, row->excelData.scene_shortcut_detail);
  }

  Ref<Object> m_Panel, ShortcutButton, ShortcutNoneButton, RecieveButton, DisablePanel, CompletePanel, ItemEff,
      RecieveEff;
  Ref<SlotItemCard> slotItemCard;
  Ref<Text> TitleText, ProgressText;
  Ref<Slider> ProgressGauge;
  std::int32_t m_QuestIndex = 0;
};
REGISTER_COMPONENT(SlotMainQuestCard);

/// A step of the act that the player is in, with its quests and its reward. Payload: whether shortcuts are offered;
/// without one as before. Result: true when the last of all its quests was rewarded.
class KxGameScreen_MainQuest : public RvController {
 public:
  void OnEnable() override {
    RvController::OnEnable();
    Listen(UtilEventManager::checkPacketResponse, &KxGameScreen_MainQuest::HandleEventManagerCheckPacketResponse);
  }
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    m_paramRetData = {};
    // Read before MakeList, because the cards built there look at this flag. It is a shared
    // setting, so the value outlives this screen.
    PayloadReader(this, data)(PreLocalStatus::g_SelectStageInfo.bMainQuestQuickClickMainPage);
    MakeList(0);
    // Watches the whole main quest, which runs under this type, and not just the step on show.
    progress_.Remember(std::int32_t(_tagQUESTTYPE::GUIDE_QUEST_1));
    UtilFunction::PlayStringBasedHeroVoice(Random::Range(0, 2) == 0 ? "21755" : "21756");
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_TabMenuGroup, m_TabMenu, m_HeroSkeloPanel, m_QuestListPanel, m_SlotQuestCardBig, m_SlotQuestCard,
           m_ActText, m_RewardItemPanel, m_RewardSlotItemCard, m_RewardHeroPanel, m_RewardHeroElement,
           m_RewardHeroClass, m_RewardHeroStarGrade, m_RewardStepText, m_RewardNameText, m_RewardDescText,
           m_RewardButton, m_RewardBackEff, m_RewardCompletePanel);
    CALLS(f, OnTabButton, OnRewardButton, OnHeroInfoButton, OnCloseButton);
  }

 private:
  // stepsOfAct also caps the step that MakeList chooses. hostHero stands in the scene when the
  // step's reward is not a hero.
  static constexpr std::int32_t stepsOfAct = 3, hostHero = 9504, stepCaption = 21444, actCaption = 21445;

  // Null when the table has no such step, so the callers test it.
  DataQuest_MainQuest::Row Step() const {
    return DataQuest_MainQuest::Instance()->GetResource(m_nQuestAct, m_nQuestStep);
  }
  static DataHero_HeroBase::Row RewardHero(const stDataQuest_MainQuest& step) {
    // A hero reward is found in two hops: rewardItem names an item, and the second effect
    // parameter of that item is the hero's id. If the flag is not set or either row is missing,
    // the result is null and the step is shown as an item reward.
    const auto ticket = step.isHeroReward > 0 ? DataItem_Item::Instance()->GetResource(step.rewardItem) : nullptr;
    return ticket ? DataHero_HeroBase::Instance()->GetResource(ticket->excelData.system_efx_param[1]) : nullptr;
  }

  /// 0: the step that the player is at.
  void MakeList(std::int32_t step) {
    const CharacterData& me = *UserData::sCharacterData;
    DataQuest_MainQuest& table = *DataQuest_MainQuest::Instance();
    table.GetResEnumerator();  // only a loaded table knows its last act
    // The record counts finished acts, so reaching the last act means that none is left. The
    // screen then stays on the last act: with 10 acts and 10 on record, it shows act 10 and not
    // 11.
    const bool isOver = me.MainQuestAct >= table.GetLastAct();
    m_nQuestAct = isOver ? table.GetLastAct() : Saturated(std::int64_t{me.MainQuestAct} + 1);
    // A step asked for by a tab wins, then the last step once all acts are over, then the one
    // after the record. The cap matters when the record already stands at step 3, where adding one
    // would give 4.
    m_nQuestStep = std::min(step != 0 ? step
                            : isOver  ? stepsOfAct
                                      : Saturated(std::int64_t{me.MainQuestStep} + 1),
                            stepsOfAct);
    // Tabs count from 0 and steps from 1. The step is stored before the switch, so a tab callback
    // raised by it finds its step already on show and OnTabButton does nothing.
    QuestViews::SwitchTab(*m_TabMenuGroup, m_TabMenu, m_nQuestStep - 1);
    if (const auto row = Step()) {
      SetUI_Text(m_ActText, ResManagerMessage::GetMsg(actCaption, m_nQuestAct, m_nQuestStep));
      // MakeCards runs first, as an argument, because the reward button depends on whether all its
      // quests are rewarded.
      ShowStepReward(row->excelData, MakeCards(row->excelData));
    }
    if (!IsAnimEnded) return;  // the opening asks for its tutorial by itself
    TutorialDirector& director = *TutorialDirector::Instance();
    // The cards have just been rebuilt, so a tutorial still on show is hidden before the check
    // starts afresh.
    if (director.IsShowTutorial()) director.HideTutorial();
    director.CheckTutorial(object->Name(), this);
  }

  /// True: all of them are rewarded.
  bool MakeCards(const stDataQuest_MainQuest& step) {
    // allDone starts as true, so a step without quests counts as finished and its reward can be
    // claimed.
    bool isFirst = true, allDone = true;
    m_QuestListPanel->DestroyChildren();
    for (const std::int32_t index : step.QuestIndex) {
      // Zero or less marks an unused place in the table row. It is skipped before isFirst is
      // spent, so the big card goes to the first real quest.
      if (index <= 0) continue;
      Object* const card = UtilFunction::AddChild(m_QuestListPanel,
                                                  std::exchange(isFirst, false) ? m_SlotQuestCardBig : m_SlotQuestCard);
      // The index is padded to six digits, so 1234 gives SlotMainQuestSlot_001234.
      card->SetName(Format("SlotMainQuestSlot_{0:D6}", index));
      // The card gets the act and step on show, not the player's own, and compares them with the
      // record to see whether it is open.
      card->Get<SlotMainQuestCard>()->SetCardData(index, step.Act, step.Step);
      allDone &= QuestViews::IsRewarded(index);
    }
    return allDone;
  }

  void ShowStepReward(const stDataQuest_MainQuest& step, bool allDone) {
    const CharacterData& me = *UserData::sCharacterData;
    // The act on show is normally one past the record, so the step decides: with step 1 on record,
    // tab 1 is claimed and tab 2 is not. The act test holds once all acts are over, and then every
    // step counts as claimed.
    const bool isClaimed = me.MainQuestAct >= step.Act || me.MainQuestStep >= step.Step, waits = allDone && !isClaimed;
    const auto hero = RewardHero(step);
    SetUI_ActiveSelf(m_RewardItemPanel, !hero);
    SetUI_ActiveSelf(m_RewardHeroPanel, hero != nullptr);
    UtilFunction::FindHeroSkelo(m_HeroSkeloPanel, hero ? hero->excelData.id : hostHero);
    if (hero) {
      HeroDisplay::ShowImage(m_RewardHeroElement, HeroDisplay::ElementIcon(hero->excelData));
      HeroDisplay::ShowImage(m_RewardHeroClass, HeroDisplay::ClassIcon(hero->excelData));
      HeroDisplay::ShowImage(m_RewardHeroStarGrade, HeroDisplay::Stars(hero->excelData.stargrade, false));
    } else {
      QuestViews::ShowReward(m_RewardSlotItemCard, step.rewardItem, step.Count);
    }
    SetUI_Text(m_RewardStepText, ResManagerMessage::GetMsg(stepCaption, step.Step));
    SetUI_Text(m_RewardNameText, ResManagerMessage::GetMsg(step.Reward_Name));
    SetUI_Text(m_RewardDescText, ResManagerMessage::GetMsg(step.Reward_Desc));
    SetUI_ActiveSelf(m_RewardCompletePanel, isClaimed);
    // The button, its dot and the glow follow the same condition: all quests rewarded and the step
    // reward not yet taken.
    UtilFunction::SetUI_ButtonInteractable(m_RewardButton, waits);
    SetUI_ActiveSelf(m_RewardButton->object->Find("RedDot"), waits);
    SetUI_ActiveSelf(m_RewardBackEff, waits);
  }

  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams) {
    LogHubAnswer(this, packet, nResult);
    // Passing 0 returns to the player's own step, so claiming a step reward moves the view on to
    // the next one.
    if (packet == PacketProtocol::IC_QuestReward || packet == PacketProtocol::IC_MainQuestReward) MakeList(0);
  }
  void OnTabButton(std::int32_t step) {
    // Toggles also report being turned off, so only the tab that is now on counts. The second test
    // spares a rebuild of the step already shown.
    if (UtilFunction::GetUI_ToggleIndex(m_TabMenu) == step - 1 && step != m_nQuestStep) MakeList(step);
  }
  // Takes no act or step: looking at another tab does not change what is asked for, and the button
  // can be pressed only when the step on show is ready.
  void OnRewardButton() { Net::SendPacket_MainQuestReward(); }
  void OnHeroInfoButton() {
    const auto step = Step();
    // Both the step and its hero may be missing, and then no popup opens.
    if (const auto hero = step ? RewardHero(step->excelData) : nullptr)
      Screens::PopUp("KxGamePopup_HeroBook_Detail", Value::List{HeroDisplay::FromTable(hero->excelData.id)});
  }
  void OnCloseButton() {
    // The quest screen puts its stamp on the first guide row when it finds this result.
    if (progress_.HasJustEnded()) m_paramRetData = true;
    CloseThis();
  }

  Ref<ToggleGroup> m_TabMenuGroup;
  std::vector<Ref<Toggle>> m_TabMenu;
  Ref<Object> m_HeroSkeloPanel, m_QuestListPanel, m_SlotQuestCardBig, m_SlotQuestCard, m_RewardItemPanel,
      m_RewardHeroPanel, m_RewardBackEff, m_RewardCompletePanel;
  Ref<Text> m_ActText, m_RewardStepText, m_RewardNameText, m_RewardDescText;
  Ref<SlotItemCard> m_RewardSlotItemCard;
  Ref<Image> m_RewardHeroElement, m_RewardHeroClass, m_RewardHeroStarGrade;
  Ref<Button> m_RewardButton;
  std::int32_t m_nQuestAct = 1, m_nQuestStep = 1;
  QuestViews::SetProgress progress_;
};
REGISTER_COMPONENT(KxGameScreen_MainQuest);
