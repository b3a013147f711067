// The strip of banners: it moves on by itself and follows swipes.
#include <cmath>
#include <cstdlib>

#include "core/log/Log.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "lobby/menu/KxGameLobbyMenu.h"
#include "lobby/menu/SlotBannerCard.h"
#include "net/records/Banners.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {
constexpr double secondsShown = 3;
}

// The target is one whole page further left: with width 600 and extent 1200, both -600 and -650
// give -1200, because truncation drops the part of a page. At the extent or past it the strip goes
// round to 0. A width below 1 also gives 0, before anything is divided by it.
float BannerStrip::Next(float x, std::int32_t width, float extent) {
  if (width < 1 || std::abs(x) >= extent) return 0;
  const auto page = static_cast<float>(width);
  return page * std::trunc(x / page) - page;
}

// Truncates, so a page counts until the strip has left it entirely: with width 600, -599 is still
// page 0 and -600 is page 1.
std::int32_t BannerStrip::PageAt(float x, std::int32_t width) {
  return width < 1 ? 0 : static_cast<std::int32_t>(std::abs(x / static_cast<float>(width)));
}

bool BannerStrip::After(const Swipe& swipe, std::int32_t width, float extent, float& x) {
  const auto [angle, distanceX, distanceY, leastX, leastY] = swipe;
  if (angle > 150 || (angle < -150 && distanceY > leastY)) return false;
  // A long upward swipe leaves the strip alone; a shorter one falls through and lets it settle on
  // a page.
  if (angle > -30 && angle < 30 && distanceY > leastY) return false;
  if (width < 1) return false;
  if (angle >= -110 && angle <= -50 && distanceX > leastX) {
    x = Next(x, width, extent);
    return true;
  }
  // What is left settles on a whole page. With width 600 and x at -520, start is 0: a long enough
  // swipe to the right stops there, while anything else goes to -600, since 520 is more than half
  // a page.
  const auto page = static_cast<float>(width);
  const float start = page * std::trunc(x / page);
  const bool isBack = angle >= 50 && angle <= 110 && distanceX > leastX;
  const bool isNearerToNext = std::abs(std::fmod(x, page)) > static_cast<float>(width / 2);
  x = !isBack && isNearerToNext ? start - page : start;
  return true;
}

void KxGameLobbyMenu::ShowBanner() {
  if (!m_BannerDot.empty()) SetUI_ActiveSelf(m_BannerPanel, true);
}

void KxGameLobbyMenu::HideBanner() { SetUI_ActiveSelf(m_BannerPanel, false); }

void KxGameLobbyMenu::SetBanner() {
  // Cleared before the early returns, so that after an empty or failed build ShowBanner and
  // UpdateBanner find no dots and do nothing.
  m_BannerDot.clear();
  const std::int32_t count = UserData::lBannerDatas->GetBannerCount(_tagBANNERTYPE::MAIN);
  if (count < 1) return HideBanner();
  SetUI_ActiveSelf(m_BannerPanel, true);
  DestroyChild(m_BannerContent);
  DestroyChild(m_BannerDotPanel);
  if (!m_BannerDotImage || !m_BannerContent || !m_SlotBannerCard) {
    const auto nameOf = [](const Ref<Object>& part) { return part ? part->Name() : std::string("null"); };
    LogError(Format("*** Error KxGameLobbyMenu::SetBanner(), m_BannerDotImage={0}, m_BannerContent={1}",
                    nameOf(m_BannerDotImage), nameOf(m_BannerContent)));
    return HideBanner();
  }
  // Each active banner adds one card and one dot, so the index of a dot is also the page of its
  // card, which DrawBannerDots relies on.
  for (const Ptr<BannerData>& banner : UserData::lBannerDatas->Datas) {
    if (!banner->isActiveBanner(_tagBANNERTYPE::MAIN)) continue;
    Object* const card = AddChild(m_BannerContent, m_SlotBannerCard);
    card->SetActive(true);
    card->GetOrAdd<SlotBannerCard>()->SetCardData(banner);
    Object* const dot = AddChild(m_BannerDotPanel, m_BannerDotImage);
    dot->SetActive(true);
    m_BannerDot.emplace_back(dot);
  }
  BANNER_WIDTH = static_cast<std::int32_t>(m_SlotBannerCard->Size().x);
  MoveBannerTo(0);
  DrawBannerDots();
}

