#include "RequestCases.h"

#include <cstdio>
#include <map>
#include <set>

#include "core/Log.h"
#include "core/RvSceneManager.h"
#include "core/Upward.h"
#include "core/UtilEventManager.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Scenes.h"
#include "net/UserData.h"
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
#include "standin/Account.h"
#include "standin/Answers.h"
#include "standin/PacketServer.h"
#include "support/ServerHarness.h"
#include "support/TableFile.h"

using NetworkModule::UserData;
using testing::IsEmpty;

namespace {
constexpr std::int32_t refusal = 29001;

std::vector<RequestCases::Family>& Families() {
  static std::vector<RequestCases::Family> families;  // filled before main
  return families;
}

std::string told;
void Tell(const std::string& what) { told += (told.empty() ? "" : "; ") + what; }

/// Opens nothing: it writes down what it is asked for, and lets popups close at once.
class RecordingStack : public RvSceneManager {
 public:
  void Screen(const std::string& sceneName, Value data, RvCallBackDelegate, RvCallBackDelegate) override {
    Tell("screen " + sceneName + With(data));
  }
  void AddScreen(const std::string& sceneName, Value data, bool, RvCallBackDelegate, RvCallBackDelegate then) override {
    Tell("add " + sceneName + With(data));
    if (then) then(nullptr);
  }
  void PopUp(const std::string& sceneName, Value data, RvCallBackDelegate onActive, RvCallBackDelegate onDeactive,
             RvController*) override {
    Tell("popup " + sceneName + With(data));
    if (onActive) onActive(nullptr);
    if (onDeactive) onDeactive(nullptr);
  }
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
    Hub::checkEventGuild.Add(this, [](Hub::Packet id, Hub::ListParams params) {
      Tell(Format("guild {0} {1}", std::int32_t(id), Value(params).Print()));
    });
    Hub::checkPacketResponse.Add(this, [](Hub::Packet id, std::int32_t result, Hub::ListParams params) {
      Tell(Format("answer {0} {1} {2}", std::int32_t(id), result, Value(params).Print()));
    });
  }

 private:
  static std::string With(const Value& data) { return data.IsNone() ? "" : " " + data.Print(); }
};
REGISTER_COMPONENT(RecordingStack);

/// The client behind its login, with a server of its own and a stack that opens nothing.
class RequestHarness : public Harness {
 public:
  RequestHarness() : server(account) {
    UtilFunction::IsDebugLog = true;  // else nothing tells of bytes left unread
    Scenes::Create("RequestHarness");
    Object::Create("RecordingStack")->Add<RecordingStack>();
    Clock::SetUtc(1'700'000'000);
    UserData::ClearUserKey();
    network = Object::Create("NetworkManager")->Add<NetworkManager>();
    network->SetAddressInfo("127.0.0.1", server.Port());
    calls_ = Upward();
    Upward().ShowMessage = [](const std::string& text, const std::function<void()>& closed) {
      Tell("message " + text);
      if (closed) closed();
    };
    Upward().ShowToast = [](float, const std::string& text) { Tell("toast " + text); };
    // Their pictures would take most of the test's time.
    Upward().ShowNetworkWaiter = UpwardCalls().ShowNetworkWaiter;
    Upward().ShowSceneAnimWaiter = UpwardCalls().ShowSceneAnimWaiter;
    Upward().AskYesNo = [](const std::string& text, float, const auto&, const auto&) { Tell("question " + text); };
    Step();
  }
  ~RequestHarness() {
    UtilFunction::IsDebugLog = false;
    Upward() = calls_;
    EXPECT_THAT(server.TakeComplaints(), IsEmpty());
    for (const std::string& secret : {Device::Id(), std::string("sample-"), account.sCharacterData->Password})
      EXPECT_FALSE(Logged(secret)) << secret << " stands in the log";
  }

  /// The session begins with what the server holds.
  void Login() {
    UserData::USN = Account::number;
    UserData::CSN = Account::character;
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
    CopyAsSent(account.lGMEventDatas, UserData::lGMEventDatas);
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
    told.clear();
  }

  /// Until the answer has been handled, however short that takes.
  void Await() { Run(0.2f); }

  Account account;
  PacketServer server;
  Ref<NetworkManager> network;

 private:
  UpwardCalls calls_;
};

enum class End { Answered, Refused, Silent };

void Try(const RequestCases::Family& family, const RequestCase& c, End end) {
  RequestHarness app;
  if (family.prepare) family.prepare(app.account);
  if (c.prepare) c.prepare(app.account);
  app.Login();
  if (c.since) c.since(app.account);
  if (c.applied) EXPECT_FALSE(c.applied()) << "it is so before anything was asked";
  if (end == End::Refused) app.account.refusal = refusal;
  if (end == End::Silent) app.server.Misbehave(PacketServer::Fault::Silent);
  c.send();
  app.Await();
  std::vector<std::int32_t> requests = {c.request};
  if (end == End::Answered) requests.insert(requests.end(), c.asksNext.begin(), c.asksNext.end());
  EXPECT_EQ(app.server.TakeRequests(), requests);
  EXPECT_EQ(app.server.LastFields(c.request), c.fields) << "the request's fields";
  EXPECT_FALSE(app.Logged("bytes were not read"));
  if (end == End::Silent) {
    EXPECT_EQ(told, "");
    app.Run(11);
    EXPECT_EQ(told, "question 20416");
  } else {
    EXPECT_EQ(told, end == End::Answered ? c.told : c.refused);
  }
  if (c.applied) EXPECT_EQ(c.applied(), end == End::Answered) << "the effect in the session";
}
}  // namespace

