/*
 * Registers AskedStack, from the support header, as a component for tests.
 */
#include "support/AskedScreens.h"

REGISTER_COMPONENT(AskedStack);
