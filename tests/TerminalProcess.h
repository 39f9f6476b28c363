// The game in a process of its own, behind a pipe or a terminal, as a script or a player meets it.
#pragma once
#include <gtest/gtest.h>
#include <poll.h>
#include <pty.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <iostream>
#include <map>
#include <regex>

#include "engine/Clock.h"
#include "terminal/Terminal.h"

struct TerminalProcess {
    ~TerminalProcess() {
        if (m_Process > 0) End();
    }

    // It goes on from where the test stands.
    void Start(bool isTerminal, unsigned short rows = 24, bool hasShell = false) {
        std::fflush(stdout);  // or the other process writes it too
        int ends[2];
        winsize size{rows, 80, 0, 0};
        if (!isTerminal) ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, ends), 0);
        m_Process = isTerminal ? forkpty(&m_Line, nullptr, nullptr, &size) : fork();
        ASSERT_GE(m_Process, 0);
        if (m_Process == 0) {
            if (hasShell) GoBelowShell();
            alarm(60);  // whatever happens
            setenv("LC_ALL", m_Locale, 1);
            if (!isTerminal) {
                dup2(ends[1], STDIN_FILENO);
                dup2(ends[1], STDOUT_FILENO);
                close(ends[0]);
                close(ends[1]);
            }
            engine::Time::FollowRealTime(isTerminal);
            Terminal().Run();
            std::cout << std::flush;
            _exit(0);
        }
        if (isTerminal) return;
        m_Line = ends[0];
        close(ends[1]);
    }
    // The caller becomes the job of a shell that says when it has stopped, and wakes it with the next line.
    static void GoBelowShell() {
        std::signal(SIGTTOU, SIG_IGN);
        pid_t shell = getpid(), job = fork();
        if (job == 0) {
            setpgid(0, 0);
            tcsetpgrp(STDIN_FILENO, getpid());
            std::signal(SIGTTOU, SIG_DFL);
            return;
        }
        int status = 0;
        for (std::string line; waitpid(job, &status, WUNTRACED) == job && WIFSTOPPED(status);) {
            tcsetpgrp(STDIN_FILENO, shell);
            std::cout << "stopped" << std::endl;
            std::getline(std::cin, line);
            tcsetpgrp(STDIN_FILENO, job);
            kill(-job, SIGCONT);
        }
        _exit(WIFEXITED(status) ? WEXITSTATUS(status) : 1);
    }
    // He looks at what he sees before he goes on: a finger that was on its way would mean the page before.
    static void Pause() { usleep(300000); }
    void Type(std::string_view text) { EXPECT_EQ(write(m_Line, text.data(), text.size()), static_cast<ssize_t>(text.size())); }

    // Waits until the game has read what he typed: he types a letter, and takes it back. Tells what has come until then.
    std::string BeHeard() {
        Type("x");
        std::string drawn = ReadTo("> x");
        Type("\x7f");
        ReadTo("> ");
        return drawn;
    }

    // What comes next, up to this text; all that comes for an empty one. Where it doesn't come the game has ended for the test.
    std::string ReadTo(std::string_view text) {
        constexpr int Longest = 30;  // seconds
        char buffer[4096];
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(Longest);
        for (pollfd in{m_Line, POLLIN, 0}; text.empty() || m_Unread.find(text) == m_Unread.npos;) {
            auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - std::chrono::steady_clock::now()).count();
            if ((left <= 0 || poll(&in, 1, static_cast<int>(left)) <= 0) && m_Process > 0) kill(m_Process, SIGKILL);
            ssize_t n = read(m_Line, buffer, sizeof buffer);
            if (n <= 0) {
                if (!text.empty()) ADD_FAILURE() << "never came: " << text << "\n" << m_Unread;
                return std::exchange(m_Unread, "");
            }
            m_Unread.append(buffer, static_cast<size_t>(n));
        }
        std::string got = m_Unread.substr(0, m_Unread.find(text) + text.size());
        m_Unread.erase(0, got.size());
        return got;
    }
    // What it still says, and whether it left of its own accord.
    std::string End() {
        std::string rest = ReadTo("");
        int status = -1;
        waitpid(std::exchange(m_Process, 0), &status, 0);
        EXPECT_EQ(status, 0);
        close(m_Line);
        return rest;
    }

    // ---- What a player has before him, row by row, with the codes that say how it looks

    // Draws what comes until a drawing that holds this text has ended.
    void See(const std::string& text) {
        std::string drawn = ReadTo(text) + ReadTo("\0338");
        static const std::regex row("\x1b\\[(\\d+);1H\x1b\\[2K((?:(?!\x1b\\[\\d+;1H|\x1b[78]).)*)");
        for (std::sregex_iterator at(drawn.begin(), drawn.end(), row), end; at != end; ++at) m_Rows[std::stoi((*at)[1])] = (*at)[2];
    }
    int Find(const std::string& text) const {
        for (auto& [at, row] : m_Rows)
            if (row.find(text) != row.npos) return at;
        return 0;
    }
    std::map<int, std::string> m_Rows;

    const char* m_Locale = "C";  // the player's
    pid_t m_Process = 0;
    int m_Line = -1;
    std::string m_Unread;
};
