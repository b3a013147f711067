#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/Clip.h"
#include "engine/Component.h"

/// Named animations of a 2D figure on tracks 0, 1, 2, which play together.
class Figure : public Component {
 public:
  struct Entry {
    Ref<Clip> clip;
    bool loops = false;
    float timeScale = 1, delay = 0, time = 0;
  };
  /// Replaces what the track plays. An unknown name: null, an error line, nothing set.
  std::shared_ptr<Entry> Set(int track, std::string_view animation, bool loops);
  /// After the current one.
  std::shared_ptr<Entry> Queue(int track, std::string_view animation, bool loops, float delay = 0);
  void Clear(int track);
  bool Has(std::string_view animation) const;
  Entry* Current(int track) const;
  void SetFrozen(bool frozen) { frozen_ = frozen; }
  void SetTint(Color color);  // of everything the figure draws

  void OnEnable() override;
  void OnMotion() override;
  void Describe(Fields& f) override;

 private:
  static constexpr int trackCount = 3;
  std::vector<Ref<Clip>> animations_;
  std::string first_;  // plays by itself
  std::vector<std::shared_ptr<Entry>> tracks_[trackCount];
  bool frozen_ = false;
};
