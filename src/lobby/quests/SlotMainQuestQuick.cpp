/*
 * Drives a panel that shows one goal and opens the screen belonging to it. Enabling it calls for
 * the quest counts and draws at once; packet answers later only mark it stale, and the next frame
 * redraws. ShowNextGoal picks the goal from Net::questCounts and the challenge records, and a tap
 * reads the same sources again instead of a stored choice, so the two selections must stay in
 * step. The fold state is common to all instances, while m_isLobby belongs to one.
 */
#include <algorithm>
#include <utility>

#include "cards/rules/GameRules.h"
#include "core/UtilEventManager.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestType.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Text.h"
#include "items/common/EventLog.h"
#include "lobby/quests/QuestViews.h"
#include "net/records/Missions.h"
#include "net/requests/QuestCount.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

/// Names what the player should do next: the main quest, else a guide quest, else a challenge. A tap leads there.
class SlotMainQuestQuick : public RvController {
 public:
  void OnEnable() override {
    RvController::OnEnable();
    Listen(UtilEventManager::checkPacketResponse, &SlotMainQuestQuick::HandleEventManagerCheckPacketResponse);
    Net::GetQuestCount();
    UpdateMainQuest(false);
  }
  void OnFrame() override {
    // The flag is cleared before drawing, so several answers within one frame cost a single
    // redraw, and an answer arriving later marks the panel again.
    if (std::exchange(isStale, false)) UpdateMainQuest(false);
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_Panel, m_Animator, m_isLobby, Title, Desc);
    CALLS(f, OnButton_MainQuest, OnButton_Fold);
  }

 private:
  enum Message { rewardWaits = 20581, newDay = 21526, challengeProgress = 21798, notWhileRepeating = 21953 };

  static DataQuest_Achievement::Row QuestRow(std::int32_t index) {
    return DataQuest_Achievement::Instance()->GetResource(index);
  }
  static bool IsResultUp() { return Screens::IsSceneActive("KxGamePopup_BattleResult"); }
  bool IsAboveResult() const { return !m_isLobby && IsResultUp(); }

  void UpdateMainQuest(bool isAnimation) {
    SetUI_ActiveSelf(m_Panel, ShowNextGoal());
    // Only the fold button passes true; enabling and refreshing hand the animator 1 instead of 0.
    m_Animator->Play(m_isMainQuestFold ? "UIFX_bt_mainquest_c" : "UIFX_bt_mainquest_o", isAnimation ? 0 : 1);
  }
  /// False: there is none.
  bool ShowNextGoal() {
    const Net::QuestCounts& counts = Net::questCounts;
    if (Net::Check_MainQuest_StepComplete()) {
      // The name can stay empty because a fulfilled goal shows the waiting reward in its place.
      Show(Net::GetQuestTitle(std::int32_t(_tagQUESTTYPE::GUIDE_QUEST_1)), {}, true);
      return true;
    }
    if (ShowQuest(counts.CurMainQuestIndex, counts.ClearMainQuestIndex)) return true;
    // A guide quest ends the search everywhere, but outside the lobby the answer is false: the
    // texts are set and the panel is hidden, and no challenge takes its place.
    if (ShowQuest(counts.CurGuideQuestIndex, counts.ClearGuideQuestIndex)) return m_isLobby;
    // Above a battle result no challenge is offered. The null mission leads to a null row, and so
    // to a hidden panel. OnButton_MainQuest repeats this condition.
    const auto mission = IsAboveResult() ? nullptr : UserData::dChallengeMissionDatas->GetDataQuick();
    const auto row = mission ? QuestRow(mission->nQuestIndex) : nullptr;
    if (!row) return false;
    // The cap keeps the display within the goal and makes the equality below work: a counter of 12
    // with 10 required becomes 10, which counts as fulfilled.
    const std::int32_t count = std::min(mission->nRequire, QuestViews::OnceCount(row->valueKey));
    Show(ResManagerMessage::GetMsg(challengeProgress, count, mission->nRequire),
         row->GetChallengeMissionName(mission->nRequire), count == mission->nRequire);
    return true;
  }
  bool ShowQuest(std::int32_t current, std::int32_t fulfilled) {
    const auto row = QuestRow(current);
    // The quest counts as fulfilled when its index is also the one recorded as cleared.
    if (row) Show(Net::GetQuestTitle(row->excelData.type), row->excelData.name, current == fulfilled);
    return row != nullptr;
  }
  void Show(const std::string& title, const std::string& name, bool isFulfilled) {
    SetUI_Text(Title, title);
    SetUI_Text(Desc, isFulfilled ? ResManagerMessage::GetMsg(rewardWaits) : name);
  }

  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams) {
    LogHubAnswer(this, packet, nResult);
    if (packet == PacketProtocol::IC_MainQuestReward) Net::GetQuestCount();
    isStale = true;  // what the answer adds to the quests is counted after this
  }
  void OnButton_MainQuest() {
    // While a repeated battle goes on, a tap on the result must not open another screen. The
    // toast's duration is multiplied by the time scale: at scale 3 it is given 6.
    if (IsResultUp() && PreLocalStatus::g_SelectStageInfo.CheckAutoRepeatWarStatus() != _tagREPEATWAR_STATUS_TYPE::STOP)
      return Dialogs::ShowToast(ResManagerMessage::GetMsg(notWhileRepeating), 2 * Clock::TimeScale());
    if (IsAboveResult() && UtilFunction::CheckDailyDataUpdateGotoLobby(newDay)) return;
    // Either condition leads to the same screen, so a completed step still opens it when the
    // current index has no row.
    if (QuestRow(Net::questCounts.CurMainQuestIndex) || Net::Check_MainQuest_StepComplete()) {
      Screens::PopUp("KxGameScreen_MainQuest", Value::List{m_isLobby});
    } else if (const auto guide = QuestRow(Net::questCounts.CurGuideQuestIndex)) {
      Screens::PopUp("KxGamePopup_Guide", guide->excelData.type);
    } else if (UserData::dChallengeMissionDatas->GetDataQuick() && !IsAboveResult()) {
      Selection::m_SelectQuestType = std::int32_t(_tagQUESTTYPE::CHALLENGE_MISSION);
      Screens::AddScreen("KxGameScreen_Quest");
    }
  }
  void OnButton_Fold() {
    // The flag is static, but only this panel is redrawn here; others pick up the new state at
    // their next UpdateMainQuest.
    m_isMainQuestFold = !m_isMainQuestFold;
    Echo::PictureChanges();  // the same button now leads back
    UpdateMainQuest(true);
  }

  Ref<Object> m_Panel;
  Ref<Animator> m_Animator;
  Ref<Text> Title, Desc;
  bool m_isLobby = false, isStale = false;
  static inline bool m_isMainQuestFold = false;  // all panels fold together
};
REGISTER_COMPONENT(SlotMainQuestQuick);
