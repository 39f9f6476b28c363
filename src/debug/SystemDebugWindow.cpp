// The device's state: frame rate and memory, what the client remembers of resources and consent, and how long packing a request
// takes.
#include <chrono>

#include "assets/DownloadCache.h"
#include "debug/MemoryDrawer.h"
#include "debug/Screen.h"
#include "engine/Clock.h"
#include "engine/Convert.h"
#include "engine/TextUtil.h"
#include "net/GameNetworkMgr.h"
#include "net/WebRequest.h"
#include "player/localsave/LocalSave.h"

using engine::Time;
using Network::WebRequest::MapPack;

// How much comes through in half a second of the display's time.
struct FpsDrawer {
    std::string text;
    void OnFrame() {
        ++cnt;
        if ((deltaTime += Time::UnscaledDeltaTime()) < 0.5f) return;
        int target = Time::TargetFrameRate();
        text = Str(Test::OneDecimal(static_cast<float>(cnt) / deltaTime), "/", target > 100 || target < 0 ? "∞" : std::to_string(target),
                   " fps");
        cnt = 0;
        deltaTime = 0;
    }

private:
    int cnt = 0;
    float deltaTime = 0;
};

// A record's fields with their values, one a line; what a field holds itself follows below its name.
template <class T>
std::string DebugClassElement(T& value);

struct FieldDump {
    std::string text;
    template <class... F>
    void operator()(std::string_view names, F&... fields) {
        auto name = engine::Split(names, ',');
        size_t i = 0;
        (Add(engine::Trim(name[i++]), fields), ...);
    }

private:
    template <class F>
    void Add(const std::string& name, F& field) {
        if constexpr (engine::DescribedRecord<F>) text += Str(name, ":\n", DebugClassElement(field));
        else text += Str(name, ":", field, "\n");
    }
    template <class E>
    void Add(const std::string& name, std::vector<E>& list) {
        for (size_t k = 0; k < list.size(); ++k) text += Str(name, ":", k, "\n", DebugClassElement(list[k]), "\n");
    }
};
template <class T>
std::string DebugClassElement(T& value) {
    if constexpr (engine::DescribedRecord<T>) {
        FieldDump dump;
        value.DescribeFields(dump);
        return dump.text;
    } else {
        return Str(value);
    }
}

class SystemDebugWindow : public Test::Screen {
    COMPONENT(SystemDebugWindow, Test::Screen)
    void OnFrame() override {
        m_Fps.OnFrame();
        Screen::OnFrame();
    }

private:
    struct TestDataSize {
        std::string text;
        FIELDS(text)
    };
    struct TestA {
        std::string m_StringA;
        s32 m_IntA = 0;
        FIELDS(m_StringA, m_IntA)
    };
    struct TestB {
        s32 m_IntB = 0;
        std::string m_StringB;
        FIELDS(m_IntB, m_StringB)
    };
    struct TestC {
        std::vector<std::string> m_StirngC;
        TestA m_TestA;
        TestB m_TestB;
        FIELDS(m_StirngC, m_TestA, m_TestB)
    };

    Lines Preview() override {
        Lines lines = {m_Fps.text, m_Memory.Text()};
        lines.insert(lines.end(), m_Result.begin(), m_Result.end());
        return lines;
    }
    Rows MainRows() override {
        auto* save = LocalSave::I();
        DateTime date;
        bool isStored = GameNetworkMgr::TryParseDateTime(save->GetResourceUpdateDate(), date);
        Rows rows = {Field("リソース更新日（20260401）", isStored ? Str(date.Year(), "/", date.Month(), "/", date.Day()) : "なし",
                           [this](auto& text) { OnChangeResourceUpdateDate(text); })};
        if (isStored) rows.push_back({"リソース更新日を消す", [save] { save->DeleteResourceUpdateDate(); }});
        rows.push_back(Field("キャッシュの期限（秒）", std::to_string(DownloadCache::ExpirationDelay()), [](auto& text) {
            if (auto seconds = ParseNumber<u32>(text)) DownloadCache::ExpirationDelay(*seconds);
        }));
        if (save->IsOfflineModePermission())
            rows.push_back({"オフラインモードの同意を消す", [save] { save->Delete(LocalSave::Item::OfflineModePermission, true); }});
        rows.push_back({"通信パックの中身", [this] { TestPack(); }});
        rows.push_back({"通信パックの計測（10MB）", [this] { TestSize(); }});
        return rows;
    }
    void OnChangeResourceUpdateDate(const std::string& day) {
        u64 number = ParseNumber<u32>(day).value_or(0) * u64{1'000'000};
        DateTime date;
        if (GameNetworkMgr::TryParseDateTime(number, date)) LocalSave::I()->SaveResourceUpdateDate(number);
        else Fail("there is no such day: " + day);
    }
    void TestPack() {
        TestC record{{"TestC_class_1", "TestC_class_2"}, {"TestA_class", 10}, {200, "TestB_class"}};
        Text packed = MapPack::Pack(record.m_TestA);
        if (packed.IsNone()) return Fail("the packer has failed");
        m_Result = engine::Split(Str(DebugClassElement(record), "test:", packed), '\n');
        for (auto& line : m_Result) Log::Info(line);
        auto unpacked = MapPack::Unpack<TestA>(packed.Value());
        if (!unpacked || unpacked->m_StringA != record.m_TestA.m_StringA) Fail("what comes back is not what was packed");
    }
    void TestSize() {
        constexpr size_t MegaBytes = 10;
        TestDataSize record{std::string(MegaBytes * 1048576, 'A')};
        m_Result.clear();
        auto measure = [&](const char* what, auto&& act) {
            auto begun = std::chrono::steady_clock::now();
            act();
            std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - begun;
            m_Result.push_back(Str(MegaBytes, "MB ", what, ":", seconds.count(), " s"));
            Log::Info(m_Result.back());
        };
        Text packed;
        Shared<TestDataSize> unpacked;
        measure("pack", [&] { packed = MapPack::Pack(record); });
        if (packed.IsNone()) return Fail("the packer has failed");
        measure("unpack", [&] { unpacked = MapPack::Unpack<TestDataSize>(packed.Value()); });
        if (!unpacked || unpacked->text != record.text) Fail("what comes back is not what was packed");
    }

    FpsDrawer m_Fps;
    MemoryDrawer m_Memory;
    Lines m_Result;
};
DESCRIBE(SystemDebugWindow) {}
