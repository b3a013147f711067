/*
 * Plays an awakening as a before and an after. OnSet takes the hero's record and its former stats,
 * fills in the numbers and the gained skill, and starts ShowHeroInfo, which shows the plain model,
 * waits, and then puts the awakened one in its place. isAniResult keeps the popup from closing
 * until that routine has ended. The music is paused for the popup and resumed in OnDisable.
 */
#include "heroes/growth/KxGamePopup_HeroInfo_AwakenResult.h"

#include "battle/model/InstantHero.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManager.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/growth/Growth.h"
#include "heroes/info/KxGameScreen_HeroInfo_Awaken.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_HeroInfo_AwakenResult);

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

void KxGamePopup_HeroInfo_AwakenResult::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroPos2, heroSkillPanel, heroBeforeHP, heroBeforeATK, heroBeforeDef, heroAfterHP, heroAfterATK,
         heroAfterDef, heroSkillName, heroSkillDesc, heroSkillIcon);
  OPTIONAL_FIELDS(f, UIFX_AwakenUnit);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_HeroInfo_AwakenResult::OnSet(const Value& data) {
  RvController::OnSet(data);
  heroShowData = HeroScreens::RecordOf<HeroShowData>(data, this);
  const auto before = HeroScreens::RecordOf<GetBeforeAwakenData>(HeroScreens::Argument(data, 1), this);
  // Switched off first, so that ShowHeroInfo turns the effect on from its inactive state even when
  // the popup is set a second time.
  SetUI_ActiveSelf(UIFX_AwakenUnit, false);
  // Without a hero or its base row no routine will run to lift the lock, so the popup may be
  // closed at once.
  isAniResult = !heroShowData || !heroShowData->heroBaseData;
  if (isAniResult) return;
  ShowStats(before ? *before : GetBeforeAwakenData());
  ShowAwakenSkill();
  Start(ShowHeroInfo());
  if (SoundObject* music = Sound::Music()) music->Pause();
  Sound::Play("AWAKEN_sfx");
}

void KxGamePopup_HeroInfo_AwakenResult::OnDisable() {
  RvController::OnDisable();
  heroPos2.SetShown(false);
  if (SoundObject* music = Sound::Music()) music->Resume();
}

Routine KxGamePopup_HeroInfo_AwakenResult::ShowHeroInfo() {
  constexpr float secondsWithEffect = 1.1f, secondsWithout = 0.85f;
  _Show_AwakenPrefab(0);
  SetUI_ActiveSelf(UIFX_AwakenUnit, true);
  // The effect is an optional field, and without it the plain model stays for the shorter time.
  co_await Seconds(UIFX_AwakenUnit ? secondsWithEffect : secondsWithout);
  _Show_AwakenPrefab(heroShowData->Awaken);
  isAniResult = true;
}

void KxGamePopup_HeroInfo_AwakenResult::_Show_AwakenPrefab(std::int32_t nAwaken) const {
  // ShowHeroInfo calls this twice: 0 gives the plain model in silence, and a positive awakening
  // gives the other model and the voice.
  heroPos2.Show(heroShowData->heroBaseData->excelData, nAwaken != 0);
  heroPos2.ShowStars(heroShowData->StarGrade, nAwaken >= 1);
  if (nAwaken > 0) Growth::PlayVoice(heroShowData->HeroID);
}

void KxGamePopup_HeroInfo_AwakenResult::ShowStats(const GetBeforeAwakenData& before) const {
  // The new stats are worked out from the hero's record, while the old ones are printed just as
  // the payload gave them.
  InstantHero after;
  after.SetInstantHero(heroShowData, false, nullptr, nullptr, nullptr);
  SetUI_Text(heroBeforeHP, Format("{0}", before.HP));
  SetUI_Text(heroBeforeATK, Format("{0}", before.ATK));
  SetUI_Text(heroBeforeDef, Format("{0}", before.DEF));
  SetUI_Text(heroAfterHP, Format("{0}", after.GetBasicHP()));
  SetUI_Text(heroAfterATK, Format("{0}", after.GetBasicAtk()));
  SetUI_Text(heroAfterDef, Format("{0}", after.GetBasicDef()));
}

void KxGamePopup_HeroInfo_AwakenResult::ShowAwakenSkill() const {
  // The last match wins: if the second and the fourth skill both carry the awakening mark, the
  // fourth is shown. Without a match the whole panel is hidden.
  DataHero_SkillBase::Row gained;
  for (const std::int32_t id : heroShowData->SkillID)
    if (const auto skill = id > 0 ? DataHero_SkillBase::Instance()->GetResource(id) : nullptr;
        skill && skill->excelData.awakenskill == 1)
      gained = skill;
  SetUI_ActiveSelf(heroSkillPanel, gained != nullptr);
  if (!gained) return;
  SetUI_ImageEnabled(heroSkillIcon, ResManager::GetResSprite(gained->excelData.icon));
  SetUI_Text(heroSkillName, gained->excelData.skillname);
  SetUI_Text(heroSkillDesc, gained->excelData.skilldesc);
}

void KxGamePopup_HeroInfo_AwakenResult::OnButtonClose() {
  if (isAniResult) CloseThis();
}

void KxGamePopup_HeroInfo_AwakenResult::OnKeyBack() {
  if (!CheckSceneWaitKey()) OnButtonClose();
}
