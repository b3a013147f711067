#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "heroes/common/HeroSheet.h"
#include "net/records/HeroStats.h"
#include "ui/stack/RvController.h"

class Button;
class Fields;
class Image;
class Object;
class ScrollView;
class SlotHeroCard;
class Text;
struct HeroShowData;
struct HeroStatsData;
struct Packet;

/// Which runes other players give a hero, and what they say of it. The payload is its HeroShowData; the numbers are in
/// the session by then.
class KxGamePopup_HeroStats : public RvController {
 public:
  struct RuneRank {
    Ref<Object> panel;
    Ref<Image> icon;
    Ref<Text> setName, share;
    void Describe(Fields& f);
  };

  static inline std::int32_t curRuneRank = -1;  // 0 of all players, 1 of the best; -1 until it is first shown

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void ShowHeader();
  void ShowRuneRanks();
  void ShowRanking(const std::vector<RuneRank>& rows, std::int32_t HeroRecommendRuneStatsData::* count,
                   std::int32_t total, bool tellsShare) const;
  void ShowRankPanel();
  void MakeList();
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet, std::int32_t, const Value::List&) {
    isItemUpdate = true;
  }
  void OnButtonRune();
  void OnButtonWrite();
  void OnButtonChangeLangague();
  void OnButtonBeginnerRune();
  void OnButtonAdvancedRune() { OnButtonBeginnerRune(); }
  void OnButtonClose() { CloseThis(); }

  Ref<SlotHeroCard> slotHeroCard;
  HeroTitle heroTitle;
  Ref<Button> ButtonRune, ButtonWrite;
  Ref<Text> WriteText, LangaueText;
  std::vector<Ref<Object>> RuneRankPanel, RuneEmptyText;
  std::vector<RuneRank> RankPanel, HighRankPanel;
  Ref<Object> sSlotUseHeroCommentCard, m_CommentListContent, MessageEmptyText;
  Ref<ScrollView> m_CommentListScroll;
  Ref<Image> m_sEmptyImage;
  Ptr<HeroShowData> heroShowData;
  Ptr<HeroStatsData> m_sHeroStatsData;
  bool isItemUpdate = false;
};
