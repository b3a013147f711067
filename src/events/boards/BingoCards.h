#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class ClipPlayer;
class Image;
class SlotItemCard;

/// What can be stamped, at once or after a delay with motion and sound.
class BingoStampCard : public Component {
 public:
  void Describe(Fields& f) override;

 protected:
  void ShowStamp(bool isComplete, float nCompleteDelay, bool isAnimation, const char* sound);

 private:
  Routine Stamp(float delay, const char* sound);

  Ref<Object> m_CompletePanel;
  Ref<ClipPlayer> m_Ani;
  RoutineHandle stamping_;
};

/// A cell. The page has two layers of them: the faces, and above those the stamps.
class SlotBingoHeroCard : public BingoStampCard {
 public:
  void SetCardData(std::int32_t nHeroID, bool isComplete, float nCompleteDelay, bool isAnimation, bool isDrawHero);
  void Describe(Fields& f) override;

 private:
  void OnButton();

  Ref<Image> m_HeroIcon;
  std::int32_t m_nHeroID = 0;
};

/// The reward of a line.
class SlotBingoItemCard : public BingoStampCard {
 public:
  void SetCardData(std::int32_t nItemID, std::int32_t nAmount, bool isComplete, float nCompleteDelay, bool isAnimation);
  void Describe(Fields& f) override;

 private:
  Ref<SlotItemCard> m_SlotItemCard;
};
