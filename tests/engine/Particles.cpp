#include "engine/motion/Particles.h"

#include <SDL_mixer.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <memory>

#include "engine/base/Files.h"
#include "engine/device/Sound.h"
#include "engine/device/Window.h"
#include "engine/motion/Figure.h"
#include "engine/objects/App.h"
#include "support/MotionTest.h"
#include "support/Voices.h"

TEST(Particles, PlayWhenShownAndStartOver) {
  MotionTest app;
  for (const float frame : {0.125f, 0.5f}) {
    Particles* emitter = MotionTest::Make()->Add<Particles>();
    emitter->duration = 1;
    emitter->rate = 16;
    emitter->burst = 4;
    emitter->lifetime = 1;
    for (float time = 0; time < 1; time += frame) app.Step(frame);
    EXPECT_EQ(emitter->Count(), 20) << frame;
    EXPECT_TRUE(emitter->Alive());
    app.Step(1);
    EXPECT_EQ(emitter->Count(), 0);
    EXPECT_FALSE(emitter->Alive());
    emitter->object->SetActive(false);
    emitter->object->SetActive(true);
    app.Step(0.125f);
    EXPECT_EQ(emitter->Count(), 6);
    emitter->Pause();
    app.Step(0.5f);
    EXPECT_EQ(emitter->Count(), 6);
    emitter->Play();
    emitter->rate = 1e9f;
    app.Step(0.5f);
    EXPECT_EQ(emitter->Count(), emitter->limit);
  }
}

TEST(Layouts, TellMotionsInAWord) {
  MotionTest app;
  app.Show(R"(<Panel size="400,300">
    <Image name="Wheel" size="80,80" at="-120,0" color="#40a0ff"> <With is="ClipPlayer" clip="spinner"/> </Image>
    <Image name="Badge" size="40,40" at="0,80" color="#ff6060">
      <With is="TweenScale" from="1,1,1" to="2,2,1" duration="0.5" style="pingpong" ease="inout"/>
    </Image>
    <Object name="Unit"> <Object name="Body"/> <With is="Animator" controller="token"/> </Object>
    <Panel name="Art" size="50,50"> <With is="Figure" animations="spinner,badge_pulse" first="spinner"/> </Panel>
    <Panel name="Door" size="50,50">
      <With is="ClipPlayer" automatic="0" clips.0.name="open" clips.0.clip="popup_open" clips.1.name="shut"
            clips.1.clip="popup_close"/>
    </Panel>
    <Particles name="Sparks" settings="tap" size="10,10" at="80,0"/>
  </Panel>)");
  EXPECT_EQ(app.At<Particles>("Sparks")->Count(), 8);
  EXPECT_EQ(app.At<Animator>("Unit")->StateName(), "Idle");
  EXPECT_TRUE(app.At<Figure>("Art")->Has("badge_pulse"));
  EXPECT_FLOAT_EQ(app.At<ClipPlayer>("Door")->Length("shut"), 0.25f);
  app.Frames(2);
  EXPECT_NEAR(app.At("Art")->LocalAngles().z, 270, 12);
  EXPECT_NEAR(app.At("Wheel")->LocalAngles().z, 270, 12);
  EXPECT_NEAR(app.At("Badge")->LocalScale().x, 1.5f, 0.1f);
  app.Picture("motion");
}

TEST(Figure, PlaysItsTracksTogetherAndQueues) {
  MotionTest app;
  Object* object = MotionTest::Make();
  object->SetActive(false);
  Figure* figure = object->Add<Figure>();
  const std::vector<Ref<Clip>> clips = {
      MotionTest::ReadClip(R"(<Clip length="0.5"><Move x="straight 0:0 0.5:4"/></Clip>)", "figures/walk.clip"),
      MotionTest::ReadClip(R"(<Clip length="0.25"><Move y="straight 0:0 0.25:2"/></Clip>)", "figures/Nod.clip"),
      MotionTest::ReadClip(R"(<Clip length="0.25"><Move x="0:9"/><Mark at="0" call="hit" int="3"/></Clip>)", "jump")};
  figure->SetAnimations(clips);
  object->SetActive(true);

  ASSERT_TRUE(figure->Set(0, "Walk", true));
  figure->Set(1, "nod", false)->timeScale = 0.5f;
  app.Frames(1);
  EXPECT_EQ(object->LocalPosition(), Vec3(1, 0.5f));
  ASSERT_TRUE(figure->Queue(0, "jump", false, 0.125f));
  app.Frames(3);
  EXPECT_EQ(object->LocalPosition(), Vec3(4, 2)) << "the round is finished first";
  EXPECT_EQ(object->Get<MarkListener>()->Take(), "");
  app.Frames(1);
  EXPECT_EQ(object->LocalPosition(), Vec3(9, 2));
  EXPECT_EQ(object->Get<MarkListener>()->Take(), "hit3");

  EXPECT_FALSE(figure->Set(0, "dance", true));
  EXPECT_TRUE(app.Logged("no animation \"dance\""));
  EXPECT_EQ(figure->Current(0)->clip, clips[2]) << "nothing was set";
  figure->Clear(0);
  figure->Clear(1);
  app.Frames(1);
  EXPECT_EQ(object->LocalPosition(), Vec3(0, 0));

  figure->Set(0, "walk", true)->time = 600000;  // its screen has stood open for a week
  for (int i = 0; i < 15; ++i) app.Step(1.0f / 60);
  EXPECT_NEAR(object->LocalPosition().x, 2, 0.01f);
}

