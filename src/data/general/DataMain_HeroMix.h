#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// Recipes that join heroes into another one: the material of each slot.
class DataMain_HeroMix
    : public DesignTable<DataMain_HeroMix, stResData_HeroMix,
                         TextKey<"{0}_{1}", &stResData_HeroMix::mix_group, &stResData_HeroMix::slot_number>,
                         TableBase::OnLanguage::Reload> {};
