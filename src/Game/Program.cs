using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium;

/// <summary>Puts the house together: which services, scenes and screens there are.</summary>
static class Program
{
    static int Main(string[] words)
    {
        if (StartOptions.Read(words) is not { } options) return 1;
        using var window = new Window("Trillium");
        var player = new Player();
        Furnish(player, options);
        new Stage(player, window).Run();
        return 0;
    }

    /// <summary>Everything the game needs to run, without a window. What starts it stands in <see cref="App"/>.</summary>
    internal static void Furnish(Player player, StartOptions options)
    {
        var folder = player.Offer(new DataFolder(options.DataFolder, options.Player));
        player.Offer(new Preferences(new SafeFile(folder.File("preferences"))));
        player.Offer<IAnalytics>(new LocalAnalytics(folder.File("events.jsonl")));
        player.Offer<IHaptics>(new NoHaptics());
        player.Offer<IBrowser>(new SystemBrowser());
        player.Offer<INetwork>(new SystemNetwork());

        player.Lasting.Add(new StateManager());
        GameData.DeviceDataDeleted += BoosterTypeExtensions.DeletePlayerPrefKey;
    }

    /// <summary>The situations of which the workbench takes pictures, room by room.</summary>
    internal static void Hang(Gallery gallery)
    {
        KitPictures.Hang(gallery);
    }
}
