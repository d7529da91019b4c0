#pragma once

#include "app/Commands.h"

#include <QPointer>

class MDIForm1;
class SheetObject;
class Sorgente;
class frmDettagli;
struct ValidationIssue;

/// Has the open project checked and shows the user what was found.
class ProjectCheck : public QObject
{
    Q_OBJECT

public:
    explicit ProjectCheck(MDIForm1 &window);

    QList<Commands::Row> rows();

    enum Result { Sound = -1, Errors, Warnings };
    /// With `HideMSGBOX` the findings are shown at once, else warnings only when the user wants to
    /// see them.
    Result ValidateClone(bool HideMSGBOX);
    /// Whether a run may begin. After a pause a good check counts.
    bool allowsRun();
    /// The last check found errors, which are shown.
    bool hasErrors() const { return !glConfigValid; }
    /// A sound source was edited: shows what contradicts the others of its system.
    void ValidatePropEdit(const Sorgente &source);

signals:
    /// The installer wants to see a device with which something is the matter.
    void chosen(const SheetObject &device);

private:
    void showFindings(const QList<ValidationIssue> &issues);
    void closeFindings();

    MDIForm1 &m_window;
    QPointer<frmDettagli> m_details;
    bool m_isOfEdit = false;   ///< It shows what one edit has brought.
    bool glConfigValid = true; ///< The last check found no errors.
};
