#pragma once

#include <cstdint>

#include "engine/Math.h"

/// What the drawing sources share: the graphics context and the frame that is being drawn.
namespace Surface {
/// False before the window opened: nothing may call the graphics card.
bool IsOpen();
/// The picture of this frame, in the size of the screen. Shown by Window::Present and saved by App::SaveFrame.
std::uint32_t FrameTarget();
/// A second picture of that size, kept from frame to frame, and how a part of it gets into the frame.
std::uint32_t KeptTarget();
void CopyKept(Rect part);
/// Between the two, drawing goes to a picture with depth and smooth edges, which then becomes the frame.
void BeginScene();
void EndScene();
/// Compiles a program; the sources leave out the version line. A fault ends in a log line and 0.
std::uint32_t MakeProgram(const char* name, const char* vertexSource, const char* fragmentSource);
}  // namespace Surface
