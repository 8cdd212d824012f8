#!/usr/bin/env python3
"""Fails when a source calls a saved flag, counter or time by a name that player/saved_names.h doesn't list."""
import re
import sys
from pathlib import Path

SOURCES = Path(__file__).resolve().parent.parent / "src"

INNER = r"(?:[^()]|\((?:[^()]|\([^()]*\))*\))*"
CALL = re.compile(
    r"\b((?:Get|Check)Flag|SetFlagCommand::\w+|GetCounterValue|(?:Set|Increment)Counter|[GS]etTimestamp"
    rf"|SetTimerCommand::\w+|TryGetTimerDateTime)\(({INNER})\)")
LISTED = r"Saved(?:Flags|Counters|Times)::"
# The names of content, layouts and commands, and what only passes one on.
GIVEN = r"_subject\(\)|\b(?:name|flagName|timerName|flag_|command)\b"


def find_faults(source):
    text = source.read_text()
    variables = re.findall(rf"(\w+)(?: = |\(){LISTED}", text)
    known = re.compile("|".join([LISTED, GIVEN, *(rf"\b{variable}\b" for variable in variables)]))
    for function, arguments in CALL.findall(text):
        if arguments and not known.search(arguments):
            yield f"{source.relative_to(SOURCES)}: {function}({' '.join(arguments.split())})"


sys.exit("\n".join(fault for source in sorted(SOURCES.rglob("*.[hc]*")) for fault in find_faults(source)) or None)
