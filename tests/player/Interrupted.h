// Runs a piece of work in a process of its own that the system stops, or fails, at one step of writing a file.
#pragma once
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstddef>
#include <ostream>
#include <vector>

struct Interruption {
    const char* step;
    std::vector<int> calls;  // the system calls that this step makes
    long roomInFile = -1;    // or: no file may grow beyond this
    bool dies = false;       // else the call answers with an error
    friend std::ostream& operator<<(std::ostream& out, const Interruption& i) {
        return out << (i.dies ? "dies" : "fails") << " at " << i.step;
    }

    // At each step that writes a whole file: as it dies, and as it fails.
    static std::vector<Interruption> All() {
        std::vector<int> rename = {SYS_renameat2};
#ifdef SYS_rename
        rename.push_back(SYS_rename);
#endif
        std::vector<Interruption> all;
        for (bool dies : {false, true}) {
            all.push_back({"open", {SYS_openat}, -1, dies});
            for (long room : {0, 1, 1000}) all.push_back({"write", {}, room, dies});
            all.push_back({"sync", {SYS_fsync}, -1, dies});
            all.push_back({"close", {SYS_close}, -1, dies});
            all.push_back({"rename", rename, -1, dies});
        }
        return all;
    }
    void Begin() const {
        if (roomInFile >= 0) {
            rlimit room{static_cast<rlim_t>(roomInFile), static_cast<rlim_t>(roomInFile)};
            signal(SIGXFSZ, dies ? SIG_DFL : SIG_IGN);
            if (setrlimit(RLIMIT_FSIZE, &room) != 0) _exit(3);
            return;
        }
        std::vector<sock_filter> filter = {BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, nr))};
        for (int call : calls) {
            filter.push_back(BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, static_cast<unsigned>(call), 0, 1));
            filter.push_back(BPF_STMT(BPF_RET | BPF_K, dies ? SECCOMP_RET_KILL_PROCESS : SECCOMP_RET_ERRNO | EIO));
        }
        filter.push_back(BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW));
        sock_fprog program{static_cast<unsigned short>(filter.size()), filter.data()};
        if (prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) != 0 || prctl(PR_SET_SECCOMP, SECCOMP_MODE_FILTER, &program) != 0) _exit(3);
    }
};

enum class Ending { Died, Succeeded, Failed, NotInterrupted };

// What became of it. `work` answers whether it succeeded.
inline Ending RunInterrupted(const Interruption& interruption, auto&& work) {
    pid_t child = fork();
    if (child == 0) {
        rlimit noDump{0, 0};
        setrlimit(RLIMIT_CORE, &noDump);
        interruption.Begin();
        _exit(work() ? 0 : 1);
    }
    int status = 0;
    if (child < 0 || waitpid(child, &status, 0) != child) return Ending::NotInterrupted;
    if (WIFSIGNALED(status)) return Ending::Died;
    return WEXITSTATUS(status) == 0 ? Ending::Succeeded : WEXITSTATUS(status) == 1 ? Ending::Failed : Ending::NotInterrupted;
}
