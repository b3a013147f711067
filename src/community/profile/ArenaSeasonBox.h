#pragma once

#include <cstdint>

#include "community/profile/RecordGrades.h"
#include "engine/objects/Component.h"

class Image;
class Text;

/// How one season of the arena went for a player.
class ArenaSeasonBox : public Component {
 public:
  _tagRECORDGRADE Show(std::int32_t nArenaPoint, std::int32_t nMasterGradeRatio, std::int32_t ranking);
  /// Both are empty where the points reach no grade.
  static void ShowGrade(Image* icon, Text* name, std::int32_t nArenaPoint, std::int32_t nMasterGradeRatio);
  void Describe(Fields& f) override;

 private:
  Ref<Image> m_BG, m_GradeIcon;
  Ref<Text> m_GradeText, m_PointText, m_RankText;
};
