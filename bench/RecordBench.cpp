// Packing and unpacking a server's answer, beside the adaptors of msgpack-cxx itself, and reading master data.
#include <benchmark/benchmark.h>

#include <msgpack.hpp>

#include "engine/Fields.h"
#include "engine/TextTable.h"

namespace {

struct Skill {
    u64 user_skill_id = 0, skill_type = 0, variable_id = 0, slot_no = 0;
    s32 level = 0;
    FIELDS(user_skill_id, skill_type, variable_id, slot_no, level)
    MSGPACK_DEFINE_MAP(user_skill_id, skill_type, variable_id, slot_no, level)
};
struct Chara {
    u64 user_chara_id = 0, chara_param_id = 0;
    std::string name;
    u64 exp = 0;
    s32 rarity = 0, level = 0;
    u64 is_lock = 0, is_favorite = 0, is_support = 0;
    std::vector<Skill> skill_list;
    FIELDS(user_chara_id, chara_param_id, name, exp, rarity, level, is_lock, is_favorite, is_support, skill_list)
    MSGPACK_DEFINE_MAP(user_chara_id, chara_param_id, name, exp, rarity, level, is_lock, is_favorite, is_support, skill_list)
};
struct Answer {
    std::string result_code;
    u64 server_time = 0;
    std::vector<Chara> chara_list;
    FIELDS(result_code, server_time, chara_list)
    MSGPACK_DEFINE_MAP(result_code, server_time, chara_list)
};

Answer MakeAnswer(s64 count) {
    Answer a{"N0000", 20180704120000, {}};
    for (u64 i = 0; i < static_cast<u64>(count); ++i) {
        Chara c{9000000000 + i, 10000 + i, "A name of the player's", i * 1000, 3, 40, 0, 1, 0, {}};
        for (u64 slot = 1; slot <= 4; ++slot) c.skill_list.push_back({i * 10 + slot, 1, 5000 + slot, slot, 7});
        a.chara_list.push_back(std::move(c));
    }
    return a;
}

void Pack(benchmark::State& state) {
    Answer a = MakeAnswer(state.range(0));
    for (auto _ : state) benchmark::DoNotOptimize(engine::PackRecord(a));
}
void Pack_Adaptors(benchmark::State& state) {
    Answer a = MakeAnswer(state.range(0));
    for (auto _ : state) {
        msgpack::sbuffer bytes;
        msgpack::pack(bytes, a);
        benchmark::DoNotOptimize(bytes.data());
    }
}
void Unpack(benchmark::State& state) {
    std::string body = engine::PackRecord(MakeAnswer(state.range(0)));
    for (auto _ : state) {
        Answer a;
        if (!engine::UnpackRecord(body, a)) state.SkipWithError("does not unpack");
        benchmark::DoNotOptimize(a);
    }
}
void Unpack_Adaptors(benchmark::State& state) {
    std::string body = engine::PackRecord(MakeAnswer(state.range(0)));
    for (auto _ : state) {
        Answer a;
        msgpack::unpack(body.data(), body.size()).get().convert(a);
        benchmark::DoNotOptimize(a);
    }
}
BENCHMARK(Pack)->Arg(0)->Arg(10)->Arg(1000);
BENCHMARK(Pack_Adaptors)->Arg(0)->Arg(10)->Arg(1000);
BENCHMARK(Unpack)->Arg(0)->Arg(10)->Arg(1000);
BENCHMARK(Unpack_Adaptors)->Arg(0)->Arg(10)->Arg(1000);

ENUM(Kind, None, Plain, Forest, Mountain, Sea, City, Ruin, Space);

struct Small {  // 12 fields
    u64 id = 0, owner = 0;
    std::string name, path;
    s32 value1 = 0, value2 = 0, value3 = 0, value4 = 0, value5 = 0;
    Kind kind = Kind::None;
    float rate = 0;
    bool on = false;
    FIELDS(id, owner, name, path, value1, value2, value3, value4, value5, kind, rate, on)
};
struct Large {  // 60 fields
    u64 id0, id1, id2, id3, id4, id5, id6, id7, id8, id9, id10, id11, id12, id13, id14, id15, id16, id17, id18, id19;
    s32 value0, value1, value2, value3, value4, value5, value6, value7, value8, value9, value10, value11, value12, value13, value14,
        value15, value16, value17, value18, value19, value20, value21, value22, value23;
    std::string text0, text1, text2, text3, text4, text5, text6, text7;
    std::vector<u64> list0, list1;
    Kind kind0, kind1, kind2;
    float rate0, rate1, rate2;
    FIELDS(id0, id1, id2, id3, id4, id5, id6, id7, id8, id9, id10, id11, id12, id13, id14, id15, id16, id17, id18, id19, value0, value1,
           value2, value3, value4, value5, value6, value7, value8, value9, value10, value11, value12, value13, value14, value15, value16,
           value17, value18, value19, value20, value21, value22, value23, text0, text1, text2, text3, text4, text5, text6, text7, list0,
           list1, kind0, kind1, kind2, rate0, rate1, rate2)
};

template <class T>
std::string Table(int count) {
    std::string text = engine::FormatTableHead(engine::RecordOf<T>());
    for (int i = 0; i < count; ++i) {
        for (auto& field : engine::RecordOf<T>().fields) {
            auto starts = [&](std::string_view with) { return field.name.starts_with(with); };
            text += starts("id") || starts("owner") ? std::to_string(10000000 + i)
                    : starts("value")               ? std::to_string(i % 1000 - 100)
                    : starts("list")                ? "101|205|0|0|0|0"
                    : starts("kind")                ? "Mountain"
                    : starts("rate")                ? "0.25"
                    : starts("on")                  ? "true"
                                                    : "怪獣の名前、長い説明";
            text += &field == &engine::RecordOf<T>().fields.back() ? '\n' : '\t';
        }
    }
    return text;
}

void ReadMasterData(benchmark::State& state) {
    std::string small = Table<Small>(50000), large = Table<Large>(10000);
    for (auto _ : state) {
        std::vector<Small> smallRows;
        std::vector<Large> largeRows;
        std::vector<std::string> errors;
        if (!engine::ReadTable(small, "small", smallRows, errors)) state.SkipWithError(errors[0].c_str());
        if (!engine::ReadTable(large, "large", largeRows, errors)) state.SkipWithError(errors[0].c_str());
    }
}
BENCHMARK(ReadMasterData)->Unit(benchmark::kMillisecond);

}  // namespace
