#include "net/records/Tutorials.h"

void TutorialCompleteData::fields(Wire& w) { w(nTutorialIndex); }
