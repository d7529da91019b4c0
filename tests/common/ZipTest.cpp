/*
 * Packs, unpacks and publishes archives in a temporary folder and compares the files left behind,
 * byte for byte where it matters. The command line tools zip and unzip serve as the other side,
 * and libzip writes entries that those tools would not normally produce. A replacement for fsync
 * lets a test see which file is being written to the disk, and when.
 */
#include "common/Zip.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QFile>
#include <QProcess>
#include <QTemporaryDir>

#include <memory>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>
#include <zip.h>

using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {
/// Gets what this thread has the disk hold, at that moment.
thread_local std::function<void(const QString &)> onSync;
}

/// Stands in for the system's own.
extern "C" int fsync(int file)
{
    // This definition is used instead of the C library's, also by library code in the same
    // process. The link under /proc/self/fd turns the descriptor back into the path of the file.
    if (onSync)
        onSync(QFile::symLinkTarget("/proc/self/fd/" + QString::number(file)));
    // Makes the system call directly, since calling fsync here would end in this function again.
    return int(syscall(SYS_fsync, file));
}

namespace {
class ZipTest : public testing::Test
{
protected:
    QString path(const QString &name) const { return m_folder.filePath(name); }
    // Returns the full path, so that a call can stand directly in a list of files to pack. The
    // file is closed when the function returns.
    QString write(const QString &name, const QByteArray &content) const
    {
        QFile file(path(name));
        EXPECT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(content);
        return file.fileName();
    }
    QByteArray read(const QString &name) const
    {
        QFile file(path(name));
        return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    }
    // Hidden entries are listed too, so that temporary files left behind are noticed. QDir sorts
    // by name, which lets the tests compare with a fixed order.
    QStringList files(const QString &folder) const
    {
        return QDir(path(folder)).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot);
    }
    // Returns -1 if the program cannot be started or does not finish in time.
    int run(const QString &program, const QStringList &arguments) const
    {
        QProcess process;
        process.setWorkingDirectory(m_folder.path());
        process.start(program, arguments);
        return process.waitForFinished() ? process.exitCode() : -1;
    }
    /// An archive with an entry under exactly that name, maybe a link.
    QString craft(const QByteArray &name, const QByteArray &content, bool isLink = false) const
    {
        // Without a flag to truncate it, an existing crafted.zip is opened and extended, so
        // several calls build one archive.
        zip_t *archive =
            zip_open(QFile::encodeName(path("crafted.zip")).constData(), ZIP_CREATE, nullptr);
        // The 0 leaves the content with the caller. libzip reads it only in zip_close, so it must
        // live until then.
        zip_source_t *source = zip_source_buffer(archive, content.constData(), content.size(), 0);
        const zip_int64_t index = zip_file_add(archive, name.constData(), source, 0);
        // Unix keeps the file mode in the upper 16 bits of these attributes. The content of such
        // an entry is the target of the link.
        if (isLink)
            zip_file_set_external_attributes(
                archive, index, 0, ZIP_OPSYS_UNIX, zip_uint32_t(S_IFLNK | 0777) << 16);
        EXPECT_EQ(zip_close(archive), 0);
        return path("crafted.zip");
    }

