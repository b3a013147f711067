#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "cards/hero/HeroListTypes.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "engine/objects/Routine.h"
#include "net/records/HeroShowData.h"

class Button;
class Fields;
class Image;
class Object;
class Slider;
class Text;

/// A figure that was loaded ahead of its use, with the name of its template.
struct HeroSkeloBaseData {
  std::string sName;
  Ref<Object> sGameObject;
};

/// The card of a hero, in lists, decks and popups. Its owner sets no marks: the card asks the handlers whenever it is
/// drawn, which is at the end of a frame in which it or its hero was marked.
///
///   <Copy of="SlotHeroCard" name="m_Hero" size="80,80" heroDispType="2" isLongPress="1"/>
///
///   m_Hero->slotClickHandler = [this](const Ptr<HeroShowData>& hero) { Choose(hero); };
///   m_Hero->SetCardData(Make<HeroShowData>(UserData::dHeroDatas->GetData(hsn)), false);
class SlotHeroCard : public Component {
 public:
  using HeroShowData = ::HeroShowData;
  using SlotDispType = ::SlotDispType;
  using HeroClickHandler = std::function<void(const Ptr<HeroShowData>&)>;
  using CheckHeroHandler = std::function<bool(const Ptr<HeroShowData>&)>;
  using SlotChoiceHandler = CheckHeroHandler;
  using SlotAlarmHandler = CheckHeroHandler;
  using SlotIncludeDeckHandler = CheckHeroHandler;
  using SlotLeaderkHandler = CheckHeroHandler;
  using SlotHeroCardHandler = std::function<void(SlotHeroCard*)>;
  using UpdateCardCustomHandler = SlotHeroCardHandler;
  using CustomHeroData = HeroShowData::CustomHeroData;

  /// A layout has as many of them as it needs.
  struct HeroCardRow {
    Ref<Button> heroButton;
    Ref<Text> heroName, heroLv, heroExpAddText, heroFriendName, heroSkillDesc;
    Ref<Image> heroIcon, heroRim, heroElenemt, heroClass, heroSummon, heroStar, heroLeaderSkill, heroLeader,
        heroSkeloBase;
    Ref<Image> heroSelect, heroCheck, heroAlarm, heroLock, heroIncludeDeckIcon, redDot, yellowDot, eventIcon,
        markerImage;
    Ref<Image> heroDisableBG, heroDisableLock, heroDeadBG, heroUnknownBG, heroRequestMissionDisableBG;
    Ref<Slider> heroExpSlider, heroDamageSlider;
    Ref<Object> heroLevelUpFX, heroExpBoosterBG, cardNew, RareFX, SRareFX, SSRareFX, cardCustom;
    Ref<Object> prefabSkelo;  // the figure below heroSkeloBase
    void Describe(Fields& f);
  };

  /// None: an empty place. `ischeckshow`: the hero knows its card.
  virtual void SetCardData(const Ptr<HeroShowData>& data, bool ischeckshow);
  virtual void UpdateHeroData();  // draws at once
  virtual void FindObjects();
  void OnClickSlotHero();
  virtual void OnLongPressSlotHero();
  /// Tells what UtilFunction::IsDeckHero has found.
  static void ShowDeckHeroToastMsg(std::int32_t nError);

  SlotHeroCardHandler emptySlotClickHandler;
  HeroClickHandler slotClickHandler;
  SlotChoiceHandler slotChoiceHandler;
  SlotAlarmHandler slotAlarmHandler;
  SlotIncludeDeckHandler slotIncludeDeckHandler;
  SlotLeaderkHandler slotLeaderHandler;  // whether a leader skill that counts is shown
  CheckHeroHandler checkDisableHandler;
  UpdateCardCustomHandler updateCardCustomHandler;  // before each drawing, also of an empty card

  bool isLongPress = false;
  bool isLongPress_SendPacket_HeroInfo = false;  // another player's hero is fetched first
  bool isUseRequestMissionLock = false;
  SlotDispType heroDispType = SlotDispType::None;
  eHeroList ItemListType = eHeroList::None;
  Ref<Object> heroPanel, emptySlotBG;
  HeroCardRow heroCard;
  Ptr<HeroShowData> heroShowData;
  bool IsUpdateSlot = false;

  void OnEnable() override;
  void OnDisable() override;
  void OnLateFrame() override;
  void OnRectChanged() override;
  void Describe(Fields& f) override;

 protected:
  bool isFindObjects = false;

 private:
  struct Variant;
  Variant VariantShown() const;
  void ShowIdentity(const Variant& shown);
  void ShowOrnaments();
  void ShowMarks(const Variant& shown);
  void ShowCovers(bool isCovered);
  void ShowArt();
  void ShowExp();
  void ShowLeader(const Variant& shown);
  void ShowGuildWar();
  void ShowSkillDesc();
  Routine KeepBadgeSize();
  bool IsHeldOutOfStorage() const;
  bool RefusesTap() const;
  void OnHeroChanged(std::int32_t hsn, const Value::List&);

  RoutineHandle dotRoutine;
};
