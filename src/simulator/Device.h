#pragma once

#include "common/VelkFrame.h"

#include <functional>
#include <optional>

/// A device of a simulated installation. A new kind is a class in a file of its own under devices/,
/// with a DeviceKind::Entry that gives its name and the systems it belongs to.
class Device
{
public:
    virtual ~Device() = default;

    /// The frames that answer a request ("*#1*11##"); none when the device isn't meant.
    virtual QStringList answer(const VelkFrame &request) = 0;
    /// Carries out a command or a dimension write, if it is meant, and reports what has changed.
    virtual void carryOut(const VelkFrame &) { }
    /// Hears what is operated in a session for scenario modules, before it is carried out.
    virtual void learn(const VelkFrame &) { }
    /// Only cameras have pictures: of the one that is on, for the right password or where none is
    /// asked. A JPEG file, or nothing.
    virtual bool isCamera() const { return false; }
    virtual QByteArray picture(const std::optional<QString> &) const { return {}; }
    /// Does what happens in a house by itself; false when nothing ever does.
    virtual bool changeByItself() { return false; }

    /// Tells every monitor session; the gateway sets it.
    std::function<void(const QString &frame)> report = [](const QString &) {};
    /// Has the other devices carry a command out; the gateway sets it.
    std::function<void(const VelkFrame &command)> operate = [](const VelkFrame &) {};

protected:
    /// A frame of these fields: frame("1", 0, "25") is "*1*0*25##".
    template<typename... Fields> static QString frame(const Fields &...fields)
    {
        QString text;
        ((text += u'*' + fieldText(fields)), ...);
        return text + QLatin1String("##");
    }

    /// The answer to a diagnosis: dimension 13 asks what the device is, any other for its faults.
    static QString diagnosis(
        const VelkFrame &request, const QString &where, const char *type, const char *faults)
    {
        const QString dimension = request.dimension().toString();
        return frame(
            request.who().toString(), where, dimension, dimension == u"13" ? type : faults);
    }

private:
    static QString fieldText(int number) { return QString::number(number); }
    static QString fieldText(const QString &text) { return text; }
};
