using System.Reflection;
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
using Trillium.Sync;
using Trillium.Tracking;

namespace Trillium;

/// <summary>Entry point and composition root: registers the game's services, features and screens.</summary>
static class Program
{
    /// <summary>Sounds of the game that runs in a window.</summary>
    static readonly SoundLibrary windowSounds = new(FilmTune.Sound);

    /// <summary>Shared by all games without a window, because tests and simulations run many at the same time.</summary>
    static readonly SoundLibrary sharedSounds = new(FilmTune.Sound) { CachesMusic = true };

    /// <summary>Functions that create the features, in the order in which the home screen shows their buttons.</summary>
    static readonly Func<Feature>[] featureFactories =
    [
        () => new UpdateOfferFeature(),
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
        () => new SeasonFeature(),
        () => new RankingFeature(Features.I.Get<StarChest>()),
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

    static int Main(string[] args)
    {
        try
        {
            if (args.Contains("--help"))
            {
                Console.Write(Content.ReadText("usage"));
                return 0;
            }
            if (!args.Contains("--developer")) Log.MinLevel = LogLevel.Notice;
            if (StartOptions.Parse(args, StartFailure.Show) is not { } options)
            {
                Console.Error.Write(Content.ReadText("usage"));
                return 1;
            }
            if (!Directory.Exists(Content.Folder)) throw new IOException($"{Content.Folder} is missing. Has the whole archive been unpacked?");
            SystemLibraries.Check();
            var folder = new DataFolder(options.DataFolder, options.ProgressName);
            using var playerLock = PlayerLock.TryAcquire(folder, options.Shortcut);
            if (playerLock is null)
            {
                if (options.Cloud is not null || options.Day is not null)
                {
                    StartFailure.Show("it is already running. To change the server or the day, close its window first.");
                    return 1;
                }
                if (options.Shortcut.Length == 0 && Environment.ProcessPath is { } program && OtherCopy.IsRunning(program))
                {
                    // Players who start a new version would otherwise take the old one for it. Shortcuts work in either.
                    StartFailure.Show("another copy of it is already running. To use this one, close that window first.");
                    return 1;
                }
                Console.WriteLine("Trillium is already running: here is its window.");
                return 0;
            }
            Log.File = new(folder.GetPath("log.txt"));
            AppDomain.CurrentDomain.UnhandledException += (_, crash) => Log.Error($"The game crashed: {crash.ExceptionObject}");
            var sizePath = folder.GetPath("window");
            using var window = new Window("Trillium", lastSize: WindowSize.Read(sizePath));
            if (options.Player.Length > 0) window.SetTitle($"Trillium – {options.Player}");
            using var mixer = new Mixer(new RaylibSpeaker());
            var loop = CreateLoop(options, window, mixer);
            loop.TakeActivationRequest = () =>
            {
                if (!playerLock.TakeActivationRequest()) return false;
                Game.Current.Post(() => Shortcuts.Open(playerLock.ActivationPurpose));
                return true;
            };
            if (options.IsNormalStart && OperatingSystem.IsLinux() && Environment.ProcessPath is { } programPath)
                _ = Task.Run(() => DesktopEntry.Write(Path.GetDirectoryName(options.DataFolder)!, programPath, options.Cloud is not null));
            loop.Run();
            window.Size.Write(sizePath);
            ShutDown(Game.Current);
            return 0;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            StartFailure.Show(error.Message);
            return 1;
        }
    }

    /// <summary>Creates the loop that runs the game in its window.</summary>
    internal static WindowLoop CreateLoop(StartOptions options, Window window, Mixer mixer) =>
        new(CreateGame(options, window, mixer, mainScene => new Splash(mainScene)
        {
            MustWaitForConsent = UmpManager.WaitForConsentIfNeeded,
            PlayLevel = () => Gameplay.I.PlayGame("play_home", 0),
            OnFirstScreenShown = () => Shortcuts.Open(options.Shortcut),
        }), window);

    static Game CreateGame(StartOptions options, Window window, Mixer mixer, Func<Scene, Canvas> createCover, Storage? previousStorage = null)
    {
        var game = new Game();
        if (options.Day is { } day) game.Time = new ShiftedClock(day);
        previousStorage?.AttachToCurrentGame();
        RegisterServices(game, options, mixer, windowSounds, window);
        game.Register(new GameRestart(() =>
        {
            CloseCloud(game);
            return CreateGame(options, window, mixer, mainScene => new RestartTransition(mainScene), game.Get<Storage>());
        }));
        StartWithWindow(game, window, createCover);
        return game;
    }

    /// <summary>Tries for at most <paramref name="timeout"/> seconds to save the last changes to the cloud, then closes the cloud.</summary>
    internal static void ShutDown(Game game, double timeout = 0.5)
    {
        CloudSave.SaveBeforeExit(game, timeout);
        CloseCloud(game);
    }

    static void CloseCloud(Game game) => (game.Get<ICloud>() as IDisposable)?.Dispose();

    /// <summary>Registers everything that the game needs, without a window or a first screen.</summary>
    internal static void RegisterAll(Game game, StartOptions options)
    {
        RegisterServices(game, options, new Mixer(), sharedSounds);
        RegisterModules(game);
    }

    static void RegisterServices(Game game, StartOptions options, Mixer mixer, SoundLibrary soundLibrary, Window? window = null)
    {
        game.Register(options);
        var folder = game.Register(new DataFolder(options.DataFolder, options.ProgressName));
        game.Get(() => new Storage(new SafeFile(folder.GetPath("preferences"))));
        if (options.IsDeveloper) game.Register(new SpecialThemeManager(SpecialThemeManager.TestSeason.Value));
        // Render the logo while the services are created.
        window?.Preload([Picture.Find(SpecialThemeManager.I.CurrentTheme?.Logo ?? "logo")]);
        Places.I.Override = ThemeManager.I;
        if (SpecialThemeManager.I.CurrentTheme is { } theme) game.Register(new SeasonArt(theme.Folder));
        if (SpecialThemeManager.I.CurrentTheme?.TitleFlower is { } flower) game.Register(new TitleFlower(flower));
        var analytics = game.Register<IAnalytics>(new FirebaseAnalytics(new LocalAnalytics(folder.GetPath("events.jsonl"))));
        game.Register<IAttribution>(new LocalAttribution(analytics, CreateCampaign(folder)));
        game.Register<IRemoteConfiguration>(CreateConfiguration(folder));
        // Without a window, use a cloud in memory that has no other players.
        game.Register(window is null ? new LocalCloud() : OpenCloud(folder, options.Cloud));
        game.Register<IWebClient>(new SystemWebClient());
        game.Register<IFileDownloader>(new SystemFileDownloader());
        game.Register<IHaptics>(new VibrateManager(new NoHaptics()));
        game.Register<IBrowser>(new SystemBrowser());
        game.Register<INetwork>(new SystemNetwork());
        if (window is not null) game.Register<INotifications>(new SystemNotifications("Trillium"));
        game.Register<IStore>(new LocalStore(() => FirebaseRemoteConfigMgr.FreeProductsPerDay));
        game.Register<IStorePage>(new WebStorePage(typeof(Program).Assembly.GetName().Version!));
        game.Register<ISupportDesk>(new NoSupportDesk());
        var ads = game.Register(new LocalAdNetwork());
        game.Register<IAdNetwork>(ads);
        game.Register<IAdQuality>(new LocalAdQuality(ads, analytics));
        game.Register<IAudioAds>(new LocalAudioAds());
        game.Register<IConsent>(new LocalConsent());
        game.Register<IGamesService>(new LocalGamesService());
        game.Register<IAds>(AdsManager.I);
        game.Register<IRewardedVideos>(AdsManager.I);
        game.Register<ITracking>(TrackingManager.I);
        game.Register<IUserJourney>(new UserJourney());
        // Signing in by a code from another device needs a remote cloud. Developers can test it without one.
        if (options.IsDeveloper || game.Get<ICloud>() is RemoteCloud) LoginManager.I.Providers[SignInType.Device] = new DeviceCodeProvider();
        foreach (var type in options.IsDeveloper ? new[] { SignInType.Facebook, SignInType.OpenPass } : [])
            LoginManager.I.Providers[type] = new TestIdentityProvider(Path.Combine(folder.SharedPath, "people")) { Choose = SocialPopUpPeople.Ask };

        game.Persistent.Add(new Sounds(mixer, soundLibrary.Render));
        game.Persistent.Add(new StateManager());
        game.Persistent.Add(new SaveErrorNotice());
        if (options.IsDeveloper) game.Persistent.Add(new DeveloperPanel());
        TrackingManager.I.InitTracking();
        AdsManager.I.Init();
    }

    static ConfigurationFile CreateConfiguration(DataFolder folder) =>
        new(Path.Combine(Content.Folder, "configuration.json"), folder.GetPath("configuration.json")) { CampaignFile = CreateCampaign(folder) };

    static CampaignFile CreateCampaign(DataFolder folder) => new(folder.GetPath("campaign.json"));

    /// <summary>Returns the cloud at the given address, which it remembers, at the remembered or the configured one. Without a valid address, returns
    /// a cloud for the players of this machine.</summary>
    internal static ICloud OpenCloud(DataFolder folder, string? address)
    {
        // The address is needed now, before the game fetches its settings.
        var configuration = CreateConfiguration(folder);
        configuration.Load();
        var configured = configuration.Get(FirebaseRemoteConfigMgr.CloudAddressSetting);
        // The player's choice takes precedence over the configuration, which may be the same for everyone.
        var previous = folder.CloudAddress ?? configured;
        if (address is not null)
        {
            LogChoice(folder, previous, address);
            folder.CloudAddress = address;
        }
        else
        {
            address = previous;
            if (configured is { Length: > 0 } && address != configured && address != StartOptions.GetCloudUrl(configured))
                Log.Warn($"Ignored the setting {FirebaseRemoteConfigMgr.CloudAddressSetting}, because this player has chosen "
                    + $"{(address is { Length: > 0 } ? address : "none")} with --cloud. To change that, start once with --cloud {configured}");
        }
        var key = DeviceKey.OpenOrCreate(folder.GetPath("key"));
        var url = StartOptions.GetCloudUrl(address);
        if (url is null && address is { Length: > 0 })
            Log.Warn($"Ignored the server address \"{address}\": it must be written like {StartOptions.CloudExamples}");
        // Friends who do not find each other may use different servers, or one of them an old copy of the game.
        var version = typeof(Program).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()!.InformationalVersion;
        Log.Notice($"Trillium {version} in {AppContext.BaseDirectory}, {(url is null ? "without a server" : $"server {url}")}");
        return url is not null ? new RemoteCloud(url, key)
            : new LocalCloud(Path.Combine(folder.SharedPath, "cloud"), key, new() { MaxNeighbours = 400, Region = SystemRegion.Code });
    }

    /// <summary>Logs where players find their name and team again if they miss them after choosing another server.</summary>
    static void LogChoice(DataFolder folder, string? previous, string address)
    {
        if (folder.Account.Length == 0 || address == (previous ?? "")) return;
        Log.Warn($"The server is now {GetName(address)}, before it was {GetName(previous)}. Names and teams stay where they were chosen.");

        static string GetName(string? server) => server is { Length: > 0 } ? server : "none";
    }

    static void RegisterModules(Game game)
    {
        BoardModule.Register(game);
        ScreensModule.Register(game);
        ShopModule.Register(game);
        ObjectModule.Register(game, mode => StateHome.I.Play(mode));
        SocialModule.Register();
        AdsModule.Register();
        game.Register<IGameEventManager>(new CustomGameEventDelegate());
        game.Register<IDailyRewardHost>(new DailyRewardDelegate());
        foreach (var createFeature in featureFactories) Features.I.Add(createFeature());
        if (DeveloperPanel.I is not null) Features.I.Add(new SampleEvent());
        game.Register<IChestTreasure>(Features.I.Get<CollectionFeature>());
        Rewards.I.RunClaim = CloudSave.I.Claim;
        FirebaseRemoteConfigMgr.OnFetchedData += Features.I.Get<GameEventManager>().FetchConfig;
        FirebaseRemoteConfigMgr.OnFetchedData += Features.I.Get<DailyRewardFeature>().ReloadConfig;
        FirebaseRemoteConfigMgr.OnFetchedData += SpecialWeekManager.FetchBundle;
        ReportLevels(Gameplay.I);
        ReportCoins(StockChanges.I);
        ShowPurchaseNotices(Checkout.I);
    }

    /// <summary>Reports level starts and results to analytics.</summary>
    static void ReportLevels(Gameplay gameplay)
    {
        gameplay.LevelStarted += (level, placement) => TrackingManager.I.TrackLevelStart(gameplay.Mode.AnalyticsName, level, placement);
        gameplay.LevelCompleted += level =>
        {
            if (gameplay.IsMainMode) TrackingManager.I.OnUserCompletedLevel(level);
        };
        gameplay.LevelEnded += (level, isWon, reason) => TrackingManager.I.TrackLevelEnd(gameplay.Mode.AnalyticsName, level, isWon, 0, reason);
    }

    /// <summary>Reports earned and spent coins to analytics, and plays a sound for spent ones.</summary>
    static void ReportCoins(StockChanges changes) => changes.Reported += change =>
    {
        if (change.Item != Stock.Coins.Name) return;
        if (change.Amount > 0)
        {
            TrackingManager.I.TrackEarnVirtualCurrency("coin", change.Amount);
            return;
        }
        Sounds.I.Play("SpendCoin", 0.45f);
        TrackingManager.I.TrackSpendVirtualCurrency("coin", -change.Amount, change.Reason);
    };

    /// <summary>Shows a notice if a purchase takes long, and another one if it has failed.</summary>
    static void ShowPurchaseNotices(Checkout checkout)
    {
        // The store may answer only after minutes. Until then, the game accepts no input.
        checkout.Waiting += () => RestorePanel.I.Show("LOADING", timeout: float.PositiveInfinity);
        checkout.Finished += (_, result) =>
        {
            if (result != PurchaseResult.Failed)
            {
                RestorePanel.I.InstantHide();
                return;
            }
            RestorePanel.I.Show("LOADING");
            RestorePanel.I.Hide("PURCHASE FAILED");
        };
    }

    /// <summary>Registers more services for a game with a window, and opens the canvas that covers the game until the first screen is
    /// ready.</summary>
    static void StartWithWindow(Game game, Window window, Func<Scene, Canvas> createCover)
    {
        game.Register(window);
        game.Register<IClipboard>(new SystemClipboard(window));
        // A date set with --day must not be corrected by time servers.
        game.Register(game.Time is not ShiftedClock
            ? new TimeServerManager(
                new WebTimeServer("https://www.google.com"),
                new WebTimeServer("https://www.microsoft.com/en-us/"),
                new WebTimeServer("https://www.amazon.com"))
            : new TimeServerManager(new DeviceTimeServer()));
        FirebaseRemoteConfigMgr.OnFetchedData += AutoLogin.Start;
        var mainScene = new MainScene(window, () => RegisterModules(game));
        // Let the splash screen or restart animation appear before slow work begins.
        game.Scope.After(0.3f, () =>
        {
            mainScene.PrepareArt();
            Task.Run(windowSounds.RenderCommonEffects);
        });
        game.Persistent.Add(createCover(mainScene));
    }

    /// <summary>Lists the pictures that ./tool gallery can draw.</summary>
    internal static Gallery CreateGallery()
    {
        var gallery = new Gallery();
        KitGallery.Register(gallery);
        AppGallery.Register(gallery);
        BoardGallery.Register(gallery);
        ScreenGallery.Register(gallery);
        ShopGallery.Register(gallery);
        CollectionGallery.Register(gallery);
        DailyRewardGallery.Register(gallery);
        AdGallery.Register(gallery);
        IdentityGallery.Register(gallery);
        SocialGallery.Register(gallery);
        TrackingGallery.Register(gallery);
        FrameworkGallery.Register(gallery);
        MiniGameGallery.Register(gallery);
        TablePopUpGallery.Register(gallery);
        SeasonGallery.Register(gallery);
        ObjectGallery.Register(gallery);
        SpecialWeekGallery.Register(gallery);
        return gallery;
    }
}
