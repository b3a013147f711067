#pragma once

#include "core/RvController.h"

/// A picture while something loads; it does nothing by itself.
class KxGameLoading : public RvController {};
