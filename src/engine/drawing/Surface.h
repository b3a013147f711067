#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct Bounds;

/// What the drawing sources share: the graphics context and the frame that is being drawn.
namespace Surface {
constexpr int bestQuality = 2;  // of those that the options offer

/// False before the window opened: nothing may call the graphics card.
bool IsOpen();
bool IsDrawnInSoftware();  // there is no graphics card
/// For each pixel, where smooth edges are wanted; 0: one. They take four times the memory and the time: in software
/// that is for small pictures, and for the levels of quality beyond the options'.
int SmoothingSamples(bool isSmall = false);
/// Pictures of the size of the screen, which stay from frame to frame. The window's own buffers would not: they change
/// places, and their contents may be lost.
enum class Picture {
  Frame,  // shown by Window::Present and saved by App::SaveFrame
  Below,  // what lies below a veil (FrameParts.h)
  Proof   // for tests: the last frame, as DrawProof makes it
};
/// Lets drawing go there.
void Begin(Picture picture);
/// Fits the frame to the screen. False: what was drawn is lost.
bool KeepFrame();
/// Until something is drawn there again, the picture takes no memory.
void Drop(Picture picture);
/// Grows as time goes by: what is kept and of another age is to be drawn anew. While a computer sleeps or shows another
/// console, some drivers lose what was drawn, and nothing tells of it.
std::uint64_t Age();
/// Brings a part of what lies below the veil into the frame.
void CopyBelow(const Bounds& part);
/// Draws the last frame again as if nothing were known of it. Only menus.
void DrawProof();
struct Pixels {
  int width, height;
  std::vector<std::uint8_t> rgba;  // lower row first
};
Pixels Read(Picture picture);
bool Save(Pixels pixels, const std::string& file);  // as PNG
/// Between the two, drawing goes to that picture with depth and, where they are wanted, smooth edges.
void BeginScene(Picture picture);
void EndScene(Picture picture, const Bounds& part);
/// Compiles a program; the sources leave out the version line. A fault ends in a log line and 0.
std::uint32_t MakeProgram(const char* name, const char* vertexSource, const char* fragmentSource);
}  // namespace Surface
