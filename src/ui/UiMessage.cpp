/*
 * Fills the listed texts with messages looked up by key, when first enabled and again at each
 * change of language.
 */
#include "ui/UiMessage.h"

#include "core/UtilEventManager.h"
#include "data/ResManagerMessage.h"
#include "engine/Fields.h"
#include "engine/Text.h"

REGISTER_COMPONENT(UiMessage);

void UiMessage::OnEnable() {
  // The exchange lets only the first enabling through; otherwise every reopening would add one
  // more language handler.
  if (std::exchange(isFindObjects, true)) return;
  Refresh();
  UtilEventManager::changeLanguage.Add(this, [this](const std::string&, UtilEventManager::ListParams) { Refresh(); });
}

void UiMessage::Refresh() {
  // Entries without a text or key are skipped and keep what they show.
  for (const st_UiText& entry : listText)
    if (entry.uiText && !entry.stringKey.empty())
      entry.uiText->SetText(ResManagerMessage::GetMsg(std::string_view(entry.stringKey), entry.strParameter));
}

void UiMessage::st_UiText::Describe(Fields& f) {
  f("uiText", uiText)("stringKey", stringKey)("strParameter", strParameter);
}
void UiMessage::Describe(Fields& f) { f("listText", listText); }
