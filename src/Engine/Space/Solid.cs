using System.Numerics;

namespace Trillium.Engine;

/// <summary>A thing in the space in which it stands: a box with a face on its upper side. While it has weight it falls, pushes others and lies
/// on them; without, it stays where it is put. One that stands below another is carried by it: its place, turn and scale count from there.</summary>
public class Solid(string name = "") : Node(name)
{
    SolidLook look = new(default, Quaternion.Identity, Vector3.One, 1, NoFace, null, false, false);
    Vector3 velocity;

    public const int NoFace = -1;

    /// <summary>Its middle.</summary>
    public Vector3 Place
    {
        get => look.Place;
        set
        {
            Look = look with { Place = value };
            Space?.Physics.Put(this);
        }
    }

    public Quaternion Turn
    {
        get => look.Turn;
        set
        {
            Look = look with { Turn = value };
            Space?.Physics.Put(this);
        }
    }

    /// <summary>How large it is where its scale is 1; its body always is.</summary>
    public Vector3 Size { get => look.Size; set => Look = look with { Size = value }; }

    public float Scale { get => look.Scale; set => Look = look with { Scale = value }; }

    /// <summary>Its number among the faces of the space.</summary>
    public int Face { get => look.Face; set => Look = look with { Face = value }; }

    /// <summary>Without any it cannot be seen.</summary>
    public SolidColors? Colors { get => look.Colors; set => Look = look with { Colors = value }; }

    /// <summary>Whether a veil tells that it cannot be taken.</summary>
    public bool IsCovered { get => look.IsCovered; set => Look = look with { IsCovered = value }; }

    /// <summary>Whether a glow tells that it is held.</summary>
    public bool IsLifted { get => look.IsLifted; set => Look = look with { IsLifted = value }; }

    public bool HasWeight
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            velocity = default;
            if (value) Space?.Physics.Add(this);
            else Space?.Physics.Remove(this);
        }
    }

    /// <summary>Whether it meets nothing on its way.</summary>
    public bool PassesThrough { get; set; }

    /// <summary>How strongly it turns its upper side up while it moves.</summary>
    public float Righting { get; set; }

    /// <summary>In units a second; kept while it has weight only.</summary>
    public Vector3 Velocity
    {
        get => velocity;
        set
        {
            velocity = value;
            Space?.Physics.Push(this);
        }
    }

    /// <summary>Where it is seen, whoever carries it.</summary>
    public Vector3 SpacePlace => Look.Place;
    public Quaternion SpaceTurn => Look.Turn;

    /// <summary>Where its upper side looks.</summary>
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, SpaceTurn);

    /// <summary>The view in whose space it lives.</summary>
    protected internal SpaceView? Space { get; private set; }

    /// <summary>As it is seen, whoever carries it.</summary>
    internal SolidLook Look
    {
        get
        {
            if (Parent is not Solid { Look: var carrier }) return look;
            return look with
            {
                Place = carrier.Place + Vector3.Transform(look.Place * carrier.Scale, carrier.Turn),
                Turn = carrier.Turn * look.Turn,
                Scale = carrier.Scale * look.Scale,
                IsCovered = carrier.IsCovered || look.IsCovered,
            };
        }
        private set
        {
            look = value;
            Space?.Change();
        }
    }

    /// <summary>Stands for itself from now on, where it is seen.</summary>
    internal void Settle() => Look = Look with { IsCovered = look.IsCovered };

    /// <summary>It has moved by itself.</summary>
    internal void Follow(Vector3 place, Quaternion turn, Vector3 velocity)
    {
        this.velocity = velocity;
        Look = look with { Place = place, Turn = turn };
    }

    protected override void OnEnable()
    {
        Space = Above<SpaceView>() ?? throw new InvalidOperationException($"{Name} stands in no space");
        Space.Enter(this);
    }

    protected override void OnDisable()
    {
        Space?.Leave(this);
        Space = null;
    }
}
