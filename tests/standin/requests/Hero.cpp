/*
 * Holds the table of test cases for the hero requests. An entry pairs one Net::SendPacket call
 * with the packet it sends, the body expected for it, a look at the session afterwards, and the
 * texts told when the server accepts or refuses. Prepare gives the server's account three heroes,
 * and an entry with a prepare of its own adds to them. Cases are mostly set up on the account,
 * while the checks read UserData, so they show what the exchange has done to the session.
 */
#include "net/requests/Hero.h"

#include "RequestCases.h"
#include "data/general/DataMain_Awaken.h"
#include "data/general/DataMain_Grade.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/requests/HeroGrade.h"
#include "net/requests/HeroKeeping.h"
#include "net/session/UserData.h"
#include "standin/Account.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace HeroCases {
// Serials of single heroes, not hero IDs: two heroes may share an ID but not a serial. The bodies
// and the told texts carry serials, as in "hero 7 []", so a change here has to be made in those
// strings as well.
constexpr std::int32_t hsn = 7, other = 8, material = 9;

// Runs ahead of an entry's own prepare, which may count on these heroes: the star case adds just
// 10 and 11 and still spends 8 and 9. Serials 7 and 9 share hero ID 1001, while 8 has another.
void Prepare(Account& account) {
  AddHero(account, hsn, 1001);
  AddHero(account, other, 1002);
  AddHero(account, material, 1001);
}
// Asks the session anew at each call and keeps no pointer, so a check sees the state after the
// answer. A serial that is gone has to give null, since checks such as !Hero(material) rest on it.
Ptr<HeroData> Hero(std::int32_t serial = hsn) { return UserData::dHeroDatas->GetData(serial); }
// Wraps the session's hero 9 in the form the senders take. That hero must already be in the
// session, so call this inside a send lambda and not while the table is being built. The bodies
// spell out the same list as its count and serials: 1, then 9.
std::vector<Ptr<HeroShowData>> Material() { return {Make<HeroShowData>(Hero(material))}; }

void PrepareTraining(Account& account) {
  // Empties the session's list, not the account's, so that a hero 20 found there by a check was
  // put there after this point.
  UserData::dHeroTrainningDatas->Datas.Clear();
  AddHero(account, 20, 1003);
  // The hero is made among the owned ones, handed to the training list and only then taken from
  // the owned ones, so it ends up in one place. Deleting it first would leave account.Hero(20) to
  // be asked for a hero already removed.
  account.dHeroTrainningDatas->Datas.Set(20, account.Hero(20));
  account.dHeroDatas->DeleteData(20);
  account.Give(_tagITEMID::AP, 10);
}

