using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Tracking;

namespace Trillium;

/// <summary>Puts the house together: which services, scenes and screens there are.</summary>
static class Program
{
    static readonly SoundBook sounds = new(FilmTune.Sound);

    static int Main(string[] words)
    {
        try
        {
            if (StartOptions.Read(words) is not { } options) return 1;
            if (!options.IsDeveloper) Log.Lowest = LogLevel.Warning;
            if (!Directory.Exists(Content.Folder)) throw new IOException($"{Content.Folder} is missing");
            using var window = new Window("Trillium");
            using var mixer = new Mixer(new RaylibSpeaker());
            Open(options, window, mixer).Run();
            return 0;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"Trillium cannot be played: {error.Message}");
            return 1;
        }
    }

    /// <summary>The game as the player starts it.</summary>
    internal static Stage Open(StartOptions options, Window window, Mixer mixer)
    {
        // What is seen first is drawn while all else is put together.
        window.Prepare([Picture.Find("logo")]);
        var player = new Player();
        Serve(player, options, mixer);
        Begin(player, window);
        return new(player, window);
    }

    /// <summary>Everything the game needs to run, without a window. What starts it stands in <see cref="App"/>.</summary>
    internal static void Furnish(Player player, StartOptions options)
    {
        Serve(player, options, new Mixer());
        Furnish(player);
    }

    static void Serve(Player player, StartOptions options, Mixer mixer)
    {
        var folder = player.Offer(new DataFolder(options.DataFolder, options.Player));
        player.Offer(new Preferences(new SafeFile(folder.File("preferences"))));
        player.Offer<IAnalytics>(new LocalAnalytics(folder.File("events.jsonl")));
        player.Offer<IHaptics>(new VibrateManager(new NoHaptics()));
        player.Offer<IBrowser>(new SystemBrowser());
        player.Offer<INetwork>(new SystemNetwork());
        player.Offer<IStore>(new FreeStore());
        player.Offer<IStorePage>(new NoStorePage());
        player.Offer<ISupportDesk>(new NoSupportDesk());
        player.Offer<IRemoteConfiguration>(
            new ConfigurationFile(Path.Combine(Content.Folder, "configuration.json"), folder.File("configuration.json")));
        player.Offer<IAdNetwork>(player.Offer(new GardenFilms()));
        player.Offer<IAds>(AdsManager.I);
        player.Offer<ITracking>(TrackingManager.I);

        player.Lasting.Add(new Sounds(mixer, sounds.Render));
        player.Lasting.Add(new StateManager());
        if (options.IsDeveloper) player.Lasting.Add(new DeveloperPanel());
        AdsManager.I.Init();
    }

    static void Furnish(Player player)
    {
        BoardRoom.Furnish(player);
        ScreensRoom.Furnish(player);
        Report(MergeGameAdapter.I);
        GameData.DeviceDataDeleted += BoosterTypeExtensions.DeletePlayerPrefKey;
    }

    /// <summary>Notes how levels begin and end.</summary>
    static void Report(MergeGameAdapter board)
    {
        const string mode = TrackingManager.LevelModeGeneral;
        board.LevelStarted += (level, placement) => TrackingManager.I.TrackLevelStart(mode, level, placement);
        board.LevelCompleted += level => TrackingManager.I.OnUserCompletedLevel(level);
        board.LevelEnded += (level, isWon, reason) => TrackingManager.I.TrackLevelEnd(mode, level, isWon, 0, reason);
    }

    /// <summary>Greets the player; from here on the game runs by itself.</summary>
    static void Begin(Player player, Window window)
    {
        // Once the splash is seen there is time for them.
        player.Scope.After(0.3f, () => Task.Run(sounds.RenderEffects));
        player.Offer(window);
        player.Offer<IClipboard>(new SystemClipboard(window));
        player.Offer(new TimeServerManager(
            new WebTimeServer("https://www.google.com"),
            new WebTimeServer("https://www.microsoft.com/en-us/"),
            new WebTimeServer("https://www.amazon.com")));
        var main = new MainScene(window, () => Furnish(player));
        player.Lasting.Add(new Splash(main) { PlayFirstLevel = () => MergeGameAdapter.I.PlayGame("play_home", 0) });
    }

    /// <summary>The situations of which the workbench takes pictures, room by room.</summary>
    internal static void Hang(Gallery gallery)
    {
        KitPictures.Hang(gallery);
        AppPictures.Hang(gallery);
        BoardPictures.Hang(gallery);
        ScreensPictures.Hang(gallery);
        FilmPictures.Hang(gallery);
    }
}
