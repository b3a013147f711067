/*
 * Hands out the director that Find returns, or a shared silent one that marks a scene as checked
 * immediately.
 */
#include "ui/stack/TutorialDirector.h"

#include "ui/stack/RvController.h"

TutorialDirector* TutorialDirector::Instance() {
  static TutorialDirector silent;
  TutorialDirector* found = Find ? Find() : nullptr;
  return found ? found : &silent;
}

void TutorialDirector::CheckTutorial(const std::string&, RvController* objScene) { objScene->IsCheckTutorial = true; }
