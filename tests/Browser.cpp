#include "Browser.h"

#include <QDesktopServices>
#include <QUrl>

constexpr const char *schemes[] = {"http", "https", "file", "mailto"};

Browser::Browser()
{
    for (const char *scheme : schemes)
        QDesktopServices::setUrlHandler(scheme, this, "open");
}

Browser::~Browser()
{
    for (const char *scheme : schemes)
        QDesktopServices::unsetUrlHandler(scheme);
}

void Browser::open(const QUrl &url)
{
    opened.append(url.toString());
}
