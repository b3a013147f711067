#pragma once

#include <cstdint>

#include "engine/objects/Component.h"
#include "modes/common/CloseGuard.h"
#include "modes/common/PageTabs.h"
#include "modes/raid/RaidGrades.h"
#include "ui/stack/RvController.h"

class Fields;
class Image;
class RewardItemList;
class ScrollView;
class Text;

/// A grade of a raid: the score that it takes, and how many rewards it brings.
class SlotBossRaidRewardCard : public Component {
 public:
  void SetCardData(const RaidGrades::Grade& grade, bool myScore);
  void OnClickRewardBtn();
  void Describe(Fields& f) override;

 private:
  Ref<Text> scoreText, rewardCntText;
  Ref<Image> highBG, rewardImage, selectImage;
  RaidGradeBadge badge;
  RaidGrades::Grade sGradeBase;
};

/// All grades of a raid, with the player's marked. Payload: [best score, element]; below 0: the first element.
class KxGamePopup_BossRaid_Reward : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnCreate() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void MakeList(std::int32_t dungeonElement);

  PageTabs listTabMenu;
  Ref<SlotBossRaidRewardCard> slotGradeCard;
  Ref<ScrollView> m_ScrollRect;
  Ref<Text> m_MyBestScore;
};

/// What a grade may bring. Payload: [grade, type of the list, element].
class KxGamePopup_BossRaid_RewardList : public RvController {
 public:
  void OnButtonClose();

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  Ref<RewardItemList> invenItemList;
  Ref<Text> m_TitleText, m_DescText;
  CloseGuard closeGuard_;
};
