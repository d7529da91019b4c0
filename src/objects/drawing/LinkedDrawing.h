#pragma once

#include "objects/drawing/Drawing.h"

/// A drawing that a click in run mode can lead on from: a label, a shape or a picture.
class LinkedDrawing : public Drawing
{
    Q_OBJECT
    Q_PROPERTY(int LinkType MEMBER LinkType NOTIFY edited)
    Q_PROPERTY(int LinkSheet READ LinkSheet WRITE setLinkSheet NOTIFY edited)
    Q_PROPERTY(QString LinkAddress MEMBER LinkAddress NOTIFY edited)

public:
    enum Link {
        None,
        NextSheet,
        PreviousSheet,
        HomeSheet,
        LastSheet,
        FirstSheet,
        OneSheet, ///< The one with the number LinkSheet.
        WebPage,  ///< At LinkAddress.
        StartSlideshow,
        StopSlideshow,
        Program, ///< The file at LinkAddress.
    };

    using Drawing::Drawing;

    int LinkType = None;
    QString LinkAddress;

    /// What the mouse looks like on it in a run.
    Qt::CursorShape pointer() const
    {
        return LinkType == None ? Qt::ArrowCursor : Qt::PointingHandCursor;
    }

    int LinkSheet() const { return m_linkSheet; }
    /// 0 takes a link to a sheet away.
    void setLinkSheet(int number);

private:
    int m_linkSheet = 0;
};
