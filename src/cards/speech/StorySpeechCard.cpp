/*
 * Fits a speech bubble to its text: SetStorySpeech writes the text and raises isItemUpdate, and
 * the next OnFrame measures and resizes.
 */
#include "cards/speech/StorySpeechCard.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "ui/RectTransformExtensions.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(StorySpeechCard);

void StorySpeechCard::stStoryUI::Describe(Fields& f) { FIELDS(f, ui_StoryRect, ui_StorySpeech, ui_MaxSize); }

void StorySpeechCard::Describe(Fields& f) {
  FIELDS(f, ui_StoryData);
  CALLS(f, OnButton_StorySpeech);
}

// The flag starts out true, so the first OnFrame shows the text once it is laid out.
void StorySpeechCard::OnCreate() { UtilFunction::SetUI_ActiveSelf(ui_StoryData.ui_StorySpeech, false); }

void StorySpeechCard::OnFrame() {
  if (isItemUpdate) ShowLayout_StoryText();
}

void StorySpeechCard::SetStorySpeech(const std::string& storyText) {
  UtilFunction::SetUI_Text(ui_StoryData.ui_StorySpeech, storyText);
  isItemUpdate = true;
}

void StorySpeechCard::Resize(Vec2 size) {
  RectTransformExtensions::SetSizeDelta(ui_StoryData.ui_StoryRect, size);
  RectTransformExtensions::SetSizeDelta(ui_StoryData.ui_StorySpeech->object, size);
}

void StorySpeechCard::ShowLayout_StoryText() {
  isItemUpdate = false;
  const Text* const text = ui_StoryData.ui_StorySpeech;
  UtilFunction::SetUI_ActiveSelf(text, ui_StoryData.ui_StoryRect != nullptr);
  if (!text || !ui_StoryData.ui_StoryRect) return;
  const Vec2 limit = ui_StoryData.ui_MaxSize;
  // Opens the box to its limit first, so that the text isn't measured within the size left by a
  // shorter one.
  Resize(limit);
  // Under a limit of 350 by 250, a preferred size of 120.3 by 40 becomes 121 by 40.
  Resize({std::min(std::ceil(text->PreferredWidth()), limit.x), std::min(text->PreferredHeight(), limit.y)});
}
