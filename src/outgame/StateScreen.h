// A screen with a state machine over its own enumeration:
//
//     class NoticeMain : public StateScreen<NoticeState> {
//         COMPONENT(NoticeMain, StateScreen<NoticeState>)
//         NoticeMain() {
//             m_ScreenName = "お知らせ";
//             m_State.Add(NoticeState::Main, [this] { StateMain(); });
//         }
//
//     private:
//         void OnLoaded() override { m_State.Set(NoticeState::Main); }
//         void StateMain() {
//             if (IsHeaderClick()) return;
//             if (m_UIMain->IsClick()) Run(NoticeState::Send, Send(), NoticeState::Main);
//         }
//         engine::Routine Send();
//         PartOf<UINotice> m_UIMain{this, "UI/Notice/pfb_ui_Notice", LAYER::NORMAL};
//         PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM};
//     };
//
// The states run only while the screen is in use: on top of the stack, with no other one on its way.
#pragma once
#include "core/TState.h"
#include "engine/Clock.h"
#include "outgame/OutGameBase.h"
#include "outgame/OutGameCtrl.h"

namespace OutGame {

template <class E>
class StateScreen : public OutGameBase {
public:
    void OnFrame() override {
        if (OutGameCtrl::I()->IsInUse(*this)) m_State.Update(engine::Time::DeltaTime());
    }

protected:
    // Gives the input to a routine. Then, also when it failed or was stopped, comes `next`, unless it chose another state.
    // `as` is a state without a handler.
    void Run(E as, engine::Routine r, E next) {
        m_State.Set(as);
        StartRoutine(Running(as, std::move(r), next));
    }
    TState<E> m_State;

private:
    engine::Routine Running(E as, engine::Routine r, E next) {
        struct End {
            TState<E>& state;
            E as, next;
            ~End() {
                if (state.Is(as)) state.Set(next);
            }
        } end{m_State, as, next};
        co_await std::move(r);
    }
};

}  // namespace OutGame
