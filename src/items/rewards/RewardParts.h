#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"

class Fields;
class Image;
class Object;
class Text;
struct InventoryData;

/// The popup stands over the result of a battle that is being repeated: nobody is there to tap it.
bool IsInRepeatBattle();

/// Closes a popup about one thing during such a series, unless the player is looking through its rewards.
class RepeatBattleTimer {
 public:
  void Begin();
  bool IsDue();  // once a frame; true once

 private:
  bool m_bAutoCloseMode = false;
  float m_nDeltaTime = 0;
};

/// How much the player holds of what has come: the three sizes of an awakening material, or the pieces of a hero.
struct HeldAmounts {
  void Hide() const;
  /// `format` writes each amount.
  void ShowMaterials(std::int32_t itemID, const char* format) const;
  void ShowPieces(const Ptr<InventoryData>& held, std::int32_t needed) const;
  void Describe(Fields& f);

  Ref<Object> m_AwakenPanel, m_TotalAmoutPanel;
  std::vector<Ref<Image>> m_AwakenImage;
  std::vector<Ref<Text>> m_AwakenText;
  Ref<Text> m_TotalAmount;
};

/// Opens the popups that tell more about one reward.
void OpenRewardRune(std::int32_t isn, bool isInfoOnly, std::function<void()> closed = {});
void OpenRewardItem(std::int32_t itemID, std::int32_t amount, std::function<void()> closed = {});
