using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The pages of the home screen, side by side. The tab bar or a swipe changes the page.</summary>
public sealed class HomePages : Control
{
    const float SlideTime = 0.5f, SlideBackTime = 0.25f;
    /// <summary>In seconds. After this time a page slides in even if its pictures are not ready.</summary>
    const double MaxPreloadTime = 2;
    const int PageWidth = 1080;

    /// <summary>Minimum distances: for a drag to count as a swipe, and for a swipe to change the page.</summary>
    const float MinSwipeDistance = 24, MinChangeDistance = 200;

    /// <summary>Fraction of a swipe by which the page moves if there is no neighbouring page, or if its pictures are not ready.</summary>
    const float SlowSwipeFactor = 0.25f;

    static readonly (string Name, string Picture)[] tabs =
    [
        ("Shop", "kit/cart"), ("Collection", "kit/book"), ("Home", "kit/home"), ("Team", "kit/people"), ("Ranking", "kit/trophy"),
    ];

    /// <summary>Bit mask of the pages that the player has opened since their content was unlocked.</summary>
    static readonly Stored<int> seenPages = new("MovingBaseAnim_Notification", 0, StorageScope.Device);

    readonly HomePage[] pages;
    readonly HashSet<HomePage> openPages = [];
    /// <summary>Contains all pages side by side. Its horizontal position determines which one is visible.</summary>
    readonly Box strip;
    readonly Image lawn;
    readonly TabBar bar;
    TabType shownTab = TabType.Home;
    /// <summary>Pages whose pictures still have to be loaded.</summary>
    Queue<HomePage> preloadQueue = new();
    /// <summary>The window's picture scale when pictures were last preloaded.</summary>
    float preloadedScale;
    Routine? pendingSlide, preloading;

