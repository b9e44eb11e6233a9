using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>A home screen that only shows the button of one feature, and two buttons that win levels at once.</summary>
sealed class DemoHome : GameState, IGameEventManager
{
    const int ManyLevels = 30;

    readonly PushButton playButton;
    readonly Box featureButtons;
    int level = 20;

    public DemoHome()
    {
        Children =
        [
            new PlaceView(Scenery.Garden),
            featureButtons = new() { Y = 420 },
            playButton = new("", Look.Honey) { Y = 1400, OnClick = () => Win(1) },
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

    void Win(int levelCount)
    {
        for (; levelCount > 0; levelCount--)
        {
            Features.I.OnLevelStart(level);
            Features.I.OnLevelEnd(new(level++, LevelOutcome.Won, 0));
        }
        Refresh();
    }

    void Refresh()
    {
        playButton.Text = $"LEVEL {level}";
        featureButtons.DestroyChildren();
        foreach (var button in Features.I.All.Select(feature => feature.Button).OfType<HomeButton>().Where(button => button.IsShown()))
            featureButtons.Add(new SideButton(button.Icon(), button.Text())
            {
                Name = button.Name, Zoom = 1.6f, BadgeCount = button.BadgeCount(), IsLocked = button.IsLocked(), OnClick = button.Open,
            });
    }
}
