/*
 * Drives the client frame by frame for a test and turns what goes wrong into a failure. The
 * constructor listens to the log, then starts the client in a fresh folder; the destructor stops
 * it, deletes the folder and judges the lines gathered. Time passes only through Step, which the
 * waiting and touching methods call for their frames. Touches go from a path to an object, then to
 * a screen point, which is hit-tested before a press is fed in; the point is kept for the release.
 */
#include "support/Harness.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include "engine/base/Clock.h"
#include "engine/device/Window.h"
#include "engine/drawing/Camera.h"
#include "engine/layouts/LayoutFile.h"
#include "engine/objects/App.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Text.h"

namespace fs = std::filesystem;

namespace {
std::string NewFolder() {
  std::string path = (fs::temp_directory_path() / "client-test-XXXXXX").string();
  // mkdtemp writes the name it chose over the six X in place, so path names the real folder
  // afterwards.
  if (!mkdtemp(path.data())) throw std::runtime_error("no folder for the test: " + path);
  return path;
}

struct Shape {
  const char* ending;
  int width, height;
};
constexpr Shape otherShapes[] = {{".4x3", 1024, 768}, {".20x9", 1422, 640}};

/// Best fit makes a text as small as it takes, but on a phone nobody reads the smallest, and it stops at its limit.
void TellIfTooSmall(Text& text, const std::string& picture) {
  constexpr int legible = 14;
  const int least = text.MinSize(), most = text.MaxSize(), own = text.Size();
  const Vec2 room = text.object->Size();
  const bool isWrapped = text.Wraps() && text.GetText().find(' ') != std::string::npos;
  // Starts at 14, but within the text's own limits: 10 to 40 starts at 14, 10 to 12 at 12, 18 to
  // 40 at 18.
  int size = std::max(least, std::min(legible, most));
  text.SetBestFit(false, least, most);
  const auto fits = [&] {
    text.SetSize(size);
    // Width counts only where no line can break: a wrapping text without a blank is measured like
    // a single line.
    return text.PreferredHeight() <= room.y + 1 && (isWrapped || text.PreferredWidth() <= room.x + 1);
  };
  while (!fits() && size > 1) --size;
  // The text gets its own size and limits back, so that measuring does not alter later frames.
  text.SetSize(own);
  text.SetBestFit(true, least, most);
  // With limits 10 to 40, a text that fits only at 12 is told, since 12 is below 14. With 18 to
  // 40, one that fits at 16 is told too, as best fit stops at 18.
  if (size < std::min(legible, most) || size < least)
    std::printf("fits at size %d in %s: %s: %.80s\n", size, picture.c_str(), text.object->Path().c_str(),
                text.GetText().c_str());
}

void TellTextsThatDontFit(const std::string& picture) {
  constexpr float tolerance = 4;
  for (Text* text : FindAllInScenes<Text>()) {
    const Rect area = text->object->Area();
    if (text->BestFit() && !text->GetText().empty() && area.width > 0) TellIfTooSmall(*text, picture);
    if (text->GetText().empty() || text->BestFit() || area.width <= 0 || text->object->Get<ContentFitter>()) continue;
    // A wrapping text is too long only with a second line and more than 4 units of excess height:
    // in an area 30 high, 34 passes and 35 is told.
    const bool isTooLong = text->Wraps() ? text->LineCount(text->GetText(), area.width) > 1 &&
                                               text->PreferredHeight() > area.height + tolerance
                                         : text->PreferredWidth() > area.width + tolerance;
    if (isTooLong)
      std::printf("too long in %s: %s: %.80s\n", picture.c_str(), text->object->Path().c_str(),
                  text->GetText().c_str());
  }
}

std::string SavePicture(const std::string& name) {
  const fs::path file = fs::path(BUILD_FOLDER) / "pictures" / (name + ".png");
  fs::create_directories(file.parent_path());
  App::SkipDrawing(false);
  // Some widgets follow a new size of the screen some frames later.
  for (int frames = std::getenv("SHAPES") ? 3 : 0; frames > 0; --frames) App::Step(0);
  // Draws at least one frame, and more until no texture is still loading, so that the picture has
  // them all.
  do App::Step(0);
  while (Texture::AnyOnItsWay());
  App::SkipDrawing(true);
  if (!App::SaveFrame(file.string())) throw std::runtime_error("could not save " + file.string());
  if (std::getenv("SHAPES") || std::getenv("FIT")) TellTextsThatDontFit(name);
  return file.string();
}
}  // namespace

