#include "boot/loading/KxGameLoadingTip.h"

#include "cards/rules/GameDataDisplay.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Loading.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/motion/Figure.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Heroes.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"

REGISTER_COMPONENT(KxGameLoadingTip);

using namespace UtilFunction;

namespace {
/// The mode of the selected stage's area; the story when either is unknown.
std::int32_t ModeOfStage() {
  const auto stage = DataStage_StageBase::Instance()->GetResource(PreLocalStatus::g_SelectStageInfo.nStageIndex());
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  return static_cast<std::int32_t>(area ? area->eAreaModeType : AreaModeType::Explore);
}
}  // namespace

void KxGameLoadingTip::Describe(Fields& f) {
  BattleLoading::Describe(f);
  OPTIONAL_FIELDS(f, _timeText);
  FIELDS(f, heroName, heroMessage, heroSkillMessage, UI_HeroSkeloPanel, UI_HeroSkeloPanel_Big, heroBG);
  OPTIONAL_FIELDS(f, heroImage);
  FIELDS(f, heroClass, heroelement);
  OPTIONAL_FIELDS(f, heroSkeloBase, heroSkeloBase_Big);
}

void KxGameLoadingTip::FindObjects() {
  BattleLoading::FindObjects();
  if (!heroSkeloBase) heroSkeloBase = FindChildByName(UI_HeroSkeloPanel, "HeroSkeloBase");
  if (!heroSkeloBase_Big) heroSkeloBase_Big = FindChildByName(UI_HeroSkeloPanel_Big, "HeroSkeloBase_Big");
}

void KxGameLoadingTip::OnSet(const Value& data) {
  BattleLoading::OnSet(data);
  StartLoading();
}

void KxGameLoadingTip::StartLoading() {
  ShowLoading();
  DrawTip();
  ClosePopupsOfStart();
  RvSceneManager& screens = *RvSceneManager::Instance();
  screens.CloseAllPopUp();
  if (DataMain_Config::GetConfigValue("c_all_shields_off") > 0) screens.AllShieldsOff();
  SetUI_Text(_timeText, "3");
  SetUI_ActiveSelf(_timeText, false);
  OpenBattle();
}

void KxGameLoadingTip::DrawTip() {
  for (Text* text : {heroName.Get(), heroMessage.Get(), heroSkillMessage.Get()}) SetUI_Text(text, "");
  for (Image* image : {heroBG.Get(), heroClass.Get(), heroelement.Get()}) SetUI_ImageEnabled(image, nullptr);
  FindHeroSkelo(heroSkeloBase, "", "");
  FindHeroSkelo(heroSkeloBase_Big, "", "");

  const std::int32_t mode = ModeOfStage();
  const auto draw = [mode](DataMain_Loading::Row& tip) {
    tip = DataMain_Loading::Instance()->GetRandomResource(mode);
    return tip ? DataHero_HeroBase::Instance()->GetResource(tip->excelData.HeroIndex) : nullptr;
  };
  DataMain_Loading::Row tip;
  auto hero = draw(tip);
  // Rare heroes are rather shown to those who lack them.
  if (hero && hero->excelData.stargrade > 4 && NetworkModule::UserData::dHeroDatas->GetDataByHeroID(hero->excelData.id))
    hero = draw(tip);
  if (hero) DrawHero(*hero, *tip);
}

void KxGameLoadingTip::DrawHero(const DataHero_HeroBaseRow& hero, const DataMain_LoadingRow& tip) {
  SetUI_Text(heroName, hero.excelData.name);
  SetUI_Text(heroSkillMessage, tip.excelData.LoadingSkill);
  SetUI_Text(heroMessage, ResManagerMessage::GetMsg(41000, tip.excelData.LoadingSpeech));
  FindHeroSkelo(heroSkeloBase, hero.excelData.heroSkelo, hero.excelData.Heroillust);
  FindHeroSkeloBig(hero);
  SetUI_ImageSizeEnabled(heroClass, ResManager::GetResSprite(Format("i_c_{0}", hero.excelData.classtype)));
  SetUI_ImageSizeEnabled(heroelement, ResManager::GetResSprite(Format("i_a_{0}", hero.excelData.elenemt)));
}

/// The same hero as a shadow behind everything.
void KxGameLoadingTip::FindHeroSkeloBig(const DataHero_HeroBaseRow& hero) {
  FindHeroSkelo(heroSkeloBase_Big, hero.excelData.heroSkelo, "");
  Figure* const figure = heroSkeloBase_Big ? heroSkeloBase_Big->Find<Figure>() : nullptr;
  if (figure) {
    figure->SetFrozen(true);
    figure->SetTint({45 / 255.0f, 40 / 255.0f, 70 / 255.0f, 1});
  } else {
    SetUI_ImageSizeEnabled(heroBG, ResManager::GetResSprite(hero.excelData.Heroillust));
    SetUI_ActiveSelf(heroBG, heroBG && heroBG->GetSprite());
  }
}
