#!/usr/bin/env python3
"""Fails when a layout names a property, function or signal that its type doesn't have.

Such a binding would go wrong only once a player opens that screen. qmllint's other remarks are mostly noise
and pass. For a false alarm, end its line with: // qmllint disable
"""
import re
import subprocess
import sys
import tempfile
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
IMPORTS = ROOT / "build/qml"  # stays, so that editors can complete the game's types
# What a parent, a loaded item or a window really is shows only at run time, and the linter knows half of "Qt".
MISSING = re.compile(r'^.*not found on type "(?!Qt"|QObject"|QQuickItem"|QQuickWindow").*$', re.M)
MISSPELT = "import Zedoza.Game\nAlertDialog { id: dialog; objectName: dialog.bodyy }\n"


def run(*command):
    return subprocess.run(command, check=True, capture_output=True, text=True).stdout.strip()


def qt(folder):
    return Path(run("/usr/lib/qt6/bin/qtpaths", "--query", "QT_INSTALL_" + folder))


def read_classes():
    """All of the game's Qt classes as one header, in the plain form that the linter can follow."""
    headers = (path.read_text() for path in sorted(ROOT.glob("src/**/*.h")))
    code = "\n".join(text for text in headers if re.search(r"Q_(OBJECT|GADGET|NAMESPACE)", text))
    code = re.sub(r"^#(include|pragma).*", "", code, flags=re.M)
    # moc passes over templates: who derives from one derives from its base.
    for template, base in re.findall(r"^template <.*>\nclass (\w+) : public (\w+)", code, re.M):
        code = re.sub(rf"public {template}<.*>", "public " + base, code)
    macros = re.findall(r"^#define (?:.*\\\n)*.*\n", code, re.M)  # they declare properties, so they come first
    return "#include <QtQml/qqmlregistration.h>\n#include <QtQml/qqmlparserstatus.h>\n" + "".join(macros) + code


def describe_types(work):
    """The game's types register themselves at run time, so the linter learns them from their headers."""
    module = IMPORTS / "Zedoza/Game"
    module.mkdir(parents=True, exist_ok=True)
    header, classes, types = (work / name for name in ("game.h", "game.moc.json", "types.json"))
    tools = qt("LIBEXECS")
    header.write_text(read_classes())
    run(tools / "moc", "--output-json", "-I", qt("HEADERS"), "-o", work / "game.moc", header)
    classes.write_text(classes.read_text().replace("Zedoza::Game::", "").replace("Zedoza::", ""))
    run(tools / "moc", "--collect-json", "-o", types, classes)
    foreign = [str(path) for name in ("core", "gui", "qml", "quick")
               for path in qt("LIBS").glob(f"metatypes/qt6{name}_*.json")]
    run(tools / "qmltyperegistrar", "--import-name", "Zedoza.Game", "--major-version", "1", "--minor-version", "0",
        "--foreign-types", ",".join(foreign), "--generate-qmltypes", module / "game.qmltypes", types)
    (module / "qmldir").write_text("module Zedoza.Game\ntypeinfo game.qmltypes\ndepends QtQuick\n")


def find_faults(layouts):
    linter = subprocess.run([qt("BINS") / "qmllint", "-I", IMPORTS, "-I", ROOT / "assets", *layouts],
                            stdout=subprocess.PIPE, stderr=subprocess.STDOUT, text=True)
    if linter.returncode < 0:
        sys.exit("qmllint crashed:\n" + linter.stdout[-1000:])
    return MISSING.findall(linter.stdout)


with tempfile.TemporaryDirectory() as folder:
    work = Path(folder)
    describe_types(work)
    (work / "Misspelt.qml").write_text(MISSPELT)
    if not find_faults([work / "Misspelt.qml"]):
        sys.exit("The linter no longer sees a misspelt binding.")
    sys.exit("\n".join(find_faults(sorted(ROOT.glob("assets/**/*.qml")))) or None)
