#pragma once

#include <cstdint>
#include <vector>

#include "core/IndicatorTypes.h"
#include "engine/objects/Component.h"

/// Marks on buttons and tabs where something waits for the player. A layout lists them:
///
///   <With is="IndicatorShow" listIndicatorPoint.0.indicatorType="14" listIndicatorPoint.0.rectPoint="Badge"/>
///
/// Code that changes what a mark tells raises hitCheckIndicator with its type; those concerned look again in the next
/// frame in which they are shown.
class IndicatorShow : public Component {
 public:
  using eIndicatorType = IndicatorTypes::eIndicatorType;
  struct stIndicatorPoint {
    eIndicatorType indicatorType{};
    Ref<Object> rectPoint;
    Ref<Object> SubRectPoint, ThirdRectPoint;  // of RiftCount: the special dungeon, a rift that calls
    void Describe(Fields& f);
  };
  std::vector<stIndicatorPoint> listIndicatorPoint;
  bool isRealTimeUpdate = false;  // looks again every so many seconds too
  float m_RealTimeUpdateCheckTime = 3;

  void HandleEventManagerCheckIndicator(std::int32_t nResult, const Value::List& params);
  void ShowData();

  /// Whether a step of the hero book's collections waits to be rewarded.
  static bool CheckShow_Hero_CollectionQuest();

  void OnEnable() override { isItemUpdate = true; }
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  bool isItemUpdate = false;
  float m_deltaTime = 0;
};

/// What the marks say, without any widget.
namespace Badges {
using Type = IndicatorShow::eIndicatorType;
/// Types that no mark can have leave it as it is.
enum class Light { Off, On, Unchanged };
Light Of(Type type);

struct RiftLights {
  bool isAnyOpen = false, isSpecialOpen = false, calls = false;
};
RiftLights OfRifts();
}  // namespace Badges
