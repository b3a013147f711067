#pragma once

// What nearly every screen shows.
#include "engine/Button.h"
#include "engine/Image.h"
#include "engine/Object.h"
#include "engine/Slider.h"
#include "engine/Text.h"
#include "engine/Toggle.h"
