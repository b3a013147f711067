#include "ui/effects/SetRenderingLayer.h"

#include <algorithm>

#include "engine/Camera.h"
#include "engine/Fields.h"
#include "engine/Object.h"
#include "engine/Rendering.h"

REGISTER_COMPONENT(SetRenderingLayer);

void SetRenderingLayer::OnFirstFrame() {
  constexpr int ordersOfLayer = 1000;
  if (Renderer* renderer = object->Get<Renderer>())
    renderer->sortingOrder = std::max(Layers::Find(sortingLayer), 0) * ordersOfLayer + sortingOrder;
}
void SetRenderingLayer::Describe(Fields& f) { f("sortingLayer", sortingLayer)("sortingOrder", sortingOrder); }
