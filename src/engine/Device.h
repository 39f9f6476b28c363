// The phone under the game. There is none: what the game asks is answered from values that the program or a
// test sets, and what it tells the phone is kept to be read. ResetAll sets everything back.
//
//     Device::Reachability(0);                            // a test goes offline
//     EXPECT_EQ(Device::OpenedUrls().back(), "https://...");
//
// The app's own platform code is reached through engine/Native.h.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/Enum.h"
#include "engine/Event.h"
#include "engine/Math.h"
#include "engine/Values.h"

namespace engine {

ENUM(PlatformKind, Other, Android, IPhone);
ENUM(ScreenOrientation, Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, AutoRotation);

// X() reads, X(value) writes, ResetAll brings the first value back.
template <class T>
class DeviceValue {
public:
    explicit DeviceValue(T first = {});
    DeviceValue(const DeviceValue&) = delete;
    const T& operator()() const { return m_Now; }
    void operator()(T v) { m_Now = std::move(v); }

private:
    const T m_First;
    T m_Now;
};

struct LocalNotification {
    s64 delay;  // seconds from its registration
    std::string message, title;
};

class Device {
public:
    // ---- The app
    static inline DeviceValue<PlatformKind> Platform{PlatformKind::Android};
    static inline DeviceValue<std::string> AppVersion{"1.0.0"};
    static inline DeviceValue<std::string> PackageId{"com.example.kaiju"};
    static std::string DeviceId();  // made once for each data folder

    static s64 HeapSize();  // bytes that the program holds

    // The main loop ends when it finds this set.
    static inline DeviceValue<bool> IsQuitRequested;
    static void Quit() { IsQuitRequested(true); }

    // True when the app goes to the background, false when it comes back.
    static inline Event<bool> OnPause;
    static void Pause(bool on) { OnPause.Invoke(on); }

    // ---- The screen, in pixels. Turning it swaps width and height.
    static Vector2 ScreenSize();
    static void ScreenSize(const Vector2& size);  // as it is held now
    static Rect SafeArea();                       // the whole screen unless set
    static void SafeArea(const Rect& area);
    static ScreenOrientation Orientation();  // as the screen stands: never AutoRotation
    static void Orientation(ScreenOrientation o);
    // Where automatic rotation may turn it to.
    static inline DeviceValue<bool> AutorotateToPortrait{true}, AutorotateToPortraitUpsideDown{true};
    static inline DeviceValue<bool> AutorotateToLandscapeLeft{true}, AutorotateToLandscapeRight{true};
    static std::string CaptureScreenPng();  // a valid image; nothing was drawn that could be in it

    // ---- Folders, without a "/" at the end. What the program stores lies in a temporary place until StoreIn names another.
    static std::string DataFolder();   // persistent
    static std::string CacheFolder();  // downloads
    static void StoreIn(const std::string& folder);
    static inline DeviceValue<std::string> ShippedFolder{"content"};  // files that come with the app
    static inline DeviceValue<std::optional<s64>> FreeMegabytes;      // none: the drive is asked
    static s64 FreeMegabytesAt(const std::string& path);

    // Texts by key that outlive the process.
    static std::string GetPreference(const std::string& key, const std::string& otherwise = {});
    static void SetPreference(const std::string& key, const std::string& value);

    // ---- The world around
    static inline DeviceValue<int> Reachability{2};  // 0 not at all, 1 by the carrier's network, 2 by a local one
    static inline DeviceValue<std::string> Clipboard;

    // In the system's browser or store. Only http:, https: and market: addresses open, and pages that ship (see WebView).
    static bool OpenUrl(const std::string& url);
    static inline DeviceValue<std::vector<std::string>> OpenedUrls;

    // The attribution service answers inside the call when it knows the id already, else whenever it does.
    static void RequestAdvertisingId(std::function<void(const std::string&)> callback);
    static void AdvertisingId(const Text& id);  // answers who waits; none: it is not known
    static inline DeviceValue<std::map<std::string, std::string>> AttributionParameters;
    static void SetAttributionParameter(const std::string& key, const std::string& value);

    // ---- Permissions of the phone's system, by name
    static inline DeviceValue<std::set<std::string>> Permissions;
    static inline DeviceValue<bool> GrantsPermissions{true};  // what the player answers when one is asked for

    // ---- Notifications
    static inline DeviceValue<Text> PushToken;
    static inline DeviceValue<bool> NotificationsPermitted{true};
    static void InitNotifications();
    static void RegisterNotification(s64 delay, const std::string& message, const std::string& title);
    static void CancelNotifications() { Notifications({}); }
    static inline DeviceValue<std::vector<LocalNotification>> Notifications;  // pending ones
};

void OnDeviceReset(std::function<void()> reset);
template <class T>
DeviceValue<T>::DeviceValue(T first) : m_First(first), m_Now(std::move(first)) {
    OnDeviceReset([this] { m_Now = m_First; });
}

}  // namespace engine
