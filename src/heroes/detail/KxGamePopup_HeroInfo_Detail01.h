/*
 * Declares a hero detail popup that plugs into its base through the lifecycle overrides, Describe
 * and ShowHeroInfo, and adds equipment slots, a lock button and a leader button of its own.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "heroes/detail/HeroDetailPopup.h"

class Button;
class Fields;
class SlotItemCard;

/// A hero that belongs to a player, this one or another, with its runes.
class KxGamePopup_HeroInfo_Detail01 : public HeroDetailPopup {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  void ShowHeroInfo() override;
  void _ShowButton();
  void _Show_Rune();
  bool IsAnothers() const;
  void HandleEventManagerCheckHeroReached(std::int32_t id, const Value::List&);
  void OnButton_EquipSlot(std::int32_t nEquipSlotIndex);  // from 1
  void OnButton_HeroLeader();
  void OnButton_HeroLock();
  void OnCancelButton() { CloseThis(); }

  Ref<Button> buttonHeroLock, buttonHeroLeader;
  // This vector counts from 0 and OnButton_EquipSlot counts from 1, so its number is no direct
  // index here.
  std::vector<Ref<SlotItemCard>> buttonEquipSlot;
  std::int32_t nHeroMaxLevel = 60;
};
