/*
 * Presents a hero's title, figure and story on a background in the colour of its element, and lets
 * it speak. OnSet takes just the HeroID from the payload, finds the table row and draws at once,
 * without waiting for a frame. The row stays in heroBase for the click handlers, which do nothing
 * while it is null.
 */
#include "heroes/detail/KxGamePopup_HeroBook_Story.h"

#include <cstdint>
#include <vector>

#include "cards/hero/HeroDisplay.h"
#include "cards/rules/GameDataDisplay.h"
#include "data/general/DataMain_Private.h"
#include "data/general/DataMain_Story.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/HeroTypes.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/HeroRows.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_HeroBook_Story);

using UtilFunction::ChangeChildRaycast, UtilFunction::FindHeroSkelo, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_Text;

namespace {
// An element without a case of its own gets the default tint.
Color StoryTintOf(eHeroElement element) {
  switch (element) {
    case eHeroElement::FIRE: return Color::Bytes(0x65211fff);
    case eHeroElement::TREE: return Color::Bytes(0x225c4cff);
    case eHeroElement::LIGHT: return Color::Bytes(0x7f5829ff);
    case eHeroElement::DARK: return Color::Bytes(0x4e355fff);
    default: return Color::Bytes(0x1c4361ff);
  }
}
}  // namespace

void KxGamePopup_HeroBook_Story::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroTitle, heroSkeloBase, uiBGGradient, uiStoryDesc, uiStoryScroll, m_StoryButton);
  CALLS(f, OnClickHeroSkelo, OnButtonHistory, OnButtonClose);
}

void KxGamePopup_HeroBook_Story::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Ptr<HeroShowData> hero = HeroScreens::RecordOf<HeroShowData>(data, this);
  heroBase = hero ? DataHero_HeroBase::Instance()->GetResource(hero->HeroID) : nullptr;
  if (heroBase) ShowHeroInfo();
}

void KxGamePopup_HeroBook_Story::OnFrame() { HeroScreens::HoldAtTop(*this, uiStoryScroll); }

void KxGamePopup_HeroBook_Story::ShowHeroInfo() {
  const stResData_HeroBase& hero = heroBase->excelData;
  // Only the lower colour depends on the hero; the upper one is read back and set unchanged. A
  // background without the effect is left as it is.
  if (GradientEffect* gradient = uiBGGradient->Find<GradientEffect>())
    gradient->SetColors(gradient->Top(), StoryTintOf(heroBase->heroElementType));
  heroTitle.Show(hero);
  // The button needs both a History id and a row for it, so OnButtonHistory is not offered for a
  // story that cannot be found.
  SetUI_ActiveSelf(m_StoryButton, hero.History != 0 && DataMain_Story::Instance()->GetResource(hero.History));
  DrawHeroDesc(hero);
  FindHeroSkelo(heroSkeloBase, hero.id);
  // Works on the children of heroSkeloBase, so the figure has to be put there first.
  ChangeChildRaycast(heroSkeloBase);
  // The hero speaks on opening, just as when its figure is clicked.
  OnClickHeroSkelo();
}

void KxGamePopup_HeroBook_Story::DrawHeroDesc(const stResData_HeroBase& hero) {
  constexpr std::int32_t storyAndSpeech = 20738;
  constexpr std::size_t textCount = 5;
  std::vector<FormatArg> texts{hero.story};
  if (const auto said = DataMain_Private::Instance()->GetResource(hero.id))
    texts.insert(texts.end(), said->listSpeech.begin(), said->listSpeech.end());
  // The message gets exactly five texts: the story, then the speeches. With two speeches the last
  // two texts are empty; with six, the last two speeches are cut off. A hero without a speech row
  // still shows its story.
  texts.resize(textCount, "");
  SetUI_Text(uiStoryDesc, ResManagerMessage::GetMsg(storyAndSpeech, texts));
}

void KxGamePopup_HeroBook_Story::OnClickHeroSkelo() {
  if (heroBase) HeroDisplay::PlayLobbyVoice(heroBase->excelData.id);
}

void KxGamePopup_HeroBook_Story::OnButtonHistory() {
  if (!heroBase) return;
  Screens::PopUp("KxGamePopup_Story", Value::List{heroBase->excelData.History, false, nullptr, 0});
  // Otherwise the hero's line could go on over the story that has just been opened.
  Sound::StopVoice();
}
