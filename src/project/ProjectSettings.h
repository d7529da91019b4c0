#pragma once

#include "common/Language.h"

#include <QObject>

/// The settings of a project. Their names are those of the elements in project documents.
class ProjectSettings : public QObject
{
    Q_OBJECT
    Q_PROPERTY(QString nomeprj MEMBER nomeprj NOTIFY edited)
    Q_PROPERTY(QString fogliodefault MEMBER fogliodefault NOTIFY edited)
    Q_PROPERTY(bool abilpwd MEMBER abilpwd NOTIFY edited)
    Q_PROPERTY(QString pwd MEMBER pwd NOTIFY edited)
    Q_PROPERTY(int abilautorun MEMBER abilautorun NOTIFY edited)
    Q_PROPERTY(int prj_w_h MEMBER prj_w_h NOTIFY edited)
    Q_PROPERTY(int prj_w MEMBER prj_w NOTIFY edited)
    Q_PROPERTY(int prj_h MEMBER prj_h NOTIFY edited)
    Q_PROPERTY(bool fullscreen MEMBER fullscreen NOTIFY edited)
    Q_PROPERTY(int beep MEMBER beep NOTIFY edited)
    Q_PROPERTY(int tipo_progetto MEMBER tipo_progetto NOTIFY edited)
    Q_PROPERTY(int to_wait MEMBER to_wait NOTIFY edited)
    Q_PROPERTY(QString id_progetto MEMBER id_progetto NOTIFY edited)
    Q_PROPERTY(QString ProjectFileTarget MEMBER ProjectFileTarget NOTIFY edited)
    // What documents hold of the program that writes them, and the password enciphered.
    Q_PROPERTY(QString swname READ swname)
    Q_PROPERTY(QString swversion READ swversion)
    Q_PROPERTY(QString target READ target)
    Q_PROPERTY(QString enciphered_pwd READ encipheredPassword WRITE setEncipheredPassword)
    Q_PROPERTY(bool abilitato MEMBER abilitato NOTIFY edited)
    Q_PROPERTY(bool logqbl MEMBER logqbl NOTIFY edited)
    Q_PROPERTY(bool logging MEMBER logging NOTIFY edited)
    Q_PROPERTY(bool enable_alarmmanager MEMBER enable_alarmmanager NOTIFY edited)
    Q_PROPERTY(bool enable_consolecommand MEMBER enable_consolecommand NOTIFY edited)
    Q_PROPERTY(int enable_delaysync MEMBER enable_delaysync NOTIFY edited)
    Q_PROPERTY(int enable_delaypresentation MEMBER enable_delaypresentation NOTIFY edited)
    Q_PROPERTY(bool enable_navigationtoolbar MEMBER enable_navigationtoolbar NOTIFY edited)
    Q_PROPERTY(bool enable_presentationtoolbar MEMBER enable_presentationtoolbar NOTIFY edited)
    Q_PROPERTY(bool enable_diagnosticfunction MEMBER enable_diagnosticfunction NOTIFY edited)
    Q_PROPERTY(bool enable_filterfunction MEMBER enable_filterfunction NOTIFY edited)
    Q_PROPERTY(bool enable_showsyncstartup MEMBER enable_showsyncstartup NOTIFY edited)
    Q_PROPERTY(int enable_bannercustom MEMBER enable_bannercustom NOTIFY edited)
    Q_PROPERTY(QString enable_bannerleft MEMBER enable_bannerleft NOTIFY edited)
    Q_PROPERTY(QString enable_bannerleftfile MEMBER enable_bannerleftfile NOTIFY edited)
    Q_PROPERTY(QString enable_bannercenter MEMBER enable_bannercenter NOTIFY edited)
    Q_PROPERTY(QString enable_bannercenterfile MEMBER enable_bannercenterfile NOTIFY edited)
    Q_PROPERTY(QString enable_bannerright MEMBER enable_bannerright NOTIFY edited)
    Q_PROPERTY(QString enable_bannerrightfile MEMBER enable_bannerrightfile NOTIFY edited)
    Q_PROPERTY(bool enabled MEMBER enabled NOTIFY edited)
    Q_PROPERTY(bool configuration MEMBER configuration NOTIFY edited)
    Q_PROPERTY(bool description MEMBER description NOTIFY edited)
    Q_PROPERTY(bool gateway MEMBER gateway NOTIFY edited)
    Q_PROPERTY(bool information MEMBER information NOTIFY edited)
    Q_PROPERTY(int function_0 MEMBER function_0 NOTIFY edited)
    Q_PROPERTY(int function_1 MEMBER function_1 NOTIFY edited)

public:
    using QObject::QObject;

    QString nomeprj = GetLangString(328); ///< Name of the project.
    QString fogliodefault;                ///< Name of the sheet shown first.
    bool abilpwd = false;                 ///< See isProtected().
    QString pwd;
    int abilautorun = 0; ///< Not 0: run mode starts after opening.
    int prj_w_h = 6;     ///< The predefined sheet size chosen, 6 for another one.
    int prj_w = 1500;    ///< Size of the sheets in pixels.
    int prj_h = 1500;
    bool fullscreen = false;
    int beep = 1;          ///< Not 0: a sound on alarms.
    int tipo_progetto = 0; ///< Alarm management: 0 basic, 1 advanced.
    int to_wait = 120;     ///< Seconds that monitoring waits at first.
    QString id_progetto;
    QString ProjectFileTarget; ///< "HOME" or "BUILDING": the edition that made the project.

    bool abilitato = true; ///< Communication with the installation is enabled.
    bool logqbl = false;
    bool logging = false;

    bool enable_alarmmanager = true;
    bool enable_consolecommand = false;
    int enable_delaysync = 0; ///< Seconds before the first synchronization; 9999: a random time.
    int enable_delaypresentation = 0; ///< Seconds between sheets in presentation mode, 0 for off.
    bool enable_navigationtoolbar = true;
    bool enable_presentationtoolbar = false;
    bool enable_diagnosticfunction = false;
    bool enable_filterfunction = true;
    bool enable_showsyncstartup = true;

    int enable_bannercustom = 0; ///< Not 0: the banner shows the project's own pictures.
    QString enable_bannerleft; ///< Name that the user sees; the file lies in the project's folder.
    QString enable_bannerleftfile;
    QString enable_bannercenter;
    QString enable_bannercenterfile;
    QString enable_bannerright;
    QString enable_bannerrightfile;

    bool enabled = false; ///< Details of objects are shown in run mode; below, which ones.
    bool configuration = false;
    bool description = false;
    bool gateway = false;
    bool information = false;

    int function_0 = 0; ///< Not 0: the outside program is offered in run mode.
    int function_1 = 0;

    static QString swname();
    static QString swversion();
    /// The edition of this program, which is that of every project saved by it.
    QString target() const;
    /// The edition for homes shows a project for buildings, but may not change it.
    bool isReadOnly() const;
    /// Design mode is only for those who know the password.
    bool isProtected() const { return abilpwd && !pwd.isEmpty(); }
    QString encipheredPassword() const;
    void setEncipheredPassword(const QString &enciphered);

signals:
    void edited();
};
