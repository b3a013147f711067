#include "community/chat/UIChatMsg.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/wire/NetworkChatManager.h"
#include "support/GameHarness.h"

using NetworkModule::UserData;
using testing::HasSubstr;

namespace {
std::size_t MailsKept(const GameHarness& game, _tagMAILTYPE type) {
  return std::ranges::count(game.account.lMailDatas->Datas, type, [](const auto& mail) { return mail->MailType; });
}
void Write(GameHarness& game, std::string_view field, std::string_view text) {
  game.Touch(field);
  game.Type(text);
}
/// The chat connects by a thread of its own, in real time.
bool AwaitChat(GameHarness& game, const std::function<bool()>& holds) {
  for (const double giveUp = Clock::Stopwatch() + 20; !holds() && Clock::Stopwatch() < giveUp; game.Step(0.002f))
    Clock::Sleep(0.002f);
  return holds();
}
}  // namespace

TEST(Mailbox, GiftsAndPointsAreTakenAndMessagesAnswered) {
  GameHarness game;
  for (const _tagITEMID item : {_tagITEMID::SILVER, _tagITEMID::GEM, _tagITEMID::FRIENDPOINT}) {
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
  const auto take = [&](std::string_view button) {
    game.Touch(button);
    for (int tries = 0; tries < 8 && game.Top() != "KxGameScreen_Mail"; ++tries) game.Back();
  };
  take("KxGameScreen_Mail/TakeButton");
  EXPECT_EQ(game.TextOf("KxGameScreen_Mail/Gifts/Count"), "2");
  take("m_TakeGiftAllButton");
  EXPECT_EQ(MailsKept(game, _tagMAILTYPE::GIFT), 0u);
  EXPECT_TRUE(FindObject("m_sEmptyImage"));
  game.Touch("KxGameScreen_Mail/Points");
  take("m_TakeGiftAllButton");
  EXPECT_EQ(MailsKept(game, _tagMAILTYPE::FRIENDPOINT), 0u);

  game.Touch("KxGameScreen_Mail/Messages");
  game.Picture("SlotMailCard_Message");
  game.Touch("ReplayButton");
  Write(game, "m_MailContent", "Any time");
  EXPECT_EQ(game.TextOf("m_MailContentLength"), "8/120");
  game.Picture("KxGamePopup_MailWrite");
  game.Touch({"KxGamePopup_MailWrite/Send", "DeleteButton"});
  ASSERT_EQ(MailsKept(game, _tagMAILTYPE::NORMAL), 1u);
  EXPECT_EQ(game.account.lMailDatas->Datas.back()->Context, "Any time");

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
  EXPECT_EQ(kept.GetSendFriendPointCount(), 0);

  game.Touch({"Received", "ItemCard_000/buttonAccept", "OpTypedPopup/Yes", "uiFrind_ButtonDelete", "OpTypedPopup/Yes"});
  EXPECT_EQ(kept.GetStatusCount(ACCEPTED), before + 1);
  EXPECT_EQ(kept.GetStatusCount(INVITED), 0);

  game.Touch("KxGameScreen_Friend/Find");
  game.Picture("KxGameScreen_FriendList");
  Write(game, "uiFrind_InputField", "Mira");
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
  game.Start();
  const NetworkChatManager& chat = *NetworkChatManager::Instance();
  ASSERT_TRUE(AwaitChat(game, [&] { return chat.nRoomSrl == 0 && !chat.listChatMsg.empty(); }));
  game.Touch("_ButtonChat");
  Write(game, "channelInputField", "42");
  game.Type(Key::Enter);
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

  const auto shows = [&](_tagChatRoomType room, std::int32_t age) {
    UserChatData line = *chat.listChatMsg.back();
    line.eChatRoomType = room;
    line.nDate = UtilFunction::GetNowGmTimeSecond() - age;
    ticker.HideChatIcon();
    ticker.ShowChatMsg(line, 0, 0);
    return ticker.IsShowingChatMsg();
  };
  EXPECT_FALSE(shows(_tagChatRoomType::Normal, 31));
  EXPECT_TRUE(shows(_tagChatRoomType::Normal, 30));
  EXPECT_TRUE(shows(_tagChatRoomType::Guild, 0));
  EXPECT_FALSE(shows(_tagChatRoomType::Normal, 0));
}
