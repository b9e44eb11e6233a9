using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Reads the text of a page and replaces its placeholders. Lines that start with "cloud: " are included only with a remote cloud, lines that
/// start with "alone: " only without one.</summary>
public static class PageText
{
    const string LocalPrefix = "alone: ", RemotePrefix = "cloud: ";

    public static string Read(string name)
    {
        var address = (Game.Current.Find<ICloud>() as RemoteCloud)?.Address;
        var (includedPrefix, excludedPrefix) = address is null ? (LocalPrefix, RemotePrefix) : (RemotePrefix, LocalPrefix);
        var lines = Content.ReadText(name).Split('\n').Where(line => !line.StartsWith(excludedPrefix, StringComparison.Ordinal))
            .Select(line => line.StartsWith(includedPrefix, StringComparison.Ordinal) ? line[includedPrefix.Length..] : line);
        var folder = Game.Current.Find<DataFolder>();
        return string.Join('\n', lines).Trim().Replace("{player}", folder?.Path).Replace("{folder}", folder?.SharedPath).Replace("{cloud}", address)
            .Replace("{program}", Path.TrimEndingDirectorySeparator(AppContext.BaseDirectory));
    }
}
