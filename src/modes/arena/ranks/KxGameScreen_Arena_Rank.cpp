/*
 * Runs the tabbed screen of arena records and rankings. On enabling, it listens for new lists
 * before it asks for the results, so that an answer can't arrive unheard. The event then marks the
 * pages for an update through OnNewLists. The notice dot follows a saved count, which is read
 * again on opening and on each change of tab.
 */
#include "modes/arena/ranks/KxGameScreen_Arena_Rank.h"

#include "core/UtilEventManager.h"
#include "core/settings/UserPrefs.h"
#include "engine/objects/Fields.h"
#include "modes/arena/ArenaRules.h"
#include "modes/arena/ranks/KxGameScreen_Arena_Rank_ItemList.h"
#include "modes/versus/Showing.h"
#include "net/requests/Arena.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using UtilFunction::SetUI_ActiveSelf;

REGISTER_COMPONENT(KxGameScreen_Arena_Rank);

void KxGameScreen_Arena_Rank::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, ui_ResultNoticeDot);
  CALLS(f, OnButtonHelp);
}

void KxGameScreen_Arena_Rank::OnButtonHelp() {
  // The index is the one that the page last drew, so the popup gets 0 while a page shows no grade.
  const auto* page = Page(listTabMenu.selectMenu);
  Screens::PopUp("KxGamePopup_Arena_Grade", page ? page->MyArenaRankGradeIndex : 0);
}

void KxGameScreen_Arena_Rank::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A payload without a number leaves the tab as it is.
  if (const auto tab = Versus::NumberOf(this, data)) Versus::SelectTab(listTabMenu, *tab);
  ShowUnseenDefences();
}

void KxGameScreen_Arena_Rank::OnCreate() {
  RvController::OnCreate();
  listTabMenu.Bind(this);
  // The dot has to be read again here, because drawing the page with the results sets the saved
  // count to 0.
  Versus::OnTabChosen(listTabMenu, this, [this] { ShowUnseenDefences(); });
}

void KxGameScreen_Arena_Rank::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkUpdateArenaRank, &KxGameScreen_Arena_Rank::OnNewLists);
  Versus::Announce(this);
  Net::SendPacket_ArenaResultList();
}

KxGameScreen_Arena_Rank_ItemList* KxGameScreen_Arena_Rank::Page(std::int32_t tab) const {
  return tab >= 0 && tab < std::ssize(listTabMenu.tabPage)
             ? dynamic_cast<KxGameScreen_Arena_Rank_ItemList*>(listTabMenu.tabPage[tab].Get())
             : nullptr;
}

void KxGameScreen_Arena_Rank::ShowUnseenDefences() {
  SetUI_ActiveSelf(ui_ResultNoticeDot, GameUserData::UserPrefs::PreGetInt(ArenaRules::unseenDefencesKey) > 0);
}

void KxGameScreen_Arena_Rank::OnNewLists(std::int32_t, const Value::List&) {
  // Relies on Page returning null past the last tab: with four pages, tab 4 ends the loop. A page
  // of another type would end it as well.
  for (std::int32_t tab = 0; Page(tab); ++tab) Page(tab)->UpdateArenaRank();
}
