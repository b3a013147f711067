/*
 * Keeps a picture in two textures, colours and depth, and copies both into another framebuffer
 * pixel by pixel. Begin makes the objects when first called, fits them to the screen, binds them
 * and clears them. Before Draw another framebuffer has to be bound, as reading textures that are
 * being drawn to is undefined in OpenGL.
 */
#include "engine/drawing/LandPicture.h"

#include <epoxy/gl.h>

#include "engine/device/Device.h"
#include "engine/drawing/Surface.h"

namespace {
// Vertices 0, 1 and 2 land at (-1, -1), (3, -1) and (-1, 3): one triangle that covers the whole
// screen, without any vertex data.
constexpr const char* landCorners = R"(
void main() { gl_Position = vec4(vec2(gl_VertexID & 1, gl_VertexID >> 1) * 4.0 - 1.0, 0.0, 1.0); }
)";
constexpr const char* landPixels = R"(
uniform sampler2D colors;
uniform sampler2D depth;
out vec4 result;
void main() {
  ivec2 at = ivec2(gl_FragCoord.xy);
  result = texelFetch(colors, at, 0);
  gl_FragDepth = texelFetch(depth, at, 0).r;
}
)";
}  // namespace

void LandPicture::Begin(Color background) {
  if (target_ == 0) {
    glGenFramebuffers(1, &target_);
    glGenTextures(1, &colors_);
    glGenTextures(1, &depth_);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, target_);
  if (width_ != Device::ScreenWidth() || height_ != Device::ScreenHeight()) {
    width_ = Device::ScreenWidth();
    height_ = Device::ScreenHeight();
    const auto fit = [this](std::uint32_t texture, GLint kept, GLenum format, GLenum type, GLenum place) {
      glBindTexture(GL_TEXTURE_2D, texture);
      glTexImage2D(GL_TEXTURE_2D, 0, kept, width_, height_, 0, format, type, nullptr);
      glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
      glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
      glFramebufferTexture2D(GL_FRAMEBUFFER, place, GL_TEXTURE_2D, texture, 0);
    };
    fit(colors_, GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE, GL_COLOR_ATTACHMENT0);
    fit(depth_, GL_DEPTH_COMPONENT24, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, GL_DEPTH_ATTACHMENT);
  }
  glViewport(0, 0, width_, height_);
  // Scissors and the depth mask limit glClear too, so both are set before it.
  glDisable(GL_SCISSOR_TEST);
  glDepthMask(GL_TRUE);
  glClearColor(background.r, background.g, background.b, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

void LandPicture::Draw() const {
  static const GLuint program = [] {
    const GLuint made = Surface::MakeProgram("land", landCorners, landPixels);
    glUseProgram(made);
    glUniform1i(glGetUniformLocation(made, "depth"), 1);
    return made;
  }();
  // A core profile draws nothing without a vertex array, even an empty one.
  static const GLuint corners = [] {
    GLuint made = 0;
    glGenVertexArrays(1, &made);
    return made;
  }();
  glUseProgram(program);
  glBindVertexArray(corners);
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D, depth_);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, colors_);
  glDisable(GL_BLEND);
  glDisable(GL_CULL_FACE);
  // Depth is only written while the test is on, so it is enabled with a comparison that lets
  // everything pass.
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_ALWAYS);
  glDepthMask(GL_TRUE);
  glDrawArrays(GL_TRIANGLES, 0, 3);
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D, 0);
  glActiveTexture(GL_TEXTURE0);
}
