/*
 * Declares the mission card along with two helpers that work on a mission alone, so other views
 * can use its state and rewards without a card. The owner sets the handlers, passes a mission to
 * SetCardData, and the card follows the clock from there.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "engine/objects/Routine.h"

class Animator;
class Image;
class SlotItemCard;
class Text;
struct RequestMissionData;

// None belongs to a card that hasn't drawn a mission yet; StateOfMission never returns it.
enum class RequestState : std::int32_t { None = -1, Idle, Running, Complete };
RequestState StateOfMission(const RequestMissionData& mission);
/// Of a mission that has its row.
void ShowMissionRewards(const RequestMissionData& mission, SlotItemCard* big, SlotItemCard* normal);

/// A mission on the board, with its countdowns.
class SlotRequestCard : public Component {
 public:
  /// `isRefresh`: a mission that was just dealt is seen to arrive.
  void SetCardData(const Ptr<RequestMissionData>& sData, bool isLock, bool isRefresh);
  // Needs m_RequestData to be set; SetCardData checks that before calling it.
  void UpdateCardData();
  static std::string GetLastTimeStr(std::int32_t nTotalSeconds);
  void SetSelect(bool isSelect);
  void OnButton();
  void OnButtonFreshEmergency();
  void OnFrame() override;
  void Describe(Fields& f) override;

  std::function<void(SlotRequestCard*)> m_ClickHandler;
  std::function<void()> m_ResetHandler;  // the party is back
  Ptr<RequestMissionData> m_RequestData;
  // The state as last drawn, which can trail the clock until the next OnFrame.
  RequestState m_nType = RequestState::None;
  bool m_isLock = false;

 private:
  void ShowState();
  void ShowUrgency();
  Routine Animate();

  Ref<SlotItemCard> BigReward, NormalReward;
  Ref<Image> ElementBG, SlotBG, LabelBG;
  Ref<Text> LvText, RequestText, StatusText, RemainTimeText, EmergencyRemainTimeText, LockText;
  Ref<Object> EmergencyPanel, LockPanel, RefreshPanel, EndAnim, SelectImage;
  Ref<Animator> SlotAnim;
  // The state that the animation last handled, compared with m_nType to notice a change.
  RequestState m_nPrevType = RequestState::None;
  bool m_isNew = false;
  RoutineHandle animation_;
};
