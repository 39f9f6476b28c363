// The phone's notifications: the token by which the server reaches it, and one that the game plans itself.
#pragma once
#include "core/SingletonMonoBehaviour.h"
#include "engine/Native.h"

class PushNotificationHandler {
public:
    static void Init();  // takes the device's token over, once
    static void ConfigSetNotification(int kindNum, bool enable) {
        engine::Native::Call("ZelkUserConfig", "setConfigNotification", s64(kindNum), enable);
    }
    static bool ConfigGetNotification(int kindNum) {
        return engine::Native::Call<bool>("ZelkUserConfig", "getConfigNotification", s64(kindNum));
    }
    static int ConfigSave() { return engine::Native::Call<int>("ZelkUserConfig", "save"); }
};

// Announces the moment of full stamina while the game is in the background.
class LocalPushMgr : public SingletonMonoBehaviour<LocalPushMgr> {
    COMPONENT(LocalPushMgr, engine::Component)
    void Init();

private:
    void OnPause(bool isPaused);
    bool m_Inited = false;
};
