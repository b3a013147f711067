/*
 * Shows which rune sets other players use on a hero and the comments they wrote. OnSet prepares
 * the hero record, takes the statistics from the session and marks the view as stale; OnFrame then
 * redraws the header, the rune rankings and the comments. Packet responses and the language switch
 * set the same mark instead of drawing themselves. The chosen rune panel is static and the
 * language choice sits in PreLocalStatus, so both outlast the popup.
 */
#include "heroes/stats/KxGamePopup_HeroStats.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "core/settings/PlayerPrefManager.h"
#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/stats/SlotUseHeroCommentCard.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/requests/HeroStats.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/Packet.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_HeroStats);

using NetworkModule::UserData;
using UtilFunction::DestroyChild, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonImage,
    UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

void KxGamePopup_HeroStats::RuneRank::Describe(Fields& f) { FIELDS(f, panel, icon, setName, share); }

void KxGamePopup_HeroStats::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, slotHeroCard, heroTitle, ButtonRune, ButtonWrite, WriteText, LangaueText, RuneRankPanel, RuneEmptyText,
         RankPanel, HighRankPanel, sSlotUseHeroCommentCard, m_CommentListContent, MessageEmptyText, m_CommentListScroll,
         m_sEmptyImage);
  CALLS(f, OnButtonRune, OnButtonWrite, OnButtonChangeLangague, OnButtonBeginnerRune, OnButtonAdvancedRune,
        OnButtonClose);
}

void KxGamePopup_HeroStats::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Ptr<HeroShowData> given = HeroScreens::RecordOf<HeroShowData>(data, this);
  // The grade and level set below go into a record made here, not into the one the caller passed.
  heroShowData = given ? Make<HeroShowData>(given) : Make<HeroShowData>();
  if (heroShowData->heroBaseData) {
    heroShowData->StarGrade = heroShowData->heroBaseData->excelData.stargrade;
    if (const std::int32_t highest = heroShowData->GetMaxLevel(); highest > 0) heroShowData->Level = highest;
  }
  // Picks the starting panel only while the static value is still -1, so a later opening keeps the
  // player's last choice. Experience must exceed the configured value to start on 1; exactly equal
  // gives 0.
  if (curRuneRank < 0)
    curRuneRank = UserData::sCharacterData->PlayerExp > DataMain_Config::GetConfigInt("c_user_rune_check_exp") ? 1 : 0;
  // No table row means no statistics either. ShowHeader relies on this: it reads heroBaseData
  // without a check, and OnFrame calls it only when there are statistics.
  m_sHeroStatsData = heroShowData->heroBaseData ? UserData::dHeroStatsDatas->GetData(heroShowData->HeroID) : nullptr;
  isItemUpdate = true;
}

