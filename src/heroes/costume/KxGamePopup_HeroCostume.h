#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/drawing/Shaders.h"
#include "engine/objects/Routine.h"
#include "heroes/costume/SlotHeroCostumeCard.h"
#include "ui/stack/RvController.h"

class Animator;
class Fields;
class HeroItemList;
class Image;
class ModelView;
class Object;
class ScrollView;
class SlotHeroCard;
class SlotHeroCostumeCard;
class Text;
class Toggle;
struct HeroShowData;
struct Packet;

/// The looks of one hero: to see, wear, buy and try out in a battle. A screen, in spite of its name.
class KxGamePopup_HeroCostume : public RvController {
 public:
  /// With the picture in front, on the first tab. Not from the hero's page: the hero may be one that nobody owns.
  static void Open(const Ptr<HeroShowData>& hero, bool isFromHeroInfo);
  static inline std::int32_t selectCostumeHeroShow = 1;  // 1 the picture, 0 the model
  static inline std::int32_t selectCostumeTab = 0;

  Ptr<HeroShowData> changeHeroShowData;  // picked in KxGamePopup_HeroCostumeList

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  enum class Action { TYPE_SET, TYPE_SETTING, TYPE_SHOP, TYPE_AWAKE, TYPE_CANNOT_SHOP };
  using Look = Ptr<SlotHeroCostumeCard::SlotHeroCostumeShowData>;

  // --- KxGamePopup_HeroCostume.cpp
  void ListCopies(HeroItemList& list);
  void MakeHeroList();
  void SetMainHero();
  void MakeSlotData();
  void AddLookCard(std::int32_t look);
  void MakeList();
  void SetOptionPanel();
  void SetOptionPanelUI();
  void SetButton();
  void ShowHeroInfo();
  void DrawPage(std::int32_t tab);
  void GoToAwakening();
  void OnWorn(const Value::List& listParams);
  void CallbackClickHero(const Ptr<HeroShowData>& hero);
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t result,
                                             const Value::List& listParams);
  Routine HelpBalloonTimer();
  void OnButtonSet();
  void OnButtonPreview();
  void OnButtonEffectBottom();
  void OnButtonHelp();
  void OnTabButton(std::int32_t index);

  // --- KxGamePopup_HeroCostume_Stage.cpp: two slots, so that another hero is made ready behind the curtain
  void ShowLook(std::size_t slot, std::int32_t look);
  void ShowFrontSlot();
  void ShowDisplayMode();
  void SwitchDisplay(std::int32_t mode);
  void LoadHeroShow();
  bool TakePickedHero();
  void CloseCurtain();
  void HideCurtain();
  Routine PlayCurtain();
  Routine PlayCurtainByChangeHero();
  void OnButtonHeroIllust() { SwitchDisplay(1); }
  void OnButtonHero3D() { SwitchDisplay(0); }
  void OnButtonChangeHero();

  Ref<HeroItemList> heroItemList, tempHeroItemList;
  Ref<SlotHeroCard> singleSlotHeroCard;
  Ref<Object> sSlotHeroCostumeCard, m_CostumeListContent, BtnPricePanel, OptionPanel, OptionBottomImage, HelpBalloon,
      Cover;
  Ref<ScrollView> m_CostumeListScroll;
  Ref<Text> SetBtnText, BtnPriceText, EmptyText;
  Ref<Image> SetBtnImg;
  std::vector<Ref<Text>> OptionList;
  Ref<Animator> CurtainAnim;
  Ref<Object> UI_HeroSkeloPanel, Hero3DobjectPanel;
  std::vector<Ref<Object>> heroShowBtnList, UI_HeroSkeloBaseList, tabPage;
  std::vector<Ref<ModelView>> UI_HeroObjectList;
  std::vector<Ref<Toggle>> tabButton;

  Ptr<HeroShowData> heroShowData;
  std::vector<Ref<SlotHeroCostumeCard>> listCostumeCard;
  std::int32_t nCostume = HeroLook::none;  // the selected look
  Action SetBtnType = Action::TYPE_SETTING;
  std::size_t optionListOnCnt = 0, curHeroShowIdx = 0;
  std::array<std::pair<std::int32_t, std::string>, 2> prevHeroSkelo;  // the hero and the figure that each slot shows
  bool IsFromHeroInfo = false, IsOpenOptionPanel = true, isItemUpdate = false;
};
