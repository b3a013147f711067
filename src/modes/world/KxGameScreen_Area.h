#pragma once

#include <cstdint>
#include <vector>

#include "cards/stage/StageRules.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/StageTypes.h"
#include "ui/stack/RvController.h"

class Animator;
class Button;
class Fields;
class Image;
class Object;
class ScrollView;
class SelectAreaCard;
class SlotBuffIconCard;
class Text;
struct SelectAreaCardShowData;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// The world map: the areas of the story and the ways to all other modes. It offers to resume an interrupted battle,
/// and celebrates what the last one has opened. With any payload it does that at once, else from its second drawing on.
class KxGameScreen_Area : public RvController {
 public:
  struct stOpenStarPanel {
    Ref<Object> OpenStar_Panel, UIFX_world_star, UIFX_world_open;
    Ref<Animator> UIFX_S_Area;
    void Describe(Fields& f);
  };

  void OnClickChange();
  void onClickChangeModeReload() { DrawUI(); }
  void OnButton_MainQuest();
  void OnClick_ButtonSpecialMode();

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  using AreaRow = Ptr<const DataStage_AreaBaseRow>;

  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const Value::List&);
  Value ChangeClickHandler();
  void ShowUpdate();
  void DrawUI();
  void CallbackClickItem(const SelectAreaCardShowData& card);
  void EnterMode(AreaModeType mode, std::int32_t areaIndex);
  static void EnterArena();
  static void OfferResume();
  static void Resume();

  // --- Celebrations (KxGameScreen_Area_Effects.cpp)
  void Check_Open_Star();
  Routine WaitUntilShown();
  Routine WaitEffectOpenStar();
  Routine FlyStar(Ref<Image> star);
  Routine ShowBanner(AreaRow before, AreaRow after);
  static void EndStarEffect();
  Routine Check_Open_Area_Mode(bool showEventPopup);
  Routine WaitNewAreaNavi();

  std::vector<Ref<SelectAreaCard>> SelectAreaList;  // the seven of the story come first
  Ref<Button> sModeBtn;
  Ref<Text> sModeBtnText;
  Ref<ScrollView> sScollRect;
  Ref<SlotBuffIconCard> ui_BuffEventBtn;
  stOpenStarPanel ui_OpenStar_Panel;

  float fTimeAniArea = 0;  // log time at which the map has opened
  RoutineHandle starEffect_;
  bool isUpdate = false, isCheckOpenMode = false;
};
