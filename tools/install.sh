#!/usr/bin/env bash
# Installs what is needed to work on the game, as far as it is missing; with "play", only what is needed to play it.
set -eu
cd "$(dirname "$0")"

lists=(packages.txt)
[ "${1:-}" = play ] || lists+=(packages-dev.txt)
mapfile -t packages < <(grep -hv '^#\|^$' "${lists[@]}")

if ! command -v apt-get >/dev/null || ! command -v dpkg-query >/dev/null; then
	# Whoever has built the game since the list changed has what it needs.
	[ ../build/wyrmhold -nt packages.txt ] || {
		echo "This system has no apt, so nothing is installed. What is needed goes by these names on Debian:"
		echo "  ${packages[*]}"
		echo "Trying to build with what is there."
	} >&2
	exit 0
fi

missing=()
for package in "${packages[@]}"; do
	dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
done
[ ${#missing[@]} -eq 0 ] && exit 0

root=()
if [ "$(id -u)" -ne 0 ]; then
	command -v sudo >/dev/null || { echo "Missing packages; install them as root: ${missing[*]}" >&2; exit 1; }
	root=(sudo)
fi
echo "Installing ${missing[*]}"
"${root[@]}" apt-get update -q
"${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends "${missing[@]}"
