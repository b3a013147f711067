/*
 * What the player does with heroes is requested here, and the answers are carried into the held
 * heroes, the inventory and the limits of room. A handler mostly follows one path: read the
 * result, take over the server's data in packet order, remove what was used up, raise events for
 * the screens, count quests and report the answer. Quests and events come after the change, so
 * that listeners find the new state. On a refusal nothing is changed, and most handlers still
 * report it, for whoever waits on the answer.
 */
#include "net/requests/Hero.h"

#include <algorithm>

#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/device/Sound.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/requests/Holdings.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkChatManager.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;
using enum _tagQUESTCATEGORY;

namespace {
// The server is sent serial numbers alone. The pointers are followed unchecked, so the selection
// must not contain a null.
std::vector<std::int32_t> SerialsOf(const std::vector<Ptr<HeroShowData>>& heroes) {
  std::vector<std::int32_t> serials;
  for (const Ptr<HeroShowData>& hero : heroes) serials.push_back(hero->HSN);
  return serials;
}
}  // namespace

void Net::SendPacket_LevelUpHero(std::int32_t nHSN, const std::vector<Ptr<HeroShowData>>& sSelectHeroData,
                                 std::uint8_t byTutorial) {
  Send(CI_LevelUpHero, nHSN, SerialsOf(sSelectHeroData), byTutorial);
}
void Net::SendPacket_HeroSkillLevelUp(std::int32_t nHSN, const std::vector<Ptr<HeroShowData>>& sSelectHeroData) {
  Send(CI_HeroSkillLevelUp, nHSN, SerialsOf(sSelectHeroData));
}
void Net::SendPacket_HeroLock(std::int32_t nTargetHSN, std::int32_t isLock) { Send(CI_HeroLock, nTargetHSN, isLock); }
void Net::SendPacket_ChangeDefenderHero(std::int32_t nDefenderHeroHSN, std::int32_t nLobbyHeroHSN) {
  Send(CI_ChangeDefenderHero, nDefenderHeroHSN, nLobbyHeroHSN);
}
void Net::SendPacket_HeroAwaken(std::int32_t nTargetHSN, std::int32_t nIsDefenderHero) {
  Send(CI_AwakenHero, nTargetHSN, nIsDefenderHero);
}
void Net::SendPacket_HeroInfo(std::int32_t nCSN, std::int32_t nHSN) { Send(CI_HeroDataInfo, nCSN, nHSN); }
void Net::SendPacket_HeroCostume(std::int32_t nHSN, std::int32_t nCostumeID, std::int32_t nIsDefenderHero) {
  Send(CI_CostumeHero, nHSN, nCostumeID, nIsDefenderHero);
}
void Net::SendPacket_UpgradeHeroSlot() { Send(CI_UpgradeHeroSlot); }
void Net::SendPacket_UpgradeHeroStorageSlot() { Send(CI_UpgradeHeroStorageSlot); }
void Net::SendPacket_GetHeroStorage() { Send(CI_GetHeroStorage); }

