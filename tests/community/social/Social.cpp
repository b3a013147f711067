/*
 * Walks through the mailbox, the friend list and the chat window as a player would, and checks
 * both what is shown and what the account holds. Mails and friends that a test needs are usually
 * put into the account before Start. The chat works beside the game: OpenChat waits for the first
 * line, Hear pushes a line as the server would, and AwaitChat steps the game while it waits. Names
 * and lines of others often carry a colour mark that must not reach the screen.
 */
#include "cards/rules/RuneShare.h"
#include "cards/rules/Shortcuts.h"
#include "community/chat/UIChatMsg.h"
#include "community/mail/SlotMailInventoryCard.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/records/Runes.h"
#include "net/session/PreLocalStatus.h"
#include "net/wire/NetworkChatManager.h"
#include "net/wire/PacketProtocol.h"
#include "standin/Habits.h"
#include "standin/world/EventCalendar.h"
#include "support/GameHarness.h"
#include "support/TapTwice.h"
#include "support/Toasts.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;
using testing::HasSubstr;

namespace {
// Counts in the account, a list apart from UserData::lMailDatas, so it shows what was really taken
// or deleted.
std::size_t MailsKept(const GameHarness& game, _tagMAILTYPE type) {
  return std::ranges::count(game.account.lMailDatas->Datas, type, [](const auto& mail) { return mail->MailType; });
}
// Nothing is cleared here, so typing can add to what the field holds; a test uses this to spoil a
// name with one letter and take it back by Backspace.
void Write(GameHarness& game, std::string_view field, std::string_view text) {
  game.Touch(field);
  game.Type(text);
}
/// The chat connects by a thread of its own, in real time.
bool AwaitChat(GameHarness& game, const std::function<bool()>& holds) {
  // Each round sleeps 2 ms and steps the game by the same, so game time roughly keeps pace with
  // the thread. After 20 real seconds it gives up.
  for (const double giveUp = Clock::Stopwatch() + 20; !holds() && Clock::Stopwatch() < giveUp; game.Step(0.002f))
    Clock::Sleep(0.002f);
  return holds();
}
constexpr const char* markOfPlayer = "<color=#123456>";
void ExpectNoMarksOfPlayers(const char* where) {
  // A text with Marks() off, or one that isn't active in the hierarchy, passes even if it holds
  // the mark.
  for (const Text* text : FindAllInScenes<Text>())
    if (text->Marks() && text->object->ActiveInHierarchy())
      EXPECT_THAT(text->GetText(), testing::Not(HasSubstr(markOfPlayer))) << where << ": " << text->object->Name();
}
/// As the chat server sends it.
void Hear(GameHarness& game, UserChatData line) {
  const NetworkChatManager& chat = *NetworkChatManager::Instance();
  const std::size_t before = chat.listChatMsg.size();
  line.nRoomSri = chat.nRoomSrl;
  // Continues the numbering from the last line, so the list must not be empty; OpenChat sees to
  // that.
  line.nChatSN = chat.listChatMsg.back()->nChatSN + 1;
  line.nDate = Account::Now();
  UserChatDatas lines;
  lines.Datas = {Make<UserChatData>(line)};
  OutPacket packet(PacketProtocol::CI_ChatMessage);
  packet(lines);
  game.servers.chat.Push(packet);
  ASSERT_TRUE(AwaitChat(game, [&] { return chat.listChatMsg.size() > before; }));
  game.Step();
}
// Name and text both carry the mark. Room, serial number and date are left alone, because Hear
// fills them in; what the two numbers mean depends on the type.
UserChatData LineOf(_tagChatType type, std::int32_t first = 0, std::int32_t second = 0) {
  UserChatData line;
  line.nSenderCSN = 4001;
  line.sSenderName = std::string(markOfPlayer) + "Bo";
  line.sDesc = std::string(markOfPlayer) + "Hello";
  line.eChatType = type;
  line.nParam1 = first;
  line.nParam2 = second;
  return line;
}
void OpenChat(GameHarness& game) {
  Habits::chatRooms.TakeFirstWay();
  game.Start();
  const NetworkChatManager& chat = *NetworkChatManager::Instance();
  // Without this wait, Hear could find no line to number from. A failed assertion leaves only this
  // helper, and the calling test goes on.
  ASSERT_TRUE(AwaitChat(game, [&] { return chat.nRoomSrl == 0 && !chat.listChatMsg.empty(); }));
  game.Touch("_ButtonChat");
}
}  // namespace

