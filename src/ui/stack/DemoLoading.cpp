#include "ui/stack/RvController.h"

/// A loading scene that only stands there.
class DemoLoading : public RvController {};
REGISTER_COMPONENT(DemoLoading);
