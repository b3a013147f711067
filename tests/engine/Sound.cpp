/*
 * Tests sounds from their making to the device. Most tests run on a MotionTest app and move its
 * time by hand: they cover effects, music and voices, clips made from a line of tones or from the
 * bytes of a WAV file, and tunes that go on where another player left them. The last one starts
 * the whole app with SDL's disk driver and measures what arrives in the file, so there real time
 * matters too.
 */
#include "engine/device/Sound.h"

#include <SDL_mixer.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <memory>

#include "engine/base/Files.h"
#include "engine/device/Window.h"
#include "engine/objects/App.h"
#include "support/MotionTest.h"
#include "support/Voices.h"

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
  // A paused tune still counts as the current music.
  EXPECT_EQ(Sound::Music(), title);
  title->Resume();
  EXPECT_TRUE(title->IsPlaying());
  Sound::StopAll();
  EXPECT_TRUE(title->IsPlaying()) << "effects and voices only";
  const Ref<SoundObject> lobby = Sound::PlayMusic("bgm_lobby");
  EXPECT_FALSE(title->IsPlaying());
  // Music is forgotten along with the object that plays it.
  Object::Destroy(lobby->object);
  app.Frames(1);
  EXPECT_EQ(Sound::Music(), nullptr);
}

TEST(Sound, TonesAreWrittenInVoicesAndBeats) {
  // A note without a length takes that of the one before, even across voices. The first line gives
  // 0.5 + 0.5 + 1 + 1 = 3 s, with the chord counted once and the rest included. Parts joined by +
  // sound together, so the second lasts 1 s. In the third, 2 beats × 4 rounds × 0.5 s make 4 s.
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
    // A line that can't be read, or would last too long such as 900 rounds of 1 s, gives no clip;
    // that counts as 0 below.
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
  // At one byte a sample, 11025 bytes at a rate of 22050 last 0.5 s. 2'400'001 bytes at 4000 are
  // just over 600 s and are refused for their length.
  for (const Case& c : {Case{22050, 11025, 0.5f}, {1, 12800, 0}, {4000, 2'400'001, 0}, {2'000'000'000, 100, 0}}) {
    std::string file = "RIFF";
    // Appends the raw bytes of each number, so the type of an argument decides the width of its
    // field: 4 bytes for the 32-bit ones, 2 for the 16-bit ones. WAV wants the low byte first,
    // which is the machine's own order on little-endian hardware.
    const auto add = [&file](auto... numbers) {
      (file.append(reinterpret_cast<const char*>(&numbers), sizeof numbers), ...);
    };
    constexpr std::uint16_t plain = 1, mono = 1, bytesOfOne = 1, bits = 8;
    // The RIFF size counts all that follows it: 4 for "WAVE", 24 for the format chunk, 8 for the
    // head of the data chunk, and the data.
    add(36 + c.bytes);
    file += "WAVEfmt ";
    add(16u, plain, mono, c.rate, c.rate, bytesOfOne, bits);
    file += "data";
    add(c.bytes);
    // In unsigned 8-bit samples 0x80 is the middle, that is silence.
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
  // 10 s played and 1 s of fading: the new player takes up the tune at 11.
  EXPECT_NEAR(menu.Place(), 11, 0.01) << "in time with what fades";
  // One full length later the loop is back at the same place.
  app.Step(float(tune->Length()));
  EXPECT_NEAR(menu.Place(), 11, 0.01) << "round and round";
  menu.Stop();
  // After 5 s the fade is over, so there is nothing left to join and the tune starts from 0.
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
  // The voice exists by now, but without a listener in the world it isn't played and a line is
  // logged instead.
  EXPECT_EQ(Sound::PlayVoice("voice_1001_lobby01_jp", false), nullptr);
  EXPECT_TRUE(app.Logged("no audio listener"));
  MotionTest::Make("Ears")->Add<AudioListener>();
  const Ref<SoundObject> first = Sound::PlayVoice("voice_1001_lobby01_jp", false);
  const Ref<SoundObject> fight = Sound::PlayVoice("voice_1001_battle_skill_jp", true);
  ASSERT_TRUE(first && fight);
  EXPECT_TRUE(first->IsPlaying());
  // The second voice from outside battle ends the first; the one started with true goes on beside
  // it.
  const Ref<SoundObject> second = Sound::PlayVoice("voice_1002_lobby01_jp", false);
  EXPECT_FALSE(first->IsPlaying());
  EXPECT_TRUE(fight->IsPlaying() && second->IsPlaying());
}

TEST(Sound, ReachesTheDevice) {
  // A driver that writes what the speakers would get into a file.
  const std::string file = testing::TempDir() + "sound-" + std::to_string(getpid()) + ".raw";
  // SDL reads these variables when it opens the audio device, so they have to be set before
  // App::Start.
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
  // The highest 16-bit sample written so far, or 0 while the file is missing or has less than one
  // sample.
  const auto loudest = [&] {
    const std::string bytes = Files::Read(file).value_or("");
    const auto* samples = reinterpret_cast<const std::int16_t*>(bytes.data());
    return bytes.size() < 2 ? 0 : *std::max_element(samples, samples + bytes.size() / 2);
  };
  // Waits up to about 2 s. Each round moves game time by 0.02 s and sleeps just as long, so both
  // clocks keep pace.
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
  for (int i = 0; i < 5000 && Mix_Playing(-1) > 0; ++i) usleep(1000);  // it fades
  EXPECT_EQ(Mix_Playing(-1), 0);
  // Who goes on with a tune needs the place that is heard, however long it took to make.
  const Ref<SoundClip> made = SoundClip::FromTones("loop square 440:4:0.5");
  PlayingSound tune;
  tune.Begin(made, true, 1);
  // Here game time runs far ahead: 0.5 s for each millisecond slept. Ten rounds of waiting would
  // put the game clock at 5 s, yet the place must stay below 0.1 s, since the tune has only just
  // become audible.
  for (int i = 0; i < 5000 && Mix_Playing(-1) == 0; ++i) {
    App::Step(0.5f);
    usleep(1000);
    tune.Update();
  }
  EXPECT_EQ(Mix_Playing(-1), 1);
  EXPECT_LT(tune.Place(), 0.1f);
  tune.Stop();
  // Closes the app before its variables are taken back and the file that the driver writes to is
  // deleted.
  App::Stop();
  for (const char* name : {"SDL_AUDIODRIVER", "SDL_DISKAUDIOFILE"}) unsetenv(name);
  Files::Delete(file);
}
