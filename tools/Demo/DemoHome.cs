using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>A home screen with only the button of one feature. A tap wins a level.</summary>
sealed class DemoHome : GameState, IGameEventManager
{
    const int ManyLevels = 30;

    readonly PushButton play;
    readonly Box buttons;
    int level = 20;

    public DemoHome()
    {
        Children =
        [
            new PlaceView(Scenery.Garden),
            buttons = new() { Y = 420 },
            play = new("", Look.Honey) { Y = 1400, OnClick = () => Win(1) },
            new PushButton($"{ManyLevels} levels", Look.Sky) { Y = 1590, Size = new(400, 147), OnClick = () => Win(ManyLevels) },
            new Label("A tap wins a level", Look.OutlinedText with { Size = 42 }) { Y = 1260 },
        ];
        Refresh();
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Scope.Every(1, Refresh);
    }

    public int GetCurrentLevel() => level;
    public void TrackEvent(string name, params ReadOnlySpan<(string Key, object? Value)> parameters) => Log.Info(name);
    public void Play() { }
    public void SetEnableBannerAds(bool isEnabled) { }

    void Win(int levels)
    {
        for (; levels > 0; levels--)
        {
            Features.I.OnLevelStart(level);
            Features.I.OnLevelEnd(new(level++, LevelOutcome.Won, 0));
        }
        Refresh();
    }

    void Refresh()
    {
        play.Text = $"LEVEL {level}";
        buttons.DestroyChildren();
        foreach (var button in Features.I.All.Select(feature => feature.Button).OfType<HomeButton>().Where(button => button.IsShown()))
            buttons.Add(new SideButton(button.Icon(), button.Text())
            {
                Name = button.Name, Zoom = 1.6f, BadgeCount = button.BadgeCount(), IsLocked = button.IsLocked(), OnClick = button.Open,
            });
    }
}
