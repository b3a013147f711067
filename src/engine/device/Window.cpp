/*
 * Keeps one SDL window with its OpenGL context, the off-screen pictures that drawing goes to, and
 * the way from SDL's events to Input, Life and Device. Open makes or shows the window; while it is
 * shown, the pump drains the events in the input phase. Surface::Begin binds a picture, and a
 * camera's scene goes between BeginScene and EndScene, through a multisampled buffer when
 * smoothing is on. Present copies the Frame picture to the window and swaps. They share width and
 * height, which count pixels once Open is done.
 */
#include "engine/device/Window.h"

#include <SDL.h>
#include <SDL_image.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <string>
#include <utility>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/base/Bounds.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/drawing/Surface.h"
#include "engine/objects/Life.h"

namespace {
constexpr int virtualWidth = 1138, virtualHeight = 640;

// The context outlives Close: textures and meshes stay good when the application starts again in the same process.
SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool headless = true, shown = false, minimized = false, isExposed = false;
int width = virtualWidth, height = virtualHeight;
// Neither 0 nor 1, so the first Present sets the interval whichever of them is wanted.
int swapInterval = -1;

// A colour texture and the framebuffer that draws into it. Both are 0 until the first Fit. The
// depth is only borrowed from sceneDepth, which all pictures share.
struct Target {
  std::uint32_t buffer = 0, texture = 0;
  int pixelsWide = 0, pixelsHigh = 0;
  bool hasDepth = false;

  /// Of another size it would cut off the rest, with other samples nothing could be drawn.
  void LeaveDepth() {
    if (!std::exchange(hasDepth, false)) return;
    glBindFramebuffer(GL_FRAMEBUFFER, buffer);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, 0);
  }
  /// False when it is another picture than before.
  bool Fit() {
    if (buffer != 0 && pixelsWide == width && pixelsHigh == height) return true;
    if (buffer == 0) {
      glGenFramebuffers(1, &buffer);
      glGenTextures(1, &texture);
    }
    pixelsWide = width;
    pixelsHigh = height;
    // The shared depth may have another size than the new texture, so it goes first; BeginScene
    // attaches it again when it is needed.
    LeaveDepth();
    glBindTexture(GL_TEXTURE_2D, texture);
    // Null allocates without filling: the old pixels are gone, which the false below tells the
    // caller.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glBindFramebuffer(GL_FRAMEBUFFER, buffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    return false;
  }
};
Target targets[3];
Target& TargetOf(Surface::Picture picture) { return targets[static_cast<int>(picture)]; }

// What cameras see has depth. For smooth edges it is drawn with several samples a pixel, apart from the picture that it
// is meant for.
std::uint32_t sceneTarget = 0, sceneColors = 0, sceneDepth = 0;
// No real count is -1, so the first FitScene goes through even when no samples are wanted.
int sceneWidth = 0, sceneHeight = 0, sceneSamples = -1;

void FitScene() {
  const int samples = Device::QualityLevel() >= Surface::bestQuality ? Surface::SmoothingSamples() : 0;
  // The buffers are renewed only when the size or the samples differ, for instance when a lower
  // quality turns 4 samples into 0.
  if (sceneWidth == width && sceneHeight == height && sceneSamples == samples) return;
  if (sceneTarget == 0) {
    glGenFramebuffers(1, &sceneTarget);
    glGenRenderbuffers(1, &sceneColors);
    glGenRenderbuffers(1, &sceneDepth);
  }
  sceneWidth = width;
  sceneHeight = height;
  sceneSamples = samples;
  const auto fit = [&](std::uint32_t buffer, GLenum format) {
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
  };
  // The depth buffer is about to change its size or samples, so no picture may keep it attached.
  for (Target& target : targets) target.LeaveDepth();
  fit(sceneDepth, GL_DEPTH_COMPONENT24);
  // Without samples the scene is drawn straight into the picture's own texture, with sceneDepth
  // attached, and sceneTarget is not used.
  if (samples == 0) return;
  fit(sceneColors, GL_RGBA8);
  glBindFramebuffer(GL_FRAMEBUFFER, sceneTarget);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, sceneColors);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, sceneDepth);
}

