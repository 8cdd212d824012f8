#!/usr/bin/python3
"""Makes the settings that the store's program brings along: the operator's, over those of assets/Environment.

Those are for development. One that is forgotten would lead players to a page that isn't there, or sign their requests
with a published text. So each must be replaced, be it by nothing, except for those that suit every operator.
"""

import re
import ssl
import sys
from pathlib import Path

OURS = Path(__file__).parent.parent / "assets/Environment/settings.txt"
SUIT_EVERYBODY = {
    "incentivized_networks",
    "package_identifier",
    "save_cipher_salt",
    "save_passphrase",
    "social_offline",
    "store",
    "test_promo_code",
}
MUST_BE_FILLED = {"backend_host", "save_passphrase", "signing_text", "store_page", "support_mailbox"}


def read(file):
    lines = [line.strip() for line in file.read_text(encoding="utf-8-sig").splitlines()]
    pairs = [line.partition("=") for line in lines if line and not line.startswith("#")]
    return {key.strip(): value.strip() for key, _, value in pairs}


def read_certificates(file):
    """Leaves out what else stands there, such as the authority's own key. Empty if there is none, or a damaged one."""
    try:
        text = Path(file).read_text("ascii", "ignore")
        text = "\n".join(re.findall("-----BEGIN CERTIFICATE-----.*?-----END CERTIFICATE-----", text, re.DOTALL))
        ssl.SSLContext(ssl.PROTOCOL_TLS_CLIENT).load_verify_locations(cadata=text)
        return text
    except (OSError, ValueError):
        return ""


def find_slips(ours, theirs):
    for key in theirs:
        if key not in ours and not key.startswith("event."):
            yield f"{key}: no such setting"
    for key, value in (ours | theirs).items():
        if key in MUST_BE_FILLED and not value:
            yield f"{key}: is empty"
        elif value and value == ours.get(key) and key not in SUIT_EVERYBODY:
            yield f"{key}: is still the value for development"
    if (authority := theirs.get("trusted_authority")) and not read_certificates(authority):
        yield f"trusted_authority: there is no certificate in {authority}"


theirs_file, folder = map(Path, sys.argv[1:])
ours, theirs = read(OURS), read(theirs_file)
if slips := list(find_slips(ours, theirs)):
    sys.exit("\n  ".join(["The store's program needs other settings in the file that GORVIN_SETTINGS names:", *slips]))
if theirs.get("attribution_key") and not theirs.get("event.purchase"):
    print(
        "event.purchase is missing, so purchases reach attribution without an identifier.",
        "assets/Environment/attribution_events.txt has all such lines.",
        file=sys.stderr,
    )
certificates = read_certificates(theirs.get("trusted_authority", ""))
if certificates:  # no player's device has the file itself
    theirs["trusted_authority"] = ":/assets/Environment/authority.pem"
settings = "".join(f"{key}={value}\n" for key, value in (ours | theirs).items())
for file, text in (folder / "settings.txt", settings), (folder / "authority.pem", certificates):
    if not file.exists() or file.read_text() != text:  # else the build would pack everything anew
        file.write_text(text)
