/*
 * Declares the list of open rifts, its card and its row. The list owns the entries through shared
 * pointers and rebuilds them whenever it is enabled; a card holds on to the one it was last given.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/objects/Component.h"
#include "modes/common/CardList.h"

class Fields;
class Object;
class Text;
struct RiftDungeonData;

/// An open rift in a list of them.
class RiftDungeonStageCard : public Component {
 public:
  struct SlotShowData {
    Ptr<RiftDungeonData> m_sRiftDungeonData;
    // Gets the whole entry, so one handler can serve all cards. MakeHeroList leaves it empty, and
    // a click then does nothing.
    std::function<void(const Ptr<SlotShowData>&)> slotClickHandler;
  };

  void SetCardData(const Ptr<SlotShowData>& data);
  void OnClickStart();
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Text> StageNameText, FinderNameText, RemainText;
  Ptr<SlotShowData> slotShowData;
};

/// A card for each rift that is open to the player.
class RiftDungeonStageList : public CardList {
 public:
  void MakeHeroList();
  bool ShowCard(Object* card, std::int32_t index) override;

  std::vector<Ptr<RiftDungeonStageCard::SlotShowData>> listHeroShow;

  void OnEnable() override { MakeHeroList(); }
  void Describe(Fields& f) override;

 private:
  Ref<Text> EmptyText;
};

class RiftDungeonStageItemRow : public CardRow {};
