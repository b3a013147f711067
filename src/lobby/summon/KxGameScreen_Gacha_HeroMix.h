/*
 * Declares the mix tab, which draws the result of the selected group and a button for each of its
 * mixes. DrawResult is the central step: it sets m_nMakeHeroIndex, fills the hero's sheet, then
 * calls UpdateIndicator and ShowMode.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Component.h"
#include "heroes/common/HeroSheet.h"

class HeroMixTree;
class Image;
class Text;
struct stResData_HeroBase;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// The tab of the summon screen where four heroes are joined into one.
class KxGameScreen_Gacha_HeroMix : public Component {
 public:
  // Mixes are numbered from 1, as in UpdateIndicator.
  void OnButtonHeroMix(std::int32_t slotNum);
  void OnButtonHeroInfo();
  void OnClickHeroSkelo();

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  void DrawResult();
  void FindHeroInfo(const stResData_HeroBase& hero);
  void UpdateIndicator();
  void ShowMode();
  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const Value::List& listParams);

  Ref<HeroMixTree> m_Tree;
  std::vector<Ref<Object>> m_lButtonHeroMix, m_lRedDot;  // of the mixes from 1 on
  Ref<Object> m_HeroSkeloBase, m_HeroInfo;
  std::vector<Ref<Object>> m_HeroHideList;  // shown in place of the hero
  Ref<Text> m_HeroInfoBtnText, m_HeroName, m_HeroMessage;
  Ref<Image> m_HeroStar, m_HeroClass, m_HeroElement;
  HeroSkillMenu skillMenu;
  // The hero last drawn; 0 until DrawResult has found one. A click on the figure plays this hero's
  // voice.
  std::int32_t m_nMakeHeroIndex = 0;
  bool isHeroInfoMode = true;
};
