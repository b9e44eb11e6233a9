using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Built-in banner ad, which advertises nothing: a flower bed that matches the scenery.</summary>
sealed class FlowerBanner : Canvas
{
    const float GrowTime = 0.8f, DimTime = 0.3f;

    readonly Image bed;
    Routine? replaceRoutine;

    public FlowerBanner(Action onTapped) : base("Banner")
    {
        (Layer, AppearsWhole) = (Layers.Banner, true);
        Children = [bed = new(Places.I.Home.FlowerBed.Name) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), ContinuesAtSides = true }];
        bed.Y = bed.Height;
        var center = bed.Add(new Box { Anchor = Anchor.Center });
        bed.Add(new Control("flowers")
        {
            Anchor = Anchor.Fill,
            OnClick = () =>
            {
                center.Add(Confetti.Burst());
                onTapped();
            },
        });
        bed.Add(new CloseButton
        {
            Anchor = Anchor.TopRight, Position = new(-38, 46), Zoom = 0.46f, OnClick = () => StateManager.I.LoadPopup(StateCloseAds.Id),
        });
    }

    protected override void OnCreate()
    {
        // Replace the flowers at moments when a transition of petals usually hides the change.
        StateManager.I.StateEntered += stateName => UpdateFlowers(stateName == "Game");
        Places.I.Changed += () => UpdateFlowers(IsInLevel);
        Gameplay.I.LevelStarted += (_, _) => UpdateFlowers(IsInLevel);
        Places.I.DimmerTintChanged += () => bed.LightTo(Places.I.DimmerTint?.Bottom ?? Color.White, DimTime);
        UpdateFlowers(IsInLevel);
    }

    static bool IsInLevel => StateManager.I.CurrentState is null or { Name: "Game" };

    void UpdateFlowers(bool isInLevel)
    {
        replaceRoutine?.Cancel();
        replaceRoutine = Run(ReplaceFlowers((isInLevel ? Gameplay.I.Mode.Place : Places.I.Home).FlowerBed));
    }

    IEnumerator<Wait> ReplaceFlowers(Picture flowers)
    {
        var preload = Game.Find<Window>()?.Preload([flowers]);
        yield return Wait.Until(() => preload is not { IsDone: false });
        bed.Picture = flowers;
    }

    /// <summary>Makes the flowers grow out of the ground or sink into it. They never rise above it, which would leave a gap below.</summary>
    public bool IsGrown
    {
        set
        {
            bed.KillTweens();
            bed.MoveYTo(value ? 0 : bed.Height, GrowTime).With(value ? Ease.OutQuad : Ease.InQuad);
        }
    }
}
