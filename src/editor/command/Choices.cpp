#include "editor/command/Choices.h"

#include "common/Language.h"

using namespace Qt::StringLiterals;

QString Choices::caption(int code) const
{
    if (text != 0 && numbering == Named)
        return GetLangString(text + code - first);
    const int shown = number + code - first;
    const QString digits = numbering == Points
        ? u"%1-%2"_s.arg(code / 16).arg(code % 16)
        : u"%1"_s.arg(shown, numbering == TwoDigits ? 2 : 1, 10, '0'_L1);
    if (text == 0)
        return digits;
    QString caption = GetLangString(text);
    if (!caption.contains("%1"_L1))
        return caption + u' ' + digits;
    // Some volumes tell their percentage too.
    return caption.replace("%1"_L1, digits).replace("%2"_L1, QString::number(code / 3 * 10));
}

void ChoiceList::add(const ChoiceList &others)
{
    append(others);
    if (others.m_preselected >= 0)
        m_preselected = others.m_preselected;
}

std::optional<Choices> ChoiceList::find(int code) const
{
    const auto found = std::find_if(
        begin(), end(), [code](const Choices &choices) { return choices.contains(code); });
    return found == end() ? std::nullopt : std::optional(*found);
}

std::optional<int> ChoiceList::codeOf(int sent, int pressMode) const
{
    const auto isPlain = [sent](const Choices &choices) {
        return choices.sent < 0 && choices.contains(sent);
    };
    if (std::none_of(begin(), end(), isPlain))
        return {};
    for (const Choices &choices : *this) {
        const bool decides = choices.pressMode != 0 && choices.first == choices.last;
        if (decides ? choices.pressMode == pressMode : choices.sent == sent)
            return choices.first;
    }
    return sent;
}
