// Typed doors to the app's own platform code. What fails there throws here.
#pragma once
#include "core/Singleton.h"
#include "engine/Native.h"
#include "engine/Routine.h"
#include "engine/Values.h"

class ZelkDevice : public Singleton<ZelkDevice> {
public:
    std::string getAndroidId() const { return engine::Native::Call<std::string>("ZelkDevice", "getAndroidId"); }
    s64 storageAvailableMbAssetBundle() const;  // free megabytes where downloads are kept
};

class ZelkLocale : public Singleton<ZelkLocale> {
public:
    // Asked once: after a first call that failed it stays empty.
    const std::string& getCountry();

private:
    Text m_Country;
};

// A background texture that the platform draws.
class ZelkBackgroundColor : public Singleton<ZelkBackgroundColor> {
public:
    void setTex(const std::string& tex) { engine::Native::Call("ZelkBackgroundColor", "setTex", tex); }
    bool getBusy() const { return engine::Native::Call<bool>("ZelkBackgroundColor", "getBusy"); }
    int getTexError() const { return engine::Native::Call<int>("ZelkBackgroundColor", "getTexError"); }
    std::string getEnabledStr() const { return engine::Native::Call<std::string>("ZelkBackgroundColor", "getEnabledStr"); }
    bool getEnabled() const { return engine::Native::Call<bool>("ZelkBackgroundColor", "getEnabled"); }
    engine::Routine LoadAsyncTex(std::string tex);  // up to five tries
    bool IsLoadAsyncTexEnd() const { return m_LoadAsyncTexEnd; }

private:
    bool m_LoadAsyncTexEnd = false;
};
