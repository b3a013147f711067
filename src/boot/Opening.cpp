#include "boot/Opening.h"

#include "core/RvSceneManager.h"
#include "core/UtilFunctionShell.h"
#include "data/ResManager.h"
#include "engine/Assets.h"
#include "engine/Json.h"
#include "engine/Object.h"

namespace {
constexpr const char* firstScene = "KxGameIntro";
constexpr const char* homeScreen = "KxGameScreen02";

/// Records have no JSON: screens that take one are given none, which each of them must bear.
Value ToValue(const Json& json) {
  switch (json.GetKind()) {
    case Json::Kind::Flag: return json.Flag();
    case Json::Kind::Text: return json.Text();
    case Json::Kind::Number: {
      const bool isWhole = json.Text().find_first_of(".eE") == std::string::npos;
      return isWhole ? Value(json.Int64()) : Value(json.Double());
    }
    case Json::Kind::List: {
      Value::List items;
      for (const Json& item : json.Items()) items.push_back(ToValue(item));
      return items;
    }
    default: return {};
  }
}

/// Popups have their window on the canvas.
bool IsPopup(const Object& layout) { return layout.FindPath("Canvas/Window") != nullptr; }
}  // namespace

Opening::Opening(const Request& request) {
  Json data;
  Json::Parse(request.data, data);
  data_ = ToValue(data);
  const bool hasRoad = Scenes::Exists(firstScene);
  const std::string scene = !request.alone.empty() ? request.alone : hasRoad ? firstScene : "Gallery";
  // What still has no screens or servers behind it must not look as if it had worked.
  if (!request.screen.empty() && !hasRoad)
    fault_ =
        "cannot open \"" + request.screen + "\": the road from the start to the lobby is not built yet (try --alone)";
  else if (!request.host.empty())
    fault_ = "cannot use the servers at \"" + request.host + "\": nothing connects to servers yet";
  else if (data.IsRecord())
    fault_ = "cannot hand over a JSON object: screens take a number, a text, a flag or a list of these";
  else if (const std::string& wanted = request.screen.empty() ? scene : request.screen; !Scenes::Exists(wanted))
    fault_ = "there is no layout \"" + wanted + "\"";
  if (!fault_.empty()) return;

  UtilFunctionShell::Instance();
  const Ref<Object> layout = Assets::Load<Object>(scene);
  if (layout && !request.alone.empty()) {
    Scenes::Create("Alone");
    if (!layout->Find<ResManager>()) Object::Copy(Assets::Load<Object>("ResManager"));  // finds pictures by name
  }
  if (!layout) {
    fault_ = "the layout \"" + scene + "\" can't be read";
  } else if (!request.alone.empty() && layout->Find<RvController>()) {
    // A screen stack of its own: the screen gets its payload and its motion, and may open others.
    Object::Create("KxGameManager")->Add<RvSceneManager>();
    screen_ = scene;
  } else {
    load_ = Scenes::Load(scene);
    screen_ = request.screen;
    isOnRoad_ = true;
  }
}

/// The home screen stands and nothing is under way.
bool Opening::IsReady() {
  RvSceneManager* stack = RvSceneManager::Instance();
  const RvController* home = stack ? stack->Get_BeforeScreen(homeScreen) : nullptr;
  return home && home->IsAnimEnded && !stack->m_IsBusy();
}

void Opening::OpenOnStack() {
  isAsked_ = true;
  const Ref<Object> layout = Assets::Load<Object>(screen_);
  if (layout && IsPopup(*layout))
    RvSceneManager::Instance()->PopUp(screen_, data_);
  else
    RvSceneManager::Instance()->Screen(screen_, data_);  // on the road: in place of the home screen
}

Opening::State Opening::Now() {
  if (!fault_.empty() || load_.Failed()) return State::Failed;
  if (screen_.empty()) return load_.Done() ? State::Done : State::Underway;
  if (!isAsked_ && isOnRoad_ && !IsReady()) return State::Underway;
  if (!isAsked_) OpenOnStack();
  RvSceneManager* stack = RvSceneManager::Instance();
  if (stack->m_IsBusy()) return State::Underway;
  if (stack->IsSceneActive(screen_)) return State::Done;
  fault_ = "the screen \"" + screen_ + "\" did not open";
  return State::Failed;
}
