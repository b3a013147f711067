#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "community/profile/RecordGrades.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Image;
class SlotHeroCard;
class Text;
struct HeroShowData;

/// A player's best in one dungeon, in some layouts with the heroes who did it.
class SlotBestRecordCard : public Component {
 public:
  void SetCardData(_tagRECORDGRADE eGrade, const std::string& sTitleText, const std::string& sRecordText,
                   const std::string& sImageName);
  void SetDeckData(std::span<const std::int32_t> aDeckData);  // ids of heroes, the leader first
  bool SlotLeaderkSkillHandler(const Ptr<HeroShowData>& showData) const;
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_Panel;
  std::vector<Ref<Image>> SlotBG;     // by grade
  std::vector<Ref<Image>> BestImage;  // the ordinary mark, the golden one
  Ref<Text> TitleText, RecordText;
  Ref<Image> BGImage;
  std::vector<Ref<SlotHeroCard>> lSlotHeroCard;
  std::int32_t m_nLeaderHeroID = 0;
};
