using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Reads a text and replaces {folder} by the folder with the players' data, and {cloud} by the address of the cloud. Lines that start with
/// "cloud: " are included only with a remote cloud, those with "alone: " only without one.</summary>
public static class PageText
{
    const string LocalPrefix = "alone: ", RemotePrefix = "cloud: ";

    public static string Read(string name)
    {
        var address = (Game.Current.Find<ICloud>() as RemoteCloud)?.Address;
        var (includedPrefix, excludedPrefix) = address is null ? (LocalPrefix, RemotePrefix) : (RemotePrefix, LocalPrefix);
        var lines = Content.ReadText(name).Split('\n').Where(line => !line.StartsWith(excludedPrefix, StringComparison.Ordinal))
            .Select(line => line.StartsWith(includedPrefix, StringComparison.Ordinal) ? line[includedPrefix.Length..] : line);
        return string.Join('\n', lines).Trim().Replace("{folder}", Game.Current.Find<DataFolder>()?.SharedPath).Replace("{cloud}", address);
    }
}