TEST(Mailbox, ADoubleTapDeletesOneLetter) {
  GameHarness game;
  const auto letters = [&] { return MailsKept(game, _tagMAILTYPE::NORMAL); };
  auto& mails = game.account.lMailDatas->Datas;
  const MailData first = **std::ranges::find(mails, _tagMAILTYPE::NORMAL, &MailData::MailType);
  for (int more = 0; more < 3; ++more) {
    const auto letter = Make<MailData>(first);
    // The copies need serial numbers of their own, or a deletion couldn't tell one from the
    // others.
    letter->MailSN = game.account.NewSerial();
    mails.push_back(letter);
  }
  game.Start();
  game.Touch({"_ButtonMail", "KxGameScreen_Mail/Messages"});
  const std::size_t before = letters();
  // With 0.2 the two taps delete one letter, which leaves before - 1; with 0.6 they delete two
  // more, which leaves before - 3.
  TapTwiceAroundTheAnswer(game, "DeleteButton", 0.2f);
  game.Settle();
  EXPECT_EQ(letters(), before - 1);
  TapTwiceAroundTheAnswer(game, "DeleteButton", 0.6f);
  game.Settle();
  EXPECT_EQ(letters(), before - 3) << "who deletes one after the other";
}

TEST(Mailbox, GiftsAndPointsAreTakenAndMessagesAnswered) {
  Habits::listOrder.TakeFirstWay();
  GameHarness game;
  for (const _tagITEMID item : {_tagITEMID::SILVER, _tagITEMID::GEM, _tagITEMID::FRIENDPOINT}) {
    // emplace_back returns the stored pointer, so gift refers to the mail itself and stays valid
    // as the list grows.
    MailData& gift = *game.account.lMailDatas->Datas.emplace_back(Make<MailData>());
    gift.MailSN = game.account.NewSerial();
    gift.MailType = _tagMAILTYPE::GIFT;
    gift.ItemID = static_cast<std::int32_t>(item);
    gift.ItemAmount = 1000;
    gift.SendDate = Account::Now();
    gift.ExpireTime = Account::Now() + 3 * secondsPerDay;
    gift.SenderName = "Cendral";
    gift.Context = "A welcome gift for the road ahead.";
  }
  game.Start();
  game.Touch("_ButtonMail");
  game.Picture("KxGameScreen_Mail");
  // Taking can open other windows, so Back is pressed until the mailbox is on top, eight times at
  // most.
  const auto take = [&](std::string_view button) {
    game.Touch(button);
    for (int tries = 0; tries < 8 && game.Top() != "KxGameScreen_Mail"; ++tries) game.Back();
  };
  take("KxGameScreen_Mail/TakeButton");
  // The friend points among the three are a GIFT by mail type, so they count here: one of three
  // taken leaves 2.
  EXPECT_EQ(game.TextOf("KxGameScreen_Mail/Gifts/Count"), "2");
  constexpr std::int32_t wisp = 988002;
  const auto hero = Make<MailData>(*game.account.lMailDatas->Datas.back());
  hero->MailSN = game.account.NewSerial();
  hero->ItemID = wisp;
  hero->ItemAmount = 1;
  // The game is already running, so the mail goes into the client's list as well as the account's;
  // both share one object.
  for (auto* mails : {&*game.account.lMailDatas, &*NetworkModule::UserData::lMailDatas}) mails->Datas.push_back(hero);
  take("m_TakeGiftAllButton");
  // The button for all leaves the hero behind; pressed again with nothing else to take, it says so
  // by a toast.
  EXPECT_EQ(MailsKept(game, _tagMAILTYPE::GIFT), 1u);
  game.Touch("m_TakeGiftAllButton");
  EXPECT_EQ(TakeToast(), ResManagerMessage::GetMsg("mail_take_singly"));
  take("KxGameScreen_Mail/TakeButton");
  EXPECT_TRUE(FindObject("m_sEmptyImage"));
  game.Touch("KxGameScreen_Mail/Points");
  take("m_TakeGiftAllButton");
  EXPECT_EQ(MailsKept(game, _tagMAILTYPE::FRIENDPOINT), 0u);

  game.Touch("KxGameScreen_Mail/Messages");
  game.Picture("SlotMailCard_Message");
  game.Touch("ReplayButton");
  const std::string sender = game.At("m_MailName")->Get<InputField>()->GetText();
  Write(game, "m_MailContent", "Any time");
  EXPECT_EQ(game.TextOf("m_MailContentLength"), "8/120");
  game.Picture("KxGamePopup_MailWrite");
  // Turns the right name into one that nobody has; the later Backspace removes just this letter.
  Write(game, "m_MailName", "x");
  game.Touch({"KxGamePopup_MailWrite/Send", "OpTypedPopup/Ok"});  // nobody's name
  EXPECT_EQ(game.TextOf("m_MailContentLength"), "8/120") << "it can still be sent";
  game.Touch("m_MailName");
  game.Type(Key::Backspace);
  game.Touch({"KxGamePopup_MailWrite/Send", "DeleteButton"});
  ASSERT_EQ(MailsKept(game, _tagMAILTYPE::NORMAL), 1u);
  EXPECT_EQ(game.account.lMailDatas->Datas.back()->SenderName, sender);

  game.Touch("KxGameScreen_Mail/Things");
  game.Picture("SlotMailInventoryCard");
  game.Touch("UseButton");
  EXPECT_NE(game.Top(), "KxGameScreen_Mail");
  EXPECT_TRUE(game.BackToLobby());
}

