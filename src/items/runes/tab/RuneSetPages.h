#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "cards/item/ItemCardList.h"
#include "engine/base/Thing.h"
#include "engine/objects/Component.h"
#include "ui/lists/TabPageBase.h"

class Button;
class Image;
class Text;

/// A set of runes in a page of the rune tab, and how many things of it the player has. Set 0 stands for all.
class InvenRuneSetRow : public Component {
 public:
  void SetData(std::int32_t nSetIndex, const std::string& strName);
  void SetCount(std::int64_t nCount, std::int32_t newCount);
  std::int32_t runeSetIndex() const { return runeSetIndex_; }

  void OnLateFrame() override;
  void Describe(Fields& f) override;

  Ref<Button> cardButton;

 private:
  Ref<Image> cardIconSet;
  Ref<Text> cardName, cardCount;
  Ref<Object> bgText, cardNew;
  std::int32_t runeSetIndex_ = 0;
};

/// The sets with their counts. A tap on one lists its things beside the tab.
class RuneSetListPage : public TabPageBase {
 public:
  /// "ShowRuneSetList" counts anew, and tells the total.
  std::int32_t SetPage_Event(const std::string& enentType, std::int32_t nOptionID) override;
  void Describe(Fields& f) override;

 protected:
  explicit RuneSetListPage(ItemCardList::eInvenList listed) : listed_(listed) {}

 private:
  bool ListsRunes() const { return listed_ == ItemCardList::eInvenList::RUNE; }
  void FindObjects();
  void AddRow(std::int32_t setIndex, const std::string& key, const std::string& name);
  void OnButton_RuneSetData(std::int32_t setIndex);

  const ItemCardList::eInvenList listed_;
  Ref<Text> runeCount;
  Ref<Object> UI_Content, prefabRuneCard;
  std::vector<Ref<InvenRuneSetRow>> listRuneSetData;
};

class KxGameScreen_HeroInfo_RuneSetPage : public RuneSetListPage {
 public:
  KxGameScreen_HeroInfo_RuneSetPage() : RuneSetListPage(ItemCardList::eInvenList::RUNE) { tabPageType = 0; }
};

/// The same for the stones that amplify and convert.
class KxGameScreen_HeroInfo_RuneWorkPage : public RuneSetListPage {
 public:
  KxGameScreen_HeroInfo_RuneWorkPage() : RuneSetListPage(ItemCardList::eInvenList::PASS) { tabPageType = 1; }
};
