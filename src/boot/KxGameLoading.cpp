/*
 * Only registers the component, which adds nothing to its base RvController.
 */
#include "boot/KxGameLoading.h"

REGISTER_COMPONENT(KxGameLoading);
