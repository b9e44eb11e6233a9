using Trillium.App;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Lets a <see cref="Traveller"/> play the game in a real window and keeps a picture of every screen that was met.</summary>
static class Journey
{
    const string Folder = "artifacts/journey";

    public static int Run(int levels)
    {
        Log.Lowest = LogLevel.Warning;
        using var folder = new TemporaryFolder();
        Directory.CreateDirectory(Folder);
        using var window = new Window("Trillium") { KeepsPace = false };
        var traveller = new Traveller(folder.Path, window);
        HashSet<string> seen = [];
        traveller.Arrived += screen =>
        {
            if (seen.Add(screen)) traveller.Photograph($"{Folder}/{seen.Count:00}-{screen}.png");
        };
        traveller.PlayTo(levels);
        Game.Current.Pause(true);
        var isRight = traveller.Coins == GameData.GetGem();
        Console.WriteLine($"{levels} levels won, {traveller.Met.Count} popups; {GameData.GetGem()} coins"
            + (isRight ? "" : $" instead of {traveller.Coins}") + $"; pictures in {Folder}");
        return isRight ? 0 : 1;
    }
}
