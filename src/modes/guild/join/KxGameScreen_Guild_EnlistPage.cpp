/*
 * Serves a page that shows a guild list and may offer search, refresh and filter buttons. The
 * buttons only send requests or open the filter; a guild event sets isItemUpdate, and the rows are
 * made anew in DrawItem.
 */
#include "modes/guild/join/KxGameScreen_Guild_EnlistPage.h"

#include "core/UtilEventManager.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/InputField.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/join/GuildItemList.h"
#include "net/requests/Guild.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGameScreen_Guild_EnlistPage);

void KxGameScreen_Guild_EnlistPage::Describe(Fields& f) {
  FIELDS(f, guildItemList);
  // Optional because a page may have no search field. OnClickButtonFindHandler dereferences it, so
  // the find button belongs only on pages that have one.
  OPTIONAL_FIELDS(f, uiFrind_InputField);
  CALLS(f, OnClickButtonFindHandler, OnClickButtonRefreshHandler, OnClickButtonFilterHandler);
}

void KxGameScreen_Guild_EnlistPage::OnClickButtonFindHandler() {
  if (uiFrind_InputField->GetText().empty()) return Dialogs::ShowMessage(GuildText::nameMissing);
  Net::SendPacket_FindGuild(uiFrind_InputField->GetText());
}

void KxGameScreen_Guild_EnlistPage::OnClickButtonRefreshHandler() { Net::SendPacket_GuildRecommend(); }

void KxGameScreen_Guild_EnlistPage::OnClickButtonFilterHandler() { Screens::PopUp("KxGamePopup_Guild_Search_Filter"); }

void KxGameScreen_Guild_EnlistPage::DrawItem() { guildItemList->MakeItemList(); }

void KxGameScreen_Guild_EnlistPage::OnCreate() {
  // Added once at creation rather than on each enabling. The packet isn't checked, so any guild
  // event marks the list as out of date.
  UtilEventManager::checkEventGuild.Add(this,
                                        [this](UtilEventManager::Packet, const Value::List&) { isItemUpdate = true; });
}
