/*
 * Passes a numeric payload on through the shared Selection::m_SelectHeroMixGroup, set before the
 * tree makes its list; with any other payload the group selected earlier stays in place.
 */
#include "heroes/mix/KxGamePopup_HeroMixInfo.h"

#include "engine/objects/Fields.h"
#include "heroes/mix/HeroMixTree.h"
#include "net/session/Selection.h"

REGISTER_COMPONENT(KxGamePopup_HeroMixInfo);

void KxGamePopup_HeroMixInfo::OnSet(const Value& data) {
  RvController::OnSet(data);
  if (data.IsNumber()) Selection::m_SelectHeroMixGroup = data.Int();
  m_Tree->MakeList();
}

void KxGamePopup_HeroMixInfo::OnButtonClose() { CloseThis(); }

void KxGamePopup_HeroMixInfo::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_Tree);
  CALLS(f, OnButtonClose);
}
