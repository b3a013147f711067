/*
 * Keeps a list of finished tutorials, where adding a known index again changes nothing.
 */
#include "net/records/Tutorials.h"

void TutorialCompleteData::fields(Wire& w) { w(nTutorialIndex); }

void TutorialCompleteDatas::SetData(std::int32_t nTutorialIndex) {
  if (GetData(nTutorialIndex)) return;
  Datas.push_back(Make<TutorialCompleteData>());
  Datas.back()->nTutorialIndex = nTutorialIndex;
}
