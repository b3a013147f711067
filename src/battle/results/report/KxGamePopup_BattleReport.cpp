/*
 * Fills the popup with one ranked list of cards for each tab. Opening it reads the payload,
 * empties the lists and selects the first tab; a tab's cards are built when it is first shown and
 * kept until the next OnSet. ReportTabs supplies the units and their scores, this code turns the
 * scores into shares and finds the hero behind each unit, and the cards draw and animate them.
 * ShowsOpponents, answered by the subclass, decides whether a right side is listed.
 */
#include "battle/results/report/KxGamePopup_BattleReport.h"

#include <algorithm>

#include "battle/results/common/ResultScreens.h"
#include "battle/results/report/ReportTabs.h"
#include "battle/results/report/SlotBattleReportCard.h"
#include "cards/hero/HeroDisplay.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "net/records/Arena.h"
#include "net/records/BattleReport.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/Sum.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_BattleReport_TypeA);
REGISTER_COMPONENT(KxGamePopup_BattleReport_TypeB);

void KxGamePopup_BattleReport::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_desc, m_detailArrow, m_TabMenu, m_reportContent, UI_Content, m_SlotItemCard, m_aniCurve, m_aniDuration);
  CALLS(f, OnTab, OnButtonDetailInfo, OnButtonGameDesc, OnButtonClose);
}

void KxGamePopup_BattleReport::OnSet(const Value& data) {
  RvController::OnSet(data);
  m_sBattleReportData = nullptr;
  m_heroShowDatas = nullptr;
  auto mode = static_cast<std::int32_t>(AreaModeType::ALL);
  PayloadReader(this, data)(m_sBattleReportData)(m_heroShowDatas)(mode);
  m_areaModeType = AreaModeType{mode};
  // OnTab returns early without a report, and MakeList dereferences it, so an empty one takes the
  // place of a payload that brings none.
  if (!m_sBattleReportData) m_sBattleReportData = Make<BattleReportData>();

  // MakeList takes a list that has children for finished, so the cards of an earlier report have
  // to go before a tab is selected.
  for (Object* const list : m_reportContent) list->DestroyChildren();
  // No tab has the index -1, so the call of OnTab(0) below isn't dropped as a repeat of the tab
  // shown last. The toggle is set before that call because OnTab also compares its index with the
  // toggle that is on.
  m_SelectTabMenu = -1;
  UtilFunction::SetUI_ToggleIndex(m_TabMenu, 0);
  OnTab(0);
}

void KxGamePopup_BattleReport::OnTab(std::int32_t idx) {
  // The tab that goes off calls as well.
  if (idx == m_SelectTabMenu || idx != UtilFunction::GetUI_ToggleIndex(m_TabMenu) || !m_sBattleReportData) return;
  m_SelectTabMenu = idx;
  // This has to be set before the calls below: MakeList and Cards both pick their list by it.
  m_ReportType = eReportType{idx};
  for (std::size_t page = 0; page < UI_Content.size(); ++page)
    UtilFunction::SetUI_ActiveSelf(UI_Content[page], std::cmp_equal(page, idx));
  MakeList();
  // Needed for a list that was built earlier too: the size may have been switched while another
  // tab was shown. It also lets the gauges grow again on each change of tab.
  ResetCardSize();
  UtilFunction::SetUI_Text(m_desc, ResManagerMessage::GetMsg(ReportTabs::LooksOf(m_ReportType).description));
}

// UpdateReportDataCard gives the unit at position i to the card at position i, so it relies on
// these coming in the order in which MakeList added them.
std::vector<SlotBattleReportCard*> KxGamePopup_BattleReport::Cards() const {
  return m_reportContent.at(static_cast<std::size_t>(m_ReportType))->FindAll<SlotBattleReportCard>();
}

/// Once for each tab.
void KxGamePopup_BattleReport::MakeList() {
  Object* const list = m_reportContent.at(static_cast<std::size_t>(m_ReportType));
  if (list->ChildCount() > 0) return;
  const Units left = ReportTabs::GetReportDataList(*m_sBattleReportData, m_ReportType, true);
  const Units right =
      ShowsOpponents() ? ReportTabs::GetReportDataList(*m_sBattleReportData, m_ReportType, false) : Units();
  // The longer side sets the number of cards. With five units on the left and three on the right
  // there are five, and the right panels of ranks 4 and 5 are hidden later.
  for (std::size_t i = 0; i < std::max(left.size(), right.size()); ++i) {
    Object* const card = UtilFunction::AddChild(list, m_SlotItemCard->object);
    card->SetActive(true);
    card->Get<SlotBattleReportCard>()->Init(m_ReportType, static_cast<std::int32_t>(i + 1));
  }
  // The units come sorted, so the first holds the side's highest value. Both sides are measured
  // against the higher of the two, which keeps their gauges comparable: with 800 on the left and
  // 1000 on the right, the left's best fills 80 percent.
  const auto best = [this](const Units& side) {
    return side.empty() ? 0 : ReportTabs::GetReportValue(m_ReportType, *side.front());
  };
  const std::int32_t scale = std::max(best(left), best(right));
  UpdateReportDataCard(left, scale, true);
  if (ShowsOpponents()) UpdateReportDataCard(right, scale, false);
}

