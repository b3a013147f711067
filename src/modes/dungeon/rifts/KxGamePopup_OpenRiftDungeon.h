#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

#include "ui/stack/RvController.h"

class Button;
class Fields;
class Image;
class Object;
class SlotItemCard;
class SlotSkillCard;
class Text;
struct DataHero_HeroBaseRow;
struct DataHero_SkillBaseRow;

/// Announces a rift: one that the player has just found or opened, or another's that was told in the chat.
/// Payload: [area, finder's CSN (0: a guild), finder's name, RID, closing time, just opened, tell the chat, by an
/// item].
class KxGamePopup_OpenRiftDungeon : public RvController {
 public:
  void OnClickRiftDungeon();
  void OnClickFriend();
  void FinishScene() { CloseThis(); }

  void OnFrame() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  struct Offer {
    std::int32_t message;
    bool isEnabled;
  };

  void DrawUI();
  void Announce(std::int32_t guideID) const;
  void DrawGuide(const DataHero_HeroBaseRow& guide);
  void Show_Skill(const DataHero_HeroBaseRow& guide);
  void ShowInfoBuff(const DataHero_SkillBaseRow& skill);
  Offer ButtonOffer() const;
  void EnableBtn(Offer offer, bool ended);
  void DrawCountdown();
  void GoToRift();

  Ref<Text> MainTitleText, BottomEnterText, ItemDesc, TimeText, FinderName, DungeonName, DungeonDesc, HeroName, BtnText;
  Ref<Image> TimeIcon, star, heroClass, heroElenemt, BtnLine;
  Ref<Object> DungeonInfoPanel, heroSkillInfoPanel, heroSkeloBase, panelBuff, effectBuff;
  Ref<SlotItemCard> sSlotItemCard;
  std::vector<Ref<SlotSkillCard>> skillList;
  Ref<Button> MoveBtn;

  std::int32_t m_nAreaIndex = 0, m_nStageIndex = 0, m_nTime = 0, m_nFinderCSN = 0, m_nRID = 0;
  std::string m_sFinderName;
  bool m_bOpenRift = true, m_bBroadCast = true, m_bUseItem = false;
  bool m_bAutoCloseMode = false;  // it must not hold up repeated battles
  float m_nDeltaTime = 0;
  std::set<std::string> m_mAddBuffEfx;  // pictures that are shown already
};
