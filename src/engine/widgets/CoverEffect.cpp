#include <algorithm>

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"

/// The simple image beside it covers its rectangle in the sprite's own proportions: what is too much is cut off, on
/// both sides alike.
class CoverEffect : public MeshEffect {
 public:
  void Change(UiMesh& mesh, Rect area) override {
    const Image* const image = object->Get<Image>();
    const Sprite* const sprite = image ? image->GetSprite() : nullptr;
    if (!sprite || mesh.vertices.size() != 4) return;
    const Vec2 size = sprite->Size();
    if (size.x <= 0 || size.y <= 0) return;
    const float scale = std::max(area.width / size.x, area.height / size.y);
    const Vec2 shown = Vec2(area.width / size.x, area.height / size.y) / scale;
    const Vec2 middle = (mesh.vertices[0].uv + mesh.vertices[2].uv) / 2.0f;
    for (UiVertex& corner : mesh.vertices)
      corner.uv = middle + Vec2((corner.uv.x - middle.x) * shown.x, (corner.uv.y - middle.y) * shown.y);
  }
};
REGISTER_COMPONENT(CoverEffect);
