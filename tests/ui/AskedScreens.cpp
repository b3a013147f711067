#include "ui/AskedScreens.h"

REGISTER_COMPONENT(AskedStack);
