/*
 * Runs the download's scene against a host that the test controls, and checks what was asked for,
 * what is kept on the device and what is then found by name. A test sets the host's content or
 * faults and calls Run, which steps frames until the download has finished or given a notice. The
 * device's files and settings stay between the runs of one test, so a later Run shows what an
 * earlier one left. Lookups by name need StartManagers after Run. Hooks and settings belong to the
 * whole process, so the fixture puts them back.
 */
#include <gtest/gtest.h>
#include <zip.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "boot/download/KxGameResAssetBundles.h"
#include "boot/download/KxGameServer_Info.h"
#include "core/Upward.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/ServerStatus.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerObjectPath.h"
#include "data/resources/UIScreenSprite.h"
#include "engine/assets/Assets.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/device/Http.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Scenes.h"
#include "standin/DownloadHost.h"
#include "support/Harness.h"
#include "ui/stack/Restart.h"

// The real road: what the packer has written, the host, the download, the files on the device, and finding things by
// name.

namespace fs = std::filesystem;
using testing::Test;
using Fault = DownloadHost::Fault;
using Texts = std::vector<std::string>;

namespace {
// In the order in which they are asked for, since the tests compare whole lists. The voices come
// last.
const Texts allBundles = {"resuifonts",  "resmessagedata",         "restext_jp",     "resstagedata",
                          "resuisprite", "resobjectpath_prefab01", "audiovoice01_jp"};

class Download : public Test {
 protected:
  // The members have been initialised when this body runs, so noticeBefore_ and introBefore_
  // already hold the hooks that are replaced here.
  Download() {
    UtilFunction::SetRegion_Server("jp");
    UtilFunction::SetRegion_BundlesBaseUrlDown(host_.Url());
    KxGameServer_Info::OpenPopup_Upgrade = [this](const std::string& reason) { notice_ = reason; };
    Intro().OpenPopup_BundlesNotice = [this](std::uint32_t size, const std::vector<CheckBundle>& voices,
                                             const std::string&, const IntroCalls::Choice& call) {
      askedFor_ = size;
      // Answers at once in the player's place. Index -1 chooses no voices: with "none" they are
      // declined, with no text there were none to offer. Index 0 takes the first pack.
      wantsVoices_ ? call(voices.empty() ? -1 : 0, voices.empty() ? "" : "jp") : call(-1, "none");
    };
  }
  // The hooks capture this fixture, so they must not outlive it. The limits are static and would
  // otherwise reach into the next test.
  ~Download() override {
    KxGameServer_Info::OpenPopup_Upgrade = noticeBefore_;
    Intro() = introBefore_;
    UtilFunction::ForgetRegion();
    UtilFunction::checkRecordDelayTime = UtilFunction::checkRecordDelayTryCount = 0;
    UtilFunction::checkRecordDelaySpeed = UtilFunction::checkWebRequestTimeout = 0;
  }

