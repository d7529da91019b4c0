#include "protocol/SessionOpening.h"

#include "common/VelkFrame.h"

#include <QMessageAuthenticationCode>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

SessionOpening::SessionOpening(const QString &kind, const QString &password)
    : m_kind(kind), m_password(password)
{
}

SessionOpening::Step SessionOpening::frameReceived(const QString &text)
{
    const VelkFrame frame(text);
    if (frame.isAccepted()) {
        if (m_awaiting != Awaiting::Ready)
            return {Outcome::Open, {}};
        m_awaiting = Awaiting::Verdict;
        return {Outcome::Pending, kindFrame(m_kind)};
    }
    static const QRegularExpression challenge(u"^\\*#\\*3\\*([0-9A-Fa-f]{32})##$"_s);
    const QRegularExpressionMatch match = challenge.match(text);
    if (match.hasMatch() && m_awaiting == Awaiting::Verdict) {
        m_awaiting = Awaiting::PasswordVerdict;
        return {Outcome::Pending, responseFrame(match.captured(1), m_password)};
    }
    const bool wasChallenged = m_awaiting == Awaiting::PasswordVerdict;
    return {wasChallenged && frame.isRefused() ? Outcome::WrongPassword : Outcome::Refused, {}};
}

QString SessionOpening::kindFrame(const QString &kind)
{
    return "*#*2*"_L1 + kind + "##"_L1;
}

QString SessionOpening::challengeFrame(const QString &challenge)
{
    return "*#*3*"_L1 + challenge + "##"_L1;
}

QString SessionOpening::responseFrame(const QString &challenge, const QString &password)
{
    const QByteArray response = QMessageAuthenticationCode::hash(
        challenge.toLatin1(), password.toUtf8(), QCryptographicHash::Sha256);
    return "*#*4*"_L1 + QString::fromLatin1(response.toHex()) + "##"_L1;
}
