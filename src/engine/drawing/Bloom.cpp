/*
 * Adds a glow to the picture that is bound. AddGlow copies the picture into a texture, lets OpenGL
 * make its smaller levels as blurred copies, and adds what exceeds the threshold back over the
 * whole screen. Apply and Rehearse share this path and its program, texture and vertex array,
 * which are made on first use.
 */
#include "engine/drawing/Bloom.h"

#include <epoxy/gl.h>

#include "engine/device/Device.h"
#include "engine/drawing/Surface.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(Bloom);

namespace {
// One triangle that covers the screen without any vertex data: vertices 0, 1 and 2 land at (-1,
// -1), (3, -1) and (-1, 3).
constexpr const char* bloomCorners = R"(
out vec2 at;
void main() {
  at = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
  gl_Position = vec4(at * 2.0 - 1.0, 0.0, 1.0);
}
)";
// The smaller levels of the picture are its blurred copies.
constexpr const char* bloomGlow = R"(
uniform sampler2D picture;
uniform float threshold;
uniform float intensity;
in vec2 at;
out vec4 result;
void main() {
  vec3 blurred = (textureLod(picture, at, 3.0).rgb + textureLod(picture, at, 4.0).rgb) * 0.5;
  result = vec4(max(blurred - threshold, 0.0) * intensity, 0.0);
}
)";
}  // namespace

void Bloom::Describe(Fields& f) { FIELDS(f, threshold, intensity); }

/// Copies the picture that is bound into a texture that stays from frame to frame, and binds that.
static void TakeBlurredCopy() {
  constexpr int mostBlurred = 4;
  static GLuint picture = 0;
  static int width = 0, height = 0;
  if (picture == 0) glGenTextures(1, &picture);
  glBindTexture(GL_TEXTURE_2D, picture);
  if (width != Device::ScreenWidth() || height != Device::ScreenHeight()) {
    width = Device::ScreenWidth();
    height = Device::ScreenHeight();
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    // The shader reads levels 3 and 4, so smaller ones need not be made.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, mostBlurred);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  }
  glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, width, height);
  glGenerateMipmap(GL_TEXTURE_2D);
}

static void AddGlow(float threshold, float intensity) {
  static const GLuint program = Surface::MakeProgram("bloom", bloomCorners, bloomGlow);
  static GLuint corners = 0;
  // The core profile draws nothing without a bound vertex array, even an empty one.
  if (corners == 0) glGenVertexArrays(1, &corners);
  TakeBlurredCopy();
  glUseProgram(program);
  glUniform1f(glGetUniformLocation(program, "threshold"), threshold);
  glUniform1f(glGetUniformLocation(program, "intensity"), intensity);
  glDisable(GL_DEPTH_TEST);
  glEnable(GL_BLEND);
  // Plain addition: a blurred 0.9 with threshold 0.75 and intensity 0.6 adds 0.09.
  glBlendFunc(GL_ONE, GL_ONE);
  glBindVertexArray(corners);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

void Bloom::Apply() const { AddGlow(threshold, intensity); }
// Intensity 0 adds black.
void Bloom::Rehearse() { AddGlow(1, 0); }
