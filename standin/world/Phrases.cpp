/*
 * Puts stock texts of the server and its made-up players into the language set in the player's
 * options. One table holds each phrase in five languages; InPlayersLanguage finds a text there by
 * exact match in any of them and answers with the same phrase in the player's column.
 * FollowPlayersLanguage runs stored mails, guild texts and hero comments through that lookup and
 * writes the results back into the account's records. As a phrase is recognised in all five
 * languages, this can be repeated after each change of language.
 */
#include "standin/world/Phrases.h"

#include <algorithm>
#include <array>

#include "engine/device/Device.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/records/HeroStats.h"
#include "net/records/Mail.h"
#include "standin/Account.h"

namespace {
// The place of a language here is its column in the table below, so both must keep the same order.
// English must stay first, as column 0 also serves a language that isn't listed.
constexpr std::array phraseLanguages = {SystemLanguage::English, SystemLanguage::Korean, SystemLanguage::Japanese,
                                        SystemLanguage::ChineseSimplified, SystemLanguage::ChineseTraditional};
// The wording is itself the key: after a row is reworded, texts stored in the old wording match
// nothing and stay as they were. No text may stand in two rows, else the upper one answers for
// both. A row with fewer than five texts still compiles and leaves its last columns empty. A
// phrase with {0} is found only before the number is filled in; "For place 3 in the snowball
// fight." matches no row.
constexpr std::string_view phrases[][phraseLanguages.size()] = {
    {"Guest", "게스트", "ゲスト", "游客", "訪客"},  // a new player's name
    // Mails of the game
    {"A welcome gift for the road ahead.", "앞으로의 여정을 위한 환영 선물입니다.",
     "これからの旅に役立つ歓迎の贈り物です。", "为今后旅途准备的见面礼。", "為今後旅途準備的見面禮。"},
    {"Your gift of the day.", "오늘의 선물입니다.", "本日の贈り物です。", "今日的礼物。", "今日的禮物。"},
    {"For coming day after day.", "연속 접속 보상입니다.", "連続ログインの報酬です。", "连续登录的奖励。",
     "連續登入的獎勵。"},
    {"Welcome back!", "돌아오신 것을 환영합니다!", "おかえりなさい！", "欢迎回来！", "歡迎回來！"},
    {"A gift of the festival.", "축제 선물입니다.", "お祭りの贈り物です。", "庆典的礼物。", "慶典的禮物。"},
    {"For your promoted hero.", "영웅 승급 보상입니다.", "英雄の進化を祝う報酬です。", "英雄升星的奖励。",
     "英雄升星的獎勵。"},
    {"For today's event.", "오늘의 이벤트 보상입니다.", "本日のイベント報酬です。", "今日活动的奖励。",
     "今日活動的獎勵。"},
    {"For your coupon.", "쿠폰 보상입니다.", "クーポンの報酬です。", "兑换码的奖励。", "兌換碼的獎勵。"},
    {"A daily gift from your monthly offer.", "월정액 상품의 일일 지급분입니다.", "月間パックの毎日のお届け分です。",
     "月卡每日奖励。", "月卡的每日獎勵。"},
    {"A daily gift from your package.", "패키지의 일일 지급분입니다.", "パックの毎日のお届け分です。", "礼包每日奖励。",
     "禮包的每日獎勵。"},
    {"Left for you in the last season's pass.", "지난 시즌 패스에서 받지 않은 보상입니다.",
     "前シーズンのパスで受け取っていない報酬です。", "上赛季通行证中未领取的奖励。", "上賽季通行證中未領取的獎勵。"},
    {"Earned in an event that is over.", "종료된 이벤트에서 받지 않은 보상입니다.",
     "終了したイベントで受け取っていない報酬です。", "已结束的活动中未领取的奖励。", "已結束的活動中未領取的獎勵。"},
    {"For a season of the hard tower.", "어려운 탑 시즌 보상입니다.", "試練の塔のシーズン報酬です。",
     "困难高塔的赛季奖励。", "困難高塔的賽季獎勵。"},
    {"Left for you on the floors of the hard tower.", "어려운 탑의 층에서 받지 않은 보상입니다.",
     "試練の塔の階で受け取っていない報酬です。", "困难高塔各层未领取的奖励。", "困難高塔各層未領取的獎勵。"},
    {"The rest of your reward.", "남은 보상입니다.", "報酬の残りです。", "剩余的奖励。", "剩餘的獎勵。"},
    {"For place {0} in the snowball fight.", "눈싸움 {0}위 보상입니다.", "雪合戦{0}位の報酬です。",
     "打雪仗第{0}名的奖励。", "打雪仗第{0}名的獎勵。"},
    {"For the rift that you found.", "발견한 균열의 보상입니다.", "発見した裂け目の報酬です。", "你发现的裂隙的奖励。",
     "你發現的裂隙的獎勵。"},
    {"For your guild's rift.", "길드 균열의 보상입니다.", "ギルドの裂け目の報酬です。", "公会裂隙的奖励。",
     "公會裂隙的獎勵。"},
    {"For your guild's war.", "길드전 보상입니다.", "ギルド戦の報酬です。", "公会战的奖励。", "公會戰的獎勵。"},
    // Friends and the chat
    {"With best wishes for the road.", "여정에 행운이 함께하길!", "よい旅になりますように。", "祝你一路顺风。",
     "祝你一路順風。"},
    {"Thanks for lending me your hero yesterday. That boss never stood a chance!",
     "어제 영웅 빌려줘서 고마워요. 보스가 꼼짝도 못 했어요!",
     "昨日は英雄を貸してくれてありがとう。ボスも相手になりませんでした！", "谢谢你昨天借我英雄，那个首领毫无还手之力！",
     "謝謝你昨天借我英雄，那個首領毫無還手之力！"},
    {"Thanks for writing! I'm on the road right now, see you in the arena.",
     "편지 고마워요! 지금은 모험 중이니 투기장에서 만나요.",
     "お便りありがとう！今は旅の途中なので、闘技場で会いましょう。", "谢谢来信！我正在赶路，竞技场见。",
     "謝謝來信！我正在趕路，競技場見。"},
    {"Good to hear from you! Which heroes do you take along?", "반가워요! 요즘 어떤 영웅들과 다니세요?",
     "お便りうれしいです！最近はどの英雄と旅をしていますか？", "很高兴收到你的信！你平时带哪些英雄？",
     "很高興收到你的信！你平時帶哪些英雄？"},
    {"Good question. I'd level the runes first.", "좋은 질문이네요. 저라면 룬부터 강화할래요.",
     "いい質問。まずはルーンの強化かな。", "问得好。我会先强化符文。", "問得好。我會先強化符文。"},
    {"Try the tower, it pays well.", "탑에 가 보세요. 보상이 좋아요.", "塔に挑むといいよ。報酬がおいしい。",
     "去爬高塔吧，奖励很不错。", "去爬高塔吧，獎勵很不錯。"},
    {"No idea, I only started last week.", "잘 모르겠어요. 지난주에 시작했거든요.",
     "わからないなあ、先週始めたばかりで。", "不清楚，我上周才开始玩。", "不清楚，我上週才開始玩。"},
    {"Bring a healer, that always helps.", "힐러를 데려가면 늘 도움이 돼요.", "回復役を連れて行くと安心だよ。",
     "带个治疗，准没错。", "帶個補師，準沒錯。"},
    // Guilds
    {"Everybody is welcome under our branches.", "우리 나무 그늘 아래 누구나 환영합니다.",
     "私たちの木陰へ、どなたでもどうぞ。", "我们的树荫下欢迎每一个人。", "我們的樹蔭下歡迎每一個人。"},
    {"We play late. Tell us a little about yourself.", "늦은 밤에 활동해요. 간단히 소개해 주세요.",
     "深夜に活動中。ひとこと自己紹介をどうぞ。", "我们常在深夜上线，请简单介绍自己。",
     "我們常在深夜上線，請簡單介紹自己。"},
    {"Small, friendly and in no hurry.", "작고 화목하고 느긋한 길드입니다.", "少人数で仲良く、のんびりと。",
     "人少、和气、不着急。", "人少、和氣、不著急。"},
    {"Wars every day! Bring your best defence.", "매일 길드전! 최고의 방어 팀을 준비하세요.",
     "毎日ギルド戦！最強の防衛で来てください。", "天天公会战！带上你最强的防守。", "天天公會戰！帶上你最強的防守。"},
    {"We read the rules so that you needn't.", "규칙은 저희가 대신 읽어 드립니다.", "ルールは私たちが読んでおきます。",
     "规则我们替你读好了。", "規則我們替你讀好了。"},
    {"Full for now, sorry.", "지금은 정원이 찼어요. 죄송합니다.", "ただいま満員です。ごめんなさい。",
     "目前已满员，抱歉。", "目前已額滿，抱歉。"},
    {"We hunt together.", "우리는 함께 사냥한다.", "狩りは群れで。", "我们结伴狩猎。", "我們結伴狩獵。"},
    {"Beginners wanted, patience guaranteed.", "초보 환영, 친절히 알려 드립니다.", "初心者歓迎、気長に教えます。",
     "欢迎新手，保证耐心。", "歡迎新手，保證耐心。"},
    {"Donate what you can spare, and see you in the dungeon!", "여유가 되는 만큼 기부하고, 던전에서 만나요!",
     "無理のない範囲で寄付を。ダンジョンで会いましょう！", "量力捐献，我们地下城见！", "量力捐獻，我們地下城見！"},
    // Comments on heroes
    {"Carried me through the Deepwood. Give speed first, the rest follows.",
     "덕분에 깊은숲을 넘었어요. 속도부터 올리면 나머지는 따라옵니다.",
     "深き森はこの英雄のおかげで突破。まず速度を上げれば、あとは何とかなる。",
     "靠这位英雄打通了幽深林。先堆速度，其余自然跟上。", "靠這位英雄打通了幽深林。先堆速度，其餘自然跟上。"},
    {"Plain until awakened. After that I never left the gate without this one, and the skills are worth every fairy "
     "that you can spare.",
     "각성 전에는 평범해요. 각성한 뒤로는 늘 데리고 다니고, 스킬에는 요정을 있는 대로 써도 아깝지 않아요.",
     "覚醒までは平凡。覚醒してからは毎回連れて行っています。スキルには妖精をあるだけ使う価値あり。",
     "觉醒前平平无奇，觉醒后每次出门都带着。多余的妖精全喂给技能，绝对值！",
     "覺醒前平平無奇，覺醒後每次出門都帶著。多餘的妖精全餵給技能，超值！"},
    {"Give this one six good runes before you judge.", "좋은 룬 여섯 개를 끼워 보고 나서 평가하세요.",
     "評価するのは、良いルーンを六つ揃えてから。", "先配齐六个好符文，再下结论。", "先配齊六個好符文，再下結論。"},
    {"Better in the arena than people think.", "투기장에서는 생각보다 좋아요.", "闘技場では意外と強い。",
     "在竞技场比大家想的要强。", "在競技場比大家想的要強。"},
    {"Three copies in a week and still no regrets.", "일주일에 셋이나 뽑았지만 후회는 없어요.",
     "一週間で三体目。それでも後悔はなし。", "一周抽到三个，还是不后悔。", "一週抽到三個，還是不後悔。"},
};

void FollowInGuild(const Account& account, GuildData& guild) {
  guild.Message = World::InPlayersLanguage(account, guild.Message);
  guild.sGuildNotice = World::InPlayersLanguage(account, guild.sGuildNotice);
  // A guild led by a made-up player moves to the player's language along with its texts, while one
  // that he leads himself keeps the language it has. Without a serial above 0 the record stands
  // for no guild, and its language is left alone.
  if (guild.GuildSN > 0 && guild.GuildMasterCSN != Account::character) guild.Language = account.sOptionData->Language;
}
}  // namespace

