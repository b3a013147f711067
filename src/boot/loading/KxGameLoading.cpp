#include "boot/loading/KxGameLoading.h"

REGISTER_COMPONENT(KxGameLoading);
