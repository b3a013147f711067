/*
 * Builds the board on which the HUD tests run: a skirmish whose battle component is switched off,
 * a tilted main camera and copies of the resource manager and the HUD. A test names the units it
 * needs, sets their stats by hand and lets frames pass. It then reads bars, sprites and visibility
 * through the small helpers, which look things up by path in the running app.
 */
#pragma once

#include <gmock/gmock.h>

#include "battle/skills/Skirmish.h"
#include "engine/assets/Assets.h"
#include "engine/drawing/Camera.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/Heroes.h"

/// The HUD over bare units. Frames run, but no turns: the test sets the units' values.
class HudOnBoard : public Skirmish {
 protected:
  HudOnBoard() {
    Tune({{"c_ingame_ui_turn_info", 1}, {"c_ingame_ui_score_info", 1}});
    battle->SetEnabled(false);
    Object::Copy(Assets::Load<Object>("ResManager"));
    Object* eye = Object::Create("Eye");
    eye->SetTag("MainCamera");
    eye->SetPosition({6, 9, -7});
    eye->SetAngles({45, 0, 0});
    eye->Add<Camera>()->SetBackground({0.3f, 0.42f, 0.28f});
    Object::Copy(Assets::Load<Object>("BattleHud"));
    app.Step();
  }

  /// As that hero of the tables, on its tile.
  static PlayerBase& Named(PlayerBase& unit, int hero = 1001) {
    // The id goes into the stats and the record alike before the base data is looked up by it.
    unit.m_sHeroData = Make<HeroData>();
    unit.m_sHeroData->HeroID = Stats(unit).m_nHeroID = hero;
    unit.m_sHeroData->FindBaseData();
    unit.object->SetPosition(unit.m_sCurHex->object->Position());
    unit.SetEnabled(false);
    return unit;
  }

  float ValueOf(std::string_view bar) const { return app.At<Slider>(bar)->Value(); }
  const std::string& SpriteOf(std::string_view image) const { return app.At<Image>(image)->SpriteName(); }
  bool IsShown(std::string_view path) const { return app.At(path)->ActiveInHierarchy(); }

  template <class Things>
  static int CountShown(const Things& objects) {
    // Counts each object's own active flag, whereas IsShown also depends on the parents.
    return static_cast<int>(std::ranges::count_if(objects, [](const Object* object) { return object->Active(); }));
  }
};
