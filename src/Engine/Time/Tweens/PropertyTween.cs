namespace Trillium.Engine;

/// <summary>Changes a property to a new value. The start value is read when the tween begins.</summary>
sealed class PropertyTween<TTarget, T> : Tween where TTarget : class
{
    readonly TTarget target;
    readonly Func<TTarget, T> getValue;
    readonly Action<TTarget, T> setValue;
    readonly Func<T, T, float, T> interpolate;
    readonly Func<T, T>? getEnd;
    T start = default!, end;

    public PropertyTween(TTarget target, Func<TTarget, T> getValue, Action<TTarget, T> setValue, T end, float seconds,
        Func<T, T, float, T> interpolate) : base(seconds)
    {
        (this.target, this.getValue, this.setValue, this.end, this.interpolate) = (target, getValue, setValue, end, interpolate);
        Target = target as Node;
    }

    /// <summary>Calculates the end value from the start value: for relative changes.</summary>
    public PropertyTween(TTarget target, Func<TTarget, T> getValue, Action<TTarget, T> setValue, Func<T, T> getEnd, float seconds,
        Func<T, T, float, T> interpolate)
        : this(target, getValue, setValue, default(T)!, seconds, interpolate) => this.getEnd = getEnd;

    protected override void Begin()
    {
        start = getValue(target);
        if (getEnd is not null) end = getEnd(start);
    }

    protected override void Apply(float eased, float progress) => setValue(target, interpolate(start, end, eased));
}
