#pragma once

#include <cstdint>
#include <string>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Button;
class Fields;
class HeroFilter;
class HeroItemList;
class Image;
class Object;
class Text;
struct HeroShowData;
struct Packet;

/// All of the player's heroes: to look at, sell and lock, and the way to book, storage and requests.
class KxGameScreen_HeroList : public RvController {
 public:
  enum class Mode : std::int32_t { Browse, Sale, Lock };

  Mode StatusChoice() const { return statusChoice; }  // uncalled
  void StatusChoice(Mode mode);
  void CheckClickHeroSlot(const Ptr<HeroShowData>& heroData, std::int32_t nOpenTabNo);

  /// The payload may be true: it slides in with a sound.
  void OnSet(const Value& data) override;
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void MakeHeroList();
  void ShowCardKind();
  void UpdateStatus();
  void ShowLocks();
  void CallbackReload();
  void CalcSellCount();
  void CalcLockCount();
  bool CheckDisableHandler(const Ptr<HeroShowData>& hero) const;
  bool IsPassedOverByTutorial(const HeroShowData& hero) const;
  void TapToLock(const HeroShowData& hero);
  static void OpenBook(std::int32_t tab);
  void HandleEventManagerCheckHeroReached(std::int32_t id, const Value::List&);
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nErrorCode,
                                             const Value::List& listParams);
  void HandleEventManagerCheckTutorial(const std::string& sceneName);

  void OnClickSellButtonHandler();
  void OnClickLockButtonHandler();
  void OnClickSellCancelHandler() { StatusChoice(Mode::Browse); }
  void OnClickAcquestButtonHandler();
  void OnStorageButton();
  void OnBookButton() { OpenBook(0); }
  void OnCollectionButton() { OpenBook(1); }
  void OnRequestButton();
  void OnTrainningButton();
  void OnButton_GradeUp();
  void OnButton_HeroCardRune();
  void OnClickRuneSlot(const Value& hero);  // of a card that shows runes

  Ref<HeroItemList> heroItemList;
  Ref<HeroFilter> heroFilter;
  Ref<Text> AcquestCount, SellCount, SellMoney;
  Ref<Button> acquestButton;
  Ref<Object> Right_Panel, Left_Panel, Sell_Panel, Lock_Panel;
  Ref<Object> heroCardRune_ItemRow1, heroCardRune_ItemRow2;  // with plain cards, and with those that show runes
  Ref<Image> heroCardRune_BtnImage1, heroCardRune_BtnImage2;
  float heroCardWidth = 96, runeCardWidth = 96;
  Mode statusChoice = Mode::Browse;
  bool isHeroCardRune = false, isShowHeroList = false;
};

/// A screen without content, which only shortcuts lead to.
class KxGameHeroList : public RvController {
 public:
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void OnButtonX() { CloseThis(); }
};
