using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Built-in banner, which advertises nothing: a bed of flowers at the bottom of the canvas that matches the season or the scenery.</summary>
sealed class FlowerBanner : Canvas
{
    const float GrowTime = 0.8f, DimTime = 0.3f;

    readonly Image bed;
    Routine? planting;

    /// <param name="onTapped">Called when the flowers are tapped.</param>
    public FlowerBanner(Action onTapped) : base("Banner")
    {
        (Layer, AppearsWhole) = (Layers.Banner, true);
        Children = [bed = new(Places.I.Home.FlowerBed.Name) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1) }];
        bed.Y = bed.Height;
        bed.Add(new Control("flowers")
        {
            Anchor = Anchor.Fill,
            OnClick = () =>
            {
                bed.Add(new Box { Anchor = Anchor.Center, Children = [Petals.Burst()] });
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
        // Screens and their scenery change while petals cover them, so the flowers change unseen.
        StateManager.I.StateEntered += state => Plant(state == "Game");
        Places.I.Changed += () => Plant(IsInGame);
        Gameplay.I.LevelStarted += (_, _) => Plant(IsInGame);
        Places.I.DimmerTintChanged += () => bed.LightTo(Places.I.DimmerTint?.Bottom ?? Color.White, DimTime);
        Plant(IsInGame);
    }

    static bool IsInGame => StateManager.I.CurrentState is null or { Name: "Game" };

    void Plant(bool isInGame)
    {
        planting?.Cancel();
        planting = Run(Plant((isInGame ? Gameplay.I.Mode.Place : Places.I.Home).FlowerBed));
    }

    IEnumerator<Wait> Plant(Picture flowers)
    {
        var preload = Game.Find<Window>()?.Preload([flowers]);
        yield return Wait.Until(() => preload is not { IsDone: false });
        bed.Picture = flowers;
    }

    /// <summary>Animates the flowers as they grow out of the ground or disappear in it.</summary>
    public bool IsGrown
    {
        set
        {
            bed.KillTweens();
            bed.MoveYTo(value ? 0 : bed.Height, GrowTime).With(value ? Ease.OutBack : Ease.InQuad);
        }
    }
}
