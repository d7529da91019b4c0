#include "toolkit/FileWork.h"

#include <deque>
#include <mutex>
#include <thread>

struct FileWork::Line
{
    std::mutex lock;
    std::deque<std::function<void()>> waiting;
    bool isAtWork = false;

    /// Null when all is done; the thread ends then.
    std::function<void()> next()
    {
        const std::lock_guard guard(lock);
        isAtWork = !waiting.empty();
        if (!isAtWork)
            return {};
        auto work = std::move(waiting.front());
        waiting.pop_front();
        return work;
    }
};

FileWork::FileWork() : m_line(std::make_shared<Line>()) { }

void FileWork::run(std::function<void()> work) const
{
    const std::lock_guard guard(m_line->lock);
    m_line->waiting.push_back(std::move(work));
    if (std::exchange(m_line->isAtWork, true))
        return;
    std::thread([line = m_line] {
        while (const auto work = line->next())
            work();
    }).detach();
}
