using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.MiniGames;
using Trillium.Object3D;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.SpecialWeek;
using Trillium.Tracking;

namespace Trillium;

/// <summary>Puts the house together: which services, scenes and screens there are.</summary>
static class Program
{
    static readonly SoundBook sounds = new(FilmTune.Sound);

    /// <summary>For games without a window, of which many run at once.</summary>
    static readonly SoundBook shared = new(FilmTune.Sound) { KeepsMusic = true };

    /// <summary>All that the player meets beside the levels, in the order in which home shows it.</summary>
    static readonly Func<Feature>[] features =
    [
        () => new UpdateGate(),
        () => new LevelChest(),
        () => new StarChest(),
        () => new GameEventManager(),
        () => new MissionPassGameEvent(),
        () => new WeeklyChallengeGameEvent(),
        () => new WeeklyOffer(Features.I.Get<WeeklyChallengeGameEvent>()),
        () => new TournamentGameEvent(),
        () => new NewTilesFeature(),
        () => new PiggyBankFeature(),
        () => new ShopFeature(),
        () => new CollectionFeature(),
        () => new AccountFeature(),
        () => new RankingFeature(),
        () => new SpecialWeekFeature(),
        () => new TeamFeature(),
        () => new EventOfferFeature(),
        () => new SpecialOfferFeature(),
        () => new NoAdsFeature(),
        () => new DailyRewardFeature(),
        () => new PlayServicesController(),
        () => new AudioAds(),
        () => new AdBreak(),
        () => new MiniGameFeature(),
        () => new RatingFeature(),
    ];

    static int Main(string[] words)
    {
        try
        {
            if (StartOptions.Read(words) is not { } options) return 1;
            if (!options.IsDeveloper) Log.Lowest = LogLevel.Warning;
            if (!Directory.Exists(Content.Folder)) throw new IOException($"{Content.Folder} is missing. Has the whole archive been unpacked?");
            SystemLibraries.Check();
            var folder = new DataFolder(options.DataFolder, options.Player);
            using var taken = PlayerLock.Take(folder, options.Shortcut);
            if (taken is null)
            {
                Console.WriteLine("Trillium is open already; its window comes forward.");
                return 0;
            }
            Log.File = new(folder.File("log.txt"));
            AppDomain.CurrentDomain.UnhandledException += (_, crash) => Log.Error($"The game crashed: {crash.ExceptionObject}");
            using var window = new Window("Trillium");
            using var mixer = new Mixer(new RaylibSpeaker());
            var loop = Open(options, window, mixer);
            loop.IsCalled = () =>
            {
                if (!taken.IsCalled()) return false;
                Game.Current.Post(() => Shortcuts.Open(taken.CalledFor));
                return true;
            };
            if (options.IsUsual && OperatingSystem.IsLinux() && Environment.ProcessPath is { } program)
                _ = Task.Run(() => DesktopEntry.Write(Path.GetDirectoryName(options.DataFolder)!, program));
            loop.Run();
            End(Game.Current);
            return 0;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            StartFailure.Tell(error.Message);
            return 1;
        }
    }

    /// <summary>The game as the player starts it.</summary>
    internal static WindowLoop Open(StartOptions options, Window window, Mixer mixer) =>
        new(Build(options, window, mixer, main => new Splash(main)
        {
            MustWaitForConsent = UmpManager.WaitForConsentIfNeeded,
            PlayFirstLevel = () => Gameplay.I.PlayGame("play_home", 0),
            Done = () => Shortcuts.Open(options.Shortcut),
        }), window);

    /// <param name="open">What covers the game until its first screen stands.</param>
    /// <param name="former">The stored values, where the game is built anew in the place of another.</param>
    static Game Build(StartOptions options, Window window, Mixer mixer, Func<Scene, Canvas> open, Storage? former = null)
    {
        var game = new Game();
        if (options.Day is { } day) game.Time = new ShiftedClock(day);
        former?.GoOn();
        RegisterServices(game, options, mixer, sounds, window);
        game.Register(new Renewal(() =>
        {
            Leave(game);
            return Build(options, window, mixer, main => new Reopening(main), game.Get<Storage>());
        }));
        Begin(game, window, open);
        return game;
    }

    /// <summary>The window was closed. Whoever goes on at another device finds there what was done here last.</summary>
    /// <param name="patience">For so many seconds a closed window waits for the cloud.</param>
    internal static void End(Game game, double patience = 0.5)
    {
        CloudSave.SaveBeforeExit(game, patience);
        Leave(game);
    }

    /// <summary>What was asked of the cloud last is still done.</summary>
    static void Leave(Game game) => (game.Get<ICloud>() as IDisposable)?.Dispose();

