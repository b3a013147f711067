#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "ui/stack/ScreenMenu.h"

class Image;
class SlotBannerCard;
class Slider;
class SoundObject;
class Text;
class bl_ToolTipItem;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// The bar above all screens of the lobby: the player, points and currencies, ways to other screens, banners. It stands
/// as long as the player is signed in, and arranges itself for each screen that comes up (DataGameUI_SceneMenu). Points
/// that come back with time do so here between two answers of the server. It also plays the music of the screens.
class KxGameLobbyMenu : public ScreenMenu {
 public:
  /// A currency. A new value is counted up to within a second.
  struct TopMenu {
    Ref<Object> Panel;
    Ref<Image> Icon;
    Ref<Text> Amount;
    std::int32_t nCurCount = steps;  // of the count that runs
    std::int32_t nValue = 0;         // on display
    std::int32_t nAdd = 0;
    double dt = 0;  // real time of the next step

    static constexpr std::int32_t steps = 20;
    static constexpr double stepSeconds = 0.05;
    void Draw(std::int32_t target);
    bool StartCount(std::int32_t target);  // false: nothing changes
    void Describe(Fields& f);
  };

  void StartMenu() override;  // a player has signed in
  void ShowMenu() override;
  void HideMenu() override;
  bool HasStarted() const { return _menuStarted; }  // uncalled
  void ShowBanner();
  void HideBanner() override;
  void SetMenuName(const std::string& name) override;
  /// A screen's own music, or a track by its name; the empty name is the track played last. Its name; empty: none.
  std::string Audio_PlayMusic(const std::string& screenName, Object* cameraTrans = nullptr) override;
  void Audio_Destroy() override;
  void UpdateProperty();

  // --- Buttons
  void OnClickBackScreen();
  void OnClick_TopMenu_Shop(std::int32_t ShopType);
  void OnClick_SpiritStone();
  void OnButton_Setting();
  void OnButton_Friend();
  void OnButton_Chat();
  void OnButton_Mail();
  void OnButton_Home();
  void OnButtonUserInfo();

  // --- Banners
  void SetBanner();
  void UpdateBanner();

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnApplicationPause(bool paused) override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  void _ActiveMenu(bool isActive);
  bool CheckActiveMenu() const;
  bool IsOpen() const;  // the stage that opens the shops is cleared; else a toast says so

  void UpdateTickets();
  void DrawPlayer();  // name, guild and leading hero
  void DrawExperience();
  void DrawCounters();
  void DrawDebug();
  Routine ShowMemory();

  void HandleEventManagerCheckPointUpdate(std::int32_t id, const std::vector<Value>& params);
  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t result,
                                             const std::vector<Value>& params);
  void HandleEventManagerChangeLanguage(const std::string& language, const std::vector<Value>& params);
  void HandleEventManagerCheckGameMenuUpdate(const std::string& screenName, const std::vector<Value>& params);

  void FollowPointer();
  void EndSwipe();
  void MoveBannerTo(float x);
  float NextBanner() const;
  void DrawBannerDots();

  std::vector<Ref<Object>> listMenuPanel;
  bool _menuStarted = false, _showMenu = false, _showDebug = false, isFindObjects = false;

  Ref<Object> _MenuExp, _MenuAP, _MenuAPTime, _MenuArenaTicket, _MenuArenaTicketTime, _MenuBossRaidTicket;
  Ref<Object> _MenuLobby, _MenuScene, _BarShade;
  Ref<Slider> _levelSlider;
  Ref<bl_ToolTipItem> _levelTooltip;
  Ref<Object> _ButtonOption, _ButtonFriend, _ButtonMail, _ButtonChat, _ButtonHome, _ButtonBack;
  Ref<Image> _menuScreenBG;
  Ref<Object> _Canvas_BG, _menuChatMsg;
  TopMenu m_TopMenu_Crystal, m_TopMenu_Silver, m_TopMenu_FriendPoint, m_TopMenu_HonorPoint, m_TopMenu_GuildPoint,
      m_TopMenu_SpiritStone, m_TopMenu_CostumeCoin;
  struct Counter;
  static const Counter counters[];

  std::int32_t nLastActiveTime = 0;  // server time of the pause; 0: none
  Ref<SoundObject> objAudioMusic;
  Ref<Object> objAudioLoopMaxSize, OldMusicTrans, solidCamera;

  Ref<Text> _fpsText, _memoryText, _versionText;
  std::string strBundleVersion;
  bool prevOrientation = false;  // upright
  int _fps = 0;
  double _elpased = 0;  // game time of the last sample

  std::string menuScreenName;
  Ref<Object> m_BannerPanel, m_BannerContent, m_BannerDotPanel, m_SlotBannerCard, m_BannerDotImage;
  std::vector<Ref<Object>> m_BannerDot;
  std::int32_t BANNER_WIDTH = 0;
  double bannerTime = 0;  // real time at which it moves on
  Vec2 firstFingerPosition, lastFingerPosition;
  float angle = 0, swipeDistanceX = 0, swipeDistanceY = 0, SWIPE_DISTANCE_X_CONST = 60, SWIPE_DISTANCE_Y_CONST = 150;
  int touchFingerId = -1;
};

/// Where a strip of pages stands after a swipe. Pages lie at 0, -width, -2 width … ; `extent` is how far it can go.
namespace BannerStrip {
struct Swipe {
  float angle = 0;  // degrees: 0 up, 90 right
  float distanceX = 0, distanceY = 0, leastX = 60, leastY = 150;
};
float Next(float x, std::int32_t width, float extent);
/// False: the strip stays, and so does its timer.
bool After(const Swipe& swipe, std::int32_t width, float extent, float& x);
std::int32_t PageAt(float x, std::int32_t width);
}  // namespace BannerStrip