    public HomePages(HomePage home) : base("pages")
    {
        Anchor = Anchor.Fill;
        var season = SpecialThemeManager.I.CurrentTheme;
        var pagesByTab = Features.I.All.Select(feature => feature.Tab).OfType<HomeTab>().ToDictionary(tab => tab.Tab, tab => tab.BuildPage());
        pagesByTab[TabType.Home] = home;
        pages = [.. tabs.Select((_, i) => pagesByTab[(TabType)i])];
        for (var i = 0; i < pages.Length; i++) (pages[i].Anchor, pages[i].X, pages[i].Active) = (Anchor.Fill, i * PageWidth, false);
        Children =
        [
            strip = new("strip") { Anchor = Anchor.Fill, Children = pages },
            // Its transparent upper part is behind the tabs. In a wide window, the lawn begins softly there.
            lawn = new(Places.I.Home.Lawn.Name) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 0), Y = -140, ContinuesAtSides = true },
            bar = new([.. tabs.Select((tab, i) => new Tab(tab.Name, i == (int)TabType.Home && season is not null ? season.HomeTab : tab.Picture))])
            {
                Pictures = (season?.TabBar ?? "kit/tab-bar", season?.SelectedTab ?? "kit/tab-chosen"),
            },
        ];
        // On other pages, rewards except coins fly to the home tab.
        GetTab(TabType.Home).Add(new RewardTarget());
        bar.SelectionChanged += Slide;
        ShowHome();
    }

    /// <summary>Raised when another page is selected, before it slides in.</summary>
    public event Action<HomePage>? SlideStarted;

    /// <summary>Raised when the slide has ended, with the previous and the new tab.</summary>
    public event Action<TabType, TabType>? SlideEnded;

    /// <summary>The page that is shown or sliding in.</summary>
    public TabType Current => (TabType)bar.SelectedIndex;

    /// <summary>Whether the home page is shown and no other page is sliding in.</summary>
    public bool IsAtHome => Current == TabType.Home && shownTab == TabType.Home;

    /// <summary>The picture of the lawn below the tabs.</summary>
    public Picture Lawn { set => lawn.Picture = value; }

    public Tab GetTab(TabType tab) => bar.Tabs[(int)tab];

    public void Choose(TabType tab) => bar.Select((int)tab);

    /// <summary>Switches to the home page without an animation.</summary>
    public void ShowHome()
    {
        bar.Select((int)TabType.Home, isAnimated: false);
        if (pendingSlide is { IsRunning: true })
        {
            pendingSlide.Cancel();
            StartSlide();
        }
        strip.CompleteTweens();
        if (IsActive) PreloadAll();
    }

    protected override void OnCreate() => Scope.Every(1, UpdateBadges);

    protected override void OnStart() => PreloadAll();

    public void UpdateBadges()
    {
        for (var i = 0; i < pages.Length; i++) UpdateBadge(i);
    }

    void Slide(int index)
    {
        preloading?.Cancel();
        pendingSlide?.Cancel();
        var nextPage = pages[index];
        var currentIndex = (int)MathF.Round(-strip.X / PageWidth);
        for (var i = Math.Min(index, currentIndex); i <= Math.Max(index, currentIndex); i++) ActivateHidden(pages[i]);
        MarkPageSeen(index);
        Prepare(nextPage);
        SlideStarted?.Invoke(nextPage);
        strip.KillTweens();
        if (Game.Find<Window>() is { } window) pendingSlide = Run(SlideWhenReady(window));
        else StartSlide();
    }

    /// <summary>Starts the slide when the pictures of the pages are ready, or after <see cref="MaxPreloadTime"/>.</summary>
    IEnumerator<Wait> SlideWhenReady(Window window)
    {
        var deadline = Game.Clock.Real + MaxPreloadTime;
        // The layout is complete at the end of the frame.
        yield return Wait.FrameEnd;
        yield return Wait.Until(() => window.TryLoadTextures(strip) || Game.Clock.Real > deadline);
        StartSlide();
    }

    void StartSlide()
    {
        foreach (var page in pages) page.Alpha = 1;
        strip.MoveXTo(-bar.SelectedIndex * PageWidth, SlideTime).Then(() => OnSlideEnded(pages[bar.SelectedIndex]));
    }

    /// <summary>Activates a page invisibly, so that its pictures can be loaded first.</summary>
    static void ActivateHidden(HomePage page)
    {
        if (!page.Active) (page.Active, page.Alpha) = (true, 0);
    }

    /// <summary>Loads the pictures of effects, popups and the other pages in advance, so that all of them appear without delay.</summary>
    void PreloadAll()
    {
        Game.Find<Window>()?.Preload([.. PreloadedPictures.All, Places.I.Home.PopUpBackground]);
        preloadQueue = new(pages.OrderBy(page => MathF.Abs(strip.X + page.X)));
        ContinuePreloading();
    }

    void ContinuePreloading()
    {
        preloading?.Cancel();
        if (Game.Find<Window>() is { } window) preloading = Run(PreloadPages(window));
    }

    IEnumerator<Wait> PreloadPages(Window window)
    {
        var homeCanvas = FindParent<Canvas>()!;
        for (; preloadQueue.TryPeek(out var page); preloadQueue.Dequeue())
        {
            // First wait until all pictures of the visible page are loaded.
            yield return Wait.Until(() => homeCanvas.IsInteractive && window.TryLoadTextures(this));
            preloadedScale = window.PictureScale;
            if (page.Active) continue;
            try
            {
                ActivateHidden(page);
                page.PrepareContent();
                yield return Wait.FrameEnd;
                yield return Wait.Until(() => window.TryLoadTextures(page));
            }
            finally
            {
                page.Active = false;
            }
        }
        // When the window size changes, load the pictures again at the new scale.
        yield return Wait.Until(() => window.PictureScale != preloadedScale);
        Scope.After(0, PreloadAll);
    }

    void Prepare(HomePage page)
    {
        ActivateHidden(page);
        if (openPages.Add(page)) page.WillPresent();
    }

    protected override bool ShouldCapture(Touch touch) => IsSwipe(touch) && touch.Control is not ScrollView { IsDragged: true };

    protected override void OnDrag(Touch touch)
    {
        if (shownTab != Current || SwipeDistance == 0 && !IsSwipe(touch)) return;
        strip.KillTweens();
        var neighbour = bar.SelectedIndex - MathF.Sign(SwipeDistance + touch.Delta.X);
        strip.X += touch.Delta.X * (neighbour >= 0 && neighbour < pages.Length && TryShowNeighbour(pages[neighbour]) ? 1 : SlowSwipeFactor);
    }

    protected override void OnRelease(Touch touch)
    {
        if (shownTab != Current || SwipeDistance == 0) return;
        if (MathF.Abs(SwipeDistance) > MinChangeDistance) bar.Select(Math.Clamp(bar.SelectedIndex - MathF.Sign(SwipeDistance), 0, pages.Length - 1));
        if (shownTab == Current)
            strip.MoveXTo(-bar.SelectedIndex * PageWidth, SlideBackTime).With(Ease.OutQuad).Then(() => DismissOthers(pages[bar.SelectedIndex]));
    }

    /// <summary>Shows the neighbouring page during a swipe. Returns false while its pictures are not ready.</summary>
    bool TryShowNeighbour(HomePage page)
    {
        preloading?.Cancel();
        Prepare(page);
        if (page.Alpha < 1 && Game.Find<Window>()?.TryLoadTextures(page) != false) page.Alpha = 1;
        return page.Alpha == 1;
    }

    /// <summary>Distance by which a swipe has moved the current page.</summary>
    float SwipeDistance => strip.X + bar.SelectedIndex * PageWidth;

    static bool IsSwipe(Touch touch)
    {
        var distance = Vector2.Abs(touch.Position - touch.Start);
        return distance.X > MinSwipeDistance && distance.X > distance.Y;
    }

    void OnSlideEnded(HomePage shownPage)
    {
        DismissOthers(shownPage);
        var previous = shownTab;
        shownTab = Current;
        SlideEnded?.Invoke(previous, shownTab);
    }

    void DismissOthers(HomePage shownPage)
    {
        for (var i = 0; i < pages.Length; i++)
        {
            var page = pages[i];
            page.Active = page == shownPage;
            if (page == shownPage || !openPages.Remove(page)) continue;
            page.DidDismiss();
            // The page may still contain something to claim, so show its badge again.
            UpdateBadge(i);
        }
        ContinuePreloading();
    }

    void MarkPageSeen(int index)
    {
        if (HasUnseenContent(index)) seenPages.Value |= GetBit(index);
        UpdateBadge(index);
    }

    /// <summary>Shows a number on a page's tab, or a dot if the page has something new or something to claim. The open page needs neither.</summary>
    void UpdateBadge(int index)
    {
        var (tab, page, isOpen) = (bar.Tabs[index], pages[index], index == bar.SelectedIndex);
        tab.BadgeCount = isOpen ? 0 : page.BadgeCount;
        tab.HasDot = !isOpen && page.BadgeCount == 0 && (page.HasClaimableItem || HasUnseenContent(index));
    }

    bool HasUnseenContent(int index) => GameData.LevelNumber >= pages[index].NewContentLevel && (seenPages.Value & GetBit(index)) == 0;

    static int GetBit(int index) => (TabType)index switch
    {
        TabType.Shop => 1,
        TabType.Collection => 2,
        TabType.Guild => 4,
        TabType.LeaderBoard => 8,
        _ => 0,
    };
}