Harness::Harness(int width, int height) : home_(NewFolder()), width_(width), height_(height) {
  // The receiver captures this, so it has to be removed before the harness goes.
  receiver_ = Log::AddReceiver([this](const std::string& line, const std::string& stack, LogLevel level) {
    lines_.push_back({level == LogLevel::Exception ? line + "\n" + stack : line, level});
  });
  if (std::getenv("DRAW_FRAMES")) DrawFrames();  // see FrameProof.cpp
  // The 0 keeps a value that the environment already has.
  setenv("SDL_NO_SIGNAL_HANDLERS", "1", 0);      // Ctrl-C ends the test program, not just the test's game
  if (!StartApp()) {
    // No destructor runs after a constructor throws, so the receiver must go here.
    Log::RemoveReceiver(receiver_);
    throw std::runtime_error("the client does not start; see the log");
  }
}

bool Harness::StartApp() {
  App::Options options;
  options.headless = !std::getenv("WINDOW");
  options.quiet = true;
  options.width = width_;
  options.height = height_;
  options.home = home_;
  if (!App::Start(options)) return false;
  App::SkipDrawing(true);
  Clock::Advance(1);  // what the last test has shown is long gone
  return true;
}

// Folder, size and log receiver are kept, so errors from before the restart still count at the
// end.
void Harness::StartAgain() {
  App::Stop();
  if (!StartApp()) throw std::runtime_error("the client does not start again; see the log");
}

// The receiver outlives the client, so that errors logged while stopping count as well.
Harness::~Harness() {
  App::SkipDrawing(false);
  App::Stop();
  Log::RemoveReceiver(receiver_);
  std::error_code ignored;
  fs::remove_all(home_, ignored);
  for (const Line& line : lines_) {
    const bool fault = line.level != LogLevel::Log && line.level != LogLevel::Warning;
    if (fault && !line.expected) ADD_FAILURE() << "unexpected error in the log: " << line.text;
  }
}

void Harness::Step(float seconds) {
  App::SkipDrawing(!drawsFrames_);
  App::Step(seconds);
  App::SkipDrawing(true);
}

void Harness::Run(float seconds) {
  // Rounds up to whole frames: 0.04 s takes three, which last 0.05 s. Zero takes none.
  for (float time = 0; time < seconds; time += frame) Step();
}

// The condition is asked before the first frame and once more after the last, so one that holds
// already costs no frame.
bool Harness::RunUntil(const std::function<bool()>& holds, float seconds) {
  for (float time = 0; !holds(); time += frame) {
    if (time >= seconds) return false;
    Step();
  }
  return true;
}

Object* Harness::Open(std::string_view scene) {
  const SceneLoad load = Scenes::Load(scene);
  // The result may be ignored: a load that is still unfinished after the time limit leaves opened
  // null and ends in Missing.
  RunUntil([&] { return load.Done() || load.Failed(); });
  Scene* opened = load.Done() && !load.Failed() ? Scenes::Find(scene) : nullptr;
  if (!opened || opened->Roots().empty()) Missing(scene, "such scene");
  Step();  // first frame, layout, drawing
  return opened->Roots()[0];
}

Object* Harness::Show(std::string_view xml) {
  std::vector<LayoutFile::Problem> problems;
  // A layout file bears its root's name.
  const std::string_view root = xml.substr(0, xml.find('>'));
  // The search covers the root's tag only, so a child's name is not taken. In <Object name="Shop">
  // the match is at 8, the value starts at 14 and its quote is at 18, which leaves 4 letters.
  const std::size_t at = root.find("name=\"");
  const std::string name(at == root.npos ? "Test" : root.substr(at + 6, root.find('"', at + 6) - at - 6));
  const Ref<Object> built = LayoutFile::Build(xml, name, &problems);
  for (const LayoutFile::Problem& p : problems) ADD_FAILURE() << p.file << ":" << p.line << ": " << p.text;
  if (!built) Missing("the layout of the test", "root");
  Object* canvas = nullptr;
  if (!built->Get<Canvas>()) {
    canvas = Object::Create("TestCanvas");
    canvas->Add<Canvas>();
    canvas->Add<CanvasScaler>();
  }
  Object* shown = Object::Copy(built, canvas);
  // Only the copy stays in the scene; the built object was its template.
  Object::DestroyNow(built);
  Step();
  return shown;
}

void Harness::Missing(std::string_view path, const char* what) {
  throw std::runtime_error(std::string(path) + ": no " + what);
}

