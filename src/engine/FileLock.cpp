#include "engine/FileLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace engine {

FileLock::FileLock(const std::string& path) : m_Id(open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644)) {
    if (m_Id >= 0) flock(m_Id, LOCK_EX);
}
FileLock::~FileLock() {
    if (m_Id >= 0) close(m_Id);
}

}  // namespace engine
