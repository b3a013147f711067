/*
 * Declares a card for a member's rank and raid season score; it keeps no record after filling its
 * widgets.
 */
#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Image;
class Text;
struct FriendData;

/// A member's score on the plain guild screen.
class SlotGuildScoreCard : public Component {
 public:
  void SetCardData(std::int32_t rank, const Ptr<FriendData>& member);
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_Panel;
  Ref<Image> HeroIcon;
  Ref<Text> Rank, Name, Score;
};
