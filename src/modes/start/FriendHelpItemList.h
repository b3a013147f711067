/*
 * Declares the list of heroes on loan and the row that draws part of it. The owner sets the public
 * handlers and the area mode, then calls MakeHeroList. Rows find the list among their parents and
 * read its vectors and handlers directly.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <vector>

#include "data/stage/StageTypes.h"
#include "engine/objects/Component.h"
#include "ui/lists/InfinityBaseItem.h"

class Fields;
class KxGamePopup_Start_Explore;
class Ringscroll;
class SlotHelpfriendHeroCard;
struct HelperShowData;
struct HeroShowData;

/// The heroes that others lend for the coming battle, of which one may join the deck.
class FriendHelpItemList : public Component {
 public:
  using Helper = Ptr<HelperShowData>;
  using HeroTest = std::function<bool(const Ptr<HeroShowData>&)>;

  void MakeHeroList();
  void SortReload();
  void updateHeroList();  // all cards are drawn again
  // At least 50, so it tells how many places may be shown, not how many helpers there are.
  std::int32_t GetTotalItem() const { return std::max(_totalItem, _slotMaxCount); }
  void CallbackClickItem(const Helper& clicked);
  void Unpick(std::int32_t lender);
  void OnClickFriendBtn();
  static bool ComesBefore(const Helper& a, const Helper& b);

  std::int32_t rowCount = 6;
  // Both hold the same records, the second those that are ticked; isCheck has to change together
  // with membership.
  std::vector<Helper> listHeroShow, listHeroChoice;
  std::function<void(const Helper&)> callbackClickHandler;
  // Copied to the cards when a row reloads, so a new handler takes effect with the next reload.
  HeroTest slotIncludeDeckHandle, slotChoiceHandler;
  std::function<void()> callbackReload;
  // SortReload writes it into each hero, so it has to be set before.
  AreaModeType eAreaModeType = AreaModeType::ALL;

  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void _Reload();

  Ref<KxGamePopup_Start_Explore> sGamePopup_Start_Explore;  // the one above
  Ref<Ringscroll> tabScroll;
  std::int32_t _totalItem = 0, _slotMaxCount = 50;
  // Tells a list never made from one that came out empty.
  bool isMakeLists = false;
};

/// A row of that list. Its layout centres the cards.
class FriendHelpItemRow : public InfinityBaseItem {
 public:
  void Reload(Ringscroll* infinity, std::int32_t _index) override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();

  // Looked up on the first reload and kept.
  Ref<FriendHelpItemList> scriptGameHeroList;
  Ref<SlotHelpfriendHeroCard> slotItemCard;
  std::vector<Ref<SlotHelpfriendHeroCard>> listHeroItem;
  float slotScale = 1;
};
