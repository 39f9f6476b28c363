#include "collection/library/WorkTitle.h"

#include <algorithm>

#include "masterdata/enums/WorkKind.h"

static constexpr const char* s_Titles[] = {
    // by WorkKind
    "",
    "岩山のイワガラド",
    "ホムラギバの島",
    "深海のアビロス",
    "モグラドーン、地上へ",
    "銀の獣ギンガルス",
    "ヴォルガの火口",
    "ボウエイジャの城壁",
    "黒雲のコクドラム",
    "氷原のツララント",
    "メガドグマの都",
    "カゲロードの夏",
    "珊瑚の王サンゴルド",
    "ラボキメラの夜",
    "砂の海のスナギリス",
    "ホシグライの空",
    "ネオンガーグの街",
    "チャイムドンの放課後",
    "コケムスビの森",
    "ゼルドロイド起動",
    "霧の岬のキリフエラ",
    "ソウトウガの双つの塔",
    "コメタの来た日",
    "イチバノスの朝市",
    "アラシドリの渡り",
    "港のサイレンゴ",
    "マグマネルの眠る山",
    "カゲノタイジンの隊商",
    "ヒマワリゴンの丘",
    "クロノムの振り子",
    "ボウヘキザーの門",
    "ニジタマゴンの七日間",
    "アケボノスの夜明け",
    "ドクヌマドの沼",
    "ユキガブリの冬",
    "ハガネカブトの工場",
    "トビウオールの海峡",
    "ライデンダイコの祭り",
    "ネンドロッコの窯",
    "クモリガサの梅雨",
    "ヤミフカシの停電",
    "ヒダネコンの灯",
    "ミナモヅキの湖",
    "テッサビオの線路",
    "オオアゴスの入り江",
    "ホタルビガの谷",
    "フブキヅノの峠",
    "シビレクラゲルの夏休み",
    "キノコノオキナの昔話",
    "ユウヤケドンの帰り道",
    "ゲンショノオウの目ざめ",
    "テンクウリュウの雲",
    "ソコナシヌシの穴",
    "ウツロノトバリの向こう",
    "アサナギノヌシの浜",
    "トキツムギの糸",
    "ハシラオニの回廊",
    "カイロウズの迷い道",
    "キザハシラの百段",
    "トビラモリの鍵",
    "イタダキヌシの頂",
    "トウギノカミの土俵",
    "コブシゴンの初げいこ",
    "ヒレマルオの水たまり",
    "ハネトビコの追い風",
    "イシコログの坂道",
    "ヒノコロガのたき火",
    "シズクモリの雨やどり",
    "ピリデンゴの静電気",
    "ユキダマラの雪合戦",
    "ヒカリバネの窓辺",
};
static_assert(std::size(s_Titles) == static_cast<size_t>(WorkKind::Num));

const char* WorkTitle(WorkKind work) { return work > WorkKind::None && work < WorkKind::Num ? s_Titles[Idx(work)] : ""; }
std::string WorkLogoPath(WorkKind work) {
    auto number = std::to_string(Idx(work));
    return "UI/Common/Icon/Icon_Title/Materials/img_ui_IconTitle/img_ui_IconTitle_" +
           std::string(3 - std::min<size_t>(3, number.size()), '0') + number;
}
