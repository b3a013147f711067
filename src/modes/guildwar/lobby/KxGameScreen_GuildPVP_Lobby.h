#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Routine.h"
#include "modes/guildwar/lobby/SelectGuildPVPCard.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "ui/stack/RvController.h"

class Animator;
class Button;
class Image;
class NumberAction;
class OutPacket;
class ScrollView;
class Slider;
class Text;

/// A war of the player's guild: its phase, the score, and the members of one side at a time.
class KxGameScreen_GuildPVP_Lobby : public RvController {
 public:
  /// What the score board shows of each guild.
  struct GuildBanner {
    Ref<Text> guildName, enterCount, totalText, toolTipText;
    Ref<Image> emblem, emblemEffect;
    Ref<Slider> scoreBar;
    Ref<Object> barEffect, toolTip;
    void Describe(Fields& f);
  };

  void OnClick_ButtonSlotType();
  void OnClick_ButtonDefense();
  void OnClick_ButtonReport();
  void OnClick_ButtonGuildInfo(std::int32_t side);
  void OnButtonGameDesc();
  void OnClickAuto();
  /// It would attack whoever was looked at last, so no button leads here: targets are chosen by their cards.
  void OnClick_ButtonStart();
  /// Shows or hides how the two scores come about.
  void OnClick_ScoreBar();
  void OnClick_ButtonResult();

  void OnSet(const Value& data) override;
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t, const Value::List&);
  void HandleManagerCheckEventGuild(UtilEventManager::Packet packet, const Value::List&);
  void ShowTimer(bool isFirst);
  void ChangeStatus(_tagGUILDPVPSTATUS status, bool isFirst);
  void ShowPhase();
  void MakeGuildData(std::int32_t side);
  void RecommendTarget();
  /// The row is as long as its cards need, and the recommended one stands in the middle as far as it can.
  void ChangeScrollSize();
  void ShowAuto();
  void CallbackClickItem(const SelectGuildPVPCard::SelectGuildWorldShowData& member);
  /// An attack can go on as long as the server holds its target for the player.
  static void CheckInterruptedAttack();
  /// The interrupted attack is forgotten only when the request has left.
  static void Settle(const OutPacket& request);

  void ShowScoreBoard();
  /// The total of that side.
  std::int64_t ShowBreakdown(std::int32_t side);
  void ShowBars(std::int64_t own, std::int64_t other);
  void ShowLead(std::int64_t own, std::int64_t other);
  void ShowAllKillReward();
  Routine CheckCrushPopup(float delay);
  Routine ShowResult(LastGuildPVPAttackResultData attack);

  std::vector<GuildBanner> banners;  // by side
  std::vector<Ref<Object>> listWorldPos, listWarWount;
  Ref<SelectGuildPVPCard> cardTemplate;
  Ref<ScrollView> cardScroll;
  Ref<Object> waitTimePanel, centerBG1, centerBG2, centerBG3, attacksPanel, allyBG, enemyBG;
  Ref<Object> defenseButton, reportButton, autoButton, autoEffect, resultPanel, resultEffectPanel;
  Ref<Button> sideButton;
  Ref<Text> waitTimeText, statusText, allKillRewardText, damagePercentText, damagePointText, breakPointText, tapText;
  Ref<NumberAction> guildPointText;
  Ref<Animator> sideAnimator, pointResultAnimator;
  std::vector<Ref<SelectGuildPVPCard>> listSelectWorldCard;
  _tagGUILDPVPSTATUS eGuildPVPStatus = WAIT;                  // as drawn
  std::int32_t worldWarSlotType = 0, currentWarSlotType = 0;  // the side that this phase begins with, and the one shown
  std::int32_t nCountGuildCard = 0, focusIdx = -1;
  std::int32_t nMyGetScore = 0;  // the own total before the last attack
  float scrollCanvasWidth = 0;
  std::optional<std::string> crushText_;  // that popup is due
  bool isUpdate = false, isFindObjects = false, isValidTryTouch = false, isShowingAttack_ = false;
};
