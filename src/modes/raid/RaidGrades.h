#pragma once

#include <cstdint>
#include <vector>

#include "data/stage/DataRaid_RaidBoss_Grade.h"
#include "engine/base/Thing.h"

class Animator;
class Fields;
class Image;
class PageTabs;

/// The grades of a raid's score. There is a raid for each element, 1 to 5.
namespace RaidGrades {
using Grade = DataRaid_RaidBoss_Grade::Row;

std::vector<Grade> Of(std::int32_t element);              // the best first
Grade Reached(std::int32_t element, std::int32_t score);  // none below the lowest
std::int32_t BestScore(std::int32_t element);             // of the player
/// Names the tabs of the five elements after their raids, and hides those of raids without a stage.
void NameTabs(const PageTabs& tabs);
}  // namespace RaidGrades

/// The sign of a grade: a picture or, for a grade that names one, a motion.
struct RaidGradeBadge {
  void Show(const RaidGrades::Grade& grade) const;
  /// A score that reaches no grade leaves it as it is, but no score at all has a sign of its own.
  void ShowScore(std::int32_t element, std::int32_t score) const;
  void Describe(Fields& f);

  Ref<Image> gradeImage;
  Ref<Animator> gradeUIFXPanel;
};
