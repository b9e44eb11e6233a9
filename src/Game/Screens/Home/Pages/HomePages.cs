using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The pages of the home screen, side by side. The tab bar or a swipe changes the page.</summary>
public sealed class HomePages : Control
{
    const float SlideTime = 0.5f, ReturnTime = 0.25f;
    /// <summary>In seconds. After this time a page slides in even if its pictures are not ready.</summary>
    const double MaxPreloadTime = 2;
    const int PageWidth = 1080;

    /// <summary>Minimum distance of a swipe, and of a swipe that changes the page.</summary>
    const float SwipeStart = 24, SwipeToChange = 200;

    /// <summary>Fraction of the swipe that the page follows if there is no page on that side, or it is not ready.</summary>
    const float SwipeResistance = 0.25f;

    static readonly (string Name, string Picture)[] tabs =
    [
        ("Shop", "kit/cart"), ("Collection", "kit/book"), ("Home", "kit/home"), ("Team", "kit/people"), ("Ranking", "kit/trophy"),
    ];

    /// <summary>Bit mask of the pages that have been opened since they became available.</summary>
    static readonly Stored<int> seenNews = new("MovingBaseAnim_Notification", 0, StorageScope.Device);

    readonly HomePage[] pages;
    readonly HashSet<HomePage> presented = [];
    /// <summary>Contains all pages side by side. Its horizontal position determines which one is visible.</summary>
    readonly Box strip;
    readonly Image lawn;
    readonly TabBar bar;
    TabType restingTab = TabType.Home;
    /// <summary>Pages whose pictures still have to be loaded, and the scale at which those of the others were loaded.</summary>
    Queue<HomePage> preloadQueue = new();
    float preloadedScale;
    Routine? pendingSlide, preloading;

