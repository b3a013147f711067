/*
 * Declares a card that shows a member's name, position and last login, and that keeps the member
 * for its popup.
 */
#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Image;
class Text;
struct FriendData;
struct GuildData;

/// A member on the plain guild screen.
class SlotGuildMemberCard : public Component {
 public:
  void SetCardData(const Ptr<GuildData>& guild, const Ptr<FriendData>& member);
  void OnButtonOpenButtonPanel();
  void Describe(Fields& f) override;

 private:
  // Takes the seconds since the login, counted as positive.
  void ShowLastLogin(std::int64_t seconds);

  Ref<Object> m_Panel;
  Ref<Image> HeroIcon;
  Ref<Text> Name, Position, LastLogin;
  Ptr<FriendData> m_FriendData;
};
