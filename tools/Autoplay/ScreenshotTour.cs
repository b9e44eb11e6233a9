using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Lets a <see cref="SimulatedPlayer"/> play in a real window, and saves a picture of each new screen.</summary>
static class ScreenshotTour
{
    const string Folder = "artifacts/journey";

    public static int Run(int levelCount)
    {
        Directory.CreateDirectory(Folder);
        using var window = new Window("Trillium") { IsFrameRateLimited = false };
        using var player = new SimulatedPlayer(window: window);
        HashSet<string> seenScreens = [];
        player.ScreenReady += screenName =>
        {
            if (seenScreens.Add(screenName)) player.SaveScreenshot($"{Folder}/{seenScreens.Count:00}-{screenName}.png");
        };
        player.PlayTo(levelCount);
        var faults = player.Ledger.Audit();
        Console.WriteLine(string.Join(
            '\n', [.. faults, $"{levelCount} levels won, {player.PopUpCounts.Count} kinds of popups; pictures in {Folder}"]));
        return faults.Count == 0 ? 0 : 1;
    }
}