RequestCases::RequestCases(const char* family, std::function<void(Account&)> prepare,
                           std::initializer_list<RequestCase> cases) {
  Families().push_back({family, std::move(prepare), cases});
}
const std::vector<RequestCases::Family>& RequestCases::All() { return Families(); }

void AddHero(Account& account, std::int32_t hsn, std::int32_t heroID, std::int32_t level) {
  const Ptr<HeroData> hero = account.AddHero(heroID, 3, level);
  account.dHeroDatas->DeleteData(hero->HSN);
  hero->HSN = hsn;
  account.dHeroDatas->Datas.Set(hsn, hero);
}

TEST(Requests, AreAnsweredAndApplied) {
  // Messages show their numbers, that of a founded guild also its name. Put in place once: tables are read anew after
  // each change.
  const TableFile messages("MessageData_StringTable", R"([{"StringKey":"22016","English":"22016 {0}"}])");
  for (const RequestCases::Family& family : RequestCases::All())
    for (const RequestCase& c : family.cases) {
      const testing::ScopedTrace trace(__FILE__, __LINE__, std::string(family.name) + ": " + c.name);
      Try(family, c, End::Answered);
      if (!c.refused.empty()) Try(family, c, End::Refused);
      if (&c == &family.cases.front()) Try(family, c, End::Silent);
    }
}

/// Requests that have no case yet, by who will write them. Take yours out.
TEST(Requests, AllHaveACase) {
  const std::pair<const char*, std::set<std::int32_t>> toCome[] = {
      {"results of battles", {953, 1104}},
      {"events", {994, 995, 996, 997, 998, 999, 1001, 1002}},
      {"ends of the guild's battles", {831, 840}},
      {"stages", {401, 402, 404}},
      {"summons and the screens of heroes", {100, 101, 501, 504, 505, 512, 513, 514, 515}},
  };
  // The login's requests are tried in tests/standin/Login.cpp and SignIn.cpp: they need a player or a new account.
  const std::set<std::int32_t> login = {0, 2, 3, 6, 9999};
  // The client never asks these; 1 comes unasked, see tests/standin/GameConnection.cpp.
  const std::set<std::int32_t> unused = {-1, 1, 4, 1000};
  std::set<std::int32_t> cases;
  for (const RequestCases::Family& family : RequestCases::All())
    for (const RequestCase& c : family.cases) cases.insert(c.request);
  std::map<std::int32_t, const char*> missing;
  for (const auto& [who, requests] : toCome)
    for (const std::int32_t request : requests) missing[request] = who;

  for (const PacketProtocol::Names::Entry& packet : PacketProtocol::Names::all) {
    if (login.contains(packet.id) || unused.contains(packet.id)) continue;
    if (packet.id >= PacketProtocol::CI_ChatLogin && packet.id < 3000) continue;
    EXPECT_NE(cases.contains(packet.id), missing.contains(packet.id))
        << packet.request << " (" << packet.id << ") "
        << (cases.contains(packet.id) ? "has a case now: take it out of the list above" : "has no case");
  }
  for (const auto& [who, requests] : toCome) {
    std::string numbers;
    for (const std::int32_t request : requests) numbers += Format(" {0}", request);
    std::printf("still to come: %s:%s\n", who, numbers.c_str());
  }
}
