#pragma once

#include <QCoreApplication>
#include <QPointer>

#include <functional>
#include <future>
#include <memory>
#include <optional>

/// Work with files where users put them: one piece after the other, in a thread beside the main
/// one. A network share may answer late or never, and the house goes on all the same. Nobody can
/// end a thread that waits for a share. It is left alone, so the work brings along all that it
/// uses.
///
/// Copies share the thread.
class FileWork
{
public:
    FileWork();

    void run(std::function<void()> work) const;

    /// The same for work that gives something: `then` gets it in the main thread, unless `receiver`
    /// has ended by then.
    template<typename Work, typename Then> void run(Work work, QObject *receiver, Then then) const
    {
        run([work, receiver = QPointer(receiver), then] {
            const auto answer = [receiver, then, result = work()] {
                if (receiver)
                    then(result);
            };
            QMetaObject::invokeMethod(qApp, answer, Qt::QueuedConnection);
        });
    }

    /// The same for whoever looks himself whether the answer is there.
    template<typename Work> auto ask(Work work) const
    {
        const auto answer = std::make_shared<std::promise<std::invoke_result_t<Work>>>();
        run([work, answer] { answer->set_value(work()); });
        return answer->get_future();
    }
    /// Waits for the answer, but not longer than so many milliseconds.
    template<typename Work> auto await(Work work, int patience = 1000) const
    {
        auto answer = ask(work);
        const bool isThere =
            answer.wait_for(std::chrono::milliseconds(patience)) == std::future_status::ready;
        return isThere ? std::optional(answer.get()) : std::nullopt;
    }

private:
    struct Line;
    std::shared_ptr<Line> m_line;
};
