using Trillium.App;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Lets a <see cref="JourneyPlayer"/> play the game in a real window and keeps a picture of every screen that was met.</summary>
static class Journey
{
    const string Folder = "artifacts/journey";

    public static int Run(int levels)
    {
        Log.Lowest = LogLevel.Warning;
        using var folder = new TemporaryFolder();
        Directory.CreateDirectory(Folder);
        using var window = new Window("Trillium") { KeepsPace = false };
        var player = new JourneyPlayer(folder.Path, window);
        HashSet<string> seen = [];
        player.Arrived += screen =>
        {
            if (seen.Add(screen)) player.Photograph($"{Folder}/{seen.Count:00}-{screen}.png");
        };
        player.PlayTo(levels);
        Game.Current.Pause(true);
        var isRight = player.Coins == GameData.GetGem();
        Console.WriteLine($"{levels} levels won, {player.Met.Count} popups; {GameData.GetGem()} coins"
            + (isRight ? "" : $" instead of {player.Coins}") + $"; pictures in {Folder}");
        return isRight ? 0 : 1;
    }
}
