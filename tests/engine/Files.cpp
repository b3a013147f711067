/*
 * Tries Files and Prefs against a real folder on disk. The fixture makes a temporary folder,
 * points Files at it and counts log lines, so a test can demand silence or exactly one message.
 * The settings tests write through Prefs, call Restart so that settings.txt has to be read again,
 * and compare. Between those steps some of them cut or damage the file by hand, and one kills a
 * child process in the middle of its writing.
 */
#include "engine/base/Files.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Log.h"

namespace {
/// A data folder of its own; counts the log's lines.
class FilesTest : public testing::Test {
 protected:
  void SetUp() override {
    // mkdtemp replaces the six X in place, so it needs a writable buffer and not a temporary or a
    // literal.
    std::string folder = testing::TempDir() + "files-XXXXXX";
    home_ = mkdtemp(folder.data());
    // Home() is expected to come back without this slash; ReadsWritesAndMeasures compares it with
    // the bare home_.
    Files::SetHome(home_ + "/");
    receiver_ = Log::AddReceiver([this](const std::string&, const std::string&, LogLevel) { ++lines_; });
  }
  void TearDown() override {
    // The receiver holds a pointer to this fixture, so it has to go before the fixture does.
    Log::RemoveReceiver(receiver_);
    std::filesystem::remove_all(home_);
    Files::SetHome("");
  }
  /// What the next start of the program would see.
  void Restart() {
    // A lookup under another home makes Prefs turn away from this folder. Back home, the next call
    // has to load settings.txt instead of answering from memory.
    Files::SetHome("/elsewhere");
    Prefs::Has("");
    Files::SetHome(home_);
  }
  std::string Settings() const { return home_ + "/settings.txt"; }

