#include "battle/view/hud/turns/HeroTurnManager.h"

#include "battle/model/GameManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/controls/SkillManager.h"
#include "battle/view/hud/turns/SlotHeroTurn.h"
#include "core/log/Log.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManager.h"
#include "engine/base/Clock.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(HeroTurnManager);

namespace {
bool HasTurnStrip() { return DataMain_Config::GetConfigInt("c_ingame_ui_turn_info") != 0; }

UnitList ForetoldTurns() {
  PlayerManager* units = PlayerManager::GetInstance();
  return units ? units->GetPlayerTurnQueue(HeroTurnManager::slotCount) : UnitList();
}

/// Takes the first of a unit's foretold turns out of its list; 0 when it has none left.
std::int32_t UseUpTurn(HeroTurnManager::HeroTurnData* data) {
  if (!data || data->turnList.empty()) return 0;
  const std::int32_t turn = data->turnList.front();
  data->turnList.erase(data->turnList.begin());
  return turn;
}

/// Who has just acted and is next again gets a new slot for that.
void UseUpFirstTurn(HeroTurnManager::HeroTurnData* data) {
  if (data && !data->turnList.empty() && data->turnList.front() == 1) UseUpTurn(data);
}
}  // namespace

// --- Settings and records

float HeroTurnManager::HeroTurnUIConfig::AtSpeed(float seconds) {
  return Clock::TimeScale() == 0 ? seconds : seconds / Clock::TimeScale();
}

void HeroTurnManager::HeroTurnUIConfig::Describe(Fields& f) {
  FIELDS(f, WaypointIndex, m_SlotMoveX, m_SlotAddDuration, m_SlotRmvDuration, m_SlotDstDuration, m_SlotMoveDuration);
  FIELDS(f, m_SlotDeathDuration_1, m_SlotDeathDuration_2, m_SlotJumpScaleDuration);
  FIELDS(f, DEFAULT_ANI_CURVE, tpNormal, tpSpecial, tsNormal, tsSpecial, tsScaleUp, taDeath);
}

std::int32_t HeroTurnManager::HeroTurnData::GetHeroTurnSN(const PlayerBase* unit) {
  return unit ? (unit->m_bPlayerTeam ? PLAYER_TEAM_NUM : ENEMY_TEAM_NUM) + unit->m_nInitSlot : 0;
}

void HeroTurnManager::HeroTurnData::Init(PlayerBase* unit) {
  if (!unit) return;
  m_heroTurnSN = GetHeroTurnSN(unit);
  m_playerBase = unit;
  ReloadTurnList();
}

void HeroTurnManager::HeroTurnData::ReloadTurnList() {
  turnList = m_playerBase ? m_playerBase->m_lTurnOrders : std::vector<std::int32_t>();
}

HeroTurnManager::Positions HeroTurnManager::ConvertToPlayerArray(const TurnDatas& datas) {
  Positions positions;
  for (const auto& [serial, data] : datas)
    for (const std::int32_t turn : data.turnList)
      if (turn >= 1 && turn <= slotCount) positions[static_cast<std::size_t>(turn - 1)] = data.m_playerBase;
  return positions;
}

HeroTurnManager::TurnDatas HeroTurnManager::GetCurrentHeroTurnDatas() {
  TurnDatas datas;
  for (PlayerBase* unit : ForetoldTurns())
    if (unit) datas[HeroTurnData::GetHeroTurnSN(unit)].Init(unit);
  return datas;
}

// --- Life

void HeroTurnManager::Describe(Fields& f) {
  FIELDS(f, m_uiConfig, m_heroPosList, m_tpHeroTurnUI, m_tcgaHeroTurnUI, closeBtn, m_slotHeroTurnParent, m_prefabItem);
  CALLS(f, OnClickClose);
}

void HeroTurnManager::OnCreate() { instance = this; }

Ref<HeroTurnManager> HeroTurnManager::GetInstance() {
  if (!instance) instance = FindInScenes<HeroTurnManager>();
  if (!instance) UtilFunction::LogError("*** Error One active HeroTurnManager is needed in the scene.");
  return instance;
}

void HeroTurnManager::FindObjects() {
  if (std::exchange(isFindObjects, true)) return;
  SetActiveCloseBtn(false);
  if (GameUserData::UserPrefs::PreGetInt(ON_OFF_KEY, 1) != 1) SetOpen(false);
  if (!HasTurnStrip()) object->SetActive(false);
}

