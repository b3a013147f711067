#include "net/records/Heroes.h"

void HeroData::fields(Wire& w) {
  w(UserCSN)(HSN)(HeroID)(StarGrade)(Exp)(Level)(Awaken)(Lock)(isNewGet)(HeroCostume)(RequestMissionStatus);
  w(SkillID)(dRuneDatas);
}
