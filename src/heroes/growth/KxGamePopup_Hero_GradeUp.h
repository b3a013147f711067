#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/objects/Routine.h"
#include "heroes/common/HeroSheet.h"
#include "ui/stack/RvController.h"

class Animator;

/// Asks before heroes gain a star, and then shows each with it. The payload is a list: the rows (HeroGradeShowData)
/// and their price; for a hero that an item has raised already, also its stars and its level before.
class KxGamePopup_Hero_GradeUp : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnDisable() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

 private:
  void MakeHeroItem();
  void OnOkButton();
  void SendPacket_HeroGradeUp();
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             const Value::List& listParams);
  Routine AfterGradeUp();
  float ShowRisen(const HeroShowData& hero, std::int32_t starsBefore);  // for how many seconds
  void OnButtonSkip() { isSkipLevelUp = true; }
  void OnCancelButton() { CloseThis(); }
  void OnAfterButton();

  Ref<Object> slotHeroCard, BeforePanel, AfterPanel, AfterEffectPanel;
  std::vector<Ref<Object>> listHeroContent;
  Ref<Animator> UIFX_Hero_GradeUp;
  Ref<Text> SellMoney, uifx_TextHeroName, uifx_TextBefore, uifx_TextAfter, NoticeText;
  HeroModelStage heroPos2;
  float fWaitGradeUpTime = 2;

  std::vector<Ptr<HeroShowData>> m_sSelectHeroData, m_sElementHeroData;
  std::int32_t m_nBeforeStarGrade = 0, m_nBeforeLevel = 0;  // 0: they follow from the new grade
  bool isPresenting = false, hasRisen = false, isSkipLevelUp = false;
};