TEST(Friends, AreAcceptedAskedAndGivenPoints) {
  using enum _tagFRIENDSTATUS;
  GameHarness game;
  game.Start();
  const FriendDatas& kept = *game.account.dFriendDatas;
  const std::int32_t before = kept.GetStatusCount(ACCEPTED);
  game.Touch({"_ButtonFriend", "ItemCard_000/buttonAlliance"});
  game.Picture("KxGameScreen_Friend");
  EXPECT_FALSE(GameHarness::Reachable("ItemCard_000/buttonAlliance"));
  game.Touch("uiFrind_ButtonAll");
  // One friend got points by the button on his card and the rest by this one, so the count of
  // those still open is zero.
  EXPECT_EQ(kept.GetSendFriendPointCount(), 0);

  game.Touch({"Received", "ItemCard_000/buttonAccept", "OpTypedPopup/Yes", "uiFrind_ButtonDelete", "OpTypedPopup/Yes"});
  EXPECT_EQ(kept.GetStatusCount(ACCEPTED), before + 1);
  EXPECT_EQ(kept.GetStatusCount(INVITED), 0);

  game.Touch("KxGameScreen_Friend/Find");
  game.Picture("KxGameScreen_FriendList");
  // The search for mirax ends in a dialog; with the last letter removed, the lower-case mira finds
  // Mira.
  Write(game, "uiFrind_InputField", "mirax");
  game.Touch({"uiFrind_ButtonFind", "OpTypedPopup/Ok", "uiFrind_InputField"});
  game.Type(Key::Backspace);
  game.Touch("uiFrind_ButtonFind");
  EXPECT_THAT(game.TextOf("FindPage/ItemCard_000/heroName"), HasSubstr("Mira"));
  game.Touch({"ItemCard_000/buttonAccept", "OpTypedPopup/Yes"});
  EXPECT_EQ(kept.GetStatusCount(WAIT), 1);
  game.Touch({"Sent", "ItemCard_000/buttonDelete", "OpTypedPopup/Yes"});
  EXPECT_EQ(kept.GetStatusCount(WAIT), 0);
  EXPECT_TRUE(game.BackToLobby());
}

