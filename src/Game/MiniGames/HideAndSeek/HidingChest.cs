using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>A chest in which the butterfly can hide. Its position is where the middle of the chest touches the ground.</summary>
public sealed class HidingChest : Control
{
    /// <summary>Seconds skipped at the beginning of the opening animation, because the chest only shakes then.</summary>
    const float SkippedTime = 0.4f;

    const float GroundY = 388;

    readonly Chest chest;

    public HidingChest() : base("chest")
    {
        Size = new(480, 400);
        Anchor = Anchor.TopLeft;
        Pivot = new(0.5f, GroundY / Height);
        Children =
        [
            new Image("mini/ground") { Y = GroundY, Pivot = new(0.5f, 0.46f) },
            chest = new Chest { Y = GroundY },
            new Image(SeasonArt.FindPicture("mini/moss-tuft")) { Y = GroundY, Size = new(518, 43) },
        ];
        // Hide the treasure in the picture, because these chests contain none.
        foreach (var treasure in chest.FindAll<Skin>().Where(part => part.Name is "treasure" or "spill")) treasure.Active = false;
    }

    public bool IsOpen { get; private set; }

    /// <summary>The point where the butterfly enters or leaves the chest.</summary>
    public Vector2 Mouth => Position + Chest.OpeningPosition * Zoom;

    public void Open()
    {
        IsOpen = true;
        chest.Play("open", startSeconds: SkippedTime);
    }

    public void Close()
    {
        IsOpen = false;
        chest.Play("idle", loops: true);
    }

    public void Shake() => chest.Play("shake");

    /// <summary>Hops, to invite the player to tap the chest.</summary>
    public void Hop()
    {
        this.JumpTo(Position, 20, 0.3f);
        this.Sequence().Append(this.TurnTo(6, 0.15f)).Append(this.TurnTo(0, 0.15f));
    }
}
