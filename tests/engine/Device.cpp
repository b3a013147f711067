/*
 * Checks what the game learns from its device and asks of it: pausing, opening addresses, a
 * lasting id, and names. Device keeps its settings beyond a single test, while the id belongs to
 * the data folder, of which each Harness here brings its own.
 */
#include "engine/device/Device.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/base/Files.h"
#include "engine/objects/Object.h"
#include "support/Harness.h"

namespace {
class PauseCounter : public Component {
 public:
  int pauses = 0, resumes = 0;
  void OnApplicationPause(bool paused) override {
    ++(paused ? pauses : resumes);
    // The count goes up before the throw, so a resume that fails is counted too.
    if (resumes == 2) throw std::runtime_error("broken");
  }
};
REGISTER_COMPONENT(PauseCounter);

TEST(Device, PauseRunsTheHooksOnce) {
  Harness game;
  PauseCounter* const first = Object::Create("First")->Add<PauseCounter>();
  Object* const hidden = Object::Create("Hidden");
  hidden->SetActive(false);
  PauseCounter* const sleeping = hidden->Add<PauseCounter>();
  PauseCounter* const last = Object::Create("Last")->Add<PauseCounter>();
  for (int i = 0; i < 2; ++i) {
    Device::SetPaused(true);
    // Repeating the same state must not run the hooks again: two rounds give two pauses, not four.
    Device::SetPaused(true);
    EXPECT_TRUE(Device::Paused());
    Device::SetPaused(false);
  }
  EXPECT_EQ(first->pauses, 2);
  EXPECT_EQ(last->resumes, 2);  // also after the first one's exception
  // Components on an inactive object aren't told.
  EXPECT_EQ(sleeping->pauses, 0);
  EXPECT_TRUE(game.Logged("PauseCounter::OnApplicationPause: broken"));
}

TEST(Device, TheBrowserGetsOnlyAddressesForIt) {
  std::vector<std::string> opened;
  // The function refers to the local list, so it has to be taken out again before the test ends.
  Device::SetBrowser([&](const std::string& address) { opened.push_back(address); });
  // The scheme may be in capitals, and the address is handed over unchanged, signs like ; and $
  // included.
  for (const char* address : {"https://example.com/a?b=c;d&e=$(f)", "HTTP://example.com", "mailto:a@example.com"})
    EXPECT_TRUE(Device::OpenBrowser(address)) << address;
  // Refused are other schemes, a missing scheme or "//", and blanks or line breaks anywhere, even
  // in front.
  for (const char* address : {"", "file:///etc/passwd", "-version", "javascript:alert(1)", "example.com", "https:x",
                              "https://a b", "https://a\nb", " https://a"})
    EXPECT_FALSE(Device::OpenBrowser(address)) << address;
  EXPECT_EQ(opened.size(), 3u);
  EXPECT_EQ(opened[0], "https://example.com/a?b=c;d&e=$(f)");
  Device::SetBrowser({});
}

TEST(Device, TheIdStaysWithTheDataFolder) {
  std::string first;
  {
    Harness game;
    first = Device::Id();
    EXPECT_EQ(first.size(), 32u);
    EXPECT_EQ(Device::Id(), first);
    EXPECT_EQ(Files::Read(game.Home() + "/device"), first + "\n");
  }
  Harness other;
  EXPECT_NE(Device::Id(), first);
}

TEST(Device, ADamagedIdIsMendedFromItsCopy) {
  Harness game;
  const std::string id = Device::Id(), home = game.Home();
  // An empty file, one cut to half, and one of the right length with wrong characters.
  for (const std::string& damaged : {std::string(), id.substr(0, 16), std::string(32, '?')}) {
    Files::SetHome(home + "/elsewhere");  // as after a new start
    // Asking in another folder makes Device let go of the id it holds, so the next call must read
    // the files again.
    Device::Id();
    Files::SetHome(home);
    Files::WriteWhole(home + "/device", damaged);
    EXPECT_EQ(Device::Id(), id);
    // The damaged file has to be written anew as well, not just passed over.
    EXPECT_EQ(Files::Read(home + "/device"), id + "\n");
  }
}

TEST(Device, Names) {
  EXPECT_EQ(Device::ReportedPlatform(), "Android");
  EXPECT_FALSE(Device::SystemText().empty());
  EXPECT_FALSE(Device::Model().empty());
  Device::SetLanguage(SystemLanguage::ChineseTraditional);
  EXPECT_EQ(Device::LanguageName(), "ChineseTraditional");
  Device::SetLanguage(SystemLanguage::English);
  Device::SetNetwork(Reachability::None);
  EXPECT_EQ(Device::Network(), Reachability::None);
  Device::SetNetwork(Reachability::Lan);
}
}  // namespace