// Each panel gets two shares of the same value. Of two units with 600 and 200 and a scale of 1000,
// the first shows 75 percent of its team's total, while its gauge fills to 0.6.
void KxGamePopup_BattleReport::UpdateReportDataCard(const Units& units, std::int32_t scale, bool isLeft) {
  std::int32_t total = 0;
  for (const Ptr<HeroReportData>& unit : units) Records::Add(total, ReportTabs::GetReportValue(m_ReportType, *unit));
  const std::vector<SlotBattleReportCard*> cards = Cards();
  for (std::size_t i = 0; i < cards.size(); ++i) {
    ReportPanel* const panel = cards[i]->PanelOf(isLeft);
    UtilFunction::SetUI_ActiveSelf(panel, i < units.size());
    if (!panel || i >= units.size()) continue;
    const auto value = static_cast<float>(ReportTabs::GetReportValue(m_ReportType, *units[i]));
    // The whole is 0 when no unit scored on this tab, for instance when nobody healed; the share
    // is then 0 instead of a division by zero.
    const auto shareOf = [value](std::int32_t whole) { return whole != 0 ? value / static_cast<float>(whole) : 0; };
    panel->InitHero(HeroOf(*units[i], isLeft));
    panel->UpdateData(m_ReportType, shareOf(total), shareOf(scale), ReportTabs::GetScoreList(m_ReportType, *units[i]));
  }
}

/// Who is nobody's, such as a summon, is shown as its kind.
Ptr<HeroShowData> KxGamePopup_BattleReport::HeroOf(const HeroReportData& unit, bool isLeft) const {
  // The order of the sources matters. The heroes given in the payload go before the session's
  // records, which may lack the unit, and the table is the last resort. The opponents' records are
  // touched only for a unit on the right that the payload didn't bring.
  const std::int32_t hsn = unit.HSN();
  if (unit.bEnemyTeamDummy()) return HeroDisplay::FromTable(unit.m_nHeroID);
  if (m_heroShowDatas)
    if (const Ptr<HeroShowData> given = BattleReportData::FindHero(*m_heroShowDatas, hsn)) return given;

  Ptr<HeroData> hero;
  const Ptr<HeroData> lent = PreLocalStatus::g_SelectStageInfo.sFriendHeroData;
  // A lent one may bear the serial of an own one.
  if (isLeft && lent && BattleReportData::GetHSN(lent->HSN) == hsn && lent->HeroID == unit.m_nHeroID)
    hero = lent;
  else if (isLeft)
    hero = BattleReportData::FindHero(UserData::dHeroDatas->Datas, hsn);
  else if (m_areaModeType != AreaModeType::Guild_PVP_Dungeon)
    hero = BattleReportData::FindHero(UserData::sCurrentBattleMatchUserData->mHeroDatas->Datas, hsn);
  else if (const Ptr<GuildPVPHeroData> defender =
               BattleReportData::FindHero(UserData::sSelectGuildPVPUserData->sHeroData->Datas, hsn))
    hero = defender->sHeroData;
  return hero ? Make<HeroShowData>(hero) : HeroDisplay::FromTable(unit.m_nHeroID);
}

void KxGamePopup_BattleReport::ResetCardSize() {
  // Only the cards of the tab on screen are resized here; the other tabs catch up when OnTab shows
  // them.
  m_detailArrow->SetLocalAngles({0, 0, isSummaryMode ? -90.0f : 90.0f});
  for (SlotBattleReportCard* const card : Cards()) card->SetSize(isSummaryMode, m_aniCurve, m_aniDuration);
}

void KxGamePopup_BattleReport::OnButtonDetailInfo() {
  isSummaryMode = !isSummaryMode;
  Echo::PictureChanges();  // the same button now leads back
  ResetCardSize();
}

void KxGamePopup_BattleReport::OnButtonGameDesc() {
  constexpr std::int32_t title = 22438, help = 22414;
  Screens::PopUp("KxGamePopup_Desc", Value::List{ResManagerMessage::GetMsg(title), ResManagerMessage::GetMsg(help)});
}

void KxGamePopup_BattleReport::OnButtonClose() {
  if (!Screens::QuitsWithoutStack()) CloseThis();
}