void HeroTurnManager::OnDisable() {
  missedUpdate_ = missedUpdate_ || updating_;
  updating_ = false;
}

void HeroTurnManager::OnEnable() { Start(CatchUp()); }

/// Hiding has ended all that was under way.
Routine HeroTurnManager::CatchUp() {
  co_await NextFrame();
  if (std::exchange(missedUpdate_, false)) {
    InitHeroTurnUI();
    SetActiveCloseBtnT();
  }
  if (!updating_) Skip();
}

Object* HeroTurnManager::GetHeroSlotRect(std::int32_t nSlotIndex) const {
  if (nSlotIndex < 0 || nSlotIndex >= std::ssize(m_heroPosList)) return nullptr;
  return m_heroPosList[static_cast<std::size_t>(nSlotIndex)];
}

Vec3 HeroTurnManager::WatpointPos() const {
  const Object* waypoint = GetHeroSlotRect(m_uiConfig.WaypointIndex);
  return waypoint ? waypoint->LocalPosition() : Vec3();
}

Vec3 HeroTurnManager::WatpointScale() const {
  const Object* waypoint = GetHeroSlotRect(m_uiConfig.WaypointIndex);
  return waypoint ? waypoint->LocalScale() : Vec3(1, 1, 1);
}

void HeroTurnManager::ShowSlotBG(bool bShow) {
  constexpr float faint = 0.4f;
  for (const Object* place : m_heroPosList)
    if (Image* image = place->Get<Image>()) image->SetColor(Colors::white.WithAlpha(bShow ? faint : 0));
}

// --- Folding

void HeroTurnManager::OnClickClose() {
  if (!m_tpHeroTurnUI->Running() && m_bClickCloseStatus) SetOpen(!m_bShow);
}

void HeroTurnManager::OnOpen() {
  if (!m_tpHeroTurnUI->Running()) SetOpen(true);
}

void HeroTurnManager::SetOpen(bool open) {
  if (std::exchange(m_bShow, open) != open) {
    m_tpHeroTurnUI->Play(!open);
    m_tcgaHeroTurnUI->Play(!open);
  }
  UtilFunction::SetUI_ButtonImage(closeBtn, ResManager::GetResSprite(open ? "bt_turn_close" : "bt_turn_open"));
  const PlayerManager* units = PlayerManager::GetInstance();
  const PlayerBase* acting = units ? units->GetCurrentTurnPlayer() : nullptr;
  if (acting && acting->m_bPlayerTeam && SkillManager::instance) SkillManager::instance->EnableSkillBtn(acting, true);
  GameUserData::UserPrefs::PreSetInt(ON_OFF_KEY, open ? 1 : 0);
}

void HeroTurnManager::SetActiveCloseBtn(bool bActive) { UtilFunction::SetActiveObject(closeBtn, bActive); }

// --- Slots

bool HeroTurnManager::AddHeroTurnSlot(std::int32_t nTurn, PlayerBase* unit) {
  if (!unit) return false;
  m_heroTurnDataDic[HeroTurnData::GetHeroTurnSN(unit)].Init(unit);
  SlotHeroTurn* slot = UtilFunction::AddChildPlaced(m_slotHeroTurnParent, m_prefabItem)->Get<SlotHeroTurn>();
  slot->object->SetAsFirstSibling();  // it slides in behind the others
  slot->UpdateHero(unit);
  slot->UpdateTurnText(nTurn);
  slot->AddSlotHero(nTurn - 1, false);
  slot->object->SetActive(true);
  m_slotHeroTurnList.at(static_cast<std::size_t>(nTurn - 1)) = slot;
  return true;
}

bool HeroTurnManager::RemoveHeroTurnSlot(SlotHeroTurn* slot) {
  if (slot) slot->RemoveSlotHero();
  return slot != nullptr;
}

bool HeroTurnManager::DestroyHeroTurnSlot(SlotHeroTurn* slot) {
  if (slot) slot->DestroySlotHero();
  return slot != nullptr;
}

bool HeroTurnManager::MoveHeroTurnSlot(SlotHeroTurn* slot, std::int32_t toIndex) {
  if (!slot) return false;
  slot->MoveSlotHero(toIndex);
  m_slotHeroTurnList.at(static_cast<std::size_t>(toIndex)) = slot;
  return true;
}

void HeroTurnManager::RemoveAllSlots() {
  for (SlotHeroTurn* slot : std::exchange(m_slotHeroTurnList, {})) RemoveHeroTurnSlot(slot);
  m_heroTurnDataDic.Clear();
}

