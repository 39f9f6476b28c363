#include "collection/library/WorkTitle.h"

#include <algorithm>

#include "core/Global.h"
#include "masterdata/enums/WorkKind.h"

// Works of one kaiju each. Before them come those that became a series.
static constexpr const char* s_SoloTitles[] = {
    "ドクヌマドの沼",         "ユキガブリの冬",       "ハガネカブトの工場",     "トビウオールの海峡", "ライデンダイコの祭り",
    "ネンドロッコの窯",       "クモリガサの梅雨",     "ヤミフカシの停電",       "ヒダネコンの灯",     "ミナモヅキの湖",
    "テッサビオの線路",       "オオアゴスの入り江",   "ホタルビガの谷",         "フブキヅノの峠",     "シビレクラゲルの夏休み",
    "キノコノオキナの昔話",   "ユウヤケドンの帰り道", "ゲンショノオウの目ざめ", "テンクウリュウの雲", "ソコナシヌシの穴",
    "ウツロノトバリの向こう", "アサナギノヌシの浜",   "トキツムギの糸",         "ハシラオニの回廊",   "カイロウズの迷い道",
    "キザハシラの百段",       "トビラモリの鍵",       "イタダキヌシの頂",       "トウギノカミの土俵", "コブシゴンの初げいこ",
    "ヒレマルオの水たまり",   "ハネトビコの追い風",   "イシコログの坂道",       "ヒノコロガのたき火", "シズクモリの雨やどり",
    "ピリデンゴの静電気",     "ユキダマラの雪合戦",   "ヒカリバネの窓辺",
};
static_assert(std::tuple_size_v<decltype(Global::s_SeriesName)> + std::size(s_SoloTitles) == static_cast<size_t>(WorkKind::Num));

const char* WorkTitle(WorkKind work) {
    if (work <= WorkKind::None || work >= WorkKind::Num) return "";
    auto i = static_cast<size_t>(Idx(work)), series = Global::s_SeriesName.size();
    return i < series ? Global::s_SeriesName[i] : s_SoloTitles[i - series];
}
std::string WorkLogoPath(WorkKind work) {
    auto number = std::to_string(Idx(work));
    return "UI/Common/Icon/Icon_Title/Materials/img_ui_IconTitle/img_ui_IconTitle_" +
           std::string(3 - std::min<size_t>(3, number.size()), '0') + number;
}
