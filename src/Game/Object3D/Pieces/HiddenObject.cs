using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>A paper cover that hides a piece until it lies in the holder.</summary>
public sealed class HiddenObject : BaseExtraObject
{
    static readonly SolidColors paperColors = new("#F9A3BD", "#E87BA0", "#C9527F");

    static readonly Template<Particles> burst = new("Unwrapped", static () => new Particles(
        new Emitter("effects/ring") { Burst = 1, Lifetime = 0.4f, Size = 300, StartScale = 0.3f, FadeOut = 0.9f, Tints = ["#FFF0B8"] },
        new Emitter("effects/petal", "effects/petal-rose", "effects/petal-curled")
        {
            Burst = 16, Lifetime = (0.5f, 0.9f), Offset = (20, 60), Speed = (180, 620), Drag = 3.5f, Acceleration = new(0, 520), Size = (22, 44),
            Spin = (-360, 360), Tints = ["#FF9DBB", "#FFE08A", "#FFFFFF"], FadeOut = 0.3f,
        }));

    public override int DropToHolder_PriorityLevel => 1;
    public override bool IsDespawnOnTouch => false;
    public override bool IsEnableTapSound => false;

    public override void InitWithOwner(DragableObject owner)
    {
        base.InitWithOwner(owner);
        Colors = paperColors;
        owner.Add(this);
    }

    public override void InitStep2(Vector3 position, Quaternion rotation, Vector3? heapUpDirection, bool callFromOwner) =>
        (Size, FaceIndex) = (Owner.Size * new Vector3(1.01f, 1.16f, 1.1f), Table.CoverFaceIndex);

    public override IEnumerator<Wait> ActionBeforeDropToHolder(bool callFromOwner, bool isHint)
    {
        yield return Owner.TurnTo(Rotations.PictureUpright, 0.2f);
    }

    /// <summary>Lets the paper burst, which reveals the piece.</summary>
    public override IEnumerator<Wait> ActionAfterDropToHolder()
    {
        Sounds.I.Play("Play_CollectObject", 0.8f);
        this.ScaleTo(1.2f, 0.1f);
        yield return Wait.Seconds(0.1f);
        Table.ShowEffect(burst, SpacePosition);
        Colors = null;
        FaceIndex = NoFace;
        yield return Wait.Seconds(0.2f);
    }
}
