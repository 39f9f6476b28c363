// Platform code of the app's own (classes with static methods, exports of a native library), reached by name:
//
//     auto id = Native::Call<std::string>("ZelkDevice", "getAndroidId");
//
// A call that fails throws, and so does one that nobody answers.
#pragma once
#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "engine/Values.h"

namespace engine {

class Native {
public:
    using Value = std::variant<std::monostate, bool, s64, std::string>;
    using Handler = std::function<Value(const std::vector<Value>& arguments)>;

    // The answer to "Class.method", for the whole process: a static object in the source file that provides it.
    struct Method {
        Method(const std::string& name, Handler handler);
    };
    // Another answer until ResetAll.
    static void Replace(const std::string& name, Handler handler);

    template <class R = Value, class... A>
    static R Call(const std::string& type, const std::string& method, const A&... arguments) {
        Value result = Invoke(type + "." + method, {Value(arguments)...});
        if constexpr (std::is_same_v<R, Value>) return result;
        else if constexpr (std::is_integral_v<R> && !std::is_same_v<R, bool>) return static_cast<R>(std::get<s64>(result));
        else return std::get<R>(result);
    }

private:
    static Value Invoke(const std::string& name, const std::vector<Value>& arguments);
};

}  // namespace engine
