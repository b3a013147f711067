/*
 * Shows one player on a reusable card and passes its clicks on. A SlotShowData is filled from a
 * friend's record or a stranger's, SetCardData hands it to the card, and UpdateHeroData draws the
 * hero, the guild and the buttons from it. Clicks go back to the handler stored in the record, so
 * the card needs no knowledge of requests. While the card is shown, the record can also point back
 * at it, if SetCardData was told so.
 */
#include "community/friends/SlotFriendCard.h"

#include "cards/hero/HeroDisplay.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/versus/Showing.h"
#include "net/session/Calendar.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotFriendCard);

void SlotFriendCard::SlotShowData::SetShowData(const FriendData& other) {
  FriendCSN = other.FriendCSN;
  Status = other.Status;
  PlayerExp = other.PlayerExp;
  DefenderHeroID = other.DefenderHeroID;
  FriendPointIncome = other.FriendPointIncome;
  FriendPointTime = other.FriendPointTime;
  LoginDate = other.LoginDate;
  Name = other.Name;
  GuildSN = other.GuildSN;
  GuildEmblemType = other.GuildEmblemType;
  GuildName = other.GuildName;
  PushID = other.PushID;
  // This comes after the copying, so that what it looks up belongs to the new player and not to
  // the one copied before.
  FindBaseData();
}

void SlotFriendCard::SlotShowData::SetShowData(const OtherUserData& other) {
  FriendCSN = other.CSN;
  // These records bring no friend status, so a value of the card's own is put in.
  // FriendPointIncome, FriendPointTime and PushID aren't touched here and keep what they had.
  Status = stranger;
  PlayerExp = other.PlayerExp;
  DefenderHeroID = other.DefenderHeroID;
  LoginDate = other.LoginDate;
  Name = other.Name;
  GuildSN = other.GuildSN;
  GuildEmblemType = other.GuildEmblemType;
  GuildName = other.GuildName;
  FriendCount = other.FriendCount;
  FindBaseData();
}

void SlotFriendCard::SetCardData(const Ptr<SlotShowData>& data, eFriendList listType, bool ischeckshow) {
  slotShowData = data;
  cardType = listType;
  isCheckShow = ischeckshow;
  // All three fields must be set by now: the drawing links the record if isCheckShow says so, and
  // picks the buttons by cardType.
  UpdateHeroData();
}

void SlotFriendCard::Link(SlotFriendCard* card) {
  // OnEnable can run before any record has been set, hence the test for null.
  if (isCheckShow && slotShowData) slotShowData->slotFriendCard = card;
}

void SlotFriendCard::UpdateHeroData() {
  using namespace UtilFunction;
  SetUI_ActiveSelf(slotPanel, slotShowData != nullptr);
  // The Show methods below use slotShowData without a test of their own, so an empty card has to
  // stop here, with its panel hidden.
  if (!slotShowData) return;
  Link(this);
  SetUI_Text(slotCard.heroName, Format("<color=#B8EA32>Lv.{0}</color> <color=#FFFFFF>{1}</color>",
                                       slotShowData->friendLevel, PlainText(slotShowData->Name)));
  SetUI_Text(slotCard.lastTime, GetLastTimeStr(Versus::SecondsSince(slotShowData->LoginDate)));
  ShowHero();
  ShowGuild();
  ShowButtons();
}

/// Cards are used again and again: an unknown hero leaves the frame empty.
void SlotFriendCard::ShowHero() {
  using UtilFunction::SetUI_ImageEnabled;
  const auto& hero = slotShowData->heroBaseData;
  SetUI_ImageEnabled(slotCard.heroIcon, hero ? ResManager::GetResSprite(slotShowData->GetHeroIcon()) : nullptr);
  SetUI_ImageEnabled(slotCard.heroClass, hero ? HeroDisplay::ClassIcon(hero->excelData) : nullptr);
  SetUI_ImageEnabled(slotCard.heroElenemt, hero ? HeroDisplay::ElementIcon(hero->excelData) : nullptr);
}

void SlotFriendCard::ShowGuild() {
  constexpr std::int32_t noGuild = 20235;
  // A GuildSN of 0 stands for no guild: a message takes the place of the name, and the emblem is
  // hidden and not loaded.
  const bool hasGuild = slotShowData->GuildSN != 0;
  UtilFunction::SetUI_Text(slotCard.guildName, hasGuild ? slotShowData->GuildName : ResManagerMessage::GetMsg(noGuild));
  UtilFunction::SetUI_ActiveSelf(slotCard.guildImage, hasGuild);
  if (hasGuild) Versus::ShowEmblem(slotCard.guildImage, slotShowData->GuildEmblemType);
}

void SlotFriendCard::ShowButtons() {
  using namespace UtilFunction;
  using enum eFriendList;
  constexpr std::int32_t remove = 20231, accept = 20232, decline = 20233, withdraw = 20001, ask = 20102;
  SetUI_ActiveSelf(slotCard.buttonAlliance, cardType == FriendList);
  SetUI_ButtonInteractable(slotCard.buttonAlliance, slotShowData->FriendPointTime < 1);
  SetUI_ActiveSelf(slotCard.buttonAccept, cardType == FriendReceive || cardType == FriendFind);
  SetUI_ActiveSelf(slotCard.buttonDelete, cardType != FriendFind);
  // A received request gets "decline" and a sent one "withdraw". FriendFind falls through to
  // "withdraw" as well, but its delete button was hidden just above, so that text isn't seen.
  const std::int32_t ending = cardType == FriendList ? remove : cardType == FriendReceive ? decline : withdraw;
  SetUI_Text(slotCard.AcceptText, ResManagerMessage::GetMsg(cardType == FriendFind ? ask : accept));
  SetUI_Text(slotCard.DeleteText, ResManagerMessage::GetMsg(ending));
}

void SlotFriendCard::OnFrame() {
  // FriendPointTime can change in the record without a call to the card, so the button is set anew
  // here: 0 enables it, 1 disables it.
  if (slotShowData) UtilFunction::SetUI_ButtonInteractable(slotCard.buttonAlliance, slotShowData->FriendPointTime < 1);
}

void SlotFriendCard::Click(_tagBtnClickType type) {
  // The handler is part of the record. This copy of the pointer keeps both alive during the call,
  // even if the handler gives the card another record.
  const Ptr<SlotShowData> shown = slotShowData;
  if (shown && shown->slotClickHandler) shown->slotClickHandler(shown, type);
}

void SlotFriendCard::SlotCardRow::Describe(Fields& f) {
  FIELDS(f, heroButton, buttonInfo, buttonAlliance, buttonAccept, buttonDelete, heroName, guildName, lastTime,
         AcceptText, DeleteText, heroIcon, heroElenemt, heroClass, guildImage);
}

void SlotFriendCard::Describe(Fields& f) {
  FIELDS(f, slotPanel, slotCard);
  CALLS(f, OnClickSlotCard, OnClickInfo, OnClickAlliance, OnClickAccept, OnClickDelete);
}
