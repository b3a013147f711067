#include "RequestHarness.h"

#include <gmock/gmock.h>

#include <utility>

#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "core/settings/AccountKeys.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/objects/Scenes.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/session/UserData.h"
#include "standin/world/EventCalendar.h"
#include "support/ServerHarness.h"
#include "support/Toasts.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/RvSceneManager.h"

using NetworkModule::UserData;

namespace {
// These outlive a harness, because the stack's callbacks and the harness both need them. Login
// empties `told`, and the destructor lets go of the other two.
std::string told;
Ptr<OpTypedPopupData> question;
std::function<void(RvController*)> questionClosed;
// Toasts don't pass through the stack and have to be fetched. Tell does so before each entry,
// which keeps the order: a toast shown before an answer is written before it, as in "toast 29001;
// answer 508 29001 []".
void NoteToast() {
  if (const std::string toast = TakeToast(); !toast.empty()) told += (told.empty() ? "toast " : "; toast ") + toast;
}
void Tell(const std::string& what) {
  NoteToast();
  told += (told.empty() ? "" : "; ") + what;
}

/// Opens nothing: it writes down what it is asked for, and lets popups close at once.
class RecordingStack : public RvSceneManager {
 public:
  void Screen(const std::string& sceneName, Value data, RvCallBackDelegate, RvCallBackDelegate) override {
    Tell("screen " + sceneName + With(data));
  }
  // The last callback runs at once, as if the screen had been closed again, so whatever waits for
  // its end goes on.
  void AddScreen(const std::string& sceneName, Value data, bool, RvCallBackDelegate, RvCallBackDelegate then) override {
    Tell("add " + sceneName + With(data));
    if (then) then(nullptr);
  }
  void PopUp(const std::string& sceneName, Value data, RvCallBackDelegate onActive, RvCallBackDelegate onDeactive,
             RvController*) override {
    if (sceneName == "OpTypedPopup") {
      // The popup's data comes either bare or as the first item of a list.
      question = (data.IsList() ? data.Items().at(0) : data).As<OpTypedPopupData>();
      if (const auto* message = dynamic_cast<const OpTypedPopupMsg*>(question.get())) {
        // Style OkCancel is noted as a message and closes at once; the other styles are questions.
        const bool isQuestion = message->_style != OpTypedPopupMsg::PopupStyle::OkCancel;
        Tell((isQuestion ? "question " : "message ") + message->_text);
        if (isQuestion)
          questionClosed = onDeactive;  // it stands until it is answered
        else if (onDeactive)
          onDeactive(nullptr);
        // Without this the message would be noted a second time as a popup.
        return;
      }
    }
    Tell("popup " + sceneName + With(data));
    if (onActive) onActive(nullptr);
    if (onDeactive) onDeactive(nullptr);
  }
  // Listens to the events by which screens learn of answers. The names in the table are the words
  // that the cases' `told` texts use, so renaming one breaks those expectations.
  void OnCreate() override {
    RvSceneManager::OnCreate();
    using Hub = UtilEventManager;
    const std::pair<const char*, Event<std::int32_t, Hub::ListParams>*> events[] = {
        {"hero", &Hub::checkHeroReached},
        {"arena rank", &Hub::checkUpdateArenaRank},
        {"friend", &Hub::checkFriendUpdate},
        {"gacha", &Hub::checkGachaUpdate},
        {"inven", &Hub::checkInvenUpdate},
        {"rune", &Hub::checkRuneUpgrade},
        {"skill", &Hub::checkHeroSkillUp},
        {"level", &Hub::checkHeroLevelUp},
        {"stats", &Hub::checkStatsList},
        {"tutorial", &Hub::checkResponseTutorial},
        {"arena match", &Hub::checkResponseArenaMatchCreate},
        {"arena tower", &Hub::checkResponseArenaLevelUpTower},
    };
    for (const auto& [name, event] : events)
      event->Add(this, [name](std::int32_t id, Hub::ListParams params) {
        Tell(Format("{0} {1} {2}", name, id, Value(params).Print()));
      });
    // The guild's event and the one for answers are outside the table because their parameters
    // differ: a Packet in place of a number, and for answers a result as well.
    Hub::checkEventGuild.Add(this, [](Hub::Packet id, Hub::ListParams params) {
      Tell(Format("guild {0} {1}", std::int32_t(id), Value(params).Print()));
    });
    Hub::checkPacketResponse.Add(this, [](Hub::Packet id, std::int32_t result, Hub::ListParams params) {
      Tell(Format("answer {0} {1} {2}", std::int32_t(id), result, Value(params).Print()));
    });
  }

 private:
  // The space belongs to the data, so a screen opened without any leaves none at the end.
  static std::string With(const Value& data) { return data.IsNone() ? "" : " " + data.Print(); }
};
REGISTER_COMPONENT(RecordingStack);
}  // namespace