TEST(ChatWindow, ALineGoesOutAndAnotherComesIntoTheTicker) {
  GameHarness game;
  OpenChat(game);
  const NetworkChatManager& chat = *NetworkChatManager::Instance();
  Write(game, "channelInputField", "42");
  game.Type(Key::Enter);
  // Channels are shown from 1 and rooms counted from 0, so 42 leads to room 41.
  ASSERT_TRUE(AwaitChat(game, [&] { return chat.nRoomSrl == 41; }));
  Write(game, "RoomInput", "<size=90>What now?");
  game.Touch("RoomPage/Send");
  ASSERT_TRUE(AwaitChat(game, [&] { return chat.listChatMsg.size() == 3; }));
  game.Run(0.1f);
  game.Picture("KxGamePopup_Chatting");
  EXPECT_THAT(game.TextOf("RoomList/ItemCard_001/cardMessage"), testing::Not(HasSubstr("<size=90>")));
  game.Touch("KxGamePopup_Chatting/Friends");
  EXPECT_TRUE(GameHarness::Reachable("FriendsPage/buttonAccept"));
  game.Back();
  UIChatMsg& ticker = *UIChatMsg::Instance();
  ASSERT_TRUE(ticker.IsShowingChatMsg());
  EXPECT_THAT(game.TextOf("UIChatMsg/_text"), HasSubstr(chat.listChatMsg.back()->sDesc));
  game.Picture("UIChatMsg");
  EXPECT_FALSE(GameHarness::Reachable("UIChatMsg/_screenChat")) << "touches go through, but for its button";
  EXPECT_TRUE(GameHarness::Reachable("UIChatMsg/ChatIcon"));

  // Tries the last line again with another room and an age in seconds. The ticker is hidden first,
  // so that true comes from this call and not from an earlier line.
  const auto shows = [&](_tagChatRoomType room, std::int32_t age) {
    UserChatData line = *chat.listChatMsg.back();
    line.eChatRoomType = room;
    line.nDate = UtilFunction::GetNowGmTimeSecond() - age;
    ticker.HideChatIcon();
    ticker.ShowChatMsg(line, 0, 0);
    return ticker.IsShowingChatMsg();
  };
  // The limit lies between the two ages: 30 seconds is still shown, 31 isn't.
  EXPECT_FALSE(shows(_tagChatRoomType::Normal, 31));
  EXPECT_TRUE(shows(_tagChatRoomType::Normal, 30));
  EXPECT_TRUE(shows(_tagChatRoomType::Guild, 0));
  // Fresh, and yet refused: a normal line gives way after a guild line. The order of these four
  // calls matters.
  EXPECT_FALSE(shows(_tagChatRoomType::Normal, 0));

  EXPECT_TRUE(shows(_tagChatRoomType::Guild, 0));
  Dialogs::ShowMessage("first");
  game.Settle();
  // While a dialog is open the icon doesn't lead to the chat, and even a guild line isn't shown;
  // once the dialog is answered, the ticker comes back by itself.
  game.Touch("UIChatMsg/ChatIcon");
  EXPECT_EQ(game.Top(), "OpTypedPopup") << "it wants its answer first";
  EXPECT_FALSE(shows(_tagChatRoomType::Guild, 0));
  game.Touch("OpTypedPopup/Ok");
  game.Run(1);
  EXPECT_TRUE(ticker.IsShowingChatMsg());
}

TEST(ChatWindow, APauseIsNoLongerOnceAClockThatWasAheadIsSetRight) {
  constexpr std::int32_t year = 365 * 86400;
  GameHarness game;
  OpenChat(game);
  const NetworkChatManager& chat = *NetworkChatManager::Instance();
  const std::size_t before = chat.listChatMsg.size();
  // Static and shared with other tests, hence the reset to 0 at the end.
  std::int32_t& end = PreLocalStatus::g_SelectStageInfo.nSendChatBlockCoolTime;
  end = UtilFunction::GetNowGmTimeSecond() + DataMain_Config::GetConfigInt("c_chat_input_prohibition_time");
  Write(game, "RoomInput", "Too soon");
  game.Touch({"RoomPage/Send", "OpTypedPopup/Ok"});
  // The end now lies a year beyond the pause that the configuration sets, which a real pause can't
  // reach, so it is disregarded and the line goes out.
  end += year;
  Write(game, "RoomInput", "Hello");
  game.Touch("RoomPage/Send");
  ASSERT_TRUE(AwaitChat(game, [&] { return chat.listChatMsg.size() > before; }));
  EXPECT_EQ(chat.listChatMsg.back()->sDesc, "Hello");
  end = 0;
}

