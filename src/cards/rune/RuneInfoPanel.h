#pragma once

#include "cards/rune/RuneBlock.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

struct RuneData;

/// A rune that is on offer. Its card shows the kind of rune, without a level.
class RuneInfoPanel : public Component {
 public:
  void SetData(const Ptr<RuneData>& sRuneData);
  void Describe(Fields& f) override;

 private:
  RuneBlock runeInfo;
};
