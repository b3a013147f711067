/*
 * Opens one screen, layout or battle on request, spread over many frames. The constructor checks
 * the request and starts either a lone layout or the real start of the game; each call of Now then
 * moves things on and reports the state. On the road it answers the intro and the login until the
 * home screen stands, and only then hands the wanted screen to the stack. Once a fault text is
 * set, Now keeps returning Failed.
 */
#include "boot/Opening.h"

#include "boot/login/KxGameLoadData.h"
#include "boot/title/KxGameIntro.h"
#include "core/UtilFunctionShell.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/UserVersion.h"
#include "data/resources/ResManager.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/objects/Object.h"
#include "engine/objects/Rest.h"
#include "engine/widgets/Canvas.h"
#include "net/wire/BlockingSocket.h"
#include "net/wire/NetworkManager.h"
#include "ui/overlays/UISceneAnimWaiter.h"
#include "ui/overlays/UIWaiter.h"
#include "ui/stack/RvSceneManager.h"

namespace {
constexpr const char* firstScene = "KxGameIntro";
constexpr const char* loginScreen = "KxGameLoadData";
constexpr const char* lobbyScreen = "KxGameScreen02";
constexpr double roadPatience = 120;  // seconds for the whole road

/// Records have no JSON: screens that take one are given none, which each of them must bear.
Value ToValue(const Json& json) {
  switch (json.GetKind()) {
    case Json::Kind::Flag: return json.Flag();
    case Json::Kind::Text: return json.Text();
    case Json::Kind::Number: {
      // The spelling of the number decides its type: 7 becomes an integer, 7.0 and 7e2 become
      // doubles.
      const bool isWhole = json.Text().find_first_of(".eE") == std::string::npos;
      return isWhole ? Value(json.Int64()) : Value(json.Double());
    }
    case Json::Kind::List: {
      Value::List items;
      for (const Json& item : json.Items()) items.push_back(ToValue(item));
      return items;
    }
    // A JSON object ends here as an empty value, which is why the constructor refuses objects
    // unless a battle takes them.
    default: return {};
  }
}

/// Popups have their window on the canvas.
bool IsPopup(const Object& layout) { return layout.FindPath("Canvas/Window") != nullptr; }

/// A guest who has played on this device before: no region is asked, no terms, no film, no account.
void PrepareGuest() {
  PlayerPrefManager& settings = *PlayerPrefManager::Instance();
  // Each setting is filled in only while it is empty or 0, so a used profile keeps its own values.
  if (UtilFunction::Region_CountryCode().empty()) UtilFunction::SetRegion_CountryCode(UserVersion::regionServer);
  if (UtilFunction::Region_Server().empty()) UtilFunction::SetRegion_Server(UserVersion::regionServer);
  if (settings.Setting_LoginType() == 0) settings.Setting_LoginType = 1;
  if (settings.Setting_DownloadStartCount() == 0) settings.Setting_DownloadStartCount = 1;
}
}  // namespace

Opening::Opening(const Request& request) {
  Json data;
  Json::Parse(request.data, data);
  data_ = ToValue(data);
  const std::string wanted = !request.screen.empty()  ? request.screen
                             : !request.alone.empty() ? request.alone
                                                      : firstScene;
  // The battle reads the raw JSON, because data_ holds nothing for an object.
  if (request.screen == DirectBattle::screen) battle_.emplace(DirectBattle::Wish::From(data));
  if (battle_ && data["stage"].Int() < 1)
    fault_ = R"(a battle needs its stage: --data '{"stage": 100101, "auto": true, "seed": 7}')";
  else if (data.IsRecord() && !battle_)
    fault_ = "cannot hand over a JSON object: screens take a number, a text, a flag or a list of these";
  else if (!Scenes::Exists(wanted))
    fault_ = "there is no layout \"" + wanted + "\"";
  if (!fault_.empty()) return;

  UtilFunctionShell::Instance();
  if (!request.alone.empty())
    OpenAlone(request.alone);
  else
    OpenRoad(request);
}

