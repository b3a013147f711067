/*
 * Checks small components that sit beside a text, button, toggle or image and change how it reads,
 * sounds or looks. Each test shows a short layout, changes one thing such as the language or the
 * toggle, and reads the result from the widget.
 */
#include <gtest/gtest.h>

#include "core/settings/PlayerPrefManager.h"
#include "engine/device/Sound.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "support/ScreenHarness.h"
#include "support/TableFile.h"
#include "ui/widgets/UiImageOffset.h"

namespace {
int SoundsOf(std::string_view id) {
  int playing = 0;
  // The comparison adds 1 for each sound object with this id, so repeated sounds count separately.
  for (const SoundObject* sound : FindAllInScenes<SoundObject>(Search::All)) playing += sound->id == id;
  return playing;
}
}  // namespace

TEST(SmallParts, MessagesFollowTheLanguage) {
  Harness app;
  PlayerPrefManager::Instance()->Setting_Language = "English";
  // The table has to be in place before the layout is shown, since the message is looked up from
  // it.
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"5","English":"Hello {0}","Korean":"안녕 {0}"}])");
  app.Show(
      R"(<Panel><With is="UiMessage" listText.0.uiText="Line" listText.0.stringKey="5" listText.0.strParameter="Ann"/>
    <Text name="Line"/></Panel>)");
  EXPECT_EQ(app.TextOf("Line"), "Hello Ann");
  // The shown text follows the setting at once, without a frame in between, and the parameter is
  // filled in again.
  PlayerPrefManager::Instance()->Setting_Language = "Korean";
  EXPECT_EQ(app.TextOf("Line"), "안녕 Ann");
}

TEST(SmallParts, ButtonsAndPopupsSound) {
  ScreenHarness app;
  app.Show(R"(<Panel name="Box"><With is="UiSoundPopup" soundClose="POPUP_close"/>
    <Button name="Ok" anchor="center"/></Panel>)");  // the theme lets every button sound
  // The layout names just the closing sound; the opening one is the component's default.
  EXPECT_EQ(SoundsOf("FE_popup"), 1);
  app.Step();
  app.Tap("Ok");
  EXPECT_EQ(SoundsOf("Button_Effect"), 1);
  app.At("Box")->SetActive(false);
  EXPECT_EQ(SoundsOf("POPUP_close"), 1);
}

TEST(SmallParts, TabsColourTheirLabel) {
  Harness app;
  app.Show(
      R"(<Toggle name="Tab" style="tab" on="1"><With is="UiToggleTextColor" m_Label="Label" m_isTabTextDisableOutline="0"/>
    <Text name="Label" text="Heroes" outline="black"/></Toggle>)");
  app.Step();
  EXPECT_EQ(app.At<Text>("Label")->GetColor(), Colors::white);
  app.At<Toggle>("Tab")->SetOn(false);
  EXPECT_EQ(app.At<Text>("Label")->GetColor(), Color::Bytes(0x8ca0beff));
  // With m_isTabTextDisableOutline at 0, the label loses its outline along with its colour when
  // the tab goes off.
  EXPECT_FALSE(app.At<OutlineEffect>("Label")->Enabled());
}

TEST(SmallParts, APictureShowsItsQuarter) {
  Harness app;
  app.Show(
      R"(<Panel><Image name="Whole" sprite="icon_gem"/><Image name="Part" sprite="icon_gem"><With is="UiImageOffset"
    spriteScale="0.5,0.5" spriteOffset="0.5,0.5"/></Image></Panel>)");
  app.Step();
  const UiMesh &whole = app.At<Graphic>("Whole")->Mesh(), &part = app.At<Graphic>("Part")->Mesh();
  // Vertices 0 and 2 are opposite corners. The expected values come from the whole picture's own
  // coordinates, not from 0.5, so they hold wherever the sprite lies in its texture.
  const Vec2 middle = (whole.vertices[0].uv + whole.vertices[2].uv) / 2;
  EXPECT_TRUE(Near(part.vertices[0].uv, middle));
  EXPECT_TRUE(Near(part.vertices[2].uv, whole.vertices[2].uv));
}
