using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A copy of a row that stays at the edge of the list when the row itself is scrolled past that edge. Also shown while the row moves to a
/// new position.</summary>
sealed class PinnedRow<T> : Node
{
    const float LiftTime = 0.2f;

    readonly ListRow<T> copy;
    readonly SoftShadow shadow = new() { Alpha = 0 };
    Tween? liftTween;
    float lift;
    bool isRaised;

    public PinnedRow(Template<ListRow<T>> template, Action onClick) : base("pinned")
    {
        Template = template;
        copy = template.Build();
        copy.Insert(0, shadow);
        copy.Add(new Control("find") { Anchor = Anchor.Fill, OnClick = onClick });
        Children = [copy];
    }

    /// <summary>The template from which the copy was created.</summary>
    public Template<ListRow<T>> Template { get; }

    public void Bind(T item, int index) => copy.Bind(item, index);

    public void OnPositionChanged(int currentIndex) => copy.OnPositionChanged(currentIndex);

    /// <summary>Moves the copy to the row's position, or to the nearest one within the list.</summary>
    public void UpdatePosition(float top, float minTop, float listHeight, bool isTravelling)
    {
        var height = copy.Area.Height;
        var nearestTop = Math.Clamp(top, minTop, MathF.Max(minTop, listHeight - height));
        copy.Y = nearestTop + copy.Pivot.Y * height;
        var shouldRaise = isTravelling || MathF.Abs(top - nearestTop) > 0.5f;
        if (isRaised != shouldRaise)
        {
            isRaised = shouldRaise;
            liftTween?.Kill();
            liftTween = Scope.Change(lift, isRaised ? 1 : 0, LiftTime, Lift);
        }
        Active = isRaised || lift > 0;
    }

    void Lift(float amount)
    {
        lift = amount;
        copy.Lift(amount);
        shadow.Alpha = amount;
    }
}
