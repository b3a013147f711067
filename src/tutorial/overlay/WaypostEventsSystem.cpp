/*
 * Registers the overlay's event component, whose behaviour sits in its header.
 */
#include "tutorial/overlay/WaypostEventsSystem.h"

REGISTER_COMPONENT(WaypostEventsSystem);
