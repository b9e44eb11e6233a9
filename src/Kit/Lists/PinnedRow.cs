using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A copy of a row that lies at an edge of the list while the row itself is out of sight.
/// As that comes into sight, the copy sinks onto it and is gone.</summary>
sealed class PinnedRow<T> : Node
{
    const float Time = 0.2f;

    readonly ListRow<T> copy;
    readonly SoftShadow shadow = new() { Alpha = 0 };
    Tween? rising;
    float lift;
    bool isAway;

    /// <param name="find">What a press on it does: leads to the row.</param>
    public PinnedRow(Template<ListRow<T>> kind, Action find) : base("pinned")
    {
        Kind = kind;
        copy = kind.Build();
        copy.Insert(0, shadow);
        copy.Add(new Control("find") { Anchor = Anchor.Fill, OnClick = find });
        Children = [copy];
    }

    /// <summary>What it was built from.</summary>
    public Template<ListRow<T>> Kind { get; }

    public void Show(T item, int index) => copy.Set(item, index);

    public void Pass(int index) => copy.Pass(index);

    /// <summary>Lies where the row begins, or as near to that as a list of this length allows.</summary>
    public void StandAt(float top, float highest, float length, bool isTravelling)
    {
        var height = copy.Area.Height;
        var nearest = Math.Clamp(top, highest, MathF.Max(highest, length - height));
        copy.Y = nearest + copy.Pivot.Y * height;
        var isLifted = isTravelling || MathF.Abs(top - nearest) > 0.5f;
        if (isAway != isLifted)
        {
            isAway = isLifted;
            rising?.Kill();
            rising = Scope.Change(lift, isAway ? 1 : 0, Time, Lift);
        }
        Active = isAway || lift > 0;
    }

    void Lift(float share)
    {
        lift = share;
        copy.Lift(share);
        shadow.Alpha = share;
    }
}
