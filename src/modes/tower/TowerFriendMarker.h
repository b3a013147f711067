#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Component.h"

class Fields;
class Image;
class Text;
struct FriendData;

/// A member of the player's guild beside the tower, as high as that one has climbed. A tap opens the profile.
class TowerFriendMarker : public Component {
 public:
  struct Climber {
    Ptr<FriendData> member;
    std::int32_t nTowerFloor = 0;
  };

  /// Those who climb in the player's own season, the lowest first.
  static std::vector<Climber> Climbers();
  void SetCardData(const Climber& climber);
  void OnClickFriendCard();
  void Describe(Fields& f) override;

 private:
  Ref<Image> heroIcon;
  Ref<Text> friendName, floorText;
  Ptr<FriendData> member_;
};
