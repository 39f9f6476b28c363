// The device's state: frame rate and memory, what the client remembers of resources and consent, and how long packing a request
// takes.
#include <chrono>

#include "assets/DownloadCache.h"
#include "debug/MemoryDrawer.h"
#include "debug/Screen.h"
#include "engine/Clock.h"
#include "engine/Convert.h"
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
        rows.push_back({"通信パックの計測（10MB）", [this] { TestSize(); }});
        return rows;
    }
    void OnChangeResourceUpdateDate(const std::string& day) {
        u64 number = ParseNumber<u32>(day).value_or(0) * u64{1'000'000};
        DateTime date;
        if (GameNetworkMgr::TryParseDateTime(number, date)) LocalSave::I()->SaveResourceUpdateDate(number);
        else Fail("there is no such day: " + day);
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
