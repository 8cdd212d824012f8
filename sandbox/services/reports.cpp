// Takes what games report: analytics batches, the revenue of adverts, traces and error lines. The latest stay
// in the table "reports", without the tokens that came with them.

#include <QUrl>

#include "sandbox/core/router.h"

namespace Zedoza::Sandbox {

namespace {

constexpr int KeptReports = 2000;

// Discovery gets this as one string that holds JSON, not as a nested object.
constexpr auto Instruments = R"({"Analytics": {"Quarvane": {"Enabled": true}}, "Trace": {"Enabled": false}})";

void Keep(Call& call, const std::string& kind, const Json& report) {
    call.db.Run("INSERT INTO reports (Time, PlayerId, Kind, Report) VALUES (?, ?, ?, ?)", call.now,
                call.caller, kind, report);
    // Position is the rowid, so this relies on the INSERT just before it. After the row at 2500,
    // all up to 500 go and 501 to 2500 stay. Gaps left by deleted accounts count too, so fewer
    // than 2000 may remain.
    call.db.Run("DELETE FROM reports WHERE Position <= last_insert_rowid() - ?", KeptReports);
}

Json TakeReport(Call& call) {
    Json report = call.body.Whole();
    // Only an object has the named fields that are erased next, so an array or a bare value is
    // turned down before anything is stored.
    if (!report.is_object()) throw UnreadableRequest();
    report.erase("GameSessionToken");
    report.erase("UserSessionToken");
    Keep(call, call.Argument("Action"), report);
    return Success();
}

// Forms write a space as a plus sign. That is replaced before the percent codes are decoded, so
// that an encoded plus survives: "a+b%2Bc" becomes "a b+c".
std::string Unescape(QByteArray text) {
    return QUrl::fromPercentEncoding(text.replace('+', ' ')).toStdString();
}

HttpReply TakeErrorLine(Call& call, const HttpRequest& request) {
    constexpr std::size_t MaxFormLength = 100'000;
    // Checked before the form is split, so that a body that is too long is neither parsed nor
    // stored.
    if (request.body.size() > MaxFormLength) return {.status = 413};
    Json form = Json::object();
    // A field counts only if it splits into exactly a name and a value; one without "=" or with a
    // second one is skipped. When a name comes twice, the last value wins.
    for (const QByteArray& field : QByteArray::fromStdString(request.body).split('&'))
        if (const auto parts = field.split('='); parts.size() == 2)
            form[Unescape(parts[0])] = Unescape(parts[1]);
    Keep(call, "ErrorLine", form);
    return {};
}

}

void AddReports(Router& router) {
    router.Db().Define(R"(CREATE TABLE IF NOT EXISTS reports (
        Position INTEGER PRIMARY KEY, Time INTEGER, PlayerId INTEGER, Kind TEXT, Report JSON_TEXT))");
    router.Add("/Analytics", Access::Session,
               {{"StatsBatch", TakeReport, Once}, {"AdImpressionMax", TakeReport, Once}});
    router.Add("/Trace", Access::Open, {{"Trace", TakeReport}});
    router.AddResource("POST /inputs", TakeErrorLine);
    router.Extend("/Discover", [](Call&, Json& reply) { reply["instrumentsConfiguration"] = Instruments; });
    // A report can name its player in the column or in two fields of its own JSON. The cast lets a
    // Player_Id written as the text "42" match the number 42. The device finds reports that carry
    // no matching player.
    router.Extend("/Identity/DeleteAccount", [](Call& call, Json&) {
        call.db.Run(
            "DELETE FROM reports WHERE ?1 IN (PlayerId, Report ->> 'PlayerId', "
            "CAST(Report ->> 'Player_Id' AS INTEGER)) OR Report ->> 'Device_IDFA' = ?2",
            call.caller, call.body.String("DeviceId"));
    });
}

}
