#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/motion/Clip.h"
#include "engine/objects/Component.h"

/// Named animations of a 2D figure on tracks 0, 1, 2, which play together; higher tracks over lower ones. Game time.
class Figure : public Component {
 public:
  struct Entry {
    Ref<Clip> clip;
    bool loops = false;
    float timeScale = 1, delay = 0;
    double time = 0;  // grows with each round of a loop, for days
    bool begun = false;
  };
  void SetAnimations(std::vector<Ref<Clip>> animations) { animations_ = std::move(animations); }
  /// Replaces what the track plays. An unknown name: null, an error line, nothing set.
  std::shared_ptr<Entry> Set(int track, std::string_view animation, bool loops);
  /// After the current one, which ends its round if it loops. An unknown name: null and an error line.
  std::shared_ptr<Entry> Queue(int track, std::string_view animation, bool loops, float delay = 0);
  void Clear(int track);
  bool Has(std::string_view animation) const;
  Entry* Current(int track) const;
  void SetFrozen(bool frozen) { frozen_ = frozen; }
  void SetTint(Color color);  // of everything the figure draws

  void OnEnable() override;
  void OnMotion() override;
  void Describe(Fields& f) override;
  Figure();
  ~Figure() override;

 private:
  using Track = std::vector<std::shared_ptr<Entry>>;  // the first one plays
  std::shared_ptr<Entry> Find(int track, std::string_view animation, bool loops) const;
  bool Advance(Track& track, double seconds);
  static constexpr int trackCount = 3;
  std::vector<Ref<Clip>> animations_;
  std::string first_;  // plays by itself
  Track tracks_[trackCount];
  bool frozen_ = false;
  std::vector<std::pair<Ref<Component>, Color>> painted_;  // and their colours without a tint
  std::unique_ptr<class ClipPose> pose_;
};
