#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Image;
class Text;
struct GuildData;

/// A guild on the plain guild screen, with the one thing that can be done about it.
class SlotFindGuildCard : public Component {
 public:
  void SetCardData(const Ptr<GuildData>& guild);
  void OnJoinButton();
  void OnCancelButton();
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_Panel, DirectJoinButton, RequestJoinButton, JoinCancelButton;
  Ref<Image> Emblem;
  Ref<Text> GuildName, MemberCount, SeasonScore, Message;
  Ptr<GuildData> m_GuildData;
};