    /// <summary>Everything the game needs to run, without a window. What starts it stands in <see cref="App"/>.</summary>
    internal static void RegisterAll(Game game, StartOptions options)
    {
        RegisterServices(game, options, new Mixer(), shared);
        RegisterRooms(game);
    }

    static void RegisterServices(Game game, StartOptions options, Mixer mixer, SoundBook book, Window? window = null)
    {
        var folder = game.Register(new DataFolder(options.DataFolder, options.Player));
        game.Get(() => new Storage(new SafeFile(folder.File("preferences"))));
        if (options.IsDeveloper) game.Register(new SpecialThemeManager(SpecialThemeManager.Tried.Value));
        // What is seen first is drawn while all else is put together.
        window?.Prepare([Picture.Find(SpecialThemeManager.I.CurrentTheme?.Logo ?? "logo")]);
        Places.I.Choice = ThemeManager.I;
        if (SpecialThemeManager.I.CurrentTheme is { } theme) game.Register(new SeasonArt(theme.Folder));
        if (SpecialThemeManager.I.CurrentTheme?.TitleFlower is { } flower) game.Register(new TitleFlower(flower));
        var notes = game.Register<IAnalytics>(new FirebaseAnalytics(new LocalAnalytics(folder.File("events.jsonl"))));
        game.Register<IAttribution>(new LocalAttribution(notes, Campaign(folder)));
        game.Register<IRemoteConfiguration>(Settings(folder));
        // Without a window nobody else is there, and the cloud lasts as long as the game.
        game.Register(window is null ? new LocalCloud() : OpenCloud(folder, options.Cloud));
        game.Register<IWeb>(new SystemWeb());
        game.Register<IFileStorage>(new SystemFileStorage());
        game.Register<IHaptics>(new VibrateManager(new NoHaptics()));
        game.Register<IBrowser>(new SystemBrowser());
        game.Register<INetwork>(new SystemNetwork());
        if (window is not null) game.Register<INotices>(new SystemNotices("Trillium"));
        game.Register<IStore>(new LocalStore(() => FirebaseRemoteConfigMgr.ThingsPerDay));
        game.Register<IStorePage>(new WebStorePage(typeof(Program).Assembly.GetName().Version!));
        game.Register<ISupportDesk>(new NoSupportDesk());
        var ads = game.Register(new LocalAdNetwork());
        game.Register<IAdNetwork>(ads);
        game.Register<IAdQuality>(new LocalAdQuality(ads, notes));
        game.Register<IAudioAds>(new LocalAudioAds());
        game.Register<IConsent>(new LocalConsent());
        game.Register<IGamesService>(new LocalGamesService());
        game.Register<IAds>(AdsManager.I);
        game.Register<IRewardedVideos>(AdsManager.I);
        game.Register<ITracking>(TrackingManager.I);
        game.Register<IUserJourney>(new UserJourney());
        // On one machine alone a copy of the progress would save nothing.
        if (options.IsDeveloper || game.Get<ICloud>() is RemoteCloud) LoginManager.I.Providers[SignInType.Device] = new DeviceCodeProvider();
        foreach (var type in options.IsDeveloper ? new[] { SignInType.Facebook, SignInType.OpenPass } : [])
            LoginManager.I.Providers[type] = new LocalPeople(Path.Combine(folder.Shared, "people")) { Choose = SocialPopUpPeople.Ask };

        game.Lasting.Add(new Sounds(mixer, book.Render));
        game.Lasting.Add(new StateManager());
        game.Lasting.Add(new SaveNotice());
        if (options.IsDeveloper) game.Lasting.Add(new DeveloperPanel());
        TrackingManager.I.InitTracking();
        AdsManager.I.Init();
    }

    static ConfigurationFile Settings(DataFolder folder) =>
        new(Path.Combine(Content.Folder, "configuration.json"), folder.File("configuration.json")) { Campaign = Campaign(folder) };

    static CampaignFile Campaign(DataFolder folder) => new(folder.File("campaign.json"));

    /// <summary>The one behind the address, which may stand in the settings, or without one that of this machine.</summary>
    static ICloud OpenCloud(DataFolder folder, string? address)
    {
        if (address is null)
        {
            // The game gets its settings later, when it is known who plays.
            var settings = Settings(folder);
            settings.Load();
            address = settings.Get(FirebaseRemoteConfigMgr.CloudAddress);
        }
        var key = DeviceKey.OpenOrCreate(folder.File("key"));
        if (!StartOptions.IsAddress(address) && address is { Length: > 0 }) Log.Warn($"\"{address}\" is no address of a cloud");
        return StartOptions.IsAddress(address) ? new RemoteCloud(address, key)
            : new LocalCloud(Path.Combine(folder.Shared, "cloud"), key, new() { Neighbours = 400, Region = SystemRegion.Code });
    }

