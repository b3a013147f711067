#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Fields;
class Image;
class Object;
class Text;
struct DataHero_CostumeRow;
struct DataHero_HeroBaseRow;
struct DataItem_shopRow;
struct HeroData;

/// What a hero can wear: these two, or a row of DataHero_Costume.
namespace HeroLook {
inline constexpr std::int32_t none = -1, plain = 0, awakened = 1;

bool IsHeld(std::int32_t costume);
Ptr<const DataItem_shopRow> OfferOf(std::int32_t costume);  // in the shop, now
/// The looks that a hero's page offers: the two of its own, the costumes that the player has, and the first of the
/// others.
struct Choice {
  std::vector<std::int32_t> looks;
  std::int32_t first = none;  // the costume to be bought next, else what it wears
};
Choice ChoiceFor(const HeroData& hero);
}  // namespace HeroLook

/// One look of a hero. Its owner says whether it is selected, worn or out of reach.
class SlotHeroCostumeCard : public Component {
 public:
  struct SlotHeroCostumeShowData {
    SlotHeroCostumeShowData() = default;
    SlotHeroCostumeShowData(std::int32_t costumeID, std::int32_t heroID, std::int32_t heroCostume);
    void FindBaseData();  // from then on the costume counts as seen

    std::int32_t costumeID = HeroLook::none, heroID = 0, heroCostume = 0;
    bool isNew = false;
    Ptr<const DataHero_CostumeRow> costumeData;
    Ptr<const DataHero_HeroBaseRow> heroBaseData;
    Ptr<const DataItem_shopRow> shopData;
    std::string costumeName, costumeGrade;
  };
  using SlotHeroCostumeCardClickHandler = std::function<bool(const Ptr<SlotHeroCostumeShowData>&)>;

  void SetCardData(const Ptr<SlotHeroCostumeShowData>& data);
  void UpdateCardData();
  std::string GetHeroIcon() const;
  static std::int32_t GetOptionStringKey(std::string_view key);  // the message that names a stat; 0: none
  static std::string AddYellowColor(const std::string& text);
  void OnClickSlotCard();

  SlotHeroCostumeCardClickHandler slotClickHandler, slotChoiceHandler, slotSetHandler, slotDisableHandler;
  Ptr<SlotHeroCostumeShowData> slotShowData;
  bool IsUpdateSlot = false;

  void OnEnable() override { IsUpdateSlot = true; }
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void ShowOptions();
  void ShowState(bool isWorn, bool isDisabled);

  Ref<Text> costumeName, costumeGrade, DescText, PriceText;
  std::vector<Ref<Text>> OptionTexts;
  Ref<Image> heroImage;
  Ref<Object> selectImage, newImage, EffectPanel, PricePanel, rootPanel, disable;
  std::vector<Ref<Object>> markerList;
};
