#pragma once

#include <cstdint>

#include "cards/rune/RuneBlock.h"
#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class KxGamePopup_HeroRune;
struct RuneData;

/// Who has opened a popup about a rune, and for which of its runes.
enum class RuneSide : std::int32_t {
  Tab,     // the hero's rune tab: buttons act at once
  Worn,    // the equipment popup, for what the hero wears
  Preview  // the equipment popup, for the preview and the list: buttons only change the preview
};

/// What the two popups with buttons for one rune share. They draw anew whenever something may have changed it.
class RuneInfoPopup : public RvController {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  void OnButton_Close() { CloseThis(); }

 protected:
  virtual void DrawItem() = 0;
  virtual void OnRuneLocked(const RuneData&) {}
  /// Beside the rune tab it stands at that height, else where its layout has it.
  void Place(float besideTab);
  void ShowLock(bool isLocked);
  static void OpenRuneWork(bool isWorn, std::int32_t slotOrISN);

  RuneBlock runeInfo;
  Ref<Object> ButtonLock, ButtonUnLock;  // shown while it is locked, and while it isn't
  RuneSide changeRuneGubun = RuneSide::Tab;
  Ref<KxGamePopup_HeroRune> screenHeroRune;
  Vec2 place_;
  bool isItemUpdate = false;

 private:
  void OnAnswer(UtilEventManager::Packet packet, std::int32_t nResult, UtilEventManager::ListParams listParams);
  void OnReport(std::int32_t id, UtilEventManager::ListParams);
  void OnInventoryChanged(std::int32_t id, UtilEventManager::ListParams);

  Ref<Object> gamePopup;
};
