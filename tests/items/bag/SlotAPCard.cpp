/*
 * Feeds one card with mail gifts and held items in turn and checks the time left, the count and
 * what its button opens. Small tables replace the texts and items, so the expected strings depend
 * on nothing else. The same card is reused for all cases, which also shows that nothing from the
 * previous case stays on it.
 */
#include "items/bag/SlotAPCard.h"

#include <gtest/gtest.h>

#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/session/UserData.h"
#include "support/AskedScreens.h"
#include "support/TableFile.h"

namespace {
// The expiry counts from the account's fixed time; negative seconds make a gift that has already
// run out.
Ptr<SlotAPCard::SlotShowData> Gift(std::int32_t seconds, std::int32_t amount = 20) {
  const auto mail = Make<MailData>();
  mail->ItemID = 11;
  mail->ItemAmount = amount;
  mail->ExpireTime = EmptyAccount::now + seconds;
  return Make<SlotAPCard::SlotShowData>(mail, Make<InventoryData>());
}
// Without mail the card falls back on the held item, here three of them with no expiry.
Ptr<SlotAPCard::SlotShowData> Held(std::int32_t id) {
  const auto held = Make<InventoryData>();
  held->ItemID = id;
  held->Amount = 3;
  return Make<SlotAPCard::SlotShowData>(nullptr, held);
}
}  // namespace

TEST(SlotAPCardTest, TellsHowLongItStaysAndIsUsed) {
  AskedScreens app;
  const TableFile texts{"MessageData_StringTable", R"([{"StringKey":"20326","English":"{0} days"},
      {"StringKey":"20327","English":"{0} hours"},{"StringKey":"20328","English":"{0} minutes"},
      {"StringKey":"20329","English":"soon"},{"StringKey":"20427","English":"for ever"}])"};
  // Index 99 has no row, so its card shows no count and its button opens nothing.
  const TableFile items{"DataItem_Item", R"([{"index":11,"name":"AP"},{"index":20,"system_efx":"Cash_package"},
      {"index":21,"system_efx":"Cash_resource"},{"index":22,"system_efx":"Cash_exist_random_hero"}])"};
  app.Show(R"(<Panel><Copy of="SlotAPCard"/></Panel>)");
  auto* card = app.At<SlotAPCard>("SlotAPCard");
  constexpr std::int32_t day = 86400;
  const struct {
    Ptr<SlotAPCard::SlotShowData> data;
    // Time is cut down to whole units: 5400 seconds are 1.5 hours and read "1 hours". Under a
    // minute or past the end it reads "soon". A null in opens skips the button, while an empty
    // string means it is pressed and must open nothing.
    const char *time, *count, *opens;
  } cases[] = {{Gift(3 * day + 5), "3 days", "20", nullptr},
               {Gift(5400), "1 hours", "20", nullptr},
               {Gift(90), "1 minutes", "20", nullptr},
               {Gift(30), "soon", "20", nullptr},
               {Gift(-3 * day), "soon", "20", nullptr},
               {Gift(30, 0), "soon", "", nullptr},
               {Held(20), "for ever", "3", "KxGamePopup_ItemSelect"},
               {Held(21), "for ever", "3", "KxGamePopup_ItemUse"},
               {Held(22), "for ever", "3", "notice 21019"},
               {Held(99), "for ever", "", ""}};
  for (const auto& c : cases) {
    card->SetCardData(c.data);
    app.Step();
    EXPECT_EQ(app.TextOf("MailExpireTime"), c.time);
    const Object* panel = app.At("sSlotItemCard")->Find("Card_Panel", Search::All);
    // The panel is searched among inactive objects as well, because it is hidden when there is no
    // count to show.
    EXPECT_EQ(panel->Active() ? app.TextOf("cardCount") : "", c.count) << c.time;
    if (!c.opens) continue;
    card->OnClickTakeButton();
    EXPECT_EQ(app.Take(), c.opens);
  }
  card->SetCardData(nullptr);
  EXPECT_FALSE(card->object->Find("MailPanel", Search::All)->Active());
}
