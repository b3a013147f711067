#pragma once

#include <cstdint>

#include "data/quest/DataQuest_Achievement.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Routine.h"
#include "ui/lists/InfinityBaseItem.h"

class Image;
class Ringscroll;
class Slider;
class SlotItemCard;
class Text;
struct ChallengeMissionData;
struct QuestData;

/// A quest, its progress and its reward. The quest's type tells which of three layouts must be used for it:
/// "SlotQuestCard" (daily, once, guild, challenge), "SlotQuestCard_Level" and "SlotQuestCard_Login".
class SlotQuestCard : public InfinityBaseItem {
 public:
  /// A layout has as many of them as it needs.
  struct QuestCardRow {
    Ref<SlotItemCard> slotItemCard, slotItemCardSub;
    Ref<Text> Title, StateText, ValueText, TextDesc, AmountText;
    Ref<Slider> Gauge;
    Ref<Image> BG, GaugeFill, Blind;
    Ref<Object> RecieveButton, ShortcutButton, CompletePanel, RedDot, Refresh, Refresh_Free, Recommend, NewIcon;
    bool isShowFlow = false;  // the title tells the step
    bool isShowRedDot = true;
    void Describe(Fields& f);
  };

  /// The record is kept, not copied. `isShow`: a stamp of the logins is seen to be made.
  void SetCardData(const Ptr<QuestData>& data, bool isShow);
  std::int32_t QuestIndex() const;
  void SetShowRedDot(bool isShow);
  /// As a row of a long list it asks the nearest QuestSource above it.
  void Reload(Ringscroll* infinity, std::int32_t _index) override;

  void UpdateCardData();
  /// Only title, progress, rewards and state.
  void UpdateCardDataEx();
  void UpdateCardData_Level();
  void UpdateCardData_Login();
  void UpdateChallengeMissionCompletePanel();

  void OnButtonReceive();
  void OnButtonShortcut();
  void OnButtonRefresh();
  void OnButtonRecommendHero();
  void ClearNewChallengeMissionCount();
  /// The card comes out of the dark: it stands for another mission now.
  void ShowBlind();
  void Describe(Fields& f) override;

 private:
  DataQuest_Achievement::Row Quest() const;
  Ptr<ChallengeMissionData> Challenge() const;
  void SetFillColor(float alpha);
  void ShowChallenge(const DataQuest_AchievementRow& row);
  Routine DrawComplete();

  Ref<Object> m_Panel;
  QuestCardRow m_CardRow;
  Ptr<QuestData> m_QuestData;
  bool m_isShow = false;
};
