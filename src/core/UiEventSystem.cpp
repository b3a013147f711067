#include "core/UiEventSystem.h"

#include "engine/widgets/Pointer.h"

REGISTER_COMPONENT(UiEventSystem);

int UiEventSystem::PixelDragThreshold() const { return Pointers::DragThreshold(); }
void UiEventSystem::SetPixelDragThreshold(int pixels) { Pointers::SetDragThreshold(pixels); }
