/*
 * Leads the player through four steps in one popup. At the first question yes goes to Rating and
 * no to Feedback; either answer there goes to Thanks, where the remaining button closes the popup.
 * Each change of step passes through SetStatus, which brings texts, button and picture into line
 * with it. Answers are also kept in Setting_Review, which the home screen reads before it opens
 * the popup.
 */
#include "lobby/home/KxGamePopup_Review.h"

#include "core/settings/Deployment.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Device.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Text.h"
#include "net/session/UserData.h"
#include "platform/VPPlugController.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_Review);

using namespace UtilFunction;

namespace {
// The values index both words and m_HeroAnimation, so the order of all three has to agree.
enum Step : std::int32_t { Impression, Rating, Feedback, Thanks };
struct Words {
  std::int32_t description, yes, no;
};
constexpr Words words[] = {{20914, 20915, 20916}, {20920, 20917, 20918}, {20921, 20919, 20918}, {20922, 20000, 20002}};
// The home screen opens the popup only while the setting is 1 or less, so 2 ends the asking.
constexpr std::int32_t neverAgain = 2;
}  // namespace

void KxGamePopup_Review::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_DescText, m_YesText, m_NoText, m_YesButton, m_HeroAnimation);
  CALLS(f, OnButtonYes, OnButtonNo);
}

void KxGamePopup_Review::OnEnable() {
  RvController::OnEnable();
  SetStatus(Impression);
  NetworkModule::UserData::m_isShowReviewPopup = false;
}

void KxGamePopup_Review::SetStatus(std::int32_t step) {
  // Keeps the index into words within its four rows; another step leaves the popup as it was.
  if (step < Impression || step > Thanks) return;
  m_nStatus = step;
  Echo::PictureChanges();  // the same buttons now answer another question
  const Words& text = words[step];
  SetUI_Text(m_DescText, ResManagerMessage::GetMsg(text.description));
  SetUI_Text(m_YesText, ResManagerMessage::GetMsg(text.yes));
  SetUI_Text(m_NoText, ResManagerMessage::GetMsg(text.no));
  // Thanks leaves only the no button, whose handler closes the popup in its default case.
  SetUI_ActiveSelf(m_YesButton, step != Thanks);
  SetAnimation();
}

void KxGamePopup_Review::SetAnimation() {
  for (std::size_t i = 0; i < m_HeroAnimation.size(); ++i)
    SetUI_ActiveSelf(m_HeroAnimation[i], static_cast<std::int32_t>(i) == m_nStatus);
}

void KxGamePopup_Review::OnButtonYes() {
  auto& answered = PlayerPrefManager::Instance()->Setting_Review;
  switch (m_nStatus) {
    case Impression: return SetStatus(Rating);
    case Rating:
      answered = neverAgain;
      Device::OpenBrowser(Region_UpgradeUrl());
      return SetStatus(Thanks);
    case Feedback:
      answered = neverAgain;
      if (Region_Server() == "jp")
        Device::OpenBrowser(DeploymentValue("Support", "Feedback"));
      else
        VPPlugController::Instance()->OpenCustomerCenter();
      return SetStatus(Thanks);
    default: return CloseThis();
  }
}

void KxGamePopup_Review::OnButtonNo() {
  auto& answered = PlayerPrefManager::Instance()->Setting_Review;
  switch (m_nStatus) {
    case Impression: return SetStatus(Feedback);
    // Declining to rate only counts up: from 0 it becomes 1, which still permits one more popup,
    // and from 1 it becomes 2, which permits none.
    case Rating: answered = answered() + 1; return SetStatus(Thanks);
    case Feedback: answered = neverAgain; return SetStatus(Thanks);
    default: return CloseThis();
  }
}
