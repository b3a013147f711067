/*
 * Writes the messages of the listed keys into their texts when first enabled, and again whenever
 * the language changes.
 */
#include "ui/widgets/UiMessage.h"

#include "core/UtilEventManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"

REGISTER_COMPONENT(UiMessage);

void UiMessage::OnEnable() {
  // Later enablings add no second listener; the first one keeps the texts current.
  if (std::exchange(isFindObjects, true)) return;
  Refresh();
  UtilEventManager::changeLanguage.Add(this, [this](const std::string&, UtilEventManager::ListParams) { Refresh(); });
}

void UiMessage::Refresh() {
  // Entries without a text or a key are passed over.
  for (const st_UiText& entry : listText)
    if (entry.uiText && !entry.stringKey.empty())
      entry.uiText->SetText(ResManagerMessage::GetMsg(std::string_view(entry.stringKey), entry.strParameter));
}

void UiMessage::st_UiText::Describe(Fields& f) { FIELDS(f, uiText, stringKey, strParameter); }
void UiMessage::Describe(Fields& f) { FIELDS(f, listText); }
