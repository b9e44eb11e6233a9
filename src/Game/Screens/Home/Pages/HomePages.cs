using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The pages of the home screen, side by side, and the bar that slides them. A finger can pull them, too.</summary>
public sealed class HomePages : Control
{
    const float SlideTime = 0.5f, ReturnTime = 0.25f;
    /// <summary>Nobody waits longer than this for a slow machine.</summary>
    const double LongestWait = 2;
    const int PageWidth = 1080;

    /// <summary>A finger that moves less does not pull; one that pulls further than the other turns the page.</summary>
    const float PullStart = 24, PullToTurn = 200;

    /// <summary>What is left of a pull towards a side where nothing is.</summary>
    const float PullPastEnd = 0.25f;

    static readonly (string Name, string Picture)[] tabs =
    [
        ("Shop", "kit/cart"), ("Collection", "kit/book"), ("Home", "kit/home"), ("Team", "kit/people"), ("Ranking", "kit/trophy"),
    ];

    /// <summary>A bit for each page whose news was looked at.</summary>
    static readonly Stored<int> seenNews = new("MovingBaseAnim_Notification", 0, Fate.Device);

    readonly HomePage[] pages;
    readonly HashSet<HomePage> presented = [];
    readonly Box strip;
    readonly Image lawn;
    readonly TabBar bar;
    TabType stay = TabType.Home;
    /// <summary>What is still to be made ahead, and for which size of the window the others are.</summary>
    Queue<HomePage> unmade = new();
    float madeFor;
    Routine? waiting, making;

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
                Dress = (season?.TabBar ?? "kit/tab-bar", season?.TabChosen ?? "kit/tab-chosen"),
            },
        ];
        // What is given on another page waits at home.
        TabOf(TabType.Home).Add(new RewardTarget());
        bar.Changed += Slide;
        ShowHome();
    }

    /// <summary>Another page begins to slide in.</summary>
    public event Action<HomePage>? Chosen;

    /// <summary>The way from one page to another is over.</summary>
    public event Action<TabType, TabType>? Moved;

    /// <summary>The page that has the screen, or is on its way there.</summary>
    public TabType Current => (TabType)bar.Chosen;

    /// <summary>Whether the garden is there and stays.</summary>
    public bool IsAtHome => Current == TabType.Home && stay == TabType.Home;

    /// <summary>Lies below the tabs, where the banner's flowers grow.</summary>
    public Picture Lawn { set => lawn.Picture = value; }

    /// <summary>The place of a tab, for what flies there.</summary>
    public Tab TabOf(TabType tab) => bar.Tabs[(int)tab];

    public void Choose(TabType tab) => bar.Choose((int)tab);

    /// <summary>At once, while nobody looks.</summary>
    public void ShowHome()
    {
        bar.Choose((int)TabType.Home, isAnimated: false);
        if (waiting is { IsRunning: true })
        {
            waiting.Cancel();
            Go();
        }
        strip.CompleteTweens();
        if (IsActive) MakeAhead();
    }

    protected override void OnStart() => MakeAhead();

    public void RefreshNews()
    {
        for (var i = 0; i < pages.Length; i++) ShowNews(i);
    }

    /// <summary>All pages on the way slide past.</summary>
    void Slide(int index)
    {
        making?.Cancel();
        waiting?.Cancel();
        var next = pages[index];
        var shown = (int)MathF.Round(-strip.X / PageWidth);
        for (var i = Math.Min(index, shown); i <= Math.Max(index, shown); i++) Wake(pages[i]);
        LookAtNews(index);
        Present(next);
        Chosen?.Invoke(next);
        strip.KillTweens();
        if (Game.Find<Window>() is { } window) waiting = Run(GoWhenMade(window));
        else Go();
    }

    /// <summary>No page slides in before all of it is there.</summary>
    IEnumerator<Wait> GoWhenMade(Window window)
    {
        var end = Game.Clock.Real + LongestWait;
        // Its rows find their places first.
        yield return Wait.FrameEnd;
        yield return Wait.Until(() => window.IsMade(strip) || Game.Clock.Real > end);
        Go();
    }

    void Go()
    {
        foreach (var page in pages) page.Alpha = 1;
        strip.MoveXTo(-bar.Chosen * PageWidth, SlideTime).Then(() => Arrive(pages[bar.Chosen]));
    }

    /// <summary>It lives from now on, but is not seen before it is whole.</summary>
    static void Wake(HomePage page)
    {
        if (!page.Active) (page.Active, page.Alpha) = (true, 0);
    }

    /// <summary>Has all that a tap can bring into sight made while home rests, the nearest first, so that hardly any page has to be waited
    /// for.</summary>
    void MakeAhead()
    {
        Game.Find<Window>()?.Prepare([.. SmallPictures.All, Places.I.Home.Ground]);
        unmade = new(pages.OrderBy(page => MathF.Abs(strip.X + page.X)));
        GoOnMaking();
    }

    void GoOnMaking()
    {
        making?.Cancel();
        if (Game.Find<Window>() is { } window) making = Run(MakePages(window));
    }

    IEnumerator<Wait> MakePages(Window window)
    {
        var home = Above<Canvas>()!;
        for (; unmade.TryPeek(out var page); unmade.Dequeue())
        {
            // What is seen comes first.
            yield return Wait.Until(() => home.IsListening && window.IsMade(this));
            madeFor = window.PictureScale;
            if (page.Active) continue;
            try
            {
                Wake(page);
                page.Fill();
                yield return Wait.FrameEnd;
                yield return Wait.Until(() => window.IsMade(page));
            }
            finally
            {
                page.Active = false;
            }
        }
        // In another size all is drawn anew.
        yield return Wait.Until(() => window.PictureScale != madeFor);
        Scope.After(0, MakeAhead);
    }

    void Present(HomePage page)
    {
        Wake(page);
        if (presented.Add(page)) page.WillPresent();
    }

    protected override bool Claims(Touch touch) => IsPulling(touch) && touch.Holder is not ScrollView { IsPulled: true };

    protected override void OnDrag(Touch touch)
    {
        if (stay != Current || Pulled == 0 && !IsPulling(touch)) return;
        strip.KillTweens();
        var beside = bar.Chosen - MathF.Sign(Pulled + touch.Step.X);
        strip.X += touch.Step.X * (beside >= 0 && beside < pages.Length && Follows(pages[beside]) ? 1 : PullPastEnd);
    }

    protected override void OnRelease(Touch touch)
    {
        if (stay != Current || Pulled == 0) return;
        if (MathF.Abs(Pulled) > PullToTurn) bar.Choose(Math.Clamp(bar.Chosen - MathF.Sign(Pulled), 0, pages.Length - 1));
        if (stay == Current) strip.MoveXTo(-bar.Chosen * PageWidth, ReturnTime).With(Ease.OutQuad).Then(() => LeaveOthers(pages[bar.Chosen]));
    }

    /// <summary>Whether a page comes along with the finger: once it is whole.</summary>
    bool Follows(HomePage page)
    {
        making?.Cancel();
        Present(page);
        if (page.Alpha < 1 && Game.Find<Window>()?.IsMade(page) != false) page.Alpha = 1;
        return page.Alpha == 1;
    }

    /// <summary>How far a finger has moved the page aside.</summary>
    float Pulled => strip.X + bar.Chosen * PageWidth;

    static bool IsPulling(Touch touch)
    {
        var way = Vector2.Abs(touch.Position - touch.Start);
        return way.X > PullStart && way.X > way.Y;
    }

    void Arrive(HomePage next)
    {
        LeaveOthers(next);
        var former = stay;
        stay = Current;
        Moved?.Invoke(former, stay);
    }

    void LeaveOthers(HomePage next)
    {
        for (var i = 0; i < pages.Length; i++)
        {
            var page = pages[i];
            page.Active = page == next;
            if (page == next || !presented.Remove(page)) continue;
            page.DidDismiss();
            // What was left there still waits.
            ShowNews(i);
        }
        GoOnMaking();
    }

    void LookAtNews(int index)
    {
        if (IsNew(index)) seenNews.Value |= Bit(index);
        (bar.Tabs[index].HasNews, bar.Tabs[index].Waiting) = (false, 0);
    }

    /// <summary>A number says more than a dot.</summary>
    void ShowNews(int index)
    {
        var (tab, page) = (bar.Tabs[index], pages[index]);
        tab.Waiting = page.Waiting;
        tab.HasNews = page.Waiting == 0 && (page.HasNews || IsNew(index));
    }

    bool IsNew(int index) =>
        GameData.GetCurrentLevel() + 1 >= pages[index].NewsFromLevel && (seenNews.Value & Bit(index)) == 0;

    static int Bit(int index) => (TabType)index switch
    {
        TabType.Shop => 1,
        TabType.Collection => 2,
        TabType.Guild => 4,
        TabType.LeaderBoard => 8,
        _ => 0,
    };
}
