/*
 * Declares the donation popup. Its rows pair fixed widgets with data that is replaced on each
 * draw, and the report list is a component of its own that the popup tells when to refresh.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Button;
class GuildDonateReport;
class Image;
class Text;
struct GuildDonationRowData;

/// What the player can donate today, and what others have.
class KxGamePopup_Guild_DonateReport : public RvController {
 public:
  struct DonationRow {
    Ref<Object> shop_panel, Require_Disable;
    Ref<Text> shop_title, reward_gexp, reward_gp, reward_cp, require_count, ItemDesc_Text;
    Ref<Button> Require_Button;
    Ref<Image> require_item;
    // Null while the row has no donation to show; the row's panel is then hidden.
    Ptr<GuildDonationRowData> data;
    void Describe(Fields& f);
  };

  void OnClickDonateButton(std::int32_t nType);
  void OnClickAwakenResourceList();
  void OnClickClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  // Makes a redraw that another popup can run later. It holds a Ref and tests it first, since this
  // popup may be gone by then.
  std::function<void()> DrawLater(bool isEffect) {
    return [self = Ref(this), isEffect] {
      if (self) self->InitDraw(isEffect);
    };
  }
  void InitDraw(bool isEffect);
  void Draw_DonateShop();
  // Static, so it depends on nothing but the row and whether the total limit leaves room.
  static void DrawRow(const DonationRow& row, bool hasDonationsLeft);
  void HandleManagerCheckEventGuild(UtilEventManager::Packet packet, const Value::List& params);

  // Its size caps how many kinds of donation are shown.
  std::vector<DonationRow> listRowData;
  Ref<GuildDonateReport> donateReport;
  Ref<Text> cashText, silverText, todayText;
};
