/*
 * Looks up the ScreenMenu component on whatever the screen stack holds as its menu.
 */
#include "ui/stack/ScreenMenu.h"

#include "engine/objects/Object.h"
#include "ui/stack/RvSceneManager.h"

ScreenMenu* ScreenMenu::Current() {
  const RvSceneManager* stack = RvSceneManager::Instance();
  return stack && stack->GetMenu() ? stack->GetMenu()->Get<ScreenMenu>() : nullptr;
}
