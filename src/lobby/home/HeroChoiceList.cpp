/*
 * Builds a list of hero cards and reports which one is pressed. MakeHeroList chooses its source by
 * nCustomListValue1, either one entry for each kind of hero or one for each costume held, draws a
 * card for each entry and keeps both together in cards_. A press passes the entry to
 * callbackClickHandler, which is read at the moment of the press, so it may be set after the cards
 * are made. Choose only switches marks on cards that exist already, so it has to follow
 * MakeHeroList.
 */
#include "lobby/home/HeroChoiceList.h"

#include <algorithm>
#include <set>

#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(HeroChoiceList);

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {
/// The best that the player has of a kind stands for it; one that is gone shows as it came. None: no such kind.
Ptr<HeroShowData> HeroOf(std::int32_t kind) {
  const auto row = DataHero_HeroBase::Instance()->GetResource(kind);
  if (!row) return nullptr;
  const auto hero = Make<HeroShowData>();
  hero->HeroID = kind;
  hero->heroBaseData = row;
  hero->StarGrade = row->excelData.stargrade;
  for (const auto& [hsn, owned] : UserData::dHeroDatas->Datas) {
    // Until HSN is above 0, an owned hero of the kind is taken whatever its grade; after that only
    // a higher grade replaces it. Grades 3, 5, 5 in this order leave the first 5.
    if (owned->HeroID != kind || (hero->HSN > 0 && owned->StarGrade <= hero->StarGrade)) continue;
    hero->HSN = hsn;
    hero->StarGrade = owned->StarGrade;
  }
  return hero;
}

std::vector<Ptr<HeroShowData>> Heroes() {
  // The set folds several heroes of one kind into one entry and yields the kinds in ascending
  // order.
  std::set<std::int32_t> kinds;
  for (const auto& [kind, known] : UserData::dHeroBookDatas->Datas) kinds.insert(kind);
  if (kinds.empty())
    for (const auto& [hsn, owned] : UserData::dHeroDatas->Datas) kinds.insert(owned->HeroID);
  std::vector<Ptr<HeroShowData>> heroes;
  for (const std::int32_t kind : kinds)
    if (const auto hero = HeroOf(kind)) heroes.push_back(hero);
  // Highest grade first; being stable, the sort leaves heroes of equal grade in ascending order of
  // kind.
  std::ranges::stable_sort(heroes, std::greater(), [](const auto& hero) { return hero->StarGrade; });
  return heroes;
}

std::vector<Ptr<HeroShowData>> Dressed() {
  std::vector<Ptr<HeroShowData>> heroes;
  for (const auto& [id, row] : DataHero_Costume::Instance()->GetResEnumerator()) {
    const stResData_Costume& costume = row->excelData;
    if (costume.lobby_show < 1 || InventoryDatas::GetAmountByItemID(costume.baseitem) < 1) continue;
    const auto hero = HeroOf(costume.basehero);
    if (!hero) continue;
    // Two costumes of one hero give two entries with the same HeroID; this id is what tells them
    // apart in Draw and Choose.
    hero->nCardCustomValue = id;
    heroes.push_back(hero);
  }
  return heroes;
}
}  // namespace

void HeroChoiceList::Describe(Fields& f) { FIELDS(f, m_Cards, m_CardTemplate, HeroEmptyText); }

void HeroChoiceList::MakeHeroList() {
  DestroyChild(m_Cards);
  cards_.clear();
  for (const Ptr<HeroShowData>& hero : nCustomListValue1 >= 1 ? Dressed() : Heroes()) {
    hero->slotSeqNo = static_cast<std::int32_t>(cards_.size());
    // The entry is kept even if Draw returns null, so the empty text goes by the entries found.
    cards_.push_back({hero, Draw(hero)});
  }
  SetUI_ActiveSelf(HeroEmptyText, cards_.empty());
}

Object* HeroChoiceList::Draw(const Ptr<HeroShowData>& hero) {
  Object* const card = AddChild(m_Cards, m_CardTemplate);
  if (!card) return nullptr;
  card->SetActive(true);
  const auto costume = DataHero_Costume::Instance()->GetResource(hero->nCardCustomValue);
  const stResData_HeroBase& base = hero->heroBaseData->excelData;
  // A costume without an icon of its own is shown with the hero's icon, but still under the
  // costume's name.
  const bool hasOwnIcon = costume && !costume->excelData.heroIcon.empty();
  SetUI_ImageEnabled(FindChildByNameComponent<Image>(card, "Icon"),
                     ResManager::GetResSprite(hasOwnIcon ? costume->excelData.heroIcon : base.heroIcon));
  // The clamp keeps to frames 1 to 6: grade 0 gets grade_frame_1 and grade 8 gets grade_frame_6.
  SetUI_ImageEnabled(FindChildByNameComponent<Image>(card, "Grade"),
                     ResManager::GetResSprite(Format("grade_frame_{0}", std::clamp(hero->StarGrade, 1, 6))));
  SetUI_Text(FindChildByNameComponent<Text>(card, "Name"), costume ? costume->excelData.costume_name : base.name);
  if (Button* button = card->Get<Button>())
    button->onClick.Add(this, [this, hero] {
      if (callbackClickHandler) callbackClickHandler(hero);
    });
  return card;
}

void HeroChoiceList::Choose(std::int32_t hero, std::int32_t costume) {
  for (const Card& card : cards_)
    SetUI_ActiveSelf(FindChildByName(card.shown, "Chosen"),
                     card.hero->HeroID == hero && card.hero->nCardCustomValue == costume);
}