    static void RegisterRooms(Game game)
    {
        BoardRoom.Register(game);
        ScreensModule.Register(game);
        ShopRoom.Register(game);
        ObjectModule.Register(game, mode => StateHome.I.Play(mode));
        SocialModule.Register();
        AdsModule.Register();
        game.Register<IGameEventManager>(new CustomGameEventDelegate());
        game.Register<IDailyRewardGame>(new DailyRewardDelegate());
        foreach (var feature in features) Features.I.Add(feature());
        if (DeveloperPanel.I is not null) Features.I.Add(new SampleEvent());
        game.Register<IChestTreasure>(Features.I.Get<CollectionFeature>());
        FirebaseRemoteConfigMgr.OnFetchedData += Features.I.Get<GameEventManager>().FetchConfig;
        FirebaseRemoteConfigMgr.OnFetchedData += Features.I.Get<DailyRewardFeature>().FetchConfig;
        FirebaseRemoteConfigMgr.OnFetchedData += SpecialWeekManager.FetchBundle;
        ReportLevels(Gameplay.I);
        ReportCoins(Bookings.I);
        ShowPurchases(Checkout.I);
    }

    /// <summary>Notes how levels begin and end.</summary>
    static void ReportLevels(Gameplay play)
    {
        play.LevelStarted += (level, placement) => TrackingManager.I.TrackLevelStart(play.Mode.ReportedAs, level, placement);
        play.LevelCompleted += level =>
        {
            if (play.IsOnRoad) TrackingManager.I.OnUserCompletedLevel(level);
        };
        play.LevelEnded += (level, isWon, reason) => TrackingManager.I.TrackLevelEnd(play.Mode.ReportedAs, level, isWon, 0, reason);
    }

    /// <summary>Notes what becomes of the coins; spending them is heard, too.</summary>
    static void ReportCoins(Bookings bookings) => bookings.Booked += booking =>
    {
        if (booking.What != Stock.Coins.Name) return;
        if (booking.Change > 0)
        {
            TrackingManager.I.TrackEarnVirtualCurrency("coin", booking.Change);
            return;
        }
        Sounds.I.Play("SpendCoin", 0.45f);
        TrackingManager.I.TrackSpendVirtualCurrency("coin", -booking.Change, booking.Reason);
    };

    /// <summary>Says that a purchase takes its time, and when it has failed.</summary>
    static void ShowPurchases(Checkout checkout)
    {
        checkout.Waiting += () => RestorePanel.I.Show("LOADING");
        checkout.Answered += (_, purchase) =>
        {
            if (purchase != Purchase.Failed)
            {
                RestorePanel.I.InstantHide();
                return;
            }
            RestorePanel.I.Show("LOADING");
            RestorePanel.I.Hide("PURCHASE FAILED");
        };
    }

    /// <summary>Greets the player; from here on the game runs by itself.</summary>
    static void Begin(Game game, Window window, Func<Scene, Canvas> open)
    {
        game.Register(window);
        game.Register<IClipboard>(new SystemClipboard(window));
        // Whoever wants to see another day sees all of it.
        game.Register(game.Time is not ShiftedClock
            ? new TimeServerManager(
                new WebTimeServer("https://www.google.com"),
                new WebTimeServer("https://www.microsoft.com/en-us/"),
                new WebTimeServer("https://www.amazon.com"))
            : new TimeServerManager(new DeviceTimeServer()));
        AutoLogin.Start();
        var main = new MainScene(window, () => RegisterRooms(game));
        // Once the splash is seen there is time for what takes long.
        game.Scope.After(0.3f, () =>
        {
            main.PrepareArt();
            Task.Run(sounds.RenderEffects);
        });
        game.Lasting.Add(open(main));
    }

    /// <summary>The situations of which the workbench takes pictures, room by room.</summary>
    internal static void RegisterPictures(Gallery gallery)
    {
        KitPictures.Register(gallery);
        AppPictures.Register(gallery);
        BoardPictures.Register(gallery);
        ScreensPictures.Register(gallery);
        ShopPictures.Register(gallery);
        CollectionPictures.Register(gallery);
        DailyRewardPictures.Register(gallery);
        AdPictures.Register(gallery);
        IdentityPictures.Register(gallery);
        SocialPictures.Register(gallery);
        TrackingPictures.Register(gallery);
        FrameworkPictures.Register(gallery);
        MiniGamePictures.Register(gallery);
        ObjectScreenPictures.Register(gallery);
        SeasonPictures.Register(gallery);
        ObjectPictures.Register(gallery);
        SpecialWeekPictures.Register(gallery);
    }
}
