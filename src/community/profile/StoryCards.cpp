/*
 * Fills the two kinds of card from which a story is picked to be seen again: one for an area, one
 * for the scene before or after a stage. SetCardData stores the id and sets texts and panels; a
 * press then hands the stored id to m_ClickHandler, so what happens next is up to the owner. The
 * stage card also follows the scene's chain of lines to find who speaks and shows their icons. For
 * m_OpeningID both take their title from a message, since the opening is not looked up in the
 * tables.
 */
#include "community/profile/StoryCards.h"

#include <algorithm>
#include <set>

#include "data/general/DataMain_Story.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/versus/Showing.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SlotStoryAreaCard);
REGISTER_COMPONENT(SlotStorySelectCard);

void SlotStoryAreaCard::Describe(Fields& f) {
  FIELDS(f, m_SelectCardBG, m_CardPanel, m_LockPanel, AreaIcon, AreaNumText, AreaNameText, AreaNameText_D);
  CALLS(f, OnButton);
}

// An id without a row in the area table leaves the texts as they were, while the panels still
// follow isLock.
void SlotStoryAreaCard::SetCardData(std::int32_t id, bool isLock) {
  m_AreaID = id;
  SetUI_ActiveSelf(AreaIcon, id == m_OpeningID);
  SetUI_ActiveSelf(AreaNumText, id != m_OpeningID);
  if (id == m_OpeningID) {
    SetUI_Text(AreaNameText, ResManagerMessage::GetMsg("System_6000000"));
  } else if (const auto area = DataStage_AreaBase::Instance()->GetResource(id)) {
    SetUI_Text(AreaNumText, Format("{0}", area->excelData.ui_area_id));
    SetUI_Text(AreaNameText, area->excelData.areaname);
    SetUI_Text(AreaNameText_D, area->excelData.areaname);
  }
  SetUI_ActiveSelf(m_CardPanel, !isLock);
  SetUI_ActiveSelf(m_LockPanel, isLock);
}

void SlotStoryAreaCard::OnButton() {
  if (m_ClickHandler) m_ClickHandler(m_AreaID, m_SelectCardBG);
}

void SlotStorySelectCard::Describe(Fields& f) {
  FIELDS(f, m_CardPanel, m_HeroPanel, m_LockPanel, m_HeroIcon, m_TitleText, m_TitleText_D);
  CALLS(f, OnButtonStory);
}

void SlotStorySelectCard::SetCardData(std::int32_t StageID, bool isEnding, bool isLock) {
  constexpr std::int32_t openingTitle = 6000000;
  // Stored ahead of the early returns, so a press reports this stage even when it has no row.
  m_StageID = StageID;
  m_isEnding = isEnding;
  if (StageID == m_OpeningID) {
    SetUI_Text(m_TitleText, ResManagerMessage::GetMsg(openingTitle));
    SetUI_ActiveSelf(m_HeroPanel, false);
    SetUI_ActiveSelf(m_LockPanel, false);
    return;
  }
  const auto stage = DataStage_StageBase::Instance()->GetResource(StageID);
  if (!stage) return;
  const std::int32_t scene = isEnding ? stage->excelData.story_out : stage->excelData.story_in;
  // The scene's first line supplies the title: its L_Script is the number of a message, put after
  // the stage's name.
  if (const auto first = DataMain_Story::Instance()->GetResource(scene)) {
    const std::string title = Format("<color=#93a1bf>{0}</color> {1}", stage->excelData.stagename,
                                     ResManagerMessage::GetMsg(first->excelData.L_Script));
    SetUI_Text(m_TitleText, title);
    SetUI_Text(m_TitleText_D, title);
  }
  if (isLock)
    m_TitleText->SetColor({1, 1, 1, 1});
  else
    ShowSpeakers(scene);
  SetUI_ActiveSelf(m_CardPanel, !isLock);
  SetUI_ActiveSelf(m_LockPanel, isLock);
}

std::vector<std::int32_t> SlotStorySelectCard::SpeakersOf(std::int32_t scene) {
  std::vector<std::int32_t> speakers;
  std::set<std::int32_t> visited;
  // The insertion fails for an index already seen, which ends a chain that links back. With 10
  // (heroes 3 and 0, link 11) and 11 (heroes 3 and 5, link 10) the result is 3, 5.
  for (std::int32_t index = scene; visited.insert(index).second;) {
    const auto line = DataMain_Story::Instance()->GetResource(index);
    if (!line) break;
    // 0 means nobody on that side. The vector is searched, as a set would lose the order of
    // appearance.
    for (const std::int32_t hero : {line->excelData.L_hero, line->excelData.R_hero})
      if (hero != 0 && std::ranges::find(speakers, hero) == speakers.end()) speakers.push_back(hero);
    index = line->excelData.link;
  }
  return speakers;
}

void SlotStorySelectCard::ShowSpeakers(std::int32_t scene) {
  // Without this, a card filled a second time would add its icons to those of the earlier stage.
  m_HeroPanel->DestroyChildren();
  for (const std::int32_t id : SpeakersOf(scene)) {
    const auto hero = DataHero_HeroBase::Instance()->GetResource(id);
    if (Sprite* const icon = hero ? ResManager::GetResSprite(hero->excelData.heroIcon) : nullptr)
      UtilFunction::SetUI_ImageEnabled(Versus::AddCard<Image>(m_HeroPanel, m_HeroIcon), icon);
  }
}

void SlotStorySelectCard::OnButtonStory() {
  if (m_ClickHandler) m_ClickHandler(m_StageID, m_isEnding);
}
