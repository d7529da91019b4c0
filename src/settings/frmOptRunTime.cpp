#include "settings/frmOptRunTime.h"

#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"
#include "common/FileDialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/Program.h"
#include "common/ProgramSettings.h"

#include <QLabel>
#include <QPushButton>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

frmOptRunTime::frmOptRunTime(QWidget *owner)
    : SettingsDialog(u"frmOptRunTime"_s, 954, owner), m_sound(ProgramSettings::WavAllarm),
      lblWav(new QLabel)
{
    lblWav->setObjectName(u"lblWav"_s);
    lblWav->setMinimumWidth(fontMetrics().averageCharWidth() * 40);
    ShowAlarmSound();
    auto *const change = new QPushButton(GetLangString(956));
    change->setObjectName(u"cmdChangeFolder"_s);
    connect(change, &QPushButton::clicked, this, &frmOptRunTime::changeSound);
    connect(&m_reader, &SoundReader::finished, this, &frmOptRunTime::checkSound);
    connect(&Program::mode(), &ProgramMode::changed, this, &QDialog::reject);

    auto *const row = new QHBoxLayout;
    row->addWidget(new QLabel(GetLangString(955)));
    row->addWidget(lblWav, 1);
    row->addWidget(change);
    content()->addLayout(row);
    content()->addWidget(new ConfirmButtons(*this, 958, 957));
}

void frmOptRunTime::ShowAlarmSound()
{
    showPath(*lblWav, m_sound);
    if (m_sound.isEmpty())
        lblWav->setText(GetLangString(188));
}

void frmOptRunTime::changeSound()
{
    FileDialog dialog;
    dialog.title = GetLangString(189);
    dialog.folder = DocsFolder();
    dialog.filter = GetLangString(190) + " (*.wav)|*.wav"_L1;
    dialog.flags = FileDialog::FileMustExist | FileDialog::PathMustExist;
    if (!dialog.ShowOpen())
        return;
    if (!m_reader.isReading())
        m_lastSound = m_sound;
    m_sound = dialog.fileName;
    ShowAlarmSound();
    m_reader.read(m_sound);
}

void frmOptRunTime::checkSound(const QByteArray &sound)
{
    if (!sound.isEmpty())
        return;
    m_sound = m_lastSound;
    ShowAlarmSound();
    tell(GetLangString(InvalidFile));
}

void frmOptRunTime::accept()
{
    StoreProgramSettings({{u"WavAllarm"_s, m_sound}});
    QDialog::accept();
}