  /// Frames by the stepped clock while the other side answers in real time.
  bool StepUntil(const std::function<bool()>& holds, int frames = 20000) {
    // The pause of a millisecond gives the host's side real time to answer. 20000 frames are thus
    // at least 20 seconds before it gives up.
    for (int i = 0; i < frames && !holds(); ++i) {
      app_.Step();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // Asks once more after the last frame, so a condition that does something, as the one in Run
    // does, does it once more too.
    return holds();
  }

  /// Opens the download's scene and waits until it has handed over or told why not. What it asked the host for.
  Texts Run() {
    notice_.clear();
    askedFor_ = 0;
    // The downloader of the run before is destroyed with what it holds in memory, so each run
    // begins like a new start of the game. Files and settings remain.
    if (Parcelwright* before = Parcelwright::Instance()) Object::DestroyNow(before->object);
    app_.Open("KxGameResAssetBundles");
    // Set after the scene is open, when there is an instance, and before the first frame is
    // stepped. The tests that count tries rely on this 3.
    Parcelwright::Instance()->MaxTryCount = 3;
    const bool hasEnded = StepUntil([this] {
      // The opening is skipped on whichever frame its button appears. The test's own onFrame_ runs
      // here too, before the end is looked for.
      if (Object* skip = FindObject("skipOpeningButton")) app_.Tap(skip);
      onFrame_();
      return KxGameResAssetBundles::IsDownloadFinish || !notice_.empty();
    });
    EXPECT_TRUE(hasEnded);
    return host_.TakeAsked();
  }

  /// Requests have a time limit that no machine is slow enough for. It runs out once, when the host keeps silent.
  void RunOutOfTimeInSilence() {
    constexpr int anHour = 3600;
    // The limit is set inside this hook, when the scene checks the server, and the check then ends
    // at once with 0. So the hour holds for the requests that come after it.
    Intro().CheckGameServer = [](const auto& finished, const auto&) {
      UtilFunction::checkWebRequestTimeout = anHour;
      finished(0);
    };
    // isOver lives in the lambda and is changed by it, hence mutable. The exchange happens only
    // while the host holds back, and lets TimeOutAll through the first time alone, so the next try
    // can succeed.
    onFrame_ = [this, isOver = false]() mutable {
      if (host_.IsHoldingBack() && !std::exchange(isOver, true)) HttpRequest::TimeOutAll();
    };
  }

  void StartManagers() {
    Scenes::Load("KxGameLoadTable", LoadMode::Additive);
    app_.Picture("KxGameLoadTable");
    // A failed ASSERT leaves only this method. The test that called it goes on.
    ASSERT_TRUE(StepUntil([] { return ResManager::Instance() && ResManager::Instance()->IsLoadObject(); }));
  }

  Harness app_;
  DownloadHost host_{BUILD_FOLDER "/content"};
  std::string notice_;
  const std::function<void(const std::string&)> noticeBefore_ = KxGameServer_Info::OpenPopup_Upgrade;
  const IntroCalls introBefore_ = Intro();
  std::uint32_t askedFor_ = 0;
  bool wantsVoices_ = true;
  std::function<void()> onFrame_ = [] {};
};

/// A package with other files, or without some (no text).
std::string Repack(const std::string& package, const std::map<std::string, std::string>& files) {
  const std::string file = Files::Home() + "/repacked";
  fs::copy_file(package, file, fs::copy_options::overwrite_existing);
  zip_t* archive = zip_open(file.c_str(), 0, nullptr);
  // The archive is given a pointer to the bytes and no copy. They are read when it is closed, so
  // files must live until zip_close below.
  for (const auto& [path, bytes] : files) {
    if (bytes.empty())
      zip_delete(archive, static_cast<zip_uint64_t>(zip_name_locate(archive, path.c_str(), 0)));
    else
      zip_file_add(archive, path.c_str(), zip_source_buffer(archive, bytes.data(), bytes.size(), 0), ZIP_FL_OVERWRITE);
  }
  // Nothing is written before the archive is closed, so the file is read only after this. The
  // result is a copy, and the next call may overwrite the same file.
  EXPECT_EQ(zip_close(archive), 0);
  return Files::Read(file).value_or("");
}
}  // namespace

TEST_F(Download, GetsOnlyWhatIsNewOrDamaged) {
  Texts everything = {"Versions.txt"};
  everything.insert(everything.end(), allBundles.begin(), allBundles.end());
  EXPECT_EQ(Run(), everything);
  EXPECT_GT(askedFor_, 0u);
  EXPECT_EQ(Parcelwright::Bundles().Count(), static_cast<int>(allBundles.size()));

  EXPECT_EQ(Run(), Texts{"Versions.txt"}) << "all of it is on the device";
  EXPECT_EQ(askedFor_, 0u) << "nobody is asked";
  EXPECT_EQ(Parcelwright::Bundles().Count(), static_cast<int>(allBundles.size()));

  // A renewed bundle differs from the one on the device, so it alone is asked for beside the list
  // of versions.
  host_.Renew("restext_jp");
  EXPECT_EQ(Run(), (Texts{"Versions.txt", "restext_jp"}));

  // Cut to 1000 bytes, the files no longer fit what was downloaded. The bundle must be noticed as
  // damaged and fetched without a renewal by the host.
  for (const fs::directory_entry& file : fs::directory_iterator(app_.Home() + "/bundles/resuisprite"))
    fs::resize_file(file, 1000);
  EXPECT_EQ(Run(), (Texts{"Versions.txt", "resuisprite"}));
  EXPECT_TRUE(app_.Logged("is damaged and will be downloaded again"));

  // The first text is JSON that breaks off in the middle, the second is none at all. Both must
  // lead to a full download and to no notice.
  PlayerPrefManager::Instance()->Setting_BundlesDownloadVersionData = "{\"keys\": [\"res";
  PlayerPrefManager::Instance()->Setting_BundlesBeforeVersions = "nonsense";
  EXPECT_EQ(Run(), everything) << "settings that can't be read count as none";
  EXPECT_EQ(notice_, "");
}

TEST_F(Download, BringsTheVoicesToThoseWhoWantThem) {
  for (const bool isWanted : {false, true}) {
    wantsVoices_ = isWanted;
    GameUserData::UserPrefs::PreSetString("Setting_VoicePack_0", "");  // asks again
    // The first start downloads the pack if it is wanted, the second finds it on the device. So
    // the count below is 1 once and otherwise 0.
    for (int start = 0; start < 2; ++start) {
      const Texts asked = Run();
      EXPECT_EQ(std::ranges::count(asked, "audiovoice01_jp"), isWanted && start == 0);
      StartManagers();
      EXPECT_EQ(Sound::Has("voice_1001_lobby01_jp"), isWanted);
      // These voices are there with or without the pack, so declining it takes away the jp ones
      // alone.
      EXPECT_TRUE(Sound::Has("voice_1001_lobby01_kr"));
      Object::DestroyNow(ResManager::Instance()->object);  // the game ends
    }
  }
}

TEST_F(Download, TriesAgainWhateverWentWrong) {
  const std::string bundle = "resuisprite";
  for (const Fault fault : {Fault::Missing, Fault::CutOff, Fault::Damaged}) {
    host_.Renew(bundle);
    // Two faults and then a good answer make three requests, which is just what MaxTryCount
    // allows.
    host_.Misbehave(bundle, fault, 2);
    const Texts asked = Run();
    EXPECT_EQ(std::ranges::count(asked, bundle), 3) << static_cast<int>(fault);
    EXPECT_TRUE(KxGameResAssetBundles::IsDownloadFinish);
    EXPECT_EQ(notice_, "");
  }
  EXPECT_TRUE(app_.Logged("its checksum is wrong"));
  // The failed tries must leave no unfinished file behind.
  EXPECT_FALSE(fs::exists(app_.Home() + "/download-1"));
}

TEST_F(Download, EndsWithANoticeAndGoesOnWhereItStopped) {
  // Without a count the fault stays until it is taken back, so all three tries fail and the run
  // ends with a notice.
  host_.Misbehave("resuisprite", Fault::CutOff);
  Texts asked = Run();
  EXPECT_EQ(std::ranges::count(asked, "resuisprite"), 3);
  EXPECT_EQ(std::ranges::count(asked, "resobjectpath_prefab01"), 0) << "what comes after it is not asked for";
  EXPECT_TRUE(notice_.starts_with("Download_error bundle=resuisprite, tryCount=3, MaxTryCount=3")) << notice_;
  EXPECT_FALSE(KxGameResAssetBundles::IsDownloadFinish);

  host_.Misbehave("resuisprite", Fault::None);
  // The bundles before resuisprite came whole in the failed run and are not asked for again. The
  // list of versions is read anew in each run.
  EXPECT_EQ(Run(), (Texts{"Versions.txt", "resuisprite", "resobjectpath_prefab01", "audiovoice01_jp"}));
  EXPECT_TRUE(KxGameResAssetBundles::IsDownloadFinish);

  // One fault is enough here: the list of versions isn't tried again, so each run asks for it once
  // and ends with a notice. A missing file gives another text than one that came broken.
  for (const Fault fault : {Fault::Missing, Fault::CutOff, Fault::Damaged}) {
    host_.Misbehave("Versions.txt", fault, 1);
    EXPECT_EQ(Run(), Texts{"Versions.txt"});
    EXPECT_TRUE(notice_.starts_with(fault == Fault::Missing ? "Versions.txt" : "Download_versions")) << notice_;
    EXPECT_TRUE(app_.Logged("can't download versions"));
  }
}

TEST_F(Download, ReadsNoLocalFileThatTheServerListNames) {
  Files::WriteWhole(app_.Home() + "/secret", "the player's own");
  Json list = host_.ServerList();
  for (const char* environment : {"listServer_QA", "listServer_Live"}) {
    Json entries = Json::NewList();
    // Each entry's address now points at the file written above. The # at its end turns whatever
    // is joined to it into a fragment, so the path stays that of the file.
    for (Json entry : list[environment].Items())
      entries.Add(entry.Set("bundlesBaseUrl", "file://" + app_.Home() + "/secret#"));
    list.Set(environment, entries);
  }
  host_.SetServerList(list);
  KxGameServer_Info& info = *Object::Create("Servers")->Add<KxGameServer_Info>();
  // The other tests keep the hook that is in place. Here the real check is put in, because it has
  // to read the altered list.
  Intro().CheckGameServer = [&](auto finished, auto error) { info.CheckGameServer(finished, error); };
  Run();
  EXPECT_TRUE(KxGameResAssetBundles::IsDownloadFinish) << notice_;
  EXPECT_FALSE(app_.Logged("the player's own"));
}

TEST_F(Download, ClearsUpAndNamesTheStorageWhenThatIsAtFault) {
  Files::WriteWhole(app_.Home() + "/download-900.part", "of a run that was killed");
  // No file can be made where a folder stands, whoever runs the test.
  for (int number = 1; number < 400; ++number)
    fs::create_directories(Format("{0}/download-{1}.part/full", app_.Home(), number));
  Run();
  // What the killed run left is cleared away, although this run itself can't write its files and
  // ends with a notice.
  EXPECT_FALSE(Files::Exists(app_.Home() + "/download-900.part"));
  EXPECT_TRUE(notice_.starts_with(Parcelwright::storageFault)) << notice_;
}

TEST_F(Download, LeavesASlowOrSilentHost) {
  // Only what the host holds back has a time limit: on a busy machine anything else may take as long.
  onFrame_ = [this] { UtilFunction::checkRecordDelayTime = host_.IsHoldingBack() ? 5 : 0; };
  // Together with the 5 that onFrame_ sets while the host holds back, this makes the slow answer
  // count as too slow. It is given up, and the second try gets a good one.
  UtilFunction::checkRecordDelaySpeed = 5000;
  UtilFunction::checkRecordDelayTryCount = 1;  // the second try may begin before the host has seen the first one end
  host_.Misbehave("resuisprite", Fault::Slow, 1);
  Texts asked = Run();
  EXPECT_EQ(std::ranges::count(asked, "resuisprite"), 2);
  EXPECT_EQ(notice_, "");

  // Zero ends the check for slowness, so the silent request below can end only by its time limit.
  UtilFunction::checkRecordDelayTime = 0;
  RunOutOfTimeInSilence();
  host_.Renew("restext_jp");
  host_.Misbehave("restext_jp", Fault::Silent, 1);
  asked = Run();
  EXPECT_EQ(std::ranges::count(asked, "restext_jp"), 2);
}

TEST_F(Download, TellsThatTheVersionsFileNeverComes) {
  RunOutOfTimeInSilence();
  host_.Misbehave("Versions.txt", Fault::Silent, 1);
  Run();
  EXPECT_TRUE(notice_.starts_with("Download_versions")) << notice_;
  EXPECT_TRUE(app_.Logged("can't download versions"));
}

TEST_F(Download, PutsItsScenesBeforeTheBuiltInOnes) {
  const auto scene = [](const std::string& name, const std::string& part) {
    return "<Object name='" + name + "'><Object name='" + part + "'/></Object>";
  };
  const auto publish = [&](const std::string& bundle, const std::map<std::string, std::string>& files) {
    host_.Publish(bundle, Repack(BUILD_FOLDER "/content/bundles/" + bundle, files));
  };
  publish("resuisprite", {{"scenes.list", "KxGameUnload\nFair\n"},
                          {"layouts/KxGameUnload.xml", scene("KxGameUnload", "Downloaded")},
                          {"layouts/Fair.xml", scene("Fair", "Stall")}});
  // Both bundles offer KxGameUnload. The part "Downloaded" is expected below, so the scene must
  // come from resuisprite and not from this one.
  publish("resobjectpath_prefab01",
          {{"scenes.list", "KxGameUnload\n"}, {"layouts/KxGameUnload.xml", scene("KxGameUnload", "Second")}});
  Run();
  Parcelwright::UnloadBundle("resobjectpath_prefab01", true);

  for (const auto& [name, part] : {std::pair("KxGameUnload", "Downloaded"), std::pair("Fair", "Stall")}) {
    const SceneLoad load = UtilFunction::LoadSceneAsync_AssetBundle(name, LoadMode::Additive);
    EXPECT_TRUE(StepUntil([&] { return load.Done(); }, 100)) << name;
    const Scene* opened = Scenes::Find(name);
    ASSERT_TRUE(opened) << name;
    EXPECT_EQ(opened->Roots()[0]->Name(), name);
    EXPECT_TRUE(opened->Roots()[0]->Find(part)) << name;
  }
  // With the downloader disabled its scenes no longer count, and the same name opens the built-in
  // scene.
  Parcelwright::Instance()->SetEnabled(false);
  EXPECT_FALSE(app_.Open("KxGameUnload")->Find("Downloaded"));
}

TEST_F(Download, LoadsAVoicePackLastAndCountsItInOrder) {
  host_.Publish("audiovoice01_jp", Files::Read(BUILD_FOLDER "/content/bundles/resuisprite").value_or(""));
  Texts asked = Run();
  EXPECT_EQ(asked.back(), "audiovoice01_jp");
  EXPECT_TRUE(UtilFunction::IsRegion_VoicePack);
  EXPECT_EQ(GameUserData::UserPrefs::PreGetString("Setting_VoicePack_0"), "jp");
  EXPECT_EQ(Run(), Texts{"Versions.txt"}) << "the choice is remembered";
  EXPECT_TRUE(UtilFunction::IsRegion_VoicePack);

  StartManagers();
  const Object* voices = FindObject("AudioMain_Voice01_jp");
  ASSERT_TRUE(voices) << "made from its template";
  EXPECT_EQ(voices->Parent(), ResManager::Instance()->object);
  EXPECT_EQ(Parcelwright::Instance()->object->Parent(), ResManager::Instance()->object);

  // A second manager must give way to the first. It is gone after one frame, which the Ref shows
  // by turning false.
  const Ref<Object> second = Object::Copy(Assets::Load<Object>("ResManager"));
  app_.Step();
  EXPECT_FALSE(second) << "the first stays the only one";
  EXPECT_EQ(ResManager::Instance()->LoadProgress(), 1);
}

TEST_F(Download, BringsWhatIsFoundByName) {
  const std::string sprites = BUILD_FOLDER "/content/bundles/resuisprite",
                    motions = BUILD_FOLDER "/content/bundles/resobjectpath_prefab01",
                    tables = BUILD_FOLDER "/content/bundles/restext_jp";
  // Three changes to tell bundle and built-in things apart: an icon_gold that is 9 high where the
  // built-in one is 48, no token controller, and a table in which c_test is 42.
  host_.Publish("resuisprite", Repack(sprites, {{"sprites.list", "icon_gold icons icons 0 0 7 9 0 0 0 0 1\n"}}));
  host_.Publish("resobjectpath_prefab01", Repack(motions, {{"motions/token.controller", ""}}));
  host_.Publish(
      "restext_jp",
      Repack(tables, {{"tables/DataMain_Config_za.bytes", Deflate(R"([{"IndexKey":"c_test","config_jp":42}])")}}));

  EXPECT_EQ(ResManager::GetResSprite("icon_gold"), nullptr) << "nobody looks";
  EXPECT_EQ(DataMain_Config::GetConfigValue("c_test"), 0);
  Run();
  StartManagers();
  ResManager* manager = ResManager::Instance();
  EXPECT_EQ(manager->LoadProgress(), 1);
  // Bundles are found whatever the case of the letters, and so are sprites, as the next lookup
  // shows.
  EXPECT_EQ(ResManager::GetAssetBundle("ResUiSprite"), Parcelwright::Bundles().Find("resuisprite")->Get());

  Sprite* downloaded = ResManager::GetResSprite("ICON_gold");
  ASSERT_TRUE(downloaded);
  EXPECT_EQ(downloaded->Size().y, 9);
  EXPECT_EQ(ResManager::GetResSprite("icon_gem"), nullptr) << "the open bundle alone counts";
  EXPECT_TRUE(ResManager::GetResSprite("frame_window")) << "built in";
  EXPECT_EQ(ResManager::GetResSprite("no_such_sprite"), nullptr);
  // The controller was taken out of the bundle, and the built-in one isn't used in its place while
  // the bundle is open. The last line finds it once the downloader is disabled.
  EXPECT_EQ(ResManager::GetResAnimator("token"), nullptr);
  EXPECT_TRUE(ResManager::GetResAnimator("opening"));
  EXPECT_TRUE(ResManager::GetResPrefab("uishield"));
  EXPECT_EQ(ResManager::GetResPrefab("token"), nullptr) << "no template has this name";
  EXPECT_EQ(DataMain_Config::GetConfigValue("c_test"), 42);

  Parcelwright::Instance()->SetEnabled(false);
  EXPECT_EQ(ResManager::GetResSprite("icon_gold")->Size().y, 48) << "without the bundle the built-in one";
  EXPECT_TRUE(ResManager::GetResAnimator("token"));
}
