using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>A text as it holds for this player. {folder} is where the game keeps all, {cloud} the address under which players meet. A line that
/// begins with "alone: " holds only where there is no such address, one with "cloud: " only where there is one.</summary>
public static class PageText
{
    const string Alone = "alone: ", Cloud = "cloud: ";

    public static string Read(string name)
    {
        var address = (Game.Current.Find<ICloud>() as RemoteCloud)?.Address;
        var (holds, holdsNot) = address is null ? (Alone, Cloud) : (Cloud, Alone);
        var lines = Content.Text(name).Split('\n').Where(line => !line.StartsWith(holdsNot, StringComparison.Ordinal))
            .Select(line => line.StartsWith(holds, StringComparison.Ordinal) ? line[holds.Length..] : line);
        return string.Join('\n', lines).Trim().Replace("{folder}", Game.Current.Find<DataFolder>()?.Shared).Replace("{cloud}", address);
    }
}
