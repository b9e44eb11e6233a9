using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>The banner of a garden that advertises nothing: a bed of flowers along the foot of the canvas, those of the season or of the place
/// that is seen.</summary>
sealed class FlowerBanner : Canvas
{
    const float GrowTime = 0.8f, DuskTime = 0.3f;

    readonly Image bed;
    Routine? planting;

    /// <param name="tapped">Somebody has touched the flowers.</param>
    public FlowerBanner(Action tapped) : base("Banner")
    {
        (Layer, AppearsWhole) = (Layers.Banner, true);
        Children = [bed = new(Places.I.Home.Bed.Name) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1) }];
        bed.Y = bed.Height;
        bed.Add(new Control("flowers")
        {
            Anchor = Anchor.Fill,
            OnClick = () =>
            {
                bed.Add(new Box { Anchor = Anchor.Center, Children = [Petals.Burst()] });
                tapped();
            },
        });
        bed.Add(new CloseButton
        {
            Anchor = Anchor.TopRight, Position = new(-38, 46), Zoom = 0.46f, OnClick = () => StateManager.I.LoadPopup(StateCloseAds.Id),
        });
    }

    protected override void OnCreate()
    {
        // Screens and their places change while the petals are closed over them.
        StateManager.I.StateEntered += state => Plant(state == "Game");
        Places.I.Changed += () => Plant(IsInGame);
        Gameplay.I.LevelStarted += (_, _) => Plant(IsInGame);
        Places.I.DuskChanged += () => bed.LightTo(Places.I.Dusk?.Below ?? Color.White, DuskTime);
        Plant(IsInGame);
    }

    static bool IsInGame => StateManager.I.CurrentState is null or { Name: "Game" };

    void Plant(bool isInGame)
    {
        planting?.Cancel();
        planting = Run(Plant((isInGame ? Gameplay.I.Mode.Place : Places.I.Home).Bed));
    }

    IEnumerator<Wait> Plant(Picture flowers)
    {
        var art = Game.Find<Window>()?.Prepare([flowers]);
        yield return Wait.Until(() => art is not { IsDone: false });
        bed.Picture = flowers;
    }

    /// <summary>Whether the flowers have grown out of the ground.</summary>
    public bool IsOut
    {
        set
        {
            bed.KillTweens();
            bed.MoveYTo(value ? 0 : bed.Height, GrowTime).With(value ? Ease.OutBack : Ease.InQuad);
        }
    }
}
