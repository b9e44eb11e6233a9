using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>A home with nothing but the door of a package, and levels that are won by a tap.</summary>
sealed class DemoHome : GameState, IGameEventManager
{
    const int ManyLevels = 30;

    readonly PushButton play;
    readonly Box doors;
    int level = 20;

    public DemoHome()
    {
        Children =
        [
            new PlaceView(Scenery.Garden),
            doors = new() { Y = 420 },
            play = new("", Look.Honey) { Y = 1400, OnClick = () => Win(1) },
            new PushButton($"{ManyLevels} levels", Look.Sky) { Y = 1590, Size = new(400, 147), OnClick = () => Win(ManyLevels) },
            new Label("A tap wins a level", Look.Mark with { Size = 42 }) { Y = 1260 },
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
        doors.DestroyChildren();
        foreach (var door in Features.I.All.Select(feature => feature.Door).OfType<HomeDoor>().Where(door => door.IsShown()))
            doors.Add(new SideButton(door.Icon(), door.Text())
            {
                Name = door.Name, Zoom = 1.6f, News = door.News(), IsLocked = door.IsLocked(), OnClick = door.Open,
            });
    }
}
