/*
 * Fills a scrolling list with a card for each active banner of the link type and pads a short list
 * with empty cards. OnCreate adapts the empty card once; DrawItem then rebuilds the whole list
 * from copies of the two templates.
 */
#include "lobby/options/KxGameScreen_Option_Link.h"

#include "core/settings/Region.h"
#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "lobby/menu/SlotBannerCard.h"
#include "net/records/Banners.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGameScreen_Option_Link);

using namespace UtilFunction;

void KxGameScreen_Option_Link::Describe(Fields& f) { FIELDS(f, m_BannerScrollRect, m_SlotBannerCard, m_SlotEmptyCard); }

/// Taiwan has a picture of its own for places without a banner.
void KxGameScreen_Option_Link::OnCreate() {
  Image* const picture = FindChildByNameComponent<Image>(m_SlotEmptyCard, "Image");
  if (Region_Server() != "tw" || !picture || !picture->GetSprite() || picture->GetSprite()->Name() != "bg_banner_non")
    return;
  // The picture is swapped on the template itself, so the copies that DrawItem makes later carry
  // it.
  if (Sprite* own = ResManager::GetResSprite("bg_banner_non_tw")) picture->SetSprite(own);
}

void KxGameScreen_Option_Link::DrawItem() {
  constexpr std::size_t fewest = 6;
  Object* const list = m_BannerScrollRect->Content();
  DestroyChild(list);
  std::size_t count = 0;
  for (const Ptr<BannerData>& banner : NetworkModule::UserData::lBannerDatas->Datas) {
    if (!banner->isActiveBanner(_tagBANNERTYPE::LINK)) continue;
    Object* const card = AddChild(list, m_SlotBannerCard->object);
    card->SetActive(true);
    card->Get<SlotBannerCard>()->SetCardData(banner);
    ++count;
  }
  // Two banners are followed by four empty cards; with six or more, none is added.
  for (; count < fewest; ++count) AddChild(list, m_SlotEmptyCard)->SetActive(true);
}
