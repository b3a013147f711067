/*
 * Draws the rows of the two lists in the snowball popup, one card for a player and one for a band
 * of ranks. Reload gets an index, finds the popup among the card's parents, asks it for that row
 * and hides the panel when there is none. A card can be reloaded with another index, so drawing
 * has to set or clear what an earlier row left behind. Both cards share ShowThrowMedal.
 */
#include "cards/item/SlotItemCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "events/common/PageParts.h"
#include "events/rankings/KxGamePopup_ThrowEventRank.h"
#include "net/records/MiniGames.h"
#include "net/requests/Friend.h"
#include "net/session/UserData.h"
#include "ui/lists/InfinityBaseItem.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

namespace {
/// The first three places have one. The result: whether it shows.
bool ShowThrowMedal(Image* image, std::int32_t place) {
  constexpr std::int32_t medals = 3;
  // Place 2 asks for i_ranking_2; place 0 or 4 asks for nothing and gives null. The result follows
  // the sprite and not the place, so a medal without a sprite counts as not shown.
  Sprite* const medal =
      place >= 1 && place <= medals ? ResManager::GetResSprite(Format("i_ranking_{0}", place)) : nullptr;
  SetUI_ImageEnabled(image, medal);
  SetUI_ActiveSelf(image, medal != nullptr);
  return medal != nullptr;
}
}  // namespace

/// A player in a ranking of the snowball fight.
class ThrowEventRankCard : public InfinityBaseItem {
 public:
  void Reload(Ringscroll* infinity, std::int32_t _index) override {
    InfinityBaseItem::Reload(infinity, _index);
    const auto* const popup = object->FindUp<KxGamePopup_ThrowEventRank>();
    // Kept for OnClickSlot, which runs later. Without a popup or a row it becomes null, so the
    // card can't open the player it showed before.
    itemShowData = popup ? popup->GetRankingData(_index) : nullptr;
    m_Panel->SetActive(itemShowData != nullptr);
    if (itemShowData) UpdateCardData(*itemShowData);
  }
  void Describe(Fields& f) override {
    FIELDS(f, m_Panel, rankingImage, rankingText, rankingRatioText, heroLv, heroName, heroIcon, pointText);
    CALLS(f, OnClickSlot);
  }

 private:
  void UpdateCardData(const EventSnowRankingData& line) {
    constexpr std::int32_t points = 21607, place = 21609;
    // Medal and text exclude each other: place 1 shows its medal, place 4 shows its number, and a
    // place below 1 shows a dash.
    SetUI_ActiveSelf(rankingText, !ShowThrowMedal(rankingImage, line.nRanking));
    SetUI_Text(rankingText, line.nRanking < 1 ? "-" : ResManagerMessage::GetMsg(place, line.nRanking));
    // Both values must be above 0. Otherwise the share stays empty and the points read 0, whatever
    // the place is.
    const bool hasScore = line.nNum > 0 && line.nScore > 0;
    SetUI_Text(
        rankingRatioText,
        hasScore ? PageParts::ShareOfPlace(line.nRanking, UserData::sEventSnowRankingDataCollection->totalCount) : "");
    SetUI_Text(pointText, ResManagerMessage::GetMsg(points, UtilFunction::GetNumberComma(hasScore ? line.nScore : 0)));
    SetUI_Text(heroLv, Format("Lv.{0}", line._PlayerLevel));
    SetUI_Text(heroName, line.sName);
    SetUI_ImageEnabled(heroIcon,
                       line._heroBaseData ? ResManager::GetResSprite(line._heroBaseData->excelData.heroIcon) : nullptr);
  }
  void OnClickSlot() {
    // A row whose nCSN is 0 or less is still drawn, but a click on it sends nothing.
    if (itemShowData && itemShowData->nCSN > 0)
      Net::SendPacket_OtherUserDetailInfo(itemShowData->nCSN, itemShowData->sName);
  }

  Ref<Object> m_Panel;
  Ref<Image> rankingImage, heroIcon;
  Ref<Text> rankingText, rankingRatioText, heroLv, heroName, pointText;
  Ptr<EventSnowRankingData> itemShowData;
};
REGISTER_COMPONENT(ThrowEventRankCard);

/// What a band of ranks earns.
class ThrowEventRewardCard : public InfinityBaseItem {
 public:
  void Reload(Ringscroll* infinity, std::int32_t _index) override {
    InfinityBaseItem::Reload(infinity, _index);
    const auto* const popup = object->FindUp<KxGamePopup_ThrowEventRank>();
    const auto row = popup ? popup->GetRewardData(_index) : nullptr;
    m_Panel->SetActive(row != nullptr);
    if (row) UpdateCardData(row->excelData);
  }
  void Describe(Fields& f) override {
    FIELDS(f, m_Panel, slotItemCardTemplate, rankingImage, rankingText, rewardItemParent);
  }

 private:
  static std::string BandText(const stDataItem_Event_Throw_Rank_Reward& band) {
    constexpr std::int32_t firstInPercent = 100;  // from this row on, ranges are hundredths of a percent
    const std::string format = ResManagerMessage::GetMsg(band.Rank_Text);
    // This test comes first, so a percent row passes its upper limit alone. The division is
    // between integers: 1000 gives 10, and 1050 gives 10 as well.
    if (band.Rank_index >= firstInPercent) return Format(format, band.Rank_Max_Range / 100);
    // The text decides how many numbers it gets. For a band from 4 to 10, a text without {1}
    // receives just 10, and one with {1} receives 4 and 10.
    if (format.find("{1}") == std::string::npos) return Format(format, band.Rank_Max_Range);
    return Format(format, band.Rank_Min_Range, band.Rank_Max_Range);
  }
  void UpdateCardData(const stDataItem_Event_Throw_Rank_Reward& band) {
    constexpr std::int32_t rewards = 4;
    // The upper end of the band picks the medal, so a band from 1 to 1 gets the first. The result
    // isn't used here: the text stays visible beside the medal, unlike on the player's card.
    ShowThrowMedal(rankingImage, band.Rank_Max_Range);
    SetUI_Text(rankingText, BandText(band));
    // A reload would otherwise add the new items after those of the band drawn before.
    rewardItemParent->DestroyChildren();
    for (std::int32_t number = 1; number <= rewards; ++number) {
      // Rewards are read from index 1 to 4; index 0 is not used.
      const std::int32_t itemID = band.Rank_Reward_item[number];
      // An empty slot is skipped and doesn't end the loop, so items in slots 1 and 3 both appear.
      // The lookup stands before AddCard so that an unknown item leaves no blank card.
      if (itemID < 1 || !DataItem_Item::Instance()->GetResource(itemID)) continue;
      PageParts::ShowItem(PageParts::AddCard<SlotItemCard>(rewardItemParent, slotItemCardTemplate), itemID,
                          band.Rank_Reward_count[number]);
    }
  }

  Ref<Object> m_Panel, slotItemCardTemplate, rewardItemParent;
  Ref<Image> rankingImage;
  Ref<Text> rankingText;
};
REGISTER_COMPONENT(ThrowEventRewardCard);
