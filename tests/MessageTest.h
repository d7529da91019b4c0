#pragma once

#include "common/Dialogs.h"

#include <gmock/gmock.h>

#include <QStringList>

/// Answers every message box in place of a user, and keeps what it says.
class MessageTest : public testing::Test
{
protected:
    MessageTest()
    {
        DialogAnswers::message = [this](const QString &prompt, int, const QString &) {
            messages.append(prompt);
            return answer;
        };
    }
    ~MessageTest() override { DialogAnswers::message = nullptr; }

    QStringList messages;
    int answer = AnswerYes;
};
