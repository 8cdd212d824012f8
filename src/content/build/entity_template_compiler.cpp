/*
 * Turns a folder of JSON templates into one ContentSet and writes such a set out as a single
 * archive. Loading has a fixed order: read the files, give the templates their ids, merge and
 * parse them, then build the index. The first failure ends the load with an empty result, so the
 * caller gets a complete set or none.
 */
#include "content/build/entity_template_compiler.h"

#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>

#include "common/files/game_file.h"
#include "content/archive/brick_file.h"
#include "content/build/entity_template_preprocessor.h"
#include "content/build/raw_entity_template.h"
#include "runtime/device/device_clock.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game::EntityTemplateCompiler {

static const Logger log("Zedoza.Game.EntityTemplateCompiler");

std::string Serialize(const google::protobuf::Message& message) {
    // The inner block has to close before the return: the coded stream gives back its unused
    // buffer space when it is destroyed, and until then the string can be longer than the message.
    std::string bytes;
    {
        google::protobuf::io::StringOutputStream stream(&bytes);
        google::protobuf::io::CodedOutputStream output(&stream);
        output.SetSerializationDeterministic(true);
        message.SerializeToCodedStream(&output);
    }
    return bytes;
}

QCoro::Task<std::optional<ContentSet>> LoadContentSetFromFolder(std::filesystem::path folder,
                                                                std::string idSource) {
    log.Info("Beginning load from ", folder.string());
    std::vector<RawEntityTemplate> raws;
    for (const std::filesystem::path& file : FileUtils::GatherFiles(folder)) {
        // The suffix is tested without a dot, so a.json passes and so does ajson.
        if (!file.string().ends_with("json")) continue;
        auto raw = RawEntityTemplate::Load(file);
        if (!raw) {
            log.Error("Failed to JSON parse file ", file.string());
            co_return std::nullopt;
        }
        raws.push_back(std::move(*raw));
    }

    ContentSet content;
    // Preprocessing reports a problem by throwing, ContentSet::Load by returning false; both leave
    // here as nullopt.
    try {
        auto templates = co_await EntityTemplatePreprocessor::PreprocessEntityTemplates(std::move(raws),
                                                                                        std::move(idSource));
        log.Info("Beginning merge and protobuf parse from ", folder.string(), " found ", templates.size(),
                 " total entity templates");
        if (!content.Load(std::move(templates))) co_return std::nullopt;
    } catch (const std::exception& error) {
        log.Error(error.what());
        co_return std::nullopt;
    }
    content.GenerateIndex(DeviceClock::Current().UtcNow());
    co_return content;
}

void WriteArchive(const ContentSet& content, const std::filesystem::path& file) {
    Brickpack::BrickFile archive;
    // The index is kept apart from the entries, which are keyed by template id.
    archive.AttachGlobalMeta(Serialize(content.Index()));
    for (const schema::EntityTemplate& et : content.EntityTemplates())
        archive.AddEntry(et.entity_template_id(), Serialize(et));
    archive.Write(file);
}

}
