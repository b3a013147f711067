#pragma once

#include "ui/stack/RvController.h"

/// A picture while something loads; it does nothing by itself.
class KxGameLoading : public RvController {};
