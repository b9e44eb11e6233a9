using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Lets a <see cref="SimulatedPlayer"/> play the game in a real window, and saves a picture of every screen.</summary>
static class Journey
{
    const string Folder = "artifacts/journey";

    public static int Run(int levels)
    {
        Directory.CreateDirectory(Folder);
        using var window = new Window("Trillium") { IsFrameRateLimited = false };
        using var player = new SimulatedPlayer(window: window);
        HashSet<string> seen = [];
        player.ScreenReady += screen =>
        {
            if (seen.Add(screen)) player.SaveScreenshot($"{Folder}/{seen.Count:00}-{screen}.png");
        };
        player.PlayTo(levels);
        var faults = player.Ledger.Audit();
        Console.WriteLine(string.Join('\n', [.. faults, $"{levels} levels won, {player.PopUpCounts.Count} kinds of popups; pictures in {Folder}"]));
        return faults.Count == 0 ? 0 : 1;
    }
}
