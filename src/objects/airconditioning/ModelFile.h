#pragma once

#include "common/Zip.h"
#include "objects/airconditioning/IrModel.h"

#include <optional>

class IrModelLibrary;

/// Files that carry a model of air conditioner from one library into another.
namespace ModelFile {

/// Packs the model into a new file, which replaces one of that name when it is complete.
Zip::Result write(const IrModel &model, const QString &path);

/// Unpacks the document of a file; empty for a file that holds none.
Zip::Result read(const QString &path, QByteArray &document);

/// The document that a file holds.
QByteArray documentOf(const IrModel &model);

struct Import
{
    QString lastModel; ///< Identity of the last one taken over; empty when there was none.
    QString error;     ///< What ended the import. The models before it are taken over.
};
/// Takes over the models of a document. One that is known keeps its name, its brand and the modes
/// that the document lacks.
Import import(const QByteArray &document, IrModelLibrary &library);

} // namespace ModelFile