bool MakeContext(const App::Options& options) {
  // SDL chooses its driver during SDL_InitSubSystem, so this hint must be set before it.
  if (options.headless) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str());  // for the desktop's mixer, and for its list of windows
  // The last 0 leaves a value alone that the environment already has.
  SDL_setenv("SDL_VIDEO_X11_WMCLASS", options.title.c_str(), 0);
  // Else some desktops stop composing all their windows while this one is open, and its pictures are torn.
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else a composed sentence comes in pieces of ten signs
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    Log::Error(std::string("No display: ") + SDL_GetError());
    return false;
  }
  // Without a display SDL falls back to a surface that nobody sees.
  if (const std::string driver = SDL_GetCurrentVideoDriver(); !options.headless && driver == "offscreen") {
    Log::Error("No display to open a window on");
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
  }
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
  // The window only receives finished colours from Copy, so it needs no depth of its own.
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  const Uint32 flags = SDL_WINDOW_OPENGL | (options.headless ? 0 : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  window =
      SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
  if (window) context = SDL_GL_CreateContext(window);
  if (!context) {
    Log::Error(std::string("No OpenGL 3.3: ") + SDL_GetError());
    if (window) SDL_DestroyWindow(window);
    // Left null, so that the next Open tries to make a window again.
    window = nullptr;
    return false;
  }
  return true;
}

