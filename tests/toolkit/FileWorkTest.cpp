#include "toolkit/FileWork.h"

#include "../WaitUntil.h"

#include <gmock/gmock.h>

#include <QThread>

using testing::ElementsAre;

TEST(FileWorkTest, IsDoneInItsOrderAndAnswersInTheMainThread)
{
    const FileWork work;
    QList<int> answers;
    auto gone = std::make_unique<QObject>();
    work.run([] { return 0; }, gone.get(), [&](int number) { answers.append(number); });
    gone.reset();
    for (int number = 1; number <= 3; ++number) {
        const auto then = [&, number](QThread *worker) {
            EXPECT_NE(worker, QThread::currentThread());
            EXPECT_EQ(qApp->thread(), QThread::currentThread());
            answers.append(number);
        };
        work.run([] { return QThread::currentThread(); }, qApp, then);
    }
    EXPECT_TRUE(waitUntil([&] { return answers.size() == 3; }));
    EXPECT_THAT(answers, ElementsAre(1, 2, 3));
    EXPECT_EQ(work.await([] { return 4; }), 4);
}

TEST(FileWorkTest, NobodyWaitsForAShareThatDoesNotAnswer)
{
    std::promise<int> share;
    const std::shared_future<int> answer = share.get_future();
    const FileWork work;
    EXPECT_EQ(work.await([answer] { return answer.get(); }, 10), std::nullopt);
    int late = 0;
    const FileWork copy = work;
    copy.run([answer] { return answer.get(); }, qApp, [&](int number) { late = number; });
    EXPECT_EQ(work.await([] { return 1; }, 10), std::nullopt) << "its turn hasn't come";
    EXPECT_EQ(FileWork().await([] { return 2; }), 2);

    share.set_value(3);
    EXPECT_TRUE(waitUntil([&] { return late == 3; }));
}