void HeroTurnManager::Skip() {
  for (SlotHeroTurn* slot : m_slotHeroTurnParent->FindAll<SlotHeroTurn>()) slot->Skip();
}

void HeroTurnManager::InitHeroTurnUI() {
  if (!HasTurnStrip()) return;
  RemoveAllSlots();
  for (std::int32_t turn = 1; PlayerBase * unit : ForetoldTurns()) AddHeroTurnSlot(turn++, unit);
}

void HeroTurnManager::ClearHeroTurnUI() {
  if (!HasTurnStrip()) return;
  m_crUpdateTurnUI.Stop();
  CancelLater("SetActiveCloseBtnT");
  updating_ = missedUpdate_ = false;
  RemoveAllSlots();
  SetActiveCloseBtn(false);
}

// --- After a pick

void HeroTurnManager::UpdateHeroTurnUI() {
  const GameManager* game = GameManager::GetInstance();
  if (!HasTurnStrip() || (game && game->m_eAreaModeType == AreaModeType::TrainnigStage)) return;
  if (!object->ActiveInHierarchy()) {
    missedUpdate_ = true;
    return;
  }
  if (std::exchange(missedUpdate_, false) || updating_) {
    m_crUpdateTurnUI.Stop();
    InitHeroTurnUI();
  }
  updating_ = true;
  m_crUpdateTurnUI = Start(UpdateTurnUI());
}

Routine HeroTurnManager::UpdateTurnUI() {
  Skip();
  if (PreprocessDeathEffect()) co_await Seconds(m_uiConfig.SlotDeathColorDuration());
  if (PreprocessScaleupEffect()) co_await Seconds(m_uiConfig.SlotJumpScaleDuration());
  PlayReposition();
  updating_ = false;
}

/// Null when it is dead, or gone already.
static PlayerBase* LivingUnitOf(const SlotHeroTurn* slot) {
  return slot && slot->m_playerBase && !slot->m_playerBase->bDead ? slot->m_playerBase.Get() : nullptr;
}

bool HeroTurnManager::PreprocessDeathEffect() {
  bool anyDied = false;
  for (SlotHeroTurn* slot : m_slotHeroTurnList) {
    if (!slot || LivingUnitOf(slot)) continue;
    slot->PlayDeathEffect();
    anyDied = true;
  }
  return anyDied;
}

bool HeroTurnManager::PreprocessScaleupEffect() {
  TurnDatas next = GetCurrentHeroTurnDatas();
  bool anyJumps = false;
  for (SlotHeroTurn* slot : m_slotHeroTurnList) {
    const PlayerBase* unit = LivingUnitOf(slot);
    if (!unit) continue;
    HeroTurnData* turns = next.Find(HeroTurnData::GetHeroTurnSN(unit));
    if (slot->SlotIndex() == 0) {
      UseUpFirstTurn(turns);
    } else if (const std::int32_t turn = UseUpTurn(turns); turn > 0 && slot->SlotIndex() + 1 - turn > 1) {
      slot->PlayScaleUpEffect();
      anyJumps = true;
    }
  }
  return anyJumps;
}

void HeroTurnManager::PlayReposition() {
  m_heroTurnDataDic = GetCurrentHeroTurnDatas();
  TurnDatas unplaced = m_heroTurnDataDic;
  for (SlotHeroTurn* slot : std::exchange(m_slotHeroTurnList, {})) {
    const PlayerBase* unit = LivingUnitOf(slot);
    HeroTurnData* turns = unplaced.Find(HeroTurnData::GetHeroTurnSN(unit));
    if (!unit) {
      DestroyHeroTurnSlot(slot);
    } else if (slot->SlotIndex() == 0) {
      RemoveHeroTurnSlot(slot);
      UseUpFirstTurn(turns);
    } else if (const std::int32_t turn = UseUpTurn(turns); turn >= 1 && turn <= slotCount) {
      MoveHeroTurnSlot(slot, turn - 1);
    } else {
      RemoveHeroTurnSlot(slot);
    }
  }
  const Positions positions = ConvertToPlayerArray(m_heroTurnDataDic);
  for (std::size_t i = 0; i < positions.size(); ++i)
    if (!m_slotHeroTurnList[i]) AddHeroTurnSlot(static_cast<std::int32_t>(i) + 1, positions[i]);
  CallLater("SetActiveCloseBtnT", m_uiConfig.SlotMoveDuration(), [this] { SetActiveCloseBtnT(); });
}