/// Gives the window the wanted size, made smaller in its proportions until it has room on its display, and centres it.
void FitOnDisplay() {
  SDL_Rect room;
  // A display that SDL cannot tell is -1 and becomes the first one. Headless, or without known
  // bounds, the wanted size stands.
  if (headless || SDL_GetDisplayUsableBounds(std::max(0, SDL_GetWindowDisplayIndex(window)), &room) != 0)
    return SDL_SetWindowSize(window, width, height);
  int top = 0, left = 0, bottom = 0, right = 0;  // its frame, which is known once it shows
  SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
  room = {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
  // The 1 keeps a window from growing. For 1280 by 720 in a room of 1200 by 700 the ratios are
  // 0.9375 and 0.972; the smaller one wins and gives 1200 by 675.
  const float fit = std::min({1.0f, float(room.w) / float(width), float(room.h) / float(height)});
  width = RoundToInt(float(width) * fit);
  height = RoundToInt(float(height) * fit);
  SDL_SetWindowSize(window, width, height);
  SDL_SetWindowPosition(window, room.x + (room.w - width) / 2, room.y + (room.h - height) / 2);
}

/// Points of the window in pixels of the screen, which count from the lower left.
Vec2 ToScreen(float x, float y) {
  // Events count in the window's points from the top left, drawing in pixels from the lower left.
  // With a window of 1280 by 720 points and 2560 by 1440 pixels, the point (100, 50) becomes (200,
  // 1340).
  int windowWidth = width, windowHeight = height;
  if (!headless) SDL_GetWindowSize(window, &windowWidth, &windowHeight);  // the hidden window keeps its first size
  // A window without any extent would make the divisions below fail.
  if (windowWidth <= 0 || windowHeight <= 0) return {};
  return {x * static_cast<float>(width) / static_cast<float>(windowWidth),
          static_cast<float>(height) - y * static_cast<float>(height) / static_cast<float>(windowHeight)};
}

struct KeyPair {
  SDL_Keycode code;
  Key key;
};
// Several codes may stand for one key, such as both Shift keys. Each code is here once, so an
// event finds at most one pair.
constexpr KeyPair keys[] = {{SDLK_ESCAPE, Key::Escape},
                            {SDLK_AC_BACK, Key::Escape},
                            {SDLK_BACKQUOTE, Key::BackQuote},
                            {SDLK_RETURN, Key::Enter},
                            {SDLK_KP_ENTER, Key::Enter},
                            {SDLK_BACKSPACE, Key::Backspace},
                            {SDLK_DELETE, Key::Delete},
                            {SDLK_LEFT, Key::Left},
                            {SDLK_RIGHT, Key::Right},
                            {SDLK_UP, Key::Up},
                            {SDLK_DOWN, Key::Down},
                            {SDLK_HOME, Key::Home},
                            {SDLK_END, Key::End},
                            {SDLK_TAB, Key::Tab},
                            {SDLK_SPACE, Key::Space},
                            {SDLK_a, Key::A},
                            {SDLK_c, Key::C},
                            {SDLK_r, Key::R},
                            {SDLK_v, Key::V},
                            {SDLK_x, Key::X},
                            {SDLK_LSHIFT, Key::Shift},
                            {SDLK_RSHIFT, Key::Shift},
                            {SDLK_LCTRL, Key::Control},
                            {SDLK_RCTRL, Key::Control}};

void OnWindowEvent(const SDL_WindowEvent& event) {
  switch (event.event) {
    // Pixels, which can be more than the window's points. The pictures follow when Fit next
    // compares their size.
    case SDL_WINDOWEVENT_SIZE_CHANGED: SDL_GL_GetDrawableSize(window, &width, &height); break;
    // The window has lost what it showed; the next Present then copies the whole frame, even when
    // nothing has changed.
    case SDL_WINDOWEVENT_EXPOSED: isExposed = true; break;
    case SDL_WINDOWEVENT_MINIMIZED:
      minimized = true;
      Device::SetPaused(true);
      break;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
      minimized = false;
      Device::SetPaused(false);
      break;
    case SDL_WINDOWEVENT_FOCUS_GAINED: Life::ApplicationFocus(true); break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
      Input::FeedFocusLost();
      Life::ApplicationFocus(false);
      break;
    default: break;
  }
}

void OnEvent(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT: App::Quit(); break;
    case SDL_APP_WILLENTERBACKGROUND: Device::SetPaused(true); break;
    case SDL_APP_DIDENTERFOREGROUND: Device::SetPaused(false); break;
    case SDL_WINDOWEVENT: OnWindowEvent(event.window); break;
    case SDL_MOUSEMOTION:
      // Fingers come as touches of their own.
      if (event.motion.which != SDL_TOUCH_MOUSEID)
        Input::FeedPointer(ToScreen(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y)),
                           (event.motion.state & SDL_BUTTON_LMASK) != 0);
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT)
        Input::FeedPointer(ToScreen(static_cast<float>(event.button.x), static_cast<float>(event.button.y)),
                           event.type == SDL_MOUSEBUTTONDOWN);
      break;
    case SDL_MOUSEWHEEL: Input::FeedWheel(event.wheel.preciseY); break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      // SDL gives fingers from 0 to 1, counted from the top. At a height of 720 pixels a finger at
      // 0.25 lands at 540 from the bottom.
      Input::FeedTouch(
          static_cast<int>(event.tfinger.fingerId),
          {event.tfinger.x * static_cast<float>(width), (1 - event.tfinger.y) * static_cast<float>(height)},
          event.type != SDL_FINGERUP);
      break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      for (const KeyPair& pair : keys)
        if (pair.code == event.key.keysym.sym) Input::FeedKey(pair.key, event.type == SDL_KEYDOWN);
      // On many keyboards the key left of the 1 bears another sign.
      if (event.key.keysym.scancode == SDL_SCANCODE_GRAVE && event.key.keysym.sym != SDLK_BACKQUOTE)
        Input::FeedKey(Key::BackQuote, event.type == SDL_KEYDOWN);
      break;
    case SDL_TEXTINPUT: Input::FeedText(event.text.text); break;
    case SDL_TEXTEDITING: Input::FeedComposing(event.edit.text); break;
    case SDL_TEXTEDITING_EXT:
      Input::FeedComposing(event.editExt.text);
      // This event hands its text over to the receiver, whereas the two above carry theirs within
      // the event.
      SDL_free(event.editExt.text);
      break;
    default: break;
  }
}

/// Switches the system's input method on beside the field that is being written in, and off again.
void FollowTextField() {
  if (!Input::TextWanted()) {
    if (SDL_IsTextInputActive()) SDL_StopTextInput();
    return;
  }
  int windowHeight = 0;
  SDL_GetWindowSize(window, nullptr, &windowHeight);
  // The way back from ToScreen, from pixels to points. With 720 points for 1440 pixels this is
  // 0.5, and a field whose top is at 400 pixels begins 720 - 200 = 520 points from the window's
  // top.
  const float points = static_cast<float>(windowHeight) / static_cast<float>(height);
  const Rect area = Input::TextArea();
  const SDL_Rect beside{RoundToInt(area.x * points), windowHeight - RoundToInt(area.Top() * points),
                        RoundToInt(area.width * points), RoundToInt(area.height * points)};
  // Set before the input starts, so that the input method opens in the right place, and again in
  // each later pass, so that it follows a field that moves.
  SDL_SetTextInputRect(&beside);
  if (!SDL_IsTextInputActive()) SDL_StartTextInput();
}