void KxGamePopup_HeroStats::OnEnable() {
  RvController::OnEnable();
  HeroScreens::ShowRegionalLogo(m_sEmptyImage);
  // The handler ignores which packet was answered, so any such response leads to a redraw on the
  // next frame.
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_HeroStats::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_HeroStats::OnFrame() {
  // The mark is cleared before drawing, so several changes within one frame cost a single redraw.
  // It is used up even when there are no statistics to draw.
  if (std::exchange(isItemUpdate, false) && m_sHeroStatsData) {
    ShowHeader();
    ShowRuneRanks();
    MakeList();
  }
  HeroScreens::HoldAtTop(*this, m_CommentListScroll);
}

void KxGamePopup_HeroStats::ShowHeader() {
  constexpr std::int32_t write = 20751, change = 20752, ofAllLanguages = 20754;
  const PreLocalStatus::SelectStageInfo& choices = PreLocalStatus::g_SelectStageInfo;
  slotHeroCard->SetCardData(heroShowData, false);
  heroTitle.Show(heroShowData->heroBaseData->excelData);
  // An earlier comment changes the button's image and label from write to change. The button
  // itself works only for heroes in the player's book, which OnButtonWrite checks again.
  const bool hasWritten = choices.checkUseHeroMessageWrite(heroShowData->HeroID);
  SetUI_ButtonImage(ButtonWrite, ResManager::GetResSprite(hasWritten ? "bt_b" : "bt_d"));
  SetUI_Text(WriteText, ResManagerMessage::GetMsg(hasWritten ? change : write));
  SetUI_ButtonInteractable(ButtonWrite, HeroDisplay::IsInBook(heroShowData->HeroID));
  SetUI_Text(LangaueText, choices.bSelectHeroStateMessageMyLangaue ? PlayerPrefManager::Instance()->Setting_Language()
                                                                   : ResManagerMessage::GetMsg(ofAllLanguages));
}

// --- Runes

void KxGamePopup_HeroStats::ShowRuneRanks() {
  const HeroRecommendRuneStatsDatas& runes = *m_sHeroStatsData->mHeroRecommendRuneStatsDatas;
  // One method fills both panels; the member pointer says which count to rank by, and the total
  // must belong to that same count. Only the first panel shows percentages.
  ShowRanking(RankPanel, &HeroRecommendRuneStatsData::nCount, runes.nTopRankTotalCount, true);
  ShowRanking(HighRankPanel, &HeroRecommendRuneStatsData::nHighCount, runes.nTopRankTotalHighCount, false);
  SetUI_ActiveSelf(RuneEmptyText.at(0), runes.nTopRankTotalCount < 1);
  SetUI_ActiveSelf(RuneEmptyText.at(1), runes.nTopRankTotalHighCount < 1);
  SetUI_ButtonInteractable(ButtonRune, runes.nTopRankTotalCount >= 1 || runes.nTopRankTotalHighCount >= 1);
  ShowRankPanel();
}

void KxGamePopup_HeroStats::ShowRanking(const std::vector<RuneRank>& rows,
                                        std::int32_t HeroRecommendRuneStatsData::* count, std::int32_t total,
                                        bool tellsShare) const {
  std::vector<std::pair<std::int32_t, std::int32_t>> used;  // how often, and which set
  // A total below 1 leaves the list empty, which hides every row and avoids dividing by zero
  // further down.
  for (const auto& [type, set] : m_sHeroStatsData->mHeroRecommendRuneStatsDatas->Datas)
    if (total >= 1 && (*set).*count >= 1) used.emplace_back((*set).*count, set->nRuneType);
  // Pairs compare by count first, so the most used set leads; equal counts put the higher rune
  // type first.
  std::ranges::sort(used, std::greater());
  for (std::size_t i = 0; i < rows.size(); ++i) {
    // Rows beyond the used sets are hidden, and so is a row whose set has no table entry; the next
    // set does not move up into its place.
    const auto set = i < used.size() ? DataItem_Item_SetData::Instance()->GetResource(used[i].second) : nullptr;
    SetUI_ActiveSelf(rows[i].panel, set != nullptr);
    if (!set) continue;
    SetUI_ImageEnabled(rows[i].icon, ResManager::GetResSprite(set->excelData.set_image));
    SetUI_Text(rows[i].setName, set->strRuneSetName);
    // The share is the set's count over the total of all: 50 out of 200 shows as 25.0%.
    SetUI_Text(
        rows[i].share,
        tellsShare ? Format("{0:F1}%", static_cast<float>(used[i].first) / static_cast<float>(total) * 100) : "");
  }
}

void KxGamePopup_HeroStats::ShowRankPanel() {
  for (std::int32_t rank = 0; Object * panel : RuneRankPanel) SetUI_ActiveSelf(panel, rank++ == curRuneRank);
}

void KxGamePopup_HeroStats::OnButtonBeginnerRune() {
  // Both rune buttons come here, so a press on either flips between 0 and 1. The rankings of both
  // panels are already filled, so only their visibility changes.
  curRuneRank = curRuneRank == 0 ? 1 : 0;
  ShowRankPanel();
}

void KxGamePopup_HeroStats::OnButtonRune() {
  constexpr std::int32_t nothingKnown = 20741;
  if (!m_sHeroStatsData || m_sHeroStatsData->mHeroRecommendRuneStatsDatas->Datas.Empty())
    return Dialogs::ShowMessage(nothingKnown);
  Screens::PopUp("KxGamePopup_RecommandHeroRune",
                 Value::List{m_sHeroStatsData->mHeroRecommendRuneStatsDatas,
                             m_sHeroStatsData->mHeroRecommendRuneStatsMainOpDatas, curRuneRank},
                 {}, [self = Ref(this)] {
                   // The static curRuneRank may have changed by the time this runs, so the panel
                   // is chosen anew. The popup itself may be gone by then, hence the test.
                   if (self) self->ShowRankPanel();
                 });
}

// --- Comments

void KxGamePopup_HeroStats::MakeList() {
  constexpr std::int32_t allLanguages = 1000;
  // Comments are stored per language code, with 1000 as the key of the list for all languages.
  const std::int32_t language =
      PreLocalStatus::g_SelectStageInfo.bSelectHeroStateMessageMyLangaue ? HeroDisplay::LanguageCode() : allLanguages;
  std::vector<Ptr<HeroStatsMessageData>> comments;
  if (const auto written = m_sHeroStatsData->mHeroStatsLanguageMessageDatas->GetData(language))
    for (const auto& [serial, comment] : written->Datas) comments.push_back(comment);
  // Sorts by message type first, highest on top, and within a type by write time, newest first.
  std::ranges::stable_sort(comments, std::greater(),
                           [](const auto& comment) { return std::pair(comment->eMessageType, comment->tWriteTime); });

  DestroyChild(m_CommentListContent);
  for (const Ptr<HeroStatsMessageData>& comment : comments) {
    // The hero's ID is written into the comment before the card gets it, because the card is
    // handed nothing else that tells the hero.
    comment->nHeroID = m_sHeroStatsData->nHeroID;
    HeroScreens::AddShown(m_CommentListContent, sSlotUseHeroCommentCard)
        ->Get<SlotUseHeroCommentCard>()
        ->SetCardData(*comment);
  }
  SetUI_ActiveSelf(MessageEmptyText, comments.empty());
}

void KxGamePopup_HeroStats::OnButtonWrite() {
  constexpr std::int32_t neverHadIt = 20743;
  if (!m_sHeroStatsData || !HeroDisplay::IsInBook(m_sHeroStatsData->nHeroID)) return Dialogs::ShowMessage(neverHadIt);
  Net::SendPacket_HeroStatsMessageInfo(m_sHeroStatsData->nHeroID);  // its answer opens the popup to write in
}

void KxGamePopup_HeroStats::OnButtonChangeLangague() {
  bool& isOwnLanguage = PreLocalStatus::g_SelectStageInfo.bSelectHeroStateMessageMyLangaue;
  isOwnLanguage = !isOwnLanguage;
  // Drawing is left to OnFrame, which renews both the language label and the comment list.
  isItemUpdate = true;
}
