/*
 * Turns values and table rows into what the player sees: an effect as text, arena points as a
 * grade's images and text, a hero as a figure or a picture. The two hero functions form a chain,
 * in which the one that takes an id only looks up the names for the other. Missing rows lead to
 * empty texts or null sprites instead of an early return, so that a widget used before doesn't
 * keep its old content.
 */
#include "cards/rules/GameDataDisplay.h"

#include <algorithm>

#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "engine/widgets/Image.h"
#include "net/records/Arena.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

std::string UtilFunction::GameSystemEffectText(const std::string& systemEffect, std::int32_t nValue) {
  // These end in "_add" but are percentages, so they must be tested before that ending. With 12,
  // "H_cri_up_add" gives "+12%" and "H_atk_up_add" gives "+12".
  constexpr std::string_view shares[] = {"H_cri_up_add", "H_cri_dmg_up_add", "H_acc_up_add", "H_res_up_add"};
  if (systemEffect.ends_with("_mul") || std::ranges::find(shares, systemEffect) != std::end(shares))
    return Format("+{0}%", nValue);
  if (systemEffect.ends_with("_add")) return Format("+{0}", nValue);
  // For other effects, the effect's name is itself the key of the message.
  return ResManagerMessage::GetMsg(systemEffect, nValue);
}

Ptr<const DataStage_Arena_Rank_RewardRow> UtilFunction::DrawArenaRankImageSmall(std::int32_t arenaPoint,
                                                                                std::int32_t MasterGradeRatio,
                                                                                Image* gradeImage, Image* gradeRoman,
                                                                                Text* gradeText) {
  // 0 replaces both values, so a ratio passed along with it is ignored.
  if (arenaPoint == 0) {
    const ArenaData& own = *NetworkModule::UserData::sArenaData;
    arenaPoint = own.nArenaPoint;
    MasterGradeRatio = own.nMasterGradeRatio;
  }
  const auto rank = DataStage_Arena_Rank_Reward::Instance()->GetRankPoint(arenaPoint, MasterGradeRatio);
  const auto show = [&rank](Image* image, std::string stResData_Arena_Rank_Reward::* name) {
    if (image) SetUI_ImageEnabled(image, rank ? ResManager::GetResSprite(rank->excelData.*name) : nullptr);
  };
  show(gradeImage, &stResData_Arena_Rank_Reward::rank_image_small);
  show(gradeRoman, &stResData_Arena_Rank_Reward::rank_image_roman);
  SetUI_Text(gradeText, rank ? rank->excelData.rank_text : "");
  return rank;
}

void UtilFunction::FindHeroSkelo(Object* slot, std::int32_t heroID) {
  const auto hero = DataHero_HeroBase::Instance()->GetResource(heroID);
  FindHeroSkelo(slot, hero ? hero->excelData.heroSkelo : "", hero ? hero->excelData.Heroillust : "");
}

void UtilFunction::FindHeroSkelo(Object* slot, const std::string& figure, const std::string& picture) {
  if (!slot) return;
  // The last figure was added as a child, so it has to go before the slot is filled again.
  slot->DestroyChildren();
  Image* const image = slot->Get<Image>();
  if (image) {
    image->SetEnabled(false);
    image->SetColor({1, 1, 1, 1});
  }
  // The figure goes before the picture. A slot that has an image of its own loses its sprite and
  // its size delta, so that only the figure is seen.
  if (const Object* made = ResManager::GetResPrefab(figure)) {
    if (image) {
      image->SetSprite(nullptr);
      slot->SetSizeDelta({});
    }
    AddChildPlaced(slot, made);
  } else {
    SetUI_ImageSizeEnabled(image, ResManager::GetResSprite(picture));
  }
}
