/*
 * Declares a tab page that keeps no mission data of its own: enabling it sets isItemUpdate, and
 * DrawItem builds the cards anew from the session.
 */
#pragma once

#include "engine/base/Thing.h"
#include "ui/lists/TabPageBase.h"

class QuestClearRatePanel;
class SlotQuestCard;

/// The page of the guild's weekly missions.
class KxGameScreen_Guild_ReportQuest : public TabPageBase {
 public:
  void DrawItem() override;
  void OnCreate() override;
  void OnEnable() override { isItemUpdate = true; }
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_QuestContent, emptyPanel;
  Ref<SlotQuestCard> m_SlotQuestCard;
  Ref<QuestClearRatePanel> m_QuestClearRatePanel;
};
