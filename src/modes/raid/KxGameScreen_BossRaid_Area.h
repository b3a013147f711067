/*
 * Declares the screen on which a raid area is picked; events and enabling only mark it as
 * outdated, and OnFrame does the drawing.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "ui/stack/RvController.h"

class Fields;
class Object;
class SelectAreaCard;
struct SelectAreaCardShowData;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// The lands of the raids' bosses.
class KxGameScreen_BossRaid_Area : public RvController {
 public:
  void OnClickReject();
  void OnClick_ButtonRank();
  void OnClick_ButtonReward();
  void OnClick_ButtonAchievement();

  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const Value::List&);
  void DrawUI();
  // Static, since it needs nothing from the screen: the card brings its area, and the result goes
  // into the shared selection.
  static void CallbackClickItem(const SelectAreaCardShowData& card);

  std::vector<Ref<SelectAreaCard>> SelectAreaList;
  std::vector<Ref<Object>> LockCloud_water,
      LockCloud_nature;  // over the first and the third card while they are locked
  // Set when the cards may be outdated; OnFrame clears it and draws once.
  bool isUpdate = false;
};
