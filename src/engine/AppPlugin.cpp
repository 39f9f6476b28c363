// What the app's own platform classes and those of the phone's system answer here.
#include "engine/Device.h"
#include "engine/File.h"
#include "engine/Native.h"
#include "engine/Str.h"

namespace engine {
namespace {
using Value = Native::Value;
using Arguments = std::vector<Value>;

template <class T>
const T& As(const Arguments& arguments, size_t i) {
    return std::get<T>(arguments.at(i));
}
std::string NotificationKey(const Arguments& a) { return Str("notification ", As<s64>(a, 0)); }

const Native::Method s_Methods[] = {
    {"ZelkDevice.getAndroidId", [](const Arguments&) { return Device::DeviceId(); }},
    {"ZelkDevice.storageAvailableMb_", [](const Arguments& a) { return Device::FreeMegabytesAt(As<std::string>(a, 0)); }},
    {"ZelkLocaleUtil.getCountry", [](const Arguments&) { return std::string("JP"); }},

    {"ZelkBackgroundColor.setTex", [](const Arguments&) { return Value(); }},
    {"ZelkBackgroundColor.getBusy", [](const Arguments&) { return false; }},
    {"ZelkBackgroundColor.getTexError", [](const Arguments&) { return s64(0); }},
    {"ZelkBackgroundColor.getEnabledStr", [](const Arguments&) { return std::string("true"); }},
    {"ZelkBackgroundColor.getEnabled", [](const Arguments&) { return true; }},

    {"ZelkUserConfig.setConfigNotification",
     [](const Arguments& a) {
         Device::SetPreference(NotificationKey(a), As<bool>(a, 1) ? "on" : "off");
         return Value();
     }},
    {"ZelkUserConfig.getConfigNotification", [](const Arguments& a) { return Device::GetPreference(NotificationKey(a), "on") == "on"; }},
    {"ZelkUserConfig.save", [](const Arguments&) { return s64(0); }},  // each change is stored at once

    {"android.os.Build$VERSION.SDK_INT", [](const Arguments&) { return s64(30); }},
    {"android.app.Activity.checkSelfPermission",
     [](const Arguments& a) { return s64(Device::Permissions().contains(As<std::string>(a, 0)) ? 0 : -1); }},
    {"android.app.Activity.requestPermissions",
     [](const Arguments& a) {
         auto granted = Device::Permissions();
         if (Device::GrantsPermissions()) granted.insert(As<std::string>(a, 0));
         Device::Permissions(granted);
         return Value();
     }},
    {"android.app.Activity.shouldShowRequestPermissionRationale", [](const Arguments&) { return false; }},
    {"android.os.Environment.getExternalStoragePublicDirectory",
     [](const Arguments& a) {
         std::string folder = Device::DataFolder() + "/" + As<std::string>(a, 0);
         MakeFolders(folder);
         return folder;
     }},
    {"android.media.MediaScannerConnection.scanFile", [](const Arguments&) { return Value(); }},
};
}  // namespace
}  // namespace engine
