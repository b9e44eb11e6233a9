using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>Popup in which a new piece of a picture flies out of a chest. The piece has already been stored.</summary>
public sealed class StateNewPiece : PopUp
{
    const float RiseTime = 0.55f, PauseBeforeLanding = 0.5f, LandTime = 0.35f, PauseAfterLanding = 0.3f, SinkTime = 0.5f;
    const float LargeZoom = 1.7f;
    /// <summary>Distance by which the picture moves down, from above the chest to the middle of the screen.</summary>
    const float DistanceToMiddle = 350;
    static readonly Vector2 startPosition = new(540, 1500), pausePosition = new(690, 1010);

    static readonly Template<Particles> trail = new("Piece", () => new Particles(
        new Emitter("effects/glow")
        {
            PerSecond = 70, Seconds = RiseTime, Lifetime = 0.7f, Size = (200, 240), EndScale = 0.2f, FadeOut = 1, Tints = ["#FFD468A0"],
        },
        new Emitter("effects/petal", "effects/petal-rose", "effects/petal-honey", "effects/sparkle", "effects/glint")
        {
            PerSecond = 60, Seconds = RiseTime, Lifetime = (0.8f, 1.6f), Offset = (0, 90), Speed = (30, 160), Acceleration = new(0, 160),
            Size = (34, 62), Spin = (-200, 200),
        }));

    readonly ThemePiece piece;
    readonly PictureFrame frame;
    readonly PieceCountLabel countLabel;
    readonly Chest chest;
    readonly Rays rays;
    readonly Box trailLayer = new("wake") { Anchor = Anchor.TopLeft }, flyingPiece;
    readonly Skin glow, pieceImage;
    readonly PushButton claimButton;
    bool hasLanded;

    public StateNewPiece(ThemePiece piece, string chestKind)
    {
        this.piece = piece;
        Name = "NewPiece";
        frame = new(new(piece.Theme, pieceToAdd: piece.Index)) { Position = new(14, 528), Zoom = 0.95f };
        var pieceCenter = new Vector2(piece.Index % 3 + 0.5f, piece.Index / 3 + 0.5f) / 3;
        frame.Picture.Add(glow = new(piece.GetLayerName("glow")) { Alpha = 0 });
        pieceImage = new(piece.Theme.Picture);
        pieceImage.Picture = pieceImage.Picture.MaskedBy(piece.GetLayerName("cut"));
        // Rotate the piece around its own centre, not that of the picture.
        flyingPiece = new("piece")
        {
            Anchor = Anchor.TopLeft, Pivot = pieceCenter, Position = startPosition, Size = new(700, 583), Rotation = -70, Zoom = 0.3f, Alpha = 0,
            Children = [new Skin(piece.GetLayerName("rim")), pieceImage],
        };
        Children =
        [
            new Control { Anchor = Anchor.Fill, OnClick = Skip },
            Panel = new Box("piece and chest")
            {
                Anchor = Anchor.Fill,
                Children =
                [
                    rays = new() { Y = 1500 },
                    new Ribbon("New Piece!", Look.Berry) { Y = 106, Size = new(820, 211), HasFlowers = false },
                    frame,
                    countLabel = new(piece.Theme)
                    {
                        Position = new(-239, 859), Size = new(156, 74), FontSize = 44, Count = piece.Theme.TotalCollectedPieces - 1,
                    },
                    chest = new(chestKind) { Y = 1715, Zoom = 1.08f, HasGold = false },
                    trailLayer,
                    flyingPiece,
                    claimButton = new("Claim", Look.Leaf) { Y = 1610, Size = new(400, 147), Active = false, OnClick = FlyToTab },
                ],
            },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Run(Fly());
    }

    public override void OnKeyBack()
    {
        if (hasLanded) FlyToTab();
        else Skip();
    }

    IEnumerator<Wait> Fly()
    {
        var preload = Game.Find<Window>()?.Preload([pieceImage.Picture], LargeZoom * flyingPiece.Size.X / pieceImage.Picture.Size.X);
        chest.Play("open");
        yield return Wait.Seconds(Chest.OpenDelay);
        yield return Wait.Until(() => preload is not { IsDone: false });
        Sounds.I.Play("Sparkly Fairy Magic 2", 0.2f);
        Pool.I.Take(trail, trailLayer).Follow(flyingPiece);
        flyingPiece.FadeTo(1, 0.1f);
        flyingPiece.ScaleTo(LargeZoom, RiseTime).With(Ease.OutCubic);
        flyingPiece.TurnTo(-8, RiseTime).With(Ease.OutCubic);
        glow.FadeTo(1, 0.3f).After(RiseTime);
        yield return flyingPiece.FlyAlong(RiseTime, startPosition, new(400, 1330), pausePosition).With(Ease.OutCubic);
        yield return Wait.Seconds(PauseBeforeLanding);
        flyingPiece.ScaleTo(1, LandTime).With(Ease.InCubic);
        flyingPiece.TurnTo(0, LandTime).With(Ease.InCubic);
        yield return flyingPiece.FlyTo(GetPieceCenter(glow), LandTime).With(Ease.InCubic);
        Land();
    }

    void Skip()
    {
        if (hasLanded || !IsInteractive) return;
        Scope.CancelRoutines();
        flyingPiece.KillTweens();
        Land();
    }

    void Land()
    {
        hasLanded = true;
        flyingPiece.Destroy();
        glow.KillTweens();
        glow.FadeTo(0, 0.3f);
        frame.Picture.Uncover(piece.Index);
        frame.Punch(0.03f, 0.3f);
        Sounds.I.Play("Bright Pop 1");
        Add(Confetti.Burst()).CanvasPosition = GetPieceCenter(glow);
        countLabel.Count = piece.Theme.TotalCollectedPieces;
        countLabel.Punch(0.2f, 0.25f);
        Run(CenterPicture());
    }

    /// <summary>Hides the empty chest and moves the picture to the middle.</summary>
    IEnumerator<Wait> CenterPicture()
    {
        yield return Wait.Seconds(PauseAfterLanding);
        chest.FadeTo(0, SinkTime / 2);
        rays.MoveYTo(frame.Y + DistanceToMiddle, SinkTime);
        foreach (var part in new Visual[] { frame, countLabel }) part.MoveYTo(part.Y + DistanceToMiddle, SinkTime).With(Ease.InOutCubic);
        yield return Wait.Seconds(SinkTime / 2);
        claimButton.Active = true;
        claimButton.Appear();
    }

    /// <summary>Returns the canvas position of the piece's centre in the picture.</summary>
    Vector2 GetPieceCenter(Visual picture) => picture.CanvasArea.Position + flyingPiece.Pivot * picture.CanvasArea.Size;

    /// <summary>Closes the popup and lets the picture fly to the collection's tab.</summary>
    void FlyToTab()
    {
        Close();
        Scope.CancelRoutines();
        frame.KillTweens();
        StateHome.I.RefreshChests();
        Overlay.I.Add(frame, keepTransform: true);
        frame.ScaleTo(0.1f, 0.6f);
        frame.FlyTo(StateHome.I.Pages.GetTab(TabType.Collection).CanvasArea.Center, 0.6f).With(Ease.InBack).Then(() =>
        {
            frame.Destroy();
            Sounds.I.Play("Bright Pop 1");
            StateHome.I.Pages.UpdateBadges();
            Sparkles.EmitMany(StateHome.I.Pages.GetTab(TabType.Collection));
        });
    }
}