/// Before the phase's other work, which makes this frame's input of what was fed.
const AtPhase pump(Phase::Input, -100, [] {
  // Close hides the window but does not destroy it, so this flag and not the pointer tells whether
  // to listen.
  if (!shown) return;
  FollowTextField();
  SDL_Event event;
  while (SDL_PollEvent(&event)) OnEvent(event);
  // Minimised the game stands still, as on a phone; it wakes up by the event that brings it back.
  while (!headless && minimized && !App::Quitting() && SDL_WaitEvent(&event)) OnEvent(event);
});
}  // namespace

// Stays true after Close, since the context is kept for the next start.
bool Surface::IsOpen() { return context != nullptr; }

// Asks the driver once and keeps the answer for the life of the process. The first call therefore
// needs a current context.
bool Surface::IsDrawnInSoftware() {
  static const bool is = [] {
    const auto* const renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return renderer && (std::strstr(renderer, "llvmpipe") || std::strstr(renderer, "softpipe"));
  }();
  return is;
}

// At most 4 samples, or fewer where the driver has fewer: a limit of 8 gives 4, a limit of 2 gives
// 2. Drawing in software goes without them, unless the picture is small or the quality is set
// above bestQuality.
int Surface::SmoothingSamples(bool isSmall) {
  if (IsDrawnInSoftware() && !isSmall && Device::QualityLevel() <= bestQuality) return 0;
  int most = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  return std::min(4, most);
}

// True when the pixels of the last frame are still there; false when the picture is new or has
// another size, and its content is undefined.
bool Surface::KeepFrame() { return TargetOf(Picture::Frame).Fit(); }

// The number of the current stretch of two seconds: a stopwatch at 5 gives 2. Headless and in
// software it stays 0, so there it never changes.
std::uint64_t Surface::Age() {
  constexpr double lifetime = 2;  // seconds
  return headless || IsDrawnInSoftware() ? 0 : static_cast<std::uint64_t>(Clock::Stopwatch() / lifetime);
}

void Surface::Drop(Picture picture) {
  Target& target = TargetOf(picture);
  if (target.buffer == 0) return;
  glDeleteFramebuffers(1, &target.buffer);
  glDeleteTextures(1, &target.texture);
  // Back to zeros, so that a later Fit makes new names instead of using the deleted ones. The
  // shared depth buffer lives on.
  target = {};
}

void Surface::Begin(Picture picture) {
  Target& target = TargetOf(picture);
  target.Fit();
  // Needed although Fit binds too, because Fit returns early when the size is right.
  glBindFramebuffer(GL_FRAMEBUFFER, target.buffer);
  glViewport(0, 0, width, height);
}

// Copies colours only, to the same place in the other buffer; buffer 0 is the window. The two
// rectangles are equal, as a copy from several samples to one demands. Afterwards reading and
// drawing are bound to different buffers, so whoever draws next must bind its own.
static void Copy(std::uint32_t from, std::uint32_t to, const Bounds& part) {
  const int left = ToInt(part.left), bottom = ToInt(part.bottom), right = ToInt(part.right), top = ToInt(part.top);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
  glBlitFramebuffer(left, bottom, right, top, left, bottom, right, top, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// Fits neither picture, so both must have been begun at the present size: a buffer of 0 would mean
// the window.
void Surface::CopyBelow(const Bounds& part) {
  Copy(TargetOf(Picture::Below).buffer, TargetOf(Picture::Frame).buffer, part);
}

// Gives the rows from the bottom up, as OpenGL does, in the size that the picture had when it was
// last fitted.
Surface::Pixels Surface::Read(Picture picture) {
  const Target& target = TargetOf(picture);
  Pixels read{target.pixelsWide, target.pixelsHigh, {}};
  read.rgba.resize(std::size_t(read.width) * read.height * 4);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, target.buffer);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, read.width, read.height, GL_RGBA, GL_UNSIGNED_BYTE, read.rgba.data());
  // Bytes 3, 7, 11 and so on are alpha. What blending left there would make the result partly
  // transparent.
  for (std::size_t alpha = 3; alpha < read.rgba.size(); alpha += 4) read.rgba[alpha] = 255;
  return read;
}

