#!/usr/bin/env bash
# Installs what the game needs to be built and run, as far as it is missing.
set -eu
cd "$(dirname "$0")"

missing=()
while read -r package; do
	[ -z "$package" ] || dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
done < packages.txt
[ ${#missing[@]} -eq 0 ] && exit 0

root=()
if [ "$(id -u)" -ne 0 ]; then
	command -v sudo >/dev/null || { echo "Missing packages; install them as root: ${missing[*]}" >&2; exit 1; }
	root=(sudo)
fi
echo "Installing ${missing[*]}"
"${root[@]}" apt-get update -q
"${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends "${missing[@]}"
