/*
 * Draws a model into a texture off the screen, and does so again only when the caller's number for
 * its looks, the surface's age or the size has changed. SetSize merely notes a new size; the next
 * Begin makes the buffers fit and clears them. Where Begin returns true, the caller draws with the
 * matrix from Look and then calls End, which brings smoothed samples into the picture. Neither
 * Begin nor End puts back the framebuffer or viewport that was set before.
 */
#include "engine/drawing/ModelTarget.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <limits>
#include <numbers>

#include "engine/drawing/Rendering.h"
#include "engine/drawing/Surface.h"
#include "engine/objects/Object.h"

namespace {
constexpr float fieldOfView = 25;
}

ModelTarget::ModelTarget() {
  Texture* texture = new Texture;
  texture->kind_ = Texture::Kind::Drawn;
  texture->hasAlpha_ = true;
  texture->SetName("model");
  picture = texture;
}

ModelTarget::~ModelTarget() {
  // Begin makes all these objects together, so one zero name means that there are none. The
  // texture is left to `picture`, which others may still hold.
  if (drawTarget_ == 0 || !Surface::IsOpen()) return;
  glDeleteFramebuffers(1, &drawTarget_);
  glDeleteFramebuffers(1, &pictureTarget_);
  glDeleteRenderbuffers(2, buffers_);
}

void ModelTarget::SetSize(int width, int height) {
  constexpr int most = 1024;
  width = std::clamp(width, 0, most);
  height = std::clamp(height, 0, most);
  if (width == width_ && height == height_) return;
  width_ = width;
  height_ = height;
  fits_ = false;
}

// With samples, colour and depth go to drawTarget_ and End resolves them. Without, drawing goes
// straight into the picture's texture, and only depth needs a buffer.
void ModelTarget::FitBuffers() {
  constexpr int small = 640 * 640;
  const int samples = Surface::SmoothingSamples(width_ * height_ <= small);
  isSmooth_ = samples > 0;
  glBindFramebuffer(GL_FRAMEBUFFER, isSmooth_ ? drawTarget_ : pictureTarget_);
  const auto attach = [&](GLuint buffer, GLenum format, GLenum place) {
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width_, height_);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
  };
  if (isSmooth_) attach(buffers_[0], GL_RGBA8, GL_COLOR_ATTACHMENT0);
  attach(buffers_[1], GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
}

bool ModelTarget::IsWanted() const { return Surface::IsOpen() && width_ > 0 && height_ > 0 && picture; }

bool ModelTarget::Begin(std::uint64_t looks) {
  looks += Surface::Age();
  if (!IsWanted() || (fits_ && looks == looks_)) return false;
  // Noted before anything is drawn: a caller that gets true has to draw, as the next call with the
  // same looks returns false.
  looks_ = looks;
  if (!fits_) {
    fits_ = true;
    if (drawTarget_ == 0) {
      glGenFramebuffers(1, &drawTarget_);
      glGenFramebuffers(1, &pictureTarget_);
      glGenRenderbuffers(2, buffers_);
      glGenTextures(1, &picture->handle_);
    }
    glBindTexture(GL_TEXTURE_2D, picture->handle_);
    // New storage has undefined content, so a new size is drawn whatever the looks. It has no
    // smaller levels either, and the default filter, which wants them, would leave the texture
    // incomplete.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    picture->width_ = width_;
    picture->height_ = height_;
    glBindFramebuffer(GL_FRAMEBUFFER, pictureTarget_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture->handle_, 0);
    // A depth buffer still attached here could get several samples in FitBuffers. Beside the
    // texture's single one, that would make this framebuffer incomplete and the blit in End fail.
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, 0);  // of the last size
    FitBuffers();
  }
  glBindFramebuffer(GL_FRAMEBUFFER, isSmooth_ ? drawTarget_ : pictureTarget_);
  glViewport(0, 0, width_, height_);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  return true;
}

void ModelTarget::End() {
  if (isSmooth_) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, drawTarget_);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, pictureTarget_);
    glBlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  }
  // A software renderer keeps a work list for each picture that was ever under way at the same time, and with it the
  // textures that it last drew.
  if (Surface::IsDrawnInSoftware()) glFinish();
}

ModelTarget::Place ModelTarget::Look(const Object& model, Vec3 offset) {
  if (!framed_) {
    framed_ = true;
    constexpr float far = std::numeric_limits<float>::max();
    Vec3 low{far, far, far}, high{-far, -far, -far};
    const auto add = [&](Vec3 p) {
      low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
      high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
    };
    for (const Renderer* renderer : model.FindAll<Renderer>(Search::ActiveOnly)) {
      if (const auto* mesh = dynamic_cast<const MeshRenderer*>(renderer); mesh && mesh->mesh) {
        for (const Mesh::Vertex& vertex : mesh->mesh->vertices) add(renderer->object->ToWorld(vertex.position));
      } else if (const auto* sprite = dynamic_cast<const SpriteRenderer*>(renderer); sprite && sprite->sprite) {
        const Vec2 half = sprite->sprite->Size() / (2 * std::max(sprite->pixelsPerUnit, 0.001f));
        add(renderer->object->ToWorld(Vec3(half)));
        add(renderer->object->ToWorld(Vec3(-half)));
      }
    }
    // Nothing was added, so the box is still inside out. It shrinks to the model's position, and
    // reach_ becomes 0.1 × 1.12.
    if (low.x > high.x) low = high = model.Position();
    middle_ = (low + high) / 2 - model.Position();
    const float aspect = static_cast<float>(width_) / static_cast<float>(height_);
    // Half the height to be shown, with the width turned into height by the aspect. A box 4 wide
    // and 2 high in a square picture gives max(1, 2) × 1.12 = 2.24. Both sizes must be above zero
    // here.
    reach_ = std::max({(high.y - low.y) / 2, (high.x - low.x) / 2 / aspect, 0.1f}) * 1.12f;
  }
  // A little from above, so that the ground under the feet is seen.
  const Quat rotation = Quat::Euler({10, 0, 0});
  // Dividing by 360 gives half the angle in radians. The added reach_ leaves room for the model's
  // depth: 1.12 gives about 5.05 + 1.12 = 6.17.
  const float distance = reach_ / std::tan(fieldOfView * std::numbers::pi_v<float> / 360) + reach_;
  const Vec3 position = model.Position() + middle_ - offset - rotation * Vec3(0, 0, distance);
  const Mat4 view = Mat4::Placement(position, rotation, {1, 1, 1}).Inverse();
  const float aspect = static_cast<float>(width_) / static_cast<float>(height_);
  return {position, rotation, Mat4::Perspective(fieldOfView, aspect, distance * 0.05f, distance * 10) * view};
}
