#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/objects/Component.h"

class Fields;
class Object;
class SlotHeroCard;
class Text;
struct HeroShowData;
struct RequestFriendHeroData;

/// A hero that another player lends, as the list of helpers shows it.
struct HelperShowData {
  explicit HelperShowData(const RequestFriendHeroData& offer);
  void FindBaseData();

  std::string sName;
  std::int32_t nFriendCSN = 0, nHelpCoolTime = 0;
  std::int32_t nUse = 0;        // above 0: has helped already
  std::int32_t nPlayerExp = 0;  // of a friend; 0 for others
  Ptr<HeroShowData> sHeroShowData;
  std::function<void(const Ptr<HelperShowData>&)> slotClickHandler;
  bool isCheck = false;  // stands in the deck
  bool isUpdateSlot = false;
};

class SlotHelpfriendHeroCard : public Component {
 public:
  using SlotShowData = HelperShowData;
  using SlotClickHandler = std::function<void(const Ptr<HelperShowData>&)>;
  struct SlotCardRow {
    Ref<Text> friendName;
    Ref<Object> NamePanel, Pick;
    void Describe(Fields& f);
  };

  void SetCardData(const Ptr<HelperShowData>& data);  // none: an empty place
  void OnClickSlotCard();

  Ref<SlotHeroCard> sSlotHeroCard;

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void UpdateFriendData();

  SlotCardRow slotCard;
  Ptr<HelperShowData> slotShowData;
};
