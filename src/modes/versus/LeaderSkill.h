#pragma once

#include "data/stage/StageTypes.h"
#include "engine/base/Value.h"

struct DataHero_SkillBaseRow;
struct HeroData;
struct HeroShowData;

/// The last of a hero's skills that works for the whole team in that mode; none for nobody.
Ptr<const DataHero_SkillBaseRow> FindLeaderSkillIn(AreaModeType mode, const HeroData* leader);
/// Whether a running tutorial points at another card than this hero's.
bool IsBarredByTutorial(const Ptr<HeroShowData>& hero);
