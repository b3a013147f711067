/*
 * Keeps the unit and tile numbers of a place in step with the card that shows the unit.
 */
#include "modes/guildwar/defence/stGuildPVPDeck.h"

#include "cards/hero/SlotHeroCard.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/ModelView.h"
#include "net/records/HeroShowData.h"

void stGuildPVPDeck::Describe(Fields& f) { FIELDS(f, deckHeroCard); }

void stGuildPVPDeck::SetDeckCard(std::int32_t slotnumber, const Ptr<HeroShowData>& showData) {
  slotHeroPos = slotnumber;
  slotHeroHSN = showData ? showData->HSN : 0;
  deckHeroCard->SetCardData(showData, false);
}

const Ptr<HeroShowData>& stGuildPVPDeck::Unit() const { return deckHeroCard->heroShowData; }

// An empty place holds 0, so without the first test a search for 0 would find it.
bool stGuildPVPDeck::CompareHSN(std::int32_t hsn) const { return slotHeroHSN > 0 && slotHeroHSN == hsn; }

bool stGuildPVPDeck::IsFilled() const { return slotHeroHSN > 0 && slotHeroPos > 0; }
