/*
 * Fills one card of the banner strip and reacts to a tap on it. SetCardData keeps the banner and
 * redraws: the remaining time at once, the picture later, when the GetTexture routine has
 * downloaded it. Picture and link are both chosen by the account's language through Chosen.
 * OnButton passes the link to Net::MoveShortcut together with the banner's move value.
 */
#include "lobby/menu/SlotBannerCard.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "cards/rules/Shortcuts.h"
#include "core/log/Log.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/device/Http.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/Banners.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotBannerCard);

using namespace UtilFunction;

namespace {
constexpr std::int64_t largestPicture = 4 << 20;

const std::string& Chosen(std::int32_t language, const std::string& japanese, const std::string& korean,
                          const std::string& simplified, const std::string& traditional, const std::string& all) {
  // A language without a text of its own, or with an empty one, falls back to the common text: 23
  // with an empty korean gives all. The result refers to one of the arguments, so it is valid only
  // as long as the banner's strings are.
  const std::string& own = language == 22   ? japanese
                           : language == 23 ? korean
                           : language == 40 ? simplified
                           : language == 41 ? traditional
                                            : all;
  return own.empty() ? all : own;
}

std::int32_t LanguageOfAccount() { return NetworkModule::UserData::sOptionData->Language; }

/// The server's addresses lead to the web and nowhere else.
bool IsWebAddress(const std::string& url) { return url.starts_with("https://") || url.starts_with("http://"); }
}  // namespace

const std::string& SlotBannerCard::PictureOf(const BannerData& b, std::int32_t language) {
  return Chosen(language, b.sImageJa, b.sImageKo, b.sImageCn, b.sImageTw, b.sImage);
}
const std::string& SlotBannerCard::LinkOf(const BannerData& b, std::int32_t language) {
  return Chosen(language, b.sUrlJa, b.sUrlKo, b.sUrlCn, b.sUrlTw, b.sUrl);
}

void SlotBannerCard::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, m_CardPanel);
  FIELDS(f, m_BannerImage, m_RemainTime);
  CALLS(f, OnButton);
}

void SlotBannerCard::FindObjects() {
  // The search runs once at most, from OnEnable or SetCardData, whichever comes first, and not at
  // all if the panel is already assigned.
  if (std::exchange(isFindObjects, true) || m_CardPanel) return;
  m_CardPanel = FindChildByName(object, "CardPanel");
}

void SlotBannerCard::OnEnable() { FindObjects(); }

void SlotBannerCard::SetCardData(const Ptr<BannerData>& banner) {
  FindObjects();
  m_BannerData = banner;
  UpdateCardData();
}

void SlotBannerCard::UpdateCardData() {
  SetUI_ActiveSelf(m_CardPanel, m_BannerData != nullptr);
  if (!m_BannerData) return;
  constexpr double day = 86400, daysOfNoEnd = 365;
  const double left = static_cast<double>(GetRemainTime(m_BannerData->nEndDate));
  SetUI_Text(m_RemainTime, GetRemainTimeStr(left));
  // Rounded up to whole days: 363.2 days become 364 and the time is shown, 364.5 become 365 and it
  // is hidden, as for a banner without an end.
  SetUI_ActiveSelf(m_RemainTime, std::ceil(left / day) < daysOfNoEnd);
  // A download still running for the former banner is ended, or its picture could arrive later and
  // replace the new one.
  loading_.Stop();
  if (const std::string& url = PictureOf(*m_BannerData, LanguageOfAccount()); !url.empty())
    loading_ = Start(GetTexture(url));
}

// The address is taken by value because the routine goes on after its caller has returned.
Routine SlotBannerCard::GetTexture(std::string url) {
  HttpRequest request;
  std::string error = "not an address of the web";
  Ref<Texture> texture;
  if (IsWebAddress(url)) {
    request = HttpRequest::Get(url, {{}, 30, {}, largestPicture});
    co_await request.Finished();
    error = request.Error();
    if (request.Succeeded()) texture = Texture::Decode(request.Body(), url);
  }
  // Refused addresses, failed downloads and data that cannot be decoded all end here and leave the
  // card's image as it was.
  if (!texture) {
    LogError(Format("*** Error SlotBannerCard::GetTexture(), WWW download had an error={0}, url={1}", error, url));
    co_return;
  }
  const Rect whole{0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
  SetUI_ImageEnabled(m_BannerImage, Sprite::Create(texture, whole, url, {}));
}

void SlotBannerCard::OnButton() {
  if (!m_BannerData) return;
  const std::string& target = LinkOf(*m_BannerData, LanguageOfAccount());
  if (!target.empty()) Net::MoveShortcut(target, m_BannerData->nMoveValue1);
}
