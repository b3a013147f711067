#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "modes/guild/join/SlotImageCard.h"
#include "ui/stack/RvController.h"

class GuildEmblemList;
class Image;
struct GuildData;

/// Chooses an emblem and writes it into the guild record that is its payload. The server isn't told.
class KxGamePopup_Guild_Emblem : public RvController {
 public:
  void OnButtonOK();
  void OnButtonCancel() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  bool CallbackClickItem(const Ptr<SlotImageCard::ImageShowData>& entry);

  Ref<GuildEmblemList> emblemList;
  Ref<Image> GuildMarkImage;
  Ptr<GuildData> m_CreateGuildData;
  Ptr<SlotImageCard::ImageShowData> choiceData;
};