std::string World::InPlayersLanguage(const Account& account, std::string_view text) {
  // Japanese is found at index 2, so "Welcome back!", in whichever of the five languages it comes
  // in, is answered from column 2. A language outside the list gives end() and thereby column 0.
  const auto language = std::ranges::find(phraseLanguages, static_cast<SystemLanguage>(account.sOptionData->Language));
  const auto column = language == phraseLanguages.end() ? 0 : language - phraseLanguages.begin();
  // Only whole texts are compared: a phrase within a longer text, or with other punctuation, isn't
  // recognised. The returned string owns its characters, so a caller may assign it to the very
  // string that he passed in.
  for (const auto& phrase : phrases)
    if (std::ranges::count(phrase, text) > 0) return std::string(phrase[column]);
  return std::string(text);
}

// Has to run after the new language is in the account's options, since the lookup reads it from
// there. A second run without a change alters nothing, because each phrase is then replaced by
// itself.
void World::FollowPlayersLanguage(Account& account) {
  for (const Ptr<MailData>& mail : account.lMailDatas->Datas) mail->Context = InPlayersLanguage(account, mail->Context);
  FollowInGuild(account, *account.sGuildData);
  for (auto* guilds : {&account.mRecommendGuildData, &account.mJoinStatusGuildData, &account.mInviteStatusGuildData})
    for (const auto& [serial, guild] : (*guilds)->Datas) FollowInGuild(account, *guild);
  for (const auto& [hero, messages] : account.heroMessages)
    for (const auto& [serial, message] : messages->Datas) {
      // The player's own comments are passed over: one that happens to read like a phrase would
      // otherwise be translated, and its language code would no longer tell what he wrote in.
      if (message->nCSN == Account::character) continue;
      message->sContents = InPlayersLanguage(account, message->sContents);
      message->nLanguageCode = account.sOptionData->Language;
    }
}
