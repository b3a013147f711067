#include "RequestCases.h"

#include <cstdio>
#include <cstdlib>
#include <map>
#include <set>

#include "RequestHarness.h"
#include "core/UtilEventManager.h"
#include "data/quest/DataQuest_Achievement.h"
#include "net/records/Heroes.h"
#include "net/records/Quests.h"
#include "net/requests/Hero.h"
#include "net/requests/QuestCount.h"
#include "net/session/UserData.h"
#include "standin/Habits.h"
#include "standin/world/QuestLedger.h"
#include "support/TableFile.h"
#include "ui/stack/RvController.h"

namespace {
constexpr std::int32_t refusal = 29001;

std::vector<RequestCases::Family>& Families() {
  static std::vector<RequestCases::Family> families;  // filled before main
  return families;
}

class AskingScreen : public RvController {
 public:
  void OnEnable() override {
    RvController::OnEnable();
    Listen(UtilEventManager::checkPacketResponse, &AskingScreen::OnAnswer);
  }
  void OnAnswer(UtilEventManager::Packet, std::int32_t, UtilEventManager::ListParams) { ++*heard; }
  int* heard = nullptr;
};
REGISTER_COMPONENT(AskingScreen);

enum class End { Answered, Refused, Silent, AskedAgain };

/// By quest, how far the client's counter is ahead of the server's. A request must not change that: else the client
/// offers a reward that the server refuses, or progress vanishes with the next login.
std::map<std::int32_t, std::int32_t> LeadOfClient(Account& account) {
  std::map<std::int32_t, std::int32_t> leads;
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    if (row->excelData.event_check > 0) continue;  // the cases' clients know no events
    const Ptr<QuestValueData> own = Net::ProgressOf(row->excelData.type).values.GetData(row->valueKey);
    if (const std::int32_t lead = (own ? own->Count : 0) - QuestLedger::CounterOf(account, *row).Count)
      leads[index] = lead;
  }
  return leads;
}

void Try(const RequestCases::Family& family, const RequestCase& c, End end) {
  RequestHarness app;
  if (family.prepare) family.prepare(app.account);
  if (c.prepare) c.prepare(app.account);
  app.Login();
  if (c.since) c.since(app.account);
  if (c.applied) EXPECT_FALSE(c.applied()) << "it is so before anything was asked";
  if (end == End::Refused) app.account.refusal = refusal;
  if (end == End::Silent) app.server.Misbehave(PacketServer::Fault::Silent);
  app.account.Begin();
  app.account.sessionKey = 1;
  if (end == End::AskedAgain) app.server.Misbehave(PacketServer::Fault::HangUp);
  const auto lead = LeadOfClient(app.account);
  const std::string told = Format(c.told, app.account.NewSerial() + 1);
  c.send();
  app.Await();
  std::vector<std::int32_t> requests = {c.request};
  if (end == End::AskedAgain) {
    app.Run(11);
    EXPECT_EQ(app.Told(), "question 20416");
    app.Logged("UISceneAnimWaiter -> TimeOver");  // some screens wait for their answer
    app.SayYes();
    app.Await();
    requests.push_back(c.request);
    end = End::Answered;
  }
  const bool beginsAnew = c.request == PacketProtocol::CI_UpdateValue || c.request == PacketProtocol::CI_Resign;
  if (end == End::Answered && !beginsAnew)
    EXPECT_EQ(LeadOfClient(app.account), lead) << "quests are counted differently";
  if (end == End::Answered) requests.insert(requests.end(), c.asksNext.begin(), c.asksNext.end());
  EXPECT_EQ(app.server.TakeRequests(), requests);
  EXPECT_EQ(app.server.LastFields(c.request), c.fields) << "the request's fields";
  EXPECT_FALSE(app.Logged("bytes were not read"));
  if (end == End::Silent) {
    EXPECT_EQ(app.Told(), "");
    app.Run(11);
    EXPECT_EQ(app.Told(), "question 20416");
  } else {
    EXPECT_EQ(app.Told(), end == End::Answered ? told : c.refused);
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
  // each change. Without a font each text would complain in the log.
  const TableFile messages("MessageData_StringTable",
                           R"([{"StringKey":"22016","English":"22016 {0}"},
                               {"StringKey":"UI_LanguageFont","English":"NanumGothic"}])");
  const char* const wanted = std::getenv("REQUEST");
  int tried = 0;
  for (const RequestCases::Family& family : RequestCases::All())
    for (const RequestCase& c : family.cases) {
      const std::string name = std::string(family.name) + ": " + c.name;
      if (wanted && name.find(wanted) == std::string::npos) continue;
      ++tried;
      const testing::ScopedTrace trace(__FILE__, __LINE__, name);
      Try(family, c, End::Answered);
      if (!c.refused.empty()) Try(family, c, End::Refused);
      // A payment may be refused then: see PurchaseRoad.
      if (!Habits::receipts || c.request != PacketProtocol::CI_Purchase) {
        SCOPED_TRACE("the answer is lost, and it is asked again");
        Try(family, c, End::AskedAgain);
      }
      if (&c == &family.cases.front()) Try(family, c, End::Silent);
    }
  EXPECT_GT(tried, 0) << "no case is named like " << wanted;
}

/// Whoever asked may be gone when the answer comes: the player has what it brings all the same.
TEST(Requests, OutliveTheirScreen) {
  constexpr std::int32_t hsn = 7;
  for (const bool isDestroyed : {false, true}) {
    RequestHarness app;
    AddHero(app.account, hsn, 1001);
    app.Login();
    Object* const screen = Object::Create("AskingScreen");
    int heard = 0;
    screen->Add<AskingScreen>()->heard = &heard;
    Net::SendPacket_HeroLock(hsn, 1);
    if (isDestroyed)
      Object::DestroyNow(screen);
    else
      screen->SetActive(false);
    app.Await();
    EXPECT_EQ(heard, 0);
    EXPECT_EQ(NetworkModule::UserData::dHeroDatas->GetData(hsn)->Lock, 1);
  }
}

TEST(Requests, AllHaveACase) {
  // The login's requests are tried in tests/standin/Login.cpp and SignIn.cpp: they need a player or a new account.
  const std::set<std::int32_t> login = {0, 2, 3, 6, 9999};
  // Those that end a battle need one: see tests/battle/session.
  const std::set<std::int32_t> results = {402, 831, 840, 953, 1104};
  // The client never asks these; 1 comes unasked, see tests/standin/GameConnection.cpp.
  const std::set<std::int32_t> unused = {-1, 1, 4, 504, 1000};
  std::set<std::int32_t> cases;
  for (const RequestCases::Family& family : RequestCases::All())
    for (const RequestCase& c : family.cases) cases.insert(c.request);

  for (const PacketProtocol::Names::Entry& packet : PacketProtocol::Names::all) {
    if (login.contains(packet.id) || results.contains(packet.id) || unused.contains(packet.id)) continue;
    if (packet.id >= PacketProtocol::CI_ChatLogin && packet.id < 3000) continue;
    EXPECT_TRUE(cases.contains(packet.id)) << packet.request << " (" << packet.id << ") has no case";
  }
}
