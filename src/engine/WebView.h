// A web page inside the game. Nobody draws it: it keeps its address and place, and a test or the terminal
// speaks for the page. The pages that ship are texts: file:///.../legal/terms.html is content/pages/legal/terms.txt.
#pragma once
#include <string>
#include <vector>

#include "engine/Describe.h"

namespace engine {

class WebView : public Component {
    COMPONENT(WebView, Component)

    Event<std::string> OnMessage;          // the page tells the game something
    Event<std::string> OnLoaded, OnError;  // with the address; in a later frame than Load

    void Load(const std::string& url);  // http, https or a local file; anything else is an error
    const std::string& Url() const { return m_Url; }
    std::vector<std::string> Text() const;                                // what a player reads: the page, or where it is
    static std::vector<std::string> ShippedText(const std::string& url);  // line by line; none when it does not ship
    Prop<bool> Visible;

    struct Margins {
        int left = 0, top = 0, right = 0, bottom = 0;
        bool operator==(const Margins&) const = default;
    };
    Prop<Margins> ScreenMargins;  // in pixels

    void SendMessage(const std::string& text) { OnMessage.Invoke(text); }  // as the page does

    static std::vector<Ref<WebView>> Shown();  // they lie on top of all canvases

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    std::string m_Url;
    int m_LoadedIn = -1;  // the frame
};

}  // namespace engine