// Never returns null, as Missing throws. "Buttons/Send" looks for "Buttons" in all scenes, then
// for "Send" below that hit; start then becomes 13, past the size of 12, and the loop ends.
Object* Harness::At(std::string_view path) const {
  Object* at = nullptr;
  for (std::size_t start = 0; start <= path.size();) {
    const std::size_t end = std::min(path.find('/', start), path.size());
    const std::string_view name = path.substr(start, end - start);
    // What can be seen goes before hidden namesakes, such as the template of a row.
    Object* next = at ? at->Find(name, Search::ActiveOnly) : FindObject(name, Search::ActiveOnly);
    if (!next) next = at ? at->Find(name) : FindObject(name, Search::All);
    if (!next) Missing(path, ("element " + std::string(name)).c_str());
    at = next;
    start = end + 1;
  }
  return at;
}

const std::string& Harness::TextOf(std::string_view path) const {
  const Text* text = At(path)->Find<Text>();
  if (!text) Missing(path, "text");
  return text->GetText();
}

// On a canvas over the screen, world units are screen pixels already. Others go through their
// canvas's camera, or the main one if it has none.
Vec2 Harness::ScreenPoint(const Object* element) {
  const Vec3 world = element->ToWorld(Vec3(element->Area().Center()));
  const Canvas* canvas = Canvas::Above(element);
  if (canvas && canvas->GetMode() == Canvas::Mode::OverScreen) return world.XY();
  const Camera* camera = canvas && canvas->GetCamera() ? canvas->GetCamera() : Camera::Main();
  return camera ? camera->WorldToScreen(world).XY() : world.XY();
}

void Harness::PressAt(Object* touched) {
  const Ref<Object> element = touched;
  if (!element->ActiveInHierarchy()) throw std::runtime_error(element->Path() + " is hidden: nobody can touch it");
  Canvas::UpdateAll();
  pointer_ = ScreenPoint(element);
  if (Echo::IsAt(pointer_)) {  // who means it looks first
    // After a frame everything is checked anew, since the element may have moved or been hidden
    // meanwhile.
    Step();
    return PressAt(element);
  }
  const Object* hit = Pointers::HitAt(pointer_);
  // Decoration inside a widget lets the touch through to it.
  const bool hitsOwner = hit && element->IsBelow(hit) && hit->Get<Selectable>();
  if (!hit || (!hit->IsBelow(element) && !hitsOwner))
    throw std::runtime_error(element->Path() + " can't be touched: " + (hit ? hit->Path() + " is in front" : "no hit"));
  Input::FeedPointer(pointer_, true);
  Step();
}

void Harness::Press(std::string_view path) { PressAt(At(path)); }

// Lets go where the pointer is now, even if the element has moved or vanished since the press.
void Harness::Release() {
  Input::FeedPointer(pointer_, false);
  Step();
}

void Harness::Tap(Object* element) {
  PressAt(element);
  Release();
}

void Harness::Drag(std::string_view path, Vec2 by) {
  Press(path);
  const Vec2 from = pointer_;
  constexpr int steps = 8;
  for (int i = 1; i <= steps; ++i) {
    // Each point is reckoned from the start, so rounding does not add up: a drag by 80 goes 10, 20
    // and so on to exactly 80. Keeping pointer_ current makes Release let go at the end.
    pointer_ = from + by * (float(i) / steps);
    Input::FeedPointer(pointer_, true);
    Step();
  }
  Release();
}

// The pointer only hovers here: there is no hit test, and pointer_ stays as it was.
void Harness::Wheel(std::string_view path, float steps) {
  Input::FeedPointer(ScreenPoint(At(path)), false);
  Input::FeedWheel(steps);
  Step();
}

void Harness::Type(std::string_view text) {
  Input::FeedText(text);
  Step();
}

// Down and up get a frame each, so that the client sees both states.
void Harness::Type(Key key) {
  Input::FeedKey(key, true);
  Step();
  Input::FeedKey(key, false);
  Step();
}

std::string Harness::Picture(const std::string& name) {
  if (std::getenv("SHAPES")) {
    const int width = Window::Width(), height = Window::Height();
    for (const Shape& shape : otherShapes) {
      Window::Resize(shape.width, shape.height);
      SavePicture(name + shape.ending);
    }
    // The usual size returns before the plain picture is saved, and the test goes on with it.
    Window::Resize(width, height);
  }
  return SavePicture(name);
}

bool Harness::Logged(std::string_view part) {
  bool found = false;
  for (Line& line : lines_) {
    if (line.text.find(part) == std::string::npos) continue;
    // Goes on after the first match, as every matching line must be excused. Lines logged later
    // are not covered by this call.
    line.expected = found = true;
  }
  return found;
}
