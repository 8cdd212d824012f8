// Compiles the authored game: content_compiler FOLDER IDS ARCHIVE
// IDS is the table of the templates' ids, or the address of the service that assigns them.
#include <QCoreApplication>
#include <QCoroTask>
#include <iostream>

#include "content/build/entity_template_compiler.h"
#include "runtime/logger.h"

using namespace Zedoza;
using namespace Zedoza::Game;

int main(int argc, char** argv) {
    if (argc != 4) {
        std::cerr << "Usage: content_compiler FOLDER IDS ARCHIVE\n";
        return 2;
    }
    const QCoreApplication application(argc, argv);  // HTTP needs an event loop
    Logger::SetMinimumLevel(LogLevel::Warn);
    const auto content = QCoro::waitFor(EntityTemplateCompiler::LoadContentSetFromFolder(argv[1], argv[2]));
    if (!content) return 1;
    EntityTemplateCompiler::WriteArchive(*content, argv[3]);
    return 0;
}