TEST(Sound, AnswersWithoutADevice) {
  MotionTest app;
  EXPECT_EQ(Sound::Play(""), nullptr);
  EXPECT_EQ(Sound::Play("no such sound"), nullptr);

  Ref<SoundObject> click = Sound::Play("CLICK_move");
  ASSERT_TRUE(click);
  EXPECT_FLOAT_EQ(click->ClipLength(), 0.32f);
  EXPECT_TRUE(click->IsPlaying());
  app.Frames(3);
  EXPECT_FALSE(click) << "its object goes with the sound";

  Ref<SoundObject> title = Sound::PlayMusic("bgm_title");
  ASSERT_TRUE(title);
  app.Step(30);
  EXPECT_TRUE(title->IsPlaying()) << "music goes round";
  title->Pause();
  EXPECT_FALSE(title->IsPlaying());
  EXPECT_EQ(Sound::Music(), title);
  title->Resume();
  EXPECT_TRUE(title->IsPlaying());
  Sound::StopAll();
  EXPECT_TRUE(title->IsPlaying()) << "effects and voices only";
  const Ref<SoundObject> lobby = Sound::PlayMusic("bgm_lobby");
  EXPECT_FALSE(title->IsPlaying());
  Object::Destroy(lobby->object);
  app.Frames(1);
  EXPECT_EQ(Sound::Music(), nullptr);
}

TEST(Sound, TonesAreWrittenInVoicesAndBeats) {
  const struct {
    const char* tone;
    float seconds;  // 0: no tone
  } cases[] = {
      {"harp C4:0.5:0.3 E4 G4,B4:1 -", 3},
      {"harp C4:1 + bass C2:0.5 G2", 1},
      {"loop hall beat 0.5 ( harp C4:1 E4 )x4  # a remark", 4},
      {"drum 80:0.5:0.2! 80 snap 2000:0.25 ah 200>300", 1.5f},
      {"silence 1.2", 1.2f},
      {"", 0},
      {"C4:1", 0},
      {"trumpet C4:1", 0},
      {"harp H4:1", 0},
      {"harp C4", 0},
      {"harp C4:1:2", 0},
      {"harp ( C4:1 )x900", 0},
      {"harp ( C4:1", 0},
      {"beat 0 harp C4:1", 0},
      {"beat 10 harp ( C4:60 )x2", 0},
  };
  for (const auto& c : cases) {
    const std::unique_ptr<SoundClip> clip(SoundClip::FromTones(c.tone));
    EXPECT_FLOAT_EQ(clip ? clip->Length() : 0, c.seconds) << c.tone;
  }
}

