#!/usr/bin/env bash
# The workbench: ./tool lists its verbs.
set -e
cd "$(dirname "$0")"
dotnet build tools/Tools.csproj -c Release -v q --nologo -clp:ErrorsOnly
exec dotnet tools/bin/Release/net10.0/Trillium.Tools.dll "$@"
