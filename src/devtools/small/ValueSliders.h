#pragma once

#include <functional>
#include <initializer_list>
#include <vector>

#include "engine/objects/Component.h"

/// Ties copies of the layout "ValueSliderRow" to values of their owner, in order. Each shows its value and sets it.
void BindValueSliders(Component* owner, const std::vector<Ref<Object>>& rows, std::initializer_list<float*> values,
                      const std::function<void()>& changed = {});
