#pragma once

#include <cstdint>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "ui/lists/TabMenu.h"
#include "ui/stack/RvController.h"

class Button;
class Text;
class TweenAlpha;
struct RuneData;

/// Work on one rune: a tab to raise its level, and one to change its options with stones. The tabs keep no rune; they
/// ask for it here, since every answer brings a new record.
///
/// Payload, a list: an eEnchantType, and the rune's serial number or its slot on the selected hero.
class KxGamePopup_Rune_Level : public RvController {
 public:
  enum class eEnchantType : std::int32_t { None, ItemInven, ItemHero };

  void OnCreate() override;
  void OnEnable() override;
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

  Ptr<RuneData> FindSlotRuneData() const;  // none: it is gone
  void CheckRuneWork();                    // the dot for new stones
  void ShowSilver();
  void ShowTabMenu(bool isEnabled);
  /// Tells the screens below how the rune is now.
  void ReportRuneUpgrade();
  void OnButton_Lock();
  void OnButton_Close() { CloseThis(); }

  eEnchantType enchantType = eEnchantType::None;
  std::int32_t enchantIndex = 0;

 private:
  void DrawItem();
  void OnSilverSpent(std::int32_t id, UtilEventManager::ListParams);
  void OnReport(std::int32_t id, UtilEventManager::ListParams listParams);
  void OnAnswer(UtilEventManager::Packet packet, std::int32_t nResult, UtilEventManager::ListParams);

  TabMenu listTabMenu;
  Ref<Text> uiSilverAmount;
  Ref<Button> Button_Lock;
  Ref<TweenAlpha> m_TweenAlpha;
  Ref<Object> IndicatorDot_Work;
  std::int32_t nRuneWork_GetCount = 0;    // kinds of stones when it was closed last
  std::int32_t nRuneWork_ListCount = -1;  // now; -1: not counted yet
  bool isItemUpdate = false;
};

/// The answer to amplifying or converting.
bool IsRuneWorkAnswer(UtilEventManager::Packet packet);
