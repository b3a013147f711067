/*
 * Checks how a voice id is chosen for a hero and which voices may sound together. Ids are built
 * from the hero, the voice type and the region's language, but only where the voice table marks a
 * recording. Playing needs a scene with a listener and the supplied sounds, and returns an empty
 * reference when there is nothing to play.
 */
#include "cards/rules/HeroVoice.h"

#include <gtest/gtest.h>

#include <set>

#include "core/settings/Region.h"
#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/objects/Scenes.h"
#include "support/Harness.h"
#include "support/TableFile.h"
#include "support/Voices.h"

using namespace UtilFunction;

TEST(HeroVoice, SpeaksAsTheRegionDoes) {
  Harness app;
  Scenes::Create("HeroVoice");
  Object::Create("Ears")->Add<AudioListener>();
  const Voices sounds;
  // This region uses the Japanese recordings, so the rows marked only for "kr" must be passed
  // over.
  SetRegion_Server("tw");
  const TableFile voices("DataVoice_HeroVoice", R"([{"id":1001,"lobby01_jp":1,"lobby02_kr":1,"lobby02_jp":1,
      "growth_kr":1},{"id":1002}])");
  const TableFile texts(
      "DataVoice_StringBasedVoice",
      R"([{"StringKey":"hello","Voice_jp":"voice_1002_growth_jp","Voice_kr":"voice_1002_growth_kr"}])");
  EXPECT_EQ(GetHeroVoiceAudioID(1001, HeroVoiceType::lobby01), "voice_1001_lobby01_jp");
  // Growth is marked for "kr" only, so the given fallback is returned.
  EXPECT_EQ(GetHeroVoiceAudioID(1001, HeroVoiceType::growth, "sigh"), "sigh");
  std::set<std::string> heard;
  // Fifty draws make it practically certain that both lobby voices turn up.
  for (int i = 0; i < 50; ++i) heard.insert(GetHeroVoiceAudioID_RandomLobby(1001));
  EXPECT_EQ(heard, (std::set<std::string>{"voice_1001_lobby01_jp", "voice_1001_lobby02_jp"}));
  EXPECT_EQ(GetHeroVoiceAudioID_RandomLobby(1002), "");

  EXPECT_FALSE(PlayHeroVoice(""));
  EXPECT_FALSE(PlayHeroVoice("not downloaded"));
  EXPECT_FALSE(PlayStringBasedHeroVoice("unknown"));
  const Ref<SoundObject> first = PlayHeroIngameVoice("voice_1001_lobby01_jp"),
                         second = PlayHeroVoice("voice_1001_lobby02_jp");
  ASSERT_TRUE(first && second);
  const Ref<SoundObject> third = PlayStringBasedHeroVoice("hello");
  ASSERT_TRUE(third);
  EXPECT_EQ(third->id, "voice_1002_growth_jp");
  // The third voice replaces the second, while the in-game voice started first keeps playing
  // alongside it.
  app.Run(0.3f);
  EXPECT_TRUE(first && first->IsPlaying());
  EXPECT_FALSE(second && second->IsPlaying()) << "cut off";
  ForgetRegion();
}
