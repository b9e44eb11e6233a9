namespace Trillium.Engine;

/// <summary>Moves one property of a thing to a value, from wherever it stands when the tween begins.</summary>
sealed class Change<TThing, T> : Tween where TThing : class
{
    readonly TThing thing;
    readonly Func<TThing, T> read;
    readonly Action<TThing, T> write;
    readonly Func<T, T, float, T> mix;
    readonly Func<T, T>? toEnd;
    T start = default!, end;

    public Change(TThing thing, Func<TThing, T> read, Action<TThing, T> write, T end, float seconds, Func<T, T, float, T> mix) : base(seconds)
    {
        (this.thing, this.read, this.write, this.end, this.mix) = (thing, read, write, end, mix);
        Target = thing as Node;
    }

    /// <summary>An end that hangs on the start: for changes by an amount.</summary>
    public Change(TThing thing, Func<TThing, T> read, Action<TThing, T> write, Func<T, T> toEnd, float seconds, Func<T, T, float, T> mix)
        : this(thing, read, write, default(T)!, seconds, mix) => this.toEnd = toEnd;

    protected override void Begin()
    {
        start = read(thing);
        if (toEnd is not null) end = toEnd(start);
    }

    protected override void Apply(float eased, float share) => write(thing, mix(start, end, eased));
}
