using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A guest on a tile, such as a ladybird of the weekly challenge (WC), and the leaves that hide it.</summary>
public sealed class TileWC : Box
{
    const float LiftTime = 0.1f, FlightTime = 0.7f;

    /// <summary>Centre of each leaf on the tile. The last leaf in this list flies off first.</summary>
    static readonly Vector2[] leafPositions = [new(26, 72), new(-26, 72), new(57, 86), new(-57, 86)];

    readonly TileFace face;
    readonly Image guestImage;
    readonly TileGuest guest;
    readonly Stack<Image> leaves = new();

    public TileWC(TileFace face, TileGuest guest)
    {
        (this.face, this.guest) = (face, guest);
        (Anchor, Size) = (Anchor.Center, TileBehavior.FullSize);
        face.GuestSpace = 1;
        guestImage = Add(guest.TilePictures is null
            ? new(guest.Picture) { Anchor = Anchor.Center, Y = 48, Size = new(92, 92) }
            : CreatePart("guest"));
        // The leaves that fly off first are on the outside, below the others.
        Image[] leafImages = [CreatePart("leaf-1"), CreatePart("leaf-2"), CreatePart("leaf-3"), CreatePart("leaf-4")];
        foreach (var leafImage in leafImages.Reverse()) Add(leafImage);
        foreach (var leafImage in leafImages) leaves.Push(leafImage);
    }

    public int LeafCount => leaves.Count;

    /// <summary>Name of the guest, as shown to the player.</summary>
    public string GuestName => guest.Name;

    /// <summary>Whether the guest is shown awake. It sleeps while its tile is covered.</summary>
    public bool IsAwake
    {
        set
        {
            if (guest.TilePictures is { } pictures) guestImage.Picture = Picture.Find(value ? pictures.Awake : pictures.Asleep);
        }
    }

    /// <summary>Removes leaves until this many are left.</summary>
    public void ReduceLeaves(int remainingCount)
    {
        while (leaves.Count > remainingCount) leaves.Pop().Destroy();
        if (remainingCount == 1) leaves.Peek().Picture = Picture.Find("weekly/leaf-last");
    }

    /// <summary>Lets the next leaf fly off after a delay in seconds. After the last leaf, the guest flies away.</summary>
    public void RemoveLeaf(float delay)
    {
        var leaf = leaves.Pop();
        var position = leafPositions[LeafCount];
        var lastLeaf = LeafCount == 1 ? leaves.Peek() : null;
        var isGuestGone = LeafCount == 0;
        Scope.After(delay, () =>
        {
            leaf.Destroy();
            AnimateLeaf("weekly/leaf-loose", position);
            lastLeaf?.Picture = Picture.Find("weekly/leaf-last");
            if (isGuestGone) FlyAway();
        });
    }

    /// <summary>Removes the guest and its leaves, because the guest was found.</summary>
    public void RemoveGuest()
    {
        while (leaves.TryPop(out var leaf))
        {
            leaf.Destroy();
            AnimateLeaf("weekly/leaf-loose", leafPositions[LeafCount]);
        }
        guestImage.Destroy();
        CloseGuestSpace();
    }

    static Image CreatePart(string name) => new($"weekly/{name}") { Anchor = Anchor.Center, Size = TileBehavior.FullSize };

    /// <summary>Lets a leaf fly off to its side of the tile.</summary>
    void AnimateLeaf(string picture, Vector2 position)
    {
        var leaf = CreateFlyingImage(picture, position, 120);
        var (side, zoom) = (MathF.Sign(position.X), leaf.Zoom);
        var lifted = leaf.Position + new Vector2(8 * side, -24) * zoom;
        leaf.MoveTo(lifted, LiftTime);
        leaf.FlyAlong(FlightTime, lifted + new Vector2(110 * side, -80) * zoom, lifted + new Vector2(230 * side, 60) * zoom).After(LiftTime);
        leaf.TurnBy(200 * side, FlightTime).After(LiftTime);
        leaf.FadeTo(0, 0.25f).After(LiftTime + FlightTime - 0.25f).Then(() => leaf.Destroy());
    }

    /// <summary>Lets the guest fly away, because it was not found.</summary>
    void FlyAway()
    {
        guestImage.Destroy();
        var flyingGuest = CreateFlyingImage(guest.Picture, new(0, 48), guest.TilePictures is null ? 92 : 190);
        flyingGuest.MoveBy(new Vector2(30, -340) * flyingGuest.Zoom, 0.5f).With(Ease.InQuad);
        flyingGuest.FadeTo(0, 0.2f).After(0.3f).Then(() => flyingGuest.Destroy());
        CloseGuestSpace();
    }

    /// <summary>Lets the tile's picture grow back over the space where the guest was.</summary>
    void CloseGuestSpace() => Scope.Change(1, 0, 0.25f, space => face.GuestSpace = space);

    /// <summary>Creates an image that flies over the board. Its parent is the level, because the tile may be destroyed first.</summary>
    Image CreateFlyingImage(string picture, Vector2 position, float width)
    {
        var level = FindParent<LevelController>()!;
        var flyingImage = level.Add(new Image(picture) { Anchor = Anchor.TopLeft, Order = DrawOrder.Dust, Zoom = FindParent<TileBehavior>()!.Zoom });
        flyingImage.Size *= width / flyingImage.Width;
        flyingImage.CanvasPosition = Vector2.Transform(position, CanvasTransform);
        return flyingImage;
    }
}
