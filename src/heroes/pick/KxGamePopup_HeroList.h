#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "heroes/pick/HeroCardsPopup.h"

class Fields;
class Text;

/// Heroes of the book to look at; those that the player never had are covered.
class HeroGuidePopup : public HeroCardsPopup {
 protected:
  void DrawContent(const std::vector<std::int32_t>& heroIDs);
};

/// The heroes that suit a quest or a request. The payload is a list of a HeroListType and the index of either.
class KxGamePopup_HeroList : public HeroGuidePopup {
 public:
  enum class HeroListType : std::int32_t { RecommendHero = 0, CollectionHero = 1 };

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void LoadCharacterList_RecommendHero(std::int32_t questIndex);
  void LoadCharacterList_CollectionHero(std::int32_t requestID);

  Ref<Text> m_textTitle, m_textDesc;
};

/// The heroes whose active skills suit the quest whose index is the payload.
class KxGamePopup_RecommendHero : public HeroGuidePopup {
 public:
  void OnSet(const Value& data) override;
};
