/*
 * Holds the state and the widgets of the summon screen, and divides its work between the frame
 * around the tabs and the summon tab. MakeGachaList fills the list and settles which summon is
 * selected; the mileage, the buttons and the background are then drawn from
 * Selection::m_selectGachaID, and OnButtonGacha turns that id into a request. The selected id
 * isn't kept in a member, so these methods look its row up anew when they run.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "ui/stack/RvController.h"

class Button;
class Image;
class ScrollView;
class Slider;
class SlotItemCard;
class Text;
class Toggle;
struct stResData_DrawStructure;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// Where heroes come from: summons, mixes and pieces, a tab each. Openers choose tab and summon through
/// Selection::m_selectGachaTab and m_selectGachaID.
class KxGameScreen_Gacha : public RvController {
 public:
  enum Tab : std::int32_t { summonTab, mixTab, pieceTab };
  struct tabMenu {
    Ref<Toggle> tabButton;
    Ref<Object> tabPage;
    void Describe(Fields& f);
  };

  // Summons::tenDraws stands for the button for many draws. It may be lowered to what the player
  // can pay for before anything is asked or sent.
  void OnButtonGacha(std::int32_t count);
  void OnButtonHelp();
  void OnButtonSpiritGachaInfo();
  void OnButtonMileage();
  void OnButtonSlotGachaCard(std::int32_t id);

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnTutorialEnter() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  void OnTabValueChanged(std::int32_t tab, bool isOn);
  void EnterPieceTab();
  void UpdateIndicator();
  void HandleEventManagerCheckGachaUpdate(std::int32_t id, const Value::List& listParams);
  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const Value::List& listParams);

  // --- KxGameScreen_Gacha_Summon.cpp
  void MakeGachaList();
  // Draws the selected summon through ShowPresentation, ShowPurse and ShowOffers. Call it again
  // when the selection or the amounts held change, since the widgets keep what was last written.
  void UpdateGachaButton();
  void ShowPresentation(const stResData_DrawStructure& summon);
  void ShowPurse(const stResData_DrawStructure& summon);
  void ShowOffers(const stResData_DrawStructure& summon);
  void MakeSpiritGachaPanel();
  void MakeGachaMileage();
  // Progress and length are measured within the current step, not from the very first summon.
  void ShowMileage(std::int32_t itemID, std::int32_t amount, std::int32_t progress, std::int32_t length);

  std::vector<tabMenu> m_TabMenu;
  // The summon tab's drawing methods test m_selectMenu and leave their widgets alone, or hide the
  // mileage, while another tab is selected. m_nSpiritGachaOrder is the rotation number that
  // MakeSpiritGachaPanel last built its heroes for.
  std::int32_t m_selectMenu = summonTab, m_nSpiritGachaOrder = 0;
  bool isTabCheckTutorial = false, isFindObjects = false;

  Ref<Object> m_GachaBG, m_GachaEffect, m_HeroSkeloBase, m_BlackBG, m_PieceDescPanel;
  Ref<Object> m_GachaBG_Pickup, m_GachaEffect_Pickup, m_PickUpGachaPanel, m_PickUpGachaHeroSkeloBase;
  Ref<Text> m_PickUpGachaHeroNameText, m_PickUpGachaPeriodText;
  Ref<Image> m_PickUpGachaGrade;

  Ref<ScrollView> m_GachaScrollList;
  Ref<Object> m_GachaListContent, m_SlotGachaCardBig, m_SlotGachaCard, m_SlotGachaLine;

  Ref<Object> m_GachaButtonPanel, ui_DisableGachaButton01, ui_DisableGachaButton10, m_Gacha10Balloon;
  Ref<Object> m_GachaButtonIndicator01, m_GachaButtonIndicator10, m_TicketInfoPanel;
  Ref<Button> m_GachaButton01, m_GachaButton10;
  Ref<Text> m_CountText1, m_CountText10, m_PriceText1, m_PriceText10, m_TicketAmount;
  Ref<Image> m_PriceIcon1, m_PriceIcon10, m_TicketIcon;

  Ref<Object> m_GachaMileagePanel;
  // Both entries must be present, as MakeGachaMileage indexes them without a size check.
  std::vector<Ref<Object>> m_GachaMileageBG;  // of crystals, of scrolls
  Ref<Slider> m_GachaMileageGauge;
  Ref<Text> m_GachaMileageProgressText;
  Ref<SlotItemCard> m_GachaMileageRewardIcon;

  Ref<Object> m_SpiritGachaPanel, m_SpiritGachaInfoButton, m_SlotHeroCard_Big, m_SlotHeroCard_Sml;
  std::vector<Ref<Object>> m_SpiritGachaHeroPanel;  // for five stars, for fewer
  Ref<Text> m_SpiritGachaRemainText;

  Ref<Object> m_GachaIndicator, m_HeroMixIndicator, m_HeroPieceIndicator, m_HeroPieceBallon;
};
