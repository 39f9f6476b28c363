#include "core/ZelkDevice.h"

#include "engine/Device.h"

using engine::Native;
using engine::NextFrame;
using engine::Routine;

s64 ZelkDevice::storageAvailableMbAssetBundle() const {
    return Native::Call<s64>("ZelkDevice", "storageAvailableMb_", engine::Device::CacheFolder());
}

const std::string& ZelkLocale::getCountry() {
    if (m_Country.IsNone()) {
        m_Country = Text::Empty();
        m_Country = Native::Call<std::string>("ZelkLocaleUtil", "getCountry");
    }
    return m_Country.Value();
}

Routine ZelkBackgroundColor::LoadAsyncTex(std::string tex) {
    m_LoadAsyncTexEnd = false;
    setTex(tex);
    for (float wait : {1.0f, 2.0f, 4.0f, 8.0f, 0.0f}) {
        while (getBusy()) co_await NextFrame();
        int error = getTexError();
        if (error == 0 || error == -1 || wait == 0) break;
        co_await engine::Seconds(wait);
        setTex(tex);
    }
    m_LoadAsyncTexEnd = true;
}
