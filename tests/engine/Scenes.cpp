/*
 * Tests how scenes are loaded, added, held back and unloaded. The fixture packs three small
 * layouts, one of them broken, into a zip file and opens it as a bundle. Requests only take effect
 * in a later frame, so the tests look at the loaded scenes before and after a step, and read the
 * order of events from the lines of the Recorder components.
 */
#include "engine/objects/Scenes.h"

#include <unistd.h>
#include <zip.h>

#include <cstring>
#include <filesystem>

#include "Recorder.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/objects/Routine.h"

namespace {
/// Scenes in a bundle of their own.
class SceneTest : public LifeTest {
 protected:
  SceneTest() : file(std::filesystem::temp_directory_path() / ("scenes-" + std::to_string(getpid()) + ".zip")) {
    static const std::pair<const char*, const char*> layouts[] = {
        {"scenes/Board.xml", R"(<Object name="Board" is="Recorder"><Object name="Tile" is="Recorder"/></Object>)"},
        {"scenes/Hud.xml", R"(<Object name="Hud" is="Recorder"/>)"},
        {"scenes/Broken.xml", "<Object"}};
    zip_t* zip = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    // The last 0 of zip_source_buffer leaves the buffer with the caller. libzip reads it as late
    // as zip_close, so the text has to live until then, as string literals do.
    for (const auto& [path, xml] : layouts)
      zip_file_add(zip, path, zip_source_buffer(zip, xml, std::strlen(xml), 0), 0);
    zip_close(zip);
    bundle = Bundle::Open(file, "scenes");
  }
  ~SceneTest() override {
    // The base class ends all objects too, but its destructor runs after this one, when the bundle
    // is already unloaded.
    Life::EndAll();
    bundle->Unload(true);
    std::filesystem::remove(file);
  }
  static std::string Loaded() {
    std::string names;
    for (int i = 0; i < Scenes::Count(); ++i) names += (i ? " " : "") + Scenes::At(i)->Name();
    return names;
  }

  std::filesystem::path file;
  Ref<Bundle> bundle;
};

TEST_F(SceneTest, ArriveInALaterFrameAndReplaceWhatIsNotKept) {
  Scenes::Create("Old");
  const Ref<Object> old = Make("A"), kept = Make("Kept"), child = Make("Child", kept), saved = Make("Saved");
  child->KeepAcrossLoads();
  EXPECT_EQ(log.size(), 1u) << "only a root can be kept";
  kept->KeepAcrossLoads();
  kept->KeepAcrossLoads();
  // Joins the kept root after that was marked, and still survives the load with it.
  saved->SetParent(kept);
  Step();
  Lines();

  const SceneLoad load = Scenes::Load("Board");
  EXPECT_FALSE(load.Done());
  EXPECT_EQ(Loaded(), "Old");
  EXPECT_EQ(Lines(), "");
  Step();
  EXPECT_TRUE(load.Done() && !load.Failed());
  EXPECT_EQ(load.Progress(), 1);
  EXPECT_EQ(Loaded(), "Board");
  EXPECT_EQ(Scenes::Active(), Scenes::Find("Board"));
  // The old scene ends before the new one begins, and all creates come before the first enable.
  // The kept objects get no second "first" and have their frame ahead of the new ones.
  EXPECT_EQ(Lines(),
            "A.disable A.destroy Board.create Tile.create Board.enable Tile.enable Board.first Tile.first Kept.frame "
            "Child.frame Saved.frame Board.frame Tile.frame Kept.late Child.late Saved.late Board.late Tile.late");
  EXPECT_TRUE(!old && kept && child && saved);
  EXPECT_EQ(FindObject("Saved"), saved.Get());
  EXPECT_EQ(Scenes::SecondsSinceLoad(), 0);

  kept->SetParent(Scenes::Active()->Roots()[0]);  // now it belongs to the scene
  Scenes::Load("Hud");
  Step();
  EXPECT_FALSE(kept || child);
}

TEST_F(SceneTest, LoadAdditiveHeldBackAndUnload) {
  Scenes::Load("Board");
  // Held back by the last argument: it gets ready, but waits for Activate.
  SceneLoad hud = Scenes::Load("Hud", LoadMode::Additive, true);
  std::string order;
  struct Waiter : Component {
    Routine Watch(SceneLoad load, std::string* order) {
      co_await load.Finished();
      *order += "loaded";
    }
  };
  Step(3);
  // Made after Board has arrived, since a replacing load would have taken it away.
  Waiter* waiter = Object::Create("Waiter")->Add<Waiter>();
  waiter->Start(waiter->Watch(hud, &order));
  EXPECT_EQ(Loaded(), "Board");
  EXPECT_GE(hud.Progress(), 0.8f);
  EXPECT_FALSE(hud.Done());
  hud.Activate();
  EXPECT_EQ(Loaded(), "Board");
  Step();
  EXPECT_EQ(Loaded(), "Board Hud");
  EXPECT_EQ(Scenes::Active()->Name(), "Board");
  EXPECT_EQ(order, "loaded");
  EXPECT_EQ(FindAllInScenes<Recorder>().size(), 3u);

  Lines();
  const SceneLoad unload = Scenes::Unload("Hud");
  EXPECT_EQ(Loaded(), "Board Hud");
  Step();
  EXPECT_TRUE(unload.Done());
  EXPECT_EQ(Loaded(), "Board");
  // Just the first 23 characters, the length of this text; the frame lines of Board and Tile
  // follow them.
  EXPECT_EQ(Lines().substr(0, 23), "Hud.disable Hud.destroy");
}

TEST_F(SceneTest, FailWithALineAndLeaveWhatIsThere) {
  EXPECT_TRUE(Scenes::Exists("Board"));
  EXPECT_FALSE(Scenes::Exists("Nowhere"));
  Scenes::Create("Old");
  const SceneLoad loads[] = {Scenes::Load("Nowhere"), Scenes::Load("Broken"), Scenes::Unload("Nowhere")};
  Step();
  for (const SceneLoad& load : loads) EXPECT_TRUE(load.Done() && load.Failed());
  EXPECT_EQ(Loaded(), "Old");
  EXPECT_GE(log.size(), 3u);
}

TEST_F(SceneTest, ALoadAskedForByAHookOfALoadComesLater) {
  // Asked for in the middle of a load, Hud isn't slipped into the same frame; it replaces Board in
  // the next one.
  On("Board.create", [](Recorder*) { Scenes::Load("Hud"); });
  Scenes::Load("Board");
  Step();
  EXPECT_EQ(Loaded(), "Board");
  Step();
  EXPECT_EQ(Loaded(), "Hud");
}
}  // namespace