void Surface::BeginScene(Picture picture) {
  // Comes first, since it settles sceneSamples and may take the depth away from the pictures. The
  // picture itself is not fitted here, so Begin or KeepFrame must have done that.
  FitScene();
  Target& target = TargetOf(picture);
  const bool isSmooth = sceneSamples > 0;
  glBindFramebuffer(GL_FRAMEBUFFER, isSmooth ? sceneTarget : target.buffer);
  glViewport(0, 0, width, height);
  // A plain picture needs the shared depth and a smooth one must be without it. When that already
  // holds, the binding above is final.
  if (target.hasDepth == !isSmooth) return;
  target.hasDepth = !isSmooth;
  glBindFramebuffer(GL_FRAMEBUFFER, target.buffer);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, isSmooth ? 0 : sceneDepth);
  if (isSmooth) glBindFramebuffer(GL_FRAMEBUFFER, sceneTarget);
}

void Surface::EndScene(Picture picture, const Bounds& part) {
  // Merges the samples of each pixel into one colour. Without samples the scene is in the picture
  // already.
  if (sceneSamples > 0) Copy(sceneTarget, TargetOf(picture).buffer, part);
  glBindFramebuffer(GL_FRAMEBUFFER, TargetOf(picture).buffer);
}

// Puts the version line before both sources, which therefore must not bring their own. Gives 0
// when the program cannot be linked, with the reason in the log.
std::uint32_t Surface::MakeProgram(const char* name, const char* vertexSource, const char* fragmentSource) {
  const auto compile = [&](GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    const char* parts[] = {"#version 330 core\n", source};
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
      char text[2000] = "";
      glGetShaderInfoLog(shader, sizeof text, nullptr, text);
      // Only logged: the broken shader is attached all the same, and linking then fails and leads
      // to the 0 below.
      Log::Error(std::string("Shader ") + name + ": " + text);
    }
    return shader;
  };
  const GLuint program = glCreateProgram();
  for (const GLuint shader : {compile(GL_VERTEX_SHADER, vertexSource), compile(GL_FRAGMENT_SHADER, fragmentSource)}) {
    glAttachShader(program, shader);
    // An attached shader is only marked here; it goes when its program is deleted.
    glDeleteShader(shader);
  }
  glLinkProgram(program);
  GLint good = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &good);
  if (good) return program;
  char text[2000] = "";
  glGetProgramInfoLog(program, sizeof text, nullptr, text);
  Log::Error(std::string("Shader ") + name + ": " + text);
  glDeleteProgram(program);
  return 0;
}

bool Window::Open(const App::Options& options) {
  headless = options.headless;
  // Sizes that are not positive mean the default. They are set before MakeContext, which creates
  // the window with them.
  width = options.width > 0 ? options.width : headless ? virtualWidth : 1280;
  height = options.height > 0 ? options.height : headless ? virtualHeight : 720;
  minimized = false;
  Texture::LetFramesWait(headless);
  if (!window && !MakeContext(options)) return false;
  FitOnDisplay();  // the window may be that of an earlier start
  if (!headless) {
    SDL_SetWindowMinimumSize(window, 640, 360);
    SDL_ShowWindow(window);
    // Lets SDL learn which size the desktop really gave before it is asked for below. The events
    // stay queued for the pump.
    SDL_PumpEvents();
    int givenWidth = 0, givenHeight = 0;
    SDL_GetWindowSize(window, &givenWidth, &givenHeight);
    // Now with its frame, unless the desktop has a size of its own for it: SDL would take ours for the real one.
    if (givenWidth == width && givenHeight == height) FitOnDisplay();
    // From here on the size is in pixels: 1280 by 720 points may become 2560 by 1440.
    SDL_GL_GetDrawableSize(window, &width, &height);
  }
  SDL_StopTextInput();  // until a field asks for it
  shown = true;
  return true;
}

void Window::Close() {
  if (!shown) return;
  shown = false;
  if (!headless) SDL_HideWindow(window);
  Input::Reset();
  // While closed, Width and Height give the virtual size and not that of the last window.
  width = virtualWidth;
  height = virtualHeight;
}

int Window::Width() { return width; }
int Window::Height() { return height; }
bool Window::IsHeadless() { return headless; }