namespace {
/// Counts in each of the categories for heroes of two, three, four and five stars that these stars reach.
void CountByStars(std::int32_t stars, std::int32_t count, const std::array<_tagQUESTCATEGORY, 4>& fromTwoStars) {
  // The categories stand in order of stars, and `needed` goes up with each. Four stars count for
  // two, three and four, but not for five; one star counts for none.
  std::int32_t needed = 2;
  for (const _tagQUESTCATEGORY category : fromTwoStars)
    if (stars >= needed++) CountQuest(category, 0, count);
}

// --- Levels

bool IsExpFairy(const HeroData& hero) {
  // Recognised by the effect of the skill in the second place, not by an ID. A hero without base
  // data, or whose skill isn't in the table, is no fairy.
  if (!hero.heroBaseData) return false;
  const auto skill = DataHero_SkillBase::Instance()->GetResource(hero.heroBaseData->excelData.skill[1]);
  return skill && skill->excelData.sub_act_system_efx[1] == "fairy_exp";
}

// The amount is the number of heroes used up, not of levels gained: three materials in one go
// count as three. The stars are those of the hero who was raised, not of the materials.
void CountLevelUp(const HeroData& hero, std::int32_t used) {
  CountQuest(HERO_LEVELUP_COUNT, 0, used);
  CountByStars(hero.StarGrade, used,
               {HERO_LEVELUP_STARGRADE2, HERO_LEVELUP_STARGRADE3, HERO_LEVELUP_STARGRADE4, HERO_LEVELUP_STARGRADE5});
  CountHeroLevel(hero);
}

void OnResponse_LevelUpHero(InPacket& iPacket) {
  // The refusal has been shown by ReadResult; the answer passes it on, so that whoever waits isn't
  // left waiting.
  if (const std::int32_t result = ReadResult(iPacket)) return Answered(IC_LevelUpHero, result);
  // Hero, cost, used heroes and bonus lie in this order in the packet, so these reads can't change
  // places.
  const Ptr<HeroData> hero = StoreHero(iPacket);
  Spend(iPacket);
  const std::vector<std::int32_t> used = ReadNumbers(iPacket);
  for (const std::int32_t hsn : used) {
    // The material has to be looked at before it is deleted, since whether it was a fairy can't be
    // told from the serial number afterwards.
    const Ptr<HeroData> material = UserData::dHeroDatas->GetData(hsn);
    if (material && IsExpFairy(*material)) CountQuest(HERO_LEVELUP_BY_EXPFAIRY);
    UserData::dHeroDatas->DeleteData(hsn);
  }
  const std::int32_t bigSuccessExp = iPacket.Decode4();
  Raise(&UtilEventManager::hitCheckHeroLevelUp, hero->HSN, {bigSuccessExp});
  // The event of the rise has just been raised; if nothing listens to it, the general one lets
  // lists and other screens pick up the hero's new values.
  if (UtilEventManager::checkHeroLevelUp.Empty()) Raise(&UtilEventManager::hitCheckHero, hero->HSN);  // nobody shows it
  CountLevelUp(*hero, static_cast<std::int32_t>(used.size()));
  Answered(IC_LevelUpHero);
}

// --- Skills

bool AreAllSkillsMaximal(const HeroData& hero) {
  // A skill that the table doesn't know, such as an empty place, doesn't stand in the way: it
  // counts as maximal.
  return std::ranges::all_of(hero.SkillID, [](std::int32_t id) {
    const auto skill = DataHero_SkillBase::Instance()->GetResource(id);
    return !skill || skill->excelData.skill_lv == skill->excelData.skill_maxlv;
  });
}

Value::List ToList(const std::vector<std::int32_t>& numbers) { return {numbers.begin(), numbers.end()}; }

/// Screens that wait for the end of a rise in skill wait for a refusal as well.
std::int32_t ReadResultOfGrowth(InPacket& iPacket) {
  const std::int32_t result = iPacket.Decode4();
  // The event is raised from the message, once the player has seen it, and carries the code. A
  // rise that worked raises the same event without one, so listeners can tell the two apart.
  if (result != 0) Dialogs::ShowMessage(result, [result] { Raise(&UtilEventManager::hitCheckHeroSkillUp, result); });
  return result;
}

void OnResponse_HeroSkillLevelUp(InPacket& iPacket) {
  if (const std::int32_t result = ReadResultOfGrowth(iPacket)) return Answered(IC_HeroSkillLevelUp, result);
  const Ptr<HeroData> hero = StoreHero(iPacket);
  Spend(iPacket);
  const std::vector<std::int32_t> used = ReadNumbers(iPacket);
  for (const std::int32_t hsn : used) {
    UserData::dHeroDatas->DeleteData(hsn);
    // The event names the hero who has grown, once for each hero used up, not the one just
    // deleted.
    Raise(&UtilEventManager::hitCheckHero, hero->HSN);
  }
  // Two lists of the same form follow each other, the skills before and those after; swapped reads
  // would show the rise backwards.
  const std::vector<std::int32_t> before = ReadNumbers(iPacket), after = ReadNumbers(iPacket);
  CountQuest(HERO_SKILLLEVEL, 0, static_cast<std::int32_t>(used.size()));
  // This looks at the hero as stored above, with the new skills already in place.
  if (AreAllSkillsMaximal(*hero)) CountQuest(HERO_SKILLLEVEL_ALL_MAX);
  Screens::PopUp("KxGamePopup_HeroSkillUpResult",
                 Value::List{hero->HeroID, hero->Awaken, ToList(before), ToList(after)}, {},
                 [] { Raise(&UtilEventManager::hitCheckHeroSkillUp); });
  // Reported at once, without waiting for the popup. The end of the rise is told separately, by
  // the function that the popup was given.
  Answered(IC_HeroSkillLevelUp);
}

// --- Choices

void OnResponse_HeroLock(InPacket& iPacket) {
  if (const std::int32_t result = ReadResultToast(iPacket)) return Answered(IC_HeroLock, result);
  const std::int32_t hsn = iPacket.Decode4(), lock = iPacket.Decode4();
  // The lock is what the server answers, not what was asked for. A hero who isn't held is skipped,
  // while event, sound and answer still follow.
  if (const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(hsn)) hero->Lock = lock;
  Raise(&UtilEventManager::hitCheckHero, hsn);
  Sound::Play(lock < 1 ? "FE_heroM_unlock" : "FE_heroM_lock");
  Answered(IC_HeroLock, 0, {hsn, lock});
}

void OnResponse_ChangeDefenderHero(InPacket& iPacket) {
  // The 0 in place of a hero tells the waiting screen that there is no new defender.
  if (const std::int32_t result = ReadResultOfGrowth(iPacket)) return Answered(IC_ChangeDefenderHero, result, {0});
  const std::int32_t defender = iPacket.Decode4(), lobby = iPacket.Decode4();
  std::int32_t& held = UserData::sCharacterData->DefenderHero;
  // Acts on a real change alone. With 12 as defender and 15 in the answer, 15 is locked and held,
  // and both are refreshed; with 12 in the answer nothing happens here. The earlier defender keeps
  // its lock.
  if (defender > 0 && defender != held) {
    if (const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(defender)) hero->Lock = 1;
    // The new defender is stored before the events go out, since a listener that redraws either
    // hero may look up who defends.
    const std::int32_t before = std::exchange(held, defender);
    Raise(&UtilEventManager::hitCheckHero, defender);
    Raise(&UtilEventManager::hitCheckHero, before);
    CountQuest(CHANGE_DEFENDERHERO);
  }
  // The hero of the lobby is merely counted for the quest; nothing of the choice is stored here.
  if (lobby > 0) CountQuest(CHANGE_LOBBYHERO);
  Answered(IC_ChangeDefenderHero, 0, {defender});
}

void OnResponse_CostumeHero(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const std::int32_t hsn = iPacket.Decode4(), costume = iPacket.Decode4();
  const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(hsn);
  if (hero) hero->HeroCostume = costume;
  // A hero who isn't held gives empty show data, so the listener finds two values in the list in
  // both cases.
  Answered(IC_CostumeHero, 0, {costume, hero ? Make<HeroShowData>(hero) : Make<HeroShowData>()});
}

// --- Awakening

/// True for the first of its kind that the player awakens.
bool EnterInBook(const HeroData& hero) {
  const Ptr<HeroBookData> entry = UserData::dHeroBookDatas->GetData(hero.HeroID);
  // Asking also makes the entry: the first call sets the mark and gives true, a second gives
  // false. A hero without a page in the book gives false as well.
  return entry && std::exchange(entry->Awaken, 1) == 0;
}

void TellChat(const HeroData& hero, bool isFirst) {
  NetworkChatManager* chat = NetworkChatManager::Instance();
  // A value of 0 or less in the configuration turns these messages off, and without a chat there
  // is nobody to tell.
  if (!chat || DataMain_Config::GetConfigValue("c_chat_char_awake") <= 0) return;
  // The first awakening of a kind is told whatever its stars; later ones from four stars on. Each
  // goes to both the normal and the guild's room.
  if (!isFirst && hero.StarGrade <= 3) return;
  const auto what = isFirst ? _tagChatType::HeroFirstAwake : _tagChatType::HeroAwake;
  for (const auto room : {_tagChatRoomType::Normal, _tagChatRoomType::Guild})
    chat->SendPacket_NoticeMessage(what, room, hero.HeroID, hero.Awaken, hero.HSN, "");
}

void OnResponse_AwakenHero(InPacket& iPacket) {
  if (const std::int32_t result = ReadResultOfGrowth(iPacket)) return Answered(IC_AwakenHero, result, {0});
  const std::int32_t hsn = iPacket.Decode4();
  const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(hsn);
  if (hero) {
    hero->Awaken = 1;
    // Awakening brings costume 1 to a hero who wears the basic one, 0. Another costume that was
    // chosen stays on.
    if (hero->HeroCostume == 0) hero->HeroCostume = 1;
  }
  // Asked once and kept, because the question marks the book; asking again for the chat would say
  // that it isn't the first.
  const bool isFirst = hero && EnterInBook(*hero);
  // The materials are taken off even if the hero isn't held, as the server has already used them
  // and the packet has them next.
  UserData::dInventoryDatas->UseDatas(*Read<InventoryDatas>(iPacket));
  Raise(&UtilEventManager::hitCheckHero, hsn);
  Raise(&UtilEventManager::hitCheckInven);
  if (hero) TellChat(*hero, isFirst);
  CountQuest(HERO_AWAKEN);
  // The stars of the base data count here, not the hero's present ones as for levels. A hero born
  // with three stars counts for two and three, even if raised to five.
  if (hero && hero->heroBaseData)
    CountByStars(hero->heroBaseData->excelData.stargrade, 1,
                 {HERO_AWAKEN_STARGRADE2, HERO_AWAKEN_STARGRADE3, HERO_AWAKEN_STARGRADE4, HERO_AWAKEN_STARGRADE5});
  Answered(IC_AwakenHero, 0, {hsn});
}

// --- Room

constexpr std::int32_t moreRoom = 20401, storageOpened = 20942;

void ShowMoreRoom() {
  // The event goes out with 0 as the hero, since more room concerns no single one.
  Raise(&UtilEventManager::hitCheckHero, 0, {0, 0, 1});
  Sound::Play("FE_heroM_slot_extend");
}

void OnResponseUpgradeHeroSlot(InPacket& iPacket) {
  // A reference into the character's record: a refusal reports the limit as it was, and after the
  // exchange the same name gives the new one.
  std::int32_t& limit = UserData::sCharacterData->HeroInventorySlotLimitCount;
  if (const std::int32_t result = ReadResult(iPacket)) return Answered(IC_UpgradeHeroSlot, result, {limit});
  const std::int32_t before = std::exchange(limit, iPacket.Decode4());
  Spend(iPacket);
  CountQuest(HERO_SLOT_UPGRADE);
  // Both numbers are shown, so the old limit has to be kept from the exchange. From 50 to 55,
  // `before` is 50 and `limit` is 55.
  Dialogs::ShowToast(moreRoom, before, limit);
  ShowMoreRoom();
  Answered(IC_UpgradeHeroSlot, 0, {limit});
}

void OnResponseUpgradeHeroStorageSlot(InPacket& iPacket) {
  std::int32_t& limit = UserData::sCharacterData->HeroStorageSlotLimitCount;
  if (const std::int32_t result = ReadResult(iPacket)) return Answered(IC_UpgradeHeroStorageSlot, result, {limit});
  const std::int32_t before = std::exchange(limit, iPacket.Decode4());
  Spend(iPacket);
  // A limit of 0 means that the storage wasn't open yet, so the first step gets its own toast
  // instead of a rise from 0.
  if (before == 0)
    Dialogs::ShowToast(storageOpened);
  else
    Dialogs::ShowToast(moreRoom, before, limit);
  ShowMoreRoom();
  Answered(IC_UpgradeHeroStorageSlot, 0, {limit});
}

void OnResponse_GetHeroStorage(InPacket& iPacket) {
  if (const std::int32_t result = ReadResult(iPacket)) return Answered(IC_GetHeroStorage, result);
  // The popup gets no data of its own, so the storage must be decoded before it opens.
  UserData::dHeroStorageDatas->DecodeData(iPacket);
  Screens::PopUp("KxGamePopup_HeroStorage");
  Answered(IC_GetHeroStorage);
}

// --- Of another player

void OnResponse_HeroInfo(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  // Another player's hero stays in a record of its own and isn't put among the player's heroes.
  const Ptr<HeroData> hero = Read<HeroData>(iPacket);
  UserData::dOtherHeroAccountStat->SetData(Read<HeroAccountStat>(iPacket));
  HeroCostumeListDatas& costumes = *UserData::dOtherHeroCostumeListDatas;
  // The costumes go with their owner's number, and the list is emptied first, or those of the
  // player looked at before would mix in.
  costumes.CSN = hero->UserCSN;
  costumes.Datas.Clear();
  costumes.SetDatas(*Read<HeroCostumeDatas>(iPacket));
  Screens::PopUp("KxGamePopup_HeroInfo_Detail01", Value::List{Make<HeroShowData>(hero)});
}

void InitPacket_Hero() {
  AddPacketHandlers({{IC_LevelUpHero, OnResponse_LevelUpHero},
                     {IC_HeroSkillLevelUp, OnResponse_HeroSkillLevelUp},
                     {IC_HeroLock, OnResponse_HeroLock},
                     {IC_ChangeDefenderHero, OnResponse_ChangeDefenderHero},
                     {IC_AwakenHero, OnResponse_AwakenHero},
                     {IC_UpgradeHeroSlot, OnResponseUpgradeHeroSlot},
                     {IC_UpgradeHeroStorageSlot, OnResponseUpgradeHeroStorageSlot},
                     {IC_HeroDataInfo, OnResponse_HeroInfo},
                     {IC_CostumeHero, OnResponse_CostumeHero},
                     {IC_GetHeroStorage, OnResponse_GetHeroStorage}});
}
// Built while the program starts, this passes the handlers to Family; an answer missing from the
// list above has nobody to take it.
const Family heroFamily(Family::Hero, InitPacket_Hero);
}  // namespace
