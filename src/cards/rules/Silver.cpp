#include "cards/rules/Silver.h"

#include "data/resources/ResManagerMessage.h"
#include "net/records/Account.h"
#include "net/requests/ShopList.h"
#include "net/session/UserData.h"
#include "ui/overlays/Confirm.h"
#include "ui/stack/Screens.h"

bool Silver::Check(std::int64_t price) {
  if (NetworkModule::UserData::myUserInfo->MyPoint_Silver() >= price) return true;
  OfferShop();
  return false;
}

void Silver::OfferShop() {
  constexpr std::int32_t tooLittleSilver = 21185;
  Dialogs::Confirm(ResManagerMessage::GetMsg(tooLittleSilver), [] {
    Screens::CloseAllPopUp();
    Net::Open_ShopList(_tagSHOPTYPE::SILVER);
  });
}