TEST(ChatWindow, LinesOfOthersOpenOnlyWhatTheyTellOfAndOnlyWhenTapped) {
  using enum _tagChatType;
  GameHarness game;
  OpenChat(game);
  const NetworkChatManager& chat = *NetworkChatManager::Instance();
  const std::string chatWindow = "KxGamePopup_Chatting";
  // Builds the path to a part of the newest card: with four lines, ItemCard_003. It is worked out
  // at each call, because the list grows.
  const auto last = [&](const char* part) {
    return Format("RoomList/ItemCard_{0:D3}/{1}", chat.listChatMsg.size() - 1, part);
  };
  // damagedRune is copied before the text is set, so both share the numbers and differ in the rune
  // they describe.
  UserChatData rune = LineOf(RuneGrade, 10125, 12), damagedRune = rune;
  rune.sStringParam = UtilFunction::WriteParseRuneData(*game.account.NewRune(10125, 12));
  damagedRune.sStringParam = "1,2,x";
  // A line that should open nothing expects the chat window itself, such as a plain message that
  // happens to carry the number 1001, or a rune whose text can't be read.
  const std::pair<UserChatData, std::string> cases[] = {{LineOf(UserMessage, 1001), chatWindow},
                                                        {LineOf(HeroGrade, 1001, 99), "KxGamePopup_HeroInfo_Detail02"},
                                                        {LineOf(HeroGacha, 77), chatWindow},
                                                        {rune, "KxGamePopup_Rune_SlotDetail"},
                                                        {damagedRune, chatWindow},
                                                        {LineOf(RiftDungeon, 30101, 5), "KxGamePopup_OpenRiftDungeon"},
                                                        {LineOf(ItemGet, 1, 900010), chatWindow}};
  for (const auto& [line, opens] : cases) {
    Hear(game, line);
    EXPECT_EQ(game.Top(), chatWindow);
    game.Touch(last("cardButton"));
    EXPECT_EQ(game.Top(), opens);
    if (opens == "KxGamePopup_Rune_SlotDetail")
      EXPECT_FALSE(game.At("KxGamePopup_Rune_SlotDetail")->Find("noOptionsNote")->Active()) << "it shows its options";
    ExpectNoMarksOfPlayers(opens.c_str());
    // Where nothing opened, Back would close the chat itself and spoil the next case.
    if (opens != chatWindow) game.Back();
  }
  game.Picture("SlotChatCard");

  Hear(game, LineOf(UserMessage));
  EXPECT_THAT(game.TextOf(last("cardName")), HasSubstr("Bo"));
  EXPECT_THAT(game.TextOf(last("cardMessage")), HasSubstr("Hello"));
  game.Touch({last("Sender"), "m_ButtonChatBlockUser"});
  ExpectNoMarksOfPlayers("his profile");
  game.Back();
  // Blocking the sender hides his words also in a line that had already come.
  EXPECT_THAT(game.TextOf(last("cardMessage")), testing::Not(HasSubstr("Hello")));

  game.Touch("dropDownList/MainButton");
  game.Picture("DropDownList_Chat");
  game.Tap(game.At("dropDownList/Items")->Child(2));
  EXPECT_TRUE(AwaitChat(game, [&] { return chat.nRoomSrl == 2; }));
  game.Run(0.1f);
  EXPECT_EQ(game.TextOf("dropDownList/MainButton/Text"), "Channel 3");
}

TEST(ChatWindow, TheGuildHasARoomOfItsOwn) {
  GameHarness game;
  OpenChat(game);
  game.Touch("NonGuildErrorBtn");
  EXPECT_FALSE(GameHarness::Reachable("GuildInput"));
  game.Back();
  game.Touch({"ui_FootGuildBtn", "KxGameScreen_GuildJoin/Find", "uiFrind_InputField"});
  game.Type("Silver Oaks");
  game.Touch({"KxGameScreen_Guild_Enlist/Search", "ItemCard_000/buttonJoin0", "OpTypedPopup/Yes"});
  ASSERT_TRUE(game.BackToLobby());
  const NetworkChatManager& chat = *NetworkChatManager::Instance();
  // After joining, the guild's room connects without a further touch; its first line shows that it
  // is ready.
  ASSERT_TRUE(AwaitChat(game, [&] { return !chat.listGuildChatMsg.empty(); }));
  game.Touch({"_ButtonChat", "KxGamePopup_Chatting/Guild"});
  EXPECT_THAT(chat.listGuildChatMsg.front()->sDesc, testing::Not(HasSubstr("channel")));
  Write(game, "GuildInput", "Good evening");
  game.Type(Key::Enter);
  // Checked before the line is awaited: the field has to be empty right after sending, without
  // waiting for the server.
  EXPECT_EQ(game.At("GuildInput")->Get<InputField>()->GetText(), "");
  EXPECT_TRUE(AwaitChat(game, [&] { return chat.listGuildChatMsg.back()->sDesc == "Good evening"; }));
  game.Run(0.1f);
  game.Picture("KxGamePopup_Chatting_Guild");
}

