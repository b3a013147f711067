/*
 * Folds layer and order into the renderer's single sorting number, once, on the first frame.
 */
#include "ui/effects/SetRenderingLayer.h"

#include <algorithm>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(SetRenderingLayer);

void SetRenderingLayer::OnFirstFrame() {
  // Layer 2 with order 5 gives 2005; a negative layer index counts as 0.
  constexpr int ordersOfLayer = 1000;
  if (Renderer* renderer = object->Get<Renderer>())
    renderer->sortingOrder = std::max(Layers::Find(sortingLayer), 0) * ordersOfLayer + sortingOrder;
}
void SetRenderingLayer::Describe(Fields& f) { FIELDS(f, sortingLayer, sortingOrder); }