    const QByteArray m_document = "<root>" + QByteArray(200'000, 'x') + "</root>";
    const QByteArray m_photograph = "\xff\xd8" + QByteArray(200'000, 'x');

private:
    QTemporaryDir m_folder;
};
} // namespace

TEST_F(ZipTest, CommonToolsOpenWhatIsPackedHere)
{
    const QStringList paths = {write("project.xml", m_document), write("lámp.png", m_photograph)};
    const Zip::Result packed = Zip::pack(path("house.zip"), paths, "secret");
    ASSERT_TRUE(packed) << packed.reason.toStdString();

    EXPECT_EQ(run("unzip", {"-P", "secret", "house.zip", "-d", "out"}), 0);
    EXPECT_EQ(read("out/project.xml"), m_document);
    EXPECT_EQ(read("out/lámp.png"), m_photograph);
    // The 200,000 equal bytes would shrink to almost nothing if compressed, so an archive larger
    // than the picture shows that it was stored as it is.
    EXPECT_GT(QFileInfo(path("house.zip")).size(), m_photograph.size()) << "left as it was";
    EXPECT_NE(run("unzip", {"-P", "wrong", "house.zip", "-d", "other"}), 0);
}

TEST_F(ZipTest, OpensWhatCommonToolsPackAndReplacesFiles)
{
    QDir(path("")).mkpath("folder/deep");
    QDir(path("")).mkpath("out");
    write("project.xml", m_document);
    write("folder/deep/lamp.png", "picture");
    write("out/project.xml", "old");
    write("out/other.txt", "other");
    ASSERT_EQ(run("zip", {"-r", "-P", "secret", "house.zip", "project.xml", "folder"}), 0);

    const Zip::Result unpacked = Zip::unpack(path("house.zip"), path("out"), "secret");
    ASSERT_TRUE(unpacked) << unpacked.reason.toStdString();
    // The folders inside the archive are dropped: folder/deep/lamp.png arrives as lamp.png, and
    // the entries for the folders themselves are not listed.
    EXPECT_THAT(unpacked.files, ElementsAre("project.xml", "lamp.png"));
    EXPECT_THAT(files("out"), ElementsAre("lamp.png", "other.txt", "project.xml"));
    EXPECT_EQ(read("out/project.xml"), m_document);
    // What is unpacked must not be readable for the group or others, nor be executable.
    EXPECT_EQ(QFile::permissions(path("out/lamp.png"))
            & (QFile::ReadGroup | QFile::ReadOther | QFile::ExeOwner),
        0);

    // The wanted names are compared without regard to case, and the target folder is created when
    // it does not exist.
    EXPECT_THAT(Zip::unpack(path("house.zip"), path("some"), "secret", {"LAMP.PNG"}).files,
        ElementsAre("lamp.png"));
    EXPECT_THAT(files("some"), ElementsAre("lamp.png"));
}

TEST_F(ZipTest, FailuresNameTheirReasonAndLeaveTheFolderAlone)
{
    QDir(path("")).mkpath("out");
    write("out/project.xml", "old");
    // The small picture comes first, so damage further back is met when an earlier entry may
    // already have been unpacked. It must not show up in the folder.
    const QStringList paths = {write("a.png", "picture"), write("project.xml", m_document)};
    ASSERT_TRUE(Zip::pack(path("house.zip"), paths, "secret"));
    const QByteArray whole = read("house.zip");
    QByteArray changed = whole;
    // Flipping bits with a value other than 0 changes the byte whatever it was.
    changed[whole.size() / 2] = char(changed[whole.size() / 2] ^ 0x55);

    struct Case
    {
        QString archive;
        QString password;
        Zip::Error error;
    };
    const Case cases[] = {
        {path("missing.zip"), "secret", Zip::Error::NotReadable},
        {path("house.zip"), "", Zip::Error::WrongPassword},
        {write("cut.zip", whole.first(whole.size() / 2)), "secret", Zip::Error::Damaged},
        {write("changed.zip", changed), "secret", Zip::Error::Damaged},
        {write("text.zip", "no archive"), "secret", Zip::Error::Damaged},
    };
    for (const Case &c : cases) {
        const Zip::Result result = Zip::unpack(c.archive, path("out"), c.password);
        EXPECT_EQ(result.error, c.error) << c.archive.toStdString();
        EXPECT_FALSE(result.reason.isEmpty());
        EXPECT_THAT(files("out"), ElementsAre("project.xml")) << c.archive.toStdString();
        EXPECT_EQ(read("out/project.xml"), "old");
    }
    // Some wrong passwords pass the first test of an entry; none may pass the checksum.
    for (int i = 0; i < 300; ++i)
        ASSERT_FALSE(Zip::unpack(path("house.zip"), path("out"), QString::number(i), {"a.png"}));
    EXPECT_THAT(files("out"), ElementsAre("project.xml"));

    // The template lies below a file instead of a folder, so no folder can be made there. The
    // result has to carry the system's own reason for that.
    const QTemporaryDir refused(path("house.zip/XXXXXX"));
    EXPECT_EQ(Zip::unpack(path("house.zip"), refused, "secret").reason, qt_error_string(ENOTDIR));

    EXPECT_EQ(Zip::pack(path("house.zip"), {path("missing.png")}, "secret").error,
        Zip::Error::NotReadable);
    EXPECT_EQ(read("house.zip"), whole) << "a failed save must keep the old archive";
}

TEST_F(ZipTest, PublishingReplacesAnArchiveAtOnceAndKeepsItsRights)
{
    QDir(path("")).mkpath("shared");
    ASSERT_TRUE(Zip::pack(path("house.zip"), {write("project.xml", m_document)}, "secret"));
    const auto publish = [this](const QString &from, const QString &to) {
        return Zip::publish(path(from), path(to), "secret").error;
    };
    EXPECT_EQ(publish("house.zip", "shared/house.zip"), Zip::Error::None);
    constexpr auto others = QFile::ReadOther | QFile::WriteOther;
    EXPECT_EQ(QFile::permissions(path("shared/house.zip")) & others, 0) << "it holds passwords";

    // A link stays, and what a killed program left is written over.
    ASSERT_TRUE(QFile::link("shared/house.zip", path("link.zip")));
    // Adds rights that a new archive does not get, so keeping them can be told from setting the
    // usual ones.
    const auto rights = QFile::permissions(path("shared/house.zip")) | others;
    QFile::setPermissions(path("shared/house.zip"), rights);
    // Another user's, as far as whoever runs the tests may give it away.
    chown(path("shared/house.zip").toUtf8().constData(), 1, 1);
    // Read back instead of assumed, because changing the owner needs privileges; without them the
    // old owner is expected.
    const uint owner = QFileInfo(path("shared/house.zip")).ownerId();
    // The first name is the one publish writes to and may be overwritten. The second belongs to
    // the user and must still be there at the end.
    write("shared/house.zip.saving", "half");
    write("shared/house.zip.backup", "of the user");
    EXPECT_EQ(publish("house.zip", "link.zip"), Zip::Error::None);
    EXPECT_TRUE(QFileInfo(path("link.zip")).isSymLink());
    EXPECT_EQ(QFile::permissions(path("shared/house.zip")), rights);
    EXPECT_EQ(QFileInfo(path("shared/house.zip")).ownerId(), owner);

    const QByteArray old = read("shared/house.zip");
    ASSERT_TRUE(Zip::pack(path("house.zip"), {write("project.xml", "later")}, "secret"));
    Zip::publish(path("house.zip"), path("link.zip"), "secret", [] { return false; });
    EXPECT_EQ(read("shared/house.zip"), old) << "the user has cancelled";
    bool isWritten = false;
    // Remembers whether the new file has been synced. The question below expects that to be so by
    // the time it is asked.
    onSync = [&](const QString &synced) {
        isWritten = isWritten || synced.endsWith("house.zip.saving");
    };
    Zip::publish(path("house.zip"), path("link.zip"), "secret", [&] {
        EXPECT_TRUE(isWritten) << "the user may cancel until the disk has it";
        return true;
    });
    // The function refers to variables of this test but would outlive it, so it has to be removed.
    onSync = nullptr;

    // Loses its last 100 bytes. Publishing must notice this before it touches the target, which
    // still equals the archive published just before.
    write("cut.zip", read("house.zip").chopped(100));
    EXPECT_EQ(publish("cut.zip", "link.zip"), Zip::Error::Damaged);
    EXPECT_EQ(read("shared/house.zip"), read("house.zip"));
    EXPECT_THAT(files("shared"), ElementsAre("house.zip", "house.zip.backup"));
}

TEST_F(ZipTest, KnowsWhatIsUnpackedAlready)
{
    const QStringList packed{write("a.txt", "text"), write("b.txt", QByteArray(100'000, 'b'))};
    ASSERT_TRUE(Zip::pack(path("skin.zip"), packed, "secret"));
    const auto isUnpacked = [this] { return Zip::isUnpacked(path("skin.zip"), path("out")); };
    const auto unpack = [this] {
        return bool(Zip::unpack(path("skin.zip"), path("out"), "secret"));
    };
    EXPECT_FALSE(isUnpacked());
    ASSERT_TRUE(unpack());
    EXPECT_TRUE(isUnpacked());
    // Tries a shorter, a longer and an empty file, then one of the same length with other letters,
    // which a comparison of sizes would miss. Unpacking again after each one restores the starting
    // point.
    for (const auto &[name, content] :
        {std::pair("out/a.txt", "tex"), std::pair("out/a.txt", "texts"), std::pair("out/b.txt", ""),
            std::pair("out/a.txt", "TEXT")}) {
        write(name, content);
        EXPECT_FALSE(isUnpacked()) << content;
        ASSERT_TRUE(unpack());
    }
    // A surplus file is enough for a no, even though all that was packed is there unchanged.
    write("out/more.txt", "of another skin");
    EXPECT_FALSE(isUnpacked());
    EXPECT_FALSE(Zip::isUnpacked(path("none.zip"), path("none")));
}

TEST_F(ZipTest, LinksAndForeignPathsStayInTheFolder)
{
    // Each name tests one rule: the link is left out, a backslash separates folders like a slash,
    // leading slashes and ".." steps are dropped, and an entry that ends in ".." yields no file.
    // ":odd" keeps its colon, although Qt reads paths starting with one as resources.
    craft("link", "/etc", true);
    craft("folder\\lamp.png", "picture");
    craft("/root.txt", "text");
    craft(":odd", "text");
    craft("../../up.txt", "text");
    craft("folder/..", "text");
    const Zip::Result result = Zip::unpack(path("crafted.zip"), path("out"), {});
    ASSERT_TRUE(result) << result.reason.toStdString();
    EXPECT_THAT(files("out"), UnorderedElementsAre("lamp.png", "root.txt", ":odd", "up.txt"));

    // A folder stands where root.txt should go. lamp.png comes earlier in the archive and could be
    // written, yet it must not remain after the failure.
    QDir(path("")).mkpath("taken/root.txt");
    EXPECT_EQ(Zip::unpack(path("crafted.zip"), path("taken"), {}).error, Zip::Error::NotWritable);
    EXPECT_THAT(files("taken"), ElementsAre("root.txt"));
}
