#include "boot/Opening.h"

namespace {
// The start-up road takes this place with its first scene.
constexpr const char* firstScene = "Gallery";
}  // namespace

Opening::Opening(const Request& request) {
  const std::string& scene = request.alone.empty() ? firstScene : request.alone;
  // What still has no screens or servers behind it must not look as if it had worked.
  if (!request.screen.empty())
    fault_ =
        "cannot open \"" + request.screen + "\": the road from the start to the lobby is not built yet (try --alone)";
  else if (!request.host.empty())
    fault_ = "cannot use the servers at \"" + request.host + "\": nothing connects to servers yet";
  else if (!request.data.empty())
    fault_ = "cannot hand over data: no screen takes any yet";
  else if (!Scenes::Exists(scene))
    fault_ = "there is no layout \"" + scene + "\"";
  else
    load_ = Scenes::Load(scene);
}

Opening::State Opening::Now() const {
  if (!fault_.empty() || load_.Failed()) return State::Failed;
  return load_.Done() ? State::Done : State::Underway;
}