void KxGameLobbyMenu::MoveBannerTo(float x) {
  m_BannerContent->SetAnchoredPosition({x, m_BannerContent->AnchoredPosition().y});
  // A move by timer or by swipe restarts the wait, so a page reached by hand also stays for the
  // full time.
  bannerTime = Clock::RealTime() + secondsShown;
}

float KxGameLobbyMenu::NextBanner() const {
  // Three cards of 600 give 1200, the place of the last one. The list must not be empty here, as
  // size() - 1 is unsigned and would wrap round; UpdateBanner returns early in that case. A single
  // card gives 0, which makes Next stay at 0.
  const float extent = static_cast<float>(BANNER_WIDTH) * static_cast<float>(m_BannerDot.size() - 1);
  return BannerStrip::Next(m_BannerContent->AnchoredPosition().x, BANNER_WIDTH, extent);
}

void KxGameLobbyMenu::UpdateBanner() {
  if (m_BannerDot.empty() || !m_BannerContent) return;
  // Comes before the timer check: a swipe that moves the strip in this frame has renewed
  // bannerTime, so the strip does not move on a second time.
  FollowPointer();
  if (bannerTime < Clock::RealTime()) MoveBannerTo(NextBanner());
  DrawBannerDots();
}

/// The mouse counts as a finger.
void KxGameLobbyMenu::FollowPointer() {
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase == Touch::Phase::Began) {
      touchFingerId = touch.finger;
      firstFingerPosition = lastFingerPosition = touch.position;
    }
    if (touch.finger != touchFingerId) continue;
    if (touch.phase == Touch::Phase::Moved) {
      lastFingerPosition = touch.position;
      swipeDistanceX = std::abs(lastFingerPosition.x - firstFingerPosition.x);
      swipeDistanceY = std::abs(lastFingerPosition.y - firstFingerPosition.y);
    } else if (touch.phase == Touch::Phase::Ended || touch.phase == Touch::Phase::Cancelled) {
      touchFingerId = -1;
      EndSwipe();
    }
  }
}

void KxGameLobbyMenu::EndSwipe() {
  const Vec2 moved = lastFingerPosition - firstFingerPosition;
  // With x before y the angle runs clockwise from up: a move of (-100, 10) gives about -84
  // degrees, which After takes as a swipe to the next page.
  angle = std::atan2(moved.x, moved.y) * 57.29578f;
  float x = m_BannerContent->AnchoredPosition().x;
  const float extent = static_cast<float>(BANNER_WIDTH) * static_cast<float>(m_BannerDot.size() - 1);
  if (BannerStrip::After({angle, swipeDistanceX, swipeDistanceY, SWIPE_DISTANCE_X_CONST, SWIPE_DISTANCE_Y_CONST},
                         BANNER_WIDTH, extent, x))
    MoveBannerTo(x);
}

void KxGameLobbyMenu::DrawBannerDots() {
  const std::int32_t page = BannerStrip::PageAt(m_BannerContent->AnchoredPosition().x, BANNER_WIDTH);
  for (std::size_t i = 0; i < m_BannerDot.size(); ++i) {
    const bool isSelected = static_cast<std::int32_t>(i) == page;
    SetUI_ActiveSelf(FindChildByName(m_BannerDot[i], "SelectDot"), isSelected);
    SetUI_ActiveSelf(FindChildByName(m_BannerDot[i], "NonSelectDot"), !isSelected);
  }
}
