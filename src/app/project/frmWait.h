#pragma once

#include "toolkit/Clock.h"
#include "toolkit/FileWork.h"

#include <QDialog>

class QLabel;
class QProgressBar;
class QPushButton;

/// Tells that a long operation goes on, how far it is, and lets the user cancel it. What he clicks
/// and types elsewhere waits its turn until this window comes up. Then it is lost.
class frmWait : public QDialog
{
    Q_OBJECT

public:
    /// When the window comes up, in milliseconds: at once where the user waits for the result, late
    /// where he goes on working.
    enum Patience { Short = 300, Long = 10'000 };

    explicit frmWait(const QString &text, QWidget *owner = nullptr, Patience patience = Short);
    ~frmWait() override;

    /// Offers the button with which the user ends the operation.
    void allowCancel();

    /// Called by the operation now and then. A short one ends before the window comes up. False
    /// once the user has cancelled.
    bool progress(const QString &action, int done, int count);

    /// Does work with a file beside the windows, so that the user can cancel what a network share
    /// doesn't answer. Gives the result; nothing once he has cancelled.
    template<typename Work> auto await(const QString &path, Work work, const FileWork &line = {})
    {
        auto answer = line.ask(work);
        while (answer.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready) {
            if (Clock::monotonic() - m_started < Short)
                drawWindows(); // A menu closes.
            if (!progress(path, 0, 0))
                return decltype(std::optional(answer.get()))();
        }
        return std::optional(answer.get());
    }

    /// Waits for that time and closes; Cancel closes it at once, as rejected.
    void startCountdown(const QString &action, int milliseconds);

    void reject() override;

private:
    static void drawWindows();

    QLabel *lblMain;
    QLabel *lblAction;
    QProgressBar *pbr1;
    QPushButton *cmdCancel;
    Timer tmrWait;
    Patience m_patience;
    const qint64 m_started;
    bool m_isCancelled = false;
};
