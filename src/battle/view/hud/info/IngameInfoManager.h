#pragma once

#include "engine/objects/Component.h"

class IngameHeroInfo;
class PlayerBase;

/// The look at the units: while it is open, a tap on any unit shows all about it. The option bar opens it.
class IngameInfoManager : public Component {
 public:
  static inline Ref<IngameInfoManager> instance;
  static Ref<IngameInfoManager> GetInstance() { return instance; }

  void setUnitInfo(PlayerBase* unit);
  void OnInfoBtnClick();  // back to the battle
  void OnStatBtnClick();
  void OnBuffBtnClick();
  void OnButtonChat();

  void OnCreate() override;
  void Describe(Fields& f) override;

  Ref<PlayerBase> m_sPlayerBase;

 private:
  Ref<IngameHeroInfo> sIngameHeroInfo;
  bool m_bDetailStat = false, m_bTeamBuff = false;
};