TEST(Sound, RecordingsAreReadAndStrangeOnesRefused) {
  MotionTest app;
  struct Case {
    std::uint32_t rate, bytes;
    float seconds;
  };
  for (const Case& c : {Case{22050, 11025, 0.5f}, {1, 12800, 0}, {4000, 2'400'001, 0}, {2'000'000'000, 100, 0}}) {
    std::string file = "RIFF";
    const auto add = [&file](auto... numbers) {
      (file.append(reinterpret_cast<const char*>(&numbers), sizeof numbers), ...);
    };
    constexpr std::uint16_t plain = 1, mono = 1, bytesOfOne = 1, bits = 8;
    add(36 + c.bytes);
    file += "WAVEfmt ";
    add(16u, plain, mono, c.rate, c.rate, bytesOfOne, bits);
    file += "data";
    add(c.bytes);
    file.append(c.bytes, '\x80');
    const std::unique_ptr<SoundClip> clip(SoundClip::FromWav(file, "bark"));
    EXPECT_NEAR(clip ? clip->Length() : 0, c.seconds, 0.03f) << c.rate;
  }
  EXPECT_TRUE(app.Logged("sound bark is too long or of a strange rate"));
}

TEST(Sound, ATuneThatAnotherScreenWantsTooGoesOn) {
  MotionTest app;
  const Ref<SoundClip> tune = Assets::Load<SoundClip>("title_theme"), steps = SoundClip::FromTones("sine 100:1");
  PlayingSound title, menu, walk;
  title.Begin(tune, true, 1);
  app.Step(10);
  title.Stop();
  app.Step(1);
  menu.Begin(tune, true, 1);
  EXPECT_NEAR(menu.Place(), 11, 0.01) << "in time with what fades";
  app.Step(float(tune->Length()));
  EXPECT_NEAR(menu.Place(), 11, 0.01) << "round and round";
  menu.Stop();
  app.Step(5);
  menu.Begin(tune, true, 1);
  EXPECT_EQ(menu.Place(), 0) << "long ago";
  walk.Begin(steps, true, 1);
  app.Step(0.5f);
  walk.Stop();
  walk.Begin(steps, true, 1);
  EXPECT_EQ(walk.Place(), 0) << "no tune";
}

TEST(Sound, VoicesCutEachOtherOffOnlyOutOfBattle) {
  MotionTest app;
  EXPECT_FALSE(Sound::Has("voice_1001_lobby01_jp")) << "not downloaded";
  const Voices voices;
  EXPECT_TRUE(Sound::Has("voice_1001_lobby01_jp"));
  EXPECT_EQ(Sound::PlayVoice("voice_1001_lobby01_jp", false), nullptr);
  EXPECT_TRUE(app.Logged("no audio listener"));
  MotionTest::Make("Ears")->Add<AudioListener>();
  const Ref<SoundObject> first = Sound::PlayVoice("voice_1001_lobby01_jp", false);
  const Ref<SoundObject> fight = Sound::PlayVoice("voice_1001_battle_skill_jp", true);
  ASSERT_TRUE(first && fight);
  EXPECT_TRUE(first->IsPlaying());
  const Ref<SoundObject> second = Sound::PlayVoice("voice_1002_lobby01_jp", false);
  EXPECT_FALSE(first->IsPlaying());
  EXPECT_TRUE(fight->IsPlaying() && second->IsPlaying());
}

TEST(Sound, ReachesTheDevice) {
  // A driver that writes what the speakers would get into a file.
  const std::string file = testing::TempDir() + "sound-" + std::to_string(getpid()) + ".raw";
  setenv("SDL_AUDIODRIVER", "disk", 1);
  setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
  App::Options options;
  options.headless = true;
  ASSERT_TRUE(Window::Open(options));  // a window that stays open takes the place of a display
  Window::Close();
  options.headless = false;
  options.home = testing::TempDir();
  ASSERT_TRUE(App::Start(options));
  AudioSource* radio = MotionTest::Make()->Add<AudioSource>();
  radio->clip = SoundClip::FromTones("loop square 440:3:0.5");
  radio->loops = true;
  radio->Play();  // it is long enough to be made meanwhile
  const auto loudest = [&] {
    const std::string bytes = Files::Read(file).value_or("");
    const auto* samples = reinterpret_cast<const std::int16_t*>(bytes.data());
    return bytes.size() < 2 ? 0 : *std::max_element(samples, samples + bytes.size() / 2);
  };
  for (int i = 0; i < 100 && loudest() < 1000; ++i) {
    App::Step(0.02f);
    usleep(20000);
  }
  EXPECT_GE(loudest(), 1000);
  // What is muted, or was begun this moment, ends too: a loop left over would hold its channel for ever.
  radio->SetVolume(0);
  radio->Stop();
  radio->SetVolume(1);
  radio->Play();
  radio->Stop();
  usleep(200000);  // it fades
  EXPECT_EQ(Mix_Playing(-1), 0);
  // Who goes on with a tune needs the place that is heard, however long it took to make.
  const Ref<SoundClip> made = SoundClip::FromTones("loop square 440:4:0.5");
  PlayingSound tune;
  tune.Begin(made, true, 1);
  for (int i = 0; i < 5000 && Mix_Playing(-1) == 0; ++i) {
    App::Step(0.5f);
    usleep(1000);
    tune.Update();
  }
  EXPECT_EQ(Mix_Playing(-1), 1);
  EXPECT_LT(tune.Place(), 0.1f);
  tune.Stop();
  App::Stop();
  for (const char* name : {"SDL_AUDIODRIVER", "SDL_DISKAUDIOFILE"}) unsetenv(name);
  Files::Delete(file);
}
