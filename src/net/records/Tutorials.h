/*
 * Declares the finished tutorials as a list of index records; both ways of adding end in the one
 * that skips known indices.
 */
#pragma once

#include "net/wire/Record.h"

struct TutorialCompleteData : Record<TutorialCompleteData> {
  std::int32_t nTutorialIndex = 0;

  void fields(Wire& w);
};

struct TutorialCompleteDatas
    : RecordList<TutorialCompleteDatas, TutorialCompleteData, &TutorialCompleteData::nTutorialIndex> {
  void SetData(std::int32_t nTutorialIndex);  // each once
  void SetData(const Ptr<TutorialCompleteData>& completed) { SetData(completed->nTutorialIndex); }
};