  std::string home_;
  int receiver_ = 0;
  int lines_ = 0;
};

TEST_F(FilesTest, ReadsWritesAndMeasures) {
  const std::string path = home_ + "/deep/er/file";
  EXPECT_EQ(Files::Home(), home_);
  EXPECT_FALSE(Files::Read(path));
  EXPECT_EQ(Files::Size(path), -1);
  EXPECT_EQ(Files::Changed(path), 0);
  // The folders deep and er don't exist yet, so the write has to make them. The length is given
  // because a plain literal would end at the zero byte.
  EXPECT_TRUE(Files::WriteWhole(path, std::string_view("a\0b", 3)));
  EXPECT_TRUE(Files::Append(path, "c"));
  EXPECT_EQ(Files::Read(path), std::string("a\0bc", 4));
  EXPECT_EQ(Files::Size(path), 4);
  EXPECT_GT(Files::Changed(path), 1'700'000'000);
  EXPECT_EQ(Files::DatesOf(path).changed, Files::Changed(path));
  EXPECT_GT(Files::DatesOf(path).created, 1'700'000'000);
  EXPECT_EQ(Files::DatesOf("/none").read, 0);
  EXPECT_TRUE(Files::WriteWhole(path, "new"));
  EXPECT_EQ(Files::Read(path), "new");
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(home_ + "/deep/er"), {}), 1);  // nothing is left behind
  EXPECT_TRUE(Files::Delete(path));
  EXPECT_FALSE(Files::Exists(path));
  EXPECT_FALSE(Files::Delete(path));
  EXPECT_FALSE(Files::Read(home_));  // a folder
  EXPECT_EQ(lines_, 0);
  EXPECT_FALSE(Files::WriteWhole("/proc/none/file", "x"));
  EXPECT_EQ(lines_, 1);
}

TEST_F(FilesTest, SettingsSurviveARestart) {
  // Tab, line break, backslash and a byte that isn't UTF-8 must all come back unchanged. The
  // backslash followed by n must not turn into a line break.
  Prefs::SetText("text", "a\tb\\n\n한\xff");
  Prefs::SetInt("whole", -2147483647 - 1);
  Prefs::SetFloat("real", 0.1f);
  Prefs::SetText("key\twith\nall", "");
  Prefs::SetInt("gone", 1);
  Prefs::Delete("gone");
  // The first round reads what was just set; the two later ones read what a restart finds.
  for (int start = 0; start < 3; ++start) {
    EXPECT_EQ(Prefs::GetText("text"), "a\tb\\n\n한\xff");
    EXPECT_EQ(Prefs::GetInt("whole"), -2147483647 - 1);
    EXPECT_EQ(Prefs::GetFloat("real"), 0.1f);
    EXPECT_TRUE(Prefs::Has("key\twith\nall"));
    EXPECT_EQ(Prefs::GetText("key\twith\nall", "x"), "");
    EXPECT_FALSE(Prefs::Has("gone"));
    EXPECT_EQ(Prefs::GetInt("text", 7), 7);  // another kind
    Restart();
  }
  Prefs::DeleteAll();
  Restart();
  EXPECT_FALSE(Prefs::Has("text"));
  EXPECT_EQ(lines_, 0);
}

TEST_F(FilesTest, AChangeCostsItsOwnSize) {
  Prefs::SetText("large", std::string(300'000, 'x'));
  const std::int64_t before = Files::Size(Settings());
  Prefs::SetInt("small", 1);
  Prefs::SetInt("small", 1);
  EXPECT_LT(Files::Size(Settings()), before + 100);
  // Twenty values kept in full would take 6,000,000 bytes, four times the limit below. The last
  // letter is 'a' + 19 = 't', the one expected after the restart.
  for (int i = 0; i < 20; ++i) Prefs::SetText("large", std::string(300'000, static_cast<char>('a' + i)));
  EXPECT_LT(Files::Size(Settings()), 1'500'000);  // old values don't pile up
  Restart();
  EXPECT_EQ(Prefs::GetText("large"), std::string(300'000, 't'));
  EXPECT_EQ(Prefs::GetInt("small"), 1);
}

TEST_F(FilesTest, ACrashWhileWritingCostsOnlyTheLastChange) {
  Prefs::SetInt("a", 1);
  Prefs::SetInt("b", 2);
  const std::string whole = *Files::Read(Settings());
  // Cuts 1 to 14 bytes off the end. Only "a" is checked, since a cut may reach into the entry of
  // "b". The file must have at least 15 bytes: with fewer, the unsigned subtraction wraps and the
  // loop doesn't run.
  for (std::size_t cut = whole.size() - 1; cut > whole.size() - 15; --cut) {
    ASSERT_TRUE(Files::WriteWhole(Settings(), whole.substr(0, cut)));
    Restart();
    EXPECT_EQ(Prefs::GetInt("a"), 1);
    Prefs::SetInt("c", 3);  // goes on a line of its own
    Restart();
    EXPECT_EQ(Prefs::GetInt("c"), 3);
    EXPECT_EQ(Prefs::GetInt("a"), 1);
  }
  EXPECT_EQ(lines_, 0);
}

TEST_F(FilesTest, AKilledProgramLeavesTheOldOrTheNew) {
  const std::string path = home_ + "/file", old(200'000, 'o'), fresh(300'000, 'f');
  Files::WriteWhole(path, old);
  for (int round = 0; round < 20; ++round) {
    int ready[2];
    ASSERT_EQ(pipe(ready), 0);
    const pid_t program = fork();
    if (program == 0) {
      for (int i = 1;; ++i) {
        Files::WriteWhole(path, i % 2 ? fresh : old);
        Prefs::SetInt("count", i);
        Prefs::SetText("text", std::string(static_cast<std::size_t>(i % 100) * 1000, 'x'));
        // Sent after one full round of writes, so the parent kills only once a count has been
        // stored. The loop has no other end, which keeps the child from running on into the test
        // framework.
        if (i == 1 && write(ready[1], "!", 1) != 1) _exit(1);
      }
    }
    // With the parent's own writing end closed, read returns 0 if the child dies early, instead of
    // waiting forever.
    close(ready[1]);
    char sign = 0;
    EXPECT_EQ(read(ready[0], &sign, 1), 1);
    close(ready[0]);
    // Waits from 0 to 13.3 milliseconds, so that the kill falls on a different moment of the
    // writing each round.
    usleep(static_cast<useconds_t>(round * 700));
    kill(program, SIGKILL);
    waitpid(program, nullptr, 0);
    const std::string found = Files::Read(path).value_or("");
    EXPECT_TRUE(found == old || found == fresh) << found.size();
    Restart();
    Prefs::Has("count");
  }
  EXPECT_GT(Prefs::GetInt("count"), 0);
  EXPECT_EQ(lines_, 0);
}

TEST_F(FilesTest, DamageIsToldOnceAndMendedFromTheLastGoodCopy) {
  Prefs::SetInt("a", 1);
  Prefs::SetText("b", "two");
  Restart();
  Prefs::SetInt("c", 3);  // makes the copy of what was there
  const std::string whole = *Files::Read(Settings());

  // Flipping the lowest bit turns "two" into "uwo": still readable text, so the damage can't be
  // noticed by its form alone.
  std::string zeros(whole.size(), '\0'), flipped = whole, other = "something else\n";
  flipped[flipped.find("two")] ^= 1;
  for (const std::string& damaged : {flipped, zeros, other, std::string(), whole.substr(0, whole.size() / 2)}) {
    ASSERT_TRUE(Files::WriteWhole(Settings(), damaged));
    // Counting starts anew for each kind of damage. The reads after the first restart must log one
    // line; the second restart must add none, as the file has been mended by then.
    lines_ = 0;
    Restart();
    EXPECT_EQ(Prefs::GetInt("a"), 1);
    EXPECT_EQ(Prefs::GetText("b"), "two");
    EXPECT_EQ(Prefs::GetInt("c"), 3);
    EXPECT_EQ(lines_, 1);
    EXPECT_EQ(Files::Read(Settings() + ".damaged"), damaged);
    Restart();
    EXPECT_EQ(Prefs::GetInt("a"), 1);
    EXPECT_EQ(lines_, 1);
  }
}

TEST_F(FilesTest, AnUnreadableFileIsLeftAlone) {
  std::filesystem::create_directory(Settings());  // stands for anything that can't be read
  Prefs::SetInt("a", 1);
  EXPECT_EQ(Prefs::GetInt("a"), 1);
  EXPECT_TRUE(std::filesystem::is_directory(Settings()));
  EXPECT_EQ(lines_, 1);
}
}  // namespace
