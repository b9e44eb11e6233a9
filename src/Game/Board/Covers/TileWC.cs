using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The guest in a tile, and the four leaves under which it hides. They fly off one after the other, and after the last one the
/// guest does, too.</summary>
public sealed class TileWC : Box
{
    const float LiftTime = 0.1f, FlightTime = 0.7f;

    /// <summary>The middle of each leaf on the tile, that of the last to fly first.</summary>
    static readonly Vector2[] places = [new(26, 72), new(-26, 72), new(57, 86), new(-57, 86)];

    readonly TileFace face;
    readonly Image guest;
    readonly TileGuest who;
    readonly Stack<Image> leaves = new();

    public TileWC(TileFace face, TileGuest who)
    {
        (this.face, this.who) = (face, who);
        (Anchor, Size) = (Anchor.Center, TileBehavior.FullSize);
        face.GuestRoom = 1;
        guest = Add(who.Hidden is null ? new(who.Picture) { Anchor = Anchor.Center, Y = 48, Size = new(92, 92) } : Part("guest"));
        // Those that fly first lie outside, below the others.
        Image[] pieces = [Part("leaf-1"), Part("leaf-2"), Part("leaf-3"), Part("leaf-4")];
        foreach (var piece in pieces.Reverse()) Add(piece);
        foreach (var piece in pieces) leaves.Push(piece);
    }

    /// <summary>How many leaves are left.</summary>
    public int Count => leaves.Count;

    /// <summary>What hides in it, for the player.</summary>
    public string Guest => who.Name;

    /// <summary>It sleeps while other tiles lie on its own.</summary>
    public bool IsAwake
    {
        set
        {
            if (who.Hidden is { } looks) guest.Picture = Picture.Find(value ? looks.Awake : looks.Asleep);
        }
    }

    /// <summary>Only so many are left.</summary>
    public void Thin(int count)
    {
        while (leaves.Count > count) leaves.Pop().Destroy();
        if (count == 1) leaves.Peek().Picture = Picture.Find("weekly/leaf-last");
    }

    /// <summary>The next leaf flies off.</summary>
    public void Break(float delay)
    {
        var leaf = leaves.Pop();
        var place = places[Count];
        var last = Count == 1 ? leaves.Peek() : null;
        var isGone = Count == 0;
        Scope.After(delay, () =>
        {
            leaf.Destroy();
            Blow("weekly/leaf-loose", place);
            last?.Picture = Picture.Find("weekly/leaf-last");
            if (isGone) FlyOff();
        });
    }

    /// <summary>The guest is found: all leaves open.</summary>
    public void Open()
    {
        while (leaves.TryPop(out var leaf))
        {
            leaf.Destroy();
            Blow("weekly/leaf-loose", places[Count]);
        }
        guest.Destroy();
        TakeRoom();
    }

    static Image Part(string name) => new($"weekly/{name}") { Anchor = Anchor.Center, Size = TileBehavior.FullSize };

    /// <summary>Lets a leaf go on the wind, to its own side.</summary>
    void Blow(string picture, Vector2 place)
    {
        var leaf = Release(picture, place, 120);
        var (side, size) = (MathF.Sign(place.X), leaf.Zoom);
        var lifted = leaf.Position + new Vector2(8 * side, -24) * size;
        leaf.MoveTo(lifted, LiftTime);
        leaf.FlyAlong(FlightTime, lifted + new Vector2(110 * side, -80) * size, lifted + new Vector2(230 * side, 60) * size).After(LiftTime);
        leaf.TurnBy(200 * side, FlightTime).After(LiftTime);
        leaf.FadeTo(0, 0.25f).After(LiftTime + FlightTime - 0.25f).Then(() => leaf.Destroy());
    }

    /// <summary>Nobody came for it.</summary>
    void FlyOff()
    {
        guest.Destroy();
        var flying = Release(who.Picture, new(0, 48), who.Hidden is null ? 92 : 190);
        flying.MoveBy(new Vector2(30, -340) * flying.Zoom, 0.5f).With(Ease.InQuad);
        flying.FadeTo(0, 0.2f).After(0.3f).Then(() => flying.Destroy());
        TakeRoom();
    }

    void TakeRoom() => Scope.Change(1, 0, 0.25f, room => face.GuestRoom = room);

    /// <summary>Something that leaves the tile and flies over the board on its own, whatever becomes of the tile.</summary>
    Image Release(string picture, Vector2 place, float width)
    {
        var level = Above<LevelController>()!;
        var flying = level.Add(new Image(picture) { Anchor = Anchor.TopLeft, Order = DrawOrder.Dust, Zoom = Above<TileBehavior>()!.Zoom });
        flying.Size *= width / flying.Width;
        flying.CanvasPosition = Vector2.Transform(place, Place);
        return flying;
    }
}