void Window::Resize(int newWidth, int newHeight) {
  if (newWidth <= 0 || newHeight <= 0) return;
  width = newWidth;
  height = newHeight;
  // The wanted size counts in points for a visible window and is then replaced by its pixels.
  // Headless, the numbers alone change, and the pictures follow them.
  if (window && !headless) {
    FitOnDisplay();
    SDL_GL_GetDrawableSize(window, &width, &height);
  }
}

bool Window::IsFullScreen() {
  // The desktop flag includes the bit of real full screen, so either kind counts.
  return window && !headless && (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN_DESKTOP) != 0;
}

void Window::SetFullScreen(bool on) {
  if (window && !headless && on != IsFullScreen())
    SDL_SetWindowFullscreen(window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

void Window::SetIcon(const std::string& pictureFile) {
  if (!window || headless) return;
  SDL_Surface* icon = IMG_Load(pictureFile.c_str());
  // SDL copies the picture, so it can be freed at once; freeing null does nothing.
  if (icon) SDL_SetWindowIcon(window, icon);
  SDL_FreeSurface(icon);
}

namespace {
/// Without a graphics card a window mostly gets a copy of what was drawn, and the drawing stays. Then only what has
/// changed must be brought there, which spares a third of the work of a quiet screen. No system tells of it: it is seen
/// by a pixel that one frame changes.
class ShownBuffer {
 public:
  // False while still unknown, so whole frames are copied until the test has proved that the
  // drawing stays.
  bool Stays() const { return stays_ == Yes; }
  void BeforeSwap(const Bounds& changed) {
    isAsked_ = stays_ == Unknown && Surface::IsDrawnInSoftware();
    if (!isAsked_) return;
    x_ = ToInt((changed.left + changed.right) / 2);
    y_ = ToInt((changed.bottom + changed.top) / 2);
    wanted_ = Pixel(TargetOf(Surface::Picture::Frame).buffer);
    // The pixel proves something only if the window shows another colour before the copy. If both
    // are equal, the question stays open for a later frame.
    isAsked_ = wanted_ != Pixel(0);
  }
  void AfterSwap() {
    // The new colour still there after the swap means that the buffer was copied; the old one
    // means that buffers were exchanged.
    if (isAsked_) stays_ = Pixel(0) == wanted_ ? Yes : No;
  }

 private:
  std::uint32_t Pixel(std::uint32_t buffer) const {
    std::uint32_t rgba = 0;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, buffer);
    glReadPixels(x_, y_, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &rgba);
    // Alpha is left out, since a window without it reads as opaque whatever the picture holds.
    return rgba & 0xffffff;
  }
  enum { Unknown, Yes, No } stays_ = Unknown;
  bool isAsked_ = false;
  int x_ = 0, y_ = 0;
  std::uint32_t wanted_ = 0;
};
ShownBuffer shownBuffer;
}  // namespace

void Window::Present(const std::vector<Bounds>& changed) {
  if (!shown || headless || (changed.empty() && !isExposed)) return;
  // Told to SDL only when it changes. A count of 2 or more is treated as 1.
  if (const int wanted = App::VSyncCount() > 0 ? 1 : 0; wanted != swapInterval) {
    swapInterval = wanted;
    SDL_GL_SetSwapInterval(wanted);
  }
  static int shownWidth = 0, shownHeight = 0;
  const bool fits = shownWidth == width && shownHeight == height;
  shownWidth = width;
  shownHeight = height;
  const Bounds whole{0, 0, static_cast<float>(width), static_cast<float>(height)};
  // Must come before the copy, which would overwrite the old pixel that the test compares with.
  if (!changed.empty()) shownBuffer.BeforeSwap(changed.front());
  // The exchange stands first so that the flag is cleared in any case. A window that was exposed,
  // resized or not proved to keep its drawing gets the whole frame; otherwise the changed parts
  // are enough.
  if (std::exchange(isExposed, false) || !fits || !shownBuffer.Stays())
    Copy(TargetOf(Surface::Picture::Frame).buffer, 0, whole);
  else
    for (const Bounds& part : changed) Copy(TargetOf(Surface::Picture::Frame).buffer, 0, part);
  SDL_GL_SwapWindow(window);
  if (!changed.empty()) shownBuffer.AfterSwap();
}
