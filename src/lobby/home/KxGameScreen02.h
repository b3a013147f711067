/*
 * Declares the home screen together with the state that its methods share across frames. Button
 * handlers and the references to widgets are tied to the layout through Describe, so one that is
 * added here has to be listed there too. Work that must wait for a frame, a delay or a flag is
 * done by the Routine methods, which OnEnable and OnAnimEnded start. Plain methods and routines
 * communicate through members such as isCheck_AnimEnded and nShowLayoutStory.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "net/session/Calendar.h"
#include "ui/stack/RvController.h"

class Animator;
class Button;
class HeroItemList;
class Image;
class LayoutElement;
class LayoutGroup;
class ScrollView;
class SlotBuffIconCard;
class Text;
class Toggle;
struct DataHero_HeroBaseRow;
struct HeroShowData;
namespace PacketProtocol {
// The fixed underlying type makes the enum complete here, so it can be passed by value without
// including the protocol's header.
enum EINTERCLIENT : std::int32_t;
}

/// The home screen: a hero of the player's choice before a wide view, and the ways to everything else. What a button
/// leads to is opened by its name.
class KxGameScreen02 : public RvController {
 public:
  // --- Buttons
  void OnButton_Setting();
  void OnButton_Mail();
  void OnButton_Quest();
  void OnButton_Hero();
  void OnClick_Lobby_Hall();
  void OnButton_Inven();
  void OnButton_Friend();
  void OnButton_Dunggeon();
  void OnButton_PVP();
  void OnButton_Shop();
  void OnButton_CostumeShop();
  void OnButton_Gacha();
  void OnClick_Lobby_Summon();
  void OnButton_MainQuest();
  void OnButton_HeroRune();
  void OnClick_Lobby_Guild();
  void OnClick_Lobby_Train();
  void OnButton_Event();
  void OnButton_Package();
  void OnButton_SilverStore();
  void OnButton_Request();
  void OnButton_MonthlyPackage();
  void OnButton_DravelPass();
  void OnClick_StageAgain();
  void OnGameQuitButton();

  // --- The hero
  void OnClick_Home_Charactor();
  void OnButton_ListOpen();
  void OnButton_ListClose();
  void OnToggle_Costume();
  void CallbackClickItem(const Ptr<HeroShowData>& hero);
  void Save_LobbyHero(std::int32_t hero, std::int32_t costume);
  void Save_LobbyHeroCostume(std::int32_t costume);  // uncalled

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnKeyBack() override;
  // Only starts CheckAnimEnded; the base class is told later, from within that routine.
  void OnAnimEnded(const std::string& curSn, const std::string& openType) override;
  void Describe(Fields& f) override;

  /// What the hero says, beside the hero. Its size follows the text.
  struct stStoryUI {
    Ref<Object> ui_StoryPanel, ui_StoryRect, ui_StoryBgImageUp, ui_StoryBgImageDn;
    Ref<LayoutElement> ui_StoryContentLayoutElement, ui_StoryTextLayoutElement;
    Ref<LayoutGroup> ui_StoryContentLayoutGroup;
    Ref<Text> ui_StoryName, ui_StorySpeech;
    // Defaults only: Describe lists these values, so a layout can set others.
    float _panelMaxWidth = 270, _panelMaxHeight = 170, _panelMinWidth = 200, _panelMinHeight = 60;
    /// By the shape of the screen; the last for narrow ones, where it points down.
    Vec2 _panelAnchorPosUp{-120, 250}, _panelAnchorPosUp1_9{-120, 250}, _panelAnchorPosUp2_1{-120, 250},
        _panelAnchorPosDn{-70, 50};
    std::int32_t ui_HomeBt_Width = 40;
    void Describe(Fields& f);
  };

 private:
  void FindObjects();
  void LoadTheme();
  void UpdateHomeIcon();
  void UpdateMainQuest();
  void UpdateDravelPass();
  _tagGUILDPVPSTATUS GuildStatus() const;
  void ChangeGuildStatus(_tagGUILDPVPSTATUS status);
  static bool CheckExploreShoatcut();
  void ShowLayout_StageAgain();
  // Needs nothing from the screen itself; it passes the choice to the next screens through
  // PreLocalStatus and UserData.
  static void GotoStage(std::int32_t stage);
  void HandleEventManagerCheckCanvasUpdate();
  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const std::vector<Value>& params);
  Routine CheckDailyPopup(float delay);
  Routine CheckAnimEnded(std::string curSn, std::string openType);
  Routine CheckFirstTutorial();
  // Has no end of its own while the scene stack exists; it loops for as long as it is run.
  Routine DropKeptScreens();

  void Load_LobbyHero();
  Routine CenterView();
  void FindHeroSkelo();
  void Change_StoryText();
  void ShowLayout_StoryText();
  void CalcPanelSize(float width, float height, float spaceWidth, float spaceHeight);
  void MakeHeroList();

  Ref<ScrollView> _ScrollRect;
  Ref<Object> UI_HeroSkeloBase, ui_FootPanel, ui_DisableGuildBtn, ui_GuildParticle, ui_GuildWarState;
  Ref<Button> ui_FootGuildBtn, ui_RuneButton, ui_SilverStoreButton, ui_RequestButton, ui_MonthlyPackageButton,
      ui_DravelPassButton, ui_Button_StageAgain;
  Ref<Text> ui_GuildWarStateText, ui_HeroName;
  Ref<Image> m_GuildPVPStatusIcon;
  Ref<Object> m_GuildPVPStatusEffect, UI_HeroListPanel;
  Ref<SlotBuffIconCard> ui_BuffEventBtn;
  Ref<Toggle> m_ToggleCostume;
  // Each may be null, as when the menu isn't there yet or the theme has no animator, so test them
  // before use. animFadeMenu belongs to the menu, not to this screen.
  Ref<Animator> animFadeScreen, animFadeMenu, animFadeThema;
  stStoryUI ui_StoryData;

  // The stage that OnClick_StageAgain enters; 0 means none, and the button is hidden.
  std::int32_t nStageAgain = 0;
  // The status drawn last, with which OnFrame compares the current one.
  _tagGUILDPVPSTATUS m_PrevGuildPVPStatus = WAR_CALCULATE_WAIT;
  // isFindObjects stays true after the first setup, so later showings skip it.
  bool isCheck_AnimEnded = false, isFindObjects = false;

  // A costume of 1 or more switches the costume toggle on and makes the hero list show costumes; 0
  // does neither.
  std::int32_t m_LobbyHeroIndex = 0, m_LobbyHeroCostume = 0;
  Ptr<const DataHero_HeroBaseRow> storyHeroBase;
  std::string heroStorySpeech;
  Ref<HeroItemList> heroItemList;
  bool isMakeHeroList = false, isSendQuestPacket = false;
  // 0 means that the bubble's layout is due, 1 that it has been done.
  std::int32_t nShowLayoutStory = 0;
  // Empty until DropKeptScreens first runs; then the time of that start or of the latest drop.
  std::optional<double> keptSince_;  // real time
};
