/*
 * Shows the request missions on cards, with a clerk whose speech balloon comments on them.
 * MakeList is the centre: it fills the cards from UserData, then the counters, then the balloon,
 * and runs when the popup opens and again after answers of the server. Taps on cards and the
 * refresh button only send packets or open dialogs, so the list changes once
 * HandleEventManagerCheckPacketResponse hears the answer. Balloon lines are picked by
 * SetBalloonScript and typed out by a routine, of which one runs at a time.
 */
#include <vector>
#include "data/quest/DataQuest_Request_List.h"

#include "cards/rules/HeroVoice.h"
#include "cards/rules/Silver.h"
#include "core/UtilEventManager.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/DataQuest_Request_Script.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "engine/widgets/Text.h"
#include "items/common/EventLog.h"
#include "lobby/missions/SlotRequestCard.h"
#include "net/records/Account.h"
#include "net/records/Missions.h"
#include "net/requests/Mission.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

/// The board of missions that heroes are sent away for, and its clerk.
class KxGamePopup_Request : public RvController {
 public:
  void OnEnable() override {
    RvController::OnEnable();
    Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_Request::HandleEventManagerCheckPacketResponse);
  }
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    MakeList(false);
    Sound::Play("REQUEST_popup");
  }
  void OnFrame() override {
    constexpr std::int32_t day = 24 * 3600;
    const std::int64_t left = CoolTime();
    // At 0 or below the text says it is free, the same limit at which OnButtonRefresh asks for no
    // price.
    SetUI_Text(m_RefreshRemainText,
               left > 0 ? UtilFunction::GetRemainTimeNumberStr(left % day) : ResManagerMessage::GetMsg(isFree));
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_slotCards, m_RequestCountText, m_EmptyListPanel, m_RefreshRemainText, m_BalloonText, m_BalloonLvPanel,
           m_BalloonLvText);
    CALLS(f, OnButtonHero, OnButtonClose, OnButtonRefresh, OnButtonGameDesc);
  }

 private:
  // byState is no group of lines but leaves the choice to ChooseLine. The others are passed as
  // they are to the script table, so their values must fit its groups. urgent has to stay last, as
  // it sets the size of isPossible.
  enum Line { byState, greeting, canSend, areBack, urgent };
  enum Message {
    nextParty = 21463,
    isFree = 21469,
    noFreeParty = 21492,
    plainLine = 21499,
    askRefresh = 21523,
    helpTitle = 40615,
    helpText = 40616
  };

  static std::int64_t CoolTime() {
    return UtilFunction::GetRemainTime(UserData::sCharacterData->RequestRefreshCoolTime);
  }
  static std::int32_t FreeParties() {
    return RequestMissionDatas::GetRequestMissionOpenPartyCount() -
           UserData::dRequestMissionDatas->GetRequestMissionRunningPartyCount();
  }

  /// The player's level opens slots, in whatever order the server lists their missions.
  static bool IsLocked(const RequestMissionData& mission) {
    // With 3 open slots, slot 3 is usable and slot 4 is locked.
    return mission.nSlot > RequestMissionDatas::GetRequestMissionOpenSlot();
  }

  void MakeList(bool isRefresh) {
    const auto& missions = UserData::dRequestMissionDatas->Datas;
    bool hasUrgentCome = false;
    for (std::int32_t place = 0; place < std::ssize(m_slotCards); ++place) {
      // Cards beyond the last mission get null; missions beyond the last card are not shown.
      const Ptr<RequestMissionData> mission = place < missions.Count() ? missions.At(place).second : nullptr;
      SlotRequestCard& card = *m_slotCards[std::size_t(place)];
      card.SetCardData(mission, mission && IsLocked(*mission), isRefresh);
      card.m_ClickHandler = [this](SlotRequestCard* tapped) { CallbackClickItem(tapped); };
      card.m_ResetHandler = [this] { SetBalloonScript(areBack); };
      // Urgent news needs all of this: a refresh, an unlocked card, a mission with an emergency
      // time and a slot marked as reset. Other rebuilds stay quiet.
      hasUrgentCome |= isRefresh && card.m_RequestData && !card.m_isLock &&
                       mission->sRequestBaseData->excelData.emergency_time > 0 &&
                       UserData::sRequestMissionResetData->GetSlotReset(mission->nSlot);
    }
    if (hasUrgentCome) Sound::Play("REQUEST_urgent");
    DrawItemInfo();
    SetBalloonScript(hasUrgentCome ? urgent : byState);
    // Comes after the loop has read the marks, and clears them so that the next refresh does not
    // announce the same slots again.
    UserData::sRequestMissionResetData->ClearSlotReset();
  }

  void DrawItemInfo() {
    constexpr std::int32_t mostParties = 5;
    const std::int32_t parties = RequestMissionDatas::GetRequestMissionOpenPartyCount();
    const bool isShort =
        UserData::dRequestMissionDatas->Datas.Count() < RequestMissionDatas::GetRequestMissionOpenSlot();
    SetUI_ActiveSelf(m_BalloonLvPanel, parties < mostParties);
    SetUI_Text(m_BalloonLvText, ResManagerMessage::GetMsg(
                                    nextParty, DataMain_Config::GetConfigInt("c_request_party_lv") * (parties - 1)));
    SetUI_ActiveSelf(m_EmptyListPanel, isShort);
    // With fewer missions than open slots the count reads 0/0; otherwise, with 4 parties open and
    // 1 away, it reads 3/4.
    SetUI_Text(m_RequestCountText, isShort ? "0/0" : Format("{0}/{1}", FreeParties(), parties));
  }

  /// The more pressing a subject, the likelier. Missions behind a lock are none.
  static Line ChooseLine() {
    bool isPossible[urgent + 1] = {};
    for (const auto& [slot, mission] : UserData::dRequestMissionDatas->Datas) {
      if (IsLocked(*mission)) continue;
      const RequestState state = StateOfMission(*mission);
      // The order decides: an idle mission with time left until its reset counts as urgent and not
      // as one to send, even if a party is free.
      if (state == RequestState::Idle && UtilFunction::GetRemainTime(mission->nAutoResetTime) > 0)
        isPossible[urgent] = true;
      else if (state == RequestState::Complete)
        isPossible[areBack] = true;
      else if (state == RequestState::Idle && FreeParties() >= 1)
        isPossible[canSend] = true;
    }
    // A possible subject has to win its own draw; if it loses, the next less pressing one is
    // tried, and greeting is what remains.
    for (const Line line : {urgent, areBack, canSend})
      if (isPossible[line] && Random::Range(0, 10) <= 7) return line;
    return greeting;
  }

  /// Never the same twice in a row: when no other comes up, the line stays.
  void SetBalloonScript(Line strictType) {
    constexpr int mostDraws = 10;
    for (int draw = 0; draw < mostDraws; ++draw) {
      // The wanted group is used for the first draw only. If that repeats the last line, later
      // draws go by the state of the missions, since a group with a single line could never bring
      // another.
      const auto row = DataQuest_Request_Script::Instance()->GetRandomResource(
          draw == 0 && strictType != byState ? strictType : ChooseLine());
      if (!row) return Say(std::to_string(plainLine));
      // exchange stores the new id and returns the old one: after "a", another "a" leads to a new
      // draw, while "b" is spoken.
      if (std::exchange(prevScript, row->excelData.script_id) != row->excelData.script_id) return Say(prevScript);
    }
  }
  void Say(const std::string& key) {
    typing_.Stop();
    typing_ = Start(ScriptAnimation(ResManagerMessage::GetMsg(key)));
    UtilFunction::PlayStringBasedHeroVoice(key);
  }
  Routine ScriptAnimation(std::string line) {
    constexpr float pause = 0.015f;
    for (std::size_t at = 0; at < line.size(); ++at) {
      // Bytes of the form 10xxxxxx continue a UTF-8 character. Skipping them keeps a three-byte
      // character whole and gives it a single pause.
      if ((line[at] & 0xC0) == 0x80) continue;  // within a character
      // The rest of the line is already set, with an alpha of 00, so line breaks are fixed from
      // the start and words do not jump. The last step still hides the final character, which the
      // line after the loop shows.
      SetUI_Text(m_BalloonText, line.substr(0, at) + "<color=#482E1700>" + line.substr(at) + "</color>");
      co_await Seconds(pause);
    }
    SetUI_Text(m_BalloonText, line);
  }

  void CallbackClickItem(SlotRequestCard* card) {
    if (!card->m_RequestData || card->m_isLock) return;
    // A finished mission asks for its reward directly. An idle one needs a free party; what passes
    // both checks opens the deck.
    if (card->m_nType == RequestState::Complete)
      return Net::SendPacket_RequestMissionGetReward(card->m_RequestData->nSlot);
    if (card->m_nType == RequestState::Idle && FreeParties() < 1)
      return Dialogs::ShowToast(ResManagerMessage::GetMsg(noFreeParty));
    Screens::PopUp("KxGamePopup_RequestDeck", Value::List{card->m_RequestData});
  }

  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams listParams) {
    using namespace PacketProtocol;
    LogHubAnswer(this, packet, nResult);
    if (packet == IC_RequestMission_Start || packet == IC_RequestMission_Cancel) MakeList(false);
    if (packet == IC_RequestMission_Refresh) MakeList(true);
    if (packet == IC_RequestMission_GetReward && listParams.size() >= 2)
      Screens::PopUp("KxGamePopup_RequestResult", listParams, {}, [board = Ref<KxGamePopup_Request>(this)] {
        // The board may be gone or hidden by the time the result popup calls back, so both are
        // tested before the list is rebuilt.
        if (board && board->object->ActiveInHierarchy()) board->MakeList(true);
      });
  }

  void OnButtonHero() { SetBalloonScript(byState); }
  void OnButtonClose() { CloseThis(); }
  void OnButtonGameDesc() {
    Screens::PopUp("KxGamePopup_Desc",
                   Value::List{ResManagerMessage::GetMsg(helpTitle), ResManagerMessage::GetMsg(helpText)});
  }
  void OnButtonRefresh() {
    const std::string question = ResManagerMessage::GetMsg(askRefresh);
    // The last argument separates the free refresh, 0, from the paid one, 1.
    if (CoolTime() <= 0) return Dialogs::Confirm(question, [] { Net::SendPacket_RequestMissionRefresh(0, 0); });
    const std::int32_t cost = DataMain_Config::GetConfigInt("c_request_refresh_cost");
    // Runs after this method has returned, hence the copy of cost. If Crystals::Check refuses, the
    // dialog is closed and nothing is sent.
    const auto yes = [cost](OpTypedPopupData& dialog) {
      dialog.ClosePopup();
      if (Crystals::Check(cost)) Net::SendPacket_RequestMissionRefresh(0, 1);
    };
    Screens::PopUp("OpTypedPopup",
                   MakeDialog<OpTypedPopupPrice>(OpTypedPopupPrice::PopupStyle::YesNo, question,
                                                 OpTypedPopup::SpriteType::Cash, Format("     {0:#,0}", cost), yes));
  }

  std::vector<Ref<SlotRequestCard>> m_slotCards;
  Ref<Text> m_RequestCountText, m_RefreshRemainText, m_BalloonText, m_BalloonLvText;
  Ref<Object> m_EmptyListPanel, m_BalloonLvPanel;
  std::string prevScript;
  RoutineHandle typing_;
};
REGISTER_COMPONENT(KxGamePopup_Request);
