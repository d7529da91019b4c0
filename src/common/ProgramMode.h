#pragma once

#include <QObject>

/// What the program does with the open project. Program::mode() is the one that all follow.
class ProgramMode : public QObject
{
    Q_OBJECT

public:
    enum Mode {
        Design, ///< The installer edits the project.
        Run,    ///< The operator works with it.
        Pause,  ///< A run is interrupted: it looks the same and does nothing.
    };

    bool isDesign() const { return m_mode == Design; }
    bool isRun() const { return m_mode == Run; }
    void set(Mode mode)
    {
        if (std::exchange(m_mode, mode) != mode)
            emit changed();
    }

signals:
    void changed();

private:
    Mode m_mode = Design;
};
