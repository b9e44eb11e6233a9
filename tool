#!/usr/bin/env bash
# The workbench: ./tool lists its verbs.
set -e
cd "$(dirname "$0")"
. tools/machine.sh
publish tools/Tools.csproj tools
# Those that open a window get a screen where there is none.
case "${1:-}" in
    gallery|strip|bench|autoplay) [ -n "${DISPLAY:-}" ] || exec xvfb-run -a -s "-screen 0 2160x3840x24 -noreset" artifacts/tools/Trillium.Tools "$@" ;;
esac
exec artifacts/tools/Trillium.Tools "$@"
