#pragma once

#include <QFileIconProvider>

/// Knows files by their names. Qt 6.4 also reads how each begins, and some of the system's never
/// answer.
class FileIcons : public QFileIconProvider
{
public:
    using QFileIconProvider::icon;
    QIcon icon(const QFileInfo &file) const override;
    QString type(const QFileInfo &file) const override;

    /// For all lists, since their threads may need it to the end.
    static FileIcons *instance();
};
