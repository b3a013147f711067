/*
 * Fills one row of the guild's score list. The rank is handed in by the caller, since a card knows
 * nothing of the other members.
 */
#include "modes/guild/plain/SlotGuildScoreCard.h"

#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Friends.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(SlotGuildScoreCard);

void SlotGuildScoreCard::Describe(Fields& f) { FIELDS(f, m_Panel, HeroIcon, Rank, Name, Score); }

void SlotGuildScoreCard::SetCardData(std::int32_t rank, const Ptr<FriendData>& member) {
  // A missing member hides the whole panel, and the labels are left alone.
  SetUI_ActiveSelf(m_Panel, member != nullptr);
  if (!member) return;
  // A member may come without hero data, or the hero without a sprite; the image then stays
  // unchanged.
  if (member->heroBaseData)
    if (Sprite* icon = ResManager::GetResSprite(member->heroBaseData->excelData.heroIcon))
      SetUI_ImageEnabled(HeroIcon, icon);
  SetUI_TextNumber(Rank, rank);
  SetUI_Text(Name, member->Name);
  SetUI_TextNumber(Score, member->RaidSeasonScore);
}