// The bodies and strings are made once, when the table is constructed, while the lambdas run
// later, when their case needs them. Slots grow by ten: room for 50 heroes becomes 60, and the
// storage goes from 10 to 20. With the storage limit set to 0 beforehand, the same packet leads to
// 10 and to toast 20942 instead of 20401. Moving nobody out of storage or training still sends a
// body, the place 0 and the count 0.
const RequestCases heroes(
    "heroes", Prepare,
    {
        {.name = "a hero rises by another",
         .request = CI_LevelUpHero,
         .send = [] { Net::SendPacket_LevelUpHero(hsn, Material(), 1); },
         .fields = Body(hsn, 1, material, std::uint8_t{1}),
         .applied =
             [] { return Hero()->Level == 12 && !Hero(material) && UserData::myUserInfo->MyPoint_Silver() == 99880; },
         .told = "level 7 [0]; answer 500 0 []",
         .refused = "message 29001; answer 500 29001 []"},
        {.name = "a hero gains a star",
         .request = CI_GradeUpHeroes,
         .send = [] { Net::SendPacket_GradeUpHeroes({10}, {other, material, 11}); },
         .fields = Body(1, 10, 3, other, material, 11),
         .applied =
             [] {
               // Row 3 is the star count before the promotion, as the hero ends at 4. Reading the
               // price from the game data keeps the check right when that data changes.
               const std::int32_t price = DataMain_Grade::Instance()->GetResource(3)->excelData.Price_Hero_Promotion;
               return Hero(10)->StarGrade == 4 && !Hero(other) &&
                      UserData::myUserInfo->MyPoint_Silver() == 100000 - price;
             },
         .told = "hero 10 []; answer 505 0 []",
         .refused = "message 29001; answer 505 29001 []",
         .prepare =
             [](Account& account) {
               // Hero 10 is the one that rises. Hero 11 is the third material, next to 8 and 9
               // from Prepare, which gives the body 1, 10, 3, 8, 9, 11: a count ahead of each
               // list.
               AddHero(account, 10, 1003, 40);
               AddHero(account, 11, 1003);
             }},
        {.name = "a skill rises",
         .request = CI_HeroSkillLevelUp,
         .send = [] { Net::SendPacket_HeroSkillLevelUp(hsn, Material()); },
         .fields = Body(hsn, 1, material),
         .applied = [] { return Hero()->SkillID[0] == 100111 && !Hero(material); },
         .told = "hero 7 []; popup KxGamePopup_HeroSkillUpResult [1001, 0, [100110], [100111]]; skill 0 []; "
                 "answer 507 0 []",
         .refused = "message 29001; skill 29001 []; answer 507 29001 []"},
        {.name = "a hero is locked",
         .request = CI_HeroLock,
         .send = [] { Net::SendPacket_HeroLock(hsn, 1); },
         .fields = Body(hsn, 1),
         .applied = [] { return Hero()->Lock == 1; },
         .told = "hero 7 []; answer 508 0 [7, 1]",
         .refused = "toast 29001; answer 508 29001 []"},
        {.name = "another hero leads",
         .request = CI_ChangeDefenderHero,
         .send = [] { Net::SendPacket_ChangeDefenderHero(other, 0); },
         .fields = Body(other, 0),
         .applied = [] { return UserData::sCharacterData->DefenderHero == other && Hero(other)->Lock == 1; },
         .told = "hero 8 []; hero 7 []; answer 509 0 [8]",
         .refused = "message 29001; skill 29001 []; answer 509 29001 [0]",
         .prepare = [](Account& account) { account.sCharacterData->DefenderHero = hsn; }},
        {.name = "a hero awakens",
         .request = CI_AwakenHero,
         .send = [] { Net::SendPacket_HeroAwaken(hsn, 1); },
         .fields = Body(hsn, 1),
         .applied =
             [] {
               // The hero book is keyed by hero ID, so 1001 is asked for here and not serial 7.
               const Ptr<HeroBookData> entry = UserData::dHeroBookDatas->GetData(1001);
               const std::int32_t price = DataMain_Awaken::Instance()->GetResource(1001)->excelData.awaken_silver;
               // Awakening has to show in three places: on the hero, whose costume changes to 1 as
               // well, in the book entry for its ID, and in the silver, which starts at 100000.
               return Hero()->Awaken == 1 && Hero()->HeroCostume == 1 && entry->Awaken == 1 &&
                      UserData::myUserInfo->MyPoint_Silver() == 100000 - price;
             },
         .told = "hero 7 []; inven 0 []; answer 506 0 [7]",
         .refused = "message 29001; skill 29001 []; answer 506 29001 [0]",
         .prepare =
             [](Account& account) {
               const auto entry = Make<HeroBookData>();
               // The ID is set before the entry is stored, because SetData is given no separate
               // key and the check later looks the entry up by 1001.
               entry->HeroID = 1001;
               account.dHeroBookDatas->SetData(entry);
               // Gives exactly the materials and counts that the awakening data lists for hero ID
               // 1001, so the case follows the data without numbers of its own.
               for (const stAwakenMat& needed : DataMain_Awaken::Instance()->GetResource(1001)->listMat)
                 account.Give(needed.material, needed.material_count);
             }},
        {.name = "a hero changes its costume",
         .request = CI_CostumeHero,
         .send = [] { Net::SendPacket_HeroCostume(hsn, 31, 0); },
         .fields = Body(hsn, 31, 0),
         .applied = [] { return Hero()->HeroCostume == 31; },
         .told = "answer 516 0 [31, a record of HeroShowData]",
         .refused = "message 29001"},
        {.name = "room for more heroes",
         .request = CI_UpgradeHeroSlot,
         .send = [] { Net::SendPacket_UpgradeHeroSlot(); },
         .fields = {},
         .applied = [] { return UserData::sCharacterData->HeroInventorySlotLimitCount == 60; },
         .told = "toast 20401; hero 0 [0, 0, 1]; answer 502 0 [60]",
         .refused = "message 29001; answer 502 29001 [50]"},
        {.name = "room in the storage",
         .request = CI_UpgradeHeroStorageSlot,
         .send = [] { Net::SendPacket_UpgradeHeroStorageSlot(); },
         .fields = {},
         .applied = [] { return UserData::sCharacterData->HeroStorageSlotLimitCount == 20; },
         .told = "toast 20401; hero 0 [0, 0, 1]; answer 503 0 [20]",
         .refused = "message 29001; answer 503 29001 [10]"},
        {.name = "the storage opens",
         .request = CI_UpgradeHeroStorageSlot,
         .send = [] { Net::SendPacket_UpgradeHeroStorageSlot(); },
         .fields = {},
         .applied = [] { return UserData::sCharacterData->HeroStorageSlotLimitCount == 10; },
         .told = "toast 20942; hero 0 [0, 0, 1]; answer 503 0 [10]",
         .refused = {},
         .prepare = [](Account& account) { account.sCharacterData->HeroStorageSlotLimitCount = 0; }},
        {.name = "what the storage holds",
         .request = CI_GetHeroStorage,
         .send = [] { Net::SendPacket_GetHeroStorage(); },
         .fields = {},
         .applied = [] { return UserData::dHeroStorageDatas->GetData(20) != nullptr; },
         .told = "popup KxGamePopup_HeroStorage; answer 511 0 []",
         .refused = "message 29001; answer 511 29001 []",
         .prepare =
             [](Account& account) {
               // The same three steps as in PrepareTraining, with the storage as the place where
               // hero 20 ends up.
               AddHero(account, 20, 1003);
               account.dHeroStorageDatas->Datas.Set(20, account.Hero(20));
               account.dHeroDatas->DeleteData(20);
             }},
        {.name = "a hero is sold",
         .request = CI_SellHero,
         .send = [] { Net::SendPacket_SellHero(Material()); },
         .fields = Body(1, material),
         .applied = [] { return !Hero(material) && UserData::myUserInfo->MyPoint_Silver() > 100000; },
         .told = "hero 9 []; answer 501 0 []",
         .refused = "message 29001; answer 501 29001 []"},
        {.name = "nobody comes out of the storage",
         .request = CI_UseHeroStorage,
         .send = [] { Net::SendPacket_UseHeroStorage(Net::HeroPlace::Owned, {}); },
         .fields = Body(0, 0),
         .applied = {},
         .told = "answer 512 0 [0]",
         .refused = "message 29001; answer 512 29001 []"},
        {.name = "who is in training",
         .request = CI_GetHeroTrainning,
         .send = [] { Net::SendPacket_GetHeroTrainning(); },
         .fields = {},
         .applied = [] { return UserData::dHeroTrainningDatas->GetData(20) != nullptr; },
         .told = "answer 513 0 []",
         .refused = "message 29001; answer 513 29001 []",
         .prepare = PrepareTraining},
        {.name = "nobody leaves the training",
         .request = CI_UseHeroTrainning,
         .send = [] { Net::SendPacket_UseHeroTrainning(Net::HeroPlace::Owned, {}); },
         .fields = Body(0, 0),
         .applied = {},
         .told = "answer 514 0 [0]",
         .refused = "message 29001; answer 514 29001 []"},
        {.name = "the training starts",
         .request = CI_StartHeroTrainning,
         .send = [] { Net::SendPacket_StartHeroTrainning(); },
         .fields = {},
         .applied =
             [] {
               // Two separate records must have moved: the character's cool time, and the
               // experience of hero 20 in the session's training list, which PrepareTraining
               // emptied before the request.
               return UserData::sCharacterData->HeroTrainnigCoolTime > 0 &&
                      UserData::dHeroTrainningDatas->GetData(20)->Exp > 0;
             },
         .told = "answer 515 0 []",
         .refused = "message 29001; answer 515 29001 []",
         .prepare = PrepareTraining},
        {.name = "another player's hero",
         .request = CI_HeroDataInfo,
         .send = [] { Net::SendPacket_HeroInfo(3001, 30010); },
         .fields = Body(3001, 30010),
         .applied = [] { return UserData::dOtherHeroCostumeListDatas->CSN == 3001; },
         .told = "popup KxGamePopup_HeroInfo_Detail01 [a record of HeroShowData]",
         .refused = "message 29001"},
    });
}  // namespace HeroCases