    public HomePages(HomePage home) : base("pages")
    {
        Anchor = Anchor.Fill;
        var season = SpecialThemeManager.I.CurrentTheme;
        var built = Features.I.All.Select(feature => feature.Tab).OfType<HomeTab>().ToDictionary(page => page.Tab, page => page.Build());
        built[TabType.Home] = home;
        pages = [.. tabs.Select((_, i) => built[(TabType)i])];
        for (var i = 0; i < pages.Length; i++) (pages[i].Anchor, pages[i].X, pages[i].Active) = (Anchor.Fill, i * PageWidth, false);
        Children =
        [
            strip = new("strip") { Anchor = Anchor.Fill, Children = pages },
            lawn = new(Places.I.Home.Lawn.Name) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 0) },
            bar = new([.. tabs.Select((tab, i) => new Tab(tab.Name, i == (int)TabType.Home && season is not null ? season.HomeTab : tab.Picture))])
            {
                Pictures = (season?.TabBar ?? "kit/tab-bar", season?.TabChosen ?? "kit/tab-chosen"),
            },
        ];
        // Rewards received on another page fly to the home tab.
        GetTab(TabType.Home).Add(new RewardTarget());
        bar.SelectionChanged += Slide;
        ShowHome();
    }

    /// <summary>Raised when another page begins to slide in.</summary>
    public event Action<HomePage>? Chosen;

    /// <summary>Raised when the slide has ended, with the previous and the new tab.</summary>
    public event Action<TabType, TabType>? Moved;

    /// <summary>The page that is shown or sliding in.</summary>
    public TabType Current => (TabType)bar.SelectedIndex;

    /// <summary>Whether the home page is shown and no other page is sliding in.</summary>
    public bool IsAtHome => Current == TabType.Home && restingTab == TabType.Home;

    /// <summary>The ground below the tabs, from which the banner's flowers grow.</summary>
    public Picture Lawn { set => lawn.Picture = value; }

    /// <summary>Returns a tab's button, as the target of an animation.</summary>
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

    protected override void OnStart() => PreloadAll();

    public void UpdateBadges()
    {
        for (var i = 0; i < pages.Length; i++) UpdateBadge(i);
    }

    /// <summary>Slides to a page, past those in between.</summary>
    void Slide(int index)
    {
        preloading?.Cancel();
        pendingSlide?.Cancel();
        var next = pages[index];
        var current = (int)MathF.Round(-strip.X / PageWidth);
        for (var i = Math.Min(index, current); i <= Math.Max(index, current); i++) ActivateHidden(pages[i]);
        MarkNewsSeen(index);
        Present(next);
        Chosen?.Invoke(next);
        strip.KillTweens();
        if (Game.Find<Window>() is { } window) pendingSlide = Run(SlideWhenReady(window));
        else StartSlide();
    }

    /// <summary>Waits for the pictures of the pages, so that they slide in complete.</summary>
    IEnumerator<Wait> SlideWhenReady(Window window)
    {
        var end = Game.Clock.Real + MaxPreloadTime;
        // The layout is complete at the end of the frame.
        yield return Wait.FrameEnd;
        yield return Wait.Until(() => window.IsReady(strip) || Game.Clock.Real > end);
        StartSlide();
    }

    void StartSlide()
    {
        foreach (var page in pages) page.Alpha = 1;
        strip.MoveXTo(-bar.SelectedIndex * PageWidth, SlideTime).Then(() => OnSlideEnded(pages[bar.SelectedIndex]));
    }

    /// <summary>Activates a page, but keeps it invisible until its pictures are ready.</summary>
    static void ActivateHidden(HomePage page)
    {
        if (!page.Active) (page.Active, page.Alpha) = (true, 0);
    }

    /// <summary>Loads the pictures of the other pages while the home screen is idle, the nearest first, so that they open without delay.</summary>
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
        var home = FindParent<Canvas>()!;
        for (; preloadQueue.TryPeek(out var page); preloadQueue.Dequeue())
        {
            // The visible page comes first.
            yield return Wait.Until(() => home.IsInteractive && window.IsReady(this));
            preloadedScale = window.PictureScale;
            if (page.Active) continue;
            try
            {
                ActivateHidden(page);
                page.PrepareContent();
                yield return Wait.FrameEnd;
                yield return Wait.Until(() => window.IsReady(page));
            }
            finally
            {
                page.Active = false;
            }
        }
        // A new window size needs new pictures.
        yield return Wait.Until(() => window.PictureScale != preloadedScale);
        Scope.After(0, PreloadAll);
    }

    void Present(HomePage page)
    {
        ActivateHidden(page);
        if (presented.Add(page)) page.WillPresent();
    }

    protected override bool ShouldCapture(Touch touch) => IsSwipe(touch) && touch.Control is not ScrollView { IsDragged: true };

    protected override void OnDrag(Touch touch)
    {
        if (restingTab != Current || SwipeDistance == 0 && !IsSwipe(touch)) return;
        strip.KillTweens();
        var neighbour = bar.SelectedIndex - MathF.Sign(SwipeDistance + touch.Delta.X);
        strip.X += touch.Delta.X * (neighbour >= 0 && neighbour < pages.Length && CanFollow(pages[neighbour]) ? 1 : SwipeResistance);
    }

    protected override void OnRelease(Touch touch)
    {
        if (restingTab != Current || SwipeDistance == 0) return;
        if (MathF.Abs(SwipeDistance) > SwipeToChange) bar.Select(Math.Clamp(bar.SelectedIndex - MathF.Sign(SwipeDistance), 0, pages.Length - 1));
        if (restingTab == Current)
            strip.MoveXTo(-bar.SelectedIndex * PageWidth, ReturnTime).With(Ease.OutQuad).Then(() => DismissOthers(pages[bar.SelectedIndex]));
    }

    /// <summary>Whether a page can follow the finger. It can once its pictures are ready.</summary>
    bool CanFollow(HomePage page)
    {
        preloading?.Cancel();
        Present(page);
        if (page.Alpha < 1 && Game.Find<Window>()?.IsReady(page) != false) page.Alpha = 1;
        return page.Alpha == 1;
    }

    /// <summary>Distance by which a swipe has moved the current page.</summary>
    float SwipeDistance => strip.X + bar.SelectedIndex * PageWidth;

    static bool IsSwipe(Touch touch)
    {
        var distance = Vector2.Abs(touch.Position - touch.Start);
        return distance.X > SwipeStart && distance.X > distance.Y;
    }

    void OnSlideEnded(HomePage next)
    {
        DismissOthers(next);
        var previous = restingTab;
        restingTab = Current;
        Moved?.Invoke(previous, restingTab);
    }

    void DismissOthers(HomePage next)
    {
        for (var i = 0; i < pages.Length; i++)
        {
            var page = pages[i];
            page.Active = page == next;
            if (page == next || !presented.Remove(page)) continue;
            page.DidDismiss();
            // Something unclaimed may still be waiting there.
            UpdateBadge(i);
        }
        ContinuePreloading();
    }

    void MarkNewsSeen(int index)
    {
        if (IsNew(index)) seenNews.Value |= GetBit(index);
        (bar.Tabs[index].HasDot, bar.Tabs[index].BadgeCount) = (false, 0);
    }

    /// <summary>Shows the number of waiting things, otherwise a dot for news.</summary>
    void UpdateBadge(int index)
    {
        var (tab, page) = (bar.Tabs[index], pages[index]);
        tab.BadgeCount = page.BadgeCount;
        tab.HasDot = page.BadgeCount == 0 && (page.HasNews || IsNew(index));
    }

    bool IsNew(int index) => GameData.GetCurrentLevel() + 1 >= pages[index].NewContentLevel && (seenNews.Value & GetBit(index)) == 0;

    static int GetBit(int index) => (TabType)index switch
    {
        TabType.Shop => 1,
        TabType.Collection => 2,
        TabType.Guild => 4,
        TabType.LeaderBoard => 8,
        _ => 0,
    };
}
