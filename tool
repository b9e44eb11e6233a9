#!/usr/bin/env bash
# The workbench: ./tool lists its verbs.
set -e
cd "$(dirname "$0")"
dotnet build tools/Tools.csproj -c Release -v q --nologo -clp:ErrorsOnly
screen=
# Those that open a window get a screen where there is none.
case "${1:-}" in gallery|bench) [ -n "${DISPLAY:-}" ] || screen="xvfb-run -a -s '-screen 0 2160x3840x24 -noreset'" ;; esac
eval "exec $screen dotnet tools/bin/Release/net10.0/Trillium.Tools.dll \"\$@\""
