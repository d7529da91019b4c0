#include "multimedia/BuildAvi.h"

#include "common/Dialogs.h"
#include "multimedia/ClipMaker.h"
#include "multimedia/frmExeMain.h"

#include <QDir>

using namespace Qt::StringLiterals;

namespace {
constexpr int patience = 300;       ///< Milliseconds until the progress is shown.
constexpr int longestAnswer = 5000; ///< Of a folder that is in reach.
} // namespace

BuildAvi::BuildAvi(QObject *parent, const FileWork &work) : QObject(parent), m_work(work) { }

BuildAvi::~BuildAvi()
{
    bool goesOn = m_maker && !IsSilent;
    while (goesOn) {
        const auto step = m_work.await([maker = m_maker] { return maker->step(); }, longestAnswer);
        goesOn = step && step->error.isEmpty() && !step->isLast;
    }
    if (m_maker) // What it leaves unfinished is removed there.
        m_work.run([maker = std::move(m_maker)] {});
    delete m_progress;
}

void BuildAvi::BuildNoBLK(const QString &FolderMovieSRC, const QString &FolderMovieDST)
{
    m_clip =
        FolderMovieDST + u'/' + QFileInfo(QDir::cleanPath(FolderMovieSRC)).fileName() + ".avi"_L1;
    m_maker = std::make_shared<ClipMaker>(FolderMovieSRC, m_clip);
    m_startedAt = m_answeredAt = Clock::monotonic();
    step();
}

bool BuildAvi::isAtWork() const
{
    return m_maker && Clock::monotonic() - m_answeredAt < longestAnswer;
}

void BuildAvi::step()
{
    const auto work = [maker = m_maker] { return maker->step(); };
    m_work.run(work, this, [this](const ClipMaker::Step &done) {
        m_answeredAt = Clock::monotonic();
        if (done.isLast || done.isHopeless)
            return end(done.error);
        if (!done.error.isEmpty())
            return askAgain(done.error);
        if (!IsSilent && !done.picture.isNull() && m_answeredAt - m_startedAt > patience)
            showProgress(done.picture, done.number);
        step();
    });
}

void BuildAvi::askAgain(const QString &reason)
{
    const QPointer<BuildAvi> self(this);
    const QString question = u"Impossible to save video.\n%1\nRetry ?"_s.arg(reason);
    const bool isAgain = !IsSilent && ask(question);
    if (!self)
        return;
    if (isAgain)
        step();
    else
        end(reason);
}

void BuildAvi::end(const QString &error)
{
    m_maker.reset();
    delete m_progress;
    emit EsitoBuildNoBLK(error.isEmpty(), m_clip, error);
}

void BuildAvi::showProgress(const QImage &frame, int number)
{
    if (!m_progress)
        m_progress = new frmExeMain(DialogOwner());
    m_progress->show(frame, number);
}
