// The game in a terminal: what the player would see as lines of text, a number on each widget, short commands.
#pragma once
#include <string>
#include <vector>

#include "engine/Driver.h"

namespace engine {

class Terminal {
public:
    // Reads commands until the end of the input or of the game. True when it is a person's terminal: then the game
    // follows the real clock and only changed lines are drawn anew. Otherwise time passes as fast as it can, until
    // the screen rests after each command.
    void Run();

private:
    std::vector<std::string> Draw();  // the screen as lines of at most the terminal's width
    void Show();
    void Play();  // as a person does
    void PlayScript();
    void Settle();                     // until nothing has changed for a while
    bool Do(const std::string& line);  // false when it was not understood
    Ref<SceneObject> Widget(const std::string& words) const;

    std::vector<Driver::Item> m_Widgets;
    std::vector<std::string> m_Shown;
    std::string m_Answer;
    int m_Width = 80, m_Height = 24, m_Page = 0;
    bool m_IsTerminal = false, m_Quit = false;
};

}  // namespace engine
