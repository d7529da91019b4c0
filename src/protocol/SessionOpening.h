#pragma once

#include <QString>

/// The first words on a new session: the gateway says that it is ready, the program names the kind
/// of session it wants, and proves with a challenge and a response that it knows the password. A
/// gateway that opens sessions in another way needs another class here and nothing else.
class SessionOpening
{
public:
    enum class Outcome { Pending, Open, Refused, WrongPassword };

    struct Step
    {
        Outcome outcome = Outcome::Pending;
        QString reply; ///< To be sent now; empty when it is the gateway's turn again.
    };

    SessionOpening() = default;
    SessionOpening(const QString &kind, const QString &password);

    Step frameReceived(const QString &frame);

    static QString kindFrame(const QString &kind);
    static QString challengeFrame(const QString &challenge);
    /// The frame that answers a challenge.
    static QString responseFrame(const QString &challenge, const QString &password);

private:
    enum class Awaiting { Ready, Verdict, PasswordVerdict };

    QString m_kind;
    QString m_password;
    Awaiting m_awaiting = Awaiting::Ready;
};
