/*
 * Runs the quest screen with its five tabs. MakeList is the hub: it refreshes the red dots,
 * settles on a quest type, switches tab and panels, then fills either the guide rows or a
 * scrolling list. lQuestDatas holds the rows of that list and is handed out through QuestAt. Most
 * reward answers rebuild everything through MakeList, while the challenge tab updates its cards in
 * place so that they keep their order. Guide rows open a further screen and play a stamp if it
 * returns a result.
 */
#include <algorithm>
#include <vector>
#include "engine/base/Log.h"
#include "net/requests/Requests.h"

#include "cards/quest/QuestClearRatePanel.h"
#include "cards/quest/QuestSource.h"
#include "cards/quest/SlotQuestCard.h"
#include "cards/rules/GameRules.h"
#include "core/UtilEventManager.h"
#include "core/settings/Region.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/QuestType.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/Unlocks.h"
#include "engine/base/Format.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "items/common/EventLog.h"
#include "lobby/quests/QuestViews.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/requests/QuestCount.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/Presentation.h"
#include "ui/RoutineGuards.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

/// Daily, guide, single and guild quests and the challenges, a tab each. Openers ask for a tab through
/// Selection::m_SelectQuestType; else the first with a reward that waits is shown.
class KxGameScreen_Quest : public RvController, public QuestSource {
 public:
  void OnEnable() override {
    RvController::OnEnable();
    FindObjects();
    Listen(UtilEventManager::checkPacketResponse, &KxGameScreen_Quest::HandleEventManagerCheckPacketResponse);
    Versus::Announce(this);
    // isOpen_ is set at the end of OnSet, so a first enable does not build a list before the
    // wanted tab is known. Later enables have to rebuild it, because OnDisable emptied
    // lQuestDatas.
    if (isOpen_) MakeList(m_QuestType);  // back from a screen above
  }
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    // Reading the request also clears it, so the next opening is not steered by an old one. NONE
    // leaves the choice to MakeList.
    const std::int32_t asked = std::exchange(Selection::m_SelectQuestType, 0);
    MakeList(asked > 0 ? _tagQUESTTYPE(asked) : NONE);
    UpdateNewChallengeMissionIcon();
    isOpen_ = true;
  }
  void OnHide() override {
    RvController::OnHide();
    isOpen_ = false;
  }
  void OnDisable() override {
    constexpr std::int32_t challengeBadge = 59;
    RvController::OnDisable();
    lQuestDatas.clear();
    // Drops a raid request that was not used, so that it cannot scroll the list at a later visit.
    Selection::m_bIsBossRaid = false;
    // Leaving the screen counts as having seen the new challenges, and the indicator event is
    // raised after the marks are gone.
    UserData::dChallengeMissionDatas->ClearNewChallengeMissionInfo();
    Net::Raise(&UtilEventManager::hitCheckIndicator, challengeBadge);
  }
  void OnFrame() override {
    // The order of the tests matters: the flag is taken only once the opening animation has ended,
    // so a request made earlier is kept until then and handled just once.
    if (IsAnimEnded && std::exchange(isTabCheckTutorial, false) && !strTabPageName.empty())
      TutorialDirector::Instance()->CheckTutorial(Format("{0}/{1}", object->Name(), strTabPageName), this);
  }
  Ptr<QuestData> QuestAt(std::int32_t index) const override {
    // An index outside the list gives null instead of reading past the end, for instance after
    // OnDisable has emptied it.
    return index >= 0 && index < std::ssize(lQuestDatas) ? lQuestDatas[std::size_t(index)] : nullptr;
  }
  void OnChallengesSeen() override { UpdateNewChallengeMissionIcon(); }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_QuestPanel, m_GuidePanel, m_scrollView, m_ChallengeMissionPanel, m_ChallengeMissionScrollView,
           m_tChallengeMissionTitle, m_ChallengeMissionEmptyPanel, m_tChallengeMissionEmptyText, m_TabGroup, m_TabMenu,
           m_NewChallengeRedDot, m_QuestClearRatePanel, m_GuildEmptyPanel, m_QuestBlind, m_ChallengeMissionBlind,
           m_lGuideQuestRow);
    CALLS(f, OnTab0, OnTab1, OnTab2, OnTab3, OnTab4, OnButtonGuide);
  }

 private:
  using enum _tagQUESTTYPE;
  // The order is that of m_TabMenu, so a position here is a tab number. GUIDE_QUEST_1 stands for
  // all the guide types.
  static constexpr _tagQUESTTYPE tabTypes[] = {DAILY_QUEST, GUIDE_QUEST_1, ONCE_QUEST, GUILD_QUEST, CHALLENGE_MISSION};
  // The position in this array links a guide type to its row in m_lGuideQuestRow and to the number
  // its button sends.
  static constexpr _tagQUESTTYPE guideTypes[] = {GUIDE_QUEST_1, GUIDE_QUEST_2, GUIDE_QUEST_3, GUIDE_QUEST_4,
                                                 GUIDE_QUEST_5, GUIDE_QUEST_6, GUIDE_QUEST_7};
  enum Message {
    inProgress = 20309,
    received = 20396,
    guideIsLocked = 20578,
    challengeRules = 21767,
    challengesAreLocked = 21768,
    noChallenges = 21769,
    // A base for the difficulty names: difficulty 2 reads message 90902.
    firstDifficulty = 90900
  };

  static std::int32_t TabOf(_tagQUESTTYPE type) {
    // Every guide type is looked up as GUIDE_QUEST_1 and so lands on tab 1. A type without a tab
    // gives -1, which MakeList tests before it goes on to the panels.
    const auto* tab = std::ranges::find(tabTypes, IsGuideQuest(type) ? GUIDE_QUEST_1 : type);
    return tab == std::end(tabTypes) ? -1 : std::int32_t(tab - tabTypes);
  }
  // Depends on m_QuestType, as Blind does, so both give the right object only after MakeList has
  // settled the type.
  Ringscroll* scrollView() const {
    return m_QuestType == CHALLENGE_MISSION ? m_ChallengeMissionScrollView : m_scrollView;
  }
  Object* Blind() const { return m_QuestType == CHALLENGE_MISSION ? m_ChallengeMissionBlind : m_QuestBlind; }
  bool LacksGuild() const { return m_QuestType == GUILD_QUEST && UserData::sCharacterData->GuildSN == 0; }

  void FindObjects() {
    SetUI_Text(m_tChallengeMissionTitle,
               ResManagerMessage::GetMsg(challengeRules, DataMain_Config::GetConfigInt("c_challenge_mission_creation"),
                                         DataMain_Config::GetConfigInt("c_challenge_mission_max_slot")));
    // Repeated on each enable, so the guild tab follows whether there are guild quests at that
    // moment.
    SetUI_ActiveSelf(m_TabMenu[std::size_t(TabOf(GUILD_QUEST))], Net::HasGuildQuests());
    if (UtilFunction::Region_Server() != "tw") return;
    for (Object* panel : {m_GuildEmptyPanel.Get(), m_ChallengeMissionEmptyPanel.Get()})
      UtilFunction::SetUI_ImageEnabled(panel->Find<Image>("Logo"), ResManager::GetResSprite("bg_logo_tw"));
  }

  void MakeList(_tagQUESTTYPE eType) {
    Net::GetQuestCount();
    // Leaving the challenge tab marks its new entries as seen. This has to compare with the old
    // m_QuestType, before it is replaced below.
    if (m_QuestType == CHALLENGE_MISSION && eType != CHALLENGE_MISSION) {
      UserData::dChallengeMissionDatas->ClearNewChallengeMissionInfo();
      UpdateNewChallengeMissionIcon();
    }
    // Called even when a tab was asked for, because it also sets the red dots.
    const _tagQUESTTYPE first = CheckQuestComplete();
    // The type asked for comes first, then the first tab with a waiting reward, then whatever was
    // shown before, which is the daily tab at the start.
    m_QuestType = eType != NONE ? eType : first != NONE ? first : m_QuestType;
    const std::int32_t tab = TabOf(m_QuestType);
    QuestViews::SwitchTab(*m_TabGroup, m_TabMenu, tab);
    const std::string page = tab < 0 ? "" : Format("TabPage{0}", tab);
    // Only a change of page asks for a tutorial check, so a refresh of the same tab does not
    // repeat it. OnFrame carries it out.
    if (std::exchange(strTabPageName, page) != page) isTabCheckTutorial = true;
    if (tab < 0) return;

    const bool isGuide = IsGuideQuest(m_QuestType), isChallenge = m_QuestType == CHALLENGE_MISSION;
    // The clear rate panel belongs to the daily, single and guild tabs, and the last of these
    // needs the player to be in a guild.
    const bool hasMilestones = !isGuide && !isChallenge && !LacksGuild();
    SetUI_ActiveSelf(m_GuidePanel, isGuide);
    SetUI_ActiveSelf(m_ChallengeMissionPanel, isChallenge);
    SetUI_ActiveSelf(m_QuestPanel, !isGuide && !isChallenge);
    SetUI_ActiveSelf(m_GuildEmptyPanel, LacksGuild());
    SetUI_ActiveSelf(m_QuestClearRatePanel, hasMilestones);
    if (hasMilestones) m_QuestClearRatePanel->SetData(m_QuestType);
    isGuide ? MakeListGuide() : MakeListNormal();
  }

  /// Sets the dots; the first tab that has one.
  _tagQUESTTYPE CheckQuestComplete() {
    // The guide tab has one dot for all its rows, so their results are gathered here for the loop
    // over the tabs.
    bool hasGuideReward = false;
    for (std::size_t i = 0; i < std::size(guideTypes); ++i) {
      const bool waits = Net::GetQuestClearCount(std::int32_t(guideTypes[i])) > 0;
      SetUI_ActiveSelf(m_lGuideQuestRow[i]->Find("RedDot"), waits);
      hasGuideReward |= waits;
    }
    _tagQUESTTYPE first = NONE;
    for (std::size_t i = 0; i < std::size(tabTypes); ++i) {
      const bool waits =
          tabTypes[i] == GUIDE_QUEST_1 ? hasGuideReward : Net::GetQuestClearCount(std::int32_t(tabTypes[i])) > 0;
      SetUI_ActiveSelf(m_TabMenu[i]->object->Find("RedDot"), waits);
      // Only the first hit is kept, so the order of tabTypes decides which tab opens when several
      // have rewards.
      if (waits && first == NONE) first = tabTypes[i];
    }
    return first;
  }

  void MakeListNormal() {
    // Filled before Setup and the reload, as the rows are read from here through QuestAt.
    lQuestDatas = QuestViews::Listed(m_QuestType);
    SetUI_ActiveSelf(m_ChallengeMissionEmptyPanel, lQuestDatas.empty());
    // An empty challenge list has two reasons, and the text tells them apart: the stage that opens
    // challenges is not cleared yet, or there are just none now.
    SetUI_Text(m_tChallengeMissionEmptyText,
               ResManagerMessage::GetMsg(UtilFunction::IsStageCleared(StageThatOpens(Unlock::Missions))
                                             ? noChallenges
                                             : challengesAreLocked));
    // The panels may have been switched a moment ago, so the layout is brought up to date before
    // the list is set up.
    Canvas::UpdateAll();
    Ringscroll& list = *scrollView();
    list.Setup(std::int32_t(lQuestDatas.size()));
    if (!lQuestDatas.empty()) {
      // The raid flag is used up only on the single quest tab, because the exchange is not reached
      // on the others.
      const bool isForRaids = m_QuestType == ONCE_QUEST && std::exchange(Selection::m_bIsBossRaid, false);
      Object* const content = list.object->Find("content");
      // Scrolls by whole rows: with the first raid at row 4 and an item size of 100, y becomes
      // 400. Other lists start at the top, and x is kept.
      content->SetAnchoredPosition(
          {content->AnchoredPosition().x, isForRaids ? float(FirstRaidRow()) * list.ItemSize() : 0});
      list.InternalReload();
    }
    // A fade still running from the last tab is stopped, so that two do not work on the blinds at
    // once.
    fading_.Stop();
    if (!LacksGuild()) fading_ = Start(PlayAlpha(Blind()));
  }

  /// 0 while one of them has a reward: those stand at the top.
  std::int32_t FirstRaidRow() const {
    const auto isOfRaid = [](const Ptr<QuestData>& quest) {
      return quest->Category >= 1400 && quest->Category <= 1499;
    };
    const auto first = std::ranges::find_if(lQuestDatas, isOfRaid);
    // Status is tested on the first raid only. If it is not in progress, or there is no raid at
    // all, the list stays at the top.
    if (first == lQuestDatas.end() || (*first)->eStatus != _tagQUESTSTATUS::PROGRESS) return 0;
    return std::int32_t(first - lQuestDatas.begin());
  }

  // The reference is taken by value, so the coroutine keeps its own copy across the wait. The
  // guard lives in the coroutine too and ends with it, after 0.35 seconds or when the routine is
  // destroyed earlier.
  Routine PlayAlpha(Ref<Object> blind) {
    constexpr float fadeTime = 0.35f;
    const ShownWhile shown(blind);
    UtilFunction::SetUITween_ResetPlay(blind);
    co_await Seconds(fadeTime);
  }

  void MakeListGuide() {
    for (std::size_t i = 0; i < std::size(guideTypes); ++i) {
      const auto type = std::int32_t(guideTypes[i]);
      const std::int32_t finish = Net::GetQuestFinishCount(type), total = Net::GetQuestTotalCount(type);
      Object& row = *m_lGuideQuestRow[i];
      SetUI_Text(row.Find<Text>("Title"), Net::GetQuestTitle(type));
      SetUI_Text(row.Find<Text>("ProgressText"),
                 Format("<color=#ffe47f>{0}</color>/{1} {2}", finish, total,
                        ResManagerMessage::GetMsg(finish < total ? inProgress : received)));
      // Without the test on total, a guide with no quests would count 0 of 0 as complete.
      SetUI_ActiveSelf(row.Find("Complete"), total > 0 && finish == total);
      SetUI_ActiveSelf(row.Find("BlackBG"), !Net::isOpenGuideQuest(type));
    }
  }

  void OnButtonGuide(std::int32_t number) {
    // Buttons count from 1, so number 1 is GUIDE_QUEST_1 at place 0. The number has to lie between
    // 1 and 7, as it indexes both guideTypes and the rows.
    const auto place = std::size_t(number - 1);
    const auto type = std::int32_t(guideTypes[place]);
    if (!Net::isOpenGuideQuest(type)) return TellWhatOpens(type);
    // Runs when the opened screen hands back control. A result is set only if the last quest of
    // the set was rewarded during that visit, so the stamp plays once, at that moment. The mark is
    // held as a Ref and tested, since the row may be gone by then.
    const auto closed = [mark = Ref<Object>(m_lGuideQuestRow[place]->Find("Complete"))](RvController* popup) {
      if (!mark || !popup || popup->m_paramRetData.IsNone()) return;
      mark->SetActive(true);
      mark->Get<Animator>()->Play("Stamp");
    };
    // The first guide is the main quest and has its own screen, where true turns the shortcuts on.
    // The others share a popup that takes the type.
    if (guideTypes[place] == GUIDE_QUEST_1)
      RvSceneManager::Instance()->PopUp("KxGameScreen_MainQuest", Value::List{true}, {}, closed);
    else
      RvSceneManager::Instance()->PopUp("KxGamePopup_Guide", type, {}, closed);
  }

  static void TellWhatOpens(std::int32_t type) {
    const auto stage = DataStage_StageBase::Instance()->GetResource(Net::OpenGuideStageID(type));
    const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
    // Without a stage or its area there is no name to put into the message, so nothing is shown.
    if (!area) return;
    Dialogs::ShowMessage(ResManagerMessage::GetMsg(
        guideIsLocked, area->excelData.areaname, stage->excelData.stagename,
        ResManagerMessage::GetMsg(firstDifficulty + stage->excelData.difficulty), Net::GetQuestTitle(type)));
  }

  void UpdateNewChallengeMissionIcon() {
    SetUI_ActiveSelf(m_NewChallengeRedDot, UserData::sIndicatorData->nAddChallengeMissionCount > 0);
  }
  std::vector<SlotQuestCard*> ChallengeCards() const {
    return UtilFunction::ListFindChildByComponent<SlotQuestCard>(m_ChallengeMissionScrollView->object);
  }
  // Refreshes the cards where they stand. The dots are recounted only on request, since replacing
  // a challenge does not ask for it.
  void UpdateChallengeMissionList(bool needCheckQuestComplete) {
    for (SlotQuestCard* card : ChallengeCards()) card->UpdateChallengeMissionCompletePanel();
    if (needCheckQuestComplete) CheckQuestComplete();
  }
  /// In its place: the list is not sorted anew.
  void ReplaceChallenge(std::int32_t before, std::int32_t now) {
    UpdateChallengeMissionList(false);
    const Ptr<QuestData> data = QuestViews::ShowDataOf(now);
    if (!data) return Log::Error(Format("sQuestBase is null. questIndex : {0}", now));
    // The entry is overwritten at its old position, so the order holds and QuestAt gives the new
    // quest from now on.
    const auto listed = std::ranges::find(lQuestDatas, before, &QuestData::QuestIndex);
    if (listed != lQuestDatas.end()) *listed = data;
    for (SlotQuestCard* card : ChallengeCards()) {
      // The card still carries the old index until SetCardData gives it the new quest, so the
      // search goes by before.
      if (card->QuestIndex() != before) continue;
      card->SetCardData(data, false);
      card->ShowBlind();
    }
  }

  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams listParams) {
    using namespace PacketProtocol;
    LogHubAnswer(this, packet, nResult);
    // A swap that names both quests is replaced in place. One without them falls through to the
    // last branch, which rebuilds the list.
    if (packet == IC_ChangeChallengeMission && listParams.size() >= 2) {
      std::int32_t before = 0, now = 0;
      PayloadReader(this, listParams)(before)(now);
      ReplaceChallenge(before, now);
    } else if (packet == IC_QuestReward && m_QuestType == CHALLENGE_MISSION) {
      // Rebuilding would sort the challenges anew under the player's finger, so only the complete
      // panels and the dots are refreshed.
      UpdateChallengeMissionList(true);
    } else if (packet == IC_QuestReward || packet == IC_MainQuestReward || packet == IC_ChangeChallengeMission) {
      // Passing the current type keeps the tab, even if another one now has a reward.
      MakeList(m_QuestType);
    }
  }

  void OnTab(_tagQUESTTYPE type, bool isOn) {
    // Compares tabs and not types, so any guide type counts as the guide tab. MakeList stores the
    // type before it switches the toggles, so a callback from that switch stops here instead of
    // building the list twice.
    if (isOn && TabOf(m_QuestType) != TabOf(type)) MakeList(type);
  }
  void OnTab0(bool isOn) { OnTab(DAILY_QUEST, isOn); }
  void OnTab1(bool isOn) { OnTab(GUIDE_QUEST_1, isOn); }
  void OnTab2(bool isOn) { OnTab(ONCE_QUEST, isOn); }
  void OnTab3(bool isOn) { OnTab(GUILD_QUEST, isOn); }
  void OnTab4(bool isOn) { OnTab(CHALLENGE_MISSION, isOn); }

  Ref<Object> m_QuestPanel, m_GuidePanel, m_ChallengeMissionPanel, m_ChallengeMissionEmptyPanel, m_NewChallengeRedDot,
      m_GuildEmptyPanel, m_QuestBlind, m_ChallengeMissionBlind;
  Ref<Ringscroll> m_scrollView, m_ChallengeMissionScrollView;
  Ref<Text> m_tChallengeMissionTitle, m_tChallengeMissionEmptyText;
  Ref<ToggleGroup> m_TabGroup;
  std::vector<Ref<Toggle>> m_TabMenu;
  std::vector<Ref<Object>> m_lGuideQuestRow;  // in the order of guideTypes
  Ref<QuestClearRatePanel> m_QuestClearRatePanel;
  _tagQUESTTYPE m_QuestType = DAILY_QUEST;
  std::vector<Ptr<QuestData>> lQuestDatas;
  std::string strTabPageName;
  // isTabCheckTutorial carries a request from MakeList to OnFrame, and isOpen_ holds from OnSet
  // until OnHide.
  bool isTabCheckTutorial = false, isOpen_ = false;
  RoutineHandle fading_;
};
REGISTER_COMPONENT(KxGameScreen_Quest);