TEST(Friends, AndTheirMailsShowNoMarksOfTheirs) {
  GameHarness game;
  for (const auto& [csn, other] : game.account.dFriendDatas->Datas) {
    other->Name = other->GuildName = std::string(markOfPlayer) + "Bo";
    other->GuildSN = 11;
  }
  for (const Ptr<MailData>& mail : game.account.lMailDatas->Datas) mail->SenderName = mail->Context = markOfPlayer;
  game.Start();
  // The steps follow one path through the windows, and the texts are checked after each, so a
  // failure names the step that showed the mark.
  for (const char* step : {"_ButtonMail", "KxGameScreen_Mail/Points", "KxGameScreen_Mail/Messages", "ReplayButton"}) {
    game.Touch(step);
    ExpectNoMarksOfPlayers(step);
  }
  ASSERT_TRUE(game.BackToLobby());
  for (const char* step : {"_ButtonFriend", "ItemCard_000/buttonDelete", "OpTypedPopup/Yes", "Received",
                           "ItemCard_000/buttonAccept", "OpTypedPopup/Yes", "ItemCard_000/buttonInfo"}) {
    game.Touch(step);
    ExpectNoMarksOfPlayers(step);
  }
}

TEST(Friends, TheSearchOffersPlayersAlsoWhenItOpensFirst) {
  constexpr std::int32_t search = 3;
  GameHarness game;
  game.Start();
  // Leads to the search page without the tap on Find that another test uses; the suggestions have
  // to be loaded all the same.
  Net::MoveShortcut("KxGameScreen_Friend", search);
  game.Settle();
  EXPECT_GT(UserData::dRecommendFriends->Datas.Count(), 0);
}

TEST(Mailbox, KeepsAGiftThatWasRefusedAndEachStoredThingCanBeUsed) {
  GameHarness game;
  EventCalendar::MailGift(game.account, std::int32_t(_tagITEMID::SILVER), 1000, "For you.");
  game.Start();
  game.Touch("_ButtonMail");
  // The server's refusal must bring up a dialog and leave the gift there to be taken.
  game.account.refusal = 29001;
  game.Touch("KxGameScreen_Mail/TakeButton");
  EXPECT_EQ(game.Top(), "OpTypedPopup");
  game.Back();
  EXPECT_TRUE(GameHarness::Reachable("KxGameScreen_Mail/TakeButton"));

  game.Touch("KxGameScreen_Mail/Things");
  std::set<std::string> opened;
  const std::size_t things = FindAllInScenes<SlotMailInventoryCard>().size();
  for (std::size_t thing = 0; thing < things; ++thing) {
    // Searched anew in each round, because opening and closing windows may rebuild the cards and
    // leave old pointers behind.
    SlotMailInventoryCard* const card = FindAllInScenes<SlotMailInventoryCard>().at(thing);
    if (!card->object->ActiveInHierarchy() || !card->object->Find("UseButton")->ActiveInHierarchy()) continue;
    const std::string title = card->object->Find<Text>("MailTitle")->GetText();
    card->Call("OnClickUseButton");
    game.Await([&] { return game.Top() != "KxGameScreen_Mail" && !game.Stack().m_IsBusy(); }, 3);
    EXPECT_NE(game.Top(), "KxGameScreen_Mail") << title;
    opened.insert(game.Top());
    game.Stack().CheckSceneClose(game.Top(), true);
    game.Run(0.1f);
  }
  EXPECT_THAT(opened, testing::IsSupersetOf({"KxGamePopup_ItemSelect", "KxGamePopup_InputText",
                                             "KxGamePopup_SelectRuneType", "KxGamePopup_ItemUse"}));
}

TEST(ChatWindow, ShowsASenderAlsoAboveAnotherProfile) {
  GameHarness game;
  OpenChat(game);
  game.Back();
  game.Touch({"_ButtonFriend", "ItemCard_000/buttonInfo"});
  const std::string friendsName = game.TextOf("KxGamePopup_UserInfo/m_UserNameText");
  Hear(game, LineOf(_tagChatType::UserMessage));
  game.Touch("UIChatMsg/ChatIcon");
  const auto last = NetworkChatManager::Instance()->listChatMsg.size() - 1;
  game.Touch(Format("RoomList/ItemCard_{0:D3}/Sender", last));
  game.Run(1);
  // Both profiles open under the same window name, so the changed player name is what proves that
  // the window was filled anew.
  EXPECT_EQ(game.Top(), "KxGamePopup_UserInfo");
  EXPECT_NE(game.TextOf("KxGamePopup_UserInfo/m_UserNameText"), friendsName);
}