RequestHarness::RequestHarness() : server(account) {
  UtilFunction::IsDebugLog = true;  // so that a secret would show, whoever logs it
  // The scene comes first, as the objects below are created in it.
  Scenes::Create("RequestHarness");
  Object::Create("RecordingStack")->Add<RecordingStack>();
  Clock::SetUtc(1'700'000'000);
  // Turns the clock back by the server's lead, so that Account::Now() reads 1,700,000,000. With a
  // lead of 100 seconds it gives 1,700,000,100 at first; twice the clock less that is
  // 1,699,999,900, and adding the lead again yields the round number.
  Clock::SetUtc(2 * Clock::UtcSeconds() - Account::Now());  // the server's time
  // The user's and the session's keys are static and may still be set from the test before.
  UserData::ClearUserKey();
  AccountKeys::SessionKey = 0;
  network = Object::Create("NetworkManager")->Add<NetworkManager>();
  network->SetAddressInfo("127.0.0.1", server.Port());
  Step();
}
RequestHarness::~RequestHarness() {
  // The flag is static as well; left on, it would change what later tests log.
  UtilFunction::IsDebugLog = false;
  question = {};
  // Callbacks may hold on to screens and data of this test, which must not last into the next.
  questionClosed = {};
  EXPECT_THAT(server.TakeComplaints(), testing::IsEmpty());
  // Checked here, so each test with a harness looks for these texts in its log without asking for
  // it.
  for (const std::string& secret : {Device::Id(), std::string("sample-"), account.sCharacterData->Password})
    EXPECT_FALSE(Logged(secret)) << secret << " stands in the log";
}

// Stands in for the sign-in. The client gets copies, so what a case changes in the account
// afterwards stays unknown to it until an answer brings it; `since` relies on that. Records that a
// case prepares must therefore be in the account before this call, and a new kind of record needs
// its line here to reach the session.
void RequestHarness::Login() {
  UserData::USN = Account::number;
  UserData::CSN = Account::character;
  // The difference that the client adds to its own clock to get the server's time; it equals the
  // lead taken off in the constructor.
  AccountKeys::nDiffGameServerTime = Account::Now() - static_cast<std::int32_t>(Clock::UtcSeconds());
  CopyAsSent(account.sCharacterData, UserData::sCharacterData);
  CopyAsSent(account.sOptionData, UserData::sOptionData);
  CopyAsSent(account.sTicketData, UserData::sTicketData);
  CopyAsSent(account.sGuildData, UserData::sGuildData);
  CopyAsSent(account.dHeroBookDatas, UserData::dHeroBookDatas);
  CopyAsSent(account.dMyHeroCostumeListDatas, UserData::dMyHeroCostumeListDatas);
  CopyAsSent(account.dInventoryDatas, UserData::dInventoryDatas);
  CopyAsSent(account.dHeroDatas, UserData::dHeroDatas);
  CopyAsSent(account.dStageClearGrades, UserData::dStageClearGrades);
  CopyAsSent(account.dStageClearAreaProgressDatas, UserData::dStageClearAreaProgressDatas);
  CopyAsSent(account.dFriendDatas, UserData::dFriendDatas);
  CopyAsSent(EventCalendar::Listed(account), UserData::lGMEventDatas);
  CopyAsSent(account.dOnceQuestDatas, UserData::dOnceQuestDatas);
  CopyAsSent(account.dDailyQuestDatas, UserData::dDailyQuestDatas);
  CopyAsSent(account.dWeeklyQuestDatas, UserData::dWeeklyQuestDatas);
  CopyAsSent(account.dOnceQuestValueDatas, UserData::dOnceQuestValueDatas);
  CopyAsSent(account.dDailyQuestValueDatas, UserData::dDailyQuestValueDatas);
  CopyAsSent(account.dWeeklyQuestValueDatas, UserData::dWeeklyQuestValueDatas);
  CopyAsSent(account.dChallengeMissionDatas, UserData::dChallengeMissionDatas);
  CopyAsSent(account.dRequestMissionDatas, UserData::dRequestMissionDatas);
  CopyAsSent(account.lRiftDungeonDatas, UserData::lRiftDungeonDatas);
  CopyAsSent(account.sArenaData, UserData::sArenaData);
  CopyAsSent(account.mGuardTowerDatas, UserData::mGuardTowerDatas);
  CopyAsSent(account.dShopBuyDatas, UserData::dShopBuyDatas);
  CopyAsSent(account.sTowerStageData, UserData::sTowerStageData);
  // Filling the session may already have raised events, which no case expects.
  told.clear();
}

// Presses yes and then closes the popup, in that order. Does nothing if no question was asked.
void RequestHarness::SayYes() {
  // The local pointer keeps the data alive while its handler runs, even if the handler opens
  // another popup that replaces `question`.
  if (const Ptr<OpTypedPopupData> asked = question; asked && asked->_yesHandler) asked->_yesHandler(*asked);
  // Emptied before the call, so a question that the callback opens can store its own.
  if (const auto closed = std::exchange(questionClosed, {})) closed(nullptr);
}

// A toast that came after the last entry is still pending and is fetched first. A second call in a
// row returns an empty text, so each check covers only what happened since the one before.
std::string RequestHarness::Told() {
  NoteToast();
  return std::exchange(told, {});
}