void Opening::OpenAlone(const std::string& layout) {
  const Ref<Object> root = Assets::Load<Object>(layout);
  if (!root) {
    fault_ = "the layout \"" + layout + "\" can't be read";
    return;
  }
  Scenes::Create("Alone");
  if (!root->Find<ResManager>()) Object::Copy(Assets::Load<Object>("ResManager"));  // finds pictures by name
  if (root->IsUi() && Canvas::Below(root).empty()) {
    // A card or a page: what bears it is a screen's matter.
    Object* canvas = Object::Create("Canvas");
    canvas->MakeUi();
    canvas->Add<Canvas>();
    canvas->Add<CanvasScaler>();
    Object::Copy(root, canvas);
  } else if (root->Find<RvController>()) {
    // A screen stack of its own: the screen gets its payload and its motion, and may open others.
    Object::Create("KxGameManager")->Add<RvSceneManager>();
    // With screen_ set, Now opens the layout through the stack. isOnRoad_ stays false, so no home
    // screen is waited for.
    screen_ = layout;
  } else {
    load_ = Scenes::Load(layout);
  }
}

void Opening::OpenRoad(const Request& request) {
  if (!request.host.empty()) UtilFunction::SetBundlesBaseUrlDown(request.host);
  if (!request.screen.empty()) PrepareGuest();
  screen_ = request.screen;
  isOnRoad_ = true;
  // One deadline for the whole road, the start of a battle included.
  giveUpAt_ = Clock::RealTime() + roadPatience;
  load_ = Scenes::Load(firstScene);
}

bool Opening::WalkOn() {
  // The intro is answered as long as it exists, after that the login screen. An empty answer means
  // go on, any other text ends the road.
  if (KxGameIntro* intro = KxGameIntro::Instance()) {
    fault_ = intro->AnswerNotice();
  } else if (RvSceneManager* stack = RvSceneManager::Instance()) {
    if (auto* login = dynamic_cast<KxGameLoadData*>(stack->GetController(loginScreen))) fault_ = login->GoOn();
  }
  // The deadline doesn't replace a reason that was given already.
  if (fault_.empty() && Clock::RealTime() > giveUpAt_) fault_ = "the home screen did not come up";
  return fault_.empty();
}

bool Opening::IsReady() {
  RvSceneManager* stack = RvSceneManager::Instance();
  const RvController* home = stack ? stack->Get_BeforeScreen(lobbyScreen) : nullptr;
  // The home screen counts only once its animation has ended and the stack is idle.
  return home && home->IsAnimEnded && !stack->m_IsBusy();
}

void Opening::OpenOnStack() {
  // Set so that Now asks the stack once and merely watches from then on.
  isAsked_ = true;
  const Ref<Object> layout = Assets::Load<Object>(screen_);
  if (layout && IsPopup(*layout))
    RvSceneManager::Instance()->PopUp(screen_, data_);
  else
    RvSceneManager::Instance()->Screen(screen_, data_);  // on the road: in place of the home screen
}

Opening::State Opening::StartBattle() {
  isAsked_ = true;
  // Step runs once per call until it first returns true. The result is kept, so later calls answer
  // Done without another step.
  if (hasBattleBegun_ || (hasBattleBegun_ = battle_->Step())) return State::Done;
  fault_ = Clock::RealTime() > giveUpAt_ ? "the battle did not begin" : battle_->Fault();
  return fault_.empty() ? State::Underway : State::Failed;
}

Opening::State Opening::Now() {
  if (!fault_.empty() || load_.Failed()) return State::Failed;
  if (screen_.empty()) return load_.Done() ? State::Done : State::Underway;
  // Frames on the road end here until the home screen is ready. isAsked_ switches the test off
  // afterwards, since the opened screen may have taken the home screen's place.
  if (!isAsked_ && isOnRoad_ && !IsReady()) return WalkOn() ? State::Underway : State::Failed;
  if (battle_) return StartBattle();
  if (!isAsked_) OpenOnStack();
  RvSceneManager* stack = RvSceneManager::Instance();
  // While the stack is busy the outcome is open; once it is idle, the screen is either active or
  // did not open.
  if (stack->m_IsBusy()) return State::Underway;
  if (stack->IsSceneActive(screen_)) return State::Done;
  fault_ = "the screen \"" + screen_ + "\" did not open";
  return State::Failed;
}

bool Opening::IsSettled() {
  RvSceneManager* stack = RvSceneManager::Instance();
  // Either waiter may be missing, as may the stack, and a missing one holds nothing up.
  const UIWaiter* waiter = UIWaiter::Existing();
  const UISceneAnimWaiter* sceneWaiter = UISceneAnimWaiter::Existing();
  return IsAtRest() && !(stack && (stack->m_IsBusy() || stack->IsWaitSceneCoroutine())) &&
         !(waiter && waiter->IsShowingWaiter()) && !(sceneWaiter && sceneWaiter->IsShowingWaiter()) &&
         !NetworkManager::m_clientSocket.IsAwaited();
}
