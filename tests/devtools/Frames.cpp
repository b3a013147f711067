#include <gtest/gtest.h>

#include "devtools/Gallery.h"
#include "support/ScreenHarness.h"

// What moves on the gallery's pages, frame by frame: only the parts that change are drawn, and no traces may be left.

static constexpr int width = 760, height = 428;  // drawing takes its time

static void Watch(ScreenHarness& app, int frames) {
  for (int i = 0; i < frames; ++i) app.Step(0.06f);
}

TEST(Frames, OfGalleryPagesHaveNoTraces) {
  for (const char* page : {"Gallery", "GalleryWidgets", "GallerySkills", "GalleryItems"}) {
    SCOPED_TRACE(page);
    ScreenHarness app(width, height);
    app.DrawFrames();
    app.Stack().Screen(page);
    Watch(app, 25);
  }
}

TEST(Frames, OfNoticesThatComeAndGoHaveNoTraces) {
  for (const std::string& name : GalleryNotices::Names()) {
    SCOPED_TRACE(name);
    ScreenHarness app(width, height);
    app.Screen<GalleryNotices>();
    app.DrawFrames();
    GalleryNotices::Open(name);
    Watch(app, 7);
    app.Type(Key::Escape);
    Watch(app, 7);
  }
}
